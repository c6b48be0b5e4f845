import { viewIfBuilt } from '#frame/slot'
import { html, View } from '#frame/view'
import { profileCard } from '../../card'
import { OpenTab } from '../../openTab'

declare global {
  interface Pages {
    furniture: FurniturePage
  }
}

export default class FurniturePage extends View {
  private tab = new OpenTab(this, 'furniture')

  override render() {
    return html`<main class="app-main">
      ${profileCard()} ${this.tab.show(tab => html`${viewIfBuilt('furniture', { tab })}`)}
    </main>`
  }
}
