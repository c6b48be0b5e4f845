/*
 * Reads out-of-pocket claims in two shapes: the rows of a list for one claim type, and a single
 * claim with its days and files. Both are built on the same `head`, so a change there reaches the
 * list and the sheet alike.
 */
import { first, type Id, list, named, oneOf, type Read, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/**
 * Day first: "05/06/2026" is the fifth of June.
 */
const date = day('DD/MM/YYYY')
const files = list(record({ blobPath: text }))

/**
 * The service's `ClaimID` goes by `claimRequestId` from here on, the name by which `rowsWith` keys
 * the list and the popup takes its option.
 */
const head = {
  claimRequestId: named('ClaimID', text),
  Month: text,
  Kind: oneOf('Holiday', 'ExtendedHours'),
  Status: text,
  TotalAmount: amount,
}

const listed = record(head)
export type ListedExpense = Read<typeof listed>

export const getOutOfPocketClaims = (claimTypeID: string) =>
  microService.get('getOutOfPocketClaims', { claimTypeID }, rowsWith('claimRequestId', listed), orNone)

const claimedDay = record({
  ClaimDate: date,
  Day: text,
  InTime: text,
  OutTime: text,
  Duration: text,
  Amount: amount,
  ExceptionReason: text,
})
export type ClaimedDay = Read<typeof claimedDay>

const claim = record({
  ...head,
  ClaimTypeID: text,
  ClaimType: text,
  EmployeeCode: text,
  EmployeeName: text,
  SubmittedDate: date,
  PaymentDate: date,
  ApproverRemarks: text,
  /** The senior officer whose approval was taken. */
  ApproverId: text,
  ManagerName: text,
  ManagerDesignation: text,
  days: list(claimedDay),
  /** The officer's note, for a Sunday or a holiday. */
  ApprovedNote: files,
  FilePath: files,
})
export type OutOfPocket = Read<typeof claim>

/**
 * The answer is a list of rows, of which the first is the claim.
 */
export const getOutOfPocketClaimDetailApi = (claimID: Id) =>
  microService.get('getOutOfPocketClaimDetail', { claimID }, first(claim), orNone)
