import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { updateNotificationCount } from '#session/pendingActions'
import { attendanceChanged } from '../store'

const { messageTitle } = textMessages

/** After a request got in: closes its form, shows the new state everywhere, and says so. */
export async function requestIsIn(form: AnyView, message: string, title: string = t(messageTitle.success)) {
  attendanceChanged()
  if (form.isConnected) form.close(true)
  await alert({ title, message })
  updateNotificationCount().catch(() => {})
}
