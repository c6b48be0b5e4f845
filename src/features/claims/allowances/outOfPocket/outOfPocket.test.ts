/*
 * Opens stored out-of-pocket claims in the browser by both ways in, the allowance's own list and
 * the claims summary. Claim 831 is a holiday payment and 832 one for extended hours, so each kind
 * is seen checked once.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { download, onClaim, part, startAllowance } from '#tests/allowanceWalks'
import { openApp } from '#tests/openApp'

test("the list leads to a claim's days, its approving officer and its files", async () => {
  await startAllowance('Out of Pocket Expenses')
  await page.getByRole('button', { name: /Claim Id 831/ }).click()
  await expect.element(page.getByRole('dialog', { name: 'Claims Details' })).toHaveTextContent('June 2026')
  await expect.element(page.getByRole('radio', { name: 'Sunday / Holiday Payment' })).toBeChecked()
  // The pattern also fixes the order: the amount, then the time in, then the exception's reason.
  // The `s` flag lets `.*` run across line breaks.
  await expect
    .element(page.getByRole('article', { name: 'Sunday, 21 Jun 2026' }))
    .toHaveTextContent(/₹1,200.*06:30.*out of order/s)
  await expect.element(part('Approval')).toHaveTextContent(/9001.*Deepa Menon/s)
  expect((await download(/Attendance-sheet/)).name).toBe('Attendance-sheet.pdf')
  expect((await download(/Approved-note/)).name).toBe('Approved-note.pdf')
})

test('the summary opens the same claim', async () => {
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })
  await onClaim('Out of Pocket Expenses 832', 'Details')
  // "View Claim" is the sheet's fallback title, unlike the "Claims Details" that a row of the list
  // passes.
  await expect.element(page.getByRole('dialog', { name: 'View Claim' })).toHaveTextContent('₹900')
  await expect.element(page.getByRole('radio', { name: 'Extended Business Hrs' })).toBeChecked()
})
