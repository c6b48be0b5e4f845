/*
 * Walks through the honorarium screens in a browser, from requesting a course to claiming for it
 * once it is approved. The tests start from startAllowance, most of them keeping the suite it
 * returns, which stands in for the servers: it can hold back or alter answers, and it records what
 * was asked. They check both what the page shows and what was sent, since a field that is hidden
 * on screen could still slip into a save.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Address } from '#frame/pages'
import { allowanceIds } from '#suite/claims/allowances/types'
import { claimsOf, fileClaim } from '#suite/claims/store'
import { findPerson } from '#suite/company'
import { decide } from '#suite/requests'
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
import { fill, told } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { button, field, marks, sees } from '#tests/taps'

/**
 * Serves as the name of the screen to start and as the beginning of the title under which the
 * filed request is opened.
 */
const request = 'Honorarium Request'
/**
 * The save of a claim; requests for a course are saved under another name.
 */
const key = 'save_honorarium_claim'

/**
 * The type goes first, because the course field refuses to work without one. Twelve letters are
 * enough to bring up the options, and the full name then picks the right one.
 */
async function pick(type: string, course: string) {
  await page.getByRole('radio', { name: type }).click()
  await field('Course Name').fill(course.slice(0, 12))
  await page.getByRole('option', { name: course }).click()
}

/**
 * Read in the order of the page, so comparing the whole list also catches a field that is out of
 * place or shouldn't be there.
 */
const labels = () =>
  [...document.querySelectorAll('main .form-floating > label')].map(label => label.textContent)
const dates = ['Passing Date', 'Date of Fees Paid']

// A row holds the type, the course, the period to fill in, what the request then reads and the
// fields of the later claim. A day entered as 2027-01-05 is read back as 05/01/2027. Membership
// renewal fills in no period, so only its label is looked for.
test.each([
  [
    'New',
    'Certified Credit Analyst',
    { 'Proposed Exam Month': 'February 2027' },
    'February 2027',
    ['Date of Exam', ...dates, 'Course Fee', 'Expenses on Books'],
  ],
  [
    'Course Fee Renewal',
    'Anti-Money Laundering Specialist',
    { 'Course Fee Renewal Date': '2027-01-05' },
    '05/01/2027',
    ['Date of Renewal', ...dates, 'Course Fee', 'Expenses on Books'],
  ],
  [
    'Membership Fee Renewal',
    'Guild of Risk Managers',
    {},
    'Membership Renewal Date',
    ['Date of Renewal', ...dates, 'Course Fee / Renewal Fees'],
  ],
  [
    'Maintenance',
    'Chartered Wealth Planner',
    { 'Maintenance fees for year': '2027' },
    '2027',
    ['Course Fee'],
  ],
])(
  'a course of the type %s is requested, and once approved laid out for its claim',
  async (type, course, period, read, fields) => {
    const { suite } = await startAllowance(request)
    await pick(type, course)
    await fill(period)
    await sees('HR Manager')
    // Looked at before the disclaimers are accepted, as it is their acceptance that enables the
    // button.
    await expect.element(button('Submit')).toBeDisabled()
    await acceptDisclaimers()
    await button('Submit').click()
    await savedAs(/Your request has been submitted/)
    await onClaim(`${request} 5001`, 'Details')
    await expect
      .element(part('Claim Details'))
      .toHaveTextContent(new RegExp(`${type}.*${course}.*${read}`, 's'))

    const bank = suite.company('AMBRA')
    // The approval is made directly in the simulated bank, on the claim filed last, before the
    // claim screen is opened and asks for the granted courses.
    decide(bank, claimsOf(bank).at(-1)!.requestId!, { status: 'Approved', by: 'M1001' })
    history.back()
    await openType('Honorarium')
    await fill({ 'Course Name': course })
    // Polled, because the fields depend on the course that has just been filled in.
    await expect.poll(labels).toEqual(['Course Name', 'Receipt No./Invoice No', ...fields])
    // Membership renewal is the one type without the honorarium block.
    expect(part('Course').element().textContent.includes('Honorarium Amount')).toBe(
      type !== 'Membership Fee Renewal',
    )
    expect(part('Course').element().textContent.includes('Maintenance Fee for year')).toBe(
      type === 'Maintenance',
    )
  },
)

test('another request is not taken for the one that got lost on its way', async () => {
  const { suite } = await startAllowance(request)
  await pick('Membership Fee Renewal', 'Guild of Risk Managers')
  await acceptDisclaimers()
  // Holds the save until lose is called, which then answers it with a 504.
  const lose = suite.hold('save_honorarium_request', { status: 504 })
  await button('Submit').click()
  // The save must be under way before the other request is filed, or the two wouldn't overlap.
  await expect.poll(() => suite.asked('save_honorarium_request')).toHaveLength(1)
  const bank = suite.company('AMBRA')
  // Same employee and same claim type, but another course: a page that looked only for a new
  // request would take this one for its own.
  fileClaim(bank, findPerson(bank, 'E1001')!, {
    typeId: allowanceIds.HonorariumRequest,
    vouchers: [{ ClaimSubTypeID: '15501', ClaimDate: '2026-12-29', BillAmount: '0', ClaimAmount: '0' }],
    isSubmit: true,
    details: { CourseId: 2 },
  })
  lose()
  // The page must admit that it doesn't know, instead of reporting success on the strength of the
  // other request.
  await sees(/know yet whether it has arrived/)
  await button('Retry').click()
  await savedAs(/Your request has been submitted/)
})

test('a request that has waited goes out with its month, though the months come last', async () => {
  const { suite } = await startAllowance(request)
  await pick('New', 'Certified Credit Analyst')
  await fill({ 'Proposed Exam Month': 'February 2027' })
  // Opens the same address again for the same employee, so the month has to come from what was
  // kept of the form.
  await startAgain({ as: 'E1001', company: 'AMBRA', suite, route: location.hash.slice(1) as Address })
  // Held before Submit is clicked and released after it, so the click happens while the list of
  // months is still unanswered.
  const tellMonths = suite.hold('bindMonthYearHonorarium')
  await acceptDisclaimers()
  await button('Submit').click()
  tellMonths()
  await savedAs(/Your request has been submitted/)
  expect(sentClaim(suite, 'save_honorarium_request').MonthID).toBeTruthy()
})

// Goes through the refusals in turn on one form; the check that no save was asked for covers them
// together.
test('a request needs its type, a picked course and an open period', async () => {
  const { suite } = await startAllowance(request)
  await field('Course Name').click()
  await told('Please select course type first!')
  // Done early, so that the later clicks on Submit reach the checks of the form and aren't stopped
  // by a disabled button.
  await acceptDisclaimers()
  await pick('New', 'Certificate in Microfinance')
  await told('This course is no longer recognised by the bank.')
  // A typed name that matches no course must be marked at the field when submitting.
  await field('Course Name').fill('Astrology')
  await button('Submit').click()
  await marks('“Astrology” is not in the list.')

  await pick('Maintenance', 'Certified Fraud Examiner')
  await told('You Have Already Applied For The Maintenance Fees.')
  await button('Submit').click()
  await marks('Please select Proposed Exam Month/ Membership Renewal Month.')
  // Clearing must also take away the details of the course, here the body that conducts it.
  await button('Clear the course').click()
  await expect.element(page.getByText('Systems Audit Council', { exact: false })).not.toBeInTheDocument()
  expect(suite.asked('save_honorarium_request')).toEqual([])

  await button('View Reimbursement').click()
  await expect.element(page.getByRole('dialog', { name: 'Reimbursements' })).toHaveTextContent('Claim Id 821')
})

test.each([
  ['Honorarium', () => fill({ 'Course Name': 'Diploma in Treasury' })],
  [request, () => pick('New', 'Certified Credit Analyst')],
])('%s: back asks first once a course is chosen', async (name, choose) => {
  await startAllowance(name)
  await choose()
  // Takes the last match, as more than one button may answer to this name.
  await button('Back').last().click()
  await button('Keep').click()
  await expect.element(field('Course Name')).not.toHaveValue('')
  await button('Back').last().click()
  await button('Discard').click()
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
})

test('a course with a bond takes two documents, each removed by itself', async () => {
  const { suite } = await startAllowance('Honorarium')
  await fill({ 'Course Name': 'Diploma in Treasury' })
  await upload('Upload', 'wrong.pdf')
  // The tokens expire between the two uploads, so the second has to succeed in spite of that.
  suite.expireTokens()
  await upload('Bond Upload', 'bond.pdf')
  // Removing the receipt must leave the bond in place; the two are kept separately.
  await button('Remove wrong.pdf').click()
  await expect.element(button('Remove bond.pdf')).toBeVisible()
  // Several values break a rule on purpose: passing one day before the exam, fees paid after
  // today, a bond that expires on its own date, and a fee 0.01 above the limit, which makes the
  // actual amount required.
  await fill({
    'Receipt No./Invoice No': 'TR-88',
    'Passing Date': '2026-10-11',
    'Date of Fees Paid': '2026-12-27',
    'Date of Exam': '2026-10-12',
    'Course Fee': '40000.01',
    'Expenses on Books': '999.99',
    'Date of Bond': '2026-11-05',
    'Bond Expiry Date': '2026-11-05',
  })
  await sees('The fee is above the limit of this course: ₹40,000')
  // The fee and the books come to 41,000, and the honorarium of the course adds the other 15,000.
  await expect.element(page.getByRole('status', { name: 'Total' })).toHaveTextContent('₹56,000')
  await acceptDisclaimers()
  await button('Submit').click()
  for (const fault of [
    /before the exam/,
    /after today/,
    /amount above 0/,
    /upload the receipt/,
    /expire after its date/,
  ])
    await sees(fault)
  await expect.element(part('Bond')).toHaveTextContent('This course needs a bond of two years.')
  // Puts the faults right one by one. The bond now runs from 5 November 2026 to 4 November 2028,
  // exactly two years with both days counted.
  await fill({
    'Passing Date': '2026-11-02',
    'Date of Fees Paid': '2026-09-01',
    'Actual Course Amount': '47200',
    'Bond Expiry Date': '2028-11-04',
  })
  await upload('Upload', 'receipt.pdf')
  // The upload is the latest call at this point; it carries the file alone and the sign-in token
  // in its header.
  const { body, headers } = suite.asked('').at(-1)!
  expect([Object.keys(body), headers.get('Authorization')]).toEqual([
    ['file'],
    expect.stringMatching(/^Bearer /),
  ])
  await button('Submit').click()
  await savedAs('Honorarium submitted successfully.')

  await onClaim('Honorarium 5001', 'Details')
  await expect.element(part('Claim Details')).toHaveTextContent(/12\/10\/2026.*₹56,000.*₹47,200.*₹7,200/s)
  await expect.element(part('Bond')).toHaveTextContent(/₹1,00,000.*04\/11\/2028.*two years/s)
  // The bond was the second upload and the receipt the third, after the removed one. A file's
  // content is its own name, which shows that neither document took the other's place.
  expect(await (await download(/^View 2_/)).file.text()).toBe('bond.pdf')
  expect(await (await download(/^View 3_/)).file.text()).toBe('receipt.pdf')
})

// With the amount missing, the bond is offered but not demanded by the form.
test("a bond can be handed in also where the course's record doesn't name it", async () => {
  const { suite } = await startAllowance('Honorarium', {
    prepare: suite =>
      suite.alter('bindCourseMaster', rows => rows.map((row: object) => ({ ...row, BondAmount: undefined }))),
  })
  await fill({
    'Course Name': 'Diploma in Treasury',
    'Receipt No./Invoice No': 'TR-88',
    'Date of Exam': '2026-10-12',
    'Passing Date': '2026-11-02',
    'Date of Fees Paid': '2026-12-01',
    'Course Fee': '4000',
  })
  await upload('Upload', 'receipt.pdf')
  await acceptDisclaimers()
  await button('Submit').click()
  // No bond date or file has been entered, so the form's own checks pass and the refusal comes
  // after them.
  await told('A document is missing.')
  await upload('Bond Upload', 'bond.pdf')
  await fill({ 'Date of Bond': '2026-11-05', 'Bond Expiry Date': '2028-11-04' })
  // The day after the expiry is 2028-11-05, which is 24 whole months after 2026-11-05.
  await sees('24 months')
  await button('Submit').click()
  await savedAs('Honorarium submitted successfully.')
  expect(sentClaim(suite, key)).toMatchObject({ DateOfBond: '11/05/2026' })
})

// Gives the courses of all types one id, so looking a course up again by its id could find one of
// another type.
test("a course's maintenance is told from the course itself, also under the same id", async () => {
  await startAllowance('Honorarium', {
    prepare: suite =>
      suite.alter('bindCourseMaster', rows => rows.map((row: object) => ({ ...row, CourseId: 12 }))),
  })
  await fill({ 'Course Name': 'Chartered Wealth Planner' })
  await expect.element(part('Course')).toHaveTextContent(/Maintenance.*2025/s)
})

test('another course starts afresh, and what it hides is not sent', async () => {
  const { suite } = await startAllowance('Honorarium')
  // Done twice, as the warning must also come when the same course is picked again.
  for (const _ of ['first', 'again']) {
    await fill({ 'Course Name': 'Anti-Money Laundering Specialist' })
    await told('You have claimed this course already.')
  }
  await expect.element(field('Course Name')).toHaveValue('')

  await fill({
    'Course Name': 'Diploma in Treasury',
    'Date of Exam': '2026-10-12',
    'Expenses on Books': '500',
  })
  await upload('Bond Upload', 'bond.pdf')
  // Changing the course with entries on the form asks first: Keep restores the earlier course with
  // its entries, and Discard empties them.
  await fill({ 'Course Name': 'Information Systems Auditor' })
  await button('Keep').click()
  await expect.element(field('Course Name')).toHaveDisplayValue(/Diploma in Treasury/)
  await expect.element(field('Expenses on Books')).toHaveValue('500')
  await fill({ 'Course Name': 'Information Systems Auditor' })
  await button('Discard').click()
  await expect.element(field('Date of Renewal')).toHaveValue('')
  // The fees are filled in before the renewal date, to see that the later entry doesn't wipe the
  // earlier one.
  await fill({ 'Date of Fees Paid': '2026-10-01', 'Date of Renewal': '2026-10-13' })
  await expect.element(field('Date of Fees Paid')).toHaveValue('2026-10-01')
  // This date comes from the course's record and can't be changed. It lies before the renewal
  // date, which is allowed, as only a new course is held to the exam's day.
  await expect.element(field('Passing Date')).toHaveValue('2026-03-26')
  await expect.element(field('Passing Date')).toBeDisabled()
  await fill({ 'Course Name': 'Diploma in Treasury' })
  await button('Discard').click()
  // Back at the first course, the bond must be offered for upload again, not still hold the
  // discarded file.
  await expect.element(button(/^Bond Upload/)).toBeVisible()

  await fill({
    'Course Name': 'Chartered Wealth Planner',
    'Receipt No./Invoice No': 'W-1',
    'Course Fee': '7000',
  })
  await upload('Upload', 'receipt.pdf')
  await acceptDisclaimers()
  await button('Submit').click()
  await savedAs('Honorarium submitted successfully.')
  const sent = sentClaim(suite, key)
  expect(sent).toMatchObject({ YearId: '2025', TotalAppliedAmount: '8000.00' })
  // Maintenance has no dates, books or bond, and keys for them must be missing altogether, not
  // merely empty.
  expect(Object.keys(sent).filter(name => /Date|Bond|Books|Actual/.test(name))).toEqual([])
})
