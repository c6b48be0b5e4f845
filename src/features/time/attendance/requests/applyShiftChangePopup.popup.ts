/*
 * Lets an employee ask for another shift on one day. The day and the shifts on offer come in with
 * the options, so the popup itself only fetches the usual approvers. Submitting runs through a
 * fixed order: the form's checks, a question, the sending with the chosen approvers added, and
 * then the message that the request is in.
 */
import { textValidation } from '#base/checks'
import type { Day } from '#base/days'
import { confirm } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { asGiven } from '#server/read'
import { getApproverListMs } from '#session/ruleSets'
import { Approvers, approverBoxes } from '#ui/approvers'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import type { ShiftChangeData } from '../attendance.server'
import { timeSpan } from '../times'
import { applyShiftChange } from './requests.server'
import { requestIsIn } from './sendRequest'

interface Options {
  date: Day
  data: ShiftChangeData
}

export default class ApplyShiftChangePopup extends View<Options, boolean> {
  /**
   * A check yields a message or something falsy. An empty shiftID fails at once, while remarks
   * fail only where textValidation returns something truthy.
   */
  private form = new Form(
    this,
    { shiftID: '', remarks: '' },
    ({ shiftID, remarks }) => ({
      shiftID: !shiftID && 'Please do select a shift value.',
      remarks: textValidation(remarks) && 'Special characters other than ,!=&%*_+$?;/-. are not allowed.',
    }),
    { loss: () => 'Are you sure you want to close the window ?' },
  )

  private approvers = new Approvers(this, () => ({ module: 'TNA', subModule: 'ShiftChange' }))

  /** Whoever decides on a correction decides on another shift too. */
  private usual = new Fetched(this, () => getApproverListMs('TNA', 'Regularization'))

  private apply = async () => {
    if (!this.form.check()) return
    // Asked after the checks have passed, so nobody confirms an application that the form would
    // still refuse.
    const isSure = await confirm({
      title: t('Are you sure you want to apply for this shift change ?'),
      btnText: t('Apply'),
    })
    if (!isSure) return
    const { date, data } = this.options
    // The ids as they came with the options, for asGiven to set the form's choice against.
    const given = data.shiftDropDownValues.map(({ shiftID }) => shiftID)
    await this.form.send(({ shiftID, remarks }) => {
      const application = { date, shiftID: asGiven(shiftID, given), remarks }
      // The approvers' fields are added at the moment of sending, to an application that already
      // holds the day, the shift and the remarks.
      return applyShiftChange(this.approvers.insertApproverSelectionData(application))
    })
    await requestIsIn(this, t('Your request has been sent for approval.'))
  }

  override render() {
    const { date, data } = this.options
    // The day may have no shift details; the empty object then leaves all five values undefined
    // instead of failing.
    const { shiftName, scheduleIn, scheduleOut, actualIn, actualOut } = data.shiftDetails ?? {}
    return sheet(this, {
      title: t('Change shift'),
      body: html`
        ${facts(
          {
            Date: dayText(date),
            Shift: shiftName,
            Scheduled: timeSpan(scheduleIn, scheduleOut),
            Actual: timeSpan(actualIn, actualOut),
          },
          { missing: '–' },
        )}
        ${select({
          label: t('New shift'),
          empty: this.form.values.shiftID ? undefined : t('Select'),
          choices: data.shiftDropDownValues.map(({ shiftID, shiftName }) => ({
            value: shiftID,
            label: shiftName,
          })),
          ...this.form.bind('shiftID'),
        })}
        ${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remarks') })}
        ${this.approvers.show(this.usualApprovers())}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }

  /**
   * The failure line and the boxes are independent of each other: until the fetch has a value,
   * approverBoxes gets an empty list, so the rest of the form can be shown meanwhile.
   */
  private usualApprovers() {
    return html`${failedLine(this.usual, t('The approvers did not load'))}${approverBoxes(this.usual.value ?? [])}`
  }
}
