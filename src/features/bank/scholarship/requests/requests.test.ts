/*
 * Walks through the scholarship requests in a browser, as applicant and as approver, against a
 * fake suite. The suite records what was sent and can be told to fail, lose a reply or alter an
 * answer. Passing the same suite to a later opening keeps its requests, which is how one user's
 * step is seen by the next. Within a test the order matters, because later steps build on the
 * requests that earlier ones changed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { openBank, savedText } from '#tests/pensioner'
import { choose, fill, region } from '#tests/profile'
import { applyFor, onDocument, onRequest, openScholarships } from '#tests/scholarshipWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, card, told } from '#tests/taps'

/**
 * A locator is resolved when it is used, so this one constant serves whichever dialog is open at
 * the time.
 */
const dialog = page.getByRole('dialog')
/**
 * Looks inside the dialog, because the card behind it has buttons with the same labels.
 */
const confirmWith = (name: string) => dialog.getByRole('button', { name }).click()

test('filters and pages the requests, deletes a draft, withdraws one and saves a form', async () => {
  const { suite } = await openScholarships('E1001')
  await expect.element(card('Aditya Nair Request 714')).toHaveTextContent('Draft')
  await expect
    .element(page.getByLabelText('Year'))
    .toHaveTextContent(/^All Time\s*2024-2025\s*2025-2026\s*2026-2027$/)
  // The list opens on the current year, and with no status chosen no status filter is sent at all.
  expect(suite.last('employeeTransaction')).toEqual({
    PageIndex: '1',
    PageSize: '10',
    CalenderFilter: '2026',
  })
  await choose('Year', 'All Time')
  // This request shows up only under all years and further down, so reaching it takes both the
  // filter and the scrolling.
  await scrollTo(card('Aditya Nair Request 701'))

  await onRequest('Aditya Nair Request 705', 'Download application').click()
  // The s flag lets the dots run across line breaks in the saved file.
  expect(await savedText()).toMatch(/^%PDF.*Request 705, 2024-2025.*Aditya Nair.*Total: Rs 5,400.50/s)
  await onRequest('Aditya Nair Request 710', 'Withdraw').click()
  // Set before confirming, since that is when the request goes out. Its reply is lost, yet the
  // card must show the withdrawal.
  suite.trouble('scholarship/withdrawRequest', { isLost: true })
  await confirmWith('Withdraw')
  await expect.element(card('Aditya Nair Request 710')).toHaveTextContent('Withdrawn')

  await choose('Status', 'Draft')
  // The request was withdrawn above, so it no longer fits the filter.
  await expect.element(card('Aditya Nair Request 710')).not.toBeInTheDocument()
  await onRequest('Aditya Nair Request 714', 'View').click()
  await expect.element(dialog).toHaveTextContent('Not decided yet')
  await expect.element(dialog).not.toHaveTextContent('Waits for')
  await confirmWith('Close')
  // Applying isn't offered while the draft is there; once it is deleted, the button appears.
  await expect.element(button('Apply')).not.toBeInTheDocument()
  await onRequest('Aditya Nair Request 714', 'Delete').click()
  await confirmWith('Delete')
  await expect.element(page.getByText('No requests')).toBeVisible()
  await expect.element(button('Apply')).toBeVisible()
})

test('the requests of all years are there where the years are not', async () => {
  // The list must not wait for years that fail to come: it falls back to 0, all time, and a retry
  // brings the current year.
  await openScholarships('E1001', { prepare: suite => suite.trouble('calenderList', { status: 500 }) })
  await expect.element(card('Aditya Nair Request 714')).toBeVisible()
  await expect.element(page.getByLabelText('Year')).toHaveValue('0')
  await button('Retry').click()
  await expect.element(page.getByLabelText('Year')).toHaveValue('2026')
  await expect.element(card('Aditya Nair Request 714')).toBeVisible()
})

test('a draft whose child is gone is not opened', async () => {
  // The draft is still listed, but no child can be matched to it, so the popup stays closed.
  await openScholarships('E1001', { prepare: suite => suite.alter('getDependentData', () => []) })
  await onRequest('Aditya Nair Request 714', 'Edit').click()
  await told('The child of this request is not among your dependants.')
})

test('a request passes the first level and is rejected at the second', async () => {
  const { suite } = await openScholarships('E1002')
  await applyFor('Kabir Desai')
  // Otherwise the code of conduct holds her after the login.
  declarationsOf(suite.company('AMBRA')).set('E1012', { Answer: 'no', FamilyMembers: [] })
  // Goes through the approver's notifications first, to see that the request waits for this user,
  // and ends in the request's detail.
  const openAsApprover = async (code: string) => {
    await openBank(code, { suite, route: 'notificationsHistoryList' })
    await expect.element(button(/^Scholarship for Kabir Desai: waits for you/)).toBeVisible()
    await openScholarships(code, { suite })
    await button(/Approve\/Reject Requests/).click()
    await onRequest(/^Kabir Desai/, 'View').click()
    await expect.element(region('Approvers')).toBeVisible()
  }

  await openAsApprover('M1001')
  await onDocument('Mark sheet', 'View').click()
  // The fake device keeps the addresses opened outside; the last one is fetched to prove that it
  // leads to the right file.
  expect(await (await fetch(fakeDevice.opened.at(-1)!)).text()).toBe('content of Mark sheet.pdf')
  await onDocument('Fee receipt of this year', 'Download').click()
  expect(await savedText()).toBe('content of Fee receipt of this year.pdf')
  await button('Approve').click()
  // A decision without a remark is refused, and the dialog stays open.
  await expect.element(dialog).toHaveTextContent('This field is required')
  await fill('Remark', 'A bright boy.')
  // The reply to the approval is lost, but the dialog must still close as after a normal one.
  suite.trouble('approveTransaction', { isLost: true })
  await button('Approve').click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approveTransaction')).toEqual({
    transactionId: 801,
    isApproved: true,
    comment: 'A bright boy.',
    levelId: 1,
  })
  // It now stands after those that wait.
  await expect.element(card(/^Kabir Desai/)).not.toBeInTheDocument()
  await scrollTo(card(/^Kabir Desai/))
  await onRequest(/^Kabir Desai/, 'View').click()
  await expect.element(button('Print')).toBeVisible()
  // Two approvers share the second level, and the first one has no more to decide.
  await expect.element(dialog).toHaveTextContent('Waits for Deepa Menon or Neha Joshi')
  await expect.element(button('Approve')).not.toBeInTheDocument()

  await openScholarships('E1002', { suite })
  await expect.element(onRequest(/^Kabir Desai/, 'Download application')).toBeVisible()
  // After the first approval the applicant can still download the application but no longer
  // withdraw it.
  await expect.element(button('Withdraw')).not.toBeInTheDocument()

  // Both approvers of the second level are offered the decision; the rejection by one of them
  // settles it.
  await openAsApprover('H1001')
  await expect.element(button('Approve')).toBeVisible()
  await openAsApprover('E1012')
  await fill('Remark', 'The receipt is last year’s.')
  await button('Reject').click()
  await expect.element(card(/^Kabir Desai/)).toHaveTextContent('Rejected')

  await openScholarships('E1002', { suite })
  await expect
    .element(card(/^Kabir Desai/))
    .toHaveTextContent(/Why it was rejected ?The receipt is last year/)
  await onRequest(/^Kabir Desai/, 'View').click()
  // The remark of the first level must still be there beside the rejection of the second.
  await expect
    .element(region('Approvers'))
    .toHaveTextContent(
      /Sanjay Kulkarni \( M1001 \).*Level : 1.*A bright boy.*Neha Joshi.*Level : 2.*The receipt is/,
    )
  await button('Close').click()
  await button('Apply').click()
  await page.getByRole('radio', { name: 'Kabir Desai Son' }).click()
  await expect.element(page.getByRole('radio', { name: 'Kabir Desai Son' })).toBeChecked()
  await button('Next').click()
  // What was rejected is entered again by itself.
  await expect.element(page.getByLabelText("Child's account number")).toHaveValue('30011122233')
  await button('Next').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/The receipt is last year/)
  await onDocument('Mark sheet', 'Use it again').click()
  await expect.element(onDocument('Mark sheet', 'Replace')).toBeVisible()
  // Reuse sends a reference to the document stored before, not the file again.
  expect(suite.last('saveTransactionDocument')).toMatchObject({
    transactionDocumentId: 51,
    fileActualname: 'Mark sheet.pdf',
  })
  // The other document wasn't reused, so it still has to be attached.
  await expect.element(onDocument('Fee receipt of this year', 'Attach')).toBeVisible()
})
