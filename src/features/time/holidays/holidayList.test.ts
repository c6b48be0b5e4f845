/*
 * Opens the holiday list in a browser against the test suite's servers and checks what the user
 * sees after choosing a year or a workplace. The later tests spoil one server call each, to show
 * that the page copes with a missing own workplace, with failed years and with failed workplaces.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'

test("shows the server's year, another year and another workplace", async () => {
  // The fixed clock makes 2026 the present year, which the page picks by itself.
  await openApp({ as: 'E1001', route: 'holiday_list', now: '2026-03-17T06:00Z' })
  await expect.element(page.getByText('Thursday 19 March')).toBeVisible()
  const hint = page.getByText('To take an optional holiday, apply for leave on that day.')
  await expect.element(hint).toBeVisible()

  await page.getByLabelText('Year').selectOptions('2027')
  // The same date falls on another weekday in 2027, which proves that the list has changed.
  await expect.element(page.getByText('Friday 19 March')).toBeVisible()

  await page.getByLabelText('Workplace').selectOptions('Head office')
  await expect.element(page.getByText('Gudi Padwa')).not.toBeInTheDocument()
  await expect.element(hint).not.toBeInTheDocument()
  await expect.element(page.getByText('Christmas')).toBeVisible()

  // A year alone is asked for: it is that of the user's own workplace.
  await page.getByLabelText('Year').selectOptions('2025')
  await expect.element(page.getByText('Gudi Padwa')).toBeVisible()
  // The year replaced the chosen workplace, so the select shows the one marked as the user's own
  // again.
  await expect.element(page.getByLabelText('Workplace')).toHaveValue('plant')
})

test('names no workplace as the own one where the servers name none', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    // No row has isOwn, so the page has no workplace to preselect.
    prepare: suite =>
      suite.trouble('getHolidayAttributes', {
        reply: { code: 1, data: [{ value: 'office', html: 'Head office' }] },
      }),
  })
  await expect.element(page.getByLabelText('Workplace')).toHaveDisplayValue('Your own')
  await page.getByLabelText('Workplace').selectOptions('Head office')
  await expect.element(page.getByText('Gudi Padwa')).not.toBeInTheDocument()
})

test('offers another try after a failure', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('get_leave_years', { status: 500 }),
  })
  await page.getByRole('button', { name: 'Retry' }).click()
  // The list is asked for by a year, so a holiday in it shows that the years came on the second
  // try.
  await expect.element(page.getByText('Christmas')).toBeVisible()
})

test('shows the holidays without the workplaces', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getHolidayAttributes', { status: 500 }),
  })
  await sees('The workplaces did not load')
  // The question by year needs no workplace, so the list comes all the same.
  await expect.element(page.getByText('Christmas')).toBeVisible()
})
