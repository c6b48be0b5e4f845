import { readDate } from '#frame/dates'
import { type Day, dayOf } from '#frame/days'
import type { NominationDetails } from './star.server'

export const remarkLimit = 500

/** No nomination: the form. The user's own: the nominated state. Somebody else's: the opinion page. */
export function starFormOf(
  {
    nominatedPersonDetails,
    nominatedByCode,
  }: Pick<NominationDetails, 'nominatedPersonDetails' | 'nominatedByCode'>,
  userCode: string,
) {
  if (!nominatedPersonDetails?.employeeCode) return 'nominate'
  return nominatedByCode.toLowerCase() === userCode.toLowerCase() ? 'nominated' : 'opinion'
}

/** The rewards calendar's month as YYYY-MM; what it doesn't say is today's. */
export function monthOf(cycle: { calenderMonth: string; calenderYear: string } | undefined, today: Day) {
  const year = /^\d{4}$/.test(cycle?.calenderYear ?? '') ? cycle?.calenderYear : today.slice(0, 4)
  const named = dayOf(readDate(`${cycle?.calenderMonth} ${year}`))
  return `${year}-${(named || today).slice(5, 7)}`
}
