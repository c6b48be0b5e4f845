/*
 * Lets an employee accept or decline their own transfer order, on top of the shared transaction
 * popup. The getters decide whether the order can still be answered and whether a remark is
 * needed, `ownPart` asks for confirmation with the place and the days on show, and `more` lists
 * the approvers by level.
 */
import { dotted } from '#base/lines'
import { approverCards } from '#features/career/positions/transfer/approverCard'
import { confirm } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { ownOrderBounds } from './dates'
import { byLevel, needsRemark } from './rules'
import { TransactionPopup } from './transactionPopup'
import { approved, type TransferOrderStatus } from './transactions.server'

/** An order before the employee whom it moves. */
export default class MyTransferOrderAdminPopup extends TransactionPopup {
  protected readonly heading = 'Transfer order'
  protected readonly actions = { approve: 'Accept', reject: 'Decline' }
  protected override readonly boundsOf = ownOrderBounds
  protected override readonly joiningTime = 'With joining time'

  protected override get isOpen() {
    // The last entry that has an approver status decides; the transaction's own status counts only
    // where no entry has one. The order is open unless that status is `approved`.
    const own = this.employees.findLast(({ approverStatus }) => approverStatus)?.approverStatus
    return (own ?? this.options.transaction.statusID) !== approved
  }

  protected override get isRemarkRequired() {
    return needsRemark(this.stored)
  }

  /** The answer holds for good, so the place and the day are read once more. */
  protected override async ownPart(status: TransferOrderStatus) {
    const { toPositionCode, toPositionDescription, toBranch, effectiveDate } = this.stored
    const { relievingDate, directedReportingDate } = this.shown
    const isAccepted = status === approved
    // Rows without a value are left out of the message below.
    const known = {
      'To position': dotted(toPositionCode, toPositionDescription, toBranch),
      'Relieving date': dayText(relievingDate),
      'Directed reporting date': dayText(directedReportingDate || effectiveDate),
    }
    const answer = await confirm({
      title: t(isAccepted ? 'Accept this transfer order?' : 'Decline this transfer order?'),
      message: Object.entries(known)
        .filter(([, value]) => value)
        .map(([label, value]) => `${t(label)}: ${value}`)
        .join('\n'),
      btnText: t(isAccepted ? 'Accept' : 'Decline'),
      isDanger: !isAccepted,
    })
    // Agreement adds no fields, hence the empty object; a falsy answer is passed on as it is.
    return answer && {}
  }

  protected override more() {
    return byLevel(this.options.details.approverDetails).map(
      ({ level, approvers }, index) => html`
        ${index ? html`<hr class="my-0" />` : nothing}
        ${approverCards(level ? `${t('Approvers of level')} ${level}` : t('Approvers'), approvers)}`,
    )
  }
}
