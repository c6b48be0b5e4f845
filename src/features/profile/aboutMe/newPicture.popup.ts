import { oneAtATime } from '#base/oneAtATime'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'

/** The picture after so many quarter turns to the right. */
async function turned(file: File, quarters: number) {
  const picture = await createImageBitmap(file)
  const { width, height } = picture
  const canvas = quarters % 2 ? new OffscreenCanvas(height, width) : new OffscreenCanvas(width, height)
  const pen = canvas.getContext('2d')!
  pen.translate(canvas.width / 2, canvas.height / 2)
  pen.rotate((quarters * Math.PI) / 2)
  pen.drawImage(picture, -width / 2, -height / 2)
  const type = file.type === 'image/png' ? file.type : 'image/jpeg'
  return new File([await canvas.convertToBlob({ type, quality: 0.9 })], file.name, { type })
}

/** Shows a picture before it goes to the approver: until that one decides, no other can be sent. Gives it upright. */
export default class NewPicture extends View<{ file: File }, File> {
  @state() private shown?: { file: File; address: string }
  private quarters = 0

  override init() {
    this.show(this.options.file)
  }

  override onClose() {
    if (this.shown) URL.revokeObjectURL(this.shown.address)
  }

  private show(file: File) {
    this.onClose()
    this.shown = { file, address: URL.createObjectURL(file) }
  }

  private turn = oneAtATime(async () => {
    this.quarters = (this.quarters + 1) % 4
    const { file } = this.options
    const upright = this.quarters ? await turned(file, this.quarters) : file
    if (!this.signal.aborted) this.show(upright)
  })

  override render() {
    return sheet(this, {
      title: t('Your new picture'),
      body: html`<img
        class="w-100"
        style="height: 45vh; object-fit: contain"
        src=${this.shown?.address ?? ''}
        alt=${t('Your new picture')}
      />`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light" @click=${this.turn}>${icon('arrow-clockwise')}${t('Turn')}</button>
        <button class="btn btn-primary flex-fill" @click=${() => this.close(this.shown!.file)}>${t('Send')}</button>
      </div>`,
    })
  }
}
