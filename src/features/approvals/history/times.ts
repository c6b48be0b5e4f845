import { getTimeDifference } from '#base/dates'

/** From one time of day to another, as 9:5 for nine hours and five minutes. */
export function flexiTimeDiff(start?: string, end?: string, isSameDay = true) {
  if (!start || !end) return '00:00'
  return getTimeDifference(`2000-01-01 ${start}`, `2000-01-0${isSameDay ? 1 : 2} ${end}`) ?? '00:00'
}
