/*
 * Draws one claim as a card with its name, total, status, remark and the buttons that its status
 * allows. The caller supplies the total as finished text and the work of cancelling; continuing
 * and viewing go to the claim's own screens.
 */
import { dotted } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { isOpenToChange } from '../../core/claimInHand'
import { decisionRemark } from '../../core/decisionRemark'
import type { RecentClaim } from '../recentClaims.server'
import { claimName, mayContinue, viewCommonClaim, viewDraftClaim, viewLabelOf } from './claimScreens'

/** One of the year's claims, with what can be done with it where it stands. */
export function claimCard(claim: RecentClaim, total: string, onCancel: () => unknown) {
  const { claimRequestId, claimTypeName, approvalStatus, whenEntered, remarks } = claim
  // Being open is not enough to continue: a returned claim whose type is final once sent fails
  // `mayContinue`, so the card shows a notice to cancel it in place of the Continue button.
  const isOpen = isOpenToChange(approvalStatus)
  const action = (label: string, run: () => unknown) =>
    html`<button class="btn btn-light btn-sm flex-fill" @click=${run}>${label}</button>`
  const details = [`${t('Claim Id')} ${claimRequestId}`, dayName(whenEntered)]
  // A draft gets Continue but no button to view it. A pending claim can be cancelled even though
  // it may not be open to change.
  return html`<article class="card" aria-label=${`${claimTypeName || t('Claim')} ${claimRequestId}`}>
    <div class="item">
      <span><b>${claimName(claim)}</b><small>${dotted(...details)}</small></span>
      <span class="d-flex flex-column align-items-end gap-1"><b>${total}</b>${decisionBadge(approvalStatus)}</span>
    </div>
    ${decisionRemark(remarks)}
    ${
      isOpen && !mayContinue(claim)
        ? html`<p class="mx-3 mb-3 small">${t('This claim can no longer be changed. Please cancel it, and make a new one.')}</p>`
        : nothing
    }
    <div class="d-flex gap-2 px-3 pb-3">
      ${mayContinue(claim) ? action(t('Continue'), () => viewDraftClaim(claim)) : nothing}
      ${approvalStatus === 'Draft' ? nothing : action(t(viewLabelOf(claim.claimCode)), () => viewCommonClaim(claim))}
      ${isOpen || approvalStatus === 'Pending' ? action(t('Cancel'), onCancel) : nothing}
    </div>
  </article>`
}
