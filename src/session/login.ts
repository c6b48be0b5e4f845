import { writeSecret } from '#device/secrets'
import { Happening } from '#frame/happening'
import { homeAddress, navigate } from '#frame/pages'
import type { CoreReply } from '#server/servers'
import { generateMicroServiceToken } from '#server/token'
import { watchSession } from './idle'
import { after } from './scope'
import { settings } from './settings'
import { remember } from './store'
import { resetAppTheme } from './theme'
import { setUser, user } from './user'
import { sessionVars } from './vars'

declare global {
  interface SessionVars {
    /** True while nobody is logged in. */
    userLogout: boolean
    /** The session was opened by a kept sign-in. */
    loginFromKMS: boolean
    /** Somebody signed in for another employee. */
    isProxyLogin: boolean
    /** What the company offers this user: "Y" or "N" by feature. */
    pageNavigationObject: PageNavigation
  }
}

export type PageNavigation = Partial<Record<string, string>>

/** The tables of every kind of login's reply. */
export interface LoginTables {
  Table1: User[]
  /** The page that the server wants to open first. */
  Table2?: { URL?: string }[]
  Table4?: PageNavigation[]
}

export type LoginKind = 'password' | 'proxy' | 'pin' | 'biometric' | 'sso' | 'kept' | 'link'

/** A login is complete, and has its token. */
export const loggedIn = new Happening<[kind: LoginKind, isPensioner: boolean]>()

/** Makes the user of an accepted login the one who is signed in, and opens the first page. */
export async function completeLogin(
  reply: CoreReply<LoginTables>,
  kind: LoginKind,
  { isPensioner = false, isKept = kind === 'kept' } = {},
) {
  const record = reply.Table1[0]!
  setUser(record)
  sessionVars.userLogout = false
  sessionVars.loginFromKMS = kind === 'kept'
  sessionVars.isProxyLogin = kind === 'proxy'
  // An earlier login's token would open the app at the next start.
  if (!isKept) writeSecret('SelvaneKMSSAuthToekn', undefined)
  sessionVars.pageNavigationObject = reply.Table4?.[0] ?? {}
  settings.afterLoginNavigationPage = isPensioner ? 'pensionerDashboard' : 'home'
  remember('SelvaneRememberCompanyCode', record.TokenValue || record.company_name || '')
  remember('SelvaneRememberEmployeeCode', record.EmployeeCode || record.EmpCode || record.Empcode || '')
  resetAppTheme()
  keepWhileDeveloping()
  watchSession()
  // The first page shows at once; its requests wait for the token by themselves.
  const hasToken = generateMicroServiceToken().then(
    () => true,
    () => false,
  )
  const declares = reply.Table2?.[0]?.URL?.includes('CodeOfConduct.aspx')
  navigate(declares ? 'codeOfConduct' : homeAddress(), { replace: true })
  if (sessionVars.pageTonavigate) after(500, () => navigate(sessionVars.pageTonavigate as 'pmsTaskList'))
  hasToken.then(isIn => isIn && loggedIn.tell(kind, isPensioner))
}

const isDeveloping = import.meta.env.DEV && import.meta.env.MODE !== 'test'

/** Each save of a source file reloads the page: the developer stays logged in. */
function keepWhileDeveloping() {
  if (!isDeveloping) return
  const { afterLoginNavigationPage } = settings
  addEventListener('pagehide', () =>
    sessionStorage.setItem('kept', JSON.stringify({ user, sessionVars, afterLoginNavigationPage })),
  )
}

export function restoreWhileDeveloping() {
  const kept = isDeveloping && JSON.parse(sessionStorage.getItem('kept') ?? '{}')
  if (!kept?.user) return
  setUser(kept.user)
  Object.assign(sessionVars, kept.sessionVars, { currentPage: undefined })
  settings.afterLoginNavigationPage = kept.afterLoginNavigationPage
  keepWhileDeveloping()
  watchSession()
}
