/*
 * Runs the time and status formatters through one table, where a row holds the function, its
 * arguments and the exact result, with the cases around midnight, zero and missing input.
 */
import { expect, test } from 'vitest'
import { toldTime } from '#ui/dayName'
import {
  calculateTime,
  duration,
  flexiTimeDiff,
  getExtraHours,
  getHours,
  getLeaveStatus,
  workingHours,
} from './times'

// From 22:30 to 06:15 is 375 - 1350 = -975 minutes; a day's 1440 more makes 465, shown as 7:45.
// calculateTime adds its 24 hours just for a night shift whose result isn't above zero, hence 1
// and -1 in the last two rows.
test.each([
  [getLeaveStatus, ['4'], 'Approved'],
  [getLeaveStatus, [11], 'Cancel Request  Auto Approved'],
  [getLeaveStatus, [0], 'None'],
  [getLeaveStatus, [''], 'None'],
  [toldTime, ['2026-03-17T00:05:00'], '12:05\u00a0am'],
  [toldTime, ['2026-03-17T12:00:00'], '12:00\u00a0pm'],
  [toldTime, ['2026-03-17T18:07:00'], '6:07\u00a0pm'],
  [getHours, [5], '00:05'],
  [getHours, [60], '1:00'],
  [getHours, [1500], '25:00'],
  [getExtraHours, [45], '(00:45 hrs extra)'],
  [workingHours, ['22:30', '06:15'], '7:45'],
  [workingHours, ['09:00', '09:00'], '0:00'],
  [workingHours, ['09:00', '17:05'], '8:05'],
  [duration, ['22:30', '06:15'], '07:45'],
  [flexiTimeDiff, ['22:00', '06:30', false], '8:30'],
  [flexiTimeDiff, ['09:00', '18:05'], '9:5'],
  [flexiTimeDiff, ['09:00'], '00:00'],
  [calculateTime, ['22:00', '06:00', true], 8],
  [calculateTime, ['09:00', '17:30'], 8.5],
  [calculateTime, ['08:00', '09:00', true], 1],
  [calculateTime, ['09:00', '08:00'], -1],
] as [(...given: unknown[]) => unknown, unknown[], unknown][])('%o of %j', (format, given, shown) => {
  expect(format(...given)).toBe(shown)
})
