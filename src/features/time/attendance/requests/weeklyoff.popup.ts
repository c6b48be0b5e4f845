/*
 * Lets a user pick a day to swap with a weekly off, and a shift, then sends both for approval.
 * Picking a date looks up the shift of that day and fetches the list of shifts again. The shift
 * getter joins what the user chose, that looked-up shift and the list into one id, which the
 * check, the select and the sent application share.
 */
import { type Day, isDay, writeDay } from '#base/days'
import { logEvent } from '#device/analytics'
import { html, state, t, View } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { Approvers } from '#ui/approvers'
import { select } from '#ui/choices'
import { dayFault } from '#ui/dayFault'
import { dayText } from '#ui/dayName'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import type { WeeklyOffTables } from '../attendance.server'
import { attendanceMonth } from '../store'
import { applyWeeklyOff, getShiftDetails } from './requests.server'
import { requestIsIn } from './sendRequest'

interface Options {
  shiftDetails: WeeklyOffTables['Table2']
  dateRange: WeeklyOffTables['Table4']
  selectedDate: Day
}

/** Moves a weekly off to another day. */
export default class WeeklyOff extends View<Options, boolean> {
  /** The shifts as they were last fetched, in place of those that the form opened with. */
  @state() private newer?: Options['shiftDetails']
  private approvers = new Approvers(this, () => ({ module: 'TNA', subModule: 'WOFFSwap' }))

  /** The shift of the day that becomes free. */
  @state() private usual = ''

  /**
   * The check takes the shift getter and not the raw field, so a preset shift passes although the
   * user has never touched the select.
   */
  private form = new Form(this, { swapDate: '', shiftId: '' }, ({ swapDate }) => ({
    swapDate: isDay(swapDate) ? dayFault(swapDate, this.limits) : 'Please select a swap date.',
    shiftId: !this.isListed(this.shift) && 'Please do select a shift value.',
  }))

  /** Who works on another day works the same shift, unless they say otherwise. */
  private get shift(): string {
    // The calendar gives a shift by name while the form needs its id, hence the search by name. A
    // value that the user has chosen wins; a name that is not in the list gives an empty string,
    // which shows “Select”.
    const usual = this.shifts.find(({ ShiftName }) => ShiftName === this.usual)
    return this.form.values.shiftId || String(usual?.ShiftId ?? '')
  }

  override init() {
    logEvent('weeklyoff', 'weekly_off_swap_popup', 'Mobile')
  }

  private get shifts() {
    return this.newer ?? this.options.shiftDetails
  }

  private isListed(shift: string): boolean {
    return this.shifts.some(({ ShiftId }) => isSameId(ShiftId, shift))
  }

  private get limits() {
    const { FROMDt: min, TODt: max } = this.options.dateRange ?? {}
    return { min, max }
  }

  private fetchShifts = async (date: string) => {
    if (!isDay(date)) return
    const [year, month] = date.split('-').map(Number)
    // Not awaited, so the list of shifts loads alongside. If the month fails to load, the preset
    // shift stays as it was.
    attendanceMonth(year!, month!).then(
      ({ days }) => {
        // The user may have picked another date while the month was loading; a late reply for the
        // earlier one is dropped.
        if (date === this.form.values.swapDate) this.usual = days.get(date)?.record?.shiftName ?? ''
      },
      () => {},
    )
    const shifts = await getShiftDetails()
    // An empty reply keeps the list that is already there, so the select doesn't lose its choices.
    if (shifts.length) this.newer = shifts
  }

  private apply = async () => {
    const given = this.shifts.map(({ ShiftId }) => ShiftId)
    await this.form.send(({ swapDate }) => {
      const application = {
        weeklyOffDate: writeDay(this.options.selectedDate, 'MM/DD/YYYY'),
        swapDate: writeDay(swapDate, 'MM/DD/YYYY'),
        shiftId: asGiven(this.shift, given),
      }
      return applyWeeklyOff(this.approvers.insertApproverSelectionData(application))
    })
    // Runs only after send has resolved; it closes this popup and shows the message.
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
            ><b>${dayText(selectedDate)}</b></span
          >
        </p>
        ${field({ label: t('Swap with'), type: 'date', ...this.limits, ...this.form.bind('swapDate', this.fetchShifts) })}
        ${select({
          label: t('Shift'),
          empty: this.isListed(this.shift) ? undefined : t('Select'),
          choices: this.shifts.map(({ ShiftId, ShiftName }) => ({ value: ShiftId, label: ShiftName })),
          ...this.form.bind('shiftId', { shown: this.shift }),
        })}
        ${this.approvers.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Submit request')}</button>`,
      onSubmit: this.apply,
    })
  }
}
