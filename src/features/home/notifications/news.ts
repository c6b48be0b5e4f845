import { lookAgain } from '#base/lookAgain'
import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { header } from '#frame/header'
import { getNotificationHistoryItems } from './history.server'

/** Shows on the bell how many of the newest notifications are unread, until the login ends. */
export function countNews() {
  if (settings.isSelvaneCustomer) return
  const login = sessionSignal()
  const count = () =>
    getNotificationHistoryItems(1, '').then(
      newest => login.aborted || header.set({ news: newest.filter(({ isRead }) => !isRead).length }),
      () => {},
    )
  count()
  lookAgain.listen(count, login)
}
