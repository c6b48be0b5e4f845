import { toastAlert } from '../frame/toast'
import { t } from '../frame/translate'
import { coreService } from '../server/servers'
import { logoutApp } from './logout'
import { after, every } from './scope'
import { settings } from './settings'
import { user } from './user'

let stopTimer = () => {}

/** Only posting counts as activity: touches and page changes don't. */
export function restartIdleTimer() {
  stopTimer()
  if (!settings.sessionTimeoutAllowed || !user) return
  stopTimer = after(settings.sessionOutTime!, () => {
    toastAlert(t('Session Timeout, please login again'), 4000)
    logoutApp()
  })
}

export async function checkSessionAliveAPICall() {
  try {
    const { Code } = await coreService.get('CheckSessionIsAlive', undefined, { quiet: true, anyCode: true })
    if (Code !== 1) logoutApp()
  } catch {
    // The next check asks again.
  }
}

/** Ends the login when the user is idle or the server has ended the session. */
export function watchSession() {
  restartIdleTimer()
  every(30_000, () => {
    // The web application, open over the app, keeps the session itself.
    if (settings.checkSessionActivated && localStorage.getItem('inbIsActive') !== 'true')
      checkSessionAliveAPICall()
  })
}
