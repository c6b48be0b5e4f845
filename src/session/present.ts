import { now } from '#base/clock'
import { dayOf } from '#base/days'
import { lookAgain, present, resumed } from '#base/lookAgain'
import { oneAtATime } from '#base/oneAtATime'
import { every, sessionSignal } from '#base/scope'

const hourOf = (time: number) => `${dayOf(time)} ${new Date(time).getHours()}`

/** True where a new day has begun. */
function turnClock() {
  const before = present.value.hour
  const hour = hourOf(now())
  if (hour !== before) present.set({ hour })
  return hour.slice(0, 10) !== before.slice(0, 10)
}

/** Keeps what is on show of now until the login ends. Nothing is asked while the app is hidden. */
export function keepPresent(openSession: () => Promise<unknown>) {
  const signal = sessionSignal()
  turnClock()
  let lookedAt = Date.now()
  const look = () => {
    lookedAt = Date.now()
    lookAgain.tell(false)
  }
  every(5000, () => {
    if (document.hidden) return
    // In another time zone the servers' day begins at some other hour.
    if (turnClock() || Date.now() - lookedAt > 3_600_000) look()
  })
  const comeBack = oneAtATime(async () => {
    turnClock()
    await openSession()
    if (!signal.aborted) look()
  })
  document.addEventListener('visibilitychange', () => document.hidden || comeBack(), { signal })
  // Beside another window the page was in sight all the time.
  addEventListener('focus', comeBack, { signal })
  resumed.listen(comeBack, signal)
  // A phone that wakes up has no network yet.
  addEventListener('online', comeBack, { signal })
}
