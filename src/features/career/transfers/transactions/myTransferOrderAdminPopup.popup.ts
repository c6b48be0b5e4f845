import { approverCards } from '#features/career/positions/transfer/approverCard'
import { html, nothing, t } from '#frame/view'
import { ownOrderBounds } from './dates'
import { byLevel, needsRemark } from './rules'
import { TransactionPopup } from './transactionPopup'
import { approved } from './transactions.server'

/** An order before the employee whom it moves. */
export default class MyTransferOrderAdminPopup extends TransactionPopup {
  protected readonly heading = 'Transfer order'
  protected readonly actions = { approve: 'Accept', reject: 'Decline' }
  protected override readonly boundsOf = ownOrderBounds

  protected override get isOpen() {
    const own = this.employees.findLast(({ approverStatus }) => approverStatus)?.approverStatus
    return (own ?? this.options.transaction.statusID) !== approved
  }

  protected override get isRemarkRequired() {
    return needsRemark(this.stored)
  }

  protected override more() {
    return byLevel(this.options.details.approverDetails).map(
      ({ level, approvers }, index) => html`
        ${index ? html`<hr class="my-0" />` : nothing}
        ${approverCards(level ? `${t('Approvers of level')} ${level}` : t('Approvers'), approvers)}`,
    )
  }
}
