/*
 * Writes a day with its English ordinal, or as dayText has it in other languages.
 */
import { type Day, writeDay } from '#base/days'
import { dayText } from '#ui/dayName'

const suffixes = ['th', 'st', 'nd', 'rd']

/** 21st Mar 2024; only English counts the days so. */
export function ordinalDate(day?: Day) {
  if (!day) return ''
  if (document.documentElement.lang !== 'en') return dayText(day)
  // The day is YYYY-MM-DD: 2024-03-21 gives 21.
  const number = Number(day.slice(8))
  const suffix = (number > 3 && number < 21 ? undefined : suffixes[number % 10]) ?? 'th'
  return `${number}${suffix} ${writeDay(day, 'MMM YYYY')}`
}
