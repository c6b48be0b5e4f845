import { firstTexts } from '#base/firstTexts'
import { settings } from '#base/settings'
import { remember } from '#base/store'
import { sessionVars } from '#base/vars'
import { biometricOwner, forgetBiometricToken } from '#device/biometric'
import { clearAppCookies } from '#device/cookies'
import { hasSecret, writeSecret } from '#device/secrets'
import { header } from '#frame/header'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { alert, showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { companyConfiguration } from '#session/company'
import { leaveCompany, rememberedCompany } from '#session/leaveCompany'
import { storedTheme } from '#session/theme'
import { icon } from '#ui/icon'
import { type BoundUser, forgetBoundUser, isBound, readBoundUser } from './boundUser'
import { useCompany } from './companyCode'
import { employeeBlank, fetchCode, LoginForm } from './loginForm'

declare global {
  interface Pages {
    userLogin: UserLogin
  }
}

const { messageTitle, messageSubject } = firstTexts

/** PINs bind a phone; browsers all have the same id. */
const canBind = () => !!settings.isDeviceReady || !!settings.isQuickPinInBrowser

const tellFault = (message: string) => alert({ title: t(messageTitle.errorTitle), message })

export default class UserLogin extends View {
  private typed = new LoginForm(this, () => this.changeCompany())
  /** To whom this phone is bound; their code isn't asked for. */
  @state() private bound?: BoundUser
  @state() private byPin = isBound(this.company) && hasSecret('uude')
  @state() private biometry?: string
  /** Settles once the company's switches are in force; with false where they did not come. */
  private reading?: Promise<boolean>

  private get company() {
    return this.typed.value.company.trim()
  }

  private get employee() {
    return this.typed.value.employee.trim()
  }

  /** Whom a finger or face signs in, unless the screen names somebody else. */
  private get biometricUser() {
    const owner = biometricOwner(this.company)
    return !this.employee || this.employee.toLowerCase() === owner ? owner : undefined
  }

  override async init() {
    header.set({ isShown: false, bottomMenu: false })
    sessionVars.userLogout = true
    this.typed.tell()
    if (this.company) this.readCompany()
    this.updateComplete.then(() => {
      if (!this.contains(document.activeElement))
        this.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus({ preventScroll: true })
    })
    await this.readBound()
  }

  private readBound = async () => {
    this.bound = await readBoundUser(this.company)
    this.byPin = !!this.bound && !this.bound.isBankUser
    if (this.bound) this.typed.set({ employee: this.bound.code })
  }

  private readCompany() {
    const { company } = this
    const reading: Promise<boolean> = useCompany(company).then(isKnown => {
      if (!isKnown || this.signal.aborted || company !== this.company) {
        // The next tap asks again.
        if (this.reading === reading) this.reading = undefined
        return false
      }
      remember('SelvaneRememberBLCompanyCode', company)
      this.findBiometry()
      this.requestUpdate()
      return true
    })
    this.reading = reading
    return reading
  }

  private async findBiometry() {
    if (!biometricOwner(this.company)) return
    const { checkFingerPrintBiometricSupport, getBioMetricType } = await import('./quickLogin/biometricLogin')
    this.biometry = (await checkFingerPrintBiometricSupport()) && getBioMetricType()
  }

  private changeCompany() {
    const before = rememberedCompany()
    if (this.company.toUpperCase() !== before) {
      leaveCompany()
      if (before) this.typed.clear()
    }
    this.readBound()
    if (this.company) this.readCompany()
  }

  private async submit(event: Event) {
    event.preventDefault()
    const missing = this.typed.missing()
    if (missing) return tellFault(missing)
    await this.forCompany(async () => {
      await clearAppCookies()
      await this.typed.send()
    })
  }

  /** Goes on once the company is known and its switches are in force. */
  private forCompany = async (act: () => unknown) => {
    if (!this.company) return tellFault(t(messageSubject.companyCodeBlank))
    if (await (this.reading ?? this.readCompany()).finally(loading())) await act()
  }

  private async forgotPassword() {
    const { company, employee } = this
    if (!employee) return this.querySelector<HTMLElement>('#employeeCode')?.focus()
    await this.forCompany(() => showPopup('validateToResetPassword', { company, pfIndex: employee }))
  }

  private async unlock() {
    const { company, employee } = this
    if (!employee) return tellFault(employeeBlank())
    await this.forCompany(() => {
      sessionVars.unlockUser = { employeeCode: employee, companyCode: company }
      navigate('unlockUser')
    })
  }

  private more = async () => {
    const choice = await showPopup('loginOptions', { isBound: !!this.bound })
    if (choice === 'proxy') {
      this.byPin = false
      this.typed.set({ isKept: false, proxyFor: '' })
    }
    if (choice === 'scan') {
      if (hasSecret('digi_scanner_details')) navigate('scanDigitalID')
      else await this.forCompany(() => showPopup('scanIdAuthPopup'))
    }
    if (choice === 'forget') await this.forget()
  }

  /** Leaves the bound user no way in on this phone but the password. */
  private async forget() {
    if (this.biometricUser) await forgetBiometricToken()
    await forgetBoundUser()
    await writeSecret('SelvaneKMSSAuthToekn', undefined)
    remember('SelvaneRememberEmployeeCode', '')
    this.typed.clear()
    await this.readBound()
  }

  private usePin = () => {
    if (this.bound) this.byPin = true
    else this.forCompany(() => navigate('setQuickPin'))
  }

  private usePassword = () => {
    this.byPin = false
  }

  private useBiometry = async () => {
    const { signInByBiometry } = await fetchCode(() => import('./ways'))
    await signInByBiometry(this.company, this.biometricUser!, this.biometry!)
    this.requestUpdate()
  }

  private useCompanySignIn = async () => {
    const { companySignIn } = await fetchCode(() => import('./companySignIn'))
    await companySignIn(this.company)
  }

  override render() {
    const logo = storedTheme()?.LogoImage
    return html`
      <div class="app login">
        <header>
          <span class="logo company_logo_h">${logo ? html`<img class="w-100" src=${logo} alt="" />` : 'K'}</span>
          <h1>${this.bound ? `${t('Welcome')}, ${this.bound.name}` : t('Sign in to KelvoHR')}</h1>
        </header>
        <main>${this.byPin ? this.pinPad() : this.form()}</main>
      </div>`
  }

  private pinPad() {
    if (!this.bound) return nothing
    return html`
      ${view('quickPin', { company: this.company, user: this.bound, onUnbound: this.readBound })}
      <div class="d-flex flex-wrap gap-2 pb-3">
        ${this.biometryButton()} ${this.way(icon('key'), t('Password'), this.usePassword)}
        ${this.way(icon('three-dots'), t('More'), this.more)}
      </div>`
  }

  private form() {
    const { company, employee, password } = this.typed.value
    const { isAdAzureSSOEnabled, isSAMLSSOEnabled, isPunchIn } = companyConfiguration()
    return html`
      <form class="form" novalidate @submit=${this.submit}>
        ${this.typed.fields(!!this.bound)}
        <div class="d-flex flex-wrap align-items-center justify-content-between">
          ${this.typed.keepBox()}
          <button class="btn btn-link text-nowrap" type="button" @click=${this.forgotPassword}>
            ${t('Forgot password?')}
          </button>
        </div>
        <button class="btn btn-primary">${t('Sign in')}</button>
        ${
          isPunchIn
            ? view('punchFromLogin', {
                companyCode: company,
                employeeCode: employee,
                password,
                onPunched: () => this.typed.set({ password: '' }),
              })
            : nothing
        }
        <div class="d-flex flex-wrap gap-2">
          ${
            canBind() && !this.bound?.isBankUser
              ? this.way(icon('grid-3x3-gap'), t('Quick PIN'), this.usePin)
              : nothing
          }
          ${
            isAdAzureSSOEnabled || isSAMLSSOEnabled
              ? this.way(icon('building'), t('Company sign-in'), this.useCompanySignIn)
              : nothing
          }
          ${this.biometryButton()}
        </div>
        <div class="d-flex flex-wrap justify-content-between">
          <button class="btn btn-link" type="button" @click=${this.unlock}>${t('Unlock my account')}</button>
          <button class="btn btn-link" type="button" @click=${this.more}>${t('More')}</button>
        </div>
      </form>`
  }

  private biometryButton = () =>
    this.biometry && this.biometricUser
      ? this.way(
          this.biometry === 'Face ID' ? icon('person-bounding-box') : icon('fingerprint'),
          t(`Login with ${this.biometry}`),
          this.useBiometry,
        )
      : nothing

  private way = (drawing: TemplateResult, label: string, use: () => unknown) => html`
    <button class="btn btn-light flex-fill" type="button" @click=${use}>${drawing}${label}</button>`
}
