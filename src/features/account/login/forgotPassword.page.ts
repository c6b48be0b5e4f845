import { navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { trackView } from '#session/analytics'
import { sessionVars } from '#session/vars'
import { tick } from '#ui/field'
import { NewPassword } from '#ui/newPassword'
import { OneTimePassword } from '#ui/oneTimePassword'
import { type ResetOtpRequest, resetPassword, sendResetOTP } from './login.server'
import { loginPage, pastDate, withSlashes } from './loginPage'

declare global {
  interface Pages {
    forgotPassword: ForgotPassword
  }
}

const { messageTitle } = textMessages

/** Who can show who they are gets a one-time password, and with it a new password. */
export default class ForgotPassword extends View {
  private person = sessionVars.forGotPasswordUserData
  @state() private hasOfficial = true
  @state() private joined = ''
  @state() private hasPersonal = false
  @state() private born = ''
  @state() private channel: ResetOtpRequest['Channel'] = 'mobile'
  /** Says where the one-time password went. */
  @state() private sent?: string
  private entry = new NewPassword(this)
  private otp = new OneTimePassword(this, () => this.sendOtp())

  override init() {
    if (!this.person) return navigate('user_login', { replace: true })
    trackView('Forgot_password_page', 'Forgot_password')
  }

  private sendOtp = async (event?: Event) => {
    event?.preventDefault()
    const { SubscriptionName, EmployeeCode } = this.person!
    const { Message } = await sendResetOTP({
      SubscriptionName,
      EmployeeCode,
      Channel: this.channel,
      JoiningDate: this.hasOfficial ? withSlashes(this.joined) : undefined,
      BirthDate: this.hasPersonal ? withSlashes(this.born) : undefined,
    })
    this.sent = t(Message)
    this.otp.sent()
  }

  private async reset(event: Event) {
    event.preventDefault()
    if (!this.entry.check()) return
    await resetPassword(this.person!, { otp: this.otp.value, password: this.entry.password })
    await alert({
      title: t(messageTitle.success),
      message: t('Your new password is set. Please sign in with it.'),
    })
    navigate('user_login', { replace: true })
  }

  override render() {
    if (!this.person) return nothing
    return loginPage(
      t('Choose a new password'),
      this.sent !== undefined ? this.resetForm() : this.proofForm(),
    )
  }

  private proofForm() {
    const { MobileNo, Email } = this.person!
    const channel = (value: ResetOtpRequest['Channel'], label: string, address: string) => html`
      <label class="form-check"
        ><input
          class="form-check-input"
          type="radio"
          name="channel"
          .checked=${this.channel === value}
          @change=${() => {
            this.channel = value
          }}
        /><span>${label} <small>${address}</small></span></label
      >`
    return html`
      <form class="form" novalidate @submit=${this.sendOtp}>
        <div role="group" aria-label=${t('Show who you are')}>
          ${tick({
            label: t('By my date of joining'),
            isOn: this.hasOfficial,
            onChange: isOn => {
              this.hasOfficial = isOn
            },
          })}
          ${
            this.hasOfficial
              ? pastDate('joiningDate', t('Date of joining'), this.joined, date => {
                  this.joined = date
                })
              : nothing
          }
          ${tick({
            label: t('By my date of birth'),
            isOn: this.hasPersonal,
            onChange: isOn => {
              this.hasPersonal = isOn
            },
          })}
          ${
            this.hasPersonal
              ? pastDate('birthDate', t('Date of birth'), this.born, date => {
                  this.born = date
                })
              : nothing
          }
        </div>
        <div role="radiogroup" aria-label=${t('Where the one-time password goes')}>
          ${channel('mobile', t('Text message to'), MobileNo)} ${channel('email', t('E-mail to'), Email)}
        </div>
        <button class="btn btn-primary">${t('Send a one-time password')}</button>
      </form>`
  }

  private resetForm() {
    return html`
      <form class="form" novalidate @submit=${this.reset}>
        <p class="m-0">${this.sent}</p>
        ${this.otp.show()}
        ${this.entry.fields()}
        <button class="btn btn-primary" id="resetPassword" ?disabled=${!this.entry.isMatching}>
          ${t('Set the new password')}
        </button>
      </form>`
  }
}
