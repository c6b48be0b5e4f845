/*
 * Holds the search text and passes it to the request list, which does the filtering.
 */
import { view } from '#frame/slot'
import { html, state, View } from '#frame/view'
import { chooseServer } from './variant'

/** The employee's travel requests. */
export default class TravelHistoryLayout extends View {
  @state() private text = ''

  constructor() {
    super()
    chooseServer()
  }

  search(text: string) {
    // Trimming turns a search of only spaces into no search.
    this.text = text.trim()
  }

  cancelSearch() {
    this.text = ''
  }

  override render() {
    return html`<main class="app-main stack">${view('travelRequests', { text: this.text })}</main>`
  }
}
