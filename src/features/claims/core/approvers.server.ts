import { loginFields } from '#base/identity'
import {
  inside,
  list,
  map,
  named,
  number,
  optional,
  type Read,
  type Reader,
  record,
  text,
} from '#server/read'
import { coreService, orNone } from '#server/servers'
import type { NamedClaim } from './claimInHand'
import type { ClaimYear } from './year'

const approver = record({
  name: named('ApproverName', text),
  code: named('ApproverCode', text),
  photo: named('ApproverPhoto', text),
  level: named('ApproverLevel', number),
  /** Empty before the claim is sent. */
  status: named('Status', text),
})
export type ClaimApprover = Read<typeof approver>

/** One without a name still has a turn: nobody may take the claim for approved by itself. */
export const approversInTurn = <Wanted>(
  row: Reader<ClaimApprover, Wanted>,
): Reader<ClaimApprover[], Wanted[]> =>
  map(list(row), rows => rows.filter(({ name, level }) => name || level))

/** Nothing where the server doesn't know them. */
export const approverTable = inside('Table1', optional(approversInTurn(approver)))

export const getClaimsApproverList = (claim: NamedClaim & { Year?: ClaimYear }) =>
  coreService.post(
    'claimApproverList',
    { ClaimRequestID: 0, IsDelete: 1, ...loginFields(), ...claim, CombinationID: '0' },
    map(approverTable, approvers => approvers ?? []),
    orNone,
  )
