import { getMonthName } from '#base/dates'
import { t } from '#base/translate'
import { amount } from '#ui/money'
import { type FieldKind, fieldKindOf, keyInWords } from '../core/fields'
import { type Voucher, voucherValue } from '../core/vouchers'

/** The bank's fields whose label or kind doesn't follow from their key. */
const fields: Record<string, [label: string, kind?: FieldKind] | undefined> = {
  BillMonth: ['Bill month', 'list'],
  Cess: ['Cess %', 'amount'],
  ClaimMonth: ['Bill month', 'list'],
  DoctorDegree: ["Doctor's degree"],
  ForeignCountry: ['Country', 'list'],
  GSTINOFCOMP: ['GSTIN of the bank', 'list'],
  GSTINOfVendor: ['GSTIN of the vendor'],
  ImeiNumber: ['IMEI number'],
  InsuranceAmount: ['Insurance Settlement Amount'],
  NameOfItem: ['Item', 'list'],
  OtherTax: ['Other tax', 'amount'],
  PayableCGSTAmount: ['Payable CGST'],
  PayableIGSTAmount: ['Payable IGST'],
  PayableSCGSTAmount: ['Payable SGST'],
  ProductLossDate: ['Loss/Theft Date'],
  ServiceName: ['Service', 'list'],
  SettlementDate: ['Settlement/Claim Receive Date'],
  TotalGSTonAppliedAmt: ['GST on the cost', 'amount'],
  TotalGSTonPayableAmt: ['GST on payable', 'amount'],
  TotalSpecsCost: ['Cost before GST', 'amount'],
}

export function bankField(key: string) {
  const [label = keyInWords(key), kind = fieldKindOf(key)] = fields[key] ?? []
  return { key, label, kind }
}

export function isForeign({ ExchangeRate }: Voucher) {
  const rate = amount(ExchangeRate)
  return !!rate?.gt(0) && !rate.eq(1)
}

const onForeignBill = ['BillAmount', 'OtherTax']

/**
 * A voucher's fields as they are read: the amounts on a foreign bill are no sums of rupees, and beside a payable amount
 * the taxes are rates.
 */
export function readFields<Field extends { key: string; label: string; kind: FieldKind }>(
  fields: Field[],
  voucher: Voucher,
): Field[] {
  const hasPayable = !!amount(voucher.PayableAmount)?.gt(0)
  return fields.map(field => {
    if (isForeign(voucher) && onForeignBill.includes(field.key)) return { ...field, kind: 'text' }
    const isRate = hasPayable && /^[CSI]GST$/.test(field.key) && !field.label.endsWith('%')
    return isRate ? { ...field, label: `${field.label} %` } : field
  })
}

/** The member under which a voucher keeps the name of a list's choice. */
export const nameKeyOf = (key: string) => `${key}Desc`

/** A voucher as it is read: its choices by their names, as an id says nothing, and nothing for the servers' words for "none". */
export function voucherInWords(voucher: Voucher): Voucher {
  const isId = (key: string) => bankField(key).kind === 'list' && /^\d+$/.test(voucher[key] ?? '')
  // A month's id is its number.
  const month = (key: string) => (key.endsWith('Month') ? t(getMonthName(Number(voucher[key]))) : '')
  const wordsOf = (key: string) =>
    voucher[nameKeyOf(key)] || (isId(key) ? month(key) : voucherValue(voucher, key))
  const words = Object.fromEntries(Object.keys(voucher).map(key => [key, wordsOf(key)]))
  return { BillMonth: words.ClaimMonth, ...words }
}
