/*
 * Signs in a card checker by mobile number and PIN, with a one-time password where the server
 * wants one. Both requests end in goOn(), which either stores the user and opens the scanner,
 * waits for the one-time password, or shows the server's message. A set pending token marks the
 * second step: it locks the two fields, shows the password entry and changes what the button
 * sends.
 */
import { getCompanyCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sheet } from '#ui/sheet'
import { nonEmployeeConfirmOTP, nonEmployeeScanLogin, type ScanLogin } from './scanner.server'
import { keepScannerUser } from './scannerUser'

/**
 * An empty field and a malformed one get different messages; false means that the field is in
 * order.
 */
const faultsOf = ({ mobile, pin }: Record<'mobile' | 'pin', string>) => ({
  mobile: mobile
    ? !/^\d{10}$/.test(mobile) && 'Please enter 10 digit mobile number'
    : 'Please enter valid mobile number.',
  pin: pin
    ? !/^\d{4}$/.test(pin) && 'Please enter 4 digit valid UAC pin number'
    : 'Please enter valid UAC PIN.',
})

/** Signs in somebody who checks identity cards without being an employee. */
export default class ScanIdAuth extends View {
  private form = new Form(this, { mobile: '', pin: '' }, faultsOf)
  /** The sign-in that waits for a one-time password. */
  @state() private pending?: string
  /**
   * The callback repeats the sign-in with the number and PIN still in the form, and a reply that
   * wants a password replaces the pending token.
   */
  private otp = new OneTimePassword(this, () => this.signIn())

  override init() {
    this.querySelector('input')?.focus()
  }

  private signIn = async () =>
    this.goOn(await this.form.send(({ mobile, pin }) => nonEmployeeScanLogin(getCompanyCode(), mobile, pin)))

  /**
   * The token ties the typed password to the sign-in that asked for it; submitting leads here only
   * once it is set.
   */
  private confirm = async () =>
    this.goOn(await this.form.send(() => nonEmployeeConfirmOTP(this.pending!, this.otp.value)))

  private async goOn({ isSaved, isPending, message, ...login }: ScanLogin) {
    if (isSaved) {
      const { refreshToken, isPasswordResetRequired } = login
      // No scanner settings are carried over, so a new sign-in starts with both of them off.
      const user: ScannerUser = {
        refreshToken,
        isPasswordResetRequired,
        userMobileNumber: this.form.values.mobile,
      }
      if (isPasswordResetRequired) {
        // Kept for the session but not yet on the device. The popup builds on these details and
        // stores them itself after the new PIN is accepted.
        sessionVars.scannerUserDetails = user
        await showPopup('resetDigiPinPopupView')
        return
      }
      await keepScannerUser(user)
      this.close()
      navigate('scanDigitalID')
    } else if (isPending) {
      // Setting the token redraws the form with the password entry.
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
