import { type Day, daysBetween, isDay } from '#base/days'
import { textMessages } from '#base/texts'
import type { Voucher } from '../core/vouchers'
import { checkOf, configuredTooEarly } from '../form/checks'
import type { ClaimRule } from '../form/rules'
import type { Answer } from '../form/variants'

/** The bill month follows the claim date. */
export const checkClaimDateAndBillMonth: ClaimRule = {
  reads: ['ClaimDate'],
  gives: ({ ClaimDate = '' }) =>
    isDay(ClaimDate) ? { BillMonth: String(Number(ClaimDate.slice(5, 7))) } : {},
}

/** The same, and no other month can be chosen while there is a date. */
export const lockedBillMonth: ClaimRule = {
  ...checkClaimDateAndBillMonth,
  locks: ['BillMonth'],
  locksWhile: ({ ClaimDate }) => isDay(ClaimDate),
}

const leastDaysToConfiguration = 30

const isTooEarly = (invoice: Day = '', configuration: Day = '') =>
  isDay(invoice) && isDay(configuration) && daysBetween(invoice, configuration) < leastDaysToConfiguration

/** Takes a configuration date away that is too close to the invoice's. */
export function configDateValidation({ InvoiceDate, ConfigDate }: Voucher): Answer | undefined {
  if (!isTooEarly(InvoiceDate, ConfigDate)) return
  return {
    values: { ConfigDate: '' },
    notice: { title: textMessages.messageTitle.errorTitle, message: configuredTooEarly },
  }
}

/** For an invoice date that was picked last. */
export const configDateValid = checkOf(
  'ConfigDate',
  (date, { values }) => isTooEarly(values.InvoiceDate, date) && configuredTooEarly,
)
