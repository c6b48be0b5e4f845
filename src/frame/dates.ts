import { dayOf } from './days'

export type DateInput = string | number | Date | null | undefined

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

const dayShapes = [
  /^(?<year>\d{4})([-/])(?<month>\d\d?)\2(?<day>\d\d?)$/,
  /^(?<month>\d\d?)\/(?<day>\d\d?)\/(?<year>\d{4})$/,
  /^((?<day>\d\d?)[ -])?(?<name>[a-z]{3,9})[ -](?<year>\d{4})$/i,
]
const clockShape = /[T ]+([01]?\d|2[0-3]):([0-5]\d)(?::([0-5]\d)(\.\d+)?)?$/

const to24Hours = (text: string) =>
  text.replace(
    /(\d\d?)((?::\d\d)+) ?([ap])m\b/i,
    (_, hour, rest, half) =>
      String((hour % 12) + (half.toLowerCase() === 'p' ? 12 : 0)).padStart(2, '0') + rest,
  )

/** Reads a text without a time zone as the phone's local time, and a date without a time as that day. */
export function readDate(value: DateInput): Date {
  const invalid = new Date(Number.NaN)
  if (typeof value !== 'string') return value == null ? invalid : new Date(value)
  const text = to24Hours(value.trim())
  if (/T.+(Z|[+-]\d\d:\d\d)$/.test(text)) return new Date(text)

  const clock = clockShape.exec(text)
  const dayText = text.slice(0, clock?.index)
  const found = dayShapes.map(shape => shape.exec(dayText)?.groups).find(Boolean)
  if (!found) return invalid
  const { year, day = 1, name } = found
  const month = name
    ? months.findIndex(m => m.toLowerCase().startsWith(name.toLowerCase()))
    : Number(found.month) - 1
  const [, hour = 0, minute = 0, second = 0, fraction = 0] = clock ?? []
  const date = new Date(2000, 0, 1, +hour, +minute, +second, Math.floor(+fraction * 1000))
  date.setFullYear(Number(year), month, +day)
  return date.getMonth() === month && date.getDate() === +day ? date : invalid
}

/** 2024-03-05T14:07:09, on the phone's clock. */
export const localTime = (at: Date | number) => `${dayOf(at)}T${new Date(at).toTimeString().slice(0, 8)}`

/** March for 3 */
export const getMonthName = (month: number) => months[month - 1] ?? ''

/** 8:5 for eight hours and five minutes */
export function getTimeDifference(one: DateInput, other: DateInput): string | null {
  const minutes = Math.floor(Math.abs(readDate(one).getTime() - readDate(other).getTime()) / 60_000)
  return Number.isNaN(minutes) ? null : `${Math.floor(minutes / 60)}:${minutes % 60}`
}

const formats = new Map<string, Intl.DateTimeFormat>()

/** A date or time in English words. Making a format is slow, so each is kept for its time zone. */
export function formatDate(date: DateInput, parts: Intl.DateTimeFormatOptions) {
  const at = readDate(date)
  if (Number.isNaN(at.getTime())) return ''
  const key = JSON.stringify([at.getTimezoneOffset(), parts])
  if (!formats.has(key)) formats.set(key, new Intl.DateTimeFormat('en-GB', parts))
  return formats.get(key)!.format(at)
}
