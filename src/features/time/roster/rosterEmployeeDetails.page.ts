/*
 * Shows one employee's shifts in a month calendar, lets the user tick days and offers the shifts
 * to give on them. The employee is found in the shared roster state by the selected code. Two
 * loaders work beside it: one brings the roster up to the month shown, the other fetches the
 * attendance behind the requests and the day details. Actions get just the first unbroken run of
 * the ticked days, and once a run is planned its days are dropped, so the next run takes its
 * place.
 */
import { type Day, eachDay, endOfMonth, thisMonth } from '#base/days'
import { inOneLine } from '#base/lines'
import { trackView } from '#device/analytics'
import { fetchAttendance, type Month } from '#features/time/attendance/store'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { Following } from '#ui/following'
import { type MonthCalendar, monthCalendar } from '#ui/monthCalendar'
import { Fetched, failedLine, failedState, loadingRows } from '#ui/states'
import { staying } from '#ui/staying'
import { toggled } from '#ui/toggled'
import { usually } from '#ui/usually'
import { directApplyShift, rosterButtons } from './actions/actions'
import type { RosterTarget } from './actions/actions.server'
import { planned } from './actions/send'
import { outdatedLine, rosterDaysText, rosterPerson, shiftLabel, shiftOn } from './parts'
import type { Days, RosterEmployee } from './roster.server'
import { firstRun, noDays, noShift, oneDay } from './rules'
import {
  employeeOf,
  isLoaded,
  isToCatchUp,
  reach,
  refreshRoster,
  renewPhotos,
  roster,
  shiftsToGive,
} from './store'

/**
 * From the first to the last day of a YYYY-MM month: '2024-02' gives 2024-02-01 to 2024-02-29.
 */
const daysOf = (month: string): Days => ({ from: `${month}-01`, to: endOfMonth(`${month}-01`) })

/** As much of a shift's name as fits under a day's number. */
const shortName = (name: string) => (name.replace(/shift/i, '').trim() || name).slice(0, 3)

/** One person's month of shifts, and the way to plan for them alone. */
export default class EmployeeRoster extends View<{ code?: string }> {
  /** YYYY-MM */
  @staying @usually(thisMonth) private month!: string
  /**
   * Kept in ascending order by the tap handler. A change of month empties it.
   */
  @staying @state() private empSelectedDates: Day[] = []

  private roster = roster().watch(this)
  /** By month and by the number of changes made: a day's details name its shift. */
  private fetchedMonths = new Map<string, Month>()
  /**
   * The key is false until there is an employee and the right to see details. After that it reads
   * like '2024-03 2', so a change to the roster misses the map and fetches the month again, while
   * turning back to a month already seen takes it from the map.
   */
  private attendance = new Following(
    this,
    () => !!this.employee && this.roster.rights.isToolTipAllow && `${this.month} ${this.roster.changes}`,
    async key => {
      const month =
        this.fetchedMonths.get(key) ??
        (await fetchAttendance(`${this.month}-01`, this.employee?.EmployeeCode))
      this.fetchedMonths.set(key, month)
      return month
    },
  )

  /**
   * Without a selected code there is nothing to load. A month that is loaded and has nothing to
   * catch up on gets its photos renewed; otherwise the refresh is asked to take in this month's
   * days as well.
   */
  private catchingUp = new Fetched(this, async () => {
    const days = daysOf(this.month)
    if (!this.roster.selectedEmployeeCode) return
    if (isLoaded(days) && !isToCatchUp()) return renewPhotos()
    await refreshRoster({ more: days })
  })

  private get employee() {
    return employeeOf(this.roster.selectedEmployeeCode)
  }

  /**
   * The code goes into the shared state before the view connects, because `employee` looks it up
   * there and not in the options. Without a code, the person selected earlier stays.
   */
  override connectedCallback() {
    const { code } = this.options
    if (code) roster().set({ selectedEmployeeCode: code })
    super.connectedCallback()
  }

  override init() {
    trackView('rosterEmpDetails')
    // Those after a gap wait for their turn.
    planned.listen(({ to }) => {
      // Drops the days up to the end of what was planned. With 4, 5 and 7 March ticked and a plan
      // to the 5th, the 7th is left and becomes the next run.
      this.empSelectedDates = this.empSelectedDates.filter(date => date > to)
    }, this.signal)
  }

  /**
   * Leaves the page only when loading has ended without an error and there is still no such
   * employee. Going sooner would turn away a person whose roster is on its way, and going on an
   * error would hide the retry that `render` offers.
   */
  protected override updated() {
    const { isLoading, error } = this.catchingUp
    if (!this.employee && !isLoading && !error && this.isConnected)
      navigate('mark_attendance', { replace: true })
  }

  /**
   * The month turns only after its days are reached, so a failure leaves the old month and its
   * ticks in place. The ticks are then cleared, since they belong to the month that was left.
   */
  private getNewDataCalendar = async (month: string) => {
    await reach(daysOf(month))
    this.month = month
    this.empSelectedDates = []
  }

  private showDetailAttendance = (date: Day) => {
    const day = this.attendance.value?.days.get(date)
    if (!day?.record) return toastAlert(t('No data yet'))
    // The record is named again because the check above narrows `day.record`, not the type of the
    // `day` that is spread.
    showPopup('leaveInfo', { ...day, record: day.record })
  }

  override render() {
    const { employee } = this
    const { error, load } = this.catchingUp
    if (!employee)
      return html`<main class="app-main">${error ? failedState(error, load) : loadingRows()}</main>`
    // Undefined while no day is ticked; the target then carries the empty `noDays` and the shift
    // chips are left out. Ticks on 4, 5 and 7 March give a run from the 4th to the 5th.
    const run = firstRun(this.empSelectedDates)
    const target: RosterTarget = {
      employeesCode: employee.EmployeeCode,
      numberOfEmployees: 1,
      from: 'specificUser',
      days: run ?? noDays,
    }
    return html`
      <main class="app-main stack">
        <div class="list-group">
          <a class="list-group-item list-group-item-action" href="#elcOASAttendanceDetails">
            ${rosterPerson(employee)}<i class="bi bi-chevron-right"></i>
          </a>
        </div>
        <section class="card roster-month"><div class="card-body px-2">${this.calendar(employee)}</div></section>
        ${outdatedLine()} ${failedLine(this.attendance, t('The attendance did not load'))}
        ${this.chosenDays(employee)}
      </main>
      <section class="app-actions" aria-label=${t('Actions')}>
        ${run ? this.shiftChips(target) : nothing} ${rosterButtons(this, target)}
      </section>`
  }

  /** A request for leave and the like on a day, which the roster itself doesn't know. */
  private requestOn(date: Day) {
    const day = this.attendance.value?.days.get(date)
    // A day with attendance but no applications counts as having no request.
    return day?.applications.length ? day : undefined
  }

  private calendar(employee: RosterEmployee) {
    const { from, to } = daysOf(this.month)
    const days: MonthCalendar['days'] = new Map()
    // Days that the roster hasn't loaded get no entry, so the calendar doesn't present them as
    // days off.
    for (const date of eachDay(from, to).filter(date => isLoaded(oneDay(date)))) {
      const { ShiftId, ShiftName } = shiftOn(employee, date)
      const request = this.requestOn(date)
      const text = inOneLine(ShiftName, request?.text)
      const status = request?.status ?? ''
      // A day without a shift is 'off' whatever the status of its request, though the request's
      // text still shows. Other days take the request's status and a short mark: 'Night Shift'
      // becomes 'Nig'.
      days.set(
        date,
        ShiftId === noShift ? { status: 'off', text } : { status, text, mark: shortName(ShiftName) },
      )
    }
    return monthCalendar({
      month: this.month,
      days,
      chosen: this.empSelectedDates,
      onTap: date => {
        // Sorting as text is sorting by date here, because the days are written YYYY-MM-DD.
        this.empSelectedDates = toggled(this.empSelectedDates, date).sort()
      },
      onHold: this.roster.rights.isToolTipAllow ? this.showDetailAttendance : undefined,
      onMonth: this.getNewDataCalendar,
    })
  }

  private chosenDays(employee: RosterEmployee) {
    if (!this.empSelectedDates.length)
      return html`<small class="text-center">${t('Tap the days whose shift you want to change.')}</small>`
    return html`<div class="list-group">
      ${this.empSelectedDates.map(date => {
        const request = this.requestOn(date)
        const line = html`<span><b>${dayInWords(date)}</b> <small>${shiftLabel(shiftOn(employee, date))}</small>
          ${request ? html`<small>${request.text}</small>` : nothing}</span>`
        return this.roster.rights.isToolTipAllow
          ? html`<button class="list-group-item list-group-item-action" @click=${() => this.showDetailAttendance(date)}>
              ${line}<i class="bi bi-chevron-right"></i>
            </button>`
          : html`<div class="list-group-item">${line}</div>`
      })}
    </div>`
  }

  private shiftChips(target: RosterTarget) {
    // True when a tick lies beyond the first run, as 7 March does after a run that ends on the
    // 5th. The caller shows the chips only when there is a run, so `to` is a real day here.
    const hasMore = this.empSelectedDates.some(date => date > target.days.to)
    return html`
      <b>${rosterDaysText(target.days)}</b>
      ${hasMore ? html`<small>${t('The other days come next: only days in a row change together.')}</small>` : nothing}
      <div class="roster-choices flex-nowrap overflow-x-auto mb-1" role="group" aria-label=${t('Shifts')}>
        ${shiftsToGive().map(
          shift =>
            html`<button class="chip" @click=${() => directApplyShift(shift, target)}>${shiftLabel(shift)}</button>`,
        )}
      </div>`
  }
}
