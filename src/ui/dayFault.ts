import type { Day } from '#base/days'
import { t } from '#base/translate'
import { dayText } from './dayName'

/** An end that is missing or empty bounds nothing. */
export interface DayBounds {
  min?: Day
  max?: Day
}

/** What is wrong with a day outside these bounds, with the days that would do; false where nothing is. */
export function dayFault(day: Day | undefined, { min, max }: DayBounds = {}): string | false {
  if (!day || ((!min || min <= day) && (!max || day <= max))) return false
  const days = { first: dayText(min), last: dayText(max) }
  if (min && max) return t('Please select a date from {first} to {last}', days)
  return min ? t('Please select a date from {first} on', days) : t('Please select a date up to {last}', days)
}
