import { after, every, sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { toastAlert } from '#frame/toast'
import { posted } from '#server/communication'
import { coreReply } from '#server/read'
import { coreService } from '#server/servers'
import { logoutApp } from './logout'

/** When the user last posted in any window of the browser, by the phone's clock, in ms. */
const lastPost = 'lastPost'

let stopTimer = () => {}

function endIfIdle() {
  stopTimer()
  if (!settings.sessionTimeoutAllowed || !user) return
  const rest = Number(localStorage.getItem(lastPost)) + settings.sessionOutTime! - Date.now()
  if (rest > 0) {
    stopTimer = after(rest, endIfIdle)
    return
  }
  logoutApp()
  toastAlert(t('Session Timeout, please login again'), 4000)
}

/** Only posting counts as activity: touches and page changes don't. */
export function restartIdleTimer() {
  localStorage.setItem(lastPost, String(Date.now()))
  endIfIdle()
}

export async function checkSessionAliveAPICall() {
  try {
    const { Code } = await coreService.get('CheckSessionIsAlive', undefined, coreReply({}), {
      quiet: true,
      anyCode: true,
    })
    if (Code !== 1) logoutApp()
  } catch {
    // The next check asks again.
  }
}

/** Ends the login when the user is idle or the server has ended the session. */
export function watchSession() {
  restartIdleTimer()
  posted.listen(restartIdleTimer, sessionSignal())
  // Left from a run that ended while that application was open.
  localStorage.removeItem('inbIsActive')
  every(30_000, () => {
    // The web application, open over the app, keeps the session itself.
    if (settings.checkSessionActivated && localStorage.getItem('inbIsActive') !== 'true')
      checkSessionAliveAPICall()
  })
  // Timers stand still while a phone sleeps.
  const wake = () => {
    if (!document.hidden) endIfIdle()
  }
  document.addEventListener('visibilitychange', wake, { signal: sessionSignal() })
}
