/*
 * Shows a card for each loan in the separation's details, or an empty state if there are none. It
 * fetches nothing itself.
 */
import { html, t } from '#frame/view'
import { serverDay } from '#server/readDates'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { emptyState } from '#ui/states'
import type { Loan, SeparationDetails } from '../separation.server'
import { SeparationPage } from '../separationPage'

/**
 * The start date is read as a server day and put into words; if that gives no text, the date
 * appears as it was sent. A loan without a description is titled with the general word.
 */
const loanCard = (loan: Loan) => html`<article class="card card-body">
  <h2 class="mb-3">${loan.loanDesc || t('Loan')}</h2>
  ${facts(
    {
      'Loan amount': money(loan.loanApplied),
      'Paid back': money(loan.loanPaid),
      'EMI amount': money(loan.emiAmt),
      'No. of EMIs': loan.noOfEmi,
      'Start date': dayText(serverDay(loan.loanStartDate)) || loan.loanStartDate,
    },
    { isInPairs: true },
  )}
</article>`

/** The loans that the employee has still to settle. */
export default class LoanDetails extends SeparationPage {
  protected readonly viewLabel = 'e-Sep-LoanDetails'

  protected content({ loanDetails }: SeparationDetails) {
    return loanDetails.length
      ? html`<div class="stack">${loanDetails.map(loanCard)}</div>`
      : emptyState({ icon: icon('cash-coin'), title: t('No open loans') })
  }
}
