/*
 * Holds the rules of an honorarium claim as functions without state: which parts the form has,
 * what the claim adds up to, what is wrong with it and what is sent. The layout is worked out from
 * the course and the entered fee, and the total, the checks and the saved data start from that
 * same layout. A part that isn't on show is therefore neither added, nor demanded, nor sent. The
 * bond has a rule of its own, since its need may be unknown.
 */
import { type Day, isDay, writeDay } from '#base/days'
import { amount, sum } from '#ui/money'
import { decimals } from '../../core/money'
import type { HonorariumCourse } from './courses.server'
import { courseTypeOf } from './courseTypes'

/**
 * The type of the entered values is derived from this object, so a field added here becomes part
 * of it.
 */
export const emptyHonorarium = {
  receiptNo: '',
  examDate: '',
  passingDate: '',
  feesDate: '',
  fee: '',
  books: '',
  actualAmount: '',
  bondDate: '',
  bondExpiry: '',
}
export type ClaimValues = typeof emptyHonorarium

/** The stored names of the two documents. */
export interface HonorariumDocuments {
  /**
   * An empty name means that nothing has been uploaded, and the checks below rely on that.
   */
  proof: string
  bond: string
}

/** Which parts of the form a course has, with what was entered for it. */
export function layoutOf(course: HonorariumCourse, { fee }: ClaimValues) {
  const { blocks } = courseTypeOf(course.Type)
  // The actual amount is asked for only above the course's limit: with a limit of 40000, a fee of
  // 40000.01 shows it and 40000 doesn't. The bond is shown unless its amount is known to be 0, so
  // also where it is missing.
  return {
    year: blocks.includes('year'),
    dates: blocks.includes('dates'),
    books: blocks.includes('books'),
    honorarium: blocks.includes('honorarium'),
    actualAmount: !!course.MaxAmount && !!amount(fee)?.gt(course.MaxAmount),
    bond: !course.BondAmount?.eq(0),
  }
}

/** Where it isn't known whether the course needs a bond, one that was entered counts. */
const hasBond = (
  { BondAmount }: HonorariumCourse,
  { bondDate, bondExpiry }: ClaimValues,
  { bond }: HonorariumDocuments,
) => (BondAmount ? BondAmount.gt(0) : !!(bondDate || bondExpiry || bond))

/** Only a new course ends with the exam: a renewal may come long after the course was passed. */
export const firstPassingDay = ({ Type }: HonorariumCourse, { examDate }: ClaimValues): Day =>
  courseTypeOf(Type).code === '1' ? examDate : ''

/**
 * The actual amount isn't part of it. For a maintenance course, a fee of 7000 and an honorarium of
 * 1000 make 8000, whatever was entered for books.
 */
export function honorariumTotal(course: HonorariumCourse, values: ClaimValues) {
  const shown = layoutOf(course, values)
  return sum([shown.honorarium ? course.HonorariumAmount : 0, values.fee, shown.books ? values.books : 0])
}

/**
 * Gives a message for a field at fault and a falsy value for one that is in order or not on show.
 */
export function honorariumFaults(
  course: HonorariumCourse,
  values: ClaimValues,
  documents: HonorariumDocuments,
  today: Day,
) {
  const shown = layoutOf(course, values)
  // Days are texts with the year first, so comparing them as text follows the calendar. Today
  // itself is accepted.
  const past = (day: Day) =>
    isDay(day) ? day > today && 'This date cannot be after today.' : 'Please enter the date.'
  const positive = (text: string) => !amount(text)?.gt(0) && 'Please enter an amount above 0.'
  const { bondDate, bondExpiry } = values
  // Where the need is unknown, a single bond date or file makes the other bond fields required
  // too.
  const isBound = hasBond(course, values, documents)
  // A passing date that the course already holds isn't checked. For a new course it may equal the
  // exam's day; for other types the lower limit is an empty text, which no date sorts before.
  return {
    receiptNo: !values.receiptNo.trim() && 'Please enter the receipt or invoice number.',
    examDate: shown.dates && past(values.examDate),
    passingDate:
      shown.dates &&
      !course.Passing_date &&
      (past(values.passingDate) ||
        (values.passingDate < firstPassingDay(course, values) &&
          'The passing date cannot be before the exam.')),
    feesDate: shown.dates && past(values.feesDate),
    fee: positive(values.fee),
    actualAmount: shown.actualAmount && positive(values.actualAmount),
    proof: !documents.proof && 'Please upload the receipt or invoice.',
    bondDate: isBound && past(bondDate),
    bondExpiry:
      isBound &&
      (isDay(bondExpiry)
        ? bondExpiry <= bondDate && 'The bond must expire after its date.'
        : 'Please enter the date.'),
    bond: isBound && !documents.bond && 'Please upload the bond.',
  }
}

/** What a save says of the course: only the parts that are on show. */
export function courseClaim(course: HonorariumCourse, values: ClaimValues, documents: HonorariumDocuments) {
  const shown = layoutOf(course, values)
  // The month goes first here, unlike in the details on screen: 2026-11-05 is sent as 11/05/2026.
  const written = (day: Day) => writeDay(day, 'MM/DD/YYYY')
  const rupees = (text: string) => sum([text]).toFixed(decimals())
  // Spreading false adds no key, so hidden parts are absent rather than empty. The bond follows
  // hasBond, not the layout: if its need is unknown and nothing was entered, it stays out.
  return {
    CourseId: course.CourseId,
    Type: course.Type,
    ReceiptNo: values.receiptNo.trim(),
    CourseFee: rupees(values.fee),
    GSTAmount: course.GSTAmount?.toFixed(decimals()),
    TotalAppliedAmount: honorariumTotal(course, values).toFixed(decimals()),
    FilePath: documents.proof,
    ...(shown.year && { YearId: course.YearId }),
    ...(shown.dates && {
      DateOfExam: written(values.examDate),
      PassingDate: written(course.Passing_date ?? values.passingDate),
      DateOfFeesPaid: written(values.feesDate),
    }),
    ...(shown.honorarium && { HonorariumAmount: course.HonorariumAmount?.toFixed(decimals()) }),
    ...(shown.books && { ExpensesOnBooks: rupees(values.books) }),
    ...(shown.actualAmount && { ActualCourseAmount: rupees(values.actualAmount) }),
    ...(hasBond(course, values, documents) && {
      BondAmount: course.BondAmount?.toFixed(decimals()),
      DateOfBond: written(values.bondDate),
      BondExpiryDate: written(values.bondExpiry),
      BondFilePath: documents.bond,
    }),
  }
}
