import { type Voucher, voucherValue } from '../core/vouchers'
import { disclaimerSet } from './disclaimers'
import { remarksLimit, validateRemark } from './filters'
import { codeRules } from './form/claimCodes'

/** "Yes" to a claim's question, in the letters that remarks may hold: the servers take no answer but in these. */
const yesTo = (question: string) => `${validateRemark(question, '').trim()} - Yes.`

export const saysYes = (vouchers: readonly Voucher[], question: string) =>
  vouchers.some(({ Remarks }) => Remarks?.includes(yesTo(question)))

/** What the claimant of a submitted claim has agreed to, out of its type's disclaimers. */
export function agreedTo(
  notes: string[],
  { claimCode, vouchers }: { claimCode?: string; vouchers: Voucher[] },
) {
  const { general, question, further } = disclaimerSet(notes, codeRules(claimCode).hasQuestion)
  return question && saysYes(vouchers, question) ? [...general, ...further] : general
}

/**
 * The vouchers with the answer before the remarks of the first one that has room for it: the user's own words stay whole.
 * One that was saved before is taken back.
 */
export function withAnswer(vouchers: readonly Voucher[], question: string, isYes: boolean): Voucher[] {
  const yes = yesTo(question)
  const own = vouchers.map(voucher => voucherValue(voucher, 'Remarks').replace(yes, '').trim())
  const said = own.map(remarks => `${yes} ${remarks}`.trim())
  const place = isYes ? said.findIndex(({ length }) => length <= remarksLimit) : -1
  return vouchers.map((voucher, at) => ({ ...voucher, Remarks: (at === place ? said : own)[at] || 'NA' }))
}
