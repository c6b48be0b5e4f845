import Big from 'big.js'
import { isolated } from '#base/lines'
import { settings } from '#base/settings'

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

/** What amounts are in. */
export interface Currency {
  /** It stands before the amount: "₹", "KD". */
  sign: string
  decimals: number
}

declare global {
  interface Settings {
    /** The company's own currency; rupees unless given. */
    currency: Currency
  }
}

export const rupees: Currency = { sign: '₹', decimals: 2 }

export const companyCurrency = () => settings.currency ?? rupees

/** The one with this international code; `own` for any other text. */
export function currencyNamed(code: string, own = companyCurrency()): Currency {
  if (!/^[a-z]{3}$/i.test(code)) return own
  const format = new Intl.NumberFormat('en', { style: 'currency', currency: code })
  const sign = format.formatToParts(0).find(({ type }) => type === 'currency')!.value
  const usual = format.resolvedOptions().maximumFractionDigits!
  return own.sign === sign ? own : { sign, decimals: Math.max(usual, 2) }
}

const formats = new Map<string, Intl.NumberFormat>()

/** How numbers are grouped: only who pays in rupees counts in lakhs. */
export const numberLocale = ({ sign } = companyCurrency()) =>
  /^(₹|rs\.?$|inr$)/i.test(sign) ? 'en-IN' : 'en'

/** Where "1,500" can only be fifteen hundred. Elsewhere many write one and a half in this way. */
export const commaPartsThousands = (currency = companyCurrency()) =>
  numberLocale(currency) === 'en-IN' || /^(us)?[$£]$/i.test(currency.sign)

/** Making a format is slow, so each is kept. */
function grouped(value: string, currency: Currency) {
  const { decimals } = currency
  const locale = numberLocale(currency)
  const key = `${locale}${decimals}`
  const format = formats.get(key) ?? new Intl.NumberFormat(locale, { minimumFractionDigits: decimals })
  formats.set(key, format)
  return format.format(value as `${number}`)
}

function inFull(value: Amount, currency: Currency) {
  const { sign, decimals } = currency
  const rounded = amount(value)?.round(decimals)
  if (!rounded) return ''
  // Letters stand apart from the figure; Arabic ones would take it to their other side.
  const between = /\p{L}\.?$/u.test(sign) ? '\u00a0' : ''
  // Between these marks an Arabic one stays on the left.
  const kept = isolated(sign) === sign ? sign : `\u200e${sign}\u200e`
  return `${rounded.lt(0) ? '-' : ''}${kept}${between}${grouped(rounded.abs().toFixed(decimals), currency)}`
}

/** ₹12,450.00, always with the paise, for what is in rupees wherever the company is; '' for a missing amount. */
export const getAmountInrFraction = (value: Amount) => inFull(value, rupees)

/** ₹1,04,860, ₹99.50 or KD 12.500; '' for a missing amount. In the company's currency unless another is given. */
export const money = (value: Amount, currency = companyCurrency()) =>
  inFull(value, currency).replace(/\.0+$/, '')

/** The same for what is in rupees wherever the company is. */
export const inRupees = (value: Amount) => money(value, rupees)
