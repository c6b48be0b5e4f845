import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import type { AnyView } from '#frame/view'
import type { MicroReply } from '#server/servers'
import { updateNotificationCount } from '#session/pendingActions'
import { attendanceChanged } from '../store'

const { messageTitle } = textMessages

/** Says what is missing; gives whether something is. */
export function refuseForm(fault: string | undefined | false) {
  if (fault) alert({ title: t(messageTitle.errorTitle), message: t(fault) })
  return !!fault
}

/** Whether the server took the request; says why where it didn't, with words of its own if it gave none. */
export function isTaken({ code, message }: MicroReply<unknown>, failure: string) {
  return !refuseForm(code !== 1 && (message || failure))
}

/** After a request got in: closes its form, shows the new state everywhere, and says so. */
export async function requestIsIn(form: AnyView, message: string, title: string = t(messageTitle.success)) {
  attendanceChanged()
  if (form.isConnected) form.close(true)
  await alert({ title, message })
  updateNotificationCount().catch(() => {})
}
