/*
 * Draws six random letters for the user to copy, and judges the answer. A host view places show()
 * in its render; after each of its updates hostUpdated paints the letters on the canvas, and
 * isRight compares them with the typed text when it is read. The fields are not reactive, so a
 * refresh has to ask for an update itself.
 */
import './drawnCaptcha.css'
import { html, type ReactiveController, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { speak } from '#device/speech'
import type { AnyView } from '#frame/view'
import { field } from '#ui/field'

/** None can be taken for another, neither by eye nor by ear. */
const letters = 'CHKLMQRTWXY'

/**
 * A byte picks a letter by its remainder: 25 % 11 is 3, which gives L.
 */
const chooseLetters = () =>
  [...crypto.getRandomValues(new Uint8Array(6))].map(byte => letters[byte % letters.length]).join('')

const [width, height] = [130, 50]

/** Six letters to read off a picture, or to listen to, for companies without the captcha service. */
export class DrawnCaptcha implements ReactiveController {
  typed = ''
  #value = chooseLetters()
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
    host.addController(this)
  }

  /**
   * Blanks and small letters are forgiven: "chk lmq" passes for CHKLMQ. An empty field never
   * passes.
   */
  get isRight() {
    return this.typed.replace(/\s/g, '').toUpperCase() === this.#value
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
    // As sharp as the text around it, however large that is.
    const scale = (canvas.clientWidth / width || 1) * devicePixelRatio
    // Setting the size clears the canvas and resets its pen, so scale, font and colour must follow
    // on every drawing. Shown 260 pixels wide at a ratio of 2, the scale is 4 and the canvas 520
    // by 200.
    Object.assign(canvas, { width: width * scale, height: height * scale })
    pen.scale(scale, scale)
    pen.font = '25px Georgia, serif'
    pen.strokeStyle = getComputedStyle(canvas).color
    pen.strokeText(this.#value, 1, 33, width - 2)
  }

  show(error?: string): TemplateResult {
    const spelled = [...this.#value].join(', ')
    return html`
      <div class="box captcha_text_h">
        <canvas id="captcha" role="img" aria-label=${t('Letters to type: {letters}', { letters: spelled })}></canvas>
        <button class="btn btn-icon ms-auto" type="button" aria-label=${t('Speak the letters')} @click=${() => speak(spelled)}>
          <i class="bi bi-volume-up"></i>
        </button>
        <button class="btn btn-icon" type="button" aria-label=${t('Draw other letters')} @click=${this.refresh}>
          <i class="bi bi-arrow-clockwise"></i>
        </button>
      </div>
      ${field({
        id: 'captchaID',
        label: t('Letters of the picture'),
        value: this.typed,
        error,
        autocapitalize: 'characters',
        onInput: text => {
          this.typed = text
        },
      })}`
  }
}
