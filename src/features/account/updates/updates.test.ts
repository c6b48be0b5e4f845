/*
 * Runs the update and screen lock checks in an opened app, with a fake device that records what it
 * was told to do in `opened`. Settings and the device's kind are changed between calls to reach
 * the different branches, so the order of steps within a test matters.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { fakeDevice } from '#device/fake'
import { thirdPopupsClose } from '#frame/popups'
import { openApp } from '#tests/openApp'
import {
  checkDeviceHaveScreenLock,
  checkInAppUpdate,
  getAppLaunchDetails,
  getVersionInfoAndMsg,
  updateExistingVersion,
} from './updates'

test('offers a newer version, and insists on a mandatory one', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  suite.trouble('getApplicationLatestVersion', {
    reply: { code: 1, data: { latestVersion: 100, isMandatory: 'Y' } },
  })
  await getVersionInfoAndMsg()
  expect(suite.last('getApplicationLatestVersion')).toEqual({
    appId: 'com.kelvohr.app',
    osId: '2',
    subscriptionName: 'DEMO',
  })
  expect(suite.asked('getApplicationLatestVersion')[0]!.headers.has('Authorization')).toBe(false)
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
  // The reply of 100 above led to no dialog, while 101 does. The second argument tells the kind: 1
  // can be put off, 2 can't.
  updateExistingVersion('101', 1)
  await expect.element(page.getByText('App Update')).toBeVisible()
  await expect.element(page.getByText(/^KelvoHR added more features/)).toBeVisible()
  await page.getByRole('button', { name: 'Later' }).click()
  updateExistingVersion('1000', 2)
  await expect.element(page.getByText('Mandatory Update')).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'Later' })).not.toBeInTheDocument()
  await page.getByRole('button', { name: 'Update' }).click()
  expect(fakeDevice.opened).toEqual(['app:store'])
  thirdPopupsClose()
})

test('lets Android update the app once in a run', async () => {
  await openApp()
  settings.androidAutoUpdate = true
  // The device isn't Android yet, so this call returns early and leaves the setting on. Of the two
  // calls after `become`, the first updates and switches it off, which is why a single entry is
  // expected.
  await checkInAppUpdate()
  fakeDevice.become('android')
  await checkInAppUpdate()
  await checkInAppUpdate()
  expect(fakeDevice.opened).toEqual(['app:updated'])
})

test('a phone without a screen lock may not be used', async () => {
  await openApp()
  fakeDevice.hasScreenLock = false
  await checkDeviceHaveScreenLock()
  fakeDevice.become('iOS')
  await checkDeviceHaveScreenLock()
  await expect.element(page.getByText(/This device lacks a screen lock/)).toBeVisible()
  // While the lock notice stands, an offer returns at once; otherwise it would open the same kind
  // of popup over the notice.
  updateExistingVersion('101', 1)
  await expect.element(page.getByText(/This device lacks a screen lock/)).toBeVisible()
  fakeDevice.hasScreenLock = true
  // With a lock found, the check aborts the signal that the notice was opened with, and that takes
  // it away.
  await checkDeviceHaveScreenLock()
  await expect.element(page.getByText(/This device lacks a screen lock/)).not.toBeInTheDocument()

  fakeDevice.become('android')
  fakeDevice.hasScreenLock = false
  // Only the timeouts are faked, which the three seconds before the app exits are expected to run
  // on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Not awaited yet: the check pauses until the clock is moved on, so awaiting it here would hang.
  const checked = checkDeviceHaveScreenLock()
  await vi.advanceTimersByTimeAsync(3000)
  await checked
  vi.useRealTimers()
  expect(fakeDevice.opened).toEqual(['app:closed'])
})

test("shows what's new", async () => {
  await openApp()
  // The promise settles only after the popup has closed, so it is awaited after the click.
  const shown = getAppLaunchDetails()
  await expect.element(page.getByRole('heading', { name: "What's New in this version" })).toBeVisible()
  await expect.element(page.getByText('Dark mode')).toBeVisible()
  await page.getByRole('button', { name: 'Close' }).click()
  await shown
})
