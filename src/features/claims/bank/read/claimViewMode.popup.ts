/*
 * Shows one submitted claim in a sheet, to read and not to change. The header, the claim's lines
 * and the type's set-up need only the options, while the approvers wait for the set-up, whose
 * answer decides which list is asked for. Each part of the sheet is drawn from its own data, so
 * that one failure leaves the others readable.
 */
import { trackView } from '#device/analytics'
import { html, nothing, t, View } from '#frame/view'
import { isRefusal } from '#server/errors'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { vouchersTotal } from '../../core/vouchers'
import { claimYear } from '../../core/year'
import { agreedTo } from '../answer'
import { approvalHierarchy } from '../approvalHierarchy'
import { getClaimsApproverList } from '../approvers.server'
import { allAccepted } from '../disclaimers'
import type { RecentClaim } from '../recentClaims.server'
import { claimSubTypeFill } from '../setUp.server'
import { type ClaimLine, lineDetails, viewClaim } from './claimLines'
import { claimHeading, labelledAmount, pdfButton, voucherBlocks } from './claimParts'
import { getDetails } from './header.server'

type Options = Pick<RecentClaim, 'claimRequestId' | 'claimTypeId' | 'claimCode' | 'subModuleCode'>

const claimDetails = (lines: ClaimLine[], remarks?: string) =>
  section(
    { title: t('Claim Details') },
    html`<div class="stack">
      ${voucherBlocks(lines.map(line => lineDetails(line)))}
      ${labelledAmount(t('Total Amount Claimed'), vouchersTotal(lines.map(({ voucher }) => voucher)))}
      ${remarks ? facts({ Remarks: remarks }) : nothing}
    </div>`,
  )

/** A submitted claim of the form that claim codes shape, to read. */
export default class ClaimViewMode extends View<Options> {
  private header = new Fetched(this, () => getDetails(this.options.claimRequestId))

  private claim = new Fetched(this, () => {
    const { claimRequestId, claimTypeId, subModuleCode } = this.options
    return viewClaim(claimRequestId, claimTypeId, subModuleCode)
  })

  private setUp = new Fetched(this, () => claimSubTypeFill(this.options.claimTypeId, claimYear()))

  /**
   * The second argument names the list to ask for. A refused set-up still gives 'claimType',
   * because a claim of a closed type has approvers all the same. While the set-up loads, or after
   * another kind of error, no list is named.
   */
  private approvers = new Following(
    this,
    () => this.setUp.value?.approverList ?? (isRefusal(this.setUp.error) && 'claimType'),
    list => {
      const { claimTypeId, claimRequestId: claimId } = this.options
      // The list of the second service is asked for by type alone; otherwise the claim's id goes
      // along.
      return getClaimsApproverList(
        list === 'secondService' ? { list, claimTypeId } : { list: 'claimType', claimTypeId, claimId },
      )
    },
  )

  override init() {
    trackView('claimViewMode', 'claimViewMode')
  }

  /** Those that the claimant has agreed to. A cancelled one may have been a draft. */
  private disclaimers() {
    // The header may not have come yet, and then this doesn't stop the rest.
    if (this.header.value?.Status === 'Cancelled') return nothing
    const { value: claim } = this.claim
    if (!claim) return nothing
    const { claimCode } = this.options
    const vouchers = claim.lines.map(({ voucher }) => voucher)
    const agreed = agreedTo(this.setUp.value?.disclaimers ?? [], { claimCode, vouchers })
    // An empty result may come from a set-up that failed, since its disclaimers then count as
    // none. `failedLine` gets the set-up so that this can be told apart from a claim without
    // disclaimers.
    if (!agreed.length) return failedLine(this.setUp, t('The disclaimers did not load'))
    return allAccepted(agreed)
  }

  override render() {
    // The button works before the header has come: the PDF's name is then the time alone, without
    // the header's `PrintFileName` before it.
    return sheet(this, {
      title: t('View claim'),
      body: html`
        ${this.header.show(header => claimHeading(header, 'PF Index No'))}
        ${this.claim.show(({ lines, approverRemarks }) => claimDetails(lines, approverRemarks))}
        ${this.disclaimers()} ${approvalHierarchy(this.approvers.value)}`,
      foot: pdfButton(this.options.claimRequestId, this.header.value),
    })
  }
}
