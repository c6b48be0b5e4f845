/*
 * Runs the attendance page in a real browser against a simulated company and checks what an
 * employee sees and can do there. Most tests open the app at the same moment in March 2026, act
 * through accessible names, and read the state of a day from data-day, aria-pressed or its words.
 * Decisions are made directly on the company's data, so the page must hear of them or load again
 * before a change can show. Other tests alter the server's reply, make it fail or switch to
 * another company.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { decide, requestsOf } from '#suite/requests'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { attendanceChanged } from './store'

const day = (name: string | RegExp) => page.getByRole('button', { name })

/**
 * The moment falls on Tuesday 17 March, so the 16th is a finished day and the 20th is still to
 * come.
 */
const march = { as: 'E1001', route: 'my_swipes', now: '2026-03-17T06:00Z' } as const

test('shows each day in words, and the new state after a decision', async () => {
  const { suite } = await openApp(march)
  await expect.element(day('4 March, Holiday, Holi')).toHaveAttribute('data-day', 'holiday')
  await expect.element(day('20 March, Casual Leave, pending')).toHaveAttribute('data-day', 'pending')
  await expect.element(page.getByText('Pending 1')).toBeVisible()

  const company = suite.company('DEMO')
  const asked = requestsOf(company).find(
    ({ employee, module, status }) => employee === 'E1001' && module === 'LMS' && status === 'Pending',
  )!
  decide(company, asked.id, { status: 'Approved', by: 'M1001' })
  // The decision alters only the company's data; this call is what tells the open page to load
  // again.
  attendanceChanged()
  await expect.element(day('20 March, Casual Leave')).toHaveAttribute('data-day', 'leave')

  // One that came while another page was open.
  navigate('home')
  // The page is left and everything under way has ended before the cancellation, so no late answer
  // can bring it in early.
  await untilCalm(suite)
  decide(company, asked.id, { status: 'Cancelled', by: 'E1001' })
  // Ten seconds on is more than the 5000 the page hands over when it renews, so what was held from
  // before no longer serves. Only Date is faked; real timers keep running, which the waiting
  // expectations need.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10_000 })
  onTestFinished(() => void vi.useRealTimers())
  navigate('my_swipes')
  await expect.element(day('20 March')).not.toHaveAttribute('data-day', 'leave')
})

test('as a list the month begins with today, below the holidays and the leave to come', async () => {
  await openApp({ ...march, route: 'holiday_list' })
  // Set while another page is open, because the attendance page picks list or calendar as it
  // renders.
  localStorage.setItem('SwipeConfigValue', 'config2')
  navigate('my_swipes')
  const rows = page.getByRole('main').getByRole('button', { name: /day/ })
  // The list runs backwards and skips coming days without words, so the pending leave on the 20th
  // stands directly above today, with no 18th or 19th between.
  await expect.element(rows.first()).toHaveTextContent(/^20 Friday.*Casual Leave, pending$/)
  await expect.element(rows.nth(1)).toHaveTextContent(/^17 Tuesday.*Today/)
  await expect.element(day(/^15 Sunday/)).toHaveTextContent('Weekly off')
})

test('keeps the chosen days over a change of month, and frees them one by one', async () => {
  await openApp(march)
  await day('23 March').click()
  await day('25 March').click()
  // Two days are joined with "and" though the 24th between them isn't chosen.
  await expect.element(page.getByText('23 and 25 March')).toBeVisible()
  await page.getByRole('button', { name: 'Next month' }).click()
  await day('1 April').click()
  // The two days from March still count while April is on show: 2 + 1 = 3.
  await expect.element(page.getByText('3 days chosen')).toBeVisible()
  await page.getByRole('button', { name: 'Today' }).click()
  await expect.element(day('23 March')).toHaveAttribute('aria-pressed', 'true')
  // A second tap frees this one day; Clear then frees the rest, of which the 25th is looked at.
  await day('23 March').click()
  await page.getByRole('button', { name: 'Clear' }).click()
  await expect.element(day('25 March')).toHaveAttribute('aria-pressed', 'false')
})

test('is walked through with the keyboard, over the end of a month too', async () => {
  await openApp(march)
  await expect.element(day('16 March, Present')).toBeVisible()
  ;(day('17 March').element() as HTMLElement).focus()
  // Down moves a week and right a day: 17 + 7 + 7 = 31, and one more is 1 April, so the calendar
  // has to turn the month and carry the focus along.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowRight}')
  await expect.element(day('1 April')).toHaveFocus()
  // Enter chooses 1 April, and PageUp goes back a month to the same day number. The focus moves,
  // but the one chosen day stays chosen.
  await userEvent.keyboard('{Enter}{PageUp}')
  await expect.element(day('1 March, Weekly off')).toHaveFocus()
  await expect.element(page.getByText('1 day chosen')).toBeVisible()
})

test('a long press tells all about the day, where the company allows it', async () => {
  await openApp(march)
  // With 'n' the right click must bring up no details. The 'y' set afterwards is small on purpose
  // of the check, which ignores case.
  sessionVars.pageNavigationObject!.AttendanceTooltip = 'n'
  await day('16 March, Present').click({ button: 'right' })
  sessionVars.pageNavigationObject!.AttendanceTooltip = 'y'
  // Held for 600 ms, the press counts as a long one and opens the details.
  await day('20 March, Casual Leave, pending').click({ delay: 600 })
  const details = page.getByRole('dialog')
  await expect.element(details.getByRole('heading', { name: 'Friday 20 March' })).toBeVisible()
  await details.getByRole('button', { name: /Casual Leave.*Applied/ }).click()
  await expect.element(details.getByRole('button', { name: 'Cancel request' })).toBeVisible()
  await expect.element(details).toHaveTextContent(/Transaction Details.*20 Mar/)
  await details.getByRole('button', { name: 'Close' }).click()
  // The long press must not also have chosen the day as a tap would.
  await expect.element(day('20 March, Casual Leave, pending')).toHaveAttribute('aria-pressed', 'false')
})

test('a day with two shifts tells of both', async () => {
  await openApp({
    ...march,
    // Two rows share one date, and the evening comes first in the reply, yet the details are
    // expected to tell the morning first.
    prepare: suite =>
      suite.alter('GetEmployeeAttendance', data => {
        const shift = { calDate: '2026-03-16T00:00:00' }
        const morning = { shiftName: 'Morning', shiftIn: '08:00', shiftOut: '12:00', result: 'P' }
        const punches = { inTime: '2026-03-16T07:55:00', outTime: '2026-03-16T12:05:00', workedMinutes: 250 }
        const evening = { shiftName: 'Evening', shiftIn: '16:00', shiftOut: '20:00', result: 'A' }
        return {
          ...(data as object),
          attendance: [
            { ...shift, ...evening },
            { ...shift, ...morning, ...punches },
          ],
        }
      }),
  })
  // One shift present and one absent make the day as a whole a half day. The tap chooses it, and
  // the row that then appears, named by its weekday, opens the details.
  await day('16 March, Half day').click()
  await button(/^Monday/).click()
  const details = page.getByRole('dialog')
  await expect
    .element(details)
    .toHaveTextContent(/Morning.*Present.*8:00 am to 12:00 pm.*7:55 am.*Evening.*Absent.*4:00 pm to 8:00 pm/)
})

test('says what went wrong, keeps the calendar and tries again', async () => {
  // The days must still be drawn when their data fails to come, since the page hands the calendar
  // a month even without any records.
  await openApp({ ...march, prepare: suite => suite.trouble('GetEmployeeAttendance', { status: 500 }) })
  await expect.element(day('17 March')).toBeVisible()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect.element(day('16 March, Present')).toBeVisible()
})

test('the second generation offers each leave type, and counts only where the company wants it', async () => {
  await openApp({ ...march, company: 'NEXT' })
  await expect.element(page.getByText('Present 9')).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'Apply Casual Leave (6)' })).toBeEnabled()
  // The page compares this setting with a capital 'Y', so the small one switches the counts off.
  // The tap on a day makes the page render again and read it.
  sessionVars.pageNavigationObject!.Attendance = 'y'
  await day('24 March').click()
  await expect.element(page.getByText('Present')).toBeVisible()
  // Unlike in the test with days in March and April, a change of month empties the choice for this
  // company.
  await page.getByRole('button', { name: 'Next month' }).click()
  await expect.element(page.getByText('1 day chosen')).not.toBeInTheDocument()
})
