import { hospital, officer } from '#features/bank/pensioner/medical/medical.server'
import { recordId } from '#features/bank/schemeReplies'
import { schemeService } from '#features/bank/schemeService'
import { list, number, type Read, record, rowsWith, text } from '#server/read'
import { orNone } from '#server/servers'
import { amount } from '#ui/money'
import { policyCode, status } from '../replies'

const policies = rowsWith(
  'policyId',
  record({
    policyId: number,
    policyCode,
    policyName: text,
    /** The years that the user can still enrol for; empty where there is none. */
    calenderDescription: text,
    /** The user's latest transaction for a year that is open. */
    transactionId: recordId,
    transactionCalender: text,
    transactionStatus: status,
    transactionStatusValue: text,
  }),
)
export type OfferedPolicy = Read<typeof policies>[number]

export const getApplicablePolicy = () => schemeService.get('getApplicablePolicy', undefined, policies, orNone)

const approvedCover = record({
  policyId: number,
  calenderDescription: text,
  planName: text,
  sumInsured: amount,
})
export type ApprovedCover = Read<typeof approvedCover>

/** At most one for each policy. */
export const getLatestApprovedTransactions = () =>
  schemeService.get('getLatestApprovedTransactions', undefined, list(approvedCover), orNone)

/** The last one under a policy; nothing for who never had one. */
export async function getApprovedCover(code: string) {
  const [policies, covers] = await Promise.all([getApplicablePolicy(), getLatestApprovedTransactions()])
  const policy = policies.find(({ policyCode }) => policyCode === code)
  return policy && covers.find(({ policyId }) => policyId === policy.policyId)
}

export const getNodalOfficer = (IsMyCircle: boolean) =>
  schemeService.get('nodalOfficer', { IsMyCircle }, list(officer), orNone)

export const hospitalPaging = { size: 5, first: 1 }

export function getCashlessHospitals(ShowMyCircleOnly: boolean, PageIndex: number) {
  const query = { PageIndex, PageSize: hospitalPaging.size, ShowMyCircleOnly }
  return schemeService.get('hospitalDetails', query, list(hospital), orNone)
}
