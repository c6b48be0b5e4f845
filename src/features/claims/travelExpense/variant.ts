/*
 * Sets up the shared claim form for stored travel-expense claims: where its fields come from,
 * which checks a voucher must pass and what its card shows. The voucher list uses it without a
 * record, the entry page with the voucher being changed.
 */
import { trfFieldConfiguration } from '../core/fields.server'
import type { Voucher } from '../core/vouchers'
import {
  attachmentGiven,
  billAmountGiven,
  claimAmountValid,
  claimDateGiven,
  claimWithinBill,
  mandatoryGiven,
} from '../form/checks'
import { claimProposed } from '../form/rules'
import type { FormVariant } from '../form/variants'

/** The form of a stored travel-expense claim; `currentRecord` is the voucher that it opens with. */
export const storedTravelExpense = (currentRecord?: Voucher): FormVariant => ({
  // The sub-type of the voucher that was passed goes before the one in the question, which counts
  // when there is no such voucher.
  getFields: question =>
    trfFieldConfiguration(question, {
      Year: '',
      ClaimSubTypeID: currentRecord?.ClaimSubTypeID ?? question.ClaimSubTypeID,
    }),
  getPeriod: async () => undefined,
  masters: 'combined',
  alwaysListed: ['PaymentId'],
  travelRules: 'Approver',
  rules: [claimProposed],
  wholeRupees: [],
  checks: [
    claimDateGiven,
    billAmountGiven,
    claimWithinBill,
    claimAmountValid,
    mandatoryGiven,
    attachmentGiven,
  ],
  // The sub-type stays open to change, also for a voucher that is already stored.
  locksSubType: () => false,
  keepsUnshown: true,
  bill: { photo: { quality: 90, width: 1024, height: 1024 }, isPhotoOnly: true },
  cardKeys: [
    'ClaimDate',
    'ClaimAmount',
    'BillAmount',
    'Remarks',
    'FilePath',
    'BillNo',
    'ClaimMonth',
    'CarNo',
    'CarType',
    'BillIssuePersonName',
  ],
  sendsPaymentType: false,
})
