/*
 * Checks when the app asks the server for the donor badge: once in a login on the bank's home
 * page, but at each visit on the dashboard.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { reloadPage } from '#frame/pages'
import { openApp } from '#tests/openApp'

const badge = page.getByText('Organ donor')

test("the bank's home page asks once for the badge, which ends with the login", async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    prepare: suite => suite.trouble('isEmployeeDonor', { reply: { code: 1, data: true } }),
  })
  await expect.element(badge).toBeVisible()
  await reloadPage()
  await expect.element(badge).toBeVisible()
  // Still one request after the reload, so the second badge came from a kept answer.
  expect(suite.asked('isEmployeeDonor')).toHaveLength(1)

  // The same suite goes on counting, so two requests in all mean one new one for this login.
  await openApp({ as: 'M1001', company: 'AMBRA', suite })
  await expect.poll(() => suite.asked('isEmployeeDonor')).toHaveLength(2)
  await expect.element(badge).not.toBeInTheDocument()
})

test('the dashboard asks at every visit, and offers to ask again after a failure', async () => {
  const { suite } = await openApp({
    as: 'P1001',
    company: 'AMBRA',
    prepare: suite => suite.trouble('isEmployeeDonor', { status: 500 }),
  })
  await page
    .getByRole('alert')
    .filter({ hasText: 'Your donor status did not load' })
    .getByRole('button', { name: 'Retry' })
    .click()
  await expect.element(badge).toBeVisible()
  await reloadPage()
  // One that failed, one from Retry and one after the reload make three.
  await expect.poll(() => suite.asked('isEmployeeDonor')).toHaveLength(3)
})
