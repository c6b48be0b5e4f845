/*
 * Builds the content of one row in a list of claims: name and details on one side, amount and
 * status on the other.
 */
import { getMonthName } from '#base/dates'
import { dotted } from '#base/lines'
import { html, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { claimMoney } from '../../core/money'
import type { RecentClaim } from '../recentClaims.server'

/**
 * Cuts the parts out of a day written year first: "2026-08-15" gives month 8 and year "2026".
 */
const monthName = (day: string) => `${t(getMonthName(Number(day.slice(5, 7))))} ${day.slice(0, 4)}`

/** What a row of the year's claims says. */
export function reimbursement(claim: RecentClaim) {
  const { claimTypeName, claimRequestId, month, whenEntered, appliedAmount, approvalStatus } = claim
  // A claim without a month shows the day it was entered instead.
  const details = [month ? monthName(month) : dayName(whenEntered), `${t('Claim Id')} ${claimRequestId}`]
  return html`
    <span><b>${claimTypeName || t('Claim')}</b> <small>${dotted(...details)}</small></span>
    <span class="d-flex flex-column align-items-end gap-1"><b>${claimMoney(appliedAmount)}</b> ${decisionBadge(approvalStatus)}</span>`
}
