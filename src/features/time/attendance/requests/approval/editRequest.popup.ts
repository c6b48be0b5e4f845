/*
 * Shows the correction of one day's times and lets the approver alter them before approving. The
 * fields, the total and the posted edits all start from the pair that asked makes of the request,
 * with the approver's changes laid over it by times.
 */
import { noteSection } from '#features/approvals/approvalSheet'
import { shortDay } from '#features/approvals/card'
import { approve } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, t } from '#frame/view'
import { facts } from '#ui/facts'
import { duration, timeSpan } from '../../times'
import { totalBox } from '../totalBox'
import { getRegularizedata, type RegularizedDay } from './approval.server'
import { ApprovedTimes } from './approvedTimes'

/**
 * Renames the requested times to the shape that ApprovedTimes takes; its edits are measured
 * against these, not against the punches.
 */
const asked = ({ Regin, Regout }: RegularizedDay) => ({ InTime: Regin, OutTime: Regout })

/** The correction of a day's times, which the approver may change. */
export default class EditRequest extends RequestPopup<RegularizedDay> {
  protected readonly heading = 'Regularization'
  protected override readonly screen = ['editRequest', 'edit_regularize_popup'] as const
  private times = new ApprovedTimes(this)

  protected async read(record: ApprovalRecord) {
    return required(await getRegularizedata(record), t('Leave data does not exist.'))
  }

  protected override approve(day: RegularizedDay) {
    // One changed time sends both: with 08:55 to 18:10 asked for and the end set to 19:00, MgrIn
    // is 08:55 and MgrOut 19:00. Untouched times send neither.
    return approve(this.record, {
      title: t('Are you sure you want to confirm the request?'),
      edits: this.times.edits([asked(day)]),
    })
  }

  protected body(day: RegularizedDay) {
    const { Date, Shift, ActualIn, ActualOut, Reason } = day
    // These are the times as they would be granted now, so the total follows the approver's
    // changes; it is worked out only when both are there.
    const { InTime, OutTime } = this.times.of(asked(day))
    return html`
      ${facts({
        Date: shortDay(Date),
        Shift: Shift,
        Punched: timeSpan(ActualIn, ActualOut),
        Reason: Reason,
      })}
      ${noteSection(t('Remark'), this.record.remarks)}
      ${this.times.show([asked(day)], { isReadonly: !this.isOpen })}
      ${totalBox(InTime && OutTime && duration(InTime, OutTime), InTime, OutTime)}`
  }
}
