/*
 * Fetches the employee's additional language details and shows them as a card, or a line telling
 * that they did not load.
 */
import { html, nothing, t, View } from '#frame/view'
import { Fetched, failedLine } from '#ui/states'
import { attributeCard } from '../../form/attributeCard'
import { getAdditonalLanguage } from './skills.server'

/** What HR has on record about the employee's official language. */
export default class AdditionalLanguage extends View {
  private details = new Fetched(this, getAdditonalLanguage)

  override render() {
    const title = t('Additional language details')
    // No value yet, a failure and an empty list all give no rows, and then the titled section is
    // left out altogether.
    const rows = this.details.value ?? []
    return html`
      ${failedLine(this.details, t('The additional language details did not load'))}
      ${
        rows.length
          ? html`<section class="stack" aria-label=${title}><h2 class="mt-2 mb-0">${title}</h2>${attributeCard(rows)}</section>`
          : nothing
      }`
  }
}
