/*
 * Rounds nominees' shares to two decimals, then adds them up or words them for display.
 */
import { type Amount, amount, sum } from '#ui/money'

/** In percent, exact to two decimals. */
export const calculateTotalShare = (nominees: { share?: Amount }[]) =>
  sum(nominees.map(({ share }) => amount(share)?.round(2)))

export function shareText(share: Amount) {
  const exact = amount(share)?.round(2)
  // Rounding comes first, so 0.004 shows as '-', just like a blank or zero.
  return exact?.gt(0) ? `${exact}%` : '-'
}
