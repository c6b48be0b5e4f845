/*
 * Runs the roster end to end in a browser, against a suite that plays the server. Each test opens
 * the app at the same fixed moment, taps through it by visible names and checks what the page
 * shows or what was asked. A test can hold an answer, alter it or make it fail, and has to arrange
 * that before the step that sends the request. Numbers in button names count people: "General
 * shift 9" means that nine of the manager's eleven have that shift on the day shown.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn, movesOnReturn, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, card, sees, told } from '#tests/taps'

const text = (content: string) => page.getByText(content, { exact: false })
const heading = (name: string) => page.getByRole('heading', { name })
/**
 * A row's name begins with the person's name and goes on after a space, so the pattern is tied to
 * the start. The name goes into it unescaped.
 */
const row = (name: string) => button(new RegExp(`^${name} `))
/**
 * In rosterPerson the code stands in a small element inside the span, while the shift's small
 * element stands outside and is left out. This reads the page at once, so tests poll it where rows
 * are still to come.
 */
const codes = () => [...document.querySelectorAll('.roster-row span > small')].map(code => code.textContent)
const pick = (day: string) => page.getByLabelText('Date').fill(day)

/**
 * A Tuesday. The first request reaches 30 days either way, from 15 February to 16 April, and the
 * tests pick days inside and beyond these ends.
 */
const now = '2026-03-17T06:00Z'
const open = (as = 'M1001') => openApp({ as, route: 'mark_attendance', now })

/**
 * Leaves the search open, with its result applied. The count on the last button is part of its
 * name, so the step fails unless every name was taken.
 */
async function searchFor(...names: string[]) {
  await button('Search').click()
  await expect.element(page.getByRole('combobox')).toHaveFocus()
  for (const name of names) {
    await page.getByRole('combobox').fill(name)
    await page.getByRole('option', { name: new RegExp(`^${name} `) }).click()
  }
  await button(`Search (${names.length})`).click()
}

/** The photos that rows are drawn with. No server has them here, so they soon give way to initials. */
function watchPhotos() {
  // The set keeps an address after its image has left the page, so a late check still finds it.
  const photos = new Set<string | null>()
  const observer = new MutationObserver(() => {
    for (const image of document.querySelectorAll('.roster-row img')) photos.add(image.getAttribute('src'))
  })
  // Reports added elements, but not a new src on an image that already stands there.
  observer.observe(document.body, { childList: true, subtree: true })
  onTestFinished(() => observer.disconnect())
  // A function, so that each poll sees what has been gathered by then.
  return () => [...photos]
}

test('the menu opens the roster at once, and it comes with all its pages and photos', async () => {
  const { suite } = await openApp({
    as: 'H1001',
    route: 'holiday_list',
    now,
    prepare: suite => suite.trouble('fetchShiftWiseResourceCount', { status: 500 }),
  })
  // Has to start before the launch, or the first images could come and go unseen.
  const photos = watchPhotos()
  const answer = suite.hold('fetchRosterDetails')
  launch('fetchRosterDetails')
  await expect.element(page.getByRole('main').getByRole('status', { name: 'Loading' })).toBeVisible()
  // The roster is still held here, so the failure of the shifts has to show without waiting for
  // it.
  await expect.element(text('Error in fetching roster shift details, please try again.')).toBeVisible()
  await button('Retry').click()
  answer()
  await expect.poll(codes).toContain('C2060')
  // fetchWholeRoster goes on after a full page of 30. Three requests mean that pages 1 and 2 were
  // full and page 3 was short or brought nobody new.
  expect(suite.asked('fetchRosterDetails').map(({ body }) => body.PageIndex)).toEqual(['1', '2', '3'])
  expect(suite.last('fetchRosterDetails')).toMatchObject({
    FromDate: '15/02/2026',
    ToDate: '16/04/2026',
    PageSize: 30,
  })
  await expect.poll(photos).toContain('/suite/files/stored/worker0.png?sig=demo')
})

test('follows the calendar and what others have changed, without a word where that fails', async () => {
  const { suite } = await open()
  await keepSignedIn(suite, 'M1001')
  await button('Next day').click()
  await button('Previous day').click()
  await expect.element(button('General shift 9')).toBeVisible()
  expect(await movesOnReturn(suite)).toEqual([])

  suite.alter('fetchRosterDetails', ({ Table2 }) => {
    Table2.EmployeeList[0].EmployeeName = 'Priya Menon'
  })
  // The new name is only in answers from now on, so it can't show unless the return fetches the
  // roster again.
  await comeBack(suite)
  await expect.element(text('Priya Menon')).toBeVisible()
  // The time away is in minutes: one day moves the roster from 17 to 18 March.
  await comeBack(suite, 24 * 60)
  await expect.element(heading('Wed 18 March 2026')).toBeVisible()

  // One person's month does so too, and has all its shifts.
  await row('Priya Menon').click()
  // Fourteen days after 18 March is 1 April, so the month on the page has to become April.
  await comeBack(suite, 14 * 24 * 60)
  await expect.element(button('30 April, General shift')).toBeVisible()
  await expect.element(text('The roster is not up to date')).not.toBeInTheDocument()
})

test('asks only for days beyond either end, and stays on its day where that fails', async () => {
  const { suite } = await open()
  await button('Calendar').click()
  await button('22 March').click()
  await expect.element(button('No shift 11')).toBeVisible()
  // 22 March lies between 15 February and 16 April, so the first answer covers it and no second
  // request may go out.
  expect(suite.asked('fetchRosterDetails')).toHaveLength(1)

  await pick('2026-01-13')
  await expect.element(button('General shift 9')).toBeVisible()
  // The start moves back to the picked day, while the end stays at 16 April.
  expect(suite.last('fetchRosterDetails')).toMatchObject({ FromDate: '13/01/2026', ToDate: '16/04/2026' })

  suite.trouble('fetchRosterDetails', { refuse: 'No' })
  await pick('2026-06-02')
  await expect.element(text('Error in fetching roster data, please try again.')).toBeVisible()
  await button('Ok').click()
  await expect.element(heading('Tue 13 January 2026')).toBeVisible()
  // The same day again, now answered: a refusal must not keep the day from being asked for later.
  await pick('2026-06-02')
  await expect.element(heading('Tue 2 June 2026')).toBeVisible()
  await expect.element(button('General shift 9')).toBeVisible()

  // The earliest day that the picker offers doesn't end the roster.
  await pick('2025-09-18')
  await button('Previous day').click()
  await expect.element(heading('Wed 17 September 2025')).toBeVisible()
})

test('begins with the cycle’s first day, also where that lies beyond the usual days', async () => {
  await openApp({
    as: 'M1001',
    route: 'mark_attendance',
    now,
    prepare: suite =>
      suite.alter('fetchRosterDetails', reply => {
        // The roster's cycleStart is read from this field. 4 May is after 16 April, where the
        // usual request ends, so the people's shifts must be fetched beyond that too.
        reply.Table1 = [{ FromDate: '2026-05-04T00:00:00' }]
      }),
  })
  await expect.element(heading('Mon 4 May 2026')).toBeVisible()
  await expect.element(button('General shift 9')).toBeVisible()
})

test('after a change, a late roster leaves the next selection alone, and a missing one is told', async () => {
  const { suite } = await open()
  const giveNights = async (name: string) => {
    await button('Multi Select').click()
    await page.getByRole('checkbox', { name }).click()
    await button(/^Night shift/).click()
    await button('Apply').click()
  }
  // Requests from the opening must be over, or the hold below could catch one of them instead of
  // the refresh after the change.
  await untilCalm(suite)
  const release = suite.hold('fetchRosterDetails')
  await giveNights('Priya Nair')
  await told('Shift assign successfully')
  await button('Multi Select').click()
  await page.getByRole('checkbox', { name: 'Rahul Desai' }).click()
  // The refresh arrives while a second selection is open with one tick. The next two checks want
  // both: the new shift in the roster and the tick still there.
  release()
  await expect.element(button('Night shift 1')).toBeVisible()
  await expect.element(text('(1)')).toBeVisible()
  await button('Cancel').click()

  // Only the refresh fails, not the change. So success is told first, then the error, and
  // outdatedLine stays on the page until the retry works.
  suite.trouble('fetchRosterDetails', { status: 500 })
  await giveNights('Rahul Desai')
  await told('Shift assign successfully')
  await told('Error in fetching roster details', 'Cancel')
  await expect.element(text('The roster is not up to date')).toBeVisible()
  await button('Retry').click()
  // Two by now: the night shift given before the failed refresh and the one given earlier.
  await expect.element(button('Night shift 2')).toBeVisible()
  await expect.element(text('The roster is not up to date')).not.toBeInTheDocument()
})

test('a shift whose answer got lost shows in the roster', async () => {
  const { suite } = await open()
  await button('Multi Select').click()
  await page.getByRole('checkbox', { name: 'Priya Nair' }).click()
  // The change reaches the suite but its answer doesn't come back. The app still has to tell
  // success, and the count of 1 comes from the roster.
  suite.trouble('applyRosterShift', { isLost: true })
  await button(/^Night shift/).click()
  await button('Apply').click()
  await told('Shift assign successfully')
  await expect.element(button('Night shift 1')).toBeVisible()
})

test('a roster that was on its way at the log-out leaves the next one alone', async () => {
  const prepare = (suite: Suite) => suite.hold('fetchShiftWiseResourceCount')
  await openApp({ as: 'M1001', route: 'mark_attendance', now, prepare })
  await expect.element(row('Priya Nair')).toBeVisible()
  // The next login's token takes its time.
  let release = () => {}
  const { suite } = await openApp({
    as: 'M1001',
    route: 'mark_attendance',
    now,
    prepare(suite) {
      release = suite.hold('getMServiceTokenKelvoToken')
    },
  })
  // With the token held, whatever the first login left under way can arrive before the second
  // roster does. Releasing earlier would let the new rows cover up a mix-up.
  await untilCalm(suite)
  release()
  await expect.element(row('Priya Nair')).toBeVisible()
})

test('a manager without people reads why', async () => {
  // Given to both requests, so neither people nor shifts come. The message has to reach the page
  // as the reason.
  const reply = { Code: 0, Message: 'Your team starts in June.' }
  await openApp({
    as: 'M1001',
    route: 'mark_attendance',
    now,
    prepare: suite => {
      suite.trouble('fetchRosterDetails', { reply })
      suite.trouble('fetchShiftWiseResourceCount', { reply })
    },
  })
  await expect.element(text('No employees found')).toBeVisible()
  await expect.element(text('Your team starts in June.')).toBeVisible()
})

test('the roster stands there while its shifts fail, and they can be asked for again', async () => {
  await openApp({
    as: 'M1001',
    route: 'mark_attendance',
    now,
    prepare: suite => suite.trouble('fetchShiftWiseResourceCount', { status: 500 }),
  })
  await told('Error in fetching roster shift details, please try again.', 'Cancel')
  await expect.element(row('Priya Nair')).toBeVisible()
  // outdatedLine chooses this text when the roster itself is up to date and just the shifts are
  // missing.
  await expect.element(text('The shifts did not load')).toBeVisible()
  await button('Retry').click()
  await expect.element(button('General shift 9')).toBeVisible()
  await expect.element(text('The shifts did not load')).not.toBeInTheDocument()
})

test('narrows by codes, attributes and shift, and keeps it all for the next visit', async () => {
  await open()
  await searchFor('Priya', 'Imran', 'Vikram')
  // The rows keep the roster's order, not the order in which the names were searched.
  await expect.poll(codes).toEqual(['E1001', 'E1004', 'E1006'])
  await button('Close search').click()
  // The search counts as one filter, whatever its number of codes; the attribute makes it two.
  await button('Filter, 1').click()
  await button('Production').click()
  await expect.element(text('Filters (2)')).toBeVisible()
  await button('Apply').click()
  await expect.poll(codes).toEqual(['E1001', 'E1006'])
  await button('Next day').click()
  await button('General shift 1').click()

  navigate('holiday_list')
  // Waits until the old rows are gone, so that the checks after the launch can't be met by them.
  await expect.poll(codes).toEqual([])
  await launch('fetchRosterDetails')
  await expect.element(button('All 2')).toBeVisible()
  await expect.element(heading('Wed 18 March 2026')).toBeVisible()
  // Of the two people left by search and attribute, the shift chosen before leaving still hides
  // one.
  expect(codes()).toEqual(['E1001'])

  await button('Filter, 2').click()
  await button('Clear search').click()
  await button('Apply').click()
  await expect.element(button('All 6')).toBeVisible()
  await button('Filter, 1').click()
  await button('Clear all').click()
  await expect.element(text('Filters (0)')).toBeVisible()
  // Closed without Apply: clearing all has to take effect by itself.
  await button('Close').click()
  await expect.element(button('All 11')).toBeVisible()
})

test('closing the search without its last code brings everybody back', async () => {
  await open()
  await searchFor('Priya')
  await expect.poll(codes).toEqual(['E1001'])
  await button('Remove E1001').click()
  // Search isn't pressed again after the last code is removed, so closing alone must lift the
  // narrowing.
  await button('Close search').click()
  await expect.element(button('All 11')).toBeVisible()
})

test('a long press starts a selection that taps and the header go on with, and another day ends', async () => {
  await open()
  // The right click stands for a long press. It selects this row, and swapping is offered while
  // just one person is selected.
  await row('Priya Nair').click({ button: 'right' })
  await button('Swap Pattern').click()
  await expect.element(page.getByRole('table')).toHaveTextContent(/Sun 22 March 2026\s*No shift/)
  await button('Close').click()
  // In a selection begun by a long press, a plain tap on a row adds the person instead of opening
  // them.
  await row('Rahul Desai').click()
  await expect.element(text('2 selected')).toBeVisible()
  await expect.element(button('Swap Pattern')).not.toBeInTheDocument()
  await expect.element(button('All 11')).toBeDisabled()
  await button('Select all').click()
  await expect.element(text('(11)')).toBeVisible()
  await button('Next day').click()
  await expect.element(button('Multi Select')).toBeVisible()
  await expect.element(text('11 selected')).not.toBeInTheDocument()

  await button('Shift details').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/9:00 am.*1\. First shift/)
})

test('after the button, a tap on a name opens the person, and the way back finds the ticks', async () => {
  await open()
  await button('Multi Select').click()
  for (const name of ['Priya Nair', 'Rahul Desai']) await page.getByRole('checkbox', { name }).click()
  // Here the selection began with the button, so a tap on the row opens the person and only the
  // checkbox ticks.
  await row('Anita Joseph').click()
  await sees('Tap the days whose shift you want to change.')
  history.back()
  await sees('(2)')
  await expect.element(page.getByRole('checkbox', { name: 'Rahul Desai' })).toBeChecked()
})

test('a team’s page shows a change to all its members, also those that a search hides', async () => {
  const { suite } = await open()
  await searchFor('Vikram')
  await expect.poll(codes).toEqual(['E1004'])
  await button('Teams').click()
  await page.getByRole('checkbox', { name: 'Maintenance and stores' }).click()
  // Set after the search has its rows, so that the failure meets the request of the team's page.
  suite.trouble('fetchRosterDetails', { status: 500 })
  await button('Show teams').click()
  await page.getByRole('heading', { name: 'Maintenance and stores' }).click()
  await button('Retry').click()
  await expect.element(text('Vikram Shetty')).toBeVisible()
  await button('Apply Shift').click()
  await expect.element(text('1 Teams')).toBeVisible()
  await button('Night shift').click()
  await button('Apply').click()
  await expect.element(text('Shift assign successfully to 3 employees.')).toBeVisible()
  await button('Ok').click()
  // The code is the team's, not an employee's, and from says so. One code therefore reaches three
  // people.
  expect(suite.last('applyRosterShift')).toMatchObject({ EmployeeCodes: '12', from: 'team' })
  await expect.poll(() => page.getByRole('main').getByText('Night shift').elements()).toHaveLength(3)
})

test('one person’s month: days in a row get a shift together and the others after them, and a held day shows its own month’s punches', async () => {
  const { suite } = await open()
  await row('Priya Nair').click()
  // Tapped out of order on purpose. 23 and 24 March form a run and go first; 26 March stays
  // selected for the next round.
  for (const day of [24, 23, 26]) await button(`${day} March, General shift`).click()
  await button('First shift').click()
  await expect.element(text('1 Employees: Priya Nair, 23 Mar – 24 Mar 2026')).toBeVisible()
  await button('Apply').click()
  await button('Ok').click()
  await expect.element(button('24 March, First shift')).toBeVisible()
  await expect.element(button('26 March, General shift')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(text('26 Mar 2026')).toBeVisible()

  await button('30 March, General shift').click()
  await expect.element(text('The other days come next: only days in a row change together.')).toBeVisible()
  // Looked up inside the dialog, because the page behind it can offer shifts under the same names.
  // 26 and 30 March aren't neighbours, so this round changes the 26th alone.
  await button('Apply Shift').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Second shift' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Apply' }).click()
  await button('Ok').click()
  await expect.element(button('26 March, Second shift')).toHaveAttribute('aria-pressed', 'false')
  await expect.element(button('30 March, General shift')).toHaveAttribute('aria-pressed', 'true')

  await button(/March, General shift, Casual Leave, pending$/).click()
  await expect.element(text('Casual Leave, pending')).toBeVisible()

  await button('Previous month').click()
  await expect.element(button('2 February, General shift')).toBeVisible()
  await button('Next month').click()
  // Counted after March is back on the page: holding a day must show its punches from what has
  // already come, without another request.
  const asked = suite.asked('GetEmployeeAttendance').length
  await button('3 March, General shift').click({ button: 'right' })
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Tuesday 3 March.*Punches/)
  expect(suite.asked('GetEmployeeAttendance')).toHaveLength(asked)
  expect(suite.last('GetEmployeeAttendance').EmployeeCode).toBe('E1001')
  await button('Close').click()
  await page.getByRole('link', { name: /Priya Nair/ }).click()
  // The person's page shows the roster's day, 17 March, and not the 3 March that was held.
  await expect.element(page.getByRole('main')).toHaveTextContent(/Tue 17 March 2026.*General shift/)
})

test('a shift change that the manager has just approved shows in the roster', async () => {
  await open()
  await row('Imran Sheikh').click()
  const asked = button(/March, (First|Second) shift, Shift change, pending$/)
  await expect.element(asked).toBeVisible()
  // The test doesn't fix the day or the shift but reads them from the label: "24 March, First
  // shift, …" gives "24" and "First". This must happen before the page is left.
  const [, day, before] = /^(\d+) March, (\w+)/.exec(asked.element().ariaLabel!)!
  navigate('approvals')
  await button(/^Imran Sheikh .*Shift change/).click()
  await button('Approve', card(/^Imran Sheikh, Shift change/)).click()
  await sees('The request has been approved.')
  history.back()
  const after = before === 'First' ? 'Second' : 'First'
  await expect.element(button(`${day} March, ${after} shift, Shift change, approved`)).toBeVisible()
})

test('a shift that was begun for some days of a person comes back with these days, and for no others', async () => {
  const { suite } = await open()
  // Exact, since a looser match would also take other labels that contain "to".
  const to = page.getByLabelText('To', { exact: true })
  await row('Priya Nair').click()
  await button('Next month').click()
  for (const day of [7, 8]) await button(`${day} April, General shift`).click()
  await button('Apply Shift').click()
  await to.fill('2026-04-20')
  await startAgain({ as: 'M1001', route: 'employeeRosterDetails/E1001', now, suite })
  await expect.element(button('8 April, General shift')).toHaveAttribute('aria-pressed', 'true')
  // Takes 7 April out, which leaves 8 April alone. The begun shift belonged to both days, so its
  // end of 20 April must not appear.
  await button('7 April, General shift').click()
  await button('Apply Shift').click()
  await expect.element(to).toHaveValue('2026-04-08')
  await button('Close').click()
  await button('7 April, General shift').click()
  await button('Apply Shift').click()
  // With both days selected again, the end that was typed before the restart returns.
  await expect.element(to).toHaveValue('2026-04-20')
})

test('the second generation has no teams, weekly offs, rate cards or day details', async () => {
  const { suite } = await openApp({ as: 'M1001', company: 'NEXT', route: 'employeeRosterDetails', now })
  await expect.element(row('Priya Nair')).toBeVisible()
  await expect.element(button('Teams')).not.toBeInTheDocument()
  await row('Priya Nair').click()
  await expect
    .element(page.getByRole('region', { name: 'Actions' }))
    .toHaveTextContent(/^Apply Shift\s*Apply Pattern$/)
  // Requests without an EmployeeCode are let pass; none may ask for a person of the roster.
  expect(suite.asked('GetEmployeeAttendance').filter(({ body }) => body.EmployeeCode)).toEqual([])
})
