/*
 * Shows the vouchers of a new claim together with the balance of its type. The claim arrives
 * through sessionVars.newClaim; enter puts it back there with the place of the voucher to change
 * and goes to the entry page.
 */
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { HandedPage } from '#ui/handedPage'
import type { ClaimInHand } from '../core/claimInHand'
import { claimMoney } from '../core/money'
import { ClaimOfPages, leftClaimOf } from '../form/claimOfPages'

const totalBalance = ({ type }: ClaimInHand) =>
  fold(
    'Total Balance',
    html`<div class="card card-body">
      ${facts([
        [`${t('Claim Eligibility Unit')}(s)`, claimMoney(type?.eligibleAmt)],
        [`${t('Claimed Unit')}(s)`, claimMoney(type?.claimActAmt)],
        [`${t('Closing Bal. Unit')}(s)`, claimMoney(type?.finalAmt)],
      ])}
    </div>`,
    false,
  )

/** It opens the claim again that was left here as the phone ended the app. */
function addressOfEntry() {
  // A claim left in the category ctc gives "claimForm/ctc"; with none left it is the claims page.
  const left = leftClaimOf('newClaim')
  return left ? (`claimForm/${left.claimType}` as const) : 'claims'
}

/** The vouchers of a new claim, before it is kept or applied. */
export default class ClaimVouchers extends HandedPage<SessionVars['newClaim']> {
  protected readonly given = sessionVars.newClaim
  protected readonly list = addressOfEntry()
  private held = new ClaimOfPages(this, 'newClaim')

  override init() {
    // Forgets which voucher was being changed. enter sets the place anew, and leaves it undefined
    // to add one.
    this.handed.index = undefined
  }

  private enter = (index?: number) => {
    sessionVars.newClaim = { ...this.handed, index }
    return this.held.goOn(`claimForm/${this.handed.claimType}`)
  }

  /**
   * Lets go of the held claim once it is saved. The Back button does not, so the claim stays held
   * then.
   */
  private leave = () => {
    this.held.letGo()
    history.back()
  }

  override render() {
    const { claim, variant } = this.handed
    return view('voucherList', {
      claim,
      variant,
      extra: totalBalance(claim),
      onEntry: this.enter,
      onSaved: this.leave,
      onBack: () => history.back(),
    })
  }
}
