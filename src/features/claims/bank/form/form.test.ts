/*
 * Walks through the bank's claim form in a browser, from the claims list to submission, while a
 * suite plays the servers. The steps fill fields and press buttons, and the checks read both the
 * screen and the requests that the suite has kept. A suite that is handed on to the next opening
 * of the app keeps its stored claims, so one claim can be saved, returned and taken up again.
 * Where a failure or a late answer matters, the suite alters an answer, refuses it, or holds it
 * until the function it gave back is called.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { houseLoanId } from '#suite/claims/approvals/houseLoan'
import { codeIds } from '#suite/claims/bank/codeTypes'
import { claimsOf, statusOf } from '#suite/claims/store'
import { decide } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { addVoucher, reopenClaim, startClaim, submitClaim, tickDisclaimers } from '#tests/bankClaimWalks'
import { untilCalm } from '#tests/calm'
import { attach, fill, sentRows, told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, field, marks, sees } from '#tests/taps'

/**
 * The number is the voucher's present place: once the second of three is deleted, the third is
 * found as Voucher 2.
 */
const voucher = (number: number) => page.getByRole('article', { name: `Voucher ${number}` })
const bill = (BillNo: string, amount: string) => ({
  'Bill date': '2026-12-10',
  'Bill number': BillNo,
  'Bill amount': amount,
})

/**
 * Ids up to 5000 are left out, such as 601 and 612, which are reopened below without having been
 * saved first.
 */
const filed = (suite: Suite, typeId: number) =>
  claimsOf(suite.company('AMBRA')).filter(claim => claim.typeId === typeId && Number(claim.id) > 5000)

/**
 * Changes to the Claims tab first, as the card is looked for there. The name in it ties this
 * helper to claims for a mobile handset.
 */
async function onCard(id: string, action: string) {
  await page.getByRole('tab', { name: /Claims/ }).click()
  await page
    .getByRole('article', { name: `Mobile Handset ${id}` })
    .getByRole('button', { name: action })
    .click()
}

/**
 * Lacks the IMEI number on purpose: each walk adds it, or first shows that it is asked for. With
 * 18% GST the cost of 20000 becomes 23600.
 */
const handset = {
  Item: 'Mobile handset',
  'Bill date': '2026-12-10',
  'Bill number': 'DE/101',
  'Vendor name': 'Subs and Addition Ltd',
  'Cost before GST': '20000',
}

// One suite serves all four openings of the app, as employee, again as employee, as approver and
// as employee once more, so each finds what the one before left in the store.
test('a handset and its accessory stay one claim through draft, change, return and second submission', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })
  await button(/^Mobile Handset Balance/).click()
  await expect.element(field('Service')).toHaveDisplayValue(/Mobile/)
  await fill({ ...handset, 'GSTIN of the vendor': '27abcde1234f1z' })
  // The number is one character short, so the count is shown and there is no verdict yet. The
  // lower case is deliberate: the whole number is accepted below as typed.
  await sees('(14 / 15)')
  await fill({ 'GSTIN of the vendor': '27abcde1234f1z5' })
  await sees('GSTIN Registered')
  await expect.element(field('HSN code')).toHaveValue('85171300')
  // 20000 and 18% of it, 3600.
  await expect.element(field('Claim amount')).toHaveValue('23600.00')
  expect(
    field('Item')
      .getByRole('option')
      .elements()
      .map(option => option.textContent?.trim()),
  ).toEqual(['Select', 'Mobile handset', 'Charger', 'Earphones'])
  // Pressed before the IMEI number is entered, to see the field marked. The next step fills in
  // that number alone, so the other values have to outlast the refusal.
  await button('Add Voucher').click()
  await marks('IMEI Number is mandatory.')
  await addVoucher({ 'IMEI number': '356938035643809' }, 'handset.pdf')

  await button('Add another voucher').click()
  await fill({
    Item: 'Charger',
    'Bill date': '2026-12-09',
    'Bill number': 'DE/102',
    'Vendor name': 'Deccan',
    'Cost before GST': '1000',
  })
  await attach('charger.pdf')
  await button('Add Voucher').click()
  // The charger is dated 9 December, a day before the handset. The unedited device's date is a
  // lower bound for the other vouchers, so 11 December passes.
  await marks('The earliest date is 10 Dec 2026.')
  await addVoucher({ 'Bill date': '2026-12-11' })
  await button('Save as draft').click()
  await told(/saved as a draft/)
  await expect.poll(() => location.hash).toBe('#claims')
  // Saving leads to the list of claims, and a single step back from there has to leave it.
  backButtonHandler()
  await expect.poll(() => location.hash).not.toBe('#claims')
  // 23600 for the handset and 1180 for the charger, which is 1000 and 18%. A claim that isn't
  // stored yet goes out with the id 0.
  expect(suite.last('claim_save')).toMatchObject({
    IsSubmit: '0',
    TotalAppliedAmount: '24780.00',
    ClaimID: 0,
  })
  // Kept whole, to be compared with the row that goes out after the draft has been reopened.
  const [first] = sentRows(suite)
  // The date goes out with its month first, the verdict on the GSTIN as text, and remarks that
  // nobody entered as NA.
  expect(first).toMatchObject({
    ClaimDate: '12/10/2026',
    VendorName: 'Subs and Addition Ltd',
    IsVendorGstVerified: 'true',
    Remarks: 'NA',
  })

  // With a draft of the type in the store, a new claim is answered with a message, and the form
  // stays empty with its date locked.
  await startClaim('MobileReimbursement', { suite })
  await told(/already have a draft/)
  await expect.element(field('Service')).toHaveValue('')
  await expect.element(field('Bill date')).toBeDisabled()

  const [claim] = filed(suite, codeIds.MobileReimbursement)
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', suite })
  await onCard(claim!.id, 'Continue')
  await expect.element(voucher(1)).toHaveTextContent(/Mobile handset.*GSTIN Registered/)
  await button('Edit Voucher 2').click()
  // The stored charger's cost is locked, so the change below is to the bill number alone and its
  // 1180.00 has to stay.
  await expect.element(field('Cost before GST')).toBeDisabled()
  await addVoucher({ 'Bill number': 'DE/103' })
  await submitClaim()
  // An array matches at its exact length, so there are two rows. The handset's equals the draft's
  // in every value, and the charger still has its file although none was attached again.
  expect(sentRows(suite)).toMatchObject([
    first,
    { BillNo: 'DE/103', ClaimAmount: '1180.00', FilePath: expect.stringMatching(/\.pdf$/) },
  ])

  await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals', suite })
  await sees('Mobile Handset claim, ₹24,780')
  // The decision is written straight into the store; the approver's own screen was needed just for
  // the amount above.
  decide(suite.company('AMBRA'), claim!.requestId!, {
    status: 'Returned',
    by: 'M1001',
    remark: 'The charger came with it.',
  })

  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', suite })
  await onCard(claim!.id, 'Continue')
  await sees('Reason for return')
  await sees('The charger came with it.')
  await button('Delete Voucher 2').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await submitClaim()
  // A single entry shows that the second submission went to the same claim and made no other. It
  // has one voucher, as the charger was deleted.
  expect(
    filed(suite, codeIds.MobileReimbursement).map(one => [
      statusOf(suite.company('AMBRA'), one),
      one.vouchers.length,
    ]),
  ).toEqual([['Pending', 1]])

  await onCard(claim!.id, 'View')
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Mobile handset.*356938035643809.*Sanjay Kulkarni/)
})

// With the handset gone, the charger moves up to first place and takes on the first voucher's
// demand for an IMEI number.
test('what is left once the handset is deleted needs the IMEI number that only a first voucher has', async () => {
  const { suite } = await startClaim('MobileReimbursement')
  await addVoucher({ ...handset, 'IMEI number': '356938035643809' }, 'handset.pdf')
  await button('Add another voucher').click()
  await fill({
    Item: 'Charger',
    'Bill date': '2026-12-11',
    'Bill number': 'DE/104',
    'Vendor name': 'Deccan',
    'Cost before GST': '1000',
  })
  await addVoucher({}, 'charger.pdf')
  await button('Delete Voucher 1').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  // The earphones are filled in but not added, so that the submission has to deal with a begun
  // voucher and an incomplete first one together.
  await button('Add another voucher').click()
  await fill({
    Item: 'Earphones',
    'Bill date': '2026-12-12',
    'Bill number': 'DE/105',
    'Vendor name': 'Deccan',
    'Cost before GST': '500',
  })
  await attach('earphones.pdf')
  await tickDisclaimers()
  // Pressed directly, since this attempt has to be refused. The disclaimers are ticked beforehand
  // so that they don't hold it up.
  await button('Submit').click()
  await told('IMEI Number is mandatory.')
  await addVoucher({ 'IMEI number': '356938035643817' })
  await submitClaim()
  // The number entered after the refusal has landed on the charger, so the form had turned to the
  // voucher at fault. The earphones were kept meanwhile and follow as the second row.
  expect(sentRows(suite)).toMatchObject([
    { BillNo: 'DE/104', ImeiNumber: '356938035643817' },
    { BillNo: 'DE/105' },
  ])
})

// The form has to offer the claim's own category here, though it is closed to new claims. One
// changed address is then enough to send it again.
test('a returned claim is corrected also where nobody can file its type any more', async () => {
  const returned = (suite: Suite) => claimsOf(suite.company('AMBRA')).find(one => one.typeId === houseLoanId)!
  const { suite } = await openApp({
    as: 'E1006',
    company: 'AMBRA',
    route: 'claims',
    // Returns the claim in the store as part of opening the app, so that its card offers Continue.
    prepare(suite) {
      const decision = { status: 'Returned', by: 'M1001', remark: 'The address is not whole.' } as const
      decide(suite.company('AMBRA'), returned(suite).requestId!, decision)
    },
  })
  await page.getByRole('tab', { name: /Claims/ }).click()
  await button('Continue').click()
  await sees('The address is not whole.')
  await expect.element(field('Category')).toHaveDisplayValue(/House Loan/)
  await button('Edit Voucher 1').click()
  await addVoucher({ Address: '7 Baner Road Pune 411045' })
  await submitClaim()
  expect(statusOf(suite.company('AMBRA'), returned(suite))).toBe('Pending')
  expect(sentRows(suite)).toMatchObject([{ Address: '7 Baner Road Pune 411045' }])
})

// Three numbers differ in their last two characters: the first is unknown, the second registered,
// and the third has an X where the form asks for a Z.
test('a GSTIN is verified only in its right form, and its result goes with any change', async () => {
  const { suite } = await startClaim('SpectacleReimbursement')
  await fill({ 'GSTIN of the vendor': '27ABCDE1234F1Z0' })
  await sees('GSTIN not Registered')
  await fill({ 'GSTIN of the vendor': '27ABCDE1234F1Z5' })
  await sees('GSTIN Registered')
  await fill({ 'GSTIN of the vendor': '27ABCDE1234F1X5' })
  await expect.element(page.getByText(/^GSTIN (not )?Registered/)).not.toBeInTheDocument()
  // The last question is still the one for the number ending in Z5, so the malformed one was not
  // sent.
  expect(suite.last('verifyGst')).toEqual({ referenceNumber: '', gsT_REG_NO: '27ABCDE1234F1Z5' })
  await addVoucher({
    'Bill date': '2026-12-10',
    'Bill number': 'S1',
    'Vendor name': 'Optic',
    'Cost before GST': '1000',
  })
  // While typing, a malformed number shows no verdict. Once the voucher is added it counts as not
  // registered, and goes out as the text false.
  await expect.element(voucher(1)).toHaveTextContent('GSTIN not Registered')
  await submitClaim()
  expect(sentRows(suite)).toMatchObject([
    { IsVendorGstVerified: 'false', BillAmount: '1120.00', ClaimAmount: '1120.00' },
  ])
})

// The eligibility here is 6000 before GST. A cost of 7000 comes to 7840 with 12%; the bank pays
// 6720, which is 6000 with 12%, and 1120 is left to the user.
test('a cost above the eligibility is changed, or paid up to it', async () => {
  const { suite } = await startClaim('SpectacleReimbursement')
  await fill({ 'Bill date': '2026-12-10', 'Bill number': 'S2', 'Vendor name': 'Optic' })
  // The first answer empties the cost again, which the start of the second round checks. The
  // second answer accepts the smaller payment.
  for (const answer of ['Change cost', 'Keep']) {
    await expect.element(field('Cost before GST')).toHaveValue('')
    await fill({ 'Cost before GST': '7000' })
    // The question comes when the field is left, so filling it is not enough.
    await userEvent.tab()
    await sees(/^The cost is more than your remaining eligibility. With GST, the bank pays ₹6,720/)
    await button(answer).click()
  }
  await sees('With GST, the bank pays ₹6,720, you pay ₹1,120.')
  await addVoucher({})
  await button('Edit Voucher 1').click()
  await expect.element(field('GSTIN of the bank')).toHaveDisplayValue('Select')
  // Updating without any change must leave the cut amounts alone, though one field still stands at
  // its empty choice.
  await button('Update Voucher').click()
  await submitClaim()
  // The payable amount is without GST and the claim amount with it. It is the 6000 that is taken
  // from the eligibility.
  expect(sentRows(suite)).toMatchObject([{ PayableAmount: '6000.00', ClaimAmount: '6720.00' }])
})

// The first voucher takes 5000 of 6000 and leaves 1000 for the second, whose cost is 2000. With
// 12% GST they come to 5600 and 1120, together the 6720 seen below.
test('what a deleted voucher had taken goes to the one that it had cut short', async () => {
  const { suite } = await startClaim('SpectacleReimbursement')
  const dated = { 'Bill date': '2026-12-10', 'Vendor name': 'Optic' }
  await addVoucher({ ...dated, 'Bill number': 'S1', 'Cost before GST': '5000' })
  await button('Add another voucher').click()
  await fill({ ...dated, 'Bill number': 'S2', 'Cost before GST': '2000' })
  await userEvent.tab()
  await button('Keep').click()
  await addVoucher({})
  await sees('₹6,720')
  await button('Delete Voucher 1').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  // The whole eligibility is free again, so the cost of 2000 counts in full: 2000 and 240 GST make
  // 2240.
  await expect.element(voucher(1)).toHaveTextContent('Claim amount₹2,240')
  await submitClaim()
  expect(sentRows(suite)).toMatchObject([
    { BillNo: 'S2', PayableAmount: '2000.00', TotalGSTonPayableAmt: '240.00', ClaimAmount: '2240.00' },
  ])
})

// Of a cost of 20000, an eligibility of 10000 pays 11800 with 18% GST, and one of 15000 pays
// 17700.
test('a changed voucher keeps its amounts until its date brings another eligibility', async () => {
  const { suite } = await startClaim('TabletReimbursement', {
    prepare: suite =>
      suite.alter('getEligibilitybyPurchaseDate', () => ({ result: { DenotionFigure: '10000.00' } })),
  })
  await fill({ Service: 'Tablet', Item: 'Tablet computer', 'Bill date': '2026-12-10' })
  await fill({ 'Bill number': 'T1', 'Vendor name': 'Deccan', 'Cost before GST': '20000' })
  await userEvent.tab()
  await button('Keep').click()
  await addVoucher({}, 'tablet.pdf')
  await button('Save as draft').click()
  await told(/saved as a draft/)
  const [claim] = filed(suite, codeIds.TabletReimbursement)

  // Raised after the draft is stored. The amount still seen on editing is therefore the stored
  // one, not a fresh calculation.
  suite.alter('getEligibilitybyPurchaseDate', () => ({ result: { DenotionFigure: '15000.00' } }))
  await reopenClaim(claim!.id, { suite })
  await button('Edit Voucher 1').click()
  await expect.element(field('Claim amount')).toHaveValue('11800.00')
  // Another date asks for the eligibility anew, and the new figure of 15000 replaces the former
  // limit.
  await fill({ 'Bill date': '2026-12-09' })
  await expect.element(field('Claim amount')).toHaveValue('17700.00')
})

// The first sub-type adds GST to the cost and the second doesn't, so its claim amount is the bare
// 500.
test('a changed voucher that takes another sub-type stays one voucher, with the amounts of its new one', async () => {
  const { suite } = await startClaim('SpectacleReimbursement')
  await addVoucher(
    { 'Bill date': '2026-12-10', 'Bill number': 'N1', 'Vendor name': 'Optic', 'Cost before GST': '500' },
    'bill.pdf',
  )
  await button('Edit Voucher 1').click()
  await fill({ 'Sub Category': 'No GST' })
  await expect.element(field('Cost')).toHaveValue('500.00')
  await addVoucher({})
  // A further one that nobody has begun holds nothing up.
  await button('Add another voucher').click()
  await submitClaim()
  // One row: the change replaced the voucher instead of adding to it, and the form that nobody had
  // begun was not sent.
  expect(sentRows(suite)).toMatchObject([{ BillNo: 'N1', VendorName: 'Optic', ClaimAmount: '500.00' }])
})

test('what was entered isn’t left behind where its fields don’t load', async () => {
  const { suite } = await startClaim('SpectacleReimbursement')
  const dated = { 'Bill date': '2026-12-10', 'Vendor name': 'Optic' }
  await addVoucher({ ...dated, 'Bill number': 'F1', 'Cost before GST': '500' }, 'bill.pdf')
  await button('Add another voucher').click()
  await fill({ ...dated, 'Bill number': 'F2', 'Cost before GST': '300' })
  await attach('bill.pdf')
  // Makes the fields of the sub-type chosen next fail, while the second voucher is filled in but
  // not added.
  suite.trouble('claim_other_fieldConfigAmbra', { status: 500 })
  await fill({ 'Sub Category': 'No GST' })
  await expect.element(button('Retry')).toBeVisible()
  await tickDisclaimers()
  // Must be refused: going ahead would send the first voucher alone and drop the second without a
  // word.
  await button('Submit').click()
  await told(/Something went wrong/)
  await button('Retry').click()
  await submitClaim()
  // The second voucher has kept its values through the failure and goes out with the claim, though
  // its own button was never pressed.
  expect(sentRows(suite)).toMatchObject([{ BillNo: 'F1' }, { BillNo: 'F2' }])
})

test('a bill date outside the claim’s year is named, and nothing is asked for it', async () => {
  const { suite } = await openApp({ as: 'E1005', company: 'AMBRA', route: 'claims' })
  // Holds back the period in which bills may lie, to see what the form shows without it.
  const answer = suite.hold('get_EnableDateBy_ClaimType')
  await button('Last Year').click()
  await button(/^Spectacles Balance/).click()
  await expect.element(field('Sub Category')).toBeVisible()
  // Everything else has to have settled first, or the missing date field would prove nothing: the
  // check that follows looks just once.
  await untilCalm(suite)
  expect(field('Bill date').elements()).toEqual([])
  answer()
  await fill({ 'Sub Category': 'No GST', 'Bill date': '2026-12-18', Cost: '900' })
  await button('Add Voucher').click()
  await marks('The latest date is 31 Mar 2026.')
  // A date outside the period is stopped by the form itself, so no eligibility is read for it.
  expect(suite.asked('getEligibilitybyPurchaseDate')).toEqual([])
})

// The stored voucher says Car and the open form says Bike. A form that was refilled from the
// stored voucher on the way back would lose the change.
test('a choice that was changed outlasts another sub-type and the way back', async () => {
  await startClaim('OfficialTravel')
  await addVoucher({ 'Bill date': '2026-12-10', 'Travel mode': 'Car', Distance: '50' })
  await button('Edit Voucher 1').click()
  await fill({ 'Travel mode': 'Bike' })
  // A distance of 50 at 5 each.
  await expect.element(field('Claim amount')).toHaveValue('250.00')
  await fill({ 'Sub Category': 'Abroad' })
  await expect.element(field('Country')).toBeVisible()
  await fill({ 'Sub Category': 'By road' })
  await expect.element(field('Claim amount')).toHaveValue('250.00')
})

test('of three vouchers the second is removed and the last changed', async () => {
  const { suite } = await startClaim('PestControl')
  // Nothing is entered yet, so saving marks the missing field; a draft isn't exempt from it.
  await button('Save as draft').click()
  await marks('Bill number is mandatory.')
  await addVoucher(bill('P1', '100'))
  for (const [number, amount] of [
    ['P2', '200'],
    ['P3', '300'],
  ] as const) {
    // The first voucher's form stands open from the start, while each further one has to be
    // opened.
    await button('Add another voucher').click()
    await addVoucher(bill(number, amount))
  }
  await button('Delete Voucher 2').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  // This is P3, which has moved up into the place of the deleted P2.
  await button('Edit Voucher 2').click()
  await fill({ 'Claim amount': '250' })
  // Going back amid a change brings up a question, and Keep returns to the form with the 250 still
  // in it.
  backButtonHandler()
  await button('Keep').click()
  // What stands filled in is sent with the others.
  await submitClaim()
  expect(sentRows(suite)).toMatchObject([
    { BillNo: 'P1' },
    { BillNo: 'P3', BillAmount: '300.00', ClaimAmount: '250.00' },
  ])
  // 100 for P1 and the changed 250 for P3. The bill's own 300 doesn't count towards the total.
  expect(suite.last('claim_save').TotalAppliedAmount).toBe('350.00')
})

test('a deleted voucher leaves nothing in the form of the next', async () => {
  await startClaim('PestControl')
  await addVoucher(bill('P1', '100'))
  await button('Delete Voucher 1').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  // With no voucher left, the form is open again without a button being pressed, and the deleted
  // bill's number must not reappear in it.
  await expect.element(field('Bill number')).toHaveValue('')
})

test('who types on while a date is checked loses no letter, and the voucher waits for the answer', async () => {
  const { suite } = await startClaim('Apron')
  await untilCalm(suite)
  const release = suite.hold('getExceptionalValidation')
  await fill({ 'Bill date': '2026-12-10' })
  await field('Bill number').click()
  // Typed key by key while the answer is held, so that a redraw in between would show as a lost
  // letter.
  await userEvent.keyboard('AP-1234')
  await fill({ 'Bill amount': '500' })
  await button('Add Voucher').click()
  // The button was pressed, but the voucher may not appear before the date has its answer.
  await expect.element(voucher(1)).not.toBeInTheDocument()
  release()
  await expect.element(voucher(1)).toHaveTextContent('AP-1234')
})

test('what stands against the date of a voucher that was cancelled meanwhile is not said', async () => {
  const { suite } = await startClaim('Apron')
  await addVoucher(bill('A1', '500'))
  await button('Add another voucher').click()
  // Altered after the first voucher is in, so that only the second one's date meets the objection.
  suite.alter('getExceptionalValidation', () => ({ outcome: 'sabbatical', message: 'You were away.' }))
  const release = suite.hold('getExceptionalValidation')
  await fill({ 'Bill date': '2026-12-11' })
  await button('Cancel').click()
  await button('Discard').click()
  release()
  // The late answer has to have arrived before the dialog is looked for, since that check looks
  // once and would otherwise pass too early.
  await untilCalm(suite)
  await expect.element(button('Add another voucher')).toBeVisible()
  expect(page.getByRole('alertdialog').query()).toBeNull()
})

test('a date that could not be checked is checked again before its voucher is added', async () => {
  const { suite } = await startClaim('PestControl', { as: 'E1003' })
  await told(/under SCP/)
  // The check of the date fails now, which brings up the dialog that is cancelled below. The date
  // stays in the form without having been checked.
  suite.trouble('getExceptionalValidation', { status: 500 })
  await fill({ 'Bill date': '2026-12-10' })
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  // Adding the voucher repeats the check. This time its objection comes, and the date is emptied.
  await button('Add Voucher').click()
  await told(/under SCP/)
  await expect.element(field('Bill date')).toHaveValue('')
})

test('a claim is not saved without its request id, and a refusal keeps the form', async () => {
  const { suite } = await reopenClaim('601')
  suite.trouble('get_claim_request_id', { refuse: 'No id today.' })
  await button('Save as draft').click()
  await told('No id today.')
  // The request id is fetched before the claim is saved, so a refusal there must keep the save
  // from being sent at all.
  expect(suite.last('claim_save')).toBeUndefined()
  await button('Add another voucher').click()
  await addVoucher(bill('U2', '900'))
  suite.trouble('claim_save', { refuse: 'The claim is more than your balance of ₹1,000.' })
  await button('Save as draft').click()
  await told(/more than your balance/)
  // Going back after the refused save still brings up the question, and keeping the form shows the
  // voucher added before it.
  backButtonHandler()
  await button('Keep').click()
  await expect.element(voucher(2)).toBeVisible()
})

test('why nothing can be claimed is told, and asked for again', async () => {
  const closed = { refuse: 'Claims of this kind are closed until 5 January.' }
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })
  suite.trouble('claim_get_sub_type_ms', closed)
  await button(/^Spectacles Balance/).click()
  await sees(closed.refuse)
  // Set before the retry, so that the sub-types come through and the next step, the fields, is
  // refused in its turn.
  suite.trouble('claim_other_fieldConfigAmbra', closed)
  await button('Retry').click()
  await expect.element(field('Sub Category')).toBeVisible()
  await sees(closed.refuse)
  await button('Retry').click()
  await expect.element(field('Bill date')).toBeVisible()
})

test('"Last Year" on the summary is the year of a new claim', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })
  await button('Last Year').click()
  await button(/^Utility Bills Balance/).click()
  // The claim year runs from April to March, so its last day is the latest that a bill may bear.
  await expect.element(field('Bill date')).toHaveAttribute('max', '2026-03-31')
  expect(suite.last('claim_get_sub_type').Year).toBe('LY')
})

// Nobody presses Last Year here: the year has to come from the stored claim itself.
test('a stored claim of last year asks for that year, and an older handset has no accessories', async () => {
  const { suite } = await reopenClaim('612')
  await button('Add another voucher').click()
  await expect.element(field('Bill date')).toHaveAttribute('max', '2026-03-31')
  await expect.element(field('Bill date')).toHaveValue('')
  expect(suite.last('claim_get_sub_type_ms').year).toBe('LY')

  // Widens the period, day before month, so that a handset from March 2024 gets past the date
  // limits and reaches the rule on accessories.
  suite.alter('get_EnableDateBy_ClaimType', () => ({
    arr: [{ startdate: '01/01/2024', enddate: '26/12/2026' }],
  }))
  suite.alter('getEligibilitybyPurchaseDate', () => ({ result: { DenotionFigure: '10000.00' } }))
  await startClaim('MobileReimbursementWorkman', { suite })
  // 31 March 2024 is the last day that is too old. The comparison is strict, so a handset of 1
  // April could still have accessories.
  await addVoucher(
    { ...handset, 'Bill date': '2024-03-31', 'IMEI number': '356938035643809', 'Cost before GST': '900' },
    'old.pdf',
  )
  await told(/before 1st April 2024/)
  await expect.element(button('Add another voucher')).not.toBeInTheDocument()
})

// Each change of category has to replace the approvers as well as the fields, and the types don't
// share one source for them.
test('another type brings its own form and approvers', async () => {
  const { suite } = await startClaim('AutismTreatment')
  const approvers = page.getByRole('region', { name: 'Approval Hierarchy' })
  await expect.element(approvers).toHaveTextContent(/Sanjay Kulkarni.*Deepa Menon/)
  expect(suite.last('ambraClaimApproverList')).toEqual({ claimTypeID: '122', claimID: '0' })
  await expect
    .element(field('Category').getByRole('option', { name: /Leave Travel Concession/ }))
    .not.toBeInTheDocument()
  await fill({ Category: 'Nutrition' })
  await expect.element(approvers).toHaveTextContent('(Auto Approval)')
  await fill({ Category: 'Briefcase (Officers)' })
  // Polled, as the request may go out some time after the category is chosen.
  await expect
    .poll(() => suite.last('ambraClaimApproverList_Api2'))
    .toEqual({ employeeCode: 'e1001', moduleCode: 'claim', subModuleCode: '110' })
  // A failure of the approvers must not take the form with it: the fields still come, and the
  // former type's approvers don't stay on show.
  suite.trouble('getA012andA002ApproverList', { status: 500 })
  await fill({ Category: 'Laptop Restoration' })
  await expect.element(field('Loss/Theft Date')).toBeVisible()
  expect(suite.last('getA012andA002ApproverList')).toEqual({ ClaimTypeId: '108' })
  await expect.element(approvers).not.toBeInTheDocument()
})

test('who chooses another type and types on loses no key', async () => {
  const { suite } = await startClaim('SpectacleReimbursement')
  await untilCalm(suite)
  const release = suite.hold('claim_other_fieldConfigAmbra')
  await fill({ Category: 'Pest Control' })
  // The element itself is kept, to prove later that the field was carried over and not built anew
  // with the same value.
  const number = field('Bill number').element()
  await field('Bill number').click()
  await userEvent.keyboard('PC')
  release()
  await untilCalm(suite)
  // Once the former type's own field is gone, the new fields have been drawn, and the typing below
  // comes after that.
  await expect.element(field('Cost before GST')).not.toBeInTheDocument()
  // Typed without another click, so the field must have kept its focus through the change.
  await userEvent.keyboard('-12')
  expect(field('Bill number').element()).toBe(number)
  await expect.element(field('Bill number')).toHaveValue('PC-12')
})

test("the figures are the chosen sub-type's, and a claim without disclaimers needs none", async () => {
  await startClaim('TourExpenses', {
    prepare: suite =>
      suite.alter('claim_get_sub_type_ms', ({ claimSubType: [tickets, telephone] }) => {
        // The first two sub-types get limits that can be told apart, and the first loses its
        // disclaimers. Submit is then enabled with nothing ticked.
        Object.assign(tickets, { amountLimit: 700, disclaimerList: null })
        Object.assign(telephone, { amountLimit: 90 })
      }),
  })
  await sees('₹700')
  await expect.element(button('Submit')).toBeEnabled()
  await fill({ 'Sub Category': 'Telephone' })
  await sees('₹90')
  await expect.element(field('Telephone number')).toHaveValue('9800001001')
})

// The answer is kept as a sentence at the head of the first voucher's remarks. It must neither
// pile up when the answer changes nor vanish with the voucher that carries it.
test("Apron's question brings two more disclaimers, and its Yes reaches the approver in the remarks, once", async () => {
  const { suite } = await startClaim('Apron')
  const answer = (name: string) =>
    page.getByRole('radiogroup', { name: 'Was the apron stitched to measure?' }).getByRole('radio', { name })
  await addVoucher({ ...bill('A1', '600'), Remarks: 'For the new uniform' })
  await expect.element(button('Submit')).toBeDisabled()
  await tickDisclaimers()
  await expect.element(button('Submit')).toBeEnabled()
  // Ends on Yes after a change of mind, so a sentence added at each Yes would stand there twice.
  for (const name of ['Yes', 'No', 'Yes']) await answer(name).click()
  await expect.element(button('Submit')).toBeDisabled()
  // The type's own two and the two that the answer brings. The new ones are unticked, which has
  // disabled Submit again.
  expect(page.getByRole('checkbox').elements()).toHaveLength(4)
  await button('Add another voucher').click()
  await addVoucher(bill('A2', '300'))
  await button('Save as draft').click()
  await told(/saved as a draft/)
  // Reads the rows afresh at each call, since the claim is sent three times.
  const remarks = () => sentRows(suite).map(row => row.Remarks)
  const said = 'Was the apron stitched to measure - Yes.'
  expect(remarks()).toEqual([`${said} For the new uniform`, 'NA'])

  const [claim] = filed(suite, codeIds.Apron)
  await reopenClaim(claim!.id, { suite })
  await expect.element(answer('Yes')).toBeChecked()
  await button('Delete Voucher 1').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await button('Save as draft').click()
  await told(/saved as a draft/)
  // The voucher with the sentence is gone, so the remaining one carries it now, in place of its
  // NA.
  expect(remarks()).toEqual([said])

  await reopenClaim(claim!.id, { suite })
  await answer('No').click()
  await tickDisclaimers()
  // Pressed directly, because a dialog puts the question once more before the claim goes out.
  await button('Submit').click()
  const question = page.getByRole('dialog', { name: 'Was the apron stitched to measure?' })
  await question.getByRole('button', { name: 'Submit' }).click()
  await told(/has been submitted/)
  // With No the sentence is taken out, and remarks with nothing left in them go out as NA again.
  expect(remarks()).toEqual(['NA'])
})
