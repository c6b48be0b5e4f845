/*
 * Reads one year's claim totals from the micro service: the first row of the reply goes through
 * yearSummary, which is also what the exported type is derived from.
 */
import { first, number, type Read, record } from '#server/read'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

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
