/*
 * Decides what a claim field lets the user type. typingOf looks the key up first and turns to the
 * claim type's rules and the field's kind only for keys that aren't listed, so a listed field has
 * the same typing under all rules.
 */
import { t } from '#base/translate'
import { numeric } from '#ui/numeric'
import { allowing, atMost, capitals, digits, inTurn, type Typing, without } from '#ui/typing'
import type { ClaimField } from '../../core/fields'
import { decimals } from '../../core/money'
import {
  billNumber,
  billText,
  CostFieldValidation,
  isValidAmount,
  minValueAllowed,
  plainText,
  testRemarkForSpclChar,
} from '../filters'
import type { CodeRules } from './claimCodes'

/**
 * The Z has to be in the fourteenth of the 15 places, and capitals are needed: 27ABCDE1234F1Z5
 * passes. A missing text fails.
 */
export const isGstin = (text = '') => /^\d{2}[A-Z]{5}\d{4}[A-Z][1-9A-Z]Z[\dA-Z]$/.test(text)

export const gstinLength = 15

/**
 * Capitals come first, or the filter would drop small letters; the cut comes last, so that hyphens
 * use up no places.
 */
const onChangeGSTIN = inTurn(text => text.trim(), capitals, without(/[^A-Z\d]/), atMost(gstinLength))

const mobileStart = (number: string) =>
  /^[6-9]/.test(number) ? '' : t('Please enter a mobile number that starts with 6, 7, 8 or 9.')

const validateMobileNo = inTurn(
  digits,
  Object.assign((text: string) => text, { fault: mobileStart }),
)

/**
 * Spaces are let in between words, but a lone one counts as empty.
 */
const validateName = (allowed: RegExp) => inTurn(allowing(allowed), text => (text === ' ' ? '' : text))

const byKey: Record<string, Typing | undefined> = {
  Remarks: testRemarkForSpclChar,
  GSTINOfVendor: onChangeGSTIN,
  MobileNumber: validateMobileNo,
  ImeiNumber: digits,
  DoctorName: validateName(/[A-Za-z.\s]/),
  BillIssuePersonName: validateName(/[A-Za-z.\s]/),
  DoctorDegree: validateName(/[A-Za-z\d.,\s]/),
  TotalSpecsCost: CostFieldValidation,
  OtherAmount: minValueAllowed,
  ExcessAmount: minValueAllowed,
  // It may be larger than any other amount, and has checks of its own.
  OtherTax: numeric({ decimals, min: -Infinity }),
}

/** What a field lets in; nothing where its kind says that. */
export function typingOf(
  { key, kind }: Pick<ClaimField, 'key' | 'kind'>,
  rules: CodeRules,
  ofBill?: () => number,
): Typing | undefined {
  if (byKey[key]) return byKey[key]
  // ofBill is passed on uncalled.
  if (key === 'BillAmount') return rules.isPriced ? CostFieldValidation : isValidAmount({ decimals: ofBill })
  if (kind === 'amount') return isValidAmount({ hasMinus: true })
  if (kind !== 'text') return
  if (rules.hasBillNumberRule) return key === 'BillNo' ? billNumber : billText
  return key === 'Address' ? allowing(/[A-Za-z\d. ]/) : plainText
}
