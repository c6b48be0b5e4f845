/*
 * Drives the transfer form in a browser, from the tree of positions through the approver's inbox
 * to the day the move takes effect. `suite` answers the server's requests: a test can hold, fail
 * or refuse one by its key before the step that sends it, and read afterwards what was sent. Steps
 * that belong to one story pass the same `suite` on, so a second opening, as another person or at
 * a later time, finds what the first one left. The order within a test matters, because choosing
 * an action type, a branch or a target wipes what depended on the earlier choice.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { personOf } from '#suite/company'
import { openApp } from '#tests/openApp'
import {
  act,
  choosePlace,
  chooseTarget,
  control,
  dialog,
  findHolder,
  openTransfer,
  openTree,
  pick,
  reviseSalary,
  shownPosition,
  startTransfer,
  submit,
} from '#tests/positionWalks'
import { button, sees, told } from '#tests/taps'
import { transferEmployee } from './transferEmployee'

const form = () => dialog('Transfer')
const disclaimer = () => page.getByRole('checkbox', { name: /I confirm/ })
/**
 * The key under which a sent transfer is refused, looked up and counted.
 */
const sentKey = 'submitPositionCodeTransfer'

/**
 * The device's file has to be in place before the click that asks for it. Waiting for the Remove
 * button makes sure that the form has taken the file before the next step, and its pattern needs a
 * name that ends in pdf.
 */
async function attach(name = 'Note.pdf') {
  fakeDevice.file = new File(['%PDF'], name, { type: 'application/pdf' })
  await button(/^Attach a file/).click()
  await expect.element(button(/^Remove .*pdf$/)).toBeVisible()
}

test('who chooses an action type and types on loses no key, also with the first one', async () => {
  const { suite } = await openTree()
  await findHolder('E1003')
  await act('Transfer or promotion')
  // The two years differ, so that a date left over from the first round can't pass for the second.
  for (const [actionType, year] of Object.entries({ Transfer: 2027, Promotion: 2028 })) {
    // Held back, so that the answer for the new action type arrives while the date is half typed.
    const release = suite.hold('getPositionCodeTrasferActionWiseDeatils')
    await control('Action Type').selectOptions(actionType)
    // A click near the left edge puts the caret in the first part of the date; month and day are
    // typed from there, before the answer.
    await control('Effective date').click({ position: { x: 20, y: 30 } })
    await userEvent.keyboard('1101')
    release()
    // The letters come with the answer, so their text shows that the form has been drawn anew
    // before the year is typed.
    await expect.element(control('Applicable Letter')).toHaveTextContent(`${actionType} `)
    // There is no second click: the year lands in the right place only if the field has kept its
    // focus and its half-typed date.
    await userEvent.keyboard(`${year}{Tab}`)
    await expect.element(control('Effective date')).toHaveValue(`${year}-11-01`)
  }
})

test('a promotion goes from the form through the inbox into the tree', async () => {
  const { suite } = await startTransfer('E1003', 'Promotion')
  await expect
    .element(form())
    .toHaveTextContent(/Branch\s*Fort \(B500\)\s*Department\s*Quality\s*Designation/)
  await control('Reason for Action').selectOptions('Merit')
  await control('Applicable Letter').selectOptions('Promotion letter')
  await control('Effective date').fill('2027-01-01')
  await attach('Recommendation of the plant manager.pdf')
  // A long name is shortened in the middle: of its 39 characters the first 20 and the last 7 stay,
  // with three dots between them.
  await expect.element(form().getByText('Recommendation of th...ger.pdf')).toBeVisible()
  await choosePlace()

  await button('Vacant positions').click()
  await button('Select').click()
  await told('Please select any position code.')
  // 23 positions in pages of ten. Next is clicked after the two full pages and has to be disabled
  // on the third, where POS322 is.
  for (const rows of [10, 10, 3]) {
    await expect.poll(() => page.getByRole('radio').elements()).toHaveLength(rows)
    if (rows === 10) await button('Next').click()
  }
  await expect.element(button('Next')).toBeDisabled()
  await page.getByRole('radio', { name: /^POS322/ }).click()
  await button('Select POS322').click()
  // The designation is filled in from the details of the target, not by the user.
  await expect.element(control('Designation')).toHaveValue('Senior Quality Analyst')
  await pick('Grade', 'Grade E4')
  // The salary comes after the target, because taking a target drops the salary that was saved
  // before.
  await reviseSalary('1500000')

  await expect.element(button('Submit')).toBeDisabled()
  await disclaimer().click()
  // Two kinds of failure follow: a refusal, and an answer whose code is 1. After both the form
  // keeps its input and its tick, so Submit can be clicked again right away.
  suite.trouble(sentKey, { refuse: 'The payroll is being run.' })
  await button('Submit').click()
  await told('The payroll is being run.')
  suite.trouble(sentKey, { reply: { code: 1, message: 'ValidationError' } })
  await button('Submit').click()
  await told('ValidationError')
  await button('Close').last().click()
  // Closing a form that hasn't been sent asks first; Keep leaves the draft as it was, and the next
  // Submit sends it.
  await button('Keep').click()
  await button('Submit').click()
  await expect.element(form()).toHaveTextContent('The transfer request has been sent for approval.')
  await button('Close').last().click()
  await act('Transfer or promotion')
  await expect.element(form()).toHaveTextContent('A transfer of this employee is already in progress.')
  // With a transfer under way the form has no Submit at all, rather than a disabled one.
  expect(button('Submit').elements()).toEqual([])

  await openTransfer('Anita Joseph, Promotion to POS322', { suite })
  await expect
    .element(form())
    .toHaveTextContent(/Merit.*Promotion letter.*1 Jan 2027.*Grade E1\s*Grade E4.*₹15,00,000/)
  await button('Recommendation of the plant manager.pdf, Download').click()
  await dialog('File downloaded successfully').getByRole('button', { name: 'Close' }).click()
  // The file is saved under its full name, though the form shortened it.
  expect(fakeDevice.saved.map(({ name }) => name)).toEqual(['Recommendation of the plant manager.pdf'])
  await control('Remark').fill('Well earned')
  await form().getByRole('button', { name: 'Approve' }).click()
  await told('Transfer request has been approved successfully')

  // Approved, but effective from 1 January 2027: until then the tree shows the old position, and a
  // second transfer stays barred.
  await openTree({ suite })
  await findHolder('E1003')
  await expect.element(shownPosition()).toHaveTextContent(/Anita Joseph.*POS105/)
  await act('Transfer or promotion')
  await expect.element(form()).toHaveTextContent('A transfer of this employee is already in progress.')

  // Same data, with the clock on the effective day. Now the move shows, and the salary of 1500000
  // reads 1.50M.
  await openTree({ suite, now: '2027-01-01T06:00Z' })
  await findHolder('E1003')
  await expect.element(shownPosition()).toHaveTextContent(/Anita Joseph.*POS322.*Grade E4.*1\.50M/)
  expect(personOf(suite.company('DEMO'), 'E1003').designation).toBe('Senior Quality Analyst')
  // The position left behind has no holder any more, so it is reached through the manager above
  // it.
  await findHolder('M1001')
  await page.getByRole('article', { name: 'POS105' }).click()
  await expect.element(shownPosition()).toHaveTextContent('Vacant')
  await act('Details')
  await page.getByRole('tab', { name: 'History' }).click()
  await expect.element(page.getByRole('tabpanel')).toHaveTextContent(/^AJ\s*Anita Joseph.*1 Jan 2027/)
})

test('a transfer in transit, with checklist and skip-level manager; its temporary position is asked for again', async () => {
  const { suite } = await startTransfer('E1004', 'Transfer', {
    // The failure has to be set up before In Transit is chosen, since that choice sends the
    // request.
    prepare: suite => suite.trouble('getInTransitTempPosition', { status: 500 }),
  })
  await control('Reason for Action').selectOptions('Own request')
  await control('Leave relocation').click()
  await choosePlace('In Transit')
  await button('Select position').click()
  await control('Search positions').fill('317')
  // The click needs exactly one match, so it waits until the search has narrowed the list to
  // POS317.
  await page.getByRole('radio').click()
  await button('Select POS317').click()
  await pick('Skip-level manager', 'Deepa Menon')
  await submit()
  // The temporary code is there although its first request failed, so it was asked for again
  // before sending.
  expect(suite.last(sentKey)).toMatchObject({
    ToPositionCode: 'POS317',
    TempPosCode: 'T-POS106',
    Checklist: [1],
  })

  await openTransfer('Vikram Shetty, Transfer to POS317, Senior Quality Analyst, Hinjewadi', { suite })
  await expect.element(form()).toHaveTextContent(/Branch\s*From \w+ to Hinjewadi/)
  await expect.element(control('Leave relocation')).toBeChecked()
  // The approver may change what was asked for: the ticks are swapped and the date is moved, and
  // the approval carries the new values.
  await control('Leave relocation').click()
  await control('Claim relocation').click()
  await control('Effective date').fill('2027-01-04')
  await control('Remark').fill('Agreed')
  await form().getByRole('button', { name: 'Approve' }).click()
  await told('approved successfully')
  expect(suite.last('approveRejectTransfer')).toMatchObject({
    LeaveRelocation: false,
    ClaimRelocation: true,
    selectedAttributes: 'Claim Group',
  })
  // One approval isn't enough here: the employee stays in his department, and the transfer goes on
  // to H1001.
  expect(personOf(suite.company('DEMO'), 'E1004').department).toBe('Maintenance')
  await openTransfer('Vikram Shetty, Transfer to POS317', { suite, as: 'H1001' })
  await expect.element(control('Effective date')).toHaveValue('2027-01-04')
  // The date set by the first approver is passed on; the remark is not, and the next approver
  // starts with an empty one.
  await expect.element(control('Remark')).toHaveValue('')
})

test('a deputation has an end date, and its reason brings designation and payroll organisation', async () => {
  const { suite } = await startTransfer('E1006', 'Deputation', {
    // The transfer goes on without the attributes.
    prepare: suite => {
      // More than one failure is needed: taking the target asks once, and the form asks again as
      // long as it has no attributes.
      suite.trouble('getPositionCodeTransferToPositionDetails', { status: 500, times: 9 })
      suite.trouble('getDeputationEmpAttributeDetails', { status: 500, times: 9 })
    },
  })
  await expect.element(control('End date')).toHaveValue('')
  await control('End date').fill('2027-02-04')
  const effective = control('Effective date')
  await effective.fill('2027-01-28')
  const box = effective.element() as HTMLElement
  box.focus()
  // On its way there it reads 28 February.
  await userEvent.keyboard('02022027{Enter}')
  await expect.element(effective).toHaveValue('2027-02-02')
  // Had 28 February been taken on the way, the end date would have been pushed from 4 to 28
  // February and would not have come back.
  await expect.element(control('End date')).toHaveValue('2027-02-04')
  // An end date before the effective one can be typed. Once the effective date is set to 1
  // February, the end date of 10 January is behind it and moves to the same day.
  await control('End date').fill('2027-01-10')
  await effective.fill('2027-02-01')
  await expect.element(control('End date')).toHaveValue('2027-02-01')
  await choosePlace()
  await chooseTarget('POS301')
  // The field comes with the reason chosen next, not with the action type.
  expect(control('Deputation designation').elements()).toEqual([])
  await control('Reason for Action').selectOptions('Deputation on a higher scale')
  await disclaimer().click()
  await button('Submit').click()
  // Without the target's details no designation is proposed, so the form asks for one instead of
  // sending.
  await expect.element(page.getByText('Please select a designation.')).toBeVisible()
  await pick('Deputation designation', 'Quality Lead')
  await page.getByRole('radio', { name: 'Payroll organisation' }).click()
  await expect
    .element(page.getByRole('list', { name: /payroll organisation/ }))
    .toHaveTextContent('Neha Joshi')
  await disclaimer().click()
  await submit()
  await openTransfer('Imran Sheikh, Deputation to POS301', { suite })
  await expect.element(form()).toHaveTextContent(/End date\s*1 Feb 2027.*Quality Lead.*Payroll organisation/)
})

test('a deputation starts with the designation of its position, and follows another one', async () => {
  const { suite } = await startTransfer('E1006', 'Deputation')
  await control('End date').fill('2027-02-04')
  await control('Reason for Action').selectOptions('Deputation on a higher scale')
  await choosePlace()
  await chooseTarget('POS301')
  const designation = control('Deputation designation')
  await expect.element(designation).toHaveValue('Senior Quality Analyst')
  await pick('Deputation designation', 'Quality Lead')
  // Set after the first target was read, so that the second one comes without a designation.
  suite.trouble('getPositionCodeTransferToPositionDetails', { status: 500, times: 9 })
  await chooseTarget('POS302')
  // Empty, so neither the designation picked by hand nor that of POS301 is carried over to POS302.
  await expect.element(designation).toHaveValue('')
})

test('a fitment needs no target; only a breakup of the CTC in the field is saved, and a refused one is not', async () => {
  const { suite } = await startTransfer('E1002', 'Fitment')
  expect(button('Vacant positions').elements()).toEqual([])
  await control('Reason for Action').selectOptions('Market correction')
  await control('Salary change').click()
  await button('Revise salary').click()
  // Whatever isn't part of the amount is dropped from the text.
  await control('Annual CTC').fill('12,00,001/-')
  await expect.element(control('Annual CTC')).toHaveValue('12,00,001')
  // A breakup has to be generated for the amount in the field before it can be saved.
  await expect.element(button('Save')).toBeDisabled()
  await button('Generate').click()
  await expect.element(page.getByRole('row', { name: /Cost to company/ })).toHaveTextContent('₹12,00,001')
  await sees(/Cost to company: ₹[\d,]+ a year more than now/)
  expect(page.getByRole('row', { name: /House rent/ }).elements()).toHaveLength(1)
  // The code is 0, yet the answer holds a refusal in its data. The popup has to stay open, so that
  // Save can be clicked once more.
  suite.trouble('saveRevisedSal', { reply: { code: 0, data: { id: 1, message: 'Above the band.' } } })
  await button('Save').click()
  await told('Above the band.')
  await button('Save').click()
  await told('Successfully updated')
  await submit()
  await openTransfer('Rahul Desai, Fitment', { suite })
  await expect.element(page.getByRole('row', { name: /Cost to company/ })).toHaveTextContent('₹12,00,001')
  await expect.element(form()).not.toHaveTextContent('Attribute change')
  await control('Effective date').fill('2027-01-04')
  await control('Remark').fill('Agreed')
  await form().getByRole('button', { name: 'Approve' }).click()
  await told('approved successfully')

  // The employee finds the fitment among the transactions, under the date that the approver set.
  await openApp({ as: 'E1002', route: 'transaction', suite })
  await button(/^Fitment, from 4 January/).click()
  await sees(/Yearly CTC\s*₹12,00,001/)
})

test('another action type asks before it wipes the salary; so that it is never sent', async () => {
  const { suite } = await startTransfer('E1002', 'Fitment')
  await reviseSalary('1200000')
  await control('Action Type').selectOptions('Grade change')
  await told('It will wipe out the salary change data', 'Cancel')
  // 13 is still the value of Fitment: after Cancel the list goes back to the type in the draft,
  // and the salary stays.
  await expect.element(control('Action Type')).toHaveValue('13')
  await expect.element(form()).toHaveTextContent('₹12,00,000')
  await control('Action Type').selectOptions('Grade change')
  await told('It will wipe out the salary change data')
  await expect.element(control('Salary change')).not.toBeChecked()
  await submit()
  expect(suite.last(sentKey)).toMatchObject({
    ActionTypeID: 1019,
    ReasonId: 191,
    StagingInitiationID: '',
  })
  // Two attempts to change the type, but one request to clear: the cancelled one has to leave the
  // saved salary alone.
  expect(suite.asked('posCodeClearRevisedSal')).toHaveLength(1)
})

test('a salary needs its target, and goes with it; a cleared branch takes department and target along', async () => {
  const { online } = await startTransfer('E1003', 'Inter Circle Transfer')
  await control('Salary change').click()
  await button('Revise salary').click()
  await told('Select Transfer Position Code.')
  await button('Vacant positions').click()
  await told('Please select the assigned position type.')
  // After the message the focus goes to the field that is missing.
  await expect.element(control('Assigned position type')).toHaveFocus()
  await choosePlace()
  // A failed load of the positions offers Retry, which works once the connection is back.
  online(false)
  await button('Vacant positions').click()
  await expect.element(button('Retry')).toBeVisible()
  online(true)
  await button('Retry').click()
  await page.getByRole('radio', { name: /^POS301/ }).click()
  await button('Select POS301').click()
  await reviseSalary('1200000')
  await chooseTarget('POS302', 'Select position')
  // The salary was worked out for POS301, so taking POS302 drops it.
  await expect.element(form()).not.toHaveTextContent('₹12,00,000')
  await control('Branch').fill('Fort')
  await sees('Nothing found')
  // Typed text that isn't an entry of the list stops the search for positions, rather than being
  // ignored.
  await button('Vacant positions').click()
  await told('“Fort” is not in the list.')
  await pick('Branch', 'Camp')
  await expect.element(control('Department')).toHaveValue('')
  await expect.element(form()).not.toHaveTextContent('POS302')
  await pick('Department', 'Quality')
  await button('Vacant positions').click()
  await expect.element(page.getByText('No positions found')).toBeVisible()
})

test('a transfer goes on where the details of its target take too long, and its form can be closed', async () => {
  const { suite } = await startTransfer('E1009', 'Promotion')
  // Never released: the details of the target don't arrive during this test, and sending and
  // closing have to work without them.
  suite.hold('getPositionCodeTransferToPositionDetails')
  await control('Reason for Action').selectOptions('Merit')
  await control('Applicable Letter').selectOptions('Promotion letter')
  await choosePlace()
  await chooseTarget('POS301')
  await submit()
  await button('Close').last().click()
  await expect.element(form()).not.toBeInTheDocument()
})

test("an intra-organisation transfer has no reason, needs a file, and waits for its target's details", async () => {
  const { suite } = await startTransfer('E1009', 'Intra Org Transfer')
  expect(page.getByLabelText(/Reason/).elements()).toEqual([])
  await choosePlace()
  await chooseTarget('POS301')
  // For this action type a failure isn't passed over: the target isn't taken, and the popup stays
  // open for a second click on Select.
  suite.trouble('getPositionCodeTransferToPositionDetails', { refuse: 'Not now.' })
  await button('Vacant positions').click()
  await page.getByRole('radio', { name: /^POS302/ }).click()
  await button('Select POS302').click()
  await told('Not now.')
  await button('Select POS302').click()
  await disclaimer().click()
  await button('Submit').click()
  await expect.element(page.getByText('Please attach a file.')).toBeVisible()
  await attach()
  await disclaimer().click()
  await submit()
  // The list has to match in length too, so the attempt without a file sent nothing.
  expect(suite.asked(sentKey).map(({ body }) => body)).toMatchObject([
    { ReasonId: '', ToPositionCode: 'POS302' },
  ])
})

test("E1007's date is fixed, and another's is refused outside its bounds", async () => {
  const { suite } = await startTransfer('E1007', 'Grade change')
  await expect.element(control('Effective date')).toHaveAttribute('readonly')
  await submit()
  // Nobody typed this date; a fixed one is sent as the form shows it.
  expect(suite.last(sentKey).EffectiveDate).toBe('2026-11-26')

  await startTransfer('E1010', 'Grade change', { suite })
  await control('Effective date').fill('2026-12-20')
  await disclaimer().click()
  await button('Submit').click()
  await expect.element(page.getByText(/^Please select a date from /)).toBeVisible()
  // The one request is that of E1007, from the same `suite`; the date out of bounds sent none.
  expect(suite.asked(sentKey)).toHaveLength(1)
})

test("a manager starts a reportee's transfer from another list; a branch is enough for her, and the other manager decides", async () => {
  const { suite } = await openApp({ as: 'M1001' })
  // Not awaited yet: the promise settles when the form is closed, and the form still has to be
  // filled in.
  const started = transferEmployee({ positionCode: 'POS107', employeeCode: 'E1005', screenType: 'LM' })
  await control('Action Type').selectOptions('Transfer')
  await control('Reason for Action').selectOptions('Business need')
  await control('Assigned position type').selectOptions('Regular')
  await pick('Circle', 'Pune')
  await pick('Branch', 'Kothrud')
  // The only one there is taken.
  await button('Vacant positions').click()
  await sees('No positions found')
  await dialog('Vacant positions').getByRole('button', { name: 'Close' }).click()
  await pick('Branch', 'Hinjewadi')
  await chooseTarget('POS301')
  await submit()
  await button('Close').first().click()
  // Closing after a successful send gives true, which tells the list that started it.
  expect(await started).toBe(true)
  // The exact body: the list's own type goes along, the employee's code doesn't.
  expect(suite.last('getPositionCodeEmpTransferDeatils')).toEqual({
    PositionCode: 'POS107',
    ScreenType: 'LM',
  })
  await openTransfer('Lakshmi Iyer, Transfer to POS301', { suite, as: 'H1001' })
})
