/*
 * Lets one customer setting decide two things for ClaimsHome: whether years are offered, and
 * whether CTC has its own form.
 */
import { settings } from '#base/settings'
import { categories } from '../core/types.server'
import { ClaimsHome } from './claimsHome'

/** "Claim Reimbursement". */
export default class Claims extends ClaimsHome {
  protected readonly hasYears = !settings.isSelvaneCustomer

  protected hasOwnForm(CategoryId: string) {
    return !!settings.isSelvaneCustomer && CategoryId === categories.ctc
  }
}
