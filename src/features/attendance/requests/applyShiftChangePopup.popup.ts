/*
 * Asks for another shift on one day and sends the request for approval. The opener passes the day
 * and the shifts to choose from; the form shows the day's scheduled and actual times, and keeps
 * the chosen shift and the remark in its state. Submitting runs `apply`, which checks, asks for
 * confirmation, adds the approvers' part and sends.
 */
import { textValidation } from '../../../frame/checks'
import { getDateTime } from '../../../frame/dates'
import { confirm } from '../../../frame/popups'
import { html, state, t, View } from '../../../frame/view'
import { Approvers } from '../../../ui/approvers'
import { field, select } from '../../../ui/field'
import { sheet } from '../../../ui/sheet'
import type { ShiftChangeData } from '../attendance.server'
import { applyShiftChange } from './requests.server'
import { refuseForm, requestIsIn } from './sendRequest'

declare global {
  interface Popups {
    applyShiftChangePopup: ApplyShiftChangePopup
  }
}

/** The time of a date and time that stand side by side. */
const clock = (text?: string | null) => text?.split(' ')[1]?.slice(0, 5) || '--'

export default class ApplyShiftChangePopup extends View<{ data: ShiftChangeData }, boolean> {
  /**
   * Empty until a shift is chosen. The list offers "Select" only that long, so a choice can be
   * changed but not taken back.
   */
  @state() private shift = ''
  @state() private remarks = ''
  private approvers = new Approvers(this)

  override init() {
    this.approvers.ask({ module: 'TNA', subModule: 'ShiftChange' })
  }

  /**
   * Only the first entry counts, and the opener must pass at least one: rendering reads its fields
   * without a check.
   */
  private get day() {
    return this.options.data.shiftDetails[0]!
  }

  private apply = async () => {
    // With a shift chosen the argument is `false`, which refuses nothing; a text is shown as the
    // reason and ends the attempt.
    if (refuseForm(!this.shift && 'Please do select a shift value.')) return
    const isSure = await confirm({
      title: t('Are you sure you want to apply for this shift change ?'),
      btnText: t('Apply'),
    })
    if (!isSure) return
    // The remark is checked after the confirmation but before anything is sent. A refused one
    // leaves the form open with its entries.
    const isOdd = textValidation(this.remarks)
    if (refuseForm(isOdd && 'Special characters other than ,!=&%*_+$?;/-. are not allowed.')) return
    const { shift: shiftID, remarks } = this
    // Keeps the day alone: 2026-03-17T00:00:00 becomes 2026-03-17.
    const application = { date: this.day.date.slice(0, 10), shiftID, remarks }
    await applyShiftChange(this.approvers.insertApproverSelectionData(application))
    // Reached only when the sending has succeeded; an error thrown above skips it.
    await requestIsIn(this, t('Your request has been sent for approval.'))
  }

  override render() {
    // `clock` cuts "2026-03-17 09:05:00" down to 09:05 and gives "--" for a missing time, as on a
    // day without punches.
    const { date, shiftName, scheduleIn, scheduleOut, actualIn, actualOut } = this.day
    return sheet(this, {
      title: t('Change shift'),
      body: html`
        <dl class="facts">
          <div><dt>${t('Date')}</dt><dd>${getDateTime(date, { date: true, month: true }).date}</dd></div>
          <div><dt>${t('Shift')}</dt><dd>${shiftName}</dd></div>
          <div><dt>${t('Scheduled')}</dt><dd>${clock(scheduleIn)} – ${clock(scheduleOut)}</dd></div>
          <div><dt>${t('Actual')}</dt><dd>${clock(actualIn)} – ${clock(actualOut)}</dd></div>
        </dl>
        ${select({
          id: 'shiftChangeAction',
          label: t('New shift'),
          value: this.shift,
          empty: this.shift ? undefined : t('Select'),
          choices: this.options.data.shiftDropDownValues.map(({ shiftID, shiftName }) => ({
            value: shiftID,
            label: shiftName,
          })),
          onChange: shift => {
            this.shift = shift
          },
        })}
        ${field({
          id: 'changeReason',
          label: t('Remark'),
          type: 'textarea',
          value: this.remarks,
          onInput: remarks => {
            this.remarks = remarks
          },
        })}
        ${this.approvers.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }
}
