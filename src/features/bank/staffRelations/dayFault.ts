import { type Day, isDay, today } from '#base/days'

/** What is wrong with a day that must have come already; false where nothing is. */
export function pastDayFault(day: Day) {
  if (!isDay(day)) return 'Please select a date.'
  return day > today() && 'The date cannot be after today.'
}
