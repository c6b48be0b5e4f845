/*
 * Asks for the one-time password that a login waits for and confirms it with the login's token. A
 * reply with code 1 closes the popup and goes to the caller; any other reply leaves it open with
 * the message at the field. A countdown starts on opening and again after each resend, and decides
 * when the resend button is shown.
 */
import { alert } from '../../frame/popups'
import { textMessages } from '../../frame/texts'
import { html, state, t, View } from '../../frame/view'
import { Countdown } from '../../ui/countdown'
import { field } from '../../ui/field'
import { sheet } from '../../ui/sheet'
import { confirmLoginOTP, resendOTP } from './login.server'
import type { LoginReply } from './signIn'

declare global {
  interface Popups {
    loginOtp: LoginOtp
  }
}

interface Options {
  /** Says where the one-time password went. */
  message: string
  /** Names the login that waits for it. */
  token: string
}

/** The one-time password of a login; gives the login's reply. */
export default class LoginOtp extends View<Options, LoginReply> {
  @state() private otp = ''
  @state() private error = ''
  private wait = new Countdown(this)

  override init() {
    this.wait.start()
    this.querySelector('input')?.focus()
  }

  private async resend() {
    // The old password and its error go first, since neither applies to the new one.
    this.otp = ''
    this.error = ''
    const { Message } = await resendOTP(this.options.token)
    // Started before the alert, so that the time runs while the alert is still open.
    this.wait.start()
    await alert({ title: t(textMessages.messageTitle.ohSnapTitle), message: t(Message) })
  }

  private async submit() {
    const reply = await confirmLoginOTP(this.options.token, this.otp)
    // The whole reply is handed on, because the caller needs it to complete the login.
    if (reply.Code === 1) this.close(reply)
    else this.error = t(reply.Message)
  }

  override render() {
    return sheet(this, {
      title: t('One-time password'),
      onSubmit: () => this.submit(),
      body: html`
        <p>${t(this.options.message)}</p>
        ${field({
          id: 'txtOtp',
          label: t('One-time password'),
          type: 'password',
          value: this.otp,
          error: this.error,
          inputMode: 'numeric',
          autocomplete: 'one-time-code',
          onInput: text => {
            this.otp = text
            this.error = ''
          },
        })}
        ${this.wait.show(
          html`<button class="btn btn-link" id="resendOTPButton" type="button" @click=${this.resend}>
            ${t('Send it again')}
          </button>`,
        )}`,
      foot: html`<button class="btn btn-primary w-100">${t('Continue')}</button>`,
    })
  }
}
