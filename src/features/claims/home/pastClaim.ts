/*
 * Draws the history row of a claim and builds the name that identifies it.
 */
import { inOneLine } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { claimMoney } from '../core/money'
import type { PastClaim } from './home.server'

/**
 * Falls back from description to code to the word "Claim", then adds the amount, as in "Mobile,
 * ₹699".
 */
export const nameOf = ({ claimDesc, claimCode, AppliedAmount }: PastClaim) =>
  inOneLine(claimDesc || claimCode || t('Claim'), claimMoney(AppliedAmount))

/** What a claim's row tells. */
export function pastClaim(row: PastClaim) {
  const { status, AppliedAmount, ApprovedAmount, AppliedDate, ApproverRemarks } = row
  // Amounts are objects, so eq compares their values. ₹800 approved of ₹1,000 is shown; equal or
  // absent amounts add nothing.
  const isCut = status === 'Approved' && ApprovedAmount && AppliedAmount && !ApprovedAmount.eq(AppliedAmount)
  return html`<span class="icon"><i class="bi bi-receipt"></i></span>
    <span>
      <b>${nameOf(row)}</b>
      <small>${decisionBadge(status)} ${dayName(AppliedDate)}</small>
      ${isCut ? html`<small>${t('Approved Amount')} ${claimMoney(ApprovedAmount)}</small>` : nothing}
      ${ApproverRemarks ? html`<small>${ApproverRemarks}</small>` : nothing}
    </span>`
}
