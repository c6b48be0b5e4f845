import { intraOrgBounds } from './dates'
import { TransactionPopup } from './transactionPopup'

/** Whoever started a transfer may change it while it waits. */
export default class IntraOrginitiatedTranPopup extends TransactionPopup {
  protected readonly heading = 'Initiated transaction'
  protected readonly actions = { approve: 'Submit' }
  protected override readonly boundsOf = intraOrgBounds
}
