/*
 * Checks the reminder rules by tables of cases: which lack is told first, how a frequency is
 * recognised, and on which days a reminder comes.
 */
import { expect, test } from 'vitest'
import { frequencyCode, occurrences, reminderValidations, type TaskReminder } from './reminderRules'

/**
 * Everything is empty unless given, so a case names only the fields that it is about.
 */
const reminder = (given: Partial<TaskReminder>) => ({ frequency: '', date: '', time: '', day: '', ...given })

// 30 February has the form of a date but is no day, so it is refused. A daily reminder needs no
// date, so even 'soon' passes.
test.each([
  [{}, 'Set reminder frequency'],
  [{ frequency: '1' }, 'Select reminder date.'],
  [{ frequency: '4', date: '2027-02-30', time: '09:00' }, 'Select reminder date.'],
  [{ frequency: '5', date: '2027-02-03' }, 'Select reminder time.'],
  [{ frequency: '3', day: 'Day' }, 'Select reminder day.'],
  [{ frequency: '3', day: 'Monday' }, 'Select reminder time.'],
  [{ frequency: '2', time: '09:00', date: 'soon' }, undefined],
])('the reminder %j is told: %s', (given, told) => {
  // Relies on the order of the keys in reminderValidations: the first message found is the one
  // told.
  expect(Object.values(reminderValidations(reminder(given))).find(Boolean)).toBe(told)
})

test('knows a frequency by its code and by its names', () => {
  const given = ['3', 'Non Recurring', 'NonRecurring', 'quarterly', 'Reporting Frequency', '-', '']
  expect(given.map(frequencyCode)).toEqual(['3', '1', '1', '5', '', '', ''])
})

// It is 11:00 on Saturday 26 December 2026.
test.each([
  [{ frequency: '1', date: '2027-01-05' }, {}, ['2027-01-05']],
  [{ frequency: '1', date: '2026-12-26' }, {}, []],
  [{ frequency: '2' }, { due: '2026-12-28' }, ['2026-12-27', '2026-12-28']],
  [{ frequency: '2' }, { start: '2027-02-01', most: 2 }, ['2027-02-01', '2027-02-02']],
  [{ frequency: '3', day: 'Saturday' }, { due: '2027-01-10' }, ['2027-01-02', '2027-01-09']],
  [{ frequency: '3', day: 'Monday' }, { due: '2027-01-04' }, ['2026-12-28', '2027-01-04']],
  [{ frequency: '4', date: '2026-10-31' }, {}, ['2026-12-31', '2027-01-31', '2027-02-28', '2027-03-31']],
  [{ frequency: '5', date: '2026-11-15' }, { due: '2027-06-01' }, ['2027-02-15', '2027-05-15']],
  [{ frequency: '3' }, {}, []],
])('the reminder %j within %j comes on %j', (given, span, days) => {
  // At 11:00 this day's 09:00 is past, so the daily reminder starts on the 27th and Saturday's on
  // 2 January. The monthly one counts from 31 October, and its October and November turns are
  // dropped as past.
  const now = Date.parse('2026-12-26T11:00')
  // A case's own `most` overrides the 4. The last case lacks its weekday and so yields no times.
  expect(occurrences(reminder({ time: '09:00', ...given }), { now, most: 4, ...span })).toEqual(
    days.map(day => Date.parse(`${day}T09:00`)),
  )
})
