/*
 * Checks how a leave's dates and day parts follow from what was entered and from the limits of its
 * type.
 */
import { expect, test } from 'vitest'
import type { Stretch } from './leave.server'
import { stretchOf } from './rules'

/**
 * Every row starts from this three-day leave and overrides only what its case is about.
 */
const entered: Stretch = {
  fromDate: '2024-01-01',
  toDate: '2024-01-03',
  fromPart: 'Second Half',
  toPart: 'First Half',
}
const whole = { fromPart: 'Full Day', toPart: 'Full Day' }

// The 180 days count the first one: from 1 January 2024, a leap year, they end on 28 June.
test.each([
  ['a fixed length gives the end', {}, { length: 180 }, { toDate: '2024-06-28' }],
  ['a fixed length has no end without a start', { fromDate: '' }, { length: 180 }, { toDate: '' }],
  [
    'a holiday is one whole day',
    {},
    { holiday: '2024-03-25' },
    { fromDate: '2024-03-25', toDate: '2024-03-25', ...whole },
  ],
  ['some companies know whole days only', {}, { isByWholeDays: true }, whole],
  ['one day has one part', { toDate: '2024-01-01' }, {}, { toPart: 'Second Half' }],
  ['a longer leave has no gap', { fromPart: 'First Half', toPart: 'Second Half' }, {}, whole],
] as const)('%s', (_, changed, bounds, expected) => {
  // Only the fields named in a row are compared.
  expect(stretchOf({ ...entered, ...changed }, bounds)).toMatchObject(expected)
})
