/*
 * Walks through the login pages in a browser as a user would: asking for a company code, resetting
 * and changing a password, unlocking a login, and signing in as a guard who scans cards. Each test
 * opens the app anew, acts by visible labels, and compares what the screen says with what the fake
 * suite received or now holds. Where a wait matters, fake timers move the clock, and a finally
 * block puts the real ones back.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { hasSecret } from '#device/secrets'
import { navigate } from '#frame/pages'
import { accountOf } from '#suite/account/account'
import { cardCode } from '#suite/account/identity'
import { opens, press, reads, type } from '#tests/loginWalks'
import { openApp } from '#tests/openApp'
import { field, marks, sees } from '#tests/taps'

test('sends a company code to those who forgot it', async () => {
  await openApp()
  await press('Send it to me')
  await press('Send it')
  await sees('Please enter your e-mail address or mobile number.')
  await type({ 'E-mail address or mobile number': 'nobody@demo.example' })
  await press('Send it')
  await reads('Nobody is known by this e-mail address or mobile number.')
  await type({ 'E-mail address or mobile number': 'Priya.Nair@next.example' })
  await press('Send it')
  await sees('In the demo company it is NEXT.')
})

test('gives a new password to those who show who they are', async () => {
  const { suite } = await openApp()
  await type({ 'Company code': 'DEMO' })
  await press('Forgot password?')
  // The company code is already there, so the focus goes to what is still missing.
  expect(document.activeElement?.id).toBe('employeeCode')
  await type({ 'Employee code': 'E1001' })
  await press('Forgot password?')
  await type({ 'E-mail address or mobile number': 'somebody@demo.example' })
  await press('Continue')
  await reads('This is not what your company has of this employee.')
  await type({ 'E-mail address or mobile number': 'priya.nair@demo.example' })
  await press('Continue')
  await opens('forgot_password')

  await type({ 'Date of joining': '2019-06-04' })
  await press('Send a one-time password')
  await reads('These details are not right.')
  await type({ 'Date of joining': '2019-06-03' })
  await press('Send a one-time password')
  // No way was picked: the text message is preselected where a mobile number is known. The date
  // goes out with slashes, 2019-06-03 as 2019/06/03.
  await expect
    .poll(() => suite.last('sendResetOTP'))
    .toMatchObject({ Channel: 'mobile', JoiningDate: '2019/06/03' })

  const save = page.getByRole('button', { name: 'Set the new password' })
  // The repetition "spring" is a beginning of "spring-42", so the button stays off but no mismatch
  // is told yet. With "spring-43" the last character differs, and the message comes.
  await type({ 'One-time password': '123456', 'New password': 'spring-42', 'Confirm new password': 'spring' })
  await expect.element(save).toBeDisabled()
  await expect.element(page.getByText('Passwords do not match', { exact: false })).not.toBeInTheDocument()
  await type({ 'Confirm new password': 'spring-43' })
  await sees('Passwords do not match')
  await type({ 'Confirm new password': 'spring-42' })
  await save.click()
  await reads('Your new password is set.')
  await opens('user_login')
  expect(suite.company('DEMO').people[0]!.password).toBe('spring-42')
  // The employee code typed before the reset is still filled in on the return to the login.
  await expect.element(page.getByLabelText('Employee code')).toHaveValue('E1001')
})

test('sends a one-time password only where the person can get it', async () => {
  const { suite } = await openApp()
  await type({ 'Company code': 'DEMO', 'Employee code': 'a17-B' })
  await press('Forgot password?')
  await type({ 'E-mail address or mobile number': 'venkatanarasimharajuvaripeta.subramanian@demo.example' })
  await press('Continue')
  await opens('forgot_password')
  // The locator has to match a single radio button, so this also shows that the text message is
  // not offered.
  await expect.element(page.getByRole('radio')).toBeChecked()
  await expect.element(page.getByRole('radiogroup')).toHaveTextContent(/^E-mail to \S+$/)
  await type({ 'Date of joining': '2012-07-02' })
  await press('Send a one-time password')
  await expect.poll(() => suite.last('sendResetOTP')).toMatchObject({ Channel: 'email' })
})

test('offers both ways to a one-time password where the server names neither', async () => {
  const { suite } = await openApp()
  // With neither a number nor an address in the reply, both ways are shown and the text message is
  // preselected. Picking e-mail therefore has to change the request.
  suite.alter('getResetDetails', () => ({ Response: [[{}]] }))
  await type({ 'Company code': 'DEMO', 'Employee code': 'E1001' })
  await press('Forgot password?')
  await type({ 'E-mail address or mobile number': 'priya.nair@demo.example' })
  await press('Continue')
  await page.getByRole('radio', { name: 'E-mail to' }).click()
  await type({ 'Date of joining': '2019-06-03' })
  await press('Send a one-time password')
  await expect
    .poll(() => suite.last('sendResetOTP'))
    .toMatchObject({ SubscriptionName: 'DEMO', EmployeeCode: 'E1001', Channel: 'email' })
})

test('unlocks a login, and lets another one-time password come after a while', async () => {
  const { suite } = await openApp({
    prepare: suite => {
      const company = suite.company('DEMO')
      // Set before the app opens, so that the right password given below still meets a locked
      // login.
      accountOf(company, company.people[0]!).wrongPasswords = 5
    },
  })
  await press('More')
  await press('Unlock my account')
  await marks('Please enter your employee code.')
  await marks('Please enter your company code.')
  await expect.element(field('Company code')).toHaveFocus()
  await type({ 'Employee code': 'E1001', 'Company code': 'DEMO', Password: 'demo' })
  await press('Sign in')
  await sees('Your login is locked.')
  await press('Unlock')
  await press('Send a one-time password')
  await sees('Please enter your date of birth.')
  expect(suite.asked('sendUnlockOTP')).toEqual([])
  await type({ 'Date of birth': '1994-03-17' })
  // Only intervals and the date stand still; setTimeout keeps running. Typing thus takes no time
  // from the countdown of 120 seconds: 1000 ms bring it to 119, and 119,000 more to 0.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'], now: Date.now() })
  try {
    await press('Send a one-time password')
    await type({ 'One-time password': '1' })
    await press('Unlock')
    await reads('The one-time password is wrong.')
    vi.advanceTimersByTime(1000)
    await expect.element(page.getByRole('timer')).toHaveTextContent('119 secs')
    vi.advanceTimersByTime(119_000)
    await expect.element(page.getByRole('timer')).toHaveTextContent('0 secs')
    vi.advanceTimersByTime(1000)
    await press('Send it again')
    await expect.element(page.getByRole('timer')).toHaveTextContent('120 secs')
  } finally {
    vi.useRealTimers()
  }
  await type({ 'One-time password': '654321' })
  await press('Unlock')
  await reads('The one-time password is wrong.')
  // What is typed next takes the place of the dots, but not where another app was in front meanwhile.
  const box = field('One-time password')
  await box.click()
  await userEvent.keyboard('123')
  for (const type of ['focusout', 'focusin'])
    box.element().dispatchEvent(new FocusEvent(type, { bubbles: true }))
  // The box keeps the 123 typed before the focus went away and came back, so the request below
  // carries 123456 and not 456.
  await userEvent.keyboard('456')
  await press('Unlock')
  await reads('User has been unlocked successfully')
  await opens('user_login')
  expect(suite.last('verifyResetPasswordOTP')).toEqual({
    subscriptionName: 'DEMO',
    employeeCode: 'E1001',
    otp: '123456',
  })
  await type({ 'Employee code': 'E1001', Password: 'demo' })
  await press('Sign in')
  await opens('home')
})

test('changes the password', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  await expect
    .poll(() => suite.asked('webAnalytics').map(({ body }) => body.action))
    .toContain('change_password')
  // Sent empty, the form names all three fields, but the phone vibrates just once.
  await press('Change password')
  for (const text of ['Enter Old Password', 'Enter New Password', 'Confirm New Password'])
    await expect.element(page.getByText(text)).toBeVisible()
  expect(fakeDevice.vibrations).toBe(1)
  // The blank at the end of the repetition counts as a difference, so nothing is sent.
  await type({ 'Old password': 'old', 'New password': 'next', 'Confirm new password': 'next ' })
  await press('Change password')
  expect(suite.asked('changePassword')).toHaveLength(0)
  await type({ 'Confirm new password': 'next' })
  await press('Change password')
  await reads('The old password is wrong.')
  // Leaving with something typed asks first. After "Keep" the new password and its repetition are
  // still there, and only the old one is typed again.
  navigate('home')
  await press('Keep')
  await type({ 'Old password': 'demo' })
  await press('Change password')
  await sees('Your password has been changed.')
  expect(suite.company('DEMO').people[0]!.password).toBe('next')
})

test('who gets no clear answer to a new password learns how to find out whether it is valid', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  await type({ 'Old password': 'demo', 'New password': 'next', 'Confirm new password': 'next' })
  suite.trouble('changePassword', { isLost: true })
  await press('Change password')
  const advice = 'Your new password may already work. Try it when you sign in next time.'
  // Both messages follow from one press. The old password was right at the start, so its being
  // called wrong in the second fits a first request that took effect although its answer was lost.
  await reads(`We don't know yet whether it has arrived. ${advice}`)
  await reads(`The old password is wrong. ${advice}`)
})

/**
 * The login page has a button of the same name, hence the search within the dialog.
 */
const signInToScan = () => page.getByRole('dialog').getByRole('button', { name: 'Sign in' }).click()

/**
 * Stops short of sending, so that a test can try values that are refused.
 */
async function fillScannerLogin(mobile: string, pin: string) {
  const app = await openApp()
  await type({ 'Company code': 'DEMO' })
  await press('More')
  await press('Check identity cards')
  await type({ 'Registered mobile number': mobile, 'UAC PIN': pin })
  return app
}

async function openScanner(mobile: string) {
  const app = await fillScannerLogin(mobile, '1234')
  await signInToScan()
  return app
}

// The first row leaves both fields empty and gets the message about the PIN, so that one comes
// before the message about the number. The last row has the right form, with ten and four digits,
// and is refused as a wrong pair.
test.each([
  ['', '', 'Please enter valid UAC PIN.'],
  ['', '1234', 'Please enter valid mobile number.'],
  ['900000000', '1234', 'Please enter 10 digit mobile number'],
  ['9000000001', '12345', 'Please enter 4 digit valid UAC pin number'],
  ['9000000001', '4321', 'The mobile number or the PIN is wrong.'],
])('refuses the scanner user %j with the PIN %j', async (mobile, pin, message) => {
  await fillScannerLogin(mobile, pin)
  // On a busy machine the notice can be gone before the click is reported as done.
  await Promise.all([sees(message), signInToScan()])
})

test('lets a guard check cards one after the other', async () => {
  const { suite } = await openScanner('9000000001')
  await opens('scanDigitalID')
  expect(hasSecret('digi_scanner_details')).toBe(true)
  const company = suite.company('DEMO')
  fakeDevice.code = cardCode(company, company.people[3]!)
  await press('Scan a card')
  await sees('Rahul Desai')
  // The next scan has to work although the tokens have run out, without a new login.
  suite.expireTokens()
  fakeDevice.code = 'DEMO.E1001.forged'
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  try {
    await press('Scan next')
    await sees('This is not a valid identity card of this company.')
    // The new card is in front of the camera before the time moves on. Nothing is pressed after
    // the refusal: within 4000 ms the next scan starts by itself.
    fakeDevice.code = cardCode(company, company.people[0]!)
    vi.advanceTimersByTime(4000)
    await sees('Priya Nair')
  } finally {
    vi.useRealTimers()
  }
  await press('Ok and Close')
  await press('Log out')
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click()
  await opens('user_login')
  expect(hasSecret('digi_scanner_details')).toBe(false)
  // Without the stored details the scanner page cannot be reached by its route either.
  navigate('scanDigitalID')
  await opens('user_login')
})

test('a guard confirms by a one-time password, another one replaces the given PIN', async () => {
  await openScanner('9000000002')
  await expect.element(field('Registered mobile number')).toBeDisabled()
  await type({ 'One-time password': '123456' })
  await signInToScan()
  await opens('scanDigitalID')

  const { suite } = await openScanner('9000000003')
  await type({ 'Old PIN': '1234', 'New PIN': '12345', 'Confirm new PIN': '12345' })
  await press('Save the PIN')
  await sees('Please enter 4 digit valid UAC pin number')
  // Signing in with a given PIN stores nothing until the guard has replaced it.
  expect(hasSecret('digi_scanner_details')).toBe(false)
  await type({ 'New PIN': '2580', 'Confirm new PIN': '2580' })
  await press('Save the PIN')
  await opens('scanDigitalID')
  expect(suite.company('DEMO').guards[2]!.pin).toBe('2580')
})
