import { Happening } from '#base/happening'
import { getCompanyCode } from '#base/identity'
import { endSessionScope } from '#base/scope'
import { settings } from '#base/settings'
import { setUser, user } from '#base/user'
import { emptySessionVars, sessionVars } from '#base/vars'
import { logEvent, whoAndWhen } from '#device/analytics'
import { dismiss } from '#device/notifications'
import { hasSecret, writeSecret } from '#device/secrets'
import { resetHeader } from '#frame/header'
import { afterNavigation, currentPage, navigate } from '#frame/pages'
import { leavePopup, popupsClose, secondPopupsClose, tell } from '#frame/popups'
import { clearToasts } from '#frame/toast'
import { unread } from '#server/read'
import { coreService, microService } from '#server/servers'

const silent = { quiet: true, anyCode: true, outlivesLogin: true } as const

/** Settles when the server has ended the last session: a new login before that could lose its cookie. */
export let sessionEnded: Promise<unknown> = Promise.resolve()

/** Ends the session at the servers. None of these may hold up the log-out or be cut off by it. */
function tellServers(withoutCookie = false) {
  if (!user?.authToken) return
  const { authToken } = user
  const subscriptionName = getCompanyCode()
  // The login in another window may live by the same kept sign-in.
  const isKeptOn = withoutCookie && hasSecret('SelvaneKMSSAuthToekn')
  const key = sessionVars.loginFromKMS && !isKeptOn ? 'kmsLogout' : 'normalLogout'
  sessionEnded = coreService
    .post(key, { Token: authToken }, unread, { ...silent, timeout: 5000, withoutCookie })
    .catch(() => {})
  microService
    .post('kelvoAuthLogout', { authToken, subscriptionName, source: 'mobile' }, unread, silent)
    .catch(() => {})
  logEvent('logout', 'logoutFromApp', `User logout ${whoAndWhen()}`)
}

/** The login that was open in this window ends, and the browser's cookie with it. `isWanted` where the user asked for it. */
export const loggedOut = new Happening<[isWanted: boolean]>()

/** Logs out from wherever it is decided, and leaves the login screen with nothing of the former user. */
export function logoutApp(isWanted = false) {
  if (user) loggedOut.tell(isWanted)
  tellServers()
  writeSecret('SelvaneKMSSAuthToekn', undefined)
  leave()
}

export const sessionOver = 'Your session has ended. Please sign in again.'

/** The same for a user who didn't ask for it, and is told why. */
export async function logoutBecause(reason: string) {
  logoutApp()
  await afterNavigation()
  tell(reason)
}

/** The same where another window decided it: the cookie and what keeps somebody signed in are no longer this one's. */
export function logoutThisWindow() {
  tellServers(true)
  leave()
}

function leave() {
  secondPopupsClose()
  popupsClose()
  clearToasts()
  setUser(undefined)
  // The third level keeps only what must be answered, whoever is logged in.
  leavePopup()
  endSessionScope()
  // It must not be drawn once more, for nobody, by what still comes for it.
  if (sessionVars.currentPage !== 'userLogin') currentPage()?.remove()
  emptySessionVars()
  dismiss().catch(console.warn)
  settings.afterLoginNavigationPage = 'home'
  resetHeader()
  sessionVars.userLogout = true
  navigate('user_login', { replace: true })
}
