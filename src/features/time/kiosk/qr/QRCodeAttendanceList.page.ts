import { now } from '#base/clock'
import { today } from '#base/days'
import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { scanCode } from '#device/scanner'
import { navigate } from '#frame/pages'
import { alert, tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { insist } from '#server/insist'
import { findInPages } from '#server/read'
import { reasonIn } from '#server/reason'
import { clockText } from '#ui/dayName'
import { found } from '#ui/found'
import { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'
import {
  getQRConfiguration,
  getQREmployees,
  markPresent,
  type QrConfiguration,
  type QrEmployee,
  qr_employeeListPageSize,
} from './qr.server'

declare global {
  interface SessionVars {
    qrConfiguration: QrConfiguration[]
    /** Whose details are open. */
    qrEmployee: QrEmployee
  }
}

/** The employee with exactly this code; a search also finds those whose code or name only holds it. */
const findEmployee = (code: string) =>
  findInPages(
    page => getQREmployees(page, code),
    qr_employeeListPageSize,
    ({ employeeCode }) => employeeCode.toLowerCase() === code.toLowerCase(),
  )

/** Marks employees present by the QR code that each of them shows. */
export default class QRCodeAttendanceList extends View {
  private searchText = ''
  /** Why nothing has been set up for the company, where the server says so. */
  @state() private reason = ''

  /** When the user scanned whom, by day and code: most are present already, having come through the gate. */
  @found private scanned = new Map<string, string>()

  private list = new Paged<QrEmployee>(this, index => getQREmployees(index, this.searchText), {
    size: qr_employeeListPageSize,
    first: 1,
  })

  override async init() {
    if (sessionVars.qrConfiguration) return
    const { code, data, message } = await getQRConfiguration()
    if (code === 1 && data.length) sessionVars.qrConfiguration = data
    else if (code === 0) this.reason = reasonIn(message)
    else await tell(message || somethingWrong, textMessages.messageTitle.errorTitle)
  }

  search(text: string) {
    if (!text.trim()) return
    this.searchText = text.trim()
    this.list.load()
  }

  cancelSearch() {
    this.searchText = ''
    this.list.load()
  }

  private async scanQRCodeForAttendance() {
    let hasMore = true
    while (hasMore) {
      sessionVars.isQrCodeScannerLaunched = true
      const code = await scanCode(t("Scan the employee's code"), { typed: t('Employee code') }).finally(
        () => {
          sessionVars.isQrCodeScannerLaunched = false
        },
      )
      hasMore = !!code && (await this.markAttendanceByQRCode(code.trim()))
    }
  }

  /** Whether the user wants to scan another code. */
  private async markAttendanceByQRCode(code: string) {
    const employee = await insist(() => findEmployee(code), t('The employee could not be looked up.'))
    if (employee) {
      await markPresent(employee.employeeCode)
      this.scanned.set(`${today()} ${employee.employeeCode}`, clockText(now()))
      this.list.load()
    }
    const answer = await alert({
      title: employee
        ? t('{name} is marked present', { name: employee.employeeName })
        : t('Nobody on your list has this code'),
      message: code,
      btnText: t('Scan next'),
      secondBtnTxt: t('Done'),
    })
    return answer === 'main'
  }

  private getEmployeeDetails(employee: QrEmployee) {
    sessionVars.qrEmployee = employee
    navigate('QREmployeeDetails')
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.reason && this.list.rows.length ? html`<p class="box mb-2">${t(this.reason)}</p>` : nothing}
        ${this.list.show(employee => this.row(employee), {
          keyOf: ({ employeeCode }) => employeeCode,
          empty: {
            icon: html`<i class="bi bi-people"></i>`,
            title: t('Nobody found'),
            text: this.searchText
              ? t('Try another part of the name or the code.')
              : t('The people whose attendance you mark appear here.'),
          },
        })}
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" @click=${this.scanQRCodeForAttendance}>
          <i class="bi bi-qr-code-scan"></i>${t('Scan a code')}
        </button>
      </section>`
  }

  private row(employee: QrEmployee) {
    const { employeeCode, employeeName, employeeCompletePhoto, designation, presentStatus } = employee
    const time = this.scanned.get(`${today()} ${employeeCode}`)
    return html`
      <button class="list-group-item list-group-item-action" @click=${() => this.getEmployeeDetails(employee)}>
        ${avatar(employeeName, faceOf(employeeCode, employeeCompletePhoto))}
        <span
          ><b>${employeeName}</b><small>${dotted(employeeCode, designation)}</small>${
            time
              ? html`<small class="text-success-emphasis">${t('Scanned at {time}', { time })}</small>`
              : nothing
          }</span
        >
        ${
          presentStatus
            ? html`<span class="badge bg-success-subtle text-success-emphasis">${presentStatus}</span>`
            : nothing
        }
        <i class="bi bi-chevron-right"></i>
      </button>`
  }
}
