import { type DateInput, formatDate, readDate } from '#base/dates'
import { type Day, dayOf, daysBetween, isDay, today } from '#base/days'
import { t } from '#base/translate'
import { map, text } from '#server/read'
import { day, timeOfDay } from '#server/readDates'

/** 05/03/2024 may be either of two days: only the reader of its reply knows which. */
const dateOf = (text: DateInput) =>
  readDate(typeof text === 'string' && /^\s*\d\d?\//.test(text) ? undefined : text)

/** With the year, unless that is the one given: 5 Mar 2024, or 5 Mar. It never breaks across lines. */
const written = (day: Day, knownYear?: string) =>
  formatDate(readDate(day), {
    day: 'numeric',
    month: 'short',
    year: day.slice(0, 4) === knownYear ? undefined : 'numeric',
  })

/** 5 Mar 2024, for a record's date; '' for what is no date. */
export const dayText = (date?: DateInput) => written(dayOf(dateOf(date)))

/** The same for a server's text that has the day first: 05/03/2024. Any other text stays. */
export const toldDay = (told: string) => dayText(day('DD/MM/YYYY')(told)) || told

/** 5 Mar – 2 Apr 2024. One day, or an end that is missing, leaves the other alone. */
export function daySpan(from?: DateInput, to?: DateInput) {
  const [start = '', end = ''] = [from, to].map(date => dayOf(dateOf(date)))
  const days = [start !== end && written(start, end.slice(0, 4)), written(end)]
  return days.filter(Boolean).join('\u00a0– ')
}

/** Today, Yesterday, 17 Mar, or 17 Mar 2025, for what is news. A text that is no date stays. */
export function dayName(text?: DateInput | null) {
  if (!text) return ''
  const date = dateOf(text)
  if (Number.isNaN(date.getTime())) return String(text)
  const day = dayOf(date)
  const days = daysBetween(day, today())
  if (days === 0) return t('Today')
  if (days === 1) return t('Yesterday')
  return written(day, today().slice(0, 4))
}

/** 8:56 am */
export const clockText = (time?: DateInput | null) =>
  !time ? '' : formatDate(readDate(time), { hour: 'numeric', minute: '2-digit', hour12: true })

const clockTimes = /(?<![+\d])\d?\d:\d\d(:[\d.]+)?(\s*[ap]m)?/gi
const clockTime = (told: string) => clockText(Date.parse(`2000-01-01T${timeOfDay(told)}`))

/** The same for a server's text: 14:30 gives 2:30 pm, and a span both of its times. Any other text stays. */
export const toldTime = (told: string) => (told.match(clockTimes) ?? []).map(clockTime).join(' – ') || told

/** For what a server calls a shift: "Morning, 06:00 to 14:00" has its times as all others. */
export const shiftName = map(text, told => told.replace(clockTimes, clockTime))

/** Today, 8:56 am. A day has no time, and a text that is no date stays. */
export const momentName = (time?: DateInput | null) =>
  !time || isDay(String(time)) || Number.isNaN(dateOf(time).getTime())
    ? dayName(time)
    : `${dayName(time)}, ${clockText(time)}`
