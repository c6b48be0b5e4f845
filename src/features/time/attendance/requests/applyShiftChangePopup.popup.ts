import { textValidation } from '#frame/checks'
import { getDateTime } from '#frame/dates'
import { confirm } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { getApproverListMs } from '#session/ruleSets'
import { Approvers, approverBoxes } from '#ui/approvers'
import { field, select } from '#ui/field'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import type { ShiftChangeData } from '../attendance.server'
import { applyShiftChange } from './requests.server'
import { refuseForm, requestIsIn } from './sendRequest'

declare global {
  interface Popups {
    applyShiftChangePopup: ApplyShiftChangePopup
  }
}

interface Options {
  /** YYYY-MM-DD */
  date: string
  data: ShiftChangeData | null
}

/** The time of a date and time that stand side by side. */
const clock = (text?: string | null) => text?.split(' ')[1]?.slice(0, 5) || '--'

export default class ApplyShiftChangePopup extends View<Options, boolean> {
  @state() private shift = ''
  @state() private remarks = ''
  private approvers = new Approvers(this)

  /** Whoever decides on a correction decides on another shift too. */
  private usual = new Fetched(this, () => getApproverListMs('TNA', 'Regularization'))

  override init() {
    this.approvers.ask({ module: 'TNA', subModule: 'ShiftChange' })
  }

  override async close(isIn?: boolean) {
    const title = t('Are you sure you want to close the window ?')
    if (isIn || (await confirm({ title, btnText: t('Close') }))) super.close(isIn)
  }

  private apply = async () => {
    if (refuseForm(!this.shift && 'Please do select a shift value.')) return
    const isSure = await confirm({
      title: t('Are you sure you want to apply for this shift change ?'),
      btnText: t('Apply'),
    })
    if (!isSure) return
    const isOdd = textValidation(this.remarks)
    if (refuseForm(isOdd && 'Special characters other than ,!=&%*_+$?;/-. are not allowed.')) return
    const { shift: shiftID, remarks } = this
    const application = { date: this.options.date, shiftID, remarks }
    await applyShiftChange(this.approvers.insertApproverSelectionData(application))
    await requestIsIn(this, t('Your request has been sent for approval.'))
  }

  override render() {
    const { date, data } = this.options
    const { shiftName, scheduleIn, scheduleOut, actualIn, actualOut } = data?.shiftDetails?.[0] ?? {}
    const choice = this.approvers.show()
    return sheet(this, {
      title: t('Change shift'),
      body: html`
        <dl class="facts">
          <div><dt>${t('Date')}</dt><dd>${getDateTime(date, { shotDate: true }).date}</dd></div>
          <div><dt>${t('Shift')}</dt><dd>${shiftName || '--'}</dd></div>
          <div><dt>${t('Scheduled')}</dt><dd>${clock(scheduleIn)} – ${clock(scheduleOut)}</dd></div>
          <div><dt>${t('Actual')}</dt><dd>${clock(actualIn)} – ${clock(actualOut)}</dd></div>
        </dl>
        ${select({
          id: 'shiftChangeAction',
          label: t('New shift'),
          value: this.shift,
          empty: this.shift ? undefined : t('Select'),
          choices: (data?.shiftDropDownValues ?? []).map(({ shiftID, shiftName }) => ({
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
        ${choice === nothing ? approverBoxes((this.usual.value ?? []).map(({ name }) => name)) : choice}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }
}
