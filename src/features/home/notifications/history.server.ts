import { id, list, type Read, record, shownText, unread, yes } from '#server/read'
import { moment } from '#server/readDates'
import { harmless, microService, orNone, quiet } from '#server/servers'

const pastNotification = record({
  id,
  title: shownText,
  message: shownText,
  createdDate: moment('MM/DD/YYYY'),
  isRead: yes,
})
export type PastNotification = Read<typeof pastNotification>

export const notificationsPageSize = 10

/** A page, counted from 1, of what was sent to the user, the newest first. */
export const getNotificationHistoryItems = (pageIndex: number, searchText: string) =>
  microService.get(
    'getNotificationHistory',
    { pageIndex, pageSize: notificationsPageSize, searchText: searchText || undefined },
    list(pastNotification),
    orNone,
  )

export const markAllNotificationsRead = () => microService.post('markNotificationsRead', {}, unread, harmless)

export async function markNotificationRead({ id }: PastNotification) {
  // Without an id the server would mark them all.
  if (id !== '') await microService.post('markNotificationsRead', { id }, unread, { ...quiet, ...harmless })
}
