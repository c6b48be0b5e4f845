/*
 * Puts together the checks for one voucher, in the order in which they are to run. The claim
 * code's rules and the voucher's place in the claim decide which of them count; one that doesn't
 * count stays in the list and finds no fault.
 */
import { amount, typedAmount } from '#ui/money'
import {
  attachmentGiven,
  billAmountValid,
  type Check,
  type ClaimEntry,
  checkOf,
  claimAmountValid,
  claimDateEnabled,
  claimDateGiven,
  claimWithinBill,
  datesInOrder,
  mandatoryGiven,
} from '../../form/checks'
import { sumAccount } from './amounts'
import type { CodeRules } from './claimCodes'
import { configDateValidation } from './dates'

/**
 * The last comparison gives `false` where there is no fault, so 99999999 itself passes. A 0 is
 * told apart from -5, which gets the message for negative amounts.
 */
const otherTaxValid = checkOf('OtherTax', text => {
  const tax = typedAmount(text)
  if (tax === 'invalid') return 'Please provide valid other tax.Only number is accepted'
  if (tax === 'empty' || tax.eq(0)) return 'Other tax cannot be zero!'
  if (tax.lt(0)) return 'Other tax should be greater than 0.'
  return tax.gt(99_999_999) && 'Other tax should be less than 99999999.'
})

/**
 * Only the length counts once there is a number: 14 or 16 characters fail, 15 pass.
 */
const imeiValid = checkOf('ImeiNumber', number => {
  if (!number) return 'IMEI Number is mandatory.'
  return number.length !== 15 && 'Please enter valid IMEI Number.'
})

/**
 * A rule that is missing gives `undefined`, and then the check runs.
 */
const unless =
  (passes: (entry: ClaimEntry) => boolean | undefined, check: Check): Check =>
  entry =>
    passes(entry) ? [] : check(entry)

/** The IMEI number has its own check. */
const othersGiven: Check = entry =>
  mandatoryGiven({ ...entry, fields: entry.fields.filter(({ key }) => key !== 'ImeiNumber') })

/** What a voucher must pass to be added, in turn. */
export const validatesInputes = (
  { isCombined, isHandset, isPriced }: CodeRules,
  isFirstVoucher: boolean,
): Check[] => [
  claimDateGiven,
  otherTaxValid,
  billAmountValid,
  unless(({ values }) => isCombined && amount(values.ClaimAmount)?.eq(0), claimAmountValid),
  // A priced claim has its taxes on top of the cost.
  unless(() => isPriced, claimWithinBill),
  unless(() => isHandset && !isFirstVoucher, imeiValid),
  othersGiven,
  claimDateEnabled,
  datesInOrder,
  checkOf('ConfigDate', (_, { values }) => configDateValidation(values)),
  checkOf('InsuranceAmount', (_, { values }) => sumAccount(values)),
  attachmentGiven,
]
