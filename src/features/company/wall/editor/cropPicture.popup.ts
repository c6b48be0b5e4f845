/*
 * Shows a picture under a movable frame and closes with the part inside the frame as a new file.
 * The bare import registers the `cropper-*` elements that `render` uses; the type import alone
 * would leave them undefined. `init` waits for the picture and places the frame, the pointer or
 * the arrow keys change it, and `save` measures it and draws the cut. Until `picture` is set, the
 * Save button stays disabled.
 */
import 'cropperjs'
import type { CropperImage, CropperSelection } from 'cropperjs'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

const sides = ['n', 'e', 's', 'w', 'ne', 'nw', 'se', 'sw']

/**
 * Steps in screen pixels; right and down are positive.
 */
const arrows: Record<string, [right: number, down: number]> = {
  ArrowLeft: [-10, 0],
  ArrowRight: [10, 0],
  ArrowUp: [0, -10],
  ArrowDown: [0, 10],
}

const refuse = (message: string) => tell(message, textMessages.messageTitle.alert)

/** Cuts a picture to a frame of any shape, and gives the new file. */
export default class CropPicture extends View<{ file: File; address: string }, File> {
  @state() private picture?: HTMLImageElement

  private get image() {
    return this.querySelector<CropperImage>('cropper-image')!
  }

  private get selection() {
    return this.querySelector<CropperSelection>('cropper-selection')!
  }

  /**
   * The frame can be placed only once the picture has loaded and has a size on the screen. A
   * picture that fails to load closes the popup without a file.
   */
  override async init() {
    try {
      this.picture = await this.image.$ready()
    } catch {
      this.close()
      return refuse("This picture can't be cropped.")
    }
    await this.image.$nextTick()
    const { x, y, width, height } = this.image.getBoundingClientRect()
    const canvas = this.image.parentElement!.getBoundingClientRect()
    // The frame's position counts from the canvas, not from the window, hence the subtraction. It
    // starts at 80% of the picture, centred: a picture 300 wide that begins 20 into the canvas
    // gets a frame at 50, 240 wide.
    this.selection.$change(x - canvas.x + width / 10, y - canvas.y + height / 10, width * 0.8, height * 0.8)
  }

  /** The arrow keys move the frame; with Shift they change its size. */
  private steer = (event: KeyboardEvent) => {
    // Other keys pass untouched, so Tab still leaves the frame.
    const step = arrows[event.key]
    if (!step) return
    event.preventDefault()
    // Resizing from the south-east corner keeps the top left corner in place.
    if (event.shiftKey) this.selection.$resize('se-resize', ...step)
    else this.selection.$move(...step)
  }

  /** What of the picture lies within the frame, in the picture's own pixels. */
  private framed({ naturalWidth }: HTMLImageElement) {
    const image = this.image.getBoundingClientRect()
    const frame = this.selection.getBoundingClientRect()
    // One ratio serves both directions, as the picture keeps its proportions. If 400 pixels are
    // shown 200 wide, a frame 160 wide covers 320 of them.
    const pixels = (length: number) => Math.round((length * naturalWidth) / image.width)
    // The frame may reach beyond the picture, so only the overlap counts. If they don't touch, the
    // width or height comes out at zero or below, which `save` refuses.
    const left = Math.max(frame.left, image.left)
    const top = Math.max(frame.top, image.top)
    return {
      x: pixels(left - image.left),
      y: pixels(top - image.top),
      width: pixels(Math.min(frame.right, image.right) - left),
      height: pixels(Math.min(frame.bottom, image.bottom) - top),
    }
  }

  private async save() {
    const { x, y, width, height } = this.framed(this.picture!)
    if (width < 1 || height < 1) return refuse('Please draw the frame over the picture.')
    const canvas = new OffscreenCanvas(width, height)
    // The negative offset puts the corner of the cut at 0,0, and the canvas's edges drop the rest.
    canvas.getContext('2d')!.drawImage(this.picture!, -x, -y)
    const { name, type } = this.options.file
    // A JPEG stays one under its own name. Everything else becomes a PNG, which keeps
    // transparency, and its ending follows: `a.webp` turns into `a.png`, and a name without an
    // ending gets one.
    const isPhoto = type === 'image/jpeg'
    const cropped = await canvas.convertToBlob({ type: isPhoto ? type : 'image/png', quality: 0.9 })
    this.close(
      new File([cropped], isPhoto ? name : name.replace(/(\.\w+)?$/, '.png'), { type: cropped.type }),
    )
  }

  override render() {
    return sheet(this, {
      title: t('Crop the picture'),
      body: html`<cropper-canvas
        class="wall-cropper"
        background
        role="group"
        aria-label=${t('Frame: the arrow keys move it, with Shift they change its size')}
        tabindex="0"
        @keydown=${this.steer}
      >
        <cropper-image src=${this.options.address} alt=${this.options.file.name} scalable translatable></cropper-image>
        <cropper-shade></cropper-shade>
        <cropper-handle action="move" plain></cropper-handle>
        <cropper-selection movable resizable outlined>
          <cropper-grid bordered covered></cropper-grid>
          <cropper-handle action="move" plain></cropper-handle>
          ${sides.map(side => html`<cropper-handle action="${side}-resize"></cropper-handle>`)}
        </cropper-selection>
      </cropper-canvas>`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.picture} @click=${this.save}>
        ${t('Save')}
      </button>`,
    })
  }
}
