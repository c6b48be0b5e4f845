import { oneAtATime } from '#base/oneAtATime'
import { loading } from '#frame/loader'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { facePlaces } from '#ui/person'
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
export default class NewPicture extends View<{ file: File; isFace: boolean }, File> {
  @state() private quarters = 0
  private address = ''

  override willUpdate() {
    this.address ||= URL.createObjectURL(this.options.file)
  }

  override onClose() {
    URL.revokeObjectURL(this.address)
  }

  private turn = () => {
    this.quarters++
  }

  /** Making the picture anew may take a second: nobody waits for it after each turn. */
  private send = oneAtATime(async () => {
    const { file } = this.options
    const quarters = this.quarters % 4
    this.close(quarters ? await turned(file, quarters).finally(loading()) : file)
  })

  override render() {
    // A face is shown as everybody will see it.
    const place = facePlaces[this.quarters % 4]
    const fit = this.options.isFace
      ? `object-fit: cover; object-position: ${place}; border-radius: 50%`
      : 'object-fit: contain'
    return sheet(this, {
      title: t('Your new picture'),
      body: html`<img
        class="d-block w-100"
        style="max-width: 45vh; aspect-ratio: 1; margin: auto; ${fit}; rotate: ${this.quarters * 90}deg"
        src=${this.address}
        alt=${t('Your new picture')}
      />`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light" @click=${this.turn}>${icon('arrow-clockwise')}${t('Turn')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.send}>${t('Send')}</button>
      </div>`,
    })
  }
}
