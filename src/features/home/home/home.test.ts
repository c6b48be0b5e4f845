/*
 * Drives the home page in a real browser against a simulated server. `openApp` starts the app for
 * one employee and returns the `suite`, which logs requests by key and can hold, fail or replace
 * their answers. Faults that the first page must meet are set in `prepare`; later ones are set
 * between two navigations. Several tests go to `holiday_list` and back, because they are about a
 * second visit. Checks that something is absent first wait for a sign that loading is over, since
 * a page still loading lacks it too.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { addressOf } from '#device/places'
import { followLogin } from '#features/account/login/quickLogin/followLogin'
import { entryOf, isOffered, type Trigger } from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { header } from '#frame/header'
import { latestFeatures } from '#frame/latestFeature'
import { navigate } from '#frame/pages'
import { readEmployee } from '#session/employee'
import { sortingsOf } from '#suite/home/menu'
import { addRequest } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { untilCalm, waitWithoutLimit } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { told } from '#tests/taps'

const now = '2026-03-17T02:30Z'
const greeting = page.getByText('Good Morning, Sanjay')

/** What the app asks before it opens its first page. */
const beforeHome = ['Auth/Login', 'getAppConfiguration', 'getMServiceTokenKelvoToken']

/**
 * Learns the keys from an undisturbed run, so a part newly added to home is covered without a list
 * to maintain. The announcements serve as the sign that the page has got that far.
 */
async function everyRequestOfHome() {
  const { suite } = await openApp({ as: 'M1001', now })
  await expect.element(page.getByRole('region', { name: 'Announcements' })).toBeVisible()
  // The log has one entry for each request, so the set removes repeats. What belongs to the start
  // is left out, because spoiling the login would keep home from opening at all.
  return [...new Set(suite.log.map(({ key }) => key))].filter(key => !beforeHome.includes(key))
}

// Runs ahead of every test here; the two about scrolling therefore set a phone's size themselves
// as their first step.
beforeEach(longScreen)

// Each row brings its own way to spoil a key. Nine times leaves room for a part that asks more
// than once, so that no later request slips through with a good answer.
test.each([
  ['still on its way', (suite: Suite, key: string) => suite.hold(key, { times: 9 })],
  ['a failure', (suite: Suite, key: string) => suite.trouble(key, { status: 500, times: 9 })],
])('greets at once after the login and can be used while every answer is %s', async (_, spoil) => {
  // The app is opened twice: this healthy run only collects the keys, and the run with `prepare`
  // is the one under test.
  const keys = await everyRequestOfHome()
  const prepare = (suite: Suite) => {
    for (const key of keys) spoil(suite, key)
  }
  await openApp({ as: 'M1001', now, prepare })
  // `elements()` looks once and doesn't retry, so the greeting must already be there when
  // `openApp` returns. `expect.element` alone would also accept one that comes late.
  expect(greeting.elements()).toHaveLength(1)
  await expect.element(greeting).toBeVisible()
  await page.getByRole('button', { name: 'Menu' }).click()
  await expect.element(page.getByRole('dialog', { name: 'Menu' })).toBeVisible()
})

// Starts on the settings, so that the attendance can be held before home asks for it for the first
// time.
test("the bank's home page keeps the place of its first parts while the attendance is still on its way", async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'settings' })
  suite.hold('GetEmployeeAttendance', { times: 9 })
  navigate('home')
  const heading = page.getByRole('heading', { name: 'Used often' })
  await expect.element(page.getByText(/^Good .*, Priya$/)).toBeVisible()
  // Read without a retry: as soon as the greeting is visible, the heading must be there too,
  // although the attendance has not been answered.
  expect(heading.elements()).toHaveLength(1)
})

test('one failed part leaves the others alone, and comes when it is tried again', async () => {
  await openApp({
    as: 'M1001',
    now,
    // Without `times` the fault is used up by the first request, so the one sent by "Retry" gets a
    // proper answer.
    prepare: suite => suite.trouble('getPendingActions', { status: 500 }),
  })
  const waiting = page.getByRole('region', { name: 'Waiting for you' })
  await expect.element(page.getByText('Free health check on Saturday')).toBeVisible()
  await waiting.getByRole('button', { name: 'Retry' }).click()
  await expect.element(waiting.getByRole('link').first()).toBeVisible()
})

test('without a network home says so once, and all parts come with it', async () => {
  // Logs in on another page while there is a network, so that home itself is first opened without
  // one.
  const { online } = await openApp({ as: 'M1001', now, route: 'holiday_list' })
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()
  online(false)
  location.hash = 'home'
  await expect.element(page.getByRole('button', { name: 'Log out' })).toBeVisible()
  // `expect.element` fails if its locator matches more than one element, so this also proves that
  // the parts don't each raise an alert of their own.
  await expect.element(page.getByRole('alert')).toHaveTextContent('Check your connection')
  online(true)
  // Nothing is tapped in between: the return of the network alone has to bring these parts.
  for (const name of ['Attendance', 'Greetings', 'Waiting for you', 'Heads-up'])
    await expect.element(page.getByRole('region', { name })).toBeVisible()
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test('shows a manager what waits, and everybody else nothing of it', async () => {
  // The request is put into the company's data and not into a canned answer, so the same
  // preparation serves both the manager and the employee who applied.
  const prepare = (suite: Suite) => {
    addRequest(suite.company('DEMO'), {
      employee: 'E1003',
      module: 'LMS',
      subModule: 'LMS',
      applied: suite.now(),
      from: '2026-03-30',
      to: '2026-04-02',
      details: { name: 'Casual Leave' },
    })
  }
  await openApp({ as: 'M1001', now, prepare })
  await expect.element(page.getByText('Casual Leave, 30 March to 2 April')).toBeVisible()
  // Headings come in document order, so the first one of level 2 shows that the waiting requests
  // stand above the other parts.
  const [first] = page.getByRole('heading', { level: 2 }).elements()
  expect(first).toHaveTextContent('Waiting for you')
  expect(header.value.pendingActions).toBeGreaterThan(0)
  await page.getByRole('link', { name: /Casual Leave, 30 March/ }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('30 Mar')
  await page.getByRole('button', { name: 'Close' }).click()
  // On home the request was a link; here it is an expandable button. It must still be open and in
  // view once its dialog has been closed.
  await expect
    .element(page.getByRole('button', { name: /Casual Leave, 30 March/, expanded: true }))
    .toBeInViewport()

  const { suite } = await openApp({ as: 'E1001', now, prepare })
  // Waits until the question has been sent, since the text would be missing before that for
  // anybody. The employee's app asks as well; what is tested is that nothing is shown for it.
  await expect.poll(() => suite.asked('getPendingActions')).toHaveLength(1)
  await expect.element(page.getByText('Waiting for you')).not.toBeInTheDocument()
})

test('a manager for whom nothing waits is told so where they looked for it, and only on that visit', async () => {
  // An answer with nothing in it, given without limit, so that the second visit gets the same as
  // the first and only the visit makes the difference.
  const reply = { code: 1, data: { count: 0, latest: [] } }
  const { suite } = await openApp({
    as: 'M1001',
    now,
    prepare: suite => suite.trouble('getPendingActions', { reply, times: Infinity }),
  })
  const waiting = page.getByRole('region', { name: 'Waiting for you' })
  await expect.element(waiting).toHaveTextContent('Nothing to decide')
  location.hash = 'holiday_list'
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()
  location.hash = 'home'
  // The region could be missing merely because home is still loading, so its absence is checked
  // only after the requests have settled.
  await untilCalm(suite)
  await expect.element(greeting).toBeVisible()
  await expect.element(waiting).not.toBeInTheDocument()
})

test('what other features need to know of the employee is asked once; what may change, at each visit', async () => {
  const { suite } = await openApp({ as: 'E1001', now })
  // These values are filled in by requests that `openApp` needn't have waited for, hence the
  // polling.
  await expect.poll(() => sessionVars.combinationId).toBe(12)
  await expect
    .poll(() => sessionVars)
    .toMatchObject({ companyName: 'Kelvo Textiles', designation: 'Process Engineer' })
  location.hash = 'holiday_list'
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()
  location.hash = 'home'
  await expect.element(page.getByText('Good Morning, Priya')).toBeVisible()
  // Still one request each after the second visit, whereas the keys below have to reach two, one
  // for each visit.
  for (const key of ['getEmployeeProfileData', 'employeeAttributeDetail'])
    expect(suite.asked(key)).toHaveLength(1)
  await expect.poll(() => suite.asked('getAboutMeDetails')).toHaveLength(2)
  // Only requests with the sub-module `HD` are counted; others under the same key would spoil the
  // number.
  await expect
    .poll(() => suite.asked('attributeCombination').filter(({ query }) => query.SubModuleCode === 'HD'))
    .toHaveLength(2)
})

test('who has been transferred finds the new place of work on the profile card after coming back', async () => {
  const { suite } = await openApp({ as: 'E1001', now })
  await untilCalm(suite)
  // Changed on the server after the app has read the old place, so the card can show the new one
  // only if the app asks again.
  suite.company('DEMO').people.find(({ code }) => code === 'E1001')!.location = 'Plant 9, Nashik'
  location.hash = 'holiday_list'
  await comeBack(suite)
  location.hash = 'home'
  await untilCalm(suite)
  location.hash = 'aboutMe'
  await expect
    .element(page.getByRole('region', { name: 'Profile card' }))
    .toHaveTextContent('Plant 9, Nashik')
})

test('one return asks once for the month, and a start once for what the company switches on', async () => {
  const { suite } = await openApp({ as: 'E1001', now })
  await untilCalm(suite)
  const months = () => suite.asked('GetEmployeeAttendance').length
  // The number is taken as found, once all is calm, and only the increase is checked: if one month
  // was asked for so far, two are expected after the return.
  const before = months()
  await comeBack(suite)
  expect(months()).toBe(before + 1)
  location.hash = 'holiday_list'
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()
  location.hash = 'home'
  await untilCalm(suite)
  // Coming back to the app and opening home again have both happened by now, and neither may
  // repeat this request.
  expect(suite.asked('getAppConfiguration')).toHaveLength(1)
})

test('asks again for attributes that named neither company nor designation, and registers the phone each time', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'holiday_list',
    // The answer succeeds but has a single attribute without a type, so neither company nor
    // designation can be taken from it. It must not count as known, or the next reading would skip
    // the request.
    prepare: suite =>
      suite.trouble('employeeAttributeDetail', {
        reply: { code: 1, data: [{ attributeTypeCode: null }] },
        times: 9,
      }),
  })
  // Has to be stored before the readings that are counted, as they are expected to register the
  // phone.
  localStorage.setItem('Player_ID', 'phone-1')
  await readEmployee()
  const counts = () =>
    ['employeeAttributeDetail', 'updateNotificationPlayerID'].map(key => suite.asked(key).length)
  // Counted after one full reading, so that what the start asked doesn't matter. From, say, `[2,
  // 1]` a second reading has to lead to `[3, 2]`.
  const before = counts()
  await readEmployee()
  expect(counts()).toEqual(before.map(count => count + 1))
})

test("one's own picture leads to the profile, and there to another picture", async () => {
  await openApp({ as: 'E1001', now })
  await page.getByRole('link', { name: 'My profile' }).click()
  const card = page.getByRole('region', { name: 'Profile card' })
  await expect.element(card.getByRole('button', { name: 'Change picture' })).toBeVisible()
  // The picture is found by its class, so the element is wrapped in a locator. `force` skips the
  // checks whether it can take the click.
  await page.elementLocator(card.element().querySelector('.avatar')!).click({ force: true })
  await expect.element(page.getByRole('button', { name: 'Take a photo' })).toBeVisible()
})

test('"nothing for you" is no failure', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    now,
    prepare(suite) {
      // Two kinds of "nothing" are tried: three requests are refused with a message, and one
      // succeeds with `null` as its data.
      for (const key of ['rnrGetGiverBadgeDetailsApi', 'getWishesData', 'getNewJoinees'])
        suite.trouble(key, { refuse: 'No data found' })
      suite.trouble('getMyHeadsUpCount', { reply: { code: 1, data: null } })
    },
  })
  for (const text of ['None today', 'In progress']) await expect.element(page.getByText(text)).toBeVisible()
  // The days before and after are still at hand.
  await expect.element(page.getByRole('region', { name: 'Greetings' })).not.toBeInTheDocument()
  await expect.element(page.getByRole('button', { name: 'Greetings' })).toBeVisible()
  // A refusal is taken as the answer, so it must not lead to a second attempt; nor may any part
  // show its line for a failure.
  expect(suite.asked('rnrGetGiverBadgeDetailsApi')).toHaveLength(1)
  expect(page.getByText('This did not load', { exact: false }).elements()).toEqual([])
})

/** Looks at another page, once it is sure that home doesn't show this by itself. */
async function comeHomeWithout(question: RegExp, suite: Suite) {
  // A question still on its way would be missing as well, so calm comes first. The detour over
  // `holiday_list` then makes the change to `home` a new opening of the page, which is what
  // `homeAgain` waits for.
  await untilCalm(suite)
  await expect.element(page.getByText(question)).not.toBeInTheDocument()
  location.hash = 'holiday_list'
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()
  location.hash = 'home'
}

test('a new employee is asked once to acknowledge the identity card, when they come home again', async () => {
  const { suite } = await openApp({ as: 'E1010', now })
  await comeHomeWithout(/Your digital identity card/, suite)
  await page.getByRole('dialog').getByRole('button', { name: 'Not now' }).click()
  // Before it leaves, this also confirms that the question is gone after "Not now". The ID card's
  // button then shows that home has loaded, so the missing dialog means something.
  await comeHomeWithout(/Your digital identity card/, suite)
  await expect.element(page.getByRole('button', { name: 'My ID card' })).toBeVisible()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('each return home brings one question at most', async () => {
  const { suite } = await openApp({ as: 'E1010', now })
  // Waits for a request of the first login before `followLogin` is run by hand, so that the two
  // don't overlap.
  await expect.poll(() => suite.asked('logUserIpAfterLogin')).toHaveLength(1)
  // Storage and device are set up before `followLogin`, so that the question about the M-PIN can
  // arise besides the one about the card.
  localStorage.removeItem('doNotShowe1010')
  fakeDevice.become('android')
  followLogin('password', false)
  // Covers both kinds of dialog. Two questions open together would give two matches, and
  // `expect.element` fails on that, which is how "one at most" is checked.
  const questions = page.getByRole('dialog').or(page.getByRole('alertdialog'))
  // Two rounds for two questions, in whichever order they come: the values only count the rounds,
  // and the pattern accepts either question. Each is closed, to clear the way for the next return.
  for (const _ of ['identity card', 'M-PIN']) {
    await comeHomeWithout(/identity card|M-PIN/, suite)
    await expect.element(questions).toHaveTextContent(/identity card|M-PIN/)
    await questions.getByRole('button', { name: /Not now|Cancel/ }).click()
  }
})

test('without the identity card for the company only scanning is offered', async () => {
  await openApp({
    as: 'E1001',
    now,
    // A refusal and not a failure: `getKelvoConfiguration` is read with `orRefused`, which lets it
    // stand for "no".
    prepare: suite => suite.trouble('getKelvoConfiguration', { refuse: '' }),
  })
  await expect.element(page.getByRole('button', { name: 'Scan an ID' })).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'My ID card' })).not.toBeInTheDocument()
  // Polled, because this is a plain value and not an element that `expect.element` would wait for.
  await expect.poll(() => isOffered(entryOf('showDigitalId'))).toBe(false)
})

test('the second generation offers the attendance sheet once the server has said so', async () => {
  await openApp({
    as: 'M1001',
    company: 'NEXT',
    // Two failures are used up by the start and by "Retry". The third request, sent by
    // `readEmployee()` after "Cancel", is the first to succeed, and only then may the sheet be
    // offered.
    prepare: suite => suite.trouble('getEmployeeRoleMaster', { status: 500, times: 2 }),
  })
  await told('Unable to load your profile. Please try again.', 'Retry')
  await told('Unable to load your profile. Please try again.', 'Cancel')
  expect(isOffered(entryOf('showOAS'))).toBe(false)
  await readEmployee()
  expect(isOffered(entryOf('showOAS'))).toBe(true)
})

test('who comes home without a network is not asked about their profile', async () => {
  const { online } = await openApp({
    as: 'M1001',
    company: 'NEXT',
    prepare: suite => suite.trouble('getEmployeeRoleMaster', { status: 500 }),
  })
  await told('Unable to load your profile. Please try again.', 'Cancel')
  // The network goes only after the first message has been dismissed, so a dialog seen at the end
  // could come only from the reading without a network.
  online(false)
  await readEmployee()
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

test('a tile keeps its place, and what is opened anew takes that of the one not opened for longest', async () => {
  await openApp({ as: 'E1001', now })
  const used = page.getByRole('navigation', { name: 'Used often' })
  const tiles = () =>
    used
      .getByRole('button')
      .elements()
      .map(tile => tile.textContent.trim())
  // `nth` counts from 0, so this waits for the eighth tile. Taken earlier, `before` could be an
  // incomplete list.
  await expect.element(used.getByRole('button').nth(7)).toBeInTheDocument()
  const before = tiles()
  const openAndReturn = async (trigger: Trigger) => {
    await launch(trigger)
    // The tiles must have gone before home is opened again; otherwise the visibility check could
    // be met by the page that is just being left.
    await expect.element(used).not.toBeInTheDocument()
    location.hash = 'home'
    await expect.element(used).toBeVisible()
  }
  // Both have a tile already, so opening them changes which was used last but moves nothing.
  await openAndReturn('showPaySlips')
  await openAndReturn('showLeave')
  expect(tiles()).toEqual(before)
  // Holiday List has no tile yet and takes the eighth place, so the first seven stay. Settings
  // then takes the seventh and not the eighth, because Holiday List has only just been opened.
  await openAndReturn('showHolidayList')
  expect(tiles()).toEqual([...before.slice(0, 7), 'Holiday List'])
  await openAndReturn('showSettings')
  expect(tiles()).toEqual([...before.slice(0, 6), 'Settings', 'Holiday List'])
})

test('a company without award nominations at home has them in the menu', async () => {
  await openApp({
    as: 'M1001',
    now,
    prepare(suite) {
      const company = suite.company('DEMO')
      company.configuration.enableRNRNomination = false
      // Even a pin for the dashboard must not bring it to home while the company has nominations
      // switched off there.
      const menuUdt = [{ screenCode: 'showRnrAwardDashboard', sortingOrder: 0 }]
      sortingsOf(company).set('M1001', { source: 'mobile', menuUdt })
    },
  })
  await expect.poll(() => isOffered(entryOf('showRnrAwardDashboard'))).toBe(true)
  const used = page.getByRole('navigation', { name: 'Used often' })
  // With the eighth tile in place the list is complete, so a missing dashboard isn't just one that
  // has yet to come.
  await expect.element(used.getByRole('button').nth(7)).toBeInTheDocument()
  await expect.element(used.getByRole('button', { name: 'Award dashboard' })).not.toBeInTheDocument()
})

test('"Change" leads to the choice itself, and back; what is pinned has its tile at once', async () => {
  await openApp({ as: 'E1001', now })
  await page.getByRole('region', { name: 'Used often' }).getByRole('button', { name: 'Change' }).click()
  const menu = page.getByRole('dialog', { name: 'Menu' })
  // `pressed: false` makes sure that the click pins the entry; on one that is pinned already it
  // would take the pin away.
  await menu.getByRole('button', { name: 'Tweets', pressed: false }).click()
  await menu.getByRole('button', { name: 'Done' }).click()
  await expect.element(menu).not.toBeInTheDocument()
  const used = page.getByRole('navigation', { name: 'Used often' })
  await expect.element(used.getByRole('button').first()).toHaveTextContent('Tweets')

  // In the menu itself, too
  await page.getByRole('button', { name: 'Menu' }).click()
  await menu.getByRole('button', { name: 'Change' }).click()
  await menu.getByRole('button', { name: 'App feedback' }).click()
  // Here "Done" only ends the choosing and the menu stays open, so it is closed separately. When
  // the choice was opened from home, "Done" closed the menu as well.
  await menu.getByRole('button', { name: 'Done' }).click()
  await menu.getByRole('button', { name: 'Close menu' }).click()
  await expect.element(used.getByRole('button').first()).toHaveTextContent('App feedback')

  navigate('holiday_list')
  await expect.element(used).not.toBeInTheDocument()
  await page.getByRole('button', { name: 'Menu' }).click()
  await menu.getByRole('button', { name: 'Change' }).click()
  // Unpinned from another page and left by "Close menu" without "Done": the change has to be kept
  // all the same, and home has to show it when it opens next.
  await menu.getByRole('button', { name: 'App feedback', pressed: true }).click()
  await menu.getByRole('button', { name: 'Close menu' }).click()
  navigate('home')
  await expect.element(used.getByRole('button').first()).toHaveTextContent('Tweets')
  await expect.element(used.getByRole('button', { name: 'App feedback' })).not.toBeInTheDocument()
})

test('who leaves "Change" before the pins have come keeps them at home', async () => {
  // Does nothing until `prepare` puts the real release in its place, which happens while `openApp`
  // runs.
  let release = () => {}
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    now,
    prepare(suite) {
      release = suite.hold('getMenuSorting', { times: 9 })
    },
  })
  // The tiles remembered on the phone, under the company and the employee code in lower case. They
  // are all that home has to go by while the pins are held back.
  writeStored('usedOften_DEMO_e1001', ['showTweets', 'showLeave'])
  location.hash = 'home'
  const used = page.getByRole('region', { name: 'Used often' })
  await used.getByRole('button', { name: 'Change' }).click()
  const menu = page.getByRole('dialog', { name: 'Menu' })
  // Closed without a choice while the pins are still unknown. Saving at this point would replace
  // them with an empty list, and Tweets would lose its tile.
  await menu.getByRole('button', { name: 'Close menu' }).click()
  await expect.element(menu).not.toBeInTheDocument()
  await expect.element(used.getByRole('button', { name: 'Tweets' })).toBeVisible()
  release()
})

// All four are valid JSON, so parsing succeeds, and only a check of the shape can reject them: a
// string, a number, an object, and a list whose entries are not what is expected.
test.each(['"x"', '7', '{"a":1}', '[null,{"a":1}]'])(
  '%s, left on the phone by another version, harms nothing',
  async left => {
    await openApp({ as: 'E1001', route: 'holiday_list', now })
    // Gives each name twice, for the company and for the employee, such as `waiting_DEMO` and
    // `waiting_DEMO_e1001`: eight keys in all.
    const names = ['latestFeature', 'usedOften', 'companyZone', 'waiting'].flatMap(name => [
      `${name}_DEMO`,
      `${name}_DEMO_e1001`,
    ])
    for (const name of [
      ...names,
      'storedLocationByUser',
      'taskReminders',
      'ThemeConfig',
      'SelvaneRemGeoConfig',
    ])
      localStorage.setItem(name, left)
    // Home is opened only now, after the damaged values have been written, so that it is the one
    // to read them.
    location.hash = 'home'
    await expect.element(page.getByRole('button', { name: 'Punch in' })).toBeVisible()
    const used = page.getByRole('navigation', { name: 'Used often' })
    await expect.element(used.getByRole('button').nth(7)).toBeVisible()
    await used.getByRole('button', { name: 'Payslips' }).click()
    await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Payslips')
    // Goes beyond surviving: the list must work again and have the feature just opened at its
    // head.
    expect(latestFeatures()[0]).toBe('showPaySlips')
    expect(await addressOf({ latitude: 18.52, longitude: 73.85 })).toContain('Pune')
  },
)

test('eight pins leave room for what was opened last, under the name that the company gives it', async () => {
  let release = () => {}
  await openApp({
    as: 'M1001',
    now,
    prepare(suite) {
      const pins = [
        'showLeave',
        'showRegularisation',
        'showHolidayList',
        'showLeaveEncashment',
        'locationMapping',
        'showTweets',
        'showFeedbackModule',
        'showHrHandbook',
      ]
      // The position in the list becomes the order, from 0 for `showLeave` to 7 for
      // `showHrHandbook`.
      const menuUdt = pins.map((screenCode, sortingOrder) => ({ screenCode, sortingOrder }))
      sortingsOf(suite.company('DEMO')).set('M1001', { source: 'mobile', menuUdt })
      // The menu is held until the app has opened, so the tiles have to take on the company's
      // names even when these come late.
      release = suite.hold('employeeMenu')
    },
  })
  release()
  const used = page.getByRole('navigation', { name: 'Used often' })
  await expect.element(used.getByRole('button', { name: 'HR handbook' })).toBeVisible()
  await launch('showSettings')
  await expect.element(used).not.toBeInTheDocument()
  location.hash = 'home'
  // Settings is a ninth tile beside the eight pins; it neither pushes one out nor is left out
  // itself.
  await expect.element(used.getByRole('button', { name: 'Settings' })).toBeVisible()
  await expect.element(used.getByRole('button', { name: 'Regularize' })).toBeVisible()
})

test('the bank opens its joining periods in the newer web application, which keeps the session alive meanwhile', async () => {
  // Forgets what earlier tests opened, since `opened[0]` below has to be the page of this test.
  fakeDevice.reset()
  await openApp({ as: 'E1001', company: 'AMBRA', now })
  await page.getByRole('button', { name: 'Joining period' }).click()
  await expect.poll(() => fakeDevice.opened[0]).toMatch(/\/next\/travelmanagementambra\/joiningPeriod$/)
  expect(localStorage.getItem('inbIsActive')).toBe('true')
  // Calls the handler directly, as if the user had closed the web page. The flag must go back to
  // `false` then, or the session would count as in use for good.
  fakeDevice.page!.onExit!()
  expect(localStorage.getItem('inbIsActive')).toBe('false')
})

test('warns once of a family declaration that is still missing, when the employee comes home again, and leads there', async () => {
  const { suite } = await openApp({ as: 'E1011', now })
  await comeHomeWithout(/your family declaration/, suite)
  await expect.element(page.getByText(/You have not agreed to your family declaration/)).toBeVisible()
  await page.getByRole('button', { name: 'Open the declaration' }).click()
  // Another undertaking waits, too, with a button of the same name.
  const waiting = page.getByRole('heading', { name: /Dependent family members|Conflict of interest/ })
  // The first match in document order has to be the family declaration, so the button must have
  // led to that undertaking and not just to the page with both.
  await expect.element(waiting.first()).toHaveTextContent('Dependent family members')
  await comeHomeWithout(/your family declaration/, suite)
  // An announcement shows that home has loaded its parts, so the missing warning isn't one that is
  // merely late.
  await expect.element(page.getByText('Free health check on Saturday')).toBeVisible()
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

const phoneScreen = () => page.viewport(390, 844)
/**
 * `includeHidden` finds the region even while it is kept out of the accessibility tree, so that it
 * can be scrolled to before it is shown.
 */
const announcements = page.getByRole('region', { name: 'Announcements', includeHidden: true })

test('what stands below the first screen is asked for once somebody scrolls there, also after a return', async () => {
  await phoneScreen()
  const { suite } = await openApp({ as: 'E1001', now })
  await untilCalm(suite)
  // Gives the counts in a fixed order, announcements before badges; `[1, 1]` means that each was
  // asked for once.
  const asked = () =>
    ['getCompanyAnnouncements', 'rnrGetBadgesWithReaction'].map(key => suite.asked(key).length)
  expect(asked()).toEqual([0, 0])
  await scrollTo(announcements)
  await untilCalm(suite)
  expect(asked()).toEqual([1, 1])
  // The region has to be off the screen before the return, so that the return alone brings no
  // request. The count stays at `[1, 1]` until somebody scrolls there again.
  window.scrollTo(0, 0)
  await untilCalm(suite)
  await comeBack(suite)
  expect(asked()).toEqual([1, 1])
  await scrollTo(announcements)
  await expect.poll(asked).toEqual([2, 2])
})

test('"back" leads to the same place at home, also while it is asked again what waits', async () => {
  await phoneScreen()
  const { suite } = await openApp({ as: 'M1001', now })
  await scrollTo(page.getByRole('button', { name: 'Log out' }))
  await scrollTo(announcements)
  // The place is read only when nothing is loading any more, because a part that still grows would
  // shift what is below it.
  await untilCalm(suite)
  const { scrollY: place } = window
  location.hash = 'holiday_list'
  await expect.element(page.getByText('Christmas')).toBeInTheDocument()

  waitWithoutLimit()
  // Held so that "back" meets an unanswered question: the region must appear and the place be
  // restored without it.
  const answer = suite.hold('getPendingActions')
  history.back()
  await expect.element(page.getByRole('region', { name: 'Waiting for you' })).toBeVisible()
  await expect.element(announcements).toBeVisible()
  await expect.poll(() => window.scrollY).toBe(place)
  answer()
  await untilCalm(suite)
  // Checked again after the answer has come, since drawing the waiting requests anew could push
  // the page down.
  expect(window.scrollY).toBe(place)
})
