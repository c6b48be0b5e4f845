/*
 * Checks how a month's days are built from the server's records, punches and requests, and that a
 * decision shows once a change is told. The first test runs on the suite's own data in two
 * companies; the others put one made-up answer in place of GetEmployeeAttendance, so that the
 * expected days follow from a few rows. All of them read the result through attendanceMonth.
 */
import { expect, test } from 'vitest'
import { decide, requestsOf } from '#suite/requests'
import { openApp } from '#tests/openApp'
import { attendanceChanged, attendanceMonth } from './store'

test.each(['DEMO', 'NEXT'])('a leave request in %s is pending, then leave', async company => {
  const { suite } = await openApp({ as: 'E1001', company, now: '2026-03-17T06:00Z' })
  const march = await attendanceMonth(2026, 3)
  const statuses = [...march.days.values()].map(({ status }) => status)
  // A Map keeps the order of insertion, so these are the first five days that the answer names.
  expect(statuses.slice(0, 5)).toEqual(['off', 'absent', 'present', 'holiday', 'present'])
  const asked = requestsOf(suite.company(company)).find(
    ({ employee, module, status }) => employee === 'E1001' && module === 'LMS' && status === 'Pending',
  )!
  expect(march.days.get(asked.from)).toMatchObject({ status: 'pending', text: 'Casual Leave, pending' })

  decide(suite.company(company), asked.id, { status: 'Approved', by: 'M1001' })
  // Without this the next call would get the answer kept from less than a minute ago, where the
  // day is still pending.
  attendanceChanged()
  expect((await attendanceMonth(2026, 3)).days.get(asked.from)).toMatchObject({
    status: 'leave',
    text: 'Casual Leave',
  })
})

test('reads a month in any spelling, and leaves out a row without a day', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  const attendance = [
    { CalDate: '2025-02-02T00:00:00', Result: 'WO' },
    { calDate: null, result: 'A' },
  ]
  suite.trouble('GetEmployeeAttendance', { reply: { code: 1, data: { attendance, application: null } } })
  const { days } = await attendanceMonth(2025, 2)
  expect([...days.values()]).toMatchObject([{ date: '2025-02-02', status: 'off' }])
})

test('who only punched out in the morning keeps the punches of the days before', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  const attendance = [
    { calDate: '2025-02-03T00:00:00', inTime: '2025-02-03T09:02:00', outTime: '2025-02-03T18:05:00' },
    { calDate: '2025-02-04T00:00:00', inTime: null, outTime: '2025-02-05T06:03:00' },
  ]
  const employeeSwipeString = ['03T09:02', '03T18:05', '05T06:03'].map(time => ({
    date: `2025-02-${time}:00`,
  }))
  suite.trouble('GetEmployeeAttendance', { reply: { code: 1, data: { attendance, employeeSwipeString } } })
  const { days } = await attendanceMonth(2025, 2)
  // The second record has no inTime, so its calDate stands for the start: the punch of 05T06:03
  // lies between 2025-02-04 and the outTime and counts for the 4th. Those of the 3rd come before
  // that start and stay where they are.
  expect([...days.values()].map(({ swipes }) => swipes.length)).toEqual([2, 1])
})

test('a day whose record tells no times has those of its punches', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  const attendance = ['03', '04', '05'].map(day => ({ calDate: `2025-02-${day}T00:00:00`, result: 'P' }))
  const employeeSwipeString = [
    ['03T09:02', 'In'],
    ['03T13:00', 'Out'],
    ['03T13:40', 'In'],
    ['03T18:05', 'Out'],
    ['04T09:04', 'In'],
    ['04T13:01', 'Out'],
    ['04T13:45', 'In'],
    // A night's shift ends, and the next one begins.
    ['05T06:03', 'Out'],
    ['05T21:58', 'In'],
  ].map(([time, type]) => ({ date: `2025-02-${time}:00`, type }))
  suite.trouble('GetEmployeeAttendance', { reply: { code: 1, data: { attendance, employeeSwipeString } } })
  const { days } = await attendanceMonth(2025, 2)
  const times = [...days.values()].map(({ record }) => [record?.inTime, record?.outTime])
  // The first punch that isn't Out gives the inTime, and the last one gives the outTime if it is
  // Out. The 4th ends with In at 13:45, so it has no outTime; the 5th skips the Out at 06:03 and
  // begins at 21:58.
  expect(times).toEqual([
    ['2025-02-03T09:02:00', '2025-02-03T18:05:00'],
    ['2025-02-04T09:04:00', undefined],
    ['2025-02-05T21:58:00', undefined],
  ])
})
