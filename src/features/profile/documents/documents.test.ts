/*
 * Opens stored files through viewDocument in the running app and checks where each ends up. A PDF
 * is drawn in a dialog and can be saved from there, while the other cases land with the fake
 * device, whose saved and opened lists are what the tests read.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { fakeDevice } from '#device/fake'
import { openApp } from '#tests/openApp'
import { viewDocument } from '#ui/documents'

const policy = '/suite/files/handbook/Travel%20policy.pdf?sig=demo'

test('shows a PDF within the app', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  viewDocument(policy)
  const popup = page.getByRole('dialog', { name: 'Travel policy.pdf' })
  const drawn = popup.getByRole('img', { name: /Travel policy\s+Kelvo Textiles/ })
  await expect.element(drawn, { timeout: 60_000 }).toBeVisible()
  await popup.getByRole('button', { name: 'Download' }).click()
  const done = page.getByRole('dialog', { name: 'File downloaded successfully' })
  await done.getByRole('button', { name: 'Close' }).click()
  expect(fakeDevice.saved.map(({ name }) => name)).toEqual(['Travel policy.pdf'])
  await popup.getByRole('button', { name: 'Close' }).click()

  viewDocument('/suite/core/nothing.pdf')
  await expect.element(page.getByRole('button', { name: 'Retry' })).toBeVisible()
})

test("leaves other files, and PDFs where the company doesn't want that, to the phone's viewer", async () => {
  fakeDevice.reset()
  await openApp({ as: 'E1001', route: 'holiday_list' })
  // The given name decides, not the address: this one ends in .pdf, yet the file is opened as
  // Allowances.xlsx.
  await viewDocument(policy, 'Allowances.xlsx')
  settings.isInAppPdfEnabled = false
  // Registered before the last call so that the shared setting is put back even if an expectation
  // fails.
  onTestFinished(() => {
    settings.isInAppPdfEnabled = true
  })
  await viewDocument(policy)
  expect(fakeDevice.opened).toEqual(['file:///Allowances.xlsx', 'file:///Travel policy.pdf'])
})
