/*
 * Walks through a scholarship application in a real page: the details, which become a draft on the
 * server, then the documents, the approvers and the declaration. The suite plays the server:
 * `asked` and `last` show what was requested, `trouble` makes replies fail or differ, and `hold`
 * keeps a reply back until it is released. Several tests depend on when a request is made, so the
 * order of typing, leaving a field and releasing a reply is part of what they check.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { untilCalm } from '#tests/calm'
import { expectLarge, menuEntry, openBank } from '#tests/pensioner'
import { choose, fill, region } from '#tests/profile'
import {
  applyFor,
  attach,
  consentAndSend,
  expectStep,
  fillDetails,
  onDocument,
  onRequest,
  openScholarships,
  saveDetails,
  startFor,
} from '#tests/scholarshipWalks'
import { button, card, marks, sees, told } from '#tests/taps'

const dialog = page.getByRole('dialog')
/**
 * Looked up at each use, so it finds the field in whichever dialog is open, also after one was
 * closed and another opened.
 */
const input = (label: string) => dialog.getByLabelText(label)

// One session for both children, since the limit at the end can only show once two applications
// exist.
test('an employee applies for two children, and no more', async () => {
  const { suite } = await openBank('E1002')
  await (await menuEntry('Scholarship')).click()
  await expect.element(region('My details')).toHaveTextContent(/Rahul Desai.*Shift Supervisor.*Camp, Pune/)
  await startFor('Isha Desai')
  await button('Next').click()
  await expect.element(input('Request type')).toHaveFocus()

  await choose('Request type', 'Renewal')
  // An account that the bank does not know is told and its number removed, so it cannot be carried
  // into the application.
  await fill("Child's account number", '40011122233')
  await told('This account is not with the bank.')
  await expect.element(input("Child's account number")).toHaveValue('')
  // The number is accepted with blanks between its groups, and the branch that belongs to it is
  // filled in and locked.
  await fill("Child's account number", '3001 1122 233')
  await expect.element(input('Branch code')).toHaveValue('00412')
  await expect.element(input('Branch code')).toBeDisabled()
  await fill('School or college', "St. Anne's School")
  // The course brings its duration and the previous qualification with it; neither is chosen by
  // hand here.
  await choose('Presently studying in', 'Class 10')
  await expect.element(input('Course duration')).toHaveDisplayValue(/1 year/)
  await expect.element(input('Previous qualification')).toHaveDisplayValue(/Class 9/)
  // Typed and not left, because the eligibility check is made only when the field loses the focus.
  // The next line would otherwise already find a request.
  await userEvent.type(input('Or percentage'), '85')
  expect(suite.asked('checkEligibility')).toEqual([])
  // Tuition alone is 0.01 above the 12,000 that can be claimed, so even the smallest excess is
  // noticed.
  await fill('Tuition fees', '12000.01')
  await fill('Books and stationery', '0.2')
  await expect.element(dialog).toHaveTextContent('The most that can be claimed is ₹12,000.')
  await expect.element(input('Hostel')).not.toBeInTheDocument()
  await fill('Tuition fees', '11000.1')
  await button('Next').click()
  await expectStep('Documents')
  await expect.element(page.getByRole('heading', { name: 'Apply for scholarship' })).toBeVisible()
  // Leaving the field asked once; the later fields and the step to the documents did not ask
  // again.
  expect(suite.asked('checkEligibility').map(({ query }) => query.PreviousYearPercentage)).toEqual(['85'])
  // The full stop and the apostrophe are gone from the school's name. The total is 11000.1 + 0.2,
  // sent as the text '11000.3', with no rounding error.
  expect(suite.last('submitTransaction')).toMatchObject({
    familyId: 4,
    calendarId: 2026,
    requestType: 2,
    instituteName: 'St Annes School',
    courseDuration: 1,
    previousYearCourseId: 11,
    totalAmt: '11000.3',
  })

  await attach('Mark sheet')
  await attach('Fee receipt of this year')
  // With one document still missing, the step must hold and name it.
  await button('Next').click()
  await marks('Please attach: Disability certificate')
  await attach('Disability certificate')
  await button('Next').click()
  await expect
    .element(region('Approvers'))
    .toHaveTextContent('Sanjay Kulkarni M1001 ( Level: 1 ) Gets the request first')
  // The chosen approver takes level 2, behind the one who gets the request first.
  await button('Neha Joshi').click()
  await expect.element(region('Approvers')).toHaveTextContent('P Neha Joshi E1012 ( Level: 2 )')
  await button('Submit').click()
  await marks('Please tick the declaration')
  await consentAndSend()
  await expect.element(card(/^Isha Desai/)).toHaveTextContent(/Renewal.*Under process.*₹11,000.30/)

  // Isha's request is already under way, so choosing her again is refused and the choice is
  // undone, which leaves the other child to be chosen.
  await button('Apply').click()
  await page.getByRole('radio', { name: /^Isha Desai/ }).click()
  await told('Scholarship is already applied for this child')
  await expect.element(page.getByRole('radio', { name: /^Isha Desai/ })).not.toBeChecked()
  await button('Close').first().click()
  await applyFor('Kabir Desai')
  await expect.element(card(/^Kabir Desai/)).toBeVisible()
  await sees('Scholarships are for two children at most.')
  await expect.element(button('Apply')).not.toBeInTheDocument()
})

test('too low marks close the application, unless they were corrected before the answer came', async () => {
  const { suite } = await openScholarships('E1002')
  await startFor('Kabir Desai')
  // A negative number is caught on the page, so leaving the field sends no request.
  await userEvent.type(input('Or percentage'), '-45{Tab}')
  await marks('Please enter a number that is not negative.')
  expect(suite.asked('checkEligibility')).toEqual([])
  await userEvent.clear(input('Or percentage'))
  // Held before the typing, so that the answer about 4 is still on its way when the marks are
  // corrected.
  const answer = suite.hold('checkEligibility')
  await userEvent.type(input('Or percentage'), '4{Tab}')
  // A grade and a percentage exclude each other: choosing one empties the other, so the held
  // answer now concerns marks that are no longer there.
  await choose('Grade', 'A')
  await expect.element(input('Or percentage')).toHaveValue('')
  answer()
  await untilCalm(suite)
  // The late answer has closed nothing, as the field can still be typed in. Now the percentage
  // empties the grade in turn.
  await userEvent.type(input('Or percentage'), '45')
  await expect.element(input('Grade')).toHaveValue('')
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
  // Leaving the field asks about 45. This answer concerns the marks that stand, so it does close
  // the application.
  await userEvent.tab()
  await told('this child is not eligible')
  await expect.element(dialog).not.toBeInTheDocument()
})

test('an application isn’t saved without its year where the years did not load', async () => {
  const { suite } = await openScholarships('E1002')
  await expect.element(button('Apply')).toBeVisible()
  // Set only after the page has loaded, so the failure meets the application and not the opening
  // of the list.
  suite.trouble('calenderList', { status: 500 })
  await startFor('Kabir Desai')
  await fillDetails()
  await button('Next').click()
  await told('The scholarship years did not load')
  // Retry fetches the years without losing the details, so Next can save at once.
  await button('Retry').click()
  await button('Next').click()
  await expectStep('Documents')
  expect(suite.last('submitTransaction').calendarId).toBe(2026)
})

test('an application waits for the list of its documents, and for its year, where these are refused', async () => {
  const { suite } = await openScholarships('E1002')
  await expect.element(button('Apply')).toBeVisible()
  suite.trouble('calenderList', { refuse: 'The years are being set up.' })
  // Refused more than once, so the step has to cope with a repeated failure.
  suite.trouble('getTransactionDocuments', { refuse: 'The list is being revised.', times: 2 })
  await startFor('Kabir Desai')
  await fillDetails()
  await button('Next').click()
  await told('The scholarship years did not load')
  await expect.element(dialog).toHaveTextContent('The years are being set up.')
  await button('Retry').click()
  await button('Next').click()
  await expectStep('Documents')
  await expect.element(dialog).toHaveTextContent('The list is being revised.')
  // A list that was refused is not taken for an empty one: the step stays where it is until the
  // documents are known. Waiting for calm makes sure that no late reply moves it on.
  await button('Next').click()
  await untilCalm(suite)
  await expectStep('Documents')
  await button('Retry').click()
  await button('Next').click()
  await marks('Please attach: Mark sheet')
})

// Here a reply with code 0 and a message means that there are no documents, and the step can be
// passed. The eligibility replies differ in shape, an object and a plain text, and both count as a
// yes. They are set in `prepare`, before the page makes its first requests.
test('an application needs no documents where the server names none, and any data say that the child may apply', async () => {
  await openScholarships('E1002', {
    prepare: suite => {
      suite.trouble('canApplyForScholarship', { reply: { code: 1, data: { status: 'Eligible' } }, times: 9 })
      suite.trouble('checkEligibility', { reply: { code: 1, data: 'Eligible' }, times: 9 })
      suite.trouble('getTransactionDocuments', { reply: { code: 0, message: 'No documents' }, times: 9 })
    },
  })
  await startFor('Kabir Desai')
  await saveDetails()
  await expect.element(dialog).toHaveTextContent('No documents')
  await button('Next').click()
  await expectStep('Preview')
})

// The size is checked anew at each stage, since every step draws its own content.
test('a pensioner applies in large text, with the donor mark and without the approvers’ entry', async () => {
  await openScholarships('P1001')
  await expect.element(region('My details')).toHaveTextContent(/Organ donor.*Sudha Bhatt/)
  await expect.element(button(/Approve\/Reject/)).not.toBeInTheDocument()
  await startFor('Nikhil Bhatt')
  await saveDetails()
  await attach('Mark sheet')
  await attach('Fee receipt of this year')
  await expectLarge()
  // Going back and on again saves the existing draft, and the mark sheet must still be attached to
  // it afterwards.
  await button('Back').last().click()
  await expectStep('Details')
  await expectLarge()
  await button('Next').click()
  await expect.element(onDocument('Mark sheet', 'View')).toBeVisible()
  await button('Next').click()
  await expect.element(region('Approvers')).toBeVisible()
  await expectLarge()
  await consentAndSend()
  await expect.element(card(/^Nikhil Bhatt/)).toHaveTextContent('Under process')
  await expectLarge()
})

// Each of the two lists is made the late one in turn, as the draft's values have to survive
// whichever arrives last.
test.each(['CoursesList', 'transactionTypes/GRADE'])(
  'a draft opens with its own child and values when %s is late',
  async key => {
    const { suite } = await openScholarships('E1002')
    await startFor('Rohan Desai')
    await saveDetails()
    await attach('Mark sheet')
    await attach('Fee receipt of this year')
    await dialog.getByRole('button', { name: 'Close' }).click()

    // Held before the draft is opened and released once all else has settled, which makes this
    // list the last to arrive.
    const release = suite.hold(key)
    await onRequest(/^Rohan Desai/, 'Edit').click()
    await untilCalm(suite)
    release()
    await expect.element(input('Hostel')).toHaveValue('9000.2')
    // Both requests date from the first filling in. Opening the draft repeats neither, as its
    // values were checked then.
    expect([
      suite.asked('scholarship/getAccountDetail').length,
      suite.asked('checkEligibility').length,
    ]).toEqual([1, 1])
    await button('Next').click()
    await expectStep('Documents')
    // Nothing was edited, so the update must equal the first submission but for the added
    // transactionId. A value lost to the late list would show as a difference, and familyId 3 ties
    // the draft to its own child.
    expect(suite.last('updateTransaction')).toEqual({
      ...suite.last('submitTransaction'),
      familyId: 3,
      transactionId: 801,
    })

    // The third argument is the button to use, since a document that has a file offers a
    // replacement.
    await attach('Mark sheet', 'Corrected.pdf', 'Replace')
    await expect.element(onDocument('Mark sheet', 'Replace')).not.toBeInTheDocument()
    // A refused removal must leave the file attached; the application can then still be sent with
    // it.
    suite.trouble('deleteTransactionDocument', { refuse: 'The file is in use.' })
    await onDocument('Fee receipt of this year', 'Remove').click()
    await page
      .getByRole('dialog', { name: 'Are you sure you want to remove attachment?' })
      .getByRole('button', { name: 'Remove' })
      .click()
    await told('Failed The file is in use.')
    await expect
      .element(page.getByRole('group', { name: 'Fee receipt of this year' }))
      .toHaveTextContent('Fee receipt of this year.pdf')
    await button('Next').click()
    await consentAndSend()
    await expect.element(card(/^Rohan Desai/)).toHaveTextContent('Under process')
  },
)

// Two different reasons, each of which takes the place of the button.
test.each([
  ['E1003', 'The scheme is not open to you.'],
  ['E1010', 'You have no children on record.'],
])('%s is not offered to apply, and reads why', async (code, reason) => {
  const { suite } = await openScholarships(code)
  await expect.element(page.getByText('No requests in 2026-2027')).toBeVisible()
  await sees(reason)
  // The server is asked once, so the refusal is not followed by further tries.
  expect(suite.asked('canApplyForScholarship')).toHaveLength(1)
  await expect.element(button('Apply')).not.toBeInTheDocument()
})
