/*
 * Checks midnight, noon and evening on the 12-hour clock; the times have no zone, so they count as
 * local.
 */
import { expect, test } from 'vitest'
import { convertDate } from './convertDate'

test.each([
  ['2026-09-05T00:05', '5 Sept 2026 12:05 AM'],
  ['2026-01-31T12:00', '31 Jan 2026 12:00 PM'],
  ['2026-12-26T21:30', '26 Dec 2026 9:30 PM'],
])('%s reads %s', (time, text) => {
  expect(convertDate(Date.parse(time)).replaceAll('\u00a0', ' ')).toBe(text)
})
