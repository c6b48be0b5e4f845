/*
 * Runs the sign-in page, which shows either a PIN pad for a user bound to this phone or a form for
 * company, employee and password. On opening it fills in the remembered codes, then loads the
 * company's switches and the bound user side by side. Submitting waits for those switches, checks
 * the input and hands it to the password sign-in. Biometry, company sign-in, proxy login and
 * scanning branch off from buttons. The typed codes are mirrored in the session variables, so each
 * change of them has to be noted there.
 */
import { clearAppCookies } from '../../device/cookies'
import { hasSecret } from '../../device/secrets'
import { checkReCaptcha } from '../../frame/captcha'
import { header } from '../../frame/header'
import { navigate } from '../../frame/pages'
import { alert, confirm, showPopup } from '../../frame/popups'
import { prefetch } from '../../frame/screens'
import { view } from '../../frame/slot'
import { textMessages } from '../../frame/texts'
import { html, nothing, state, type TemplateResult, t, View } from '../../frame/view'
import { companyConfiguration } from '../../session/company'
import { settings } from '../../session/settings'
import { remember, remembered } from '../../session/store'
import { storedTheme } from '../../session/theme'
import { sessionVars } from '../../session/vars'
import { field, tick } from '../../ui/field'
import { icon } from '../../ui/icon'
import { type BoundUser, forgetBoundUser, readBoundUser } from './boundUser'
import { leaveCompany, useCompany } from './companyCode'
import { DrawnCaptcha } from './drawnCaptcha'
import { signInByBiometry, signInByPassword } from './ways'

declare global {
  interface Pages {
    userLogin: UserLogin
  }
}

const { messageTitle, messageSubject } = textMessages

/**
 * A text of nothing but spaces counts as blank, in line with the trimming of the codes before use.
 */
const isBlank = (text: string) => !text.trim()

/** PINs bind a phone; browsers all have the same id. */
const canBind = () => !!settings.isDeviceReady || !!settings.isQuickPinInBrowser

export default class UserLogin extends View {
  @state() private company =
    remembered('SelvaneRememberBLCompanyCode') || remembered('SelvaneRememberCompanyCode')
  @state() private employee = remembered('SelvaneRememberEmployeeCode')
  @state() private password = ''
  @state() private isKept = false
  /** Whom a proxy signs in as; undefined while no proxy does. */
  @state() private proxyFor?: string
  @state() private isPensioner = false
  /** To whom this phone is bound; their code isn't asked for. */
  @state() private bound?: BoundUser
  /**
   * A first guess from the stored secrets, available at once, so that the page needn't start with
   * the form and then jump to the PIN pad. Reading the bound user settles it.
   */
  @state() private byPin = hasSecret('detval') && hasSecret('uude') && !hasSecret('uudeBU')
  @state() private biometry?: string
  private captcha = new DrawnCaptcha(this)
  /** Settles once the company's switches are in force. */
  private isKnown = Promise.resolve(true)

  /**
   * The company is read without waiting, so a slow reply holds up neither the focus nor the bound
   * user. The focus goes to the first input that still shows its placeholder, which one with a
   * remembered code doesn't.
   */
  override async init() {
    header.set({ isShown: false, bottomMenu: false })
    sessionVars.userLogout = true
    this.noteCodes()
    this.drawCaptcha()
    if (this.company) this.readCompany()
    this.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus()
    await this.readBound()
  }

  /**
   * An arrow function, because the PIN pad gets it as a callback for when the user is unbound.
   * With nobody bound it leaves the employee code alone and shows the form; a bound bank user gets
   * the form as well, with their code filled in.
   */
  private readBound = async () => {
    this.bound = await readBoundUser()
    this.byPin = !!this.bound && !this.bound.isBankUser
    if (!this.bound) return
    this.employee = this.bound.code
    this.noteCodes()
  }

  private drawCaptcha() {
    if (!settings.reCaptchaEnable) this.captcha.refresh()
  }

  private noteCodes() {
    sessionVars.typedCompanyCode = this.company
    sessionVars.typedEmployeeCode = this.employee
  }

  private async readCompany() {
    const company = this.company.trim()
    // Stored before waiting, so that a submit in the meantime waits for this very lookup.
    this.isKnown = useCompany(company)
    // The user may have left the page or typed another company during the lookup. If "ABC" is
    // answered after the field has changed to "XYZ", the answer is dropped and "ABC" isn't
    // remembered.
    if (!(await this.isKnown) || this.signal.aborted || company !== this.company.trim()) return
    remember('SelvaneRememberBLCompanyCode', company)
    await this.findBiometry()
    this.requestUpdate()
  }

  private async findBiometry() {
    // Without this secret the biometric code isn't even loaded, and no button for it appears.
    if (!hasSecret('bfToken')) return
    const { checkFingerPrintBiometricSupport, getBioMetricType } = await import(
      '../quickLogin/biometricLogin'
    )
    // Holds the button's label where biometry is supported; anything falsy hides the button.
    this.biometry = (await checkFingerPrintBiometricSupport()) && getBioMetricType()
  }

  /**
   * Runs when the user has finished with the field. The company to compare with comes from the
   * store, as the field already holds the new text. "demo" after "DEMO" is no change; a really
   * different code clears whatever belonged to the former company, except the code of a bound
   * user.
   */
  private changeCompany() {
    const before = remembered('SelvaneRememberBLCompanyCode')
    const company = this.company.trim()
    if (before && company.toUpperCase() !== before.toUpperCase()) {
      leaveCompany()
      this.employee = this.bound?.code ?? ''
      this.password = ''
      this.proxyFor = undefined
      this.isKept = false
      this.isPensioner = false
      this.biometry = undefined
      this.noteCodes()
    }
    if (company) this.readCompany()
  }

  /**
   * Emptying the field from code raises no change event, so the clean-up is called directly.
   */
  private clearCompany() {
    this.company = ''
    this.changeCompany()
    this.querySelector('input')?.focus()
  }

  /** Gets ready what the next step needs while the password is typed. */
  private prepare() {
    checkReCaptcha()
    prefetch('page', 'home')
  }

  /**
   * Gives the message for the first thing that is missing, in the order of the fields, or
   * undefined when the form is complete. An empty proxy code counts as missing, since its field is
   * open; undefined means that there is no such field.
   */
  private missing() {
    if (isBlank(this.company)) return t(messageSubject.companyCodeBlank)
    if (isBlank(this.employee))
      return settings.isAmbraApp ? messageSubject.pfIndexBlank : messageSubject.employeeCodeBlank
    if (this.proxyFor !== undefined && isBlank(this.proxyFor)) return t(messageSubject.proxyLoginCodeBlank)
    if (isBlank(this.password)) return t(messageSubject.passwordBlank)
    if (!settings.reCaptchaEnable && !this.captcha.isRight) return t(messageSubject.loginErrorMessage)
  }

  private async submit(event: Event) {
    // Keeps the browser from submitting the form itself, which would reload the page.
    event.preventDefault()
    const missing = this.missing()
    if (missing) {
      await alert({ title: t(messageTitle.errorTitle), message: missing })
      return
    }
    // Waits for the lookup of the company, as signing in depends on its switches; if it fails, the
    // attempt ends here.
    if (!(await this.isKnown)) return
    await clearAppCookies()
    // A "No" only removes the tick; the sign-in goes on without it. The values are copied after
    // this question, so that they include the answer.
    if (this.isKept) this.isKept = await this.isKeepingMeant()
    const { company, employee, password, proxyFor, isKept, isPensioner } = this
    await signInByPassword({
      company: company.trim(),
      employee: employee.trim(),
      password,
      proxyFor: proxyFor?.trim(),
      isKept,
      isPensioner,
    })
    // Each attempt that comes back here gets new letters, and the typed ones are emptied.
    this.drawCaptcha()
  }

  private isKeepingMeant = async () =>
    !!(await confirm({
      title: t('Confirm'),
      message: t(
        'You have chosen to keep yourself signed in. This App contains confidential information about yourself. You have to explicitly signout. In case you share your mobile with others, you may choose to uncheck this option.<br><br> Do you want to keep yourself signed in?',
      ),
      btnText: t('Yes'),
      cancelText: t('No'),
    }))

  private async forgotPassword() {
    // Without a code there is nobody to reset, so the user is led to the field instead of the
    // popup.
    if (isBlank(this.employee)) return this.querySelector<HTMLElement>('#employeeCode')?.focus()
    await showPopup('validateToResetPassword', {
      company: this.company.trim(),
      pfIndex: this.employee.trim(),
    })
  }

  private async unlock() {
    if (isBlank(this.employee)) {
      const { pfIndexBlank, employeeCodeBlank } = messageSubject
      await alert({
        title: t(messageTitle.errorTitle),
        message: settings.isAmbraApp ? pfIndexBlank : employeeCodeBlank,
      })
      return
    }
    // The next page gets the codes through the session, so they have to be stored before
    // navigating.
    sessionVars.unlockUser = { employeeCode: this.employee.trim(), companyCode: this.company.trim() }
    navigate('unlockUser')
  }

  /** What has to do with a company but with no employee yet. */
  private async forCompany(act: () => unknown) {
    // Hands back the result of the action, so a caller can wait for a popup opened this way.
    if (!isBlank(this.company)) return act()
    await alert({ title: t(messageTitle.errorTitle), message: t(messageSubject.companyCodeBlank) })
  }

  private more = async () => {
    const choice = await showPopup('loginOptions', { isBound: !!this.bound })
    if (choice === 'proxy') {
      // The proxy's field is in the form, so the PIN pad has to give way. The empty text opens
      // that field. Keeping signed in and a proxy exclude each other: this clears the tick, and
      // setting the tick removes the proxy.
      this.byPin = false
      this.isKept = false
      this.proxyFor = ''
    }
    if (choice === 'scan') {
      // With the scanner's details stored, the page opens directly; otherwise a company code is
      // needed before the popup.
      if (hasSecret('digi_scanner_details')) navigate('scanDigitalID')
      else await this.forCompany(() => showPopup('scanIdAuthPopup'))
    }
    if (choice === 'forget') {
      // The binding is removed first and read again last, so the page shows what is really stored:
      // the form if nobody is bound any more.
      await forgetBoundUser(this.company)
      this.employee = ''
      await this.readBound()
    }
  }

  private byBiometry = async () => {
    // The label is certain to be there, as the button is shown only with it. A sign-in that
    // doesn't succeed takes the button away, leaving the other ways.
    if (!(await signInByBiometry(this.company, this.employee, this.biometry!))) this.biometry = undefined
  }

  private companySignIn = async () => {
    // Loaded on the first press, so the page itself opens without this code.
    const { companySignIn } = await import('./companySignIn')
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
    // The stored secrets may choose the PIN pad before the bound user has been read; until then
    // there is nothing to show.
    if (!this.bound) return nothing
    return html`
      ${view('quickPin', { company: this.company, user: this.bound, onUnbound: this.readBound })}
      <div class="d-flex gap-2 pb-3">
        ${this.wayButton(icon('key'), t('Password'), this.usePassword)} ${this.biometryButton()}
        ${this.wayButton(icon('three-dots'), t('More'), this.more)}
      </div>`
  }

  /**
   * The drawn letters appear only where reCAPTCHA is off, the same condition under which they are
   * checked. The punch view gets the codes and the password as typed so far, and the password is
   * emptied after a punch.
   */
  private form() {
    const { isAmbraApp } = settings
    return html`
      <form class="form" novalidate @submit=${this.submit}>
        ${isAmbraApp ? this.editionTabs() : nothing} ${this.codeFields()}
        ${field({
          id: 'employeePassword',
          label: t('Password'),
          type: 'password',
          value: this.password,
          autocomplete: 'current-password',
          enterKeyHint: 'go',
          onInput: text => {
            this.password = text
          },
          onFocus: () => this.prepare(),
        })}
        ${settings.reCaptchaEnable ? nothing : this.captcha.show()}
        <div class="d-flex align-items-center justify-content-between">
          ${tick({
            label: t('Keep me signed in'),
            isOn: this.isKept,
            onChange: isOn => {
              this.isKept = isOn
              if (isOn) this.proxyFor = undefined
            },
          })}
          <button class="btn btn-link text-nowrap" type="button" @click=${this.forgotPassword}>${t('Forgot password?')}</button>
        </div>
        <button class="btn btn-primary">${t('Sign in')}</button>
        ${view('punchFromLogin', {
          companyCode: this.company,
          employeeCode: this.employee,
          password: this.password,
          onPunched: () => {
            this.password = ''
          },
        })}
        ${this.otherWays()}
      </form>`
  }

  /**
   * The button in the company field clears a code, or offers to have it sent when the field is
   * empty. A bound user has no employee field. In the Ambra app the employee field drops all but
   * digits, so "12-34a" becomes "1234", unless development mode is on.
   */
  private codeFields() {
    const { isAmbraApp, development_mode } = settings
    return html`
      ${field({
        id: 'companyCode',
        label: t('Company code'),
        value: this.company,
        autocomplete: 'organization',
        autocapitalize: 'characters',
        onInput: text => {
          this.company = text
          this.noteCodes()
        },
        onChange: () => this.changeCompany(),
        button: this.company
          ? {
              label: t('Clear'),
              icon: html`<i class="bi bi-x-lg"></i>`,
              onClick: () => this.clearCompany(),
            }
          : {
              label: t('Have it sent to me'),
              icon: html`<i class="bi bi-question-circle"></i>`,
              onClick: () => showPopup('retrieveCompanyCode'),
            },
      })}
      ${
        this.bound
          ? nothing
          : field({
              id: 'employeeCode',
              label: isAmbraApp ? t('PF index') : t('Employee code'),
              value: this.employee,
              autocomplete: 'username',
              autocapitalize: 'characters',
              inputMode: isAmbraApp && !development_mode ? 'numeric' : undefined,
              onInput: text => {
                this.employee = isAmbraApp && !development_mode ? text.replace(/\D/g, '') : text
                this.noteCodes()
              },
            })
      }
      ${
        this.proxyFor === undefined
          ? nothing
          : field({
              id: 'proxyEmployeeID',
              label: t('Sign in as (employee code)'),
              value: this.proxyFor,
              autocapitalize: 'characters',
              onInput: text => {
                this.proxyFor = text
              },
              button: {
                label: t('Sign in as myself'),
                icon: html`<i class="bi bi-x-lg"></i>`,
                onClick: () => {
                  this.proxyFor = undefined
                },
              },
            })
      }`
  }

  /** The bank's employees sign in with their domain's password, its pensioners with their own. */
  private editionTabs() {
    // The chosen value is compared for both the look and the state read out by screen readers, so
    // the two can't differ.
    const tab = (label: string, isPensioner: boolean) => html`
      <button
        class="btn ${this.isPensioner === isPensioner ? 'btn-light' : 'btn-link text-body-secondary'} flex-fill"
        type="button"
        role="tab"
        aria-selected=${this.isPensioner === isPensioner}
        @click=${() => {
          this.isPensioner = isPensioner
        }}
      >
        ${label}
      </button>`
    return html`
      <div class="d-flex gap-2" role="tablist">${tab(t('Employee'), false)} ${tab(t('Pensioner'), true)}</div>
      ${this.isPensioner ? nothing : html`<small>${t('Sign in with your AD password.')}</small>`}`
  }

  /**
   * Offers the ways that apply here: the PIN isn't offered to a bound bank user, and company
   * sign-in needs one of its two switches.
   */
  private otherWays() {
    const { isAdAzureSSOEnabled, isSAMLSSOEnabled } = companyConfiguration()
    return html`
      <div class="d-flex flex-wrap gap-2">
        ${canBind() && !this.bound?.isBankUser ? this.wayButton(icon('grid-3x3-gap'), t('Quick PIN'), this.usePin) : nothing}
        ${this.biometryButton()}
        ${
          isAdAzureSSOEnabled || isSAMLSSOEnabled
            ? this.wayButton(icon('building'), t('Company sign-in'), this.companySignIn)
            : nothing
        }
      </div>
      <div class="d-flex justify-content-between">
        <button class="btn btn-link" type="button" @click=${this.unlock}>${t('Unlock my account')}</button>
        <button class="btn btn-link" type="button" @click=${this.more}>${t('More')}</button>
      </div>`
  }

  /**
   * The explicit button type matters inside the form, where a plain button would submit it.
   */
  private wayButton = (drawing: TemplateResult, label: string, use: () => unknown) => html`
    <button class="btn btn-light flex-fill" type="button" @click=${use}>${drawing}${label}</button>`

  private biometryButton = () =>
    this.biometry ? this.wayButton(icon('fingerprint'), this.biometry, this.byBiometry) : nothing

  private usePin = () => {
    // A bound user goes back to the PIN pad; anybody else has to set up a PIN first, which needs a
    // company code.
    if (this.bound) this.byPin = true
    else this.forCompany(() => navigate('setQuickPin'))
  }

  private usePassword = () => {
    this.byPin = false
  }
}
