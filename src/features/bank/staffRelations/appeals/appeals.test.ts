/*
 * Walks through the appeal section in a browser as the appellant, the offices and an
 * administrator. The helpers do what several walks share: filling a tenure, raising a request,
 * opening it as another user and forwarding it. One suite is handed from user to user within a
 * test, so that each finds what the one before has done. The suite also makes single requests fail
 * or lose their answers, and records what was asked.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import {
  agreeTo,
  attach,
  choose,
  finish,
  group,
  isFreeOfBarriers,
  lastSaved,
  openCase,
  openItem,
  popup,
} from '#tests/caseWalks'
import { openApp } from '#tests/openApp'
import { button, card, field, sees, tab, told } from '#tests/taps'

/**
 * Without a suite a walk starts afresh; with one, it goes on from the state that earlier users
 * left.
 */
const openAppeals = (as: string, suite?: Suite) => openItem(as, 'Appeal and review', suite)
const next = () => button('Next').click()
/**
 * Matches the start of the name only, since a choice may carry a detail after its label.
 */
const answer = (name: string) => page.getByRole('radio', { name: new RegExp(`^${name}`) }).click()
/**
 * The first value is the empty one of the disabled 'Select' entry.
 */
const caseIds = () => [...field('Case ID').element().querySelectorAll('option')].map(({ value }) => value)

/**
 * The group must be on screen already: only the first tenure is there from the start, and later
 * ones need the Add button.
 */
async function fillTenure(number: number, branch: string) {
  const tenure = group(`Tenure ${number}`)
  await field('Scale', tenure).fill('Scale I')
  await field('Branch', tenure).fill(branch)
  await field('From', tenure).fill('2020-04-01')
  await field('To', tenure).fill('2023-03-31')
}

/**
 * Checks the kind instead of choosing it, so the case has to be on the list of that kind alone.
 */
async function raise(kind: string, caseId: string) {
  await button('New appeal or review').click()
  await fillTenure(1, 'Pune')
  await next()
  await choose('Case ID', caseId)
  await expect.element(popup).toHaveTextContent(new RegExp(`I am submitting\\s*${kind}`))
  await answer('No')
  await next()
  await field('Grounds').fill('The facts were otherwise')
  await finish('Submit')
}

/** Opens E1001's request in another's tab, and goes to its last step. */
async function review(as: string, suite: Suite, section = 'Office Requests') {
  await openAppeals(as, suite)
  await tab(section).click()
  await openCase('Priya Nair')
  // The appellant's address shows that the request's own appellant is on screen, not the officer
  // who opened it.
  await sees('priya.nair@home.example')
  await next()
  // Waits for the details of the case, which are fetched separately from the request.
  await expect.element(group('Details of the case')).toHaveTextContent(/Charge description\s*A (loan|cheque)/)
  await next()
}

/**
 * The label of the remark names the acting office, so a wrong office in turn fails here.
 */
async function forward(status: string, remarkLabel: string) {
  await choose('Status', status)
  await field(remarkLabel).fill('Seen')
  await finish('Submit')
}

test('a tenure that has arrived without an answer is there once', async () => {
  const suite = await openAppeals('E1001')
  await button('New appeal or review').click()
  await fillTenure(1, 'Pune')
  await button('Save as draft').click()
  await openCase('Priya Nair')
  await button('Add tenure').click()
  await fillTenure(2, 'Satara')
  // The change reaches the server, but its answer doesn't come back.
  suite.trouble('saveAppealReviewRequest', { isLost: true })
  await button('Save as draft').click()
  await openCase('Priya Nair')
  await sees('Tenure 2')
  await expect.element(group('Tenure 3')).not.toBeInTheDocument()
  // One request for the first draft and one for the second; sending the second again would make
  // three, and could store Satara twice.
  expect(suite.asked('saveAppealReviewRequest')).toHaveLength(2)
})

test('an appeal is drafted, resumed, diverted and decided, by each office in its turn', async () => {
  const suite = await openAppeals('E1001')
  await button('New appeal or review').click()
  await sees('05 Mar 2023')
  await next()
  // The blank first tenure holds the user on this step.
  await sees('Please enter scale.')
  await fillTenure(1, 'Pune')
  await button('Add tenure').click()
  await fillTenure(2, 'Satara')
  await button('Add tenure').click()
  // Three tenures are the most, so the button has gone.
  await expect.element(button('Add tenure')).not.toBeInTheDocument()
  await isFreeOfBarriers()
  // The third tenure is blank and was never stored, so removing it must not reach the server,
  // which is checked further down.
  await agreeTo('Delete Tenure 3', 'delete this tenure of the appellant?')
  await next()
  await next()
  await sees('Please select a case.')
  // The user's own list and the lists of both kinds are merged, with no number twice.
  await expect.poll(caseIds).toEqual(['', 'DC-24/101', 'DC-24/102', 'DC-23/057'])
  // This case is open to a review alone and the next to an appeal alone, so the stated kind must
  // follow the selection.
  await choose('Case ID', 'DC-23/057')
  await expect.element(popup).toHaveTextContent(/I am submitting\s*Review/)
  await choose('Case ID', 'DC-24/101')
  await expect.element(popup).toHaveTextContent(/I am submitting\s*Appeal/)
  await expect.element(group('Details of the case')).toHaveTextContent('29/07/2026')
  await answer('Yes')
  // The revocation date stays empty, because a suspension may still last.
  await field('Suspension date').fill('2026-08-01')
  await isFreeOfBarriers()
  await next()
  await field('Grounds').fill('The limit had been raised')
  await answer('Yes')
  await attach('circular.pdf', 'the circular')
  // Answering No would drop the attached file, so the user is asked first, and Keep leaves it in
  // place.
  await answer('No')
  await button('Keep').click()
  await sees('circular.pdf')
  suite.trouble('saveAppealReviewRequest', { isLost: true })
  await button('Save as draft').click()

  await expect.element(card('Priya Nair')).toHaveTextContent('Drafted Request')
  await openCase('Priya Nair')
  expect(suite.asked('deleteTenureAppellantApi')).toEqual([])
  // The first deletion is refused and must leave the row where it is, or the second would hit the
  // other tenure.
  suite.trouble('deleteTenureAppellantApi', { refuse: '' })
  await agreeTo('Delete Tenure 1')
  await told('Error while deleting data')
  await agreeTo('Delete Tenure 1')
  // With the first tenure gone, the second moves up and takes its number.
  await expect.element(field('Branch', group('Tenure 1'))).toHaveValue('Satara')
  // The server has deleted it already.
  await button('Close', popup).click()
  // The popup closes without a question, since a deletion on the server leaves no unsaved change
  // behind.
  await expect.element(popup).not.toBeInTheDocument()
  await openCase('Priya Nair')
  await next()
  // The case of the draft is still on offer, although the server has stopped listing it, and it
  // remains selected.
  await expect.poll(caseIds).toEqual(['', 'DC-24/101', 'DC-24/102', 'DC-23/057'])
  await expect.element(field('Case ID')).toHaveValue('DC-24/101')
  await next()
  await finish('Submit')

  await review('E1002', suite)
  await button('View circular.pdf').click()
  await expect.poll(lastSaved).toBe('the circular')
  await expect.element(field('Status')).toHaveValue('SUBMITTED TO DA HUB')
  // Choosing a circle changes the next status from the DA hub to another LHO, in line with the
  // rules for an LHO that diverts.
  await choose('Diverting circle', 'Chennai')
  await expect.element(field('Status')).toHaveValue('PENDING WITH LHO')
  await isFreeOfBarriers()
  await field('Diverting Remark').fill('Seen')
  await finish('Submit', 'Diverting circle: Chennai')
  await expect.element(card('Priya Nair')).toHaveTextContent(/Diverted to\s*Chennai/)
  await review('E1002', suite)
  await expect.element(group('LHO')).toHaveTextContent('Chennai')
  // After diverting, this officer can still read the request but no longer act on it; the officer
  // of the other circle does so next.
  await expect.element(button('Submit')).not.toBeInTheDocument()

  await review('E1003', suite)
  await forward('With the disciplinary authority', 'Remark by LHO')
  await review('E1005', suite)
  await forward('With the corporate centre', 'Remark by DA Hub')
  await review('E1006', suite)
  await choose('Status', 'Decided at the corporate centre')
  // A decision asks for its own fields in place of a remark.
  await expect.element(field('Remark by CC')).not.toBeInTheDocument()
  await field('Appellate authority').fill('General Manager')
  await choose('Penalty rule after the appeal', 'Exonerated')
  // The test's today lies before this day and no earlier than the 24th, which is accepted below.
  await field('Date of the appellate order').fill('2026-12-27')
  await button('Submit').click()
  await sees('The date cannot be after today.')
  await field('Date of the appellate order').fill('2026-12-24')
  await finish('Submit')
  await tab('Closed Requests').click()
  await expect.element(card('Priya Nair')).toHaveTextContent('Decided at the corporate centre')

  await openAppeals('E1001', suite)
  await openCase('Priya Nair')
  await expect.element(group('Decision')).toHaveTextContent(/Exonerated.*24-12-2026/)
  await button('Download report').click()
  // The s flag lets the dots run across line breaks in the printed file.
  await expect.poll(lastSaved).toMatch(/^%PDF.*Exonerated.*The limit had been raised/s)
})

test("a rejected review is submitted again, and the CC gets the review's own fields", async () => {
  const suite = await openAppeals('E1001')
  await raise('Review', 'DC-23/057')

  // The administrator comes in through the notification, which has to lead to the section with the
  // Administration tab.
  await openApp({ as: 'H1001', company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await button(/^Review \d+ of Priya Nair has come/).click()
  await button('Staff relations', popup).click()
  await expect.element(tab('Administration')).toBeVisible()
  await review('H1001', suite, 'Administration')
  await button('Back', popup).click()
  await button('Reject for correction').click()
  const question = page.getByRole('dialog', { name: 'Please Confirm' })
  // A rejection without a remark is held back by the question itself.
  await button('Reject', question).click()
  await sees('Please enter a remark')
  await question.getByRole('textbox').fill('The order is missing')
  // After a refusal the question stays open and keeps the typed remark.
  suite.trouble('forwardAppealReviewRequest', { refuse: 'Not for the user' })
  await button('Reject', question).click()
  await told('Error while submitting data')
  await expect.element(question.getByRole('textbox')).toHaveValue('The order is missing')
  // The rejection has arrived although its answer is lost. The status and the remark, read back
  // from the request, are enough to recognise it, so the card shows it as done.
  suite.trouble('forwardAppealReviewRequest', { isLost: true })
  await button('Reject', question).click()
  await expect.element(card('Priya Nair')).toHaveTextContent('Rejected, to be corrected')
  await field('Search by name, case or number').fill('DC-22/0')
  // The dash and the slash are gone from the search, and no office is sent, as this tab offers no
  // choice of one.
  await expect
    .poll(() => suite.last('getAppealAndReview'))
    .toEqual({ PageNumber: '1', PageSize: '10', Search: 'DC220' })
  await expect.element(card('Arjun Rao')).toBeVisible()

  await openAppeals('E1001', suite)
  await openCase('Priya Nair')
  // The appellant sees why the request came back and may submit it again, since a rejected request
  // is editable for its owner.
  await sees('The order is missing')
  await next()
  await next()
  await finish('Submit')
  await review('E1002', suite)
  // Loses an answer for an ordinary forwarding too, where the status and remark are looked for
  // among the office steps.
  suite.trouble('forwardAppealReviewRequest', { isLost: true })
  await forward('With the disciplinary authority', 'Remark by LHO')
  await review('E1005', suite)
  await forward('With the corporate centre', 'Remark by DA Hub')
  await review('E1006', suite)
  await choose('Status', 'Decided at the corporate centre')
  // The fields of an appeal's decision must not show for a review.
  await expect.element(field('Appellate authority')).not.toBeInTheDocument()
  await field('Review authority').fill('Review Committee')
  await choose('Penalty rule after the review', '67(a) Censure')
  await field('Date of receipt of the review').fill('2026-12-20')
  await field('Date of the review order').fill('2026-12-22')
  await field('Date of receipt by the appellant').fill('2026-12-23')
  await finish('Submit')
  // The decision's fields travel to the server under their own names, next to the status.
  expect(suite.last('forwardAppealReviewRequest')).toMatchObject({
    reviewPenaltyRule: '67(a) Censure',
    receiptReviewDate: '2026-12-20',
    reviewAppellantDate: '2026-12-22',
    receiptAppellantDate: '2026-12-23',
  })
})

test('what the DA hub or the CC returns lies with the LHO again', async () => {
  const suite = await openAppeals('E1001')
  await raise('Appeal', 'DC-24/101')
  // The request goes round twice: the DA hub sends it back once, then the CC does. Each pass needs
  // the LHO to be in turn again.
  for (const [officer, status, remarkLabel] of [
    ['E1002', 'With the disciplinary authority', 'Remark by LHO'],
    ['E1005', 'Back at the local head office', 'Remark by DA Hub'],
    ['E1002', 'With the disciplinary authority', 'Remark by LHO'],
    ['E1005', 'With the corporate centre', 'Remark by DA Hub'],
    ['E1006', 'Back at the local head office', 'Remark by CC'],
  ] as const) {
    await review(officer, suite)
    await forward(status, remarkLabel)
    // The card in the office's tab must already show the new status before the next officer opens
    // it.
    await expect.element(card('Priya Nair')).toHaveTextContent(status)
  }
  await review('E1002', suite)
  await expect.element(group('CC')).toHaveTextContent(/Back at the local head office.*Seen/)
  // The Submit button is the proof that the LHO may act again after the return.
  await expect.element(button('Submit')).toBeVisible()
})

// The Office Requests tab opens first and has an office chosen. That office must not carry over to
// a request raised under My Appeals, which would then be forwarded instead of saved.
test("an officer's own appeal is saved, not forwarded, after a visit to the office's tab", async () => {
  const suite = await openAppeals('E1002')
  // Waits until the office's list has really loaded, so that the visit counts.
  await expect.element(card('Joseph Dsouza')).toBeVisible()
  await tab('My Appeals').click()
  await raise('Appeal', 'DC-24/110')
  await expect.element(card('Rahul Desai')).toHaveTextContent('With the local head office')
  expect(suite.asked('forwardAppealReviewRequest')).toEqual([])
})
