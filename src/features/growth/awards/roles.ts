/*
 * The roles come from sessionVars where either field holds them, otherwise from the server, and
 * are kept for later calls.
 */
import { sessionVars } from '#base/vars'
import { rnrGetUserRoles } from '#features/home/menu/menu.server'
import { orNone } from '#server/servers'

/** What the user does for awards. */
export async function awardRoles() {
  sessionVars.rnrNewDashboardConfiguration ??=
    sessionVars.awardDashboardConfig ?? (await rnrGetUserRoles(orNone)).data
  return sessionVars.rnrNewDashboardConfiguration ?? { isNominator: false, isApprover: false, isHR: false }
}
