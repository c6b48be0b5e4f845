import { html, t } from '#frame/view'
import { relievingBounds } from './dates'
import { actedOn } from './rules'
import { TransactionPopup, tellAsIs } from './transactionPopup'
import type { TransferOrderStatus } from './transactions.server'

/** Relieves the employees of an order from their present place. */
export default class RecommendationPopup extends TransactionPopup {
  protected readonly heading = 'Relieving'
  protected readonly actions = { approve: 'Relieve', reject: 'Reject' }
  protected override readonly boundsOf = relievingBounds
  protected override readonly followsRelieving = false

  private get alerts() {
    return [...new Set(this.employees.map(({ alertMsg }) => alertMsg.trim()).filter(Boolean))]
  }

  override async init() {
    for (const message of this.alerts) if (!this.signal.aborted) await tellAsIs(t(message))
  }

  /** Here the status 1 means recommended: the relieving is still to come. */
  protected override get isOpen() {
    return true
  }

  protected override get isEditable() {
    return !this.alerts.length
  }

  /** The choice starts on the day after the relieving, but the same day passes. */
  protected override get binding() {
    return { directedReportingDate: { max: this.bounds!.directedReportingDate.max } }
  }

  protected override async ownPart(status: TransferOrderStatus) {
    const named = actedOn(this.employees, this.options.transaction.statusID, status)
    if (named.length < this.employees.length)
      await tellAsIs(
        t('Transaction will be proceed within 2 days by upload authority for next relieving process.'),
      )
    return named.length ? { EmployeeCodes: named.map(({ employeeCode }) => employeeCode) } : undefined
  }

  protected override fields() {
    return html`
      ${this.alerts.map(message => html`<p class="box py-2"><i class="bi bi-lock"></i>${t(message)}</p>`)}
      ${super.fields()}`
  }
}
