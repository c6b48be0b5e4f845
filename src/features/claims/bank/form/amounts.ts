import { amount, type Money, sum } from '#ui/money'
import { ownTaxes } from '../../core/fields'
import { decimals } from '../../core/money'
import type { Voucher } from '../../core/vouchers'
import { type ClaimRule, childsClaim, claimFollowsBill, gstTotal, rateTimesDistance } from '../../form/rules'
import type { Limit } from '../limit'
import type { SubModuleData } from '../setUp.server'

export const costFields = [
  'TotalSpecsCost',
  'BillAmount',
  'AppliedAmount',
  'TotalGSTonAppliedAmt',
  'PayableAmount',
  'PayableCGSTAmount',
  'PayableSCGSTAmount',
  'PayableIGSTAmount',
  'TotalGSTonPayableAmt',
  'ClaimAmount',
]

type Shows = (key: string) => boolean

/** The field in which the cost of a device or of spectacles is typed. */
export const costKeyOf = (shows: Shows) => (shows('TotalSpecsCost') ? 'TotalSpecsCost' : 'BillAmount')

interface Pricing {
  shows: Shows
  rates: Pick<SubModuleData, 'cgst' | 'sgst' | 'igst'>
  /** What is left of the eligibility. */
  cap?: Money
}

/** All that follows from a cost. A tax counts where its rate is on show. */
export function pricedAmounts(values: Voucher, { shows, rates, cap }: Pricing): Voucher {
  const shownRates = { CGST: rates.cgst, SGST: rates.sgst, IGST: rates.igst }
  const taxesOn = (base?: Money) =>
    Object.entries(shownRates).map(([key, rate]) =>
      base
        ?.times((shows(key) && rate) || 0)
        .div(100)
        .round(decimals()),
    )
  const cost = amount(values[costKeyOf(shows)])
  const payable = cap && cost?.gt(cap) ? cap : cost
  const [PayableCGSTAmount, PayableSCGSTAmount, PayableIGSTAmount] = taxesOn(payable)
  const gstOnCost = cost && sum(taxesOn(cost))
  const gstOnPayable = payable && sum(taxesOn(payable))
  const amounts = {
    ...shownRates,
    ...(shows('TotalSpecsCost') && { BillAmount: gstOnCost && cost.plus(gstOnCost) }),
    AppliedAmount: cost,
    TotalGSTonAppliedAmt: gstOnCost,
    PayableAmount: payable,
    PayableCGSTAmount,
    PayableSCGSTAmount,
    PayableIGSTAmount,
    TotalGSTonPayableAmt: gstOnPayable,
    ClaimAmount: gstOnPayable && payable.plus(gstOnPayable),
  }
  return Object.fromEntries(
    Object.entries(amounts).map(([key, value]) => [key, value?.toFixed(decimals()) ?? '']),
  )
}

/** The bill is in the foreign currency, the claim in rupees. */
const billTimesExchangeRate: ClaimRule = {
  reads: ['BillAmount', 'ExchangeRate'],
  applies: ({ shows }) => shows('ExchangeRate'),
  gives: ({ BillAmount, ExchangeRate }) => ({
    ClaimAmount:
      amount(BillAmount)
        ?.times(amount(ExchangeRate) ?? 1)
        .toFixed(decimals()) ?? '',
  }),
}

/** A bill is claimed no further than the eligibility goes. What somebody types for the claim itself is for the check. */
export const withinLimit = (limit: Limit): ClaimRule => ({
  reads: ['BillAmount', ...ownTaxes, 'Distance', 'ExchangeRate', 'FuelRate'],
  gives(values) {
    const most = limit(values)
    return most && amount(values.ClaimAmount)?.gt(most) ? { ClaimAmount: most.toFixed(decimals()) } : {}
  },
})

/** For the codes whose amounts are typed. */
export const typedAmountRules = (limit: Limit) => [
  rateTimesDistance,
  claimFollowsBill,
  childsClaim,
  gstTotal,
  billTimesExchangeRate,
  withinLimit(limit),
]

/** Of the other amount and the excess amount, the one that the value of its fellow shuts. */
export function excludedAmount({ OtherAmount, ExcessAmount }: Voucher, shows: Shows) {
  if (shows('InsuranceAmount')) return []
  if (OtherAmount) return ['ExcessAmount']
  return ExcessAmount ? ['OtherAmount'] : []
}

export function sumAccount({ InsuranceAmount, OtherAmount, ExcessAmount }: Voucher) {
  const parts = [sum([InsuranceAmount]), sum([OtherAmount])]
  return (
    parts.every(part => !part.eq(0)) &&
    !sum(parts).eq(sum([ExcessAmount])) &&
    'The addition of Insurance Settlement Amount & Amount recovered from the officer should be equal to Amt Credit to P&L Account'
  )
}
