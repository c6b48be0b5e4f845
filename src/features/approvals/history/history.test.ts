/*
 * Exercises the list of the user's own requests in a browser, from paging and filtering to
 * details, cancelling and downloads, against a simulated suite of companies. Most tests fill the
 * companies through `only`, open the app with `open`, tap through the screen and then compare it
 * with what the suite was asked or now holds. The suite is the state they share: passing the same
 * one to a second opening carries its requests over to another user or a restarted app. Failures
 * set with `trouble` have to stand before the tap that sends the question.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { cancelTransaction, ownRequests } from '#features/approvals/approvals.server'
import { readRecord } from '#features/approvals/record'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { addRequest, decide, type NewRequest, requestsOf } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, sees, told } from '#tests/taps'

/**
 * The fixed clock makes 2026 the current year and puts the default leave of 24 March a week ahead,
 * so that it hasn't begun and can still be cancelled.
 */
const now = '2026-03-17T06:00Z'

/** The demo company with these requests of Priya's alone. */
const only =
  (...requests: Partial<NewRequest>[]) =>
  (suite: Suite) => {
    // Each company is refilled, so that one preparation serves the tests that run in both DEMO and
    // NEXT.
    for (const company of suite.companies.values()) {
      // Setting the length empties the array in place, so whatever holds a reference to it sees
      // the new requests too.
      requestsOf(company).length = 0
      // What a test gives is spread last and replaces the defaults whole. A request with its own
      // `details` therefore loses the default name and day part unless it repeats them.
      for (const request of requests)
        addRequest(company, {
          employee: 'E1001',
          module: 'LMS',
          subModule: '11',
          applied: Date.parse(now),
          from: '2026-03-24',
          to: '2026-03-24',
          days: 1,
          details: { name: 'Casual Leave', dayPart: 'Full Day' },
          ...request,
        })
    }
  }

const open = (prepare: (suite: Suite) => void, company = 'DEMO') =>
  openApp({ as: 'E1001', company, route: 'transaction', now, prepare })

/**
 * The anchor matters: a pending row also has a button named "Cancel request: Casual Leave, …",
 * which would be counted as a second row without it.
 */
const rows = () => page.getByRole('button', { name: /^(Casual|Sick) Leave/ }).elements()

// Of the 21 requests prepared, 20 are E1001's. The last belongs to E1002 and must not show up in
// the count.
test.each(['DEMO', 'NEXT'])('lists the own requests page by page and finds one in %s', async company => {
  const { suite } = await open(
    only(
      ...Array.from({ length: 19 }, () => ({})),
      { from: '2026-02-02', to: '2026-02-02', details: { name: 'Sick Leave' } },
      { employee: 'E1002' },
    ),
    company,
  )
  // Two pages of eight are there before anybody scrolls.
  await expect.poll(rows).toHaveLength(16)
  // Polling this scrolls again at each try, because rows that arrive move the end of the page
  // further down.
  const rowsAtTheEnd = () => {
    window.scrollTo(0, document.body.scrollHeight)
    return rows()
  }
  await expect.poll(rowsAtTheEnd).toHaveLength(20)
  // The 20 requests fill pages of 8, 8 and 4. The short third page ends 2026, the list then tries
  // 2025, finds nothing there and stops. Comparing the whole list of questions also catches a page
  // that is asked for twice.
  const asked = suite.asked('getTransactionHistory').map(({ body }) => [body.FromDate, body.PageIndex])
  expect(asked).toEqual([
    ['2026-01-01', 1],
    ['2026-01-01', 2],
    ['2026-01-01', 3],
    ['2025-01-01', 1],
  ])
  // The first question covers the whole calendar year up to 31 December, not just the days until
  // now. Status 10 is the filter's "All", and allnote is the tab for all modules.
  expect(suite.asked('getTransactionHistory')[0]!.body).toEqual({
    ApprovalStatus: '10',
    moduleCode: 'allnote',
    FromDate: '2026-01-01',
    ToDate: '2026-12-31',
    PageIndex: 1,
    PageSize: 8,
    XMLVariable1: '',
  })

  await button('Search').click()
  await page.getByRole('searchbox').fill('sick')
  // Unlike `submit()`, `requestSubmit()` fires the form's submit event, on which a handler
  // depends.
  await page.getByRole('searchbox').element().closest('form')!.requestSubmit()
  await expect.poll(rows).toHaveLength(1)
  // Changing the tab must keep the search: the last question carries both the new module and the
  // word.
  await button('Attendance').click()
  await expect.element(page.getByText('No data found')).toBeVisible()
  expect(suite.last('getTransactionHistory')).toMatchObject({ moduleCode: 'tna', XMLVariable1: 'sick' })
})

test('lists a request without a module', async () => {
  // A row calls `toLowerCase()` on its module's code to find an icon, so a null from the server
  // has to be turned into text while the record is read.
  const data = [{ id: 1, requestId: 1, moduleCode: null, requestDescription: 'Parking permit' }]
  // The reply is set while the app is being prepared, so that it already answers the list's first
  // question.
  await open(suite => suite.trouble('getTransactionHistory', { reply: { code: 1, data } }))
  await button(/^Parking permit/).click()
  await expect.element(page.getByRole('dialog', { name: 'Transaction Details' })).toBeVisible()
})

test('ends where a server fills its pages up with nothing', async () => {
  // Eight entries are exactly a full page, which would normally mean that more may follow. A list
  // that counted them without looking would go on asking without end.
  await open(suite => suite.alter('getTransactionHistory', () => Array(8).fill(null)))
  await expect.element(page.getByText('What you apply for appears here.')).toBeVisible()
})

test('takes back exactly the chosen request, and keeps it where the server refuses', async () => {
  // Three leaves that differ only in their dates, with the middle one chosen, show up a
  // cancellation that hits the first or the last instead.
  const { suite } = await open(
    only({}, { from: '2026-03-26', to: '2026-03-26' }, { from: '2026-03-30', to: '2026-03-30' }),
  )
  // This refusal meets the first attempt alone; the second tap on the same button goes through.
  suite.trouble('cancelTransaction', { refuse: 'The month is closed.' })
  await button('Cancel request: Casual Leave, 26 March').click()
  await page.getByRole('textbox', { name: 'Remarks' }).fill('The trip is off')
  await button('Cancel it').click()
  await expect.element(page.getByText('The month is closed.')).toBeVisible()
  await button('Ok').click()
  expect(rows()).toHaveLength(3)
  // The remark isn't typed again. The sheet has to keep it through the refusal, since the company
  // must end up with "The trip is off".
  await button('Cancel it').click()
  await expect.element(page.getByText('The request has been cancelled.')).toBeVisible()
  await button('Ok').click()
  // The row stays in the list with its new status, because the usual filter shows requests of
  // every status.
  await expect.element(button(/^Casual Leave, 26 March/)).toHaveTextContent('Cancelled')
  expect(rows()).toHaveLength(3)
  // This reads the company's own data rather than the screen, to prove that the neighbours of the
  // cancelled request were left alone.
  const statuses = requestsOf(suite.company('DEMO')).map(({ status, decisionRemark }) => [
    status,
    decisionRemark,
  ])
  expect(statuses).toEqual([
    ['Pending', undefined],
    ['Cancelled', 'The trip is off'],
    ['Pending', undefined],
  ])
})

test('goes on with the years before, also where this one has only just begun', async () => {
  // Only the day of applying and the description vary by year, while the leave itself keeps the
  // default dates in March 2026. The expected rows thus show that a request counts for the year in
  // which it was applied for.
  const asked = (year: number, count: number) =>
    Array.from({ length: count }, () => ({
      applied: Date.parse(`${year}-12-20`),
      details: { description: `Casual Leave of ${year}` },
    }))
  // The new year is four hours old in UTC and holds no request yet, so the list has to pass over
  // an empty current year to show anything.
  const { suite } = await openApp({
    as: 'E1001',
    route: 'transaction',
    now: '2027-01-01T04:00Z',
    prepare: only(...asked(2026, 8), ...asked(2025, 3), ...asked(2023, 1)),
  })
  // The year is read from the bold text of each row. A row without one makes the match null and
  // fails the poll.
  const rowsAtTheEnd = () => {
    window.scrollTo(0, document.body.scrollHeight)
    return rows().map(row => row.querySelector('b')!.textContent!.match(/20\d\d/)![0])
  }
  // The request of 2023 isn't among the expected rows: nothing was applied for in 2024, and the
  // list isn't expected to get past that gap.
  const former = [...Array(8).fill('2026'), ...Array(3).fill('2025')]
  await expect.poll(rowsAtTheEnd).toEqual(former)

  // The running suite is refilled by calling the prepared function directly, this time with a
  // request that is to belong to 2027.
  only(...asked(2026, 8), ...asked(2025, 3), { details: { description: 'Casual Leave of 2027' } })(suite)
  // The request added last still has the default day of applying in March 2026, so it is moved to
  // an hour before the test's clock.
  requestsOf(suite.company('DEMO')).at(-1)!.applied = Date.parse('2027-01-01T03:00Z')
  // Opening the page anew makes it read the changed requests.
  navigate('transaction')
  await expect.poll(rowsAtTheEnd).toEqual(['2027', ...former])

  await button('Filter').click()
  await page.getByLabelText('Year').selectOptions('Last Year, 2026')
  await button('Show requests').click()
  // A chosen year stands alone: the three requests of 2025 no longer follow the eight of 2026.
  await expect.poll(rowsAtTheEnd).toEqual(Array(8).fill('2026'))
  await expect.element(page.getByRole('banner')).toHaveTextContent('All, 2026')
})

test.each(['DEMO', 'NEXT'])(
  'what was asked for somebody else stands with both in %s, and only whoever asked can take it back',
  async company => {
    // A locator looks for its element only when it is used, so this one serves all three openings
    // of the app.
    const promotion = button(/^Promotion to POS205/)
    const { suite } = await openApp({ as: 'E1008', company, route: 'transaction', now })
    await promotion.click()
    const details = page.getByRole('dialog')
    await expect.element(details).toHaveTextContent(/Promotion to POS205.*Pending.*Senior Planner.*Approver/)
    // The employee concerned sees neither the reason nor the pay while the request is pending;
    // both appear below for H1001, who asked.
    await expect.element(details).not.toHaveTextContent(/Merit|Yearly CTC/)
    // Cancelling must be missing in both places, here in the details and further down in the row.
    expect(details.getByRole('button', { name: 'Cancel request' }).elements()).toEqual([])
    await details.getByRole('button', { name: 'Close' }).click()
    expect(button(/^Cancel request: Promotion to POS205/).elements()).toEqual([])

    // Passing the suite on lets another user meet the very same request.
    await openApp({ as: 'H1001', company, route: 'transaction', now, suite })
    await expect.element(promotion).toHaveTextContent('Meera Pillai')
    await promotion.click()
    await expect.element(details).toHaveTextContent(/Yearly CTC₹11,50,000.*Merit/)
    await details.getByRole('button', { name: 'Close' }).click()
    await button(/^Cancel request: Promotion to POS205/).click()
    await expect.element(details).toHaveTextContent(/Promotion to POS205.* · Meera Pillai/)
    await button('Cancel it').click()
    await told('The request has been cancelled.')

    // The first employee returns to see the outcome, which shows that both histories draw on one
    // request.
    await openApp({ as: 'E1008', company, route: 'transaction', now, suite })
    await expect.element(promotion).toHaveTextContent('Cancelled')
  },
)

test('what has been carried out can no longer be taken back', async () => {
  const transfer = { module: 'transfer', subModule: 'Transfer', employee: 'E1003', askedBy: 'E1001' }
  // E1001 asked for this transfer of E1003, so it is the approval and not a lack of ownership that
  // forbids the cancellation.
  const { suite } = await open(
    only({ ...transfer, status: 'Approved', details: { description: 'Change of role' } }),
  )
  await button(/^Change of role/).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Anita Joseph.*Approved.*Approver/)
  expect(button('Cancel request').elements()).toEqual([])
  const [request] = requestsOf(suite.company('DEMO'))
  // The company's own rule is called directly, past the screen, to prove that it refuses as well
  // and doesn't rely on the hidden button.
  const cancel = () =>
    decide(suite.company('DEMO'), request!.id, { status: 'Cancelled', by: request!.askedBy! })
  expect(cancel).toThrow('can no longer be cancelled')
})

test('asks for a remark where the rules of the leave want one; closing the sheet closes the details too', async () => {
  // An approved leave has no cancel button in its row, so the way to the sheet leads through the
  // details.
  const { suite } = await open(only({ status: 'Approved', from: '2026-03-30', to: '2026-03-30' }))
  await button(/^Casual Leave/).click()
  await button('Cancel request').click()
  await button('Yes').click()
  await button('Cancel it').click()
  await expect.element(page.getByText('Please enter a remark')).toBeVisible()
  await button('Keep it').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // The rules are asked for with the number of this very request, not just for its type of leave.
  expect(suite.last('getLeaveSubTypeRules')).toMatchObject({
    TransType: 'GetLeaveTransactionsRecords',
    TranID: requestsOf(suite.company('DEMO'))[0]!.id,
  })
  // Neither the empty remark nor "Keep it" may send anything.
  expect(suite.asked('cancelTransaction')).toHaveLength(0)
})

test('the remark on a cancellation waits for that request once the phone has ended the app', async () => {
  const sick = { subModule: '13', details: { name: 'Sick Leave', dayPart: 'Full Day' } }
  const { suite } = await open(only({}, sick))
  // The sheet lies over the details and both are dialogs, so the last one is the sheet.
  const remark = page.getByRole('dialog').last().getByLabelText('Remarks')
  const cancel = async (leave: RegExp) => {
    await button(leave).click()
    await button('Cancel request').click()
    await button('Yes').click()
  }
  // The same suite goes into the restarted app, so the requests keep their numbers and a kept
  // remark can find its own again.
  const again = () => startAgain({ as: 'E1001', route: 'transaction', now, suite })
  await cancel(/^Casual Leave/)
  await remark.fill('The wedding is put off')
  await again()
  await cancel(/^Sick Leave/)
  // The remark written for the casual leave must not turn up under another request.
  await expect.element(remark).toHaveValue('')
  await again()
  await cancel(/^Casual Leave/)
  // Opening the other sheet and a second restart in between haven't cost the first remark.
  await expect.element(remark).toHaveValue('The wedding is put off')
})

test('a leave that has begun is refused before anybody writes a remark', async () => {
  // The leave starts on the very day of the test's clock, the earliest case that counts as begun.
  const { suite } = await open(only({ status: 'Approved', from: '2026-03-17', to: '2026-03-18' }))
  await button(/^Casual Leave/).click()
  await button('Cancel request').click()
  await told('This leave has begun already. Please ask your HR team.')
  // The refusal closes only itself, and the details behind it stay open.
  await expect.element(page.getByRole('dialog', { name: 'Transaction Details' })).toBeVisible()
  expect(suite.asked('cancelTransaction')).toHaveLength(0)
})

test('shows each day of a request, and takes back an approved one', async () => {
  const { suite } = await open(
    only({
      module: 'TNA',
      subModule: 'Outdoor',
      status: 'Approved',
      from: '2026-03-23',
      to: '2026-03-24',
      details: {
        name: 'Outdoor duty',
        inTime: '22:00',
        outTime: '06:30',
        remarks: [{ date: '2026-03-24', remark: 'Second trial' }],
      },
    }),
  )
  await button(/^Outdoor duty/).click()
  const dialog = page.getByRole('dialog', { name: 'Transaction Details' })
  // From 22:00 to 06:30 the end is earlier than the start, so it is taken as the next day: 2 hours
  // before midnight and 6:30 after it make 8:30.
  await expect.element(dialog.getByText('8:30').first()).toBeVisible()
  // Only the first of several days is unfolded, so the remark on the second is hidden until its
  // heading is tapped.
  await expect.element(dialog.getByText('Second trial')).not.toBeVisible()
  await dialog.getByRole('heading', { name: 'Tue 24 Mar' }).click()
  await expect.element(dialog.getByText('Second trial')).toBeVisible()
  await expect.element(dialog.getByRole('button', { name: /Approve/ })).not.toBeInTheDocument()

  await dialog.getByRole('button', { name: 'Cancel request' }).click()
  await button('Yes').click()
  // The answer gets lost, yet the user must still be told of the success, and the company must
  // hold the request as cancelled.
  suite.trouble('cancelTransaction', { isLost: true })
  await button('Cancel it').click()
  await told('The request has been cancelled.')
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(button(/^Outdoor duty/)).toHaveTextContent('Cancelled')
  expect(requestsOf(suite.company('DEMO'))[0]!.status).toBe('Cancelled')
})

// These read the demo company's own requests, without any prepared ones. The amount of the
// encashment comes from a separate history, matched by the request's number.
test.each([
  ['E1002', 'Outdoor duty', 'Visit to a customer'],
  ['E1011', 'Extra time', 'Loom 14 had to be restarted'],
  ['E1004', 'Leave encashment', '₹12,800'],
])('%s reads again of their %s: %s', async (as, request, told) => {
  await openApp({ as, route: 'transaction' })
  await button(new RegExp(`^${request}`)).click()
  await expect.element(page.getByRole('dialog', { name: 'Transaction Details' })).toHaveTextContent(told)
})

test.each([
  ['Pending', 'It has not arrived.'],
  // Taking it back may wait for approval, and change nothing until then.
  ['Approved', 'know yet whether it has arrived'],
] as const)('a lost cancellation of what is %s is told with "%s"', async (status, words) => {
  const { suite } = await open(only({ status }))
  // The request is read and cancelled through the server functions, because only the message
  // matters here and not the screens before it.
  const [request] = await ownRequests('lms')
  suite.trouble('cancelTransaction', { status: 504 })
  // The catch is attached at once, so that a rejection while the message is being checked doesn't
  // count as unhandled.
  const sent = cancelTransaction(request!, '').catch(() => {})
  await told(words)
  await sent
})

test('downloads the document of a leave', async () => {
  const { suite } = await open(
    only({
      subModule: '13',
      details: {
        name: 'Sick Leave',
        dayPart: 'Full Day',
        attachments: [{ fileName: 'Cancelled ticket.pdf' }],
      },
    }),
  )
  await button(/^Sick Leave/).click()
  // The first download fails and the retry gets through, so the success below belongs to the
  // second attempt.
  suite.trouble('downloadAttachment', { status: 500 })
  await button('Cancelled ticket.pdf, Download').click()
  await button('Retry').click()
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
  // The employee's code goes out in lower case, although the app was opened as E1001.
  expect(suite.last('downloadAttachment')).toMatchObject({
    EmployeeCode: 'e1001',
    LeaveSubTypeID: '13',
    FileName: 'Cancelled ticket.pdf',
    DocumentOf: 'LeaveManagementSystem\\LeaveTransactionFiles',
  })
})

test('opens each kind of request in its place', async () => {
  await open(
    only(
      {
        module: 'ed',
        subModule: 'ContactDetails',
        details: {
          description: 'Phone number changed',
          change: [
            { Mobile: '98000', CIFNumber: '1' },
            { Mobile: '98111', CIFNumber: '1' },
          ],
        },
      },
      {
        module: 'GeoConfig',
        subModule: 'LocationMapping',
        details: {
          latitude: 18.5,
          longitude: 73.8,
          address: 'Hinjawadi',
          fromDate: '2026-03-24',
          radius: 100,
        },
      },
      { id: '55', status: 'Approved', from: '2026-03-02', to: '2026-03-06' },
      {
        module: 'TNA',
        subModule: 'DutyResumption',
        remark: 'Train cancelled',
        details: { name: 'Duty resumption', leave: '55' },
      },
    ),
  )
  await button(/^Phone number changed/).click()
  const change = page.getByRole('dialog', { name: 'Employee Details' })
  // The old value has to stand before the new one.
  await expect.element(change.getByRole('region', { name: 'Mobile' })).toHaveTextContent(/98000.*98111/)
  await expect.element(change.getByRole('button', { name: /^(Approve|Validate)/ })).not.toBeInTheDocument()
  await change.getByRole('button', { name: 'Close' }).click()

  // The module's tab bears the same name and comes before the list, so the last match is the row.
  await button(/^Location Mapping/)
    .last()
    .click()
  const place = page.getByRole('dialog', { name: 'Location Mapping' })
  await expect.element(place.getByText('Hinjawadi')).toBeVisible()
  await expect.element(place.getByRole('button', { name: /Approve/ })).not.toBeInTheDocument()
  await place.getByRole('button', { name: 'Close' }).click()

  // A duty resumption opens as a page of its own, hence "Back" below instead of "Close". It refers
  // to the approved leave 55 prepared just before it.
  await button(/^Duty resumption/).click()
  await expect
    .element(page.getByLabelText('Reason for Early / Late Resumption'))
    .toHaveValue('Train cancelled')
  await button('Back').click()
  await expect.element(button(/^Phone number changed/)).toBeVisible()
})

test("one's own claim opens among the claims, and the way back leads to the requests as they were left", async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'transaction' })
  const title = page.getByRole('heading', { level: 1 })
  await button(/^LTA claim/).click()
  // The row leads to the claims' address first, and an LTA claim is passed on from there to its
  // own page.
  await expect.poll(() => location.hash).toMatch(/^#ltaClaims/)
  await untilCalm(suite)
  await button('Back').click()
  await expect.element(button(/^LTA claim/)).toBeVisible()

  await button('Filter').click()
  await page.getByLabelText('Status').selectOptions('Rejected')
  await button('Show requests').click()
  await button(/^Meals claim/).click()
  await sees('Team lunches are paid by the department.')
  await button('Back').first().click()
  // The status chosen before the claim was opened is still in force, so the LTA claim stays
  // filtered out.
  await expect.element(title).toHaveTextContent('Rejected')
  await expect.element(button(/^Meals claim/)).toBeVisible()
  // `query()` gives null for a missing element, where `element()` would throw.
  expect(button(/^LTA claim/).query()).toBeNull()

  // The bank's are listed by calendar years.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-01-01T11:00:00+05:30') })
  // The real clock returns even if the test fails. Only Date is faked, so the timers behind
  // polling keep running.
  onTestFinished(() => void vi.useRealTimers())
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'transaction' })
  await button(/^Medical Reimbursement claim/).click()
  await expect
    .element(page.getByRole('dialog', { name: 'View Claim' }))
    .toHaveTextContent(/Claim Type\s*Medical Reimbursement/)
})

test('shows what a claimant agreed to, as far as the claim type still has it', async () => {
  await openApp({ as: 'E1004', now })
  const claim = {
    id: 7,
    requestId: '0301',
    moduleCode: 'CLAIM',
    subModuleCode: 'Claim',
    requestDescription: 'Fuel',
  }
  // The popup is opened directly, because tapping a claim in the list leads to the claims page
  // instead.
  showPopup('viewTransaction', { requestModel: readRecord(claim), requestFrom: 'transactionHistory' })
  const dialog = page.getByRole('dialog')
  await expect.element(dialog.getByLabelText('I hold the original bills.')).toBeChecked()
  await expect.element(dialog.getByLabelText('I hold the original bills.')).toBeDisabled()
  await expect.element(dialog.getByLabelText('I paid in cash.')).not.toBeChecked()
  // Two boxes, one ticked and one not: an answer whose disclaimer the claim type no longer has
  // gets no box.
  expect(dialog.getByRole('checkbox').elements()).toHaveLength(2)
})
