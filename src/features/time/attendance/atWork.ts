import { addDays } from '#base/days'
import type { RawSwipe } from './attendance.server'
import { companyDay, companyTime, learnZone } from './companyClock'
import { type AttendanceDay, forgetMonths, recentMonth, tellOfChange } from './store'

const inOrder = (swipes: RawSwipe[]) => swipes.toSorted((one, other) => one.date.localeCompare(other.date))

export const swipesOf = (day?: AttendanceDay) => inOrder(day?.swipes ?? [])

const minutesOf = (clock: string) => {
  const [hours, minutes] = clock.split(':').map(Number)
  return hours! * 60 + minutes!
}

/** A day off may come with midnight as its start and its end. */
function shiftOf(day?: AttendanceDay) {
  const { shiftIn, shiftOut } = day?.record ?? {}
  if (!shiftIn || !shiftOut || shiftIn === shiftOut) return undefined
  return { from: minutesOf(shiftIn), to: minutesOf(shiftOut) }
}

const minutesSince = ({ date }: RawSwipe) => (Date.parse(companyTime()) - Date.parse(date)) / 60_000

/** Who comes to work anew does so about a day after the last time. */
const isOfThisDay = (punch: RawSwipe) => minutesSince(punch) < 20 * 60

const minuteOfDay = () => minutesOf(companyTime().slice(11))

/** Nobody comes for a shift earlier than this. */
const earliest = ({ from }: { from: number }) => from - 180

/** The time for a day's shift has come, or is near. */
function isDue(day?: AttendanceDay) {
  const shift = shiftOf(day)
  return !!shift && minuteOfDay() >= earliest(shift)
}

/** Who came long before a night's shift came for something else, and may have left since without a punch. */
function mayHaveLeft(day: AttendanceDay, last: RawSwipe) {
  const shift = shiftOf(day)
  if (!shift || shift.to > shift.from || minutesOf(last.date.slice(11)) >= earliest(shift)) return false
  return isDue(day) && minutesSince(last) > shift.to - shift.from + 1440
}

/** Who has left a night's shift since it began may only have a break. */
function hasLeftNight(day: AttendanceDay | undefined, last: RawSwipe) {
  const shift = shiftOf(day)
  return !!shift && shift.to < shift.from && minutesOf(last.date.slice(11)) >= shift.from
}

/**
 * Whether somebody who came yesterday is still at work: until the middle between that shift and the next one, and for the
 * length of a shift. After that nobody but the employee knows, nor where the server names no shift, or no direction of the
 * last punch.
 */
function isStillOn(last: RawSwipe, yesterday: AttendanceDay, today?: AttendanceDay) {
  const shift = shiftOf(yesterday)
  if (!last.type || !shift) return undefined
  const length = (shift.to - shift.from + 1440) % 1440
  const end = shift.to < shift.from ? shift.to : shift.to - 1440
  const next = shiftOf(today) ?? shift
  if (minuteOfDay() < (end + next.from) / 2 || minutesSince(last) < length) return true
  return isOfThisDay(last) ? undefined : false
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
 * The day at work as the server has it; a shift may go on after midnight. Only the employee knows whether they are in
 * where `isIn` is missing. `punches` are those of the last days, the latest one at the end. An answer may be `age` ms old.
 */
export async function dayAtWork(age?: number) {
  const [before, today, next] = await daysAround(companyDay(), age)
  const punches = inOrder([before, today, next].flatMap(day => day?.swipes ?? []))
  // The phone is in a time zone behind the company's.
  const day = next?.swipes.length ? next : today
  if (day?.swipes.length) {
    const latest = punches.at(-1)!
    const isIn = latest.type && latest.type === 'In'
    return { day, punches, isIn: isIn && mayHaveLeft(day, latest) ? undefined : isIn }
  }
  const last = swipesOf(before).at(-1)
  if (!last) return { day, punches, isIn: false }
  if (last.type === 'Out') {
    // A night's work, or a break of it, is on show as a day's work is in the evening.
    const isOfNight = last.date.slice(0, 10) === companyDay() || hasLeftNight(before, last)
    return { day: isOfNight && !isDue(day) ? before : day, punches, isIn: false }
  }
  const isIn = isStillOn(last, before!, day)
  return { day: isIn || (last.type && isOfThisDay(last)) ? before : day, punches, isIn }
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
