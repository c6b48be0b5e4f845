import { navigate } from '#frame/pages'
import { textMessages } from '#frame/texts'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { leaveCompany } from '#session/leaveCompany'
import { remembered } from '#session/store'
import { sessionVars } from '#session/vars'
import { field } from '#ui/field'
import { NewPinPad } from '#ui/pinPad'
import { savePin } from './boundUser'
import { loginPage } from './loginPage'

declare global {
  interface Pages {
    setQuickPin: SetQuickPin
  }
}

const { messageSubject } = textMessages

/** Binds the phone to an employee, who then signs in with a PIN of their own. */
export default class SetQuickPin extends View {
  private company = remembered('SelvaneRememberBLCompanyCode')
  @state() private employee = sessionVars.userdetailsECode || sessionVars.typedEmployeeCode || ''
  @state() private password = ''
  @state() private isIdentified = false
  @state() private hasTried = false
  private pad = new NewPinPad(this, pin => this.save(pin))

  private leave = () => navigate('user_login', { replace: true })

  override init() {
    if (!this.company) return this.leave()
    this.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus()
  }

  private identify(event: Event) {
    event.preventDefault()
    this.hasTried = true
    this.isIdentified = [this.employee, this.password].every(text => text.trim())
  }

  private missing = (text: string, message: string) =>
    this.hasTried && !text.trim() ? t(message) : undefined

  private async save(pin: string) {
    try {
      await savePin(this.company, this.employee.trim(), pin, { Password: this.password })
      toastrMessage({ type: 'success', message: t('Your PIN is set. Sign in with it from now on.') })
      this.leave()
    } finally {
      this.pad.clear()
      this.isIdentified = false
    }
  }

  override render() {
    if (!this.company) return nothing
    return loginPage(
      t('Set a quick PIN'),
      this.isIdentified ? html`<div class="form">${this.pad.show()}</div>` : this.identification(),
    )
  }

  private identification() {
    return html`
      <form class="form" novalidate @submit=${this.identify}>
        ${field({
          id: 'companyCode',
          label: t('Company code'),
          value: this.company,
          isDisabled: true,
          button: {
            label: t('Clear'),
            icon: html`<i class="bi bi-x-lg"></i>`,
            onClick: () => {
              leaveCompany()
              this.leave()
            },
          },
        })}
        ${field({
          id: 'employeeCode',
          label: t('Employee code'),
          value: this.employee,
          error: this.missing(this.employee, messageSubject.employeeCodeBlank),
          autocomplete: 'username',
          autocapitalize: 'characters',
          onInput: text => {
            this.employee = text
          },
        })}
        ${field({
          id: 'employeePassword',
          label: t('Password'),
          type: 'password',
          value: this.password,
          error: this.missing(this.password, messageSubject.passwordBlank),
          autocomplete: 'current-password',
          onInput: text => {
            this.password = text
          },
        })}
        <button class="btn btn-primary">${t('Continue')}</button>
      </form>`
  }
}
