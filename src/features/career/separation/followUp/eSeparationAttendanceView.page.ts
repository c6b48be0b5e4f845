/*
 * Shows a calendar of one month's attendance, with the record of a tapped day below it. The month
 * decides what is fetched, and the fetched days feed both the calendar and the box. Changing the
 * month starts a new fetch and drops the chosen day.
 */
import { thisMonth } from '#base/days'
import { fetchAttendance } from '#features/time/attendance/store'
import { html, nothing, state, t } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { monthCalendar } from '#ui/monthCalendar'
import { Fetched, failedLine } from '#ui/states'
import { usually } from '#ui/usually'
import { SeparationPage } from '../separationPage'

/** The employee's attendance, month by month. */
export default class AttendanceView extends SeparationPage {
  protected readonly viewLabel = 'e-Sep-AttendanceView'
  protected override readonly hasApprovalPanel = false

  /** YYYY-MM */
  @usually(thisMonth) private month!: string
  /**
   * Empty means that no day is chosen.
   */
  @state() private chosen = ''

  /**
   * The function reads the month each time it runs: 2024-05 asks with 2024-05-01. For oneself no
   * code is passed, only undefined.
   */
  private attendance = new Fetched(this, () =>
    fetchAttendance(`${this.month}-01`, this.flow.kind === 'own' ? undefined : this.employeeCode),
  )

  /**
   * The month has to be set before the reload, which reads it. The chosen day is cleared because
   * it belongs to the month that is being left.
   */
  private showMonth(month: string) {
    this.month = month
    this.chosen = ''
    this.attendance.loadAnew()
  }

  protected content() {
    const { month, chosen } = this
    const days = this.attendance.value?.days
    return html`<div class="card p-2 gap-2" aria-busy=${this.attendance.isLoading}>
        ${monthCalendar({
          month,
          days,
          chosen: [chosen],
          legend: 'counts',
          onTap: day => {
            this.chosen = day
          },
          onMonth: shown => this.showMonth(shown),
        })}
        ${
          chosen && days
            ? html`<p class="box" role="status">
                <span><b>${dayInWords(chosen)}</b><small>${days.get(chosen)?.text || t('Nothing recorded')}</small></span>
              </p>`
            : nothing
        }
        ${failedLine(this.attendance, t('The attendance did not load'))}
      </div>`
  }
}
