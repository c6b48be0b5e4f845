import { showSecondPopup } from '#frame/popups'
import { html } from '#frame/view'
import type { RecentClaim } from '../recentClaims.server'
import { Reimbursements, reimbursement } from './reimbursements'

declare global {
  interface Popups {
    reimbursementViewPopup: ReimbursementViewPopup
  }
}

/** The year's claims; each opens its details. */
export default class ReimbursementViewPopup extends Reimbursements<{ claimTypeID?: never }> {
  private openReimbusementDetails({ claimTypeName, claimRequestId, claimTypeId, month }: RecentClaim) {
    const claim = { claimTypeName, requestid: claimRequestId, claimtypeid: claimTypeId, month }
    return showSecondPopup('reimbursementViewDetailsPopup', claim, this.signal)
  }

  protected row(claim: RecentClaim) {
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.openReimbusementDetails(claim)}>
      ${reimbursement(claim)}<i class="bi bi-chevron-right"></i>
    </button>`
  }
}
