import { type DateInput, formatDate, readDate } from '#frame/dates'
import { dayOf, daysBetween, today } from '#frame/days'
import { t } from '#frame/translate'

/** 05/03/2024 may be either of two days: only the reader of its reply knows which. */
const dateOf = (text: DateInput) =>
  readDate(typeof text === 'string' && /^\s*\d\d?\//.test(text) ? undefined : text)

/** Today, Yesterday, 17 March, or 17 March 2025. A text that is no date stays. */
export function dayName(text?: DateInput | null) {
  if (!text) return ''
  const date = dateOf(text)
  if (Number.isNaN(date.getTime())) return String(text)
  const days = daysBetween(dayOf(date), today())
  if (days === 0) return t('Today')
  if (days === 1) return t('Yesterday')
  const year = today().startsWith(`${date.getFullYear()}-`) ? undefined : 'numeric'
  return formatDate(date, { day: 'numeric', month: 'long', year })
}

/** 8:56 am */
export const clockText = (time?: DateInput | null) =>
  !time ? '' : formatDate(readDate(time), { hour: 'numeric', minute: '2-digit', hour12: true })

/** Today, 8:56 am. A text that is no date stays. */
export const momentName = (time?: DateInput | null) =>
  !time || Number.isNaN(dateOf(time).getTime()) ? dayName(time) : `${dayName(time)}, ${clockText(time)}`
