import { type LoginKind, loggedIn } from '#base/loggedIn'
import { whenNetworkIsBack } from '#base/networkBack'
import { sessionSignal } from '#base/scope'
import { setProductionServer } from '#base/settings'
import { remembered } from '#base/store'
import { readLanguage, t } from '#base/translate'
import { user } from '#base/user'
import { drawFrame } from '#frame/app'
import { currentPage, fetchSurroundings, pageOpened, startPages } from '#frame/pages'
import { loginLost } from '#server/token'
import { tellOfUncaught } from '#server/uncaught'
import { resetAppTheme } from '#session/theme'

/** A phone's web view has the bridge to its plugins from the first script on. */
const isPhone = () =>
  !!(window as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor?.isNativePlatform()

async function followLogin(kind: LoginKind, isPensioner: boolean) {
  const login = sessionSignal()
  // What goes on behind the first page leaves the line to it.
  const code = await pageOpened()
    .then(() => import('#features/home/home/punchFirst'))
    .then(({ afterPunchButton }) => afterPunchButton())
    .then(() => import('#features/account/login/quickLogin/followLogin'))
    .catch(() => undefined)
  if (login.aborted) return
  if (code) return code.followLogin(kind, isPensioner)
  whenNetworkIsBack(() => login.aborted || followLogin(kind, isPensioner))
}

/** The login page does without the code of a session. */
const logoutApp = async () => (await import('#session/logout')).logoutApp()

const checkApp = async () => (await import('#features/account/updates/updates')).checkApp()

/** Gets what signs a user in, then what stands on the first page after that. */
const fetchAhead = () => import('#features/account/login/ways').then(fetchSurroundings).catch(() => {})

/** Starts the app in an element of the page. */
export async function start(root: HTMLElement) {
  readLanguage()
  setProductionServer(remembered('SelvaneRememberBLCompanyCode').toUpperCase())
  resetAppTheme()
  const phone = isPhone() ? await import('#session/phone') : undefined
  await phone?.waitForPhone()
  loggedIn.listen(followLogin)
  loginLost.listen(logoutApp)
  drawFrame(root)
  tellOfUncaught()
  if (import.meta.env.DEV) (await import('#session/login')).restoreWhileDeveloping()
  await startPages(() => import('#frame/firstPage'), logoutApp)
  // What comes next is fetched only once the first page is in use.
  for (const type of ['pointerdown', 'input']) addEventListener(type, fetchAhead, { once: true })
  // Begins before the phone hands over the link that opened the app, whose question waits for it.
  if (localStorage.getItem('SelvaneKMSSAuthToekn') !== null) {
    // The form is for those who don't get in; with the others it goes unseen.
    const login = currentPage()
    login?.classList.add('is-kept')
    const code = import('#session/keptLogin')
    fetchAhead()
    const { updateKMSDetails } = await code
    updateKMSDetails().then(() => {
      if (!user) login?.classList.remove('is-kept')
    })
  }
  phone?.listenToPhone(checkApp)
}

/** A page of another site could lay its own buttons over the app. */
function isInForeignFrame() {
  try {
    return parent.location.origin !== location.origin
  } catch {
    return true
  }
}

const root = document.getElementById('app')
if (root && isInForeignFrame())
  root.append(
    Object.assign(document.createElement('a'), {
      href: location.href,
      target: '_blank',
      textContent: t('Open KelvoHR in a window of its own'),
    }),
  )
else if (root) start(root)
