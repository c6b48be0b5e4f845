import './pinPad.css'
import { html, nothing, type ReactiveController, type TemplateResult } from 'lit'
import { plainDigits } from '#base/plainText'
import { t } from '#base/translate'
import type { AnyView } from '#frame/view'

const length = 4

/** The digits typed so far. They turn red from the first one that differs from `expected`. */
const dots = (value: string, label: string, expected = value): TemplateResult => {
  const isWrong = !expected.startsWith(value)
  return html`
    <div
      class="d-flex justify-content-center gap-3 py-2 ${isWrong ? 'text-danger-emphasis' : 'text-primary'}"
      role="img"
      aria-label="${label}: ${value.length} / ${length}"
    >
      ${Array.from({ length }, (_, index) =>
        index < value.length ? html`<i class="bi bi-circle-fill"></i>` : html`<i class="bi bi-circle"></i>`,
      )}
    </div>`
}

/** Digits by touch or by keyboard; the last key takes one back. */
const keys = (press: (key: string) => void): TemplateResult => {
  const key = (name: string) =>
    html`<button class="btn btn-light" type="button" @click=${() => press(name)}>${name}</button>`
  return html`
    <div class="pin-keys">
      ${[...'1234567890'].map(key)}
      <button
        class="btn btn-link"
        type="button"
        aria-label=${t('Delete the last digit')}
        @click=${() => press('Backspace')}
      >
        <i class="bi bi-backspace"></i>
      </button>
    </div>`
}

/** The value after a key; a full PIN takes no more digits. */
const typed = (value: string, key: string) => {
  if (key === 'Backspace') return value.slice(0, -1)
  return /^\d$/.test(key) && value.length < length ? value + key : value
}

abstract class Pad implements ReactiveController {
  protected readonly host: AnyView

  constructor(host: AnyView) {
    this.host = host
    host.addController(this)
  }

  abstract press(key: string): void

  /** Digits of a keyboard count wherever no field has the focus, unless a dialog covers the pad. */
  #type = (event: KeyboardEvent) => {
    const target = event.target as HTMLElement
    if (event.metaKey || event.ctrlKey || target.closest('input, textarea, select')) return
    if (this.host.closest('[inert]')) return
    const key = plainDigits(event.key)
    if (/^(\d|Backspace)$/.test(key)) this.press(key)
  }

  hostConnected() {
    addEventListener('keydown', this.#type)
  }

  hostDisconnected() {
    removeEventListener('keydown', this.#type)
  }
}

/** A pad for a known PIN; the fourth digit sends it. `pad = new PinPad(this, pin => …)`, then `${this.pad.show()}`. */
export class PinPad extends Pad {
  value = ''
  readonly #send: (pin: string) => unknown

  constructor(host: AnyView, send: (pin: string) => unknown) {
    super(host)
    this.#send = send
  }

  get isFull() {
    return this.value.length === length
  }

  clear() {
    this.value = ''
    this.host.requestUpdate()
  }

  press = (key: string) => {
    const before = this.value
    this.value = typed(before, key)
    this.host.requestUpdate()
    if (before.length < length && this.isFull) this.#send(this.value)
  }

  show(label = t('PIN')): TemplateResult {
    return html`${dots(this.value, label)} ${keys(this.press)}`
  }
}

/** A pad for a new PIN, typed twice; sends it when both agree. */
export class NewPinPad extends Pad {
  pin = ''
  repeated = ''
  private hasFailed = false
  readonly #send: (pin: string) => unknown

  constructor(host: AnyView, send: (pin: string) => unknown) {
    super(host)
    this.#send = send
  }

  /** The new PIN is whole, and is being typed once more. */
  get isRepeating() {
    return this.pin.length === length
  }

  clear = () => {
    this.pin = ''
    this.repeated = ''
    this.hasFailed = false
    this.host.requestUpdate()
  }

  press = (key: string) => {
    const isRepeating = this.isRepeating && !(key === 'Backspace' && !this.repeated)
    const before = this.repeated
    this.hasFailed = false
    if (isRepeating) this.repeated = typed(before, key)
    else this.pin = typed(this.pin, key)
    if (before.length < length && this.repeated.length === length) {
      if (this.repeated === this.pin) this.#send(this.pin)
      else {
        this.repeated = ''
        this.hasFailed = true
      }
    }
    this.host.requestUpdate()
  }

  show(mismatch = t('Pin do not match')): TemplateResult {
    const { isRepeating } = this
    return html`
      <p class="text-center m-0" aria-live="polite">
        ${isRepeating ? t('Type the new PIN again') : t('Choose a PIN of four digits')}
      </p>
      ${isRepeating ? dots(this.repeated, t('New PIN again'), this.pin) : dots(this.pin, t('New PIN'))}
      ${
        this.hasFailed
          ? html`<div class="text-center">
              <p class="text-danger-emphasis m-0" role="alert">${mismatch}</p>
              <button class="btn btn-link" type="button" @click=${this.clear}>${t('Choose the PIN again')}</button>
            </div>`
          : nothing
      }
      ${keys(this.press)}`
  }
}
