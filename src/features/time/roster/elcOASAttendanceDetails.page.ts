/*
 * Shows one employee of the roster as a card, with the day in words and the name of their shift on
 * it. The person is found in the store by the selected code, and the shift by the day shown there.
 */
import { trackView } from '#device/analytics'
import { html } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { facts } from '#ui/facts'
import { HandedPage } from '#ui/handedPage'
import { rosterPerson, shiftOn } from './parts'
import type { RosterEmployee } from './roster.server'
import { dayShown, employeeOf, roster } from './store'

/** One person with their shift of the roster's day. */
export default class AttendanceDetails extends HandedPage<RosterEmployee> {
  protected readonly list = 'mark_attendance'
  private roster = roster().watch(this)

  protected get given() {
    return employeeOf(this.roster.selectedEmployeeCode)
  }

  override init() {
    trackView('RosterAttendanceDetails')
  }

  override render() {
    const employee = this.handed
    // No day goes to rosterPerson, so it leaves the shift out, and the facts below name it.
    return html`<main class="app-main">
      <section class="card">
        <div class="item">${rosterPerson(employee)}</div>
        <div class="card-body pt-0">
          ${facts({ Day: dayInWords(dayShown()), Shift: shiftOn(employee, dayShown()).ShiftName })}
        </div>
      </section>
    </main>`
  }
}
