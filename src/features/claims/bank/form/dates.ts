import { addDays, addMonths, type Day, endOfMonth, isDay, startOfMonth, today } from '#base/days'
import { t } from '#base/translate'
import type { ClaimPeriod } from '../../core/fields.server'
import type { Voucher } from '../../core/vouchers'
import { type ClaimYear, firstOfClaimMonth } from '../../core/year'
import type { SubModuleData } from '../setUp.server'
import type { CodeRules } from './claimCodes'

const given = (...days: (Day | undefined)[]) => days.filter(isDay).sort()

interface Bounding {
  period?: ClaimPeriod
  /** The first day on which winter clothes may be bought again. */
  earliest?: Day
  /** The claim's first voucher, where that is a device. */
  device?: { date?: Day; isEdited: boolean }
}

/** The days that a voucher may bear. */
export const claimDateBounds = ({ period, earliest, device }: Bounding): ClaimPeriod => ({
  startdate: given(period?.startdate, earliest, device?.isEdited ? undefined : device?.date).at(-1),
  enddate: given(period?.enddate, device?.isEdited ? device.date : undefined)[0],
})

/** An end that is missing bounds nothing. */
export const isWithin = (date: Day, first: Day = date, last: Day = date) => first <= date && date <= last

/** The first days of the claim year's months that lie in the period, the latest first. */
export function billMonths(year: ClaimYear, period?: ClaimPeriod): Day[] {
  const april = firstOfClaimMonth(4, year)
  return Array.from({ length: 12 }, (_, at) => addMonths(april, 11 - at)).filter(month =>
    isWithin(month, startOfMonth(period?.startdate ?? april), period?.enddate ?? today()),
  )
}

/** A day of the month, or its last one where the month is shorter. */
const dayIn = (month: Day, day: number) => given(addDays(month, day - 1), endOfMonth(month))[0]!

/** The days that the bill of a month covers. */
export const billCycle = (month: Day, startDay: number, endDay: number): Voucher => ({
  FromDate: dayIn(month, startDay),
  ToDate: dayIn(startOfMonth(month, startDay > endDay ? 1 : 0), endDay),
})

/** Two years and one day later; two years after 29 February is 1 March. */
export const nextWinterPurchase = (last: Day): Day => addDays(startOfMonth(last, 24), Number(last.slice(8)))

/** What the user is told where a date lies too close to earlier claims. */
export function frequencyFault(
  date: Day,
  earlier: (Day | undefined)[],
  data: SubModuleData,
  { isCombined }: CodeRules,
) {
  const [times, span] = isCombined ? [1, data.yearDifference] : [data.recurrenceCount, data.frequencySpan]
  const unit = { yearly: 'Year', monthly: 'Month' }[data.frequencyType.toLowerCase()] ?? 'Daily'
  const endOfSpan = (day: Day) =>
    unit === 'Daily' ? addDays(day, span) : addMonths(day, unit === 'Year' ? span * 12 : span)
  const near = earlier.filter(day => day && date < endOfSpan(day) && day < endOfSpan(date))
  if (!times || !span || near.length < times) return
  return t('You can apply {times} reimbursement within {span} {unit}.', { times, span, unit: t(unit) })
}

const accessoriesPaidFrom = '2024-04-01'

/** Whether the claim's handset is too old for its accessories to be paid. */
export const isClaimDateBefore = ([handset]: readonly Voucher[], { isHandset }: CodeRules) =>
  !!isHandset && !!handset?.ClaimDate && handset.ClaimDate < accessoriesPaidFrom

/** What the user is told where a date was picked before the one that it follows. */
export function dateValidations(key: string, values: Voucher, { isDevice, restores }: CodeRules) {
  if (key === 'SettlementDate' && !isDevice && !values.ProductLossDate)
    return 'Please select the Loss/Theft Date'
  if (key === 'ClaimDate' && restores && !values.SettlementDate)
    return 'Please select the Settlement/Claim Receive Date'
}

export const configDateValidation = ({ InvoiceDate = '', ConfigDate = '' }: Voucher) =>
  isDay(InvoiceDate) &&
  isDay(ConfigDate) &&
  ConfigDate < InvoiceDate &&
  'Invoice Date Cannot be Greater than Config Date !'
