/*
 * Collects a fixed number of face pictures for one employee and sends them for registration. The
 * pictures sit in numbered boxes, filled by tapping a box or by a guided sequence that goes
 * through them in order. Once all are filled, the main button registers them, or first has them
 * checked where the options ask for that. Each picture is shown through an object URL, which has
 * to be revoked when the picture is replaced, removed or let go.
 */
import './faceKiosk.css'
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { takePhoto } from '#device/camera'
import { askBeforeLoss } from '#frame/entered'
import { alert, confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { stays } from '#frame/unsent'
import { html, state, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import { checkFaceImages, registerFaceImages } from './face.server'

interface Options {
  /** How many pictures make a registration; at most 8. */
  count: number
  empCode: string
  /** The pictures' quality is checked before they are registered. */
  isAzureService: boolean
}

interface Shot {
  picture: File
  /**
   * An object URL of the picture, made in this document and of no use in another one.
   */
  address: string
  /** What the check said. */
  isGood?: boolean
}

const ordinals = ['1st', '2nd', '3rd', '4th', '5th', '6th', '7th', '8th']

const { messageTitle } = textMessages

/** Takes pictures of one employee's face, one by one or in a guided sequence. True once they are registered. */
export default class AddFaceRegistration extends View<Options, true> {
  /**
   * By box, from 0. It may have gaps, as boxes can be filled in any order and emptied again.
   */
  @state() private shots: (Shot | undefined)[] = []
  /** How many pictures the guided sequence has taken. */
  @staying private counter = 0

  override init() {
    askBeforeLoss(this, this)
    stays<(Pick<Shot, 'picture' | 'isGood'> | undefined)[]>(this, 'pictures', {
      isEntered: true,
      // The address is left out, since it would not outlive the document; a new one is made when
      // the pictures are put back.
      get: () =>
        this.isUnsent
          ? this.shots.map(shot => shot && { picture: shot.picture, isGood: shot.isGood })
          : undefined,
      set: kept => {
        this.shots = kept.map(shot => shot && { ...shot, address: URL.createObjectURL(shot.picture) })
      },
    })
    trackView('add_face_registration', 'addFaceRegistrationPopup')
  }

  /**
   * Until an address is revoked, the browser holds its picture in memory.
   */
  override onClose() {
    for (const shot of this.shots) if (shot) URL.revokeObjectURL(shot.address)
  }

  get isUnsent() {
    return !!this.filled.length
  }

  letGo() {
    // This comes before the list is emptied, because the addresses are read from it.
    this.onClose()
    this.shots = []
  }

  private get isFull() {
    return this.filled.length === this.options.count
  }

  private get filled() {
    return this.shots.filter(shot => !!shot)
  }

  /**
   * Without a shot the box is emptied. The list is copied and assigned anew, as a change inside
   * the old array would not set the state.
   */
  private put(index: number, shot?: Shot) {
    const before = this.shots[index]
    if (before) URL.revokeObjectURL(before.address)
    const shots = [...this.shots]
    shots[index] = shot
    this.shots = shots
    // With no picture left the guided sequence can start again from the first box.
    if (!this.filled.length) this.counter = 0
  }

  /** Whether a picture was taken. */
  private async addImageAtIndex(index: number) {
    const picture = await takePhoto({ front: true })
    // A new picture has no verdict, so after a replacement the whole set has to be verified again.
    if (picture) this.put(index, { picture, address: URL.createObjectURL(picture) })
    return !!picture
  }

  /**
   * It goes on where it stopped: with 5 pictures wanted and 2 taken in sequence, it announces 3
   * and begins at the third box.
   */
  private async autoCapture() {
    const left = this.options.count - this.counter
    const answer = await confirm({
      title: t(messageTitle.alert),
      message: t('We are going to take {left} pictures of you in a sequence, click yes to initiate.', {
        left,
      }),
      btnText: t('Yes'),
    })
    if (answer) await this.initiateAndCallSequence()
  }

  private async initiateAndCallSequence() {
    const { count, isAzureService } = this.options
    while (this.counter < count) {
      const answer = await alert({
        title: t('Click okay to capture {which} image.', { which: ordinals[this.counter] ?? '' }),
      })
      // Whoever dismisses the message or takes no picture leaves the sequence. The counter goes up
      // after a success, so the next start asks for the same picture again.
      if (!answer || !(await this.addImageAtIndex(this.counter))) return
      this.counter++
    }
    await alert({
      title: t(messageTitle.success),
      message: `${t('All images has been captured successfully.')} ${
        isAzureService ? t('Click on verify button to proceed') : t('Click on register button to proceed')
      }`,
    })
  }

  private pictures = () => this.filled.map(({ picture }) => picture)

  private async verify() {
    const verdicts = await checkFaceImages(this.options.empCode, this.pictures())
    // The verdicts are matched by position, so the pictures have to be sent in the order of the
    // filled boxes, as pictures() gives them.
    this.shots = this.filled.map((shot, index) => ({ ...shot, isGood: verdicts[index] }))
  }

  /**
   * A failed call throws before the message and the closing, so the sheet stays open with its
   * pictures.
   */
  private async register() {
    await registerFaceImages(this.options.empCode, this.pictures())
    toastrMessage({ type: 'success', message: t('The pictures are sent for approval.') })
    this.close(true)
  }

  override render() {
    const { count } = this.options
    return sheet(this, {
      title: t('Add pictures'),
      body: html`
        <div class="row g-2">${Array.from({ length: count }, (_, index) => this.box(index))}</div>`,
      foot: this.mainButton(),
    })
  }

  /**
   * While boxes are empty it offers the sequence, or nothing once that has run through. When all
   * are full, one bad or unchecked picture is enough to ask for Verify instead of Register.
   */
  private mainButton() {
    const button = (label: string, act: () => unknown) =>
      html`<button class="btn btn-primary w-100" @click=${act}>${label}</button>`
    // What is missing after the whole sequence is taken again box by box.
    if (!this.isFull)
      return this.counter < this.options.count ? button(t('Capture'), this.autoCapture) : undefined
    const isChecked = !this.options.isAzureService || this.filled.every(({ isGood }) => isGood)
    return isChecked ? button(t('Register'), this.register) : button(t('Verify'), this.verify)
  }

  private box(index: number) {
    const shot = this.shots[index]
    const label = `${t('Image')} ${index + 1}`
    // An unchecked picture has no verdict and gets a plain border; undefined must not count as
    // bad.
    const border = shot?.isGood === undefined ? '' : shot.isGood ? 'is-good' : 'is-bad'
    return html`
      <div class="col-4">
        ${
          shot
            ? html`<div class="face-box ${border}">
                <img class="face-shot" src=${shot.address} alt=${label} />
                <button
                  class="btn btn-light btn-icon"
                  aria-label="${t('Remove')} ${label}"
                  @click=${() => this.put(index)}
                >
                  <i class="bi bi-x-lg"></i>
                </button>
              </div>`
            : html`<button class="tile face-box w-100" @click=${() => this.addImageAtIndex(index)}>
                <i class="bi bi-plus-lg"></i>${label}
              </button>`
        }
      </div>`
  }
}
