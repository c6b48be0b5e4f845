/*
 * Lists the user's notifications page by page, with a search and a button to mark all as read. The
 * list fetches with the word last searched for, so a search stores the word before it loads.
 * Reading changes isRead on the loaded rows and the number on the bell directly, without fetching
 * again.
 */
import { unbroken } from '#base/days'
import { header } from '#frame/header'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { Paged } from '#ui/paged'
import { searchBox } from '#ui/searchBox'
import {
  getNotificationHistoryItems,
  markAllNotificationsRead,
  markNotificationRead,
  notificationsPageSize,
  type PastNotification,
} from './history.server'

/** What was sent to the user, to read again. */
export default class NotificationsHistoryList extends View {
  @state() private text = ''
  /**
   * Kept apart from the typed text, so that further pages still belong to the last search while
   * the user types on.
   */
  private searched = ''

  private list = new Paged(this, page => getNotificationHistoryItems(page, this.searched), {
    size: notificationsPageSize,
    first: 1,
  })

  private searchNotificationsWithText(text: string) {
    this.searched = text.trim()
    this.list.load()
  }

  private async markAllNotificationsRead() {
    // This is the imported function, not the method of the same name. If it fails, the rows and
    // the bell stay as they are.
    await markAllNotificationsRead()
    for (const notification of this.list.rows) notification.isRead = true
    header.set({ news: 0 })
    // The rows were changed in place, which the view does not notice by itself.
    this.requestUpdate()
  }

  private open(notification: PastNotification) {
    const { title, message, createdDate, isRead } = notification
    if (!isRead) {
      // Not awaited, so the popup opens at once; after a failure the row still counts as read on
      // this screen.
      markNotificationRead(notification).catch(() => {})
      notification.isRead = true
      // The bell counts only the newest page, so opening an older unread one at 0 would give -1
      // without the max.
      header.set({ news: Math.max(0, header.value.news - 1) })
    }
    this.requestUpdate()
    showPopup('notificationDetailsPopup', {
      title: title || t('Notification'),
      message,
      date: momentName(createdDate),
    })
  }

  override render() {
    // Only loaded rows count; an unread one on a later page brings the button when it loads.
    const isUnread = this.list.rows.some(({ isRead }) => !isRead)
    return html`
      <main class="app-main">
        ${searchBox({
          label: t('Search notifications'),
          text: this.text,
          onInput: text => {
            this.text = text
          },
          onSearch: text => this.searchNotificationsWithText(text),
        })}
        ${
          isUnread
            ? html`<button class="btn btn-link btn-sm px-0 mb-1" @click=${this.markAllNotificationsRead}>
                <i class="bi bi-check2-all"></i>${t('Mark all as read')}
              </button>`
            : nothing
        }
        ${this.list.show(notification => this.row(notification), {
          empty: this.searched
            ? {
                icon: html`<i class="bi bi-search"></i>`,
                title: t('Nothing found'),
                text: t('Try another word.'),
              }
            : {
                icon: html`<i class="bi bi-bell"></i>`,
                title: t('No notifications yet'),
                text: t('What is sent to you appears here.'),
              },
        })}
      </main>`
  }

  private row(notification: PastNotification) {
    const { title, createdDate, isRead } = notification
    return html`
      <button class="list-group-item list-group-item-action" @click=${() => this.open(notification)}>
        <span class="icon"><i class="bi bi-bell"></i></span>
        <span><b>${unbroken(title) || t('Notification')}</b><small>${momentName(createdDate)}</small></span>
        ${isRead ? nothing : badge('primary', 'New')}
      </button>`
  }
}
