/*
 * Shows a submitted medical claim in a sheet, to read. Its four requests need only the options, so
 * none waits for another. The claim itself is laid out by the functions of `medicalParts`: the
 * outcome first, then the treatment, the vouchers and the sanction.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { claimYear } from '../../core/year'
import { approvalHierarchy } from '../approvalHierarchy'
import { getClaimsApproverList } from '../approvers.server'
import { getMedicalClaimDetail } from '../medical/medicalClaim.server'
import type { RecentClaim } from '../recentClaims.server'
import { claimSubTypeFill } from '../setUp.server'
import { claimHeading, pdfButton } from './claimParts'
import { getDetails } from './header.server'
import { medicalOutcome, medicalVouchers, sanctionDetails, treatmentDetails } from './medicalParts'

/** A submitted medical claim, to read. */
export default class ClaimsMedicalReimbursementView extends View<
  Pick<RecentClaim, 'claimRequestId' | 'claimTypeId'>
> {
  private header = new Fetched(this, () => getDetails(this.options.claimRequestId))
  private claim = new Fetched(this, () => getMedicalClaimDetail(this.options.claimRequestId))
  /**
   * Needed only for the name of the claim's sub-type. Until it comes, or if it fails, the
   * treatment shows a dash there and the rest stays as it is.
   */
  private setUp = new Fetched(this, () => claimSubTypeFill(this.options.claimTypeId, claimYear()))

  /**
   * The list is fixed to 'claimType' and asked for with the claim's id, so it doesn't depend on
   * the set-up.
   */
  private approvers = new Fetched(this, () => {
    const { claimTypeId, claimRequestId } = this.options
    return getClaimsApproverList({ list: 'claimType', claimTypeId, claimId: claimRequestId })
  })

  override render() {
    return sheet(this, {
      title: t('View Claim'),
      body: html`
        ${this.header.show(header => claimHeading(header, 'Employee Code'))}
        ${this.claim.show(
          claim =>
            html`${medicalOutcome(claim)} ${treatmentDetails(claim, this.setUp.value?.subTypes)} ${medicalVouchers(claim)} ${sanctionDetails(claim.sanction)}`,
          { empty: { title: t('No data found') } },
        )}
        ${approvalHierarchy(this.approvers.value)}`,
      foot: pdfButton(this.options.claimRequestId, this.header.value),
    })
  }
}
