/*
 * Shows a request for another shift and lets the approver grant that shift or pick a different
 * one. read loads the request with the shifts on offer, looks up the id behind the requested name
 * and starts the form with it. approve later compares the form with that same id to tell whether a
 * shift has to be sent.
 */
import { inOneLine } from '#base/lines'
import { noteSection } from '#features/approvals/approvalSheet'
import { shortDay } from '#features/approvals/card'
import { askAndApprove } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { facts } from '#ui/facts'
import { Form } from '#ui/form'
import type { Shift } from '../../attendance.server'
import { timeSpan } from '../../times'
import { getShiftChangeRequest, type ShiftChangeRequest } from './approval.server'
import { askedFor, shiftChoice } from './shiftChoice'

interface Details {
  request: ShiftChangeRequest
  shifts: Shift[]
  /** The id of the shift asked for; the request has its name alone. */
  asked: Id
}

/** Another shift for a day; the approver may give a different one. */
export default class ApproveShiftChange extends RequestPopup<Details> {
  protected readonly heading = 'Shift Change'
  private form = new Form(this, { shift: '' as Id })

  protected async read(record: ApprovalRecord) {
    const { Table1, Table2 } = await getShiftChangeRequest(record)
    const request = required(Table1)
    const asked = askedFor(Table2, request.AppShiftDesc)
    this.form.reset({ shift: asked })
    return { request, shifts: Table2, asked }
  }

  protected override approve({ asked }: Details) {
    const { shift } = this.form.values
    // An empty choice or the shift asked for sends no edits. If 1 was asked for and 4 is picked,
    // ShiftId 4 goes along.
    const edits = !shift || isSameId(shift, asked) ? {} : { ShiftId: shift }
    return askAndApprove(this.record, { remark: false, edits })
  }

  /**
   * Where asked is empty, the select gets an empty entry with the requested shift's name, so the
   * request can be approved as it stands. The request's own remarks come before those of the
   * approval record.
   */
  protected body({ request, shifts, asked }: Details) {
    const { DATE, ShiftName, ScheduleIn, ScheduleOut, AppShiftDesc, Remarks } = request
    return html`
      ${facts({
        Date: shortDay(DATE),
        'Present shift': inOneLine(ShiftName, timeSpan(ScheduleIn, ScheduleOut)),
        Requested: AppShiftDesc,
      })}
      ${noteSection(t('Remark'), Remarks || this.record.remarks)}
      <div class="my-3">
        ${shiftChoice(shifts, {
          label: t('Shift to approve'),
          empty: asked ? undefined : AppShiftDesc || t('As requested'),
          isDisabled: !this.isOpen,
          ...this.form.bind('shift'),
        })}
      </div>`
  }
}
