/*
 * Draws a fixed page saying that there are no medallions yet, and fetches nothing.
 */
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'

export default class Medallion extends View {
  override render() {
    return html`<main class="app-main">${emptyState({ icon: icon('award'), title: t('There are no medallions yet') })}</main>`
  }
}
