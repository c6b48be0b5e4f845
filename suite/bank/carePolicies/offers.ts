/*
 * Holds the care policies and works out who may take them, for which years and at what premium.
 * Ids from a request go through policyOf and openYearOf, which return a known policy or year or
 * else refuse; plans, vendors and categories are then derived from the result. Policies are
 * compared as objects, so callers must pass the constants themselves and not copies.
 */
import { pensionOf } from '#suite/bank/pensioners'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { type Answers, type Asking, bare, refuse } from '#suite/suite'

/** A plan's name, the sum that it insures in rupees, and its premium of the year 2020 in paise. */
type Tariff = [name: string, sumInsured: number, premium: number]

export interface Policy {
  policyId: number
  policyCode: 'ambrahealthassist' | 'ambrahealthcare' | 'ambraelite'
  policyName: string
  /** How many years are open, from this one on. */
  openYears: number
  /**
   * The position goes into the plan id as its last digit. Reordering changes existing ids, and
   * more than ten tariffs would run into the next year's.
   */
  tariffs: Tariff[]
}

/**
 * The last two digits of a premium are paise: 15_275_50 means 15275.50 rupees.
 */
export const care: Policy = {
  policyId: 12,
  policyCode: 'ambrahealthcare',
  policyName: 'Ambra Health Care',
  openYears: 1,
  tariffs: [
    ['Silver', 300_000, 9_450_00],
    ['Gold', 500_000, 15_275_50],
  ],
}

export const assist: Policy = {
  policyId: 11,
  policyCode: 'ambrahealthassist',
  policyName: 'Ambra Health Assist',
  openYears: 2,
  tariffs: [
    ['Basic', 300_000, 13_500_00],
    ['Basic with top-up', 900_000, 21_000_00],
    ['Critical illness', 1_400_000, 30_200_00],
  ],
}

export const elite: Policy = {
  policyId: 13,
  policyCode: 'ambraelite',
  policyName: 'Ambra Elite',
  openYears: 1,
  tariffs: [['Elite', 2_500_000, 38_000_00]],
}

/**
 * Only pensioners are offered elite. Other companies get an empty list, which makes policyOf
 * refuse every id.
 */
export function policiesOf(company: Company, person: Person) {
  if (company.code !== 'AMBRA') return []
  return pensionOf(company, person) ? [care, assist, elite] : [care, assist]
}

export const policyOf = ({ company, person }: Asking, id: unknown) =>
  policiesOf(company, person).find(({ policyId }) => policyId === Number(id)) ??
  refuse('This policy does not apply to you.')

export const thisYear = (company: Company) => Number(todayOf(company).slice(0, 4))

/**
 * The year 2024 has the id 24 and reads 2024-2025.
 */
export const calendarOf = (year: number) => ({
  calenderId: year - 2000,
  calenderDescription: `${year}-${year + 1}`,
})

/**
 * With two open years, 2024 gives 2024 and 2025. An empty result makes openYearOf refuse each
 * year.
 */
export function openYearsOf({ company, person }: Asking, policy: Policy) {
  if (policy === elite && person.code === 'P1003') return []
  return Array.from({ length: policy.openYears }, (_, later) => thisYear(company) + later)
}

export const openYearOf = (asking: Asking, policy: Policy, calenderId: unknown) =>
  openYearsOf(asking, policy).find(year => calendarOf(year).calenderId === Number(calenderId)) ??
  refuse('This year is not open for enrolment.')

/** Each year has plans of its own, 500 rupees dearer than those of the year before. */
export const plansOf = ({ policyId, tariffs }: Policy, year: number) =>
  tariffs.map(([planName, sumInsured, premium], index) => ({
    planId: policyId * 1000 + (year % 100) * 10 + index,
    planName,
    sumInsured,
    payablePremium: String(premium + (year - 2020) * 500_00).replace(/\d\d$/, '.$&'),
  }))

const vendors = [
  { vendorId: 1, vendorName: 'Neem Leaf Pharmacy' },
  { vendorId: 2, vendorName: 'Doorstep Medicines' },
]

/**
 * An empty list tells the check of the entered details that there is no vendor to choose;
 * categoriesOf works likewise.
 */
export const vendorsOf = (policy: Policy) => (policy === care ? [] : vendors)

const categories = [
  { id: 1, categoryDescription: 'Retired on superannuation' },
  { id: 2, categoryDescription: 'Family pensioner' },
  { id: 3, categoryDescription: 'Serving employee' },
]

export const categoriesOf = (policy: Policy) => (policy === assist ? categories : [])

export const microService: Answers['microService'] = {
  getEPharmacyVendorList: asking => vendorsOf(policyOf(asking, asking.query.PolicyId)),

  getCategory: () => bare(categories),

  policyPlanAsPerCalenderQuery(asking) {
    const policy = policyOf(asking, asking.query.PolicyId)
    // For care in 2024 the plan ids are 12240 and 12241. Silver costs 945000 paise plus four times
    // 50000, so 1145000, which is sent as '11450.00'.
    return plansOf(policy, openYearOf(asking, policy, asking.query.CalenderId))
  },
}
