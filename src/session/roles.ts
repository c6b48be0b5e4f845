import { getTokenClaims } from '#base/user'

/** Whether the user holds one of the roles; no roles asked for allows everybody. */
export function checkRole(roles: string[] = []): boolean {
  if (!roles.length) return true
  const held = [getTokenClaims('role')].flat()
  return roles.some(role => held.includes(role))
}
