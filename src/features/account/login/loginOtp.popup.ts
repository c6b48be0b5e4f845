/*
 * Asks for the one-time password that a waiting login needs, and closes with the server's reply
 * once its `Code` is 1. Any other reply is shown as a refusal and leaves the sheet open for
 * another try. Confirming and resending both name the login by the same token.
 */
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import type { LoginReply } from '#session/loginReply'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sheet } from '#ui/sheet'
import { confirmLoginOTP, resendOTP } from './login.server'

interface Options {
  /** Says where the one-time password went. */
  message: string
  /** Names the login that waits for it. */
  token: string
}

/** The one-time password of a login; gives the login's reply. */
export default class LoginOtp extends View<Options, LoginReply> {
  private otp = new OneTimePassword(this, () => this.resend())

  override init() {
    // One password went out before the sheet opened, so it counts as sent from the start.
    this.otp.sent()
  }

  private async resend() {
    const { Message } = await resendOTP(this.options.token)
    this.otp.sent()
    await tell(Message)
  }

  private async submit() {
    const reply = await confirmLoginOTP(this.options.token, this.otp.value)
    if (reply.Code === 1) this.close(reply)
    else this.otp.refuse(t(reply.Message || somethingWrong))
  }

  override render() {
    return sheet(this, {
      title: t('Check your messages'),
      onSubmit: () => this.submit(),
      body: html`<p>${t(this.options.message)}</p>${this.otp.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Continue')}</button>`,
    })
  }
}
