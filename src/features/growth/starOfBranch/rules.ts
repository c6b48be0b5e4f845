import { getMonthIndex } from '#base/dates'
import type { Day } from '#base/days'
import type { StarNomination } from './star.server'

export const remarkLimit = 500

/** No nomination: the form. The user's own: the nominated state. Somebody else's: the opinion page. */
export function starFormOf(
  {
    nominatedPersonDetails,
    nominatedByCode,
    nominatedByName,
  }: Pick<StarNomination, 'nominatedPersonDetails' | 'nominatedByCode' | 'nominatedByName'>,
  { code, names }: { code: string; names: string[] },
) {
  if (!nominatedPersonDetails?.employeeCode) return 'nominate'
  const isOwn = nominatedByCode
    ? nominatedByCode.toLowerCase() === code.toLowerCase()
    : names.includes(nominatedByName)
  return isOwn ? 'nominated' : 'opinion'
}

/** The rewards calendar's month as YYYY-MM; what it doesn't say is today's. */
export function calendarMonth(
  cycle: { calenderMonth: string; calenderYear: string } | undefined,
  today: Day,
) {
  const month = getMonthIndex(cycle?.calenderMonth ?? '') ?? 0
  const year = /^\d{4}$/.test(cycle?.calenderYear ?? '') ? cycle?.calenderYear : today.slice(0, 4)
  return `${year}-${month > 0 ? String(month).padStart(2, '0') : today.slice(5, 7)}`
}
