import type { Day } from '#base/days'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { currentPage, navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { attendanceChanged } from '../store'

const { messageTitle } = textMessages

interface Told {
  title?: string
  /** The first day that it is for. */
  day?: Day
  /** Where a page leads that has asked for somebody else. */
  next?: 'approvals'
}

/** After a request got in: closes its popup and says so. Who has asked on a page finds it in the calendar then, whatever way they came. */
export async function requestIsIn(
  form: AnyView,
  message: string,
  { title = t(messageTitle.success), day, next }: Told = {},
) {
  attendanceChanged(day)
  const isPage = form === currentPage()
  if (form.isConnected && !isPage) form.close(true)
  await alert({ title, message })
  // Its user may have gone on meanwhile.
  if (isPage && form.isConnected) {
    sessionVars.requestedMonth = day?.slice(0, 7)
    navigate(next ?? 'my_swipes', { replace: true })
  }
}
