/*
 * Shows the trainer's trainings of a chosen period and leads to the menu of one of them. The
 * period drives what is fetched, what an empty list says and whether a training can be opened.
 * Opening one fetches its attendees, puts them with the training into the shared learning state
 * and then navigates, since the pages that follow take their data from there.
 */
import { navigate } from '#frame/pages'
import { html, nothing, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { found } from '#ui/found'
import { lmsToast } from '../alerts'
import { learningState } from '../learningState'
import { type LearningPeriod, periodTabs } from '../periods'
import { openInViewer } from '../viewer'
import { historyRow } from './historyRow'
import { fetchAttendeesData, fetchTrainerDashboardData, type Training } from './trainer.server'
import { trainingSummary } from './training'

/**
 * Kept as untranslated keys; `t` is applied when the page is drawn.
 */
const none: Record<LearningPeriod, string> = {
  past: 'No past trainings',
  present: 'No trainings today',
  future: 'No upcoming trainings',
}

/** The trainer's trainings; today's can be run. */
export default class LMSTrainerDashboardLayout extends View {
  @found @state() private period: LearningPeriod = 'present'
  private trainings = new Following(this, () => this.period, fetchTrainerDashboardData)

  private async openTrainingMenu(training: Training) {
    // Cleared before anything can stop the opening, so that no earlier training is left behind
    // when this one is refused or its attendees can't be fetched.
    learningState().trainerMenuData = undefined
    if (this.period !== 'present') return lmsToast('This ILT session is not active.', 'ILT', 'warning')
    // Remembered because the fetch takes time: if the trainer has gone elsewhere meanwhile, she
    // must not be pulled into the menu.
    const from = location.hash
    const markAttendenceData = await fetchAttendeesData(training)
    // The page stays on show until the code of the next one has come.
    if (!this.isConnected || location.hash !== from) return
    // Has to be set before navigating, as the next page relies on it.
    learningState().trainerMenuData = { currentTrainingData: training, markAttendenceData }
    navigate('LMSTrainersMenu')
  }

  private async openFile({ journal_url }: Training) {
    if (journal_url) await openInViewer(journal_url)
    else lmsToast("Journal doesn't exist.", "Trainer's Journal", 'error')
  }

  /**
   * Open is drawn in every period, and openTrainingMenu turns down those that aren't today's.
   */
  private card = (training: Training) => html`
    <article class="card card-body gap-3" aria-label=${training.name || t('Training')}>
      ${trainingSummary(training)}
      <div class="d-flex gap-2">
        <button class="btn btn-light btn-sm flex-fill" @click=${() => this.openFile(training)}>
          <i class="bi bi-journal-text"></i>${t('Journal')}
        </button>
        <button class="btn btn-light btn-sm flex-fill" @click=${() => this.openTrainingMenu(training)}>
          ${t('Open')}<i class="bi bi-chevron-right"></i>
        </button>
      </div>
    </article>`

  override render() {
    return html`<main class="app-main">
      ${periodTabs(this.period, period => (this.period = period))}
      ${this.period === 'past' ? html`<div class="list-group mb-2">${historyRow()}</div>` : nothing}
      ${this.trainings.show(all => html`<div class="stack">${all.map(this.card)}</div>`, {
        empty: { icon: html`<i class="bi bi-easel"></i>`, title: t(none[this.period]) },
      })}
    </main>`
  }
}
