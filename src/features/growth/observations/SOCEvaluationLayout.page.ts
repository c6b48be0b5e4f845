/*
 * Lists the observations of the chosen period and opens the checklist of one. The period steers
 * the list, which is loaded for whatever tab it names. Opening fetches the checklist first, puts
 * it and the tab into the learning state and then navigates, because the checklist page reads that
 * state when it is built. An empty checklist or a failed request leaves the list on show.
 */
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { lmsToast } from '#features/growth/learning/alerts'
import { learningState } from '#features/growth/learning/learningState'
import { type LearningPeriod, periodTabs } from '#features/growth/learning/periods'
import { isPageLeft, loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { isAborted } from '#server/errors'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { kindOfVisit, resultBadge } from './observation'
import { fetchSOCData, getChecklist, type Observation } from './observations.server'

const { messages, messageTitle, messageButton, soc_messages } = textMessages

/** The observations that a trainer carries out, or those of one's own work. */
export default class SOCEvaluationLayout extends View {
  /**
   * Has to stand above `headerTitle`, which reads it while the fields are set up. It also decides
   * what is requested, whose name a card shows and what its button says.
   */
  private readonly isTrainer = !!learningState().isSocTrainer
  readonly headerTitle = t(messages[this.isTrainer ? 'socList' : 'traineeSOCList'])
  /** Back from a checklist, its tab is on show again. */
  @state() private period: LearningPeriod =
    (sessionVars.lastVisitedPage === 'SOCCheckListLayout' && learningState().socScreenStatus) || 'present'
  private observations = new Following(
    this,
    () => this.period,
    period => fetchSOCData(period, this.isTrainer),
  )

  /**
   * Sets the state only after a checklist with at least one section has come, so the next page has
   * something to show.
   */
  private async openCheckList(observation: Observation) {
    try {
      // `loading()` is called at once, and what it returns runs when the request settles, whether
      // it succeeds or fails.
      const checklist = await getChecklist(observation, this.signal).finally(loading())
      // The user may have gone back while the request ran; without this, a late answer would pull
      // them into the checklist.
      if (isPageLeft()) return
      if (!checklist.sections.length) return lmsToast(soc_messages.no_checklist, 'Error', 'error')
      learningState().currentSOCData = { observation, checklist }
      // Remembered for the way back: a checklist opened under 'future' returns to that tab and not
      // to 'present'.
      learningState().socScreenStatus = this.period
      navigate('socChklst')
    } catch (error) {
      // An aborted request is no failure to report, so it passes without a message.
      if (!isAborted(error)) await this.offerReload()
    }
  }

  private async offerReload() {
    const answer = await alert({
      title: t(messageTitle.errorTitle),
      message: t(soc_messages.no_data_message),
      btnText: t(messageButton.retry),
      secondBtnTxt: t('Close'),
    })
    // The retry loads the list and not the checklist; the user then opens the card again.
    if (answer === 'main') await this.observations.loadAnew()
  }

  /**
   * The button offers filling under the same condition as the checklist page: a trainer, and no
   * result yet. In all other cases it offers viewing.
   */
  private card = (observation: Observation) => {
    const name = observation.soc_name || t('Observation')
    return html`<article class="card card-body gap-3" aria-label=${name}>
      <div class="d-flex align-items-start justify-content-between gap-2"><h2>${name}</h2>${resultBadge(observation)}</div>
      ${facts(
        [
          this.isTrainer ? ['Employee', observation.emp_name] : ['Observer', observation.trainer_name],
          ['Planned for', observation.plan_date],
          ['Course', observation.course_name],
          ['Category', observation.category_name],
          ['Training type', observation.training_type],
          ['Visit', kindOfVisit(observation)],
        ],
        { missing: t('n/a'), isInPairs: true },
      )}
      <button class="btn btn-light" @click=${() => this.openCheckList(observation)}>
        ${t(this.isTrainer && !observation.result ? 'Fill checklist' : 'View checklist')}
      </button>
    </article>`
  }

  override render() {
    return html`<main class="app-main">
      ${periodTabs(this.period, period => (this.period = period))}
      ${this.observations.show(all => html`<div class="stack">${all.map(this.card)}</div>`, {
        empty: { icon: html`<i class="bi bi-clipboard-check"></i>`, title: t('No observations') },
      })}
    </main>`
  }
}
