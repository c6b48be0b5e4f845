/*
 * Uploads a file whose name holds characters with a meaning in addresses, then downloads it by the
 * name that the upload gave back and compares the content.
 */
import { expect, test } from 'vitest'
import { fakeDevice } from '#device/fake'
import { uploadImgPdfFile } from '#server/storedFiles'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { downloadAttachment } from './storedAttachment'

test('a file is found again under any name that its owner gave it', async () => {
  await openApp({ as: 'E1001' })
  const bill = new File(['%PDF'], 'Bill #4711 50% off.pdf')
  const { name } = await uploadImgPdfFile(bill, {
    folder: 'LeaveManagementSystem/tempfiles',
    name: bill.name,
  })
  // Without a `#` in the stored name, its escaping would go untested.
  expect(name).toContain('#')
  const saved = downloadAttachment(name, { DocumentOf: 'LeaveManagementSystem\\tempfiles' })
  await button('Close').click()
  await saved
  expect(await fakeDevice.saved[0]!.file.text()).toBe('%PDF')
})
