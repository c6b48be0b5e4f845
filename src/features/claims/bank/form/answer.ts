import { type Voucher, voucherValue } from '../../core/vouchers'
import { remarksLimit, validateRemark } from '../filters'

/** "Yes" to a claim's question, in the letters that remarks may hold: the servers take no answer but in these. */
const yesTo = (question: string) => `${validateRemark(question, '').trim()} - Yes.`

export const saysYes = (vouchers: readonly Voucher[], question: string) =>
  vouchers.some(({ Remarks }) => Remarks?.includes(yesTo(question)))

/** The vouchers with the answer before the first one's own remarks. One that was saved before is taken back. */
export function withAnswer(vouchers: readonly Voucher[], question: string, isYes: boolean): Voucher[] {
  const yes = yesTo(question)
  return vouchers.map((voucher, place) => {
    const own = voucherValue(voucher, 'Remarks').replace(yes, '').trim()
    const remarks = isYes && place === 0 ? `${yes} ${own}`.slice(0, remarksLimit) : own
    return { ...voucher, Remarks: remarks.trim() || 'NA' }
  })
}
