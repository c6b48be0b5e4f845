import { lookAgain } from '#base/lookAgain'
import { oneAtATime } from '#base/oneAtATime'
import { after, every, sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { alert } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { lastAPIHitTime, posted } from '#server/communication'
import { coreReply } from '#server/read'
import { coreService, turnedAway } from '#server/servers'
import { hasKeptLogin, kmsSessionTimeCheck, renewSession } from './keptSession'
import { logoutApp } from './logout'
import { keepPresent } from './present'
import { disablePushNotificationForCurrentLogin } from './push'

/** When the user was last at work in any window of the browser, by the phone's clock, in ms. */
const lastPost = 'lastPost'

let stopTimer = () => {}
/** Nothing was touched since the app was hidden, or a new day began: what it asks by itself is no sign of the user. */
let isAlone = false

/** The login that has been idle for too long: its log-out is posted, too. */
let ended: typeof user

const timeLeft = () => Number(localStorage.getItem(lastPost)) + settings.sessionOutTime! - Date.now()

/** How long before the end the user is asked. */
const noticeTime = () => Math.min(120_000, settings.sessionOutTime! / 10)

/** The question whether the user is still there, while it is open. */
let question: AbortController | undefined

/** Whatever the user does answers it. */
async function askWhoIsThere() {
  const asked = new AbortController()
  question = asked
  const { signal } = asked
  for (const act of ['click', 'keyup']) addEventListener(act, () => asked.abort(), { signal })
  const login = user
  const options = {
    title: t('Are you still there?'),
    message: t('You have not used the app for a while, so you will soon be logged out.'),
    btnText: t('Continue'),
    secondBtnTxt: t('Log out'),
  }
  const button = await alert(options, { signal })
  asked.abort()
  question = undefined
  if (user !== login) return
  if (button === 'second') disablePushNotificationForCurrentLogin()
  else restartIdleTimer()
}

function endIfIdle() {
  stopTimer()
  if (!settings.sessionTimeoutAllowed || !user || user === ended) return
  const left = timeLeft()
  const untilNotice = left - noticeTime()
  if (untilNotice > 0) {
    stopTimer = after(untilNotice, endIfIdle)
    question?.abort()
    return
  }
  // The app would sign them in again at its next start.
  if (hasKeptLogin()) return
  if (left > 0) {
    stopTimer = after(left, endIfIdle)
    if (!question) askWhoIsThere()
    return
  }
  ended = user
  logoutApp()
  toastAlert(t('Session Timeout, please login again'), 4000)
}

export function restartIdleTimer() {
  localStorage.setItem(lastPost, String(Date.now()))
  endIfIdle()
}

/** Posting and typing count as activity: touches and page changes don't. */
function noteWork() {
  // Once the time is over, nothing starts it again.
  if (timeLeft() <= 0) endIfIdle()
  if (user && !isAlone) restartIdleTimer()
}

async function hasServerEnded() {
  const reply = coreService.get('CheckSessionIsAlive', undefined, coreReply({}), {
    quiet: true,
    anyCode: true,
  })
  // After a failure the next check asks again.
  const { Code } = await reply.catch(() => ({ Code: 1 }))
  return Code !== 1
}

/** Ends a login that the server has ended, or renews its session. A busy database may say so once, and to everybody. */
export async function checkSessionAliveAPICall() {
  if ((await hasServerEnded()) && (await hasServerEnded())) await renewSession()
}

const checkEvery = 30_000

/** The web application, open over the app, keeps the session itself. */
const mayCheck = () =>
  settings.checkSessionActivated && !document.hidden && localStorage.getItem('inbIsActive') !== 'true'

/** What is asked when the user comes back needs a session. */
async function openSession() {
  const isOld = Date.now() - lastAPIHitTime > checkEvery
  // A browser's user is back with every look at the window.
  const renewal = settings.isDeviceReady && kmsSessionTimeCheck()
  if (renewal) await renewal
  else if (isOld && mayCheck()) await checkSessionAliveAPICall()
}

/** Ends the login when the user is idle or the server has ended the session. */
export function watchSession() {
  const signal = sessionSignal()
  isAlone = false
  restartIdleTimer()
  posted.listen(noteWork, signal)
  const touch = () => {
    isAlone = false
  }
  for (const act of ['pointerdown', 'keydown', 'input'])
    addEventListener(act, touch, { signal, capture: true })
  // Where the machine slept, its timer is late: the tap leads to the login page, and does nothing there or before.
  const tap = (event: MouseEvent) => {
    if (timeLeft() <= 0) endIfIdle()
    if (user) return
    event.preventDefault()
    event.stopPropagation()
  }
  addEventListener('click', tap, { signal, capture: true })
  addEventListener('input', noteWork, { signal })
  // The user is at work in another window.
  addEventListener('storage', ({ key }) => key === lastPost && endIfIdle(), { signal })
  // Timers stand still while a phone sleeps.
  const look = () => {
    isAlone = true
    if (!document.hidden) endIfIdle()
  }
  document.addEventListener('visibilitychange', look, { signal })
  lookAgain.listen(isWanted => isWanted || look(), signal)
  // Left from a run that ended while that application was open.
  localStorage.removeItem('inbIsActive')
  const check = async () => mayCheck() && checkSessionAliveAPICall()
  every(checkEvery, check)
  turnedAway.listen(oneAtATime(check), signal)
  keepPresent(openSession)
}
