/*
 * Loads one claim by the id in its options and shows it in a sheet, laid out by
 * `outOfPocketDetails`. While it loads or fails, `Fetched` answers for what the sheet's body
 * shows.
 */
import { trackInitialized } from '#device/analytics'
import { t, View } from '#frame/view'
import type { Id } from '#server/read'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { getOutOfPocketClaimDetailApi } from './outOfPocket.server'
import { outOfPocketDetails } from './outOfPocketDetails'

/** An out-of-pocket claim, to read. */
export default class ClaimsOutOfPocketView extends View<{ claimRequestId: Id; title?: string }> {
  private claim = new Fetched(this, () => getOutOfPocketClaimDetailApi(this.options.claimRequestId))

  override init() {
    trackInitialized('Partial_claims')
  }

  override render() {
    // An opener may name the sheet, as the list does with "Claims Details"; the fallback holds
    // only where no title was given.
    return sheet(this, {
      title: t(this.options.title ?? 'View Claim'),
      body: this.claim.show(outOfPocketDetails, { empty: { title: t('No data found') } }),
    })
  }
}
