/*
 * Opens the leave travel form for the claim that the address names. The options are parsed, the
 * eligibility and a stored claim are fetched side by side, and once both are there the form's view
 * takes the whole result as its options. Until then, and where nothing can be claimed, a plain
 * page shows the state.
 */
import { trackView } from '#device/analytics'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { json, record, text } from '#server/read'
import { Fetched } from '#ui/states'
import { checkEligibility, getTransactionDetails } from './lta.server'

/** `claimid` names a stored claim. */
const address = json(record({ claimtypeid: text, claimid: text }))

/** Leave travel allowance: a new claim, or one of the history. */
export default class LtaClaim extends View<{ options: string }> {
  private claim = new Fetched(this, async () => {
    const { claimtypeid, claimid } = address(this.options.options)
    if (!claimtypeid) return
    const claimId = claimid || '0'
    const [{ Table1: blocks, Table2: relations }, stored] = await Promise.all([
      checkEligibility(claimtypeid, claimId),
      claimid ? getTransactionDetails(claimtypeid, claimid) : undefined,
    ])
    // A stored claim opens even when no block is left; a new one needs at least one.
    const isThere = stored ? stored.Table1 : blocks.length
    return isThere ? { claimTypeId: claimtypeid, claimId, blocks, relations, stored } : undefined
  })

  override init() {
    trackView('claim_lta')
  }

  override render() {
    if (this.claim.value) return view('ltaClaims', this.claim.value)
    return html`<main class="app-main">
      ${this.claim.show(() => html``, { empty: { title: t('No data found'), text: t('There is no LTA to claim.') } })}
    </main>`
  }
}
