/*
 * Shows the group, unit, hurdle, target and definition of one KRA, read by the id that the opener
 * passes.
 */
import { t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { dataNotFound } from '../roleList'
import { getKRADetails } from './performance.server'

/** What a KRA measures. */
export default class KraInformation extends View<{ kraId: string }> {
  private kra = new Fetched(this, () => getKRADetails(this.options.kraId))

  override render() {
    // The title starts as the general one and changes to the KRA's own description once that has
    // loaded, if it has any.
    return sheet(this, {
      title: this.kra.value?.kraDescription || t('KRA Details'),
      body: this.kra.show(
        ({ groupDesc, measureDesc, hurdle, target, definition }) =>
          facts(
            { Group: groupDesc, UOM: measureDesc, Hurdle: hurdle, Target: target, Definition: definition },
            { missing: '-', isInPairs: true },
          ),
        { empty: dataNotFound() },
      ),
    })
  }
}
