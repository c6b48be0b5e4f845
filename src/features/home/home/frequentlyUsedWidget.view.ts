import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { readStored, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { unreadMessages } from '#features/company/chat/unread'
import {
  entryCount,
  entryLabel,
  isOffered,
  type MenuEntry,
  menuEntries,
  type Trigger,
  usedLast,
} from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { pinned, pinsChosen } from '#features/home/menu/pins'
import { prepareMenu } from '#features/home/menu/prepareMenu'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { list, text } from '#server/read'
import { companyConfiguration } from '#session/company'
import { section } from '#ui/section'
import { soon } from '#ui/states'
import { fitted } from '#ui/tiles'
import { leastTiles, tilesToCome } from './tilesToCome'

declare global {
  interface SessionVars {
    /** The menu has been prepared in this login. */
    isMenuKnown: boolean
  }
}

const perRow = 4
const mostPins = 8
/** So many of those used last have a tile whatever is pinned. */
const sureOfTile = 5

/** What the home page has anyway. */
const isHere = (trigger: Trigger) =>
  ['showHome', 'showDigitalId', 'scanQRCodeDigitalSignature'].includes(trigger) ||
  (trigger === 'punchInOut' && !settings.isSelvaneCustomer)

/** What stands in the bottom bar, or is needed once, fills no tiles. */
const noFillers: Trigger[] = [
  'showAttendanceManagement',
  'showMyTransactionHistory',
  'showApprovals',
  'showFaceAttendance',
]

/** A company may keep the award dashboard off the home page; the menu still has it. */
const isKeptOff = (trigger: Trigger) =>
  trigger === 'showRnrAwardDashboard' && companyConfiguration().enableRNRNomination === false

const isForTile = (entry: MenuEntry) =>
  isOffered(entry) && !isHere(entry.trigger) && !isKeptOff(entry.trigger)

/** The first entry of each of the menu's groups, then the second of each, and so on. */
function byTurns(offered: MenuEntry[]) {
  const turns: MenuEntry[][] = []
  const taken = new Map<MenuEntry['group'], number>()
  for (const entry of offered) {
    const turn = taken.get(entry.group) ?? 0
    taken.set(entry.group, turn + 1)
    turns[turn] = [...(turns[turn] ?? []), entry]
  }
  return turns.flat()
}

/** What stays keeps its place, and what is new takes that of something that has gone. */
function inPlace(chosen: MenuEntry[], before: MenuEntry[]) {
  const added = chosen.filter(entry => !before.includes(entry))
  const kept = before.flatMap(entry => (chosen.includes(entry) ? entry : (added.shift() ?? [])))
  return [...kept, ...added]
}

/** The pins, then what the user opened last. What they haven't opened for longest gives way. */
function choose(before: MenuEntry[]) {
  const all = menuEntries.filter(isForTile)
  const pins = pinned(all).slice(0, mostPins)
  const isFree = (entry: MenuEntry) => isForTile(entry) && !pins.includes(entry)
  const used = usedLast().filter(isFree)
  const sure = pins.length + Math.min(used.length, sureOfTile)
  const count = Math.max(leastTiles, Math.ceil(sure / perRow) * perRow)
  const stood = before.filter(isFree)
  const others = byTurns(all.filter(entry => isFree(entry) && !noFillers.includes(entry.trigger)))
  const rest = [...new Set([...used, ...stood, ...others])].slice(0, count - pins.length)
  return [...pins, ...inPlace(rest, stood)]
}

const key = () => `usedOften_${getCompanyCode()}_${getEmployeeCode()}`

/** What has just been unpinned keeps no tile for having had one. */
function chooseAndNote(unpinned: string[] = []) {
  const chosen = choose((chosenLastTime() ?? []).filter(({ trigger }) => !unpinned.includes(trigger)))
  writeStored(
    key(),
    chosen.map(({ trigger }) => trigger),
  )
  return chosen
}

/** Nothing where none of them is known. */
function chosenLastTime() {
  const triggers = readStored(key(), list(text)) ?? []
  const chosen = triggers.flatMap(trigger => menuEntries.find(entry => entry.trigger === trigger) ?? [])
  return chosen.length ? chosen : undefined
}

// Also while another page is open. Before the pins are here none has changed, and the choice would lose them.
pinsChosen.listen(triggers => {
  if (sessionVars.menuSorting) chooseAndNote(triggers)
})

/**
 * What the user pinned and opened last, filled up from the menu to whole rows. No tile gives its place to another while
 * one aims at it: until the menu is known, and from then on, those of the last time stand here.
 */
export default class FrequentlyUsed extends View {
  @state() private shown = sessionVars.isMenuKnown ? chooseAndNote() : chosenLastTime()

  constructor() {
    super()
    unreadMessages.watch(this)
  }

  override async init() {
    pinsChosen.listen(() => {
      this.shown = chosenLastTime() ?? this.shown
    }, this.signal)
    await soon(prepareMenu())
    if (this.signal.aborted) return
    sessionVars.isMenuKnown = true
    if (!this.shown?.every(isForTile)) this.shown = chooseAndNote()
    // It brings the company's own names for some entries.
    this.requestUpdate()
  }

  private change = () => showPopup('sideMenu', { isPinning: true })

  override render() {
    const { shown } = this
    if (!shown) return tilesToCome()
    if (!shown.length) return nothing
    return section(
      { title: t('Used often'), all: { label: t('Change'), onClick: this.change } },
      html`<nav class="tiles" ${fitted} aria-label=${t('Used often')}>
        ${shown.map(
          entry => html`<button class="tile border-0" @click=${() => launch(entry.trigger)}>
            ${entry.icon}${entryLabel(entry)} ${entryCount(entry)}
          </button>`,
        )}
      </nav>`,
    )
  }
}
