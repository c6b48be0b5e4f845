/*
 * Drives the attendance sheet in a real browser against a suite that plays the server. The tests
 * open the app as some person at a fixed time, tap and type by the labels on screen, and then
 * check what is shown or what the suite was sent. Marks are read back from the demo company
 * itself, so a mark counts only once it has arrived there. `trouble` makes a named call fail or
 * answer differently, set either before the page opens or just before the tap that needs it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { personOf, reportsOf } from '#suite/company'
import { addRequest } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { marksOf } from '#suite/time/attendance'
import { openApp } from '#tests/openApp'
import { button, told } from '#tests/taps'

const text = (content: string | RegExp) => page.getByText(content)
const dialog = page.getByRole('dialog')
/**
 * A day's status is a button whose accessible name ends in a colon and the person's name. Where
 * the day can't be marked there is no such button, which other tests rely on.
 */
const statusOf = (name: string) => page.getByRole('button', { name: new RegExp(`: ${name}$`) })
const give = (group: string, status: string) =>
  page.getByRole('group', { name: group }).getByRole('button', { name: status }).click()

/**
 * The clock stands at Tuesday 17 March 2026 unless a test gives another time, so "Previous day"
 * leads to Monday the 16th. What has to be in place before the first requests belongs in
 * `prepare`.
 */
const open = (as = 'M1001', prepare?: (suite: Suite) => void, now = '2026-03-17T06:00Z') =>
  openApp({ as, route: 'oas', now, prepare })

/** What the demo company was told, as "E1002 2026-03-16 P". */
const marksIn = (suite: Suite) => [...marksOf(suite.company('DEMO'))].map(mark => mark.join(' ')).sort()

// The approved leave on the 16th puts one person into the dialog's line about replaced leave. The
// search, the day and the marks sent must all agree, though both search and day have changed since
// the sheet opened.
test('marks exactly the people and the day on screen, after a search and a change of day', async () => {
  const { suite } = await open('M1001', suite =>
    addRequest(suite.company('DEMO'), {
      ...{ employee: 'E1002', module: 'LMS', subModule: '11', applied: Date.parse('2026-03-02'), days: 1 },
      ...{ from: '2026-03-16', to: '2026-03-16', status: 'Approved', details: { name: 'Casual Leave' } },
    }),
  )
  const company = suite.company('DEMO')
  // Counted from the company's own data, so the test still holds when the team grows or shrinks.
  const team = text(`${reportsOf(company, personOf(company, 'M1001')).length} people`)
  await expect.element(team).toBeVisible()
  await button('Previous day').click()
  await page.getByLabelText('Name or code').fill('e100')
  await expect.element(text('9 people')).toBeVisible()

  await button('Mark all').click()
  await give('Mark all as', 'Half day')
  // The storekeeper's data has errors.
  await expect.element(text('Mark 8 people as Half day?')).toBeVisible()
  // Text content joins neighbouring elements without a space, hence "2026This" in the pattern. It
  // checks that the question names what is replaced, whose leave is overwritten and who is left
  // out.
  await expect
    .element(dialog)
    .toHaveTextContent(
      /Mon 16 March 2026This replaces: Present \d.*Casual leave 1In place of their leave: Rahul DesaiNot marked: \w+ \w+\s*Cancel/,
    )
  await button('Mark').click()
  await expect.element(statusOf('Rahul Desai')).toHaveTextContent('Half day')
  // E1007 is missing because of the errors in their data: nine were found and eight are marked.
  // E1002 is among them in spite of the leave.
  const codes = [1, 2, 3, 4, 5, 6, 8, 9].map(number => `E100${number}`)
  expect(marksIn(suite)).toEqual(codes.map(code => `${code} 2026-03-16 HD`))

  await button('Clear').click()
  await expect.element(team).toBeVisible()
  // Three steps back from Monday the 16th reach Friday the 13th, the date expected in the last
  // mark.
  for (let day = 0; day < 3; day++) await button('Previous day').click()
  await statusOf('Rahul Desai').click()
  // While a choice is open, the next tap only closes it.
  await statusOf('Imran Sheikh').click()
  // Neither name may have a group of choices now: the second tap closed the first person's and
  // must not have opened the other's.
  await expect.element(page.getByRole('group', { name: /Sheikh|Desai/ })).not.toBeInTheDocument()
  await statusOf('Rahul Desai').click()
  await give('Rahul Desai', 'Absent')
  await expect.element(statusOf('Rahul Desai')).toHaveTextContent('Absent')
  // Eight marks from the 16th and the single new one on the 13th.
  expect(marksIn(suite)).toHaveLength(9)
  expect(marksIn(suite)).toContain('E1002 2026-03-13 A')
})

// The suite fails the list only after its first part is on screen, so "Mark all" has to fetch the
// rest itself and meets the error. It may not go on with the people it has: the question comes
// after "Retry", with the full number.
test('"Mark all" means also those of a thousand people who have not come yet', async () => {
  const { suite } = await open('H1001')
  await expect.element(page.getByRole('heading', { name: 'People', exact: true })).toBeVisible()
  await button('Previous day').click()
  await button('Mark all').click()
  suite.trouble('oasEmpdetails', { status: 500 })
  await give('Mark all as', 'Outdoor duty')
  await told('The rest of the list did not load.', 'Retry')
  await expect.element(text(/^Mark 1\d{3} people as Outdoor duty\?$/)).toBeVisible()
  // The number is taken from the question instead of being written here, so the last check
  // compares what was promised with what was marked.
  const [count] = dialog.element().textContent!.match(/1\d{3}/)!
  await button('Mark').click()
  // Polled because the marks reach the company some time after the tap.
  await expect.poll(() => marksIn(suite)).toHaveLength(Number(count))
})

// Goes from a search on the sheet to the dialog for several people, then to the question for
// several days. People chosen must survive a new search and a new day, and a refusal by the server
// must not lose the choice.
test('marks chosen people, whom a change of day keeps, on several days', async () => {
  const { suite } = await open()
  await page.getByLabelText('Name or code').fill('e1002')
  await expect.element(text('1 person')).toBeVisible()
  await button('Mark all').click()
  await give('Mark all as', 'Half day')
  // With one person found, the question gives their name where it would otherwise give a number.
  await expect.element(dialog).toHaveAccessibleName('Mark Rahul Desai as Half day?')
  await button('Cancel').click()

  await button('Mark attendance').click()
  const person = (code: string) => dialog.getByRole('checkbox', { name: new RegExp(code) })
  // "E1" would fit several people. It finds a single checkbox here because the dialog takes over
  // the search for e1002 from the sheet.
  await expect.element(person('E1')).toHaveAccessibleName(/Rahul Desai/)
  const mark = dialog.getByRole('button', { name: /^Mark/ })
  await person('E1002').click()
  await dialog.getByLabelText('Name or code').fill('nobody')
  await expect.element(dialog).toHaveTextContent('Nobody found')
  await dialog.getByLabelText('Name or code').fill('meera')
  await person('E1008').click()
  // Emptying the search brings back the people whom it hid, so that the checks below can see who
  // is still chosen.
  await dialog.getByLabelText('Name or code').fill('')
  await dialog.getByRole('button', { name: 'Previous day' }).click()
  await expect.element(person('E1002')).toBeChecked()
  await expect.element(person('E1003')).not.toBeChecked()
  await expect.element(person('E1007')).toBeDisabled()
  await expect.element(dialog.getByText('The employee’s data has errors.')).toBeVisible()
  await dialog.getByLabelText('Mark as').selectOptions('WFH')
  await mark.click()

  const question = page.getByRole('dialog', { name: 'Mark as WFH?' })
  // The date and the number run together in the text: "2026" and "2 people" read as "20262
  // people".
  await expect.element(question).toHaveTextContent('Mon 16 March 20262 people')
  // The 18th is a day after the present one, and is answered with an alert.
  await question.getByLabelText('Add another day').fill('2026-03-18')
  await expect.element(question.getByRole('alert')).toBeVisible()
  // A Sunday.
  await question.getByLabelText('Add another day').fill('2026-03-15')
  // Nobody can be marked on the Sunday at first, since `canMark` leaves a weekly off alone unless
  // it is told to replace it. The box below brings the number from 0 to 2.
  await expect.element(question).toHaveTextContent('Sun 15 March 20260 people')
  await question.getByLabelText('Include weekly offs').click()
  await expect.element(question).toHaveTextContent('Sun 15 March 20262 people')
  // One request is refused. The question must stay open after the message, "Cancel" must ask
  // before it drops anything, and after "Keep" a second "Mark" must complete both days for both
  // people.
  suite.trouble('oasMarkAttendance', { refuse: 'The sheet is being closed.' })
  await question.getByRole('button', { name: 'Mark' }).click()
  await button('Ok').click()
  await question.getByRole('button', { name: 'Cancel' }).click()
  await button('Keep').click()
  await question.getByRole('button', { name: 'Mark' }).click()

  await expect.element(mark).toBeDisabled()
  expect(marksIn(suite)).toEqual(
    ['E1002 2026-03-15', 'E1002 2026-03-16', 'E1008 2026-03-15', 'E1008 2026-03-16'].map(day => `${day} WFH`),
  )
  await expect.element(person('E1002')).toBeEnabled()
  await dialog.getByRole('button', { name: 'Close' }).click()
  // The dialog went back to the 16th on its own: the sheet behind it still shows the 17th.
  await expect.element(text('Tue 17 March 2026')).toBeVisible()
  await expect.element(statusOf('Rahul Desai')).toHaveTextContent('Present')
})

test('goes no further than the cycles, and marks nothing on a closed day', async () => {
  await open()
  const date = page.getByLabelText('Date')
  // The first day of the former cycle and the last day of the present one. A step beyond either is
  // refused and leaves the date as it was; both days can be seen, but neither can be marked.
  for (const [last, way] of [
    ['2026-01-21', 'Previous day'],
    ['2026-03-20', 'Next day'],
  ] as const) {
    await expect.element(button(way)).toBeEnabled()
    await date.fill(last)
    await button(way).click()
    await expect.element(text('You have exceeded the current cycle limit!')).toBeVisible()
    await button('Ok').click()
    await expect.element(date).toHaveValue(last)
    await expect.element(text('You cannot mark attendance for this day.')).toBeVisible()
    await expect.element(button('Mark attendance')).toBeDisabled()
    await expect.element(button('Mark all')).not.toBeInTheDocument()
    await expect.element(statusOf('Rahul Desai')).not.toBeInTheDocument()
  }
  // The former cycle's last days are still open.
  await date.fill('2026-02-11')
  await expect.element(button('Mark attendance')).toBeEnabled()

  // An address can ask for a day outside the cycles too, here one day before the first. The sheet
  // says so and falls back to the present day.
  await openApp({ as: 'M1001', route: 'oas/E1002/2026-01-20', now: '2026-03-17T06:00Z' })
  await told('You have exceeded the current cycle limit!')
  await expect.element(date).toHaveValue('2026-03-17')
  await expect.element(statusOf('Rahul Desai')).toBeVisible()
})

// The request carries the whole month as its range and the day shown as the date of the status,
// each in its own way of writing. The second date lies in a leap year's February, so the range
// must end on the 29th.
test('filters by the status on the day shown', async () => {
  const { suite } = await open('M1001', undefined, '2024-03-05T06:00Z')
  await button('Present').click()
  await expect.element(statusOf('Rahul Desai')).toBeVisible()
  expect(suite.last('oasEmpdetails')).toMatchObject({
    transType: 'Regularize',
    frmdt: '2024/03/01',
    todt: '2024/03/31',
    statusFilterDate: '05-Mar-2024',
    statusFilter: 'P',
  })
  await expect.element(page.getByText('Absent')).toHaveLength(1)

  // A Sunday, on which nobody is present.
  await page.getByLabelText('Date').fill('2024-02-25')
  await expect.element(text('Nobody found')).toBeVisible()
  expect(suite.last('oasEmpdetails')).toMatchObject({
    todt: '2024/02/29',
    statusFilterDate: '25-Feb-2024',
  })
})

test("shows one employee's months, and their leave on the day of the sheet", async () => {
  const { suite } = await open()
  await button('Previous day').click()
  await page.getByRole('button', { name: /^Rahul Desai E1002/ }).click()
  await expect.element(dialog.getByRole('button', { name: '4 March, Holiday' })).toBeVisible()
  // The month is asked for by its first day, while the leave card further down is asked for as of
  // the sheet's own day, the 16th.
  expect(suite.last('oasEmployeeWidget')).toEqual({ empCode: 'E1002', attendanceDate: '2026-03-01' })
  await dialog.getByRole('button', { name: /^CL Casual Leave/ }).click()
  expect(suite.last('getOasleavecard')).toEqual({ employeeCode: 'E1002', asOnDate: '2026-03-16' })

  await dialog.getByRole('button', { name: 'Previous month' }).click()
  await expect.element(dialog.getByRole('button', { name: /^3 February, Present/ })).toBeVisible()
  await expect.element(dialog.getByText('Days of leave')).toBeVisible()
})

// Which days are open and who is on the sheet are separate requests. When the first fails, the
// people still appear, but marking stays off until "Retry" has brought the answer.
test('still shows the people where it can’t be told which days are open', async () => {
  await open('M1001', suite => suite.trouble('oasConfig', { status: 500 }))
  await expect.element(text('Unable to fetch details, please try again')).toBeVisible()
  await expect.element(text('Rahul Desai')).toBeVisible()
  await expect.element(button('Mark attendance')).toBeDisabled()
  await button('Retry').click()
  await expect.element(button('Mark attendance')).toBeEnabled()
})

test('shows the people of a sheet that has no marking cycle', async () => {
  // With an empty `marking` the sheet never learns its cycle, so `statusOf` gives an empty status;
  // the person must be listed all the same.
  const data = { employees: [{ Emp_Code: 'E7', EmpName: 'Ravi Patil' }], empcount: 1, marking: [] }
  await open('M1001', suite => suite.trouble('oasEmpdetails', { reply: { code: 1, data } }))
  await expect.element(text('Ravi Patil')).toBeVisible()
})

test('each kind of presence has its own mark in an employee’s calendar', async () => {
  const codes = ['P', 'LM', 'HD', 'WFH', 'OD']
  // The index plus 2 gives 2 to 6 March, Monday to Friday. The fixed zero before it works for
  // single digits only.
  const attendance = codes.map((status, index) => ({ date: `2026-03-0${index + 2}`, status }))
  await open('M1001', suite =>
    suite.trouble('oasEmployeeWidget', { reply: { code: 1, data: { attendance } } }),
  )
  await button(/^Anita Joseph E1003/).click()
  const days = dialog.getByRole('button', { name: /Present|Late mark|Half day|WFH|Outdoor duty/ })
  // The marks are drawn by the style sheet, so they are read from the computed `::after` content,
  // which comes back with its quotes. Plain presence has an empty mark, as `meaningOf` gives it
  // none.
  await expect
    .poll(() => days.elements().map(day => getComputedStyle(day, '::after').content))
    .toEqual(['""', '"LM"', '"HD"', '"WFH"', '"OD"'])
})
