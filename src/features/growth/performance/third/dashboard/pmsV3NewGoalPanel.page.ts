import { view } from '#frame/slot'
import { html, View } from '#frame/view'

/** The lists of goal sheets as a page of their own. */
export default class PmsV3NewGoalPanel extends View {
  override render() {
    return html`<main class="app-main">${view('sheetLists')}</main>`
  }
}
