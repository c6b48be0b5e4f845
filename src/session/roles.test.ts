/*
 * Runs checkRole over a table of held roles, asked roles and expected answers; each row's role
 * goes into the token claims of a user set just before.
 */
import { afterEach, expect, test } from 'vitest'
import { setUser } from '#base/user'
import { checkRole } from './roles'

afterEach(() => setUser(undefined))

test.each([
  [['employee', 'admin'], ['okradmin', 'admin'], true],
  [['employee'], ['Employee'], false],
  ['okradmin', ['admin'], false],
  ['okradmin', ['okradmin'], true],
  [undefined, ['admin'], false],
  [undefined, [], true],
])('role %j, asked for %j: %s', (role, asked, allowed) => {
  setUser({ mServiceJWTParse: { exp: 0, role } })
  expect(checkRole(asked)).toBe(allowed)
})
