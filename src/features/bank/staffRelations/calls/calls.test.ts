/*
 * Walks the calls for explanation through the rendered app, from both the calling and the
 * answering side. A suite holds the state behind one test: handing it on to the next opening lets
 * another employee sign in and find what the last one did, so the order of the steps matters. The
 * suite also records the requests sent, and can be told to refuse a request, lose its answer or
 * alter its reply. Dates are fixed by the test clock, with 26-Dec-2026 as the day from which the
 * first test counts.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { pause } from '#base/scope'
import { fakeDevice } from '#device/fake'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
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
import { movesOnReturn } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, card, field, marks, sees, tab, told } from '#tests/taps'
import { withdrawRequest } from './calls.server'

/**
 * Without a suite a test starts afresh; with one, the given employee goes on from the state that
 * earlier steps have left.
 */
const openCalls = (as: string, suite?: Suite) => openItem(as, 'Call for explanation', suite)

/** From the newest notice about a call. */
async function openNotice(as: string, suite: Suite) {
  // The notice is reached through the history list, so this path also covers the address and the
  // starting tab that a notice leads to.
  await openApp({ as, company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await button(/^Call for explanation \d+/)
    .first()
    .click()
  await button('Staff relations', popup).click()
}

/**
 * Finds the text box by its numbered group, so a test can tell irregularities apart whose boxes
 * are otherwise alike.
 */
const textOf = (part: string) => group(part).getByRole('textbox')

test('a call goes from its draft over an extension and the reply to its closing', async () => {
  const suite = await openCalls('M1001')
  await openCase('Priya Nair')
  await sees('priya.nair@ambra.example')
  await sees('9800001001')
  await field('Subject Matter').fill('Cash balance')
  for (const [at, text] of ['Short by 500', 'Not entered', 'Not reported'].entries()) {
    // The editor starts with one empty irregularity, so only the second and third need a click
    // first.
    if (at) await button('Add irregularity').click()
    await textOf(`Irregularity ${at + 1}`).fill(text)
  }
  await finish('Save as draft')

  await expect.element(card('Priya Nair')).toHaveTextContent('Drafted Request')
  await openCase('Priya Nair')
  // The draft is opened anew, which shows that the third text came back from the saved call and
  // not from the closed popup.
  await expect.element(textOf('Irregularity 3')).toHaveValue('Not reported')
  await field('Days to reply').fill('31')
  await button('Submit').click()
  await sees('Please enter 1 to 30 days.')
  await field('Days to reply').fill('5')
  // Five days counted from 26-Dec-2026 end on 31-Dec-2026; the refused 31 lies just above the
  // upper limit of 30.
  await sees('31-Dec-2026')
  await isFreeOfBarriers()
  await finish('Submit', 'Irregularities to answer by 31-Dec-2026: 3')

  await openNotice('E1001', suite)
  await expect.poll(() => header.value.title).toBe('Submit Reply')
  await openCase('Priya Nair')
  // The employee who is called has no tabs, although the notice sets a starting tab for everybody;
  // the setting must do no harm here.
  expect(page.getByRole('tab').elements()).toEqual([])
  await sees('Not reported')
  await expect.element(button('Submit Reply')).not.toBeInTheDocument()
  // The acknowledgement arrives but its answer is lost. The steps below work only if the app finds
  // out that it was carried out after all.
  suite.trouble('updateAcknowledgeRequest', { isLost: true })
  await agreeTo('Acknowledge', 'Then you can reply or ask for more time.')
  await field('Reply to irregularity 1').fill('Too early')
  await button('Request Extension').click()
  // The list behind the open popup has to show the new status already, which is why hidden
  // elements are included.
  await expect
    .element(page.getByRole('article', { includeHidden: true }).first())
    .toHaveTextContent('Acknowledged')
  // An extension counts from today and not from the expiry: 5 days lead to 31-Dec-2026 again and
  // gain nothing, while 10 lead to 05-Jan-2027.
  await field('Number of Days').fill('5')
  await field('Reason for Extension').fill('I am on leave')
  await button('Submit Extension Request').click()
  await sees('must be after 31-Dec-2026')
  await field('Number of Days').fill('10')
  await button('Submit Extension Request').click()
  // The text "Too early" is still unsent, and asking for more time would drop it, so the user is
  // asked first.
  await sees('Your reply has not been sent.')
  await button('Keep').click()
  await button('Reply').click()
  await field('Reply to irregularity 1').fill('')
  // With the text emptied, the attached file alone has to count as an unsent reply and bring up
  // the same question.
  await attach('slip.pdf')
  await sees('slip.pdf')
  await button('Request Extension').click()
  await button('Submit Extension Request').click()
  await finish('Discard')

  await openNotice('M1001', suite)
  // The notice sets the starting tab, so the caller lands among the calls raised and not on the
  // other tab.
  await expect.element(tab('Raised by Me')).toHaveAttribute('aria-selected', 'true')
  await openCase('Priya Nair')
  await expect
    .element(group('Extension request'))
    .toHaveTextContent(/Reason for Extension\s*I am on leave.*Counted from 26-Dec-2026.*05-Jan-2027/)
  // The pattern also fixes the order: the extension to be decided stands before the subject of the
  // call.
  await expect.element(popup).toHaveTextContent(/I am on leave.*Cash balance/)
  await expect.element(button('Close request')).not.toBeInTheDocument()
  await finish('Approve', 'More time until 05-Jan-2027')

  await openCalls('E1001', suite)
  await openCase('Priya Nair')
  await sees('Extension explanation')
  await field('Reply to irregularity 1').fill('Counted wrongly')
  // Digits alone are refused, since a reply needs at least one letter.
  await field('Reply to irregularity 2').fill('123')
  await button('Submit Reply').click()
  await sees('Please enter at least one alphabet in the reply.')
  await field('Reply to irregularity 2').fill('Entered next day')
  await field('Reply to irregularity 3').fill('Reported by phone')
  await attach('slip.pdf', 'the slip')
  await sees('slip.pdf')
  await isFreeOfBarriers()
  await finish('Submit Reply')
  await expect.element(card('Priya Nair').first()).toHaveTextContent('Reply Submitted')
  await openCase('Priya Nair')
  await button('Print').click()
  // Saving takes a while, hence the poll. The s flag lets the pattern run across the line breaks
  // of the PDF.
  await expect.poll(lastSaved).toMatch(/^%PDF.*Reported by phone/s)
  expect(fakeDevice.saved.at(-1)?.name).toBe('e1001_download.pdf')

  await openCalls('M1001', suite)
  await tab('Raised by Me').click()
  await openCase('Priya Nair')
  await expect.element(group('Irregularity 2')).toHaveTextContent(/Not entered.*Entered next day/)
  await button('View slip.pdf').click()
  // The content written by the employee comes back unchanged, so the file has survived the way to
  // the server and back.
  await expect.poll(lastSaved).toBe('the slip')
  await expect.element(button('Withdraw')).not.toBeInTheDocument()
  await button('Close request').click()
  // Closing needs a final action; the form marks the missing choice before any confirmation is
  // asked.
  await marks('Please select action first')
  await choose('Action', 'Advisory issued')
  await attach('advice.pdf', 'advice')
  await sees('advice.pdf')
  suite.trouble('updateActionStatus', { isLost: true })
  await finish('Close request', 'Advisory issued')
  // The file travels as bare Base64, without the prefix of a data address, which is why it equals
  // the result of btoa.
  expect(suite.last('updateActionStatus')).toEqual({
    requestNo: expect.stringMatching(/^\d+$/),
    actionStatus: 'Advisory issued',
    filename: 'advice.pdf',
    filepath: btoa('advice'),
  })
  await expect.element(card('Priya Nair')).toHaveTextContent('Closed')
})

// Covers the other decision: after a rejection 29-Dec-2026 still holds, and the reply form is open
// to the employee again.
test('a rejected extension leaves the expiry as it was, and the employee has to reply', async () => {
  const suite = await openCalls('H1001')
  // The lists are known by their rows, whatever their names.
  suite.alter('getCallForExplanationDetails', ({ extensionRequests, subjectAndCaseExp, ...call }) => ({
    ...call,
    extensions: extensionRequests,
    points: subjectAndCaseExp,
  }))
  await tab('Raised by Me').click()
  await openCase('Imran Sheikh')
  await finish('Reject', 'The reply stays due by 29-Dec-2026')
  await expect.element(card('Imran Sheikh')).toHaveTextContent(/Extension Request Rejected.*29-Dec-2026/)

  await openCalls('E1006', suite)
  await openCase('Imran Sheikh')
  await expect.element(group('Extension request')).toHaveTextContent('Extension Request Rejected')
  await field('Reply to irregularity 1').fill('Both are entered now')
  // A reply whose answer is lost must still end as submitted, without the employee having to send
  // it twice.
  suite.trouble('submitCallReply', { isLost: true })
  await finish('Submit Reply')
  await expect.element(card('Imran Sheikh')).toHaveTextContent('Reply Submitted')
})

test('a call to somebody outside the team is found by name and withdrawn; every refusal is told', async () => {
  const suite = await openCalls('M1001')
  await scrollTo(card('Farhan Qureshi'))
  await button('Somebody else').click()
  // The space is taken out while typing, so a pasted number with gaps still works.
  await field('PF index').fill('10 03')
  await expect.element(field('PF index')).toHaveValue('1003')
  await field('Find by name').fill('Neha')
  await page.getByRole('option', { name: /Neha Joshi/ }).click()
  // Choosing a name fills in the number, and it is this number that the request below asks for.
  await expect.element(field('PF index')).toHaveValue('1012')
  await openCase('Neha Joshi')
  expect(suite.last('getEmployeeDetailsApi')).toEqual({
    Type: 'Other',
    PageSize: '10',
    PageNumber: '1',
    PFIndexNo: '1012',
  })

  // A message inside the data goes before the outer one, the outer one serves where the data is
  // null, and a fixed text stands in where there is neither.
  for (const [reply, words] of [
    [{ code: 0, data: { message: 'Inner' }, message: 'Outer' }, 'Inner'],
    [{ code: 2, data: null, message: 'Outer' }, 'Outer'],
    [{ code: 0 }, 'Error while submitting data'],
  ] as const) {
    // A refusal leaves the popup open, so each round can press Withdraw again without opening the
    // case anew.
    suite.trouble('withdrawRequest', { reply })
    await agreeTo('Withdraw')
    await told(words)
  }
  suite.trouble('withdrawRequest', { isLost: true })
  await finish('Withdraw', 'withdraw this request?')
  await sees('Withdrawal request submitted')
  await tab('Raised by Me').click()
  await expect.element(card('Neha Joshi')).toHaveTextContent('Withdrawn')
})

test('a call holds nine irregularities; a draft of two lists keeps them, and is seen by its writer alone', async () => {
  const suite = await openCalls('M1001')
  await openCase('Priya Nair')
  // Eight additions to the one that is there make nine, the limit at which the button for adding
  // goes away.
  for (let added = 0; added < 8; added++) await button('Add irregularity').click()
  await expect.element(button('Add irregularity')).not.toBeInTheDocument()
  await expect.element(button('Delete Irregularity 1')).not.toBeInTheDocument()
  await textOf('Irregularity 3').fill('Third')
  // Deleting the second row moves the third up with its text, and with eight rows left one more
  // may be added.
  await button('Delete Irregularity 2').click()
  await expect.element(textOf('Irregularity 2')).toHaveValue('Third')
  await expect.element(button('Add irregularity')).toBeVisible()
  await button('Close', popup).click()
  await button('Discard').click()

  await openCase('Rahul Desai')
  await expect.element(field('Subject Matter')).toHaveValue('Closing the branch in the evening')
  // This draft fills both lists, and the irregularities have to stand before the subject matters.
  expect(popup.element().textContent).toMatch(/Irregularity 2.*Subject Matter/s)
  await button('Add subject matter').click()
  await textOf('Subject 2').fill('Alarm')
  // Here the refusal comes as plain text in place of an object, and it has to be told as it is.
  suite.trouble('submitOrSaveRequestForCallExplanation', { reply: { code: 0, data: 'Not today' } })
  await agreeTo('Save as draft')
  await told('Not today')
  await button('Close', popup).click()
  // The refused draft is still unsent, so closing asks first; Keep leaves the added subject in
  // place for the next attempt.
  await button('Keep').click()
  await finish('Save as draft')
  // Rows that were saved before keep their ids, and the new one goes with 0.
  expect(suite.last('submitOrSaveRequestForCallExplanation')).toMatchObject({
    subjectMatter: [{ subId: 1 }, { subId: 0, matter: 'Alarm' }],
    caseIntegrity: [{ caseId: 1 }, { caseId: 2 }],
  })
  // The draft was saved a moment ago on the same suite, yet this employee's list stays empty.
  await openCalls('E1002', suite)
  await sees('No data found.')
})

test('the lists follow the search from three characters on, and a filter that ends with the login', async () => {
  const suite = await openCalls('M1001')
  await tab("My Team's Calls").click()
  await openCase('Anita Joseph')
  await expect.element(group('Reopen request')).toHaveTextContent('The inspection found a second account.')
  await button('Close', popup).click()

  const search = field('Search by name or number')
  // Four characters with the spaces but two without them: the length is judged by the trimmed
  // text, so no request may follow.
  await search.fill(' an ')
  // Waits long enough for a delayed search to have gone out; the count of one is the first loading
  // of the list.
  await pause(700)
  expect(suite.asked('getControllerRequestList')).toHaveLength(1)
  await search.fill(' vik ')
  // The text is sent with its spaces, although they do not count towards the three characters.
  await expect.poll(() => suite.last('getControllerRequestList').SearchFilter).toBe(' vik ')
  await expect.element(card('Anita Joseph')).not.toBeInTheDocument()
  await button('Clear').click()

  await button('Filters').click()
  // Picked in the opposite order to the one expected below, since the statuses are sent in the
  // order of the option list.
  await field('Extension Requested').click()
  await field('Initiated').click()
  await button('Apply').click()
  await expect
    .poll(() => suite.last('getControllerRequestList'))
    .toEqual({ PageNumber: '1', PageSize: '10', Status: 'Initiated,Extension Requested' })
  await expect.element(card('Imran Sheikh')).toBeVisible()
  await isFreeOfBarriers()
  await tab('Raised by Me').click()
  // Both tabs share the choice of statuses, so the count of two stays after the change of tab.
  await expect.element(button('Filters: 2')).toBeVisible()
  await openCase('Vikram Shetty')
  await sees('Overdue')
  await expect.element(button('Close request')).toBeVisible()

  // Another login starts without the filter: a closed call shows, though Closed was not among the
  // two statuses chosen before.
  await openCalls('E1001', suite)
  await expect.element(card('Priya Nair')).toHaveTextContent('Closed')
  await expect.element(button('Filters')).toBeVisible()
})

// After a lost answer the status in the details can tell whether the request was carried out.
// These two cases take that away, either from the start or only once the withdrawal has been sent.
test.each(['ever', 'any more'])(
  'where the details tell no status %s, a lost answer is left to the user',
  async since => {
    const suite = await openCalls('M1001')
    suite.trouble('getCallForExplanationDetails', {
      reply: { code: 1, data: { numberOfDays: 5 } },
      times: 9,
      // In the second case the first look still finds a status, so there is something to compare
      // with, but the look after the request finds none.
      when: () => since === 'ever' || suite.asked('withdrawRequest').length > 0,
    })
    suite.trouble('withdrawRequest', { status: 504 })
    // The message has to be seen while the request may still be running, so the promise is kept
    // and awaited last; the catch keeps its failure from counting as an unhandled one.
    const sent = withdrawRequest(5005).catch(() => {})
    await told('know yet whether it has arrived')
    await sent
  },
)

test('the way back leads to the tab that was left', async () => {
  await openCalls('H1001')
  await tab('Raised by Me').click()
  await expect.element(card('Imran Sheikh')).toBeVisible()
  navigate('notificationsHistoryList')
  await expect.poll(() => header.value.title).toBe('Notifications')
  history.back()
  // The title carries the name of the tab, so it shows that the way back restored the tab and not
  // just the page.
  await expect.poll(() => header.value.title).toBe('Raised by Me')
  await expect.element(card('Imran Sheikh')).toBeVisible()
})

test('the cards stay when the user comes back and nothing is new', async () => {
  const suite = await openCalls('M1001')
  await expect.element(card('Anita Joseph').first()).toBeVisible()
  // The contacts are enciphered differently in each answer, so the cards may only be compared by
  // what they show.
  expect(await movesOnReturn(suite)).toEqual([])
})
