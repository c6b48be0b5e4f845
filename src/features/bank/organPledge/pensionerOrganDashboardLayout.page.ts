/*
 * Places the view `pensionerCard` above the view `pensionerOrganDonarView` on one page.
 */
import { view } from '#frame/slot'
import { html, View } from '#frame/view'

export default class OrganDashboard extends View {
  override render() {
    return html`<main class="app-main">${view('pensionerCard')} ${view('pensionerOrganDonarView')}</main>`
  }
}
