/*
 * Shows an out-of-pocket claim by its days and leaves remark and decision to RemarkPopup.
 */
import { required } from '#features/approvals/requestPopup'
import { html } from '#frame/view'
import {
  getOutOfPocketClaimDetailApi,
  type OutOfPocket,
} from '../../allowances/outOfPocket/outOfPocket.server'
import { outOfPocketDetails } from '../../allowances/outOfPocket/outOfPocketDetails'
import { RemarkPopup } from './remarkPopup'

/** A month's work on holidays, or beyond the business hours. */
export default class ClaimsOutOfPocket extends RemarkPopup<OutOfPocket> {
  protected async read() {
    const claim = await getOutOfPocketClaimDetailApi(this.claimId)
    // One day with an amount is enough. A missing claim, or one without such a day, reaches
    // required() as undefined.
    return required(claim?.days.some(day => day.Amount) ? claim : undefined)
  }

  protected body(claim: OutOfPocket) {
    const remark = this.readMode ? undefined : this.remark.show('Approver Remarks')
    return html`${outOfPocketDetails(claim, remark)} ${this.eligibilityCard()} ${this.disclaimers()}`
  }
}
