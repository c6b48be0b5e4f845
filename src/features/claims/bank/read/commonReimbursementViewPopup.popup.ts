/*
 * Leaves the listing to `Reimbursements` and gives only the look of a row, `reimbursement`'s
 * markup in a list item. Opening it takes a `claimTypeID`.
 */
import { html } from '#frame/view'
import type { RecentClaim } from '../recentClaims.server'
import { Reimbursements, reimbursement } from './reimbursements'

declare global {
  interface Popups {
    commonReimbursementViewPopup: CommonReimbursementViewPopup
  }
}

/** The year's claims of one type. */
export default class CommonReimbursementViewPopup extends Reimbursements<{ claimTypeID: string | number }> {
  protected row(claim: RecentClaim) {
    return html`<div class="list-group-item">${reimbursement(claim)}</div>`
  }
}
