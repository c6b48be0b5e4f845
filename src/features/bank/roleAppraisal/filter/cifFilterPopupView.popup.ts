/*
 * Offers the CIF statuses as ticks and closes with the ids that are ticked. Changes stay in the
 * popup until Apply, while a reset closes it at once with an empty list.
 */
import { state, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow, submitButton } from '../../staffButtons'
import { getAllCDSFilter } from './filter.server'
import { statusTicks } from './statusTicks'

/** Narrows one's own CIF rows. Gives the statuses that are to show; none after a reset. */
export default class CifFilterPopup extends View<{ statusSelectedList: string[] }, string[]> {
  /**
   * Undefined means untouched, and the options' statuses count then. An empty list means that all
   * ticks were removed, so the two must stay apart.
   */
  @state() private changed?: string[]
  private lists = new Fetched(this, () => getAllCDSFilter())

  override render() {
    const chosen = this.changed ?? this.options.statusSelectedList
    return sheet(this, {
      title: t('Filters'),
      body: this.lists.show(({ cifStatusList }) =>
        statusTicks(cifStatusList, chosen, ids => {
          this.changed = ids
        }),
      ),
      foot: buttonRow(
        button('Reset', () => this.close([])),
        submitButton('Apply'),
      ),
      onSubmit: () => this.close(chosen),
    })
  }
}
