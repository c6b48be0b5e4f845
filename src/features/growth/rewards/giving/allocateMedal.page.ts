/*
 * Chooses between the two giving forms once the dashboard configuration is there, and sets the
 * page's title from the same value. Until then only the loading or failed state shows, so no form
 * appears that the company may not use.
 */
import { header } from '#frame/header'
import { view } from '#frame/slot'
import { html, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { dashboardConfiguration, giveBadgeTitle } from '../configuration'

/** The company's form for giving a badge. */
export default class AllocateMedal extends View {
  private configuration = new Fetched(this, dashboardConfiguration)

  protected override updated() {
    const { value } = this.configuration
    // An update can still run after the page has been left, when the header belongs to another
    // page.
    if (value && this.isConnected) header.set({ title: giveBadgeTitle(value) })
  }

  override render() {
    const { value } = this.configuration
    if (value) return view(value.isRovanFlow ? 'rovanAllocateMedalView' : 'allocateMedalView')
    return html`<main class="app-main">${this.configuration.show(() => html``)}</main>`
  }
}
