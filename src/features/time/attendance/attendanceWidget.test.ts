/*
 * Runs the app against a simulated company and checks the attendance card on the home page: its
 * state, its buttons and what it asks of the server. `openApp` starts the app at a given time and
 * hands back the `suite`, through which a test counts requests, holds or refuses answers and adds
 * punches. Where a test opens the app again, it passes the same `suite` on, so that the punches
 * made so far are still there at the later hour.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { addRequest } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { punchesOf } from '#suite/time/punch'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'

test("shows today's state at home and leads to the calendar", async () => {
  const { suite } = await openApp({ as: 'E1001', now: '2026-03-15T06:00Z' })
  const widget = page.getByRole('region', { name: 'Attendance' })
  await expect.element(widget.getByText('Weekly off')).toBeVisible()
  expect(suite.last('GetEmployeeAttendance')).toMatchObject({
    AttendanceDate: '2026-03-15',
    Dashboard: 'true',
  })
  await untilCalm(suite)
  // Counted only once the requests have settled. The number must be the same after the calendar
  // has opened, which therefore has to make do with what was already fetched for the home page.
  const asked = suite.asked('GetEmployeeAttendance').length
  await widget.getByRole('button', { name: 'Regularize' }).click()
  await sees('Please choose a date to regularize.')
  await expect.element(page.getByRole('heading', { name: 'March 2026' })).toBeVisible()
  await untilCalm(suite)
  expect(suite.asked('GetEmployeeAttendance')).toHaveLength(asked)
})

test("yesterday's state is never shown as today's", async () => {
  const { suite } = await openApp({ as: 'E1001', now: '2026-03-15T06:00Z' })
  await keepSignedIn(suite)
  const widget = page.getByRole('region', { name: 'Attendance' })
  await expect.element(widget).toHaveTextContent('Weekly off')
  navigate('holiday_list')
  await expect.element(widget).not.toBeInTheDocument()
  await comeBack(suite, 24 * 60)
  // With the answer held back, the card can draw only what it remembers. Its constructor takes the
  // remembered state only on the date on which it was stored, so that of 15 March must not appear
  // on the 16th.
  const tellMonth = suite.hold('GetEmployeeAttendance')
  navigate('home')
  await expect.element(widget).toBeVisible()
  expect(widget.element().textContent).not.toContain('Weekly off')
  tellMonth()
  await expect.element(widget).toHaveTextContent('Not in yet')
})

test('a night’s shift is one day at work, on both cards and in the calendar', async () => {
  const night = '2027-01-06'
  const punch = (suite: Suite, type: 'PUNCHIN' | 'PUNCHOUT', time: string) =>
    punchesOf(suite.company('DEMO')).push({
      ...{ employee: 'E1001', latitude: 0, longitude: 0, address: '' },
      ...{ type, time: Date.parse(time) },
    })
  const { suite } = await openApp({
    as: 'E1001',
    now: '2027-01-07T02:00:00',
    prepare(suite) {
      addRequest(suite.company('DEMO'), {
        ...{ employee: 'E1001', module: 'TNA', subModule: 'ShiftChange', status: 'Approved' },
        ...{ applied: suite.now(), from: night, to: night, details: { shift: '4' } },
      })
      punch(suite, 'PUNCHIN', `${night}T21:55`)
    },
  })
  const widget = page.getByRole('region', { name: 'Attendance' })
  // At 02:00 the last punch is 4 h 5 min old, less than the 6 hours of `longestBreak`, so `dayIn`
  // stays with the latest day that has punches. That is the 6th, which the card calls Yesterday.
  await expect.element(widget).toHaveTextContent(/Yesterday.*Present.*In.*9:55 pm/s)
  await expect.element(page.getByRole('button', { name: 'Punch out' })).toBeVisible()

  // At 15:00 this punch is 8 h 55 min old and an Out, so the night is over and the card turns to
  // the 7th. "Not in yet" needs a day without punches: the one at 06:05 has to count for the 6th.
  punch(suite, 'PUNCHOUT', '2027-01-07T06:05')
  await openApp({ as: 'E1001', suite, now: '2027-01-07T15:00:00' })
  await expect.element(widget).toHaveTextContent('Not in yet')
  await expect.element(page.getByRole('region', { name: 'Punch' })).toHaveTextContent('No punches yet')
  await widget.getByRole('link', { name: 'Calendar' }).click()
  await expect.element(page.getByRole('button', { name: /^6 January.*Present/ })).toBeVisible()
})

test('who is back from lunch has not left, until the day is over', async () => {
  const punch = (type: 'PUNCHIN' | 'PUNCHOUT', time: string) => ({
    ...{ employee: 'E1001', latitude: 0, longitude: 0, address: '' },
    ...{ type, time: Date.parse(`2027-01-07T${time}`) },
  })
  const { suite } = await openApp({
    as: 'E1001',
    now: '2027-01-07T13:30:00',
    prepare: suite =>
      punchesOf(suite.company('DEMO')).push(punch('PUNCHIN', '09:05'), punch('PUNCHOUT', '13:02')),
  })
  const widget = page.getByRole('region', { name: 'Attendance' })
  await expect.element(widget).toHaveTextContent(/Out\s*1:02 pm/)
  punchesOf(suite.company('DEMO')).push(punch('PUNCHIN', '13:47'))
  await openApp({ as: 'E1001', suite, now: '2027-01-07T14:00:00' })
  // The first way in of the day stays, and 13:02 is no longer a way out once the punch at 13:47
  // has followed it.
  await expect.element(widget).toHaveTextContent(/In\s*9:05 am/)
  await expect.element(widget).not.toHaveTextContent(/Out\s*1:02/)
  // A day later no other way out has come, so the calendar tells 13:02 again as the last one
  // known.
  await openApp({ as: 'E1001', suite, now: '2027-01-08T09:00:00', route: 'my_swipes' })
  await page.getByRole('button', { name: /^7 January/ }).click({ button: 'right' })
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Out\s*1:02 pm/)
})

test('has neither state nor legend in the second generation', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', now: '2026-03-15T06:00Z' })
  const widget = page.getByRole('region', { name: 'Attendance' })
  await expect.element(widget.getByRole('button', { name: 'Regularize' })).toBeVisible()
  // Both checks for absence need the button above as a sign that the card is drawn, or they would
  // pass on an empty page. The legend's button is part of the state, which stays hidden as long as
  // `readFields` hasn't found "SwipeStatus".
  expect(widget.getByRole('button', { name: /Legend/ }).elements()).toHaveLength(0)
  expect(suite.asked('attendanceFieldConfig')).toHaveLength(0)
})

test('says so when the company’s fields are refused', async () => {
  await openApp({ as: 'E1001', prepare: suite => suite.trouble('attendanceFieldConfig', { refuse: '' }) })
  await expect.element(page.getByText('Unable to fetch details, please try again')).toBeVisible()
})
