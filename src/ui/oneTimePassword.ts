import type { TemplateResult } from 'lit'
import { html } from 'lit'
import { pause } from '#base/scope'
import { t } from '#base/translate'
import { startSMSReceiver } from '#device/sms'
import type { AnyView } from '#frame/view'
import { encryptPassword } from '#server/crypto'
import { Countdown } from './countdown'
import { field } from './field'

/**
 * A one-time password, typed or taken from the phone's messages; after a while another one can be had.
 * `otp = new OneTimePassword(this, () => this.send())`, `otp.sent()` once it is on its way, `${this.otp.show()}`.
 */
export class OneTimePassword {
  value = ''
  error = ''
  #isListening = false
  #isTyping = false
  readonly #host: AnyView
  readonly #resend: () => unknown
  readonly #wait: Countdown

  constructor(host: AnyView, resend: () => unknown) {
    this.#host = host
    this.#resend = resend
    this.#wait = new Countdown(host)
  }

  async sent() {
    this.#type('')
    this.#wait.start()
    await this.#select()
    if (this.#isListening) return
    this.#isListening = true
    startSMSReceiver(this.#type, this.#host.signal)
  }

  /** What was typed, as the micro-services take it; a blank one gives neither field. */
  get encrypted() {
    const { password, syncValue } = encryptPassword(this.value)
    return { otp: password, syncVal: syncValue }
  }

  /** The next one is typed over what was wrong. */
  refuse(error: string) {
    this.#say(error)
    this.#select()
  }

  async #select() {
    this.#isTyping = false
    await this.#host.updateComplete
    const input = this.#host.querySelector<HTMLInputElement>('#txtOtp')
    input?.focus()
    input?.select()
  }

  #say(error: string) {
    this.error = error
    this.#host.requestUpdate()
  }

  #type = (text: string) => {
    this.value = text
    this.#say('')
  }

  /** Nobody sees among dots where they would go on: whoever comes to the box, or taps it, writes it anew. */
  #comeBack = async ({ target }: Event) => {
    // A press sets the caret after this.
    await pause(0)
    const isHidden = target instanceof HTMLInputElement && target.type === 'password'
    if (isHidden && !this.#isTyping) target.select()
  }

  /** Who looks up the rest in another app goes on where they were. */
  #leave = ({ target }: FocusEvent) => {
    if (target !== document.activeElement) this.#isTyping = false
  }

  show(): TemplateResult {
    const onInput = (text: string) => {
      this.#isTyping = true
      this.#type(text)
    }
    return html`
      <div @focusin=${this.#comeBack} @click=${this.#comeBack} @focusout=${this.#leave}>
        ${field({
          id: 'txtOtp',
          label: t('One-time password'),
          type: 'password',
          value: this.value,
          error: this.error,
          inputMode: 'numeric',
          autocomplete: 'one-time-code',
          onInput,
        })}
      </div>
      ${this.#wait.show(
        html`<button class="btn btn-link" id="resendOTPButton" type="button" @click=${this.#resend}>
          ${t('Send it again')}
        </button>`,
      )}`
  }
}
