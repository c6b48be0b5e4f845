import { loginFields } from '#base/identity'
import { type Id, newsOf } from '#server/read'
import { coreService, seenBy } from '#server/servers'
import { claims } from './claimed'

/** Takes back one of the user's own claims, or throws a draft away. */
export const cancelClaim = (claim: { ClaimID: Id; ClaimTypeID: string }, Remark: string) =>
  coreService.post(
    'claim_cancel',
    { ...claim, Remark, ...loginFields() },
    newsOf,
    seenBy(async () => {
      const [now] = await claims(claim.ClaimID)
      return now?.status ? now.status === 'Cancelled' : undefined
    }),
  )
