/*
 * Draws the entry page of the travel feature: two links, or the list of earlier requests while a
 * search text is set. The text is the page's state, so setting or clearing it switches between the
 * two.
 */
import { trackView } from '#device/analytics'
import { view } from '#frame/slot'
import { html, state, type TemplateResult, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { chooseServer } from './variant'

const way = (address: string, sign: TemplateResult, title: string, detail: string) => html`
  <a class="list-group-item list-group-item-action" href="#${address}">
    <span class="icon">${sign}</span>
    <span><b>${title}</b><small>${detail}</small></span>
    <i class="bi bi-chevron-right"></i>
  </a>`

/** The way to a new trip and to the earlier ones; a search looks through those. */
export default class Travel extends View {
  @state() private text = ''

  constructor() {
    super()
    // Done on construction, so the server is settled before this page or one it links to asks for
    // anything.
    chooseServer()
  }

  override init() {
    trackView('travel_layout')
  }

  search(text: string) {
    // A search for blanks alone becomes an empty text, and so shows the links again.
    this.text = text.trim()
  }

  cancelSearch() {
    this.text = ''
  }

  override render() {
    return html`<main class="app-main stack">
      ${
        this.text
          ? view('travelRequests', { text: this.text })
          : html`<div class="list-group">
              ${way('createTravelRequest', icon('airplane'), t('New request'), t('Tickets, stays, cabs and an advance'))}
              ${way('travelHistoryLayout', icon('clock-history'), t('Travel History'), t('Follow, download or close your requests'))}
            </div>`
      }
    </main>`
  }
}
