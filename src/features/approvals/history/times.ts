import { shortDay } from '#features/approvals/card'
import { getDateTime, getTimeDifference, reFormateDateTimeObj } from '#frame/dates'

/** A server's date, day first, in words; any other text as it is. */
export function getOnlyDate(text: string) {
  const { sqlDate } = getDateTime(reFormateDateTimeObj(text), { sqlDate: true })
  return sqlDate ? shortDay(sqlDate)! : text
}

/** The time of day in a server's text, with or without a date before it. */
export function getOnlyTime(text?: string) {
  if (!text) return '00:00'
  const moment = text.includes('/') ? text : `01/01/2000 ${text}`
  return getDateTime(reFormateDateTimeObj(moment), { fulltime: true }).time || text
}

/** From one time of day to another, as 9:5 for nine hours and five minutes. */
export function flexiTimeDiff(start?: string, end?: string, isSameDay = true) {
  if (!start || !end) return '00:00'
  return getTimeDifference(`2000-01-01 ${start}`, `2000-01-0${isSameDay ? 1 : 2} ${end}`) ?? '00:00'
}
