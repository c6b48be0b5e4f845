import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { afterNavigation } from '#frame/pages'
import { tell } from '#frame/popups'
import { loggedOut, logoutThisWindow } from './logout'

interface News {
  who: string
  isIn: boolean
}

/** The windows of a browser share the login's cookie: only one person can be signed in. */
const windows = new BroadcastChannel('login')

/** What is remembered of a login belongs to all windows, so each knows by itself who signed in in it. */
let who = ''

const report = (isIn: boolean) => windows.postMessage({ who, isIn } satisfies News)

windows.onmessage = async ({ data }: MessageEvent<News>) => {
  const isSame = data.who === who
  // A window may tell late of a log-out that was another person's.
  if (!user || isSame === data.isIn) return
  logoutThisWindow()
  await afterNavigation()
  tell(
    data.isIn
      ? 'Somebody signed in in another window of this browser, so you are signed out here.'
      : 'Your login ended in another window of this browser, so you are signed out here too.',
  )
}

loggedOut.listen(() => report(false))

/** Ends another person's login in the browser's other windows; those of the same person go on. */
export function tellOtherWindows() {
  who = `${getCompanyCode()} ${getEmployeeCode()}`
  report(true)
}
