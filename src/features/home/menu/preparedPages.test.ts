/*
 * Launches the profile while its data cannot be had, and checks that Retry leads there once the
 * server answers again.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { launch } from './launch'

test.each([
  ['fails', { status: 500 }],
  ['refuses', { refuse: 'The profile is locked.' }],
])('the profile opens once the employee is known, also where its server %s', async (_, trouble) => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'holiday_list',
    // The high count keeps the trouble on until the test itself sets it to 0.
    prepare: suite => suite.trouble('getEmployeeProfileData', { ...trouble, times: 99 }),
  })
  // Awaited only after Retry, as the launch is still pending while the message shows.
  const launched = launch('openMyProfile')
  await expect.element(page.getByText('Unable to fetch user profile data, please try again.')).toBeVisible()
  suite.trouble('getEmployeeProfileData', { times: 0 })
  await page.getByRole('button', { name: 'Retry' }).click()
  await launched
  expect(location.hash).toBe('#myProfile')
})
