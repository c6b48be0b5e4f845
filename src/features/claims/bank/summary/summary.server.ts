import { onceALogin } from '#base/once'
import { first, number, type Read, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/** The country in whose currency the claims are paid. */
export const getBaseCountry = ({ quiet = true } = {}) =>
  microService.get('getBaseCountry', undefined, first(record({ currencySymbol: text, currencyCode: text })), {
    ...orNone,
    quiet,
  })

/** The same for screens that only show its sign. */
export const baseCountryOfLogin = onceALogin(() => getBaseCountry())

const yearSummary = record({
  totalClaims: number,
  claimedAmount: amount,
  approvedAmount: amount,
  pendingAmount: amount,
  rejectedAmount: amount,
})
export type YearSummary = Read<typeof yearSummary>

/** What the user has submitted in a calendar year. */
export const getClaimSummaryDetails = (year: number) =>
  microService.get('getClaimSummaryDetails', { year }, first(yearSummary), orNone)
