import { getCompanyCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { toastAlert, toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sheet } from '#ui/sheet'
import { nonEmployeeConfirmOTP, nonEmployeeScanLogin, type ScanLogin } from './scanner.server'
import { keepScannerUser } from './scannerUser'

declare global {
  interface Popups {
    scanIdAuthPopup: ScanIdAuth
  }
}

/** Message and title of the first thing that is wrong. */
function faultOf(pin: string, mobile: string) {
  if (!pin) return ['Please enter valid UAC PIN.', 'Invalid Pin']
  if (!mobile) return ['Please enter valid mobile number.', 'Invalid Mobile number']
  if (!/^\d{10}$/.test(mobile)) return ['Please enter 10 digit mobile number', 'Invalid Mobile Number']
  if (!/^\d{4}$/.test(pin)) return ['Please enter 4 digit valid UAC pin number', 'Invalid Pin']
}

/** Signs in somebody who checks identity cards without being an employee. */
export default class ScanIdAuth extends View {
  private form = new Form(this, { mobile: '', pin: '' })
  /** The sign-in that waits for a one-time password. */
  @state() private pending?: string
  private otp = new OneTimePassword(this, () => this.signIn())

  override init() {
    this.querySelector('input')?.focus()
  }

  private signIn = async () => {
    const { mobile, pin } = this.form.values
    const fault = faultOf(pin, mobile)
    if (fault) return toastrMessage({ type: 'error', message: t(fault[0]!), title: t(fault[1]!) })
    await this.goOn(await this.form.send(() => nonEmployeeScanLogin(getCompanyCode(), mobile, pin)))
  }

  private confirm = async () =>
    this.goOn(await this.form.send(() => nonEmployeeConfirmOTP(this.pending!, this.otp.value)))

  private async goOn({ isSaved, isPending, message, ...login }: ScanLogin) {
    if (isSaved) {
      const { refreshToken, isPasswordResetRequired } = login
      const user: ScannerUser = {
        refreshToken,
        isPasswordResetRequired,
        userMobileNumber: this.form.values.mobile,
      }
      if (isPasswordResetRequired) {
        sessionVars.scannerUserDetails = user
        await showPopup('resetDigiPinPopupView')
        return
      }
      await keepScannerUser(user)
      this.close()
      navigate('scanDigitalID')
    } else if (isPending) {
      this.pending = login.token
      this.otp.sent()
    } else toastAlert(t(message || 'Something went wrong, please try again.'))
  }

  override render() {
    return sheet(this, {
      title: t('Check identity cards'),
      onSubmit: () => (this.pending ? this.confirm() : this.signIn()),
      body: html`
        ${field({
          label: t('Registered mobile number'),
          type: 'tel',
          isDisabled: !!this.pending,
          autocomplete: 'tel-national',
          ...this.form.bind('mobile'),
        })}
        ${field({
          label: t('UAC PIN'),
          type: 'password',
          inputMode: 'numeric',
          isDisabled: !!this.pending,
          ...this.form.bind('pin'),
        })}
        ${this.pending ? this.otp.show() : nothing}`,
      foot: html`<button class="btn btn-primary w-100">${t('Sign in')}</button>`,
    })
  }
}
