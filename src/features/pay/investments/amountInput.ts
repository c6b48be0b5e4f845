import { numeric } from '#ui/numeric'

/** Whole rupees. */
export const wholeAmountInput = {
  inputMode: 'numeric',
  typing: numeric({ whole: 10, decimals: 0 }),
} as const
