import { now } from './clock'
import { isolated } from './lines'

/**
 * A calendar day, YYYY-MM-DD, the same in every time zone. Days compare and sort as texts.
 * What is worked out from an empty or half-typed day is '' or NaN.
 */
export type Day = string

const dayLength = 86_400_000
const shortMonths = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']

const utcDay = (time: number): Day => (Number.isNaN(time) ? '' : new Date(time).toJSON().slice(0, 10))
const utcStart = (day: Day) => (isDay(day) ? Date.parse(day) : Number.NaN)

/** A day that exists. A year that is still being typed (0020) doesn't count. */
export const isDay = (text: string | null | undefined): boolean =>
  !!text && /^[1-9]\d{3}-\d\d-\d\d$/.test(text) && utcDay(Date.parse(text)) === text

/** The day on which a moment falls for the phone. */
export function dayOf(moment: Date | number): Day {
  const at = new Date(moment)
  return utcDay(Date.UTC(at.getFullYear(), at.getMonth(), at.getDate()))
}

/** By the server's clock. */
export const today = (): Day => dayOf(now())

/** YYYY-MM */
export const thisMonth = () => today().slice(0, 7)

export const addDays = (day: Day, days: number): Day => utcDay(utcStart(day) + days * dayLength)

/** The first of the day's month, or of the month so many later. */
export function startOfMonth(day: Day, monthsLater = 0): Day {
  const at = new Date(utcStart(day))
  return utcDay(Date.UTC(at.getUTCFullYear(), at.getUTCMonth() + monthsLater))
}

export const endOfMonth = (day: Day, monthsLater = 0): Day => addDays(startOfMonth(day, monthsLater + 1), -1)

/** A month after 31 January is the last of February. */
export function addMonths(day: Day, months: number): Day {
  const last = endOfMonth(day, months)
  const same = last.slice(0, 8) + day.slice(8)
  return isDay(same) ? same : last
}

/** 1 from a day to the next; below 0 where `to` comes first. */
export const daysBetween = (from: Day, to: Day) => (utcStart(to) - utcStart(from)) / dayLength

/** Both ends count. */
export const eachDay = (from: Day, to: Day): Day[] =>
  Array.from({ length: daysBetween(from, to) + 1 }, (_, index) => addDays(from, index))

/** 0 for Sunday */
export const weekdayOf = (day: Day) => new Date(utcStart(day)).getUTCDay()

/** Whole years. Born on 29 February, one is a year older on 1 March. */
export function ageOf(birth: Day, on: Day = today()): number {
  if (!isDay(birth) || !isDay(on)) return Number.NaN
  return Number(on.slice(0, 4)) - Number(birth.slice(0, 4)) - (on.slice(5) < birth.slice(5) ? 1 : 0)
}

/** April to March: `{ year: 2024, name: '2024-2025', first: '2024-04-01', last: '2025-03-31' }` */
export function financialYear(day: Day = today()) {
  const year = Number(day.slice(0, 4)) - (day.slice(5) < '04' ? 1 : 0)
  return { year, name: `${year}-${year + 1}`, first: `${year}-04-01`, last: `${year + 1}-03-31` }
}

/** A day as a server wants it: 'DD/MM/YYYY', 'M/D/YYYY', 'DD-MMM-YYYY', 'YYYY-MM-DDT00:00:00'. */
export function writeDay(day: Day | null | undefined, order: string): string {
  if (!day || !isDay(day)) return ''
  const [YYYY = '', MM = '', DD = ''] = day.split('-')
  const parts: Record<string, string> = {
    YYYY,
    MMM: shortMonths[Number(MM) - 1] ?? '',
    MM,
    M: String(Number(MM)),
    DD,
    D: String(Number(DD)),
  }
  return order.replace(/YYYY|M{1,3}|DD?/g, part => parts[part] ?? '')
}

const monthNames = `(?:${shortMonths.join('|')})[a-z]*`
const gaps = new RegExp(`(?<=\\d) (?=(?:${monthNames}|[ap]m)\\b)|(?<=\\b${monthNames}) (?=\\d)`, 'gi')

/** The dates and times in it never break across lines: "28 December 2026", "8:56 am". */
export function unbroken(text: string) {
  const joined = text.replace(gaps, '\u00a0')
  // Within an Arabic text dates keep their own order: "13 to 19 January".
  return isolated(joined) === joined
    ? joined
    : joined.replace(/\d(?:[\w\s:,()–-]*[\w)])?/g, run =>
        run.includes('\u00a0') ? `\u2066${run}\u2069` : run,
      )
}
