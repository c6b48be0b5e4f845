import { addDays, type Day } from '#base/days'
import { sessionVars } from '#base/vars'
import type { RawSwipe } from './attendance.server'
import { companyDay, companyTime, learnZone } from './companyClock'
import { type AttendanceDay, attendanceNews, forgetMonths, recentMonth } from './store'

declare global {
  interface SessionVars {
    /** The days around the last one at work, as they were last seen. */
    daysSeen: Map<Day, AttendanceDay>
    /** The last punch has gone out since, and nobody knows whether it has arrived. */
    isPunchOpen?: boolean
  }
}

const inOrder = (swipes: RawSwipe[]) => swipes.toSorted((one, other) => one.date.localeCompare(other.date))

export const swipesOf = (day?: AttendanceDay) => inOrder(day?.swipes ?? [])

const hours = (from = '', to = companyTime()) => (Date.parse(to) - Date.parse(from)) / 3_600_000

/** Who was away for longer came anew, also on the same date. */
const longestBreak = 6

/**
 * Who came in the last 14 hours is at work, and who hasn't punched for 18 has left without it. Between them only they know,
 * and wherever the server doesn't say which way a punch was.
 */
function isAtWork(punches: RawSwipe[]) {
  const last = punches.at(-1)
  if (!last || last.type === 'Out') return false
  if (!last.type) return undefined
  const came = punches.findLast(
    ({ type, date }, index) => type === 'In' && !(hours(punches[index - 1]?.date, date) < longestBreak),
  )
  // Who forgot to punch in has only come back from a break.
  if (hours(last.date) < longestBreak || hours(came?.date) < 14) return true
  return hours(last.date) < 18 ? undefined : false
}

/** A date with those beside it: until a punch has told the company's zone, its day may be either of them. */
const datesAround = (date: Day) => [-1, 0, 1].map(away => addDays(date, away))

async function daysAround(date: Day, age?: number) {
  const dates = datesAround(date)
  const months = new Map(dates.map(day => [day.slice(0, 7), day]))
  const answers = [...months.values()].map(day => {
    const month = recentMonth(day, age)
    return day.slice(0, 7) === date.slice(0, 7) ? month : month.catch(() => undefined)
  })
  return new Map((await Promise.all(answers)).flatMap(month => [...(month?.days ?? [])]))
}

/**
 * The day at work as the server has it. A night's shift is one day: that of the last punch goes on until the user has been
 * away for longer than a break. Only they know whether they are in where `isIn` is missing. `punches` are those of the last
 * days, the latest one at the end. An answer may be `age` ms old.
 */
export async function dayAtWork(age?: number) {
  sessionVars.daysSeen = await daysAround(companyDay(), age)
  sessionVars.isPunchOpen = false
  return dayIn(sessionVars.daysSeen)
}

/** The same as far as the phone knows it, for want of an answer. */
export const dayLastSeen = () => sessionVars.daysSeen && dayIn(sessionVars.daysSeen)

function dayIn(known: Map<Day, AttendanceDay>) {
  const days = datesAround(companyDay()).map(date => known.get(date))
  const punches = inOrder(days.flatMap(day => day?.swipes ?? []))
  const last = punches.at(-1)
  const isIn = sessionVars.isPunchOpen ? undefined : isAtWork(punches)
  const isGoingOn = last && (hours(last.date) < longestBreak || (last.type === 'In' && isIn !== false))
  // The phone may be in a time zone behind the company's.
  const present = days[2]?.swipes.length ? days[2] : days[1]
  const day = isGoingOn ? days.findLast(day => day?.swipes.length) : present
  return { day, punches, isIn }
}

/** The punch that has come since; some servers tell times to the minute. */
export function newPunch(before: RawSwipe[], punches: RawSwipe[]) {
  const last = punches.at(-1)
  return punches.length > before.length || last?.date !== before.at(-1)?.date ? last : undefined
}

/** Adds a punch to the day that was last seen, until the server shows it. */
function notePunch(type: RawSwipe['type']) {
  const day = dayLastSeen()?.day ?? { date: companyDay(), status: '', text: '', swipes: [], applications: [] }
  const swipes = [...day.swipes, { type, date: companyTime(), place: '' }]
  sessionVars.daysSeen = new Map(sessionVars.daysSeen).set(day.date, { ...day, swipes })
}

/**
 * Every open view shows a punch that was sent at that moment; its `type` is given where it is in for sure. Gives it as it has
 * been recorded.
 */
export async function showPunch(before: RawSwipe[] | undefined, sentAt: number, type?: RawSwipe['type']) {
  forgetMonths()
  const { punches = [] } = await dayAtWork().catch(() => {
    if (type) notePunch(type)
    return { punches: undefined }
  })
  const added = before && newPunch(before, punches)
  if (added) learnZone(added.date, sentAt)
  attendanceNews.tell()
  return added
}
