/*
 * Puts the employee's card above a named view and the identity banner. The session's aus flag
 * picks payRuns or monthlySlips, and that view gets its own data, so nothing about slips is
 * fetched here.
 */
import { getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { idBanner } from '#features/account/identity/idBanner'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { day } from '#server/readDates'
import { dayText } from '#ui/dayName'
import { avatar } from '#ui/person'

/** The employee's slips by year and month, or the pay runs where an accounting service does the payroll. */
export default class PaySlips extends View {
  override init() {
    trackView('pay_slip_layout')
  }

  override render() {
    return html`<main class="app-main stack">
      ${this.employee()} ${sessionVars.aus ? view('payRuns') : view('monthlySlips')} ${idBanner()}
    </main>`
  }

  private employee() {
    // Without a user only the card is left out; the slips below still show.
    if (!user) return nothing
    const name = [user.FirstName, user.LastName].join(' ')
    // The joining date arrives as day/month/year text. If dayText gives an empty text, the whole
    // "Joined on" part goes, its separator included.
    const joined = dayText(day('DD/MM/YYYY')(user.DateofJoining))
    return html`<section class="card item flex-row" aria-label=${t('Employee')}>
      ${avatar(name, user.EmployeePhoto)}
      <span>
        <b>${user.Salutation} ${name}</b>
        <small>${getEmployeeCode().toUpperCase()}${joined && ` · ${t('Joined on')} ${joined}`}</small>
      </span>
    </section>`
  }
}
