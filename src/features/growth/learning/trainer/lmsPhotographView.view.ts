/*
 * Shows a training's photos as thumbnails and lets the trainer add or delete them. The three
 * buttons go through `whileRunning`, and what they change is sent to the server first and then
 * shown by loading the list again. Once the training has ended, the buttons and the selection
 * boxes are gone and only the photos remain.
 */
import './trainer.css'
import { dataAddressOf } from '#base/checks'
import { oneAtATime } from '#base/oneAtATime'
import { takePhoto } from '#device/camera'
import { html, nothing, t, View } from '#frame/view'
import { section } from '#ui/section'
import { Selection } from '#ui/selection'
import { Fetched } from '#ui/states'
import { lmsToast } from '../alerts'
import { callDeleteApi, getImages, type Picture, type Training, uploadImage } from './trainer.server'
import { hasEnded, isRunning, photosFailed, tellTrainer } from './training'

const askForFiles = () => lmsToast('Please select the files', 'Warning', 'warning')

/** The photos of a training: taken, picked from the album, and deleted while it runs. */
export default class LmsPhotographView extends View<{ training: Training }> {
  private pictures = new Fetched(this, () => getImages(this.options.training))
  /**
   * Photos are told apart by their path, since each load makes new objects for the same ones.
   */
  private selection = new Selection<Picture>(this, ({ image_path }) => image_path)

  /**
   * The status is read at each tap, as the training may start or end while the view is open. This
   * field has to stand above the three actions, whose initialisers call it.
   */
  private whileRunning = (action: () => Promise<unknown>) =>
    oneAtATime(async () =>
      isRunning(this.options.training)
        ? action()
        : tellTrainer('warning', 'Please start the training first.'),
    )

  private async add(from: 'camera' | 'album') {
    const photo = await takePhoto({ from, width: 680, height: 840, quality: 40 })
    // No photo was given, so nothing is sent.
    if (!photo) return
    // The server wants bare base64: of `data:image/jpeg;base64,AAAA` only `AAAA` is sent.
    await uploadImage(this.options.training, (await dataAddressOf(photo)).split(',')[1]!)
    // The next photo needn't wait for it.
    this.pictures.load()
  }

  private photograph = this.whileRunning(() => this.add('camera'))
  private pick = this.whileRunning(() => this.add('album'))

  private deleteSelectedImages = this.whileRunning(async () => {
    // Filtering the loaded list gives the photos in its order, not in that of the taps, and none
    // before it has loaded.
    const selected = this.pictures.value?.filter(this.selection.has) ?? []
    if (!selected.length) return askForFiles()
    try {
      // One after the other, so the first failure stops the rest. A photo without an id can't be
      // deleted and only brings up the message.
      for (const picture of selected)
        if (picture.id) await callDeleteApi(picture)
        else askForFiles()
      // Reached only if no deletion failed; otherwise the selection stays.
      this.selection.choose([])
    } finally {
      // Runs after a failure too, since some of the photos may already be gone.
      await this.pictures.load()
    }
  })

  private thumbnail = (picture: Picture, index: number) => {
    const name = `${t('Photo')} ${index + 1}`
    return html`<label class="training-photo">
      <img src=${picture.image_path} alt=${name} loading="lazy" />
      ${hasEnded(this.options.training) ? nothing : this.selection.box(picture, `${t('Select')} ${name}`)}
    </label>`
  }

  private controls() {
    return html`<div class="d-flex gap-2">
      <button class="btn btn-light flex-fill px-2" @click=${this.photograph}><i class="bi bi-camera"></i>${t('Camera')}</button>
      <button class="btn btn-light flex-fill px-2" @click=${this.pick}><i class="bi bi-image"></i>${t('Album')}</button>
      <button class="btn btn-light flex-fill px-2" @click=${this.deleteSelectedImages}><i class="bi bi-trash"></i>${t('Delete')}</button>
    </div>`
  }

  override render() {
    return html`
      ${hasEnded(this.options.training) ? nothing : this.controls()}
      ${section(
        { title: t('Photos'), all: { label: t('Gallery'), route: 'lmsGalleryLayout' } },
        this.pictures.show(all => html`<div class="training-grid">${all.map(this.thumbnail)}</div>`, {
          empty: {
            icon: html`<i class="bi bi-camera"></i>`,
            title: t('No photos yet'),
            text: t('Photos go into the journal.'),
          },
          failed: t(photosFailed),
        }),
      )}`
  }
}
