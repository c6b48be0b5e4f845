/*
 * Drives the manager's list of reportees, the transfer form and the replacement of a manager in a
 * browser, with the suite answering as the server. A test opens the app as one user and keeps the
 * returned suite; handing it to a later openApp, openList or openRequest lets the next user meet
 * what the first one sent. suite.trouble makes a request fail or answer oddly and suite.alter
 * changes the data, so both come before the step that asks. The long tests rely on their order,
 * because what one step leaves behind is what a later step checks.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { validateFile } from '#device/chosenFiles'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { personOf, reportsOf } from '#suite/company'
import { requestsOf, waitsFor } from '#suite/requests'
import { barriers } from '#tests/barriers'
import { openApp } from '#tests/openApp'
import { openRequest } from '#tests/openRequest'
import { control, dialog, pick } from '#tests/positionWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, field, marks, sees, told } from '#tests/taps'
import { transferable } from './files'

type Opened = Parameters<typeof openApp>[0]

/**
 * The caller's values are spread last, so a test can replace the manager M1001 or the route, or
 * add a suite, a company or a time.
 */
const openList = (opened?: Opened) => openApp({ as: 'M1001', route: 'showReporteesLayout', ...opened })
const card = (name: string) => page.getByRole('region', { name })
/**
 * The card is scrolled to before its button is looked for, because cards are added in portions and
 * a later one may not be on the page yet.
 */
const on = async (name: string, action: string) =>
  (await scrollTo(card(name))).getByRole('button', { name: action }).click()
const file = (name: string, size = 4) => new File([new Uint8Array(size)], name)

/**
 * Sets the two choices that the form demands besides the date, so a test that calls this meets
 * only the messages it is about.
 */
async function chooseAction(action: string) {
  await control('Action').selectOptions(action)
  await control('Initiated by').selectOptions('Management')
}

// The limit is 512 × 1024 = 524,288 bytes and is itself allowed; one byte more is refused. The
// ending counts in capitals too, but needs its dot: "scanpdf" is not accepted.
test.each([
  ['scan.PDF', 524_288, undefined],
  ['scan.pdf', 524_289, 'too large'],
  ['scanpdf', 1, 'not accepted'],
  ['sheet.xlsx', 1, 'not accepted'],
])('the file %s of %i bytes: %s', (name, size, fault) => {
  // For an accepted file the fault is undefined, so the && yields undefined and the result must be
  // undefined as well; otherwise the message has to contain the given words.
  expect(validateFile({ name, size }, transferable)).toEqual(fault && expect.stringContaining(fault))
})

test.each(['DEMO', 'NEXT', 'AMBRA'])(
  "%s: a manager searches his people and reads one's attributes",
  async company => {
    const { suite } = await openApp({ as: 'M1001', company })
    await launch('showReportees')
    // This empty answer meets the first look at attributes, Kavya Reddy's. Vikram Shetty's, opened
    // later in the same run, come from the regular data again.
    suite.trouble('getDataViewType', { reply: { DO: { Response: [[]] } } })
    await on('Kavya Reddy', 'Attributes')
    await sees('No details were found for this employee.')
    // Capitals are typed on purpose: the search has to find "Vikram Shetty" whatever the case.
    await page.getByLabelText('Search by name').fill('SHETTY')
    await expect.poll(() => button('Attributes').elements()).toHaveLength(1)
    await on('Vikram Shetty', 'Attributes')
    await expect.element(dialog('Vikram Shetty')).toHaveTextContent('Department: Maintenance')
  },
)

test('cards come eight at a time; the own one offers no transfer, and one without a code says so', async () => {
  const { suite } = await openList({
    prepare: suite =>
      suite.alter('getTransferReportees', data => {
        const others = Array.from({ length: 40 }, (_, index) => ({
          Employee: `Person ${index}`,
          employeeCode: 'E1004',
        }))
        // Makes 42 cards: the manager's own, one without a code and 40 more. With eight to a
        // portion, "Person 39" appears only after the list has been scrolled through to its end.
        data.Table1 = [{ Employee: 'Myself', employeeCode: 'M1001' }, { Employee: 'Nameless' }, ...others]
      }),
  })
  await on('Nameless', 'Transfer')
  await sees('This employee has no employee code.')
  // One or two portions may be there by now, depending on how far the scrolling to the second card
  // went. All 42 at once would fail here.
  expect([8, 16]).toContain(button('Attributes').elements().length)
  expect(
    card('Myself')
      .getByRole('button', { name: /Transfer/ })
      .elements(),
  ).toEqual([])
  // The first record has no type and must leave no line, so the dialog has a single list item; the
  // second has a type but no value, which reads as NA.
  suite.alter('getDataViewType', () => ({ DO: { Response: [[{}, { ATTRIBUTETYPE: 'Grade' }]] } }))
  await on('Person 39', 'Attributes')
  await expect.element(page.getByRole('dialog').getByRole('listitem')).toHaveTextContent('Grade: NA')
})

test('a request reaches HR as it was written, and the attributes follow', async () => {
  const { suite } = await openList()
  await on('Vikram Shetty', 'Transfer')
  await button('Submit').click()
  await marks('Please select an action.')
  await marks('Please select who initiated the transfer.')
  await marks('Please enter the effective date.')
  // Quality is picked under one action and then the action is changed. The pick must be dropped
  // with it: the form later asks for at least one changed attribute, and HR must not find Quality
  // in the request.
  await chooseAction('Change of role')
  await control('Department').selectOptions('Quality')
  await chooseAction('Change of place')
  await expect.element(page.getByRole('region', { name: 'Approver' })).toHaveTextContent('Deepa Menon')
  // This date is too far off and is refused with the span that is allowed; 15 January, filled in
  // below, is accepted.
  await control('Effective date').fill('2027-06-01')
  await button('Submit').click()
  await marks('Please select a date from')
  await marks('Please change at least one attribute.')
  await marks('Please enter a reason.')

  await control('Effective date').fill('2027-01-15')
  await control('Location').selectOptions('Plant 4, Surat')
  await control('State').selectOptions('Gujarat')
  await control('Letter').selectOptions('Transfer order with relocation')
  await control('Reason').fill('The new line needs him')
  // Small.pdf is kept although Large.pdf, picked along with it, exceeds the 524,288 bytes. After
  // the next pick and the removal of Wrong.pdf, Small.pdf and Consent.txt are left to upload.
  fakeDevice.file = [file('Small.pdf'), file('Large.pdf', 600_000)]
  await button(/^Attach a file/).click()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('too large')
  await button('Ok').click()
  fakeDevice.file = [file('Wrong.pdf'), file('Consent.txt')]
  await button(/^Attach a file/).click()
  await button('Remove Wrong.pdf').click()
  expect(await barriers()).toEqual([])
  // The answer has code 1 but names Small.pdf alone, while two files were sent. The form must
  // report the upload as failed and hold back the request, which would otherwise lack a document.
  suite.trouble('uploadTransferFiles', { reply: { Code: 1, Table1: [{ FileName: 'Small.pdf' }] } })
  await button('Submit').click()
  await told('The document could not be uploaded.')
  expect(suite.asked('saveTransferRequest')).toEqual([])
  // Here the request arrives but its answer is lost. The form must not send it a second time,
  // hence the count of one; that it did arrive shows below, where a new transfer of the same
  // employee is refused as already in progress.
  suite.trouble('saveTransferRequest', { isLost: true })
  await button('Submit').click()
  await sees('The transfer request has been sent.')
  expect(suite.asked('saveTransferRequest')).toHaveLength(1)
  await on('Vikram Shetty', 'Transfer')
  await sees('A transfer of this employee is already in progress.')
  await page.getByRole('link', { name: 'See whether it waits for you' }).click()
  await expect.poll(() => location.hash).toBe('#approvals')

  // The same suite is opened as H1001, so the popup shows the request as it was stored, not as the
  // form held it.
  const { dialog: popup } = await openRequest('Vikram Shetty, Change of place', 'Transfer', {
    suite,
    as: 'H1001',
  })
  await expect
    .element(popup)
    .toHaveTextContent(
      /Management.*15 Jan 2027.*The new line needs him.*Plant 2, Pune.*Plant 4, Surat.*Gujarat/,
    )
  await expect.element(control('Applicable letter')).toHaveDisplayValue(/Transfer order with relocation/)
  // Neither the removed file nor the department picked under the earlier action may have travelled
  // along.
  expect(popup.element().textContent).not.toMatch(/Wrong\.pdf|Quality/)
  await button('View Consent.txt').click()
  await button('Open').click()
  expect(fakeDevice.saved.map(({ name }) => name)).toEqual(['Consent.txt'])
  await popup.getByRole('button', { name: 'Approve' }).click()
  await sees('The request has been approved.')

  await openApp({ as: 'M1001', route: 'transaction', suite })
  await button(/^Change of place.*Approved.*Vikram Shetty/).click()
  await sees('The new line needs him')
  await openApp({ as: 'E1004', route: 'notificationsHistoryList', suite })
  await button(/^Approved.*Change of place/)
    .first()
    .click()
  await sees('Sanjay Kulkarni asked for this.')

  // Approval alone moves nobody: the attributes still name Plant 2, Pune. Opened with the clock on
  // the effective date, 15 January 2027, the same data shows Plant 4, Surat, while the department,
  // which was not part of the request, stays Maintenance.
  await openList({ suite })
  await on('Vikram Shetty', 'Attributes')
  await expect.element(dialog('Vikram Shetty')).toHaveTextContent('Location: Plant 2, Pune')
  await openList({ suite, now: '2027-01-15T06:00Z' })
  await on('Vikram Shetty', 'Attributes')
  await expect
    .element(dialog('Vikram Shetty'))
    .toHaveTextContent(/Department: Maintenance.*Location: Plant 4, Surat\s*State: Gujarat/)
})

// Each row gives the new circle, the employee's present branch, a branch of the present circle and
// one of the new circle. Anita Joseph moves to Pune from Fort, so Dadar has to vanish from the
// options and Camp is accepted.
test.each([
  ['Anita Joseph', 'E1003', 'Pune', 'Fort', 'Dadar', 'Camp'],
  ['Kavya Reddy', 'E1010', 'Mumbai', 'Kothrud', 'Camp', 'Dadar'],
])(
  '%s does not move to another circle and stay at her branch; why she stays reaches her and who asked',
  async (name, code, circle, branch, near, next) => {
    const { suite } = await openList({ company: 'AMBRA' })
    await on(name, 'Transfer')
    await chooseAction('Change of place')
    await control('Effective date').fill('2027-01-15')
    // The branch is chosen before the circle on purpose. Changing the circle must take this choice
    // back to "No change", as the branch does not belong to the new circle.
    await control('Branch').selectOptions(near)
    await control('Circle').selectOptions(circle)
    await expect.element(control('Branch')).toHaveDisplayValue(`No change (${branch})`)
    expect(control('Branch').getByRole('option', { name: near }).elements()).toEqual([])
    await control('Reason').fill('Nearer to her family')
    // Leaving the branch unchanged is no way out either: Fort would stay with Pune, so the form
    // refuses and names both.
    await button('Submit').click()
    await told(`${branch} does not go with ${circle}. Please change the branch or the circle.`)
    await control('Branch').selectOptions(next)
    await button('Submit').click()
    await sees('The transfer request has been sent for approval.')
    // Circle and branch are the two changes; the untouched attributes are not sent.
    expect(suite.last('saveTransferRequest').Attributes).toHaveLength(2)

    const { dialog: popup } = await openRequest(`${name}, Change of place`, 'Transfer', {
      suite,
      as: 'H1001',
      company: 'AMBRA',
    })
    await popup.getByRole('button', { name: 'Reject' }).click()
    const question = dialog('Are you sure you want to reject the request?')
    await question.getByRole('textbox').fill('No post free there')
    await question.getByRole('button', { name: 'Reject' }).click()
    await sees('The request has been rejected.')
    // Both the manager who asked and the employee concerned must find the rejection together with
    // its reason.
    for (const as of ['M1001', code]) {
      await openApp({ as, company: 'AMBRA', route: 'transaction', suite })
      await button(/^Change of place.*Rejected/).click()
      await expect.element(page.getByRole('dialog')).toHaveTextContent(/Rejected.*No post free there/)
    }
  },
)

test('approvers who do not load take letter and reason away; the server judges an action without any', async () => {
  const { suite } = await openList()
  await on('Vikram Shetty', 'Transfer')
  await chooseAction('Change of role')
  await control('Department').selectOptions('Quality')
  await control('Reason').fill('Needed')
  await control('Effective date').fill('2027-01-15')
  // Two failures are needed, one for the change of action and one for the new attempt that Submit
  // makes. With the successful request for the first action that gives the three counted below,
  // and nothing may be saved meanwhile.
  suite.trouble('getTransferApprover', { status: 500, times: 2 })
  await chooseAction('Change of place')
  await sees('Unable to load the approvers.')
  expect(control('Reason').elements()).toEqual([])
  await button('Submit').click()
  await expect.poll(() => suite.asked('getTransferApprover')).toHaveLength(3)
  expect(suite.asked('saveTransferRequest')).toEqual([])

  // An action without approvers is different from approvers that failed to load: the fields return
  // with the text typed before, and Submit goes through to the server, whose refusal is shown.
  await chooseAction('Secondment')
  await sees('No approver is set up for this action.')
  await expect.element(control('Reason')).toHaveValue('Needed')
  await button('Submit').click()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('No approver is set up')
})

test("the form opens although the employee's own reportees do not load", async () => {
  const { suite } = await openList()
  suite.trouble('getSubEmployee', { status: 500 })
  await on('Vikram Shetty', 'Transfer')
  await sees('The reportees did not load')
  await chooseAction('Change of role')
  // Set only now, after the failed request has been answered, so that Retry meets this reply.
  suite.trouble('getSubEmployee', { reply: { Code: 1, Table1: [{ Employee: 'Asha Rao' }] } })
  await button('Retry').click()
  await sees('Asha Rao')
  await expect.element(control('Reason')).toBeVisible()
})

// The form's route is opened directly, with no employee chosen in the list; the button "Replace
// manager" belongs to the list and tells that it is shown instead.
test('the form gives way to the list where nobody was chosen', async () => {
  await openList({ route: 'showAttributesLayout' })
  await expect.element(button('Replace manager')).toBeVisible()
})

test('a replacement hands over the team and the waiting requests', async () => {
  const { suite } = await openList()
  const company = suite.company('DEMO')
  // Evaluated anew at every call, so the same function gives the requests before and after the
  // handover.
  const waiting = (code: string) => requestsOf(company).filter(request => waitsFor(request) === code)
  const team = reportsOf(company, personOf(company, 'M1001')).length
  // Taken before the replacement, while the requests still wait for M1001. The successor's own
  // requests are left out, because they are not expected to wait for himself afterwards.
  const handedOver = waiting('M1001').filter(({ employee }) => employee !== 'E1002')
  const popup = dialog('Replace manager')
  await button('Replace manager').click()
  // Deepa Menon fails in both roles: she leads a team already, so she cannot step in, and she
  // cannot be replaced either. Save stays disabled in both cases.
  await pick('Employee', 'Deepa Menon')
  await pick('Manager', 'Sanjay Kulkarni')
  await expect.element(popup).toHaveTextContent('Please choose somebody who does not lead a team yet.')
  await expect.element(button('Save')).toBeDisabled()
  await pick('Employee', 'Rahul Desai')
  await expect.element(popup).toHaveTextContent('Is Rahul Desai replacing someone ?')
  await pick('Manager', 'Deepa Menon')
  await expect.element(popup).toHaveTextContent('This manager cannot be replaced.')
  await expect.element(button('Save')).toBeDisabled()

  await pick('Manager', 'Sanjay Kulkarni')
  await expect
    .element(popup)
    .toHaveTextContent(new RegExp(`Team \\(${team}\\).*Priya Nair.*Waiting requests\\s*Leave\\s*\\d`))
  expect(await barriers()).toEqual([])
  // Typed text that matches nobody is different: Save can be pressed, but the form answers with a
  // message and sends nothing.
  await field('Manager').fill('Deepa M.')
  await button('Save').click()
  await sees('“Deepa M.” is not in the list.')
  await pick('Manager', 'Sanjay Kulkarni')
  await button('Save').click()
  // Save first asks for confirmation. Cancelling must leave the server unasked, and the form must
  // still be filled in for the second try.
  await button('Cancel').click()
  expect(suite.asked('quickReplaceManager')).toEqual([])
  await button('Save').click()
  await button(/^(Ok|Yes|Confirm)$/).click()
  await sees(/has replaced/)
  await sees('No data found')
  // The successor was one of the team and does not report to himself, so he leads one fewer than
  // his predecessor did.
  expect(reportsOf(company, personOf(company, 'E1002'))).toHaveLength(team - 1)
  // He may have had requests waiting before, so the handed-over ones need only be among them; for
  // M1001 none may remain.
  expect(waiting('E1002')).toEqual(expect.arrayContaining(handedOver))
  expect(waiting('M1001')).toEqual([])

  await openList({ as: 'E1002', suite })
  await expect.element(card('Priya Nair')).toBeVisible()
})
