/*
 * Confirms a mobile number and an e-mail address with one-time passwords, in one sheet that serves
 * both in turn. The flags in the form's values decide which contact is on show, and sent decides
 * whether submitting asks for a password or checks one. Each confirmed password sets a flag; once
 * both are set, the popup closes with the filer.
 */
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sheet } from '#ui/sheet'
import { contactFault, contactField, isVerified } from './contacts'
import { type Filer, type Form16Contact, sendOtp, verifyOtp } from './form16.server'

/** Verifies the mobile number, then the e-mail address; gives the employee once both are. */
export default class Tax2WinVerificationPopup extends View<{ filer: Filer }, Filer> {
  /** Where the last password went, and what the server said of it. */
  @state() private sent?: { to: string; message: string }

  /**
   * this.name is read at each check, so only the contact on show is checked. The empty object is
   * replaced in connectedCallback before anything is drawn.
   */
  private form: Form<Filer> = new Form(this, {} as Filer, () => ({ [this.name]: contactFault(this.contact) }))
  private otp = new OneTimePassword(this, () => this.sendOtp())

  override connectedCallback() {
    super.connectedCallback()
    this.form.reset(this.options.filer)
  }

  /**
   * A filer whose number is verified already starts with the address, as when only the address was
   * changed in the details.
   */
  private get name() {
    return this.form.values.isMobileVerified ? 'emailId' : 'mobileNumber'
  }

  private get contact(): Form16Contact {
    return { channel: this.name === 'emailId' ? 'email' : 'mobile', value: this.form.values[this.name] }
  }

  private sendOtp = async () => {
    if (!this.form.check()) return
    // Taken once before the wait, so sent.to names the contact that the password went to even if
    // the field is edited meanwhile.
    const { contact } = this
    const { message } = await sendOtp(contact)
    this.sent = { to: contact.value, message }
    this.otp.sent()
  }

  private verifyOtp = async () => {
    const { contact, otp, form } = this
    // An entry of spaces alone is refused here, without a request to the server.
    if (!otp.value.trim()) return otp.refuse(t('Please enter the one-time password.'))
    const { isSaved, message } = await form.send(() => verifyOtp(contact, otp.value.trim()))
    if (!isSaved) return otp.refuse(t(message || somethingWrong))
    // Only the flag of the checked channel is set. If the address was verified beforehand,
    // confirming the number completes both and the popup closes at once.
    const filer = {
      ...form.values,
      [contact.channel === 'mobile' ? 'isMobileVerified' : 'isEmailVerified']: true,
    }
    if (isVerified(filer)) return this.close(filer)
    // Without this the old message and password field could linger. Resetting the form with the
    // new flag then moves the sheet on from the number to the address.
    this.sent = undefined
    form.reset(filer)
  }

  /**
   * Editing the contact after a password was sent makes sent false, which hides the password field
   * and turns the button back to "Send OTP". Typing the same value again brings the field back, as
   * this.sent is still kept.
   */
  override render() {
    const { channel, value } = this.contact
    // A password counts only for the number or address that it went to.
    const sent = this.sent?.to === value && this.sent
    return sheet(this, {
      title: t(channel === 'mobile' ? 'Verify your mobile number' : 'Verify your email address'),
      body: html`
        ${field({ ...contactField(channel), ...this.form.bind(this.name) })}
        ${sent ? html`<small role="status">${t(sent.message)}</small>${this.otp.show()}` : nothing}`,
      foot: html`<button class="btn btn-primary w-100">${t(sent ? 'Verify' : 'Send OTP')}</button>`,
      onSubmit: sent ? this.verifyOtp : this.sendOtp,
    })
  }
}
