/*
 * Plays through the quick-login offers in a browser page against a simulated suite: binding a
 * phone, the limit on bound phones, and the offers that follow a login. Each test opens the app,
 * starts an offer without awaiting it, answers it through the page and then awaits its promise.
 * Awaiting the offer at once would hang, since it ends when its dialog is answered.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import { readSecret } from '#device/secrets'
import { bindPhone, isBound } from '#session/boundUser'
import { boundDevices } from '#suite/account/account'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'
import { showMPinBindPopup } from './bindDevice'
import { askUserForFingerPrintBaseLogin, hasBiometricLogin } from './biometricLogin'
import { followLogin } from './followLogin'

const press = (name: string) => page.getByRole('button', { name }).click()

test('binds the phone of a bank user to their M-PIN', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA' })
  // Somebody of DEMO holds the phone first, so that the test can show AMBRA's binding taking it
  // over: isBound ends up false for DEMO.
  await bindPhone('DEMO', { name: 'Rahul Desai', code: 'E1002', isBankUser: false })
  const bound = showMPinBindPopup('bankUser', false)
  await expect.element(page.getByText('Do you want to bind this device for future.')).toBeVisible()
  await expect.element(page.getByRole('checkbox')).not.toBeInTheDocument()
  await press('Bind')
  await expect.element(page.getByText('Device Binding done successfully')).toBeVisible()
  await press('Ok')
  await bound
  expect([await readSecret('detval'), await readSecret('uudeBU')]).toEqual(['1234', 'Priya Nair,,e1001'])
  expect(['AMBRA', 'DEMO'].map(isBound)).toEqual([true, false])
  // Comparing the JSON text checks the order of the fields as well as their values.
  expect(JSON.stringify(suite.last('bindDeviceForBankUser'))).toBe(
    `{"SubscriptionName":"AMBRA","EmpCode":"e1001","Source":"Mobile","Token":"${user!.authToken}","DeviceId":"itsABrowser","DeviceOS":"Android","DeviceManufacturerName":"itsABrowser"}`,
  )

  suite.trouble('bindDeviceForBankUser', { refuse: 'Ask HR to allow it.' })
  const refused = showMPinBindPopup('bankUser', false)
  await press('Bind')
  await expect.element(page.getByText('Ask HR to allow it.')).toBeVisible()
  await press('Ok')
  // A refusal by the server is shown to the user, yet the promise resolves and doesn't reject.
  await refused
})

test('allows three phones at most, and waits for their list', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const device = { employee: 'E1001', DeviceManufacturerName: 'x', DeviceOS: 'Android', since: 0 }
  const devices = boundDevices(suite.company('DEMO'))
  // Two phones stay below the limit of three, so the setup must open, even though the request for
  // the list is made to fail first.
  devices.push({ ...device, DeviceId: '1' }, { ...device, DeviceId: '2' })
  suite.trouble('getBindDevices', { status: 500 })
  const second = showMPinBindPopup('mpin', false)
  await press('Set M-PIN')
  await expect.element(page.getByRole('heading', { name: 'M-PIN Setup' })).toBeVisible()
  await press('Close')
  await second
  // With the third phone in the list the limit is reached, and the same button now brings the
  // notice in place of the setup.
  devices.push({ ...device, DeviceId: '3' })
  const third = showMPinBindPopup('mpin', false)
  // On a busy machine the tap is known to be over when the notice has gone again.
  await Promise.all([press('Set M-PIN'), sees('Max device binding limit reached')])
  await third
})

test('offers a quick login after a login on a phone, until the user has had enough', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // The app has followed its own login by then, still in a browser.
  await expect.poll(() => suite.asked('logUserIpAfterLogin')).toHaveLength(1)
  localStorage.removeItem('doNotShowe1001')
  // The device turns into a phone after the app's own login has been followed up; earlier, that
  // run would have made the offers too.
  fakeDevice.become('android')
  fakeDevice.biometry = 'face'
  const followed = followLogin('password', false)
  // Not just as somebody taps what they have come for.
  location.hash = 'holiday_list'
  await sees('Christmas')
  await expect.element(page.getByLabelText('Do not show again')).not.toBeInTheDocument()
  location.hash = 'home'
  await page.getByLabelText('Do not show again').click()
  await press('Cancel')
  await expect.element(page.getByText('Face ID login')).toBeVisible()
  // This is the first refusal and brings the count to 1, so the offer may still come once more
  // below.
  await press('Cancel')
  await followed
  expect(localStorage.getItem('doNotShowe1001')).toBe('true')
  // Resolves without a tap, as the user has ticked that the offer should not be shown again.
  await showMPinBindPopup('mpin', true)

  const again = askUserForFingerPrintBaseLogin()
  await press('Enable')
  await again
  expect(hasBiometricLogin()).toBe(true)
  // No dialog is answered here: the finger or face is already registered, so the call returns at
  // once.
  await askUserForFingerPrintBaseLogin()
  // Takes the registration away, so that the two refusals set next are what keeps the offer from
  // appearing.
  localStorage.removeItem('bfToken')
  localStorage.setItem('userDenyForBFAuth', '2')
  await askUserForFingerPrintBaseLogin()
  await expect.element(page.getByText('Face ID login')).not.toBeInTheDocument()
})
