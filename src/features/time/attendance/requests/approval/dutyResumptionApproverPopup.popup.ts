/*
 * Shows an approver the leave, the reason and the document behind a return to duty, and asks
 * before confirming it. The record is loaded by the request's id and nothing in it can be changed
 * here, so approve passes a question but no edits.
 */
import { getEmployeeCode } from '#base/identity'
import { noteSection } from '#features/approvals/approvalSheet'
import { askAndApprove } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, t } from '#frame/view'
import { toldDay } from '#ui/dayName'
import { facts } from '#ui/facts'
import { attachmentLink } from '#ui/storedAttachment'
import { type DutyResumption, getDutyResumptionByUserRequest } from '../requests.server'

/** The report of a return to duty after a leave. */
export default class DutyResumptionApprover extends RequestPopup<DutyResumption> {
  protected readonly heading = 'Duty Resumption'

  protected async read({ requestId }: ApprovalRecord) {
    // The id is turned into a string for the call. Only the first row counts, and an empty table
    // hands undefined to required.
    return required((await getDutyResumptionByUserRequest(String(requestId))).Table1[0])
  }

  protected override approve() {
    return askAndApprove(this.record, { title: t('Are you sure you want to confirm the request?') })
  }

  /**
   * The link is there only with a file name. It takes the leave's sub-type from the record, while
   * the employee code comes from getEmployeeCode and not from the request.
   */
  protected body({ LeaveType, FromDate, ToDate, Reason, FileName, LeaveSubTypeID }: DutyResumption) {
    return html`
      ${facts({ Leave: LeaveType, From: toldDay(FromDate), To: toldDay(ToDate) })}
      ${noteSection(t('Reason for Early / Late Resumption'), Reason)}
      ${
        FileName
          ? attachmentLink(FileName, {
              DocumentOf: 'LeaveManagementSystem\\tempfiles',
              LeaveSubTypeID,
              LoggedInEmpCode: getEmployeeCode(),
            })
          : nothing
      }`
  }
}
