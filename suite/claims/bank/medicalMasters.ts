/*
 * Holds the lists behind the medical form and works out how much of each limit is still open. A
 * limit is never stored as a balance: it is reduced anew by this year's counting claims of the
 * same type and sub-type. The form's questions and the check of a save both go through these
 * functions, so the maximum on display and the one enforced come from the same sum.
 */
import { addDays, ageOf, writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { membersOf } from '#suite/profile/records/family'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { type ClaimType, type SubType, subTypeOf, typeOf } from '../catalogue'
import { type Claim, countingClaims, type Line, totalOf, yearOf } from '../store'

export const illnesses = [
  { Id: 12, Name: 'Fracture' },
  { Id: 31, Name: 'Cataract', isActive: true },
  { Id: 44, Name: 'Speech disorder', isActive: null },
  { Id: 79, Name: 'Dental' },
  { Id: 80, Name: 'Preventive check-up' },
]

/**
 * `limit` is what one person may claim from the circle in a year; `openDays` is how far back from
 * today its first day lies.
 */
export const circles = [
  { id: 21, name: 'Mumbai Circle', limit: 5000, openDays: 240 },
  { id: 22, name: 'Pune Circle', limit: 8000, openDays: 180 },
]

/**
 * An expense without a `subType` belongs to all of them.
 */
const expenses = [
  { id: 1, name: 'Consultation', medCode: 'CON', limit: 20_000 },
  { id: 2, name: 'Medicines', medCode: 'MED', limit: 60_000 },
  { id: 3, name: 'Tests', medCode: null, limit: 30_000 },
  { id: 4, name: 'Room and surgery', medCode: 'HOS', limit: 150_000, subType: 14_101 },
]

/**
 * The default fills a missing `subType` with the id that is asked for, so the comparison holds.
 * For 99 the first three expenses remain; for 14101 all four do.
 */
export const expensesOf = ({ id }: SubType) => expenses.filter(({ subType = id }) => subType === id)

const family = [
  { FamilyId: 9100, Name: 'Vivek Nair', Relationship: 'Spouse', Age: 38 },
  { FamilyId: 9101, Name: 'Aditya Nair', Relationship: 'Son', Age: 11 },
  { FamilyId: 9103, Name: 'Diya Nair', Relationship: 'Daughter', Age: null },
]

/**
 * Adding 9200 keeps the profile's members clear of the fixed ids from 9100 on and of 1, which is
 * the person. The children's list builds its ids in the same way, so one id means the same child
 * in both.
 */
export function patientsOf(company: Company, code: string) {
  const person = personOf(company, code)
  const ageFrom = (born: string) => ageOf(born, todayOf(company))
  const members = membersOf(company, person).map(({ id, name, relation, born }) => ({
    FamilyId: 9200 + id,
    Name: name,
    Relationship: relation,
    Age: ageFrom(born),
  }))
  return [
    { FamilyId: 1, Name: nameOf(person), Relationship: 'Self', Age: ageFrom(person.born) },
    ...(code === 'E1001' ? family : members),
    ...(code === 'E1008' ? [{ FamilyId: 9108, Name: 'Ravi Pillai', Relationship: 'Spouse', Age: 31 }] : []),
  ]
}

export const treatmentOf = ({ details }: Pick<Claim, 'details'>) => (details.treatment ?? {}) as Line

/** This year's claims that use up a sub-type's amounts. */
const claimedUnder = ({ company, person }: Asking, type: ClaimType, subType: SubType) =>
  countingClaims(company, person.code, type).filter(
    ({ year, vouchers }) => year === yearOf(company) && Number(vouchers[0]?.ClaimSubTypeID) === subType.id,
  )

export function leftOfCircle(asking: Asking, type: ClaimType, circleId: unknown) {
  const { id, limit } =
    circles.find(({ id }) => id === Number(circleId)) ?? refuse('This circle does not exist.')
  // Whatever sub-type is being asked about, the circle is charged only with claims under 100, and
  // a type without that sub-type refuses here.
  const claims = claimedUnder(asking, type, subTypeOf(type, 100))
  return sum([limit]).minus(
    sum(claims.filter(claim => Number(treatmentOf(claim).AwardStaffId) === id).map(totalOf)),
  )
}

export function leftOfExpense(asking: Asking, type: ClaimType, subType: SubType, expenseId: number) {
  const limit = expenses.find(({ id }) => id === expenseId)?.limit
  // A claim is placed by its first voucher's sub-type, and then all its vouchers come along. So
  // 12000 for medicines under 99 leaves 48000 there, while 100 still has its full 60000.
  const bills = claimedUnder(asking, type, subType).flatMap(({ vouchers }) => vouchers)
  const own = bills.filter(({ expensesId }) => Number(expensesId) === expenseId)
  return sum([limit]).minus(totalOf({ vouchers: own }))
}

export const microService: Answers['microService'] = {
  getMedicalFamilyDetails: ({ company, person }) => patientsOf(company, person.code),

  getBindNatureOfIllnessMaster(asking) {
    const { company, body } = asking
    const type = typeOf(company, body.ClaimTypeID)
    if (subTypeOf(type, body.ClaimSubTypeID).id !== 100) return { table1: illnesses, table2: null }
    // `MaxAmount` is what is left, not the circle's limit. `MinDate` counts back from today: on 30
    // June of a common year, 180 days lead to 1 January.
    const table2 = circles.map(({ id, name, openDays }) => ({
      AwardStaffId: id,
      Name: name,
      MaxAmount: leftOfCircle(asking, type, id).toNumber(),
      MinDate: writeDay(addDays(todayOf(company), -openDays), 'MM/DD/YYYY 00:00:00'),
    }))
    return { table1: illnesses, table2 }
  },

  getMedicalExpenses(asking) {
    const type = typeOf(asking.company, asking.query.ClaimTypeID)
    const subType = subTypeOf(type, asking.query.ClaimSubTypeID)
    return expensesOf(subType).map(({ id, name, medCode }) => ({
      ExpensesId: id,
      Expenses: name,
      MedCode: medCode,
      MaxAmountA: leftOfExpense(asking, type, subType, id).toNumber(),
    }))
  },

  /** Reads the same from every invoice, and nothing from one that is named "blank". */
  'common/api/v3/Dashboard/TestInvoiceParsing'({ company, body }) {
    if (!(body.fileObject instanceof File)) return refuse('No invoice was sent.')
    // A null result stands for an invoice in which nothing could be read; it is an answer, not a
    // refusal.
    if (body.fileObject.name.startsWith('blank')) return { result: null }
    const invoiceDate = writeDay(addDays(todayOf(company), -3), 'YYYY-MM-DDT00:00:00')
    return {
      result: { invoiceDate, invoiceId: 'INV-2041', vendorName: 'Sunrise\n  Chemists', invoiceTotal: 1234.5 },
    }
  },
}
