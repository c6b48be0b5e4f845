/*
 * Shows one log entry, handed over by the opener, as a sheet with the comment on top and a list of
 * labelled facts below; opening it is reported to analytics once.
 */
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import type { FeedbackLog } from './feedback.server'

/** An earlier entry in full. */
export default class ShowFeedbackLog extends View<{ log: FeedbackLog }> {
  override init() {
    trackView('show_feedback_popup', 'showFeedbackLogPopup')
  }

  override render() {
    const { log } = this.options
    // Rows without a value stay in the list and go to facts as they are. The date prefers
    // log.time, shown like "Mon Mar 16 2026", and falls back to the text in issueDate.
    const details = [
      [t('Type'), log.flag && t(log.flag)],
      [t('Date'), log.time ? new Date(log.time).toDateString() : log.issueDate],
      // An issue has none: what stands there is the app's own.
      [t('Rating'), log.flag === 'Issue' ? undefined : log.userRating],
      [t('Module'), log.modulename],
      [t('App version'), log.applicationVersion],
      [t('OS version'), log.osVersion],
      [t('Phone'), log.mobileModel],
      [t('Mobile Number'), log.phoneNumber],
      [t('Email Id'), log.emailId],
    ]
    return sheet(this, {
      title: t('Feedback details'),
      body: html`
        ${log.comment ? html`<p class="text-break">${log.comment}</p>` : ''}
        ${facts(details)}`,
    })
  }
}
