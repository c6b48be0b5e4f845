/*
 * Gives its subclasses the remark, the set-up, the eligibility and the decision, so that they add
 * only how a claim is read and laid out. The remark is asked for whichever way the decision goes,
 * and no amounts are sent with it.
 */
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { html, t } from '#frame/view'
import type { Fetched } from '#ui/states'
import { foldedCard, noRows } from '../../allowances/foldedCard'
import { allAccepted } from '../../bank/disclaimers'
import { eligibilitySection } from '../../home/eligibilitySection'
import { getEligibilityDetails } from '../../home/home.server'
import { ClaimPopup } from '../claimPopup'
import { decideAllowance } from '../decisions'
import { Remark } from '../remark'

/** A claim that is approved or rejected as a whole, with a remark. */
export abstract class RemarkPopup<
  Claim extends { ClaimTypeID: string; EmployeeCode?: string },
> extends ClaimPopup<Claim> {
  protected readonly layout = { title: 'View Claim', hasEligibility: true }

  protected remark = new Remark(this)
  protected override readonly setUp = this.followType(this.claimSubMaster)
  /**
   * Fetched for the claimant and not for the approver who is looking.
   */
  protected eligibility = this.followType(id => getEligibilityDetails(id, this.claimant))
  /**
   * What the decision rests on. A subclass that fetches more overrides the list and has to name
   * eligibility again.
   */
  protected override readonly grounds: Fetched<unknown>[] = [this.eligibility]

  protected async decide(choice: ApprovalChoice) {
    return this.remark.send(Remark => decideAllowance(this.record, choice, { Remark }))
  }

  /** What the claimant had to accept. */
  protected disclaimers() {
    // Empty until the set-up has loaded.
    return allAccepted(this.setUp.value?.disclaimers ?? [])
  }

  protected eligibilityCard() {
    return foldedCard(t('Eligibility'), this.eligibility, rows =>
      rows?.length ? html`${rows.map(eligibilitySection)}` : noRows(),
    )
  }
}
