import { textMessages } from '#base/texts'
import { amount, sum } from '#ui/money'
import { numeric } from '#ui/numeric'
import { personalCar, type Voucher } from '../core/vouchers'
import {
  type ClaimRule,
  childsClaim,
  claimFollowsBill,
  distanceAndOtherAmount,
  gstTotal,
  mobileSubtraction,
  ratePerUnit,
  rateTimesDistance,
} from '../form/rules'
import { type Answer, otherCar } from '../form/variants'

/** The companies' masters hold this sub-type under a fixed id. */
const tour = '19'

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
  childsClaim,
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
