import { amount, sum, typedAmount, zero } from '#ui/money'
import { atMost, inTurn, type Typing, without } from '#ui/typing'
import { remarksLimit } from '../../bank/filters'
import { isShown } from '../../core/fields'
import { decimals } from '../../core/money'
import {
  attachmentGiven,
  billAmountGiven,
  type Check,
  checkOf,
  claimAmountValid,
  mandatoryGiven,
} from '../../form/checks'

interface Month {
  ID: number
  IsApplicable: boolean
}

/** A month waits for the one before it, unless it is the first of the list. Gives the one with which to begin. */
export function firstInTurn<M extends Month>(month: M, months: M[]): M {
  const before =
    month !== months[0] && months.find(({ ID, IsApplicable }) => ID === month.ID - 1 && IsApplicable)
  return before ? firstInTurn(before, months) : month
}

export const checkRemarksCharCount: Typing = inTurn(without(/[^\w @,"?.;/:=&%'*+-]/), atMost(remarksLimit))

/** An amount once its field is left. What rounds to no rupee is none. */
export function convertToFloat(text: string) {
  const value = amount(text)
  return (value?.round().gt(0) ? value : zero).toFixed(decimals())
}

export const defaultClaimAmount = (bill?: string, tax?: string) => sum([bill, tax]).toFixed(decimals())

export const areSamePlace = (from = '', to = '') => !!from.trim() && from.trim() === to.trim()

const excessOrRecoveryGiven = checkOf('ExcessAmount', (text, { fields, values }) => {
  if (!isShown(fields, 'OtherAmount')) return undefined
  const both = [text, values.OtherAmount ?? ''].map(typedAmount)
  if (both.every(one => one === 'empty'))
    return 'Please enter value either in Excess Amt. Cr to P&L Account or Amount recovered from the officer field.'
  return (
    both.includes('invalid') &&
    'Please provide valid for Amount recovered from the officer field or Excess Amt. Cr to P&L Account field Only number is accepted'
  )
})

export const validatesInputes: Check[] = [
  billAmountGiven,
  excessOrRecoveryGiven,
  claimAmountValid,
  attachmentGiven,
  mandatoryGiven,
]
