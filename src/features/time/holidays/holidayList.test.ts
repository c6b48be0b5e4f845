import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'

test("shows the server's year, another year and another workplace", async () => {
  await openApp({ as: 'E1001', route: 'holiday_list', now: '2026-03-17T06:00Z' })
  await expect.element(page.getByText('Thursday 19 March')).toBeVisible()

  await page.getByLabelText('Year').selectOptions('2027')
  await expect.element(page.getByText('Friday 19 March')).toBeVisible()

  await page.getByLabelText('Workplace').selectOptions('Head office')
  await expect.element(page.getByText('Gudi Padwa')).not.toBeInTheDocument()
  await expect.element(page.getByText('Christmas')).toBeVisible()
})

test('offers another try after a failure', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('get_leave_years', { status: 500 }),
  })
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect.element(page.getByText('Christmas')).toBeVisible()
})

test('shows the holidays without the workplaces', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getHolidayAttributes', { status: 500 }),
  })
  await expect.element(page.getByText('The workplaces did not load')).toBeVisible()
  await expect.element(page.getByText('Christmas')).toBeVisible()
})
