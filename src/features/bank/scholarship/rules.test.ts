/*
 * Checks the scholarship rules on small made-up data: the faults of an application form, the
 * qualifications a course offers, the typing of a percentage, the years on offer and the marks of
 * approvers. The form tests share `lists` and `sound`, and each case spreads its own changes over
 * them, so neither is altered between tests.
 */
import { expect, test } from 'vitest'
import { Strings } from '#base/texts'
import { typed } from '#tests/typed'
import { amount } from '#ui/money'
import {
  detailFaults,
  noDetails,
  offersOf,
  percentageTyping,
  type ScholarshipDetails,
  type ScholarshipLists,
  settled,
} from './application/details'
import { approverMark, currentYear, yearsOffered } from './rules'

const type = (tranTypeId: number) => ({ tranTypeId, tranTypeCode: '', tranTypeDescription: '' })
/**
 * The ids after the duration become the courses that may precede this one; with none given, the
 * course has no qualifications of its own.
 */
const course = (id: number, duration: number, ...before: number[]) => ({
  ...type(id),
  duration,
  previousYearCourse: before.map(type),
})

/**
 * Course 22 names no earlier course, which the test of offered qualifications needs. Pay element
 * 42 has a limit but is not eligible, so a claim on it alone counts as no claim.
 */
const lists: ScholarshipLists = {
  coursesList: [course(20, 1, 10), course(21, 3, 10, 11), course(22, 2)],
  prevCourseList: [],
  grades: [type(31)],
  payElements: [type(41), type(42)],
  limits: [
    { tranTypeId: 41, isEligible: true, maxAmt: amount(100) },
    { tranTypeId: 42, isEligible: false, maxAmt: amount(100) },
  ],
}

/**
 * Must stay free of faults against `lists`, as the first case checks; otherwise its faults would
 * show up in each of the other cases.
 */
const sound: ScholarshipDetails = {
  ...noDetails,
  requestType: '1',
  nameOfChild: 'Isha',
  accountNumber: '30011122233',
  branchCode: '1',
  instituteName: 'DPS',
  course: '20',
  percentage: '100',
  amounts: { 41: '100' },
}

test.each<[Partial<ScholarshipDetails>, ...string[]]>([
  [{}],
  [{ accountNumber: '00000000000' }, Strings.enterValidAccountNumber],
  [{ accountNumber: '3001112223' }, Strings.enterValidAccountNumber],
  [{ instituteName: '000' }, Strings.pleaseEnterCurrentSchool],
  [{ instituteName: 'DP' }, Strings.pleaseEnterMinThreeChars],
  [
    { course: '21', duration: '4', qualification: '12' },
    Strings.enterCourseDuration,
    Strings.selectQualification,
  ],
  [{ percentage: '100.5' }, Strings.percentageCanNotMoreThan100],
  [{ percentage: '.' }, Strings.pleaseEnterValidPercentage],
  [{ percentage: '', grade: '99' }, Strings.eitherGradeOrPerRequired],
  [{ grade: '31' }, Strings.eitherGradeOrPerRequired],
  [{ amounts: { 41: '0' } }, 'Please enter an amount above 0.'],
  [{ amounts: { 42: '50' } }, 'Please claim at least one amount.'],
])('the faults of %j', (values, ...faults) => {
  // The comparison is ordered, so a case with two faults lists them in the order of the keys that
  // `detailFaults` returns: duration before qualification.
  expect(Object.values(detailFaults({ ...sound, ...values }, lists)).filter(Boolean)).toEqual(faults)
})

test('a course without qualifications of its own offers last year’s, else the lower courses with none chosen', () => {
  const offered = (from: ScholarshipLists) =>
    offersOf('22', from).qualifications.map(({ tranTypeId }) => tranTypeId)
  expect(offered({ ...lists, prevCourseList: [course(10, 1), course(11, 1)] })).toEqual([10, 11])
  expect(offered(lists)).toEqual([20, 21])
  // Qualification 10 is not among the 20 and 21 offered here, so settling empties it.
  expect(settled({ ...sound, course: '22', qualification: '10' }, lists).qualification).toBe('')
})

test.each([
  ['0', ''],
  ['.05', '.05'],
  ['85.255', '85.255 !'],
])('the percentage %s is taken as "%s"', (text, value) => {
  expect(typed(percentageTyping, text)).toBe(value)
})

test('a year counts until its last day, and is offered from its first', () => {
  // Gives 2025-04-01 to 2026-03-31 and 2026-04-01 to 2027-03-31, which touch without overlapping.
  const years = [2025, 2026].map(id => ({
    id,
    description: '',
    fromDate: `${id}-04-01`,
    toDate: `${id + 1}-03-31`,
  }))
  expect(currentYear(years, '2026-03-31')?.id).toBe(2025)
  expect(yearsOffered(years, '2026-03-31')).toHaveLength(1)
  // The first year has ended by now and is still offered beside the one that begins today.
  expect(yearsOffered(years, '2026-04-01')).toHaveLength(2)
})

test.each([
  [[0], ['current']],
  [
    [0, 0],
    ['current', 'parallel'],
  ],
  [
    [0, 1],
    ['parallel', 'parallel'],
  ],
])('a level whose approvers have the states %j is marked', (states, marks) => {
  // Everyone is in turn here, so the marks depend on place and state alone. With [0, 1] the first
  // is parallel because the second has acted, and the second because it isn't first.
  const level = states.map(approvalState => ({ approvalState, isCurrent: true }))
  // `approverMark` tells approvers apart by object identity, so each must come from the very array
  // that is passed along.
  expect(level.map(one => approverMark(one, level))).toEqual(marks)
})
