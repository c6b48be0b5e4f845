import type { Id } from '#server/read'
import { type Money, sum, zero } from '#ui/money'
import type { Sanction } from '../../bank/medical/medicalClaim.server'
import { sanctionFigures, validateApproveAmount } from '../../bank/medical/sanction'
import { decimals } from '../../core/money'
import type { MedicalDecision } from './medical.server'

/** A voucher's bill, and what stands in its two boxes. */
export interface VoucherEntry {
  Id: Id
  bill: Money
  amount: string
  remark: string
}

/** What stands in the boxes of the sanction. */
export interface SanctionEntry {
  advance: string
  taxable: string
  exempted: string
  remarks: string
}

export const aboveBill = 'Approved amount can not be greater than bill amount!'

export const judged = ({ amount, bill, remark }: VoucherEntry) => validateApproveAmount(amount, bill, remark)

/** The figures A to F. What isn't exempted is taxable, unless the approver says otherwise. */
export function sanctionOf(vouchers: VoucherEntry[], { advance, taxable, exempted, remarks }: SanctionEntry) {
  const approved = vouchers.map(voucher => judged(voucher).approved)
  const { total, payable, creditedToSalary, creditedToCharges } = sanctionFigures(approved, advance, {
    stopsAtZero: true,
  })
  const exemptedAmount = sum([exempted])
  const rest = total.minus(exemptedAmount)
  return {
    sanctionedAmount: total,
    advanceTaken: sum([advance]),
    payableAmount: payable,
    debitedToCharges: total,
    taxableAmount: taxable ? sum([taxable]) : rest.lt(0) ? zero : rest,
    exemptedAmount,
    creditedToSalary,
    creditedToCharges,
    remarks,
  } satisfies Sanction
}

/** Whether the taxable and the exempted amount make up the whole. */
export function isSplit(vouchers: VoucherEntry[], entry: SanctionEntry) {
  const { debitedToCharges, taxableAmount, exemptedAmount } = sanctionOf(vouchers, entry)
  return debitedToCharges.eq(taxableAmount.plus(exemptedAmount))
}

/** What stands against the approval of the vouchers, as "amount 0" and "remark 0" for the first one. */
export const voucherFaults = (vouchers: VoucherEntry[]) =>
  Object.fromEntries(
    vouchers.flatMap((voucher, at) => {
      const { isAboveBill, needsRemark } = judged(voucher)
      return [
        [`amount ${at}`, isAboveBill && aboveBill],
        [`remark ${at}`, needsRemark && 'A remark is required.'],
      ]
    }),
  )

export function decisionOf(vouchers: VoucherEntry[], entry: SanctionEntry): MedicalDecision {
  const { remarks, ...figures } = sanctionOf(vouchers, entry)
  const written = Object.entries(figures).map(([name, figure]) => [name, figure.toFixed(decimals())])
  return {
    ...(Object.fromEntries(written) as Record<keyof typeof figures, string>),
    remarks,
    advanceAmountTaken: figures.advanceTaken.gt(0),
    Voucher: vouchers.map(voucher => ({
      Id: voucher.Id,
      approvedAmount: judged(voucher).approved.toFixed(decimals()),
      approverRemark: voucher.remark.trim(),
    })),
  }
}
