import { loading } from '#frame/loader'
import { aborted, ajaxErrorCall, isAborted } from '#server/errors'
import { needed } from '#server/reason'
import { amount, type Money, zero } from '#ui/money'
import type { ClaimInHand } from '../core/claimInHand'
import { getAttributeBaseId, getDailyEligibility, type LookUp } from '../core/eligibility.server'
import { askOnce } from '../core/remembered'
import type { TypeAndSubType } from '../core/request'
import { claimSubTypes, type SubType } from '../core/types.server'
import { type Voucher, vouchersTotal, voucherValue } from '../core/vouchers'
import { excessOf } from './rules'
import type { FormVariant } from './variants'

export const subTypesOf = (claim: ClaimInHand) =>
  askOnce(claim, ['subTypes', claim.typeId], () => claimSubTypes(claim.typeId, claim.year, needed))

/** The number of the claim's rules of one kind. Where it can't be had, the form goes on with 0. */
export const combinationOf = (claim: ClaimInHand, question: TypeAndSubType, subModule: string) =>
  askOnce(claim, ['combination', question, subModule], () => getAttributeBaseId(question, subModule)).catch(
    error => {
      if (isAborted(error)) throw error
      return 0
    },
  )

/** What the servers have left of the limit for a voucher's day, place and mode. */
export async function dayBalance(claim: ClaimInHand, subType: SubType, voucher: Voucher, lookUp?: LookUp) {
  const ofSubType = { ClaimTypeID: claim.typeId, ClaimSubTypeID: subType.claimSubTypeId }
  const combination = () => combinationOf(claim, ofSubType, 'ELIGIBILITY').finally(loading())
  const question = {
    ...ofSubType,
    ClaimDate: voucherValue(voucher, 'ClaimDate'),
    CityID: voucherValue(voucher, 'FromPlace'),
    TravelModeID: voucherValue(voucher, 'TravelMode'),
    FromDate: voucherValue(voucher, 'FromDate'),
    ToDate: voucherValue(voucher, 'ToDate'),
    CombinationID: lookUp ? 0 : await combination(),
  }
  const ask = () => getDailyEligibility(question, { isShared: subType.eligibilityDeduct, lookUp })
  return askOnce(claim, ['day', question, lookUp], ask)
}

/** Those of the vouchers that have this one's day and sub-type. */
export const ofSameDay = (vouchers: readonly Voucher[], { ClaimDate, ClaimSubTypeID }: Voucher) =>
  vouchers.filter(other => other.ClaimDate === ClaimDate && other.ClaimSubTypeID === ClaimSubTypeID)

/** What a claim's other vouchers leave of the day's balance for this one. */
export function leftFor(
  voucher: Voucher,
  others: Voucher[],
  balance: Money,
  { eligibilityDeduct }: Pick<SubType, 'eligibilityDeduct'>,
) {
  const counting = eligibilityDeduct
    ? others.filter(({ ClaimDate }) => ClaimDate === voucher.ClaimDate)
    : ofSameDay(others, voucher)
  const left = balance.minus(vouchersTotal(counting))
  return left.gt(0) ? left : zero
}

/** The vouchers with their excesses worked out anew, for the days of the `touched` ones. */
export async function withExcesses(
  claim: ClaimInHand,
  { dailyLimit }: FormVariant,
  vouchers: Voucher[],
  touched: Voucher[],
) {
  if (!dailyLimit) return vouchers
  const settled: Voucher[] = []
  for (const voucher of vouchers) {
    const isOpen = 'ExcessAmount' in voucher && ofSameDay(touched, voucher).length > 0
    const subType = isOpen ? await subTypeOf(claim, voucher) : undefined
    const hasExcess = subType && dailyLimit.beyond(claim.type, subType) === 'excess'
    const balance = hasExcess && amount(voucher.ClaimAmount) && (await dayBalance(claim, subType, voucher))
    const earlier = ofSameDay(settled, voucher)
    const ExcessAmount = balance ? excessOf(voucher, earlier, balance, dailyLimit) : ''
    settled.push(hasExcess ? { ...voucher, ExcessAmount } : voucher)
  }
  return settled
}

async function subTypeOf(claim: ClaimInHand, { ClaimSubTypeID }: Voucher) {
  // Until its excesses are known, the claim must not be sent.
  const subTypes = await subTypesOf(claim)
    .finally(loading())
    .catch(async error => {
      if (!isAborted(error)) await ajaxErrorCall(error)
      throw aborted()
    })
  return subTypes.find(({ claimSubTypeId }) => claimSubTypeId === ClaimSubTypeID)
}
