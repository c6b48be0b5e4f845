/*
 * Reads one stored honorarium request or claim by its id. Both records start from the fields in
 * `ofCourse` and add their own, and the exported types are derived from the records, so a field
 * changed in a record changes its type as well. Each lookup sends the id as a number and reads the
 * first row of the answer.
 */
import { first, type Id, list, type Read, record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/**
 * Days come with the day first, so 03/04/2026 is read as 3 April and not as 4 March.
 */
const date = day('DD/MM/YYYY')
const files = list(record({ blobPath: text }))

const ofCourse = {
  ClaimTypeID: text,
  EmployeeCode: text,
  Type: text,
  CourseName: text,
  CONDUCTED_BY: text,
  APPROVING_AUTH: text,
  /** On the course. */
  Note: text,
  /** A first approver has decided. */
  Approver2Show: yes,
  ApproverRemarks: text,
}

const request = record({ ...ofCourse, Period: text, RenewalDate: date })
export type CourseRequest = Read<typeof request>

export const getHonorariumClaimRequestDetail = (claimRequestId: Id) =>
  microService.post(
    'getHonorariumClaimRequestDetail',
    { claimId: Number(claimRequestId) },
    first(request),
    orNone,
  )

const claim = record({
  ...ofCourse,
  YearId: text,
  ReceiptNo: text,
  DateOfExam: date,
  PassingDate: date,
  DateOfFeesPaid: date,
  HonorariumAmount: amount,
  CourseFee: amount,
  ExpensesOnBooks: amount,
  Total: amount,
  ActualCourseAmount: amount,
  GSTAmount: amount,
  BondAmount: amount,
  DateOfBond: date,
  BondExpiryDate: date,
  FilePath: files,
  BondFilePath: files,
  IsDisclaimercheck: yes,
  disclaimerNotes: list(text),
})
export type CourseClaim = Read<typeof claim>

export const getHonorariumClaimDetail = (claimRequestId: Id) =>
  microService.post('getHonorariumClaimDetail', { claimId: Number(claimRequestId) }, first(claim), orNone)
