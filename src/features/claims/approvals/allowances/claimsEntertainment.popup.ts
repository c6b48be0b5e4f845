/*
 * Shows an entertainment claim with the claimant's history, eligibility and approvers; the remark
 * and the decision come from RemarkPopup. The history is fetched once the claim has given the
 * claimant, while the approvers follow the claim's type.
 */
import { trackInitialized } from '#device/analytics'
import { html, nothing } from '#frame/view'
import { Following } from '#ui/following'
import {
  bindEntertainmentHistoryDetails,
  type Entertainment,
  getEntertainmentClaimDetail,
} from '../../allowances/entertainment/entertainment.server'
import { entertainmentDetails, entertainmentHistory } from '../../allowances/entertainment/entertainmentParts'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { claimHeading } from '../../bank/read/claimParts'
import type { WithHeader } from '../claimPopup'
import { RemarkPopup } from './remarkPopup'

/** A month's entertainment allowance. */
export default class ClaimsEntertainment extends RemarkPopup<Entertainment & WithHeader> {
  private history = new Following(
    this,
    () => this.claim.value && this.claimant,
    bindEntertainmentHistoryDetails,
  )
  /**
   * Has to stand below history, as fields are set in order. The approvers are left out on purpose
   * of what a decision rests on: if their list fails, the claim can still be approved.
   */
  protected override readonly grounds = [this.eligibility, this.history]
  private approvers = this.followType(id => this.getClaimsApproverList(id))

  override init() {
    trackInitialized('Partial_claims')
  }

  protected read() {
    return this.withHeader(getEntertainmentClaimDetail, claim => claim.claimAmount)
  }

  protected body(claim: Entertainment & WithHeader) {
    // In read mode the remark box is left out.
    return html`
      ${claimHeading(claim.header, 'PF Index No')} ${entertainmentHistory(this.history)} ${this.eligibilityCard()}
      ${entertainmentDetails(claim)} ${this.readMode ? nothing : this.remark.showCounted('Approver Remark')}
      ${this.disclaimers()} ${approvalHierarchy(this.approvers.value)}`
  }
}
