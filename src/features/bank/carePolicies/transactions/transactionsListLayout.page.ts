/*
 * Lists transactions page by page as cards, each with its facts and its buttons. The search text
 * steers everything: while it is empty the handed policy's transactions are listed, otherwise the
 * matches in all policies. A changed search loads the list anew, and closing a transaction's sheet
 * refreshes it.
 */
import { showPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { getAmountInrFraction } from '#ui/money'
import { Paged } from '#ui/paged'
import { TypedSearch } from '#ui/typedSearch'
import { policyBadge } from '../policyBadge'
import { policyTitle } from '../policyCodes'
import { type ChosenPolicy, PolicyPage } from '../policyPage'
import { formButton, isPaid, receiptButton } from './documents'
import { dateFacts } from './transactionFacts'
import { getPolicyWiseTransaction, policyPaging, type TransactionRow } from './transactions.server'

/** The user's transactions of one policy, or those of any policy that a search finds. */
export default class TransactionsPage extends PolicyPage {
  /**
   * `transactions` is set after this field, so it may be read only when the callback runs, not
   * while the page is being built.
   */
  private search: TypedSearch = new TypedSearch(this, () => this.transactions.load())
  /**
   * The search text is read at each request, so one pager serves both the policy's list and the
   * search.
   */
  private transactions = new Paged(
    this,
    page => getPolicyWiseTransaction(this.search.text, this.handed.policyId, page),
    policyPaging,
  )

  /**
   * The refresh waits for the popup's promise; should that reject, the list stays as it was.
   */
  private async viewRequest(transactionId: Id) {
    await showPopup('transactionDetails', { transactionId })
    this.transactions.refresh()
  }

  /**
   * An arrow function, as it is passed on to `show` by itself and still needs `this` for the View
   * button.
   */
  private row = (row: TransactionRow) => {
    const { transactionId, policyCode } = row
    // Without a year, 'Ambra Elite ' is trimmed to 'Ambra Elite'. The title also names the card
    // for screen readers.
    const title = `${row.policyName || policyTitle(policyCode)} ${row.calenderDescription}`.trim()
    const premium = getAmountInrFraction(row.payablePremium)
    return html`<article class="card card-body gap-3" aria-label=${title}>
      <div>
        <b>${title}</b>
        <div class="d-flex flex-wrap align-items-center justify-content-between gap-2">
          <small>${premium ? `${t('Premium')} ${premium}` : `${t('Transaction')} ${transactionId}`}</small>${policyBadge(row)}
        </div>
      </div>
      ${facts(dateFacts(row), { isInPairs: true, missing: '-' })}
      <div class="d-flex flex-wrap gap-2">
        <button class="btn btn-light flex-fill px-3" @click=${() => this.viewRequest(transactionId)}>${t('View')}</button>
        ${formButton(transactionId, policyCode)} ${isPaid(row) ? receiptButton(transactionId) : nothing}
      </div>
    </article>`
  }

  protected content({ policycode }: ChosenPolicy) {
    // The same text that chooses the request chooses the heading and the empty message, so they
    // agree.
    const isSearching = !!this.search.text
    const empty = isSearching
      ? { title: t('No transaction found') }
      : { title: t('No transactions yet'), text: t('Your enrolments in this policy appear here.') }
    return html`<main class="app-main">
      ${this.search.show(t('Search all policies'))}
      <div class="head mt-0">
        <h2>${isSearching ? t('Found in all policies') : policyTitle(policycode)}</h2>
      </div>
      ${this.transactions.show(this.row, { className: 'stack', empty })}
    </main>`
  }
}
