/*
 * Shows one transaction in a sheet, with its branch as the last group of facts. Two requests feed
 * it: the transaction is fetched by the given id, and the account number in that reply leads to
 * the branch. Each keeps its own loading and error state, so the sheet can be read while the
 * branch is still on its way or has failed.
 */
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { failureText } from '#server/servers'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { branchFacts } from '../branchProperties'
import { policyBadge } from '../policyBadge'
import { policyTitle } from '../policyCodes'
import { formButton, isPaid, receiptButton } from './documents'
import { factGroup, transactionFacts } from './transactionFacts'
import { getFullTransactionDetails, getMasterProperties, type PolicyTransaction } from './transactions.server'

/** One transaction in full, with its form and its receipt. */
export default class TransactionDetails extends View<{ transactionId: Id }> {
  private transaction = new Fetched(this, () => getFullTransactionDetails(this.options.transactionId))
  /**
   * The account is undefined until the transaction has loaded, so the branch can't be asked for
   * before it.
   */
  private branch = new Following(
    this,
    () => this.transaction.value?.detail.accountNumber,
    account => getMasterProperties(account, this.transaction.value?.detail.policyId),
  )

  private branchPart() {
    const { value = [], error, isLoading } = this.branch
    // A failure fills this group only; the facts above it stay.
    if (error) return html`${failedLine(this.branch, failureText(error))}`
    return isLoading ? loadingRows(1) : facts(branchFacts(value), { isInPairs: true })
  }

  private body(transaction: PolicyTransaction) {
    const { detail } = transaction
    return html`
      <div class="d-flex flex-wrap align-items-center justify-content-between gap-2 mb-3">
        <h2>${detail.policyName || policyTitle(detail.policyCode)}</h2>
        ${policyBadge(detail)}
      </div>
      ${transactionFacts(transaction)} ${factGroup('Branch', this.branchPart())}`
  }

  override render() {
    const { transactionId } = this.options
    // Undefined until the transaction has loaded, which leaves out the foot: its buttons depend on
    // the policy code and the status.
    const detail = this.transaction.value?.detail
    return sheet(this, {
      title: `${t('Transaction')} ${transactionId}`,
      body: this.transaction.show(transaction => this.body(transaction)),
      isForReading: true,
      foot:
        detail &&
        html`<div class="d-flex flex-wrap gap-2">
          ${formButton(transactionId, detail.policyCode)}
          ${isPaid(detail) ? receiptButton(transactionId) : nothing}
        </div>`,
    })
  }
}
