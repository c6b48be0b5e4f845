import { sessionVars } from '#base/vars'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { claimTypeRefusal, kindOf } from './kinds'
import { claimMoney } from './money'
import type { ClaimType } from './types.server'

interface Actions {
  onApply: () => unknown
  onInfo: () => unknown
}

/** What is left of a claim type's amount, or why it can't be claimed now. */
export function claimable(type: ClaimType) {
  const balance = claimMoney(type.finalAmt)
  const text = claimTypeRefusal(type) || (balance && `${t('Balance')} ${balance}`)
  return text ? html`<small>${text}</small>` : nothing
}

/** The amounts of a type that can't be claimed would promise too much. */
export const claimFigures = (type: ClaimType, figures: Record<string, string>) =>
  claimTypeRefusal(type) ? nothing : html`<div class="card-body pt-0">${facts(figures)}</div>`

/** Whoever is on a trip goes back to that. */
export const actionOf = (type: ClaimType) =>
  kindOf(type) === 'trip' && sessionVars.travelClaim ? t('Trip under way') : t('Apply Now')

/** A claim type with what the employee may claim of it, and has. */
export function typeCard(type: ClaimType, { onApply, onInfo }: Actions) {
  const name = type.claimDesc
  const figures = {
    Eligibility: claimMoney(type.eligibleAmt),
    Claimed: claimMoney(type.claimActAmt),
    'In process': claimMoney(type.inProcessAmt),
  }
  return html`<article class="card" aria-label=${name} data-type=${type.claimTypeID}>
    <div class="item flex-wrap">
      <span class="flex-fill"><b>${name}</b>${claimable(type)}</span>
      <div class="d-flex">
        <button class="btn btn-light btn-sm" aria-label=${`${actionOf(type)}: ${name}`} @click=${onApply}>
          ${actionOf(type)}
        </button>
        <button class="btn btn-icon" aria-label=${`${t('Eligibility')}: ${name}`} @click=${onInfo}>
          <i class="bi bi-info-circle"></i>
        </button>
      </div>
    </div>
    ${claimFigures(type, figures)}
  </article>`
}
