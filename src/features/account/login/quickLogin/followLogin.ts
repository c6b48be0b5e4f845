import { checkLanguageUpdateAvailableOrNot } from '#frame/language'
import { isAborted } from '#server/errors'
import { microService } from '#server/servers'
import { getUserCountryAnalytics } from '#session/analytics'
import type { LoginKind } from '#session/login'
import { setPushUserTags } from '#session/push'
import { checkRole } from '#session/roles'
import { settings } from '#session/settings'
import { user } from '#session/user'
import { showMPinBindPopup } from './bindDevice'
import { askUserForFingerPrintBaseLogin } from './biometricLogin'

/** Tells the suite that the user has logged in. */
const kelvoAuthLoginTracking = () =>
  microService
    .post('logUserIpAfterLogin', { authToken: user?.authToken, source: 'mobile' }, { quiet: true })
    .catch(() => {})

/** What goes on behind the first page: reports, and on a phone the offer of a quicker way in. */
export async function followLogin(kind: LoginKind, isPensioner: boolean) {
  kelvoAuthLoginTracking()
  getUserCountryAnalytics()
  setPushUserTags()
  checkLanguageUpdateAvailableOrNot().catch(() => {})
  if (!settings.isDeviceReady || kind === 'kept' || kind === 'proxy') return
  try {
    const source = checkRole(['employee']) ? 'mpin' : 'bankUser'
    await showMPinBindPopup(isPensioner ? 'fromLoginPensioner' : source, true)
    await askUserForFingerPrintBaseLogin()
  } catch (error) {
    // The user has logged out meanwhile, or gave up.
    if (!isAborted(error)) throw error
  }
}
