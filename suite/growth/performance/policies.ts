import { addDays, financialYear } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { kept, refuse } from '#suite/suite'

/** The generation of performance management whose policies and sheets a company has. */
export const generationOf = ({ code }: Company) => (code === 'NEXT' ? 'third' : 'first')

export const isThird = ({ company }: { company: Company }) => generationOf(company) === 'third'

export interface StoredPolicy {
  /** The assessment year's id. */
  id: number
  name: string
  when: 'last' | 'this' | 'next' | 'all'
  /** Every window of the policy lasts from the first day to the last. */
  first: string
  last: string
}

export interface Template {
  id: number
  policy: StoredPolicy
  /** Otherwise ranges, with mandatory targets and tasks. */
  hasFixedShares: boolean
  ratings: 'numeric' | 'bands'
  perspectives: { id: number; name: string; share: number; least: number; most: number }[]
}

export const policiesOf = kept((company): StoredPolicy[] => {
  const { year } = financialYear(todayOf(company))
  const of = (when: StoredPolicy['when'], id: number) => {
    const { name, first, last } = financialYear(`${id}-04-01`)
    return { id, name: `Appraisal ${name}`, when, first, last }
  }
  return [
    of('last', year - 1),
    of('this', year),
    of('next', year + 1),
    { ...of('all', year), id: 1, name: 'All years' },
  ]
})

export const policyOf = (company: Company, when: StoredPolicy['when']) =>
  policiesOf(company).find(policy => policy.when === when)!

const perspectives = [
  { id: 1, name: 'Org Goals', share: 30, least: 20, most: 40 },
  { id: 2, name: 'My Goals', share: 60, least: 40, most: 70 },
  { id: 3, name: 'Optional Goals', share: 10, least: 0, most: 20 },
]

/** A policy's two templates: the staff's, and the shop floor's. */
export const templatesOf = kept((policy: StoredPolicy): [staff: Template, floor: Template] => {
  const id = Number(policy.first.slice(0, 4)) * 10
  return [
    { id: id + 1, policy, hasFixedShares: true, ratings: 'numeric', perspectives },
    { id: id + 2, policy, hasFixedShares: false, ratings: 'bands', perspectives },
  ]
})

/** Refuses what is done before a policy's time or after it. */
export function mustBeOpen(company: Company, { first, last }: StoredPolicy, step: string) {
  const today = todayOf(company)
  if (today > last) refuse(`${step} is closed for this policy.`)
  if (today < first) refuse(`${step} has not started for this policy.`)
}

export function datesOf({ first, last, when }: StoredPolicy, LevelId: number) {
  const start = `${first}T00:00:00`
  // The higher levels' windows have long closed: only the lowest one's count.
  const end = `${LevelId === 1 ? last : addDays(first, 1)}T23:59:59`
  return {
    LevelId,
    CreateDate: when === 'all' ? null : `${addDays(first, -20)}T10:12:45.317`,
    GoalSettinStartDate: start,
    GoalSettinEndDate: end,
    GoalApprovalStartdate: start,
    GoalApprovalEnddate: end,
    EvaluationStartDate: start,
    EvaluationEndDate: end,
    AgileStartDate: start,
    AgileEndDate: end,
    OthersFeedbackStartDate: start,
    OthersFeedbackEndDate: end,
  }
}

/** The policies as the server sends them, with their levels in no order. */
export const sentPolicies = (company: Company) =>
  policiesOf(company).map(policy => ({
    AssessmentYearId: policy.id,
    APTemplateId: templatesOf(policy)[0].id,
    PolicyName: policy.name,
    Selected: policy.when === 'this',
    lstPolicyDateConfig: [2, 1, 3].map(level => datesOf(policy, level)),
  }))

/** The policy whose template a request names. */
export const policyOfTemplate = (company: Company, template: unknown) =>
  policiesOf(company).find(policy => templatesOf(policy).some(({ id }) => id === Number(template))) ??
  refuse('There is no such appraisal template.')
