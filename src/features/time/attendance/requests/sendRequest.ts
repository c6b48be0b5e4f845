import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { currentPage } from '#frame/pages'
import { alert } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { updateNotificationCount } from '#session/pendingActions'
import { attendanceChanged } from '../store'

const { messageTitle } = textMessages

/** After a request got in: shows the new state everywhere, and says so. Its popup has closed by then; a page gives way after it. */
export async function requestIsIn(form: AnyView, message: string, title: string = t(messageTitle.success)) {
  attendanceChanged()
  const isPage = form === currentPage()
  if (form.isConnected && !isPage) form.close(true)
  await alert({ title, message })
  // Its user may have gone on meanwhile.
  if (isPage && form.isConnected) history.back()
  updateNotificationCount().catch(() => {})
}
