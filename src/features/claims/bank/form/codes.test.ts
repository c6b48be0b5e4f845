/*
 * Walks claims of many codes through the form in a browser, from the first field to the request
 * that is sent. `suite` plays the server: a test reads the last request to an endpoint with
 * `last`, changes a reply with `alter`, holds one back with `hold` or makes one fail with
 * `trouble`. Passing the same `suite` to a second start keeps what was filed before, so that a
 * later claim or an approver can see it. The expectations cover both what the user reads and what
 * the server gets, since the two are often written differently.
 */
import { describe, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { type Code, codeIds } from '#suite/claims/bank/codeTypes'
import { claimsOf } from '#suite/claims/store'
import { addVoucher, reopenClaim, startClaim, submitClaim, tickDisclaimers } from '#tests/bankClaimWalks'
import { untilCalm } from '#tests/calm'
import { fill, sentRows, told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { pressInCard } from '#tests/scrollTo'
import { button, field, marks, sees } from '#tests/taps'

const dated = { 'Bill date': '2026-12-10' }
/**
 * Enough for the plain codes, whose claim amount follows the bill: 500 gives 500.00.
 */
const bill = { ...dated, 'Bill number': 'N1', 'Bill amount': '500' }
/**
 * Devices ask for a cost before GST instead of a bill amount. For 500 the table below expects
 * 590.00, so 90 of tax comes on top.
 */
const device = (Service: string, Item: string) => ({
  Service,
  Item,
  ...dated,
  'Bill number': 'N1',
  'Vendor name': 'Deccan',
  'Cost before GST': '500',
})
/**
 * Kept apart from `device`, because the tablet and laptop reimbursements in the table are filed
 * without it.
 */
const imei = { 'IMEI number': '356938035643809' }
const lost = { 'Loss/Theft Date': '2026-11-01', 'Settlement/Claim Receive Date': '2026-12-01' }

// One row for each code: its fields by their labels, and the total that must be sent. The
// spectacles have the sub-category "No GST", so their cost of 500 stays 500.00.
test.each<[Code, Record<string, string>, string]>([
  ['MobileReimbursementWorkman', { ...device('Mobile', 'Mobile handset'), ...imei }, '590.00'],
  ['IpadReimbursement', { ...device('Tablet', 'Tablet computer'), ...imei }, '590.00'],
  ['TabletReimbursement', device('Tablet', 'Tablet computer'), '590.00'],
  ['LaptopReimbursement', device('Laptop', 'Laptop computer'), '590.00'],
  ['MobileRestoration', { ...lost, ...bill }, '500.00'],
  [
    'SpectacleReimbursement',
    { 'Sub Category': 'No GST', ...dated, 'Bill number': 'N1', 'Vendor name': 'Optic', Cost: '500' },
    '500.00',
  ],
  ['BriefcaseForAwardStaff', bill, '500.00'],
  ['Glucometer', bill, '500.00'],
  ['GlucometerStrip', bill, '500.00'],
  ['Water Scar', { ...bill, Address: '14 Prabhat Road' }, '500.00'],
  ['Utility', bill, '500.00'],
  ['Nutrition', bill, '500.00'],
  ['AutismTreatment', bill, '500.00'],
  ['TourExpenses', bill, '500.00'],
])('%s is filed', async (code, values, total) => {
  const { suite } = await startClaim(code)
  await addVoucher(values, 'bill.pdf')
  await submitClaim()
  // The server gets the type as a string and the total as text with two decimals.
  expect(suite.last('claim_save')).toMatchObject({
    ClaimTypeID: String(codeIds[code]),
    IsSubmit: '1',
    TotalAppliedAmount: total,
  })
})

test('in the first year a bill is claimed as far as that year goes, and the list and the approver say the same', async () => {
  const { suite } = await openApp({ as: 'E1010', company: 'AMBRA', route: 'claims' })
  await button(/^Annual Medical Aid .*Balance ₹2,575 · Eligibility ₹2,575/).click()
  await fill({ ...dated, 'Bill amount': '3000' })
  // The bill of 3000 is over the eligibility of 2,575, so the form itself lowers the claim amount.
  await expect.element(field('Claim amount')).toHaveValue('2575.00')
  await sees('You can claim at most ₹2,575.')
  // The user may lower the amount but not raise it: 2600 can be typed, and adding the voucher then
  // marks it.
  await fill({ 'Claim amount': '2600' })
  await button('Add Voucher').click()
  await marks('You can claim at most ₹2,575.')
  await addVoucher({ 'Claim amount': '2000' })
  await button('Add another voucher').click()
  await fill({ ...dated, 'Bill amount': '900' })
  // The first voucher took 2000 of the 2,575, which leaves 575 for this bill of 900. The two
  // together use up the eligibility.
  await expect.element(field('Claim amount')).toHaveValue('575.00')
  await addVoucher({})
  await submitClaim()

  // The same `suite` goes on, so the submitted claim counts against this one although it is no
  // longer open.
  await startClaim('Annual Medical Aid', { suite, as: 'E1010' })
  await fill({ ...dated, 'Bill amount': '4000' })
  await sees('Nothing is left for you to claim.')
  await button('Add Voucher').click()
  await marks('Nothing is left for you to claim.')

  // The approver reads the figures from the same store: the 2,575 was claimed in full, and 0
  // remains.
  await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals', suite })
  await pressInCard('Kavya Reddy, Annual Medical Aid claim, ₹2,575', 'Details')
  await sees(/Total eligibility\s*₹2,575\s*Remaining balance\s*₹0/)
})

test('what the server has no limit for is claimed as the bill says', async () => {
  await startClaim('Nutrition', {
    prepare: suite =>
      suite.alter('claim_get_sub_type_ms', ({ claimSubType }) => {
        // An amount of 0 here means that there is no limit, not that nothing is left. Read as a
        // limit, it would stop the voucher.
        for (const one of claimSubType!) Object.assign(one, { amount: 0, finalAmount: 0 })
      }),
  })
  await fill({ ...dated, 'Bill amount': '900000' })
  // Without a limit the amount stands as it was typed, while the bill of 3000 in the test above
  // was cut to 2575.00.
  await expect.element(field('Claim amount')).toHaveValue('900000')
})

test('a restoration names the lost device, and needs the right insurance sum', async () => {
  const { suite } = await startClaim('LaptopRestoration')
  await sees('₹52,000')
  // The sum comes from the insurance enquiry, and the two recovered amounts below have to add up
  // to it.
  await expect.element(field('Amt Credit to P&L Account')).toHaveValue('26000.00')
  // The ids go out as strings, and no service is named, unlike for the tablet below.
  expect(suite.last('getRestorationDetail')).toEqual({ claimTypeID: '108', claimSubTypeID: '1081' })
  expect(suite.last('FetchInsuranceEnquiry')).toEqual({ pfNumber: '', refNumber: 'INS-621' })
  // A bill date alone is not enough. The form asks for the other two dates one after the other,
  // first the receipt of the settlement and then the loss.
  await fill(dated)
  await told('Please select the Settlement/Claim Receive Date')
  await fill({ 'Settlement/Claim Receive Date': '2026-12-01' })
  await told('Please select the Loss/Theft Date')
  await fill({
    ...lost,
    'Bill amount': '40000',
    'Insurance Settlement Amount': '20000',
    'Amount recovered from the officer': '5000',
  })
  // A phone may leave the focus in the field when a button is tapped.
  button('Add Voucher').element().dispatchEvent(new MouseEvent('click'))
  // 20000 and 5000 make 25000, which is 1000 short of the 26000 credited. With 6000 in the next
  // step the sum is right.
  await told(/^The addition of Insurance/)
  await marks(/^The addition of Insurance/)
  await addVoucher({ 'Amount recovered from the officer': '6000' }, 'bill.pdf')
  await submitClaim()
  // `ExcessAmount` is the credited sum and not something the user typed, and the request number is
  // that of the lost device.
  expect(sentRows(suite)).toMatchObject([
    { LostRequestNo: '621', OtherAmount: '6000.00', ExcessAmount: '26000.00' },
  ])
})

test("a tablet's restoration goes by its service", async () => {
  const { suite } = await startClaim('IpadRestoration')
  // This user has no lost device under the service Mobile. The bill date is locked for that
  // reason, and submitting is taken away.
  await fill({ Service: 'Mobile' })
  await told('You have no reimbursed device to restore.')
  await expect.element(button('Submit')).not.toBeInTheDocument()
  await expect.element(field('Bill date')).toBeDisabled()
  // Another service brings another device, so the refusal has to go and the bill date has to open
  // again.
  await fill({ Service: 'Tablet' })
  await sees('₹38,000')
  // The service goes along as a number here, while the laptop's request has no such key.
  expect(suite.last('getRestorationDetail')).toEqual({
    ServiceName: 2,
    claimTypeID: '107',
    claimSubTypeID: '1071',
  })
  await addVoucher({ ...lost, ...bill }, 'bill.pdf')
  await submitClaim()
})

test('a restoration is filed also where the services are not known', async () => {
  await startClaim('IpadRestoration', {
    prepare: suite =>
      suite.alter('claim_get_sub_type_ms', data => {
        // An empty list makes the service field optional, and the lock of the bill date for want
        // of a device applies just where there are services. Without both rules nobody could
        // finish this form.
        data.services = null
      }),
  })
  await addVoucher({ ...lost, ...bill }, 'bill.pdf')
  await submitClaim()
})

test('creche is claimed for a child with a balance, after the bill date', async () => {
  const { suite } = await startClaim('CrecheAllowance')
  // The child waits for the bill month, and its closed field says which choice opens it.
  await expect.element(field('Child')).toHaveDisplayValue('First choose: Bill month')
  // The child's balance can't be looked up without a bill date, so choosing one too early brings a
  // message.
  await fill({ 'Bill month': 'Nov 2026', 'Relation type': 'Daughter', Child: 'Diya Nair' })
  await told('Please select Bill Date first.')
  // 10 October lies before 1 November, the start of the chosen month.
  await fill({ 'Bill date': '2026-10-10' })
  await told('The bill date cannot be before the bill month.')
  // The child is closed again, as it is while no bill month is chosen.
  await expect.element(field('Child')).toBeDisabled()
  // The rule holds from both sides: with 10 October in place, November is turned down too.
  await fill({ 'Bill month': 'Nov 2026' })
  await told('The bill date cannot be before the bill month.')
  // October begins before the bill date and is accepted. The next obstacle is the child, who has
  // no eligibility.
  await fill({ 'Bill month': 'Oct 2026', Child: 'Diya Nair' })
  await told(/^Eligibility does not exist for Diya Nair/)
  await fill({ 'Relation type': 'Son', Child: 'Aditya Nair' })
  // The balance fills the claim amount before there is a bill. After that the smaller of the two
  // counts: 3450 for a bill of 3450, and 12000 for one of 20000.
  await expect.element(field('Claim amount')).toHaveValue('12000.00')
  await sees('The balance for Aditya Nair is ₹12,000.')
  await fill({ 'Bill amount': '3450' })
  await expect.element(field('Claim amount')).toHaveValue('3450.00')
  await fill({ 'Bill amount': '20000' })
  await expect.element(field('Claim amount')).toHaveValue('12000.00')
  await addVoucher({})
  await submitClaim()
  // The month and the child go out as numbers in text form. The family id, the child number and
  // the date of birth come with the chosen child, as the user never enters them.
  expect(sentRows(suite)).toMatchObject([
    { ClaimMonth: '10', FamilyID: '9101', ChildNumber: '1', DateOfBirth: '04/05/2015' },
  ])
})

test('where a relation has no child on record, the voucher says that there is none to choose', async () => {
  await startClaim('CrecheAllowance', {
    prepare: suite => suite.alter('claim_child_name', () => ({ Table1: [] })),
  })
  await fill({ 'Bill month': 'Nov 2026' })
  // Before a relation is chosen the child is merely missing. That the list is empty can be said
  // after the choice.
  await button('Add Voucher').click()
  await marks('Child is mandatory.')
  await fill({ 'Relation type': 'Son' })
  await marks('There is nothing to choose from.')
})

test("a December mobile bill, claimed in February, has its own year's cycle and its taxes", async () => {
  // The clock is set to 24 February 2027. The January cycle would end on 25 February, one day
  // later, so January is not offered yet. The December cycle ended on 25 January and is.
  const { suite } = await startClaim('MobileBillReimb', { now: '2027-02-24T11:00:00+05:30' })
  await expect.element(field('Bill month')).toHaveTextContent('Dec 2026 (')
  await expect.element(field('Bill month')).not.toHaveTextContent('Jan 2027 (')
  await addVoucher({
    'Bill month': 'Dec 2026 (26 Dec 2026 – 25 Jan 2027)',
    'Mobile number': '9800001001',
    'Bill number': 'M1',
    'Bill amount (before GST)': '100',
    'CGST amount': '9',
    'SGST amount': '9',
  })
  const card = page.getByRole('article', { name: 'Voucher 1' })
  await expect.element(card).toHaveTextContent('Bill month')
  // The voucher does have a date, the first of its month, but the user never chose it and the card
  // leaves it out.
  await expect.element(card).not.toHaveTextContent('Bill date')
  await button('Edit Voucher 1').click()
  // A stored voucher keeps its cost. Whoever wants another one has to delete the voucher, as the
  // hint says.
  await expect.element(field('Bill amount (before GST)')).toBeDisabled()
  await sees('To change it, delete this voucher and add another.')
  await button('Cancel').click()
  await submitClaim()
  // 100 with 9 and 9 of tax makes 118.00. The cycle starts in one year and ends in the next, so
  // both years must be right.
  expect(sentRows(suite)).toMatchObject([
    {
      ClaimMonth: '12',
      ClaimDate: '12/01/2026',
      FromDate: '12/26/2026',
      ToDate: '01/25/2027',
      TotalGSTBillAmount: '118.00',
      ClaimAmount: '118.00',
    },
  ])
})

async function answerAboutWinter(answer: 'Yes' | 'No', purchase?: string) {
  const sheet = page.getByRole('dialog', { name: 'Previous purchase' })
  await sheet.getByRole('radio', { name: answer }).click()
  // Submits once without a date on purpose, so that each test that answers "Yes" with a purchase
  // also checks that the date is asked for.
  if (purchase) {
    await sheet.getByRole('button', { name: 'Submit' }).click()
    await sees('Please select a bill purchase date.')
    await fill({ 'Date of the last purchase': purchase })
  }
  await sheet.getByRole('button', { name: 'Submit' }).click()
}

test('the winter allowance shows the earlier claim, asks for the last purchase, and warns of a part amount', async () => {
  const { suite } = await startClaim('WinterAllowance')
  // The earlier claim is shown first, and the question about the purchase comes after "Continue".
  await sees('Claim: Winter Allowance Applied on: 28 Dec 2023')
  await button('Continue').click()
  await answerAboutWinter('Yes', '2024-08-14')
  // Two years and a day after the purchase of 14 August 2024.
  await expect.element(field('Bill date')).toHaveAttribute('min', '2026-08-15')
  // The request follows the answer with no further step by the user, so the test polls for it. The
  // date goes out with the month first.
  await expect
    .poll(() => suite.last('updatWinterAllowanceLastPurchaseDate'))
    .toEqual({ purchaseDate: '08/14/2024', claimTypeId: 117 })
  // 20 August lies after the earliest day and still fails, because the season begins on 27
  // September. The two rules are separate.
  await fill({ 'Bill date': '2026-08-20' })
  await told(/^The winter allowance is paid for bills from 27\sSep/)
  await button('Choose another date').click()
  await addVoucher(bill)
  await tickDisclaimers()
  await button('Submit').click()
  await sees(/less than maximum eligible amount/)
  // 500 of 5,000 leaves 4,500 unclaimed. Nothing may reach the server before the user confirms
  // this, which is why `claim_save` must still be undefined below.
  await sees('You claim ₹500 of ₹5,000. The other ₹4,500 will be lost.')
  expect(suite.last('claim_save')).toBeUndefined()
  await page.getByRole('dialog').getByRole('button', { name: 'Submit' }).click()
  await told(/has been submitted/)
})

test('who takes the bill of today for that of the last purchase may answer again', async () => {
  await startClaim('WinterAllowance')
  await button('Continue').click()
  await answerAboutWinter('Yes', '2026-12-20')
  await told('Two years have not passed since your last purchase.')
  // The refusal hides the whole form, so the way back has to be on the message itself.
  await expect.element(field('Bill date')).not.toBeInTheDocument()
  // Leads straight to the question. The earlier claim is not shown a second time.
  await button('Change the answer').click()
  await answerAboutWinter('Yes', '2024-08-14')
  await expect.element(field('Bill date')).toHaveAttribute('min', '2026-08-15')
  await expect.element(page.getByText('Two years have not passed')).not.toBeInTheDocument()
})

test('the Annual Medical Aid shows its quota, also after a failure', async () => {
  await startClaim('Annual Medical Aid', {
    as: 'E1010',
    prepare: suite => suite.trouble('getQuotaAmountAMA', { status: 500 }),
  })
  await sees('Your eligibility did not load')
  // After the failure no total may be shown, since a figure there would pass for the real one.
  await expect.element(page.getByText('Total eligibility')).not.toBeInTheDocument()
  await button('Retry').click()
  await sees('₹2,575')
  await addVoucher({ ...dated, 'Bill amount': '500' })
  await submitClaim()
})

test('a briefcase is refused within six months of the last one, also by a date picked for another type', async () => {
  await startClaim('PestControl')
  // The date is picked while the type is still pest control, then the category changes. The date
  // is carried over and judged again by the rules of the briefcase.
  await fill({ 'Bill date': '2026-11-20', Category: 'Briefcase (Officers)' })
  await told('You can apply 1 reimbursement within 6 Month.')
  await expect.element(button('Add Voucher')).not.toBeInTheDocument()
  await button('Choose another date').click()
  // The bill of 10 December is accepted, so the refusal belonged to the date and not to the type
  // as a whole.
  await addVoucher(bill)
  await submitClaim()
})

test('travel is priced by the fuel rate at home, and by the exchange rate abroad', async () => {
  const { suite } = await startClaim('OfficialTravel')
  await fill({ ...dated, 'Travel mode': 'Car', 'Travel class': 'Own car', Distance: '40' })
  // 40 at a rate of 12 makes 480.00.
  await expect.element(field('Claim amount')).toHaveValue('480.00')
  await sees('Balance for the day')
  await addVoucher({})
  await fill({ 'Sub Category': 'Abroad' })
  await button('Add another voucher').click()
  await fill({ Country: 'Bhutan' })
  await told('Configuration Not Exist For Selected Combination.')
  // Holds back the reply for the dollar, so that it arrives after the one for the next country.
  const tellDollars = suite.hold('getCurrencyDetails')
  ;(field('Country').element() as HTMLElement).focus()
  // Two quick steps through the list ask for two currencies. The second one, Japan, is answered
  // first, with 0.56.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}')
  await expect.element(field('Exchange rate')).toHaveValue('0.56')
  tellDollars()
  // Once the late reply is in, Japan must still be chosen: an answer to an earlier choice must not
  // replace a later one.
  await untilCalm(suite)
  await expect.element(field('Country')).toHaveDisplayValue(/Japan/)
  await fill({ Country: 'United States' })
  await expect.element(field('Exchange rate')).toHaveValue('83.25')
  // The invoice of 5 December is later than the configuration date of 4 December, so the pair is
  // turned down.
  await fill({ 'Invoice date': '2026-12-05', 'Configuration date': '2026-12-04' })
  await told('Invoice Date Cannot be Greater than Config Date !')
  await fill({ ...dated, 'Bill amount': '10', 'Agent charges': '50', 'Other tax': '5' })
  // 10 at 83.25 makes 832.50, and the agent's 50 brings it to 882.50. The other tax of 5 is not
  // part of this sum.
  await sees('₹882.50')
  await addVoucher({})
  await expect
    .element(page.getByRole('article', { name: 'Voucher 2' }))
    .toHaveTextContent(/US dollar.*Bill amount\s*10\.00.*₹832\.50.*Claimed total\s*₹882\.50/s)
  await submitClaim()
  // 480 for the trip at home and 882.50 for the one abroad make 1362.50. The row itself claims
  // 832.50, without the agent's charges.
  expect(suite.last('claim_save')).toMatchObject({ TotalAppliedAmount: '1362.50', IsFuelConversion: 0 })
  expect(sentRows(suite)[1]).toMatchObject({ CurrencyID: '2', ConfigDate: '', ClaimAmount: '832.50' })
})

test("a long way by car is claimed as far as the day's limit goes, also where that comes late", async () => {
  let giveBalance = () => {}
  const { suite } = await startClaim('OfficialTravel', {
    prepare(suite) {
      giveBalance = suite.hold('claim_get_daily_eligibility')
    },
  })
  await fill({ ...dated, 'Travel mode': 'Car', Distance: '400' })
  // While the day's balance is unknown nothing limits the amount: 400 at 12 makes 4800.
  await expect.element(field('Claim amount')).toHaveValue('4800.00')
  giveBalance()
  // The distance fixes the bill amount, so the form lowers the claim to the limit by itself, even
  // when the limit arrives after the distance.
  await expect.element(field('Claim amount')).toHaveValue('3000.00')
  await sees('You can claim at most ₹3,000 for this day. Another day needs a voucher of its own.')
  await addVoucher({})
  await submitClaim()
  // The bill amount keeps the full 4800 next to the lowered claim.
  expect(sentRows(suite)).toMatchObject([{ BillAmount: '4800.00', ClaimAmount: '3000.00' }])
})

test('a further voucher of a draft has its travel classes', async () => {
  const { suite } = await startClaim('OfficialTravel')
  await addVoucher({ ...dated, 'Travel mode': 'Car', 'Travel class': 'Own car', Distance: '40' })
  await button('Save as draft').click()
  await told(/saved as a draft/)
  // Saving shows no id, so the draft is looked up in the store by its type.
  const draft = claimsOf(suite.company('AMBRA')).find(({ typeId }) => typeId === codeIds.OfficialTravel)
  await reopenClaim(draft!.id, { suite })
  // The new voucher starts from the reopened claim and not from a fresh one. Its travel classes
  // must have loaded for "Hired car" to be there.
  await button('Add another voucher').click()
  await addVoucher({ ...dated, 'Travel mode': 'Car', 'Travel class': 'Hired car', Distance: '10' })
})

describe('a refusal takes away just its own sections', () => {
  const sections = {
    disclaimers: () => page.getByRole('region', { name: 'Disclaimer' }),
    notes: () => page.getByText('Notes'),
    entry: () => button('Add Voucher'),
    save: () => button('Save as draft'),
    submit: () => button('Submit'),
    approvers: () => page.getByRole('region', { name: 'Approval Hierarchy' }),
  }
  // Names the sections that are on the page, in the order of `sections`. The expected texts below
  // must keep that order, and an empty one means that none is left.
  const left = () =>
    Object.entries(sections)
      .flatMap(([name, find]) => (find().query() ? [name] : []))
      .join(' ')

  test.each<[string, Code, RegExp, string]>([
    ['E1009', 'LaptopReimbursement', /sabbatical/, 'approvers'],
    ['E1009', 'SpectacleReimbursement', /sabbatical/, ''],
    ['E1009', 'Water Scar', /sabbatical/, 'disclaimers entry approvers'],
    ['E1003', 'LaptopReimbursement', /SCP/, 'entry save submit approvers'],
    ['E1003', 'WinterAllowance', /SCP/, 'save approvers'],
    ['E1005', 'LaptopRestoration', /no reimbursed device/, 'disclaimers notes entry approvers'],
  ])('%s, %s', async (as, code, message, rest) => {
    await startClaim(code, { as })
    // The message has to come first. Before the refusal the sections may still be there, hence the
    // poll that follows.
    await told(message)
    await expect.poll(left).toBe(rest)
  })

  // Stands apart from the table because this refusal comes after an answer to the winter question.
  test('E1005, WinterAllowance', async () => {
    const { suite } = await startClaim('WinterAllowance', { as: 'E1005' })
    await answerAboutWinter('No')
    await told(/not paid at your place of posting/)
    // "No" is sent too, with an empty date.
    expect(suite.last('updatWinterAllowanceLastPurchaseDate').purchaseDate).toBe('')
    await expect.poll(left).toBe('approvers')
  })

  test('a device bought during a past sabbatical loses only its date and its cost', async () => {
    const { suite } = await startClaim('IpadReimbursement', { as: 'E1008' })
    await fill({ Service: 'Tablet', 'Cost before GST': '500' })
    // The check runs once before a bill date is chosen, and again with the chosen one. The first
    // date goes out with the year first, the second with the month first.
    expect(suite.last('getExceptionalValidation')).toEqual({ claimTypeId: 103, date: '2026-12-26' })
    await fill({ 'Bill date': '2026-10-01' })
    await told(/sabbatical/)
    // The date and the cost are emptied together, since the cost was entered for a purchase that
    // is not accepted.
    await expect.element(field('Bill date')).toHaveValue('')
    await expect.element(field('Cost before GST')).toHaveValue('')
    expect(suite.last('getExceptionalValidation').date).toBe('10/01/2026')
    // The eligibility is asked for by the refused date as well, in its own request and with the
    // year first.
    await expect
      .poll(() => suite.last('getEligibilitybyPurchaseDate'))
      .toEqual({ claimTypeId: 103, date: '2026-10-01', ServiceName: 2 })
    // Unlike in the table above, each section stays: another date can still make this claim valid.
    expect(left()).toBe(Object.keys(sections).join(' '))
  })
})
