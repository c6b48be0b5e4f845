import { loading } from '#frame/loader'
import { oneAtATime } from '#frame/oneAtATime'
import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { activityRow } from '../activityRow'
import { lmsAlert, lmsToast } from '../alerts'
import type { FeedbackActivity } from '../courses/course'
import { submitFeedBackResponse } from '../feedback/feedback.server'
import { FeedbackForm } from '../feedback/feedbackForm'
import { markModuleAsComplete } from '../learning.server'
import { markMandatoryAsCompleted } from './induction.server'
import { InductionPage } from './inductionPage'
import { steps } from './sequence'

declare global {
  interface Pages {
    LMSFeedbackLayout: LMSFeedbackLayout
  }
}

const isOpen = ({ isAnswered, isRestricted, questions }: FeedbackActivity) =>
  !isAnswered && !isRestricted && questions.length > 0

/** The induction's last step: the feedback, and the end of the programme. */
export default class LMSFeedbackLayout extends InductionPage {
  protected readonly step = steps.feedback

  private form = new FeedbackForm(this, async (activity, responses) => {
    await submitFeedBackResponse(activity.id, responses)
    activity.isAnswered = true
  })

  private launchFeedBack(activity: FeedbackActivity) {
    if (activity.isAnswered) showPopup('genericFeedbackView', activity)
    else this.form.launch(activity)
  }

  private endProgramme = oneAtATime(async () => {
    const { feedback } = this.handed
    if (feedback.some(isOpen)) return lmsToast('Please answer every feedback first.', 'Feedback', 'warning')
    await markMandatoryAsCompleted()
    // Only now: as long as the step is open, an ending that broke is taken up again.
    const given = feedback.filter(({ isRestricted }) => !isRestricted)
    await Promise.all(given.map(({ cmid }) => markModuleAsComplete(cmid))).finally(loading())
    await lmsAlert({ title: 'Success', message: 'Feedback completed successfully', thumb: 'up' })
    this.leaveFor(this.step.next)
  })

  private row = (activity: FeedbackActivity) =>
    activityRow(activity, {
      sign: icon('chat-square-text'),
      kind: 'Feedback',
      mark: activity.isAnswered ? badge('success', 'Answered') : undefined,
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
          <button class="btn btn-primary w-100" @click=${this.endProgramme}>${t('Submit feedback')}</button>
        </section>`
    )
  }
}
