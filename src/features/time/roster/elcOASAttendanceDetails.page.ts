import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { html, nothing, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { facts } from '#ui/facts'
import { personLine, shiftOn } from './parts'
import { dayShown, employeeOf, roster } from './store'

declare global {
  interface Pages {
    elcOASAttendanceDetails: AttendanceDetails
  }
}

/** One person with their shift of the roster's day. */
export default class AttendanceDetails extends View {
  private roster = roster().watch(this)

  override init() {
    if (employeeOf(this.roster.selectedEmployeeCode)) trackView('RosterAttendanceDetails')
    else navigate('mark_attendance', { replace: true })
  }

  override render() {
    const employee = employeeOf(this.roster.selectedEmployeeCode)
    if (!employee) return nothing
    return html`<main class="app-main">
      <section class="card">
        <div class="item">${personLine(employee)}</div>
        <div class="card-body pt-0">
          ${facts({ Day: dayInWords(dayShown()), Shift: shiftOn(employee, dayShown()).ShiftName })}
        </div>
      </section>
    </main>`
  }
}
