/*
 * Shows a sheet with one section per batch, each an ordered list of that batch's history. The
 * batches come in through the view's options, so nothing is fetched here; `render` passes each
 * `History` entry through `step`, which lets `stateOf` pick colour and icon from the untranslated
 * status.
 */
import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { stateOf } from './batchStates'
import type { Tracking } from './proofs.server'

function step({ Status, Date: day, Remark }: Tracking[number]['History'][number]) {
  const { tone, icon } = stateOf(Status)
  return html`<li class="item px-0">
    <span class="icon bg-${tone}-subtle text-${tone}-emphasis">${icon}</span>
    <span><b>${t(Status)}</b><small>${dotted(dayName(day), Remark)}</small></span>
  </li>`
}

/** The steps that each of some batches has taken. */
export default class StatusView extends View<{ batches: Tracking }> {
  override render() {
    const title = t('Batch Tracking')
    const { batches } = this.options
    // Batches and their steps keep the order in which they were handed over; nothing is sorted
    // here.
    const histories = batches.map(({ BatchNo, History }) =>
      section({ title: `${t('Batch')} ${BatchNo}` }, html`<ol class="m-0 p-0">${History.map(step)}</ol>`),
    )
    return sheet(this, {
      title,
      body: batches.length
        ? html`<div role="group" aria-label=${title} tabindex="0">${histories}</div>`
        : emptyState({
            title: t('Nothing to track'),
            text: t('Proofs appear here once they are submitted in a batch.'),
          }),
    })
  }
}
