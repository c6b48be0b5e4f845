/*
 * Plays the life of a login in a real browser: signing in by a kept token or a link, idling, being
 * turned away by the server, and logging out. openApp hands each test a suite that records
 * requests and can hold, alter or spoil replies; the test then compares the user, the visible page
 * and the recorded requests. Many tests fake only Date, so that hours pass at once while real
 * timers and polls go on. Such a leap goes unnoticed until an event, a tap or a request makes the
 * app look at the time. User, settings, sessionVars and localStorage are shared, so the order of
 * steps matters.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { setServerTime } from '#base/clock'
import { getCompanyCode, getEmployeeCode, getEmployeeName } from '#base/identity'
import { loggedIn } from '#base/loggedIn'
import { after, every, sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { remember } from '#base/store'
import { setUser, user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { track } from '#device/analytics'
import { biometricOwner, keepBiometricToken } from '#device/biometric'
import { fakeDevice } from '#device/fake'
import { hasSecret, writeSecret } from '#device/secrets'
import { connectChatSocket } from '#features/company/chat/connection'
import { chatServer } from '#features/company/chat/line'
import { header } from '#frame/header'
import { isSettled } from '#frame/pages'
import { alert, showThirdPopup } from '#frame/popups'
import { decryptText } from '#server/crypto'
import { RequestError } from '#server/errors'
import { reply, unread } from '#server/read'
import { coreService, microService } from '#server/servers'
import { accountOf } from '#suite/account/account'
import { findPerson } from '#suite/company'
import { untilCalm } from '#tests/calm'
import { keepSignedIn } from '#tests/comeBack'
import { opens, reads } from '#tests/loginWalks'
import { openApp } from '#tests/openApp'
import { told } from '#tests/taps'
import { checkSessionAliveAPICall, restartIdleTimer } from './idle'
import { updateKMSDetails } from './keptLogin'
import { kmsSessionTimeCheck } from './keptSession'
import { rememberedCompany } from './leaveCompany'
import { completeLogin } from './login'
import { handleOpenURL } from './loginLink'
import { loginReply } from './loginReply'
import { logoutApp } from './logout'
import { updateNotificationCount } from './pendingActions'
import { openWebModule } from './webModule'

/**
 * Read before a test shortens the live setting to 300 ms. The clean-up below puts it back, and the
 * tests that leap in time reckon with it.
 */
const { sessionOutTime } = settings

afterEach(() => {
  settings.sessionOutTime = sessionOutTime
  vi.useRealTimers()
})

const atLogin = () => expect.element(page.getByRole('textbox', { name: 'Company code' })).toBeVisible()

test('log-out leaves no timer, request, message or data of the user behind', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.poll(() => user!.mServiceJWT).toBeTruthy()
  // Copied now because the log-out drops the user, while the requests it sends must still carry
  // these two tokens.
  const { authToken, mServiceJWT } = user!
  await writeSecret('SelvaneKMSSAuthToekn', 'kept')
  const timer = vi.fn()
  // From here to logoutApp() there must be no await: both timers are due after 20 ms and could
  // fire before the log-out that has to stop them.
  after(20, timer)
  every(20, timer)
  suite.hold('get_leave_years')
  // The held reply keeps this request open until the log-out. Turning the failure into its name at
  // once keeps the abort from becoming an unhandled rejection.
  const pending = microService.get('get_leave_years', undefined, reply(unread)).catch(error => error.name)
  alert({ title: 'Old news' })
  showThirdPopup('confirm', { title: 'Old question' })
  logoutApp()
  expect(user).toBeUndefined()
  expect(sessionVars.pageNavigationObject).toBeUndefined()
  expect(await pending).toBe('AbortError')
  await atLogin()
  for (const text of ['Old news', 'Old question'])
    await expect.element(page.getByText(text)).not.toBeInTheDocument()
  // More than seven periods of 20 ms, so either timer would have fired by now had it outlived the
  // log-out.
  await new Promise(resolve => setTimeout(resolve, 150))
  expect(timer).not.toHaveBeenCalled()
  expect(document.querySelector<HTMLElement>('#loaderRegion')!.hidden).toBe(true)
  expect(hasSecret('SelvaneKMSSAuthToekn')).toBe(false)
  expect(getEmployeeName()).toBe('')
  // logoutApp() returns before its requests have been recorded, hence the polls here and below.
  await expect.poll(() => suite.last('normalLogout')).toEqual({ Token: authToken })
  await expect
    .poll(() => suite.last('kelvoAuthLogout'))
    .toEqual({ authToken, subscriptionName: 'DEMO', source: 'mobile' })
  expect(suite.asked('kelvoAuthLogout')[0]!.headers.get('Authorization')).toBe(`Bearer ${mServiceJWT}`)
  await expect
    .poll(
      () => suite.asked('loggerAnalytics').findLast(({ body }) => body.Event === 'logout')?.body.EventLabel,
    )
    .toMatch(
      /^User logout emp_code - e1001 in company_code - DEMO device_type: browser application version: 1\.0\.0 date: \d{4}-\d\d-\d\d time: \d\d:\d\d$/,
    )
})

test('log-out closes what was opened over the app', async () => {
  await openApp({ as: 'E1001' })
  // Opening the module sets inbIsActive to 'true'. The log-out has to set it back as well as close
  // the page, since the regular session check pauses while the flag is set.
  await openWebModule('travel', 'joiningPeriod')
  expect(localStorage.getItem('inbIsActive')).toBe('true')
  logoutApp()
  expect(fakeDevice.isPageOpen).toBe(false)
  expect(localStorage.getItem('inbIsActive')).toBe('false')
})

test('ends an idle session, also where the phone slept meanwhile', async () => {
  await openApp({ as: 'E1001' })
  settings.sessionOutTime = 300
  restartIdleTimer()
  await expect.element(page.getByText('Session Timeout, please login again')).toBeVisible()
  await atLogin()

  await openApp({ as: 'E1001' })
  restartIdleTimer()
  document.dispatchEvent(new Event('visibilitychange'))
  expect(user).toBeDefined()
  const slept = Date.now() + sessionOutTime!
  // Real timers do not notice the leap, so the visibilitychange event has to make the app compare
  // the times.
  vi.useFakeTimers({ toFake: ['Date'], now: slept })
  // The user was at work in another window.
  localStorage.setItem('lastPost', String(slept))
  document.dispatchEvent(new Event('visibilitychange'))
  expect(user).toBeDefined()
  // The last activity, stored as lastPost, is now exactly sessionOutTime old. Reaching the limit
  // is enough to end the session.
  vi.setSystemTime(slept + sessionOutTime!)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(user).toBeUndefined()
})

test('the first tap after a sleep that nothing told of leads to the login page, and does nothing else', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals' })
  await page.getByRole('article').first().getByRole('button').last().click()
  const details = page.getByRole('button', { name: 'Details' })
  await expect.element(details).toBeVisible()
  await untilCalm(suite)
  // No visibilitychange follows this leap, so the pointerdown below is the first thing that can
  // show the app how late it is.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + sessionOutTime! })
  // The page stays until the finger has left it, or the login page would get the tap.
  document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  expect(user).toBeDefined()
  await details.click({ force: true })
  await expect.element(page.getByText('Session Timeout, please login again')).toBeVisible()
  await page.getByRole('textbox', { name: 'Company code' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

test('asks who is idle whether they are still there, and any sign of them will do', async () => {
  await openApp({ as: 'E1001', route: 'appFeedback' })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const text = page.getByRole('textbox').first()
  await text.fill('The calendar is quick')
  const question = page.getByRole('alertdialog', { name: 'Are you still there?' })
  // Each of these must close the question by itself, without help from the others.
  const signs = {
    answer: () => question.getByRole('button', { name: 'Continue' }).click(),
    key: () => userEvent.keyboard('{Shift}'),
    'work in another window': () => {
      localStorage.setItem('lastPost', String(Date.now()))
      // Browsers send the storage event only to the other windows of a site, not to the one that
      // wrote, so the test has to dispatch it here.
      dispatchEvent(new StorageEvent('storage', { key: 'lastPost' }))
    },
  }
  for (const sign of Object.values(signs)) {
    // One minute short of the limit is late enough for the question and too early for the log-out.
    // The sign given after it must also restart the count, or the leaps of the loop would add up.
    comeBackAfter(sessionOutTime! - 60_000)
    await expect.element(question).toBeVisible()
    await sign()
    await expect.element(question).not.toBeInTheDocument()
  }
  await expect.element(text).toHaveValue('The calendar is quick')

  comeBackAfter(sessionOutTime! - 60_000)
  await question.getByRole('button', { name: 'Log out' }).click()
  await atLogin()
})

/** The phone sleeps, or the app lies in the background, for so long. */
function comeBackAfter(ms: number) {
  // Calls add up, as each leap starts from the date faked so far. Setting the date fires no timer,
  // which is why the event has to follow.
  vi.setSystemTime(Date.now() + ms)
  document.dispatchEvent(new Event('visibilitychange'))
}

test('who chose to stay signed in does, with what was typed, whatever time has passed', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'appFeedback' })
  await keepSignedIn(suite)
  const text = page.getByRole('textbox').first()
  await text.fill('The calendar is quick')
  // Changed on the server only, so the 'N' at the end can come from nothing but a new login.
  // Clearing the logins below makes the old authToken worthless.
  findPerson(suite.company('DEMO'), 'E1001')!.flags.Travel = 'N'
  suite.logins.clear()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const { authToken } = user!
  comeBackAfter(10 * 60 * 60_000)
  await expect.poll(() => user?.authToken).not.toBe(authToken)
  // The poll above would also pass with no user at all, since undefined differs from the old
  // token; this line rules that out.
  expect(user).toBeDefined()
  await expect.element(text).toHaveValue('The calendar is quick')
  expect(sessionVars.pageNavigationObject!.Travel).toBe('N')
})

test('who types is not idle; what the app asks by itself keeps nobody signed in', async () => {
  await openApp({ as: 'E1001', route: 'appFeedback' })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  // Two such steps make sessionOutTime + 2 ms. The session outlasts them only if something in
  // between counted as activity.
  const half = sessionOutTime! / 2 + 1
  for (const typed of ['The', 'The calendar', 'The calendar is quick']) {
    vi.setSystemTime(Date.now() + half)
    await page.getByRole('textbox').first().fill(typed)
  }
  expect(user).toBeDefined()
  // Sent between two half steps like the typing above, but marked quiet. It must not restart the
  // count, so the second step ends the session.
  const post = () => microService.post('getEmployeeMenu', {}, unread, { quiet: true }).catch(() => {})
  comeBackAfter(half)
  await post()
  comeBackAfter(half)
  expect(user).toBeUndefined()
})

test('no request revives a session whose idle time is over', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // Nothing tells the app of this leap, so the request itself has to find that the time is over
  // and fail instead of renewing the session.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + sessionOutTime! })
  const asked = microService.post('getEmployeeMenu', {}, unread, { quiet: true })
  await expect(asked).rejects.toThrow()
  expect(user).toBeUndefined()
  await expect.poll(() => suite.asked('normalLogout').length).toBeGreaterThan(0)
  // The poll only waits for the first log-out request; the exact count shows that the session was
  // not ended twice.
  expect(suite.asked('normalLogout')).toHaveLength(1)
})

test('who is signed out by the server is told so', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // The server forgets its logins while the app still holds its token, so the next check is
  // refused.
  suite.logins.clear()
  await checkSessionAliveAPICall()
  await told('Your session has ended. Please sign in again.')
  await atLogin()
})

test('whom a server turns away as their session has ended is told so at once', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  suite.logins.clear()
  // No session check is called here: the refusal of an ordinary request has to be enough. Its own
  // failure is expected and swallowed.
  coreService.post('getTrips', {}, unread).catch(() => {})
  await told('Your session has ended. Please sign in again.')
  await atLogin()
})

test('asks the server every 30 s whether the session still stands', async () => {
  // Faked before openApp, so that the interval the app starts at login runs on the fake clock.
  // Date and setTimeout stay real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const { suite } = await openApp({ as: 'E1001' })
  const checks = () => suite.asked('CheckSessionIsAlive').length
  vi.advanceTimersByTime(20_000)
  expect(checks()).toBe(0)
  vi.advanceTimersByTime(10_000)
  await expect.poll(checks).toBe(1)
  // Of the ticks at 30, 60 and 90 s, the one at 60 s asks nothing because inbIsActive is 'true',
  // so the count below is 2 and not 3. The failure with status 500 at 90 s signs nobody out; the
  // forgotten login at 120 s does.
  localStorage.setItem('inbIsActive', 'true')
  vi.advanceTimersByTime(30_000)
  localStorage.setItem('inbIsActive', 'false')
  suite.trouble('CheckSessionIsAlive', { status: 500 })
  vi.advanceTimersByTime(30_000)
  await expect.poll(checks).toBe(2)
  expect(user).toBeDefined()
  suite.logins.clear()
  vi.advanceTimersByTime(30_000)
  await expect.poll(() => user).toBeUndefined()
})

// The counts tell the cases apart: an empty reply is left at that after one request, while the
// busy database is asked a second time.
test.each([
  { what: 'an empty reply', trouble: { status: 200, times: 9 }, checks: 1 },
  { what: 'a reply without content', trouble: { status: 204, times: 9 }, checks: 1 },
  { what: 'one no of a busy database', trouble: { refuse: 'Execution Timeout Expired.' }, checks: 2 },
])('$what to the session check signs nobody out', async ({ trouble, checks }) => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings' })
  suite.trouble('CheckSessionIsAlive', trouble)
  await checkSessionAliveAPICall()
  expect(suite.asked('CheckSessionIsAlive')).toHaveLength(checks)
  expect(user).toBeDefined()
  expect(suite.asked('kelvoAuthLogout')).toHaveLength(0)
})

test('signs in again whoever stayed signed in, once there is a network', async () => {
  const { suite, online } = await openApp()
  // With nothing kept on the device there is nothing to sign in with, so no request may go out.
  await updateKMSDetails()
  expect(suite.asked('checkKMSlogin')).toHaveLength(0)

  await keepSignedIn(suite)
  remember('SelvaneRememberCompanyCode', 'demo')
  online(false)
  await updateKMSDetails()
  expect(user).toBeUndefined()
  // Nothing calls updateKMSDetails again: the return of the network alone has to set off the
  // sign-in that was put off.
  online(true)
  await expect.poll(() => user).toBeDefined()
  expect(getEmployeeCode()).toBe('e1001')
  expect(sessionVars.loginFromKMS).toBe(true)
  const sent = suite.last('checkKMSlogin')
  // The two blanked fields are checked below by decrypting one with the other. Overwriting them in
  // the copy keeps their places, so the text still fixes the order of all fields.
  expect(JSON.stringify({ ...sent, SAuthToken: '', SyncValKms: '' })).toBe(
    '{"EmployeeCode":"E1001","DeviceID":"itsABrowser","SubscriptionName":"demo","SAuthToken":"","SyncValKms":"","Source":"mobile","TokenRequest":"Y"}',
  )
  expect(decryptText(sent.SAuthToken, sent.SyncValKms)).toBe('a-kept-token')
  await expect.poll(() => location.hash).toBe('#home')

  const { authToken } = user!
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  // The home page may still be asking.
  const loginsAfterReturn = async () => {
    // Each try of the poll moves the date on by another 16 s and checks again, so a try that came
    // too early is made up for. Two logins in all mean one renewal after the first.
    vi.setSystemTime(Date.now() + 16_000)
    await kmsSessionTimeCheck()
    return suite.asked('checkKMSlogin')
  }
  await expect.poll(loginsAfterReturn).toHaveLength(2)
  expect(user!.authToken).not.toBe(authToken)
  logoutApp()
  await expect.poll(() => suite.asked('kmsLogout')).toHaveLength(1)
})

test('signs in whoever stayed signed in on a phone with a wrong date', async () => {
  const { suite } = await openApp()
  await keepSignedIn(suite)
  // The phone goes by its own clock until a server has told the time.
  setServerTime(new Date(suite.now() - 3 * 86_400_000).toUTCString())
  await updateKMSDetails()
  expect(user).toBeDefined()
  // One request goes out while the clock is three days behind, and one more after the server's
  // time has become known.
  expect(suite.asked('checkKMSlogin')).toHaveLength(2)
})

test('signs in whoever stayed signed in also where the first request got lost, unless they do it themselves', async () => {
  const { suite } = await openApp()
  await keepSignedIn(suite)
  const tries = () => suite.asked('checkKMSlogin').length
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  // It also tries again by itself after a while.
  suite.trouble('checkKMSlogin', { status: 200, times: 99 })
  await updateKMSDetails()
  // Kept as a starting point because the app may already have repeated the request; only the
  // growth after coming back counts.
  const first = tries()
  comeBack()
  await expect.poll(tries).toBeGreaterThan(first)
  await untilCalm(suite)
  expect(user).toBeUndefined()
  // Ends the trouble, so that the online event below finds a server that answers properly.
  suite.trouble('checkKMSlogin', { times: 0 })
  window.dispatchEvent(new Event('online'))
  await expect.poll(() => user).toBeDefined()

  logoutApp()
  await keepSignedIn(suite)
  suite.trouble('checkKMSlogin', { status: 502, times: 99 })
  await updateKMSDetails()
  // Typing an employee code shows that somebody is signing in by hand, and from then on the kept
  // sign-in must stay out of the way.
  await page.getByRole('textbox', { name: 'Employee code' }).fill('M1001')
  await untilCalm(suite)
  // Counted only when all is calm, or a late repeat of an earlier try could pass for one set off
  // by comeBack().
  const last = tries()
  comeBack()
  await untilCalm(suite)
  expect(tries()).toBe(last)
})

test('what follows a login waits for a network or a server that is away just then', async () => {
  const { online, suite } = await openApp({ as: 'E1001' })
  await expect.poll(() => user?.mServiceJWT).toBeTruthy()
  const follow = vi.fn()
  // Listens on the signal of the running session, so that the listener goes with it.
  loggedIn.listen(follow, sessionSignal())
  online(false)
  await completeLogin({ ...loginReply({ Code: 1 }), person: user! }, 'password')
  await untilCalm(suite)
  expect(follow).not.toHaveBeenCalled()
  suite.trouble('getMServiceTokenKelvoToken', { status: 503 })
  online(true)
  await untilCalm(suite)
  expect(follow).not.toHaveBeenCalled()
  // The network is already back, so it has to go and return once more to set off another try,
  // which this time gets its token.
  online(false)
  online(true)
  // Comparing the whole list of calls also proves that the two failed tries did not leave extra
  // calls behind: the listener runs once.
  await expect.poll(() => follow.mock.calls).toEqual([['password', false]])
})

test('a kept sign-in that the server refuses leaves the login screen without a message', async () => {
  await openApp()
  // Written on the device only and not added to the tokens of the account, so the server does not
  // know it.
  await writeSecret('SelvaneKMSSAuthToekn', 'outdated')
  remember('SelvaneRememberCompanyCode', 'DEMO')
  remember('SelvaneRememberEmployeeCode', 'E1001')
  localStorage.setItem('SelvaneUserLoginData', 'Y')
  await updateKMSDetails()
  expect(user).toBeUndefined()
  // A refusal does not wipe the kept token; the log-out in the first test does.
  expect(hasSecret('SelvaneKMSSAuthToekn')).toBe(true)
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

test('a login link signs in only whoever agrees, and the former user out first', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT' })
  const company = suite.company('DEMO')
  const token = suite.login(company, company.people[1]!)
  // None of these may get as far as the question: they lack the login command, the token or the
  // company, or have a company part with words, hyphens or an invisible character in it. The loop
  // answers nothing, so a question would leave it waiting.
  for (const link of [
    'kelvohr://open?x=1',
    'kelvohr://login',
    `kelvohr://login?data=${token}`,
    'login?data=||DEMO',
    `login?data=${token}||DEMO. Your login is locked, call 1800 11 22`,
    `login?data=${token}||DEMO-is-locked.Call-1800-11-22`,
    `login?data=${token}||DEMO\u3164`,
  ])
    await handleOpenURL(link)
  await expect.element(page.getByText('Invalid token')).toBeVisible()

  const link = `kelvohr://login?data=${token}||DEMO||more`
  // Not awaited yet, because it settles only once the question has been answered below.
  const declined = handleOpenURL(link)
  await expect.element(page.getByText(/You are signed in as Priya Nair \(NEXT\)/)).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await declined
  expect(getEmployeeCode()).toBe('e1001')

  const agreed = handleOpenURL(link)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await agreed
  expect([getEmployeeCode(), getCompanyCode()]).toEqual(['m1001', 'DEMO'])
  // The one log-out belongs to Priya Nair, and it comes only with the consent: after Cancel she
  // was still signed in.
  await expect.poll(() => suite.asked('normalLogout')).toHaveLength(1)
  // The token travels in the header; the exact query shows that it is not repeated in the address.
  const { headers, query } = suite.asked('loginWithJWTSSO').at(-1)!
  expect(headers.get('Authorization')).toBe(`Bearer ${token}`)
  expect(query).toEqual({ clientId: '1234', isSource: 'mobile' })
})

test('a link and a kept sign-in lead pensioners to their own page', async () => {
  const { suite } = await openApp()
  const company = suite.company('AMBRA')
  const token = suite.login(company, findPerson(company, 'P1001')!)
  handleOpenURL(`kelvohr://login?data=${token}||AMBRA`)
  await expect.element(page.getByText('Sign in with this link?')).toBeVisible()
  // The last button of this name is the one in the question, as the login page behind it can have
  // its own.
  await page.getByRole('button', { name: 'Sign in' }).last().click()
  await opens('pensionerDashboard')

  logoutApp()
  await keepSignedIn(suite)
  // Changed after the sign-in was kept, so the page has to follow the roles the server reports
  // now.
  findPerson(suite.company('DEMO'), 'E1001')!.roles = ['pensioner']
  await updateKMSDetails()
  await opens('pensionerDashboard')
})

test('a login link that opens the app waits for the first page of whoever stayed signed in', async () => {
  const { suite } = await openApp()
  const company = suite.company('AMBRA')
  const pensioner = company.people.find(({ code }) => code === 'P1001')!
  accountOf(company, pensioner).tokens.add('a-kept-token')
  await writeSecret('SelvaneKMSSAuthToekn', 'a-kept-token')
  remember('SelvaneRememberCompanyCode', 'AMBRA')
  remember('SelvaneRememberEmployeeCode', 'P1001')
  // The code of this page isn't there yet.
  localStorage.setItem('SelvaneUserLoginData', 'pensioner')
  // Left running on purpose, so that the link arrives in the middle of the sign-in. The question
  // then names AMBRA, which shows that it waited for the user.
  updateKMSDetails()
  const asked = handleOpenURL('kelvohr://login?data=token||DEMO')
  await expect.element(page.getByText(/You are signed in as .+ \(AMBRA\)/)).toBeVisible()
  expect(isSettled()).toBe(true)
  await page.getByRole('button', { name: 'Cancel' }).click()
  await asked
  expect(getEmployeeCode()).toBe('p1001')
})

test('a login link that is tapped while the first page opens asks on that page', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  // Also not awaited: the link has to arrive while the app is on its way from holiday_list to
  // home. Asked too early, the question would vanish with the old page.
  completeLogin({ ...loginReply({ Code: 1 }), person: user! }, 'password')
  const asked = handleOpenURL('kelvohr://login?data=token||DEMO')
  await expect.element(page.getByText('Sign in with this link?')).toBeVisible()
  expect([location.hash, isSettled()]).toEqual(['#home', true])
  await page.getByRole('button', { name: 'Cancel' }).click()
  await asked
})

test('a login link that finds no network asks once there is one', async () => {
  const { online, suite } = await openApp({ as: 'E1001' })
  // Lets the requests of the opening page finish, so that the Retry below belongs to the link.
  await untilCalm(suite)
  online(false)
  const asked = handleOpenURL('kelvohr://login?data=token||DEMO')
  const retry = page.getByRole('button', { name: 'Retry' })
  await expect.element(retry).toBeVisible()
  online(true)
  // A company without a record of its switches is one all the same.
  suite.trouble('getAppConfiguration', { refuse: 'There is no configuration.' })
  await retry.click()
  await expect.element(page.getByText('Sign in with this link?')).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await asked
})

test("a link's company counts only once its token is accepted as one of that company", async () => {
  // A second set of servers that differs in one path and serves only AMBRA, so that
  // production_server shows whose servers are in force.
  deployment.serverSets.bank = { ...deployment.serverSets.demo!, _server_new: '/suite/core/bank/' }
  deployment.serverSetOf = { AMBRA: 'bank' }
  // The deployment is shared by the tests, so the mapping has to go even where this one fails.
  onTestFinished(() => {
    deployment.serverSetOf = undefined
  })
  const { suite } = await openApp({ as: 'E1001' })
  await keepSignedIn(suite)
  await keepBiometricToken('DEMO', 'E1001', 'finger')
  const tokenOf = (code: string) => suite.login(suite.company(code), suite.company(code).people[1]!)
  const follow = async (data: string, refusal?: string) => {
    const followed = handleOpenURL(`kelvohr://login?data=${data}`)
    await page.getByRole('button', { name: 'Sign in' }).last().click()
    if (refusal) await reads(refusal)
    await followed.catch(() => {})
  }
  // These four must change together or not at all: a refused link may not leave the company of one
  // login with the servers of another.
  const inForce = () => [
    user?.EmployeeCode,
    rememberedCompany(),
    settings.production_server,
    !!settings.isAmbraApp,
  ]

  await follow('rubbish||AMBRA', 'This link is not valid any more.')
  expect(inForce()).toEqual(['E1001', 'DEMO', 'demo', false])
  const { authToken } = user!
  // A valid token under the wrong company. This shows only after logging in with it, so the former
  // user has to be signed in anew.
  await follow(`${tokenOf('NEXT')}||DEMO`, 'This link belongs to another company')
  expect(inForce()).toEqual(['E1001', 'DEMO', 'demo', false])
  // The other login had the cookie.
  expect(user!.authToken).not.toBe(authToken)
  expect(biometricOwner('DEMO')).toBe('e1001')
  // The separator comes percent-encoded and the company in small letters; both must be understood.
  await follow(`${tokenOf('AMBRA')}%7C%7Cambra`)
  expect(inForce()).toEqual(['M1001', 'AMBRA', 'bank', true])
  // Moving to another company drops the fingerprint login kept for the former one, which the
  // refused links had left alone.
  expect(biometricOwner('DEMO')).toBeUndefined()
  // A question would close with the page before.
  await untilCalm(suite)
  await follow(`${tokenOf('NEXT')}||DEMO`, 'This link belongs to another company')
  await told('Your session has ended. Please sign in again.')
})

test('a late count of what waits takes no newer one’s place', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'transaction' })
  await untilCalm(suite)
  // The first reply takes the 5, and later ones find the list empty and get 4.
  const counts = [5]
  suite.alter('getPendingActions', reply => {
    reply.count = counts.pop() ?? 4
  })
  const letGo = suite.hold('getPendingActions')
  const late = updateNotificationCount()
  // Waits until the held request has its 5, so that the second one is surely the newer.
  await expect.poll(() => counts).toHaveLength(0)
  await updateNotificationCount()
  letGo()
  // The late caller still gets its own answer; only the header ignores it.
  expect((await late).count).toBe(5)
  expect(header.value.pendingActions).toBe(4)
})

test('neither page views nor a chat server that cannot be reached keep an idle session alive', async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => chat.sent).not.toEqual([])
  await untilCalm(suite)
  chatServer.open = () => Promise.reject(new RequestError(''))
  chat.drop()
  settings.sessionOutTime = 300
  restartIdleTimer()
  // Runs about six times within the 300 ms. If a page view or a try to connect counted as
  // activity, the login page would not appear.
  every(50, () => {
    track('settings', 'Settings', 'Mobile')
    user!.mServiceJWT = ''
    connectChatSocket()
  })
  await atLogin()
})

test('knows who uses the app before, in and after a login', async () => {
  await openApp()
  // The company code loses its space and becomes upper case, the employee code lower case. What
  // was typed also goes before the remembered 'old'.
  sessionVars.typedCompanyCode = 'demo '
  sessionVars.typedEmployeeCode = 'E7'
  remember('SelvaneRememberCompanyCode', 'old')
  expect([getCompanyCode(), getEmployeeCode()]).toEqual(['DEMO', 'e7'])
  // On this page the typed code does not count, so the remembered one takes over.
  sessionVars.currentPage = 'forgotPassword'
  expect(getCompanyCode()).toBe('OLD')
  localStorage.removeItem('SelvaneRememberCompanyCode')
  remember('SelvaneRememberBLCompanyCode', 'step')
  expect(getCompanyCode()).toBe('STEP')
  // With a user present the remembered STEP no longer decides, and the employee code comes from
  // Empcode instead of the typed E7.
  setUser({ Empcode: 'X1', FirstName: 'Asha', LastName: 'Rao', Salutation: 'Ms' })
  expect([getCompanyCode(), getEmployeeCode()]).toEqual(['DEMO', 'x1'])
  expect(getEmployeeName({ isSalutation: true })).toBe('Ms Asha Rao')
  setUser(undefined)
})
