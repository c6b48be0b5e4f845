/*
 * Closes with 'album' or 'camera' as the user's answer; ProfilePicture passes it on to the camera
 * and shows its preview popup for the album alone.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** Asks where a new picture comes from. */
export default class PictureSource extends View<unknown, 'album' | 'camera'> {
  override render() {
    return sheet(this, {
      title: t('Change picture'),
      body: html`<div class="menu">
        <button @click=${() => this.close('album')}><i class="bi bi-image"></i>${t('Choose from the gallery')}</button>
        <button @click=${() => this.close('camera')}><i class="bi bi-camera"></i>${t('Take a photo')}</button>
      </div>`,
    })
  }
}
