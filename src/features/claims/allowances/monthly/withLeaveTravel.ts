import { html, nothing, t } from '#frame/view'
import type { Amount } from '#ui/money'
import { claimMoney } from '../../core/money'

/** A month's total is that of its allowances: what is claimed for a journey stands beside it. */
export const withLeaveTravel = (travel?: { ClaimAmount?: Amount }) =>
  travel
    ? html`<b class="d-block">${t('and {amount} leave travel', { amount: claimMoney(travel.ClaimAmount) || '–' })}</b>`
    : nothing
