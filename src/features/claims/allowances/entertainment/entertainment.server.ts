/*
 * Holds the server calls of the entertainment allowance and the records that their answers are
 * read into. The exported types are derived from these records with `Read`, so a field changed in
 * a record changes for its callers too. The calls that get data pass `orNone`, while the
 * eligibility is posted and passes `quiet`.
 */
import { type Day, writeDay } from '#base/days'
import { getEmployeeCode } from '#base/identity'
import { count, first, type Id, list, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'
import type { TypeAndSubType } from '../../core/request'
import { claimYear } from '../../core/year'

/**
 * Answers write the day first, whereas the requests below write the month first: 1 July 2026 is
 * read from 01/07/2026 but sent as 07/01/2026.
 */
const date = day('DD/MM/YYYY')

const paidMonth = record({
  Year: text,
  Month: text,
  MajorRole: text,
  NoOfDays: text,
  PaidAmount: amount,
  ActualAmount: amount,
  DifferenceAmount: amount,
})
export type PaidMonth = Read<typeof paidMonth>

/** An approver names the claimant. */
export const bindEntertainmentHistoryDetails = (employeeCode = getEmployeeCode()) =>
  microService.get('bindEntertainmentHistoryDetails', { employeeCode }, list(paidMonth), orNone)

const months = rowsWith(
  'Date',
  record({
    /** One more than that of the month before. */
    ID: count,
    Month: text,
    Date: date,
    /** It can still be claimed. */
    IsApplicable: yes,
    IsPendingPreviousClaim: yes,
    Message: text,
  }),
)
export type EntertainmentMonth = Read<typeof months>[number]

/**
 * The claim year is worked out at each call and not kept from an earlier one.
 */
export const getBindEntertainmentMonth = (claimTypeID: string) =>
  microService.get('getBindEntertainmentMonth', { claimTypeID, year: claimYear() }, months, orNone)

const role = record({
  MajorRoleID: text,
  MajorRoleName: text,
  AnnualEligibility: amount,
  reportingManagerName: text,
  /** The `ScaleType` of the higher one is "Higher". */
  scales: rowsWith('scaleID', record({ scaleID: text, ScaleName: text, ScaleType: text })),
})
export type EntertainmentRole = Read<typeof role>

/** The major role held during a month, with the scales at which it can be claimed. */
export const getEntertainmentMajorRole = (claimTypeID: string, month: Day) =>
  microService.get(
    'getEntertainmentMajorRole',
    { claimTypeID, date: writeDay(month, 'MM/DD/YYYY') },
    first(role),
    orNone,
  )

const eligibility = record({ billAmount: amount, claimAmount: amount, payableScale: text })
export type EntertainmentEligibility = Read<typeof eligibility>

/**
 * Takes the page's own names, such as `ClaimTypeID`, and sends them under the names of this
 * service, such as `claimTypeID`. The month goes as a full date.
 */
export const getEntertainmentEligibilityAmount = (
  question: TypeAndSubType & { majorRoleID: string; month: Day; scaleID: string },
) =>
  microService.post(
    'getEntertainmentEligibilityAmount',
    {
      majorRoleID: question.majorRoleID,
      claimSubTypeID: question.ClaimSubTypeID,
      claimTypeID: question.ClaimTypeID,
      date: writeDay(question.month, 'MM/DD/YYYY'),
      scaleID: question.scaleID,
    },
    first(eligibility),
    quiet,
  )

/**
 * `FilePath` is a list of records here, unlike the single file name that a voucher keeps under the
 * same key.
 */
const claim = record({
  Month: text,
  Date: date,
  scaleID: text,
  MajorRole: text,
  AnnualEligibility: amount,
  billAmount: amount,
  claimAmount: amount,
  payableScale: text,
  /** The reporting manager. */
  ApproverName: text,
  ApproverRemarks: text,
  FilePath: list(record({ blobPath: text })),
})
export type Entertainment = Read<typeof claim>

/**
 * `Number` makes the ids '812' and 812 the same request.
 */
export const getEntertainmentClaimDetail = (claimRequestId: Id) =>
  microService.get('getEntertainmentClaimDetail', { claimID: Number(claimRequestId) }, first(claim), orNone)
