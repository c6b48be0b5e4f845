/*
 * Shows one scholarship request in a sheet and lets an approver whose turn it is approve or reject
 * it with a remark. The fetched transaction feeds the body, the buttons and `inTurn`. That getter
 * steers the rest: the remark field, the pair of decision buttons and whether the sheet is for
 * reading all hang on its length. While nothing is loaded it is empty, so the sheet starts as one
 * to read, without a foot. A decision goes through the form, then a toast, and then the popup
 * closes.
 */
import { isOwnCode } from '#base/identity'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { isDraft } from '../rules'
import { downloadApplication } from './documents'
import { reasonOf, rejectionNote } from './rejection'
import { requestFacts } from './requestFacts'
import {
  approveTransaction,
  getTransactionDetail,
  type ScholarshipApprover,
  type ScholarshipTransaction,
} from './requests.server'
import { statusBadges, underProcess } from './statuses'
import '../scholarship.css'

/**
 * An approver who has written nothing gets "Not decided yet" while in turn, and no box at all
 * otherwise. An empty code also drops the brackets around it.
 */
const commentEntry = ({
  employeeName,
  employeeCode,
  positionDescription,
  levelId,
  comment,
  isCurrent,
}: ScholarshipApprover) => html`
  <li class="scholarship-comment ${isCurrent ? 'is-current' : ''}">
    <div class="item flex-wrap px-0">
      ${avatar(employeeName, faceOf(employeeCode))}
      <span><b>${employeeName} <span class="d-inline-block">${employeeCode && `( ${employeeCode} )`}</span></b><small>${positionDescription}</small></span>
      <small>${t('Level')} : ${levelId}</small>
    </div>
    ${comment || isCurrent ? html`<p class="box text-break py-2">${comment || t('Not decided yet')}</p>` : nothing}
  </li>`

/** One of them is enough. */
const waitedFor = ({ approvers }: ScholarshipTransaction) => approvers.filter(({ isCurrent }) => isCurrent)

/** A request to read; an approver whose turn it is decides on it here. */
export default class ViewRequestScholarship extends View<{
  tranId: Id
  isFromApproveReject?: boolean
}> {
  private transaction = new Fetched(this, () => getTransactionDetail(this.options.tranId))
  /**
   * The remark is required for an approval as much as for a rejection, since both are sent through
   * this form.
   */
  private form = new Form(this, { comment: '' }, ({ comment }) => ({
    comment: !comment && 'This field is required',
  }))

  /** Those on whom the request waits, where the user is here to decide as one of them. */
  private get inTurn() {
    // Worked out afresh on each read, so it follows the transaction without a copy that could grow
    // stale.
    const current = this.transaction.value ? waitedFor(this.transaction.value) : []
    // Both must hold: the popup was opened for deciding, and the user's own code is among those in
    // turn. An approver who opens it elsewhere just reads.
    const mayDecide = this.options.isFromApproveReject && current.some(one => isOwnCode(one.employeeCode))
    // Gives everyone in turn, not just the user; the callers need its length and the level of the
    // first entry.
    return mayDecide ? current : []
  }

  /**
   * Makes a click handler for one of the two decisions, so approving and rejecting differ in
   * nothing but `isApproved`. The `!` on `inTurn[0]` relies on `buttons` drawing these handlers
   * just where `inTurn` has an entry.
   */
  private deciding = (isApproved: boolean) => async () => {
    const message = await this.form.send(({ comment }) =>
      approveTransaction({
        transactionId: this.options.tranId,
        isApproved,
        comment,
        levelId: this.inTurn[0]!.levelId,
      }),
    )
    // The server's own message wins; the fixed sentence stands in where it is empty.
    toastAlert(t(message || 'Your decision is saved.'))
    this.close()
  }

  private approve = this.deciding(true)
  private reject = this.deciding(false)
  private print = () => downloadApplication(this.options.tranId)

  private body(transaction: ScholarshipTransaction) {
    const { detail, approvers } = transaction
    // An approver without a name appears by code: with "Asha" and a nameless 123 in turn this
    // gives "Asha or 123". With nobody in turn it is an empty string, which also keeps the waiting
    // line away.
    const names = waitedFor(transaction)
      .map(({ employeeName, employeeCode }) => employeeName || employeeCode)
      .join(` ${t('or')} `)
    // A draft has its first approver already.
    const isWaiting = names && detail.approvalStatusId === underProcess
    return html`<div class="form">
      <div class="d-flex flex-wrap align-items-center justify-content-between gap-2">
        <b>${detail.employeeName}</b>${statusBadges(detail)}
      </div>
      ${isWaiting ? html`<p class="small m-0">${t('Waits for {names}', { names })}</p>` : nothing}
      ${rejectionNote(reasonOf(transaction))} ${requestFacts(this.options.tranId, transaction)}
      ${approvers.length ? section({ title: t('Approvers') }, html`<ul class="list-unstyled mb-0">${approvers.map(commentEntry)}</ul>`) : nothing}
      ${
        this.inTurn.length
          ? html`${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('comment') })}
              <button class="btn btn-light" @click=${this.print}>${t('Download application')}</button>`
          : nothing
      }
    </div>`
  }

  /**
   * The order matters: whoever is in turn gets the decision buttons and finds the download beside
   * the remark instead. Of the others, a draft gets no button and any further request gets
   * "Print".
   */
  private buttons({ detail }: ScholarshipTransaction) {
    if (this.inTurn.length)
      return html`<button class="btn btn-danger flex-fill" @click=${this.reject}>${t('Reject')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.approve}>${t('Approve')}</button>`
    if (isDraft(detail)) return
    return html`<button class="btn btn-primary flex-fill" @click=${this.print}>${t('Print')}</button>`
  }

  override render() {
    const { value } = this.transaction
    // Stays undefined before loading and for a draft, and `foot` then leaves out its wrapper too.
    const buttons = value && this.buttons(value)
    return sheet(this, {
      title: `${t('Request')} ${this.options.tranId}`,
      body: this.transaction.show(transaction => this.body(transaction)),
      isForReading: !this.inTurn.length,
      foot: buttons && html`<div class="d-flex gap-2">${buttons}</div>`,
    })
  }
}
