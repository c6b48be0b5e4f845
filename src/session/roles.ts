import { getTokenClaims, user } from '#base/user'

/** Whether the user holds one of the roles; no roles asked for allows everybody. */
export function checkRole(roles: string[] = []): boolean {
  if (!roles.length) return true
  const held = [getTokenClaims('role')].flat()
  return roles.some(role => held.includes(role))
}

/** False for a moment after the login: a page that opens so soon keeps the place of what depends on them. */
export const areRolesKnown = () => !!user?.mServiceJWTParse
