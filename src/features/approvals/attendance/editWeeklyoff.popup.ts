import { date } from '../../../frame/dates'
import { html, state, t } from '../../../frame/view'
import { field, select } from '../../../ui/field'
import { getWeeklyOffDetails, type WeeklyOffTables } from '../../attendance/attendance.server'
import { facts, note } from '../approvalSheet'
import { shortDay } from '../card'
import { decide, type Edits } from '../decide'
import type { ApprovalRecord } from '../record'
import { firstOf, RequestPopup } from '../requestPopup'
import { getWeeklyOffRequest, type WeeklyOffDecision, type WeeklyOffRequest } from './details.server'

declare global {
  interface Popups {
    editWeeklyoff: EditWeeklyOff
  }
}

interface Details {
  request: WeeklyOffRequest
  shifts: WeeklyOffTables['Table2']
  range?: WeeklyOffTables['Table4'][number]
}

const { changeDateFormat } = date

/** A weekly off that moves to another day; the approver may choose a different one. */
export default class EditWeeklyOff extends RequestPopup<Details> {
  protected readonly heading = 'Weekly Off'
  protected override readonly screen = ['editWeeklyoff', 'apply_weekly_off_swap_popup'] as const
  @state() private day = ''
  @state() private shift = ''

  protected async read(record: ApprovalRecord) {
    const [requests, { Table2, Table4 }] = await Promise.all([
      getWeeklyOffRequest(record),
      getWeeklyOffDetails(),
    ])
    const request = firstOf(requests)
    this.day = changeDateFormat(request.WoDate)
    this.shift = String(request.AppShiftid)
    return { request, shifts: Table2, range: Table4[0] }
  }

  protected override async approve({ request }: Details) {
    const decision: WeeklyOffDecision = { date: this.day }
    const edits: Edits = {
      ...(this.shift !== String(request.AppShiftid) && { ShiftId: this.shift }),
      ...(this.day !== changeDateFormat(request.WoDate) && { XMLVariable1: JSON.stringify(decision) }),
    }
    await decide(this.record, '1', '', edits)
    return true
  }

  protected body({ request, shifts, range }: Details) {
    const limits =
      range?.FROMDt && range.TODt
        ? { min: changeDateFormat(range.FROMDt), max: changeDateFormat(range.TODt) }
        : {}
    return html`
      ${facts({ 'Weekly off': shortDay(changeDateFormat(request.Date)) })}
      ${note(t('Remark'), request.Remarks)}
      <div class="form my-3">
        ${field({
          id: 'txtSwapDate',
          label: t('New weekly off'),
          type: 'date',
          value: this.day,
          ...limits,
          onChange: day => {
            if (day) this.day = day
            this.requestUpdate()
          },
        })}
        ${select({
          id: 'shiftType',
          label: t('Shift'),
          value: this.shift,
          choices: shifts.map(({ ShiftId, ShiftName }) => ({ value: ShiftId, label: ShiftName })),
          onChange: shift => {
            this.shift = shift
          },
        })}
      </div>`
  }
}
