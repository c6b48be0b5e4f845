import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { remember, remembered } from '#base/store'
import { sessionVars } from '#base/vars'
import { biometricOwner } from '#device/biometric'
import { clearAppCookies } from '#device/cookies'
import { hasSecret } from '#device/secrets'
import { header } from '#frame/header'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { type BoundUser, isBound, readBoundUser } from '#session/boundUser'
import { companyConfiguration, isCompanyKnown } from '#session/company'
import { leaveCompany, rememberedCompany } from '#session/leaveCompany'
import { storedTheme } from '#session/theme'
import { icon } from '#ui/icon'
import { logo } from '#ui/logo'
import { useCompany } from './companyCode'
import { fetchCode, LoginForm } from './loginForm'
import type { LoginWay } from './loginOptions.popup'

/** PINs bind a phone; browsers all have the same id. */
const canBind = () => !!settings.isDeviceReady || !!settings.isQuickPinInBrowser

/** Keeps the place of the quickest way in, which follows the company's switches. */
const noWayYet = () => (canBind() ? html`<div style="height: 3rem"></div>` : nothing)

export default class UserLogin extends View {
  private typed = new LoginForm(this, () => this.changeCompany())
  /** To whom this phone is bound; their code isn't asked for. */
  @state() private bound?: BoundUser
  /** Somebody else has the phone in hand, and leaves it to the bound user. */
  private isLent = false
  @state() private byPin = isBound(this.company) && hasSecret('uude')
  /** Whoever was asked for a password to punch with finds "Punch in" in the place of "Sign in". */
  @state() private isToPunch = false
  @state() private biometry?: { kind: string; icon: TemplateResult }
  /** Settles with false where there is no such company; gone where its switches did not come. */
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
    const isOwners = !this.isLent && (!this.employee || this.employee.toLowerCase() === owner)
    return isOwners ? owner : undefined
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
    this.bound = this.isLent ? undefined : await readBoundUser(this.company)
    this.byPin = !!this.bound && !this.bound.isBankUser
    if (this.bound) this.typed.set({ employee: this.bound.code })
  }

  private readCompany() {
    const { company } = this
    // A finger that this phone knows waits for nobody.
    this.findBiometry()
    const reading: Promise<boolean> = useCompany(company).then(isKnown => {
      const isWanted = isKnown && !this.signal.aborted && company === this.company
      // The next tap asks again.
      if (!(isWanted && isCompanyKnown()) && this.reading === reading) this.reading = undefined
      if (!isWanted) return false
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
    const { biometricSign } = await import('./quickLogin/biometricLogin')
    this.biometry = await biometricSign()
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
    if (!this.typed.has()) return
    await this.forCompany(async () => {
      await clearAppCookies()
      await this.typed.send()
    })
  }

  /** Goes on for a company with its switches in force. A slow server doesn't keep anybody out for long. */
  private forCompany = async (act: () => unknown) => {
    if (!this.typed.has('companyCode')) return
    const reading = this.reading ?? this.readCompany()
    const isKnown = await Promise.race([reading, pause(3000)]).finally(loading())
    if (isKnown !== false) await act()
  }

  private async forgotPassword() {
    const { company, employee } = this
    if (!this.typed.has('companyCode', 'employeeCode')) return
    await this.forCompany(() => showPopup('validateToResetPassword', { company, pfIndex: employee }))
  }

  private async unlock() {
    const { company, employee } = this
    if (!this.typed.has('companyCode', 'employeeCode')) return
    await this.forCompany(() => {
      sessionVars.unlockUser = { employeeCode: employee, companyCode: company }
      navigate('unlockUser')
    })
  }

  private get puncher() {
    const { company, employee, password } = this.typed.value
    return {
      companyCode: company,
      employeeCode: employee,
      password,
      onMissing: this.askPuncher,
      onDone: this.forgetPuncher,
    }
  }

  private askPuncher = () => {
    this.isToPunch = true
    this.typed.has('companyCode', 'employeeCode', 'employeePassword')
  }

  /** Enter can't choose between "Punch in" and "Punch out": it only makes room for them. */
  private onKey = ({ key, target }: KeyboardEvent) => {
    if (this.isToPunch && key === 'Enter' && target instanceof HTMLInputElement) target.blur()
  }

  private more = async () => {
    this.isToPunch = false
    // What it offers follows the company's switches. A slow server doesn't keep the rest from the user for long.
    const reading = this.reading ?? (this.company && this.readCompany())
    await Promise.race([reading, pause(3000)]).finally(loading())
    const choice = await showPopup('loginOptions', {
      // The PIN has a screen of its own, with ways of its own.
      ...(!this.byPin && {
        ways: this.ways.slice(isCompanyKnown() ? 1 : 0),
        punch: this.bound?.isPensioner || this.typed.value.isPensioner ? undefined : this.puncher,
      }),
    })
    if (typeof choice === 'object') return choice.use()
    if (choice === 'missing') this.askPuncher()
    if (choice === 'unlock') await this.unlock()
    if (choice === 'proxy') {
      this.byPin = false
      this.typed.set({ isKept: false, proxyFor: '' })
    }
    if (choice === 'scan') {
      if (hasSecret('digi_scanner_details')) navigate('scanDigitalID')
      else await this.forCompany(() => showPopup('scanIdAuthPopup'))
    }
  }

  /** Who punches on a colleague's phone leaves that colleague's code there. */
  private forgetPuncher = () => {
    this.isToPunch = false
    this.typed.clear({
      password: '',
      employee: this.bound?.code ?? remembered('SelvaneRememberEmployeeCode'),
    })
    this.isLent = false
    this.readBound()
  }

  private leaveOwner = async () => {
    const { askWhoseItIs } = await fetchCode(() => import('./otherUser'))
    const answer = await askWhoseItIs(this.bound!, !!this.biometricUser)
    if (!answer) return
    this.isLent = answer === 'lent'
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
    await signInByBiometry(this.company, this.biometricUser!, this.biometry!.kind)
    this.requestUpdate()
  }

  private useCompanySignIn = async () => {
    const { companySignIn } = await fetchCode(() => import('./companySignIn'))
    await companySignIn(this.company)
  }

  override render() {
    return html`
      <div class="app login">
        <header>
          <span class="logo company_logo_h">${logo(storedTheme()?.LogoImage)}</span>
          <div>
            <h1>${this.bound ? `${t('Welcome')}, ${this.bound.name}` : t('Sign in to KelvoHR')}</h1>
            ${
              this.bound
                ? html`<button class="btn btn-link text-reset" @click=${this.leaveOwner}>${t('Not you?')}</button>`
                : nothing
            }
          </div>
        </header>
        <main>${this.byPin ? this.pinPad() : this.form()}</main>
      </div>`
  }

  private pinPad() {
    if (!this.bound) return nothing
    return html`
      ${view('quickPin', { company: this.company, user: this.bound, onUnbound: this.readBound })}
      <div class="d-flex flex-wrap gap-2 pb-3">
        ${[
          ...this.biometricWay,
          { icon: icon('key'), label: t('Password'), use: this.usePassword },
          { icon: icon('three-dots'), label: t('More'), use: this.more },
        ].map(this.wayButton)}
      </div>`
  }

  /** The ways in beside the password, the quickest first. */
  private get ways(): LoginWay[] {
    const { isAdAzureSSOEnabled, isSAMLSSOEnabled } = companyConfiguration()
    const byCompany = { icon: icon('building'), label: t('Company sign-in'), use: this.useCompanySignIn }
    const byPin = { icon: icon('grid-3x3-gap'), label: t('Quick PIN'), use: this.usePin }
    return [
      ...this.biometricWay,
      ...(isAdAzureSSOEnabled || isSAMLSSOEnabled ? [byCompany] : []),
      // A new PIN would take the phone from its owner.
      ...(canBind() && !this.bound?.isBankUser && !this.isLent ? [byPin] : []),
    ]
  }

  private get biometricWay(): LoginWay[] {
    if (!this.biometry || !this.biometricUser) return []
    const { kind, icon } = this.biometry
    return [{ icon, label: t(`Login with ${kind}`), use: this.useBiometry }]
  }

  private form() {
    return html`
      <form class="form" novalidate @submit=${this.submit} @keydown=${this.onKey}>
        ${this.typed.fields(!!this.bound)}
        <div class="d-flex flex-wrap align-items-center justify-content-between">
          ${this.typed.keepBox()}
          <button class="btn btn-link text-nowrap" type="button" @click=${this.forgotPassword}>
            ${t('Forgot password?')}
          </button>
        </div>
        ${
          this.isToPunch
            ? html`
                ${view('punchFromLogin', this.puncher)}
                <button class="btn btn-link" type="button" @click=${this.submit}>${t('Sign in')}</button>`
            : html`<button class="btn btn-primary">${t('Sign in')}</button>`
        }
        ${isCompanyKnown() ? this.ways.slice(0, 1).map(this.wayButton) : noWayYet()}
        <button class="btn btn-link" type="button" @click=${this.more}>${t('More')}</button>
      </form>`
  }

  private wayButton = ({ icon, label, use }: LoginWay) => html`
    <button class="btn btn-light flex-fill" type="button" @click=${use}>${icon}${label}</button>`
}
