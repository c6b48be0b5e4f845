/*
 * Sets up the shared transaction popup for approving or rejecting a transfer, with its dates
 * limited by `intraOrgBounds`.
 */
import { intraOrgBounds } from './dates'
import { TransactionPopup } from './transactionPopup'

export default class IntraOrgTransferPopup extends TransactionPopup {
  protected readonly heading = 'Intra Org Transfer'
  protected readonly actions = { approve: 'Approve', reject: 'Reject' }
  protected override readonly boundsOf = intraOrgBounds
}
