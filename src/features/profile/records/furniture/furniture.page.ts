/*
 * Shows a card for each piece of furniture on record, with its facts and documents, and the
 * undertakings below. OpenTab supplies the tab, and the records are tied to it through the
 * condition given to Following. Both parts are drawn inside the tab's content, so the undertakings
 * appear even when there are no records.
 */
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { money } from '#ui/money'
import { profileCard } from '../../card'
import { keptDocument } from '../../form/documentField'
import { OpenTab } from '../../openTab'
import type { ProfileTab } from '../../profile.server'
import { type FurnitureRecord, getFunitureDetails } from './furniture.server'

/** The furniture that the bank has bought for the employee's home, and what the employee has promised. */
export default class FurniturePage extends View {
  private tab = new OpenTab(this, 'furniture')
  private records = new Following(this, () => !!this.tab.value, getFunitureDetails)

  override render() {
    return html`<main class="app-main">${profileCard()} ${this.tab.show(tab => this.content(tab))}</main>`
  }

  private content({ tabId }: ProfileTab) {
    return html`<div class="stack">
      ${this.records.show(records => html`${records.map(record => this.card(record))}`, {
        empty: { title: t('No data found'), text: t('No furniture is on record for you.') },
      })}
      ${view('undertakingList', { tabId, title: t('Undertakings') })}
    </div>`
  }

  /**
   * A missing cost skips money and stays missing, so that facts can show 'Not given'.
   */
  private card({ itemName, assetNumber, purchaseDate, cost, vendorName, documents }: FurnitureRecord) {
    const name = itemName || t('Furniture')
    const values = {
      'Asset number': assetNumber,
      'Bought on': dayText(purchaseDate),
      Cost: cost && money(cost),
      Vendor: vendorName,
    }
    // The label makes the section a region that can be found by the item's name.
    return html`<section class="card card-body form profile-record" aria-label=${name}>
      <h2>${name}</h2>
      ${facts(values, { missing: t('Not given') })}
      ${documents.map(({ docName: name, docUrl: address }) => keptDocument(name, address, save => save({ address, name })))}
    </section>`
  }
}
