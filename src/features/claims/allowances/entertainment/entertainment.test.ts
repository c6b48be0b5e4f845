/*
 * Walks through the entertainment claim in a browser against a simulated server, the `suite`, from
 * choosing a month to sending, reopening, cancelling and approving. The tests sign in as different
 * employees, whose data sets the scene, and work through labels and buttons as a person would.
 * They check the screen and also what the suite received. Steps build on one another, so their
 * order matters: a draft saved early on is the claim continued later.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import {
  acceptDisclaimers,
  download,
  onClaim,
  openType,
  part,
  savedAs,
  sentClaim,
  startAllowance,
  upload,
} from '#tests/allowanceWalks'
import { untilCalm, waitWithoutLimit } from '#tests/calm'
import { fill, told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, field, marks, sees } from '#tests/taps'

const type = 'Entertainment Allowance'
const key = 'submit_entertainment_data'
/**
 * A function, so that each use makes a new expectation, which retries until the card shows the
 * text.
 */
const figures = () => expect.element(part('Claim Details'))
const openSummary = () => openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })

test('a month in its turn is kept as a draft, applied and read', async () => {
  const { suite } = await startAllowance(type, { as: 'E1002' })
  // July is still unclaimed, so August is refused and the field is emptied. That is why the next
  // save complains about a missing month.
  await fill({ 'Select month': 'August 2026' })
  await told(/to be applied in sequence/)
  await expect.element(field('Select month')).toHaveValue('')
  await button('Save as draft').click()
  await marks('Month is required!')
  await fill({ 'Select month': 'July 2026' })
  await figures().toHaveTextContent(/Branch Operations.*₹24,000/s)
  // A month is sent as its first day, with the month number in front.
  expect(suite.last('getExceptionalValidation')).toEqual({ claimTypeId: 153, date: '07/01/2026' })
  await button('Save as draft').click()
  await marks('Scale is required!')
  await fill({ Scale: 'Scale I' })
  // The lookahead also proves that no reporting manager is named for this scale. The `s` flag lets
  // it search across line breaks.
  await figures().toHaveTextContent(/Claim Amount\s*₹2,000(?!.*Reporting)/s)
  await fill({ Scale: 'Scale II (higher)' })
  await figures().toHaveTextContent(/₹2,750.*Reporting Manager : Sanjay Kulkarni/s)
  // Applying needs the disclaimers accepted first, while a draft can be saved without them.
  await expect.element(button('Apply')).toBeDisabled()
  await button('Save as draft').click()
  await savedAs(/saved as a draft/)

  await onClaim(`${type} 5001`, 'Continue')
  await expect.element(field('Select month')).toHaveValue('2026-07-01')
  // A stored claim keeps its month, so the field can't be changed.
  await expect.element(field('Select month')).toBeDisabled()
  await acceptDisclaimers()
  await button('Apply').click()
  await savedAs(/has been submitted/)
  // The draft's own id goes along, so the application continues claim 5001 and doesn't start a
  // second one. The amount is text with two decimals.
  expect(sentClaim(suite, key)).toMatchObject({
    ClaimID: 5001,
    IsSubmit: '1',
    rows: [{ ClaimAmount: '2750.00' }],
  })

  await onClaim(`${type} 5001`, 'View')
  const claim = page.getByRole('dialog', { name: 'View Claim' })
  // The pattern fixes the order of the parts as well as their presence.
  await expect
    .element(claim)
    .toHaveTextContent(/Rahul Desai.*October.*July 2026.*₹2,750.*Scale II.*Disclaimer.*Sanjay/s)
  // Polled, because the event may arrive later than the dialog.
  await expect.poll(() => JSON.stringify(suite.asked('webAnalytics'))).toContain('Partial_claims')
  await claim.getByRole('button', { name: 'Close' }).click()

  // July now waits for a decision. August can be filled in and kept as a draft, but applying for
  // it is refused.
  await openType(type)
  await fill({ 'Select month': 'August 2026' })
  await sees('Your claim for July 2026 is still waiting for approval.')
  await fill({ Scale: 'Scale I' })
  await acceptDisclaimers()
  await button('Apply').click()
  await told('Your claim for July 2026 is still waiting for approval.')
  await button('Save as draft').click()
  await savedAs(/saved as a draft/)

  // The same `suite` is passed on, so the approver finds the claim that was just sent.
  await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals', suite })
  await sees('Entertainment Allowance claim, Jul 2026, ₹2,750')
})

test('a returned claim shows its reason, and is applied again or cancelled', async () => {
  await openSummary()
  await onClaim(`${type} 812`, 'Continue')
  await button('Reason for Return to Employee You did not hold the higher role in this month.').click()
  await told('You did not hold the higher role in this month.')
  await fill({ Scale: 'Scale I' })
  await acceptDisclaimers()
  await button('Apply').click()
  await savedAs(/Claim Id: 812/)

  // Opened without the earlier suite, so claim 812 can be continued once more, this time to be
  // cancelled.
  await openSummary()
  await onClaim(`${type} 812`, 'Continue')
  await fill({ Scale: 'Scale II (higher)' })
  await button('Cancel claim').click()
  await fill({ Remarks: 'Not due' })
  await button('Cancel it').click()
  await savedAs('The claim has been cancelled.')
  await openType(type)
  // Once its claim is cancelled, the month can be chosen again.
  await expect.element(page.getByRole('option', { name: 'July 2026' })).toBeEnabled()
})

test('a month whose claim was returned or is a draft leads there, and the later months wait for it', async () => {
  await startAllowance(type)
  // With July returned, October is too far ahead and is refused, whereas September can be chosen
  // and shows what has to be done first.
  await fill({ 'Select month': 'October 2026' })
  await told(/to be applied in sequence.*Your claim for July 2026 was returned/)
  await fill({ 'Select month': 'September 2026' })
  await sees('Your claim for July 2026 was returned. Please send it again first.')
  // The chosen scale counts as something entered, so moving to the draft asks first, and "Keep"
  // stays on September.
  await fill({ Scale: 'Scale I', 'Select month': 'August 2026 (Draft)' })
  await button('Keep').click()
  await expect.element(field('Select month')).toHaveValue('2026-09-01')
  // With the scale set back to "Select" nothing entered is left, and the draft opens without a
  // question.
  await fill({ Scale: 'Select', 'Select month': 'August 2026 (Draft)' })
  await expect.element(button('Cancel claim')).toBeVisible()
  await expect.element(field('Select month')).toHaveValue('2026-08-01')
  await button('Back').last().click()
  await fill({ 'Select month': 'July 2026 (Returned)' })
  await expect.element(button(/^Reason for Return to Employee/)).toBeVisible()
})

test('a sub-type brings its own limit and fields, which a draft keeps', async () => {
  const { suite } = await startAllowance(type, { as: 'E1002' })
  await fill({ 'Select month': 'July 2026', Scale: 'Scale I' })
  // The first sub-type has no limit, so the line is absent until another one is chosen.
  await expect.element(page.getByText('Limit', { exact: false })).not.toBeInTheDocument()
  await fill({ 'Sub Category': 'Entertainment on tour' })
  await sees('₹2,500 / Day')
  // A tour is paid by its bills.
  await expect.element(field('Claim amount')).toHaveValue('')
  await fill({ 'Bill date': '2026-07-14', 'Town of the hotel': 'Mumbai' })
  await sees(/Balance for the day\s*₹4,000/)
  // The two places are compared when the field is left, hence the tab. Both are then emptied.
  await fill({ 'From location': 'Fort', 'To location': 'Fort' })
  await userEvent.tab()
  await told('From and to location cannot be the same.')
  await expect.element(field('From location')).toHaveValue('')
  // The remark loses `<`, `>` and `#` while it is typed: of its 12 characters 9 remain, "Tea for
  // 4", which is what the counter shows.
  await fill({ 'Bill amount': '1800.5', Remarks: 'Tea <for> #4', 'Start time': '19:30' })
  await sees('(9 / 300)')
  // Going to another sub-type and back clears the amounts, so the bill amount is typed again. The
  // remark and the start time stay, as the sent row shows.
  await fill({ 'Sub Category': 'Monthly entertainment' })
  await fill({ 'Sub Category': 'Entertainment on tour', 'Bill amount': '1800.5' })
  await button('Save as draft').click()
  await marks('Attachment is mandatory.')
  await upload('Attach the bill', 'wrong.pdf')
  await button(/^Remove /).click()
  await upload('Attach the bill', 'hotel.pdf')
  await button('Save as draft').click()
  await marks('Accommodation type is mandatory.')
  await fill({ 'Accommodation type': 'Hotel', 'Payment mode': 'UPI' })
  await button('Save as draft').click()
  await savedAs(/saved as a draft/)
  // The claim amount was never typed: it follows from the bill amount 1800.5 and is sent as
  // 1800.50. The payment mode goes by its id, not its label.
  const draft = sentClaim(suite, key).rows
  expect(draft).toMatchObject([
    {
      ClaimDate: '07/14/2026',
      ClaimAmount: '1800.50',
      PaymentId: '3',
      StartTime: '19:30',
      Remarks: 'Tea for 4',
    },
  ])

  await onClaim(`${type} 5001`, 'Continue')
  await expect.element(field('Payment mode')).toHaveValue('3')
  // This change is discarded, so the draft must come back with the remark that was saved.
  await fill({ Remarks: 'Tea' })
  await button('Back').last().click()
  await button('Discard', page.getByRole('dialog')).click()
  await onClaim(`${type} 5001`, 'Continue')
  await expect.element(field('Remarks')).toHaveValue('Tea for 4')
  expect(await (await download(/^View .*pdf$/)).file.text()).toBe('hotel.pdf')
  await acceptDisclaimers()
  await button('Apply').click()
  await savedAs(/has been submitted/)
  // A draft that is opened again and applied sends the very rows that were saved, so nothing is
  // lost on the way.
  expect(sentClaim(suite, key).rows).toEqual(draft)
})

test('a slip in a tax is named also once another sub-type is chosen', async () => {
  // The same three fields are given for whichever sub-type is asked about, so the slip in `CGST`
  // is still on show after the change.
  const fields = ['CGST', 'BillAmount', 'ClaimAmount'].map(fieldIDName => ({ fieldIDName, editFlag: true }))
  await startAllowance(type, {
    prepare: suite => suite.alter('claim_other_fieldConfigAmbra', () => fields),
  })
  await fill({ 'Select month': 'September 2026', Scale: 'Scale I', CGST: '12..5' })
  await fill({ 'Sub Category': 'Entertainment on tour', 'Bill amount': '100' })
  await button('Save as draft').click()
  await marks(/^Please enter a number/)
})

test('a disclaimer stays in place while late answers come', async () => {
  waitWithoutLimit()
  // Replaced in `prepare` by functions that let the held answers go, which lets the test decide
  // when each one arrives.
  let giveFields = () => {}
  let giveApprovers = () => {}
  const { suite } = await startAllowance(type, {
    prepare(suite) {
      giveFields = suite.hold('claim_other_fieldConfigAmbra')
      giveApprovers = suite.hold('ambraClaimApproverList')
    },
  })
  // Everything else has settled by now, so the missing disclaimer can only be due to the held
  // fields.
  await untilCalm(suite)
  expect(part('Disclaimer').query()).toBeNull()
  giveFields()
  const top = () => part('Disclaimer').element().getBoundingClientRect().top
  await expect.element(part('Disclaimer')).toBeVisible()
  const first = top()
  giveApprovers()
  await expect.element(part('Approval Hierarchy')).toBeVisible()
  // The approvers arrive last and must not push the disclaimer down, not even by a pixel.
  expect(top()).toBe(first)
})

test('each kind of refusal is shown, and keeps the form', async () => {
  const { suite } = await startAllowance(type)
  await fill({ 'Select month': 'September 2026', Scale: 'Scale I' })
  // A refusal can come with a code of success, inside `data`. An `error` there and the message of
  // a failed code are shown word for word, but an `errorMessage` gives way to a general text.
  for (const [reply, message] of [
    [{ code: 1, message: 'Success', data: [{ error: 'The month is closed.' }] }, 'The month is closed.'],
    [{ code: 1, message: 'Success', data: { errorMessage: 'Timeout' } }, /at our end/],
    [{ code: 0, message: 'Not now.', data: null }, 'Not now.'],
  ] as const) {
    suite.trouble(key, { reply })
    await button('Save as draft').click()
    await told(message)
    await expect.element(field('Scale')).toHaveValue('1')
  }
  // Here the reply itself is lost, and the claim must still be reported as saved.
  suite.trouble(key, { isLost: true })
  await button('Save as draft').click()
  await told('Your claim has been saved.')
})

test('a month under SCP is refused, unless the type says not to ask', async () => {
  await startAllowance(type, { as: 'E1003' })
  await fill({ 'Select month': 'July 2026' })
  await told('You cannot claim while you are under SCP.')
  await expect.element(field('Select month')).toHaveValue('')

  // The same employee and month pass once every claim type carries this `alert`, so it is the type
  // that switches the question off.
  const prepare = (suite: Suite) =>
    suite.alter('CDGetClaimEligibilityDetails', types =>
      types.map((one: object) => ({ ...one, alert: 'stop' })),
    )
  await startAllowance(type, { as: 'E1003', prepare })
  await fill({ 'Select month': 'July 2026' })
  await figures().toBeVisible()
})

test('somebody who is blocked sees only the history', async () => {
  const { suite } = await startAllowance(type, { as: 'E1005' })
  await told('Entertainment is not paid in your present role.')
  await page.getByText('Reimbursement History').click()
  await expect.element(page.getByRole('table')).toHaveTextContent('₹1,800')
  expect(page.getByRole('combobox').elements()).toEqual([])
  await expect.element(button('Save as draft')).not.toBeInTheDocument()
  // For somebody who is blocked the months aren't even asked for, beyond being hidden.
  expect(suite.asked('getBindEntertainmentMonth')).toEqual([])
})
