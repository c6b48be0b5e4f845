/*
 * Checks the roster's rules with small tables of cases: whom a shift chip keeps, which days form
 * the first run, how a range widens, how filters are counted and sent, and how the result of an
 * assignment is worded.
 */
import { expect, test } from 'vitest'
import { shiftResult } from './actions/results'
import { filterTotal, firstRun, narrowingOf, onShift, widened } from './rules'

// On 4 March A has shift 1 and B has shift 2. C's only shift is on the 5th, so C counts as having
// none and is kept by '-0.01', not by '1'.
test.each([
  ['all', ['A', 'B', 'C']],
  ['1', ['A']],
  ['-0.01', ['C']],
  ['3', []],
])('the chip %s keeps %j', (shiftId, codes) => {
  const person = (EmployeeCode: string, date: string, ShiftID: string) => ({
    EmployeeCode,
    EmployeeName: '',
    EmployeePhoto: '',
    ShiftsList: [{ Date: date, ShiftID }],
  })
  const people = [
    person('A', '2024-03-04', '1'),
    person('B', '2024-03-04', '2'),
    person('C', '2024-03-05', '1'),
  ]
  expect(onShift(people, shiftId, '2024-03-04').map(({ EmployeeCode }) => EmployeeCode)).toEqual(codes)
})

// The order given doesn't matter: 7, 5 and 4 March start at the 4th and stop at the 5th, as the
// 6th is missing. A lone first day is a run of one.
test.each([
  [[], undefined],
  [['2024-03-07', '2024-03-05', '2024-03-04'], { from: '2024-03-04', to: '2024-03-05' }],
  [['2024-03-04', '2024-03-06', '2024-03-07'], { from: '2024-03-04', to: '2024-03-04' }],
])('the first run of %j', (days, run) => expect(firstRun(days)).toEqual(run))

// A day inside changes nothing, and one outside moves only the nearer end. 10 May therefore takes
// all of April in.
test.each([
  ['2024-03-10', '2024-03-01', '2024-03-31'],
  ['2024-02-10', '2024-02-10', '2024-03-31'],
  ['2024-05-10', '2024-03-01', '2024-05-10'],
])('March with %s runs from %s to %s', (day, from, to) =>
  expect(widened({ from: '2024-03-01', to: '2024-03-31' }, { from: day, to: day })).toEqual({ from, to }),
)

test('each unit counts, a search counts once, and a type without units is not sent', () => {
  const units = { 1: ['100', '101'], 2: [] }
  expect([filterTotal(units, ['E1', 'E2']), filterTotal(units, []), filterTotal({}, [])]).toEqual([3, 2, 0])
  expect(narrowingOf(units, [])).toEqual({
    EmployeeCodes: '',
    AttributeTypeIDs: '1',
    AttributeTypeUnitIDs: '100,101',
  })
})

// An error message outweighs the counts, so 'Locked' is a failure even with 2 passed. Without one,
// a partial success isn't a failure, nor are two zeros.
test.each([
  [3, 0, '', false, 'Shift assign successfully to 3 employees.'],
  [2, 1, '', false, 'Shift assign successfully to 2 employees and fail to assign shift1 employees'],
  [0, 4, '', true, 'Fail to assign shift 4 employees'],
  [0, 0, '', false, 'Shift assign successfully'],
  [2, 1, 'Locked', true, 'Locked'],
])('%i passed and %i failed "%s"', (ShiftAssignPass, shiftAssignFail, ErrorMessage, isFailed, message) =>
  expect(
    shiftResult({ ShiftAssignPass, shiftAssignFail, ShiftAssignFailDetail: [{ ErrorMessage }] }),
  ).toEqual({
    isFailed,
    message,
  }),
)
