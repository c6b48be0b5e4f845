import type { ReactiveController } from 'lit'
import { html, type TemplateResult } from 'lit'
import { every } from '#base/scope'
import { t } from '#base/translate'
import type { AnyView } from '#frame/view'

/** How long, in seconds, until another one-time password may be asked for. */
const resendOtpCountdownTimer = 120

/** Keeps a button away until its time has come. `wait = new Countdown(this)`, `wait.start()`, `${wait.show(button)}`. */
export class Countdown implements ReactiveController {
  /** Undefined while nothing is counted. */
  left?: number
  #stop = () => {}
  readonly #host: AnyView
  readonly #seconds: number

  constructor(host: AnyView, seconds = resendOtpCountdownTimer) {
    this.#host = host
    this.#seconds = seconds
    host.addController(this)
  }

  hostDisconnected() {
    this.#stop()
  }

  /** Starts anew, also while it runs. */
  start = () => {
    this.#stop()
    const since = Date.now()
    this.#set(this.#seconds)
    this.#stop = every(
      1000,
      () => {
        // By the clock: a phone that slept has waited too.
        const left = this.#seconds - Math.round((Date.now() - since) / 1000)
        this.#set(left < 0 ? undefined : left)
        if (left < 0) this.#stop()
      },
      this.#host.signal,
    )
  }

  #set(left?: number) {
    this.left = left
    this.#host.requestUpdate()
  }

  show(button: TemplateResult): TemplateResult {
    return this.left === undefined
      ? button
      : html`<small role="timer">${this.left} ${t('secs remaining to regenerate OTP')}</small>`
  }
}
