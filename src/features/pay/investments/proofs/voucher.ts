/*
 * Holds the choices, the GST arithmetic and the checks for a goods voucher. The form fills its
 * lists from here and shows what `gstTotals` works out; the sent entry takes its amounts from the
 * same function, so both round alike. `voucherFaults` judges the entered values without changing
 * them.
 */
import { isDay } from '#base/days'
import type { Read } from '#server/read'
import { amount, zero } from '#ui/money'
import type { enteredProof } from '../records'

export const goods = {
  1: 'Electronics',
  2: 'Home appliances',
  3: 'Furniture',
  4: 'Vehicle',
  5: 'Insurance',
  6: 'Services',
  7: 'Others',
}
/**
 * Has to stay the key of 'Others' in `goods`: it decides whether `Othersifany` is shown, required
 * and sent.
 */
export const otherGoods = '7'

export const paymentModes = { 1: 'Credit card', 2: 'Debit card', 3: 'Net banking', 4: 'UPI', 5: 'Cheque' }

export const gstRangeFault = 'GST percent cannot be less than 12 and greater than 28'

/**
 * Both ends count, so 12 and 28 pass; an empty text becomes 0 and fails.
 */
export const isGstRate = (percent: string) => Number(percent) >= 12 && Number(percent) <= 28

const isGstin = (typed: string) => /^\d{2}[A-Z]{5}\d{4}[A-Z][1-9A-Z]Z[\dA-Z]$/.test(typed)

/** In whole rupees; halves go up. */
export function gstTotals(baseAmount: string, percent: string) {
  // A base of 1005 at 18 percent gives 180.9, hence 181 GST and a total of 1186.
  const base = amount(baseAmount) ?? zero
  const gst = base
    .times(amount(percent) ?? 0)
    .div(100)
    .round(0)
  return { gst, total: base.plus(gst) }
}

/**
 * Text that is no number counts as well, since NaN is falsy.
 */
const isBlankOrZero = (typed: string) => !Number(typed)

export function voucherFaults(values: Read<typeof enteredProof>, needsPaymentDate: boolean) {
  const { SupplierGSTno, Goodspurchased, GSTRate } = values
  // Each field gets its message, or false where nothing is wrong.
  return {
    ReceiptNumber: !values.ReceiptNumber.trim() && 'Invoice number is mandatory',
    InvoiceDate: !isDay(values.InvoiceDate) && 'Invoice date is mandatory',
    SupplierName: !values.SupplierName.trim() && 'Supplier name is mandatory',
    SupplierGSTno: SupplierGSTno.trim()
      ? !isGstin(SupplierGSTno) && 'Please enter valid GSTIN No '
      : 'Supplier GST no is mandatory',
    Goodspurchased: !(Goodspurchased in goods) && 'Please select description of goods',
    Othersifany:
      Goodspurchased === otherGoods && !values.Othersifany.trim() && 'Please Specify the Others if any',
    BaseAmt: isBlankOrZero(values.BaseAmt) && 'Base amount is mandatory it cannot be empty or zero',
    GSTRate: isBlankOrZero(GSTRate)
      ? 'GST percentage is mandatory it cannot be empty or zero'
      : !isGstRate(GSTRate) && gstRangeFault,
    PaymentMode: !(values.PaymentMode in paymentModes) && 'Please select payment mode',
    PaymentDate: needsPaymentDate && !isDay(values.PaymentDate) && 'Payment date is mandatory',
    noofperson: isBlankOrZero(values.noofperson) && 'Number of dependant is mandatory',
  }
}
