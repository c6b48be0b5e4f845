/*
 * Takes one transfer request through the approver's popup in a browser, from attaching files and
 * changing the letter to the approval. It then looks at what the last calls to the server carried.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openRequest } from '#tests/openRequest'
import { button } from '#tests/taps'

test("sends the approver's letter and documents with a transfer, but none that was refused or removed", async () => {
  const { suite, dialog } = await openRequest('Arjun Rao, Transfer to Plant 4, Surat', 'Transfer')
  // The button's label changes once a file is attached, so the pattern accepts both wordings.
  const attach = async (name: string, size: number) => {
    fakeDevice.file = new File([new Uint8Array(size)], name)
    await dialog.getByRole('button', { name: /^(Attach a|Replace the) file/ }).click()
  }
  // One file has the wrong type, the other is a single byte over 512 KB. Either refusal also drops
  // the CV.PDF attached before it.
  for (const [name, size] of [
    ['plan.xlsx', 10],
    ['plan.pdf', 512 * 1024 + 1],
  ] as const) {
    await attach('CV.PDF', 10)
    await expect.element(dialog.getByText('CV.PDF')).toBeVisible()
    await attach(name, size)
    await button('Ok').click()
    await expect.element(dialog.getByText('CV.PDF')).not.toBeInTheDocument()
  }
  await attach('Old plan.pdf', 10)
  await dialog.getByRole('button', { name: 'Remove Old plan.pdf' }).click()
  // Exactly 512 KB is still accepted, and so is an extension in capitals.
  await attach('PLAN.PDF', 512 * 1024)
  await expect.element(dialog.getByText('PLAN.PDF')).toBeVisible()

  const letter = dialog.getByLabelText('Applicable letter')
  await expect.element(dialog.getByRole('img', { name: /Transfer order/ })).toBeVisible()
  await letter.selectOptions('No letter')
  await expect.element(dialog.getByRole('button', { name: 'Download the letter' })).not.toBeInTheDocument()
  await letter.selectOptions('Transfer order with relocation')
  // Waiting for the new letter's own text proves that the preview followed the choice.
  await expect.element(dialog.getByRole('img', { name: /The company pays for the move/ })).toBeVisible()
  await dialog.getByRole('button', { name: 'Download the letter' }).click()
  await page
    .getByRole('dialog', { name: 'File downloaded successfully' })
    .getByRole('button', { name: 'Close' })
    .click()
  expect(suite.last('getTransferSasUrl')).toMatchObject({
    FileName: 'Relocation order.pdf',
    TokenValue: 'DEMO',
  })

  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  const { letterId, files } = JSON.parse(suite.last('approvals').XMLVariable1)
  expect(letterId).toBe('3')
  // One entry means that neither the refused files nor the removed one went along.
  expect(files).toEqual([expect.stringMatching(/\.pdf$/)])
})
