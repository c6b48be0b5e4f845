import { microService } from '#server/servers'

const quiet = { quiet: true } as const

export interface PastNotification {
  id: number
  title: string
  /** Formatted text. */
  message: string
  createdDate: string | number
  isRead: boolean
}

export const historyPageSize = 10

/** A page, counted from 1, of what was sent to the user, the newest first. */
export const getNotificationHistoryItems = async (pageIndex: number, searchText: string) =>
  (
    await microService.get<PastNotification[] | null>(
      'getNotificationHistory',
      { pageIndex, pageSize: historyPageSize, searchText: searchText || undefined },
      quiet,
    )
  ).data ?? []

/** All of them, or one. */
export const markNotificationsRead = (id?: number) =>
  microService.post('markNotificationsRead', { id }, id === undefined ? {} : quiet)
