// These names are shared with the suite's other parts, and stay also where nobody here calls them.
// New code takes `days.ts` and `ui/dayName.ts`.

import { now } from './clock'
import { financialYear } from './days'

export { formatDate } from './formatDate'

export type DateInput = string | number | Date | null | undefined

/**
 * Full names in calendar order, so that the index is what `getMonth` gives, 0 for January.
 */
const months = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
]
const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

/**
 * Tried in this order on the text without its clock. The `\2` asks for the same separator twice,
 * so 2024-03/05 fails. With slashes and the year last, the month comes first: 03/05/2024 is 5
 * March. The last shape may lack its day.
 */
const dayShapes = [
  /^(?<year>\d{4})([-/])(?<month>\d\d?)\2(?<day>\d\d?)$/,
  /^(?<month>\d\d?)\/(?<day>\d\d?)\/(?<year>\d{4})$/,
  /^((?<day>\d\d?)[ -])?(?<name>[a-z]{3,9})[ -](?<year>\d{4})$/i,
]
/**
 * The clock must follow a T or a blank and end the text. The fraction keeps its dot, so .25
 * becomes 250 milliseconds in `readDate`.
 */
const clockShape = /[T ]+([01]?\d|2[0-3]):([0-5]\d)(?::([0-5]\d)(\.\d+)?)?$/

const pad = (n: number, width = 2) => String(n).padStart(width, '0')

/**
 * The remainder by 12 makes 12 a 0 before the afternoon's 12 hours are added: 12:30 am gives
 * 00:30, 12:30 pm stays, 1:05 pm gives 13:05.
 */
const to24Hours = (text: string) =>
  text.replace(
    /(\d\d?)((?::\d\d)+) ?([ap])m\b/i,
    (_, hour, rest, half) => pad((hour % 12) + (half.toLowerCase() === 'p' ? 12 : 0)) + rest,
  )

/** Reads a text without a time zone as the phone's local time, and a date without a time as that day. */
export function readDate(value: DateInput): Date {
  const invalid = new Date(Number.NaN)
  if (typeof value !== 'string') return value == null ? invalid : new Date(value)
  const text = to24Hours(value.trim())
  // A zone counts only after a T; such a text names an exact moment and goes whole to the built-in
  // parser.
  if (/T.+(Z|[+-]\d\d:\d\d)$/.test(text)) return new Date(text)

  const clock = clockShape.exec(text)
  const dayText = text.slice(0, clock?.index)
  const found = dayShapes.map(shape => shape.exec(dayText)?.groups).find(Boolean)
  if (!found) return invalid
  const { year, day = 1, name } = found
  // Three letters tell the months apart, so Sep and Sept both give 8. A word that begins no month
  // gives -1, which the last check turns down.
  const month = name
    ? months.findIndex(m => m.toLowerCase().startsWith(name.toLowerCase()))
    : Number(found.month) - 1
  const [, hour = 0, minute = 0, second = 0, fraction = 0] = clock ?? []
  // The year is set afterwards, because this constructor takes the years 0 to 99 for 1900 to 1999.
  const date = new Date(2000, 0, 1, +hour, +minute, +second, Math.floor(+fraction * 1000))
  date.setFullYear(Number(year), month, +day)
  // A Date rolls over a day that doesn't exist: 30 February 2024 becomes 1 March, whose month 2 is
  // not the 1 asked for.
  return date.getMonth() === month && date.getDate() === +day ? date : invalid
}

const isValid = (date: Date) => !Number.isNaN(date.getTime())

const localText = (at: Date) =>
  `${pad(at.getFullYear(), 4)}-${pad(at.getMonth() + 1)}-${pad(at.getDate())}` +
  `T${pad(at.getHours())}:${pad(at.getMinutes())}:${pad(at.getSeconds())}`

/**
 * Several flags compete for the one `date` text, and `getDateTime` takes the first that applies,
 * beginning with `dateFormat`. `seconds` has an effect only together with `time`.
 */
export interface DateTimeOptions {
  date?: boolean
  dateFormat?: 'yy-mm-dd' | 'yy/mm/dd' | 'dd/mm/yy' | 'mm/dd/yy' | 'dd-mm-yy' | 'dd/mm'
  /** 05 March 2024, as with `day` and `holiday` */
  month?: boolean
  day?: boolean
  holiday?: boolean
  /** 05 March */
  shotDate?: boolean
  /** March 2024 */
  monthYear?: boolean
  time?: boolean
  seconds?: boolean
  fulltime?: boolean
  fulltimeWithSecond?: boolean
  /** the input is a duration in milliseconds: 8:05 */
  diff?: boolean
  sqlDate?: boolean
  sqlTime?: boolean
}

export function getDateTime(input: DateInput, show: DateTimeOptions) {
  const texts = { date: '', time: '', diff: '', sqlDate: '', sqlTime: '' }
  const at = readDate(input)
  if (!isValid(at)) return texts
  const [sqlDate = '', clock = ''] = localText(at).split('T')
  const [yy = '', mm = '', dd = ''] = sqlDate.split('-')
  const month = months[at.getMonth()]

  // Here `yy` becomes the year in four digits: dd/mm/yy gives 05/03/2024.
  if (show.dateFormat) texts.date = show.dateFormat.replace('yy', yy).replace('mm', mm).replace('dd', dd)
  else if (show.month || show.day || show.holiday) texts.date = `${dd} ${month} ${yy}`
  else if (show.shotDate) texts.date = `${dd} ${month}`
  else if (show.monthYear) texts.date = `${month} ${yy}`
  else if (show.date) texts.date = `${dd}/${mm}/${yy}`

  if (show.fulltimeWithSecond || (show.time && show.seconds)) texts.time = clock
  else if (show.fulltime || show.time) texts.time = clock.slice(0, 5)

  // The number is taken as it stands, without the time zone: 29,100,000 is 485 minutes, so 8:05.
  // Hours run on past 24.
  if (show.diff) {
    const minutes = Math.floor(at.getTime() / 60_000)
    texts.diff = `${Math.floor(minutes / 60)}:${pad(minutes % 60)}`
  }
  if (show.sqlDate) texts.sqlDate = sqlDate
  if (show.sqlTime) texts.sqlTime = `${sqlDate} ${clock}`
  return texts
}

/**
 * Null and an invalid date both give '', the latter because `getDay` is then NaN and finds no
 * name.
 */
const weekday = (at: Date | null) => (at && weekdays[at.getDay()]) ?? ''

export const date = {
  /** DD/MM/YYYY */
  getDayForDate: (text: string) => weekday(reFormateDateTimeObj(text, true)),
  /** YYYY-MM-DD */
  getDayForDateNewFormat: (text: string) => weekday(readDate(text)),
  /** DD/MM/YYYY to YYYY-MM-DD */
  changeDateFormat: (text: string) => text.replace(/ .*/s, '').split('/').reverse().join('-'),
  // The piece is trimmed first, since `changeDateFormat` cuts at the first blank and a leading one
  // would leave nothing. An index without a piece gives ''.
  changeDateFormatWithSplitter: (text: string, splitter: string, index: number) =>
    date.changeDateFormat((text.split(splitter)[index] ?? '').trim()),
}

/** 1 to 12 */
export function getMonthIndex(name: string): number | null {
  // No name gives null, but an unknown one gives -1; short names such as Mar are unknown here.
  if (!name) return null
  const index = months.findIndex(month => month.toLowerCase() === name.toLowerCase())
  return index < 0 ? -1 : index + 1
}

export function getMonthName(month: number): string {
  return months[month - 1] ?? ''
}

export function getShortMonthName(month: number): string {
  return getMonthName(month).slice(0, 3)
}

export function getAge(birth: DateInput): string {
  return getDateDiff(birth, now())
}

/** Whole years, or whole months under a year, or nothing under a month. */
export function getDateDiff(start: DateInput, end: DateInput): string {
  const from = readDate(start)
  const to = readDate(end)
  // A month counts only once its day is reached: 15 January to 14 March is 2 - 1 = 1 month.
  const total =
    (to.getFullYear() - from.getFullYear()) * 12 +
    (to.getMonth() - from.getMonth()) -
    (to.getDate() < from.getDate() ? 1 : 0)
  // Written as a negation so that NaN, from a date that can't be read, also ends here.
  if (!(total > 0)) return ''
  const [count, unit] = total < 12 ? [total, 'month'] : [Math.floor(total / 12), 'year']
  return `${count} ${unit}${count === 1 ? '' : 's'}`
}

/** DD/MM/YYYY to YYYY/MM/DD, with its time in 24 hours; any other text stays. */
export function getProperDate(text: string): string {
  // The hours are converted before the split, which would otherwise part "1:05" from its "pm".
  const [day = '', time] = to24Hours(text).trim().split(/\s+/)
  if (!/^\d\d?\/\d\d?\/\d{4}$/.test(day)) return text
  const yearFirst = day.split('/').reverse().join('/')
  return time ? `${yearFirst} ${time}` : yearFirst
}

/** Reads a server's date, day first where it has slashes; with `dayFirst` no other shape is taken. */
export function reFormateDateTimeObj(text: string | null | undefined, dayFirst = false): Date | null {
  // Null means empty, or not two slashes under `dayFirst`; other unreadable text gives an invalid
  // Date, so callers have both to check. `getProperDate` must come first, as `readDate` alone
  // would take 05/03/2024 for 3 May.
  if (!text || (dayFirst && text.split('/').length !== 3)) return null
  return readDate(getProperDate(text))
}

export function iOSSqlToNormalDate(text: string): Date {
  return readDate(text)
}

/** The date's local time without a zone; the present in UTC for anything else. */
export function dateToISOLikeButLocal(value?: unknown): string {
  return value instanceof Date && isValid(value) ? localText(value) : new Date().toISOString()
}

export function getMilisecondsToFormatedTime(ms?: number | null): string | null {
  if (!ms || ms < 0) return null
  const seconds = Math.floor(ms / 1000)
  // Hours are not cut at 24: 90,061,000 milliseconds give 25:01:01.
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(n => pad(n)).join(':')
}

export function getTimeDurationFromSeconds(amount?: number | string | null) {
  const none = { days: 0, hours: 0, minutes: 0, seconds: 0 }
  // The number 0 ends here as an error, while the text '0' passes and succeeds with zeros.
  if (!amount) return { ...none, message: 'error' }
  const total = Number.parseInt(String(amount), 10)
  if (Number.isNaN(total)) return { ...none, message: 'Please provide the value type as a number.' }
  return {
    days: Math.floor(total / 86_400),
    hours: Math.floor(total / 3600) % 24,
    minutes: Math.floor(total / 60) % 60,
    seconds: total % 60,
    message: 'success',
  }
}

/** 8:5 for eight hours and five minutes */
export function getTimeDifference(one: DateInput, other: DateInput): string | null {
  // The order of the two doesn't matter, and one unreadable date makes the result null.
  const minutes = Math.floor(Math.abs(readDate(one).getTime() - readDate(other).getTime()) / 60_000)
  return Number.isNaN(minutes) ? null : `${Math.floor(minutes / 60)}:${minutes % 60}`
}

/** April to March: 2024-2025 */
export const getCurrentFinancialYear = () => financialYear().name

/** A date as the attendance swipes name it: 6-Sept-2024 is 6-Sep-2024. */
export const formatOASLocaleDt = (text: string) => text.replace(/^([^-]*-[^-]{3})[^-]*/, '$1')
