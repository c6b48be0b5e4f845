import { keyed } from 'lit/directives/keyed.js'
import { firstTexts } from '#base/firstTexts'
import { isBank, settings } from '#base/settings'
import { remembered } from '#base/store'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { confirm, insistOnCode, showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import type { AnyView } from '#frame/view'
import { html, nothing, t } from '#frame/view'
import { aborted } from '#server/errors'
import { field, tick } from '#ui/field'

const { messageSubject } = firstTexts

const isBlank = (text: string) => !text.trim()

/** Waits for code that the login screen does without at first. */
export async function fetchCode<T>(fetch: () => Promise<T>): Promise<T> {
  const code = await insistOnCode(fetch).finally(loading())
  if (!code) throw aborted()
  return code
}

const empty = {
  employee: '',
  password: '',
  isKept: false,
  /** Whom a proxy signs in as; undefined while no proxy does. */
  proxyFor: undefined as string | undefined,
  isPensioner: false,
}

/** By their ids, in the order of the screen. */
const needed = ['companyCode', 'employeeCode', 'proxyEmployeeID', 'employeePassword', 'captchaID'] as const
type Needed = (typeof needed)[number]

/** What is typed to sign in by password. */
export class LoginForm {
  value = {
    ...empty,
    // Who comes back from another page before the login, such as that for a new password, doesn't type them again.
    company:
      sessionVars.typedCompanyCode ||
      remembered('SelvaneRememberBLCompanyCode') ||
      remembered('SelvaneRememberCompanyCode'),
    employee: sessionVars.typedEmployeeCode ?? remembered('SelvaneRememberEmployeeCode'),
  }
  /** Those that were asked for; each is marked while it is missing. */
  #asked: readonly Needed[] = []
  /** For companies without the captcha service: each try to sign in gets a picture with other letters. */
  #captcha = { round: 0, isRight: false }
  readonly #host: AnyView
  readonly #changeCompany: () => void

  /** `changeCompany` is called when another company's code stands there. */
  constructor(host: AnyView, changeCompany: () => void) {
    this.#host = host
    this.#changeCompany = changeCompany
  }

  /** The company's switches come later; by then the fields stand in their places. */
  get #isBank() {
    return isBank(this.value.company.trim().toUpperCase())
  }

  set(change: Partial<LoginForm['value']>) {
    Object.assign(this.value, change)
    this.tell()
    this.#host.requestUpdate()
  }

  /** Lets the other pages before a login know the codes. */
  tell() {
    sessionVars.typedCompanyCode = this.value.company
    sessionVars.typedEmployeeCode = this.value.employee
  }

  /** Leaves nothing of another company's user; or empties only these, and asks for none of them yet. */
  clear = (values: Partial<LoginForm['value']> = empty) => {
    this.#asked = []
    this.set(values)
  }

  /** True where these fields, or all, are filled in. Otherwise it marks the others, and leads to the first. */
  has(...asked: Needed[]) {
    this.#asked = asked.length ? asked : needed
    this.#host.requestUpdate()
    const first = needed.find(name => this.#missing(name))
    if (first)
      this.#host.updateComplete.then(() => this.#host.querySelector<HTMLElement>(`#${first}`)?.focus())
    return !first
  }

  #missing(name: Needed): string | undefined {
    if (!this.#asked.includes(name)) return
    const { company, employee, password, proxyFor = '-' } = this.value
    const texts = {
      companyCode: isBlank(company) && messageSubject.companyCodeBlank,
      employeeCode:
        isBlank(employee) && (this.#isBank ? messageSubject.pfIndexBlank : messageSubject.employeeCodeBlank),
      proxyEmployeeID: isBlank(proxyFor) && messageSubject.proxyLoginCodeBlank,
      employeePassword: isBlank(password) && messageSubject.passwordBlank,
      captchaID: !settings.reCaptchaEnable && !this.#captcha.isRight && messageSubject.loginErrorMessage,
    }
    return texts[name] ? t(texts[name]) : undefined
  }

  async send() {
    if (this.value.isKept) this.set({ isKept: await this.#isKeepingMeant() })
    const { company, employee, proxyFor, ...others } = this.value
    const { signInByPassword } = await fetchCode(() => import('./ways'))
    const refusal = await signInByPassword({
      ...others,
      company: company.trim(),
      employee: employee.trim(),
      proxyFor: proxyFor?.trim(),
    })
    this.#captcha = { round: this.#captcha.round + 1, isRight: false }
    this.#host.requestUpdate()
    // What is typed next takes its place.
    if (refusal) this.#host.querySelector<HTMLInputElement>('#employeePassword')?.select()
  }

  #isKeepingMeant = async () =>
    !!(await confirm({
      title: t('Confirm'),
      message: t(
        'You have chosen to keep yourself signed in. This App contains confidential information about yourself. You have to explicitly signout. In case you share your mobile with others, you may choose to uncheck this option.<br><br> Do you want to keep yourself signed in?',
      ),
      btnText: t('Yes'),
      cancelText: t('No'),
    }))

  /** Gets ready what the next step needs while the password is typed. */
  #prepare = () => {
    import('./ways').then(({ checkReCaptcha }) => checkReCaptcha()).catch(() => {})
  }

  /** Without the employee's code where the phone knows its user. */
  fields(isBound: boolean) {
    return html`
      <div style="display: contents" aria-live="polite">
        ${this.#isBank ? html`<div style="min-height: 4.75rem">${this.#edition()}</div>` : nothing}
      </div>
      ${this.#companyField()}
      ${isBound ? nothing : this.#employeeField()}
      ${this.value.proxyFor === undefined ? nothing : this.#proxyField(this.value.proxyFor)}
      ${field({
        id: 'employeePassword',
        label: t('Password'),
        type: 'password',
        value: this.value.password,
        error: this.#missing('employeePassword'),
        autocomplete: 'current-password',
        enterKeyHint: 'go',
        onInput: password => this.set({ password }),
        onFocus: this.#prepare,
      })}
      ${settings.reCaptchaEnable ? nothing : this.#drawnCaptcha()}`
  }

  #drawnCaptcha = () => html`
    <div style="min-height: 7.25rem">
      ${keyed(
        this.#captcha.round,
        view('drawnCaptcha', {
          error: this.#missing('captchaID'),
          onChange: isRight => {
            this.#captcha.isRight = isRight
          },
        }),
      )}
    </div>`

  #edition = () =>
    view('loginEdition', {
      isPensioner: this.value.isPensioner,
      onChange: isPensioner => this.set({ isPensioner }),
    })

  keepBox = () =>
    tick({
      label: t('Keep me signed in'),
      isOn: this.value.isKept,
      onChange: isKept => this.set(isKept ? { isKept, proxyFor: undefined } : { isKept }),
    })

  #clearButton = (id: Needed, clear: () => void) => ({
    label: t('Clear'),
    icon: html`<i class="bi bi-x-lg"></i>`,
    isSkipped: true,
    onClick: () => {
      clear()
      this.#host.querySelector<HTMLElement>(`#${id}`)?.focus()
    },
  })

  #companyField() {
    const { company } = this.value
    const clear = () => {
      this.set({ company: '' })
      this.#changeCompany()
    }
    return field({
      id: 'companyCode',
      label: t('Company code'),
      value: company,
      error: this.#missing('companyCode'),
      autocomplete: 'organization',
      autocapitalize: 'characters',
      onInput: company => this.set({ company }),
      onChange: this.#changeCompany,
      button: company
        ? this.#clearButton('companyCode', clear)
        : {
            label: t('Send it to me'),
            icon: html`<i class="bi bi-question-circle"></i>`,
            onClick: () => showPopup('retrieveCompanyCode'),
          },
    })
  }

  #employeeField() {
    // The bank's own people have numbers.
    const hasNumbers = this.#isBank && !settings.development_mode
    const { employee } = this.value
    return field({
      id: 'employeeCode',
      label: this.#isBank ? t('PF index') : t('Employee code'),
      value: employee,
      error: this.#missing('employeeCode'),
      autocomplete: 'username',
      autocapitalize: 'characters',
      inputMode: hasNumbers ? 'numeric' : undefined,
      onInput: text => this.set({ employee: hasNumbers ? text.replace(/\D/g, '') : text }),
      button: employee ? this.#clearButton('employeeCode', () => this.set({ employee: '' })) : undefined,
    })
  }

  #proxyField = (value: string) =>
    field({
      id: 'proxyEmployeeID',
      label: t('Sign in as (employee code)'),
      value,
      error: this.#missing('proxyEmployeeID'),
      autocapitalize: 'characters',
      onInput: proxyFor => this.set({ proxyFor }),
      button: {
        label: t('Sign in as myself'),
        icon: html`<i class="bi bi-x-lg"></i>`,
        onClick: () => this.set({ proxyFor: undefined }),
      },
    })
}
