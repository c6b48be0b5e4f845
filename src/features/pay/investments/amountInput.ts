import { inTurn, numeric, without } from '#ui/typing'

/** Whole rupees. A pasted "1,50,000" loses its commas; "5000.50" is refused, and doesn't become 500050. */
export const wholeAmountInput = {
  inputMode: 'numeric',
  typing: inTurn(without(/,/), numeric({ whole: 10, decimals: 0 })),
} as const
