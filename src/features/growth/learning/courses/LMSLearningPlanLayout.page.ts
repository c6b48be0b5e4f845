/*
 * Shows the learner's own courses under three status tabs. The plan is a record of entries by
 * status, so changing tabs only picks another list from what was fetched. A plan with no status at
 * all brings an alert and then the dashboard. An entry is too slight to open a course with, so the
 * courses of its category are fetched first and the match is opened.
 */
import { formatDate } from '#base/formatDate'
import { user } from '#base/user'
import { navigate } from '#frame/pages'
import { html, nothing, state, t, View } from '#frame/view'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { emptyState, Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { lmsAlert, lmsToast } from '../alerts'
import { InTurn } from '../inTurn'
import { nextSession } from '../sessions/sessions.server'
import { courseProgress, courseRow, openCourse } from './courseRow'
import { fetchLearningPlanData, getAllCoursesNomination, type PlanEntry } from './courses.server'

/**
 * The keys have to match those of the plan. Their order is that of the tabs, and also of the
 * search for another tab with courses.
 */
const statuses = { inprogress: 'In progress', notstarted: 'Not started', completed: 'Completed' }

/** The learner's own courses, by how far they are. */
export default class LMSLearningPlanLayout extends View {
  @found @state() private status = 'inprogress'

  private plan = new Fetched(this, async () => {
    const plan = await fetchLearningPlanData()
    // Counts statuses, not courses: an empty record leaves the page, while one with an empty
    // "inprogress" list stays and gets the empty state. leave isn't awaited, so the plan is
    // returned while the alert is still open.
    if (!Object.keys(plan).length && this.isConnected) this.leave()
    return plan
  })

  private sessions = new InTurn(this, nextSession)

  private async leave() {
    await lmsAlert({ title: 'No activity exists', message: 'Alert' })
    // Checked again because the learner may have gone elsewhere while the alert was open, and
    // would be pulled away to the dashboard.
    if (this.isConnected) navigate('LMSDashBoard', { replace: true })
  }

  private async fetchCategoryAndCourse({ categoryid, courseid }: PlanEntry) {
    const courses = await getAllCoursesNomination(categoryid, { signal: this.signal })
    // If the id occurs more than once, the last course wins. A course that has gone from its
    // category ends in the warning below.
    const course = courses.findLast(({ id }) => id === courseid)
    if (course) openCourse(course)
    else lmsToast('This course is no longer offered.', 'Courses', 'warning')
  }

  private row = (entry: PlanEntry) => {
    // For completed courses the check stops before the sessions are consulted, so no sign-up day
    // is looked up or shown.
    const start = this.status !== 'completed' && this.sessions.get(entry.courseid)
    const day = start && formatDate(new Date(start), { weekday: 'short', day: 'numeric', month: 'short' })
    const signedUp = day
      ? html`<small class="text-nowrap">${t('Signed up: {day}', { day })}</small>`
      : nothing
    return courseRow(
      entry.coursefullname,
      html`<span class="d-flex align-items-center gap-2">
        <span class="flex-fill">${courseProgress(entry)}</span>${signedUp}
      </span>`,
      () => this.fetchCategoryAndCourse(entry),
    )
  }

  private courses(plan: Record<string, PlanEntry[]>) {
    // Undefined where the plan lacks this status, which is treated like an empty list.
    const entries = plan[this.status]
    if (entries?.length) return html`<div class="list-group">${entries.map(this.row)}</div>`
    // Names the first tab that does hold courses: with only completed ones, the hint under "In
    // progress" points to "Completed". If no tab has any, there is no hint.
    const other = Object.entries(statuses).find(([status]) => plan[status]?.length)
    return emptyState({
      icon: icon('mortarboard'),
      title: t('No courses'),
      text: other && t('You find your courses under “{status}”.', { status: t(other[1]) }),
    })
  }

  override render() {
    // Without a user the parts are undefined, which join turns into empty text.
    const { Salutation, FirstName, LastName, EmployeePhoto } = user ?? {}
    return html`<main class="app-main">
      <div class="item px-0 pt-0">
        ${avatar([FirstName, LastName].join(' '), EmployeePhoto, 'lg')}
        <h2>${[Salutation, FirstName].join(' ')}</h2>
      </div>
      ${tabs({
        label: t('Status'),
        value: this.status,
        choices: Object.entries(statuses).map(([value, label]) => ({ value, label: t(label) })),
        onChange: status => {
          this.status = status
        },
      })}
      ${this.plan.show(plan => this.courses(plan))}
    </main>`
  }
}
