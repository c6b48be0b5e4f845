import { type Amount, amount, type Money, sum, zero } from '#ui/money'

const wholeRupees = (value: Amount) => (amount(value) ?? zero).round(0, 0)

/** Blocks are used up in their order: how many are ticked after a tap on the one at this place. */
export const tickedAfter = (place: number, isOn: boolean) => (isOn ? place + 1 : place)

export const selectedAmount = (blocks: { EligibilityAmt?: Money }[], ticked: number) =>
  sum(blocks.slice(0, ticked).map(({ EligibilityAmt }) => wholeRupees(EligibilityAmt)))

/** All is exempt until the user types a part of it; what is no part of it counts as all. */
export function splitOf(claimed: Money, isTaxed: boolean, typed?: string) {
  const wanted = typed === undefined ? claimed : wholeRupees(typed)
  const allowed = wanted.lt(0) || wanted.gt(claimed) ? claimed : wanted
  const exempt = isTaxed ? zero : allowed
  return { exempt, taxable: claimed.minus(exempt) }
}
