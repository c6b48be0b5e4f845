import { type Day, financialYear, startOfMonth } from '#base/days'

// A month is named by its first day.

/** The day of a month from which its own slip is offered: at first sight, and once a year has been chosen. */
export const cutOffDays = { atOpening: 12, afterChoice: 27 }

interface Slips {
  /** Where it isn't known, it limits nothing. */
  retired: Day | undefined
  today: Day
  cutOffDay: number
}

/** The last month that has a slip; none before the first pension. */
export function latestMonth({ retired, today, cutOffDay }: Slips): Day | undefined {
  const month = startOfMonth(today, Number(today.slice(8)) >= cutOffDay ? 0 : -1)
  return retired && month < startOfMonth(retired) ? undefined : month
}

/** The months with a slip in the financial year that begins in `year`. */
export function getMonths(year: number, slips: Slips): Day[] {
  const first = slips.retired ? startOfMonth(slips.retired) : ''
  const last = latestMonth(slips) ?? ''
  const all = Array.from({ length: 12 }, (_, index) => startOfMonth(`${year}-04-01`, index))
  return all.filter(month => first <= month && month <= last)
}

/** The first years of the financial years since the retirement, the running one first. Unless that is known, of the last six. */
export function yearsSince(retired: Day | undefined, today: Day): number[] {
  const { year } = financialYear(today)
  const past = retired ? Math.max(0, year - financialYear(retired).year) : 5
  return Array.from({ length: past + 1 }, (_, index) => year - index)
}
