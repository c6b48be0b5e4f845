import { checkReCaptcha } from '../../frame/captcha'
import { header } from '../../frame/header'
import { alert, confirm } from '../../frame/popups'
import { prefetch } from '../../frame/screens'
import { textMessages } from '../../frame/texts'
import { html, state, t, View } from '../../frame/view'
import { encryptPassword } from '../../server/crypto'
import { readCompanyConfiguration } from '../../session/company'
import { completeLogin } from '../../session/login'
import { settings } from '../../session/settings'
import { remember, remembered } from '../../session/store'
import { sessionVars } from '../../session/vars'
import { field } from '../../ui/field'
import { login } from './login.server'

declare global {
  interface Pages {
    userLogin: UserLogin
  }
}

const { messageTitle, messageSubject } = textMessages

export default class UserLogin extends View {
  @state() private company = remembered('SelvaneRememberBLCompanyCode')
  @state() private employee = remembered('SelvaneRememberEmployeeCode')
  @state() private password = ''

  override init() {
    header.set({ isShown: false, bottomMenu: false })
    sessionVars.userLogout = true
    this.noteCodes()
    if (this.company) this.readCompany()
    this.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus()
  }

  private noteCodes() {
    sessionVars.typedCompanyCode = this.company
    sessionVars.typedEmployeeCode = this.employee
  }

  /** The company's switches are in force before any password is sent. */
  private async readCompany() {
    const company = this.company.trim()
    if (!company) return
    remember('SelvaneRememberBLCompanyCode', company)
    await readCompanyConfiguration(company).catch(() => {})
  }

  private prepare() {
    checkReCaptcha()
    prefetch('page', 'home')
  }

  private missing() {
    const employeeBlank = settings.isAmbraApp ? messageSubject.pfIndexBlank : messageSubject.employeeCodeBlank
    if (!this.company.trim()) return messageSubject.companyCodeBlank
    if (!this.employee.trim()) return employeeBlank
    if (!this.password.trim()) return messageSubject.passwordBlank
  }

  private async submit(event: Event) {
    event.preventDefault()
    const missing = this.missing()
    if (missing) return alert({ title: t(messageTitle.errorTitle), message: t(missing) })
    await this.login()
  }

  private async login(confirmed?: 2): Promise<void> {
    const { password, syncValue } = encryptPassword(this.password)
    const reply = await login({
      Empcode: this.employee.trim().replace(/^000/, 'VKT'),
      TokenValue: this.company.trim().toUpperCase(),
      Password: password,
      SyncValue: syncValue,
      CapRes: settings.reCaptchaEnable ? sessionVars.reCaptchaValue : undefined,
      Confirmed: confirmed,
      Source: 'mobile',
    }).finally(() => {
      // Each answer of the captcha service is good for one request.
      sessionVars.reCaptchaValue = undefined
    })
    if (reply.Code === 1) return completeLogin(reply, 'password')
    checkReCaptcha()
    if (reply.Code === 2) {
      if (await confirm({ title: t(reply.Message), btnText: t('Continue') })) return this.login(2)
      return
    }
    await alert({ title: t(messageTitle.loginFail), message: t(reply.Message) })
  }

  override render() {
    const type = (name: 'company' | 'employee' | 'password') => (text: string) => {
      this[name] = text
      this.noteCodes()
    }
    return html`
      <div class="app login">
        <header>
          <span class="logo company_logo_h">K</span>
          <h1>${t('Sign in to KelvoHR')}</h1>
        </header>
        <main>
          <form class="form" novalidate @submit=${this.submit}>
            ${field({
              id: 'companyCode',
              label: t('Company code'),
              value: this.company,
              autocomplete: 'organization',
              autocapitalize: 'characters',
              onInput: type('company'),
              onChange: () => this.readCompany(),
            })}
            ${field({
              id: 'employeeCode',
              label: settings.isAmbraApp ? t('PF index') : t('Employee code'),
              value: this.employee,
              autocomplete: 'username',
              autocapitalize: 'characters',
              onInput: type('employee'),
            })}
            ${field({
              id: 'employeePassword',
              label: t('Password'),
              type: 'password',
              value: this.password,
              autocomplete: 'current-password',
              onInput: type('password'),
              onFocus: () => this.prepare(),
            })}
            <button class="btn btn-primary">${t('Sign in')}</button>
          </form>
        </main>
      </div>`
  }
}
