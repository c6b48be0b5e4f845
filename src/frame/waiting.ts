import { html, LitElement, nothing } from 'lit'
import { formatDate } from '#base/formatDate'
import { isKioskLocked } from '#base/kioskLock'
import { language, t } from '#base/translate'
import { unsentIn } from './entered'
import { header } from './header'
import { currentPage, homeAddress, reloadPage } from './pages'
import { askToLose, openAnew } from './popups'
import { toastrMessage } from './toast'
import { giveUp, recordChanged, returnedEntries, takenUp, type Waiting, waitingEntries } from './unsent'
import type { AnyView } from './view'

const timeOf = (since = Date.now()) =>
  formatDate(new Date(since), { hour: 'numeric', minute: '2-digit', hour12: true })

function startAnew(screen: AnyView) {
  for (const entered of unsentIn([screen])) entered.letGo()
  if (screen.role) openAnew(screen)
  else reloadPage()
}

/** Tells on a page or a popup what has become of what was entered there. */
async function tellOn(screen: AnyView, messageFor: (title: string) => string) {
  // Its title comes with its first drawing.
  await screen.updateComplete
  if (!screen.isConnected || isKioskLocked()) return
  const title = (screen.role ? screen : document).querySelector('h1, h2')?.textContent?.trim() ?? ''
  const button = { text: t('Start anew'), onClick: () => startAnew(screen) }
  const remove = toastrMessage({ message: messageFor(title), button }, 10_000)
  screen.signal.addEventListener('abort', remove, { once: true })
}

const screenOf = (view: Element) => view.closest<AnyView>('[role*="dialog"], #bodyRegion > *')

/** A screen has several forms, and each comes back by itself. */
const told = new WeakSet<Element>()

takenUp.listen((view, since) => {
  const screen = screenOf(view)
  if (!screen || told.has(screen)) return
  told.add(screen)
  tellOn(screen, title => t('{title}, as you left it at {time}', { title, time: timeOf(since) }))
})

recordChanged.listen(view => {
  const screen = screenOf(view)
  if (screen) tellOn(screen, title => t('{title}: somebody has changed this since you left it.', { title }))
})

/** What has come back for screens that are still closed: each is told on its page, and all of them at home. */
class WaitingEntries extends LitElement {
  constructor() {
    super()
    returnedEntries.watch(this)
    header.watch(this)
    language.watch(this)
  }

  protected override createRenderRoot() {
    return this
  }

  private isShown = ({ screen, address }: Waiting) => {
    const here = location.hash.slice(1)
    return screen !== currentPage()?.localName && (address === here || here === homeAddress())
  }

  private row(waiting: Waiting) {
    const { title, record, address, since } = waiting
    const discard = async () => (await askToLose()) && giveUp(waiting)
    const name = html`<b>${[title, record].filter(Boolean).join(', ')}</b>
      <small>${t('Entered at {time}, not sent yet', { time: timeOf(since) })}</small>`
    return html`<li class="box bg-body justify-content-between">
      ${location.hash.slice(1) === address ? html`<span>${name}</span>` : html`<a href="#${address}">${name}</a>`}
      <button class="btn btn-link flex-shrink-0" @click=${discard}>${t('Discard')}</button>
    </li>`
  }

  override render() {
    const shown = isKioskLocked() ? [] : waitingEntries().filter(this.isShown)
    if (!shown.length) return nothing
    return html`<ul class="waiting list-unstyled" aria-label=${t('Not sent yet')}>${shown.map(one => this.row(one))}</ul>`
  }
}

customElements.define('hr-waiting-entries', WaitingEntries)
