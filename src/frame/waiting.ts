import { html, LitElement, nothing } from 'lit'
import { formatDate } from '#base/formatDate'
import { isKioskLocked } from '#base/kioskLock'
import { pause } from '#base/scope'
import { language, t } from '#base/translate'
import { unsentIn } from './entered'
import { lastUsed } from './focus'
import { header } from './header'
import { isCovered } from './loader'
import { currentPage, homeAddress, isSettled, reloadPage } from './pages'
import { askToLose, openAnew, popupOnTop } from './popups'
import { findPress, type Press } from './presses'
import {
  forgotten,
  giveUp,
  isWaiting,
  recordChanged,
  returnedEntries,
  takenUp,
  unsentAt,
  unsentEntries,
  type Waiting,
  waitingEntries,
} from './unsent'
import type { AnyView } from './view'

/** With the day, where that is over. */
function timeOf(since = Date.now()) {
  const time = formatDate(new Date(since), { hour: 'numeric', minute: '2-digit', hour12: true })
  const isOver = new Date(since).toDateString() !== new Date().toDateString()
  return isOver ? `${time}, ${formatDate(new Date(since), { day: 'numeric', month: 'long' })}` : time
}

/** Empties what stands on a page or a popup, and opens it anew. */
export function startAnew(screen: AnyView) {
  for (const entered of unsentIn([screen])) entered.letGo()
  if (screen.role) openAnew(screen)
  else reloadPage()
}

/** All that was entered on such a screen, whatever way it was: by keys, by a tap, or as a file. */
function enteredOn({ localName }: AnyView) {
  const entered = unsentEntries().filter(({ title, screen }) => title !== undefined && screen === localName)
  const described = (_: string, value: unknown) => (value instanceof File ? [value.name, value.size] : value)
  return JSON.stringify(entered.map(({ place, held }) => [place, held]).sort(), described)
}

/** What stands on a screen as it was left. */
interface CameBack {
  places: string[]
  /** Who has gone on with it would lose more. */
  held: string
  since?: number
  isUnclear?: boolean
  /** Somebody else has changed the record meanwhile. */
  isOutdated?: boolean
}

const cameBack = new WeakMap<AnyView, CameBack>()

const screenOf = (view: Element) => view.closest<AnyView>('[role*="dialog"], #bodyRegion > *')

takenUp.listen((view, place, since, isUnclear) => {
  const screen = screenOf(view)
  if (!screen) return
  const before = cameBack.get(screen)
  // A screen has several forms, and each comes back by itself.
  if (before) return before.places.push(place)
  cameBack.set(screen, { places: [place], held: enteredOn(screen), since, isUnclear })
  screen.requestUpdate()
  forgotten.listen(() => screen.requestUpdate(), screen.signal)
})

recordChanged.listen(view => {
  const screen = screenOf(view)
  const back = screen && cameBack.get(screen)
  if (!back) return
  back.isOutdated = true
  screen.requestUpdate()
  returnedEntries.set({})
})

const row = (look: string, name: unknown, button: string, onClick: () => unknown) => html`
  <li class="box justify-content-between ${look}">
    ${name}<button class="btn btn-link flex-shrink-0" type="button" @click=${onClick}>${t(button)}</button>
  </li>`

const notKnown = () => t("We don't know yet whether it has arrived.")

/** What to say above a screen on which something stands as it was left. */
function standingOn(screen: AnyView) {
  const back = cameBack.get(screen)
  if (!back?.places.some(unsentAt)) return
  const time = timeOf(back.since)
  if (back.isUnclear) return [t('Sent at {time}', { time }), notKnown()]
  const outdated = back.isOutdated ? t('Somebody has changed this since then.') : ''
  return [t('As you left it at {time}', { time }), outdated]
}

function standing(screen: AnyView, look = '') {
  const told = standingOn(screen)
  if (!told) return nothing
  const [since, more] = told
  const name = html`<span><b>${since}</b> ${more ? html`<small>${more}</small>` : nothing}</span>`
  return row(look, name, 'Start again', async () => {
    if (cameBack.get(screen)?.held === enteredOn(screen) || (await askToLose())) startAnew(screen)
  })
}

/** The same within a popup, which also tells it as it opens. */
export function standingIn(popup: AnyView) {
  const told = standingOn(popup)
  popup.ariaDescription = told?.join(' ') ?? null
  return told ? html`<ul class="standing list-unstyled mb-0">${standing(popup)}</ul>` : nothing
}

/** Once the page of what waits is there, presses what has opened its screen. Gives what can't be found. */
async function goBackTo({ opening, places }: Waiting) {
  const way = opening?.way ?? []
  let next = -1
  let used = lastUsed()
  for (const end = performance.now() + 8000; performance.now() < end; ) {
    await pause(100)
    if (lastUsed() !== used || !places.some(isWaiting)) return
    if (!isSettled() || isCovered()) continue
    // A page that can't be had by its address has given way to its list.
    if (next < 0) next = firstPress(way)
    const press = way[next]
    const place = popupOnTop() ?? document.querySelector('.app')!
    const control = press && isHere(press.at) && findPress(place, press)
    if (!control) continue
    control.focus()
    if (press.isDeed) return
    control.click()
    used = lastUsed()
    next++
  }
  return way[next]
}

const isHere = (address?: string) => location.hash.slice(1) === address

/** Of those that led on from the page on show; -1 where none did. */
function firstPress(way: Press[]) {
  let first = way.findLastIndex(({ at }) => isHere(at))
  while (first > 0 && isHere(way[first - 1]!.at)) first--
  return first
}

/**
 * Above a page: since when something stands on it as it was left, and what waits for a popup or a part that is still closed.
 * At home all that waits is named.
 */
class WaitingEntries extends LitElement {
  constructor() {
    super()
    returnedEntries.watch(this)
    header.watch(this)
    language.watch(this)
    forgotten.listen(() => this.requestUpdate())
  }

  protected override createRenderRoot() {
    return this
  }

  /** What was pressed for an entry, and isn't there any more. */
  private missing = new Map<string, Press | undefined>()

  private async open(entry: Waiting) {
    this.missing.set(entry.places[0]!, await goBackTo(entry))
    this.requestUpdate()
  }

  private waiting(entry: Waiting) {
    const { title, opening, address, since, isUnclear, places } = entry
    const time = timeOf(since)
    const record = opening?.record ?? ''
    // A chat's title is its record.
    const [heading, about] = record.includes(title!) ? [record] : [title, record]
    const missing = this.missing.get(places[0]!)
    const details = [
      about,
      isUnclear
        ? `${t('Sent at {time}', { time })}. ${notKnown()}`
        : t('Entered at {time}, not sent yet', { time }),
      missing && t('It was under “{name}”.', { name: missing.row || missing.name }),
    ]
    const name = html`<b>${heading}</b> ${details.map(detail => (detail ? html`<small>${detail}</small> ` : nothing))}`
    const loss = isUnclear ? 'It may not have arrived.' : undefined
    const discard = async () => (await askToLose(loss)) && giveUp(entry)
    const leadsOn = !isHere(address) || firstPress(opening?.way ?? []) >= 0
    return row(
      'bg-body',
      leadsOn
        ? html`<a href="#${address}" @click=${() => this.open(entry)}>${name}</a>`
        : html`<span>${name}</span>`,
      'Discard',
      discard,
    )
  }

  override render() {
    if (isKioskLocked() || !header.value.isShown) return nothing
    const page = currentPage()
    const waiting = waitingEntries().filter(({ address }) => isHere(address) || isHere(homeAddress()))
    const rows = [page ? standing(page, 'bg-body') : nothing, ...waiting.map(entry => this.waiting(entry))]
    return rows.some(shown => shown !== nothing)
      ? html`<ul class="waiting list-unstyled" aria-label=${t('Not sent yet')}>${rows}</ul>`
      : nothing
  }
}

customElements.define('hr-waiting-entries', WaitingEntries)
