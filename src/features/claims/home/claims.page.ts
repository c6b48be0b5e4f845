import { settings } from '#session/settings'
import { ClaimsHome } from './claimsHome'

declare global {
  interface Pages {
    claims: Claims
  }
}

/** "Claim Reimbursement". */
export default class Claims extends ClaimsHome {
  protected readonly hasYears = !settings.isSelvaneCustomer
}
