/*
 * Draws the strip of rewards tiles from the configuration in sessionVars, and asks for a fresh one
 * besides. With none in hand, placeholders show while it loads and a failure line after that.
 */
import './rewards.css'
import { ref } from 'lit/directives/ref.js'
import { imageExists } from '#base/knownImages'
import { pause } from '#base/scope'
import { sessionVars } from '#base/vars'
import { html, nothing, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { Following } from '#ui/following'
import { Fetched, failedLine } from '#ui/states'
import { reveal } from '#ui/tabs'
import { refreshConfiguration } from './configuration'
import { loadingTiles } from './loadingTiles'
import { offeredTiles } from './tiles'

/**
 * Checks the addresses all at once. The results keep the order of the addresses, so the index
 * joins them. What comes back is the address as given, not the resolved one, because render()
 * compares it with tileIcon.
 */
async function thoseThatLoad(addresses: string[]) {
  const exist = await Promise.all(addresses.map(one => imageExists(new URL(one, location.href).href)))
  return addresses.filter((_, index) => exist[index])
}

/** The tiles that lead from one rewards page to the others. */
export default class RnrNavigationView extends View {
  /** What is known shows meanwhile, and the page's own requests go first. */
  private refreshed = new Fetched(this, async () => {
    // With nothing to show yet, the request goes out without this second of waiting.
    if (sessionVars.rnrDashboardConfiguration) await pause(1000, this.signal)
    return refreshConfiguration()
  })
  /**
   * Tiles with an empty tileIcon add nothing to the list to be checked.
   */
  private icons = new Following(
    this,
    () => this.tiles.flatMap(({ tileIcon }) => tileIcon || []),
    thoseThatLoad,
  )

  private get tiles() {
    const configuration = sessionVars.rnrDashboardConfiguration
    return configuration ? offeredTiles(configuration) : []
  }

  override render() {
    if (!sessionVars.rnrDashboardConfiguration)
      return this.refreshed.isLoading
        ? loadingTiles('5rem')
        : failedLine(this.refreshed, failureText(this.refreshed.error))
    // The company's name for a tile goes only with its icon: until that icon is known to load, the
    // built-in icon and label show together.
    const { tiles } = this
    if (!tiles.length) return nothing
    return html`<nav class="strip rnr-tiles position-relative mb-3" aria-label=${t('Rewards')}>
      ${tiles.map(({ label, icon, page, open, tileIcon, tileName }) => {
        const isCurrent = page === sessionVars.currentPage
        const hasOwnLook = this.icons.value?.includes(tileIcon)
        return html`<button
          class="tile"
          type="button"
          aria-current=${isCurrent ? 'page' : nothing}
          ${ref(isCurrent ? reveal : undefined)}
          @click=${open}
        >
          ${hasOwnLook ? html`<img src=${tileIcon} alt="" />` : icon} ${t((hasOwnLook && tileName) || label)}
        </button>`
      })}
    </nav>`
  }
}
