import { rnrGetUserRoles } from '#features/home/menu/menu.server'
import { sessionVars } from '#session/vars'

/** What the user does for awards. */
export async function awardRoles() {
  sessionVars.rnrNewDashboardConfiguration ??=
    sessionVars.awardDashboardConfig ?? (await rnrGetUserRoles({ quiet: true, zeroIsNone: true })).data
  return sessionVars.rnrNewDashboardConfiguration ?? { isNominator: false, isApprover: false, isHR: false }
}
