/*
 * Lets an employee choose a PIN for this phone after giving an employee code and a password. The
 * page has two steps, the form and then the PIN pad, and isIdentified says which one render draws.
 * The pad hands the finished PIN to save, which sends it together with the form's values and
 * returns to the login screen. After a refusal the form is back, so that the password can be
 * corrected.
 */
import { getCompanyCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { toastrMessage } from '#frame/toast'
import { html, state, t } from '#frame/view'
import { leaveCompany } from '#session/leaveCompany'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { NewPinPad } from '#ui/pinPad'
import { loginPage } from './loginPage'
import { savePin } from './savePin'

const { messageSubject } = textMessages

/** Binds the phone to an employee, who then signs in with a PIN of their own. */
export default class SetQuickPin extends HandedPage<string> {
  /** The company's code. */
  protected readonly given = getCompanyCode()
  protected readonly list = 'user_login'
  /**
   * The employee code falls back with ||, so an empty first entry gives way to the code typed on
   * the login screen.
   */
  private form = new Form(
    this,
    { employee: sessionVars.userdetailsECode || sessionVars.typedEmployeeCode || '', password: '' },
    ({ employee, password }) => ({
      employee: !employee.trim() && messageSubject.employeeCodeBlank,
      password: !password.trim() && messageSubject.passwordBlank,
    }),
  )
  @state() private isIdentified = false
  private pad = new NewPinPad(this, pin => this.save(pin))

  private leave = () => navigate(this.list, { replace: true })

  override init() {
    this.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus()
  }

  private identify = () => {
    // This only looks whether both fields are filled. A wrong password is refused later, when save
    // sends it along with the PIN.
    this.isIdentified = this.form.check()
  }

  private async save(pin: string) {
    try {
      await this.form.send(({ employee, password }) =>
        savePin(this.handed, employee.trim(), pin, { Password: password }),
      )
      toastrMessage({ type: 'success', message: t('Your PIN is set. Sign in with it from now on.') })
      this.leave()
    } finally {
      // Runs after a refusal too: the typed digits go and the password step returns. With no catch
      // here, the error still reaches the caller.
      this.pad.clear()
      this.isIdentified = false
    }
  }

  override render() {
    return loginPage(
      t('Set a quick PIN'),
      this.isIdentified ? html`<div class="form">${this.pad.show()}</div>` : this.identification(),
    )
  }

  private identification() {
    return html`
      <form class="form" novalidate @submit=${submitting(this.identify)}>
        ${field({
          id: 'companyCode',
          label: t('Company code'),
          value: this.handed,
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
          label: t('Employee code'),
          autocomplete: 'username',
          autocapitalize: 'characters',
          ...this.form.bind('employee'),
        })}
        ${field({
          label: t('Password'),
          type: 'password',
          autocomplete: 'current-password',
          ...this.form.bind('password'),
        })}
        <button class="btn btn-primary">${t('Continue')}</button>
      </form>`
  }
}
