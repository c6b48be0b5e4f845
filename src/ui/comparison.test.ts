/*
 * Checks which fields `compareObj` reports: it goes by the old record's names, so `c: 3`, which
 * only the new one has, is left out.
 */
import { expect, test } from 'vitest'
import { compareObj } from './comparison'

test.each([
  [
    { a: 1, b: 'x' },
    { a: 1, b: 'y', c: 3 },
    { new_Ob: { b: 'y' }, old: { b: 'x' } },
  ],
  [{ a: 1 }, { a: '1' }, { new_Ob: { a: '1' }, old: { a: 1 } }],
  [{ a: 1 }, {}, { new_Ob: { a: undefined }, old: { a: 1 } }],
  [{ a: 1 }, { a: 1 }, { new_Ob: {}, old: {} }],
  [{}, { a: 1 }, {}],
])('compares %o with %o', (before, after, expected) => {
  expect(compareObj(before, after)).toEqual(expected)
})
