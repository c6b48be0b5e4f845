/*
 * Shows one position transfer in a sheet and, while it waits, takes the approval or rejection of
 * it. The form starts from the details when the view is connected, and both buttons go through the
 * same sending method, which differs only by the type of decision. A saved decision is kept in
 * `outcome`, which from then on stands before the status and date of the details and makes the
 * sheet read-only without loading them again. After a refusal the form keeps what was entered, so
 * it can be corrected and sent once more.
 */
import { isDay } from '#base/days'
import { dotted } from '#base/lines'
import { decided, outdated, recount } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { decisionBadge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field, tick } from '#ui/field'
import { fold } from '#ui/fold'
import { Form } from '#ui/form'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { table } from '#ui/table'
import { ticked } from '#ui/tickRow'
import { checklistText } from '../pieces'
import { salaryGrid } from '../salary/salaryGrid'
import { fileLink, transferFiles } from '../transfer/files'
import { changedAttributes } from './changes'
import {
  approveRejectTransfer,
  isTransferWaiting,
  type TransferDecision,
  type TransferNotification,
} from './decision.server'
import { remarkFault } from './remark'

const attributeChanges = ({ attributeChanges: rows }: TransferNotification) =>
  table({
    label: t('Attribute change'),
    rows,
    columns: [
      { label: t('Attribute'), cell: row => row.attributeTypeDescription },
      { label: t('Current'), cell: row => row.oldValue || '-' },
      { label: t('New'), cell: row => row.newValue || '-' },
    ],
  })

/** A transfer before the person who decides on it; read-only once that is done. */
export default class PositionCodeTransferNotification extends View<{
  record: ApprovalRecord
  notification: TransferNotification
}> {
  /** What was decided here. */
  @state() private outcome?: { status: string; effectiveDate?: string }
  private files = transferFiles(this)
  /**
   * Tells the form's check which button was pressed; only an approval needs an effective date.
   */
  private isApproval = true
  /**
   * The remark is checked for both decisions, the date only for an approval. The check reads
   * `this.isApproval` when it runs, not when the form is made.
   */
  private form = new Form(
    this,
    { remark: '', effectiveDate: '', checked: [] as string[] },
    ({ remark, effectiveDate }) => ({
      effectiveDate: this.isApproval && !isDay(effectiveDate) && 'Please enter the effective date.',
      remark: remarkFault(remark),
    }),
  )

  /**
   * The date comes from the first transfer row, or starts empty where there is none. Items already
   * ticked on the server start ticked here, so a decision made without touching the checklist
   * still sends them.
   */
  override connectedCallback() {
    super.connectedCallback()
    const { transferPosEmpDetails, checklist } = this.options.notification
    this.form.reset({
      effectiveDate: transferPosEmpDetails[0]?.effectiveDate ?? '',
      checked: checklist
        .filter(({ isChecked }) => isChecked)
        .map(({ checklistName }) => checklistName)
        .sort(),
    })
  }

  /**
   * Asked anew at each render: setting `outcome` turns the fields, the checklist and the buttons
   * off at once, though the record and the details in the options still say that the transfer
   * waits.
   */
  private get canDecide() {
    return !this.outcome && isTransferWaiting(this.options.record, this.options.notification)
  }

  /**
   * Builds the body from the form as it stands at the moment of sending. LeaveRelocation and
   * ClaimRelocation are names of checklist items, and each flag is true when the item of that name
   * is ticked.
   */
  private decision(type: TransferDecision['type']): TransferDecision {
    const { remark, effectiveDate, checked } = this.form.values
    // Goes by the checklist's order, not by the order of ticking.
    const items = this.options.notification.checklist.filter(({ checklistName }) =>
      checked.includes(checklistName),
    )
    // Each item's `attributes` may end in a comma, which is cut before joining: "A,B," and "C"
    // give "A,B,C". Items without attributes are dropped, so that no empty entry gets between the
    // commas.
    return {
      type,
      remark,
      selectedEffDate: effectiveDate,
      fileArr: this.files.data,
      selectedAttributes: items
        .map(({ attributes }) => attributes.replace(/,\s*$/, ''))
        .filter(Boolean)
        .join(','),
      LeaveRelocation: checked.includes('LeaveRelocation'),
      ClaimRelocation: checked.includes('ClaimRelocation'),
    }
  }

  /**
   * Sends the decision, then either tells the refusal and leaves the form open, or keeps the
   * outcome and lets the approvals list and its count know.
   */
  private async loadApproveReject(type: TransferDecision['type']) {
    const { record } = this.options
    // Read before the wait, so the summary later shows the date as it was when the button was
    // pressed.
    const { effectiveDate } = this.form.values
    const isApproval = type === 'approve'
    // Has to be set before `send`, whose check reads it. Otherwise a rejection with an empty date
    // would be held back for want of a date.
    this.isApproval = isApproval
    const { isSaved, message } = await this.form.send(() =>
      approveRejectTransfer(record, this.decision(type)),
    )
    if (!isSaved) {
      // A refusal may mean that somebody else has decided already, so the list is told that it may
      // be out of date. `outcome` stays unset and the buttons remain.
      outdated.tell()
      return tell(message || somethingWrong)
    }
    // A rejection carries no date, so the summary goes on showing the one from the details.
    this.outcome = isApproval ? { status: 'Approved', effectiveDate } : { status: 'Rejected' }
    // Uses the same codes as the request itself, '1' for approved and '2' for rejected.
    decided.tell(record, isApproval ? '1' : '2')
    recount()
    return tell(
      isApproval
        ? message || 'The request has been approved.'
        : 'Transfer request  has been rejected successfully',
    )
  }

  /**
   * Arrow functions keep `this` on the popup when the buttons in the sheet's foot call them.
   */
  private approve = () => this.loadApproveReject('approve')
  private reject = () => this.loadApproveReject('reject')

  override render() {
    const { record, notification } = this.options
    const { transferPosEmpDetails: rows, salary, attachments, checklist } = notification
    const status = this.outcome?.status ?? notification.status
    // A transfer can have several rows, and one with the action is enough to show its section. The
    // raw action is compared; only the header translates it.
    const has = (action: string) => rows.some(({ transferAction }) => transferAction === action)
    return sheet(this, {
      title: t('Transfer'),
      body: html`
        <div class="item px-0 pt-0">
          ${avatar(record.name, record.employeePhoto)}
          <span><b>${record.name}</b><small>${dotted(...rows.map(row => t(row.transferAction)))}</small></span>
          ${decisionBadge(status)}
        </div>
        ${rows[0] ? this.summary(rows[0]) : nothing}
        ${
          has('Promotion') && notification.attributeChanges.length
            ? fold(t('Attribute change'), attributeChanges(notification))
            : nothing
        }
        ${has('Fitment') ? fold(t('Salary details'), salaryGrid(salary.current, salary.revised)) : nothing}
        ${attachments.length ? fold(t('Attachments'), attachments.map(fileLink)) : nothing}
        ${
          checklist.length
            ? fold(
                t('Checklist Action'),
                checklist.map(({ checklistName }) => this.checklistBox(checklistName)),
              )
            : nothing
        }
        <div class="form mt-3">${this.canDecide ? this.fields() : this.files.show({ isReadOnly: true })}</div>`,
      foot: this.canDecide
        ? html`<div class="d-flex gap-2">
            <button class="btn btn-light flex-fill" @click=${this.reject}>${t('Reject')}</button>
            <button class="btn btn-primary flex-fill" @click=${this.approve}>${t('Approve')}</button>
          </div>`
        : undefined,
    })
  }

  /**
   * Facts of the first row only. After an approval the date that was sent replaces the stored one.
   * A promotion leaves its attribute changes out here, because the body shows them in a table of
   * their own.
   */
  private summary(row: TransferNotification['transferPosEmpDetails'][number]) {
    const { notification } = this.options
    return facts(
      [
        ...Object.entries({
          'Present position': row.positionCode,
          'Target position': dotted(row.toPositionCode, row.toPositionDescription),
          Assignment: row.assignedPositionType,
          'Temporary position': row.tempPosCode,
          Reason: row.reason,
          Letter: row.letterName,
          'Effective date': dayText(this.outcome?.effectiveDate ?? row.effectiveDate),
          'End date': dayText(row.endDate),
          'Deputation designation': row.deputationDesignation,
          'Paid by': row.paidBy,
          'Initiated by': row.initiatedBy,
          Remark: notification.decisionRemark,
        }),
        ...(row.transferAction === 'Promotion' ? [] : changedAttributes(notification)),
      ],
      { isInPairs: true },
    )
  }

  /**
   * The checklist is drawn whether or not a decision is possible, so its boxes are disabled rather
   * than hidden once the transfer is decided.
   */
  private checklistBox(name: string) {
    const { checked } = this.form.values
    return tick({
      label: checklistText(name),
      isOn: checked.includes(name),
      isDisabled: !this.canDecide,
      onChange: isOn => this.form.set({ checked: ticked(checked, name, isOn) }),
    })
  }

  /**
   * Shown only while a decision is possible; afterwards the body lists the files alone, read-only.
   */
  private fields() {
    return html`
      ${field({ label: t('Effective date'), type: 'date', ...this.form.bind('effectiveDate') })} ${this.files.show()}
      ${field({ label: t('Remark'), ...this.form.bind('remark') })}`
  }
}
