/*
 * Makes a random text, draws it on a canvas and compares it with what the user types. A refresh
 * replaces the text, empties the input and has the host render before it draws, as the canvas
 * exists only once rendered. The host asks for the result when its form is submitted.
 */
import { html, type TemplateResult } from 'lit'
import { createRef, ref } from 'lit/directives/ref.js'
import { t } from '../../frame/translate'
import type { AnyView } from '../../frame/view'
import { field } from '../../ui/field'

/** Six letters to read off a picture, for companies without the captcha service. */
export class DrawnCaptcha {
  typed = ''
  #value = ''
  #canvas = createRef<HTMLCanvasElement>()
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
  }

  get isRight() {
    // Spaces around the text are ignored, but case counts: "aB3xYz" doesn't match "ab3xyz".
    return this.typed.trim() === this.#value
  }

  refresh = () => {
    // Six random bytes give eight base64 characters, of which the first six are kept.
    this.#value = btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(6)))).slice(0, 6)
    this.typed = ''
    this.#host.requestUpdate()
    this.#host.updateComplete.then(() => this.#draw())
  }

  #draw() {
    const canvas = this.#canvas.value
    const pen = canvas?.getContext('2d')
    if (!canvas || !pen) return
    pen.clearRect(0, 0, canvas.width, canvas.height)
    pen.font = '25px Georgia'
    pen.strokeStyle = getComputedStyle(canvas).color
    pen.strokeText(this.#value, 0, 30)
  }

  show(): TemplateResult {
    return html`
      <div class="box captcha_text_h">
        <canvas id="captcha" width="130" height="50" role="img" aria-label=${t('Six letters to type')} ${ref(this.#canvas)}></canvas>
        <button class="btn btn-icon ms-auto" type="button" aria-label=${t('Draw other letters')} @click=${this.refresh}>
          <i class="bi bi-arrow-clockwise"></i>
        </button>
      </div>
      ${field({
        id: 'captchaID',
        label: t('Letters of the picture'),
        value: this.typed,
        autocapitalize: 'none',
        onInput: text => {
          this.typed = text
        },
      })}`
  }
}
