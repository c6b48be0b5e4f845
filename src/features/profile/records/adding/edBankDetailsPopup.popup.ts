/*
 * Sets how the form of a new bank account words its faults and what it asks to be confirmed.
 */
import { notValid } from '../../form/faults'
import type { FormKind } from '../../form/profileForm'
import { AddRecord } from './addRecord'

/** Adds a bank account. */
export default class EdBankDetailsPopup extends AddRecord {
  protected readonly kind: FormKind = {
    namesEmployee: true,
    wording: { missing: notValid, wrong: notValid },
    // Asked for wherever an AccountNo field is configured, even when the payment mode is a cheque.
    declaration: answers =>
      !!answers.field('AccountNo') &&
      'I confirm that all CIF/Accounts pertaining to myself has been captured in HRMS.',
  }
}
