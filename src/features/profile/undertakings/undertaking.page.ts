import { repeat } from 'lit/directives/repeat.js'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { profileCard } from '../card'
import { OpenTab } from '../openTab'
import { getUndertakingDetails, type Undertaking } from './undertakings.server'

declare global {
  interface Pages {
    undertaking: Undertakings
  }
}

export default class Undertakings extends View {
  private tab = new OpenTab(this, 'undertaking')
  private undertakings = new Following(this, () => this.tab.value?.tabId, getUndertakingDetails)

  private cards = (all: Undertaking[]) => html`<div class="stack">
    ${repeat(
      all,
      ({ undertakingMasterId }) => undertakingMasterId,
      undertaking => view('undertakingCard', { undertaking, onAgreed: this.undertakings.load }),
    )}
  </div>`

  override render() {
    return html`<main class="app-main">
      ${profileCard()}
      ${this.tab.show(() => this.undertakings.show(this.cards, { empty: { title: t('No data found') } }))}
    </main>`
  }
}
