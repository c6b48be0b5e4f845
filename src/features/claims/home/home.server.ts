import { financialYear } from '#base/days'
import { getEmployeeCode, loginFields } from '#base/identity'
import { settings } from '#base/settings'
import {
  findInPages,
  first,
  id,
  inside,
  isSameId,
  list,
  map,
  named,
  type Read,
  record,
  rowsWith,
  shownText,
  text,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { coreService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { kindOf } from '../core/kinds'
import { claimStatus } from '../core/status'
import { claimYear } from '../core/year'

const date = day('DD/MM/YYYY')

const pastClaim = record({
  ClaimId: id,
  claimTypeID: text,
  claimDesc: shownText,
  claimCode: text,
  subModuleCode: text,
  userform: text,
  status: named('ApprovalStatus', claimStatus),
  AppliedAmount: amount,
  ApprovedAmount: amount,
  AppliedDate: date,
  ApproverRemarks: text,
})
export type PastClaim = Read<typeof pastClaim>

/** What the filter sends for each status. */
export const statusCodes = {
  All: '-1',
  Draft: '5',
  Pending: '0',
  Returned: '4',
  Approved: '1',
  Rejected: '2',
  Cancelled: '3',
}

export const claimsPageSize = 8

/** A page of the claims of this financial year, counted from 1. */
export function moduleDetails(ApprovalStatus: string, page: number, size = claimsPageSize) {
  const { first: FromDate, last: ToDate } = financialYear()
  return coreService.post(
    'transition_history',
    {
      ApprovalStatus,
      FromDate,
      ModuleCode: 'claim',
      PageIndex: String(page),
      PageSize: String(size),
      ToDate,
      XMLVariable1: '',
      ...loginFields(),
    },
    inside('Table1', rowsWith('ClaimId', pastClaim)),
    orNone,
  )
}

const latestLta = (claims: PastClaim[]) =>
  claims.find(claim => kindOf(claim) === 'lta' && claim.status !== 'Cancelled')

/** Whether this is no longer the user's last claim for leave travel. */
export async function hasLaterLta(claimId: string) {
  const latest = latestLta(await moduleDetails(statusCodes.All, 1, 100))
  return !!latest && !isSameId(latest.ClaimId, claimId)
}

/**
 * Of the year's latest hundred claims those that have come back, or that the user has yet to send. No server is known to
 * have a code for either.
 */
export async function openClaims() {
  const claims = await moduleDetails(statusCodes.All, 1, 100)
  const latest = latestLta(claims)
  // The first generation takes no leave travel claim again: a later one has taken the place of what has come back.
  const isMadeAnew = (claim: PastClaim) =>
    kindOf(claim) === 'lta' && !settings.isSelvaneCustomer && claim !== latest
  return [
    ...claims.filter(claim => claim.status === 'Returned' && !isMadeAnew(claim)),
    ...claims.filter(claim => claim.status === 'Draft'),
  ]
}

/** One of these claims, wherever it stands among them. */
export const findPastClaim = (claimId: string) =>
  findInPages(
    page => moduleDetails(statusCodes.All, page),
    claimsPageSize,
    ({ ClaimId }) => isSameId(ClaimId, claimId),
  )

const eligibilityDetail = record({
  Description: text,
  FromDate: date,
  ToDate: date,
  EligibilityAmt: amount,
  ApprovedAmt: amount,
  InProcessAmt: amount,
  BalanceAmt: amount,
  DailyLimit: amount,
})
export type EligibilityDetail = Read<typeof eligibilityDetail>

/** An approver names the claimant. */
export const getEligibilityDetails = (ClaimTypeID: string, claimant?: string) =>
  coreService.post(
    'claim_eligibility_detail',
    {
      ClaimSubTypeID: 0,
      ClaimTypeID,
      EmpCode: claimant ?? getEmployeeCode(),
      IsApproverPage: claimant === undefined ? 'N' : 'Y',
      ...loginFields(),
      Year: claimYear(),
    },
    inside('Table1', list(eligibilityDetail)),
    orNone,
  )

const advance = record({
  ClaimTypeId: text,
  TransactionId: id,
  SelectedClaimTypes: map(text, ids => ids.split(/[,\s]+/).filter(Boolean)),
  AppliedAmount: amount,
  AdvanceAmount: amount,
  Remarks: text,
})

export const fetchAdvanceClaimsDetails = ({ claimTypeID, ClaimId }: PastClaim) =>
  coreService.post(
    'get_adv_claims_details',
    { CategoryID: '0', ...loginFields(), ClaimTypeID: claimTypeID, ClaimId },
    inside('Table1', first(advance)),
    needed,
  )
