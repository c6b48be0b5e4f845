/*
 * Shows a day's punched times and lets the approver approve the correction with the times asked
 * for or with others. `read` starts `times` from the requested in and out times, `body` shows its
 * fields, and `approve` takes the edits from it, so `read` must come before both.
 */
import { html, t } from '#frame/view'
import { facts, note } from '../approvalSheet'
import { shortDay } from '../card'
import { approve } from '../decide'
import type { ApprovalRecord } from '../record'
import { firstOf, RequestPopup } from '../requestPopup'
import { ApprovedTimes } from './approvedTimes'
import { getRegularizedata, type RegularizedDay } from './details.server'

declare global {
  interface Popups {
    editRequest: EditRequest
  }
}

/** The correction of a day's times, which the approver may change. */
export default class EditRequest extends RequestPopup<RegularizedDay> {
  protected readonly heading = 'Regularization'
  protected override readonly screen = ['editRequest', 'edit_regularize_popup'] as const
  private times = new ApprovedTimes(this)

  protected async read(record: ApprovalRecord) {
    const day = firstOf(await getRegularizedata(record), t('Leave data does not exist.'))
    this.times.start(day.Regin, day.Regout)
    return day
  }

  /**
   * Changing one time sends both: 09:00 to 18:00 with the end moved to 18:30 gives `MgrIn` 09:00
   * and `MgrOut` 18:30.
   */
  protected override approve() {
    return approve(this.record, {
      title: t('Are you sure you want to confirm the request?'),
      edits: this.times.edits,
    })
  }

  protected body({ Date, Shift, ActualIn, ActualOut, Reason }: RegularizedDay) {
    return html`
      ${facts({
        Date: shortDay(Date),
        Shift: Shift,
        Punched: [ActualIn, ActualOut].map(time => time || '?').join(` ${t('to')} `),
        Reason: Reason,
      })}
      ${note(t('Remark'), this.record.remarks)}
      ${this.times.show()}`
  }
}
