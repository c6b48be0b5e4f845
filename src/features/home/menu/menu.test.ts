/*
 * Drives the menu in a real browser against an imitated server, from opening it and searching to
 * pinning, launching and logging out. Each test opens the app as some user and company, often with
 * an answer held back or made to fail, then acts through the page or calls `launch` directly.
 * Results are read from the page, the address, the session and the requests that arrived. Order
 * matters in many of them: an answer is released or refused at a chosen moment, and the checks
 * wait until its effect can be seen.
 */
import { expect, test } from 'vitest'
import { type Locator, page, userEvent } from 'vitest/browser'
import { useLanguage } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { latestFeatures } from '#frame/latestFeature'
import { navigate } from '#frame/pages'
import { mark } from '#session/leftUnsent'
import { sortingsOf } from '#suite/home/menu'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'
import { buildVCard } from './contactCard.popup'
import { entryOf, isOffered, menuEntries, usedLast } from './entries'
import { launch } from './launch'

/**
 * A locator looks the dialog up anew at each use, so one constant serves all tests, also before
 * the menu is open.
 */
const menu = page.getByRole('dialog', { name: 'Menu' })
const openMenu = () => page.getByRole('button', { name: 'Menu' }).click()
/**
 * Reads the page as it is at this moment, without waiting. The usual selector takes direct
 * children of the menu, so headings and the pinned tiles inside `.tiles` stay out.
 */
const shown = (selector = '.menu > :is(a, button)') =>
  [...document.querySelectorAll(selector)].map(entry => entry.textContent!.trim())

test('finds an entry, opens it and counts it as used', async () => {
  // The clock is set because the text "Yesterday" below depends on the current day.
  await openApp({ as: 'E1001', route: 'holiday_list', now: '2026-03-17T06:00Z' })
  await openMenu()
  await expect.element(menu).toHaveFocus()
  await expect.element(menu).toHaveTextContent('Priya Nair')
  await expect.element(menu).toHaveTextContent('Last login: Yesterday, ')
  await expect.element(menu.getByText('HR handbook')).toBeVisible()

  // Spaces around the text and its case make no difference: " HOLI " finds "Holiday List".
  await menu.getByRole('searchbox').fill(' HOLI ')
  expect(shown()).toEqual(['Holiday List'])
  // Entries are also found by words that their labels lack: "resign" leads to "Separation", and
  // "education" further down to "My profile".
  await menu.getByRole('searchbox').fill('resign')
  expect(shown()).toEqual(['Separation'])
  await menu.getByRole('searchbox').fill('slip')
  expect(shown()).toEqual(['Payslips'])
  await menu.getByRole('searchbox').fill('education')
  expect(shown()).toEqual(['My profile'])
  // The text is taken literally. As a pattern, `x*y` would match any "y", such as the one in
  // "Holiday List", and something would be found.
  await menu.getByRole('searchbox').fill('x*y')
  await expect.element(menu).toHaveTextContent('Nothing found')
  await menu.getByRole('searchbox').fill('half')
  expect(shown()).toEqual(['Leave'])
  // "half" is a part of "behalf", yet it must not bring up the hint about signing in for somebody
  // else; the fuller word does.
  await expect.element(menu).not.toHaveTextContent("To sign in on somebody's behalf")
  await menu.getByRole('searchbox').fill('behalf')
  await expect
    .element(menu.getByRole('status'))
    .toHaveTextContent(/^To sign in on somebody's behalf, log out/)
  await menu.getByRole('searchbox').fill('')
  await menu.getByRole('link', { name: 'Holiday List' }).click()
  await expect.element(menu).not.toBeInTheDocument()
  // The app began on the holiday list, but an address alone counts nothing. The one use comes from
  // the click, which went through `launch`.
  expect(usedLast().map(({ trigger }) => trigger)).toEqual(['showHolidayList'])
})

test('who ended up in another language finds the way back in English', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  useLanguage('hindi', '{"Menu":"मेन्यू","Settings":"सेटिंग्स"}')
  await page.getByRole('button', { name: 'मेन्यू' }).click()
  const search = page.getByRole('dialog', { name: 'मेन्यू' }).getByRole('searchbox')
  // The word "english", the English label and the translated one must all lead to the same link,
  // whatever the menu shows by now.
  for (const text of ['english', 'settings', 'सेटिंग्स']) {
    await search.fill(text)
    await expect.poll(() => shown('.menu [href]')).toEqual(['सेटिंग्स'])
  }
})

test('Enter opens the only entry that is found, and no other', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await openMenu()
  await menu.getByRole('searchbox').click()
  // Several entries contain a "t", so Enter has nothing definite to open and the menu stays. The
  // next keys add to that letter: "t" and "ax sim" make "tax sim", which leaves one entry.
  await userEvent.keyboard('t{Enter}')
  await expect.element(menu).toBeVisible()
  await userEvent.keyboard('ax sim{Enter}')
  await expect.poll(() => location.hash).toBe('#taxSimulator')
  await expect.element(menu).not.toBeInTheDocument()
})

test('a click with Ctrl, Cmd or Shift is left to the browser', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  const isLeft: boolean[] = []
  // Listens on the window, so it runs after the link's own handler and sees whether that one
  // claimed the click. It then cancels the click itself, or the browser would open tabs during the
  // test.
  const watch = (event: Event) => {
    isLeft.push(!event.defaultPrevented)
    event.preventDefault()
  }
  const clickWithKeys = async (link: Locator) => {
    await expect.element(link).toBeVisible()
    // The listener is there just for these clicks: `dispatchEvent` runs the handlers before it
    // returns, so removing it right after the loop misses none, and the ordinary click that opens
    // the menu isn't recorded.
    addEventListener('click', watch)
    for (const key of ['ctrlKey', 'metaKey', 'shiftKey'])
      link.element().dispatchEvent(new MouseEvent('click', { [key]: true, bubbles: true, cancelable: true }))
    removeEventListener('click', watch)
  }
  await clickWithKeys(page.getByRole('navigation', { name: 'Main' }).getByText('Attendance'))
  await openMenu()
  await clickWithKeys(menu.getByRole('link', { name: 'Chat' }))
  // Two links with three keys each make six clicks, and none of them was claimed.
  expect(isLeft).toEqual(Array(6).fill(true))
  expect(location.hash).toBe('#holiday_list')
})

test('trips go with the claims that the user puts away', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const taxi = page.getByRole('button', { name: 'Start a trip' })
  await expect.element(taxi).toBeVisible()
  // The other settings are copied along, so that claims are the one thing that changes.
  sessionVars.pageNavigationObject = { ...sessionVars.pageNavigationObject, Claim: 'N' }
  expect(isOffered(entryOf('showTravelHistory'))).toBe(false)
  navigate('holiday_list')
  // The other page must really be there before the way back, so that home is built again with the
  // changed setting.
  await sees('Christmas')
  navigate('home')
  await untilCalm(suite)
  await expect.element(taxi).not.toBeInTheDocument()
})

test('keeps pins on the server, the latest on top, and takes back what could not be saved', async () => {
  let release = () => {}
  const { suite } = await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare(suite) {
      // Stored in capitals on purpose: pins are compared without regard to case, so this one still
      // belongs to `showLeave`.
      const menuUdt = [{ screenCode: 'SHOWLEAVE', sortingOrder: 0 }]
      sortingsOf(suite.company('DEMO')).set('E1001', { source: 'mobile', menuUdt })
      release = suite.hold('getMenuSorting')
    },
  })
  await openMenu()
  await menu.getByRole('button', { name: 'Change' }).click()
  const row = (name: string) => menu.getByRole('button', { name })
  // Tapped while the earlier pins are still on their way. The change has to wait for them: sent at
  // once, the list would hold Attendance alone and wipe the stored pin.
  await row('Attendance').click()
  release()
  await row('Holiday List').click()
  await expect.element(row('Holiday List')).toHaveAttribute('aria-pressed', 'true')
  // The order is the position in the list, so the new pins get 1 and 2 behind the stored 0. The
  // stored spelling goes back unchanged, as a change rewrites no other pin.
  await expect
    .poll(() => sortingsOf(suite.company('DEMO')).get('E1001'))
    .toEqual({
      source: 'mobile',
      menuUdt: [
        { screenCode: 'SHOWLEAVE', sortingOrder: 0 },
        { screenCode: 'showAttendanceManagement', sortingOrder: 1 },
        { screenCode: 'showHolidayList', sortingOrder: 2 },
      ],
    })

  // The lists go out one after the other.
  await expect.poll(() => suite.asked('updateMenuSorting').length).toBe(2)
  // Both earlier lists must be through, or the trouble set up next could hit one of them instead
  // of the tap that follows.
  await untilCalm(suite)
  suite.trouble('updateMenuSorting', { status: 500 })
  await row('My ID card').click()
  await sees('could not be saved')
  // The entry was pinned at once and is taken out again when the server fails. The other three
  // pins stay, since the undoing concerns this entry alone.
  await expect.element(row('My ID card')).toHaveAttribute('aria-pressed', 'false')
  // Unpins the entry stored as "SHOWLEAVE". Attendance and Holiday List remain in that order, and
  // the menu shows them reversed, the latest first.
  await row('Leave').click()
  await row('Done').click()
  expect(shown('.menu > .tiles > *')).toEqual(['Holiday List', 'Attendance'])
})

test('where something waits stands below the pins, and can be pinned', async () => {
  const { suite } = await openApp({ as: 'M1001' })
  await untilCalm(suite)
  await openMenu()
  const waiting = menu.getByRole('link', { name: /^Pending Actions \d/ })
  await expect.element(waiting).toBeVisible()
  // The first four items in page order: the waiting entry stands under its own heading, after the
  // pinned section, which has its heading even with no pin yet.
  expect(shown('.menu > :is(h3, a, button)').slice(0, 4)).toEqual([
    'Home',
    expect.stringMatching(/^Pinned/),
    'Waiting for you',
    waiting.element().textContent!.trim(),
  ])
  await menu.getByRole('button', { name: 'Change' }).click()
  await menu.getByRole('button', { name: 'Pending Actions' }).click()
  await menu.getByRole('button', { name: 'Done' }).click()
  expect(shown('.menu > .tiles > *')).toEqual([expect.stringMatching(/^Pending Actions/)])
})

// The server's date has the day first: 05/03 is 5 March, not 3 May. Without a time the text is
// shown just as it came.
test.each([
  ['05/03/2024 10:41 AM', '5 Mar 2024, 10:41 am'],
  ['05/03/2024', '05/03/2024'],
])('shows the last login %s as %s', async (LastLogin, text) => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  user!.LastLogin = LastLogin
  await openMenu()
  await expect.element(menu.getByText(`Last login: ${text}`)).toBeVisible()
})

test('the menu and the bar never show a pensioner what is for employees, however late the token', async () => {
  let release = () => {}
  await openApp({
    as: 'P1001',
    company: 'AMBRA',
    prepare(suite) {
      // Several requests are held, so that a repeated one doesn't bring the token early.
      release = suite.hold('getMServiceTokenKelvoToken', { times: 9 })
    },
  })
  const bar = page.getByRole('navigation', { name: 'Main' })
  // The pattern is anchored at both ends: while the role is unknown the bar may hold these two and
  // nothing else.
  await expect.element(bar).toHaveTextContent(/^\s*Home\s*Menu\s*$/)
  await openMenu()
  release()
  await expect.element(menu.getByRole('link', { name: /^Welfare/ })).toBeVisible()
  // Compares the complete list, so that an employee's entry showing up anywhere would fail here.
  expect(shown()).toEqual([
    'Home',
    'Holiday List',
    'Health Care Services',
    'Organ Donation',
    'Scholarship',
    'Welfare Guest houses and holiday homes',
  ])
})

test("the company's own names come into a menu that is open already", async () => {
  let release = () => {}
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare(suite) {
      release = suite.hold('employeeMenu', { times: 9 })
    },
  })
  // The menu is opened before the answer is let go, so the new name has to reach entries that are
  // already drawn.
  await openMenu()
  release()
  await expect.element(menu.getByRole('link', { name: /^Elvora/ })).toBeVisible()
})

test('what becomes known later moves no entry under the finger that pins', async () => {
  let release = () => {}
  await openApp({
    as: 'M1001',
    company: 'NEXT',
    prepare(suite) {
      release = suite.hold('getEmployeeRoleMaster', { times: 9 })
    },
  })
  // Nobody opens the menu first: this button leads straight into its pinning view, where entries
  // are buttons rather than links.
  await button('Change').click()
  const paySlips = menu.getByRole('button', { name: 'Payslips' })
  await expect.element(paySlips).toBeVisible()
  const before = shown()
  release()
  // Proves that the roles have arrived and that one more entry is now on offer. Without this wait
  // the lists could be equal merely because nothing had happened yet.
  await expect.poll(() => isOffered(entryOf('showOAS'))).toBe(true)
  await paySlips.click()
  await expect.element(paySlips).toHaveAttribute('aria-pressed', 'true')
  // Although `showOAS` is offered by now, the list being pinned from stays as it was, also after a
  // tap has redrawn it.
  expect(shown()).toEqual(before)
})

test('asks before it logs out', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await openMenu()
  const question = page.getByRole('dialog', { name: 'Are you sure you want to log out?' })
  await menu.getByRole('button', { name: 'Log out' }).click()
  await expect.element(question).not.toHaveTextContent('not sent yet')
  await question.getByRole('button', { name: 'Cancel' }).click()
  // Marks something as unsent under another name than this window's, so the second question has to
  // carry the warning that the first one lacked.
  mark('another window', true)
  await menu.getByRole('button', { name: 'Log out' }).click()
  await expect.element(question).toHaveTextContent('Something that you have entered is not sent yet.')
  await question.getByRole('button', { name: 'Log out' }).click()
  await expect.element(page.getByLabelText('Company code')).toBeVisible()
  expect(user).toBeUndefined()
})

test('offers what the company, the role and the edition allow', async () => {
  const offered = () => menuEntries.filter(isOffered)
  await openApp({ as: 'P1001', company: 'AMBRA', route: 'holiday_list' })
  // The role comes with the token, later than the page. What is offered depends on it, so the
  // checks wait for it.
  await expect.poll(() => user?.mServiceJWTParse?.role).toEqual(['pensioner'])
  expect(isOffered(entryOf('showHolidayList'))).toBe(true)
  // Keeps what lies outside the three groups named here; for a pensioner nothing may be left over.
  expect(offered().filter(({ group }) => !['', 'Time', 'Bank services'].includes(group))).toEqual([])
  expect(isOffered(entryOf('showAttendanceManagement'))).toBe(false)

  await openApp({ as: 'E1001', route: 'holiday_list' })
  expect(isOffered(entryOf('showAttendanceManagement'))).toBe(true)
  expect(offered().filter(({ group }) => group === 'Bank services')).toEqual([])
  // `isOffered` looks at the session at each call, so a setting changed here counts at once,
  // without opening the app again.
  sessionVars.pageNavigationObject = { TnA: 'N' }
  expect(isOffered(entryOf('showAttendanceManagement'))).toBe(false)
})

test('pins that the server refused to tell are not lost with the next one', async () => {
  const pin = (screenCode: string, sortingOrder: number) => ({ screenCode, sortingOrder })
  const { suite } = await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare(suite) {
      sortingsOf(suite.company('DEMO')).set('E1001', { source: 'mobile', menuUdt: [pin('showLeave', 0)] })
      suite.trouble('getMenuSorting', { refuse: 'The menus are being updated.' })
    },
  })
  // The refusal has to be used up before the tap. As no pins are in the session then, the tap
  // reads them again and this time gets them.
  await untilCalm(suite)
  await openMenu()
  await menu.getByRole('button', { name: 'Change' }).click()
  await menu.getByRole('button', { name: 'Holiday List' }).click()
  // Had the tap sent its list without that second read, `showHolidayList` would stand alone at 0
  // and the stored pin would be gone.
  await expect
    .poll(() => suite.asked('updateMenuSorting').at(-1)?.body.menuUdt)
    .toEqual([pin('showLeave', 0), pin('showHolidayList', 1)])
})

test('an entry that a failed read left out is there after the next visit home', async () => {
  const { suite } = await openApp({
    as: 'M1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getESepRoleConfiguration', { status: 500 }),
  })
  // The failing read must have been asked and finished before the entry is checked. Otherwise it
  // might be absent just because the answer is still due.
  await expect.poll(() => suite.asked('getESepRoleConfiguration')).toHaveLength(1)
  await untilCalm(suite)
  const initiation = entryOf('showManagerInitiateForm')
  expect(isOffered(initiation)).toBe(false)
  // Visiting home reads again what failed, so the entry comes without a new login.
  navigate('home')
  await expect.poll(() => isOffered(initiation)).toBe(true)
})

test.each([
  ['DEMO', '#rnrV2Dashboard', undefined],
  ['AMBRA', '#rnrDashboard', 'timeline'],
])('opens the rewards of %s, asking for their set-up once', async (company, address, view) => {
  const { suite } = await openApp({
    as: 'E1001',
    company,
    route: 'holiday_list',
    prepare: suite => suite.trouble('GetDashboardConfiguration', { refuse: 'Closed today' }),
  })
  await openMenu()
  // Not awaited here: the launch is still under way while the message waits for its "Ok", which
  // the next line gives.
  const refused = launch('showRnrNewDashboard')
  await page.getByRole('alertdialog', { name: 'Please note' }).getByRole('button', { name: 'Ok' }).click()
  await expect(refused).rejects.toThrow(expect.objectContaining({ name: 'AbortError' }))
  // The refusal comes out of the entry's `before`, ahead of closing the menu and changing the
  // address, so the user is still where they were.
  expect(location.hash).toBe('#holiday_list')
  await expect.element(menu).toBeVisible()

  await launch('showRnrNewDashboard')
  await expect.element(menu).not.toBeInTheDocument()
  expect(location.hash).toBe(address)
  expect(sessionVars.rnrGemActivityView).toBe(view)
  // The page refreshes the set-up by itself; the menu no longer depends on it.
  suite.trouble('GetDashboardConfiguration', { refuse: 'Closed today', times: 9 })
  await launch('showRnrNewDashboard')
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

test('a session that the rewards no longer know ends', async () => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    // This particular refusal ends the login, unlike the one in the test above, which leaves the
    // user in the menu.
    prepare: suite => suite.trouble('rnrGetUserRoles', { refuse: 'Invalid subscription name', times: 9 }),
  })
  await expect(launch('showRnrAwardDashboard')).rejects.toThrow(
    expect.objectContaining({ name: 'AbortError' }),
  )
  await expect.element(page.getByText('Your current session timed out')).toBeVisible()
  expect(user).toBeUndefined()
})

test('only the latest of several launches opens, and none after the user went elsewhere', async () => {
  const { suite } = await openApp({ as: 'M1001' })
  // Holds back what the first launch prepares, so that the second one overtakes it.
  const release = suite.hold('getTalentProfileData')
  const late = launch('showTalentProfile')
  await launch('cdsDashboardRoute')
  release()
  // The outdated launch ends quietly instead of failing: its number is no longer the latest, so it
  // returns before it navigates.
  await late
  expect(location.hash).toBe('#cdsDashboardRoute')
  // What both launches prepared is kept, even for the one that didn't open. Being outdated stops
  // the closing of popups and the change of page, not the preparation.
  expect(sessionVars).toMatchObject({
    cdsAssessmentYearId: sessionVars.finYearList![0]!.id,
    talentProfileData: { employeeCode: 'M1001' },
  })
  expect(user!.edDirectReportees).toBeGreaterThan(5)
})

test('counts what people open; QR attendance only from its second opening on', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  for (const trigger of ['showTaxSimulator', 'showTimecard', 'showQRCodeBaseAttendancePage'] as const)
    await launch(trigger)
  // Of the three, the tax simulator is on the list of uncounted entries and the first QR opening
  // merely sets its flag, which leaves the timecard.
  expect(latestFeatures()).toEqual(['showTimecard'])
  await launch('showQRCodeBaseAttendancePage')
  expect(latestFeatures()).toEqual(['showQRCodeBaseAttendancePage', 'showTimecard'])
})

test('gives the contact details to another phone', async () => {
  await openApp({ as: 'E1001', company: 'NEXT' })
  await page.getByRole('button', { name: 'My contact card' }).click()
  await expect.element(page.getByRole('img', { name: 'QR code of your contact details' })).toBeVisible()

  // Semicolons and commas separate values in a vCard, so those within a name or company get a
  // backslash. The expected lines start at the margin because any indentation would become part of
  // the text.
  expect(buildVCard({ FirstName: 'Ana', LastName: 'de Sá; Lima', Email: 'a@x.example' }, 'Kelvo, Pune')).toBe(
    `BEGIN:VCARD
VERSION:3.0
FN:Ana de Sá\\; Lima
N:de Sá\\; Lima;Ana;;;
ORG:Kelvo\\, Pune
EMAIL;TYPE=Official email:a@x.example
END:VCARD`,
  )
  // Without a name or company, the lines FN, N and ORG are left out rather than written empty. The
  // work address has a label of its own, and its space before the colon is part of the expected
  // text.
  expect(buildVCard({ Email: 'a@x.example', WorkEmail: 'w@x.example', MobileNo: '98' })).toBe(
    'BEGIN:VCARD\nVERSION:3.0\nEMAIL;TYPE=Designation Email :w@x.example\nTEL;TYPE=CELL:98\nEND:VCARD',
  )
})
