/*
 * Builds the objectives a company starts with, as nested plain data without ids, which the store
 * turns into linked records. The periods are worked out from the company's today, so they follow
 * the running year and quarter. Nesting in `beneath` stands for the parent link, and owners are
 * given as person codes.
 */
import { addDays, financialYear, startOfMonth } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'

export interface Sample {
  type: number
  title: string
  description?: string
  owner: string
  start: string
  end: string
  isPrivate?: boolean
  /**
   * Given only where nothing lies beneath, since the store computes a parent's progress and status
   * from its children.
   */
  checkIn?: { progress: number; status: number }
  beneath?: Sample[]
}

/** The company's and the team's last the financial year, people's own the running quarter. */
export function sampleTree(company: Company): Sample[] {
  const today = todayOf(company)
  const { first, last } = financialYear(today)
  const year = { start: first, end: last }
  // Steps back to the first month of the quarter: for August (8 - 1) % 3 is 1, so one month back
  // to July. The end is the day before the month three later begins, here the last day of
  // September.
  const start = startOfMonth(today, -((Number(today.slice(5, 7)) - 1) % 3))
  const quarter = { start, end: addDays(startOfMonth(start, 3), -1) }
  // `more` is spread last, so it can replace the owner or the dates.
  const own = (title: string, more: Partial<Sample>): Sample => ({
    type: 10,
    title,
    owner: 'E1001',
    ...quarter,
    ...more,
  })
  // Returns an object so that it can stand alone as `more` or be spread among other fields.
  const at = (progress: number, status: number) => ({ checkIn: { progress, status } })
  return [
    own('Try the new scheduling tool', at(10, 5)),
    own('Mentor the trainee engineer', {}),
    own('Document the dyeing process', at(30, 3)),
    own('Earn the energy auditor certificate', at(100, 4)),
    own('Halve the paperwork of a shift', at(45, 2)),
    { type: 8, title: 'Prepare the second plant', owner: 'H1001', ...year, isPrivate: true, ...at(20, 1) },
    {
      type: 8,
      title: 'Be the most reliable supplier',
      description: 'Every order complete and on the promised day.',
      owner: 'H1001',
      ...year,
      beneath: [
        {
          type: 9,
          title: 'Run the looms without surprises',
          description: 'Fewer stops, and shorter ones.',
          owner: 'M1001',
          ...year,
          beneath: [
            own('Cut unplanned downtime', {
              description: 'From eleven hours a week to six, on the older looms first.',
              beneath: [
                own('Service the older looms', {
                  beneath: [own('Replace worn bearings', at(80, 1)), own('Align the shafts', at(40, 1))],
                }),
                own('Log every stop', at(30, 2)),
                own('Stock the critical spares', { owner: 'E1007', ...at(60, 1) }),
              ],
            }),
            own('Shorten the changeover', { owner: 'E1002', ...at(70, 1) }),
          ],
        },
      ],
    },
  ]
}
