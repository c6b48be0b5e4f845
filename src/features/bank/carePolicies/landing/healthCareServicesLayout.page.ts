import { view } from '#frame/slot'
import { html, View } from '#frame/view'

/** An employee's way to the health policies. */
export default class HealthCareServices extends View {
  override render() {
    return html`<main class="app-main">${view('policyDetailsView')}</main>`
  }
}
