/*
 * Drives the planned position's dialog in a browser through a cancelled rejection, a completed one
 * and an approval without a network, and checks what was sent to approvals.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openRequest } from '#tests/openRequest'
import { button } from '#tests/taps'

test('rejects a planned position with its description and the remark', async () => {
  const request = 'Two planners for the second dyeing line'
  const { suite, dialog } = await openRequest(`Meera Pillai, ${request}`, 'Requisition')
  await dialog.getByRole('button', { name: 'Reject' }).click()
  const question = page.getByRole('dialog', { name: 'Please enter the remarks.' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect.element(dialog).toBeVisible()
  // Cancelling the question must send nothing and leave the requisition open, so that the approver
  // can decide again.
  expect(suite.asked('approvals')).toHaveLength(0)

  // The locator named question is resolved anew at each use, so it also finds the dialog that this
  // second tap opens.
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await question.getByRole('textbox').fill('One is enough')
  await question.getByRole('button', { name: 'Reject' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  const sent = suite.last('approvals')
  expect(sent).toMatchObject({ ApprovalStatus: '2', Remark: 'One is enough', XMLVariable1: request })
  expect(sent).not.toHaveProperty('RoundTime')
})

test('a planned position closes where there is no network to decide over', async () => {
  const { suite, online, dialog } = await openRequest(
    'Meera Pillai, Two planners for the second dyeing line',
    'Requisition',
  )
  // The network goes only after the request has been opened, so it is the decision that meets the
  // loss and not the reading.
  online(false)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await button('Cancel').click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.asked('approvals')).toHaveLength(0)
})
