/*
 * Opens the popup as an employee and presses View, once with a web address and once with a saved
 * file whose path contains "https" further in and must reach the device unchanged.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { showSecondPopup } from '#frame/popups'
import { openApp } from '#tests/openApp'

test.for(['https://files.test/bill.pdf', 'file:///KelvoHR/https notes.pdf'])('opens %s', async path => {
  await openApp({ as: 'E1001' })
  const shown = showSecondPopup('viewAttachment', { message: 'Your bill', fileAttachmentPath: path })
  await page.getByRole('dialog', { name: 'Your bill' }).getByRole('button', { name: 'View' }).click()
  await shown
  await expect.poll(() => fakeDevice.opened).toEqual([path])
})
