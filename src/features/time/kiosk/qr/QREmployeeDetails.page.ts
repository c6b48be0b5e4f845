import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { avatar } from '#ui/person'

declare global {
  interface Pages {
    QREmployeeDetails: QREmployeeDetails
  }
}

/** What is known of an employee on the list for marking by QR code. */
export default class QREmployeeDetails extends View {
  private employee = sessionVars.qrEmployee

  override init() {
    if (!this.employee) navigate('QRCodeBaseAttendance', { replace: true })
  }

  override render() {
    if (!this.employee) return nothing
    const { employeeName, employeeCode, employeeCompletePhoto, ...known } = this.employee
    const details = [
      [t('Status'), known.presentStatus],
      [t('Shift'), known.shift],
      [t('Designation'), known.designation],
      [t('Department'), known.department],
      [t('Location'), known.location],
      [t('Attributes'), known.attributes],
    ].filter(([, value]) => value)
    return html`
      <main class="app-main stack">
        <section class="card item flex-row">
          ${avatar(employeeName, employeeCompletePhoto, 'lg')}
          <span><b>${employeeName}</b><small>${employeeCode}</small></span>
        </section>
        ${
          details.length
            ? html`<section class="card card-body">
                ${facts(details, { isInPairs: true })}
              </section>`
            : nothing
        }
      </main>`
  }
}
