import { settings } from '#base/settings'
import { addsTo } from '#server/servers'
import { amount, type Money } from '#ui/money'
import { calendarYear, getTransactionDetails } from '../bank/recentClaims.server'
import { moduleDetails } from '../home/home.server'

interface Listed {
  type: string
  sum?: Money
  status?: string
}

const bankClaims = async (): Promise<Listed[]> =>
  (await getTransactionDetails(calendarYear())).map(claim => ({
    type: claim.claimTypeId,
    sum: claim.appliedAmount,
    status: claim.approvalStatus,
  }))

const claims = async (): Promise<Listed[]> =>
  (await moduleDetails('-1', 1)).map(claim => ({
    type: claim.claimTypeID,
    sum: claim.AppliedAmount,
    status: claim.status,
  }))

/** Where a claim of the user's own stands once it is sent, or kept as a draft. */
export function claimed(claimType: string, claimedSum: string | number | undefined, isDraft = false) {
  const wanted = isDraft ? ['Draft'] : ['Pending', 'Approved']
  const sum = amount(claimedSum)
  return addsTo(
    () => (settings.isAmbraApp ? bankClaims() : claims()),
    one => one.type === claimType && !!sum && one.sum?.eq(sum) === true && wanted.includes(one.status ?? ''),
  )
}
