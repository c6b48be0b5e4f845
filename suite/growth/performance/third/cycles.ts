import { addDays, financialYear } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { kept, refuse } from '#suite/suite'
import { datesOf, generationOf } from '../policies'

/** -1 is no limit. */
type Limits = [least: number, most: number]

interface CyclePerspective {
  id: number
  name: string
  /** Its fixed share, or the most that it may weigh. */
  share: number
  goalCount: Limits
  goalWeightage: Limits
}

export interface Cycle {
  /** The assessment year's id. */
  id: number
  templateId: number
  name: string
  variant: 'third' | 'fourth' | 'matrix'
  isClosed: boolean
  /** Every window lasts from the first day to the last. */
  first: string
  last: string
  ratings: 'numeric' | 'bands'
  hasFixedShares: boolean
  /** What every goal must have. */
  mandatory?: 'target' | 'task'
  /** How many goals a sheet holds; with it the perspectives' limits count too. */
  goalCount?: Limits
  hasQuestionnaire: boolean
  /** Their codes count from 1. */
  frequencies: string[]
  perspectives: CyclePerspective[]
}

const none: Limits = [-1, -1]

export const stretchId = 14

const plain = (...shares: number[]): CyclePerspective[] =>
  ['Business', 'Customer', 'Learning'].map((name, index) => ({
    id: 11 + index,
    name,
    share: shares[index]!,
    goalCount: none,
    goalWeightage: none,
  }))

const limited: CyclePerspective[] = [
  { id: 11, name: 'Business', share: 60, goalCount: [1, 2], goalWeightage: [10, 50] },
  { id: 12, name: 'Customer', share: 40, goalCount: none, goalWeightage: none },
  { id: 13, name: 'Learning', share: 30, goalCount: [1, -1], goalWeightage: none },
  { id: stretchId, name: 'Stretch Goals', share: 100, goalCount: none, goalWeightage: none },
]

/** Newest first. */
export const cyclesOf = kept((company): Cycle[] => {
  if (generationOf(company) === 'first') return []
  const today = todayOf(company)
  const { first, last } = financialYear(today)
  const cycle = (id: number, name: string, own: Partial<Cycle>): Cycle => ({
    id,
    templateId: id * 10,
    name,
    variant: 'third',
    isClosed: false,
    first,
    last,
    ratings: 'bands',
    hasFixedShares: false,
    hasQuestionnaire: false,
    frequencies: ['Whole year'],
    perspectives: plain(60, 40, 30),
    ...own,
  })
  const lastYear = financialYear(addDays(first, -1))
  return [
    cycle(34, 'Annual appraisal', {
      ratings: 'numeric',
      mandatory: 'target',
      goalCount: [3, 6],
      perspectives: limited,
    }),
    cycle(33, 'Growth review', {
      variant: 'fourth',
      hasFixedShares: true,
      mandatory: 'task',
      hasQuestionnaire: true,
      frequencies: ['Whole year', 'Second half'],
      perspectives: plain(50, 30, 20),
    }),
    cycle(32, 'Project matrix', { variant: 'matrix' }),
    cycle(31, 'Last year', { isClosed: true, first: lastYear.first, last: lastYear.last }),
  ]
})

/** The cycle whose template a request names. */
export const cycleOf = (company: Company, template: unknown) =>
  cyclesOf(company).find(({ templateId }) => templateId === Number(template)) ??
  refuse('There is no such appraisal template.')

export const closedMessage = 'This cycle is closed. Its sheets can only be read.'

/** The cycles as the server sends its policies: oldest first, their levels in no order. */
export const sentCycles = (company: Company) =>
  cyclesOf(company)
    .map((cycle, index) => ({
      AssessmentYearId: cycle.id,
      APTemplateId: cycle.templateId,
      PolicyName: cycle.name,
      Selected: index === 0,
      lstPolicyDateConfig: [2, 1].map(level => ({
        ...datesOf({ ...cycle, when: 'this' }, level),
        CreateDate: `${addDays(cycle.first, -10 - index)}T09:30:12.053`,
      })),
    }))
    .reverse()
