/*
 * Shows one notification in a sheet for reading, titled by its subject or a general word.
 * Formatted text takes precedence, and the plain message is used only where there is none.
 */
import { lines } from '#base/lines'
import { richText } from '#frame/richText'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { LmsNotification } from './dashboard.server'

/** One notice of the learning server, whole. */
export default class LmsNotificationPopup extends View<LmsNotification> {
  override render() {
    const { subject, message, fullmessagehtml } = this.options
    return sheet(this, {
      title: subject || t('Notification'),
      body: html`<div class="rich-text">${fullmessagehtml ? richText(fullmessagehtml) : lines(message)}</div>`,
      isForReading: true,
    })
  }
}
