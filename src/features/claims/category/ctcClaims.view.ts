import { html, nothing, t } from '#frame/view'
import { claimMoney } from '../core/money'
import type { ClaimType } from '../core/types.server'
import ClaimTypes from '../form/claimTypes.view'

/** Where a CTC claim begins: the list of its types. */
export default class CtcClaims extends ClaimTypes {
  protected override list(types: ClaimType[], apply: (type: ClaimType) => unknown) {
    const balance = ({ finalAmt }: ClaimType) =>
      finalAmt ? html`<small>${t('Balance')} ${claimMoney(finalAmt)}</small>` : nothing
    const row = (type: ClaimType) => html`
      <button class="list-group-item list-group-item-action" data-type=${type.claimTypeID} @click=${() => apply(type)}>
        <span class="icon"><i class="bi bi-receipt"></i></span>
        <span>
          <b>${type.claimDesc}</b> ${balance(type)}
        </span>
        <i class="bi bi-chevron-right"></i>
      </button>`
    return html`<div class="list-group">${types.map(row)}</div>`
  }
}
