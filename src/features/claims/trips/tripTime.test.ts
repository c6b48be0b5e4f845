import { expect, test } from 'vitest'
import { durationOf } from './tripTime'

test.each([
  [3_723_400, '01:02:03'],
  [360_000_000, '100:00:00'],
  [0, ''],
])('a trip of %i ms took "%s"', (length, text) => {
  const StartTime = new Date(2026, 2, 17, 9).getTime()
  expect(durationOf({ StartTime, EndTime: StartTime + length })).toBe(text)
})
