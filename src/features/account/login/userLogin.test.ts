/*
 * Drives the login screen in a real browser, with a suite answering in the servers' place and a
 * fake device under the app. A test opens the app, bends the suite's answers or the device where
 * it needs to, and works the screen by its labels. It then checks the page that opens, the
 * requests the suite was asked for, and what stays on the phone. Some tests start from a phone
 * that already has a PIN or a fingerprint login, which openBound and openWithFinger prepare and
 * then log out of. Settings and deployment are shared objects, so changes to them are taken back
 * when a test finishes.
 */
import { render } from 'lit'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { setServerTime } from '#base/clock'
import { settings } from '#base/settings'
import { remember, writeStored } from '#base/store'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { keepBiometricToken } from '#device/biometric'
import { fakeDevice } from '#device/fake'
import { hasSecret, writeSecret } from '#device/secrets'
import { connectChatSocket } from '#features/company/chat/connection'
import { coming } from '#frame/coming'
import { navigate, reloadPage } from '#frame/pages'
import { showThirdPopup } from '#frame/popups'
import { bindPhone, readBoundUser } from '#session/boundUser'
import { keptConfiguration } from '#session/company'
import { logoutApp } from '#session/logout'
import { findPerson } from '#suite/company'
import { untilCalm } from '#tests/calm'
import { opens, press, reads, type, typePin } from '#tests/loginWalks'
import { openApp } from '#tests/openApp'
import { button, field, marks, sees } from '#tests/taps'
import {
  checkFingerPrintBiometricSupport,
  hasBiometricLogin,
  registerForFingerPrintBiometricCall,
} from './quickLogin/biometricLogin'
import { followLogin } from './quickLogin/followLogin'
import { savePin } from './savePin'
import { keepScannerUser } from './scannerUser'

/**
 * The company goes first: its switches decide whether the next field is called "Employee code" or
 * "PF index", and leaving a remembered company clears what was typed.
 */
async function fill(company: string, employee: string, password = 'demo') {
  await field('Company code').fill(company)
  await field(/Employee code|PF index/).fill(employee)
  await field('Password').fill(password)
}

/**
 * A password left out arrives in fill as undefined, so fill's default 'demo' applies.
 */
async function signIn(company: string, employee: string, password?: string) {
  await fill(company, employee, password)
  await press('Sign in')
}

/**
 * Changes settings for one test. The copy is taken before the change and written back at the end,
 * also when the test fails.
 */
function set(change: Partial<Settings>) {
  const before = { ...settings }
  Object.assign(settings, change)
  onTestFinished(() => {
    Object.assign(settings, before)
  })
}

test('signs in with the right password only, each time with a new answer of the captcha service', async () => {
  const { suite } = await openApp()
  await signIn('demo', 'e1001', 'wrong')
  await sees('The employee code or the password is wrong.')
  // The service gets its new answer before the second attempt, so a login that reuses the first
  // one can be told apart.
  set({ reCaptchaFake: 'second' })
  await press('Ok')
  // The next one is typed in its place.
  await expect.element(field('Password')).toHaveFocus()
  // Typed without clicking the field, so this works only if the focus has come back to the
  // password and the wrong one doesn't stay in front of the new.
  await userEvent.keyboard('demo')
  await press('Sign in')
  await opens('home')
  // Typed as "demo", asked for as "DEMO": the company code goes out in capitals.
  expect(suite.asked('getAppConfiguration')[0]!.query.SubscriptionName).toBe('DEMO')
  expect(suite.asked('Auth/Login').map(({ body }) => body.CapRes)).toEqual(['demo', 'second'])
})

// Without a Date header on the replies, the app has to ask getServerTime for the time. The suite's
// answer to that is bent to give its own clock.
test('signs in where the phone has another day, and no reply shows when it was written', async () => {
  const { suite } = await openApp({
    prepare(suite) {
      // Bound to the suite, because the method is replaced on the same object in the next step and
      // would otherwise be called without its this.
      const answer = suite.answer.bind(suite)
      suite.answer = async (...asked) => {
        const answered = await answer(...asked)
        answered.response.headers.delete('Date')
        return answered
      }
      suite.alter('getServerTime', () => ({ currentDateTime: new Date(suite.now()).toISOString() }))
    },
  })
  // As good as none: the clock begins there.
  setServerTime('1970-01-01T00:00:00Z')
  await signIn('DEMO', 'E1001')
  await opens('home')
  // Exactly two: the login is sent a second time, and then no more.
  expect(suite.asked('Auth/Login')).toHaveLength(2)
})

// The first half signs in at a bookmarked page and stays there. The second leaves holiday_list in
// the history as M1001, goes back to it after the logout and signs in as E1001, who must land on
// home instead.
test('goes on at the page that a link or a bookmark has opened, unless it was on show for somebody else', async () => {
  await openApp({ route: 'approvals' })
  await signIn('DEMO', 'M1001')
  await opens('approvals')
  navigate('holiday_list')
  await opens('holiday_list')
  logoutApp()
  await opens('user_login')
  history.back()
  // history.back() returns before the entry has changed, so the test waits for the state that asks
  // to go on before it signs in.
  await expect.poll(() => history.state?.goOn).toBeTruthy()
  await signIn('DEMO', 'E1001')
  await opens('home')
})

test.each([
  [' ', 'E1001', 'demo', 'Please enter your company code.'],
  ['DEMO', ' ', 'demo', 'Please enter your employee code.'],
  ['AMBRA', '', 'demo', 'Please enter your PF index.'],
  ['DEMO', 'E1001', ' ', 'Please enter your password.'],
])('asks for what is missing: %j %j %j', async (company, employee, password, message) => {
  const { suite } = await openApp()
  await field('Company code').fill(company)
  await field('Password').fill(password)
  // The PF index label comes only with the company's switches. Without this wait the employee
  // field could be filled before it changes.
  if (company === 'AMBRA') await expect.element(field('PF index')).toBeVisible()
  await field(/Employee code|PF index/).fill(employee)
  await press('Sign in')
  await marks(message)
  // The blanks are single spaces in three of the rows, so they count as missing only if trimmed.
  // Nothing may be sent in that case.
  expect(suite.asked('Auth/Login')).toHaveLength(0)
})

// Leaving the company field brings the Employee and Pensioner tabs in between. The focus has to be
// on the PF index, not on a tab that appeared on the way.
test('the keyboard goes from the company code to the next field, whatever appears meanwhile', async () => {
  await openApp()
  await field('Company code').click()
  await userEvent.keyboard('AMBRA{Tab}')
  await expect.element(page.getByRole('tab', { name: 'Employee' })).toBeVisible()
  await expect.element(field('PF index')).toHaveFocus()
})

test('the fields stay in use while a part above them is on its way', async () => {
  await openApp()
  await field('Company code').fill('AMBRA')
  const form = document.querySelector<HTMLElement>('main form')!
  // With renderBefore, lit puts the placeholder in front of the form's first child and leaves the
  // fields that are already there alone.
  render(coming, form, { renderBefore: form.firstChild })
  await field('Password').click()
  await expect.element(field('Company code')).toBeVisible()
})

// The captcha is switched off after the app has opened but before the company is entered. An
// attempt without the letters must be stopped before any login is sent.
test('has letters read off a picture, or listened to, where the company has no captcha service', async () => {
  const { suite } = await openApp()
  set({ reCaptchaEnable: false })
  await fill('DEMO', 'E1001')
  await expect.element(field('Letters in the picture')).toBeVisible()
  await press('Sign in')
  await sees('Please check your login details and try again.')
  expect(suite.asked('Auth/Login')).toHaveLength(0)

  await press('Read the letters aloud')
  // The letters are spoken with commas between them, so "A, B, C" becomes "A B C" and is typed as
  // "a b c". The login has to accept small letters and spaces.
  const letters = fakeDevice.spoken[0]!.replaceAll(', ', ' ')
  await field('Letters in the picture').fill(letters.toLowerCase())
  await press('Sign in')
  await opens('home')
})

// The theme's color is read off the --brand variable, which is empty while no theme is in force.
test('tells of a wrong company code, and forgets the company that was left', async () => {
  const { suite } = await openApp({
    prepare: suite => {
      suite.company('AMBRA').configuration.themeConfiguration = true
    },
  })
  const brand = () => document.documentElement.style.getPropertyValue('--brand')
  await fill('AMBRA', 'E1001')
  await expect.element(page.getByRole('tab', { name: 'Pensioner' })).toBeVisible()
  await untilCalm(suite)
  // The first reading of the company leaves the color unset.
  expect(brand()).toBe('')
  // The same company in small letters: changeCompany compares in capitals, so the company isn't
  // left, but it is read again and the color appears.
  await field('Company code').fill('ambra')
  await field('Password').click()
  await expect.poll(brand).toBe('#280071')

  // Another code leaves the old company at once, so its color and the typed employee code go even
  // though the new code turns out to be wrong.
  await field('Company code').fill('NOBODY')
  await field('Password').click()
  await reads('"NOBODY" The given company code is wrong.')
  expect(brand()).toBe('')
  await expect.element(field('Employee code')).toHaveValue('')
})

// AMBRA is the company that refuses: the user answers "Yes", is told so, gets in all the same, and
// nothing is kept.
test.each([
  ['DEMO', 'No', false],
  ['DEMO', 'Yes', true],
  ['AMBRA', 'Yes', false],
])('keeps the user signed in where that is meant and allowed: %s, %s', async (company, answer, isKept) => {
  const { suite } = await openApp()
  await fill(company, 'E1001')
  // Planted so that a false at the end proves the old token was removed, not merely that no new
  // one was written.
  await writeSecret('SelvaneKMSSAuthToekn', 'of an earlier login')
  await page.getByLabelText('Keep me signed in').click()
  await press('Sign in')
  await press(answer)
  if (answer === 'Yes' && !isKept) await reads('keep me signed in feature is disabled for you')
  await opens('home')
  // The wish goes to the server whether or not the company grants it; the reply decides what is
  // kept.
  expect(suite.last('Auth/Login').KeepSignedIn).toBe(answer === 'Yes' ? 'Y' : undefined)
  expect(hasSecret('SelvaneKMSSAuthToekn')).toBe(isKept)
})

test('who asks to stay signed in gets in also where the device keeps no secret', async () => {
  await openApp()
  const refusal = new DOMException('', 'UnknownError')
  // One failed encryption makes writeSecret reject inside keepSignedIn, which tells the user and
  // gives false. The login then completes without being kept.
  vi.spyOn(crypto.subtle, 'encrypt').mockRejectedValueOnce(refusal)
  await fill('DEMO', 'E1001')
  await page.getByLabelText('Keep me signed in').click()
  await press('Sign in')
  await press('Yes')
  await reads("This device can't keep you signed in.")
  await opens('home')
  expect(hasSecret('SelvaneKMSSAuthToekn')).toBe(false)
})

// M1001 signs in as E1001 on a phone that M1001 uses. The first part checks who may be named, the
// second that nothing on the phone passes over to E1001.
test('lets a manager sign in for one of their people', async () => {
  const { suite, chat } = await openApp()
  await fill('DEMO', 'M1001')
  // What an own login on this phone has left.
  remember('SelvaneRememberEmployeeCode', 'M1001')
  // The reminder is stored under demo_m1001, so a later count of one shows that E1001's tasks have
  // not replaced it.
  fakeDevice.reminders = [{ id: 1, title: 'Task', text: 'Due', at: 0 }]
  localStorage.setItem('taskReminders', '{"remindersFor":"demo_m1001","ids":[1]}')
  localStorage.setItem('Player_ID', 'push-1')
  await page.getByLabelText('Keep me signed in').click()
  await press('More')
  await press("Sign in on somebody's behalf")
  // Choosing to sign in for somebody else takes the tick off again, because a proxy login isn't to
  // be kept.
  await expect.element(page.getByLabelText('Keep me signed in')).not.toBeChecked()
  await press('Sign in')
  await marks('Please enter the proxy employee code.')
  await field('Sign in as (employee code)').fill('H1001')
  await press('Sign in')
  // H1001 is refused by the server, and the form stays open for another code, so E1001 can be
  // tried next.
  await reads('You may not sign in as this employee.')
  await field('Sign in as (employee code)').fill('E1001')
  await press('Sign in')
  await opens('home')
  expect(user?.EmployeeCode).toBe('E1001')
  // Each page says for whom it is.
  await expect.element(page.getByRole('banner')).toHaveTextContent('For Priya Nair')

  // The phone stays the proxy's: neither by itself nor in the settings does it become the other employee's.
  fakeDevice.become('android')
  fakeDevice.biometry = 'finger'
  await keepBiometricToken('DEMO', 'M1001', 'token')
  // Called directly with the proxy kind, now that the device counts as a phone with a fingerprint.
  await followLogin('proxy', false)
  navigate('pmsTaskList')
  await sees('Measure loom cycle times')
  await untilCalm(suite)
  expect(fakeDevice.reminders).toHaveLength(1)
  // Nor do the employee's messages come here.
  expect(await connectChatSocket()).toBeUndefined()
  expect(chat.sent).toEqual([])
  navigate('settings')
  await sees('Active sessions')
  for (const offer of ['M-PIN for this device', 'Fingerprint login', 'Device Mapping', 'Primary device'])
    await expect.element(page.getByText(offer)).not.toBeInTheDocument()
  // Push messages stay registered as they were, since neither of these requests may go out for a
  // proxy login.
  for (const key of ['updateNotificationPlayerID', 'setPushUserTags']) expect(suite.asked(key)).toEqual([])
  logoutApp()
  // The screen offers M1001 again, and with that code in the field the fingerprint is M1001's as
  // well.
  await expect.element(field('Employee code')).toHaveValue('M1001')
  await sees('Login with Fingerprint')
})

test("the bank's pensioners land on their own page", async () => {
  await openApp()
  await field('Company code').fill('AMBRA')
  await field('Password').fill('demo')
  await page.getByRole('tab', { name: 'Pensioner' }).click()
  await field('PF index').fill('P1001')
  await press('Sign in')
  await opens('pensionerDashboard')

  // Only the password is typed after the logout, so the company, the PF index and the Pensioner
  // tab have to be remembered.
  logoutApp()
  await field('Password').fill('demo')
  await press('Sign in')
  await opens('pensionerDashboard')
})

test('goes on where the user is signed in elsewhere, or with a one-time password', async () => {
  const { suite } = await openApp()
  await signIn('AMBRA', 'E1003')
  await press('Continue')
  await opens('home')
  // The reply with Code 2 asks for consent. After "Continue" the same login goes out again with
  // Confirmed set to 2.
  expect(suite.last('Auth/Login')).toMatchObject({ Confirmed: 2, CapRes: 'demo' })

  // A second openApp starts afresh with a suite of its own, hence the other name.
  const { suite: other } = await openApp()
  await signIn('AMBRA', 'E1002')
  await field('One-time password').fill('000000')
  await press('Continue')
  await sees('The one-time password is wrong.')
  await expect.element(page.getByRole('timer')).toHaveTextContent('secs remaining to regenerate OTP')
  await field('One-time password').click()
  await userEvent.keyboard('123456')
  await press('Continue')
  await opens('home')
  // The one-time password doesn't leave the phone as it was typed.
  expect(other.last('confirmLoginOTP').otp).not.toBe('123456')
})

// The position is taken before the login is sent. Cancelling therefore ends the attempt with no
// request, and the next tap starts over with the question.
test('takes a position first where the company wants one', async () => {
  const { suite } = await openApp({
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 1
    },
  })
  await signIn('DEMO', 'E1001')
  await press('Cancel')
  await reads('Your organization has made this mandatory and hence you cannot Login / Punch In.')
  expect(suite.asked('Auth/Login')).toHaveLength(0)
  await press('Sign in')
  await press('Ok')
  await opens('home')
  expect(suite.last('Auth/Login')).toMatchObject({ Latitude: 18.5204, Longitude: 73.8567 })
})

test.each([false, undefined])(
  'one punches at the login page whatever the home page has: %s',
  async isPunchIn => {
    const { suite } = await openApp({
      prepare(suite) {
        // No position is asked for here, so no question comes between the tap and the punch.
        Object.assign(suite.company('DEMO').configuration, { isPunchIn, forceGeoLocation: 0 })
      },
    })
    await fill('DEMO', 'E1001')
    await press('More')
    await press('Punch in')
    await expect.element(page.getByText(/^Punched in/)).toBeVisible()
    expect(suite.asked('MobilePunchInOut')).toHaveLength(1)
  },
)

test("a punch goes to the company's own servers where its switches cannot be read", async () => {
  // The new set shares the demo servers under another name, so settings.production_server can tell
  // which set was chosen.
  deployment.serverSets.bank = deployment.serverSets.demo!
  deployment.serverSetOf = { AMBRA: 'bank' }
  onTestFinished(() => {
    deployment.serverSetOf = undefined
  })
  const { suite } = await openApp({
    // The failure never passes, so the choice of servers can't come from the company's switches
    // and has to follow from serverSetOf.
    prepare: suite => suite.trouble('getAppConfiguration', { status: 500, times: Infinity }),
  })
  await type({ 'Company code': 'AMBRA', 'PF index': 'E1001', Password: 'demo' })
  await press('More')
  await press('Punch in')
  await sees(/^Punched in/)
  expect(suite.asked('MobilePunchInOut')).toHaveLength(1)
  expect(settings.production_server).toBe('bank')
})

// The wrong password passes the first step, which checks only that the fields are filled. It is
// refused when the PIN is saved.
test('sets a PIN, typed twice, with the right password', async () => {
  const { suite } = await openApp()
  await fill('DEMO', 'E1001')
  // Until the company's own way in has come, the PIN stands in its place.
  await expect.element(button('Company sign-in')).toBeVisible()
  await press('More')
  await press('Quick PIN')
  await type({ Password: 'wrong' })
  await press('Continue')
  // Eight digits are the PIN and its repetition: 2468 and then 2467 differ, so nothing is sent.
  await typePin('24682467')
  await sees('Pin do not match')
  expect(suite.asked('saveQuickPin')).toHaveLength(0)
  await press('Choose the PIN again')
  // 2467 twice does match, so this time the request goes out and the server refuses the password.
  // The page then returns to the password step.
  await typePin('24672467')
  await reads('The employee code or the password is wrong.')
  await type({ Password: 'demo' })
  await press('Continue')
  await typePin('24682468')
  await sees('Welcome, Priya Nair')
  // Once the phone is bound, four digits are enough and sign in by themselves.
  await typePin('2468')
  await opens('home')
})

// Nobody has logged in yet, so it has to be known from setting the PIN alone that this employee is
// a pensioner.
test('a pensioner who sets a PIN before any login is offered no punch', async () => {
  await openApp()
  await fill('AMBRA', 'P1001')
  await press('More')
  await press('Quick PIN')
  await type({ Password: 'demo' })
  await press('Continue')
  await typePin('24682468')
  await sees('Welcome, Ramesh Bhatt')
  await expect.element(button('ID card')).toBeVisible()
  await expect.element(button('Punch in')).not.toBeInTheDocument()
})

// The switches fail for good, yet the way to the PIN stays open: forCompany stops only where the
// reading says that there is no such company.
test('a PIN can be set though the switches fail, and the way back finds the company code as it was typed', async () => {
  await openApp({
    prepare: suite => suite.trouble('getAppConfiguration', { status: 503, times: Infinity }),
  })
  await fill('DEMO', 'E1001')
  await press('More')
  await press('Quick PIN')
  await sees('Set a quick PIN')
  await press('Back to sign in')
  await expect.element(field('Company code')).toHaveValue('DEMO')
})

test('switches that failed come with the next tap', async () => {
  const { suite } = await openApp({
    prepare: suite => suite.trouble('getAppConfiguration', { status: 503 }),
  })
  await fill('DEMO', 'E1001')
  // Waits until the failed reading is over. The page has then dropped it, so the tap on "More"
  // starts a new one instead of reusing the old.
  await untilCalm(suite)
  await press('More')
  await sees('Punch with your face')
})

/**
 * Leaves the login screen of a phone bound to the employee by the PIN 2468. The PIN is saved with
 * the token of the signed-in user, so that has to happen before the logout.
 */
async function openBound(company = 'DEMO', employee = 'E1001') {
  const { suite } = await openApp({ company, as: employee })
  await savePin(company, employee, '2468', { Token: user!.authToken! })
  logoutApp()
  await sees('Welcome, ')
  return suite
}

test('whoever was taken for a pensioner by mistake punches by their PIN again after the next login', async () => {
  await openBound()
  // Writes the mistaken binding over the right one; the page reads it only after the reload.
  await bindPhone('DEMO', { name: 'Priya Nair', code: 'E1001', isBankUser: false, isPensioner: true })
  await reloadPage()
  await expect.element(button('ID card')).toBeVisible()
  await expect.element(button('Punch in')).not.toBeInTheDocument()
  await typePin('2468')
  await opens('home')
  // Polled, because the binding may be corrected a little after the home page has opened.
  await expect.poll(async () => (await readBoundUser('DEMO'))?.isPensioner).toBe(false)
  logoutApp()
  await expect.element(button('ID card')).toBeVisible()
  await expect.element(button('Punch in')).toBeVisible()
})

test("a pensioner's PIN leads to their own page, and can't punch; another company knows nobody", async () => {
  await openBound('AMBRA', 'P1001')
  await expect.element(button('ID card')).toBeVisible()
  await expect.element(button('Punch in')).not.toBeInTheDocument()
  await press('Password')
  // The phone is bound, so the password form doesn't ask for the code.
  await expect.element(field('PF index')).not.toBeInTheDocument()
  await press('More')
  await expect.element(button("What's new")).toBeVisible()
  await expect.element(button('Punch in')).not.toBeInTheDocument()
  await press('Close')
  // Under another company the phone is bound to nobody, so the code is asked for and is empty.
  // Going back to AMBRA finds the binding again: changing the company doesn't undo it.
  await field('Company code').fill('DEMO')
  await field('Password').click()
  await expect.element(field('Employee code')).toHaveValue('')
  await field('Company code').fill('AMBRA')
  await field('Password').click()
  await typePin('2468')
  await opens('pensionerDashboard')
})

test('the PIN page greets by the name that the last login brought', async () => {
  const suite = await openBound()
  // Changed on the server after the PIN was set, so the new name can reach the greeting only
  // through the next login.
  findPerson(suite.company('DEMO'), 'E1001')!.firstName = 'Prisha'
  await typePin('2468')
  await opens('home')
  logoutApp()
  await sees('Welcome, Prisha Nair')
  await typePin('2468')
  await opens('home')
})

test('a PIN shows the identity card where that was chosen first', async () => {
  await openBound()
  await press('More')
  // Typed while the popup is open. The PIN pad behind it must not take these digits, or they would
  // sign the user in before the card is chosen.
  await userEvent.keyboard('2468')
  await press('Close')
  await press('ID card')
  await typePin('2468')
  await press('Ok')
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Priya Nair')
  // The PIN has only shown the card; nobody is signed in by it.
  expect(user).toBeUndefined()
})

test('where the phone can no longer read whose PIN it has, the password is left', async () => {
  await openApp()
  fakeDevice.become('android')
  remember('SelvaneRememberBLCompanyCode', 'DEMO')
  await bindPhone('DEMO', { name: 'Priya Nair', code: 'E1001', isBankUser: false })
  // Taken before the spy goes in, so that reads of other keys still reach the real storage. The
  // mock is a plain function because getItem needs the storage as its this.
  const { getItem } = Storage.prototype
  const store = vi.spyOn(Storage.prototype, 'getItem').mockImplementation(function (this: Storage, key) {
    if (key.startsWith('capacitor-storage_')) throw new Error('The keys are damaged')
    return getItem.call(this, key)
  })
  onTestFinished(() => store.mockRestore())
  await reloadPage()
  await expect.element(field('Password')).toBeVisible()
  // The damaged binding counts as none: the page falls back to the password without an error
  // popup.
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

test('a PIN that was wrong too often binds the phone no more', async () => {
  await openBound()
  // Two wrong tries are only refused. The third, below, locks the PIN and offers to reset it.
  for (let tries = 0; tries < 2; tries++) {
    await typePin('1111')
    await reads('The PIN is wrong.')
  }
  await typePin('1111')
  await sees('Your PIN is locked, Please reset PIN to process.')
  await press('Reset PIN')
  await opens('setQuickPin')
  await expect.element(field('Employee code')).toHaveValue('E1001')
  // Neither of the two secrets survives the lock, so the old PIN can't be tried again on this
  // phone.
  expect(['detval', 'uude'].some(hasSecret)).toBe(false)
})

test('the signed-in user sets an M-PIN, with a one-time password where the server wants one', async () => {
  await openApp()
  await signIn('AMBRA', 'E1002')
  await type({ 'One-time password': '123456' })
  await press('Continue')
  await opens('home')
  // Not awaited yet: the popup settles only after the steps below have been taken, and awaiting it
  // here would block them.
  const isSet = showThirdPopup('otpMPin', { source: 'mpin' })
  await typePin('24682468')
  await type({ 'One-time password': '123456' })
  await press('Continue')
  await sees('Your M-PIN is set.')
  await isSet
  expect(hasSecret('detval')).toBe(true)
})

const fingerButton = () => page.getByRole('button', { name: 'Login with Fingerprint' })

/** Leaves the login screen of a phone on which E1001 has enabled the fingerprint login. */
async function openWithFinger(alsoPin = false) {
  await openApp({ as: 'E1001' })
  fakeDevice.become('android')
  fakeDevice.biometry = 'finger'
  // Registering needs the signed-in user, and so does saving the PIN, which is why the logout
  // comes last.
  await registerForFingerPrintBiometricCall()
  if (alsoPin) await savePin('DEMO', 'E1001', '2468', { Token: user!.authToken! })
  logoutApp()
  await expect.element(fingerButton()).toBeVisible()
}

test('signs in with a finger; enrolling another one ends that', async () => {
  await openWithFinger()
  await fingerButton().click()
  await opens('home')
  logoutApp()
  // A finger enrolled after the registration makes the stored login invalid. The tap then tells of
  // the change, the button goes and nobody is signed in.
  fakeDevice.enrolFinger()
  await fingerButton().click()
  await reads('We have detected a change in your fingerprint')
  await expect.element(fingerButton()).not.toBeInTheDocument()
  expect(user).toBeUndefined()
})

test('a company that forbade the fingerprint still does while its switches cannot be read', async () => {
  await openWithFinger()
  writeStored('SelvaneRemGeoConfig', {
    ...keptConfiguration(),
    isFingerPrintConfiguration: false,
  })
  // Drops the copy in memory, so the check has to read the stored configuration that was just
  // changed.
  sessionVars.SelvaneRemGeoConfig = undefined
  expect(await checkFingerPrintBiometricSupport()).toBeUndefined()
  writeStored('SelvaneRemGeoConfig', undefined)
  // With nothing stored there is no ban to keep to, and the finger is offered.
  expect(await checkFingerPrintBiometricSupport()).toBe('finger')
})

test("one employee's fingerprint login is not the next one's", async () => {
  await openWithFinger()
  await signIn('DEMO', 'E1008')
  await opens('home')
  expect(hasBiometricLogin()).toBe(false)
  logoutApp()
  // The remembered code is now E1008's, which isn't the fingerprint's owner, so the button is
  // hidden. With the field emptied nobody else is named and E1001's finger counts again.
  await expect.element(field('Employee code')).toHaveValue('E1008')
  await expect.element(fingerButton()).not.toBeInTheDocument()
  await field('Employee code').fill('')
  await fingerButton().click()
  await opens('home')
  expect(user?.EmployeeCode).toBe('E1001')
})

// "This once" lends the phone for the moment, while "From now on" forgets its owner. The reloads
// show which of the two lasts.
test('who is forgotten on this phone has neither PIN nor finger there', async () => {
  await openWithFinger(true)
  // Who borrows the phone leaves it as it was.
  await press('Not you?')
  await press('This once')
  await expect.element(field('Employee code')).toHaveValue('')
  await expect.element(fingerButton()).not.toBeInTheDocument()
  await press('More')
  await expect.element(page.getByRole('button', { name: 'Unlock my account' })).toBeVisible()
  // While the phone is lent, no new PIN is offered, because it would bind the phone to the
  // borrower.
  await expect.element(page.getByRole('button', { name: 'Quick PIN' })).not.toBeInTheDocument()
  // That the phone is lent is held only by the page, so the reload brings the owner's greeting
  // back.
  await reloadPage()
  await press('Not you?')
  await press('From now on')
  await expect.element(field('Employee code')).toBeVisible()
  await reloadPage()
  await expect.element(field('Employee code')).toHaveValue('')
  await expect.element(fingerButton()).not.toBeInTheDocument()
  // Nothing of the owner's login is left in the device's guarded store either.
  expect(fakeDevice.guarded.size).toBe(0)
})

test("signs in and punches though a new company's switches don't come, and ends the old one's scanner login", async () => {
  const { suite } = await openApp()
  await fill('DEMO', 'E1001')
  await keepScannerUser({ refreshToken: 'of DEMO' })
  // From here on the switches stay on their way, so the login has to go on without them once the
  // page's wait of three seconds is over.
  suite.hold('getAppConfiguration')
  await field('Company code').fill('AMBRA')
  await type({ 'PF index': 'E1001', Password: 'demo' })
  // The scanner login belongs to DEMO and goes as soon as that company is left, not only after the
  // next login.
  expect(hasSecret('digi_scanner_details')).toBe(false)
  await press('Sign in')
  await opens('home')
  expect(settings.isAmbraApp).toBe(true)
  await press('Punch in')
  await sees(/^Punched in/)
})

test('signs in after the company code was mistyped and put right while its switches came', async () => {
  const { suite } = await openApp()
  // Held before the reload, so the reading for the remembered DEMO is still open while the code is
  // being changed.
  const release = suite.hold('getAppConfiguration')
  remember('SelvaneRememberBLCompanyCode', 'DEMO')
  await reloadPage()
  await field('Company code').click()
  // The field now says DEMOX, so the reply for DEMO comes when it is no longer wanted. The page
  // has to drop that reading, or the corrected code would meet its false and "Sign in" would do
  // nothing.
  await userEvent.keyboard('{End}X')
  release()
  // Makes sure that the late reply has arrived before the code is put right.
  await expect.poll(keptConfiguration).toBeTruthy()
  await userEvent.keyboard('{Backspace}')
  await type({ 'Employee code': 'E1001', Password: 'demo' })
  await press('Sign in')
  await opens('home')
})

test('takes the theme off when the company has switched it off', async () => {
  const { suite } = await openApp()
  const { configuration } = suite.company('AMBRA')
  const brand = () => document.documentElement.style.getPropertyValue('--brand')
  const stored = () => keptConfiguration()?.themeConfiguration
  for (const [isOn, color] of [
    [true, '#280071'],
    [false, ''],
  ] as const) {
    // No request may still be open when the switch changes, or the page could take in the new
    // value too early.
    await untilCalm(suite)
    configuration.themeConfiguration = isOn
    // Only the first round types the company. In the second it is remembered, so a reload is
    // enough to read the switch again.
    await (isOn ? fill('AMBRA', 'E1001') : reloadPage())
    await expect.poll(stored).toBe(isOn)
    // The switch is stored by now, and the page takes the theme on or off when it next starts.
    await reloadPage()
    await expect.poll(brand).toBe(color)
  }
})

// The last two rows have a code but not what it calls for: a success without a person, and a
// one-time password step without a token. Both count as refused, as any incomplete reply does.
test.each([
  [null, 'Unable to connect. Please try again.'],
  [{ Code: 1, Table1: '[]' }, 'Something went wrong. Please try again.'],
  [{ Code: 3 }, 'Something went wrong. Please try again.'],
])('tells of a login answered with %j', async (reply, told) => {
  const { suite } = await openApp()
  suite.trouble('Auth/Login', { reply })
  await signIn('DEMO', 'E1001')
  await reads(told)
  expect(user).toBeUndefined()
})

test("signs in on the company's own page, and believes no other", async () => {
  const { suite } = await openApp()
  // The password stays empty, since the company's own sign-in doesn't need one.
  await fill('DEMO', 'E1001', '')
  await press('Company sign-in')
  await expect.poll(() => fakeDevice.page).toBeDefined()
  const start = fakeDevice.opened[0]!
  const load = fakeDevice.page!.onLoad as (address: string) => void
  // Built on the address that was opened first, so it has the same origin as the page the app
  // itself started.
  const callback = new URL('CallBackMobile?SubscriptionName=DEMO&EmployeeCode=E1001', start).href
  const { response } = await suite.answer(new Request(callback))
  fakeDevice.pageText = '{"error":"denied"}'
  load(callback)
  await reads('Your company did not sign you in.')
  // The good answer is in place before the two wrong addresses load, so only their address can be
  // the reason for turning them down.
  fakeDevice.pageText = await response.text()
  load('https://evil.example/AzureSignin/CallBackMobile')
  // The right host, but the callback's path stands only in the query, which must not count.
  load(`${location.origin}/other?next=AzureSignin/CallBackMobile`)
  await untilCalm(suite)
  // Still no login sent. It goes out only when the real callback loads, in the next step.
  expect(suite.asked('kmsLogin')).toHaveLength(0)
  load(callback)
  await opens('home')
  expect(user?.EmployeeCode).toBe('E1001')
})
