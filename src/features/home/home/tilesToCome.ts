import { html } from 'lit'
import { t } from '#base/translate'
import { section } from '#ui/section'

export const leastTiles = 8

/** Keeps the place of what is used often. */
export const tilesToCome = () =>
  section(
    { title: t('Used often') },
    html`<div class="tiles" role="status" aria-busy="true" aria-label=${t('Loading')}>
      ${Array.from({ length: leastTiles }, () => html`<span class="tile"></span>`)}
    </div>`,
  )
