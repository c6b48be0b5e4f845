import { intraOrgBounds } from './dates'
import { TransactionPopup } from './transactionPopup'

declare global {
  interface Popups {
    intraOrginitiatedTranPopup: IntraOrginitiatedTranPopup
  }
}

/** Whoever started a transfer may change it while it waits. */
export default class IntraOrginitiatedTranPopup extends TransactionPopup {
  protected readonly heading = 'Initiated transaction'
  protected readonly actions = { approve: 'Submit' }
  protected override readonly boundsOf = intraOrgBounds
}
