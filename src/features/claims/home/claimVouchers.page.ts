import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { money } from '#ui/money'
import { emptyState } from '#ui/states'
import type { ClaimInHand } from '../core/claimInHand'
import { ClaimOfPages } from '../form/claimOfPages'

declare global {
  interface Pages {
    claimVouchers: ClaimVouchers
  }
}

const totalBalance = ({ type }: ClaimInHand) =>
  fold(
    'Total Balance',
    html`<div class="card card-body">
      ${facts([
        [`${t('Claim Eligibility Unit')}(s)`, money(type?.eligibleAmt)],
        [`${t('Claimed Unit')}(s)`, money(type?.claimActAmt)],
        [`${t('Closing Bal. Unit')}(s)`, money(type?.finalAmt)],
      ])}
    </div>`,
    false,
  )

/** The vouchers of a new claim, before it is kept or applied. */
export default class ClaimVouchers extends View {
  private readonly inHand = sessionVars.newClaim
  private held = new ClaimOfPages(this, 'newClaim')

  private enter = (index?: number) => {
    sessionVars.newClaim = { ...this.inHand!, index }
    return this.held.goOn(`claimForm/${this.inHand!.claimType}`)
  }

  private leave = () => {
    this.held.letGo()
    history.back()
  }

  override render() {
    const claim = this.inHand?.claim
    if (!claim) return html`<main class="app-main">${emptyState({ title: t('No vouchers') })}</main>`
    return view('voucherList', {
      claim,
      variant: this.inHand?.variant,
      extra: totalBalance(claim),
      onEntry: this.enter,
      onSaved: this.leave,
      onBack: () => history.back(),
    })
  }
}
