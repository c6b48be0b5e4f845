import { dataSet } from '#server/dataSet'
import { amount } from '#ui/money'
import { decimals } from '../../core/money'
import { type Voucher, voucherValue } from '../../core/vouchers'

export const lineRemarkLimit = 255

export const counterOf = ({ length }: string) =>
  length === lineRemarkLimit ? `(${length}/ ${lineRemarkLimit})` : `(${length} / ${lineRemarkLimit})`

export const actionAmountOf = ({ ActionAmount, ClaimAmount }: Voucher) =>
  amount(ActionAmount) ?? amount(ClaimAmount)

export const gstinOf = (voucher: Voucher) => voucherValue(voucher, 'GSTINOfVendor').trim()

export interface CheckedLine {
  voucher: Voucher
  /** What the last check of its vendor's GSTIN said; missing where there is no answer. */
  isVerified?: boolean
}

export const areGstinsVerified = (lines: CheckedLine[]) =>
  lines.every(({ voucher, isVerified }) => !gstinOf(voucher) || isVerified)

/** The remarks go by the lines' places. */
export const approveModeDataSet = (lines: CheckedLine[], remarks: Record<number, string>) =>
  dataSet(
    lines.map(({ voucher }, index) => ({
      ClaimDetailID: ` ${voucher.TransactionID}`,
      ActionAmount: actionAmountOf(voucher)?.toFixed(decimals()),
      VerifierRemarks: remarks[index] ?? '',
    })),
    { between: '  ', end: ' />' },
  )
