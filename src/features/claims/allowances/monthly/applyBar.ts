import { html, t } from '#frame/view'
import { claimMoney } from '../../core/money'
import type { MonthlyClaim } from './monthlyClaim'

/** The total stays in sight beside the button that sends it. */
export const applyBar = ({ total, mayApply }: MonthlyClaim, apply: () => unknown) => html`
  <section class="app-actions d-flex align-items-center gap-3">
    <div class="flex-fill" role="status" aria-label=${t('Total Amount Payable')}>
      <small class="d-block">${t('Total Amount Payable')}</small><b class="fs-5">${claimMoney(total)}</b>
    </div>
    <button class="btn btn-primary flex-fill" ?disabled=${!mayApply} @click=${apply}>${t('Apply')}</button>
  </section>`
