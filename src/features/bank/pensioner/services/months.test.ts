/*
 * Checks which pension slips and financial years are offered, with today's date passed in so that
 * the results don't depend on the clock. Rows vary the retirement, the day and the cut-off day,
 * and compare the first and last month.
 */
import { expect, test } from 'vitest'
import { getMonths, yearsSince } from './months'

test.for([
  ['a past year', 2023, '2020-09-30', '2025-07-15', 12, '2023-04 2024-03'],
  ['the year of the retirement', 2023, '2023-09-30', '2025-07-15', 12, '2023-09 2024-03'],
  ['a retirement in February', 2023, '2024-02-29', '2025-07-15', 12, '2024-02 2024-03'],
  ['the year after a retirement in February', 2024, '2024-02-29', '2025-07-15', 12, '2024-04 2025-03'],
  ['before the cut-off day', 2025, undefined, '2025-07-26', 27, '2025-04 2025-06'],
  ['on the cut-off day', 2025, undefined, '2025-07-27', 27, '2025-04 2025-07'],
  ['the running year in January', 2025, undefined, '2026-01-11', 12, '2025-04 2025-12'],
  ['the running year in February', 2025, undefined, '2026-02-12', 12, '2025-04 2026-02'],
  ['early in April', 2025, undefined, '2025-04-11', 12, ''],
  ['before the first pension', 2025, '2025-09-30', '2025-07-15', 12, ''],
] as const)('the first and last slip: %s', ([, year, retired, today, cutOffDay, expected]) => {
  const months = getMonths(year, { retired, today, cutOffDay }).map(month => month.slice(0, 7))
  // With no months both ends are undefined, which join to a single space and trim to the empty
  // string expected.
  expect([months[0], months.at(-1)].join(' ').trim()).toBe(expected)
})

test('the years run from the financial year of the retirement', () => {
  // February 2024 belongs to the financial year 2023 and January 2026 to 2025, so two past years
  // and the running one are listed.
  expect(yearsSince('2024-02-29', '2026-01-05')).toEqual([2025, 2024, 2023])
  expect(yearsSince(undefined, '2026-04-01')).toHaveLength(6)
})
