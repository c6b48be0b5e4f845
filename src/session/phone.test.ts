/*
 * Plays a phone's part against the running app: a fake device raises the events, and the tests
 * look at storage, the address, popups and the requests sent. Tests that need a listening phone
 * start in openPhone, which turns the fake into a phone and hooks up the listeners, whose handlers
 * the test then calls itself. Much of what these handlers do comes later, after an import or once
 * a cover is gone, so results are polled or awaited as elements. One-time passwords and the tables
 * kept on the phone come last.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pause } from '#base/scope'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { fakeDevice } from '#device/fake'
import { localTable } from '#device/localData'
import { readOtp, startSMSReceiver } from '#device/sms'
import { checkApp } from '#features/account/updates/updates'
import { loading } from '#frame/loader'
import type { Address } from '#frame/pages'
import { showThirdPopup } from '#frame/popups'
import { openApp } from '#tests/openApp'
import { choose, fill } from '#tests/profile'
import { button, sees, told } from '#tests/taps'
import { logoutApp } from './logout'
import { listenToPhone, waitForPhone } from './phone'
import { applyTheme, setDarkMode } from './theme'

/**
 * The order counts: waitForPhone asks the bridge of the device that the fake has become, and
 * listenToPhone returns at once unless that answered. The handlers exist only after
 * hardware.listen, which is why `events` is read last.
 */
async function openPhone(as?: string, route?: Address, kind: 'android' | 'iOS' = 'android') {
  const app = await openApp({ as, route })
  fakeDevice.become(kind)
  await waitForPhone()
  await listenToPhone(checkApp)
  return { ...app, phone: fakeDevice.events! }
}

test('answers the phone: back, pause, links and its push id', async () => {
  const { phone } = await openPhone('E1001')
  expect(localStorage.getItem('Player_ID')).toBe('push-1')
  // Home has nothing to go back to, so backButtonHandler answers true and the app is minimized.
  phone.onBack()
  expect(fakeDevice.opened).toEqual(['app:minimized'])
  phone.onPause()
  expect([localStorage.getItem('pause'), localStorage.getItem('resume')]).toEqual(['true', 'false'])
  expect(sessionVars.appPauseTime).toBeGreaterThan(0)
  phone.onResume()
  expect(localStorage.getItem('resume')).toBe('true')
  phone.onLink('kelvohr://login?data=token||DEMO')
  await page.getByRole('button', { name: 'Cancel' }).click()
})

test('on an iPhone a finger that comes in from the left edge goes back, once the user has agreed to lose what was entered', async () => {
  // Both touches stand at y 300 unless `down` moves the end. A finger that has left the screen is
  // found in changedTouches, no longer in touches.
  const swipe = (from: number, to: number, down = 0, target: Element = document.body) => {
    const at = (clientX: number, clientY: number) => [new Touch({ identifier: 1, target, clientX, clientY })]
    const fire = (type: string, touches: object) =>
      target.dispatchEvent(new TouchEvent(type, { bubbles: true, ...touches }))
    fire('touchstart', { touches: at(from, 300) })
    fire('touchend', { changedTouches: at(to, 300 + down) })
  }
  await openPhone('M1001', 'my_swipes', 'iOS')
  const tabs = page.getByRole('navigation', { name: 'Attendance' })
  await button('Outdoor').click()
  const time = page.getByLabelText('In time')
  await time.fill('10:00')
  swipe(5, 200)
  await button('Keep').click()
  await expect.element(time).toHaveValue('10:00')
  swipe(5, 200)
  await button('Discard', page.getByRole('dialog', { name: 'Discard what you have entered?' })).click()
  await expect.element(time).not.toBeInTheDocument()

  // None of the next five swipes may go back: the strip is scrolled by 50 px, then has a
  // touch-action of none; the finger starts 60 px from the edge, travels just 55 px, or drops 150
  // px on its way.
  const strip = tabs.element()
  strip.scrollLeft = 50
  swipe(5, 200, 0, strip)
  strip.scrollLeft = 0
  strip.style.touchAction = 'none'
  swipe(5, 200, 0, strip)
  swipe(60, 300)
  swipe(5, 60)
  swipe(5, 200, 150)
  // The page is visible already, so without this wait the check would pass before a wrong step
  // back could show.
  await pause(300)
  await expect.element(tabs).toBeVisible()
  swipe(5, 200)
  await expect.element(tabs).not.toBeInTheDocument()
})

test('the phone writes its clock in a colour that reads on what stands below it', async () => {
  await openPhone('E1001')
  // The first value is the upper bar, which follows the header's colour, the second the lower one.
  // They are polled because they may change a little after the page does.
  const bars = () => expect.poll(() => fakeDevice.whiteBars)
  await bars().toEqual([false, false])
  setDarkMode(true)
  await bars().toEqual([true, true])
  setDarkMode(false)
  applyTheme({ headerColor: '1f3b63', HeaderFontColor: 'ffffff' })
  await bars().toEqual([true, false])
  applyTheme()
  await bars().toEqual([false, false])
  showThirdPopup('camera')
  await bars().toEqual([true, true])
  await button('Cancel').click()
  await bars().toEqual([false, false])
  logoutApp()
  // The login page's brand reaches up to the edge.
  await bars().toEqual([true, false])
})

test('registers with no push service where the company has none', async () => {
  const { pushAppId } = deployment
  // The deployment object outlives this test. The restore is booked before the change, so it also
  // runs when an expectation fails.
  onTestFinished(() => void Object.assign(deployment, { pushAppId }))
  deployment.pushAppId = ''
  await openPhone('E1001')
  expect(localStorage.getItem('Player_ID')).toBeNull()
})

test('starts as in a browser where the phone does not answer', async () => {
  await openApp()
  fakeDevice.become('android')
  // waitForPhone then leaves isDeviceReady false, and listenToPhone returns before it hands over
  // any handlers.
  fakeDevice.isBridgeReady = false
  await waitForPhone()
  await listenToPhone(checkApp)
  expect(fakeDevice.events).toBeUndefined()
})

test('a tapped task reminder opens its task, for the user who set it', async () => {
  const { phone } = await openPhone('E1001')
  const data = JSON.stringify({ pageToNavigate: 'taskUpdate', taskId: 77 })
  fakeDevice.reminders = [{ id: 1, title: 'Task', text: 'Due', at: 0 }]
  // These reminders belong to M1001 while E1001 is signed in: the tap clears them from storage and
  // from the phone, and opens nothing.
  localStorage.setItem('taskReminders', '{"remindersFor":"demo_m1001"}')
  phone.onTap({ data })
  await expect.poll(() => localStorage.getItem('taskReminders')).toBeNull()
  expect(fakeDevice.reminders).toEqual([])
  expect(location.hash).toBe('#home')

  localStorage.setItem('taskReminders', '{"remindersFor":"demo_e1001"}')
  sessionVars.pageNavigationObject!.PMS = 'Y'
  phone.onTap({ data })
  await expect.poll(() => location.hash).toMatch(/^#pmsCreateTask/)
})

test('a tapped reminder asks before it throws away what is about to be sent, or is refused', async () => {
  const { phone, suite } = await openPhone('E1010', 'co_ordinates')
  await button('Add emergency contact').click()
  await fill('Contact person', 'Ravi Reddy')
  await choose('Relation', 'Brother')
  await fill('Mobile number', '9811122233')
  localStorage.setItem('taskReminders', '{"remindersFor":"demo_e1010"}')
  sessionVars.pageNavigationObject!.PMS = 'Y'
  const tap = () => phone.onTap({ data: JSON.stringify({ pageToNavigate: 'taskUpdate', taskId: 77 }) })
  // Stands for a lookup that covers the page. The tap has to wait in untilTold, which looks every
  // 100 ms, and its question comes once the cover is gone.
  const lookedUp = loading()
  tap()
  await pause(300)
  lookedUp()
  await button('Keep').click()

  await button('Save').click()
  await sees('Do you really want to add new emergency contact?')
  // The tap comes while the form's own question is open. Keep must leave that question standing,
  // as its Ok is pressed further down.
  tap()
  await button('Keep').click()

  // The held answer makes the tap fall into the middle of the save. After the failure the tap
  // still waits: Retry covers the page again, and only when the refusal has been read does the
  // question about discarding appear.
  const answer = suite.hold('saveAddressDetails', { status: 500 })
  await button('Ok').click()
  await expect.poll(() => suite.asked('saveAddressDetails')).toHaveLength(1)
  tap()
  answer()
  await expect.element(button('Retry')).toBeVisible()
  suite.trouble('saveAddressDetails', { refuse: 'It is locked.' })
  await button('Retry').click()
  await told('It is locked.')
  await sees('Discard what you have entered?')
})

test('reads one-time passwords from the text messages of the suite only', async () => {
  const otp = (originatingAddress: string, messageBody: string) =>
    readOtp({ originatingAddress, messageBody })
  // The code is the word right before the first full stop; without a stop, or with nothing before
  // it, the result is empty. The sender decides too: the same text from VM-OTHER yields nothing.
  expect(otp('VM-VQEHRM', 'Your code is 4821. Do not share it.')).toBe('4821')
  expect(otp('VM-VQEHRM', '4821.')).toBe('4821')
  expect(otp('VM-OTHER', 'Your code is 4821.')).toBe('')
  expect(otp('VM-VQEHRM', '. no code')).toBe('')
  expect(otp('VM-VQEHRM', 'no stop')).toBe('')

  await openPhone('E1001')
  const found = vi.fn()
  const screen = new AbortController()
  await startSMSReceiver(found, screen.signal)
  // A sender in small letters counts as well, and a code may be as short as two digits.
  fakeDevice.onSms!({ originatingAddress: 'vqe', messageBody: 'Code 12.' })
  expect(found).toHaveBeenCalledExactlyOnceWith('12')
  screen.abort()
  expect(fakeDevice.onSms).toBeUndefined()
})

test('keeps the rows of each table apart', async () => {
  const [chats, others] = [localTable<{ text: string }>('chats'), localTable('chats2')]
  // Written as b, then a, but read back as a, then b: rows come in the order of their keys. The
  // other table also has an `a`, and a name that starts alike, yet its row must not turn up here.
  await chats.put('b', { text: 'second' })
  await chats.put('a', { text: 'first' })
  await others.put('a', { text: 'other' })
  expect(await chats.all()).toEqual([{ text: 'first' }, { text: 'second' }])
  await chats.remove('a')
  expect(await chats.get('a')).toBeUndefined()
})
