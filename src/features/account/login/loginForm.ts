import { firstTexts } from '#base/firstTexts'
import { settings } from '#base/settings'
import { remembered } from '#base/store'
import { sessionVars } from '#base/vars'
import { checkReCaptcha } from '#frame/captcha'
import { confirm, insistOnCode, showPopup } from '#frame/popups'
import { prefetch } from '#frame/screens'
import type { AnyView } from '#frame/view'
import { html, nothing, t } from '#frame/view'
import { aborted } from '#server/errors'
import { field, tick } from '#ui/field'
import { DrawnCaptcha } from './drawnCaptcha'

const { messageSubject } = firstTexts

const isBlank = (text: string) => !text.trim()

/** The bank's own people have numbers. */
const hasNumbers = () => settings.isAmbraApp && !settings.development_mode

export const employeeBlank = () =>
  settings.isAmbraApp ? messageSubject.pfIndexBlank : messageSubject.employeeCodeBlank

/** Waits for code that the login screen does without at first. */
export async function fetchCode<T>(fetch: () => Promise<T>): Promise<T> {
  const code = await insistOnCode(fetch)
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

/** What is typed to sign in by password. */
export class LoginForm {
  value = {
    ...empty,
    company: remembered('SelvaneRememberBLCompanyCode') || remembered('SelvaneRememberCompanyCode'),
    employee: remembered('SelvaneRememberEmployeeCode'),
  }
  #drawn?: DrawnCaptcha
  readonly #host: AnyView
  readonly #changeCompany: () => void

  /** `changeCompany` is called when another company's code stands there. */
  constructor(host: AnyView, changeCompany: () => void) {
    this.#host = host
    this.#changeCompany = changeCompany
  }

  get #captcha() {
    this.#drawn ??= new DrawnCaptcha(this.#host)
    return this.#drawn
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

  /** Leaves nothing of another company's user. */
  clear = () => this.set(empty)

  missing() {
    const { company, employee, password, proxyFor } = this.value
    if (isBlank(company)) return t(messageSubject.companyCodeBlank)
    if (isBlank(employee)) return employeeBlank()
    if (proxyFor !== undefined && isBlank(proxyFor)) return t(messageSubject.proxyLoginCodeBlank)
    if (isBlank(password)) return t(messageSubject.passwordBlank)
    if (!settings.reCaptchaEnable && !this.#captcha.isRight) return t(messageSubject.loginErrorMessage)
  }

  async send() {
    if (this.value.isKept) this.set({ isKept: await this.#isKeepingMeant() })
    const { company, employee, proxyFor, ...others } = this.value
    const { signInByPassword } = await fetchCode(() => import('./ways'))
    await signInByPassword({
      ...others,
      company: company.trim(),
      employee: employee.trim(),
      proxyFor: proxyFor?.trim(),
    })
    this.#captcha.refresh()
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
    checkReCaptcha()
    prefetch('page', 'home')
    import('./ways').catch(() => {})
  }

  /** Without the employee's code where the phone knows its user. */
  fields(isBound: boolean) {
    return html`
      ${settings.isAmbraApp ? this.#editionTabs() : nothing} ${this.#companyField()}
      ${isBound ? nothing : this.#employeeField()}
      ${this.value.proxyFor === undefined ? nothing : this.#proxyField(this.value.proxyFor)}
      ${field({
        id: 'employeePassword',
        label: t('Password'),
        type: 'password',
        value: this.value.password,
        autocomplete: 'current-password',
        enterKeyHint: 'go',
        onInput: password => this.set({ password }),
        onFocus: this.#prepare,
      })}
      ${settings.reCaptchaEnable ? nothing : this.#captcha.show()}`
  }

  keepBox = () =>
    tick({
      label: t('Keep me signed in'),
      isOn: this.value.isKept,
      onChange: isKept => this.set(isKept ? { isKept, proxyFor: undefined } : { isKept }),
    })

  #companyField() {
    const { company } = this.value
    const clear = () => {
      this.set({ company: '' })
      this.#changeCompany()
      this.#host.querySelector<HTMLElement>('#companyCode')?.focus()
    }
    return field({
      id: 'companyCode',
      label: t('Company code'),
      value: company,
      autocomplete: 'organization',
      autocapitalize: 'characters',
      onInput: company => this.set({ company }),
      onChange: this.#changeCompany,
      button: company
        ? { label: t('Clear'), icon: html`<i class="bi bi-x-lg"></i>`, onClick: clear }
        : {
            label: t('Have it sent to me'),
            icon: html`<i class="bi bi-question-circle"></i>`,
            onClick: () => showPopup('retrieveCompanyCode'),
          },
    })
  }

  #employeeField = () =>
    field({
      id: 'employeeCode',
      label: settings.isAmbraApp ? t('PF index') : t('Employee code'),
      value: this.value.employee,
      autocomplete: 'username',
      autocapitalize: 'characters',
      inputMode: hasNumbers() ? 'numeric' : undefined,
      onInput: text => this.set({ employee: hasNumbers() ? text.replace(/\D/g, '') : text }),
    })

  #proxyField = (value: string) =>
    field({
      id: 'proxyEmployeeID',
      label: t('Sign in as (employee code)'),
      value,
      autocapitalize: 'characters',
      onInput: proxyFor => this.set({ proxyFor }),
      button: {
        label: t('Sign in as myself'),
        icon: html`<i class="bi bi-x-lg"></i>`,
        onClick: () => this.set({ proxyFor: undefined }),
      },
    })

  /** The bank's employees sign in with their domain's password, its pensioners with their own. */
  #editionTabs() {
    const tab = (label: string, isPensioner: boolean) => {
      const isChosen = this.value.isPensioner === isPensioner
      return html`
        <button
          class="btn ${isChosen ? 'btn-light' : 'btn-link text-body-secondary'} flex-fill"
          type="button"
          role="tab"
          aria-selected=${isChosen}
          @click=${() => this.set({ isPensioner })}
        >
          ${label}
        </button>`
    }
    return html`
      <div class="d-flex gap-2" role="tablist">${tab(t('Employee'), false)} ${tab(t('Pensioner'), true)}</div>
      ${this.value.isPensioner ? nothing : html`<small>${t('Sign in with your AD password.')}</small>`}`
  }
}
