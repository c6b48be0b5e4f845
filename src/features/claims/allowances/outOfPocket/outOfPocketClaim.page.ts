/*
 * Lists the employee's out-of-pocket claims of the type named in the address. `selection` reads
 * the address, `claims` follows its type id and fetches the rows, and a tap on a row opens the
 * popup, which loads the full claim by itself.
 */
import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { claimMoney } from '../../core/money'
import { typeHeading } from '../formParts'
import { AddressedClaim } from '../selection'
import { getOutOfPocketClaims, type ListedExpense } from './outOfPocket.server'
import { expenseKinds } from './outOfPocketDetails'

function row({ claimRequestId, Month, Kind, Status, TotalAmount }: ListedExpense) {
  // A claim without a kind shows its id alone; one with a kind reads, say, "Sunday / Holiday
  // Payment" and then "Claim Id 831".
  const details = [Kind && t(expenseKinds[Kind]), `${t('Claim Id')} ${claimRequestId}`]
  const viewClaim = () => showPopup('claimsOutOfPocketView', { claimRequestId, title: 'Claims Details' })
  return html`<button class="list-group-item list-group-item-action" @click=${viewClaim}>
    <span><b>${Month || t('Claim')}</b> <small>${dotted(...details)}</small></span>
    <span class="d-flex flex-column align-items-end gap-1"><b>${claimMoney(TotalAmount)}</b> ${decisionBadge(Status)}</span>
    <i class="bi bi-chevron-right"></i>
  </button>`
}

/** The employee's claims for Sundays, holidays and longer hours. They are filed elsewhere. */
export default class OutOfPocketClaim extends View<{ options: string }> {
  /**
   * Made before `claims`, so its hook that reads the address on connecting is registered ahead of
   * the one that depends on the type id.
   */
  private selection = new AddressedClaim(this, 'claim_outofpocket')
  /**
   * `Following` calls the fetch with the key first, so the id arrives as `claimTypeID`.
   */
  private claims = new Following(this, () => this.selection.chosen.claimTypeId, getOutOfPocketClaims)

  override render() {
    const empty = {
      title: t('No out-of-pocket claims'),
      text: t('Claims for Sundays, holidays and longer hours appear here.'),
    }
    return html`<main class="app-main stack">
      ${typeHeading(icon('clock-history'), t('Out of Pocket Expenses'))}
      ${this.claims.show(claims => html`<div class="list-group">${claims.map(row)}</div>`, { empty })}
    </main>`
  }
}
