/*
 * Plays through the device screens as an employee or an administrator, against a simulated server
 * that each test can reach as suite. A test opens the app on a route, may change the server's data
 * or answers in prepare, and then taps what a user would tap. The checks look at both ends: what
 * the page shows, and which calls with which values reached the server. Calls that follow a tap
 * with some delay are polled for, while those that must not happen are counted at once.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { hasSecret } from '#device/secrets'
import { savePin } from '#features/account/login/savePin'
import { clearToasts } from '#frame/toast'
import { boundDevices } from '#suite/account/account'
import { personOf } from '#suite/company'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'

test('asks for the device in hand and makes it the primary one', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'deviceMapping',
    // The function that would let the held answers go is dropped, so the request below has to
    // succeed without them.
    prepare: suite => void suite.hold('ipInformation', { times: 9 }),
  })
  await button('Request this device').click()
  await expect.element(page.getByText('Already map to Priya Nair(E1001)')).toBeVisible()
  expect(suite.last('requestForNewDevice')).toMatchObject({ deviceId: 'itsABrowser' })

  clearToasts()
  location.hash = 'settings'
  await button('Primary device').click()
  // The popup leaves out pending devices, so finding the browser here also shows that the request
  // took effect at once.
  await page.getByRole('radio', { name: /Browser/ }).click()
  await button('Save').click()
  await expect.poll(() => suite.last('setPrimaryDevice')).toEqual({ deviceId: 'itsABrowser' })
})

test('calls a device the own one only where the server says so', async () => {
  await openApp({
    as: 'E1001',
    route: 'deviceMapping',
    // An empty answer names no device, so the page may say no more than that the request was sent.
    // The exact match below keeps a longer message from passing.
    prepare: suite => suite.alter('requestForNewDevice', () => ({})),
  })
  await button('Request this device').click()
  await expect.element(page.getByText('Your request has been sent.', { exact: true })).toBeVisible()
})

test('the login screen asks for no PIN on a phone that was released', async () => {
  await openApp({ as: 'E1001' })
  // Saved with the token of the login just made, so that the release has a PIN on this device to
  // undo.
  await savePin('DEMO', 'E1001', '2468', { Token: user!.authToken! })
  location.hash = 'deviceBindMPinModule'
  await button('Release Browser').click()
  await button('Release').click()
  await expect.element(page.getByText('No device is bound')).toBeVisible()
  // Read once, without waiting: the secret has to be gone by the time the list shows itself empty.
  expect(hasSecret('detval')).toBe(false)
})

test('releases bound devices only after a question', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'deviceBindMPinModule',
    // The maker doubles as the device ID, so the last check can tell by name which of the two was
    // released.
    prepare: suite => {
      for (const maker of ['Xiaomi', 'Samsung'])
        boundDevices(suite.company('DEMO')).push({
          employee: 'E1001',
          DeviceId: maker,
          DeviceManufacturerName: maker,
          DeviceOS: 'Android',
          since: suite.now(),
        })
    },
  })
  await button('Release Xiaomi').click()
  await button('Cancel').click()
  // Cancelling must leave no call at all, not even a refused one.
  expect(suite.asked('releaseBindDevices')).toHaveLength(0)
  await button('Release Xiaomi').click()
  await button('Release').click()
  await expect.element(button('Release Xiaomi')).not.toBeInTheDocument()
  await expect.element(button('Release Samsung')).toBeVisible()
  expect(suite.last('releaseBindDevices')).toMatchObject({ deviceIds: ['Xiaomi'] })
})

test('lets administrators find, except and release devices, and set their limits', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'deviceDetailsModule' })
  const search = page.getByLabelText('Name, code or device ID')
  await expect.element(button('Release all')).toBeVisible()
  // Counted once the first list is there, so that its own call isn't mistaken for one made by the
  // search.
  const before = suite.asked('getDeviceDetails').length
  await search.fill('ra')
  // Fires the submit event as the Enter key would, which submit() doesn't. Two letters are too
  // few, so even then the count stays the same.
  search.element().closest('form')!.requestSubmit()
  expect(suite.asked('getDeviceDetails')).toHaveLength(before)
  // Five letters are enough to ask. While a search narrows the list, the button that releases all
  // devices has to be gone.
  await search.fill('rahul')
  await expect.element(button('Release all')).not.toBeInTheDocument()
  expect(suite.last('getDeviceDetails')).toEqual({
    search: 'rahul',
    forAllUser: 'true',
    PageIndex: '1',
    PageSize: '100',
  })

  await button(/^Add to exceptions: Rahul/).click()
  await expect.element(page.getByText('Exception')).toBeVisible()
  await button(/^Release: Rahul/).click()
  // The question has to name both the person and the device, so that nobody confirms the wrong
  // row.
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Rahul Desai\?.*Galaxy A54/)
  await button('Release').click()
  await expect.element(page.getByText('No devices found')).toBeVisible()

  await page.getByLabelText('At most').fill('5')
  await button('Save').click()
  // The field was filled with text, but the configuration has to hold the number 5.
  await expect.poll(() => suite.company('DEMO').configuration.maxDeviceLimit).toBe(5)
})

test('nobody releases all devices who has just asked for the exceptions only', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'deviceDetailsModule' })
  await expect.element(button('Release all')).toBeVisible()
  // Held before the tap, so the page is caught between the old list and the new one.
  suite.hold('getDeviceDetails')
  await button('Exceptions only').click()
  await expect.element(button('Exceptions only')).toHaveAttribute('aria-pressed', 'true')
  // Looked up at once instead of waited for: the button must already be gone while the filtered
  // list is still on its way.
  expect(button('Release all').elements()).toEqual([])
})

test('ends a session elsewhere, not the one in hand', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'settings',
    prepare(suite) {
      const company = suite.company('DEMO')
      // The learning portal's own login is nobody's device.
      suite.login(company, personOf(company, 'E1001'), true)
      // Turned round so that the session in hand doesn't come first by luck; the page has to put
      // it there itself.
      suite.alter('getActiveSessions', (sessions: object[]) => sessions.toReversed())
    },
  })
  await button('Active sessions').click()
  const sessions = page.getByRole('dialog', { name: 'Active sessions' })
  // Anchored at the start, so the browser must come first and the phone right after it, with no
  // portal login between them.
  await expect
    .element(sessions)
    .toHaveTextContent(
      /^Active sessions\s*Browser\s*Web · Today, [\d:]+ [ap]m\s*This device\s*Redmi Note 13\s*Android · Yesterday/,
    )
  await button('Log out: Redmi Note 13').click()
  await expect.element(button('Log out: Redmi Note 13')).not.toBeInTheDocument()
  // The portal's login made in prepare counts here too, although the dialog doesn't list it.
  expect(suite.logins.size).toBe(2)
  // A stolen phone has more ways in.
  await button('Devices with notifications').last().click()
  await button('Turn off: Redmi Note 13').click()
  await expect.poll(() => suite.last('deactivateDeviceForPushNotification')).toEqual({ id: 'n1' })
  // Dialogs lie on top of each other here, and the last match belongs to the uppermost one.
  await button('Close').last().click()

  await button('Change password').click()
  await expect.element(page.getByLabelText('Old password')).toBeVisible()
  await button('Close').last().click()
  // No last() is needed any more, as a single dialog is left; a click on a locator with several
  // matches would fail.
  await button('Close').click()
  await button('Devices with notifications').click()
  await button('Turn off: Galaxy Tab A9').click()
  await expect.poll(() => suite.last('deactivateDeviceForPushNotification')).toEqual({ id: 'n2' })
})

// Answers without a list, be it null or left out altogether, have to end in the page's empty state
// and not in an error.
test.each([
  ['deviceDetailsModule', 'getDeviceDetails', { code: 1, data: null }, 'No devices found'],
  ['appFeedback', 'getAppFeedbackLogs', { code: 1, data: null }, 'No feedback yet'],
  ['deviceMapping', 'getUserDevices', { code: 0 }, 'You have no device yet'],
  ['notificationSettings', 'getNotificationSettings', { code: 0 }, 'No item found'],
] as const)('%s, where %s answers %j', async (route, key, reply, shown) => {
  await openApp({ as: 'H1001', route, prepare: suite => suite.trouble(key, { reply, times: 99 }) })
  await expect.element(page.getByText(shown)).toBeVisible()
})
