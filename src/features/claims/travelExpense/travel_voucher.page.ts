/*
 * Loads a stored travel-expense claim and shows its vouchers, from where one can be changed or
 * added, the claim saved and its approvers looked up. The record in `sessionVars.travelExpense` is
 * shared with the entry page: this page puts the claim and the voucher's index there before it
 * goes on. A claim left open earlier is picked up again, along with the voucher that was being
 * edited.
 */
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import { insist } from '#server/insist'
import { isSameId } from '#server/read'
import { HandedPage } from '#ui/handedPage'
import { Fetched } from '#ui/states'
import { approverChain } from '../core/approverChain'
import { getClaimsApproverList } from '../core/approvers.server'
import type { ClaimInHand } from '../core/claimInHand'
import { type ListedClaim, openTravelExpenseClaim } from '../core/stored.server'
import { ClaimOfPages, leftClaimOf } from '../form/claimOfPages'
import { storedTravelExpense } from './variant'

declare global {
  interface SessionVars {
    /** The stored claim that goes between its voucher list and its form, with the voucher to change. */
    travelExpense: { listed: ListedClaim; claim?: ClaimInHand; index?: number }
  }
}

/** The one that was chosen, or that was open as the phone ended the app. */
function claimInHand() {
  const { listed } = leftClaimOf('travelExpense') ?? {}
  // A claim that was just chosen goes before a remembered one; with neither, the record stays
  // undefined.
  sessionVars.travelExpense ??= listed && { listed }
  return sessionVars.travelExpense
}

/** The vouchers of a stored travel-expense claim. */
export default class TravelVoucher extends HandedPage<SessionVars['travelExpense']> {
  protected readonly given = claimInHand()
  protected readonly list = 'claims'
  private held = new ClaimOfPages(this, 'travelExpense')
  private claim = new Fetched(this, async () => {
    const record = this.handed
    // Fetched only once per record. Coming back from the entry page finds the claim with its
    // unsaved changes, which another fetch would replace.
    record.claim ??= await openTravelExpenseClaim(record.listed)
    const { left } = this.held
    // Only the same claim is resumed; what was left of another one must not set the index here.
    // The index is put in place before `goBack`, since the entry page reads it as it is created.
    if (isSameId(left?.listed?.ClaimId, record.listed.ClaimId)) {
      record.index = left?.index
      await this.held.goBack()
    }
    return record.claim
  })

  private editVoucher = (index?: number) => {
    // Also set when undefined, or adding a voucher would open the one that was edited last.
    this.handed.index = index
    return this.held.goOn('travel_claims')
  }

  private leave = () => {
    this.held.letGo()
    history.back()
  }

  /**
   * An empty list passes no element, upon which the popup closes itself and tells that there is no
   * approver data.
   */
  private async showApprovers(claim: ClaimInHand) {
    const approvers = await insist(() => getClaimsApproverList(claim.named()), 'The approvers did not load.')
    await showPopup('travelApproverPopup', {
      renderElement: approvers.length ? html`${approverChain(approvers)}` : undefined,
    })
  }

  override render() {
    const claim = this.claim.value
    if (!claim) return html`<main class="app-main">${this.claim.show(() => html``)}</main>`
    return view('voucherList', {
      claim,
      variant: storedTravelExpense(),
      onEntry: this.editVoucher,
      onSaved: this.leave,
      // Plain going back doesn't let go of the held claim, unlike `leave`, which runs after a
      // save.
      onBack: () => history.back(),
      extra: html`<button class="btn btn-light" @click=${() => this.showApprovers(claim)}>
        <i class="bi bi-people"></i>${t('Approvers')}
      </button>`,
    })
  }
}
