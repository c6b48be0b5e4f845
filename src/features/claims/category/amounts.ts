import { textMessages } from '#base/texts'
import { amount, sum } from '#ui/money'
import { numeric } from '#ui/numeric'
import { decimals } from '../core/money'
import { personalCar, type Voucher } from '../core/vouchers'
import {
  type ClaimRule,
  claimFollowsBill,
  distanceAmount,
  gstTotal,
  mobileSubtraction,
  ratePerUnit,
  rateTimesDistance,
} from '../form/rules'
import { type Answer, otherCar } from '../form/variants'

/** Sub-types that the companies' masters hold under fixed ids. */
const tour = '19'
const ownVehicle = '21'

const isPriced = (values: Voucher) => !!distanceAmount(values)?.gt(0)

/** Beside a rate and a distance, the amount "subtracted" is added. */
const distanceAndOtherAmount: ClaimRule = {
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

const rateOfKnownUnits: ClaimRule = {
  ...ratePerUnit,
  gives: (values, setting) =>
    amount(values.ClaimAmount) && amount(values.AppliedUnits)
      ? ratePerUnit.gives(values, setting)
      : { FuelRate: '' },
}

export const amountRules = [
  rateTimesDistance,
  claimFollowsBill,
  mobileSubtraction,
  gstTotal,
  distanceAndOtherAmount,
  rateOfKnownUnits,
]

function tourExtras(voucher: Voucher) {
  // The servers hand the amount added back as the other amount.
  const { OtherAmount, OtherAmountAddition = OtherAmount, AlchohalicAmount } = voucher
  const { AccommodationAmount, FoodAmount, DailyAllowancesAmount } = voucher
  return sum([OtherAmountAddition, AccommodationAmount, FoodAmount, DailyAllowancesAmount]).minus(
    sum([AlchohalicAmount]),
  )
}

/** The claim amount with the agent's charges and a tour's extras; nothing where these make no difference. */
export function claimedTotal(voucher: Voucher) {
  const extras = sum([voucher.AgentCharges, voucher.ClaimSubTypeID === tour ? tourExtras(voucher) : 0])
  return extras.eq(0) ? undefined : amount(voucher.ClaimAmount)?.plus(extras)
}

export const checkFuelUnits = numeric({ whole: 3, decimals: 3 })

export function onCarTypeChange({ CarNo }: Voucher, carType?: string): Answer | undefined {
  if (carType !== 'Self') return otherCar({ CarNo })
  return {
    values: { CarNo: personalCar },
    notice: { title: textMessages.messageTitle.ohSnapTitle, message: 'It will be taxable.' },
  }
}
