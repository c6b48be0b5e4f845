/*
 * Shows the profile card and, below it, the list of undertakings for the id of the 'undertaking'
 * tab.
 */
import { view } from '#frame/slot'
import { html, View } from '#frame/view'
import { profileCard } from '../card'
import { OpenTab } from '../openTab'

export default class Undertakings extends View {
  private tab = new OpenTab(this, 'undertaking')

  override render() {
    return html`<main class="app-main">
      ${profileCard()} ${this.tab.show(({ tabId }) => view('undertakingList', { tabId }))}
    </main>`
  }
}
