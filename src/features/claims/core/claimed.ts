import { settings } from '#base/settings'
import { addsTo } from '#server/servers'
import { amount } from '#ui/money'
import { calendarYear, findRecentClaim, getTransactionDetails } from '../bank/recentClaims.server'
import { findPastClaim, moduleDetails } from '../home/home.server'

/** The user's own claims, as either server lists them. One that goes again may stand far down: it is looked up alone. */
export async function claims(ClaimID: unknown) {
  const id = Number(ClaimID) && String(ClaimID)
  const all = settings.isAmbraApp
    ? (id ? [await findRecentClaim(id)] : await getTransactionDetails(calendarYear())).map(
        claim => [claim?.claimTypeId, claim?.appliedAmount, claim?.approvalStatus] as const,
      )
    : (id ? [await findPastClaim(id)] : await moduleDetails('-1', 1)).map(
        claim => [claim?.claimTypeID, claim?.AppliedAmount, claim?.status] as const,
      )
  return all.map(([type, sum, status]) => ({ type, sum, status: status === 'Approved' ? 'Pending' : status }))
}

/**
 * Where a claim stands once it is sent, or kept as a draft. `content` tells it from another one of the same sum where each
 * try has ids of its own.
 */
export function claimed(
  type: string,
  sum: string | number | undefined,
  isDraft = false,
  content?: Record<string, unknown>,
) {
  const { again } = addsTo(() => claims(content?.ClaimID), {
    type,
    sum: amount(sum),
    status: isDraft ? 'Draft' : 'Pending',
  })
  return { again: { ...again, name: content && (() => `claim ${JSON.stringify(content)}`) } }
}
