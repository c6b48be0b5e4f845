import { today } from '#base/days'
import { amount, type Money, sum, zero } from '#ui/money'
import { ownTaxes as taxes } from '../core/fields'
import { decimals } from '../core/money'
import { type Voucher, vouchersTotal } from '../core/vouchers'
import { type ClaimYear, firstOfClaimMonth } from '../core/year'

/** What the rules know beside a voucher's values. */
export interface Setting {
  shows: (key: string) => boolean
  typeName: string
  subTypeId?: string
  year: ClaimYear
  /** The chosen travel mode pays by distance. */
  hasFuelRate: boolean
  /** The claim amount is the user's own. */
  isClaimTyped?: boolean
}

/** Works out some fields whenever one of those that it reads has changed. */
export interface ClaimRule {
  reads: string[]
  applies?: (setting: Setting) => boolean
  gives: (values: Voucher, setting: Setting) => Voucher
  /** The fields that can't be typed in while it applies. */
  locks?: string[]
  /** They are locked only for such values. */
  locksWhile?: (values: Voucher) => boolean
}

export const inForce = (rules: ClaimRule[], setting: Setting) =>
  rules.filter(({ applies }) => applies?.(setting) ?? true)

/** The values after the rules have run in turn; what one of them gives counts as changed for the later ones. */
export function afterChange(rules: ClaimRule[], values: Voucher, keys: string[], setting: Setting): Voucher {
  const result = { ...values }
  const changed = new Set(keys)
  for (const rule of inForce(rules, setting)) {
    if (!rule.reads.some(key => changed.has(key))) continue
    for (const [key, value] of Object.entries(rule.gives(result, setting))) {
      result[key] = value
      changed.add(key)
    }
  }
  return result
}

export const lockedBy = (rules: ClaimRule[], values: Voucher, setting: Setting) =>
  inForce(rules, setting).flatMap(({ locks = [], locksWhile }) =>
    (locksWhile?.(values) ?? true) ? locks : [],
  )

/** Nothing while the rate or the distance is missing. */
export function distanceAmount({ FuelRate, Distance }: Voucher) {
  const distance = amount(Distance)
  return distance && amount(FuelRate)?.times(distance).round(decimals())
}

export const rateTimesDistance: ClaimRule = {
  reads: ['FuelRate', 'Distance'],
  applies: ({ shows, hasFuelRate }) => hasFuelRate && shows('Distance') && shows('FuelRate'),
  gives(values) {
    const total = (distanceAmount(values) ?? zero).toFixed(decimals())
    return { BillAmount: total, ClaimAmount: total }
  },
  locks: ['BillAmount', 'ClaimAmount'],
}

/** The companies' masters hold this sub-type under a fixed id. */
const ownVehicle = '21'

const isPriced = (values: Voucher) => !!distanceAmount(values)?.gt(0)

/** Beside a rate and a distance, the amount "subtracted" is added. */
export const distanceAndOtherAmount: ClaimRule = {
  reads: ['FuelRate', 'Distance', 'OtherAmountSubs', 'BillAmount'],
  applies: ({ shows, subTypeId }) =>
    shows('FuelRate') && shows('Distance') && (subTypeId === ownVehicle || shows('OtherAmountSubs')),
  gives(values, { shows }) {
    if (isPriced(values))
      return { ClaimAmount: sum([distanceAmount(values), values.OtherAmountSubs]).toFixed(decimals()) }
    return { ClaimAmount: shows('BillAmount') ? values.BillAmount : '' }
  },
  locks: ['ClaimAmount'],
  locksWhile: isPriced,
}

/** The same where no bill tells the amount: beside one, the standard forms leave the claim amount to the user. */
export const distanceWithoutBill: ClaimRule = {
  ...distanceAndOtherAmount,
  applies: setting => !setting.shows('BillAmount') && distanceAndOtherAmount.applies!(setting),
}

/** A bill's amount with those of its taxes that are shown. */
export const billWithTaxes = (values: Voucher, shows: Setting['shows']) =>
  sum(['BillAmount', ...taxes].filter(shows).map(key => values[key]))

export const gstTotal: ClaimRule = {
  reads: ['BillAmount', ...taxes],
  applies: ({ shows }) => [...taxes, 'TotalGSTBillAmount'].some(shows),
  gives(values, { shows }) {
    const isEmpty = ['BillAmount', ...taxes].every(key => !values[key])
    const total = isEmpty ? '' : billWithTaxes(values, shows).toFixed(decimals())
    return { ClaimAmount: total, TotalGSTBillAmount: total }
  },
  locks: ['TotalGSTBillAmount'],
}

export const claimFollowsBill: ClaimRule = {
  reads: ['BillAmount'],
  gives: ({ BillAmount }) => ({ ClaimAmount: BillAmount }),
}

/** Amounts of a bill that aren't claimed. */
export const notClaimed = ['OtherAmountSubs', 'AlchohalicAmount']

/** The bill with its taxes, less what isn't claimed. */
function claimable(values: Voucher, shows: Setting['shows']) {
  const { BillAmount = '' } = values
  const isWhole = ![...taxes, ...notClaimed].some(key => shows(key) && values[key])
  if (isWhole || !amount(BillAmount)) return BillAmount
  const less = sum(notClaimed.filter(shows).map(key => values[key]))
  return billWithTaxes(values, shows).minus(less).toFixed(decimals())
}

/** Whether the user claims another amount than the one that follows from the others. */
export const isOwnClaim = (values: Voucher, shows: Setting['shows']) =>
  !!values.ClaimAmount && !amount(values.ClaimAmount)?.eq(amount(claimable(values, shows)) ?? -1)

/** The claim is for what can be claimed of the bill, until the user enters another amount. */
export const claimProposed: ClaimRule = {
  reads: ['BillAmount', ...taxes, ...notClaimed],
  applies(setting) {
    const { shows, isClaimTyped } = setting
    const isFree = shows('BillAmount') && !shows('ChildNameEducation') && !rateTimesDistance.applies!(setting)
    return isFree && !isClaimTyped
  },
  gives: (values, { shows }) => ({ ClaimAmount: claimable(values, shows) }),
}

/** A child's balance is claimed no further than the bill goes. */
export const childsClaim: ClaimRule = {
  reads: ['BillAmount', 'ChildBalance'],
  applies: ({ shows }) => shows('ChildNameEducation'),
  gives({ BillAmount, ChildBalance }) {
    if (!ChildBalance) return {}
    const bill = amount(BillAmount)
    return { ClaimAmount: bill?.lt(ChildBalance) ? bill.toFixed(decimals()) : ChildBalance }
  },
}

export const mobileSubtraction: ClaimRule = {
  reads: ['BillAmount', 'OtherAmountSubs'],
  applies: ({ typeName, shows }) => typeName === 'Mobile' && shows('BillAmount'),
  gives: ({ BillAmount, OtherAmountSubs }) => ({
    ClaimAmount:
      amount(BillAmount)
        ?.minus(sum([OtherAmountSubs]))
        .toFixed(decimals()) ?? '',
  }),
  locks: ['ClaimAmount'],
}

export const ratePerUnit: ClaimRule = {
  reads: ['ClaimAmount', 'AppliedUnits'],
  applies: ({ shows }) => shows('AppliedUnits') && shows('FuelRate'),
  gives({ ClaimAmount, AppliedUnits }) {
    const units = amount(AppliedUnits)
    return { FuelRate: (units?.gt(0) ? sum([ClaimAmount]).div(units) : zero).toFixed(2) }
  },
}

/** A month that has yet to come was meant for the last year. */
export const isYetToCome = (month: number, year: ClaimYear) => firstOfClaimMonth(month, year) > today()

/** Keeps the claim date within the bill month. That of a month which has yet to come is left to the user. */
export const claimDateChanged: ClaimRule = {
  reads: ['BillMonth'],
  gives({ BillMonth, ClaimDate = '' }, { year }) {
    const month = Number(BillMonth)
    if (!month || month === Number(ClaimDate.slice(5, 7))) return {}
    return { ClaimDate: isYetToCome(month, year) ? '' : firstOfClaimMonth(month, year) }
  },
}

/**
 * What was typed for an amount, and isn't one: 4500 behind 5000.00, or "1.500", which many mean for fifteen hundred. The
 * check names it.
 */
const isSlip = (text: string) =>
  amount(text) ? (text.split('.')[1] ?? '').length > decimals() : /\d/.test(text)

/** An amount as its field shows it once it is left. A slip stays. */
export function normalised(text = '', { isWhole = false } = {}) {
  const typed = amount(text)
  if (isSlip(text) || (!typed && !isWhole)) return text
  return (isWhole ? (typed?.gt(0) ? typed.round(0) : zero) : typed!).toFixed(decimals())
}

const roundDown = 0

/** By how much a voucher takes its day beyond the balance, after the day's earlier vouchers and their excesses. */
export function excessOf(voucher: Voucher, earlier: Voucher[], balance: Money, { isWhole = false } = {}) {
  const counted = (value: Money) => (isWhole ? value.round(0, roundDown) : value)
  const excess = counted(vouchersTotal([...earlier, voucher]))
    .minus(counted(balance))
    .minus(sum(earlier.map(({ ExcessAmount }) => ExcessAmount)))
  return (excess.gt(0) ? excess : zero).toFixed(decimals())
}
