/*
 * Renders the start page of learning, with progress figures above the entries that lead to the
 * other learning pages. The loader inside `stats` also copies `Trainer` and `hasTeam` into the
 * shared learning state, and `render` takes them from there and not from the answer itself.
 * Entries that depend on them therefore stay while a later load runs or fails. Some entries set a
 * part of that state before they navigate.
 */
import { type Address, navigate } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { ajaxErrorCall, isAborted, isNone } from '#server/errors'
import { actionRow } from '#ui/actionRow'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { progress } from '#ui/progress'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { retryOrHome } from '../launchLearning'
import { type DashboardStats, fetchDashboardStats } from '../learning.server'
import { learningState } from '../learningState'
import { historyRow } from '../trainer/historyRow'

declare global {
  interface LearningState {
    /** As the last good answer gave it. */
    userConfiguration?: Pick<DashboardStats, 'Trainer' | 'hasTeam'>
  }
}

/**
 * Returns a handler, so that navigation waits for the tap instead of happening during rendering.
 */
const to = (address: Address) => () => navigate(address)

/** Without a course, the list holds the assignments of all. */
function showAssignmentList() {
  learningState().currentCourseActivity = undefined
  navigate('assignmentList')
}

/**
 * Both observation entries lead to the same address, and this flag tells them apart: true from the
 * trainer's section, false from the learner's list. It has to be set before navigating.
 */
const toObservations = (isSocTrainer: boolean) => () => {
  learningState().isSocTrainer = isSocTrainer
  navigate('socEval')
}

/** Without figures it keeps their place: the entries below must not move under the finger. */
function figures(stats?: DashboardStats) {
  const { completed, inProgress, notStarted, completedModules, totalModules } = stats ?? {}
  const label = t('Activities completed')
  // With 2 of 18 modules done this reads "2 / 18"; while loading it stays undefined.
  const text = stats && `${completedModules} / ${totalModules}`
  // The bar is drawn while loading to hold its space. Afterwards it needs a total other than 0 and
  // a known number of completed modules; 0 of 18 still draws, since that number is compared with
  // undefined.
  return html`
    <section class="card card-body gap-3" aria-label=${t('My courses')} aria-busy=${!stats}>
      ${facts({ Completed: completed, 'In progress': inProgress, 'Not started': notStarted }, { missing: '–' })}
      ${
        !stats || (totalModules && completedModules !== undefined)
          ? html`<div>
              <small>${label}</small>
              ${progress({ label, value: completedModules, max: totalModules, text })}
            </div>`
          : nothing
      }
    </section>`
}

const trainerEntries = () =>
  section(
    { title: t('As a trainer') },
    html`<div class="list-group">
      ${actionRow(icon('easel'), 'Trainings', 'Start, attendance and journal', to('LMSTrainerDashboardLayout'))}
      ${actionRow(icon('calendar3'), 'Training calendar', 'Your sessions by day', to('LMSTrainingCalendarLayout'))}
      ${historyRow()}
      ${actionRow(icon('clipboard-check'), 'Observations to do', 'Checklists to fill', toObservations(true))}
    </div>`,
  )

/** Where learning starts: how far the learner is, and the ways to all else. */
export default class LMSDashBoard extends View {
  private stats: Fetched<DashboardStats> = new Fetched(this, async () => {
    try {
      const stats = await fetchDashboardStats()
      learningState().userConfiguration = { Trainer: stats.Trainer, hasTeam: stats.hasTeam }
      return stats
    } catch (error) {
      // The dialog is only for a failure that somebody still waits for: the request was not
      // aborted, the page is still attached and the figures are still loading.
      if (!isAborted(error) && !isNone(error) && this.isConnected && this.stats.isLoading)
        this.tellOfFailure()
      // Thrown again so that `Fetched` learns of the failure too. The dialog is not awaited and
      // runs beside it.
      throw error
    }
  })

  private async tellOfFailure() {
    const failed = 'Unable to fetch dashboard stats, please try again.'
    // Online the learner chooses between a retry and home; offline `ajaxErrorCall` asks instead. A
    // truthy answer loads again, and a further failure comes back here through the loader.
    if (await (navigator.onLine ? retryOrHome(failed) : ajaxErrorCall(undefined, true))) this.stats.load()
  }

  override render() {
    // Empty until the first good answer, so the team and trainer entries are absent until then.
    const { Trainer, hasTeam } = learningState().userConfiguration ?? {}
    const unread = this.stats.value?.unreadNotifications
    // Both 0 and a missing number give the general line, while 3 gives "3 unread".
    const news = unread ? `${unread} ${t('unread')}` : 'News of your courses'
    return html`<main class="app-main">
      ${this.stats.show(figures, { loading: figures })}
      <div class="list-group mt-2">
        ${actionRow(icon('collection'), 'Courses', 'The whole catalogue', to('LMSCategories'))}
        ${actionRow(icon('signpost-split'), 'My learning plan', 'Your courses and sessions', to('showLmsLearningPlan'))}
        ${actionRow(icon('pencil-square'), 'Assignments', 'To write and submit', showAssignmentList)}
        ${actionRow(icon('bell'), 'Notifications', news, to('lmsNotificationLayout'))}
        ${actionRow(icon('eye'), 'My observations', 'Observations of your work', toObservations(false))}
        ${hasTeam ? actionRow(icon('people'), 'My Team', "Your team's progress", to('LMSMyTeam')) : nothing}
      </div>
      ${Trainer ? trainerEntries() : nothing}
    </main>`
  }
}
