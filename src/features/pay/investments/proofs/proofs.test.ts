/*
 * Drives the investment proof screens in a browser against a fake suite and a fake device, from
 * the first field of a proof to a batch that is submitted, tracked and discarded. A test opens the
 * app as one employee, acts through the labels a user reads, and then checks the visible text, the
 * requests the suite has recorded, or both. The file to attach and the troubles of the suite are
 * shared state that has to be set before the tap that meets them. Declared amounts, saved entries
 * and batches depend on the employee chosen, so the expected counts and totals hold for that
 * employee alone.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { clearToasts } from '#frame/toast'
import { findPerson } from '#suite/company'
import { yearOf } from '#suite/pay/investments/years'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, field, sees, told } from '#tests/taps'

/**
 * A locator is looked up anew at each use, so this constant stands for whichever dialog is open at
 * that moment. Where two are open at once, a test has to name the one it means.
 */
const dialog = page.getByRole('dialog')
const group = (name: string) => page.getByRole('group', { name })

/**
 * The name goes unescaped into a pattern that is anchored only at the start, so the button's label
 * may go on after it, but a name with brackets would be read as pattern syntax.
 */
async function openSection(name: string, as = 'E1001') {
  const app = await openApp({ as, route: 'investmentDashboard' })
  await button(new RegExp(`^${name}`)).click()
  return app
}

/**
 * Waits until the form shows the type, so that callers do not type into a form that is still
 * changing.
 */
async function addProof(type: string) {
  await button('Add proof', group(type)).click()
  await expect.element(field('Investment type')).toHaveValue(type)
}

/**
 * The device hands out whatever file it holds when the button is tapped, so the file is set first.
 * The default name has two dots and a capital extension to show what the upload keeps of it.
 */
function attach(label = 'Attach the proof', file = new File(['proof'], 'receipt.final.PDF')) {
  fakeDevice.file = file
  return button(new RegExp(`^${label}`)).click()
}

/**
 * YES and NO are taken for radio answers, whatever the label; other values go to a list or a text
 * field.
 */
async function enter(label: string, value: string) {
  if (value === 'YES' || value === 'NO')
    return page.getByRole('radiogroup', { name: label }).getByLabelText(value).click()
  // Reads the element at once, without waiting, so the field must already be on the page.
  const isList = field(label).element() instanceof HTMLSelectElement
  return isList ? field(label).selectOptions(value) : field(label).fill(value)
}

/**
 * Old toasts go first, so that a message expected after the press cannot be one left over from an
 * earlier step.
 */
async function press(name: string) {
  clearToasts()
  await button(name).click()
}

const onlyHouse = 'Is this the only house that you own?'

// A row gives what is typed under each label, the part of the request that must follow, and the
// labels left empty. A comma in the share is a decimal mark, 33,333 becoming 33.333, but in a
// salary it groups digits, 5,000 becoming 5000. The untouched professional tax is sent as the 0 in
// 5000,0,200. For house property, 900 less 100 is 800, less 30% is 560, and less 600 of interest
// gives -40.
test.each<[section: string, type: string, typed: Record<string, string>, sent: object, left?: string[]]>([
  [
    'Savings',
    'Life insurance premium',
    { Amount: '1200.50', 'Policy number': 'P-7' },
    { DeclaredAmount: '1200.50', PolicyNumber: 'P-7' },
  ],
  [
    'Savings',
    'Housing loan principal',
    { Amount: '900', 'Possession date': '2024-03-05', 'Share %': '33,333' },
    { PossesionDate: '05/03/2024', SharePercentage: '33.333' },
  ],
  [
    'House rent paid',
    'Rent paid in the year',
    {
      'Metro/Non Metro': 'Non Metro',
      Amount: '8000',
      "Landlord's name": 'Asha',
      "Landlord's address": 'Pune',
    },
    { OptionNo: 40, LandlordName: 'Asha', RentedAddressPath: '1_demo_e1004_m_.pdf' },
  ],
  ['Disability', 'Own disability (80U)', { 'Select Any': '2' }, { OptionNo: 2, DeclaredAmount: '125000' }],
  [
    'Disability',
    'Treatment of a specified disease (80DDB)',
    { Disease: 'Haemophilia', 'Select Any': '1', Amount: '31000' },
    { DiseaseID: 3, DeclaredAmount: '31000' },
  ],
  [
    'Interest on loans',
    'First home loan (80EE)',
    {
      [onlyHouse]: 'YES',
      'Is the loan at most ₹35 lakh?': 'YES',
      'Is the house worth at most ₹50 lakh?': 'YES',
      'Date of the loan agreement': '2017-02-01',
      Amount: '70',
    },
    { Answers: expect.arrayContaining([{ DQ_ID: 5203, Answer: '01/02/2017' }]) },
  ],
  [
    'Interest on loans',
    'Affordable housing loan (80EEA)',
    {
      [onlyHouse]: 'YES',
      'Is its stamp duty value at most ₹45 lakh?': 'YES',
      'Is the house in a metro city?': 'NO',
      'Date of the loan agreement': '2021-02-01',
      Amount: '70',
      'Loan sanction date': '2021-01-09',
    },
    { LoanSanctionDate: '09/01/2021', Answers: expect.arrayContaining([{ DQ_ID: 5302, Answer: '0' }]) },
  ],
  [
    'Previous employer',
    'Income from the previous employer',
    { 'Gross salary': '5,000', 'Income tax deducted': '200' },
    { PreviousEmployerAmounts: '5000,0,200' },
    ['Professional tax'],
  ],
  [
    'House property',
    'Interest on the housing loan',
    { 'Annual rent': '900', 'Municipal tax': '100', 'Interest paid to the second lender': '600' },
    { DeclaredAmount: '-40', SecondLenderInterest: '600' },
    ['Interest paid to the first lender'],
  ],
  [
    'Leave travel',
    'Leave travel voucher',
    {
      'Invoice number': 'INV-1',
      'Invoice date': '2026-11-02',
      'Supplier name': 'Shop',
      'Supplier GSTIN': '22AAAAA0000A1Z5',
      'Description of goods': 'Others',
      Others: 'Luggage',
      'Base amount': '12345',
      'GST percent': '12',
      'Payment mode': 'UPI',
      'Payment date': '2026-11-03',
      'Number of dependants, with you': '2',
    },
    { GSTAmt: '1481', DeclaredAmount: '13826', InvoiceDate: '02/11/2026', Othersifany: 'Luggage' },
  ],
])(
  '%s: %s is saved, reopened and updated with nothing lost',
  async (section, type, typed, sent, left = []) => {
    // The employee's code is part of the stored file names, so the names expected in the table and
    // below depend on E1004.
    const { suite } = await openSection(section, 'E1004')
    await addProof(type)
    // Entries come in the order in which the row lists them, so a choice that opens another field,
    // such as a YES before the amount, has to be listed before that field.
    for (const [label, value] of Object.entries(typed)) await enter(label, value)
    // Rent needs the landlord's address proved by a second document, without which saving is
    // refused.
    if (section === 'House rent paid') await attach('Address proof')
    await attach()
    // The stored name stands here once the document has been taken in, so the save that follows
    // does not run ahead of it.
    await expect.element(group('Proof document')).toHaveTextContent('_demo_e1004_m_.pdf')
    await press('Save proof')
    // Nothing is typed after reopening. What the update sends can therefore come only from the
    // saved entry, and a field lost on the way back would show.
    await button('Edit', group(type)).click()
    await expect.element(button('Update proof')).toBeVisible()
    // A field left empty may have been sent as 0, yet it has to reopen empty and not as a typed
    // zero.
    for (const label of left) await expect.element(field(label)).toHaveValue('')
    await press('Update proof')
    await sees('Proof updated')

    // The amount is set apart because its text may differ between the two requests, as 1200.50 and
    // 1200.5 do; it is compared as a number below. Every other field must return unchanged under
    // the id of the saved entry.
    const { DeclaredAmount, ...saved } = suite.last('saveProofEntry')
    expect(suite.last('saveProofEntry')).toMatchObject(sent)
    expect(suite.last('updateProofEntry')).toMatchObject({ ...saved, ProofEntryId: 101 })
    expect(Number(suite.last('updateProofEntry').DeclaredAmount)).toBe(Number(DeclaredAmount))
  },
)

test('View shows the file that will be saved, and another type starts empty', async () => {
  const { suite } = await openSection('Proofs and batches')
  await button('Edit', group('Life insurance premium')).click()
  // Focus moves to the heading only after the form has opened, hence the poll.
  await expect.poll(() => document.activeElement?.textContent?.trim()).toBe('Edit proof')
  await expect.element(field('Policy number')).toHaveValue('LP-204518')
  await button('View investment-receipt.pdf').click()
  // The whole list is compared, so the stored file must have been opened once and nothing else.
  await expect.poll(() => fakeDevice.opened).toEqual(['/suite/files/stored/investment-receipt.pdf'])

  await button('Remove investment-receipt.pdf').click()
  await button('Remove').click()
  // With its document removed and no flag set, the entry may not be updated.
  await press('Update proof')
  await sees('Please attach the proof, or flag the entry.')
  await attach()
  await button('View receipt.final.PDF').click()
  // A file that was just chosen opens from the device, since the entry does not hold it yet.
  await expect.poll(() => fakeDevice.opened.at(-1)).toBe('file:///receipt.final.PDF')
  const [upload] = suite.asked('')
  // The chosen name receipt.final.PDF is replaced, and only the part after the last dot survives,
  // with its capitals.
  expect(upload!.body.file.name).toBe('DEMO_e1001_M_.PDF')
  expect(upload!.query).toMatchObject({
    ModuleName: 'Image/2026-2027',
    IsOriginalFileName: 'True',
    TokenValue: 'DEMO',
  })

  await button('Choose another type').click()
  await button('Discard').click()
  // Discarding leaves no type selected, so the save is stopped by the missing type and not by
  // leftovers of the earlier proof.
  await press('Save proof')
  await sees('Please select an investment type.')
  await field('Investment type').fill('health')
  await page.getByRole('option', { name: /Health insurance premium/ }).click()
  // Neither the policy number nor the attached file may pass from the discarded proof to the new
  // type.
  await expect.element(field('Policy number')).toHaveValue('')
  await expect.element(button(/^Attach the proof/)).toBeVisible()
  // The health insurance proof was opened but never saved, so its section must still count nothing
  // as sent.
  navigate('investmentDetails')
  await expect
    .element(page.getByRole('region', { name: 'Totals' }))
    .toHaveTextContent(/80D.*Proofs sent\s*₹0/)
})

test('a proof that is half filled in goes only by the word of the user', async () => {
  await openSection('Savings')
  await addProof('Public provident fund')
  await field('Amount').fill('700')
  await page.getByText(/^Not submitted yet/).click()
  const edit = button('Edit', group('Life insurance premium'))
  // Opening another entry would overwrite the form, so the app asks first. Keep leaves the draft
  // of 700 as it is.
  await edit.click()
  await button('Keep').click()
  // A batch holds saved entries only, so the app refuses to submit while a draft would silently be
  // left behind.
  await press('Submit batch')
  await sees('What you have entered under “New proof” has not been saved.')
  await button('Close', dialog).click()
  await page.getByText('New proof').click()
  await expect.element(field('Amount')).toHaveValue('700')
  await page.getByText(/^Not submitted yet/).click()
  await edit.click()
  // The same question answered the other way drops the draft and goes on to the entry that was
  // asked for.
  await button('Discard').click()
  await expect.element(field('Policy number')).toHaveValue('LP-204518')
})

test('a proof that waits after the phone has ended the app stands under its own type alone', async () => {
  await openSection('Savings')
  await addProof('Public provident fund')
  await field('Amount').fill('45000')
  // Restarts as the same employee on the same route, so that the draft is the only thing in
  // question.
  const again = () => startAgain({ as: 'E1001', route: 'investmentDashboard' })
  await again()
  await button(/^Proofs and batches/).click()
  // Opened without a type, the form takes up the waiting draft together with its type.
  await expect.element(field('Investment type')).toHaveValue('Public provident fund')
  await expect.element(field('Amount')).toHaveValue('45000')

  await again()
  await button(/^Savings/).click()
  // Opened for another type, the form must start empty instead of showing 45000 under the wrong
  // name.
  await addProof('Life insurance premium')
  await expect.element(field('Amount')).toHaveValue('')
  navigate('investmentDetails')
  // Looking at the other type must not have erased the draft, which returns under its own type.
  await addProof('Public provident fund')
  await expect.element(field('Amount')).toHaveValue('45000')
})

test('a proof that was not saved before the window closed says so, and goes into no other year', async () => {
  // Only the date is faked; timers keep running, so waiting and polling still work. The moment is
  // the afternoon of the last day of the financial year.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-03-31T16:30:00+05:30') })
  const { suite } = await openSection('Savings')
  await keepSignedIn(suite)
  await addProof('Public provident fund')
  await field('Amount').fill('23456')
  // Sixteen hours after 16:30 on 31 March it is 08:30 on 1 April, so the draft belongs to a year
  // that has ended.
  await comeBack(suite, 16 * 60)
  await sees('Your changes were not submitted in time.')
  // The new year's window is open.
  await page.getByText('New proof').click()
  await expect.element(field('Investment type')).toHaveValue('')
})

test('a NO closes the amount, and a wrong GST percent leaves the totals', async () => {
  await openSection('Interest on loans')
  await addProof('First home loan (80EE)')
  // One NO rules out the deduction, so the amount is closed at once and not only refused on
  // saving.
  await enter(onlyHouse, 'NO')
  await sees('This deduction is not open to you')
  await button('Ok').click()
  await expect.element(field('Amount')).toBeDisabled()

  await button('Choose another type').click()
  await button('Discard').click()
  await field('Investment type').fill('travel voucher')
  await page.getByRole('option', { name: /^Leave travel voucher/ }).click()
  await field('Base amount').fill('25')
  await field('GST percent').fill('18')
  // 18% of 25 is 4.5, rounded to 5, for a total of 30. The 30% is out of range and must leave
  // these figures alone; counted in, it would have changed both.
  await field('GST percent').fill('30')
  await sees('GST percent cannot be less than 12 and greater than 28')
  await button('Ok').click()
  await expect.element(page.getByRole('main')).toHaveTextContent(/GST amount\s*₹5\s*Total amount\s*₹30/)
})

test('the address proof is checked, and a phone asks for its permission first', async () => {
  await openSection('House rent paid')
  await addProof('Rent paid in the year')
  // The landlord and the kind of city are already known for this employee, so a new proof starts
  // with them filled in.
  await expect.element(field("Landlord's name")).toHaveValue('Suresh Gokhale')
  await expect.element(field('Metro/Non Metro')).toHaveDisplayValue(/Non Metro/)
  // Each file breaks one rule only: the first is small but of a wrong type, the second has an
  // accepted type but 1,100,000 bytes, which is over 1 MB.
  for (const [file, refusal] of [
    [new File(['x'], 'lease.txt'), 'Please choose a file of up to 1 MB of these types: JPG'],
    [new File([new Uint8Array(1_100_000)], 'lease.pdf'), 'This file is too large'],
  ] as const) {
    await attach('Address proof', file)
    await sees(refusal)
    await button('Ok').click()
  }
  fakeDevice.become('android')
  Object.assign(fakeDevice, { maySaveFiles: false, version: '12' })
  await button('Take a photo', group('Address proof')).click()
  await sees('Please provide permission to access device storage and camera.')
  // The refusal has to come before the camera is asked for anything, so no photo choice may have
  // reached the device.
  expect(fakeDevice.photoChoice).toBeUndefined()
})

test('saved entries are flagged, submitted as a batch, tracked and discarded', async () => {
  const { suite } = await openSection('Savings')
  await addProof('Public provident fund')
  await field('Amount').fill('700')
  await page.getByRole('checkbox', { name: /^Flag/ }).click()
  // Cancelling the flag dialog must leave the box unticked, since the flag counts only once it is
  // confirmed.
  await button('Cancel').click()
  await expect.element(page.getByRole('checkbox', { name: /^Flag/ })).not.toBeChecked()
  await page.getByRole('checkbox', { name: /^Flag/ }).click()
  await button('Flag', dialog).click()
  // The entry reaches the suite but the answer does not, so the app has to find out by itself that
  // the proof was saved.
  suite.trouble('saveProofEntry', { isLost: true })
  await press('Save proof')
  await expect.element(group('Public provident fund')).toHaveTextContent(/No document\s*Flagged/)
  await button('Flag', group('Life insurance premium')).click()
  await button('Flag', dialog).click()
  await expect.element(group('Life insurance premium')).toHaveTextContent('Flagged')
  // Flagging from the list sends the entry's other fields along with the flag, as the policy
  // number shows.
  expect(suite.last('updateProofEntry')).toMatchObject({ PolicyNumber: 'LP-204518', IsFlagged: true })

  await press('Submit batch')
  await expect.element(dialog).toHaveTextContent(/₹700.*₹18,000.*₹12,000/)
  // These two have to be ticked to go into the batch, whereas the life insurance premium goes
  // without a tick. All three leave, so the list is empty afterwards.
  for (const name of ['Public provident fund', 'Tuition fees'])
    await dialog.getByRole('group', { name }).getByLabelText('Submit').click()
  await press('Continue')
  // The declaration must be ticked before the batch can be accepted.
  await expect.element(button('Accept')).toBeDisabled()
  await dialog.getByRole('checkbox').click()
  await press('Accept')
  await sees('No saved entries')
  await expect.element(button('Submit batch')).toBeDisabled()

  history.back()
  // The total takes in the batch just sent, 700 + 18,000 + 12,000 = 30,700, on top of what was
  // sent before.
  await expect
    .element(page.getByRole('region', { name: 'Totals' }))
    .toHaveTextContent(/Proofs sent\s*₹92,700/)
  await button('Status', group('Tuition fees')).click()
  await expect
    .element(dialog)
    .toHaveTextContent(/Submitted\s*Today.*Partially Verified.*The bus fee of ₹3,000 does not count/)
  navigate('addProof')

  await press('Batches')
  // The new batch is found by its amount of ₹700, as its number is not known beforehand.
  const batch = dialog.getByRole('region').filter({ hasText: '₹700' })
  // Not every batch can be discarded: B-4 must not offer it, while the new batch does.
  await expect
    .element(button('Discard', dialog.getByRole('region', { name: /Batch B-4/ })))
    .not.toBeInTheDocument()
  await button('Status', batch).click()
  // The tracking dialog opens while the batch list is still there, so it is addressed by name.
  const tracking = page.getByRole('dialog', { name: 'Batch Tracking' })
  await expect.element(tracking).toHaveTextContent(/Declared.*Submitted/)
  await button('Close', tracking).click()
  await button('Discard', batch).click()
  // Here too the answer is lost although the discard went through. The batch has to vanish, and
  // its three entries return to the unsubmitted ones.
  suite.trouble('discardProofBatch', { isLost: true })
  await button('Discard', page.getByRole('dialog', { name: /^Are you sure/ })).click()
  await expect.element(batch).not.toBeInTheDocument()
  await sees('Not submitted yet (3)')
})

test('nothing counts as sent for an empty answer, nor for a proof that was added elsewhere', async () => {
  const { suite } = await openSection('Savings')
  await addProof('Public provident fund')
  await field('Amount').fill('700')
  await page.getByRole('checkbox', { name: /^Flag/ }).click()
  await button('Flag', dialog).click()
  // Holds the answer back until `lose` is called and then lets it fail, which leaves time to
  // change the saved entries in between.
  const lose = suite.hold('saveProofEntry', { status: 504 })
  await press('Save proof')
  // The request must have arrived before the other entry is planted, or the app might already know
  // that entry when it saves.
  await expect.poll(() => suite.asked('saveProofEntry')).toHaveLength(1)
  const company = suite.company('DEMO')
  const { saved } = yearOf(company, findPerson(company, 'E1001')!)
  const { InvestmentTypeId } = suite.last('saveProofEntry')
  // The planted entry has the same type and is flagged too, but its amount is 5000 instead of 700.
  // The app must not take it for the proof it was saving.
  saved.unshift({ ProofEntryId: 900, InvestmentTypeId, DeclaredAmount: 5000, IsFlagged: true })
  lose()
  await told(/know yet whether it has arrived/, 'Retry')
  await sees('Proof saved')

  await press('Submit batch')
  await press('Continue')
  await dialog.getByRole('checkbox').click()
  suite.trouble('submitProofBatch', { status: 504 })
  // After the failed submission the app looks again and gets an empty answer. That must not pass
  // for a list without entries, which would make the batch seem sent.
  suite.trouble('getInvestmentDeclarationData', { reply: null })
  await press('Accept')
  await told('It has not arrived. Please try again.', 'Retry')
  // Four entries were waiting: two from the start, the planted one and the new one. The retry
  // sends the only one with a document, which leaves three.
  await sees('Not submitted yet (3)')
})

/** A company may keep the scheme's amount apart from its bills. */
const withCashVoucher = (suite: Suite) =>
  suite.alter('getInvestmentDeclarationData', ({ collectionData }) => {
    // Only the reply is altered, so the company's own data keeps its single voucher type.
    const travel = collectionData.find(
      ({ SectionName }: { SectionName: string }) => SectionName === 'Leave travel',
    )
    const [voucher] = travel.investmentTypes
    const cash = {
      InvestmentTypeId: 62,
      InvestmentDesc: 'Cash voucher',
      Invest_Type_Code: 'Cash',
      FieldType: 'z',
    }
    // The copy keeps the voucher's other fields; id, name, code, field type and amount are its own
    // because they are spread or written last.
    travel.investmentTypes.push({ ...voucher, ...cash, DeclaredAmount: 23_600 })
    travel.totalDeclaredValue = 23_600
  })

test.each([
  [
    'E1001',
    'Cash voucher',
    'Attaching any document here, is not required. Enter the bill under “Leave travel voucher”.',
  ],
  ['E1002', 'Leave travel voucher', 'You are not eligible for Special Cash Voucher LTA scheme'],
])('%s is told why the %s takes no proof', async (as, type, reason) => {
  const { suite } = await openApp({ as, route: 'investmentDashboard', prepare: withCashVoucher })
  await button(/^Leave travel/).click()
  await button('Add proof', group(type)).click()
  await sees(reason)
  // The refusal must come before the form is prepared, so its configuration is never requested.
  expect(suite.asked('getInvestmentConfiguration')).toEqual([])
})

/** What has no document yet stays. */
async function submitBatch() {
  // Callers need exactly one saved entry without a document. E1001 starts with one, so any proof
  // added with a document goes into the batch and the count ends at 1.
  await press('Submit batch')
  await press('Continue')
  await dialog.getByRole('checkbox').click()
  await press('Accept')
  await sees('Not submitted yet (1)')
}

test('whose bill is declared beside its voucher is asked for no second amount', async () => {
  const prepare = (suite: Suite) => {
    withCashVoucher(suite)
    const company = suite.company('DEMO')
    const { saved } = yearOf(company, findPerson(company, 'E1001')!)
    // The bill under the ordinary voucher is for 23,600, the same amount that is declared under
    // the cash voucher, so the two cover each other.
    saved.push({ ProofEntryId: 900, InvestmentTypeId: 61, DeclaredAmount: 23_600, File_Path: 'bill.pdf' })
  }
  const { suite } = await openApp({ as: 'E1001', route: 'investmentDashboard', prepare })
  await button(/^Proofs and batches/).click()
  await submitBatch()
  // A dialog that is still to come would also be absent now, so the check waits until the app has
  // settled.
  await untilCalm(suite)
  await expect.element(dialog).not.toBeInTheDocument()
})

test('whoever proves what was declared but not submitted is led to submit it', async () => {
  await openSection('Previous employer')
  await button('Declare investments').click()
  await field('Amount').fill('360000')
  await sees('The tax that was deducted goes under “Add proof”.')
  await addProof('Income from the previous employer')
  // The declared amount is carried into the proof although the declaration itself has not been
  // submitted.
  await expect.element(field('Gross salary')).toHaveValue('360000')
  await field('Income tax deducted').fill('8000')
  await attach()
  await press('Save proof')
  await submitBatch()
  // Sending the proofs does not submit the declaration, so the app leads on to that step.
  await sees('Your declaration is not submitted yet.')
  await press('Submit')
  await dialog.getByRole('checkbox').click()
  await press('Accept')
  await button('Close', page.getByRole('dialog', { name: 'Form 12BB' })).click()
  await button(/^Previous employer/).click()
  await expect
    .element(group('Income from the previous employer'))
    .toHaveTextContent(/₹3,60,000.*Income tax deducted\s*₹8,000/)
})

test('the new regime takes only the previous employer, also while the dashboard fails', async () => {
  const { suite } = await openSection('Previous employer', 'E1003')
  await addProof('Income from the previous employer')
  await field('Gross salary').fill('1000')
  // Typing appends to the field, which makes 1000.50. It has to be refused, not rounded or read as
  // 100050.
  await userEvent.type(field('Gross salary'), '.50')
  await press('Save proof')
  await sees('Please enter a whole number with at most 10 digits.')
  await field('Gross salary').fill('1000')
  await attach()
  await press('Save proof')
  await sees('Not submitted yet (1)')

  await page.getByText('New proof').click()
  await field('Investment type').fill('tuition')
  await page.getByRole('option', { name: /Tuition/ }).click()
  await sees('Payroll needs no proofs from you.')
  await button('Ok').click()

  // The refusal must also hold when the current figures cannot be loaded.
  suite.trouble('getInvestmentDeclarationData', { status: 500 })
  navigate('investmentDashboard')
  await sees('The latest figures did not load')
  await button(/^Health insurance/).click()
  await button('Add proof').click()
  await sees('Payroll needs no proofs from you.')
  // Only the valid proof was sent; the broken amount and the refused types were stopped before any
  // request.
  expect(suite.asked('saveProofEntry')).toHaveLength(1)
})

test('the new regime, once submitted in the simulator, refuses proofs and leaves earlier ones out of a batch', async () => {
  const refusal = 'You cannot add a proof for this investment under the new tax regime.'
  const { suite } = await openApp({ as: 'E1001', route: 'taxSimulator' })
  await page.getByRole('radio', { name: 'New regime' }).click()
  await button(/^Self-declaration/).click()
  await press('Accept')
  await press('Submit regime')
  // Waits until the new regime counts as the present one, since the refusals below depend on it.
  await expect.element(page.getByRole('radio', { name: /New regime Your present/ })).toBeChecked()
  navigate('investmentDashboard')
  await button(/^Health insurance/).click()
  await press('Add proof')
  await sees(refusal)
  await press('Ok')

  navigate('investmentDashboard')
  await button(/^Previous employer/).click()
  await addProof('Income from the previous employer')
  await field('Gross salary').fill('1000')
  await attach()
  await press('Save proof')
  // Two earlier entries and the new one wait together, but only the new one may go into the batch.
  await sees('Not submitted yet (3)')
  await press('Submit batch')
  await expect.element(dialog).toHaveTextContent(/Gross salary\s*₹1,000/)
  await press('Continue')
  await dialog.getByRole('checkbox').click()
  await press('Accept')
  await sees(/No amount is declared yet for Income from the previous employer\./)
  await press('Declare it')
  // The amount starts empty, so the 1,000 from the proof is not declared on the user's behalf.
  await expect.element(group('Income from the previous employer').getByLabelText('Amount')).toHaveValue('')
  history.back()
  await page.getByText('Not submitted yet (2)').click()

  // The two entries left belong to the old regime, so neither submitting nor flagging them is
  // allowed any more.
  for (const refused of [button('Submit batch'), button('Flag', group('Life insurance premium'))]) {
    clearToasts()
    await refused.click()
    await sees(refusal)
    await press('Ok')
  }
  // The one request is the batch for the previous employer; the refused attempt sent nothing.
  expect(suite.asked('submitProofBatch')).toHaveLength(1)
})

test('a proof whose answer got lost is saved once', async () => {
  const { suite } = await openSection('Savings', 'E1002')
  await addProof('Life insurance premium')
  await enter('Amount', '1200')
  await enter('Policy number', 'P-7')
  await attach()
  suite.trouble('saveProofEntry', { isLost: true })
  await press('Save proof')
  await sees('Not submitted yet (1)')
  // The app must look for the entry after the lost answer instead of sending it again, which would
  // save it twice.
  expect(suite.asked('saveProofEntry')).toHaveLength(1)
})
