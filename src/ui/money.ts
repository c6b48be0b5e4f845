import Big from 'big.js'

/**
 * An exact amount: `plus`, `minus`, `times`, `div`, `eq`, `gt`, `lt`, and `round(2)` or `toFixed(2)`,
 * which round half up. It goes into JSON as a text; `toNumber()` is for a server that wants a number.
 */
export type Money = Big

/** An amount in any form that it comes in, or none. */
export type Amount = Money | number | string | null | undefined

export const zero: Money = new Big(0)

const decimal = /^-?(\d+\.?\d*|\d{1,3}(,\d{2,3})*,\d{3}(\.\d*)?|\.\d+)$/

/** Reads 4, "4.50" or "1,04,860", from a reply or a field. Anything else is no amount, and never 0. */
export function amount(value: unknown): Money | undefined {
  if (value instanceof Big) return value
  if (typeof value === 'number') return Number.isFinite(value) ? new Big(value) : undefined
  const text = typeof value === 'string' ? value.trim() : ''
  return decimal.test(text) ? new Big(text.replaceAll(',', '')) : undefined
}

/** For a check that tells an empty field from one that holds no number. */
export const typedAmount = (text: string): Money | 'empty' | 'invalid' =>
  text.trim() ? (amount(text) ?? 'invalid') : 'empty'

/** Missing amounts count for nothing. */
export const sum = (amounts: Amount[]): Money =>
  amounts.reduce<Money>((total, each) => total.plus(amount(each) ?? 0), zero)

const rupees = new Intl.NumberFormat('en-IN', { style: 'currency', currency: 'INR' })

/** ₹12,450.00, always with the paise; '' for a missing amount. */
export function getAmountInrFraction(value: Amount): string {
  const rounded = amount(value)?.round(2)
  return rounded ? rupees.format(rounded.toFixed(2) as `${number}`) : ''
}

/** ₹1,04,860 or ₹99.50; '' for a missing amount. */
export const money = (value: Amount) => getAmountInrFraction(value).replace(/\.00$/, '')
