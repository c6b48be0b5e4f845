import { addDays } from '#base/days'
import type { RawSwipe } from './attendance.server'
import { companyDay, companyTime, learnZone } from './companyClock'
import { type AttendanceDay, forgetMonths, recentMonth, tellOfChange } from './store'

const inOrder = (swipes: RawSwipe[]) => swipes.toSorted((one, other) => one.date.localeCompare(other.date))

export const swipesOf = (day?: AttendanceDay) => inOrder(day?.swipes ?? [])

const hoursSince = ({ date }: RawSwipe) => (Date.parse(companyTime()) - Date.parse(date)) / 3_600_000

/** Who came in the last 14 hours is at work, and who came 20 hours ago has left since. Between them only they know. */
function isAtWork(last?: RawSwipe) {
  if (!last || last.type === 'Out') return false
  const hours = hoursSince(last)
  if (!last.type || (hours > 14 && hours < 20)) return undefined
  return hours < 20
}

/** A date with those beside it: until a punch has told the company's zone, its day may be either of them. */
async function daysAround(date: string, age?: number) {
  const dates = [-1, 0, 1].map(away => addDays(date, away))
  const months = new Map(dates.map(day => [day.slice(0, 7), day]))
  const answers = [...months.values()].map(day => {
    const month = recentMonth(day, age)
    return day.slice(0, 7) === date.slice(0, 7) ? month : month.catch(() => undefined)
  })
  const days = new Map((await Promise.all(answers)).flatMap(month => [...(month?.days ?? [])]))
  return dates.map(day => days.get(day))
}

/**
 * The day at work as the server has it: that of the last punch until the user has been away for 8 hours, so a night's shift
 * is one day. Only the employee knows whether they are in where `isIn` is missing. `punches` are those of the last days,
 * the latest one at the end. An answer may be `age` ms old.
 */
export async function dayAtWork(age?: number) {
  const days = await daysAround(companyDay(), age)
  const punches = inOrder(days.flatMap(day => day?.swipes ?? []))
  const last = punches.at(-1)
  const isIn = isAtWork(last)
  const isGoingOn = isIn !== false || (last && hoursSince(last) < 8)
  // The phone may be in a time zone behind the company's.
  const present = days[2]?.swipes.length ? days[2] : days[1]
  const day = isGoingOn ? days.findLast(day => day?.swipes.length) : present
  return { day, punches, isIn }
}

/** The punch that has come since; some servers tell times to the minute. */
function newPunch(before: RawSwipe[], punches: RawSwipe[]) {
  const last = punches.at(-1)
  return punches.length > before.length || last?.date !== before.at(-1)?.date ? last : undefined
}

/** Every open view shows a punch that was sent at that moment. Gives it as it has been recorded. */
export async function showPunch(before: RawSwipe[] | undefined, sentAt: number) {
  forgetMonths()
  const { punches = [] } = await dayAtWork().catch(() => ({ punches: undefined }))
  const added = before && newPunch(before, punches)
  if (added) learnZone(added.date, sentAt)
  tellOfChange()
  return added
}
