import { getEmployeeCode } from '#base/identity'
import { noteSection } from '#features/approvals/approvalSheet'
import { shortDay } from '#features/approvals/card'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { avatar } from '#ui/person'
import { Fetched, failedLine } from '#ui/states'
import { attachmentLink } from '#ui/storedAttachment'
import { fitted } from '#ui/tiles'
import {
  getLeaveTransaction,
  getSummaryBalance,
  type LeaveTransaction,
  type OtherLeave,
} from './leaveApproval.server'

interface Details {
  leave: LeaveTransaction
  colleagues: OtherLeave[]
  history: OtherLeave[]
}

const days = ({ FromDate, ToDate }: OtherLeave) =>
  [...new Set([FromDate, ToDate])]
    .filter(Boolean)
    .map(shortDay)
    .join(` ${t('to')} `)

const tile = (label: string, days = '-' as number | string) =>
  html`<div class="tile"><span class="h1">${days}</span>${t(label)}</div>`

/** A leave application, with all that helps to decide on it. */
export default class LeaveApproval extends RequestPopup<Details> {
  protected readonly heading = 'Leave Application'
  protected override readonly screen = ['leaveApprovalViewPopup', 'approveLeave'] as const
  private balance = new Fetched(this, () => getSummaryBalance(this.record))

  protected async read(record: ApprovalRecord) {
    const { Table1, Table2, Table3 } = await getLeaveTransaction(record)
    return { leave: required(Table1), colleagues: Table2, history: Table3 }
  }

  protected body({ leave, colleagues, history }: Details) {
    const balance = this.balance.value
    return html`
      <div class="tiles" ${fitted}>
        ${tile('Day(s) Applied', leave.NoOfDays)} ${tile('Total', balance?.Total)}
        ${tile('Applied', balance?.Applied)} ${tile('Balance', balance?.Balance)}
      </div>
      <div class="mt-2">${failedLine(this.balance, t('The balance did not load'))}</div>
      ${fold(
        t('Leave Details'),
        html`<div class="d-grid gap-3">
            ${facts({
              'Applied By': leave.AppliedBy,
              'Leave Type': leave.LeaveType,
              'Opt for Payment': leave.PayOption,
            })}
            ${facts({ 'Start Date': shortDay(leave.StartDate), 'Leave Day': t(leave.StartDayPart) })}
            ${facts({ 'End Date': shortDay(leave.EndDate), 'Leave Day': t(leave.EndDayPart) })}
          </div>
        ${leave.FileName ? this.attachment(leave.FileName) : nothing}`,
      )}
      ${noteSection(t('Remark'), leave.Reason)}
      ${
        colleagues.length
          ? fold(
              t('Employee/s already on leave'),
              html`<ul class="list-group">
                ${colleagues.map(
                  other => html`<li class="list-group-item px-0">
                    ${avatar(other.EmployeeName, other.EmployeePhoto)}
                    <span><b>${other.EmployeeName}</b><small>${other.LeaveType}, ${days(other)}</small></span>
                  </li>`,
                )}
              </ul>`,
            )
          : nothing
      }
      ${fold(t('Personal Details'), facts({ Email: leave.Email, Mobile: leave.Mobile, Address: leave.Address }), false)}
      ${
        history.length
          ? fold(
              t('Application History'),
              html`<ul class="list-group">
                ${history.map(
                  other => html`<li class="list-group-item px-0">
                    <span><b>${other.LeaveType}</b><small>${days(other)}</small></span>
                    <small>${t(other.Status)}</small>
                  </li>`,
                )}
              </ul>`,
              false,
            )
          : nothing
      }`
  }

  private attachment(name: string) {
    const { employeeCode, leaveSubTypeId, requestId } = this.record
    return attachmentLink(name, {
      DocumentOf: 'LeaveManagementSystem\\LeaveTransactionFiles',
      EmployeeCode: employeeCode,
      ApplyForEmpCode: employeeCode,
      ApplyForEmployeeCode: getEmployeeCode(),
      LeaveSubTypeID: leaveSubTypeId,
      TranID: requestId,
    })
  }
}
