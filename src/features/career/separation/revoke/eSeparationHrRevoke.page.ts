/*
 * Counts the visit and lists employees in the list's HR mode; a pick passes its id on as an
 * hrRevoke flow, the one kind that HrRevokeForm accepts, and opens that form.
 */
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { EmployeeList } from '../employeeList'
import { openSeparation } from '../flow'

/** The running resignations, for HR to pick the one to revoke. */
export default class HrRevoke extends View {
  private employees = new EmployeeList(this, () => ({ tab: 'view', isHr: true }))

  override init() {
    trackView('e-Sep-hr-revoke', 'eSeparationHrRevokeForm')
  }

  override render() {
    return html`<main class="app-main">
      ${this.employees.show(
        id => openSeparation({ kind: 'hrRevoke', id }, 'eSeparationHrRevokeForm'),
        t('Running resignations appear here.'),
      )}
    </main>`
  }
}
