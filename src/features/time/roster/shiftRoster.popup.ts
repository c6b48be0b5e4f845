/*
 * Shows the shifts proposed in an approval request and takes a remark with the decision. `read`
 * loads the days that `body` lists, and `approve` and `reject` take the remark from the same form.
 * Approval goes through with an empty remark, rejection doesn't.
 */
import { shortDay } from '#features/approvals/card'
import { askAndReject, decide } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { field } from '#ui/field'
import { fold } from '#ui/fold'
import { Form } from '#ui/form'
import { getRosterDetails, type RosterDay } from './roster.server'

/** The shifts proposed for an employee's next days. */
export default class ShiftRoster extends RequestPopup<RosterDay[]> {
  protected readonly heading = 'Shift Roster Application'
  protected override readonly screen = ['shiftRosterViewPopup', 'approveLeave'] as const
  private form = new Form(this, { remark: '' })

  protected async read(record: ApprovalRecord) {
    const days = await getRosterDetails(record)
    // Checks the first day, which is undefined when the list is empty, before the days are handed
    // on.
    required(days[0])
    return days
  }

  /**
   * Answers true only after the decision has gone through; an error from `decide` passes to the
   * caller.
   */
  protected override async approve() {
    await decide(this.record, '1', this.form.values.remark)
    return true
  }

  /**
   * Without a remark nothing is sent: the user is told, and the answer is false.
   */
  protected override async reject() {
    const { remark } = this.form.values
    if (remark) return askAndReject(this.record, { remarkText: remark })
    await tell('Remark is Madatory')
    return false
  }

  protected body(days: RosterDay[]) {
    return html`
      ${fold(
        t('Shifts'),
        html`<ul class="list-group">
          ${days.map(
            ({ Date, ShiftName }) => html`<li class="list-group-item px-0">
              <b class="text-nowrap">${shortDay(Date)}</b><span class="ms-auto text-end">${ShiftName}</span>
            </li>`,
          )}
        </ul>`,
      )}
      ${this.isOpen ? field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remark') }) : nothing}`
  }
}
