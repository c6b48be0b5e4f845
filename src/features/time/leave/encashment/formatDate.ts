/*
 * Turns "03/21/2024" into "21st Mar 2024"; 4 to 20 take "th", other days go by their last digit.
 */
import { getShortMonthName } from '#frame/dates'

const suffixes = ['th', 'st', 'nd', 'rd']

/** MM/DD/YYYY as 21st Mar 2024 */
export function formatDate(text: string) {
  const [month, day, year] = text.split('/')
  const number = Number(day)
  const suffix = (number > 3 && number < 21 ? undefined : suffixes[number % 10]) ?? 'th'
  return `${number}${suffix} ${getShortMonthName(Number(month))} ${year}`
}
