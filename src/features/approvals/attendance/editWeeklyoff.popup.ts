/*
 * Lets the approver of a moved weekly off pick another day and shift within the allowed range.
 * `read` gathers the request, the shifts and the range, and sets `day` and `shift` to what was
 * asked. The form in `body` changes those two; `approve` first checks the day with `isOutside`,
 * then sends only the values that differ from the request.
 */
import { getWeeklyOffDetails, type WeeklyOffTables } from '#features/time/attendance/attendance.server'
import { date } from '#frame/dates'
import { html, state, t } from '#frame/view'
import { field, select } from '#ui/field'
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
  /** The day that the employee asks for, and the first and the last that it may move to. */
  asked: string
  min?: string
  max?: string
}

const { changeDateFormat } = date

/** A weekly off that moves to another day; the approver may choose a different one. */
export default class EditWeeklyOff extends RequestPopup<Details> {
  protected readonly heading = 'Weekly Off'
  protected override readonly screen = ['editWeeklyoff', 'apply_weekly_off_swap_popup'] as const
  @state() private day = ''
  @state() private shift = ''

  protected async read(record: ApprovalRecord) {
    // The two calls do not depend on each other and run together; if either fails, `read` fails as
    // a whole.
    const [requests, { Table2, Table4 }] = await Promise.all([
      getWeeklyOffRequest(record),
      getWeeklyOffDetails(),
    ])
    const request = firstOf(requests)
    const asked = changeDateFormat(request.WoDate)
    this.day = asked
    // Kept as text, and compared as text in `approve`, so that a difference of type alone never
    // counts as a change.
    this.shift = String(request.AppShiftid)
    const { FROMDt, TODt } = Table4[0] ?? {}
    // The range holds only when both ends are known; with one missing, `min` and `max` both stay
    // out and the day is not limited.
    const limits = FROMDt && TODt ? { min: changeDateFormat(FROMDt), max: changeDateFormat(TODt) } : {}
    return { request, shifts: Table2, asked, ...limits }
  }

  /** Not every phone keeps its picker to the limits. */
  private isOutside({ asked, min = '', max = '9999' }: Details) {
    // The day asked for passes even when it lies outside the range. Dates are compared as
    // YYYY-MM-DD text, where the order of characters is the order of days: with a `max` of
    // 2030-05-31, 2030-06-02 is outside unless it was the day asked for. The defaults stand for no
    // limit, as no text sorts before '' and ordinary years sort before '9999'.
    return this.day !== asked && (this.day < min || this.day > max)
  }

  protected override async approve(details: Details) {
    // Nothing is sent for a day outside the range; `body` already shows the error at the field,
    // from the same test.
    if (this.isOutside(details)) return false
    const { request, asked } = details
    const decision: WeeklyOffDecision = { date: this.day }
    const edits: Edits = {
      ...(this.shift !== String(request.AppShiftid) && { ShiftId: this.shift }),
      ...(this.day !== asked && { XMLVariable1: JSON.stringify(decision) }),
    }
    await decide(this.record, '1', '', edits)
    return true
  }

  /**
   * Clearing the date keeps the last day and renders again, so `day` never becomes empty through
   * this field.
   */
  protected body(details: Details) {
    const { request, shifts, min, max } = details
    return html`
      ${facts({ 'Weekly off': shortDay(changeDateFormat(request.Date)) })}
      ${note(t('Remark'), request.Remarks)}
      <div class="form my-3">
        ${field({
          id: 'txtSwapDate',
          label: t('New weekly off'),
          type: 'date',
          value: this.day,
          min,
          max,
          error: this.isOutside(details) ? t('This date is outside the allowed range.') : undefined,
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
