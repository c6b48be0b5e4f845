/*
 * Lists the induction's feedbacks, marks those already given and closes the programme. While the
 * inherited check decides whether the step is still due, the server is asked about each feedback;
 * its replies and the form's submissions meet in one set, which decides the badges and what a tap
 * opens. Finishing first leads to a feedback that is still open, and otherwise reports the end of
 * the course and then marks the feedback modules.
 */
import { oneAtATime } from '#base/oneAtATime'
import { loading } from '#frame/loader'
import { showPopup } from '#frame/popups'
import { html, state, t } from '#frame/view'
import { quiet } from '#server/servers'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { activityRow } from '../activityRow'
import { lmsAlert } from '../alerts'
import type { FeedbackActivity } from '../courses/course'
import { fetchStatus, submitFeedBackResponse } from '../feedback/feedback.server'
import { FeedbackForm } from '../feedback/feedbackForm'
import { markModuleAsComplete } from '../learning.server'
import { noteInducted } from './ahead'
import { markMandatoryAsCompleted } from './induction.server'
import { InductionPage } from './inductionPage'
import { steps } from './sequence'

/** The induction's last step: the feedback, and the end of the programme. */
export default class LMSFeedbackLayout extends InductionPage {
  protected readonly step = steps.feedback
  /** The feedbacks that were given. */
  @state() private answered = new Set<FeedbackActivity>()

  private form = new FeedbackForm(
    this,
    ({ id }, responses) => submitFeedBackResponse(id, responses),
    activity => this.answered.add(activity),
  )

  /**
   * The lookup isn't awaited, so a slow status reply doesn't hold up the module check.
   */
  override init() {
    this.findAnswered()
    return this.checkModule()
  }

  /**
   * Asks about all feedbacks at once. A lookup that fails is swallowed here and leaves its
   * feedback looking unanswered.
   */
  private findAnswered() {
    const asked = this.handed.feedback.map(async activity => {
      const { isAttempted } = await fetchStatus(activity.id, undefined, quiet)
      // A new set is assigned so that the page redraws. It is copied after the reply came, so
      // feedbacks noted meanwhile are kept.
      if (isAttempted) this.answered = new Set([...this.answered, activity])
    })
    return Promise.allSettled(asked)
  }

  /**
   * The first feedback that holds up the ending. One that is restricted or has no questions never
   * does, as the learner couldn't answer it.
   */
  private get open() {
    return this.handed.feedback.find(
      activity => !this.answered.has(activity) && !activity.isRestricted && activity.questions.length,
    )
  }

  private launchFeedBack(activity: FeedbackActivity) {
    if (this.answered.has(activity)) showPopup('genericFeedbackView', activity)
    else this.form.launch(activity)
  }

  private endProgramme = oneAtATime(async () => {
    const { feedback } = this.handed
    // A given feedback may only look open because its first lookup failed, so the server is asked
    // again before the learner is sent back to the form.
    if (this.open) await this.findAnswered().finally(loading())
    if (this.open) return this.launchFeedBack(this.open)
    await markMandatoryAsCompleted()
    noteInducted()
    // Only now: as long as the step is open, an ending that broke is taken up again.
    const given = feedback.filter(({ isRestricted }) => !isRestricted)
    // Feedbacks without questions are marked too, restricted ones are not. One failed mark rejects
    // the whole, so neither the success message nor the next page is reached.
    await Promise.all(given.map(({ cmid }) => markModuleAsComplete(cmid))).finally(loading())
    await lmsAlert({ title: 'Success', message: 'Feedback completed successfully', thumb: 'up' })
    this.leaveFor(this.step.next)
  })

  /**
   * An arrow function, as it is handed to map without its object.
   */
  private row = (activity: FeedbackActivity) =>
    activityRow(activity, {
      sign: icon('chat-square-text'),
      kind: 'Feedback',
      mark: this.answered.has(activity) ? badge('success', 'Answered') : undefined,
      onOpen: () => this.launchFeedBack(activity),
    })

  protected content() {
    return (
      this.form.question() ??
      html`
        <main class="app-main">
          <h2>${t('Tell us how it went')}</h2>
          <p class="text-body-secondary mt-1">${t('Your feedback completes the induction.')}</p>
          <div class="list-group">${this.handed.feedback.map(this.row)}</div>
        </main>
        <section class="app-actions">
          <button class="btn btn-primary w-100" @click=${this.endProgramme}>${t('Finish the induction')}</button>
        </section>`
    )
  }
}
