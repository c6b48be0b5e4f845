import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { historyPageSize } from './history.server'

const route = 'notificationsHistoryList'
const rows = page.getByRole('button', { name: /Bus 4|payslip|Safety|regularize|Canteen/i })
const paySlip = page.getByRole('button', { name: /payslip/ }).first()

test('pages through the past, finds a word, and shows all again', async () => {
  const { suite } = await openApp({ as: 'E1005', route })
  await scrollTo(rows.nth(historyPageSize))
  const search = page.getByLabelText('Search notifications')
  await search.fill('canteen')
  await search.element().closest('form')!.requestSubmit()
  await expect.element(paySlip).not.toBeInTheDocument()
  await expect.element(rows.first()).toHaveTextContent('Canteen')
  expect(suite.last('getNotificationHistory')).toMatchObject({ pageIndex: '1', searchText: 'canteen' })
  await page.getByRole('button', { name: 'Clear' }).click()
  await scrollTo(paySlip)
})

test('opens one, and marks it or all as read', async () => {
  await openApp({ as: 'E1005', route })
  await rows.first().click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Open Payslips to read or save it.')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await expect.element(rows.first()).not.toHaveTextContent('New')
  await expect.element(rows.nth(1)).toHaveTextContent('New')
  await page.getByRole('button', { name: 'Mark all as read' }).click()
  await expect.element(page.getByText('New')).not.toBeInTheDocument()
})
