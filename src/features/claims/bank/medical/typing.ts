/*
 * Chooses which characters or amounts a medical field accepts, by its key, its kind and the claim
 * code. The officers' code gets filters of its own for bill numbers and free text.
 */
import { allowing, type Typing } from '#ui/typing'
import type { ClaimField } from '../../core/fields'
import {
  billNumber,
  billText,
  CostFieldValidation,
  isValidAmount,
  minValueAllowed,
  plainText,
  testRemarkForSpclChar,
} from '../filters'

export const medicalAmount = isValidAmount()

export const doctorsName = allowing(/[A-Za-z.()_\s]/)

export const validateName = allowing(/[A-Za-z_\s]/)

const isForOfficers = (claimCode?: string) => claimCode === 'MedicalReimbursement'

export const freeText = (claimCode?: string) => (isForOfficers(claimCode) ? billText : plainText)

/** What a voucher's field lets in. */
export function medicalTyping(
  { key, kind }: Pick<ClaimField, 'key' | 'kind'>,
  claimCode?: string,
): Typing | undefined {
  // Has to come before the test for amounts, which would otherwise take these two when their kind
  // is amount.
  if (key === 'OtherAmount' || key === 'ExcessAmount') return minValueAllowed
  // TotalSpecsCost gets the cost filter by its ending, ClaimAmount the general one.
  if (kind === 'amount') return key.endsWith('Cost') ? CostFieldValidation : medicalAmount
  if (kind === 'remark') return testRemarkForSpclChar
  if (key === 'billMemoNo' && isForOfficers(claimCode)) return billNumber
  if (key === 'nameOfSubDoctor' || (kind === 'text' && key.endsWith('Name'))) return validateName
  // A bill number outside the officers' code ends here as plain text; other kinds get no filter.
  return kind === 'text' ? freeText(claimCode) : undefined
}
