/*
 * Holds what the scholarship scheme offers and the rules that depend on it: courses, limits,
 * grades, documents and the children who count. Each entry is made by type and found again by its
 * number through findType, so the numbers must stay unique within a list. Applying and the records
 * both use these tables, and the handlers below give them to the form, so the form and the later
 * checks work from the same limits.
 */
import { financialYear } from '#base/days'
import { type Relative, relativesOf } from '#suite/bank/relatives'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'

/**
 * The code is the description in capitals without blanks or signs: 'Books and stationery' becomes
 * BOOKSANDSTATIONERY. Changing a description therefore changes its code.
 */
const type = (tranTypeId: number, tranTypeDescription: string) => ({
  tranTypeId,
  tranTypeCode: tranTypeDescription.toUpperCase().replace(/\W/g, ''),
  tranTypeDescription,
})

export const qualifications = [
  type(10, 'Primary school'),
  type(11, 'Class 9'),
  type(12, 'Class 10'),
  type(13, 'Class 12'),
  type(14, 'Diploma'),
]

/**
 * The order matters: limitsOf pairs these with a course's limits by position, so a new pay element
 * needs a further limit in each course.
 */
export const payElements = [type(41, 'Tuition fees'), type(42, 'Books and stationery'), type(43, 'Hostel')]

/** `limits` are in the order of the pay elements; 0 where nothing is due. */
const course = (id: number, name: string, duration: number, after: number[], limits: number[]) => ({
  ...type(id, name),
  duration,
  previousYearCourse: after.length
    ? qualifications.filter(({ tranTypeId }) => after.includes(tranTypeId))
    : null,
  limits,
})

/**
 * The fourth argument lists the qualifications that lead to the course, by number. An empty list
 * becomes null, which readEntered takes as any qualification.
 */
export const courses = [
  course(20, 'Middle school', 3, [10], [6000, 1500, 0]),
  course(21, 'Class 10', 1, [11], [8000, 2000, 0]),
  course(22, 'Junior college', 2, [12], [12_000, 3000, 0]),
  course(23, 'Diploma', 3, [12, 13], [18_000, 4000, 10_000]),
  course(24, 'Engineering', 4, [13, 14], [40_000, 6000, 24_000]),
  course(25, 'Certificate course', 1, [], [5000, 1000, 0]),
]

/**
 * Numbered from 31 for A to 34 for D. The last one is the failing grade in isEligible, so the
 * order is part of the rule.
 */
export const grades = ['A', 'B', 'C', 'D'].map((grade, index) => type(31 + index, grade))

/**
 * Numbers may arrive as text from a query, hence the conversion; a missing id becomes NaN and
 * finds nothing.
 */
export const findType = <T extends { tranTypeId: number }>(types: T[], id: unknown) =>
  types.find(({ tranTypeId }) => tranTypeId === Number(id))

export const documentsFor = (child: Relative) => [
  { ...type(51, 'Mark sheet'), isMandatory: true },
  { ...type(52, 'Fee receipt of this year'), isMandatory: true },
  { ...type(53, 'Bonafide certificate'), isMandatory: false },
  ...(child.isDifferentlyAbled ? [{ ...type(54, 'Disability certificate'), isMandatory: true }] : []),
]

/**
 * The keys also decide which relatives count as children, so adding a relation here opens the
 * scheme to it.
 */
export const relationIds: Record<string, number> = { Son: 5, Daughter: 6 }

export const childrenOf = (company: Company, person: Person) =>
  relativesOf(company, person).filter(({ relation }) => relation in relationIds)

export const ownChild = ({ company, person }: Asking, id: unknown) =>
  childrenOf(company, person).find(({ familyId }) => familyId === Number(id)) ??
  refuse('This child is not among your dependants.')

/** A differently abled child gets half as much again. */
export function limitsOf(child: Relative, courseId: unknown) {
  const { limits } = findType(courses, courseId) ?? refuse('This course is not known.')
  // Middle school gives 6000, 1500 and 0, and for a differently abled child 9000, 2250 and 0. An
  // element with a limit of 0 is marked as not eligible but stays in the list.
  return payElements.map(({ tranTypeId }, index) => ({
    tranTypeId,
    isEligible: limits[index]! > 0,
    maxAmt: limits[index]! * (child.isDifferentlyAbled ? 1.5 : 1),
  }))
}

export function isEligible(gradeId: unknown, percentage: unknown) {
  const grade = findType(grades, gradeId)
  // A known grade decides alone, and the percentage is then ignored. Without one the percentage
  // must be from 60 to 100, both included; text that is no number fails both comparisons.
  return grade ? grade !== grades.at(-1) : Number(percentage) >= 60 && Number(percentage) <= 100
}

/** A calendar year's id is the year in which it begins. */
export const thisYear = (company: Company) => financialYear(todayOf(company)).year

export const yearName = (year: number) => `${year}-${year + 1}`

export const microService: Answers['microService'] = {
  calenderList: ({ company }) =>
    [-2, -1, 0, 1].map(later => {
      // Four years are listed, from two back to the next one, though readEntered accepts the
      // current one alone.
      const id = thisYear(company) + later
      const days = { fromDate: `${id}-04-01T00:00:00`, toDate: `${id + 1}-03-31T00:00:00` }
      return { id, code: `FY${id}`, description: yearName(id), ...days }
    }),

  'transactionTypes/GRADE': () => grades,
  'transactionTypes/PAYELEMENT': () => payElements,

  // Qualifications are given the two extra fields as nulls so that both answers have the same
  // shape. The limits are left out of the courses.
  CoursesList: ({ query }) =>
    query.Year === 'PY'
      ? qualifications.map(one => ({ ...one, duration: null, previousYearCourse: null }))
      : courses.map(({ limits: _, ...offered }) => offered),

  getAmountEligibility: asking => limitsOf(ownChild(asking, asking.query.FamilyId), asking.query.CourseId),

  checkEligibility(asking) {
    const { FamilyId, PreviousYearGrade, PreviousYearPercentage } = asking.query
    // Called for its refusal alone; the marks do not depend on the child.
    ownChild(asking, FamilyId)
    return isEligible(PreviousYearGrade, PreviousYearPercentage) || refuse('The marks are too low.', 0, false)
  },

  'scholarship/getAccountDetail': ({ query: { AccountNumber = '' } }) =>
    /^3\d{10}$/.test(AccountNumber) ? { branchCode: '00412' } : refuse('This account is not with the bank.'),
}
