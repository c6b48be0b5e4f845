/*
 * Lists the feedback activities of a course and lets the learner give one. Opening an activity
 * asks for its status first, which leads to a popup, an alert or the `FeedbackForm`. While the
 * form has a question, it takes the place of the list. After a submission the form calls
 * `complete`, which marks the module, notifies the trainer and leaves the page.
 */
import { now } from '#base/clock'
import { user } from '#base/user'
import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { lmsAlert } from '../alerts'
import type { FeedbackActivity } from '../courses/course'
import { CoursePage } from '../courses/coursePage'
import { markIfMissing, markModuleAsComplete, sendPush } from '../learning.server'
import { learningState } from '../learningState'
import { fetchStatus, submitFeedBackResponse } from './feedback.server'
import { FeedbackForm, tellOfNoQuestions } from './feedbackForm'
import { trainerNotice } from './rules'

/**
 * A missing bound leaves out its line, so the text has two lines, one or none.
 */
function whenOpen(startTime?: number, endTime?: number) {
  const from = startTime && `${t('From')}: ${momentName(startTime)}`
  const until = endTime && `${t('Until')}: ${momentName(endTime)}`
  return [from, until].filter(Boolean).join('\n')
}

/** A course's feedback; for an instructor-led course, that on the session chosen before. */
export default class LMSFeedbackActivityLayout extends CoursePage {
  /**
   * Fixed when the page is created. Without a session, the requests carry the activity's id alone.
   */
  private readonly session = this.given?.isILT ? learningState().iltSessionsIddentity : undefined
  private form = new FeedbackForm(
    this,
    ({ id }, responses) => submitFeedBackResponse(id, responses, this.session?.id),
    activity => this.complete(activity),
  )

  /** All sessions of a course are asked the same. */
  override recordName() {
    return this.session && `feedback on session ${this.session.id}`
  }

  override init() {
    // A missing list counts as empty. A single restricted feedback is not opened but left to the
    // list.
    const [first, second] = this.handed.feedback ?? []
    if (!first) {
      tellOfNoQuestions()
      this.leaveFor('back')
      // Nobody has to choose the only one.
    } else if (!second && !first.isRestricted) this.launchFeedBack(first)
  }

  private async launchFeedBack(activity: FeedbackActivity) {
    const { signal, session } = this
    const { isAttempted, startTime, endTime } = await fetchStatus(activity.id, session?.id, { signal })
    // Comes before the check of the window, so a feedback already given can be viewed after it has
    // closed.
    if (isAttempted) {
      // Makes up for a completion mark that was lost after an earlier submission.
      markIfMissing(activity.cmid)
      return showPopup('genericFeedbackView', activity)
    }
    // A missing start counts as 0 and a missing end as Infinity, so that side stays open. The
    // bounds themselves belong to the window.
    if (now() < (startTime ?? 0) || now() > (endTime ?? Infinity))
      return lmsAlert({ title: 'This feedback is not open now', message: whenOpen(startTime, endTime) })
    this.form.launch(activity)
  }

  private async complete({ cmid }: FeedbackActivity) {
    // Not awaited: the feedback is already in, and a failing mark must not hold back the message
    // of success.
    markModuleAsComplete(cmid)
    this.sendNotificationToTrainer()
    await lmsAlert({ title: 'Success', message: 'Feedback completed successfully', thumb: 'up' })
    this.leaveFor('back')
  }

  private sendNotificationToTrainer() {
    const { isILT, fullname, trainer_playerid } = this.handed
    // A failed push is ignored, because the submission stands without it.
    if (isILT && trainer_playerid.length)
      sendPush(trainer_playerid, trainerNotice(fullname, user ?? {})).catch(() => {})
  }

  override render() {
    const rows = (this.handed.feedback ?? []).map(activity =>
      this.activityRow(activity, {
        sign: icon('chat-square-text'),
        kind: 'Feedback',
        onOpen: () => this.launchFeedBack(activity),
      }),
    )
    const session = this.session?.name
    const above = session && html`<p class="mb-1">${session}</p>`
    return this.form.question(session) ?? this.activities(rows, 'No feedback', above)
  }
}
