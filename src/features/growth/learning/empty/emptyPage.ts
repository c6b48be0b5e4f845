import { html, t, View } from '#frame/view'
import { emptyState } from '#ui/states'

/** A learning page that has an address, but nothing to show. */
export abstract class EmptyPage extends View {
  override render() {
    return html`<main class="app-main">${emptyState({ title: t('There is nothing here yet') })}</main>`
  }
}
