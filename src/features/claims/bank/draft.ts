import type { DraftVariant } from '../form/variants'

/** What the bank's forms have in common while a voucher is entered. */
export const bankDraft: DraftVariant = {
  masters: 'combined',
  travelRules: 'Approver',
  rules: [],
  wholeRupees: [],
  checks: [],
  childNeedsDate: true,
}
