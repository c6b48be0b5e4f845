/*
 * Keeps the enrolment transactions of each company, starting from samples, and shapes them for the
 * answers. The list is shared: the enrolment steps push to it and change its entries in place, so
 * the lookups here hand out the stored objects and not copies. Requests reach it through
 * ownTransactions, which narrows it to the caller, while the summaries and details are worked out
 * afresh from a stored entry.
 */
import type { Day } from '#base/days'
import type { EnrolmentRecord } from '#features/bank/carePolicies/enrolment/record'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'
import { accountOf, familyOf } from './members'
import {
  assist,
  calendarOf,
  care,
  categoriesOf,
  elite,
  openYearsOf,
  type Policy,
  plansOf,
  thisYear,
  vendorsOf,
} from './offers'

/** In the order of their numbers. */
const statuses = ['Draft', 'Confirmed', 'Approved', 'Rejected'] as const

/**
 * The three ids are left out because Stored has its own id, policy and year.
 */
type Entered = Omit<EnrolmentRecord, 'policyId' | 'transactionId' | 'calenderId'>

export interface Stored {
  id: number
  /**
   * Compared as an object when a user's own transactions are picked, so it must be the company's
   * Person and not a copy.
   */
  member: Person
  policy: Policy
  year: number
  status: (typeof statuses)[number]
  entered: Entered
  /**
   * Missing until a plan is chosen, and cleared again when a draft moves to another year.
   */
  planId?: number
  /** Only what is confirmed has been paid. */
  paid?: Day
}

/**
 * State and city are pairs of name and id, in that order.
 */
const address = (line: string, state: [string, string], city: [string, string], pin: string) => ({
  userinputaddressline: line,
  alternateCountry: 'India',
  alternateCountryId: '47',
  alternateState: state[0],
  alternateStateId: state[1],
  alternateCity: city[0],
  alternateCityId: city[1],
  alternatePinCode: pin,
  userinputAlternateMobileNo: '',
})

const ofRamesh: Entered = {
  familyIds: '0,81',
  vendorId: '1',
  categoryId: '1',
  nomineeName: 'Sudha Bhatt',
  nomineeRelationship: 'Wife',
  address: address('12 Gulmohar Society, Model Colony', ['Maharashtra', '471'], ['Pune', '4711'], '411005'),
}

const ofSushila: Entered = {
  familyIds: '0',
  vendorId: '2',
  categoryId: '2',
  nomineeName: 'Madhav Gokhale',
  nomineeRelationship: 'Son',
  nameOfEmployerSelf: 'Prabhat Music School',
  benefitsAvailableSelf: 'Yearly check-up',
  address: address('3 Temple Lane, Punkunnam', ['Kerala', '472'], ['Thrissur', '4722'], '680002'),
}

/** The oldest stands first. */
export const transactionsOf = kept((company: Company): Stored[] => {
  if (company.code !== 'AMBRA') return []
  const now = thisYear(company)
  // A sample takes the last plan of its policy. Drafts have a plan too, so they can go straight to
  // the confirmation, but no day of payment.
  const sample = (code: string, policy: Policy, year: number, status: Stored['status']) => ({
    member: personOf(company, code),
    policy,
    year,
    status,
    entered: code === 'P1001' ? ofRamesh : ofSushila,
    planId: plansOf(policy, year).at(-1)!.planId,
    paid: status === 'Draft' ? undefined : `${year}-01-15`,
  })
  // The keys are years before the current one, not ids: in 2024, key 3 makes the enrolment of 2021
  // Confirmed. Years not listed here are Approved.
  const others: Record<number, Stored['status']> = {
    2: 'Rejected',
    3: 'Confirmed',
    4: 'Draft',
    12: 'Rejected',
  }
  // Ids follow the position: the fourteen care enrolments get 7001 to 7014, the oldest first, and
  // the last draft gets 7019. A new enrolment takes the last id plus one, so the order must stay
  // rising.
  return [
    ...Array.from({ length: 14 }, (_, index) => 14 - index).map(ago =>
      sample('P1001', care, now - ago, others[ago] ?? 'Approved'),
    ),
    sample('P1001', assist, now - 2, 'Approved'),
    sample('P1001', assist, now - 1, 'Approved'),
    sample('P1001', elite, now - 1, 'Approved'),
    sample('P1002', care, now, 'Draft'),
    sample('P1002', assist, now + 1, 'Draft'),
  ].map((one, index) => ({ ...one, id: 7001 + index }))
})

/** The latest stands first. */
export const ownTransactions = ({ company, person }: Asking) =>
  transactionsOf(company)
    .filter(({ member }) => member === person)
    .reverse()

/**
 * Searches only the caller's transactions, so somebody else's id is refused just like an unknown
 * one. The reversal in ownTransactions works on the new array from filter and leaves the shared
 * list in order.
 */
export const ownTransaction = (asking: Asking, id: unknown) =>
  ownTransactions(asking).find(one => one.id === Number(id)) ?? refuse('This is not your transaction.')

/**
 * A draft or a rejected enrolment leaves the year free for another attempt.
 */
export const isEnrolled = (asking: Asking, policy: Policy, year: number) =>
  ownTransactions(asking).some(
    one => one.policy === policy && one.year === year && ['Confirmed', 'Approved'].includes(one.status),
  )

/** The open years that the user isn't enrolled for. */
export const yearsLeft = (asking: Asking, policy: Policy) =>
  openYearsOf(asking, policy).filter(year => !isEnrolled(asking, policy, year))

/**
 * Undefined while no plan is chosen; fullDetailOf then sends null for the plans.
 */
export const planOf = ({ policy, year, planId }: Stored) =>
  plansOf(policy, year).find(plan => plan.planId === planId)

/**
 * The number is the position in statuses, from 0 for Draft to 3 for Rejected, so reordering that
 * list changes what is sent.
 */
export const statusOf = ({ id, status }: Stored) => ({
  transactionId: id,
  transactionStatus: statuses.indexOf(status),
  transactionStatusValue: status,
})

/** Nobody joins by what was rejected. */
export function summaryOf(stored: Stored) {
  // Cover runs from April to March: 2024 gives 2024-04-01 to 2025-03-31.
  const { policy, year, status } = stored
  return {
    ...statusOf(stored),
    ...calendarOf(year),
    policyId: policy.policyId,
    policyCode: policy.policyCode,
    policyName: policy.policyName,
    dateOfJoining: status === 'Rejected' ? null : `${year}-04-01T00:00:00`,
    dateofLeaving: status === 'Rejected' ? null : `${year + 1}-03-31T00:00:00`,
  }
}

export function fullDetailOf(company: Company, stored: Stored) {
  const { member, policy, entered } = stored
  // Looked up among the policy's own vendors, so care gives null even where a vendorId was
  // entered, as in the samples.
  const vendor = vendorsOf(policy).find(({ vendorId }) => vendorId === Number(entered.vendorId))
  const category = categoriesOf(policy).find(({ id }) => id === Number(entered.categoryId))
  const plan = planOf(stored)
  // The covered relatives are matched by id against the family as it is now, so one who is no
  // longer a dependant drops out of older enrolments too.
  return {
    detail: {
      ...summaryOf(stored),
      memberName: nameOf(member),
      accountNumber: accountOf(company, member).account,
      vendorId: vendor?.vendorId ?? null,
      vendorName: vendor?.vendorName ?? null,
      categoryId: category?.id ?? null,
      categoryDescription: category?.categoryDescription ?? null,
      nomineeName: entered.nomineeName,
      nomineeRelationship: entered.nomineeRelationship,
      nameOfEmployerSelf: entered.nameOfEmployerSelf ?? null,
      benefitsAvailableSelf: entered.benefitsAvailableSelf ?? null,
      nameOfEmployerSpouse: entered.nameOfEmployerSpouse ?? null,
      benefitsAvailableSpouse: entered.benefitsAvailableSpouse ?? null,
    },
    dependents: familyOf(company, member).filter(({ familyId }) =>
      entered.familyIds.split(',').includes(String(familyId)),
    ),
    plans: plan ? [plan] : null,
    address: entered.address,
  }
}
