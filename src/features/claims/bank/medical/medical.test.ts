/*
 * Walks the medical claim in a browser, from the choice of a type to the sent claim, against a
 * simulated server. The helpers follow the form's two steps: start chooses type and sub-type,
 * treat fills the first step and presses Next, addBill adds vouchers in the second, and submit or
 * saveDraft ends it. The suite that start returns serves both ways: a test alters, holds back or
 * fails its answers, and later reads from it what the form has sent. The employee passed in `as`
 * decides which balances and blocks the walk meets.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import type { Address } from '#frame/pages'
import { claimsOf, statusOf } from '#suite/claims/store'
import type { Suite } from '#suite/suite'
import { tickDisclaimers } from '#tests/bankClaimWalks'
import { untilCalm } from '#tests/calm'
import { openCard } from '#tests/claimApprovalWalks'
import { add, attach, fill, sentRows, told } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, field, marks, sees } from '#tests/taps'

const officers = /^Medical Reimbursement Balance/
const clerical = /^Clerical Medical/

/**
 * What has to be different from the first request on goes into `prepare`: when start returns, the
 * sub-type is already chosen and its lists may have been asked for.
 */
async function start(subType: string, { as = 'E1001', type = officers, prepare = (_: Suite) => {} } = {}) {
  const app = await openApp({ as, company: 'AMBRA', route: 'claims', prepare })
  await page.getByRole('button', { name: type }).click()
  await fill({ 'Sub Category': subType })
  return app
}

/**
 * Kept apart from the patient, so that a test whose family list is empty or refused can still fill
 * in the rest.
 */
const doctorAndDays = {
  'Treatment From': '2026-12-10',
  'Treatment To': '2026-12-20',
  'Name Of Doctor': 'Dr. Rao',
  'Qualification Of Doctor': 'MBBS',
}

/**
 * Later values win over the defaults. Next is pressed at the end, so a value that the form refuses
 * leaves the walk in the first step.
 */
async function treat(values: Record<string, string> = {}) {
  await fill({ 'Treatment Taken By': 'Priya Nair', ...doctorAndDays, ...values })
  await button('Next').click()
}

/**
 * One amount serves as both bill and claim, and the date lies within the treatment of 10 to 20
 * December. A test that needs the two amounts to differ overrides one afterwards.
 */
const bill = (number: string, amount: string) => ({
  'Bill Date': '2026-12-18',
  'Bill Number': number,
  'Doctor, chemist or hospital': 'City Clinic',
  Expenses: 'Medicines',
  'Bill Amount': amount,
  'Claim Amount': amount,
})

const entry = () => page.getByRole('dialog', { name: /^(Add|Edit) Voucher/ })

/**
 * Waits until the entry has closed, so it is only for bills that are accepted. Where a refusal is
 * expected, the tests press Add themselves.
 */
async function addBill(values: Record<string, string>, file?: string) {
  await button('Add Voucher').click()
  await add(values, file)
  await expect.element(entry()).not.toBeInTheDocument()
}

/**
 * Expects the disclaimers to be unticked still: Submit has to be disabled first and open up
 * through the ticks alone.
 */
async function submit() {
  await expect.element(button('Submit')).toBeDisabled()
  await tickDisclaimers()
  await button('Submit').click()
  await told(/has been submitted/)
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
}

async function saveDraft() {
  await button('Save as draft').click()
  await told(/saved as a draft/)
}

/**
 * Works for drafts and for returned claims, as both offer Continue in the list.
 */
async function reopen(claim: string) {
  await page.getByRole('tab', { name: 'My Claims' }).click()
  await page.getByRole('article', { name: claim }).getByRole('button', { name: 'Continue' }).click()
}

const back = () => page.getByText('Back').click()
/**
 * The limit leaves out claims that are there from the start, such as the returned 702, so that
 * what remains was made by the test.
 */
const filed = (suite: Suite) => claimsOf(suite.company('AMBRA')).filter(({ id }) => Number(id) > 5000)
const voucher = (number: number) => page.getByRole('article', { name: `Voucher ${number}` })

// The illness can't be changed here because the sub-type names it. The walk then goes through a
// file without a result, one read in part and one read whole, before it edits and deletes
// vouchers.
test('of three vouchers, one scanned, the second is removed and the last edited', async () => {
  const { suite } = await start('Dental treatment')
  await expect.element(field('Nature of lllness')).toHaveDisplayValue(/Dental/)
  await expect.element(field('Nature of lllness')).toBeDisabled()
  await treat()
  await button('Save as draft').click()
  await told('Please Add atleast 1 Voucher.')

  await button('Add Voucher').click()
  // A chosen file comes from fakeDevice.file, a scanned one from fakeDevice.photo; each has to be
  // set before its button is pressed.
  fakeDevice.file = new File(['?'], 'blank.pdf')
  await button('Read a file').click()
  await told('You have not saved any invoices')
  // Typed so that the next reading has something to replace: its answer names only the vendor, and
  // the missing invoice number empties this field.
  await fill({ 'Bill Number': 'B1' })
  suite.trouble('common/api/v3/Dashboard/TestInvoiceParsing', {
    reply: { code: 1, data: { result: { vendorName: 'Lab' } } },
  })
  fakeDevice.file = new File(['invoice'], 'part.pdf')
  await button('Read a file').click()
  await expect.element(field('Doctor, chemist or hospital')).toHaveValue('Lab')
  await expect.element(field('Bill Number')).toHaveValue('')
  // The file read in part has to go first, as an entry with an attachment offers no scan.
  await button('Remove part.pdf').click()
  await button('Remove').click()
  fakeDevice.photo = new File(['invoice'], 'invoice.jpg')
  await button('Scan invoice').click()
  await expect.element(field('Doctor, chemist or hospital')).toHaveValue('Sunrise Chemists')
  // The scanned total is 1234.50, so 1300 is refused and 1200 passes.
  await fill({ Expenses: 'Medicines', 'Claim Amount': '1300' })
  await button('Add').click()
  await marks('Claim amount can not be greater than Bill amount!')
  await expect.element(field('Claim Amount')).toHaveFocus()
  await add({ 'Claim Amount': '1200' })

  await button('Add Voucher').click()
  // A new voucher starts with the date of the one before, here that of the scanned invoice.
  await expect.element(field('Bill Date')).toHaveValue('2026-12-23')
  await add({
    'Bill Number': 'B2',
    'Doctor, chemist or hospital': 'Lab',
    'Bill Amount': '200',
    'Claim Amount': '200',
  })
  await addBill(bill('B3', '300'))
  await button('Delete Voucher 2').click()
  await button('Delete').click()
  // With the second voucher gone, the third moves up and is now number 2.
  await button('Edit Voucher 2').click()
  await expect.element(field('Bill Number')).toHaveValue('B3')
  // The bill amount is entered after the claim amount, and must not overwrite the 250.
  await fill({ Expenses: 'Consultation', 'Claim Amount': '250', 'Bill Amount': '310' })
  await button('Update').click()
  // Bills: 1234.50 + 310 = 1544.50. Claims: 1200 + 250 = 1450. The deleted 200 counts in neither.
  await expect.element(page.getByRole('region', { name: 'Totals' })).toHaveTextContent(/₹1,544.50.*₹1,450/s)
  await expect.element(page.getByText('Sanjay Kulkarni')).toBeVisible()
  await submit()

  // The list must have just these two rows, though each may hold more keys than are named. The
  // code follows the expense: changing it to Consultation also turns MED into CON.
  expect(sentRows(suite)).toMatchObject([
    {
      billDate: '12/23/2026',
      billMemoNo: 'INV-2041',
      billAmount: '1234.50',
      claimAmount: '1200.00',
      medCode: 'MED',
      FilePath: expect.stringMatching(/\.jpg$/),
    },
    { billMemoNo: 'B3', expenses: 'Consultation', claimAmount: '250.00', medCode: 'CON' },
  ])
  expect(suite.last('claim_save')).toMatchObject({ TotalAppliedAmount: '1450.00', NatureOfIllness: '79' })
  // An id is asked for only on the way to a draft. The attempt above stopped for want of a
  // voucher, before it came to that.
  expect(suite.asked('get_request_claim_id')).toEqual([])
})

// Nobody can choose from an empty list, so the form lets the patient and the expense stay open. A
// list that failed to load is another matter: there the form insists on a choice.
test('what an empty list keeps from being chosen holds up no claim: the server decides', async () => {
  const { suite } = await start('Dental treatment', {
    prepare(suite) {
      for (const key of ['getMedicalFamilyDetails', 'getMedicalExpenses']) suite.alter(key, () => [])
    },
  })
  await fill(doctorAndDays)
  // Without this wait Next could meet lists that are still loading instead of empty ones.
  await untilCalm(suite)
  await button('Next').click()
  const { Expenses, ...rest } = bill('B1', '300')
  await addBill(rest)
  await tickDisclaimers()
  await button('Submit').click()
  await told('This expense does not exist.')
  expect(suite.last('claim_save')).toMatchObject({ FamilyID: '', NameOfDoctor: 'Dr. Rao' })
})

// Follows one claim through two saves, a new start of the app, its submission and the approver's
// view, all on the same suite, which keeps the stored claim between the openings.
test('two draft saves leave one draft, which reopens whole and is sent as it was stored', async () => {
  const { suite } = await start('Hospitalisation')
  await treat({
    'Treatment Taken By': 'Vivek Nair',
    'Annual amount': '9000',
    'Nature of lllness': 'Cataract',
    'Name Of Hospital': 'Riverside',
    'Address of hospital': '14 Canal Road',
    'Whether Hospital is Empanelled': 'No',
    'Hospitalization To': '2026-12-09',
  })
  // The 9th lies before the 10th, so the Next in treat has not gone on. The from date was not
  // filled in: it shows the first day of the treatment.
  await expect.element(page.getByText('To date cannot be before from date.')).toBeVisible()
  await expect.element(field('Hospitalization From')).toHaveValue('2026-12-10')
  await fill({ 'Hospitalization To': '2026-12-12' })
  await button('Next').click()

  await button('Add Voucher').click()
  await fill(bill('H1', '5000'))
  await attach('wrong.pdf')
  await expect.element(button('Scan invoice')).not.toBeInTheDocument()
  // Taking the only file away must bring the demand for an attachment back; the values typed
  // before stay, so the add that follows brings nothing but a file.
  await page.getByRole('button', { name: /^Remove / }).click()
  await page.getByRole('dialog', { name: /./ }).getByRole('button', { name: 'Remove' }).click()
  await button('Add').click()
  await marks('Attachment is mandatory.')
  await add({}, 'ward.pdf')
  await saveDraft()
  await addBill(bill('H2', '700'), 'drops.pdf')
  await fill({ 'Total Amount of Advance Taken': '6000' })
  await saveDraft()
  // The second save has to go to the claim of the first: there is one claim, and its id was sent
  // along.
  const [draft, second] = filed(suite)
  expect(second).toBeUndefined()
  expect(suite.last('claim_save').ClaimID).toBe(draft!.id)
  // Read now, because a later submission will be the last one sent and these rows are what it is
  // compared with.
  const saved = sentRows(suite)
  expect(suite.last('claim_save')).toMatchObject({ FromDate: '12/10/2026', ToDate: '12/12/2026' })

  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', suite })
  await reopen(`Medical Reimbursement ${draft!.id}`)
  await expect.element(field('Nature of lllness')).toHaveDisplayValue(/Cataract/)
  await expect.element(field('Annual amount')).toHaveValue('9000')
  // Both ends count: the 10th, 11th and 12th make 3 days.
  await expect.element(page.getByText(/^Days\s+3$/)).toBeVisible()
  await button('Next').click()
  await voucher(2)
    .getByRole('button', { name: /Download$/ })
    .click()
  await expect.element(page.getByRole('dialog', { name: saved[1]!.FilePath })).toBeVisible()
  await button('Close').click()
  await submit()
  // Apart from the row ids, which are 1 and 2 by position, reopening and sending must change
  // nothing in the rows.
  expect(sentRows(suite)).toEqual(saved.map((row, at) => ({ ...row, Id: String(at + 1) })))
  expect(filed(suite).map(claim => statusOf(suite.company('AMBRA'), claim))).toEqual(['Pending'])

  await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals', suite })
  // 5000 + 700 = 5700. The advance of 6000 is shown on its own and isn't taken off.
  await openCard('Priya Nair, Medical Reimbursement claim, ₹5,700')
  await sees('Entered by the employee: ₹6,000')
  await expect.element(field('Total Amount of Advance Taken')).toHaveValue('6000.00')
})

test('vouchers stay for their circle and days, and end where the circle is paid out', async () => {
  const { suite } = await start('Health check-up', { as: 'E1006', type: clerical })
  await treat({
    'Treatment Taken By': 'Imran Sheikh',
    'Circle Name': 'Pune Circle',
    'Treatment From': '2026-06-01',
  })
  // 1 June is too early for this circle, so the first Next is held up until a later day is
  // entered.
  await expect.element(page.getByText('The earliest date is 29 Jun.')).toBeVisible()
  await fill({ 'Treatment From': '2026-12-10' })
  await button('Next').click()
  // Polled because the request follows the tap. Its dates begin with the day, so 10/12 is 10
  // December, whereas the saved claim begins with the month.
  await expect
    .poll(() => suite.last('getBindNatureOfIllnessMaster'))
    .toMatchObject({
      startDate: '10/12/2026',
      endDate: '20/12/2026',
    })
  await sees(/The most that this circle pays\s*₹8,000/)
  await button('Add Voucher').click()
  await fill(bill('C1', '9000'))
  await button('Add', entry()).click()
  await marks('You can claim at most ₹8,000.')
  // The bill stays at 9000 while the claim drops to 8000. That uses up the circle, so no further
  // voucher can be added.
  await add({ 'Claim Amount': '8000' }, 'tests.pdf')
  await expect.element(entry()).not.toBeInTheDocument()
  await expect.element(button('Add Voucher')).toBeDisabled()

  await back()
  await fill({ 'Circle Name': 'Mumbai Circle' })
  await button('Next').click()
  // Cancel has to undo the new circle as well as keep the voucher: 22 is the value of Pune Circle,
  // and the next tap goes on without a question.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  await expect.element(field('Circle Name')).toHaveValue('22')
  await button('Next').click()
  await expect.element(voucher(1)).toBeVisible()

  await back()
  // A single day's change is enough to put the vouchers at stake, since what a circle pays depends
  // on the days of treatment.
  await fill({ 'Treatment To': '2026-12-21' })
  await button('Next').click()
  await button('Discard').click()
  await expect.element(page.getByText('No vouchers')).toBeVisible()
  await addBill(bill('C2', '3000'), 'tests.pdf')
  await submit()
  expect(suite.last('claim_save')).toMatchObject({
    ClaimTypeID: '142',
    AwardStaffId: '22',
    TreatmentToDate: '12/21/2026',
  })
})

test("a child's therapy has the child's balance, the cess, and a fuel conversion that may fail", async () => {
  // Each name becomes a copy of the first configured row. With displayName null, the labels are
  // the form's own.
  const fields =
    'BillMonth RelationType ChildNameEducation GSTAmount Cess CessAmount OtherAmount ExcessAmount TravelPurpose'
  const { suite } = await start('Therapy for a child', {
    prepare: suite =>
      suite.alter('claim_other_fieldConfigAmbra', rows => {
        rows.push(...fields.split(' ').map(fieldIDName => ({ ...rows[0], fieldIDName, displayName: null })))
      }),
  })
  await treat({ 'Treatment Taken By': 'Aditya Nair', 'Nature of lllness': 'Speech disorder' })
  await button('Add Voucher').click()
  // The child is chosen too early on purpose. The choice doesn't hold without a bill date, so it
  // is made again below, after the date.
  await fill({ 'Relation type': 'Son', Child: 'Aditya Nair' })
  await told('Please select Bill Date first.')
  await fill({ ...bill('T1', ''), Child: 'Aditya Nair' })
  // With no bill amount yet, the claim is the child's whole balance of 12000. A bill of 3450 then
  // brings it down to 3450.
  await expect.element(field('Claim Amount')).toHaveValue('12000.00')
  await expect.element(field('Bill month')).toHaveValue('12')
  await fill({ 'Bill Amount': '3450' })
  await expect.element(field('Claim Amount')).toHaveValue('3450.00')
  await fill({ 'GST amount': '180', 'Cess %': '12', 'Other amount': '5', 'Travel purpose': 'Training' })
  // 12% of the GST amount of 180 is 21.60.
  await expect.element(field('Cess amount')).toHaveValue('21.60')
  await expect.element(field('Excess amount')).toBeDisabled()
  await add({}, 'bill.pdf')

  // Without an id the draft must not be saved at all. Submitting afterwards still works, as it
  // needs no id beforehand.
  suite.trouble('get_request_claim_id', { refuse: 'No id is free.' })
  await button('Save as draft').click()
  await told('No id is free.')
  expect(suite.asked('claim_save')).toEqual([])
  await submit()
  expect(suite.last('claim_save')).toMatchObject({ IsFuelConversion: 0, TotalAppliedAmount: '3450.00' })
})

test('a returned claim shows the reason, and is sent again as the same claim', async () => {
  // Opens on another page first, so that the history has an entry before the claims. Going back at
  // the end must land there and not on a step of the claim already sent.
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'holiday_list' })
  location.hash = 'claims'
  await reopen('Medical Reimbursement 702')
  await expect.element(field('Name Of Doctor')).toHaveValue('Dr. Leela Rao')
  await sees('The prescription is missing.')
  await button('Next').click()
  await submit()
  // The row keeps its stored id and file, which shows that nothing was created anew.
  expect(sentRows(suite)).toMatchObject([
    { Id: '70201', FilePath: 'Dental-bill.pdf', billDate: '12/15/2026' },
  ])
  await page.getByRole('tab', { name: 'My Claims' }).click()
  await expect
    .element(page.getByRole('article', { name: 'Medical Reimbursement 702' }))
    .toHaveTextContent('Pending')
  history.back()
  await expect.element(page.getByRole('heading', { name: 'Holiday List' })).toBeVisible()
})

test('the chosen payment mode goes with the claim', async () => {
  const { suite } = await start('Dental treatment', {
    prepare: suite =>
      suite.alter('claim_other_fieldConfigAmbra', rows => {
        rows.push({ ...rows[0], fieldIDName: 'PaymentId', displayName: null, editFlag: 1 })
      }),
  })
  await treat()
  await addBill({ ...bill('B1', '300'), 'Payment mode': 'Card' })
  await saveDraft()
  // The mode is chosen on a voucher but travels on the claim itself, as the value 2 and not as the
  // word Card.
  expect(suite.last('claim_save').PaymentTypeID).toBe('2')
})

test('a sabbatical closes the clerical form, and only empties the amounts of the other', async () => {
  const { suite } = await start('Dental treatment', { as: 'E1009', type: clerical })
  await told(/sabbatical/)
  // The choice of sub-type outlasts the closed form; only what comes after it is gone.
  await expect.element(field('Sub Category')).toBeVisible()
  await expect.element(button('Next')).not.toBeInTheDocument()

  await start('Dental treatment', { as: 'E1009' })
  await told(/sabbatical/)
  await treat({ 'Treatment Taken By': 'Arjun Rao' })
  await button('Add Voucher').click()
  // The amount goes in before the date, so that there is something to empty when the day's answer
  // comes.
  await fill({ 'Bill Amount': '90', 'Bill Date': '2026-12-18' })
  await told(/sabbatical/)
  await expect.element(field('Bill Amount')).toHaveValue('')
  // The 26th is entered nowhere in this test: check asks for today where it is given no bill date.
  expect(suite.last('getEligibilitybyPurchaseDate')).toEqual({ claimTypeId: 142, date: '2026-12-26' })
})

test('another date lifts the block of a day on sabbatical', async () => {
  const { suite } = await start('Dental treatment', { as: 'E1008', type: clerical })
  await treat({ 'Treatment Taken By': 'Meera Pillai' })
  await button('Add Voucher').click()
  // Holding this answer back lets the date be changed and Add be pressed while a request is still
  // open. Once it arrives, it must not bring the blocked form back.
  const release = suite.hold('CDViewPunchDetailsForDate')
  await fill({ ...bill('S#0', '90'), 'Bill Date': '2026-12-18' })
  await fill({ 'Bill Date': '2026-10-01' })
  ;(button('Add').element() as HTMLElement).click()
  await told(/sabbatical/)
  release()
  await untilCalm(suite)
  expect(button('Add').query()).toBeNull()
  // The allowed day comes first, since it opens the form again. The bill number S#0 is still there
  // from before, and its # is what gets refused.
  await fill({ 'Bill Date': '2026-12-18', 'Bill Amount': '90', 'Claim Amount': '90' })
  await button('Add').click()
  await marks(/^These characters cannot be used here: #/)
  await add(bill('S1', '90'))
  await expect.element(voucher(1)).toBeVisible()
})

// Has three rounds: an eligibility that is known, an answer that arrives after its entry was
// discarded, and an eligibility that fails to load.
test("a barred day's eligibility goes with its entry, and the amounts go also where it isn't known", async () => {
  const { suite } = await start('Dental treatment', { as: 'E1008' })
  await treat({ 'Treatment Taken By': 'Meera Pillai' })
  const balance = page.getByText(/^Remaining Balance/).element().parentElement!
  // Taken before any entry, as the text that the balance must return to.
  const before = balance.textContent
  suite.alter('getEligibilitybyPurchaseDate', () => ({ result: { DenotionFigure: '750.00' } }))
  await button('Add Voucher').click()
  await fill({ 'Bill Amount': '90', 'Bill Date': '2026-10-01' })
  await told(/sabbatical/)
  await expect.element(balance).toHaveTextContent('₹750')
  await button('Close').click()
  await button('Discard').click()
  await expect.element(balance).toHaveTextContent(before)

  await button('Add Voucher').click()
  const release = suite.hold('getExceptionalValidation')
  await fill({ 'Bill Date': '2026-10-01' })
  // Typing has to go on undisturbed while the check of the day is under way.
  await field('Bill Number').click()
  await userEvent.keyboard('AB-12')
  await expect.element(field('Bill Number')).toHaveValue('AB-12')
  await button('Close').click()
  await button('Discard').click()
  release()
  // The late answer has to be in before the absence of a message means anything.
  await untilCalm(suite)
  await expect.element(balance).toHaveTextContent(before)
  expect(page.getByRole('alertdialog').query()).toBeNull()

  await button('Add Voucher').click()
  // The amount must be emptied by the sabbatical alone, even though its eligibility can't be read.
  suite.trouble('getEligibilitybyPurchaseDate', { status: 500 })
  await fill({ 'Bill Amount': '90', 'Bill Date': '2026-10-01' })
  await told(/sabbatical/)
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  await expect.element(field('Bill Amount')).toHaveValue('')
})

test('the disclaimers from the fourth on are only for an apron', async () => {
  const disclaimerList = ['A', 'B', 'C', 'D', 'E'].map(note => ({ disclaimernote: `Disclaimer ${note}` }))
  await start('Dental treatment', {
    prepare: suite =>
      suite.alter('claim_get_sub_type_ms', ({ claimSubType }) => {
        claimSubType[0].disclaimerList = disclaimerList
      }),
  })
  await treat()
  const boxes = page.getByRole('checkbox')
  // Only the first three are on the page at this point, so three get ticked.
  for (const box of boxes.all()) await box.click()
  await expect.element(button('Submit')).toBeEnabled()
  await page.getByRole('radio', { name: 'Yes' }).click()
  // Yes adds the last two unticked, which makes five and blocks Submit. No takes them away again,
  // and the three earlier ticks still count.
  await expect.element(button('Submit')).toBeDisabled()
  expect(boxes.all()).toHaveLength(5)
  await page.getByRole('radio', { name: 'No' }).click()
  await expect.element(button('Submit')).toBeEnabled()
})

test('under SCP the notes and the disclaimers go, and no bill date stays', async () => {
  await start('Dental treatment', { as: 'E1003' })
  await told(/under SCP/)
  await treat({ 'Treatment Taken By': 'Anita Joseph' })
  await expect.element(button('Submit')).toBeDisabled()
  for (const name of ['Notes', 'Disclaimer'])
    await expect.element(page.getByRole('region', { name })).not.toBeInTheDocument()
  await button('Add Voucher').click()
  await fill({ 'Bill Date': '2026-12-18' })
  await told(/under SCP/)
  // The message alone isn't enough: a date left standing would let the bill be added.
  await expect.element(field('Bill Date')).toHaveValue('')
})

test('a bill whose day could not be checked is checked again before it is added', async () => {
  const { suite } = await start('Dental treatment', { as: 'E1003' })
  await told(/under SCP/)
  await treat({ 'Treatment Taken By': 'Anita Joseph' })
  await button('Add Voucher').click()
  suite.trouble('getExceptionalValidation', { status: 500 })
  const { 'Bill Date': date, ...others } = bill('D1', '90')
  // The date goes in alone, so that its failed check can be dismissed before the other fields are
  // filled.
  await fill({ 'Bill Date': date })
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  await fill(others)
  // The failure applied to one request only. Add asks again, and this time the real answer keeps
  // the bill out.
  await button('Add').click()
  await told(/under SCP/)
  await expect.element(field('Bill Date')).toHaveValue('')
})

test('a list that fails late moves no field, and what was typed is not lost unasked', async () => {
  // Set inside `prepare`, because the suite has to be held before start has returned it.
  let release = () => {}
  await start('Dental treatment', {
    prepare(suite) {
      release = suite.hold('getMedicalFamilyDetails', { status: 500 })
    },
  })
  await fill({ 'Name Of Doctor': 'Dr. Rao' })
  const top = () => field('Name Of Doctor').element().getBoundingClientRect().top
  const before = top()
  release()
  await sees('Your family did not load')
  // The failure notice may shift the field by less than 8 pixels, so that a tap still hits what
  // the user aimed at.
  expect(Math.abs(top() - before)).toBeLessThan(8)
  backButtonHandler()
  await button('Keep').click()
  await expect.element(field('Name Of Doctor')).toHaveValue('Dr. Rao')
})

test('a list that the server refuses for a reason is asked for again before the claim goes on', async () => {
  await start('Dental treatment', {
    prepare(suite) {
      suite.trouble('getMedicalFamilyDetails', { refuse: 'Your family is being revised.' })
      suite.trouble('getMedicalExpenses', { refuse: 'The expenses are being revised.' })
    },
  })
  await sees('Your family is being revised.')
  await fill(doctorAndDays)
  await button('Next').click()
  // Unlike an empty list, a refused one doesn't excuse the missing patient.
  await told('Please select who took the treatment.')
  await button('Retry').click()
  await fill({ 'Treatment Taken By': 'Priya Nair' })
  await button('Next').click()
  await sees('The expenses are being revised.')
  // Without the expenses even a draft is held back until Retry has brought them.
  await expect.element(button('Save as draft')).toBeDisabled()
  await button('Retry').click()
  await expect.element(button('Add Voucher')).toBeVisible()
  await expect.element(button('Save as draft')).toBeEnabled()
})

test('the fields of a sub-type are there as soon as it is chosen', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })
  const answer = suite.hold('claim_other_fieldConfigAmbra')
  await page.getByRole('button', { name: officers }).click()
  await expect.element(field('Sub Category')).toBeVisible()
  field('Sub Category').element().focus()
  // The arrow picks a sub-type and Tab moves on at once. The next field can take the focus only if
  // it is already there, although its configuration is still held.
  await userEvent.keyboard('{ArrowDown}{Tab}')
  await expect.element(field('Treatment Taken By')).toHaveFocus()
  await expect.element(button('Next')).toBeDisabled()
  answer()
  await expect.element(button('Next')).toBeEnabled()
  // The late configuration must not redraw the field in a way that loses the focus.
  await expect.element(field('Treatment Taken By')).toHaveFocus()
})

test('after a new start a voucher waits for its late fields, and stands there as it was left', async () => {
  const { suite } = await start('Dental treatment')
  await treat()
  await button('Add Voucher').click()
  await fill({ 'Bill Number': 'B1' })
  // Read while the entry is open, so that the new start returns to this very place.
  const route = location.hash.slice(1) as Address
  const release = suite.hold('claim_other_fieldConfigAmbra')
  await startAgain({ as: 'E1001', company: 'AMBRA', suite, route })
  await sees('Approval Hierarchy')
  // Everything else has loaded by now, so a missing button can only be due to the held fields.
  await untilCalm(suite)
  await expect.element(button('Add Voucher')).not.toBeInTheDocument()
  release()
  await button('Add Voucher').click()
  await expect.element(field('Bill Number')).toHaveValue('B1')
})

test('another sub-type keeps the treatment, but not the illness that the last one names', async () => {
  await start('Dental treatment')
  await fill({ 'Treatment Taken By': 'Priya Nair', 'Name Of Doctor': 'Dr. Rao' })
  await fill({ 'Sub Category': 'Hospitalisation' })
  await expect.element(field('Treatment Taken By')).toHaveDisplayValue(/Priya Nair/)
  await expect.element(field('Name Of Doctor')).toHaveValue('Dr. Rao')
  // Dental treatment sets its own illness. Carried over, it would stand as the user's choice for
  // the hospital stay.
  await expect.element(field('Nature of lllness')).toHaveValue('')
})

test('an expense or a circle that is used up blocks its own sub-type', async () => {
  const usedUp = 'You have already claimed full Amount.'
  await start('Dental treatment', { as: 'E1005' })
  await told(usedUp)
  await expect.element(button('Next')).not.toBeInTheDocument()
  // Choosing another sub-type lifts the block. One circle leaves the form open, and the used-up
  // one closes it again, its own field included.
  await fill({ 'Sub Category': 'Health check-up', 'Circle Name': 'Pune Circle' })
  await expect.element(button('Next')).toBeVisible()
  await fill({ 'Circle Name': 'Mumbai Circle' })
  await told(usedUp)
  await expect.element(field('Circle Name')).not.toBeInTheDocument()
})

test('Back leaves a claim that turns out to be used up in its second step', async () => {
  await start('Dental treatment', {
    as: 'E1005',
    // The failed list hides in the first step that nothing is left. Only Retry in the second step
    // brings that to light, and Back then leaves the claim instead of returning to the treatment.
    prepare: suite => suite.trouble('getMedicalExpenses', { status: 500 }),
  })
  await treat({ 'Treatment Taken By': 'Lakshmi Iyer' })
  await button('Retry').click()
  await told(/full Amount/)
  await button('Back').click()
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
})
