/*
 * Draws six random letters, takes the user's copy and tells the parent through onChange, after
 * each input, whether it is right. Letters and typed text are reactive state, so a change renders
 * the view anew, and updated then repaints the canvas. The parent is given just a boolean, not the
 * letters.
 */
import './drawnCaptcha.css'
import { speak } from '#device/speech'
import { html, state, t, View } from '#frame/view'
import { field } from '#ui/field'

interface Options {
  error?: string
  onChange: (isRight: boolean) => void
}

/** None can be taken for another, neither by eye nor by ear. */
const letters = 'CHKLMQRTWXY'

/**
 * Six bytes give six letters by their remainders: 13 % 11 is 2, which gives K.
 */
const chooseLetters = () =>
  [...crypto.getRandomValues(new Uint8Array(6))].map(byte => letters[byte % letters.length]).join('')

const [width, height] = [130, 50]

/** Six letters to read off a picture, or to listen to, for companies without the captcha service. */
export default class DrawnCaptcha extends View<Options> {
  @state() private letters = chooseLetters()
  @state() private typed = ''

  private set(typed: string) {
    this.typed = typed
    this.options.onChange(typed.replace(/\s/g, '').toUpperCase() === this.letters)
  }

  /**
   * Goes through set so that the parent hears false: an answer that was right does not count for
   * the new letters.
   */
  private refresh = () => {
    this.letters = chooseLetters()
    this.set('')
  }

  protected override updated() {
    const canvas = this.querySelector<HTMLCanvasElement>('#captcha')
    const pen = canvas?.getContext('2d')
    if (!canvas || !pen) return
    // As sharp as the text around it, however large that is.
    const scale = (canvas.clientWidth / width || 1) * devicePixelRatio
    // A canvas that has no width yet is treated as 130 wide. The new size wipes the picture and
    // the pen's settings, so the scales of repeated drawings do not multiply.
    Object.assign(canvas, { width: width * scale, height: height * scale })
    pen.scale(scale, scale)
    pen.font = '25px Georgia, serif'
    pen.strokeStyle = getComputedStyle(canvas).color
    pen.strokeText(this.letters, 1, 33, width - 2)
  }

  override render() {
    const spelled = [...this.letters].join(', ')
    return html`<div class="form">
      <div class="box captcha_text_h">
        <canvas id="captcha" role="img" aria-label=${t('Letters to type: {letters}', { letters: spelled })}></canvas>
        <button class="btn btn-icon ms-auto" type="button" aria-label=${t('Read the letters aloud')} @click=${() => speak(spelled)}>
          <i class="bi bi-volume-up"></i>
        </button>
        <button class="btn btn-icon" type="button" aria-label=${t('Show other letters')} @click=${this.refresh}>
          <i class="bi bi-arrow-clockwise"></i>
        </button>
      </div>
      ${field({
        id: 'captchaID',
        label: t('Letters in the picture'),
        value: this.typed,
        error: this.options.error,
        autocapitalize: 'characters',
        onInput: text => this.set(text),
      })}
    </div>`
  }
}
