/*
 * Drives the approvals page in a real browser as the approver M1001, against a simulated server
 * called the suite, and checks both what the page shows and what the suite has stored. A test
 * first fills the suite through a prepare function, then opens the app, taps as a person would,
 * and compares the page with the requests held by the suite. Failures are arranged on the suite by
 * endpoint name, with trouble for a bad answer and hold for a late one, and must be set before the
 * tap that sends the call. Expectations on the page wait and retry, while plain expectations on
 * the suite read its state at that moment, so they come after a visible sign that the work is
 * done.
 */
import { describe, expect, test } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { header } from '#frame/header'
import { navigate, reloadPage } from '#frame/pages'
import { remarkFlagsOf } from '#suite/approvals/approvals'
import { addRequest, decide, type NewRequest, requestsOf } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { attendanceOn } from '#suite/time/attendance'
import { withoutAnchoring } from '#tests/anchoring'
import { untilCalm } from '#tests/calm'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, card, sees, told } from '#tests/taps'

/**
 * The clock is fixed so that day labels, year filters and the date of applying stay the same on
 * each run. The default leave day, 24 March 2026, lies one week after it.
 */
const now = '2026-03-17T06:00Z'

/** The demo company with these requests alone. */
const only =
  (...requests: NewRequest[]) =>
  (suite: Suite) => {
    // The list of each company is emptied in place and then refilled, so the same requests exist
    // whichever company a test opens. They keep the order of the arguments, which is why tests can
    // read the first one with index 0.
    for (const company of suite.companies.values()) {
      requestsOf(company).length = 0
      for (const request of requests) addRequest(company, request)
    }
  }

/**
 * The extra fields are spread last and replace any default, but the merge is shallow: a new
 * details object replaces the whole default one. Changing from or to through them does not
 * recalculate days, which stays 1 unless given.
 */
const leave = (employee: string, day = '2026-03-24', more: Partial<NewRequest> = {}): NewRequest => ({
  employee,
  module: 'LMS',
  subModule: '11',
  applied: Date.parse(now),
  from: day,
  to: day,
  days: 1,
  remark: 'Family function',
  details: { name: 'Casual Leave', dayPart: 'Full Day' },
  ...more,
})

/**
 * Employee codes whose cards carry names: E1001 to E1003 are the people in whose names the cards
 * below are looked up, while E1004 is added by hand where a fourth person is needed.
 */
const names = ['E1001', 'E1002', 'E1003']

/**
 * The prepare function has to set up requests, flags and early failures here, because the app
 * starts loading as soon as it is opened. The result of openApp is handed on, and tests take the
 * suite and the online switch from it.
 */
const open = (
  prepare: (suite: Suite) => void,
  company = 'DEMO',
  route: 'approvals' | 'notifications' = 'approvals',
) => openApp({ as: 'M1001', company, route, now, prepare })

/**
 * The space after the name makes the pattern match a whole name and not the start of a longer one.
 * Several requests of one person give several matches, which tests tell apart with nth.
 */
const choose = (name: string) => page.getByRole('checkbox', { name: new RegExp(`^Choose: ${name} `) })

/**
 * The result is keyed by employee, so with two requests of one employee the later one would
 * overwrite the earlier. It suits tests that give each person a single request.
 */
const statuses = (suite: Suite, company = 'DEMO') =>
  Object.fromEntries(requestsOf(suite.company(company)).map(({ employee, status }) => [employee, status]))

// Follows a three-day request from the approver's dialog to the attendance of the employee. With
// 23 to 25 March asked for and just the 24th ticked, one decision must accept the middle day with
// its new time and turn down the two others.
test('accepts one day of three with another time, and the employee sees exactly that', async () => {
  const dates = ['2026-03-23', '2026-03-24', '2026-03-25']
  // Built on a leave for its common fields, with module, dates and details replaced. The dates
  // array in the details is what gives the dialog one checkbox per day.
  const outdoor = only({
    ...leave('E1001'),
    module: 'TNA',
    subModule: 'Outdoor',
    from: dates[0]!,
    to: dates[2]!,
    details: { name: 'Outdoor duty', inTime: '09:00', outTime: '18:00', dates },
  })
  // The remark flag of the company is set in the same step as the request, before the app can ask
  // for it, so that the approval opens a question first.
  const { suite } = await open(suite => {
    outdoor(suite)
    remarkFlagsOf(suite.company('DEMO')).tnaApproverRemarks = [{ value: '1' }]
  })
  await button(/^Priya Nair/).click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: 'Outdoor duty' })
  // The days start out ticked, so one tap on each clears all three. The message about selecting at
  // least one transaction proves that the taps had this effect.
  for (const day of [/^Mon 23 Mar/, /^Tue 24 Mar/, /^Wed 25 Mar/])
    await dialog.getByRole('checkbox', { name: day }).click()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(page.getByText('Please select at least one transaction to approve.')).toBeVisible()
  await button('Ok').click()
  // The empty choice is stopped in the page itself: no decision has reached the suite yet.
  expect(suite.asked('approvals')).toHaveLength(0)

  // Ticks the middle day again and moves its start from 09:00 to 10:30, leaving the end at 18:00
  // untouched.
  await dialog.getByRole('checkbox', { name: /^Tue 24 Mar/ }).click()
  await dialog.getByLabelText('In time').fill('10:30')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  const question = page.getByRole('dialog', { name: /^Are you sure/ })
  // The question names the days that will be turned down, so the approver sees the effect of the
  // missing ticks before confirming.
  await expect.element(question).toHaveTextContent('Not accepted: Mon 23 Mar, Wed 25 Mar')
  await question.getByLabelText('Reason, for Priya Nair').fill('Too early')
  await question.getByRole('button', { name: 'Approve' }).click()
  await expect.element(page.getByText('No data found')).toBeVisible()
  expect(suite.last('approvals')).toMatchObject({ Remark: 'Too early' })
  const company = suite.company('DEMO')
  const priya = company.people.find(({ code }) => code === 'E1001')!
  // Attendance is looked up per date, and the first application of each day is taken. This checks
  // the stored result as the employee would get it, not what the approver's page claims.
  const seen = dates.map(date => attendanceOn(company, priya, date).applications[0])
  // The unticked 23rd and 25th end with status 5 and the accepted 24th with status 4, in the order
  // of the dates array.
  expect(seen.map(application => application?.status)).toEqual([5, 4, 5])
  expect(seen[1]!.dayPart).toBe('10:30 to 18:00')
  // The count in the header is refreshed on its own, possibly after the list, so it is polled and
  // not read once.
  await expect.poll(() => header.value.pendingActions).toBe(0)
})

// The same approver stands on both levels. The first approval must bring the card back for the
// second one, and the second must remove it for good, while the request of E1001 stays untouched.
test('a request whose next step waits for the same approver comes back into the list', async () => {
  const twice = leave('E1002', '2026-03-24', { approvers: ['M1001', 'M1001'] })
  const { suite } = await open(only(twice, leave('E1001')))
  // The loop value doubles as the expected number of approvals: 1 after the first round, 2 after
  // the second.
  for (const approvals of [1, 2]) {
    await button(/^Rahul Desai/).click()
    await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
    await expect.poll(() => requestsOf(suite.company('DEMO'))[0]!.approvals).toBe(approvals)
    // The next round taps the same card again, so the refresh that follows a decision has to
    // settle first, or the tap could hit a card that is about to be replaced.
    await untilCalm(suite)
  }
  await expect.element(button(/^Rahul Desai/)).not.toBeInTheDocument()
  await expect.element(button(/^Priya Nair/)).toBeVisible()
})

// Runs the same steps in two companies, since the helper puts identical requests into both. The
// company code must be passed on to open and to statuses, or the check would read the requests of
// DEMO.
describe.each(['DEMO', 'NEXT'])('several requests in %s', company => {
  test('decides on exactly those that are ticked, and tells which failed', async () => {
    // Four requests wait and three get ticked: E1001, E1002 and E1004. E1003 stays unticked and
    // shows whether a decision spills over to others.
    const { suite } = await open(only(...names.map(name => leave(name)), leave('E1004')), company)
    await choose('Priya Nair').click()
    // A single tick is not enough for a joint decision: the button stays disabled and a hint
    // points to tapping the request itself.
    await expect.element(button('Reject')).toBeDisabled()
    await expect.element(page.getByText('To decide on one request alone, tap it.')).toBeVisible()
    await choose('Rahul Desai').click()
    await choose('Vikram Shetty').click()
    // The refusal is arranged once, so it hits the first decision sent, the one for E1001. The two
    // after it go through, which shows that one failure does not stop the rest.
    suite.trouble('approvals', { refuse: 'The month is closed.' })
    await button('Reject').click()
    await page
      .getByRole('textbox', { name: 'Reason, for everybody who asked' })
      .fill('Line 3 is short of people')
    await page.getByRole('dialog').getByRole('button', { name: 'Reject' }).click()
    const summary = page.getByRole('dialog', { name: 'Rejecting the requests' })
    // Three were ticked and one was refused, hence 3 in total, 2 successes and 1 failure, with the
    // reason of the suite beside the name of the person concerned.
    await expect.element(summary).toHaveTextContent(/Total Transactions - 3.*Success - 2.*Failed\s+- 1/)
    await expect.element(summary).toHaveTextContent(/Priya Nair.*The month is closed\./)
    // Focus has to follow the dialog, first to its button and after closing to the "Select All"
    // box, so that somebody using a keyboard is not thrown back to the top.
    await expect.element(button('Ok')).toHaveFocus()
    await button('Ok').click()
    await expect.element(page.getByRole('checkbox', { name: 'Select All' })).toHaveFocus()
    // E1001 is still pending because its decision was refused, E1003 because it was not ticked.
    // The two others are rejected.
    expect(statuses(suite, company)).toEqual({
      E1001: 'Pending',
      E1002: 'Rejected',
      E1003: 'Pending',
      E1004: 'Rejected',
    })
    // Each request is sent as a decision of its own, and the shared reason travels with it. In
    // this call a rejection has the ApprovalStatus '2'.
    expect(suite.last('approvals')).toMatchObject({
      ApprovalStatus: '2',
      Remark: 'Line 3 is short of people',
    })
    // The refused request stays in the list but loses its tick, so a further joint decision does
    // not take it along unasked. Of four requests two are left, and the list button and the header
    // must agree on that.
    await expect.element(choose('Priya Nair')).not.toBeChecked()
    await expect.element(choose('Vikram Shetty')).not.toBeInTheDocument()
    await expect.element(button('All Actions 2')).toBeVisible()
    await expect.poll(() => header.value.pendingActions).toBe(2)
  })
})

// A joint question can sum up a leave in one line once its days are loaded. A request with more to
// read, here a bank account, is left out of the decision and named as one to open by itself.
test('the question for several says what each asks for, and leaves out what has more to read', async () => {
  const half = { days: 0.5, details: { name: 'Casual Leave', dayPart: 'Second Half' } }
  const { suite } = await open(
    only(
      leave('E1001', '2026-03-24', half),
      { ...leave('E1002'), module: 'ed', subModule: 'BankDetails', details: { name: 'Bank account' } },
      leave('E1004'),
    ),
  )
  for (const name of ['Priya Nair', 'Rahul Desai', 'Vikram Shetty']) await choose(name).click()
  // Two refusals are enough for the two leaves among the three ticked requests. With the bank
  // account left out anyway, nothing remains to decide on, and the first tap gives a message
  // instead of a question.
  suite.trouble('get_leave_transaction', { refuse: 'The request is being changed.', times: 2 })
  await button('Approve').click()
  await told(/Open these one by one.*Priya Nair.*Rahul Desai.*Vikram Shetty/s)

  // The ticks have survived the message, and the refusals are used up. The same tap now loads the
  // days of both leaves and asks about 2 requests.
  await button('Approve').click()
  const question = page.getByRole('dialog')
  await expect
    .element(question)
    .toHaveTextContent(
      /2 requests.*Priya Nair.*Second Half, 0.5 days.*Vikram.*1 day.*Open these.*Rahul Desai/s,
    )
  await question.getByRole('button', { name: 'Approve' }).click()
  await button('Ok').click()
  // The bank account of E1002 was ticked as well, yet stays pending because the question had left
  // it out.
  expect(statuses(suite)).toEqual({ E1001: 'Approved', E1002: 'Pending', E1004: 'Approved' })
})

// One of three leaves gets no answer about its days. The question must still come for the two
// others and name the late one as a request to open by itself.
test('a leave whose days come late keeps no others waiting', async () => {
  const { suite } = await open(only(leave('E1001'), leave('E1002'), leave('E1004')))
  for (const name of ['Priya Nair', 'Rahul Desai', 'Vikram Shetty']) await choose(name).click()
  suite.hold('get_leave_transaction')
  await button('Approve').click()
  const question = page.getByRole('dialog')
  // The held answer is not released in this test, so the question appears once the app stops
  // waiting for it. The long timeout leaves room for that wait.
  await expect.element(question, { timeout: 30_000 }).toHaveTextContent(/2 requests.*Open these one by one/s)
  await question.getByRole('button', { name: 'Approve' }).click()
  await button('Ok').click()
  // Which of the three leaves meets the held answer is left open, so the statuses are sorted and
  // compared without names.
  expect(Object.values(statuses(suite)).sort()).toEqual(['Approved', 'Approved', 'Pending'])
})

// Approving from the card needs the days of the leave. While they are missing the details open
// instead of the question, with the button disabled until the days arrive.
test('a leave whose days come late is decided in its details', async () => {
  const { suite } = await open(only(leave('E1001')))
  // Two answers are held, so asking a second time does not get the days early. One call of release
  // lets them go.
  const release = suite.hold('get_leave_transaction', { times: 2 })
  await button(/^Priya Nair/).click()
  await button('Approve', page.getByRole('article')).click()
  const dialog = page.getByRole('dialog', { name: 'Leave Application' })
  await expect.element(button('Approve', dialog)).toBeDisabled()
  release()
  await expect.element(button('Approve', dialog)).toBeEnabled()
})

// Like the late days above, but with an error in place of the wait: the details show the reason,
// keep the approval disabled and offer a new try.
test('a leave whose days were refused is decided in its details', async () => {
  const { suite } = await open(only(leave('E1001')))
  suite.trouble('get_leave_transaction', { refuse: 'The request is being changed.', times: 2 })
  await button(/^Priya Nair/).click()
  await button('Approve', page.getByRole('article')).click()
  const dialog = page.getByRole('dialog', { name: 'Leave Application' })
  await expect.element(dialog).toHaveTextContent('The request is being changed.')
  await expect.element(button('Approve', dialog)).toBeDisabled()
  // Both arranged refusals are spent by now, so this try gets the days and enables the button.
  await button('Retry', dialog).click()
  await expect.element(button('Approve', dialog)).toBeEnabled()
})

// With isLost the suite carries out the decision, but its answer does not reach the app. The app
// has to find out that the request was approved and then close the dialogs and report success as
// usual.
test('an approval whose answer got lost closes the request as any other', async () => {
  const { suite } = await open(only(leave('E1001')))
  await button(/^Priya Nair/).click()
  await button('Details').click()
  suite.trouble('approvals', { isLost: true })
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  const question = page.getByRole('dialog', { name: 'Are you sure you want to accept the request?' })
  await question.getByRole('button', { name: 'Approve' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await sees(/^Priya Nair The request has been approved/)
  await sees('No data found')
})

/**
 * Changes the request directly in the suite, as its employee does by withdrawing it, while the
 * approver's page still shows it as waiting.
 */
const withdraw = (suite: Suite, id: string) =>
  decide(suite.company('DEMO'), id, { status: 'Cancelled', by: 'E1001' })

/** As the approver does on another phone. */
const reject = (suite: Suite, id: string) =>
  decide(suite.company('DEMO'), id, { status: 'Rejected', by: 'M1001' })

/**
 * Two endings of a failed approval. The first applies when the request is found waiting just as
 * before, so that trying again makes sense. The second applies when it is gone from the list for a
 * reason the app cannot attribute to its own decision.
 */
const notArrived = 'It has not arrived. Please try again.'
const unclear = /know yet whether it has arrived/
/**
 * H1001 has approved already, so one approval is on record and the turn is with M1001. An app that
 * took this earlier approval for its own would wrongly report success.
 */
const second = { approvers: ['H1001', 'M1001'], approvals: 1 }

// In all four cases the approval itself is not carried out. What differs is what happens to the
// request meanwhile, and from that the app must choose between the two messages without claiming
// success.
test.each([
  ['nothing happens', () => {}, notArrived, {}],
  ['nothing happens on the second level', () => {}, notArrived, second],
  ['it is withdrawn', withdraw, unclear, {}],
  ['it is rejected', reject, unclear, {}],
])('no success is told of an approval that got lost while %s', async (_, happens, message, more) => {
  const { suite } = await open(only(leave('E1001', '2026-03-24', more)))
  await button(/^Priya Nair/).click()
  // The change happens after the card is opened and before the approval is sent, so the page is
  // working from a list that is out of date.
  happens(suite, requestsOf(suite.company('DEMO'))[0]!.id)
  suite.trouble('approvals', { status: 504 })
  await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  // The two dialogs are closed by different buttons: the unclear one is just acknowledged with Ok,
  // while the other is left with Cancel, without another try.
  await told(message, message === unclear ? 'Ok' : 'Cancel')
  // Reads the page once, after the message has been dealt with, and finds no words of success
  // anywhere.
  expect(page.getByText(/^Success|has been approved/).elements()).toHaveLength(0)
})

// After its first approval E1001 waits for H1001 and no longer for M1001, so its absence shows
// that the approval arrived. E1002 waits for M1001 before and after, so looking at the list proves
// nothing and the approver is asked to check.
test('a first level whose answer got lost is done, but who decides on the second one, too, is told to look', async () => {
  const { suite } = await open(
    only(
      leave('E1001', '2026-03-24', { approvers: ['M1001', 'H1001'] }),
      leave('E1002', '2026-03-25', { approvers: ['M1001', 'M1001'] }),
    ),
  )
  for (const name of ['Priya Nair', 'Rahul Desai']) await choose(name).click()
  // Both decisions are carried out and both answers get lost. Without times: 2 the second answer
  // would arrive and leave nothing unclear.
  suite.trouble('approvals', { isLost: true, times: 2 })
  await button('Approve').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  const summary = page.getByRole('dialog', { name: 'Approving the requests' })
  await expect
    .element(summary)
    .toHaveTextContent(/Success - 1.*Rahul Desai.*know yet whether it has arrived/s)
})

// Three requests are ticked, and one of them is then approved through its own card. It takes its
// own tick with it, so 3 ticks of 3 become 2 of 2.
test('a request approved by itself takes no tick from the others', async () => {
  const { suite } = await open(only(leave('E1001'), leave('E1002'), leave('E1004')))
  for (const name of ['Priya Nair', 'Rahul Desai', 'Vikram Shetty']) await choose(name).click()
  await button(/^Priya Nair/).click()
  suite.trouble('approvals', { isLost: true })
  await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  await expect.element(choose('Priya Nair')).not.toBeInTheDocument()
  await sees('2 of 2')
})

// One of the two answers is lost, though both decisions are carried out. The app has to look the
// lost one up and count it, hence 2 successes.
test('a decision among several whose answer got lost counts as done', async () => {
  const { suite } = await open(only(leave('E1001'), leave('E1002')))
  await choose('Priya Nair').click()
  await choose('Rahul Desai').click()
  suite.trouble('approvals', { isLost: true })
  await button('Approve').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  const summary = page.getByRole('dialog', { name: 'Approving the requests' })
  await expect.element(summary).toHaveTextContent(/Success - 2/)
  await button('Ok').click()
  await expect.element(choose('Priya Nair')).not.toBeInTheDocument()
})

// Here the app loses the answer and the network together, so it cannot look up what became of the
// decision. That counts neither as success nor as failure, and the list settles it after the
// connection is back.
test('what nobody knows of a decision is no failure, and the list shows it once there is a network again', async () => {
  const { suite, online } = await open(only(leave('E1001'), leave('E1002'), leave('E1004')))
  // Works in two steps, which is why it is awaited twice: the outer call holds the answer and
  // confirms the open question, the returned function waits for the given employees to be
  // approved, cuts the network and then lets the answer go.
  const approveAndLose = async () => {
    const release = suite.hold('approvals', { isLost: true })
    // With the details open there are two dialogs, and the question is the last one. For the joint
    // decision it is the sole dialog, so last fits both.
    await page.getByRole('dialog').last().getByRole('button', { name: 'Approve' }).click()
    return async (...codes: string[]) => {
      // The network may be cut only after the suite has stored the decisions, otherwise they would
      // not have happened at all. Going offline before the release keeps the app from looking them
      // up.
      await expect.poll(() => codes.map(code => statuses(suite)[code])).toEqual(codes.map(() => 'Approved'))
      online(false)
      release()
    }
  }
  for (const name of ['Priya Nair', 'Rahul Desai']) await choose(name).click()
  await button('Approve').click()
  await (await approveAndLose())('E1001', 'E1002')
  // Only one of the two answers was held. The other arrived as usual, so there is 1 success, no
  // failure and 1 decision not known yet.
  await expect
    .element(page.getByRole('dialog', { name: 'Approving the requests' }))
    .toHaveTextContent(/Success - 1.*Failed - 0.*Not known yet - 1/s)
  await button('Ok').click()
  online(true)
  // Being online again is enough: the test taps nothing, and the approved requests leave the list.
  for (const name of ['Priya Nair', 'Rahul Desai']) await expect.element(choose(name)).not.toBeInTheDocument()

  await button(/^Vikram Shetty/).click()
  await button('Details').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  // The same loss for a single request, approved from its details. The message says that the
  // outcome is unclear, and the details close as well.
  await (await approveAndLose())('E1004')
  await told(unclear, 'Ok')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  online(true)
  await sees('No data found')
})

// All four cases hold the same three requests: a leave, a claim and a badge. The number is how
// many of them "Select All" ticks, which is 1 except for the notifications of NEXT, where it is 2.
test.each([
  ['DEMO', 'approvals', 1],
  ['DEMO', 'notifications', 1],
  ['NEXT', 'approvals', 1],
  ['NEXT', 'notifications', 2],
] as const)(
  'in %s, "Select All" of %s ticks no claim that its card leaves out',
  async (company, route, count) => {
    await open(
      only(
        leave('E1001'),
        { ...leave('E1002'), module: 'CLAIM', subModule: 'Claim' },
        { ...leave('E1003'), module: 'badge', subModule: 'badge' },
      ),
      company,
      route,
    )
    await page.getByRole('checkbox', { name: 'Select All' }).click()
    await expect.element(page.getByText(`${count} of 3`)).toBeVisible()
    const ticked = page.getByRole('checkbox', { name: /^Choose/, checked: true })
    // Counts the boxes that are really checked, so the figure in the text cannot be right while
    // the ticks are not.
    await expect.poll(() => ticked.elements()).toHaveLength(count)
  },
)

// Follows 45 requests through loading by pages. A decision taken between two pages moves the later
// rows up by one, so a next page counted from the old position would skip a request.
test('keeps the ticks while further pages come, loses no request to a decision, and empties them with a new list', async () => {
  const { suite } = await open(
    only(
      ...Array.from({ length: 45 }, (_, index) => leave('E1002', '2026-03-24', { remark: `Nr. ${index}` })),
    ),
  )
  // The first page holds 20 cards. The rest is loaded when the end of the page comes into view.
  await expect.poll(() => page.getByRole('article').elements()).toHaveLength(20)
  // Indexes start at 0: the fourth card is ticked, and the sixth is opened and approved, so the
  // tick belongs to a card that stays.
  await choose('Rahul Desai').nth(3).click()
  await button(/^Rahul/)
    .nth(5)
    .click()
  await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  await expect.poll(() => page.getByRole('article').elements()).toHaveLength(19)
  // Scrolls on each poll, not once, because every page that arrives moves the end further down.
  const cardsAtTheEnd = () => {
    window.scrollTo(0, document.body.scrollHeight)
    return page.getByRole('article').elements()
  }
  // 45 requests less the approved one make 44. A smaller number would mean that a request was lost
  // between two pages. The single tick is still there, as "1 of 44".
  await expect.poll(cardsAtTheEnd).toHaveLength(44)
  await expect.element(page.getByText('1 of 44')).toBeVisible()

  await page.getByRole('checkbox', { name: 'Select All' }).click()
  await expect.element(page.getByText('44 of 44')).toBeVisible()
  // Choosing a kind of request builds a new list. All 44 are leaves, so the same number is listed,
  // but the ticks are gone.
  await button(/^Leaves/).click()
  await expect.element(page.getByText('0 of 44')).toBeVisible()
  // Just the one approval from the card was sent: neither the ticks nor "Select All" decide
  // anything by themselves.
  expect(suite.asked('approvals')).toHaveLength(1)
})

// When decided cards above the reader vanish, the page gets shorter and the card being read would
// jump. The app has to make up for the lost height.
test('a decision on several requests leaves the one that is read in its place', async () => {
  await open(only(...Array.from({ length: 30 }, (_, index) => leave(index === 15 ? 'E1001' : 'E1002'))))
  // Scroll anchoring is the browser's own way to keep the place. With it switched off, the page
  // stays put by the doing of the app alone.
  withoutAnchoring()
  for (const number of [1, 4, 7, 8]) await choose('Rahul Desai').nth(number).click()
  // A click of the test's own scrolls the page.
  await button('Approve').click()
  const approve = page.getByRole('dialog').getByRole('button', { name: 'Approve' })
  await expect.element(approve).toBeVisible()
  // Placed after the question is open, because the tap on the button before it may scroll. The
  // position measured next is the one that has to be kept.
  choose('Priya Nair').element().scrollIntoView({ block: 'center' })
  const height = () => choose('Priya Nair').element().getBoundingClientRect().top
  const before = height()
  await approve.click()
  await button('Ok').click()
  await expect.element(page.getByRole('checkbox', { name: 'Select All' })).toHaveFocus()
  // Measured after the focus has moved to "Select All", since focusing an element can scroll the
  // page too. With 0 digits the two positions may differ by less than half a pixel.
  expect(height()).toBeCloseTo(before, 0)
})

// The list holds nothing but a leave, so the goals cannot be found in it. The button must lead to
// the page where they wait.
test('a manager who looks for a goal sheet among the approvals is led to the goals', async () => {
  await open(only(leave('E1002')))
  await button('Goals').click()
  await sees('Pending goal sheets')
})

// Of the four requests three are pending, and the one of E1004 belongs to 2025. The test narrows
// the list by year and status and then by name, and the filters stay set from one step to the
// next.
test('shows decided requests and those of last year, and finds one by name', async () => {
  const { suite } = await open(
    only(
      leave('E1001', '2026-03-24', { status: 'Rejected', decidedBy: 'M1001' }),
      leave('E1002'),
      leave('E1003', '2026-03-25'),
      leave('E1004', '2025-12-30', { applied: Date.parse('2025-12-29') }),
    ),
  )
  // Reads the names from the cards as they are shown, so the polls check content and order
  // together.
  const cards = () =>
    page
      .getByRole('article')
      .elements()
      .map(card => card.querySelector('b')!.textContent)
  // Without a chosen year the pending request of December 2025 is listed too. The rejected one of
  // E1001 is not.
  await expect.poll(cards).toHaveLength(3)
  await button('Filter').click()
  await page.getByLabelText('Year').selectOptions('Last Year, 2025')
  await button('Show requests').click()
  await expect.poll(cards).toEqual(['Vikram Shetty'])
  await expect.element(page.getByRole('banner')).toHaveTextContent('Pending, 2025')

  await button('Filter').click()
  await page.getByLabelText('Status').selectOptions('Rejected')
  await page.getByLabelText('Year').selectOptions('This Year, 2026')
  await button('Show requests').click()
  await expect.poll(cards).toEqual(['Priya Nair'])
  // There is nothing left to decide on rejected requests, so neither the cards nor the list offer
  // a tick.
  await expect.element(page.getByRole('checkbox')).not.toBeInTheDocument()

  await button('Filter').click()
  await page.getByLabelText('Status').selectOptions('Pending')
  await button('Show requests').click()
  const bar = page.getByRole('banner').element()
  // The height of the bar is kept to show that the search field fits into it. A taller bar would
  // push the list down.
  const { clientHeight } = bar
  await button('Search').click()
  await expect.element(button('Close search')).toBeVisible()
  expect(bar.clientHeight).toBe(clientHeight)
  await page.getByRole('searchbox').fill('anita{Enter}'.replace('{Enter}', ''))
  ;(document.activeElement as HTMLInputElement).form!.requestSubmit()
  await expect.poll(cards).toEqual(['Anita Joseph'])
  // The search is made by the server, not among the loaded cards: the term goes out in
  // XMLVariable1, together with '0' for the status Pending.
  expect(suite.last('getApprovalList')).toMatchObject({ ApprovalStatus: '0', XMLVariable1: 'anita' })
  await button('Close search').click()
  // Closing the search brings back 2 cards and not 3, because the year is still set to 2026 and
  // leaves out the request of E1004.
  await expect.poll(cards).toHaveLength(2)
})

// On the first day of a year, requests from 2026 and even 2024 are still waiting. The list, the
// buttons for the kinds and the header each get their number in their own way, and all have to
// arrive at 2.
test('on 1 January all that waits is listed, and counted alike everywhere', async () => {
  await openApp({
    as: 'M1001',
    route: 'approvals',
    now: '2027-01-01T04:00Z',
    prepare: only(
      leave('E1001', '2027-01-04', { applied: Date.parse('2026-12-30') }),
      leave('E1002', '2024-05-06', { applied: Date.parse('2024-05-02') }),
    ),
  })
  await expect.element(button(/^Priya Nair/)).toBeVisible()
  await expect.element(button(/^Rahul Desai/)).toBeVisible()
  await expect.element(button('All Actions 2')).toBeVisible()
  await expect.element(button('Leaves 2')).toBeVisible()
  await expect.poll(() => header.value.pendingActions).toBe(2)
})

// The columns are the module, the company's flag for asking, its flag for a mandatory remark, and
// the outcome. The second flag counts just when the first is '1', so '0' with '1' approves at
// once. If the flags cannot be loaded, a leave demands a remark to be on the strict side, while
// TNA merely asks.
test.each([
  ['LMS', '1', '0', 'asks'],
  ['LMS', '1', '1', 'asks for a remark'],
  ['LMS', '0', '1', 'approves at once'],
  ['LMS', 'unknown', '', 'asks for a remark'],
  ['TNA', '1', '', 'asks'],
  ['TNA', ' ', '', 'approves at once'],
  ['TNA', 'unknown', '', 'asks'],
  ['timesheet', '1', '1', 'approves at once'],
])(
  'an approval of %s where the company says "%s" and "%s" %s',
  async (module, question, mandatory, outcome) => {
    // The subModule has to fit the module, because it is part of the decision that is compared at
    // the end.
    const subModule = module === 'TNA' ? 'Regularization' : '11'
    const { suite } = await open(suite => {
      only({ ...leave('E1001'), module, subModule })(suite)
      // Nine failures cover repeated attempts to load the flags, so the app has to decide without
      // them.
      if (question === 'unknown') suite.trouble('getApprovalRemarkFlag', { status: 500, times: 9 })
      Object.assign(remarkFlagsOf(suite.company('DEMO')), {
        leaveApproverRemarks: [{ value: question }],
        leaveApproverRemarksMandatory: [{ value: mandatory }],
        tnaApproverRemarks: [{ value: question }],
      })
    })
    await button(/^Priya/).click()
    await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
    if (outcome !== 'approves at once') {
      const dialog = page.getByRole('dialog', { name: 'Are you sure you want to accept the request?' })
      await dialog.getByRole('button', { name: 'Approve' }).click()
      // The first confirmation without a remark is held back with a message, and nothing is sent.
      // With a remark the second one goes through.
      if (outcome === 'asks for a remark') {
        await expect.element(dialog.getByText('Please enter a remark')).toBeVisible()
        expect(suite.asked('approvals')).toHaveLength(0)
        await dialog.getByRole('textbox').fill('Fine')
        await dialog.getByRole('button', { name: 'Approve' }).click()
      }
    }
    await expect.element(page.getByText('No data found')).toBeVisible()
    // Compared as a whole, so a missing or an additional field fails the test. Fields without a
    // value are sent as empty strings, and ID and RequestID carry the same number here.
    expect(suite.last('approvals')).toEqual({
      ApprovalStatus: '1',
      ModuleCode: module,
      EmployeeCode: 'E1001',
      SubModuleCode: subModule,
      ID: '1001',
      MgrIn: '',
      MgrOut: '',
      Remark: outcome === 'asks for a remark' ? 'Fine' : '',
      RequestID: '1001',
      XMLVariable1: '',
      ShiftId: '',
      RoundTime: '',
    })
  },
)

// Takes one rejection through a refusal, a lost network and a server error before it succeeds. The
// reason is typed once and must survive all of it, including closing and opening the details.
test('a refusal leaves the details and the card, and says why; a lost reply can be asked for again', async () => {
  const { suite, online } = await open(only(leave('E1001')))
  await button(/^Priya/).click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: 'Leave Application' })
  await expect.element(dialog).toHaveTextContent(/Day\(s\) Applied.*Family function/)
  const question = page.getByRole('dialog', { name: 'Are you sure you want to reject the request?' })
  // Types no reason of its own. It relies on the one entered for the first attempt still being in
  // the field.
  const reject = async () => {
    await dialog.getByRole('button', { name: 'Reject' }).click()
    await question.getByRole('button', { name: 'Reject' }).click()
  }
  suite.trouble('approvals', { refuse: 'Somebody else is deciding on it.' })
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await question.getByRole('textbox').fill('Line 3 is short of people')
  await question.getByRole('button', { name: 'Reject' }).click()
  await expect.element(page.getByText('Somebody else is deciding on it.')).toBeVisible()
  await button('Ok').click()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await button('Details').click()
  await expect.element(dialog.getByRole('button', { name: 'Reject' })).toBeEnabled()
  online(false)
  await reject()
  await button('Cancel').click()
  // Still one call, the refused one: the attempt made offline did not reach the suite.
  expect(suite.asked('approvals')).toHaveLength(1)
  online(true)
  await expect.element(dialog).toBeVisible()
  suite.trouble('approvals', { status: 500 })
  await reject()
  // The server error offers another try from the message itself, which sends the same decision
  // again with its reason.
  await button('Retry').click()
  await expect.element(page.getByText('No data found')).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approvals').Remark).toBe('Line 3 is short of people')
  expect(statuses(suite)).toEqual({ E1001: 'Rejected' })
})

// Two approvals are under way at once and both are refused. Each refusal must name its own person,
// and the second message must not replace the first.
test('of requests that are refused one right after the other, each says so by its name', async () => {
  // A timesheet is approved without a question, so one tap on the card sends the decision and the
  // next card can be tapped at once.
  const sheet = { ...leave('E1001'), module: 'timesheet' }
  const { suite } = await open(only(sheet, { ...sheet, employee: 'E1002' }))
  const releases: (() => void)[] = []
  const refusals = [
    ['Priya Nair', 'The month is closed.'],
    ['Rahul Desai', 'The file is missing.'],
  ] as const
  for (const [name, refuse] of refusals) {
    releases.push(suite.hold('approvals', { refuse }))
    await button(new RegExp(`^${name}`)).click()
    await card(new RegExp(`^${name}`))
      .getByRole('button', { name: 'Approve' })
      .click()
    // Waits until the decision has reached the suite before the next hold is set, so that each
    // held refusal meets the request it is meant for.
    await expect.poll(() => suite.asked('approvals')).toHaveLength(releases.length)
  }
  for (const release of releases) release()
  const refusal = page.getByRole('alertdialog')
  await expect.poll(() => refusal.elements()).toHaveLength(refusals.length)
  const said = refusal.elements().map(one => one.textContent)
  for (const [name, reason] of refusals) expect(said.join()).toMatch(new RegExp(`${name}.*\\s+${reason}`))
  // The dialogs lie on top of each other, so they are closed from the last one down.
  for (const _ of refusals) await refusal.last().getByRole('button').click()
  await expect.element(refusal).not.toBeInTheDocument()
})

// After a refusal the app asks for the list again. That answer is held until the second try has
// succeeded, and as it may still contain the approved request, it must not bring the card back.
test('a request that is approved at the second try stays gone, however late the list of the first one comes', async () => {
  const sheet = { ...leave('E1001'), module: 'timesheet' }
  const { suite } = await open(only(sheet, { ...sheet, employee: 'E1002' }))
  const request = button(/^Priya Nair/)
  const approve = page.getByRole('article').getByRole('button', { name: 'Approve' })
  await request.click()
  suite.trouble('approvals', { refuse: 'The month is closed.' })
  const release = suite.hold('getApprovalList')
  await approve.click()
  await told('The month is closed.')
  await approve.click()
  await expect.element(request).not.toBeInTheDocument()
  release()
  // Lets the late list be processed first, otherwise the check for the missing card would pass
  // before the list could do any harm. E1002 being visible shows that the list itself is intact.
  await untilCalm(suite)
  await expect.element(button(/^Rahul Desai/)).toBeVisible()
  await expect.element(request).not.toBeInTheDocument()
})

// The request is decided directly in the suite while its card is open. The approval is then
// refused, and besides giving the reason the app has to refresh the list and the count, from 2 to
// 1.
test('what a colleague has decided leaves the list once that is told', async () => {
  const { suite } = await open(only({ ...leave('E1001'), module: 'timesheet' }, leave('E1002')))
  await button(/^Priya/).click()
  const company = suite.company('DEMO')
  decide(company, requestsOf(company)[0]!.id, { status: 'Rejected', by: 'M1001' })
  await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
  await told('This request does not wait for you.')
  await expect.element(button(/: Priya/)).not.toBeInTheDocument()
  await expect.element(button(/^Rahul/)).toBeVisible()
  await expect.poll(() => header.value.pendingActions).toBe(1)
})

// The chosen kind of request is kept when the page is left and entered again by the button in the
// banner. The "See all" link on the home page promises everything and therefore resets the choice.
test('comes back to the kind that was left, but not by the link to all', async () => {
  const badge = { ...leave('E1003'), module: 'TNA', subModule: 'Outdoor' }
  await open(only(leave('E1001'), leave('E1002'), badge))
  // Finds the pressed button among the kinds, whichever it is, so the checks below can compare its
  // text.
  const chosen = page.getByRole('group', { name: 'Kind of request' }).getByRole('button', { pressed: true })
  const comeBack = async (from: Locator) => {
    navigate('home')
    await from.click()
    await expect.element(chosen).toBeVisible()
  }
  // Waits for the card to vanish, so the counts are compared after the decision and not during it.
  const approve = async (name: RegExp) => {
    await button(name).click()
    await page.getByRole('article').getByRole('button', { name: 'Approve' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
    await expect.element(button(name)).not.toBeInTheDocument()
  }
  const pending = page.getByRole('banner').getByRole('button', { name: /^Pending Actions/ })
  await button(/^Leaves/).click()
  await approve(/^Priya/)
  await comeBack(pending)
  // Two leaves less the approved one make 1. By the link to all, the outdoor duty of E1003 is
  // counted too, which gives 2.
  await expect.element(chosen).toHaveTextContent('Leaves 1')
  await comeBack(page.getByRole('region', { name: 'Waiting for you' }).getByRole('link', { name: 'See all' }))
  await expect.element(chosen).toHaveTextContent('All Actions 2')

  await button(/^Leaves/).click()
  await approve(/^Rahul/)
  await comeBack(pending)
  // The kind stays chosen even with nothing left in it. The hint then points to the request of
  // another kind that still waits.
  await expect.element(chosen).toHaveTextContent('Leaves 0')
  await sees('Others wait for you under “All Actions”.')
})

// Two requests get the same first and last name, so the employee code has to tell them apart. The
// second lies in 2028, and a date without its year would be taken for this year's.
test('says whose request it is and of which year, where two have one name and the days are far', async () => {
  await open(suite => {
    only(leave('E1006'), leave('E1011', '2028-03-24'))(suite)
    // Changes the answer on its way to the app, not the people in the suite, and leaves all other
    // fields of the rows as they are.
    suite.alter('getApprovalList', ({ Table1 }) => ({
      Table1: Table1.map((row: object) => ({ ...row, firstName: 'Imran', lastName: 'Sheikh' })),
    }))
  })
  const card = page.getByRole('article').filter({ hasText: 'E1011' })
  await expect.element(card).toHaveTextContent('24 March (2028)')
  // A tap on the name opens the card.
  await card.getByText('Imran Sheikh').click()
  await expect.element(card).toHaveTextContent('Fri 24 Mar 2028')
  await card.getByRole('button', { name: 'Details' }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Imran Sheikh E1011.*Fri 24 Mar 2028/)
})

// Opening a card makes it longer. If it lies just above the fixed bar, its buttons would end up
// behind the bar unless the page scrolls.
test('a request that is opened shows its buttons clear of the bar for the ticked ones', async () => {
  await open(only(...Array.from({ length: 12 }, () => leave('E1001'))))
  const bar = page.getByRole('region', { name: 'Chosen rows' })
  await expect.element(bar).toBeVisible()
  const top = () => bar.element().getBoundingClientRect().top
  // Picks the lowest card that is still completely above the bar, the one whose buttons are most
  // likely to be covered after opening.
  const last = [...document.querySelectorAll('article')].findLast(
    card => card.getBoundingClientRect().bottom < top(),
  )!
  // Uses the click of the element itself, because a click through the locator may scroll the page
  // and so do the work that the app has to do.
  last.querySelector('button')!.click()
  await expect.element(button('Details')).toBeVisible()
  await expect.poll(() => button('Details').element().getBoundingClientRect().bottom).toBeLessThan(top())
})

// A missing balance blocks the approval but not the rejection. The rest of the details stays
// readable, with a note where the balance would be.
test('a leave is read and rejected while its balance fails, though not without a reason', async () => {
  const { suite } = await open(only(leave('E1001')))
  suite.trouble('getSummaryBalance', { status: 500 })
  await button(/^Priya/).click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: 'Leave Application' })
  await expect.element(dialog).toHaveTextContent(/-\s*Balance.*The balance did not load.*Family function/)
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeDisabled()
  await dialog.getByRole('button', { name: 'Reject' }).click()
  const question = page.getByRole('dialog', { name: 'Are you sure you want to reject the request?' })
  await button('Reject', question).click()
  // A confirmation without a reason changes nothing, and the question stays open to be filled in.
  expect(statuses(suite)).toEqual({ E1001: 'Pending' })
  await question.getByLabelText('Reason, for Priya Nair').fill('The loom starts on that day.')
  await button('Reject', question).click()
  await expect.element(page.getByText('No data found')).toBeVisible()
  expect(statuses(suite)).toEqual({ E1001: 'Rejected' })
})

/**
 * A row in the form the server sends it, spread into variants by the tests below. Fields that are
 * not named are absent, which the app has to cope with as well.
 */
const row = { id: 1, requestId: 7, firstName: 'Priya', moduleCode: 'LMS', approvalStatusString: 'Pending' }

/**
 * Replaces the whole answer of the list call, so rows can be tried that the suite would not
 * produce from its requests. Table1 travels as JSON text inside the answer.
 */
const listing = (rows: object[]) => (suite: Suite) =>
  suite.trouble('getApprovalList', { reply: { Code: 1, Table1: JSON.stringify(rows) } })

// The first row has no name and the second has the requestId 0. Both are dropped, and with no card
// left there is no "Select All" either.
test('rows that are no requests leave the list empty', async () => {
  await open(
    listing([
      { ...row, firstName: null },
      { ...row, id: 2, requestId: 0 },
    ]),
  )
  await expect.element(page.getByText('No data found')).toBeVisible()
  await expect.element(page.getByRole('checkbox', { name: 'Select All' })).not.toBeInTheDocument()
})

// Details must open even if the description is null or the subModule is not a known one. The date
// is read with the day first: 05/03/2026 is shown as Thu 5 Mar, not as 3 May.
test.each([
  [{ moduleCode: 'badge', requestDescription: null }, 'Badge Details', /Request ID\s*7/],
  [{ moduleCode: 'TNA', subModuleCode: 'Canteen', fromDate: '05/03/2026' }, 'Attendance', /Thu 5 Mar/],
])('the details of %o open, beside a card without a module', async (fields, title, shown) => {
  await open(
    listing([
      { ...row, ...fields },
      { ...row, id: 2, firstName: 'Rahul', moduleCode: null, remarks: 'Soon' },
    ]),
  )
  await button(/^Rahul/).click()
  await expect.element(page.getByText('Soon')).toBeVisible()
  await button(/^Priya/).click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: title })
  await expect.element(dialog).toHaveTextContent(shown)
  await expect.element(dialog.getByRole('button', { name: 'Reject' })).toBeEnabled()
})

// After "Select All" further pages would bring cards without a tick, so loading stops until the
// choice is lifted. A single tick does not stop it, and scrolling brings all 61 cards: 60 claims
// and one leave.
test('only "Select All" holds the next page back, not a tick by hand', async () => {
  const claims = Array.from({ length: 60 }, () => ({
    ...leave('E1002'),
    module: 'CLAIM',
    subModule: 'Claim',
  }))
  await open(only(leave('E1001'), ...claims))
  const cardsAtTheEnd = () => {
    window.scrollTo(0, document.body.scrollHeight)
    return page.getByRole('article').elements().length
  }
  const nextPage = page.getByRole('main').getByText('Loading', { exact: false })
  await page.getByRole('checkbox', { name: 'Select All' }).click()
  await expect.element(nextPage).not.toBeInTheDocument()
  await page.getByRole('checkbox', { name: 'Deselect All' }).click()
  await choose('Priya Nair').click()
  await expect.poll(cardsAtTheEnd).toBe(61)
})

// The buttons for the kinds depend on the counts. Showing them early would let them move under the
// finger, so they appear after the counts have arrived or failed.
test('no kind of request can be tapped before the late counts have put it in its place', async () => {
  // The hold has to be set while the suite is prepared, before the first counts are asked for. The
  // variable carries its release out of that function.
  let release = () => {}
  const { suite } = await open(suite => {
    release = suite.hold('countForFilterMs', { times: 9 })
  })
  await expect.element(page.getByText('Priya Nair').first()).toBeVisible()
  // Read once and without waiting, at a moment when the list is already visible and the counts are
  // still held.
  expect(button(/^Leaves/).elements()).toEqual([])
  release()
  await button(/^Leaves [1-9]/).click()
  await expect.element(button(/^Leaves/)).toHaveAttribute('aria-pressed', 'true')

  // The tap has sent for the counts as well.
  suite.trouble('countForFilterMs', { status: 500, times: 2 })
  // With the counts failing after the reload, the button is shown without a number, so the kinds
  // can still be chosen.
  await reloadPage()
  await expect.element(button('Leaves')).toBeVisible()
})

// With 25 requests waiting, the one that was decided may lie beyond the first page of the list.
// The app has to say that it is gone, and not just fail to find it among the cards loaded so far.
test('a request on the home page that a colleague has decided meanwhile says so, however many others wait', async () => {
  // Index 0 gives 2026-04-01 and index 24 gives 2026-04-25. The padding keeps the dates in the ISO
  // form.
  const days = Array.from({ length: 25 }, (_, index) => `2026-04-${String(index + 1).padStart(2, '0')}`)
  const prepare = only(...days.map(day => leave('E1001', day)))
  const { suite } = await openApp({ as: 'M1001', now, prepare })
  const row = page.getByRole('link', { name: /Casual Leave, 25 April/ })
  await expect.element(row).toBeVisible()
  const request = requestsOf(suite.company('DEMO')).find(({ from }) => from === '2026-04-25')!
  // Decided after the home page has drawn its link, so the tap follows a link to a request that no
  // longer waits.
  decide(suite.company('DEMO'), request.id, { status: 'Approved', by: 'M1001' })
  await row.click()
  await sees('This request is no longer waiting for you.')
})

// The first tap opens the card, and the taps after it land on whatever is then at the same place.
// They must neither approve the request nor close the card again.
test.each([2, 3])('%i quick taps on the next request open it, and approve nothing', async clickCount => {
  const badge = (employee: string) => ({ ...leave(employee), module: 'TNA', subModule: 'Outdoor' })
  const { suite } = await open(only(...names.map(badge)))
  await button(/^Priya Nair/).click()
  const next = button(/^Rahul Desai/)
  // Aims 10 pixels from the right edge and 20 below the top of the button, a spot given exactly so
  // that all taps of the series hit the same point.
  await next.click({ clickCount, position: { x: next.element().clientWidth - 10, y: 20 } })
  await expect.element(next).toHaveAttribute('aria-expanded', 'true')
  // Gives a decision sent by mistake the time to arrive, so that the count of 0 means something.
  await untilCalm(suite)
  expect(suite.asked('approvals')).toHaveLength(0)
})

// The app is started afresh against the same suite. It must offer a link back to the open request
// and restore the time that was typed but not sent.
test("after a new start one tap leads back to a request's details, as they were left", async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals' })
  await button(/^Rahul Desai E1002 Outdoor duty/).click()
  await button('Details').click()
  const time = page.getByLabelText('In time')
  await time.fill('10:30')
  // The list is held during the new start, so the link has to come from what the app has kept and
  // not from the loaded requests. The details are filled once the list is released.
  const release = suite.hold('getApprovalList', { times: 9 })
  await startAgain({ as: 'M1001', suite, route: 'approvals' })
  await page.getByRole('link', { name: /^Outdoor duty/ }).click()
  release()
  await expect.element(time).toHaveValue('10:30')
})
