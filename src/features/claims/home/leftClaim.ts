import { ClaimInHand } from '../core/claimInHand'
import { claimTypeRefusal, isInClaimForm } from '../core/kinds'
import { openStoredClaim } from '../core/stored.server'
import { CDGetClaimEligibilityDetails } from '../core/types.server'

/** What tells which claim was open as the phone ended the app. */
export const leftClaim = ({ id, typeId, type, year, ...claim }: ClaimInHand) => ({
  typeId,
  year,
  categoryId: type?.categoryId,
  stored: id
    ? {
        ClaimId: id,
        claimTypeID: typeId,
        status: claim.status,
        ApproverRemarks: claim.approverRemark,
        AppliedAmount: claim.filedFor,
      }
    : undefined,
})

export type LeftClaim = ReturnType<typeof leftClaim>

/** Nothing where the type can't be claimed any more. */
export async function openLeftClaim({ stored, categoryId = '0', typeId, year }: LeftClaim) {
  if (stored) return openStoredClaim(stored)
  const all = await CDGetClaimEligibilityDetails(categoryId, year)
  const type = all.find(({ claimTypeID }) => claimTypeID === typeId)
  if (!type || claimTypeRefusal(type)) return
  return new ClaimInHand({ types: all.filter(isInClaimForm), typeId, year })
}
