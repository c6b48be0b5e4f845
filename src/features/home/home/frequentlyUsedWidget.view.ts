import { type Entry, entries, isOffered, labelOf, type Trigger, usedLast } from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { loadPins, pinned } from '#features/home/menu/pins'
import { prepareMenu } from '#features/home/menu/prepareMenu'
import { openMenu } from '#frame/menu'
import { html, nothing, t, View } from '#frame/view'
import { section } from '#ui/section'

declare global {
  interface Views {
    frequentlyUsedWidget: FrequentlyUsed
  }
}

const perRow = 4
const leastTiles = 8
const mostPins = 8

/** What the home page has anyway. */
const here: Trigger[] = ['showHome', 'punchInOut', 'showDigitalId', 'scanQRCodeDigitalSignature']

/** What stands in the bottom bar fills no tiles. */
const inBottomBar: Trigger[] = ['showAttendanceManagement', 'showMyTransactionHistory', 'showApprovals']

const isNotHere = ({ trigger }: Entry) => !here.includes(trigger)

/** The first entry of each of the menu's groups, then the second of each, and so on. */
function byTurns(offered: Entry[]) {
  const turns: Entry[][] = []
  const taken = new Map<Entry['group'], number>()
  for (const entry of offered) {
    const turn = taken.get(entry.group) ?? 0
    taken.set(entry.group, turn + 1)
    turns[turn] = [...(turns[turn] ?? []), entry]
  }
  return turns.flat()
}

/** What the user pinned and opened last, filled up from the menu to whole rows. */
export default class FrequentlyUsed extends View {
  override init() {
    const redraw = () => this.requestUpdate()
    loadPins().then(redraw, () => {})
    // It brings the company's own names for some entries, and may take longer than the pins.
    prepareMenu().then(redraw)
  }

  private change = async () => {
    await openMenu()
    this.requestUpdate()
  }

  override render() {
    const all = entries.filter(entry => isOffered(entry) && isNotHere(entry))
    const others = byTurns(all.filter(({ trigger }) => !inBottomBar.includes(trigger)))
    const own = new Set([...pinned(all).slice(0, mostPins), ...usedLast().filter(isNotHere)])
    const count = Math.max(leastTiles, Math.ceil(own.size / perRow) * perRow)
    const shown = [...new Set([...own, ...others])].slice(0, count)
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
