/*
 * Lists the claims of the calendar year in a sheet, using `reimbursement` for the content of a
 * row. Without a claim type, a row is a button that opens the claim's details in a second popup.
 * With one, the rows are plain text.
 */
import { showSecondPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { calendarYear, getTransactionDetails, type RecentClaim } from '../recentClaims.server'
import { reimbursement } from './reimbursements'

interface Options {
  claimTypeID?: string | number
  /** Whose claims an approver reads. */
  claimant?: string
}

/** The claims of this year, which open their details. Those of one type are only listed. */
export default class ReimbursementViewPopup extends View<Options> {
  /**
   * The type may come as a number but the request takes text, hence the `toString`; an undefined
   * type stays undefined.
   */
  private claims = new Fetched(this, () => {
    const { claimTypeID, claimant } = this.options
    return getTransactionDetails(calendarYear(), { claimTypeID: claimTypeID?.toString(), claimant })
  })

  /**
   * An arrow field, so that `map` can take it as it is and `this` still holds. The test is against
   * undefined, so a type of 0 also gives plain rows.
   */
  private row = (claim: RecentClaim) => {
    if (this.options.claimTypeID !== undefined)
      return html`<div class="list-group-item">${reimbursement(claim)}</div>`
    const open = () => showSecondPopup('reimbursementViewDetailsPopup', claim, this.signal)
    return html`<button class="list-group-item list-group-item-action" @click=${open}>
      ${reimbursement(claim)}<i class="bi bi-chevron-right"></i>
    </button>`
  }

  override render() {
    return sheet(this, {
      title: t('Reimbursements'),
      body: this.claims.show(claims => html`<div class="list-group">${claims.map(this.row)}</div>`, {
        empty: { title: t('No reimbursements this year') },
      }),
    })
  }
}
