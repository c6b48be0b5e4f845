import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { launch } from './launch'

test('the profile opens once the employee is known', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getEmployeeProfileData', { status: 500, times: 2 }),
  })
  const launched = launch('openMyProfile')
  await expect.element(page.getByText('Unable to fetch user profile data, please try again.')).toBeVisible()
  await page.getByRole('button', { name: 'Retry' }).click()
  await launched
  expect(location.hash).toBe('#myProfile')
})
