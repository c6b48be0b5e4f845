/*
 * Pins down the calendar arithmetic of `days.ts`, in which a day is a plain YYYY-MM-DD text. The
 * cases sit at the edges: midnight, the ends of months, leap days and 1 April. The last test gives
 * texts that are no day to the same functions and expects empty results, not exceptions.
 */
import { expect, test } from 'vitest'
import {
  addDays,
  addMonths,
  ageOf,
  dayOf,
  daysBetween,
  eachDay,
  endOfMonth,
  financialYear,
  isDay,
  writeDay,
} from './days'

// Both moments are built from local parts, so the expected days hold in whatever zone the tests
// run.
test('a moment falls on the day of the phone, not on that of UTC', () => {
  expect(dayOf(new Date(2024, 2, 1, 0, 5))).toBe('2024-03-01')
  expect(dayOf(new Date(2024, 1, 29, 23, 55))).toBe('2024-02-29')
})

test('days are counted across months, years and leap days', () => {
  expect([addDays('2024-02-28', 2), addDays('2025-01-01', -1)]).toEqual(['2024-03-01', '2024-12-31'])
  expect([daysBetween('2024-02-28', '2024-03-01'), daysBetween('2024-01-02', '2024-01-01')]).toEqual([2, -1])
  expect(eachDay('2024-02-28', '2024-03-01')).toEqual(['2024-02-28', '2024-02-29', '2024-03-01'])
  expect(eachDay('2024-03-05', '2024-03-01')).toEqual([])
})

// Where the target month lacks the day, its last day is taken: 13 months before 31 March 2024 is
// 28 February 2023.
test.each([
  ['2024-01-31', 1, '2024-02-29'],
  ['2024-03-31', -13, '2023-02-28'],
  ['2024-11-15', 3, '2025-02-15'],
  ['2024-02-29', 1, '2024-03-29'],
])('%s and %i months is %s', (day, months, later) => expect(addMonths(day, months)).toBe(later))

test.each([
  ['2000-06-15', '2018-06-14', 17],
  ['2000-06-15', '2018-06-15', 18],
  ['2000-02-29', '2018-02-28', 17],
  ['2000-02-29', '2018-03-01', 18],
])('born on %s, on %s one is %i', (birth, on, age) => expect(ageOf(birth, on)).toBe(age))

test('the financial year turns on 1 April', () => {
  expect(financialYear('2025-03-31')).toEqual({
    year: 2024,
    name: '2024-2025',
    first: '2024-04-01',
    last: '2025-03-31',
  })
  expect(financialYear('2025-04-01').name).toBe('2025-2026')
})

test.each([
  ['DD/MM/YYYY', '05/09/2024'],
  ['M/D/YYYY', '9/5/2024'],
  ['DD-MMM-YYYY', '05-Sep-2024'],
  ['YYYY-MM-DDT00:00:00.000Z', '2024-09-05T00:00:00.000Z'],
])('a day in the order %s', (order, written) => expect(writeDay('2024-09-05', order)).toBe(written))

test.each(['', '0020-01-05', '2023-02-29', '05/09/2024'])('nothing is made of %j, which is no day', text => {
  expect(isDay(text)).toBe(false)
  expect([addDays(text, 1), addMonths(text, 1), endOfMonth(text), writeDay(text, 'DD/MM/YYYY')]).toEqual([
    '',
    '',
    '',
    '',
  ])
  // `toEqual` takes NaN as equal to NaN, which `===` would not.
  expect([ageOf(text), daysBetween(text, '2024-01-01')]).toEqual([Number.NaN, Number.NaN])
  expect(eachDay(text, '2024-01-01')).toEqual([])
})
