/*
 * Draws up to eight menu entries as tiles that launch them, with a way to change the choice. The
 * pins are loaded once at the start, and each drawing works out the tiles anew from pins, last
 * used entries and the menu. That is why loading the pins and coming back from the menu need no
 * more than a redraw.
 */
import { openMenu } from '../../frame/menu'
import { html, nothing, t, View } from '../../frame/view'
import { section } from '../../ui/section'
import { entries, isOffered, labelOf, type Trigger, usedLast } from '../menu/entries'
import { launch } from '../menu/launch'
import { loadPins, pinned } from '../menu/pins'

declare global {
  interface Views {
    frequentlyUsedWidget: FrequentlyUsed
  }
}

const tiles = 8

/** What stands on the home page anyway. */
const elsewhere: Trigger[] = ['showHome', 'punchInOut', 'showDigitalId', 'scanQRCodeDigitalSignature']

/** What the user pinned and opened last, filled up with what the menu offers first. */
export default class FrequentlyUsed extends View {
  /**
   * If the pins can't be loaded, the tiles stay as first drawn.
   */
  override init() {
    loadPins()
      .then(() => this.requestUpdate())
      .catch(() => {})
  }

  private change = async () => {
    await openMenu()
    this.requestUpdate()
  }

  override render() {
    const all = entries.filter(isOffered)
    // The set keeps the first place of each entry: pinned A, last used B and A, and a menu of A,
    // B, C give A, B, C.
    const offered = [...new Set([...pinned(all), ...usedLast(), ...all])]
    // Filtered before it is cut, so that an entry left out costs no tile.
    const shown = offered.filter(({ trigger }) => !elsewhere.includes(trigger)).slice(0, tiles)
    if (!shown.length) return nothing
    return section(
      { title: t('Used often'), all: { label: t('Change'), onClick: this.change } },
      html`
        <nav class="tiles" aria-label=${t('Used often')}>
          ${shown.map(
            entry => html`<button class="tile border-0" @click=${() => launch(entry.trigger)}>
              ${entry.icon}${labelOf(entry)}
            </button>`,
          )}
        </nav>`,
    )
  }
}
