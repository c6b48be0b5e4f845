/*
 * Lets an approver accept a request to move a weekly off, with another day or another shift if
 * they choose. Reading the request fills the form with the requested day and shift, and approving
 * compares the form with that request and sends just the differences. The shifts and date limits
 * load separately, so the popup also has to work while they are absent. The same check of the day
 * feeds the error at the date field and stops the approval.
 */
import { noteSection } from '#features/approvals/approvalSheet'
import { shortDay } from '#features/approvals/card'
import { decide, type Edits } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { quiet } from '#server/servers'
import { dayFault } from '#ui/dayFault'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { Fetched, failedLine } from '#ui/states'
import { getWeeklyOffDetails } from '../../attendance.server'
import { getWeeklyOffRequest, type WeeklyOffDecision, type WeeklyOffRequest } from './approval.server'
import { shiftChoice } from './shiftChoice'

/** The shifts, and the days to which a weekly off may move; one limit alone is none. */
async function readChoices() {
  const { Table2: shifts, Table4 } = await getWeeklyOffDetails(quiet)
  const { FROMDt: min, TODt: max } = Table4 ?? {}
  return { shifts, limits: min && max ? { min, max } : undefined }
}

/** A weekly off that moves to another day; the approver may choose a different one. */
export default class EditWeeklyOff extends RequestPopup<WeeklyOffRequest> {
  protected readonly heading = 'Weekly Off'
  protected override readonly screen = ['editWeeklyoff', 'apply_weekly_off_swap_popup'] as const
  private form = new Form(this, { day: '', shift: '' as Id })
  private choices = new Fetched(this, readChoices)

  protected async read(record: ApprovalRecord) {
    const request = required(await getWeeklyOffRequest(record))
    // The request's own values are the starting point that faultIn() and approve() compare with:
    // an untouched form gives neither a fault nor an edit.
    this.form.reset({ day: request.WoDate, shift: request.AppShiftid })
    return request
  }

  /** Not every phone keeps its picker to the limits. */
  private faultIn({ WoDate }: WeeklyOffRequest) {
    const { day } = this.form.values
    // The requested day passes even when it lies outside the limits, because the check applies to
    // a day that the approver changed.
    return day !== WoDate && dayFault(day, this.choices.value?.limits)
  }

  protected override async approve(request: WeeklyOffRequest) {
    if (this.faultIn(request)) return false
    const { day, shift } = this.form.values
    // If the approver moves the day from the 10th to the 12th and keeps the shift, only
    // XMLVariable1 is set, holding the 12th as JSON. With both unchanged, edits is an empty
    // object.
    const edits: Edits = {
      ...(!isSameId(shift, request.AppShiftid) && { ShiftId: shift }),
      ...(day &&
        day !== request.WoDate && {
          XMLVariable1: JSON.stringify({ date: day } satisfies WeeklyOffDecision),
        }),
    }
    await decide(this.record, '1', '', edits)
    return true
  }

  protected body(request: WeeklyOffRequest) {
    // Until the choices are there, shifts is empty and shiftChoice() draws nothing, so the form
    // keeps the requested shift. An emptied date doesn't reach the form either: its last day
    // stays, and only a redraw is asked for.
    const { shifts = [], limits } = this.choices.value ?? {}
    return html`
      ${facts({ 'Weekly off': shortDay(request.Date) })}
      ${noteSection(t('Remark'), request.Remarks)}
      <div class="form my-3">
        ${field({
          id: 'txtSwapDate',
          label: t('New weekly off'),
          type: 'date',
          value: this.form.values.day,
          isReadonly: !this.isOpen,
          ...limits,
          error: this.faultIn(request) || undefined,
          onChange: day => (day ? this.form.set({ day }) : this.requestUpdate()),
        })}
        ${shiftChoice(shifts, {
          label: t('Shift'),
          empty: shifts.some(({ ShiftId }) => isSameId(ShiftId, request.AppShiftid))
            ? undefined
            : t('As requested'),
          isDisabled: !this.isOpen,
          ...this.form.bind('shift'),
        })}
        ${failedLine(this.choices, t('The shifts and the allowed dates did not load'))}
      </div>`
  }
}
