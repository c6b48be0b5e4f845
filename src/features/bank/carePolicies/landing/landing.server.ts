import { hospital, officer } from '#features/bank/pensioner/medical/medical.server'
import { schemeService } from '#features/bank/schemeService'
import { list, number, type Read, record, rowsWith, text } from '#server/read'
import { quiet } from '#server/servers'
import { amount } from '#ui/money'
import { policyCode, status, transactionId } from '../replies'

const listed = { ...quiet, zeroIsNone: true }

const policies = rowsWith(
  'policyId',
  record({
    policyId: number,
    policyCode,
    policyName: text,
    /** The years that the user can still enrol for; empty where there is none. */
    calenderDescription: text,
    /** The user's latest transaction for a year that is open. */
    transactionId,
    transactionStatus: status,
    transactionStatusValue: text,
  }),
)
export type Policy = Read<typeof policies>[number]

export const getApplicablePolicy = () => schemeService.get('getApplicablePolicy', undefined, policies, listed)

const approvedCover = record({
  policyId: number,
  calenderDescription: text,
  planName: text,
  sumInsured: amount,
})
export type ApprovedCover = Read<typeof approvedCover>

/** At most one for each policy. */
export const getLatestApprovedTransactions = () =>
  schemeService.get('getLatestApprovedTransactions', undefined, list(approvedCover), listed)

export const getNodalOfficer = (IsMyCircle: boolean) =>
  schemeService.get('nodalOfficer', { IsMyCircle }, list(officer), listed)

export const hospitalPaging = { size: 5, first: 1 }

export function getCashlessHospitals(ShowMyCircleOnly: boolean, PageIndex: number) {
  const query = { PageIndex, PageSize: hospitalPaging.size, ShowMyCircleOnly }
  return schemeService.get('hospitalDetails', query, list(hospital), listed)
}
