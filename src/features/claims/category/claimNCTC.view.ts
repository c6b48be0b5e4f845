import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { claimMoney } from '../core/money'
import type { ClaimType } from '../core/types.server'
import ClaimTypes, { type TypesOptions } from '../form/claimTypes.view'

function summaryCard(type: ClaimType, onApply: () => unknown) {
  const name = type.claimDesc
  const balance = claimMoney(type.finalAmt)
  const figures = { Eligibility: claimMoney(type.eligibleAmt), Claimed: claimMoney(type.claimActAmt) }
  return html`<article class="card" aria-label=${name} data-type=${type.claimTypeID}>
    <div class="item">
      <span><b>${name}</b>${balance ? html`<small>${t('Balance')} ${balance}</small>` : nothing}</span>
      <button class="btn btn-light btn-sm" aria-label=${`${t('Apply Now')}: ${name}`} @click=${onApply}>
        ${t('Apply Now')}
      </button>
    </div>
    <div class="card-body pt-0">${facts(figures)}</div>
  </article>`
}

/** Where a non-CTC claim begins: the summary of its types. */
export default class ClaimNCTC extends ClaimTypes<TypesOptions & { onBack: () => void }> {
  protected override list(types: ClaimType[], apply: (type: ClaimType) => unknown) {
    return html`${types.map(type => summaryCard(type, () => apply(type)))}
      <button class="btn btn-light" @click=${() => this.options.onBack()}>${t('Back')}</button>`
  }
}
