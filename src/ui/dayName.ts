import { type DateInput, formatDate, getMonthName, readDate } from '#frame/dates'
import { type Day, dayOf, daysBetween, today, writeDay } from '#frame/days'
import { t } from '#frame/translate'

/** 05/03/2024 may be either of two days: only the reader of its reply knows which. */
const dateOf = (text: DateInput) =>
  readDate(typeof text === 'string' && /^\s*\d\d?\//.test(text) ? undefined : text)

/** It never breaks across lines. */
const written = (day: Day, order: string) => writeDay(day, order).replaceAll(' ', '\u00a0')

/** 5 Mar 2024, for a record's date; '' for what is no date. */
export const dayText = (date?: DateInput) => written(dayOf(dateOf(date)), 'D MMM YYYY')

/** 5 Mar – 2 Apr 2024. One day, or an end that is missing, leaves the other alone. */
export function daySpan(from?: DateInput, to?: DateInput) {
  const [start, end] = [from, to].map(date => dayOf(dateOf(date)))
  const isInOneYear = start.slice(0, 4) === end.slice(0, 4)
  const days = [start !== end && written(start, isInOneYear ? 'D MMM' : 'D MMM YYYY'), dayText(end)]
  return days.filter(Boolean).join('\u00a0– ')
}

/** Today, Yesterday, 17 Mar, or 17 Mar 2025, for what is news. A text that is no date stays. */
export function dayName(text?: DateInput) {
  if (!text) return ''
  const date = dateOf(text)
  if (Number.isNaN(date.getTime())) return String(text)
  const day = dayOf(date)
  const days = daysBetween(day, today())
  if (days === 0) return t('Today')
  if (days === 1) return t('Yesterday')
  return written(day, day.slice(0, 4) === today().slice(0, 4) ? 'D MMM' : 'D MMM YYYY')
}

/** March 2026, for a day or a month, YYYY-MM */
export const monthName = (month: string) =>
  `${t(getMonthName(Number(month.slice(5, 7))))} ${month.slice(0, 4)}`

/** 8:56 am, for a moment or a time of day, 08:56 */
export function clockText(time?: DateInput) {
  if (!time) return ''
  const moment = typeof time === 'string' && /^\d\d?:/.test(time) ? `2000-01-01T${time}` : time
  return formatDate(moment, { hour: 'numeric', minute: '2-digit', hour12: true })
}

/** Today, 8:56 am. A text that is no date stays. */
export const momentName = (time?: DateInput) =>
  !time || Number.isNaN(dateOf(time).getTime()) ? dayName(time) : `${dayName(time)}, ${clockText(time)}`
