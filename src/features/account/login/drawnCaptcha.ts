import { html, type ReactiveController, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import type { AnyView } from '#frame/view'
import { field } from '#ui/field'

const chooseLetters = () =>
  btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(6)))).slice(0, 6)

/** Six letters to read off a picture, for companies without the captcha service. */
export class DrawnCaptcha implements ReactiveController {
  typed = ''
  #value = chooseLetters()
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
    host.addController(this)
  }

  get isRight() {
    return this.typed.trim() === this.#value
  }

  refresh = () => {
    this.#value = chooseLetters()
    this.typed = ''
    this.#host.requestUpdate()
  }

  hostUpdated() {
    const canvas = this.#host.querySelector<HTMLCanvasElement>('#captcha')
    const pen = canvas?.getContext('2d')
    if (!canvas || !pen) return
    pen.clearRect(0, 0, canvas.width, canvas.height)
    pen.font = '25px Georgia'
    pen.strokeStyle = getComputedStyle(canvas).color
    pen.strokeText(this.#value, 0, 30)
  }

  show(error?: string): TemplateResult {
    return html`
      <div class="box captcha_text_h">
        <canvas id="captcha" width="130" height="50" role="img" aria-label=${t('Six letters to type')}></canvas>
        <button class="btn btn-icon ms-auto" type="button" aria-label=${t('Draw other letters')} @click=${this.refresh}>
          <i class="bi bi-arrow-clockwise"></i>
        </button>
      </div>
      ${field({
        id: 'captchaID',
        label: t('Letters of the picture'),
        value: this.typed,
        error,
        autocapitalize: 'none',
        onInput: text => {
          this.typed = text
        },
      })}`
  }
}
