/*
 * Lays out the landing page from views named by slot: the policies first, then medical help, then
 * the circle cards.
 */
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { section } from '#ui/section'

/** A pensioner's way to the health policies. */
export default class AmbraCare extends View {
  override render() {
    return html`<main class="app-main">
      ${view('policyDetailsView')} ${section({ title: t('Medical help') }, view('pensionerMedicalView'))}
      ${view('circleCards')}
    </main>`
  }
}
