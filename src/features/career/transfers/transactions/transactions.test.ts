/*
 * Walks through transfer orders in a browser as their users do, with a suite that answers the
 * requests. A test opens a list, a card or the app as a certain employee, works the popup, and
 * then compares what the screen tells, what the last request carried, and which position the
 * company's records give. The suite is handed from one opening to the next, so that the next
 * person finds what the one before has done. The steps within a test therefore build on each other
 * and can't be reordered.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { sessionSignal } from '#base/scope'
import { fakeDevice } from '#device/fake'
import { outdated } from '#features/approvals/decide'
import { launch } from '#features/home/menu/launch'
import { assignedTypes } from '#suite/career/positions/actionTypes'
import { positionHeldBy } from '#suite/career/positions/store'
import { ordersOf } from '#suite/career/transfers/orders'
import { pendingOf } from '#suite/career/transfers/stages'
import { decide } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { barriers } from '#tests/barriers'
import {
  choosePlace,
  chooseTarget,
  control,
  dialog,
  findHolder,
  openTransfer,
  openTree,
  pick,
  shownPosition,
  submit,
} from '#tests/positionWalks'
import { button, marks, sees, told } from '#tests/taps'
import { dashboardCard, inBank, openCard, openList, openRow, press, row, send } from '#tests/transferWalks'

const sentKey = 'submitRecommendedAndRelieveingEmpRequest'
const relieving = 'Recommendation/Relieving Employee'
const reporting = 'Employee Reporting/Position Assignment'
const administration = 'Transfer Order Admin View'
const dateChange = 'Directed relieving date change'

const relievingDate = () => control('Relieving date')
const directedDate = () => control('Directed reporting date')
/**
 * Reads the company's records and not the screen, so it shows whether a move has really happened.
 */
const positionOf = (suite: Suite, code: string) => positionHeldBy(suite.company('AMBRA'), code)?.code

/**
 * How a decided transaction looks. The first check waits for the popup; the other two look only
 * once and would also pass on a page that is still empty, so they have to come after it.
 */
async function expectReadOnly() {
  await expect.element(page.getByRole('checkbox', { name: /joining time/i })).toBeDisabled()
  expect(control('Remark').elements()).toEqual([])
  expect(button(/^(Accept|Decline|Approve|Reject|Submit)$/).elements()).toEqual([])
}

/**
 * The question contains the label of its own button: 'Accept' is looked for within 'Accept this
 * transfer order?'.
 */
const confirmOrder = (answer: string) => button(answer, dialog(`${answer} this transfer order?`)).click()

/**
 * Leaves the form submitted with 10 January 2027 as the effective date and POS301 as the target;
 * the tests that call it look for these values later.
 */
async function fillOrder(code: string, actionType: string) {
  await openRow(code)
  await control('Action Type').selectOptions(actionType)
  await page.getByLabelText(/^Reason for/).selectOptions('Business need')
  await control('Effective date').fill('2027-01-10')
  await choosePlace()
  await chooseTarget('POS301')
  await submit()
}

// One order passes through every hand: initiation, approval, the employee's acceptance, a letter,
// relieving and reporting. Each part signs in as somebody else on the same suite.
test('an order goes from its start to the new position', async () => {
  const { suite } = await openList('Order Initiation')
  await fillOrder('E1003', 'Inter Circle Transfer')

  await openTransfer('Anita Joseph, Inter Circle Transfer to POS301', { suite, company: 'AMBRA' })
  await control('Remark').fill('Agreed')
  await press('Approve')
  await told('approved successfully')

  await inBank('E1003', { suite })
  await launch('showMyTransferOrder')
  await row('Issued').click()
  // The pattern fixes the sequence of the texts as well as their presence.
  await expect.element(dialog('Transfer order')).toHaveTextContent(/26 Dec 2026.*10 Jan 2027.*Sanjay.*Deepa/)
  await control('With joining time').click()
  await press('Accept')
  await expect
    .element(dialog('Accept this transfer order?'))
    .toHaveTextContent(/To position: POS301.*Directed reporting date: 10 Jan 2027/)
  await confirmOrder('Accept')
  await told('You have accepted the transfer order.')
  await row('Accepted').click()
  await expectReadOnly()

  await openList(administration, { suite })
  await openRow('E1003')
  // Has to come before the date, which stays locked until this letter is chosen.
  await control('Letter').selectOptions(dateChange)
  await relievingDate().fill('2027-01-15')
  await send('Submit', 'The letter has been issued.')
  await expect.element(dialog(administration)).toBeVisible()

  // Back as the employee: the letter has moved the relieving date of an order that was already
  // accepted.
  await inBank('E1003', { suite, route: 'myTransferOrderLayout' })
  await row('Accepted').click()
  await expect.element(relievingDate()).toHaveValue('2027-01-15')

  await openList(relieving, { suite })
  await openRow('E1003')
  await button(`View ${dateChange}.pdf`).click()
  await button('Open').click()
  // Reads the saved file itself, so the letter must carry the new date and not just be offered
  // under the right name.
  expect(await fakeDevice.saved.at(-1)?.file.text()).toContain('Relieving date: 15 Jan 2027')
  await relievingDate().fill('2027-01-31')
  // The earliest reporting day is worked out from the relieving date just entered: 31 January
  // gives 1 February, across the end of the month.
  await expect.element(directedDate()).toHaveAttribute('min', '2027-02-01')
  await expect.element(directedDate()).toHaveAttribute('max', '2027-06-30')
  await directedDate().fill('2027-02-08')
  await send('Relieve', /The employee is relieved on 31\sJanuary\./)
  // Nobody has touched the joining time here. It is true because the employee's tick at acceptance
  // was stored with the order.
  expect(suite.last(sentKey)).toMatchObject({ Status: 1, RelievingDate: '2027-01-31', IsJoiningTime: true })
  // Relieving alone moves nobody: the old position is held until the reporting is submitted.
  expect(positionOf(suite, 'E1003')).toBe('POS105')
  await inBank('E1003', { suite, route: 'notificationsHistoryList' })
  await sees(/^Approved: Relieving .*relieved on 31\sJanuary, reporting on 8\sFebruary/)

  await openCard('H1001', 'Anita Joseph, Reporting at the new place (POS301)', { suite })
  await expect.element(directedDate()).toHaveValue('2027-02-08')
  await sees(/^Expected by 8\sFeb\s2027/)
  await control('The employee has reported').click()
  await control('Department').selectOptions('Quality')
  await control('Assigned position type').selectOptions('Regular')
  await expect.element(control('Position')).toHaveValue('POS301')
  // Three days before the expected 8 February, and the position chosen next differs from the
  // order's POS301. The reporting has the last word on both.
  await directedDate().fill('2027-02-05')
  await chooseTarget('POS302', 'Select position')
  await press('Submit')
  await told('The employee now holds POS302.')
  expect(suite.last(sentKey)).toMatchObject({
    AssignPositionType: 'Regular',
    DirectedReportingDate: '2027-02-05',
    Remark: '',
  })
  // Waits until the popup has gone, because the next line looks only once and could otherwise find
  // the card before the inbox is up to date.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(page.getByText('Reporting at the new place (POS301)', { exact: false }).elements()).toEqual([])

  await openTree({ suite, company: 'AMBRA' })
  await findHolder('E1003')
  await expect.element(shownPosition()).toHaveTextContent('Senior Quality Analyst · POS302')
})

// The same form, reached by a manager, sends LM as its screen type. The employee then declines, so
// the order ends without a move.
test("a manager starts an order for one of his own people, and HR's approval issues it", async () => {
  const { suite } = await inBank('M1001', {})
  await launch('showTransferOrderInitiation')
  await fillOrder('E1004', 'Transfer')
  expect(suite.last('submitPositionCodeTransfer')).toMatchObject({ EmployeeCode: 'E1004', ScreenType: 'LM' })
  await openTransfer('Vikram Shetty, Transfer to POS301', {
    suite,
    company: 'AMBRA',
    as: 'H1001',
  })
  await control('Remark').fill('Agreed')
  await press('Approve')
  await told('approved successfully')
  await openCard('E1004', 'Vikram Shetty, Transfer order to accept (POS301)', { suite })
  // Filled in before the tap, since a rejection without a remark is held back by the form.
  await control('Remark').fill('My family stays here')
  await press('Decline')
  await confirmOrder('Decline')
  await told('You have declined the transfer order.')
  expect(positionOf(suite, 'E1004')).toBe('POS106')
})

// Two approvals are needed here: the position is still POS106 after the first and becomes POS303
// with the second.
test('an intra-organisation transfer is changed, approved twice, and moves the person', async () => {
  const { suite } = await openList('Transfer Initiation', { route: 'intraOrgDashboard' })
  await openRow('E1004')
  await control('Action Type').selectOptions('Intra Org Transfer')
  await choosePlace()
  await chooseTarget('POS303')
  // Has to be set before the tap, which takes the device's file at once.
  fakeDevice.file = new File(['%PDF'], 'Note.pdf', { type: 'application/pdf' })
  await button(/^Attach a file/).click()
  await expect.element(button('Remove Note.pdf')).toBeVisible()
  await submit()

  const started = () => openList('Initiated Transactions', { suite, route: 'intraOrgDashboard' })
  await started()
  await openRow('E1004')
  // The untouched reporting date follows to the same day, 1 July. The two are in order, so what
  // the submit marks is a date outside the bounds.
  await relievingDate().fill('2027-07-01')
  await expect.element(directedDate()).toHaveValue('2027-07-01')
  await press('Submit')
  await marks('Please select a date from')
  // Once entered, the reporting date no longer follows: it stays at 20 January when the relieving
  // date goes to the 12th.
  await directedDate().fill('2027-01-20')
  await relievingDate().fill('2027-01-12')
  await expect.element(directedDate()).toHaveValue('2027-01-20')
  await send('Submit', 'The transaction has been changed.')
  await expect.element(dialog('Initiated Transactions')).toBeVisible()

  await openCard('M1001', 'Vikram Shetty, Intra Org Transfer to POS303', { suite })
  await expect.element(relievingDate()).toHaveValue('2027-01-12')
  // The same empty remark stops the rejection and lets the approval through: what is required
  // depends on the button tapped last.
  await press('Reject')
  await marks('Please enter remarks')
  await press('Approve')
  await told('The transfer has been approved.')
  expect(positionOf(suite, 'E1004')).toBe('POS106')

  await openList('Transfer Approvals', { suite, route: 'intraOrgDashboard' })
  await openRow('E1004')
  await send('Approve', 'The transfer has been approved.')
  expect(positionOf(suite, 'E1004')).toBe('POS303')
  await started()
  await openRow('E1004')
  await expectReadOnly()
})

// Each row gives who signs in, the card's text, the title of the popup and its main button. The
// part of the card's text before the comma is the employee's name, which the popup has to show
// too.
test.each([
  ['E1001', 'Priya Nair, Transfer order to accept (POS316)', 'Transfer order', 'Accept'],
  ['H1001', 'Rahul Desai, Transfer order to change (POS318)', 'Change transfer order', 'Submit'],
  ['H1001', 'Rahul Desai, Relieving (POS318)', 'Relieving', 'Relieve'],
  ['H1001', 'Neha Joshi, Reporting at the new place (POS323)', 'Reporting', 'Submit'],
  ['H1001', 'Arjun Rao, Intra Org Transfer to POS315', 'Intra Org Transfer', 'Approve'],
])("%s opens '%s' from the inbox, and returns to it", async (as, request, title, action) => {
  await openCard(as, request)
  await expect.element(dialog(title)).toHaveTextContent(request.split(',')[0]!)
  await expect.element(dialog(title).getByRole('button', { name: action })).toBeEnabled()
  // Checked while the popup is open, so that its own content is covered.
  expect(await barriers()).toEqual([])
  await press('Close')
  await expect.element(button('View')).toBeVisible()
  expect(page.getByRole('dialog').elements()).toEqual([])
})

// The letter is issued from one card, yet the relieving card of the same order and the employee's
// list both have to show 19 January.
test('a letter that moves the relieving date moves it in the other cards of the order, and in its own list', async () => {
  const { suite } = await openCard('H1001', 'Rahul Desai, Transfer order to change (POS318)')
  await expect.element(relievingDate()).toBeDisabled()
  await control('Letter').selectOptions(dateChange)
  await relievingDate().fill('2027-01-19')
  await send('Submit', 'The letter has been issued.')
  await sees(/Relieving \(POS318\).*relieved on 19\sJanuary/)
  await inBank('E1002', { suite, route: 'myTransferOrderLayout' })
  await sees(/Inter Circle Transfer · 19\sJan\s2027/)
})

test('relieving on another day tells what the letter says, and a new one can still be issued until that day', async () => {
  const { suite } = await openCard('H1001', 'Rahul Desai, Relieving (POS318)')
  const hint = page.getByText(/^The employee's letter says 5\sJan\s2027\./)
  await expect.element(relievingDate()).toHaveValue('2027-01-05')
  // Looks only once, so it relies on the line before to wait for the popup. While the date shown
  // is the letter's own, there is nothing to hint at.
  expect(hint.elements()).toEqual([])
  // A Saturday. The next day, the 17th, is skipped, so the untouched reporting date becomes Monday
  // the 18th.
  await relievingDate().fill('2027-01-16')
  await expect.element(hint).toBeVisible()
  // Not on the Sunday.
  await expect.element(directedDate()).toHaveValue('2027-01-18')
  await send('Relieve', /relieved on 16\sJanuary/)

  await openCard('H1001', 'Rahul Desai, Transfer order to change (POS318)', { suite })
  await control('Letter').selectOptions(dateChange)
  // The letter starts from the day on which the employee was really relieved, the 16th, and no
  // longer from the 5th.
  await expect.element(relievingDate()).toHaveValue('2027-01-16')
  await send('Submit', 'The letter has been issued.')
  await inBank('E1002', { suite, route: 'myTransferOrderLayout' })
  await sees(/Inter Circle Transfer · 16\sJan\s2027/)
})

// The card is opened once with a network first, so only the second opening fails. The retry has to
// finish that opening by itself, without another tap on View.
test('without a network a card of the inbox offers to try again, and opens then', async () => {
  const { online } = await openCard('E1001', 'Priya Nair, Transfer order to accept (POS316)')
  await expect.element(dialog('Transfer order')).toBeVisible()
  await press('Close')
  online(false)
  await button('View').click()
  const retry = page.getByRole('alertdialog').getByRole('button', { name: 'Retry' })
  await expect.element(retry).toBeVisible()
  online(true)
  await retry.click()
  await expect.element(dialog('Transfer order')).toBeVisible()
})

test('an own order shows its approvers by level, needs a remark by its type, and outlasts a refusal', async () => {
  const { suite } = await inBank('E1001', { route: 'myTransferOrderLayout' })
  await row('Intra Circle Transfer').click()
  await expect
    .element(dialog('Transfer order'))
    .toHaveTextContent(/level 1.*Sanjay.*Rahul.*level 2.*Deepa.*Neha/)
  // One line between two levels: separators stand between the groups, not around them.
  expect(page.getByRole('separator').elements()).toHaveLength(1)
  await expect.element(control('Remark')).not.toBeRequired()
  // Typed and then discarded, so that the next order can prove that its remark starts empty.
  await control('Remark').fill('For this one')
  await press('Close')
  await press('Discard')

  await row('9.Feb.2027').click()
  await expect.element(control('Remark')).toHaveValue('')
  await press('Accept')
  await marks('Please enter remarks')
  await control('Remark').fill('Gladly')
  // The refusal has to leave the popup as it is: the remark isn't typed again, and the last
  // request still carries it.
  suite.trouble(sentKey, { refuse: 'The order is on hold.' })
  await press('Accept')
  await confirmOrder('Accept')
  await expect.element(page.getByRole('alertdialog')).not.toHaveTextContent('Success')
  await told('The order is on hold.')
  // A success without a message makes the popup fall back on its own sentence.
  suite.trouble(sentKey, { reply: { code: 1, data: null, message: null } })
  await press('Accept')
  await confirmOrder('Accept')
  await told('The transaction has been submitted.')
  expect(suite.last(sentKey)).toMatchObject({ Remark: 'Gladly', IsJoiningTime: false })
})

test('an order that has moved on in the meantime is refused, and its popup stays', async () => {
  const { suite } = await openList(relieving)
  await openRow('E1002', 'E1002.*Recommended')
  await directedDate().fill('2027-01-20')
  await control('Remark').fill('Agreed')
  const company = suite.company('AMBRA')
  const order = ordersOf(company).find(({ isRecommended }) => isRecommended)!
  // Rejects the step in the records while the popup is open, so the screen still offers what the
  // server has to refuse.
  decide(company, pendingOf(company, order, 'Recommendation')!.id, { status: 'Rejected', by: 'H1001' })
  await press('Relieve')
  await told('This order is rejected: that cannot be done now.')
  await expect.element(control('Remark')).toHaveValue('Agreed')
})

test('a submit empties what the search has kept', async () => {
  const { suite } = await inBank('E1001', { route: 'myTransferOrderLayout' })
  await page.getByLabelText('Search by name or code').fill('Priya')
  // Waits for the second request, the one with the search text, so that there is a result that
  // could be kept.
  await expect.poll(() => suite.asked('getTransferDetailsofEmployee')).toHaveLength(2)
  await row('Intra Circle Transfer').click()
  await press('Accept')
  await confirmOrder('Accept')
  await told('You have accepted')
  // The search is still filled in. A kept result would show the row with its old status.
  await expect.element(row('Intra Circle Transfer.*Accepted')).toBeVisible()
})

test('relieving: a lock holds from the start, and only those who may go are sent, once', async () => {
  const { suite } = await openList(relieving)
  await openRow('E1005')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('An inquiry is pending.')
  // Read at once and straight from the document, while the alert is still open: the lock must not
  // wait until the alert is closed.
  expect(document.querySelector<HTMLInputElement>('input[type=date]')?.disabled).toBe(true)
  await told('An inquiry is pending.', 'Close')
  await expect.element(button('Relieve')).toBeDisabled()
  await press('Close')

  await openRow('E1007')
  await sees("Joseph Dsouza can't be relieved yet")
  // Three attempts at one field: a day before the relieving date breaks the order, one in December
  // keeps it but is outside the bounds, and the 9th passes.
  await directedDate().fill('2027-01-01')
  await press('Relieve')
  await marks('Directed Reporting Date should always be greater then Relieving Date.')
  await directedDate().fill('2027-12-01')
  await press('Relieve')
  await marks(/Please select a date/)
  await directedDate().fill('2027-01-09')
  await control('Remark').fill('Agreed')
  await press('Relieve')
  await told('Transaction will be proceed within 2 days', 'Close')
  // Nobody in this order may go yet, so relieving ends with a message and without a request.
  expect(suite.asked(sentKey)).toEqual([])
  // A rejection concerns everybody, including those who can't be relieved yet, so this one is
  // sent.
  await send('Reject', 'The transfer has been rejected.')

  await openRow('E1006')
  await relievingDate().fill('2027-01-08')
  await expect.element(directedDate()).toHaveValue('2027-01-09')
  await control('Remark').fill('Agreed')
  await press('Relieve')
  // One of the two employees may go. The first message names the one who is left behind, the
  // second only the one who was sent.
  await told(/Transaction will be proceed within 2 days.*Not relieved yet: Farhan Qureshi/, 'Close')
  await told(/The employee is relieved on 8\sJanuary\.\s*Imran Sheikh/)
  // Two requests in all: the rejection with its employee, and the relieving with only the one of
  // the pair who may go.
  expect(suite.asked(sentKey).map(({ body }) => body.EmployeeCodes)).toEqual([['E1007'], ['E1006']])
  await expect.element(row('E1011.*Accepted')).toBeVisible()

  await openRow('E1002', 'E1002.*Recommended')
  // An emptied date stays empty instead of following the relieving date. The comparison of the two
  // lets it pass, so another message has to ask for it.
  await directedDate().fill('')
  await control('Remark').fill('Agreed')
  await press('Relieve')
  await told('Please enter the relieving date and the directed reporting date.')
})

test('a letter is needed, only one moves the relieving date, and the last is proposed again', async () => {
  const { suite } = await openList(administration, {
    // The list doesn't say of every order whether it may be changed.
    prepare: suite =>
      suite.alter('getTransferTransactionBasedData', (rows: Record<string, unknown>[]) => {
        // Taken away and not set to no: an order without this field has to stay open to change.
        delete rows.find(({ employeeCode }) => employeeCode === 'E1002')?.isallowedtochnage
      }),
  })
  await openRow('E1002')
  await press('Submit')
  await marks('Please select a letter.')
  await expect.element(relievingDate()).toBeDisabled()
  await control('Letter').selectOptions(dateChange)
  await relievingDate().fill('2027-02-01')
  // Choosing another letter locks the date again and drops the entry: the request carries the
  // stored 5 January and not 1 February.
  await control('Letter').selectOptions('Office memo')
  await expect.element(relievingDate()).toBeDisabled()
  await send('Submit', 'The letter has been issued.')
  expect(suite.last(sentKey)).toMatchObject({ LetterName: 'Office memo', RelievingDate: '2027-01-05' })

  await openRow('E1007')
  // The popup itself proposes nothing. The last letter is proposed in the initiation form, as the
  // end of this test shows.
  await expect.element(control('Letter')).toHaveValue('')
  await press('Close')
  await openRow('E1012')
  await expectReadOnly()
  await press('Close')
  await expect.element(dialog(administration)).toBeVisible()
  await press('Close')
  await dashboardCard('Order Initiation').click()
  await openRow('E1003')
  await control('Action Type').selectOptions('Transfer')
  await expect.element(control('Applicable Letter')).toHaveDisplayValue(/Office memo/)
})

test('reporting asks for each entry, offers the own department, and knows the transit', async () => {
  const { suite } = await openList(reporting)
  // The settings count whatever their code is.
  const data = { transactionDetails: assignedTypes }
  suite.trouble('getTransferInitiateMasterData', { reply: { code: 0, data } })
  // Submits and expects a mark, so each call shows which entry is asked for next.
  const refused = async (message: string) => {
    await press('Submit')
    await marks(message)
  }
  await openRow('E1012')
  await expect.element(control('Department')).toBeDisabled()
  await refused('Please confirm that the employee has reported.')
  await control('The employee has reported').click()
  // The order's own department and position stand there.
  await expect.element(control('Department')).toHaveDisplayValue(/Quality/)
  await control('Assigned position type').selectOptions('Regular')
  await expect.element(control('Position')).toHaveValue('POS323')
  // The position filled in by itself can be emptied, and then counts as missing.
  await control('Position').fill('')
  await refused('Please select any position code.')
  await pick('Position', 'POS323')
  await control('Position').fill('POS9')
  await control('Remark').fill('Agreed')
  await marks('“POS9” is not in the list.')
  // A failed request would tell the listeners that the list is outdated. A code that isn't in the
  // list has to stop before that, with the focus on its field.
  const isOutdated = vi.fn()
  outdated.listen(isOutdated, sessionSignal())
  await press('Submit')
  await expect.element(control('Position')).toHaveFocus()
  expect(isOutdated).not.toHaveBeenCalled()
  // Another department clears the position type chosen before, which is why it is asked for again.
  await control('Department').selectOptions('Finance')
  await refused('Please select the assigned position type.')
  // Only the loading of the temporary position fails. The submit then offers a retry, after which
  // the popup shows the position without the type being chosen again.
  suite.trouble('getInTransitTempPosition', { status: 500 })
  await control('Assigned position type').selectOptions('In Transit')
  await press('Submit')
  await told('The temporary position has not loaded yet.')
  await press('Retry')
  await expect.element(dialog('Reporting')).toHaveTextContent(/Temporary position\s*T-POS114/)
  await directedDate().fill('')
  await refused('Please enter the directed reporting date.')
  await directedDate().fill('2026-12-26')
  await send('Submit', 'The employee now holds T-POS114.')
  // In transit the employee holds the temporary position and not the order's own POS323.
  expect(positionOf(suite, 'E1012')).toBe('T-POS114')
  await row('E1012.*Reported').click()
  await expectReadOnly()
})
