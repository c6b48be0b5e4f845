/*
 * Shows the entry form for one voucher of the claim that the voucher list left in
 * `sessionVars.travelExpense`. Both saving and going back lead to that list again, through
 * `showVouchers`.
 */
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { HandedPage } from '#ui/handedPage'
import type { ClaimInHand } from '../core/claimInHand'
import { ClaimOfPages } from '../form/claimOfPages'
import { takeBack } from '../form/takeBack'
import { storedTravelExpense } from './variant'

/** One voucher of a stored travel-expense claim. */
export default class TravelClaims extends HandedPage<ClaimInHand> {
  protected readonly given = sessionVars.travelExpense?.claim
  protected readonly list = 'travel_voucher'
  private readonly index = sessionVars.travelExpense?.index

  private held = new ClaimOfPages(this, 'travelExpense')

  private showVouchers = () => this.held.goOn('travel_voucher')

  override init() {
    takeBack(this.showVouchers, this.signal)
  }

  override render() {
    const { handed: claim, index } = this
    // Without an index a new voucher is being added, and the variant gets no record to open with;
    // index 0 is the first voucher, hence the test for undefined.
    const variant = storedTravelExpense(index === undefined ? undefined : claim.vouchers[index])
    return view('voucherEntry', { claim, index, variant, onDone: this.showVouchers })
  }
}
