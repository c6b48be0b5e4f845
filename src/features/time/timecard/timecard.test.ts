/*
 * Checks the time card from its date helpers up to the whole page, as an employee and as a
 * manager. The page tests run the app against a simulated server whose answers can be held back,
 * failed or cut off, and then look at the page and at the requests that were sent. The main
 * concern is that the days shown belong to the person named above them.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { personOf } from '#suite/company'
import { attendanceOn } from '#suite/time/attendance'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'
import { toldTime } from '#ui/dayName'
import { byMonth, defaultRange } from './card'

const month = (name: string) => page.getByRole('region', { name })
const search = page.getByRole('combobox', { name: 'Search employee' })

/**
 * Filling the dates sends nothing by itself; the card is asked for when "Show" is pressed and both
 * dates pass.
 */
async function show(from: string, to: string) {
  await page.getByLabelText('From').fill(from)
  await page.getByLabelText('To').fill(to)
  await button('Show').click()
}

// February decides the start: 31 days before 1 March is 29 January in 2023, but 30 January in the
// leap year 2024.
test.each([
  ['2023-03-01', '2023-01-29', '2023-02-28'],
  ['2024-03-01', '2024-01-30', '2024-02-29'],
  ['2024-01-15', '2023-12-15', '2024-01-14'],
])('on %s the card runs from %s to %s', (today, from, to) =>
  expect(defaultRange(today)).toEqual({ from, to }),
)

test('days are sorted into their months, the newest first, and the same month of two years stays apart', () => {
  const months = byMonth(['2024-01-02', '2023-01-05', '2024-01-01'].map(date => ({ date })))
  expect(months).toEqual([
    { month: '2024-01', list: [{ date: '2024-01-02' }, { date: '2024-01-01' }] },
    { month: '2023-01', list: [{ date: '2023-01-05' }] },
  ])
})

test('an employee reads her own card from the tabs, and picks another range', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'my_swipes' })
  await page.getByRole('link', { name: 'Timecard' }).click()
  await expect.element(page.getByText('Priya Nair (E1001)')).toBeVisible()
  await expect.element(page.getByRole('link', { name: 'Holidays' })).toBeVisible()
  const company = suite.company('DEMO')
  // The 25th is the oldest of the 31 days asked for, so it appears only once the list has grown
  // past its first ten. The expected times come from the suite's own record of that day.
  const { inTime, outTime } = attendanceOn(company, personOf(company, 'E1001'), '2026-11-25').record
  // The matcher folds the page's whitespace into plain spaces, so the no-break spaces in the
  // expected text have to become plain ones too.
  await expect
    .element(month('November 2026'))
    .toHaveTextContent(
      `25 Wed ${toldTime(inTime!)} – ${toldTime(outTime!)}General shift`.replaceAll('\u00a0', ' '),
    )
  expect(suite.last('getTimeCard')).toEqual({
    startDate: '2026/11/25',
    endDate: '2026/12/25',
    EmployeeCode: 'e1001',
  })

  await show('2026-10-09', '2026-10-01')
  await sees('The start date cannot be after the end date.')
  await show('2019-01-01', '2026-10-01')
  await expect.element(page.getByText('This is before your date of joining.')).toBeVisible()
  // The one request is that of opening the page: neither the reversed range nor the one before her
  // joining was sent.
  expect(suite.asked('getTimeCard')).toHaveLength(1)
  await show('2026-10-05', '2026-10-05')
  await month('October 2026').getByText('General shift').click()
  await expect.element(page.getByText('Swipes')).toBeVisible()
  await expect.element(month('November 2026')).not.toBeInTheDocument()
  await expect.element(search).not.toBeInTheDocument()
})

test('a search that comes late moves no field', async () => {
  // Does nothing until `prepare` puts the function there that lets the held answer go.
  let release = () => {}
  const { suite } = await openApp({
    as: 'M1001',
    route: 'timecard',
    prepare(suite) {
      release = suite.hold('dropDownStatus')
    },
  })
  await untilCalm(suite)
  const from = page.getByLabelText('From')
  await expect.element(from).toBeVisible()
  await expect.element(search).not.toBeInTheDocument()
  // For a user with a team, the search is laid out invisibly while the answer is awaited. Its
  // showing up must therefore leave the fields at exactly the same height.
  const { top } = from.element().getBoundingClientRect()
  release()
  await expect.element(search).toBeVisible()
  expect(from.element().getBoundingClientRect().top).toBe(top)
})

test('a manager reads a reportee’s card, and never his own days under her name', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'timecard' })
  await expect.element(month('December 2026')).toBeVisible()
  await expect.element(page.getByRole('link', { name: 'Holidays' })).not.toBeInTheDocument()
  // Set after his own card has loaded, so that it strikes the request for hers. Once the failure
  // is dismissed, his December must be gone and not stand under her name.
  suite.trouble('getTimeCard', { status: 500 })
  await search.fill('pri')
  await expect.element(page.getByRole('option')).toHaveTextContent(/Priya Nair/)
  await page.getByRole('option', { name: /Priya Nair/ }).click()
  await expect.element(page.getByText('Unable to fetch time card data, please try again.')).toBeVisible()
  await button('Cancel').click()
  await expect.element(page.getByText('No data found')).toBeVisible()
  await expect.element(month('December 2026')).not.toBeInTheDocument()

  await show('2026-10-05', '2026-10-06')
  await expect.element(month('October 2026')).toBeVisible()
  expect(suite.last('getTimeCard').EmployeeCode).toBe('E1001')
  await button('Leave card').click()
  const leave = page.getByRole('dialog', { name: /^Leave card, Priya Nair/ })
  await expect.element(leave).toHaveTextContent(/Casual Leave/)
  expect(suite.last('getOasleavecard').employeeCode).toBe('E1001')
  await button('Close').click()
  // Removing her only clears the choice; the card changes back to his with the "Show" that
  // follows.
  await button(/^Remove Priya/).click()
  await button('Show').click()
  await expect.element(page.getByText('Sanjay Kulkarni (M1001)')).toBeVisible()
  // His own code is sent as the login holds it, in small letters, while hers was sent as the
  // search returned it.
  await expect.poll(() => suite.last('getTimeCard').EmployeeCode).toBe('m1001')
})

test('a link names whose card it shows by the code alone', async () => {
  await openApp({ as: 'M1001', route: 'timecard/E1003/2027-01-02', now: '2027-01-04T04:00Z' })
  await expect.element(button('Remove Anita Joseph')).toBeVisible()
  await expect.element(page.getByRole('status')).toHaveTextContent(/^Anita Joseph/)
  // The link's day is the last of the range, 3 December to 2 January, so the first "Sat" in the
  // list is 2 January.
  await page.getByText('Sat', { exact: true }).first().click()
  await page.getByRole('link', { name: 'Mark attendance' }).click()
  await expect.element(page.getByRole('heading', { name: '1 person' })).toBeVisible()
  await expect.element(page.getByRole('heading', { name: 'Sat 2 January 2027' })).toBeVisible()
})

test('without a network a time card says so in its place, and comes once the network is back', async () => {
  const { online } = await openApp({ as: 'E1001', route: 'timecard' })
  await expect.element(month('December 2026')).toBeVisible()
  online(false)
  await button('Show').click()
  await sees('Check your connection, then try again.')
  // The card has to come back by itself, with no press on "Show" or "Retry".
  online(true)
  await expect.element(month('December 2026')).toBeVisible()
})
