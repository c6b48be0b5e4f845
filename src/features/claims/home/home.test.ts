/*
 * Drives the claims pages in a browser against a simulated server, from the list of claim types
 * through history, drafts and advances to a manager's approval. A test opens the app as an
 * employee of DEMO or NEXT, taps by visible label, and checks both the screen and what the server
 * was asked or has stored. Failures and delays are arranged on the suite before the tap that sends
 * the request, since afterwards the ordinary reply could already be in. Amounts and claim ids such
 * as 410 come from the suite's stock of claims, so a change there shows up here.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { backButtonHandler } from '#frame/back'
import { hasUnsent } from '#frame/popups'
import { claimsOf, statusOf } from '#suite/claims/store'
import type { Suite } from '#suite/suite'
import { add, apply, openFromHistory, told } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, card, field, sees, tab } from '#tests/taps'

/**
 * Reads a claim from the simulated server's store instead of the screen. The status is worked out
 * by statusOf and spread in last, so it wins over a field of that name on the claim. An id that
 * isn't in the store makes statusOf work on undefined, because the exclamation mark silences the
 * type check alone.
 */
function stored(suite: Suite, id: string, code = 'DEMO') {
  const company = suite.company(code)
  const claim = claimsOf(company).find(claim => claim.id === id)!
  return { ...claim, status: statusOf(company, claim) }
}

/**
 * Keys are the labels of the voucher form. BK-300 must differ from the bill numbers already in the
 * draft, as the last check of the test that uses it tells vouchers apart by number.
 */
const newBook = {
  'Bill date': '2026-12-13',
  'Bill number': 'BK-300',
  'Bill amount': '100',
  'Claim amount': '100',
}

// The year chosen on the list has to reach the eligibility dialog too: ₹18,000 less ₹720 gives the
// ₹17,280 that the card shows for last year, and the request carries LY.
test('shows each category and year by itself, and the eligibility of the year on show', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  await launch('showClaims')
  await expect.element(card('Conveyance')).toHaveTextContent('Balance ₹23,460')
  await button('Last Year').click()
  await expect.element(card('Conveyance')).toHaveTextContent('Balance ₹17,280')
  await expect.element(card('Books')).not.toBeInTheDocument()
  await button('Eligibility: Conveyance').click()
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/₹18,000.*₹720.*₹17,280.*Travel up to 150 km a day.*₹1,000/)
  // No claimant is passed when employees look at their own eligibility, which is what makes
  // IsApproverPage N.
  expect(suite.last('claim_eligibility_detail')).toMatchObject({
    ClaimTypeID: '1',
    Year: 'LY',
    IsApproverPage: 'N',
  })
  await button('Close').click()

  // The year stays on Last Year while the category changes, so the Books balance below is last
  // year's as well.
  await button(/^More under CTC Claims: .*Books/).click()
  await expect.element(card('Books')).toHaveTextContent('Balance ₹8,000')
  await expect.element(card('Conveyance')).not.toBeInTheDocument()
  // Code 1 with an empty list is a good reply that holds nothing, unlike a refusal, and must lead
  // to the page's own text. It is set up before the year changes, because that tap asks for the
  // types again.
  suite.trouble('CDGetClaimEligibilityDetails', { reply: { code: 1, data: [] }, times: 2 })
  await button('This Year').click()
  await expect.element(page.getByText('Nothing to claim here')).toBeVisible()
})

// Starts on another page so that the categories can be held back before the claims page asks for
// them.
test('the way to the history stays in place when the categories come late', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'changeTheme' })
  const answer = suite.hold('CDConsolidateClaimHomePage')
  await launch('showClaims')
  const history = button('View Transaction History')
  await expect.element(history).toBeVisible()
  expect(tab('CTC Claims').elements()).toEqual([])
  // Measured while the tabs are still missing. The exact comparison at the end fails if their
  // arrival pushes the button down by even a fraction of a pixel.
  const { top } = history.element().getBoundingClientRect()
  answer()
  await expect.element(tab('CTC Claims')).toBeVisible()
  expect(history.element().getBoundingClientRect().top).toBe(top)
})

// These two employees have one category apiece. Going to the history and back covers the case
// where the tabs are built a second time.
test.each([
  ['E1006', 'Non CTC Claims', 'Meals'],
  ['E1007', 'CTC Claims', 'Books'],
])('NEXT: %s has the one tab %s, also after the history, and no years', async (as, name, type) => {
  await openApp({ as, company: 'NEXT', route: 'claims' })
  await button('View Transaction History').click()
  // Waiting for a filter button makes sure the history is open before "back" is pressed; otherwise
  // the press could act on the page before it.
  await expect.element(button('Draft')).toBeVisible()
  backButtonHandler()
  await expect.element(page.getByText(type)).toBeVisible()
  // The whole list of names is compared, so a doubled or additional tab fails as surely as a wrong
  // one.
  expect(
    page
      .getByRole('tab')
      .elements()
      .map(one => one.textContent?.trim()),
  ).toEqual([name])
  await expect.element(button('Last Year')).not.toBeInTheDocument()
})

// The server's message has to show both for code 0 and for code 2 at DEMO, and for code 0 at NEXT.
test.each([
  ['DEMO', 0],
  ['DEMO', 2],
  ['NEXT', 0],
])('%s: why there are no categories is told, with code %i', async (company, code) => {
  const message = 'No claims for you'
  // The reply spells its keys in both cases, so one refusal serves both companies. It goes in
  // through prepare because the app opens directly on the page that asks for the categories.
  const refuse = (suite: Suite) =>
    suite.trouble('CDConsolidateClaimHomePage', { reply: { code, message, Code: code, Message: message } })
  await openApp({ as: 'E1001', company, route: 'claims', prepare: refuse })
  await sees(message)
})

// While the categories are held back the tab is unknown, and an empty list then must not be taken
// for "Nothing to claim here".
test('the types are asked for beside the categories, and shown once the tab is known', async () => {
  const { suite } = await openApp({ as: 'E1007', company: 'NEXT' })
  const answer = suite.hold('CDConsolidateClaimHomePage')
  await launch('showClaims')
  await expect.element(page.getByText('Nothing to claim here')).not.toBeVisible()
  answer()
  await expect.element(page.getByText('Books')).toBeVisible()
})

// The clock is set to February 2027, which still belongs to the financial year begun in April
// 2026. Hence the range 2026-04-01 to 2027-03-31 in the request.
test('the history pages through the financial year, filters, and cancels with a remark', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims', now: '2027-02-10T11:00:00+05:30' })
  await button('View Transaction History').click()
  await expect.element(button(/^Advance, ₹8,000/)).toBeVisible()
  // Reaching the bottom brings the next page. The Conveyance claim lies beyond the first eight,
  // and the request below therefore has PageIndex 2.
  scrollTo(0, document.body.scrollHeight)
  await expect.element(button(/^Conveyance, ₹540/)).toBeInTheDocument()
  await expect.element(button('Cancel claim: Conveyance, ₹540')).not.toBeInTheDocument()
  expect(suite.last('transition_history')).toMatchObject({
    ApprovalStatus: '-1',
    FromDate: '2026-04-01',
    ToDate: '2027-03-31',
    PageIndex: '2',
    PageSize: '8',
  })

  await button('Pending').click()
  await button('Cancel claim: Mobile, ₹699').click()
  // The first tap comes without a remark and must be turned down; the dialog stays open for the
  // remark to be filled in.
  await button('Cancel it').click()
  await expect.element(page.getByText('Please enter a remark')).toBeVisible()
  await field('Remarks').fill('Sent twice')
  // The cancelling counts although its call is marked as lost: the claim leaves the Pending list
  // and stands under Cancelled with its remark.
  suite.trouble('claim_cancel', { isLost: true })
  await button('Cancel it').click()
  await button('Ok').click()
  await expect.element(button(/^Advance, ₹8,000/)).toBeVisible()
  await expect.element(button(/^Mobile, ₹699/)).not.toBeInTheDocument()
  await button('Cancelled').click()
  await expect.element(button(/^Mobile, ₹699/)).toHaveTextContent('Sent twice')
})

// Covers both saving and cancelling, with "back" pressed between the request and its reply.
test('"back" neither asks nor closes while a claim is on its way', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  // Polls first because the tap can return before the request is out. The length of 1 also rules
  // out a second sending. The reply is let go after "back", so the message that follows shows that
  // the page was still there to receive it.
  const backDuring = async (key: string, answer: () => void) => {
    await expect.poll(() => suite.asked(key)).toHaveLength(1)
    backButtonHandler()
    answer()
  }
  await button('Apply Now: Conveyance').click()
  await add({
    'Day of travel': '2026-12-01',
    'Travel mode': 'Car',
    'Distance in km': '10',
    'Travel purpose': 'Training',
  })
  // The hold must be in place before the tap, or the reply could arrive before "back" is pressed.
  const answerSave = suite.hold('claim_save')
  await button('Save as draft').click()
  await backDuring('claim_save', answerSave)
  await told(/has been saved as a draft/)
  await button('View Transaction History').click()
  // The 10 km by car entered above come to ₹120, which is how the new draft is found in the
  // history.
  await button('Cancel claim: Conveyance, ₹120').click()
  const answerCancel = suite.hold('claim_cancel')
  await button('Cancel it').click()
  await backDuring('claim_cancel', answerCancel)
  await told('The claim has been cancelled.')
  await expect.element(button('Cancel claim: Conveyance, ₹120')).not.toBeInTheDocument()
})

// Follows one claim that can be read and one that can be sent, both opened from a filtered
// history.
test('a decided claim opens to read and a draft to change; back leads to the same list', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'claims' })
  await button('View Transaction History').click()
  await button('Approved').click()
  suite.trouble('claim_edit', { status: 500 })
  await button(/^Hotel/).click()
  // The first failure is in loading the claim; this one is set for the eligibility before the
  // retry. The voucher has to appear in spite of it.
  suite.trouble('CDGetClaimEligibilityDetails', { status: 500 })
  await button('Retry').click()
  await expect
    .element(card('Voucher 1'))
    .toHaveTextContent(/Stay in India.*HT-2291.*Town of the hotel\s*Surat.*₹4,720/)
  await expect.element(button('Apply now')).not.toBeInTheDocument()
  backButtonHandler()
  // The filter is still pressed, so "back" returns to the list as it was left and not to a fresh
  // one.
  await expect.element(button('Approved')).toHaveAttribute('aria-pressed', 'true')

  await button('Draft').click()
  // A refusal to take new claims must not stop a draft that already exists: claim 410 still opens
  // and is sent.
  suite.trouble('CDGetClaimEligibilityDetails', { refuse: 'New claims are closed until 5 January.' })
  await button(/^Books, ₹890/).click()
  await page.getByRole('checkbox').click()
  await button('Apply now').click()
  await told(/claim 410 has been sent/)
  await expect.element(card('Meals')).toBeVisible()
  // Looks in the store, since the message on the screen alone would not prove that the status
  // changed.
  expect(stored(suite, '410', 'NEXT').status).toBe('Pending')
})

// The history fails on the first load to show that open claims report their own error and can be
// retried.
test('what has been begun or has come back stands above the types until it is sent', async () => {
  const prepare = (suite: Suite) => suite.trouble('transition_history', { status: 500 })
  const { suite } = await openApp({ as: 'E1001', route: 'claims', prepare })
  await sees('Your open claims did not load')
  await button('Retry').click()
  await expect.element(button(/^Meals, ₹350/)).toHaveTextContent(/Returned.*The bill cannot be read/)
  // Returned and draft claims are picked out of the answer for all statuses, so the request
  // carries -1 and not the code of either.
  expect(suite.last('transition_history').ApprovalStatus).toBe('-1')
  await button(/^Books, ₹890/).click()
  await apply()
  await told(/claim 410 has been sent/)
  await expect.element(button(/^Books, ₹890/)).not.toBeInTheDocument()
  // Sending Books takes away that one row; the other open claim must remain.
  await expect.element(button(/^Travel Expenses, ₹2,260/)).toBeVisible()
})

test('a pending claim can be cancelled where it is read, once, whichever way its server spells that', async () => {
  // Rewrites the status in the replies to the spelling with one "l". Other statuses pass through
  // unchanged, and a reply without Table1 is treated as having no rows.
  const prepare = (suite: Suite) =>
    suite.alter('transition_history', ({ Table1 }) => {
      for (const row of Table1 ?? []) row.ApprovalStatus = row.ApprovalStatus.replace('Cancelled', 'Canceled')
    })
  await openApp({ as: 'E1001', route: 'claims', prepare })
  await openFromHistory(/^Mobile, ₹699/)
  await button('Cancel claim').click()
  await field('Remarks').fill('Sent twice')
  await button('Cancel it').click()
  await told('The claim has been cancelled.')
  // Despite the altered reply the row reads "Cancelled", and the missing button below shows that
  // the status was understood and not merely printed.
  await expect.element(button(/^Mobile, ₹699/)).toHaveTextContent('Cancelled')
  await expect.element(button('Cancel claim: Mobile, ₹699')).not.toBeInTheDocument()
})

// Two copies of draft 410 drift apart: the server gains BK-200 while the phone adds BK-300 to
// BK-88.
test('a draft that another device has changed says so before it is replaced, also after a new start', async () => {
  const draftOf = (suite: Suite) => claimsOf(suite.company('DEMO')).find(({ id }) => id === '410')!
  // Pushes into the stored claim itself, which is how a change from another device is played. It
  // runs as the app starts again, after the phone has taken its own copy.
  const addElsewhere = (suite: Suite) => {
    const { vouchers } = draftOf(suite)
    vouchers.push({ ...vouchers[0]!, BillNo: 'BK-200', ClaimAmount: '640.00' })
  }
  await openApp({ as: 'E1001', route: 'claims' })
  await openFromHistory(/^Books, ₹890/)
  await button('Add Voucher').click()
  await add(newBook)
  const { suite } = await startAgain({ as: 'E1001', route: 'claims', prepare: addElsewhere })
  // Two vouchers are BK-88 and BK-300, the phone's own copy. BK-200 isn't merged in.
  await sees('Added Vouchers (2)')
  await apply()
  await told(/changed since you opened it/)
  // The warning has to come before anything is saved; the second tap on "Apply now" is what agrees
  // to the replacement.
  expect(suite.asked('claim_save')).toHaveLength(0)
  await button('Apply now').click()
  await told(/claim 410 has been sent/)
  // BK-200 is gone because the claim is replaced as a whole.
  expect(draftOf(suite).vouchers.map(({ BillNo }) => BillNo)).toEqual(['BK-88', 'BK-300'])
})

// Walks through the refusals in turn: no type ticked, one rupee over the balance of ₹17,000, and
// the server's own refusal.
test('an advance is raised from its card, and only a good reply confirms it', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  await button('Apply Now: Advance').click()
  await field('Advance amount').fill('17001')
  await button('Raise request').click()
  await expect.element(page.getByText('Please select at least one claim type.')).toBeVisible()
  // Meals is tapped twice and ends unticked. Books and Hotel remain, sent as 12,3 in the request
  // checked at the end.
  for (const name of ['Books', 'Meals', 'Hotel', 'Meals']) await page.getByRole('checkbox', { name }).click()
  await button('Raise request').click()
  await told('The claim is more than your balance of ₹17,000.')
  await button('Close').click()
  // Closing with an entry asks first, and "Keep" leaves the form open with its ticks for the next
  // amount.
  await button('Keep').click()
  await field('Advance amount').fill('2000')
  suite.trouble('apply_adv_claim', { reply: { Code: 2, Message: 'Advances are closed.' } })
  await button('Raise request').click()
  await told('Advances are closed.')
  await button('Raise request').click()
  await told(/^Your advance has been sent for approval\.$/)
  // ₹17,000 less the ₹2,000 raised leaves ₹15,000, so the card has been loaded afresh.
  await expect.element(card('Advance')).toHaveTextContent('Balance ₹15,000')
  expect(suite.last('apply_adv_claim')).toMatchObject({ SelectedClaimTypes: '12,3', TransactionId: '0' })
})

// The second start names no route, so the way back to the entry is the link shown where the app
// opens.
test('an advance that was entered and not sent opens again from where it waits', async () => {
  await openApp({ as: 'E1001', route: 'claims' })
  await button('Apply Now: Advance').click()
  await field('Advance amount').fill('2000')
  await startAgain({ as: 'E1001' })
  await page.getByRole('link', { name: /^Raise an advance/ }).click()
  await expect.element(field('Advance amount')).toHaveValue('2000')
})

test('where the history begins with the oldest claim its first page does not tell that an advance got lost', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  await button('Apply Now: Advance').click()
  const claim = { claimTypeID: 9, ApprovalStatus: 'Pending', AppliedAmount: '50.00' }
  // Eight claims fill exactly one page, dated 1 to 8 May with the oldest first. An advance missing
  // from such a page may stand on a later one, so its absence proves nothing.
  const old = Array.from({ length: 8 }, (_, id) => ({
    ...claim,
    ClaimId: id + 1,
    AppliedDate: `0${id + 1}/05/2026`,
  }))
  suite.trouble('transition_history', { times: 99, reply: { Code: 1, Table1: JSON.stringify(old) } })
  await field('Advance amount').fill('2000')
  await page.getByRole('checkbox', { name: 'Books' }).click()
  suite.trouble('apply_adv_claim', { isLost: true })
  await button('Raise request').click()
  // The outcome stays open, and the count of one below shows that the advance isn't sent a second
  // time.
  await told(/know yet whether it has arrived/)
  expect(suite.asked('apply_adv_claim')).toHaveLength(1)
})

test('an advance of the history is changed with its ticks and its year kept', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  // Last Year is chosen on purpose: the advance belongs to the current year and must be sent with
  // CY whatever the list shows.
  await button('Last Year').click()
  await button('View Transaction History').click()
  await button(/^Advance, ₹8,000/).click()
  await expect.element(page.getByRole('checkbox', { name: 'Hotel' })).toBeChecked()
  // Two taps bring the tick back to where it was, so nothing counts as unsent. An odd number would
  // leave a real change.
  for (let taps = 0; taps < 2; taps++) await page.getByRole('checkbox', { name: 'Meals' }).click()
  expect(hasUnsent()).toBe(false)
  await field('Advance amount').fill('9500')
  await button('Raise request').click()
  await told(/Your advance/)
  expect(suite.last('apply_adv_claim').Year).toBe('CY')
  await expect.element(button(/^Advance, ₹9,500/)).toBeVisible()
  expect(stored(suite, '451')).toMatchObject({
    details: { selectedTypes: [2, 3] },
    vouchers: [{ Remarks: 'Week at the Surat plant' }],
  })
})

// Interrupts the form by a launch and by "back", and expects the entry to survive each time.
test('NEXT: "New Claims" files a CTC claim over its own pages', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT' })
  await launch('showNewCLaims')
  await tab('CTC Claims').click()
  await button('Apply Now').click()
  await expect.element(page.getByRole('heading', { name: 'CTC Claims' })).toBeVisible()
  await page.getByLabelText('Category').selectOptions('Books')
  await expect.element(field('Sub Category')).toHaveDisplayValue(/Books and journals/)
  await field('Bill date').fill('2026-12-20')
  await field('Bill amount').fill('640')
  await button('Add').click()
  await button('Add Voucher').click()
  // Not awaited, so that the question it raises can be answered by the tap on "Keep".
  launch('showNewCLaims')
  await button('Keep').click()
  backButtonHandler()
  await button('Edit Voucher 1').click()
  await field('Claim amount').fill('600')
  await button('Update').click()
  await expect.element(card('Voucher 1')).toHaveTextContent('₹600')
  backButtonHandler()
  await button('Keep').click()
  await page.getByRole('checkbox').click()
  await button('Apply now').click()
  await told(/has been sent for approval/)
  await expect.element(tab('Non CTC Claims')).toBeVisible()
  // The id of a new claim isn't known beforehand; the newest one is taken from the end of the
  // store.
  const { id } = claimsOf(suite.company('NEXT')).at(-1)!
  // The bill stays at 640.00 while the claim is lowered to 600.00, so the two amounts must be kept
  // apart.
  expect(stored(suite, id, 'NEXT')).toMatchObject({
    typeId: 12,
    status: 'Pending',
    vouchers: [{ ClaimDate: '2026-12-20', BillAmount: '640.00', ClaimAmount: '600.00' }],
  })
})

test('NEXT: the manager reads a claim and approves it, and the amount counts as claimed', async () => {
  const { suite } = await openApp({ as: 'M1001', company: 'NEXT', route: 'approvals' })
  const request = (name: string) => page.getByRole('article').filter({ hasText: name })
  // The group of requests may be drawn as a button or as a tab, and either is accepted.
  await button(/^Claim Reimbursement/)
    .or(tab(/^Claim Reimbursement/))
    .click()
  await expect.element(request('Mobile claim, ₹1,180')).toHaveTextContent('Violation')
  await button(/^Priya Nair E1001 Mobile claim, ₹699/).click()
  await request('Mobile claim, ₹699').getByRole('button', { name: 'Approve' }).click()
  await button('Approve', page.getByRole('dialog', { name: 'Claim Details' })).click()
  await button('Approve', page.getByRole('dialog', { name: /sure/ })).click()
  // Polls because the last tap can return before the approval is stored. The same suite is then
  // opened as the employee, which carries the approval over.
  await expect.poll(() => stored(suite, '405', 'NEXT').status).toBe('Approved')
  await openApp({ suite, as: 'E1001', company: 'NEXT', route: 'claims' })
  // The approved ₹699 has moved out of "In process" and is part of the ₹1,348 claimed.
  await expect.element(card('Mobile')).toHaveTextContent(/Claimed\s*₹1,348\s*In process\s*₹0/)
})
