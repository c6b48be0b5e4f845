/*
 * Shows the submitted batches on a sheet, each with its status, its entries and its actions. The
 * batches come from the watched store, not from a request of this view, and the status and discard
 * buttons hand the whole batch to the functions that deal with it.
 */
import { html, nothing, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { Batch } from '../records'
import { investments, isClosed } from '../store'
import { discardBadgeConfirm, showBadgeStatus } from './batches'
import { stateOf } from './batchStates'
import { proofEntries } from './entryList'

function batchPart(batch: Batch) {
  // The status text alone decides the tone of the badge and whether the batch may be discarded; a
  // closed declaration hides the discard button even then.
  const { tone, mayDiscard } = stateOf(batch.Status)
  const name = `${t('Batch')} ${batch.BatchNo}`
  return html`<section class="mb-2" aria-label=${name}>
    <div class="item px-0">
      <span><b>${name}</b><small>${dayName(batch.SubmittedOn)}</small></span>
      ${badge(tone, batch.Status)}
    </div>
    ${proofEntries(batch.Entries, { isInset: true })}
    <div class="d-flex gap-2 mt-2">
      <button class="btn btn-light btn-sm" @click=${() => showBadgeStatus(batch)}>${t('Status')}</button>
      ${
        mayDiscard && !isClosed()
          ? html`<button class="btn btn-light btn-sm" @click=${() => discardBadgeConfirm(batch)}>${t('Discard')}</button>`
          : nothing
      }
    </div>
  </section>`
}

/** The year's batches with their entries. */
export default class InvestmentBadges extends View {
  private store = investments().watch(this)

  override render() {
    // While nothing is stored the list is empty too, so the sheet shows the same text as for a
    // year without batches.
    const batches = this.store.stored?.Batches ?? []
    return sheet(this, {
      title: t('Batches'),
      body: batches.length
        ? batches.map(batchPart)
        : emptyState({
            title: t('No batches'),
            text: t('Submit your saved entries, and their batch appears here.'),
          }),
    })
  }
}
