import { loginFields } from '#base/identity'
import { map, named, number, type Read, record, rowsWith, text } from '#server/read'
import { coreService, orNone } from '#server/servers'
import type { NamedClaim } from './claimInHand'
import type { ClaimYear } from './year'

const approver = record({
  name: named('ApproverName', text),
  level: named('ApproverLevel', number),
  /** Empty before the claim is sent. */
  status: named('Status', text),
})
export type ClaimApprover = Read<typeof approver>

export const approverTable = map(record({ Table1: rowsWith('name', approver) }), ({ Table1 }) => Table1)

export const getClaimsApproverList = (claim: NamedClaim & { Year?: ClaimYear }) =>
  coreService.post(
    'claimApproverList',
    { ClaimRequestID: 0, IsDelete: 1, ...loginFields(), ...claim, CombinationID: '0' },
    approverTable,
    orNone,
  )
