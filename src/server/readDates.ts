import { number, type Reader, text } from './read'

/** How a server writes dates in figures. A date that begins with its year, or names its month, is read in any order. */
export type DateOrder = 'DD/MM/YYYY' | 'MM/DD/YYYY' | 'YYYY-MM-DD' | 'DD-MMM-YYYY'

const months = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec']
const monthOf = (word: string) => Number(word) || months.indexOf(word.slice(0, 3).toLowerCase()) + 1

function yearMonthDay([one = '', two = '', three = '']: string[], order: DateOrder) {
  const isName = (word: string) => /^\D/.test(word)
  if (/^\d{4}$/.test(one)) return [one, two, three]
  if (isName(one) || (order === 'MM/DD/YYYY' && !isName(two))) return [three, one, two]
  return isName(two) || order !== 'YYYY-MM-DD' ? [three, two, one] : []
}

/** The day that a text begins with, and the rest of the text. */
function splitDay(value: unknown, order: DateOrder) {
  const [, one = '', two = '', three = '', rest = ''] =
    text(value).match(/^\s*(\d+|[a-z]{3,})[-/. ]+(\d+|[a-z]{3,})[-/., ]+(\d+)(.*)/i) ?? []
  const [year = '', month = '', date = ''] = yearMonthDay([one, two, three], order)
  const found = new Date(Date.UTC(Number(year), monthOf(month) - 1, Number(date)))
  // The servers write an empty date as the first day of the year 1 or of 1900.
  const isDay = found.getUTCMonth() === monthOf(month) - 1 && found.getUTCDate() === Number(date)
  const day = isDay && Number(year) >= 1900 ? found.toISOString().slice(0, 10) : undefined
  return day && day !== '1900-01-01' ? { day, rest } : undefined
}

/** A calendar day as YYYY-MM-DD: the day that is written, whatever time and zone follow it. */
export const day =
  (order: DateOrder): Reader<string | undefined> =>
  value =>
    splitDay(value, order)?.day

/** As most servers write a day, with or without a time. */
export const serverDay = day('YYYY-MM-DD')

/** The time of day in a text, as HH:MM: "9:05 PM" gives "21:05". */
export const timeOfDay: Reader<string | undefined> = value => {
  const [, hours, minutes, half] = text(value).match(/(\d{1,2}):(\d\d)(?::[\d.:]+)?\s*([ap]m)?/i) ?? []
  if (!hours) return
  const hour = half ? (Number(hours) % 12) + (/p/i.test(half) ? 12 : 0) : Number(hours)
  return `${String(hour).padStart(2, '0')}:${minutes}`
}

/** A point in time, in ms; on the phone's clock where the text names no zone. */
export const moment =
  (order: DateOrder): Reader<number | undefined> =>
  value => {
    if (typeof value === 'number' || /^\d{12,13}$/.test(text(value))) return Number(value)
    const found = splitDay(value, order)
    if (!found) return number(text(value).match(/^\/Date\((-?\d+)/)?.[1])
    const seconds = found.rest.match(/\d:\d\d(:\d\d(\.\d+)?)/)?.[1] ?? ''
    const zone = found.rest.match(/:\d\d.*?(Z|[+-]\d\d:\d\d)$/)?.[1] ?? ''
    return number(Date.parse(`${found.day}T${timeOfDay(found.rest) ?? '00:00'}${seconds}${zone}`))
  }

/** The same to read: what is written without a time, or with midnight in its place, stays a day. */
export const momentOrDay =
  (order: DateOrder): Reader<number | string | undefined> =>
  value =>
    ((timeOfDay(value) ?? '00:00') === '00:00' && day(order)(value)) || moment(order)(value)
