import { formatDate } from '#base/formatDate'
import { firstPageChosen, type LoginKind, loggedIn } from '#base/loggedIn'
import { whenNetworkIsBack } from '#base/networkBack'
import { after, pause, sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { remember } from '#base/store'
import { setUser, user } from '#base/user'
import { sessionVars } from '#base/vars'
import { writeSecret } from '#device/secrets'
import { afterNavigation, holdAt, homeAddress, navigate } from '#frame/pages'
import { addressToGoOn } from '#frame/steps'
import { forgetEntries } from '#frame/unsent'
import '#server/lostAnswer'
import { generateMicroServiceToken } from '#server/token'
import { renewBoundUser } from './boundUser'
import { watchSession } from './idle'
import { loginsLeft } from './leftUnsent'
import type { LoginReply } from './loginReply'
import { tellOtherWindows } from './otherWindows'
import { resetAppTheme } from './theme'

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

type PageNavigation = Partial<Record<string, string>>

const fetchKept = () => import('./keptUnsent')

// Few have left something: the others get this code behind the first page.
if (loginsLeft().length) fetchKept().catch(() => {})

/**
 * Puts back what this user had entered when the app ended. Gives the address at which they were. A phone that can't read it,
 * or takes long, keeps nobody from signing in.
 */
const returnToUnsent = () =>
  Promise.race([
    fetchKept()
      .then(({ takeBack }) => takeBack())
      .catch(() => undefined),
    pause(3000).then(() => undefined),
  ])

/** Makes text and controls large until the login ends. */
function enlargeText() {
  const { classList } = document.documentElement
  classList.add('large-text')
  sessionSignal().addEventListener('abort', () => classList.remove('large-text'), { once: true })
}

export interface LoginOptions {
  /** The form for pensioners was used; the employee's status may say the same. */
  isPensioner?: boolean
  /** The user asked to stay signed in. */
  isKept?: boolean
}

/** Makes the user of an accepted login the one who is signed in, and opens the first page. */
export async function completeLogin(
  reply: LoginReply,
  kind: LoginKind,
  { isPensioner: usedTheirForm, isKept = kind === 'kept' }: LoginOptions = {},
) {
  const person = reply.person!
  const isPensioner = usedTheirForm || person.StatusCode?.toLowerCase() === 'pensioner'
  setUser(person)
  sessionVars.userLogout = false
  sessionVars.loginFromKMS = kind === 'kept'
  sessionVars.isProxyLogin = kind === 'proxy'
  if (isKept) localStorage.setItem('SelvaneUserLoginData', isPensioner ? 'pensioner' : 'employee')
  // An earlier login's token would open the app at the next start.
  else writeSecret('SelvaneKMSSAuthToekn', undefined)
  sessionVars.pageNavigationObject = reply.offered ?? {}
  settings.afterLoginNavigationPage = isPensioner ? 'pensionerDashboard' : 'home'
  remember('SelvaneRememberCompanyCode', person.TokenValue || person.company_name || '')
  // After a proxy the login screen goes on with the phone's own user.
  if (kind !== 'proxy') {
    remember('SelvaneRememberEmployeeCode', person.EmployeeCode || person.EmpCode || person.Empcode || '')
    renewBoundUser().catch(console.warn)
  }
  resetAppTheme()
  keepWhileDeveloping()
  watchSession()
  tellOtherWindows()
  // The first page shows at once; its requests wait for the token by themselves.
  const login = sessionSignal()
  login.addEventListener('abort', forgetEntries, { once: true })
  const leftAt = loginsLeft().length ? returnToUnsent() : undefined
  const follow = async () => {
    if (login.aborted) return
    try {
      await generateMicroServiceToken()
    } catch {
      whenNetworkIsBack(follow)
      // Other requests may get a token: what is entered has to be kept all the same.
      const code = await fetchKept().catch(() => undefined)
      if (!login.aborted) code?.watchUnsent()
      return
    }
    // Whoever hears of it may lead on from the first page.
    await leftAt
    if (!login.aborted) loggedIn.tell(kind, isPensioner)
  }
  follow()
  // The first date that it writes takes a cheap phone a quarter of a second, which it has while it waits for the token.
  after(0, () => formatDate(new Date(), {}))
  const address = leftAt && (await leftAt)
  if (login.aborted) return
  const declares = reply.firstPage?.URL.includes('CodeOfConduct.aspx')
  if (declares) holdAt('codeOfConduct')
  // The step of the login page stays behind: a browser's Back leads there, and not out of the app.
  else navigate(address || (addressToGoOn() ?? homeAddress()))
  // With the first page: the login page would leap.
  if (isPensioner) afterNavigation().then(() => login.aborted || enlargeText())
  if (sessionVars.pageTonavigate) navigate(sessionVars.pageTonavigate)
  firstPageChosen.tell()
}

const isDeveloping = import.meta.env.DEV && import.meta.env.MODE !== 'test'

/** What has methods would come back without them. */
const isPlain = (value: unknown): boolean =>
  value instanceof Object
    ? [Object, Array].includes(value.constructor as typeof Array) && Object.values(value).every(isPlain)
    : true

/** Each save of a source file reloads the page: the developer stays logged in. */
function keepWhileDeveloping() {
  if (!isDeveloping) return
  const { afterLoginNavigationPage } = settings
  addEventListener('pagehide', () => {
    const plain = Object.fromEntries(Object.entries(sessionVars).filter(([, value]) => isPlain(value)))
    const kept = { user, sessionVars: plain, afterLoginNavigationPage }
    sessionStorage.setItem('kept', JSON.stringify(kept))
  })
}

export function restoreWhileDeveloping() {
  const kept = isDeveloping && JSON.parse(sessionStorage.getItem('kept') ?? '{}')
  if (!kept?.user) return
  setUser(kept.user)
  Object.assign(sessionVars, kept.sessionVars, { currentPage: undefined })
  settings.afterLoginNavigationPage = kept.afterLoginNavigationPage
  if (homeAddress() === 'pensionerDashboard') enlargeText()
  keepWhileDeveloping()
  watchSession()
  tellOtherWindows()
}
