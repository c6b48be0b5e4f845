/*
 * Starts the background work that follows a login and, on a ready device, then offers to bind the
 * phone and afterwards to use a finger or face. The reports are started without being awaited, so
 * none of them holds up the offers. The offers run one after the other, so the second waits until
 * the first is answered.
 */
import type { LoginKind } from '#base/loggedIn'
import { settings } from '#base/settings'
import { getUserCountryAnalytics } from '#device/analytics'
import { clearOthersReminders } from '#features/growth/performance/tasks/storedReminders'
import { homeAgain } from '#features/home/home/homeAgain'
import { countNews } from '#features/home/notifications/news'
import { isAborted } from '#server/errors'
import { watchUnsent } from '#session/keptUnsent'
import { checkLanguageUpdateAvailableOrNot } from '#session/language'
import { setPushUserTags } from '#session/push'
import { checkRole } from '#session/roles'
import { showMPinBindPopup } from './bindDevice'
import { askUserForFingerPrintBaseLogin } from './biometricLogin'
import { kelvoAuthLoginTracking } from './quickLogin.server'

/** What goes on behind the first page: reports, and on a phone the offer of a quicker way in. */
export async function followLogin(kind: LoginKind, isPensioner: boolean) {
  watchUnsent()
  kelvoAuthLoginTracking()
  getUserCountryAnalytics()
  setPushUserTags()
  clearOthersReminders()
  countNews()
  checkLanguageUpdateAvailableOrNot().catch(() => {})
  // In a browser, or after a 'kept' or 'proxy' login, the reports above have started but nothing
  // is offered.
  if (!settings.isDeviceReady || kind === 'kept' || kind === 'proxy') return
  try {
    // Holds the offers back while the user is on another page.
    await homeAgain()
    const source = checkRole(['employee']) ? 'mpin' : 'bankUser'
    await showMPinBindPopup(isPensioner ? 'fromLoginPensioner' : source, true)
    await askUserForFingerPrintBaseLogin()
  } catch (error) {
    // The user has logged out meanwhile, or gave up.
    if (!isAborted(error)) throw error
  }
}
