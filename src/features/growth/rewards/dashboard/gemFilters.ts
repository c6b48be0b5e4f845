import { type Day, isDay } from '#base/days'

/** What the filter popup chooses. */
export interface GemChoices {
  badgeIds: string[]
  roleIds: string[]
  /** The number of months that the list goes back; at most one. */
  timeStampIds: string[]
}

export interface GemFilters extends GemChoices {
  /** The one gem that was tapped on the dashboard itself, in place of `badgeIds`. */
  badgeSelected?: string
}

export const noChoices: GemChoices = { badgeIds: [], roleIds: [], timeStampIds: [] }

const gemsOf = ({ badgeSelected, badgeIds }: GemFilters) => (badgeSelected ? [badgeSelected] : badgeIds)

export const counter = (filters: GemFilters) =>
  gemsOf(filters).length + filters.roleIds.length + filters.timeStampIds.length

export const gemQuery = (filters: GemFilters) => ({
  badgeIds: gemsOf(filters).join(),
  roleIds: filters.roleIds.join(),
  timeStampIds: filters.timeStampIds.join(),
})

export const withBadgeSelected = (filters: GemFilters, badgeSelected?: string): GemFilters => ({
  ...filters,
  badgeSelected,
  badgeIds: [],
})

/** Gems that are chosen in the popup take the place of the tapped one. */
export const withChoices = ({ badgeSelected }: GemFilters, choices: GemChoices): GemFilters => ({
  ...choices,
  badgeSelected: choices.badgeIds.length ? undefined : badgeSelected,
})

/** A range with only a first day ends today. A day that is still being typed doesn't count. */
export function dateRange(from: string, to: string, today: Day) {
  const fromDate = isDay(from) ? from : ''
  const toDate = isDay(to) ? to : fromDate && today
  return { fromDate, toDate, isReversed: !!toDate && fromDate > toDate }
}
