/*
 * Builds two declaration texts for an enrolment: a plain string on the debit, where a dash
 * replaces an empty account number or amount, and a template for the nominee's consent.
 */
import { html } from '#frame/view'
import { type Amount, getAmountInrFraction } from '#ui/money'

// The bank's and the insurer's own wording, which is not translated.

export const debitDeclaration = (account: string | undefined, premium: Amount) =>
  `I hereby confirm that, I authorize to debit my mentioned account number ${account || '-'} ` +
  `for amount ${getAmountInrFraction(premium) || '-'}. ` +
  'I also confirm that sufficient balance available in this account for this payment'

/**
 * The caller checks the names first: the elite page leaves the consent out while the nominee or
 * the relation is blank.
 */
export const nomineeConsent = (member: string, nominee: string, relation: string) => html`
  I, Mr./Mrs./Ms. ${member} a retired employee / spouse of the deceased employee of the Bank do hereby assign the
  money payable by the “Ambra General Insurance Company Ltd.” in case of my death to Mr. / Mrs./ Ms.
  <b>${nominee}</b> Relation <b>${relation}</b> and further declare that his/her receipt shall be sufficient
  discharge of the company.’`
