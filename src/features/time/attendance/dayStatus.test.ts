/*
 * Checks how a day's result and its requests become one status and one text, and which of several
 * requests speaks for the day. The codes' meanings can be read from the expected texts: 2 is
 * pending, 4 approved, 8 a cancellation that waits.
 */
import { expect, test } from 'vitest'
import { mainRequest, statusOf } from './dayStatus'

const request = (module: string, applicationType: string, status: number, dayPart = '') => ({
  date: '2026-03-17',
  remark: '',
  module,
  applicationType,
  status,
  dayPart,
})
const leave = (status: number, dayPart = 'Full Day') => request('LMS', 'Casual Leave', status, dayPart)

// Not every approved request changes the mark: outdoor duty turns an absence into "approved",
// while a shift change or a short leave leaves it "absent". A day off or a holiday keeps its mark
// even with leave on it.
test.each([
  ['HD', undefined, 'half', 'Half day'],
  ['P', leave(4, 'First Half'), 'mixed', 'Casual Leave, First Half, Present'],
  [undefined, leave(13), 'leave', 'Casual Leave'],
  ['A', leave(10), 'leave', 'Casual Leave'],
  [undefined, leave(8), 'pending', 'Casual Leave, cancellation pending'],
  ['A', leave(9), 'absent', 'Absent'],
  ['WO', leave(4), 'off', 'Casual Leave, Weekly off'],
  ['H', leave(2), 'holiday', 'Casual Leave, pending, Holiday'],
  ['A', request('TNA', 'Outdoor duty', 4), 'approved', 'Outdoor duty, approved'],
  [undefined, request('TNA', 'Work from home', 6), 'approved', 'Work from home, approved'],
  ['A', request('TNA', 'Shift change', 4), 'absent', 'Shift change, approved, Absent'],
  ['A', request('TNA', 'Short leave', 4), 'absent', 'Short leave, approved, Absent'],
  ['P', request('TNA', 'Extra time', 4), 'present', 'Extra time, approved, Present'],
  ['P', request('TNA', 'Regularization', 4), 'present', 'Regularization, approved, Present'],
] as const)('%s with %j is %s', (result, application, status, text) => {
  // `toEqual` passes over undefined properties, so an `also` with a value would fail here.
  expect(statusOf({ result }, application && [application])).toEqual({ status, text })
})

test('a day at work for which something waits counts as both', () => {
  const { status, also } = statusOf({ result: 'P' }, [request('TNA', 'Extra time', 2)])
  expect([status, also]).toEqual(['pending', 'present'])
})

test('a half day of leave is told beside the request that waits for the rest', () => {
  const applications = [leave(4, 'First Half'), request('TNA', 'Outdoor duty', 2)]
  expect(statusOf({}, applications)).toEqual({
    status: 'pending',
    text: 'Outdoor duty, pending, Casual Leave, First Half',
  })
})

test('a refused request hides none that stands', () => {
  // A refused request gives way to the approved one after it, but not to one with status 3.
  expect(mainRequest([leave(5), leave(4)])).toEqual(leave(4))
  expect(mainRequest([leave(5), leave(3)])).toEqual(leave(5))
  expect(mainRequest([])).toBeNull()
})
