import { html, LitElement, nothing } from 'lit'
import { formatDate } from '#base/formatDate'
import { isKioskLocked } from '#base/kioskLock'
import { language, t } from '#base/translate'
import { unsentIn } from './entered'
import { header } from './header'
import { currentPage, homeAddress, reloadPage } from './pages'
import { askToLose, openAnew } from './popups'
import { toastrMessage } from './toast'
import {
  forgotten,
  giveUp,
  recordChanged,
  returnedEntries,
  takenUp,
  titleOf,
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

/** What stood on a screen when it came back. */
const cameBack = new WeakMap<AnyView, string>()

/** Who has gone on with it would lose more than what came back. */
const askToStart = async (screen: AnyView) => {
  if (cameBack.get(screen) === enteredOn(screen) || (await askToLose())) startAnew(screen)
}

/** Takes away what was told last: two notices would hide the first field. */
let untell = () => {}

/** Tells above a popup, or on a page, what has become of what was entered there. */
async function tellOn(screen: AnyView, messageFor: (title: string) => string) {
  // Its title comes with its first drawing.
  await screen.updateComplete
  if (!screen.isConnected) return
  const button = { text: t('Start anew'), onClick: () => askToStart(screen) }
  untell()
  untell = toastrMessage({ message: messageFor(titleOf(screen)), button }, 10_000)
  screen.signal.addEventListener('abort', untell, { once: true })
}

const screenOf = (view: Element) => view.closest<AnyView>('[role*="dialog"], #bodyRegion > *')

/** A screen on which something stands as it was left. */
interface TakenUp {
  screen: AnyView
  places: string[]
  since?: number
  isUnclear?: boolean
}

let latest: TakenUp | undefined

takenUp.listen((view, place, since, isUnclear) => {
  const screen = screenOf(view)
  if (!screen) return
  // A screen has several forms, and each comes back by itself.
  if (latest?.screen === screen) return latest.places.push(place)
  latest = { screen, places: [place], since, isUnclear }
  cameBack.set(screen, enteredOn(screen))
  const time = timeOf(since)
  if (!screen.role) return
  // A question is no name.
  tellOn(screen, title =>
    title.endsWith('?')
      ? t('As you left it at {time}', { time })
      : t('{title}, as you left it at {time}', { title, time }),
  )
})

recordChanged.listen(view => {
  const screen = screenOf(view)
  if (screen) tellOn(screen, title => t('{title}: somebody has changed this since you left it.', { title }))
})

const row = (name: unknown, button: string, onClick: () => unknown) => html`
  <li class="box bg-body justify-content-between">
    ${name}<button class="btn btn-link flex-shrink-0" @click=${onClick}>${t(button)}</button>
  </li>`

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

  private standing() {
    const page = currentPage()
    if (!latest || latest.screen !== page || !latest.places.some(unsentAt)) return nothing
    const time = timeOf(latest.since)
    const name = latest.isUnclear
      ? t('Sent at {time}, no clear answer', { time })
      : t('As you left it at {time}', { time })
    return row(html`<b>${name}</b>`, 'Start anew', () => askToStart(page))
  }

  private waiting(entry: Waiting) {
    const { title, record, address, since, isUnclear } = entry
    const time = timeOf(since)
    // A chat's title is its record.
    const names = record?.includes(title!) ? [record] : [title, record]
    const name = html`<b>${names.filter(Boolean).join(', ')}</b>
      <small>${isUnclear ? t('Sent at {time}, no clear answer', { time }) : t('Entered at {time}, not sent yet', { time })}</small>`
    const isHere = location.hash.slice(1) === address
    const loss = isUnclear ? 'It may not have arrived.' : undefined
    const discard = async () => (await askToLose(loss)) && giveUp(entry)
    return row(
      isHere ? html`<span>${name}</span>` : html`<a href="#${address}">${name}</a>`,
      'Discard',
      discard,
    )
  }

  override render() {
    if (isKioskLocked() || !header.value.isShown) return nothing
    const here = location.hash.slice(1)
    const waiting = waitingEntries().filter(({ address }) => address === here || here === homeAddress())
    const rows = [this.standing(), ...waiting.map(entry => this.waiting(entry))]
    return rows.some(shown => shown !== nothing)
      ? html`<ul class="waiting list-unstyled" aria-label=${t('Not sent yet')}>${rows}</ul>`
      : nothing
  }
}

customElements.define('hr-waiting-entries', WaitingEntries)
