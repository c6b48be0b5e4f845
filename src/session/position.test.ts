/*
 * Checks how the app gets a position and what it does when it can't: the company's rule decides
 * whether one is needed, and a refusal either lets the action go on without it or ends in an
 * AbortError. The fake device holds the state that the tests steer, such as its kind, its position
 * and whether location is on, and it records readings and opened settings. Where a popup must be
 * answered, the test starts the request without awaiting it, answers, and awaits the result last.
 * Addresses and distances follow at the end.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { session, sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { getPosition } from '#device/location'
import { addressOf, calculateDistanceBetweenLatLong } from '#device/places'
import { decryptText } from '#server/crypto'
import { openApp } from '#tests/openApp'
import { told } from '#tests/taps'
import { logoutApp } from './logout'
import { type Action, positionFor } from './position'

// Faked timers left in place would stall the waits of the tests that follow.
afterEach(() => vi.useRealTimers())

const rough = { latitude: 18.5, longitude: 73.8, accuracy: 150 }
/**
 * Turns a rejection into the error's name at once, so a request that fails while the test is still
 * busy with a popup doesn't count as an unhandled rejection.
 */
const outcome = (action: Action) => positionFor(action).catch(error => error.name)
const press = (name: string) => page.getByRole('button', { name }).click()

/**
 * The rule goes into the suite's configuration before the app opens. Undefined counts as 0, which
 * asks for no position.
 */
const open = (forceGeoLocation?: number | string) =>
  openApp({
    as: 'E1001',
    prepare(suite) {
      suite.company('DEMO').configuration.forceGeoLocation = forceGeoLocation
    },
  })

test('takes a position younger than 21 s again', async () => {
  await openApp()
  // What a page before had asked for may have come by now.
  sessionVars.successFullLocationData = undefined
  fakeDevice.readings = 0
  // Only the date is faked; timers run on, so that the search itself can still finish.
  vi.useFakeTimers({ toFake: ['Date'] })
  const first = await getPosition()
  vi.setSystemTime(first.timeStamp + 20_999)
  expect(await getPosition()).toBe(first)
  vi.setSystemTime(first.timeStamp + 21_000)
  expect((await getPosition()).timeStamp).toBe(first.timeStamp + 21_000)
  // The first and the third call read the device; the second, at 20,999 ms, got the very same
  // object back.
  expect(fakeDevice.readings).toBe(2)
})

// A phone's reading of 100 m is good enough at once, while 150 m is tried five times. So is 0 m,
// which isn't taken for a perfect reading. A browser is asked just once, however rough its answer.
test.each([
  ['browser', 150, 1],
  ['android', 100, 1],
  ['android', 150, 5],
  ['android', 0, 5],
] as const)('each search of a %s that reads %i m takes %i readings', async (kind, accuracy, readings) => {
  await openApp()
  fakeDevice.become(kind)
  fakeDevice.position = { ...rough, accuracy }
  // The second round shows that each search counts its tries afresh: five readings after the
  // first, ten after the second. The remembered position is cleared, or the second search would
  // read nothing.
  for (const searches of [1, 2]) {
    sessionVars.successFullLocationData = undefined
    await getPosition()
    expect(fakeDevice.readings).toBe(searches * readings)
  }
})

test('the search for a position ends with the login', async () => {
  await open(1)
  fakeDevice.become('android')
  fakeDevice.position = 'never'
  const asked = outcome('id')
  // The log-out must hit a search that is under way, so the test waits until the device has been
  // asked.
  await expect.poll(() => fakeDevice.readings).toBe(1)
  logoutApp()
  expect(await asked).toBe('AbortError')
})

test('waits 25 s at most for a phone that never answers', async () => {
  await openApp()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  fakeDevice.position = 'never'
  const asked = getPosition().catch(error => error.reason)
  await vi.advanceTimersByTimeAsync(25_000)
  expect(await asked).toBe('timeout')
  // The clock stands still here, so only the signal can end this search, not the 25 s limit.
  const leaving = new AbortController()
  const left = getPosition({ signal: leaving.signal }).catch(error => error.name)
  leaving.abort()
  expect(await left).toBe('AbortError')
})

// Rule 3 spares the login and rule 2 the card. The rule may also arrive as text: '3' is still
// greater than 0, which is all that a punch asks for.
test.each([
  [undefined, 'punch', 0],
  [3, 'login', 0],
  [2, 'id', 0],
  ['3', 'punch', 1],
  [2, 'login', 1],
] as const)('rule %s for a %s takes %i positions', async (rule, action, readings) => {
  await open(rule)
  fakeDevice.become('android')
  const placed = await positionFor(action)
  expect(fakeDevice.readings).toBe(readings)
  expect(placed?.address).toBe(readings ? 'Plant 2, Shivajinagar, Pune 411005' : undefined)
})

// In a browser the app puts its own question first. Cancel under rule 2 explains and goes on
// without a position. Under rule 1 the user agrees, but the browser then denies the position, and
// the punch ends.
test('who declines goes on only where the company allows it', async () => {
  await open(2)
  const optional = outcome('punch')
  await press('Cancel')
  await expect.element(page.getByText(/your location details will not be captured/)).toBeVisible()
  await press('Ok')
  expect(await optional).toBeUndefined()

  await open(1)
  fakeDevice.position = 'denied'
  const needed = outcome('punch')
  await press('Ok')
  await expect.element(page.getByText(/you cannot Login \/ Punch In/)).toBeVisible()
  await press('Ok')
  expect(await needed).toBe('AbortError')
})

// One denial gives three texts: under rule 3 a punch is told about punching, a kiosk on a phone
// about marking attendance, and a card gets the general advice. Each leads to the app's settings
// and ends the action.
test('a phone that was told to keep its position to itself leads to where it may tell it', async () => {
  await open(3)
  fakeDevice.become('android')
  fakeDevice.position = 'denied'
  for (const [action, message] of [
    ['punch', /hence you cannot Punch In/],
    ['kiosk', /hence you cannot mark attendance/],
    ['id', /Please allow location for this app in Settings/],
  ] as const) {
    // Emptied in each round, so that every action has to open the settings itself.
    fakeDevice.opened = []
    const asked = outcome(action)
    await told(message, 'Open settings')
    expect(await asked).toBe('AbortError')
    expect(fakeDevice.opened).toEqual(['settings:app'])
  }
})

test('a switched-off location leads to the settings, a failed reading to another try', async () => {
  await open(1)
  fakeDevice.become('android')
  fakeDevice.isLocationOn = false
  const off = outcome('punch')
  await press('Ok')
  // Agreeing ends this punch too: the user is sent to the settings and has to start again
  // afterwards.
  expect(await off).toBe('AbortError')
  expect(fakeDevice.opened).toEqual(['settings:location'])

  fakeDevice.isLocationOn = true
  fakeDevice.position = 'off'
  const failed = outcome('punch')
  await expect.element(page.getByText(/Your location could not be found/)).toBeVisible()
  // The position is mended before Retry is pressed, because the new try starts 200 ms later and
  // checks the location switch again first.
  fakeDevice.position = { latitude: 18.5204, longitude: 73.8567, accuracy: 12 }
  await press('Retry')
  expect(await failed).toMatchObject({ latitude: 18.5204, longitude: 73.8567 })
})

test('refuses positions that an app on the phone makes up', async () => {
  const { suite } = await open(1)
  fakeDevice.become('android')
  // An accuracy of 1 m gives the made-up position away; the same place at 5 m is accepted at the
  // end of this test.
  fakeDevice.position = { ...rough, accuracy: 1 }
  // A punch is refused whatever the settings say.
  settings.mockLocationNotAllowed = false
  const read = outcome('punch')
  await expect.element(page.getByText(/Your phone is using a fake location/)).toBeVisible()
  await press('Ok')
  expect(await read).toBe('AbortError')
  settings.mockLocationNotAllowed = true

  fakeDevice.position = { ...rough, accuracy: 5 }
  fakeDevice.isLocationMocked = true
  // Here the request ends before the alert is answered; it is Ok that closes the app.
  expect(await outcome('punch')).toBe('AbortError')
  await expect.element(page.getByText('Fake location alert')).toBeVisible()
  await press('Ok')
  expect(fakeDevice.opened).toEqual(['app:closed'])
  await expect
    .poll(() => suite.asked('loggerAnalytics').map(({ body }) => body))
    .toContainEqual({
      Event: 'FAKE_GPS',
      EventCategory: 'FAKE_GPS_APP_FOUND',
      EventLabel: 'FAKE_GPS_APP_FOUND DEMO_eCode_e1001_appVersion_1.0.0',
    })

  fakeDevice.isLocationMocked = false
  fakeDevice.apps = ['com.example.fakegps']
  expect(await outcome('punch')).toBe('AbortError')
  await expect.element(page.getByText('Fake GPS')).toBeVisible()
  await press('Ok')
  // Nothing but the list of apps has changed, so the punch that now succeeds shows that the listed
  // app was the reason for the refusal.
  fakeDevice.apps = []
  expect(await outcome('punch')).toMatchObject({ accuracy: 5 })
})

test('knows an address again, and tells the suite the ones that it had to get elsewhere', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  session.gKey = 'maps-key'
  const far = { latitude: 28.6139, longitude: 77.209 }
  expect(await addressOf(far)).toBe('Near 28.6139,77.209')
  expect(suite.last('geocoding')).toMatchObject({ key: 'maps-key' })
  // The address is sent to the suite without addressOf waiting for it, hence the poll. Its content
  // is encrypted, and the syncValue sent beside it is needed to read it.
  await expect.poll(() => suite.asked('kelvogeocoder/savev2')).toHaveLength(1)
  const { data, syncValue } = suite.last('kelvogeocoder/savev2')
  expect(JSON.parse(decryptText(decodeURIComponent(data), decodeURIComponent(syncValue)))).toEqual({
    lat: 28.6139,
    long: 77.209,
    addr: 'Near 28.6139,77.209',
  })
  // 0.0006 degrees of latitude are about 67 m, near enough to reuse the known address. The next
  // point lies 0.0021 degrees, about 233 m, from the first and is asked for anew.
  await addressOf({ latitude: 28.6145, longitude: 77.209 })
  expect(suite.asked('getAddressForLatLong')).toHaveLength(1)
  await addressOf({ latitude: 28.616, longitude: 77.209 })
  expect(suite.asked('getAddressForLatLong')).toHaveLength(2)
  // A latitude of exactly 0 is refused like one that is missing, and so is a longitude that is no
  // number.
  await expect(addressOf({ latitude: 0, longitude: 5 })).rejects.toThrow('Latitude is not valid')
  await expect(addressOf({ latitude: 5, longitude: Number.NaN })).rejects.toThrow('Longitude is not valid')
  session.gKey = undefined
})

test('measures distances', () => {
  const [pune, mumbai] = [
    { latitude: 18.5204, longitude: 73.8567 },
    { latitude: 19.076, longitude: 72.8777 },
  ]
  expect(calculateDistanceBetweenLatLong(pune, pune, 'K')).toBe(0)
  // 'K' gives kilometres, and without a unit the result is in miles: 120.16 / 1.609 is about 74.7.
  // With 0 digits, toBeCloseTo allows a difference of less than 0.5.
  expect(calculateDistanceBetweenLatLong(pune, mumbai, 'K')).toBeCloseTo(120.16, 0)
  expect(calculateDistanceBetweenLatLong(pune, mumbai)).toBeCloseTo(74.7, 0)
})
