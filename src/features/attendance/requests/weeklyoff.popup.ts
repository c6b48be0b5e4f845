/*
 * Lets the user swap a weekly off for another day, with a shift and approvers, and sends the
 * request. The calendar that opens the popup passes in the day, the allowed range and a first list
 * of shifts. Choosing a swap date loads the shifts again. On submit the date is checked against
 * the range before anything is sent.
 */
import { getDateTime, reFormateDateTimeObj } from '../../../frame/dates'
import { html, state, t, View } from '../../../frame/view'
import { logEvent } from '../../../session/analytics'
import { Approvers } from '../../../ui/approvers'
import { field, select } from '../../../ui/field'
import { dayText } from '../../../ui/monthCalendar'
import { sheet } from '../../../ui/sheet'
import { Fetched } from '../../../ui/states'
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
  approverDetails: WeeklyOffTables['Table3']
  dateRange: WeeklyOffTables['Table4']
  /** MM/DD/YYYY */
  selectedDate: string
}

/**
 * Turns a day-first date into the year-first text that date fields use. Where no date can be made
 * of it, the result is undefined, which means no limit on that side.
 */
const isoDay = (dayFirst?: string) => {
  const date = reFormateDateTimeObj(dayFirst, true)
  return date ? dayText(date) : undefined
}

/** Moves a weekly off to another day. */
export default class WeeklyOff extends View<Options, boolean> {
  @state() private swapDate = ''
  @state() private shift = ''
  private approvers = new Approvers(this)

  /** The shifts of the day that was chosen last; before that those that the calendar gave. */
  private shifts = new Fetched(this, async () => {
    if (!this.swapDate) return this.options.shiftDetails
    // The fetched rows spell the id `ShiftID`, those from the calendar `ShiftId`; renaming it lets
    // `render` treat both alike.
    return (await getShiftDetails()).data.map(({ ShiftID, ShiftName }) => ({ ShiftId: ShiftID, ShiftName }))
  })

  override init() {
    this.approvers.ask({ module: 'TNA', subModule: 'WOFFSwap' })
    logEvent('weeklyoff', 'weekly_off_swap_popup', 'Mobile')
  }

  private get limits() {
    // Only the first row counts. With no rows, both limits are undefined.
    const [range] = this.options.dateRange ?? []
    return { min: isoDay(range?.FROMDt), max: isoDay(range?.TODt) }
  }

  private get fault() {
    // The dates are compared as text, which works because year-first text sorts by date. A missing
    // lower limit becomes the empty text, which sorts before every date, and a missing upper one
    // "9999", which sorts after a date such as 2030-01-15.
    const { min = '', max = '9999' } = this.limits
    if (!this.swapDate) return 'Please select a swap date.'
    if (this.swapDate < min || this.swapDate > max) return 'This date is outside the allowed range.'
    // Gives false once a shift is chosen, which `refuseForm` takes as no fault.
    return !this.shift && 'Please do select a shift value.'
  }

  private apply = async () => {
    if (refuseForm(this.fault)) return
    // The field's year-first text is turned into month-first order, the order that `selectedDate`
    // already has.
    const swapDate = getDateTime(this.swapDate, { date: true, dateFormat: 'mm/dd/yy' }).date
    const application = { weeklyOffDate: this.options.selectedDate, swapDate, shiftId: this.shift }
    // If this call fails, `requestIsIn` isn't reached, and the popup stays open with its entries.
    await applyWeeklyOff(this.approvers.insertApproverSelectionData(application))
    await requestIsIn(this, t('Your request has been sent for approval.'))
  }

  override render() {
    const { selectedDate, shiftDetails } = this.options
    // Until the loader has a value, the calendar's shifts are offered.
    const shifts = this.shifts.value ?? shiftDetails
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
          onChange: date => {
            this.swapDate = date
            this.shifts.load()
          },
        })}
        ${select({
          id: 'shiftType',
          label: t('Shift'),
          value: this.shift,
          empty: this.shift ? undefined : t('Select'),
          choices: shifts.map(({ ShiftId, ShiftName }) => ({ value: ShiftId, label: ShiftName })),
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
