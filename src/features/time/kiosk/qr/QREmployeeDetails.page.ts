import { sessionVars } from '#base/vars'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import type { QrEmployee } from './qr.server'

/** What is known of an employee on the list for marking by QR code. */
export default class QREmployeeDetails extends HandedPage<QrEmployee> {
  protected readonly given = sessionVars.qrEmployee
  protected readonly list = 'QRCodeBaseAttendance'

  override render() {
    const { employeeName, employeeCode, employeeCompletePhoto, ...known } = this.handed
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
