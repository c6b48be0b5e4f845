import { microService } from '#server/servers'
import { sessionVars } from '#session/vars'

declare global {
  interface SessionVars {
    /** The user has pledged an organ; absent until it is known. */
    isEmpDonatedOrgan: boolean
  }
}

/** Whether the user has pledged an organ. Asked once in a login; a failure leaves it open for the next one. */
export async function getOrganDonationStatus() {
  sessionVars.isEmpDonatedOrgan ??= await microService.get('isEmployeeDonor', undefined, Boolean, {
    zeroIsNone: true,
  })
  return sessionVars.isEmpDonatedOrgan
}
