/*
 * Lets the approver of extra time or comp-off grant a time, and a shift where one applies, and
 * sends only what differs from the request. `read` loads the request and starts `time` at the time
 * asked for. The time field passes its input through `choose`, which checks it against the
 * request's range before `approve` can use it.
 */
import { toastrMessage } from '#frame/toast'
import { html, state, t } from '#frame/view'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { note } from '../approvalSheet'
import { shortDay } from '../card'
import { askAndApprove } from '../decide'
import { type ApprovalRecord, isOneOf } from '../record'
import { RequestPopup, required } from '../requestPopup'
import { type ExtraTimeRequest, getExtraTimeDetails, type Shift } from './details.server'
import { shiftChoice } from './shiftChoice'
import { timeSpan } from './times'

declare global {
  interface Popups {
    compOffPopupView: CompOff
  }
}

interface Details {
  request: ExtraTimeRequest
  /** Those that may be chosen, where the request is for one. */
  shifts: Shift[]
}

/** Extra time and comp-off: the approver may grant another time than the one asked for. */
export default class CompOff extends RequestPopup<Details> {
  @state() private time?: string
  @state() private shift = ''

  /**
   * One dialog serves both kinds, so the heading depends on the sub-module: `compoff` gives the
   * first title and everything else the second.
   */
  protected get heading() {
    return isOneOf(this.record.subModuleCode, 'compoff') ? 'Compensatory Off' : 'Extra Time'
  }

  protected async read(record: ApprovalRecord) {
    const { Table1, Table2 } = await getExtraTimeDetails(record)
    const request = required(Table1[0])
    this.time = request.TotalRoundTime
    return { request, shifts: Table2 }
  }

  /** A time outside a binding range gives way to the one asked for. */
  private choose(
    time: string,
    { MinTime, MaxTime, ETRoundOffLowerHigher, TotalRoundTime }: ExtraTimeRequest,
  ) {
    // An emptied field leaves `time` as it was and only asks for a new render.
    if (!time) return this.requestUpdate()
    // The range binds only when the flag is '0'. Times are zero-padded hh:mm, so comparing them as
    // text orders them rightly: with 01:00 to 04:00, '03:30' passes and '05:30' falls back to
    // `TotalRoundTime`. Both limits are themselves allowed.
    const isAllowed = ETRoundOffLowerHigher !== '0' || (MinTime <= time && time <= MaxTime)
    this.time = isAllowed ? time : TotalRoundTime
    // Needed because falling back may assign the value that `time` already holds, which is no
    // change of state and so might not render by itself.
    this.requestUpdate()
    if (!isAllowed)
      toastrMessage({
        type: 'warning',
        title: t('Assignment'),
        message: t(`Selected time should be in the range of ${MinTime} to ${MaxTime} hrs.`),
      })
  }

  /**
   * `RoundTime` is left out while the time equals the one asked for, and `ShiftId` while no shift
   * is chosen, since spreading `false` or '' adds no key.
   */
  protected override approve({ request }: Details) {
    return askAndApprove(this.record, {
      edits: {
        ...(this.time !== request.TotalRoundTime && { RoundTime: this.time }),
        ...(this.shift && { ShiftId: this.shift }),
      },
    })
  }

  protected body({ request, shifts }: Details) {
    const { Date, Shift, ActualIn, ActualOut } = request
    return html`
      ${facts({ Date: shortDay(Date), Shift: Shift, Punched: timeSpan(ActualIn, ActualOut) })}
      ${note(t('Remark'), this.record.remarks)}
      <div class="form my-3">
        ${field({
          id: 'roundTime',
          label: t('Time to grant'),
          type: 'time',
          value: this.time,
          onChange: time => this.choose(time, request),
        })}
        ${shiftChoice(shifts, {
          label: t('Shift'),
          value: this.shift,
          empty: Shift,
          onChange: shift => {
            this.shift = shift
          },
        })}
      </div>`
  }
}
