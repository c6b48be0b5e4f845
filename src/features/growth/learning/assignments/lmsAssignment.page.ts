/*
 * Shows one assignment from the shared learning state, fetches its details, and lets the learner
 * edit or submit the work. The handed assignment supplies the heading, the due date and the
 * wording of the submit question, while status, text, files and comments come from the fetched
 * details. Editing leaves those details in the learning state and navigates on. Submitting asks
 * first, sends, and then loads the details again, so that the card and the buttons both follow the
 * new status.
 */
import { now } from '#base/clock'
import { lines } from '#base/lines'
import { oneAtATime } from '#base/oneAtATime'
import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { richText } from '#frame/richText'
import { view } from '#frame/slot'
import { html, nothing, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { lmsToast } from '../alerts'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import {
  type Assignment,
  type AssignmentDetails,
  getAssignmentDetails,
  submitSubmission,
} from './assignments.server'
import { distanceText, submitQuestion } from './rules'
import { askYesOrNo, lmsAssignmentItem, submissionBadge, work } from './submission'

/** One assignment: its task, the learner's submission and comments, and the earlier attempts. */
export default class LmsAssignment extends LearningPage<Assignment> {
  /**
   * Read when the page is constructed, so selectedAssignmentModel has to be set before navigating
   * here, as the list does.
   */
  protected readonly given = learningState().selectedAssignmentModel
  private details = new Fetched(this, () => getAssignmentDetails(this.handed.id), { isAddedTo: true })

  override init() {
    trackView('LMS_Assignment')
  }

  private addEditSubmission() {
    // Stored before navigating, so that the edit page can find the details. The buttons that lead
    // here appear only once there is a value to store.
    learningState().currentAssignment = this.details.value
    navigate('LMSUserAddEditAssignment')
  }

  private submit = oneAtATime(async () => {
    // Any answer but yes ends here, with nothing sent and nothing reloaded. If sending fails, the
    // success message is skipped, the details are still loaded again, and the error goes on to the
    // caller.
    if (!(await askYesOrNo(submitQuestion(this.handed)))) return
    try {
      await submitSubmission(this.handed.id)
      lmsToast('Assignment submitted successfully.', 'Assignment', 'success')
    } finally {
      // After a refusal, too: an earlier try may have arrived.
      await this.details.loadAnew()
    }
  })

  private submission({ ongoingAssignment }: AssignmentDetails) {
    const { status, attempt_time, onlinetext, file_url } = ongoingAssignment
    const { duedate } = this.handed
    // Being submitted changes the label of the attempt's time and drops the distance to the due
    // date. Otherwise the label has to tell the direction, because distanceText ignores the sign:
    // a due date two days past reads "Overdue by" and "2 days 0 hours".
    const isSubmitted = status === 'submitted'
    return section(
      { title: t('Your submission') },
      html`<div class="card card-body gap-3">
        ${facts(
          [
            ['Status', status && submissionBadge(status)],
            [isSubmitted ? 'Submitted on' : 'Last saved', momentName(attempt_time)],
            ['Due', momentName(duedate)],
            [
              duedate && duedate < now() ? 'Overdue by' : 'Time remaining',
              !isSubmitted && duedate && distanceText(now(), duedate),
            ],
          ],
          { isInPairs: true },
        )}
        ${work(onlinetext && lines(onlinetext), file_url)}
      </div>`,
    )
  }

  /**
   * An arrow function, since it is handed to details.show by itself and still needs this page as
   * `this`.
   */
  private content = (details: AssignmentDetails) => {
    const { ongoingAssignment, prevSubmittedAssignment: earlier } = details
    return html`
      ${this.submission(details)}
      ${
        earlier.length
          ? section(
              { title: t('Earlier attempts') },
              html`<div class="stack">${earlier.map(lmsAssignmentItem)}</div>`,
            )
          : nothing
      }
      ${view('assignmentComments', {
        assignmentId: this.handed.id,
        comments: ongoingAssignment.student_comments,
        onAdded: this.details.load,
      })}`
  }

  private actions() {
    const { value, error } = this.details
    const status = value?.ongoingAssignment.status
    // No buttons before the details arrive, after a failed load, or once the work is submitted. Of
    // the other statuses, "draft" offers both editing and submitting, and "reopened" offers only
    // adding.
    if (!value || error || status === 'submitted') return nothing
    // Without a status there may be a draft.
    const isDraft = status ? status === 'draft' : this.handed.submissiondrafts
    return html`<section class="app-actions d-flex gap-2">
      ${
        isDraft
          ? html`<button class="btn btn-light flex-fill" @click=${this.addEditSubmission}>${t('Edit submission')}</button>
              <button class="btn btn-primary flex-fill" @click=${this.submit}>${t('Submit')}</button>`
          : html`<button class="btn btn-primary flex-fill" @click=${this.addEditSubmission}>${t('Add submission')}</button>`
      }
    </section>`
  }

  override render() {
    // These come from the handed assignment, so the heading and the task are shown even while the
    // details load or when they fail.
    const { name, alwaysshowdescription, unformatted_intro } = this.handed
    return html`
      <main class="app-main stack">
        <section class="card card-body gap-2">
          <h2 class="h1">${name || t('Assignment')}</h2>
          ${alwaysshowdescription && unformatted_intro ? richText(unformatted_intro) : nothing}
        </section>
        ${this.details.show(this.content, { failed: t('Unable to fetch assignment details, please try again.') })}
      </main>
      ${this.actions()}`
  }
}
