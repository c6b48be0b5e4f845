import { isDay } from '#base/days'
import { t } from '#base/translate'
import { dayText } from '#ui/dayName'
import { amount, sum, typedAmount } from '#ui/money'
import { type ClaimField, isShown } from '../core/fields'
import type { ClaimPeriod } from '../core/fields.server'
import { decimals } from '../core/money'
import type { Voucher } from '../core/vouchers'
import { billWithTaxes } from './rules'

export interface ClaimEntry {
  fields: ClaimField[]
  values: Voucher
  period?: ClaimPeriod
}

/** Gives the fields that are wrong, and what to tell the user. */
export type Check = (entry: ClaimEntry) => [key: string, fault: string][]

/** A check of one field, which runs only where that is on show. */
export const checkOf =
  (key: string, faultOf: (value: string, entry: ClaimEntry) => string | false | undefined): Check =>
  entry => {
    const fault = isShown(entry.fields, key) && faultOf(entry.values[key] ?? '', entry)
    return fault ? [[key, fault]] : []
  }

export const attachmentGiven = checkOf(
  'FilePath',
  (name, { fields }) =>
    !name &&
    fields.some(({ key, isMandatory }) => key === 'FilePath' && isMandatory) &&
    'Attachment is mandatory.',
)

export const claimDateGiven = checkOf('ClaimDate', date => !isDay(date) && 'Please choose claim date.')

export const billAmountValid = checkOf('BillAmount', text => {
  const bill = amount(text)?.round(decimals())
  if (!bill) return 'Please provide valid bill amount.'
  if (bill.eq(0)) return 'Bill amount cannot be zero!'
  return bill.lt(0) && 'Bill amount should be greater than 0.'
})

/** The same where an empty field counts as 0. */
export const billAmountGiven = checkOf('BillAmount', text => {
  const bill = typedAmount(text)
  if (bill === 'invalid') return 'Please provide valid bill amount.'
  if (bill === 'empty' || bill.eq(0)) return 'Bill amount cannot be zero!'
  return bill.lt(0) && 'Bill amount should be greater than 0.'
})

/** The taxes belong to the bill, also where their total isn't shown. One in a foreign currency counts at its rate. */
const billCoversClaim = checkOf('BillAmount', (text, { fields, values }) => {
  const shows = (key: string) => isShown(fields, key)
  const total = shows('TotalGSTBillAmount') ? amount(values.TotalGSTBillAmount) : billWithTaxes(values, shows)
  const whole = sum([total, shows('OtherTax') ? values.OtherTax : undefined])
  const rate = (shows('ExchangeRate') && amount(values.ExchangeRate)) || 1
  const bill = amount(text) && whole.times(rate).round(decimals())
  // Who means fifteen hundred by "1.500" learns that it is no amount, and not that it is too small.
  const isUnclear = /^\d{1,3}\.\d{3}$/.test(text) && decimals() < 3
  const isTooMuch = !isUnclear && bill?.gt(0) && amount(values.ClaimAmount)?.gt(bill)
  return isTooMuch && 'Claim amount can not be greater than Bill amount!'
})

/** What is too much is told at the claim's amount, where that can be changed. */
export const claimWithinBill: Check = entry => {
  const isOpen = entry.fields.some(({ key, isEditable }) => key === 'ClaimAmount' && isEditable)
  return billCoversClaim(entry).map(([key, fault]) => [isOpen ? 'ClaimAmount' : key, fault])
}

export const claimAmountValid = checkOf('ClaimAmount', text => {
  const claimed = typedAmount(text)
  if (claimed === 'empty') return 'Please provide claim amount.'
  if (claimed === 'invalid') return 'Please provide valid claim amount.'
  if (claimed.eq(0)) return 'Claim amount cannot be zero!'
  return claimed.lt(0) && 'Claim amount should be greater than 0.'
})

/** A field that the user can't fill in is not asked for. */
export const mandatoryGiven: Check = ({ fields, values }) =>
  fields
    .filter(
      ({ key, isMandatory, isEditable }) =>
        isMandatory && isEditable && key !== 'ExcessAmount' && !values[key]?.trim(),
    )
    .map(({ key, label }) => [key, t('{label} is mandatory.', { label: t(label) })])

export const claimDateEnabled = checkOf('ClaimDate', (date, { period }) => {
  const { startdate, enddate } = period ?? {}
  if (startdate && date < startdate) return t('The earliest date is {date}.', { date: dayText(startdate) })
  return !!enddate && date > enddate && t('The latest date is {date}.', { date: dayText(enddate) })
})

export const datesInOrder = checkOf(
  'ToDate',
  (date, { values: { FromDate = '' } }) => !!date && date < FromDate && 'To date cannot be before from date.',
)

export const configuredTooEarly = 'Invoice Date Cannot be Greater than Config Date !'

const configuredAfterInvoice = checkOf(
  'ConfigDate',
  (date, { values: { InvoiceDate = '' } }) => isDay(date) && date < InvoiceDate && configuredTooEarly,
)

/** The date, the amounts, and then the other fields. */
export const rowChecks = [
  claimDateGiven,
  billAmountValid,
  claimWithinBill,
  claimAmountValid,
  mandatoryGiven,
  claimDateEnabled,
  datesInOrder,
  configuredAfterInvoice,
]

export const standardChecks = [attachmentGiven, ...rowChecks]

/** By the fields' keys; of each field the first that a check finds. */
export function faultsIn(checks: Check[], entry: ClaimEntry) {
  const faults: Record<string, string> = {}
  for (const [key, fault] of checks.flatMap(check => check(entry))) faults[key] ??= fault
  return faults
}
