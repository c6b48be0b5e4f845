import { getMonthName } from '#base/dates'
import { type Day, isDay, startOfMonth } from '#base/days'
import { t } from '#base/translate'
import type { Voucher } from '../core/vouchers'

/** "March-2025" */
export const monthText = (day: Day) => `${getMonthName(Number(day.slice(5, 7)))}-${day.slice(0, 4)}`

/** The month of the last instalment; empty until both the first month and the number are chosen. */
export const calculateEndMonth = ({ start, instalments }: { start: Day; instalments: string }) =>
  start && Number(instalments) ? monthText(startOfMonth(start, Number(instalments) - 1)) : ''

/** "March-2025", with the month's name in the chosen language. */
export const shownMonth = (month: string) => month.replace(/^\w+/, name => t(name))

/** How a loan is paid back; empty for any other voucher. */
export function instalmentsIn({ DeductionStartDate = '', NoOfEMI = '' }: Voucher) {
  if (!Number(NoOfEMI)) return {}
  const start = isDay(DeductionStartDate) ? DeductionStartDate : ''
  return {
    'Number of instalments': String(Number(NoOfEMI)),
    'Deduction start month': start && shownMonth(monthText(start)),
    'Deduction end month': shownMonth(calculateEndMonth({ start, instalments: NoOfEMI })),
  }
}
