import { html, View } from '#frame/view'
import { profileCard } from './card'
import { noDataState } from './openTab'

/** The profile's entry for performance, which has nothing to show. */
export default class EPms extends View {
  override render() {
    return html`<main class="app-main">${profileCard()} ${noDataState()}</main>`
  }
}
