import { type Day, isDay } from '#base/days'
import type { Id } from '#server/read'

export interface Visit {
  /** Tells the visits of one form apart. */
  customId: string
  isPastVisit: boolean
  countryId: Id
  startDate: Day
  endDate: Day
  expenditure: unknown
}

export const isBlank = ({ countryId, startDate, endDate }: Visit) => !countryId && !startDate && !endDate

const hasDays = ({ startDate, endDate }: Visit) => isDay(startDate) && isDay(endDate) && startDate <= endDate

/** The first past visit that shares a day with a planned one, and that one. Past visits may overlap each other. */
export function firstOverlap(visits: Visit[]): [past: Visit, planned: Visit] | undefined {
  const dated = visits.filter(hasDays)
  for (const past of dated.filter(({ isPastVisit }) => isPastVisit)) {
    const planned = dated.find(
      one => !one.isPastVisit && past.startDate <= one.endDate && past.endDate >= one.startDate,
    )
    if (planned) return [past, planned]
  }
}

/** What is wrong with one of the visits. A past one may be left blank. */
export function faultsOfVisit(visit: Visit, all: Visit[]) {
  if (visit.isPastVisit && isBlank(visit)) return {}
  const { countryId, startDate, endDate } = visit
  const overlap = firstOverlap(all)?.[1] === visit && 'Dates can not overlap'
  const endsEarly = isDay(startDate) && endDate < startDate && 'The end date cannot be before the start date.'
  return {
    countryId: !countryId && 'Country is required.',
    startDate: isDay(startDate) ? overlap : 'Start date is required.',
    endDate: isDay(endDate) ? endsEarly || overlap : 'End date is required.',
  }
}
