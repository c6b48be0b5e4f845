import { alert, showSecondPopup } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { companyConfiguration, readCompanyConfiguration } from '#session/company'
import { settings } from '#session/settings'
import { byPassword, byQuickPin } from './beforeLogin'
import { punch } from './punch'
import type { PunchType } from './punch.server'
import { doneText } from './texts'

declare global {
  interface Views {
    punchFromLogin: PunchFromLogin
  }
}

interface Options {
  companyCode: string
  employeeCode: string
  password?: string
  /** Asks for the quick PIN in place of the password; gives nothing where the user turned to something else. */
  askPin?: (title: string) => Promise<string | undefined>
  /** Called once a punch is in, so that the password can be emptied. */
  onPunched?: () => void
}

const { messageTitle, messageSubject } = textMessages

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

  /** How the punch goes out; nothing where the PIN wasn't given. */
  private async way(type: PunchType) {
    const { password = '', askPin } = this.options
    const companyCode = this.options.companyCode.trim().toUpperCase()
    const employeeCode = this.options.employeeCode.trim()
    if (!askPin) return byPassword({ companyCode, employeeCode, password })
    const quickPin = await askPin(type === 'PUNCHIN' ? t('Your PIN to punch in') : t('Your PIN to punch out'))
    return quickPin ? byQuickPin({ companyCode, employeeCode, quickPin }) : undefined
  }

  private async punch(type: PunchType) {
    const missing = this.missing()
    if (missing) return alert({ title: t(messageTitle.errorTitle), message: t(missing) })
    const way = await this.way(type)
    if (!way) return
    this.isPunching = true
    try {
      // The rules are those of the company whose code stands here now.
      await readCompanyConfiguration(this.options.companyCode.trim()).catch(() => {})
      const message = await punch(type, way)
      this.options.onPunched?.()
      await alert({ title: doneText(type), message })
    } finally {
      this.isPunching = false
    }
  }

  override render() {
    if (!companyConfiguration().isPunchIn) return nothing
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
