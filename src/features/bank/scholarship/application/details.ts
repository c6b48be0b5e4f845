/*
 * Holds the rules of the details form as functions over its values and the server's lists, without
 * any state. `offersOf` works out what a course allows, `settled` cuts the values down to that,
 * and `detailFaults` judges the result. `applicationRecord` turns settled values into what is
 * saved, and `draftDetails` goes the other way. Choices are kept as strings, with an empty one for
 * nothing chosen.
 */
import { Strings } from '#base/texts'
import { t } from '#base/translate'
import type { Faults } from '#ui/form'
import { amount, type Money, money, sum } from '#ui/money'
import { numeric } from '#ui/numeric'
import { inTurn, without } from '#ui/typing'
import type { ScholarshipTransaction } from '../requests/requests.server'
import type { Limit, ScholarshipApplication, ScholarshipCourse, TransactionType } from './application.server'

/**
 * Copies made by spreading share this one `amounts` object, so a change must put a new object in
 * its place and not write into it.
 */
export const noDetails = {
  requestType: '',
  nameOfChild: '',
  accountNumber: '',
  branchCode: '',
  /** The branch code came with the account. */
  isBranchLocked: false,
  instituteName: '',
  course: '',
  duration: '',
  qualification: '',
  grade: '',
  percentage: '',
  /** As typed, by the pay elements' ids. */
  amounts: {} as Record<number, string>,
}
export type ScholarshipDetails = typeof noDetails

/** What the server offers; a list that has not come is missing. */
export interface ScholarshipLists {
  coursesList?: ScholarshipCourse[]
  prevCourseList?: ScholarshipCourse[]
  grades?: TransactionType[]
  payElements?: TransactionType[]
  limits?: Limit[]
}

export const instituteTyping = without(/[^a-z\d\s_-]/i)

/** A percentage isn't 0. */
export const percentageTyping = inTurn(numeric(), text => (text === '0' ? '' : text))

/**
 * The form keeps ids as text while the lists have numbers, hence the comparison as strings. An
 * empty id finds nothing.
 */
const entryOf = <T extends TransactionType>(entries: T[] | undefined, id: string) =>
  entries?.find(({ tranTypeId }) => String(tranTypeId) === id)

function qualificationsOf(
  course: ScholarshipCourse | undefined,
  { coursesList = [], prevCourseList }: ScholarshipLists,
) {
  // The course's own list wins if it has entries; otherwise the general list is used. While
  // neither is there, nothing is offered.
  const before = course && (course.previousYearCourse.length ? course.previousYearCourse : prevCourseList)
  if (!course || !before) return { qualifications: [] }
  if (before.length)
    return { qualifications: before, onlyQualification: before.length === 1 ? before[0] : undefined }
  // Both lists are empty, so the courses with lower ids stand in: for course 5 among 3, 4, 5 and
  // 6, these are 3 and 4. A single one found this way isn't chosen automatically.
  return { qualifications: coursesList.filter(({ tranTypeId }) => tranTypeId < course.tranTypeId) }
}

/** What can be chosen and claimed with this course. */
export function offersOf(courseId: string, lists: ScholarshipLists) {
  const course = entryOf(lists.coursesList, courseId)
  // An element can be claimed only if a limit with the same id marks it eligible. Until the limits
  // have come, the list is therefore empty.
  const claimable = (lists.payElements ?? []).flatMap(element => {
    const limit = lists.limits?.find(({ tranTypeId }) => tranTypeId === element.tranTypeId)
    return limit?.isEligible ? [{ ...element, maxAmt: limit.maxAmt }] : []
  })
  // A duration of 3 offers 1, 2 and 3; without a course there are none.
  const durations = Array.from({ length: course?.duration ?? 0 }, (_, index) => index + 1)
  return { course, durations, claimable, ...qualificationsOf(course, lists) }
}

/** The values that count: only what is on offer is chosen, and a list's single entry is. */
export function settled(values: ScholarshipDetails, lists: ScholarshipLists): ScholarshipDetails {
  // The typed values are left as they are, and a cleaned copy is returned. An amount for an
  // element that is not on offer is thus ignored but not lost: it counts again when the element
  // returns. With one duration on offer that one is taken whatever was typed, while a typed 4
  // among 1 to 3 becomes empty.
  const { course, durations, qualifications, onlyQualification, claimable } = offersOf(values.course, lists)
  const idOf = (entry?: TransactionType) => String(entry?.tranTypeId ?? '')
  const amounts = claimable.map(({ tranTypeId }) => [tranTypeId, values.amounts[tranTypeId]])
  return {
    ...values,
    course: idOf(course),
    duration: String(
      durations.find(years => durations.length === 1 || String(years) === values.duration) ?? '',
    ),
    qualification: idOf(onlyQualification ?? entryOf(qualifications, values.qualification)),
    grade: idOf(entryOf(lists.grades, values.grade)),
    amounts: Object.fromEntries(amounts.filter(([, typed]) => typed)),
  }
}

/**
 * Needs exactly 11 digits that are not all zeros: 00000000012 passes, 00000000000 doesn't.
 */
export function accountFault(number: string) {
  if (!number) return Strings.enterAccountNumber
  return (!/^\d{11}$/.test(number) || /^0+$/.test(number)) && Strings.enterValidAccountNumber
}

function instituteFault(name: string) {
  if (!name.trim() || /^0+$/.test(name)) return Strings.pleaseEnterCurrentSchool
  return name.length < 3 && Strings.pleaseEnterMinThreeChars
}

function percentageFault({ grade, percentage }: ScholarshipDetails) {
  // An empty percentage is no fault here, since the grade's fault covers the case where both are
  // missing. 100 passes, 100.5 is too much, and 0.0 is refused as having no value.
  if (!percentage) return false
  if (grade) return Strings.eitherGradeOrPerRequired
  if (Number(percentage) > 100) return Strings.percentageCanNotMoreThan100
  return !Number(percentage) && Strings.pleaseEnterValidPercentage
}

function amountFault(typed: string, maxAmt: Money | undefined) {
  // Text that gives no amount is refused like 0. The limit itself may be claimed: with 5000 as the
  // most, 5000 passes and 5000.50 doesn't. Without a limit there is no upper bound.
  const claimed = amount(typed)
  if (!claimed?.gt(0)) return 'Please enter an amount above 0.'
  return maxAmt && claimed.gt(maxAmt) && `${t('The most that can be claimed is')} ${money(maxAmt)}.`
}

/**
 * Ties an amount's fault to its field: `detailFaults` stores under this key, and the form's field
 * reads the error by it.
 */
export const amountName = (tranTypeId: number) => `amount${tranTypeId}`

export function detailFaults(typed: ScholarshipDetails, lists: ScholarshipLists): Faults<ScholarshipDetails> {
  // Settled first, so that a choice the lists don't offer counts as missing, and amounts that
  // can't be claimed are not judged.
  const values = settled(typed, lists)
  const claimed = offersOf(values.course, lists).claimable.filter(
    ({ tranTypeId }) => values.amounts[tranTypeId],
  )
  return {
    requestType: !values.requestType && Strings.selectRequestType,
    nameOfChild: !values.nameOfChild.trim() && Strings.enterNameOfChild,
    accountNumber: accountFault(values.accountNumber),
    branchCode: !values.branchCode && Strings.pleaseValidEnterBranchCode,
    instituteName: instituteFault(values.instituteName),
    course: !values.course && Strings.selectPresentlyStudyingIn,
    duration: !values.duration && Strings.enterCourseDuration,
    qualification: !values.qualification && Strings.selectQualification,
    grade: !values.grade && !values.percentage && Strings.eitherGradeOrPerRequired,
    percentage: percentageFault(values),
    ...Object.fromEntries(
      claimed.map(({ tranTypeId, maxAmt }) => [
        amountName(tranTypeId),
        amountFault(values.amounts[tranTypeId]!, maxAmt),
      ]),
    ),
    amounts: !claimed.length && 'Please claim at least one amount.',
  }
}

/**
 * Adds up every amount it is given, so it needs settled values to leave out those that are not on
 * offer.
 */
export const applicationTotal = ({ amounts }: ScholarshipDetails) => sum(Object.values(amounts))

/** Of settled values without a fault. */
export const applicationRecord = (
  values: ScholarshipDetails,
): Omit<ScholarshipApplication, 'familyId' | 'calendarId'> => ({
  requestType: Number(values.requestType),
  nameOfChild: values.nameOfChild.trim(),
  accountNumber: values.accountNumber,
  branchCode: values.branchCode,
  instituteName: values.instituteName,
  courseId: Number(values.course),
  courseDuration: Number(values.duration),
  previousYearCourseId: Number(values.qualification),
  previousYearGrade: Number(values.grade),
  previousYearPercentage: Number(values.percentage),
  payElements: Object.entries(values.amounts).map(([id, typed]) => ({
    tranTypeId: Number(id),
    amount: amount(typed)!,
  })),
  totalAmt: applicationTotal(values),
})

/** A stored draft as the form's values. */
export function draftDetails(detail: ScholarshipTransaction['detail']): ScholarshipDetails {
  // A 0 means unset here, matching `applicationRecord`, where an empty choice becomes 0.
  const given = (value: number | undefined) => (value ? String(value) : '')
  // Any request type other than 1 is taken as 2, the only other choice in the form. A stored
  // branch code is locked as if it had come with the account, and amounts that aren't above 0
  // become empty fields.
  return {
    requestType: detail.requestType ? String(detail.requestType === 1 ? 1 : 2) : '',
    nameOfChild: detail.nameOfChild,
    accountNumber: detail.accountNumber,
    branchCode: detail.branchCode,
    isBranchLocked: !!detail.branchCode,
    instituteName: detail.instituteName,
    course: given(detail.courseId),
    duration: given(detail.courseDuration),
    qualification: given(detail.previousYearCourseId),
    grade: given(detail.previousYearGrade),
    percentage: given(detail.previousYearPercentage),
    amounts: Object.fromEntries(
      detail.payElements.map(one => [one.tranTypeId, one.amount?.gt(0) ? one.amount.toString() : '']),
    ),
  }
}
