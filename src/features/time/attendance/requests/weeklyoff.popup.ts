import { getDateTime, reFormateDateTimeObj } from '#frame/dates'
import { html, state, t, View } from '#frame/view'
import { logEvent } from '#session/analytics'
import { Approvers } from '#ui/approvers'
import { type Choice, field, select } from '#ui/field'
import { dayText } from '#ui/monthCalendar'
import { sheet } from '#ui/sheet'
import type { WeeklyOffTables } from '../attendance.server'
import { applyWeeklyOff, getShiftDetails } from './requests.server'
import { refuseForm, requestIsIn } from './sendRequest'

declare global {
  interface Popups {
    weeklyoff: WeeklyOff
  }
}

interface Options {
  shiftDetails: WeeklyOffTables['Table2']
  dateRange: WeeklyOffTables['Table4']
  /** MM/DD/YYYY */
  selectedDate: string
}

const isoDay = (dayFirst?: string) => {
  const date = reFormateDateTimeObj(dayFirst, true)
  return date ? dayText(date) : undefined
}

/** Moves a weekly off to another day. */
export default class WeeklyOff extends View<Options, boolean> {
  @state() private swapDate = ''
  @state() private shift = ''
  private approvers = new Approvers(this)

  @state() private shifts: Choice[] = []

  override connectedCallback() {
    this.shifts = this.options.shiftDetails.map(({ ShiftId, ShiftName }) => ({
      value: ShiftId,
      label: ShiftName,
    }))
    super.connectedCallback()
  }

  override init() {
    this.approvers.ask({ module: 'TNA', subModule: 'WOFFSwap' })
    logEvent('weeklyoff', 'weekly_off_swap_popup', 'Mobile')
  }

  private async chooseDate(date: string) {
    this.swapDate = date
    const { code, data } = await getShiftDetails()
    if (code !== 1 || !data) return
    this.shifts = data.map(({ ShiftID, ShiftName }) => ({ value: ShiftID, label: ShiftName }))
    if (!data.some(({ ShiftID }) => String(ShiftID) === this.shift)) this.shift = ''
  }

  private get limits() {
    const [range] = this.options.dateRange ?? []
    return { min: isoDay(range?.FROMDt), max: isoDay(range?.TODt) }
  }

  private get fault() {
    const { min = '', max = '9999' } = this.limits
    if (!this.swapDate) return 'Please select a swap date.'
    if (this.swapDate < min || this.swapDate > max) return 'This date is outside the allowed range.'
    return !this.shift && 'Please do select a shift value.'
  }

  private apply = async () => {
    if (refuseForm(this.fault)) return
    const swapDate = getDateTime(this.swapDate, { date: true, dateFormat: 'mm/dd/yy' }).date
    const application = { weeklyOffDate: this.options.selectedDate, swapDate, shiftId: this.shift }
    await applyWeeklyOff(this.approvers.insertApproverSelectionData(application))
    await requestIsIn(this, t('Your request has been sent for approval.'))
  }

  override render() {
    const { selectedDate } = this.options
    return sheet(this, {
      title: t('Swap weekly off'),
      body: html`
        <p class="box">
          <span
            ><small>${t('Weekly off')}</small
            ><b>${getDateTime(selectedDate, { date: true, month: true }).date}</b></span
          >
        </p>
        ${field({
          id: 'txtSwapDate',
          label: t('Swap with'),
          type: 'date',
          value: this.swapDate,
          ...this.limits,
          onChange: date => this.chooseDate(date),
        })}
        ${select({
          id: 'shiftType',
          label: t('Shift'),
          value: this.shift,
          empty: this.shift ? undefined : t('Select'),
          choices: this.shifts,
          onChange: shift => {
            this.shift = shift
          },
        })}
        ${this.approvers.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }
}
