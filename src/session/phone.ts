import { resumed } from '#base/lookAgain'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { session, sessionVars } from '#base/vars'
import { hardware } from '#device/hardware'
import { backButtonHandler } from '#frame/back'
import { isCovered } from '#frame/loader'
import { messagesRead } from '#frame/popups'
import { goBackFromEdge } from './edgeSwipe'
import { colourSystemBars } from './systemBars'

declare global {
  interface SessionVars {
    /** When the app last left the screen, in ms. */
    appPauseTime: number
  }
}

function notePause(isPaused: boolean) {
  localStorage.setItem('pause', String(isPaused))
  localStorage.setItem('resume', String(!isPaused))
  if (isPaused) sessionVars.appPauseTime = Date.now()
}

/** Waits for the bridge to the phone's plugins; without it the app starts as in a browser. */
export async function waitForPhone() {
  settings.isDeviceReady = await Promise.race([
    hardware.isBridgeReady().catch(() => false),
    pause(10_000).then(() => false),
  ])
}

/** Under a cover nothing leads away from a form; and who left during a save would not hear what became of it. */
async function untilTold() {
  while (user && isCovered()) {
    // Only what is told once the cover is gone tells the outcome.
    while (isCovered()) await pause(100)
    await messagesRead()
    // What follows from the answer comes first, such as another try.
    await pause(0)
  }
}

/** Answers what the phone tells the app, from its first page on. `checkApp` runs now, and at each return to the app. */
export async function listenToPhone(checkApp: () => unknown) {
  if (!settings.isDeviceReady) return
  colourSystemBars()
  if (session.device.iOS) goBackFromEdge()
  await hardware.listen({
    onBack() {
      if (backButtonHandler() === true) hardware.minimize()
    },
    onPause: () => notePause(true),
    onResume() {
      notePause(false)
      resumed.tell()
      checkApp()
    },
    async onLink(link) {
      const { handleOpenURL } = await import('./loginLink')
      handleOpenURL(link)
    },
    async onTap(tapped) {
      const { openNotification } = await import('./tappedNotification')
      await untilTold()
      openNotification(tapped)
    },
    onPushId: id => localStorage.setItem('Player_ID', id),
  })
  checkApp()
  // Its code comes with the home page's: the login page does without it.
  const { reInitiatePushNotification } = await import('./push')
  reInitiatePushNotification()
}
