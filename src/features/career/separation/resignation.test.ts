/*
 * Plays a resignation through the whole app in a browser, from the employee's form to the
 * decisions of manager and HR. Opening the app gives a suite that holds the company's data and
 * records what was sent; handing it to the next opening lets another person go on with the same
 * request, so the steps within a test depend on their order. Trouble, alter and hold change or
 * delay a reply and have to be set before the press that asks for it. The tests then compare what
 * the page shows with the bodies that went out.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { hasUnsent } from '#frame/popups'
import { decide as decideRequest, requestsOf } from '#suite/requests'
import { barriers } from '#tests/barriers'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import {
  at,
  attach,
  button,
  choose,
  control,
  decide,
  fillResignation,
  fromMenu,
  holds,
  read,
  region,
  separationTab,
  told,
  view,
} from '#tests/separationWalks'
import { marks, requestCard, sees } from '#tests/taps'
import { submitForm } from './form/forms.server'
import { getESeparationAllDetails } from './separation.server'

const recovered = 'Notice days to be recovered from pay'
const waiver = () => page.getByRole('checkbox', { name: /^Request to waive/ })
/**
 * Reads the document at once, without waiting, so the form has to stand already.
 */
const labels = () =>
  [...document.querySelectorAll('main .form-floating > label')].map(label => label.textContent)

/**
 * What the caller passes is spread last, so a company, another person or an earlier suite wins
 * over the defaults. Waiting for Submit lets later immediate reads find a drawn form.
 */
async function openForm(opened?: Parameters<typeof openApp>[0]) {
  const app = await openApp({ as: 'E1001', route: 'eResignDashboard', ...opened })
  await separationTab('Resignation').click()
  await expect.element(button('Submit')).toBeVisible()
  return app
}

// The one suite carries the request through three people. The notice is 60 days with both ends
// counted: 2 January to 2 March is 30 + 28 + 2.
test('an employee resigns, the manager and HR accept, and she reads her letters', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  await fromMenu('Separation')
  await separationTab('Resignation').click()
  await choose('Separation type', 'Resignation')
  await choose('Reason', 'Higher studies')
  await control('Date of resignation').fill('2027-01-01')
  // The first of January is a holiday here. The field stays empty while the message is open, and
  // the next valid day goes in once it has been answered.
  await expect.element(page.getByRole('alertdialog')).toBeVisible()
  await holds('Date of resignation', '')
  await told('The date of resignation day is a holiday. The next valid date set is 2 Jan 2027')
  await holds('Date of resignation', '2027-01-02')
  await holds('Last working day', '2027-03-02')
  await holds(recovered, '0')
  // 2 January to 20 February is 30 + 20 = 50 days served, which leaves 60 - 50 = 10 to recover
  // until the waiver is ticked.
  await control('Last working day').fill('2027-02-20')
  await holds('Notice days to be served', '50')
  await holds(recovered, '10')
  await waiver().click()
  await holds(recovered, '0')
  await sees('If the waiver is granted')
  await button('Submit').click()
  await marks('Please attach Letter asking for the waiver.')
  await attach('Letter asking for the waiver', 'offer.pdf')
  await button('Submit').click()
  await marks('Please accept the disclaimer.')
  await page.getByRole('checkbox', { name: /^I resign/ }).click()
  // The disclaimer is a checkbox too, and ticking it must leave the waived sum at nought.
  await holds(recovered, '0')
  await button('Submit').click()
  await told('Your resignation has been submitted.')
  // A new resignation has no request yet, so the check goes out with notification 0. The dates are
  // the corrected 2 January and the day typed by hand, not the ones first entered or proposed.
  expect(suite.last('validateAllDate')).toEqual({
    employeeCode: 'e1001',
    notificationId: 0,
    inputToBeValidated: [
      { fieldName: 'DateOfResignation', dateValue: '2027-01-02' },
      { fieldName: 'LastWorkingDay', dateValue: '2027-02-20' },
    ],
  })
  await expect.element(region('Separation details')).toHaveTextContent('20 Feb 2027')
  await expect.element(region('Approval path')).toHaveTextContent(/Sanjay Kulkarni.*Pending.*Deepa Menon/)
  navigate('transaction')
  await (await scrollTo(button(/^Resignation.*Pending/))).click()
  await separationTab('Resignation').click()
  await expect.element(control('Reason')).toHaveDisplayValue(/Higher studies/)
  await expect.element(control('Reason')).toBeDisabled()
  // Looking up elements does not wait, which is enough here because the lines before have waited
  // for the filled form.
  expect(button('Submit').elements()).toEqual([])

  await view('Priya Nair, Resignation', { as: 'M1001', suite })
  await expect.element(control('Reason')).toHaveDisplayValue(/Higher studies/)
  await expect.element(waiver()).toBeChecked()
  await expect.element(button(/^View \d+_offer.pdf/)).toBeVisible()
  expect(await read('Resignation letter')).toContain('Priya Nair')
  // A pressed tab is no longer found under its name while the next one in the list still is, so
  // its absence marks the arrival. The name shows that the manager is still with this employee.
  for (const name of ['Leave details', 'Checklist', 'Transaction details', 'Dashboard']) {
    await separationTab(name).click()
    await expect.element(separationTab(name)).not.toBeInTheDocument()
    await sees('Priya Nair')
  }
  await button('View form').click()
  await expect.element(button('Accept')).toBeVisible()
  // The manager's earlier day gives 30 + 10 = 40 days served and 20 short. The employee's ticked
  // waiver preselects waiving, so the sum stays 0 until the manager chooses to recover.
  await control('Last working day').fill('2027-02-10')
  await expect.element(page.getByRole('radio', { name: 'Waive the shortfall' })).toBeChecked()
  await holds(recovered, '0')
  await page.getByRole('radio', { name: 'Recover the shortfall' }).click()
  await holds(recovered, '20')
  await attach('Approval note', 'note.pdf')
  expect(await barriers()).toEqual([])
  await decide('Accept')
  await told('The separation has been accepted.')
  // The id is known at run time only, so it is taken out of the comparison and used below to check
  // that the date check named the same request. The condition 2 goes with the choice to recover.
  const { requestId, ...sent } = suite.last('reviewESeparation')
  expect(sent).toMatchObject({ SeparationType: 1, ReasonForResignation: 12, conditionApproval: 2 })
  expect(suite.last('validateAllDate')).toMatchObject({ notificationId: Number(requestId), isChanged: false })
  await at('approvals')
  await scrollTo(requestCard('Imran Sheikh, Resignation'))
  expect(requestCard('Priya Nair, Resignation').elements()).toEqual([])
  // Going forward works because the decision went back in the history instead of adding an entry.
  // The form must then show the decided state, with nothing left to accept.
  history.forward()
  await holds(recovered, '20')
  // The question goes out while the page loads, so its body is polled for rather than read once.
  await expect
    .poll(() => suite.last('isResignationApproved'))
    .toEqual({
      NotificationId: requestId,
      ResignedEmployeeCode: 'E1001',
      ManagerCode: 'm1001',
    })
  await expect.element(region('Approval path')).toHaveTextContent('Approved')
  expect(button('Accept').elements()).toEqual([])

  // What the manager has settled stands for HR, though the waiver is still ticked.
  await view('Priya Nair, Resignation', { as: 'H1001', suite })
  await holds(recovered, '20')
  await decide('Accept')
  await told('The separation has been accepted.')

  await openApp({ as: 'E1001', route: 'eResignDashboard', suite })
  // The employee reads the manager's figures, not her own: 10 February, 40 days served and 20 to
  // recover.
  await expect.element(region('Separation details')).toHaveTextContent(/10 Feb 2027.*40.*20/)
  await expect.element(region('Letters')).toHaveTextContent(/Relieving letter/)
  await separationTab('Transaction details').click()
  expect(await read('Letter Relieving letter')).toContain('Relieving letter')
  // The stored name has digits and an underscore in front of the one that was picked, hence the
  // pattern with its doubled backslash.
  expect(await read('Letter \\d+_note')).toBe('note.pdf')
})

test('a resignation that has arrived without an answer leaves nothing unsent', async () => {
  const { suite } = await openForm()
  await fillResignation()
  // The request arrives but its answer is dropped. The app says that the details were sent and
  // must not go on counting them as unsent.
  suite.trouble('submitESeparation', { isLost: true })
  await button('Submit').click()
  await told('Your details have been sent.')
  expect(hasUnsent()).toBe(false)
})

test('what a colleague has decided meanwhile says so, and is left alone', async () => {
  const { suite } = await view('Imran Sheikh, Resignation', { as: 'M1001' })
  await expect.element(button('Accept')).toBeVisible()
  const company = suite.company('DEMO')
  const { id } = requestsOf(company).findLast(
    ({ employee, module }) => employee === 'E1006' && module === 'ESEP',
  )!
  // The rejection is written straight into the company's data, so the open page knows nothing of
  // it and still offers Accept.
  decideRequest(company, id, { status: 'Rejected', by: 'M1001' })
  await decide('Accept')
  await told('This request does not wait for you.')
  await expect.element(page.getByText('This request is no longer waiting for you.')).toBeVisible()
  expect(button('Accept').elements()).toEqual([])
})

test('the question before an acceptance names what its boxes say, and the days that are waived', async () => {
  await view('Imran Sheikh, Resignation', { as: 'M1001' })
  const question = page.getByRole('dialog')
  await button('Accept').click()
  // The pattern also fixes the order: the day, the unticked rehire box, then the 14 days that are
  // waived.
  await expect
    .element(question)
    .toHaveTextContent(/working day: \d.*Eligible for rehire: No\..*that are waived: 14\./)
  // Cancelling leaves the form open, so both boxes can be turned and the question asked again.
  // Without the waiver the same 14 days are to be recovered.
  await button('Cancel', question).click()
  await page.getByRole('checkbox', { name: 'Eligible for rehire' }).click()
  await waiver().click()
  await button('Accept').click()
  await expect
    .element(question)
    .toHaveTextContent(/Eligible for rehire: Yes\..*Notice days to be recovered from pay: 14\./)
  await expect.element(question).not.toHaveTextContent('waived')
})

test('a rejection needs a remark, and the employee may then resign anew', async () => {
  const { suite } = await view('Imran Sheikh, Resignation', { as: 'M1001' })
  await expect.element(region('Remarks so far')).toHaveTextContent('My new employer')
  await expect.element(button('Reject')).toBeVisible()
  // Blanks do not count as a remark.
  await control('Remarks').fill('  ')
  await button('Reject').click()
  await marks('Please enter your remarks.')
  await control('Remarks').fill('Let us talk first.')
  await decide('Reject')
  await told('The separation has been rejected.')

  // The rejected dates must not come back into the new form, while the remark can still be read in
  // the transaction details.
  await openForm({ as: 'E1006', suite })
  await holds('Date of resignation', '')
  navigate('eResignTransactionDetails')
  await sees('Let us talk first.')
})

test('a resignation that is cancelled in the history is gone', async () => {
  await openApp({ as: 'E1006', route: 'transaction' })
  await (await scrollTo(button('Cancel request: Resignation'))).click()
  await page.getByRole('dialog').getByRole('textbox').fill('I stay')
  await button('Cancel it').click()
  await told('The request has been cancelled.')
  await fromMenu('Separation')
  await sees('No separation is under way.')
})

test('a form whose fields were refused says why, and asks for them again', async () => {
  const refuse = 'The forms are being renewed.'
  await openApp({
    as: 'E1001',
    route: 'eResignationForm',
    // This is set before the page asks for its fields, so the first load meets the refusal. The
    // trouble is used up by that one request, which is why Retry gets through.
    prepare: suite => suite.trouble('getESeparationFieldConfiguration', { refuse }),
  })
  await sees(refuse)
  await button('Retry').click()
  await expect.element(button('Submit')).toBeVisible()
})

test('a reply without the record does not say that nothing has been filed', async () => {
  await openApp({
    as: 'E1007',
    route: 'eResignDashboard',
    prepare: suite =>
      suite.alter('getESeparationAllDetails', data => {
        // A broken reply must not look like a person without a separation: the dashboard and the
        // form both report a failed load, and there is nothing to submit.
        delete data.fieldData
      }),
  })
  await sees('The separation did not load')
  expect(page.getByText('No separation is under way.', { exact: false }).elements()).toEqual([])
  await separationTab('Resignation').click()
  await sees('The separation did not load')
  expect(button('Submit').elements()).toEqual([])
})

test('only the waiver box waives, and the conditional approval goes with its grounds', async () => {
  await view('Imran Sheikh, Resignation', { as: 'M1001' })
  await expect.element(waiver()).toBeEnabled()
  // The request came with a waiver of 14 days. Unticking it brings them back, and the rehire box,
  // though also a checkbox, changes nothing.
  await waiver().click()
  await holds(recovered, '14')
  await page.getByRole('checkbox', { name: 'Eligible for rehire' }).click()
  await holds(recovered, '14')
  // This day is 4 days earlier than the filed one, so 14 becomes 18 and the conditional choice
  // appears, set to recover because the waiver is off. 12 February is 11 days later: 18 - 11 = 7
  // remain, and the choice disappears.
  await control('Last working day').fill('2027-02-01')
  await expect.element(page.getByRole('radio', { name: 'Recover the shortfall' })).toBeChecked()
  await holds(recovered, '18')
  await control('Last working day').fill('2027-02-12')
  await holds(recovered, '7')
  expect(page.getByRole('radio').elements()).toEqual([])
})

test('a waiver of which the record has only the name goes back with the decision', async () => {
  const { suite } = await view('Imran Sheikh, Resignation', {
    as: 'M1001',
    prepare: suite =>
      suite.alter('getESeparationAllDetails', ({ fieldData }) => {
        // Without an address the file cannot be opened, yet its name has to go back with the
        // decision.
        fieldData.waiveOfAttachmentUploadUrl = null
      }),
  })
  await button('View Waiver request.pdf').click()
  await told('File download error')
  suite.trouble('reviewESeparation', { isLost: true })
  await decide('Accept')
  await told('Your details have been sent.')
  expect(suite.last('reviewESeparation')).toMatchObject({ WaiveOfAttachmentUpload: 'Waiver request.pdf' })
})

// Each row gives who is signed in, which form is sent, whose separation it concerns and the
// refusal expected.
test.each([
  ['E1006', 'submitESeparation', 'E1006', 'A separation has been filed already.'],
  ['H1001', 'reviewESeparation', 'E1006', 'This request does not wait for you.'],
  ['M1001', 'submitSelfRevoke', 'E1007', 'Only the employee can ask for a revoke.'],
  ['M1001', 'submitHrRevoke', 'E1007', 'Only HR can revoke a resignation for an employee.'],
] as const)('the demo company refuses %s a %s for %s', async (as, key, employeeCode, message) => {
  await openApp({ as, route: 'holiday_list' })
  // The form is sent directly, without the page's buttons, so the refusal is that of the demo
  // company itself.
  const { fieldData } = await getESeparationAllDetails({ employeeCode, id: 0, isRevoke: false })
  const body = { employeeCode, requestId: fieldData.id }
  expect(await submitForm(key, body)).toMatchObject({ isSaved: false, message })
})

test('a file that was removed, refused or hidden is not sent', async () => {
  const { suite } = await openForm()
  await fillResignation()
  await attach('Signed letter', 'letter.pdf')
  await button('Remove letter.pdf').click()
  await waiver().click()
  // A refused upload must not count as an attached letter, so Submit asks for it again.
  suite.trouble('uploadImageResignation', { refuse: 'No room for it.' })
  await page
    .getByRole('group', { name: 'Letter asking for the waiver' })
    .getByRole('button', { name: /^Attach/ })
    .click()
  await told('No room for it.')
  await button('Submit').click()
  await marks('Please attach Letter asking for the waiver.')
  await attach('Letter asking for the waiver', 'offer.pdf')
  await button('View offer.pdf').click()
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  // Unticking the waiver hides its file, and a hidden field is left out of the body entirely. The
  // signed letter's field still stands, so its removed file goes out as empty strings.
  await waiver().click()
  await button('Submit').click()
  await told('Your resignation has been submitted.')
  expect(suite.last('submitESeparation')).toMatchObject({ ResignationLetter: '', ResignationLetterUrl: '' })
  expect(suite.last('submitESeparation')).not.toHaveProperty('WaiveOfAttachmentUpload')
})

test('says what stands in a submit’s way, keeps the form, and sends it once', async () => {
  const { suite, online } = await openForm()
  await button('Submit').click()
  await marks('Please select Separation type.')
  await fillResignation()
  // This lies before the date of resignation that fillResignation has entered, which is the limit
  // that the message names.
  await control('Last working day').fill('2026-12-01')
  await button('Submit').click()
  await marks('Last working day cannot be before 28 Dec 2026.')
  await control('Last working day').fill('2027-02-25')

  // Offline, the press brings up a notice. Cancelling it keeps the entries in the form and sends
  // nothing, as the count at the end shows.
  online(false)
  await button('Submit').click()
  await told('Notice', 'Cancel')
  online(true)
  const errors = [
    { field: 'Comments', errorMessage: 'this is too short.' },
    { field: 'Other', errorMessage: 'no.' },
  ]
  suite.trouble('submitESeparation', { reply: { code: 0, data: errors, message: 'Refused' } })
  await button('Submit').click()
  await told('For comments this is too short.')
  suite.trouble('submitESeparation', { status: 500 })
  // Two clicks on the element itself follow each other without a pause, which awaited clicks would
  // not do. They must lead to a single request.
  const submit = button('Submit').element() as HTMLElement
  submit.click()
  submit.click()
  await told('Unable to send your details.', 'Retry')
  await told('Your resignation has been submitted.')
  // One for the refusal, one for the double press that met status 500 and one for Retry make
  // three; the offline press adds none.
  expect(suite.asked('submitESeparation')).toHaveLength(3)
})

test('the keyboard goes on from a date that the server has to agree to', async () => {
  await openApp({ as: 'E1001', route: 'eResignationForm' })
  await expect.element(control('Date of resignation')).toBeVisible()
  ;(control('Date of resignation').element() as HTMLElement).focus()
  // Month, day and year are typed in that order, and the two Tabs move on. The agreed date then
  // fills in 25 February (4 + 31 + 25 = 60 days) without taking the focus away.
  await userEvent.keyboard('12282026{Tab}{Tab}')
  await holds('Last working day', '2027-02-25')
  await expect.element(control('Last working day')).toHaveFocus()
})

test('a last working day stands as it was typed, also while the server looks at the date before it', async () => {
  const { suite } = await openForm()
  const release = suite.hold('validateAllDate')
  ;(control('Date of resignation').element() as HTMLElement).focus()
  // The last three digits are month 01 and the first digit of the day, typed while the check is
  // held. The day proposed after the answer must not overwrite this half-typed date.
  await userEvent.keyboard('12282026{Tab}{Tab}012')
  await holds('Date of resignation', '2026-12-28')
  release()
  await untilCalm(suite)
  const refuse = suite.hold('validateAllDate', { reply: { code: 1, data: { msg: 'That day is a holiday' } } })
  // The 0 completes day 20 and the rest is the year, so both pieces have to join to 20 January
  // 2027.
  await userEvent.keyboard('02027{Tab}{Tab}{Tab}')
  await holds('Last working day', '2027-01-20')
  // The refusal concerns the typed day, so the field falls back to the 25 February that the notice
  // gives.
  refuse()
  await told(/The last working day is a holiday/)
  await holds('Last working day', '2027-02-25')
})

test('retirement recovers nothing, and another type empties the reason', async () => {
  await openForm()
  await fillResignation()
  await control('Last working day').fill('2027-02-15')
  await holds(recovered, '10')
  // 28 December to 15 February is 4 + 31 + 15 = 50 days, hence the 10 before this change. The
  // reasons depend on the type, so the old one cannot stay.
  await choose('Separation type', 'Retirement')
  await holds(recovered, '0')
  await holds('Reason', '')
  await choose('Reason', 'Voluntary retirement')
})

test('NEXT has its own fields, one type, and no loans or log; a form that waited is sent with a date typed last', async () => {
  const { suite } = await openForm({ company: 'NEXT' })
  expect(labels().slice(0, 2)).toEqual(['Date of resignation', 'Actual last working day'])
  expect(page.getByRole('checkbox').elements()).toEqual([])
  await choose('Reason', 'Health')
  await control('Comments').fill('Thank you')
  navigate('eResignDashboard')
  // Keep holds on to what was entered when the app is about to leave the form.
  await button('Keep').click()
  await expect.element(control('Reason')).toHaveDisplayValue(/Health/)
  // The press on "Submit" ends the typing of the date.
  await control('Date of resignation').click()
  await userEvent.keyboard('01012027')
  await button('Submit').click()
  await told('Your resignation has been submitted.')
  // The last working day was not typed: 30 days from 1 January, both ends counted, end on 30
  // January. Sending must therefore wait until that day has been worked out.
  expect(suite.last('submitESeparation')).toMatchObject({
    ReasonForResignation: 14,
    DateOfResignation: '2027-01-01',
    ActualLastWorkingDay: '2027-01-30',
  })
  // Waiting for a tab that must exist keeps the empty results below from describing a page that is
  // still loading.
  await expect.element(separationTab('Self revoke')).toBeVisible()
  expect([
    ...separationTab('Loan details').elements(),
    ...separationTab('Transaction details').elements(),
    ...region('Remarks so far').elements(),
  ]).toEqual([])
})

test('AMBRA has a longer notice, a mandatory file, and a field that is neither shown nor sent', async () => {
  const { suite } = await openForm({ company: 'AMBRA' })
  await choose('Separation type', 'Resignation')
  await control('Date of resignation').fill('2026-12-28')
  // The notice is 90 days here: 4 + 31 + 28 + 27 ends on 27 March. The shown date has no-break
  // spaces between its parts.
  await holds('Date of superannuation', '27\u00a0Mar\u00a02027')
  await holds('Intended last working day', '2027-03-27')
  // The two days follow each other in both directions. 15 March is 12 days before 27 March, hence
  // 12 to recover.
  await control('Intended last working day').fill('2027-03-15')
  await holds('Last working day', '2027-03-15')
  await holds('Notice days to be recovered from pay', '12')
  await control('Last working day').fill('2027-03-16')
  await holds('Intended last working day', '2027-03-16')
  await choose('Reason', 'Health')
  await choose('Settlement of dues', 'By cheque')
  await page.getByRole('checkbox', { name: /^No disciplinary/ }).click()
  await button('Submit').click()
  await marks('Please attach Signed letter.')
  await attach('Signed letter', 'letter.pdf')
  await button('Submit').click()
  await told('Your resignation has been submitted.')
  expect(suite.last('submitESeparation')).not.toHaveProperty('NewEmployer')
})
