import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { emptyState } from '#ui/states'
import { takeBack } from '../form/takeBack'
import { storedTravelExpense } from './variant'

declare global {
  interface Pages {
    travel_claims: TravelClaims
  }
}

const showVouchers = () => navigate('travel_voucher', { replace: true })

/** One voucher of a stored travel-expense claim. */
export default class TravelClaims extends View {
  private readonly travelExpense = sessionVars.travelExpense

  override init() {
    takeBack(showVouchers, this.signal)
  }

  override render() {
    const { claim, index } = this.travelExpense ?? {}
    if (!claim) return html`<main class="app-main">${emptyState({ title: t('No vouchers') })}</main>`
    const variant = storedTravelExpense(index === undefined ? undefined : claim.vouchers[index])
    return view('voucherEntry', { claim, index, variant, onDone: showVouchers })
  }
}
