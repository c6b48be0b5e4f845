/*
 * Shows the photos that the server lists for the open training, one below the other, with a text
 * of its own for an empty list and for a failed fetch. The training comes from `TrainingPage`, and
 * nothing can be changed here.
 */
import './trainer.css'
import { html, t } from '#frame/view'
import { Fetched } from '#ui/states'
import { getImages } from './trainer.server'
import { photosFailed, TrainingPage } from './training'

/** The open training's photos, each in full. */
export default class LmsGalleryLayout extends TrainingPage {
  private pictures = new Fetched(this, () => getImages(this.training))

  override render() {
    return html`<main class="app-main">
      ${this.pictures.show(
        all => html`<div class="stack training-gallery">
          ${all.map(({ image_path }, index) => html`<img src=${image_path} alt="${t('Photo')} ${index + 1}" loading="lazy" />`)}
        </div>`,
        {
          empty: { icon: html`<i class="bi bi-images"></i>`, title: t('No photos yet') },
          failed: t(photosFailed),
        },
      )}
    </main>`
  }
}
