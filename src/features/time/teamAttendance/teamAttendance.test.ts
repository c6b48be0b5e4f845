/*
 * Drives the team attendance screen in a real browser against a simulated server, and checks the
 * shares of its pie directly. The screen tests open the app as a given user at a given moment, act
 * on it, and then compare what is drawn with the last request that the suite received. Much of it
 * is about which day the screen opens on when the clocks of phone, servers and company differ.
 * Assertions on the page are awaited or polled because the lists and counts arrive after the
 * actions.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { dateToISOLikeButLocal } from '#base/dates'
import { present } from '#base/lookAgain'
import { getServerTime } from '#features/time/attendance/attendance.server'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button } from '#tests/taps'
import { sharesOf } from './figures'

const shift = page.getByLabelText('Shift')
/**
 * Reads the page anew at each call, so `expect.poll` can repeat it until the list has settled.
 */
const names = () => [...document.querySelectorAll('main .long-list b')].map(name => name.textContent)

const now = '2026-03-17T06:00Z'

test('the pie takes a shift’s counts with the whole day’s leave, and has no empty slices', () => {
  const none = {
    shiftName: '',
    inTime: undefined,
    outTime: undefined,
    present: 0,
    absent: 0,
    leave: 0,
    wo: 0,
    ho: 0,
  }
  // For all shifts the total is 3 present + 4 absent + 1 applied = 8, which gives 37.5, 50 and
  // 12.5 percent. For shift 1 it is 3 + 1 = 4, so 75 and 25: the applied leave belongs to the day
  // and counts in full for each shift.
  const shifts = [
    { ...none, shiftID: '1', present: 3 },
    { ...none, shiftID: '2', absent: 4 },
  ]
  const day = { shifts, plannedLeave: 0, appliedLeave: 1, approvedLeave: 0, finalAcceptance: 0 }
  const shares = (id: string) => sharesOf(day, id).map(({ label, value }) => `${label} ${value}`)
  expect(shares('-1')).toEqual(['Present 37.5', 'Absent 50', 'Applied 12.5'])
  expect(shares('1')).toEqual(['Present 75', 'Applied 25'])
  // A total of 0 must give no slices at all rather than shares divided by zero.
  expect(sharesOf({ ...day, shifts: [], appliedLeave: 0 }, '-1')).toEqual([])
})

test('shows who is in today and on a past day; filter and search hold together', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'team_attendance', now })
  // She punches in the app, and hasn't done so.
  await button('Absent 1').click()
  await expect.poll(names).toEqual(['Priya Nair'])
  await expect.element(page.getByRole('figure')).toHaveTextContent(/Present 9\d/)
  await expect.element(page.getByText(/^People counted so far: [1-9]/)).toBeVisible()
  await expect.element(button('Next day')).toBeDisabled()
  await page.getByLabelText('Name or code').fill('rahul')
  await expect.element(page.getByText('Nobody found')).toBeVisible()
  await page.getByLabelText('Name or code').fill('e1001')
  await expect.poll(names).toEqual(['Priya Nair'])
  await button('Clear').click()
  await expect.poll(names).toEqual(['Priya Nair'])

  await shift.selectOptions('General shift')
  await expect.element(page.getByText('9:00 AM – 6:00 PM')).toBeVisible()
  await expect.element(button('Absent 1')).toBeVisible()
  // The dates are compared as text: '2026-02-28' comes before '2026-03', while '2026-03-01' is
  // longer and comes after it, so whoever joined in March is left out.
  const team = suite
    .company('DEMO')
    .people.filter(({ manager, joined }) => manager === 'M1001' && joined < '2026-03').length
  // The whole team is listed again, so choosing a shift has lifted the "Absent" that was pressed
  // at the start.
  await expect.poll(names).toHaveLength(team)

  // A Sunday, on which the whole team has its weekly off. The new date also puts the shift back to
  // all shifts, as the value -1 below shows.
  await page.getByLabelText('Date').fill('2026-03-08')
  await button(`Weekly off ${team}`).click()
  await expect.poll(names).toHaveLength(team)
  await expect.element(shift).toHaveValue('-1')
  expect(suite.last('getMyTeamData')).toEqual({
    Date: '2026-03-08',
    shiftId: '-1',
    PageIndex: '1',
    PageSize: '50',
    AttStatus: '',
  })
})

// The first servers are at 23:30 on the 12th, and the screen follows them back. The second are
// already at 02:00 on the 14th, yet the screen stays on the phone's 13th. The third read 20:30 on
// the 12th, but a lag of 5.5 hours is not taken for an earlier day.
test.each([
  { now: '2027-01-13T00:30', hours: -1, day: '2027-01-12' },
  { now: '2027-01-13T20:30', hours: 5.5, day: '2027-01-13' },
  // The servers run on UTC, wherever the company is.
  { now: '2027-01-13T02:00', hours: -5.5, day: '2027-01-13' },
])(
  'opens at $now on the last day that the company has, too, with its servers $hours hours ahead',
  async ({ now, hours, day }) => {
    const { suite } = await openApp({
      as: 'M1001',
      now,
      prepare: suite =>
        suite.alter('getServerTime', () => ({
          currentDateTime: dateToISOLikeButLocal(new Date(suite.now() + hours * 3_600_000)),
        })),
    })
    navigate('team_attendance')
    await untilCalm(suite)
    await expect.element(page.getByLabelText('Date')).toHaveValue(day)
    expect(suite.last('getMyTeamData').Date).toBe(day)
  },
)

// These times carry no zone, so they are the browser's own. 14 January begins in New York at 05:00
// UTC, which must lie between 08:30 and 12:30 here: the test needs a browser zone between 3.5 and
// 7.5 hours ahead of UTC.
test('who has punched at home and travels east sees the company’s day, and the next one once it begins there', async () => {
  const { suite } = await openApp({ as: 'M1001', now: '2027-01-14T08:30' })
  localStorage.setItem('companyZone_DEMO', '"America/New_York"')
  navigate('team_attendance')
  await untilCalm(suite)
  await expect.element(page.getByLabelText('Date')).toHaveValue('2027-01-13')

  // The next day begins there while it is still the same on the phone.
  suite.setTime(Date.parse('2027-01-14T12:30'))
  // The server's time is fetched for the new moment first; only then does the change of `present`
  // make the open screen look at its day again.
  await getServerTime()
  present.set({ hour: 'next' })
  await untilCalm(suite)
  expect(suite.last('getMyTeamData').Date).toBe('2027-01-14')
})

test('a late clock of the servers leaves the day and the status that were chosen meanwhile', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    now: '2027-01-13T00:30',
    prepare: suite =>
      suite.alter('getServerTime', () => ({
        currentDateTime: dateToISOLikeButLocal(new Date(suite.now() - 3_600_000)),
      })),
  })
  // Keeps the server's time back until `answer()` is called, so the day and the status are chosen
  // before it is known. Two steps back from the 13th give the 11th; the late answer, 23:30 on the
  // 12th, must not move that.
  const answer = suite.hold('getServerTime')
  navigate('team_attendance')
  await button('Previous day').click()
  await button('Previous day').click()
  // Hides the imported `present` for the rest of this test.
  const present = page
    .getByRole('group', { name: 'Attendance status' })
    .getByRole('button', { name: /^Present/ })
  await present.click()
  answer()
  await untilCalm(suite)
  await expect.element(page.getByLabelText('Date')).toHaveValue('2027-01-11')
  await expect.element(present).toHaveAttribute('aria-pressed', 'true')
})

test('a row opens the person’s time card; "Back" leads to the same day and status', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'team_attendance', now })
  await page.getByLabelText('Date').fill('2026-03-08')
  await button(/^Weekly off [1-9]/).click()
  await page
    .getByRole('main')
    .getByRole('button', { name: /Rahul Desai/ })
    .click()
  await expect.element(page.getByRole('status').filter({ hasText: 'Rahul Desai' })).toBeVisible()
  expect(suite.last('getTimeCard')).toMatchObject({ EmployeeCode: 'E1002', endDate: '2026/03/08' })
  await expect.element(page.getByRole('region', { name: 'March 2026' })).toHaveTextContent(/2026\s*8\s*Sun/)
  history.back()
  await expect.element(button(/^Weekly off [1-9]/)).toHaveAttribute('aria-pressed', 'true')
  await expect.element(page.getByLabelText('Date')).toHaveValue('2026-03-08')

  // Going back restores the day and status, whereas opening the screen anew starts from today.
  navigate('home')
  await expect.element(page.getByLabelText('Date')).not.toBeInTheDocument()
  navigate('team_attendance')
  await expect.element(page.getByLabelText('Date')).toHaveValue('2026-03-17')
})

test('a long list goes on with all shifts’ next page after a shift is chosen', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'team_attendance', now })
  await shift.selectOptions('General shift')
  await scrollTo(page.getByText('Nisha Sawant'))
  expect(suite.last('getMyTeamData')).toMatchObject({ shiftId: '-1', PageIndex: '2' })
  // Takes the text of the whole row, not just the name. A person listed twice, say because a page
  // was fetched again, would make the set smaller than the list.
  const rows = [...document.querySelectorAll('main .long-list b')].map(
    name => name.parentElement!.textContent,
  )
  expect(new Set(rows).size).toBe(rows.length)
})

test('a company that hides the shift offers no choice of it', async () => {
  await openApp({ as: 'M1001', company: 'AMBRA', route: 'team_attendance', now })
  await expect.element(page.getByRole('figure')).toBeVisible()
  await expect.element(shift).not.toBeInTheDocument()
})
