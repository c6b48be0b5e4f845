/*
 * Shows a request for another shift beside the shifts that can be given, and turns the approver's
 * choice into the edits of an approval. `read` has to finish first: it fetches both tables, sets
 * the starting choice and returns the details that `body` and `approve` work from. After that the
 * choice lives in `shift`, which the select in `body` writes and `approve` compares with the
 * request.
 */
import { inOneLine } from '#frame/lines'
import { html, state, t } from '#frame/view'
import { facts } from '#ui/facts'
import { note } from '../approvalSheet'
import { shortDay } from '../card'
import { askAndApprove } from '../decide'
import type { ApprovalRecord } from '../record'
import { RequestPopup, required } from '../requestPopup'
import { getShiftChangeRequest, type Shift, type ShiftChangeRequest } from './details.server'
import { shiftChoice } from './shiftChoice'
import { timeSpan } from './times'

declare global {
  interface Popups {
    approveShiftChangePopup: ApproveShiftChange
  }
}

interface Details {
  request: ShiftChangeRequest
  shifts: Shift[]
}

/** Another shift for a day; the approver may give a different one. */
export default class ApproveShiftChange extends RequestPopup<Details> {
  protected readonly heading = 'Shift Change'
  @state() private shift = ''

  protected async read(record: ApprovalRecord) {
    const { Table1, Table2 } = await getShiftChangeRequest(record)
    const request = required(Table1)
    this.shift = request.AppShiftId
    return { request, shifts: Table2 }
  }

  protected override approve({ request }: Details) {
    // An untouched choice sends empty edits, so `ShiftId` goes along only when it differs: a start
    // of 'A' and a pick of 'B' give `{ ShiftId: 'B' }`.
    const edits = this.shift === request.AppShiftId ? {} : { ShiftId: this.shift }
    return askAndApprove(this.record, { remark: false, edits })
  }

  protected body({ request, shifts }: Details) {
    const { DATE, ShiftName, ScheduleIn, ScheduleOut, AppShiftDesc } = request
    return html`
      ${facts({
        Date: shortDay(DATE),
        'Present shift': inOneLine(ShiftName, timeSpan(ScheduleIn, ScheduleOut)),
        'Asked for': AppShiftDesc,
      })}
      ${note(t('Remark'), this.record.remarks)}
      <div class="my-3">
        ${shiftChoice(shifts, {
          label: t('Shift to give'),
          value: this.shift,
          onChange: shift => {
            this.shift = shift
          },
        })}
      </div>`
  }
}
