import { view } from '#frame/slot'
import { html, View } from '#frame/view'

declare global {
  interface Pages {
    pmsV3NewGoalPanel: PmsV3NewGoalPanel
  }
}

export default class PmsV3NewGoalPanel extends View {
  override render() {
    return html`<main class="app-main">${view('sheetLists')}</main>`
  }
}
