/*
 * Drives the kiosk through the whole app in a browser, with a fake device for the reader and a
 * simulated server, called suite, behind it. Most tests open the dashboard or its punch tab
 * through the helpers below, set the finger that the reader will see, and then check the dialogs,
 * the server's punches and what localStorage holds. Reloading the page stands for a restart, which
 * also sends the stored swipes. Where waiting matters, the clock is faked, as narrowly as the test
 * allows.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { reloadPage } from '#frame/pages'
import { punchesOf } from '#suite/time/punch'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

const dialog = () => page.getByRole('alertdialog')

/**
 * The template that the simulated staff have for a thumb: for E1001 it is the base64 form of
 * "e1001%20thumb". Encoding first leaves ASCII characters only, which btoa needs.
 */
const thumb = (code: string) => btoa(encodeURIComponent(`${code} thumb`.toLowerCase()))

async function openKiosk() {
  const app = await openApp({ as: 'H1001', route: 'biometricDashboard', now: '2026-03-17T03:30Z' })
  // Reads the server's records afresh at each call and shortens them to texts such as "E1002
  // PUNCHIN", in their order.
  const punches = () =>
    punchesOf(app.suite.company('DEMO')).map(({ employee, type }) => `${employee} ${type}`)
  return { ...app, punches }
}

async function openPunchScreen() {
  const app = await openKiosk()
  await page.getByRole('tab', { name: 'Punch In/Punch Out' }).click()
  await expect.element(button(/^Tap here to Punch In/)).toBeVisible()
  return app
}

/**
 * The finger has to be set before the tap, because the tap starts the reading.
 */
const place = async (finger: typeof fakeDevice.finger) => {
  fakeDevice.finger = finger
  await button(/^Tap here to Punch In/).click()
}

/**
 * Uses || and not ??, since an emptied store holds an empty string, which JSON.parse would reject.
 */
const swipes = (operator: string) =>
  JSON.parse(localStorage.getItem(`${operator}_localPunchInOutData`) || '[]')

test('finds employees, registers a finger and lets its owner punch', async () => {
  const { suite, punches } = await openKiosk()
  const rows = () => page.getByRole('listitem').elements()
  await expect.element(button(/Rahul Desai/)).toBeVisible()
  const search = page.getByRole('textbox', { name: 'Search by Emp Name, Emp Code, Status' })
  // "registered" is also part of "Unregistered", so the whole staff stays in view; the chip then
  // halves the list.
  await search.fill('registered')
  const { length } = suite.company('DEMO').people
  await expect.poll(rows).toHaveLength(length)
  await button('Registered').click()
  await expect.poll(rows).toHaveLength(length / 2)
  // E1002 is unregistered, so this finds the row only because typing clears the chosen chip.
  await search.fill('(E1002)')
  await button(/Rahul Desai/).click()

  await sees('will not be able to Punch-In')
  fakeDevice.finger = 'a-new-finger'
  await button(/^Fingerprint - 2/).click()
  await expect.element(button('Check Fingerprint - 2')).toBeVisible()
  // The second label belongs to slot 'fingerISO1', as the first slot has no number.
  expect(suite.last('biometricRegisterFinger')).toMatchObject({ empCode: 'E1002', slot: 'fingerISO1' })
  // The template must not appear in readable form in the kept list.
  expect(localStorage.getItem('EmployeeList')).not.toContain('a-new-finger')
  await button('Check Fingerprint - 2').click()
  await expect.element(dialog()).toHaveTextContent('Your Biometric Swipe Was Successful!')
  await button('Okay').click()

  backButtonHandler()
  await page.getByRole('tab', { name: 'Punch In/Punch Out' }).click()
  // Only Date is faked; timers keep running, so dialogs and polls work as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  onTestFinished(() => {
    vi.useRealTimers()
  })
  // Whoever isn't sure and swipes once more stays in.
  for (const [seconds, made] of [
    [0, ['E1002 PUNCHIN']],
    [5, ['E1002 PUNCHIN']],
    [60, ['E1002 PUNCHIN', 'E1002 PUNCHOUT']],
  ] as const) {
    // The steps add up: the swipes come 0, 5 and 65 seconds after the start. The second gets a
    // success message but makes no new punch, and the third leads out.
    vi.setSystemTime(Date.now() + seconds * 1000)
    await place('a-new-finger')
    await expect.element(dialog()).toHaveTextContent(/Rahul Desai.*Successful/s)
    await button('Okay').click()
    expect(punches()).toEqual(made)
  }
  // Three swipes gave three success tones but two requests, so the repeated one wasn't sent.
  expect(suite.asked('biometricPunchInOut')).toHaveLength(2)
  expect(fakeDevice.tones).toEqual(['success', 'success', 'success'])
})

test('switches an employee off, and back where that fails', async () => {
  const { suite, punches } = await openKiosk()
  await button(/Priya Nair/).click()
  const active = page.getByRole('switch')
  // The first attempt is refused, and the switch must return to its checked state.
  suite.trouble('biometricRegisterStatus', { refuse: 'Not today.' })
  await active.click()
  await button('Ok').click()
  await expect.element(active).toBeChecked()
  // The staff's new list comes late, and then not at all.
  let answer = () => {}
  // Holds back the reply to the staff list until answer() is called; then it fails with status
  // 500.
  const until = new Promise<void>(resolve => {
    answer = resolve
  })
  suite.trouble('biometricEmployeeList', { until, status: 500 })
  await active.click()
  // The switch and its text have to change while the list is still on its way.
  await sees('will not be able to Punch-In')
  expect(suite.last('biometricRegisterStatus')).toEqual({
    empCode: 'E1001',
    registerStatus: false,
    ...{ fingerIso: null, fingerIso1: null, fingerIso2: null, fingerIso3: null, fingerIso4: null },
  })
  backButtonHandler()
  await page.getByRole('tab', { name: 'Punch In/Punch Out' }).click()
  // E1001 was switched off a moment ago and the new list hasn't come, so the match fails only if
  // the list in memory was changed as well.
  await place(thumb('E1001'))
  await expect.element(dialog()).toHaveTextContent('User Biometric does not match!')
  expect(fakeDevice.tones).toEqual(['failure'])
  expect(punches()).toEqual([])
  await button('Okay').click()
  // The reload now fails and falls back to the kept list. "Unregistered" shows that the change had
  // been written there before the reload.
  answer()
  await page.getByRole('tab', { name: 'Biometric Registration' }).click()
  await expect.element(button(/Priya Nair.*Unregistered/)).toBeVisible()
})

test('tells what the reader did not read', async () => {
  await openPunchScreen()
  const connect = 'Please connect the fingerprint reader and try again.'
  // A missing reader and an unreadable finger each have their own message.
  for (const [finger, message] of [
    [{ error: 'AutoCapture: No Device Connected' }, connect],
    [{ reply: 'Finger too dry' }, 'The fingerprint could not be read. Please try again.'],
  ] as const) {
    await place(finger)
    await expect.element(dialog()).toHaveTextContent(message)
    await button('Ok').click()
  }
  // A cancelled reading closes the reader's dialog and shows no error.
  await place({ error: 'Cancelled' })
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(dialog()).not.toBeInTheDocument()
  // Timeouts are faked from here on, so the waits of 30 and 9 seconds pass at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => {
    vi.useRealTimers()
  })
  // Without a finger the reader gives no answer, and the prompt stays until the 30 seconds are
  // over.
  await place(undefined)
  await expect.element(page.getByText('Place your finger on the reader')).toBeVisible()
  vi.advanceTimersByTime(30_000)
  await expect.element(dialog()).toHaveTextContent('could not be read')
  await button('Ok').click()
  await place('nobody')
  await expect.element(dialog()).toHaveTextContent('User Biometric does not match!')
  // 9000 ms is how long the popup of a failed match stays open.
  vi.advanceTimersByTime(9000)
  await expect.element(dialog()).not.toBeInTheDocument()

  // A device without any reader gets the same advice as one whose reader isn't connected.
  fakeDevice.hasFingerReader = false
  await place(thumb('E1001'))
  await expect.element(dialog()).toHaveTextContent(connect)
})

test('a kiosk tells only how its network is now', async () => {
  const { online } = await openPunchScreen()
  online(false)
  await expect.element(dialog()).toHaveTextContent('Device is Offline')
  online(true)
  await expect.element(dialog()).toHaveTextContent('Device is Online')
  // A single tap has to leave no dialog behind, which shows that the offline message was withdrawn
  // when the online one came.
  await button('Ok').click()
  await expect.element(dialog()).not.toBeInTheDocument()
})

test('keeps punches while offline, and sends those of every operator of the company once', async () => {
  const { suite, online, punches } = await openPunchScreen()
  online(false)
  await expect.element(dialog()).toHaveTextContent('Device is Offline')
  await button('Ok').click()
  for (const code of ['E1001', 'E1003']) {
    await place(thumb(code))
    await expect.element(dialog()).toHaveTextContent('As the device is Offline')
    await button('Okay').click()
  }
  // Both punches wait in the store of the operator who is signed in, with their local times.
  expect(swipes('H1001')).toMatchObject([
    { employeeCode: 'E1001', punchInTime: expect.stringMatching(/^2026-03-17 \d\d:\d\d:\d\d$/) },
    { employeeCode: 'E1003' },
  ])

  const punchInTime = '2026-03-16 09:00:00'
  // Builds the store of another operator: AB12 has a swipe of the same company, AB13 one of
  // another company, and AB14 one for an employee the server doesn't know.
  const left = (id: string, company: string, employeeCode: string) => [
    { id, company, employeeCode, punchInTime },
  ]
  localStorage.setItem('AB12_localPunchInOutData', JSON.stringify(left('1', 'DEMO', 'E1005')))
  localStorage.setItem('AB13_localPunchInOutData', JSON.stringify(left('2', 'NEXT', 'E1005')))
  localStorage.setItem('AB14_localPunchInOutData', JSON.stringify(left('3', 'DEMO', 'gone')))
  online(true)
  // The answer to the first attempt is lost on its way.
  const answer = suite.answer.bind(suite)
  suite.answer = async (request, cookie) => {
    // The server handles the request before the error is thrown, so it has the punches while the
    // kiosk believes that sending failed. The original answer is restored first, so just one reply
    // is lost.
    const answered = await answer(request, cookie)
    if (!request.url.includes('biometricPunchInOutSync')) return answered
    suite.answer = answer
    throw new TypeError('Failed to fetch')
  }
  await reloadPage()
  // The server holds three punches, yet the device still keeps its two, as no confirmation
  // arrived.
  await expect.poll(punches).toHaveLength(3)
  await expect.poll(() => suite.answer).toBe(answer)
  expect(swipes('H1001')).toHaveLength(2)
  // The second start sends the same swipes again. The server takes each id once, so there are
  // still three punches.
  await reloadPage()
  await expect.poll(() => localStorage.getItem('H1001_localPunchInOutData')).toBe('')
  // E1005 comes first, as that swipe is from the day before.
  expect(punches()).toEqual(['E1005 PUNCHIN', 'E1001 PUNCHIN', 'E1003 PUNCHIN'])
  // AB12 is emptied, AB13 waits for its own company, and AB14 keeps the swipe that the server
  // refused.
  expect([swipes('AB12'), swipes('AB13'), swipes('AB14')].map(({ length }) => length)).toEqual([0, 1, 1])

  // The operator hears of what the server doesn't take.
  const refused = page.getByRole('region', { name: 'Not recorded' })
  await expect.element(refused).toHaveTextContent(/gone\s*Yesterday, 9:00 am/)
  await refused.getByRole('button', { name: 'Remove' }).click()
  // The row's button and the dialog's button are both called "Remove"; the last one belongs to the
  // dialog.
  await button('Remove').last().click()
  await expect.element(refused).not.toBeInTheDocument()
  expect(swipes('AB14')).toEqual([])
})

test('only the first waits for a server that does not answer', async () => {
  const { suite, punches } = await openPunchScreen()
  // Punches and expects the swipe to be stored because the server can't be reached.
  const keeps = async (code: string) => {
    await place(thumb(code))
    await expect.element(dialog()).toHaveTextContent('not able to connect server')
    await button('Okay').click()
  }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: Date.now() })
  suite.hold('biometricPunchInOut')
  await place(thumb('E1001'))
  // The request must be under way before the clock moves, or its timeout wouldn't have started
  // yet.
  await expect.poll(() => suite.asked('biometricPunchInOut')).toHaveLength(1)
  // Matches the 15 seconds that punchByFinger allows for an answer.
  vi.advanceTimersByTime(15_000)
  await expect.element(dialog()).toHaveTextContent('not able to connect server')
  vi.useRealTimers()
  await button('Okay').click()
  // Stored swipes can't be delivered while this is held, so the next two employees are stored too.
  const answer = suite.hold('biometricPunchInOutSync')
  await keeps('E1003')
  await keeps('E1005')
  // Still one direct request: E1003 and E1005 didn't have to wait for a timeout of their own.
  expect(suite.asked('biometricPunchInOut')).toHaveLength(1)
  answer()
  // Once the held sync is answered, one swipe is left in the store, and the next employee's punch
  // succeeds directly.
  await expect.poll(() => swipes('H1001')).toHaveLength(1)
  await place(thumb('E1007'))
  await expect.element(dialog()).toHaveTextContent('Successful')
  await reloadPage()
  // The restart delivers the remaining swipe, which makes four employees with one punch each.
  await expect.poll(punches).toHaveLength(4)
})

test('keeps a punch that the server may not have got, and none that it refused', async () => {
  const { suite, punches } = await openPunchScreen()
  // Status 502 leaves open whether the punch arrived, so it is stored and sent again later.
  suite.trouble('biometricPunchInOut', { status: 502 })
  await place(thumb('E1001'))
  await expect.element(dialog()).toHaveTextContent('not able to connect server')
  await button('Okay').click()
  // A refusal is a definite answer: the employee sees the reason under their name, and nothing is
  // stored.
  suite.trouble('biometricPunchInOut', { refuse: 'You are on leave today.' })
  await place(thumb('E1003'))
  await expect.element(dialog()).toHaveTextContent(/Anita Joseph.*You are on leave today\./s)
  await button('Okay').click()
  expect(swipes('H1001')).toMatchObject([{ employeeCode: 'E1001' }])
  await reloadPage()
  await expect.poll(punches).toEqual(['E1001 PUNCHIN'])
})

test('a device without any room left sends punches all the same', async () => {
  const { suite, punches } = await openPunchScreen()
  // Fills the storage to the brim: a piece that doesn't fit throws and leaves the earlier value,
  // then half its size is tried, down to a single character. repeat() drops the fractions that
  // halving leads to.
  for (let size = 8_000_000; size >= 1; size /= 2)
    try {
      localStorage.setItem('full', (localStorage.getItem('full') ?? '') + 'x'.repeat(size))
    } catch {}
  // The filler would otherwise take the room of the tests that follow.
  onTestFinished(() => localStorage.removeItem('full'))
  await place(thumb('E1001'))
  await expect.element(dialog()).toHaveTextContent(/Priya Nair.*Successful/s)
  await button('Okay').click()
  // With no room to store the punch and no answer from the server, the dialog must not claim that
  // it was stored.
  suite.trouble('biometricPunchInOut', { status: 502 })
  await place(thumb('E1003'))
  await expect.element(dialog()).toHaveTextContent(/Anita Joseph/)
  await expect.element(dialog()).not.toHaveTextContent('stored')
  expect(punches()).toEqual(['E1001 PUNCHIN'])
})

test('stays locked until the PIN is typed', async () => {
  await openPunchScreen()
  const type = (pin: string) => userEvent.keyboard(pin)
  // Locked means more than the button's text: the tabs, the menu and the back button must be gone
  // too.
  const isLocked = async () => {
    await expect.element(button('To unlock the screen tap here')).toBeVisible()
    await expect.element(page.getByRole('tab')).not.toBeInTheDocument()
    await expect.element(button('Menu')).not.toBeInTheDocument()
    await expect.element(button('Back')).not.toBeInTheDocument()
  }
  await button('To lock the screen tap here').click()
  await expect.element(page.getByText('Choose a PIN of four digits')).toBeVisible()
  await type('1234')
  await expect.element(page.getByRole('heading', { name: 'Verify PIN' })).toBeVisible()
  // A mistyped repetition is reported and nothing is saved. The first entry still counts, so
  // typing 1234 once more is enough.
  await type('1243')
  await expect.element(page.getByText('Both pins should match.')).toBeVisible()
  expect(localStorage.getItem('QPinVal')).toBeNull()
  await type('1234')
  await button('Lock').click()
  await isLocked()
  // The stored PIN is 64 hexadecimal digits and not what was typed.
  expect(localStorage.getItem('QPinVal')).toMatch(/^[0-9a-f]{64}$/)

  // The back button, a changed address and a reload are tried in turn, and the kiosk must stay
  // locked after each.
  expect(backButtonHandler()).toBeFalsy()
  location.hash = 'home'
  await expect.poll(() => location.hash).toBe('#biometricDashboard')
  await isLocked()
  await reloadPage()
  await isLocked()
  // Punching has to work on a locked screen.
  await place(thumb('E1001'))
  await expect.element(dialog()).toHaveTextContent('Priya Nair')
  await button('Okay').click()

  await button('To unlock the screen tap here').click()
  // A wrong PIN leaves the screen locked; the right one opens it at its fourth digit, without a
  // button.
  await type('1243')
  await expect.element(page.getByText('Please enter valid pin.')).toBeVisible()
  await button('Ok').click()
  await type('1234')
  await expect.element(button('To lock the screen tap here')).toBeVisible()
  await expect.element(button('Back')).toBeVisible()

  // A PIN of an earlier version: its plain digits, and perhaps fewer.
  localStorage.setItem('QPinVal', '12')
  // A PIN exists already, so the first tap locks without asking for one.
  await button('To lock the screen tap here').click()
  await button('To unlock the screen tap here').click()
  await type('12')
  // Two digits don't submit themselves, so the button is needed here.
  await button('Unlock').click()
  await expect.element(button('To lock the screen tap here')).toBeVisible()
  // Unlocking has replaced the plain digits with the 64-digit form.
  expect(localStorage.getItem('QPinVal')).toMatch(/^[0-9a-f]{64}$/)
})

test('somebody without an e-mail has a card like the others', async () => {
  // The code is a number, the e-mail is null and the status is left out; the card must show (7)
  // and "Unregistered".
  const reply = { code: 1, data: [{ employeeCode: 7, fullName: 'Ravi Patil', email: null }] }
  await openApp({
    as: 'H1001',
    route: 'biometricDashboard',
    // Set before the app opens, since the dashboard asks for its staff as it starts.
    prepare: suite => suite.trouble('biometricEmployeeList', { reply }),
  })
  await expect.element(button(/^Ravi Patil \(7\)/)).toHaveTextContent('Unregistered')
})

test('a refusal leaves the kiosk the staff that it knows', async () => {
  const { suite } = await openKiosk()
  // Waiting for the list makes sure that it was loaded before the reload.
  await expect.element(button(/Rahul Desai/)).toBeVisible()
  suite.trouble('biometricEmployeeList', { refuse: 'Not at this hour.' })
  await reloadPage()
  // A refusal is shown as it is, although a kept list exists.
  await expect.element(page.getByText('Not at this hour.')).toBeVisible()
  // A server error, in contrast, falls back to the kept list, which shows that the refusal hadn't
  // wiped it.
  suite.trouble('biometricEmployeeList', { status: 500 })
  await button('Retry').click()
  await expect.element(button(/Rahul Desai/)).toBeVisible()
})
