import { alert } from '../../../frame/popups'
import { textMessages } from '../../../frame/texts'
import { t } from '../../../frame/translate'
import type { AnyView } from '../../../frame/view'
import { updateNotificationCount } from '../../../session/pendingActions'
import { attendanceChanged } from '../store'

const { messageTitle } = textMessages

/** Says what is missing; gives whether something is. */
export function refuseForm(fault: string | undefined | false) {
  if (fault) alert({ title: t(messageTitle.errorTitle), message: t(fault) })
  return !!fault
}

/** After a request got in: closes its form, shows the new state everywhere, and says so. */
export async function requestIsIn(form: AnyView, message: string) {
  attendanceChanged()
  if (form.isConnected) form.close(true)
  await alert({ title: t(messageTitle.success), message })
  updateNotificationCount().catch(() => {})
}
