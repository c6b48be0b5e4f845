import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { emptyState } from '#ui/states'
import { ClaimOfPages } from '../form/claimOfPages'
import { takeBack } from '../form/takeBack'
import { storedTravelExpense } from './variant'

declare global {
  interface Pages {
    travel_claims: TravelClaims
  }
}

/** One voucher of a stored travel-expense claim. */
export default class TravelClaims extends View {
  private readonly travelExpense = sessionVars.travelExpense

  private held = new ClaimOfPages(this, 'travelExpense')

  private showVouchers = () => this.held.goOn('travel_voucher')

  override init() {
    takeBack(this.showVouchers, this.signal)
  }

  override render() {
    const { claim, index } = this.travelExpense ?? {}
    if (!claim) return html`<main class="app-main">${emptyState({ title: t('No vouchers') })}</main>`
    const variant = storedTravelExpense(index === undefined ? undefined : claim.vouchers[index])
    return view('voucherEntry', { claim, index, variant, onDone: this.showVouchers })
  }
}
