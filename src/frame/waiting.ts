import { html, LitElement, nothing } from 'lit'
import { formatDate } from '#base/formatDate'
import { isKioskLocked } from '#base/kioskLock'
import { pause } from '#base/scope'
import { language, t } from '#base/translate'
import { unsentIn } from './entered'
import { lastUsed } from './focus'
import { header } from './header'
import { findButton } from './opener'
import { afterNavigation, currentPage, homeAddress, reloadPage } from './pages'
import { askToLose, openAnew, tell } from './popups'
import {
  forgotten,
  giveUp,
  recordChanged,
  returned,
  takenUp,
  unsentAt,
  type Waiting,
  waitingEntries,
} from './unsent'
import type { AnyView } from './view'

/** With the day, where that is over. */
export function timeOf(since = Date.now()) {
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

/** What stands on a screen as it was left. */
const cameBack = new WeakMap<AnyView, Waiting & { isOutdated?: boolean }>()

const screenOf = (view: Element) => view.closest<AnyView>('[role*="dialog"], #bodyRegion > *')

takenUp.listen((view, place, since, isUnclear) => {
  const screen = screenOf(view)
  if (!screen) return
  const before = cameBack.get(screen)
  // A screen has several forms, and each comes back by itself; what came back before may be sent by now.
  if (before?.places.some(unsentAt)) return before.places.push(place)
  cameBack.set(screen, { places: [place], since, isUnclear })
  screen.requestUpdate()
})

recordChanged.listen(view => {
  const screen = screenOf(view)
  const back = screen && cameBack.get(screen)
  if (!back) return
  back.isOutdated = true
  screen.requestUpdate()
})

const row = (name: unknown, button: string, onClick: () => unknown) => html`
  <li class="box justify-content-between">
    ${name}<button class="btn btn-link flex-shrink-0" type="button" @click=${onClick}>${t(button)}</button>
  </li>`

const unclear = (since?: number) =>
  `${t('Sent at {time}', { time: timeOf(since) })}. ${t("We don't know yet whether it has arrived.")}`

function standing(screen: AnyView) {
  const { places = [], since, isUnclear, isOutdated } = cameBack.get(screen) ?? {}
  if (!places.some(unsentAt)) return
  const told = isUnclear ? unclear(since) : t('As you left it at {time}', { time: timeOf(since) })
  const outdated = isOutdated ? html`<small>${t('Somebody has changed this since then.')}</small>` : nothing
  return row(html`<span><b>${told}</b> ${outdated}</span>`, 'Start again', async () => {
    if (await askToLose()) startAnew(screen)
  })
}

/** Within a popup: since when something stands there as it was left. */
export function standingIn(popup: AnyView) {
  const shown = standing(popup)
  return shown && html`<ul class="list-unstyled mb-2">${shown}</ul>`
}

const isHere = (address?: string) => location.hash.slice(1) === address

const isLoading = () => !!currentPage()!.querySelector('.coming, [aria-busy="true"]')

/** Presses the button that opens its form, once that stands on the page. Whoever does something else goes on with that. */
async function openForm({ address, opener = '' }: Waiting) {
  const used = lastUsed()
  const isOver = () => lastUsed() !== used || !isHere(address)
  // Once a new page has loaded, it still grows below its first screen.
  const patience = isHere(address) ? 0 : 3000
  if (patience) await afterNavigation()
  let loadedAt = performance.now()
  while (!findButton(opener) && !isOver()) {
    if (isLoading()) loadedAt = performance.now()
    else if (performance.now() - loadedAt >= patience)
      return tell(t('Please look for “{name}” on this page.', { name: opener }))
    await pause(100)
  }
  if (!isOver()) findButton(opener)!.click()
}

function waiting(entry: Waiting) {
  const { title, under = '', opener, address, since, isUnclear } = entry
  const told = isUnclear ? unclear(since) : t('Entered at {time}, not sent yet', { time: timeOf(since) })
  // "Outdoor" tells nobody more than "Apply outdoor duty" does.
  const isTold = title!.toLowerCase().includes(under.toLowerCase())
  const name = html`<b>${title}</b> <small>${told}</small>
    ${isTold ? nothing : html`<small>${t('Under “{name}”', { name: under })}</small>`}`
  const open = () => opener && openForm(entry)
  return row(
    isHere(address) && !opener
      ? html`<span>${name}</span>`
      : html`<a href="#${address}" @click=${open}>${name}</a>`,
    'Discard',
    async () =>
      (await askToLose(isUnclear ? 'It may not have arrived.' : undefined)) && giveUp(...entry.places),
  )
}

/**
 * Above a page: since when something stands on it as it was left, and what waits for a popup or a part that is still closed.
 * At home all that waits is named.
 */
class WaitingEntries extends LitElement {
  constructor() {
    super()
    header.watch(this)
    language.watch(this)
    for (const news of [returned, takenUp, recordChanged, forgotten]) news.listen(() => this.requestUpdate())
  }

  protected override createRenderRoot() {
    return this
  }

  override render() {
    const page = currentPage()
    if (!page || isKioskLocked() || !header.value.isShown) return nothing
    const entries = waitingEntries().filter(({ address }) => isHere(address) || isHere(homeAddress()))
    const rows = [standing(page), ...entries.map(waiting)]
    return rows.some(Boolean)
      ? html`<ul class="waiting list-unstyled" aria-label=${t('Not sent yet')}>${rows}</ul>`
      : nothing
  }
}

customElements.define('hr-waiting-entries', WaitingEntries)
