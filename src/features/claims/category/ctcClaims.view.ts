/*
 * Renders claim types as one list group in which the whole row is the button. `list` turns each
 * type into a row whose tap calls `apply` with that type; no amounts are shown, and the base's
 * options are taken unchanged.
 */
import { html } from '#frame/view'
import { claimable } from '../core/typeCard'
import type { ClaimType } from '../core/types.server'
import ClaimTypes from '../form/claimTypes.view'

/** Where a CTC claim begins: the list of its types. */
export default class CtcClaims extends ClaimTypes {
  protected override list(types: ClaimType[], apply: (type: ClaimType) => unknown) {
    const row = (type: ClaimType) => html`
      <button class="list-group-item list-group-item-action" data-type=${type.claimTypeID} @click=${() => apply(type)}>
        <span class="icon"><i class="bi bi-receipt"></i></span>
        <span>
          <b>${type.claimDesc}</b> ${claimable(type)}
        </span>
        <i class="bi bi-chevron-right"></i>
      </button>`
    return html`<div class="list-group">${types.map(row)}</div>`
  }
}
