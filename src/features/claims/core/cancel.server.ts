import { loginFields } from '#base/identity'
import { type Id, messageOf } from '#server/read'
import { addsTo, coreService } from '#server/servers'
import { claims } from './claimed'

/** Takes back one of the user's own claims, or throws a draft away. */
export const cancelClaim = (claim: { ClaimID: Id; ClaimTypeID: string }, Remark: string) =>
  coreService.post(
    'claim_cancel',
    { ...claim, Remark, ...loginFields() },
    messageOf,
    addsTo(() => claims(claim.ClaimID), { status: 'Cancelled' }),
  )
