/*
 * Draws a card of radios for each item that `getPotentialData` gives and saves a rating as soon as
 * it is picked. The choice shown is read from the item through `potentialRating`, and the item is
 * changed only after the save has succeeded. The fetched items are thus the state behind the
 * radios, with no separate draft to keep in step.
 */
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { radios } from '#ui/choices'
import { Fetched } from '#ui/states'
import { isReadOnly } from '../../../shared/container'
import type { OpenSheet } from '../../openSheet'
import {
  getPotentialData,
  noDataForUser,
  type Potential,
  potentialRating,
  savePotentialRating,
} from './development.server'

/** The tab of an evaluation on which the employee's potential is rated. */
export default class PotentialTab extends View<{ sheet: OpenSheet; levelId: number }> {
  private items = new Fetched(this, () => getPotentialData(this.options.sheet, this.options.levelId))

  /** A rating that could not be saved springs back. */
  private async onChangeSavePotentialRating(item: Potential, ratingId: Id) {
    const { sheet, levelId } = this.options
    try {
      await savePotentialRating(sheet, levelId, item.potentialId, ratingId)
      item.ratingId = ratingId
      toastAlert(t('Data Saved Successfully'))
    } finally {
      // Runs after a failure too. `item.ratingId` is then still the former one, so drawing again
      // sets the radios back, while the error goes on to the caller.
      this.requestUpdate()
    }
  }

  private card(item: Potential) {
    return html`<article class="card card-body gap-2">
      ${radios({
        id: `potential${item.potentialId}`,
        label: item.potentialName,
        value: potentialRating(item),
        choices: item.ratings.map(({ ratingId, ratingName }) => ({ value: ratingId, label: ratingName })),
        isInline: true,
        isDisabled: isReadOnly(this.options.sheet),
        onChange: ratingId => this.onChangeSavePotentialRating(item, ratingId),
      })}
      ${item.description ? html`<small>${item.description}</small>` : nothing}
    </article>`
  }

  override render() {
    return this.items.show(items => html`<div class="stack">${items.map(item => this.card(item))}</div>`, {
      empty: { title: t(noDataForUser) },
    })
  }
}
