/*
 * Lets an approver grant extra time or a compensatory off, with another length of time or another
 * shift if need be. read starts the form with the request's own values, choose holds a new time to
 * the range where that is binding, and approve sends just the fields that differ from the request.
 * The request therefore stays unchanged in the details, as the measure for both.
 */
import { noteSection } from '#features/approvals/approvalSheet'
import { shortDay } from '#features/approvals/card'
import { askAndApprove } from '#features/approvals/decide'
import { type ApprovalRecord, isOneOf } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { toastrMessage } from '#frame/toast'
import { html, t } from '#frame/view'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import type { Shift } from '../../attendance.server'
import { lengthTyping, timeSpan } from '../../times'
import { type ExtraTimeRequest, getExtraTimeDetails } from './approval.server'
import { askedFor, shiftChoice } from './shiftChoice'

interface Details {
  request: ExtraTimeRequest
  /** Those that may be chosen, where the request is for one. */
  shifts: Shift[]
  /** The request's own one, where it is among them. */
  asked: Id
}

/** Extra time and comp-off: the approver may grant another time than the one asked for. */
export default class CompOff extends RequestPopup<Details> {
  private form = new Form(this, { time: '', shift: '' as Id })

  protected get heading() {
    return isOneOf(this.record.subModuleCode, 'compoff') ? 'Compensatory Off' : 'Extra Time'
  }

  protected async read(record: ApprovalRecord) {
    const { Table1, Table2 } = await getExtraTimeDetails(record)
    // Only the first row is used; an empty table hands undefined to required.
    const request = required(Table1[0])
    const asked = askedFor(Table2, request.Shift)
    this.form.reset({ time: request.TotalRoundTime, shift: asked })
    return { request, shifts: Table2, asked }
  }

  /** A time outside a binding range gives way to the one asked for. */
  private choose(
    time: string,
    { MinTime, MaxTime, ETRoundOffLowerHigher, TotalRoundTime }: ExtraTimeRequest,
  ) {
    // An emptied field is not stored: the form keeps its last time, and the redraw is asked for
    // with that.
    if (!time) return this.requestUpdate()
    // The times are compared as text, which follows the clock only while they are padded hh:mm:
    // "9:00" would sort after "10:00". Both ends of the range are allowed.
    const isAllowed = ETRoundOffLowerHigher !== '0' || (MinTime <= time && time <= MaxTime)
    // With a range of 00:15 to 02:00 and 01:30 asked for, 02:01 is replaced by 01:30, not by the
    // nearest end.
    this.form.set({ time: isAllowed ? time : TotalRoundTime })
    if (!isAllowed)
      toastrMessage({
        type: 'warning',
        title: t('Assignment'),
        message: t('Selected time should be in the range of {least} to {most} hrs.', {
          least: MinTime,
          most: MaxTime,
        }),
      })
  }

  /**
   * Spreading false adds nothing, so an unchanged value stays out of the edits: 00:45 granted for
   * 01:30 with the same shift gives RoundTime alone.
   */
  protected override approve({ request, asked }: Details) {
    const { time, shift } = this.form.values
    return askAndApprove(this.record, {
      edits: {
        ...(time !== request.TotalRoundTime && { RoundTime: time }),
        ...(shift !== asked && { ShiftId: shift }),
      },
    })
  }

  /**
   * The time is not bound to the form like the shift is, because its changes have to pass through
   * choose first. Where asked is empty, the select offers an empty entry named after the request's
   * shift.
   */
  protected body({ request, shifts, asked }: Details) {
    const { Date, Shift, ActualIn, ActualOut, EmpRemarks } = request
    return html`
      ${facts({ Date: shortDay(Date), Shift: Shift, Punched: timeSpan(ActualIn, ActualOut) })}
      ${noteSection(t('Remark'), EmpRemarks || this.record.remarks)}
      <div class="form my-3">
        ${field({
          id: 'roundTime',
          label: t('Time to grant'),
          typing: lengthTyping,
          inputMode: 'numeric',
          value: this.form.values.time,
          isReadonly: !this.isOpen,
          onChange: time => this.choose(time, request),
        })}
        ${shiftChoice(shifts, {
          label: t('Shift'),
          empty: asked ? undefined : Shift || t('As requested'),
          isDisabled: !this.isOpen,
          ...this.form.bind('shift'),
        })}
      </div>`
  }
}
