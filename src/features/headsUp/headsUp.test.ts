/*
 * Walks through the heads-up widget in one go: choosing a reason and colleagues, sending, and
 * reading the list afterwards. The steps build on each other, since the counts and the chosen
 * people carry over from one to the next.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '../../../tests/openApp'

test('tells chosen colleagues, each once, and counts it', async () => {
  // The fixed time keeps "today" the same on every run, which the counts below depend on.
  const { suite } = await openApp({ as: 'E1001', now: '2026-03-17T06:00Z' })
  const widget = page.getByRole('region', { name: 'Heads-up' })
  await expect.element(widget.getByText('1 today')).toBeVisible()
  await widget.getByRole('button', { name: 'Tell colleagues' }).click()

  const popup = page.getByRole('dialog', { name: 'Tell colleagues' })
  await expect.element(popup.getByLabelText('Running late')).toBeChecked()
  await popup.getByLabelText('Leaving early').click()
  // A reason alone isn't enough: nobody has been chosen yet.
  await expect.element(popup.getByRole('button', { name: 'Send' })).toBeDisabled()
  // The same person is picked twice; the second pick must bring the message about duplicates.
  for (const _ of [1, 2]) {
    await popup.getByRole('searchbox').fill('desai')
    await popup.getByRole('button', { name: 'Rahul Desai E1002' }).click()
  }
  await expect.element(page.getByText('Duplicate employees not allowed.')).toBeVisible()
  await popup.getByRole('searchbox').fill('E1003')
  await popup.getByRole('button', { name: 'Anita Joseph E1003' }).click()
  // Leaves E1003 as the one chosen colleague, which the request is checked for further down.
  await popup.getByRole('button', { name: 'Remove Rahul Desai' }).click()

  // Makes the first sending fail. The second click succeeds with no further setup, and nothing is
  // chosen again, so the popup must keep its choices after a failure.
  suite.trouble('applyHeadsUp', { refuse: '' })
  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(page.getByText('Unable to give headsUp, please try again.')).toBeVisible()
  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(widget.getByText('2 today')).toBeVisible()
  // Shows that the changed reason was sent, and neither the removed colleague nor a duplicate.
  expect(suite.last('applyHeadsUp')).toMatchObject({ reasonCode: 'EARLY', employeeCodes: ['E1003'] })

  await widget.getByText('2 today').click()
  const list = page.getByRole('dialog', { name: 'Heads-up' })
  await expect.element(list.getByText('Running late')).toBeVisible()
  // The heads-up just sent stands under its own tab, apart from the one that was there at the
  // start.
  await list.getByRole('button', { name: 'Sent' }).click()
  await expect.element(list.getByText('Leaving early')).toBeVisible()
})
