/*
 * Renders claim types as cards, each with its eligible and claimed amounts and a button for acting
 * on that type. `list` is handed the types and an `apply` callback, binds `apply` to each type in
 * a closure and passes that to `summaryCard`, which needs nothing else from the view. Going back
 * runs through `onBack`, the one option this class adds to those of its base.
 */
import { html, t } from '#frame/view'
import { claimMoney } from '../core/money'
import { actionOf, claimable, claimFigures } from '../core/typeCard'
import type { ClaimType } from '../core/types.server'
import ClaimTypes, { type TypesOptions } from '../form/claimTypes.view'

function summaryCard(type: ClaimType, onApply: () => unknown) {
  const name = type.claimDesc
  const figures = { Eligibility: claimMoney(type.eligibleAmt), Claimed: claimMoney(type.claimActAmt) }
  return html`<article class="card" aria-label=${name} data-type=${type.claimTypeID}>
    <div class="item">
      <span><b>${name}</b>${claimable(type)}</span>
      <button class="btn btn-light btn-sm" aria-label=${`${actionOf(type)}: ${name}`} @click=${onApply}>
        ${actionOf(type)}
      </button>
    </div>
    ${claimFigures(type, figures)}
  </article>`
}

/** Where a non-CTC claim begins: the summary of its types. */
export default class ClaimNCTC extends ClaimTypes<TypesOptions & { onBack: () => void }> {
  protected override list(types: ClaimType[], apply: (type: ClaimType) => unknown) {
    return html`${types.map(type => summaryCard(type, () => apply(type)))}
      <button class="btn btn-light" @click=${() => this.options.onBack()}>${t('Back')}</button>`
  }
}
