/*
 * Lists assignments as rows, those of the current course if the learning state holds one, and
 * otherwise those that come back when no course id is given. Picking a row puts its assignment
 * into the learning state and navigates to the assignment's page, which takes it from there.
 */
import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { Fetched } from '#ui/states'
import { learningState } from '../learningState'
import { type Assignment, getAssignments } from './assignments.server'
import { submissionBadge } from './submission'

/** The assignments of the open course, or of all courses. */
export default class LmsAssignmentList extends View {
  /**
   * Decides three things: which assignments are asked for, whether a heading names the course, and
   * whether the rows name their own.
   */
  private readonly course = learningState().currentCourseActivity
  private assignments = new Fetched(this, () => getAssignments(this.course?.id))

  override init() {
    trackView('LMS_assignment_Page')
  }

  private open(assignment: Assignment) {
    // Both are set before navigating, because the next page reads its assignment while it is
    // constructed. Clearing currentAssignment keeps the details of an assignment opened earlier
    // from being taken for this one's.
    Object.assign(learningState(), { selectedAssignmentModel: assignment, currentAssignment: undefined })
    navigate('LMSUserAssignment')
  }

  private row = (assignment: Assignment) => {
    const { name, CourseTitle, duedate, status } = assignment
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.open(assignment)}>
      <span>
        <b>${name || t('Assignment')}</b>
        ${this.course ? nothing : html`<small>${CourseTitle}</small>`}
        ${duedate ? html`<small>${`${t('Due')} ${momentName(duedate)}`}</small>` : nothing}
      </span>
      ${submissionBadge(status)}
    </button>`
  }

  override render() {
    const heading = this.course?.fullname
    return html`<main class="app-main">
      ${heading ? html`<h2 class="mb-3">${t('Course: ')}${heading}</h2>` : nothing}
      ${this.assignments.show(all => html`<div class="list-group">${all.map(this.row)}</div>`, {
        empty: { title: t('No assignments'), text: t('Assignments of your courses appear here.') },
      })}
    </main>`
  }
}
