import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { untilCalm } from '#tests/calm'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { button, marks, sees, told } from '#tests/taps'

beforeEach(longScreen)

test('tells chosen colleagues, each once, and counts it', async () => {
  const { suite } = await openApp({ as: 'E1001', now: '2026-03-17T06:00Z' })
  const widget = page.getByRole('region', { name: 'Heads-up' })
  await expect.element(widget.getByText('1 today')).toBeVisible()
  await widget.getByRole('button', { name: 'Tell colleagues' }).click()

  const popup = page.getByRole('dialog', { name: 'Tell colleagues' })
  await expect.element(popup.getByLabelText('Running late')).toBeChecked()
  await popup.getByLabelText('Leaving early').click()
  await popup.getByRole('button', { name: 'Send' }).click()
  await marks('Please choose a colleague.')
  const people = { E1003: 'Anita Joseph E1003', desai: 'Rahul Desai E1002', E1002: 'Rahul Desai E1002' }
  for (const [text, name] of Object.entries(people)) {
    await popup.getByRole('combobox').fill(text)
    await popup.getByRole('option', { name }).click()
  }
  await expect.element(page.getByText('Duplicate employees not allowed.')).toBeVisible()
  await popup.getByRole('button', { name: 'Remove Rahul Desai' }).click()

  suite.trouble('applyHeadsUp', { refuse: '' })
  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(page.getByText('Unable to give headsUp, please try again.')).toBeVisible()
  await popup.getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Keep' }).click()
  suite.trouble('applyHeadsUp', { status: 504 })
  await popup.getByRole('button', { name: 'Send' }).click()
  await told('It has not arrived. Please try again.', 'Cancel')
  await untilCalm(suite)
  await expect.element(popup.getByLabelText('Leaving early')).toBeChecked()
  await popup.getByRole('button', { name: 'Send' }).click()
  await expect.element(widget.getByText('2 today')).toBeVisible()
  expect(suite.last('applyHeadsUp')).toMatchObject({ reasonCode: 'EARLY', employeeCodes: ['E1003'] })
})

test('a refused list of colleagues says why, and comes with the next try', async () => {
  await openApp({
    as: 'E1001',
    prepare: suite => suite.trouble('getMyTeam', { refuse: 'The team list is being rebuilt.' }),
  })
  await page.getByRole('button', { name: 'Tell colleagues' }).click()
  const search = page.getByRole('dialog').getByRole('combobox')
  await search.fill('desai')
  await sees('The team list is being rebuilt.')
  await button('Retry').click()
  await expect.element(page.getByRole('option', { name: 'Rahul Desai E1002' })).toBeVisible()
})

test('shows what came and what went out', async () => {
  await openApp({ as: 'E1002', now: '2026-03-17T06:00Z' })
  await page.getByRole('button', { name: /Received and sent$/ }).click()
  const list = page.getByRole('dialog', { name: 'Heads-up' })
  await expect.element(list.getByText('No heads-up yet')).toBeVisible()
  await list.getByRole('button', { name: 'Sent' }).click()
  await expect.element(list.getByText(/Priya Nair, Yesterday/)).toBeVisible()
})
