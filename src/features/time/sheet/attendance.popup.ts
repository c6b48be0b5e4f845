/*
 * Shows one employee's attendance a month at a time: a calendar, a legend that counts the
 * statuses, the hours worked and the leave card. `month` decides which month is drawn and `chosen`
 * which day is spelled out below the calendar. Replies gather in the map that `months` holds,
 * keyed by YYYY-MM, and rendering picks its month from there. `showMonth` has to set `month`
 * before it loads, because the fetch reads it.
 */
import { today } from '#base/days'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { facts } from '#ui/facts'
import { monthCalendar } from '#ui/monthCalendar'
import { sheet } from '#ui/sheet'
import { Fetched, failedState } from '#ui/states'
import { codeOf, dayStatuses, meaningOf } from './sheet'
import { type AttendanceRow, type EmployeeMonth, type LegendEntry, oasEmployeeWidget } from './sheet.server'

interface Options {
  employee: AttendanceRow
  /** The day of the leave card, YYYY-MM-DD. */
  date: string
  legend: LegendEntry[]
}

/** Hours worked in all and on a working day. */
function hoursOf({ totalWorkedMinutesAverage, TotalWorkingDayCount: days }: EmployeeMonth) {
  // Goes by the minutes as a sum for the month, whatever the field is called. 9600 minutes over 20
  // days give "160.00" and "8.00"; with 0 days the average is "0.00" instead of a division by
  // zero.
  const total = totalWorkedMinutesAverage / 60
  return { total: total.toFixed(2), average: (days ? total / days : 0).toFixed(2) }
}

/** One employee's months, and their leave. */
export default class EmployeeAttendance extends View<Options> {
  /** YYYY-MM */
  @state() private month = today().slice(0, 7)
  @state() private chosen = ''

  private months: Fetched<Map<string, EmployeeMonth>> = new Fetched(this, async () => {
    // Taken before the wait, so that the reply is filed under the month it was asked for even if
    // the user has moved on.
    const { month } = this
    const data = await oasEmployeeWidget(this.options.employee.Emp_Code, `${month}-01`)
    return new Map(this.months.value).set(month, data)
  })

  private showMonth(month: string) {
    this.month = month
    // The chosen day belongs to the month being left.
    this.chosen = ''
    this.months.load()
  }

  override render() {
    const { employee, date, legend } = this.options
    const { value, error, load } = this.months
    const month = value?.get(this.month)
    // Stays empty until the month has come, so the calendar is drawn without statuses meanwhile.
    // Entries without a date are dropped first, which is what makes `date!` hold.
    const days = new Map(
      month?.attendance
        .filter(day => day.date)
        .map(({ date, status }) => {
          const meaning = meaningOf(legend, codeOf(status))
          return [date!, { ...meaning, text: meaning.label }]
        }),
    )
    return sheet(this, {
      title: employee.EmpName,
      body: html`
        ${monthCalendar({
          month: this.month,
          days,
          chosen: [this.chosen],
          onTap: day => {
            this.chosen = this.chosen === day ? '' : day
          },
          onMonth: shown => this.showMonth(shown),
        })}
        ${this.chosen ? html`<p class="box mt-2" role="status"><b>${dayInWords(this.chosen)}</b>${days.get(this.chosen)?.text}</p>` : nothing}
        ${error ? failedState(error, load) : nothing}
        <div class="legend" role="group" aria-label=${t('Statuses')}>
          ${dayStatuses(legend).map(({ code }) => {
            const { label, status, mark } = meaningOf(legend, code)
            const count = [...days.values()].filter(({ text }) => text === label).length
            return html`<span><i data-day=${status} data-mark=${mark ?? nothing}></i>${label} ${count || nothing}</span>`
          })}
        </div>
        ${month ? this.facts(month) : nothing}
        <div class="head"><h2>${t('Leave card')}</h2></div>
        ${view('leaveCard', { employeeCode: employee.Emp_Code, date })}`,
    })
  }

  private facts(month: EmployeeMonth) {
    const { total, average } = hoursOf(month)
    return html`<div class="mt-4">
      ${facts({ 'Days of leave': month.onLeave, 'Hours worked': total, 'Hours a day': average })}
    </div>`
  }
}
