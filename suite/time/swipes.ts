import { addDays, type Day, dayOf } from '#base/days'
import type { RawSwipe } from '#features/time/attendance/attendance.server'
import { firstDayOf, isUsualOff, todayOf } from '#suite/calendar'
import { isEmployedOn } from '#suite/career/employed'
import { type Company, type Person, postOn } from '#suite/company'
import { type Punch, punchesOf } from './punch'
import { detailsOf, isWorkday, requestsOn, shiftOn, shiftsOn } from './workDays'

/** The same number from 0 to 1 for the same text, so that a day looks the same at each visit. */
function chance(text: string) {
  let hash = 2166136261
  for (const char of text) hash = Math.imul(hash ^ char.charCodeAt(0), 16777619)
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507)
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32
}

const dayLength = 1440

export const minutesOf = (clock: string) => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3, 5))

/** hh:mm */
export const clockOf = (minutes: number) =>
  [Math.floor(minutes / 60) % 24, minutes % 60].map(part => String(part).padStart(2, '0')).join(':')

/** YYYY-MM-DDThh:mm:00, so many minutes after the day has begun; a shift may end on the next one. */
export const momentOn = (date: Day, minutes: number) =>
  `${addDays(date, Math.floor(minutes / dayLength))}T${clockOf(minutes % dayLength)}:00`

/** The same for a time in ms. */
export function momentAt(time: number) {
  const at = new Date(time)
  return momentOn(dayOf(at), at.getHours() * 60 + at.getMinutes())
}

/** In minutes from the beginning of the shift's day. */
function endOfShift(company: Company, person: Person, date: Day) {
  const { from, to } = shiftOn(company, person, date)
  return minutesOf(to) + (to < from ? dayLength : 0)
}

/** When a day at work is over, in minutes from its beginning: in the middle between its shift and the next one, but not before midnight. */
export function endOfDay(company: Company, person: Person, date: Day) {
  const next = dayLength + minutesOf(shiftOn(company, person, addDays(date, 1)).from)
  return Math.max(dayLength, (endOfShift(company, person, date) + next) / 2)
}

/** The day whose shift a punch belongs to: what ends a night's shift is of the evening before. */
function dayAtWork(company: Company, person: Person, { time, type }: Pick<Punch, 'time' | 'type'>) {
  const before = addDays(dayOf(time), -1)
  const end = (type === 'PUNCHOUT' ? endOfDay : endOfShift)(company, person, before)
  return momentAt(time) < momentOn(before, Math.max(end, dayLength)) ? before : dayOf(time)
}

export interface Swipe {
  /** YYYY-MM-DDThh:mm:00 */
  at: string
  type: RawSwipe['type']
  place?: string
}

/** Those as whom one tries the app punch in it; all others come through the gate. */
const punchesByPhone = ({ code }: Person) => ['E1001', 'M1001', 'H1001'].includes(code)

/** The engineers served the machines on two days off; they may take others for them. */
const wasCalledIn = (company: Company, person: Person, date: Day) =>
  /Engineer/.test(postOn(person, date).designation) &&
  [1, 29].some(days => weeklyOffBy(addDays(firstDayOf(company), -days)) === date)

export const weeklyOffBy = (date: Day): Day => (isUsualOff(date) ? date : weeklyOffBy(addDays(date, -1)))

/** How somebody comes and goes on a day, where nothing else is known. */
function usualSwipes(company: Company, person: Person, date: Day): Swipe[] {
  const draw = (what: string) => chance(`${person.code} ${date} ${what}`)
  const gate = requestsOn(company, person, date)
    .map(request => detailsOf(request).gate)
    .find(seen => seen !== undefined)
  if (!isEmployedOn(company, person, date)) return []
  const comes = isWorkday(company, person, date) ? draw('absent') >= 0.04 : wasCalledIn(company, person, date)
  if (gate === 'unread' || (gate === undefined && !comes)) return []
  const late = draw('late') < 0.08 ? 25 : 0
  const place = 'Main gate'
  const shifts = shiftsOn(company, person, date)
  const swipes = shifts.flatMap(({ from, to }, index): Swipe[] => {
    const isLast = index === shifts.length - 1
    const comes = index ? -Math.floor(draw('back') * 15) : Math.floor(draw('in') * 18) - 14 + late
    const goes = isLast ? (gate ?? 0) + Math.floor(draw('out') * 45) : Math.floor(draw('break') * 20)
    const end = minutesOf(to) + (to < from ? dayLength : 0)
    return [
      { at: momentOn(date, minutesOf(from) + comes), type: 'In', place },
      { at: momentOn(date, end + goes), type: 'Out', place },
    ]
  })
  return gate === undefined && draw('forgot') < 0.03 ? swipes.slice(0, -1) : swipes
}

/** The punches of a day until now. Whoever has punched in the app goes on with it on that day. */
export function swipesOn(company: Company, person: Person, date: Day, isAtWork = true): Swipe[] {
  if (date > todayOf(company)) return []
  const made = punchesOf(company)
    .filter(punch => punch.employee === person.code && dayAtWork(company, person, punch) === date)
    .map(
      ({ time, type, address }): Swipe => ({
        at: momentAt(time),
        type: type === 'PUNCHIN' ? 'In' : 'Out',
        place: address || undefined,
      }),
    )
  const isKnown = punchesByPhone(person) && (made.length || date >= firstDayOf(company))
  if (isKnown || !isAtWork) return made
  const until = made[0]?.at ?? momentAt(company.now())
  return [...usualSwipes(company, person, date).filter(({ at }) => at < until), ...made]
}
