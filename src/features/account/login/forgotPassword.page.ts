/*
 * Resets a forgotten password in two steps on one page. First the user gives a date of joining, a
 * date of birth or both, and picks where the one-time password goes; once the server has answered,
 * sent is set and the second form asks for that password and the new one. The person's data comes
 * from sessionVars, and success leads back to the login.
 */
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { html, nothing, state, t } from '#frame/view'
import { tick } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sendAll } from '#ui/sending'
import { type ResetOtpRequest, resetPassword, sendResetOTP } from './login.server'
import { loginPage, pastDate, withSlashes } from './loginPage'
import { NewPassword } from './newPassword'

const { messageTitle } = textMessages

/** Who can show who they are gets a one-time password, and with it a new password. */
export default class ForgotPassword extends HandedPage<SessionVars['forGotPasswordUserData']> {
  /**
   * Has to stand before proof, whose first values read it: fields are set in the order in which
   * they are written.
   */
  protected readonly given = sessionVars.forGotPasswordUserData
  protected readonly list = 'user_login'
  /**
   * The text message is preselected where a number is known, and also where nothing is. E-mail is
   * preselected just where it is the only address.
   */
  private proof = new Form(
    this,
    {
      hasOfficial: true,
      joined: '',
      hasPersonal: false,
      born: '',
      channel: (this.given?.MobileNo || !this.given?.Email
        ? 'mobile'
        : 'email') as ResetOtpRequest['Channel'],
    },
    ({ hasOfficial, joined, hasPersonal, born }) => ({
      joined: hasOfficial && !joined && 'Please enter your date of joining.',
      born: hasPersonal && !born && 'Please enter your date of birth.',
    }),
  )
  /** Says where the one-time password went. */
  @state() private sent?: string
  private entry = new NewPassword(this)
  /**
   * Wrapped in a function because sendOtp is a field further down and is not set yet at this
   * point.
   */
  private otp = new OneTimePassword(this, () => this.sendOtp())

  override init() {
    trackView('Forgot_password_page', 'Forgot_password')
  }

  /**
   * Serves the first form and also the later repetition, which sends the values of the same proof
   * again.
   */
  private sendOtp = async () => {
    if (!this.proof.check()) return
    // A date that was entered and then unticked stays in the form but is left out of the request.
    const { channel, hasOfficial, joined, hasPersonal, born } = this.proof.values
    const { SubscriptionName, EmployeeCode } = this.handed
    const { Message } = await sendResetOTP({
      SubscriptionName,
      EmployeeCode,
      Channel: channel,
      JoiningDate: hasOfficial ? withSlashes(joined) : undefined,
      BirthDate: hasPersonal ? withSlashes(born) : undefined,
    })
    // Any string, even an empty one, switches to the second form, as render tests for undefined.
    this.sent = t(Message)
    this.otp.sent()
  }

  private reset = async () => {
    if (!this.entry.check()) return
    await sendAll(this, () =>
      resetPassword(this.handed, { otp: this.otp.value, password: this.entry.password }),
    )
    await tell('Your new password is set. Please sign in with it.', messageTitle.success)
    // Takes the place of this page in the history, so that going back does not return to a used
    // form.
    navigate(this.list, { replace: true })
  }

  override render() {
    return loginPage(
      t('Choose a new password'),
      this.sent !== undefined ? this.resetForm() : this.proofForm(),
    )
  }

  private proofForm() {
    const { hasOfficial, hasPersonal } = this.proof.values
    const { MobileNo, Email } = this.handed
    // A server that names neither way takes both.
    const channel = (value: ResetOtpRequest['Channel'], label: string, address: string) =>
      address || !(MobileNo || Email)
        ? html`<label class="form-check"
        ><input
          class="form-check-input"
          type="radio"
          name="channel"
          .checked=${this.proof.values.channel === value}
          @change=${() => this.proof.set({ channel: value })}
        /><span>${label} <small>${address}</small></span></label
      >`
        : nothing
    return html`
      <form class="form" novalidate @submit=${submitting(this.sendOtp)}>
        <div role="group" aria-label=${t('Show who you are')}>
          ${tick({ label: t('By my date of joining'), ...this.proof.bind('hasOfficial') })}
          ${hasOfficial ? pastDate({ label: t('Date of joining'), ...this.proof.bind('joined') }) : nothing}
          ${tick({ label: t('By my date of birth'), ...this.proof.bind('hasPersonal') })}
          ${hasPersonal ? pastDate({ label: t('Date of birth'), ...this.proof.bind('born') }) : nothing}
        </div>
        <div role="radiogroup" aria-label=${t('Send the one-time password to')}>
          ${channel('mobile', t('Text message to'), MobileNo)} ${channel('email', t('E-mail to'), Email)}
        </div>
        <button class="btn btn-primary">${t('Send a one-time password')}</button>
      </form>`
  }

  private resetForm() {
    return html`
      <form class="form" novalidate @submit=${submitting(this.reset)}>
        <p class="m-0">${this.sent}</p>
        ${this.otp.show()}
        ${this.entry.fields()}
        <button class="btn btn-primary" id="resetPassword" ?disabled=${!this.entry.isMatching}>
          ${t('Set the new password')}
        </button>
      </form>`
  }
}
