/*
 * Lists the learner's notifications under a tab for the read and one for the unread. The chosen
 * tab decides what `notifications` fetches, while `unread` fetches the other list for its count
 * alone. Opening an unread one shows its text and marks it on the server; when that has succeeded,
 * both are loaded again, so the entry changes tabs and the count follows.
 */
import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, state, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { fetchNotifications, type LmsNotification, markLearningNotificationRead } from './dashboard.server'

const hasText = ({ message, fullmessagehtml }: LmsNotification) => !!(message || fullmessagehtml)

/** What the learning server has told the learner. */
export default class LmsNotificationLayout extends View {
  /**
   * The tab's value is the very flag that the server expects, so it goes into the request
   * unchanged.
   */
  @state() private read: '0' | '1' = '1'
  private notifications = new Following(this, () => this.read, fetchNotifications)
  /** What is new stands behind the other tab. */
  private unread = new Fetched(this, async () => (await fetchNotifications('0')).length)

  private open(notification: LmsNotification) {
    // The sheet opens before the marking is answered, so a slow or failed request never keeps the
    // text from the reader.
    if (hasText(notification)) showPopup('lmsNotification', notification)
    // Those under the read tab are marked already and need no request.
    if (this.read === '1') return
    // Runs only after the marking succeeded. For a heading alone no sheet opened, so the toast
    // explains why the row disappears.
    const moved = () => {
      if (!hasText(notification))
        toastrMessage({ type: 'success', message: t('The notification is under “Read” now.') })
      this.notifications.load()
      this.unread.load()
    }
    // One that could not be marked stays among the unread.
    markLearningNotificationRead(notification.id).then(moved, () => {})
  }

  /**
   * An arrow function, because it is passed bare to `map` and still needs `this`.
   */
  private row = (notification: LmsNotification) => {
    const { subject, userfromfullname, timecreated } = notification
    const content = html`<span class="icon"><i class="bi bi-bell"></i></span>
      <span>
        <b>${subject || t('Notification')}</b>
        <small>${dotted(userfromfullname, momentName(timecreated))}</small>
      </span>`
    // A heading alone is read where it stands.
    if (this.read === '1' && !hasText(notification))
      return html`<div class="list-group-item">${content}</div>`
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.open(notification)}>
      ${content}
    </button>`
  }

  override render() {
    const title = t(this.read === '1' ? 'No read notifications' : 'No unread notifications')
    return html`<main class="app-main">
      ${tabs({
        label: t('Notifications'),
        value: this.read,
        choices: [
          { value: '1', label: t('Read') },
          { value: '0', label: t('Unread'), count: this.unread.value || undefined },
        ],
        onChange: read => (this.read = read),
      })}
      ${this.notifications.show(all => html`<div class="list-group">${all.map(this.row)}</div>`, {
        empty: { icon: icon('bell'), title },
      })}
    </main>`
  }
}
