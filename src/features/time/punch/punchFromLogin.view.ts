import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { companyTime } from '#features/time/attendance/companyClock'
import { loading } from '#frame/loader'
import { alert, confirm, showSecondPopup, tell } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { readCompanyConfiguration } from '#session/company'
import { soon } from '#ui/states'
import { byPassword, byQuickPin } from './beforeLogin'
import { type PunchWay, punch } from './punch'
import type { PunchType } from './punch.server'
import { notePunch, punchedHere } from './punchedHere'
import { doneText } from './texts'

/** Hands the typed PIN to `use`, again and again until that succeeds; `clear` empties the pad. */
type AskPin = (title: string, use: (pin: string, clear: () => void) => Promise<void>) => void

interface Options {
  companyCode: string
  employeeCode: string
  password?: string
  /** Asks for the quick PIN in place of the password. */
  askPin?: AskPin
  /** Called in place of an alert where a code or the password is missing. */
  onMissing?: () => void
  /** Called once a punch is in, or isn't wanted after all: the password can be emptied. */
  onDone?: () => void
}

const { messageTitle, messageSubject } = textMessages

/** Who isn't sure whether it worked comes back. */
const askAgain = (type: PunchType, time: string) =>
  confirm({
    title: doneText(type, time),
    message: type === 'PUNCHIN' ? t('Do you want to punch in again?') : t('Do you want to punch out again?'),
    btnText: type === 'PUNCHIN' ? t('Punch in') : t('Punch out'),
  })

/** Punches in or out without a login. */
export default class PunchFromLogin extends View<Options> {
  @state() private isPunching = false

  private missing() {
    const { companyCode, employeeCode, password, askPin } = this.options
    const { companyCodeBlank, pfIndexBlank, employeeCodeBlank, passwordBlank } = messageSubject
    if (!companyCode.trim()) return companyCodeBlank
    if (!employeeCode.trim()) return settings.isAmbraApp ? pfIndexBlank : employeeCodeBlank
    if (!askPin && !password?.trim()) return passwordBlank
  }

  private async punch(type: PunchType) {
    const missing = this.missing()
    const { onMissing = () => tell(missing!, messageTitle.errorTitle) } = this.options
    if (missing) return onMissing()
    const { password = '', askPin } = this.options
    const companyCode = this.options.companyCode.trim().toUpperCase()
    const employeeCode = this.options.employeeCode.trim()
    const time = punchedHere(companyCode, employeeCode, type)
    if (time && !(await askAgain(type, time))) return this.options.onDone?.()
    if (!askPin) return this.send(type, byPassword({ companyCode, employeeCode, password }))
    askPin(type === 'PUNCHIN' ? t('Your PIN to punch in') : t('Your PIN to punch out'), (quickPin, clear) =>
      this.send(type, byQuickPin({ companyCode, employeeCode, quickPin }, clear)),
    )
  }

  private async send(type: PunchType, way: PunchWay) {
    this.isPunching = true
    try {
      // The rules and the servers are those of the company whose code stands here now.
      const company = this.options.companyCode.trim().toUpperCase()
      await soon(readCompanyConfiguration(company)).finally(loading())
      const message = await punch(type, way)
      notePunch(company, this.options.employeeCode.trim(), type)
      this.options.onDone?.()
      await alert({ title: doneText(type, companyTime(company)), message })
    } finally {
      this.isPunching = false
    }
  }

  override render() {
    const button = (type: PunchType, label: string) => html`
      <button
        class="btn btn-light flex-fill px-2 text-nowrap"
        type="button"
        ?disabled=${this.isPunching}
        @click=${() => this.punch(type)}
      >
        ${label}
      </button>`
    return html`
      <div class="d-flex gap-2">
        ${button('PUNCHIN', t('Punch in'))} ${button('PUNCHOUT', t('Punch out'))}
        <button
          class="btn btn-light btn-icon"
          type="button"
          aria-label=${t('Current Location')}
          @click=${() => showSecondPopup('positionMap')}
        >
          <i class="bi bi-geo-alt"></i>
        </button>
      </div>`
  }
}
