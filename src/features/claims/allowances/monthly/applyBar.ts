import { html, t } from '#frame/view'
import { claimMoney } from '../../core/money'
import type { MonthlyClaim } from './monthlyClaim'
import { withLeaveTravel } from './withLeaveTravel'

/** The total stays in sight beside the button that sends it. */
export const applyBar = (
  { total, disclaimers, isReady }: MonthlyClaim,
  apply: () => unknown,
  leaveTravel?: Parameters<typeof withLeaveTravel>[0],
) => html`
  <section class="app-actions d-flex flex-wrap align-items-center gap-3">
    <div class="flex-fill" role="status" aria-label=${t('Total Amount Payable')}>
      <small class="d-block">${t('Total Amount Payable')}</small><b class="fs-5">${claimMoney(total)}</b>
      ${withLeaveTravel(leaveTravel)}
    </div>
    ${disclaimers.button(t('Apply'), apply, isReady)}
  </section>`
