import { firstTexts } from '#base/firstTexts'
import { pause, sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { session, sessionVars } from '#base/vars'
import { logEvent, track, whoAndPhone } from '#device/analytics'
import { hardware } from '#device/hardware'
import { type Fix, getPosition, LocationError } from '#device/location'
import { tellRefusal } from '#device/refusal'
import { loading } from '#frame/loader'
import { confirm, tell } from '#frame/popups'
import { aborted, isAborted } from '#server/errors'
import { companyConfiguration } from './company'

/** What the user is about to do: sign in, punch, show the digital identity card, or let a kiosk mark attendance. */
export type Action = 'login' | 'punch' | 'id' | 'kiosk'

export type Placed = Fix & { address: string }

const { messageTitle, messageButton } = firstTexts

export const mockLocationDisableMessage =
  'Your phone is using a fake location. Please turn it off and try again.'
const locationRetryIOS =
  'Your location could not be found. Please allow location for this app in Settings and try again.'
const locationRetryAndroid =
  'Your location could not be found. Please turn on location and try again, near a window if you can.'

/** 0: no position. 1: needed at login and punch. 2: asked for. 3: needed at punch. */
const rule = () => companyConfiguration().forceGeoLocation ?? 0

/** A card that is shown to somebody, or read; on the login screen it follows a PIN, and counts as a punch does. */
const isCard = (action: Action) => action === 'id' && sessionVars.currentPage !== 'userLogin'

function isNeeded(action: Action) {
  if (action === 'login') return rule() === 1 || rule() === 2
  if (isCard(action)) return rule() === 1 || rule() === 3
  return rule() > 0
}

/** Tells the maker how asking for a position went; the company's own log is only for those who are signed in. */
const report = async (category: string, action: string, label: string) =>
  (user ? logEvent : track)(category, action, label + (await whoAndPhone()))

/**
 * Tells what follows from the refusal; only an optional position lets the user go on. Who has just declined the way to
 * the settings isn't offered it again.
 */
async function refused(action: Action, tellIt = tell): Promise<undefined> {
  if (action === 'kiosk') return refusedAtKiosk(tellIt)
  if (rule() === 2 || !user) report('DENY', 'enable_location_deny', 'location_service_denied')
  const optional = user
    ? 'You have chosen not to track your location hence your location details will not be captured while punching.'
    : 'You have chosen not to track your location hence your location details will not be captured while logging and punching.'
  const needed =
    rule() === 3
      ? 'You have chosen not to track your location.Your organization has made this mandatory and hence you cannot Punch In.'
      : 'You have chosen not to track your location.Your organization has made this mandatory and hence you cannot Login / Punch In.'
  await tellIt(rule() === 2 ? optional : needed, messageTitle.alert)
  if (rule() !== 2) throw aborted()
}

async function refusedAtKiosk(tellIt: typeof tell): Promise<undefined> {
  if (rule() === 2) return
  const isPunch = rule() === 3 && !settings.isDeviceReady
  const message = isPunch
    ? 'You have chosen not to track your location.Your organization has made this mandatory and hence you cannot Punch In.'
    : 'You have chosen not to track your location.Your organization has made this mandatory and hence you cannot mark attendance.'
  await tellIt(message, messageTitle.alert)
  throw aborted()
}

const askForLocation = () =>
  confirm({
    title: t('Use Location?'),
    message: t(
      'This app wants to access your device location. Please proceed to enable the same from your settings.',
    ),
  })

/** Asks the user to switch the phone's location on, and leads to the switch; false where the user declines. */
export async function switchLocationOn() {
  if (!(await askForLocation())) return false
  if (session.device.android)
    logEvent(sessionVars.currentPage ?? '', 'location', 'Location popup on Android yes')
  await hardware
    .openLocationSettings()
    .catch(() =>
      tell('Unable to open settings screen. Please enable your location from settings.', messageTitle.alert),
    )
  return true
}

/**
 * Where the user is, as the company's rule wants it for this action. Undefined where the action goes on without a
 * position; an AbortError where it may not go on. A kiosk waits for no address.
 */
export async function positionFor(action: Action): Promise<Placed | undefined> {
  if (!isNeeded(action)) return
  if (!settings.isDeviceReady) {
    // The browser itself asks, too: that is enough for a card.
    const isAsked = !isCard(action) && !(await hardware.isLocationAllowed())
    if (isAsked && !(await askForLocation())) return refused(action)
  } else if (!(await hardware.isLocationOn())) {
    if (!(await switchLocationOn())) return refused(action)
    throw aborted()
  }
  return place(action)
}

/** Empty where nobody knows it; nobody's punch waits long for it. */
export async function addressOf(fix: Fix) {
  const places = await import('#device/places')
  return places.addressOf(fix, 3000).catch(error => {
    if (isAborted(error)) throw error
    return ''
  })
}

async function place(action: Action): Promise<Placed | undefined> {
  const login = sessionSignal()
  const done = loading()
  let failure: unknown
  try {
    const fix = await getPosition({ isStrict: action === 'punch' && !!user })
    if (action === 'kiosk') return { ...fix, address: '' }
    if (user) report('location', 'location_success', 'user_location_lat_long_success_cCode_')
    const address = await addressOf(fix)
    login.throwIfAborted()
    return { ...fix, address }
  } catch (error) {
    failure = error
  } finally {
    done()
  }
  if (!(failure instanceof LocationError)) throw failure
  if (failure.reason === 'denied' && !isCard(action)) return refused(action, tellRefusal)
  if (failure.reason === 'mock') {
    await tell(mockLocationDisableMessage, messageTitle.alert)
    throw aborted()
  }
  if (failure.reason === 'denied' && settings.isDeviceReady) {
    await tellRefusal(locationRetryIOS)
    throw aborted()
  }
  const answer = await confirm({
    title: t(messageTitle.ohSnapTitle),
    message: t(session.device.iOS ? locationRetryIOS : locationRetryAndroid),
    btnText: t(messageButton.retry),
  })
  if (!answer) {
    if (user && action !== 'kiosk') report('CANCEL', 'retry_cancel', 'retry_canceled_by_user')
    throw aborted()
  }
  await pause(200, login)
  // A phone's location may be off by now; a browser's user has just agreed.
  return settings.isDeviceReady ? positionFor(action) : place(action)
}
