/*
 * Lists colleagues' encashment requests as cards and sends the user's answer. Approving asks for a
 * plain confirmation and sends an empty remark, while rejecting goes through a dialog that takes
 * the remark. Both end in decide, which posts the answer and loads the list again. No card is
 * removed by hand, so a decided request leaves once the server no longer lists it.
 */
import { inOneLine } from '#base/lines'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { updateNotificationCount } from '#session/pendingActions'
import { askRemark } from '#ui/askRemark'
import { facts } from '#ui/facts'
import { money } from '#ui/money'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { type EncashmentToDecide, getApproveReject, getEncashmentEmpList } from './encashment.server'
import { ordinalDate } from './ordinalDate'

const nameOf = ({ employeeName, encashType }: EncashmentToDecide) => inOneLine(employeeName, encashType)

/** The colleagues' requests that wait for the user. */
export default class EncashmentsToDecide extends View<{ first?: string }> {
  private requests = new Fetched(this, getEncashmentEmpList)

  private async approve(request: EncashmentToDecide) {
    const { transactionID } = request
    const question = {
      title: t('Do you want to approve the leave encashment?'),
      message: nameOf(request),
      btnText: t('Approve'),
    }
    if (await confirm(question)) await this.decide({ transactionID, approveReject: 'approve', remark: '' })
  }

  /**
   * The remark is demanded where the request says so and merely offered otherwise. The sending is
   * handed to the dialog as a function that returns its promise, so the dialog can wait for the
   * outcome, and a refusal does not lose the remark.
   */
  private reject(request: EncashmentToDecide) {
    const { transactionID, isRemarkMandatory } = request
    const question = {
      title: t('Do you want to reject the leave encashment?'),
      message: nameOf(request),
      about: `encashment ${transactionID}`,
      btnText: t('Reject'),
      isDanger: true,
      remark: isRemarkMandatory ? ('required' as const) : true,
    }
    const send = (remark: string) => this.decide({ transactionID, approveReject: '', remark })
    return askRemark(this, question, send)
  }

  private async decide(decision: Parameters<typeof getApproveReject>[0]) {
    // A failure passes through finally after the reload has started, so the lines below run only
    // for a decision that went through.
    await getApproveReject(decision).finally(() => {
      // After a refusal too: a colleague may have decided.
      this.requests.load()
    })
    toastrMessage({ type: 'success', message: decision.approveReject ? t('Approved') : t('Rejected') })
    // The decision stands even if the new count can't be had, so that failure is swallowed.
    updateNotificationCount().catch(() => {})
  }

  /** The one that the user comes for stands on top. */
  private inOrder(requests: EncashmentToDecide[]) {
    // Two filters keep the given order among the rest: with "b" as the first, a, b, c becomes b,
    // a, c. Without a match nothing moves.
    const isFirst = ({ transactionID }: EncashmentToDecide) => transactionID === this.options.first
    return [...requests.filter(isFirst), ...requests.filter(request => !isFirst(request))]
  }

  override render() {
    return this.requests.show(
      requests => html`<div class="stack">${this.inOrder(requests).map(request => this.card(request))}</div>`,
      { empty: { title: t('Nothing to decide'), text: t('Requests for leave encashment appear here.') } },
    )
  }

  private card(request: EncashmentToDecide) {
    const { employeeName, employeePhoto, encashType, noOfDays, amount, appliedDate } = request
    return html`
      <article class="card card-body">
        <div class="item p-0 mb-2">
          ${avatar(employeeName, employeePhoto)}
          <span><b>${employeeName}</b><small>${inOneLine(encashType, ordinalDate(appliedDate))}</small></span>
        </div>
        <div class="mb-3">${facts({ Days: noOfDays, Amount: money(amount) })}</div>
        <div class="d-flex gap-2">
          <button class="btn btn-light flex-fill" @click=${() => this.reject(request)}>${t('Reject')}</button>
          <button class="btn btn-primary flex-fill" @click=${() => this.approve(request)}>${t('Approve')}</button>
        </div>
      </article>`
  }
}
