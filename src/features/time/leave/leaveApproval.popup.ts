/*
 * Shows one leave application to the person who decides on it. `read` asks the server for the
 * application, the colleagues who are away and the earlier applications, and returns them in the
 * shape that `body` draws. The leave balance comes through a request of its own, so the body can
 * be drawn with dashes in its place and a line of its own tells of a failure. Both requests start
 * from the same `record`, which also supplies the ids for the link to the attached file.
 */
import { getEmployeeCode } from '#base/identity'
import { noteSection } from '#features/approvals/approvalSheet'
import { shortDay, shortDays } from '#features/approvals/card'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, t } from '#frame/view'
import { countCards } from '#ui/countCards'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { avatar } from '#ui/person'
import { Fetched, failedLine } from '#ui/states'
import { attachmentLink } from '#ui/storedAttachment'
import {
  getLeaveTransaction,
  getSummaryBalance,
  type LeaveTransaction,
  type OtherLeave,
} from './leaveApproval.server'

/**
 * Both lists have rows of one shape, but `body` shows names and photos only for colleagues and the
 * status only for the history.
 */
interface Details {
  leave: LeaveTransaction
  colleagues: OtherLeave[]
  history: OtherLeave[]
}

/**
 * Equal ends collapse in the Set before they are formatted, so a leave of one day shows one date
 * and a longer one shows two, joined by "to". A missing end is dropped, and with both missing the
 * text is empty.
 */
const days = ({ FromDate, ToDate }: OtherLeave) =>
  [...new Set([FromDate, ToDate])]
    .filter(Boolean)
    .map(shortDay)
    .join(` ${t('to')} `)

/** A leave application, with all that helps to decide on it. */
export default class LeaveApproval extends RequestPopup<Details> {
  protected readonly heading = 'Leave Application'
  protected override readonly screen = ['leaveApprovalViewPopup', 'approveLeave'] as const
  private balance = new Fetched(this, () => getSummaryBalance(this.record))
  /**
   * This has to stand below `balance`: class fields are initialised in order, and above it the
   * array would hold undefined.
   */
  protected override readonly grounds = [this.balance]

  /**
   * `body` reads the fields of `leave` without a check, so Table1 has to pass `required` first.
   * The two lists may be empty, and then their sections are left out.
   */
  protected async read(record: ApprovalRecord) {
    const { Table1, Table2, Table3 } = await getLeaveTransaction(record)
    return { leave: required(Table1), colleagues: Table2, history: Table3 }
  }

  protected body({ leave, colleagues, history }: Details) {
    // Undefined until the balance has come. The `??` below turns only a missing count into "-", so
    // a balance of 0 still shows as 0.
    const balance = this.balance.value
    return html`
      <p class="box bg-primary-subtle text-primary justify-content-between">
        ${t('Day(s) Applied')}<b class="h1">${leave.NoOfDays ?? '-'}</b>
      </p>
      <h3 class="small mt-3 mb-2">${t('{leaveType} in the year', { leaveType: leave.LeaveType || t('Leave') })}</h3>
      ${countCards(
        (['Total', 'Applied', 'Balance'] as const).map(label => ({ label, count: balance?.[label] ?? '-' })),
      )}
      ${failedLine(this.balance, t('The balance did not load'))}
      ${fold(
        t('Leave Details'),
        html`<div class="d-grid gap-3">
            ${facts({
              'Applied By': leave.AppliedBy,
              'Leave Type': leave.LeaveType,
              'Opt for Payment': leave.PayOption,
              'Due date': shortDay(leave.DueDate),
              'Taken against': shortDays(leave.CompOffDates),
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
                  other => html`<li class="list-group-item">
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
                  other => html`<li class="list-group-item">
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
    // Despite their similar names, `ApplyForEmpCode` is the applicant's code and
    // `ApplyForEmployeeCode` that of `getEmployeeCode()`. `getLeaveTransaction` divides them the
    // same way, so swapping them here would make the two requests disagree.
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
