/*
 * Shows one stored entertainment claim in a sheet, with the history of paid months beside it.
 * `StoredClaim` fetches the claim by the id in the popup's options and lays it out with
 * `entertainmentDetails`, while the history is fetched on its own and handed to the same sheet as
 * extra content.
 */
import { trackInitialized } from '#device/analytics'
import { t, View } from '#frame/view'
import type { Id } from '#server/read'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { StoredClaim } from '../storedClaim'
import { bindEntertainmentHistoryDetails, getEntertainmentClaimDetail } from './entertainment.server'
import { entertainmentDetails, entertainmentHistory } from './entertainmentParts'

/** A submitted entertainment claim, to read. */
export default class ClaimsEntertainmentView extends View<{ claimRequestId: Id }> {
  private history = new Fetched(this, bindEntertainmentHistoryDetails)

  private claim = new StoredClaim(this, {
    claimId: () => this.options.claimRequestId,
    fetch: getEntertainmentClaimDetail,
    body: entertainmentDetails,
    approverList: 'claimType',
  })

  override init() {
    trackInitialized('Partial_claims')
  }

  override render() {
    return sheet(this, {
      title: t('View Claim'),
      body: this.claim.inSheet(entertainmentHistory(this.history)),
    })
  }
}
