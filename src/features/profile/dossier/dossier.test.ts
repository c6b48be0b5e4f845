/*
 * Opens requests as an approver and checks what the dossier popup shows, what it sends, and when a
 * decision is possible. The first tests follow a changed bank account; the later ones follow
 * letters, which pass through two requests: one for the kind of letter, then one for the PDF. The
 * suite delays, fails, refuses or empties those answers to show which of them hold Approve back.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { openRequest } from '#tests/openRequest'
import { pressInCard } from '#tests/scrollTo'
import { button, sees } from '#tests/taps'

test("shows every changed field of an employee's record, and checks the customer number", async () => {
  const { suite, dialog } = await openRequest('Anita Joseph, Bank account changed', 'Employee Details')
  const field = (name: string) => dialog.getByRole('region', { name })
  // The pattern also fixes the order: the old number comes before the new one.
  await expect.element(field('Account number')).toHaveTextContent(/3021 4477 1180.*3388 2045 7712/)
  // A field that was empty before shows a dash as its old data.
  await expect.element(field('Pin Code')).toHaveTextContent(/Old data\s*-\s*Updated data\s*411005/)
  await expect.element(field('IFSC')).toHaveTextContent(/Old data\s*-\s*Updated data\s*AMBR0000412/)
  // A field without a change gets no region.
  await expect.element(field('Bank')).not.toBeInTheDocument()
  await dialog.getByRole('button', { name: 'Validate CIF' }).click()
  await expect.element(dialog.getByRole('status')).toHaveTextContent('Active')
  // The code sent is the approver's own, not that of the employee whose account it is.
  expect(suite.last('verifyCIFNumber')).toEqual({ employeeCode: 'm1001', cifNumber: '85520047311' })
})

test('whoever refuses a change says why', async () => {
  const { suite, dialog } = await openRequest('Anita Joseph, Bank account changed', 'Employee Details')
  await dialog.getByRole('button', { name: 'Reject' }).click()
  // The question opens over the request and both have a Reject button, so each press is looked up
  // within its own dialog.
  const question = page.getByRole('dialog', { name: /^Are you sure/ })
  await question.getByRole('button', { name: 'Reject' }).click()
  await sees('Please enter a remark')
  // An empty remark stops the decision before anything is sent.
  expect(suite.asked('approvals')).toEqual([])
  await question.getByLabelText('Reason, for Anita Joseph').fill('The account is in another name')
  await question.getByRole('button', { name: 'Reject' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approvals')).toMatchObject({ Remark: 'The account is in another name' })
})

test.each([
  ['Joseph Dsouza', 'Passport certificate', 'getEmployeeNOCPdf', '7104'],
  ['Lakshmi Iyer', 'Nomination for gratuity', 'getEmployeeGratuityForm', '7105'],
])('shows the letter of %s and downloads it', async (name, request, key, RequestNumber) => {
  const { suite, dialog } = await openRequest(`${name}, ${request}`, 'Employee Details')
  await expect
    .element(
      dialog.getByRole('img', { name: new RegExp(`${name}, employee E\\d+, has worked with us since`) }),
    )
    .toBeVisible()
  await dialog.getByRole('button', { name: 'Download the letter' }).click()
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
  // An exact match: FamilyId goes along for identity certificates only, so it must be absent for
  // these two letters.
  expect(suite.last(key)).toEqual({ EmployeeCode: 'm1001', RequestNumber })
})

test('nobody agrees to a letter before it has come, or has failed twice', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals', now: '2026-03-17T06:00Z' })
  // Two failures cover the first load and the one retry below.
  suite.trouble('getEmployeeNOCPdf', { status: 500, times: 2 })
  // Holds back the answer that names the kind of letter, so the popup is open while its letter is
  // still pending.
  const answer = suite.hold('getPassportCertificateRequestID')
  await pressInCard('Joseph Dsouza, Passport certificate', 'Details')
  const dialog = page.getByRole('dialog', { name: 'Employee Details' })
  const approve = dialog.getByRole('button', { name: 'Approve' })
  // Only agreeing depends on the letter; a refusal is possible at once.
  await expect.element(dialog.getByRole('button', { name: 'Reject' })).toBeEnabled()
  await expect.element(approve).toBeDisabled()
  answer()
  await sees('The letter did not load')
  // One failure isn't enough to go on without the letter, as a retry may still bring it.
  await expect.element(approve).toBeDisabled()
  await button('Retry').click()
  // The second failure frees the approver, though the message stays and no letter was seen.
  await expect.element(approve).toBeEnabled()
  await sees('The letter did not load')
})

test('a letter that the server keeps from the approver holds no decision up', async () => {
  const { dialog } = await openRequest('Joseph Dsouza, Passport certificate', 'Employee Details', {
    // A refusal with a reason is an answer, not a failed load: the reason is shown and Approve is
    // free without a retry.
    prepare: suite => suite.trouble('getEmployeeNOCPdf', { refuse: 'Only HR may see this letter.' }),
  })
  await expect.element(dialog.getByText('Only HR may see this letter.')).toBeVisible()
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
})

test('where the server has no letter yet, the request is decided on without', async () => {
  const { dialog } = await openRequest('Joseph Dsouza, Passport certificate', 'Employee Details', {
    // An empty answer counts as no letter, so neither the failure message nor a wait follows.
    prepare: suite => suite.alter('getEmployeeNOCPdf', () => null),
  })
  await expect.element(dialog.getByText('Renewal of my passport')).toBeVisible()
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
  await expect.element(dialog.getByText('The letter did not load')).not.toBeInTheDocument()
})
