/*
 * Follows the ways between the pages of the built app: log-in and log-out, Back, slow or failed
 * loads, a lost network and several windows of one browser. Tests start with `logIn` where the
 * sign-in is not the point, and with `open` and then `signIn` where something must be set up
 * before it. Pages of one context share cookies and storage, so a second window is made with
 * `context().newPage()`. Failures are staged with `route` and `setOffline` before the step that
 * they are to hit.
 */
import { expect, test } from 'vitest'
import { goTo, serveBuilt, type } from './built'

const built = serveBuilt()

test('one road through the built app, and no way back into it after log-out', async () => {
  const page = await built.logIn('E1001')
  const complaints: string[] = []
  // Listens only after the login, so what the sign-in itself logs is not counted.
  page.on('console', message => message.type() === 'error' && complaints.push(message.text()))
  page.on('pageerror', error => complaints.push(error.message))
  await page.getByText(/Good \w+, Priya/).waitFor()

  await page.getByRole('button', { name: 'Menu' }).last().click()
  await page.getByRole('dialog', { name: 'Menu' }).getByText('Holiday List').click()
  await page.getByText('Republic Day').waitFor()

  await page.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('button', { name: 'Log out' }).click()
  await page
    .getByRole('dialog', { name: /log out/ })
    .getByRole('button', { name: 'Log out' })
    .click()
  await page.getByLabel('Password', { exact: true }).waitFor()

  const asked: string[] = []
  // Recording starts once the login page stands there, so that the list holds what Back and the
  // typed address ask for.
  page.on('request', request => asked.push(request.url()))
  await page.goBack()
  await page.getByLabel('Password', { exact: true }).waitFor()
  await goTo(page, 'holiday_list')
  await page.waitForURL(/#user_login/)
  await page.getByLabel('Password', { exact: true }).waitFor()
  expect(await page.getByText('Republic Day').count()).toBe(0)
  // The servers may hear of the log-out only now.
  const isOfLogin = (url: string) => /suite\/(?!.*(getAppConfiguration|Logout|Analytics))/.test(url)
  // The lookahead lets go any address that has getAppConfiguration, Logout or Analytics after
  // `suite/`. Any other request there would mean that a page behind the login had asked for its
  // data.
  expect(asked.filter(isOfLogin)).toEqual([])
  expect(complaints).toEqual([])
})

test('who goes on while a page still says that it has sent something gets to the other page, however slow that is', async () => {
  const page = await built.logIn('E1001')
  await goTo(page, 'appFeedback')
  await page.getByRole('radio', { name: '5 out of 5 stars' }).click()
  await page.getByLabel('Describe your experience').fill('Quick and clear.')
  await page.getByRole('button', { name: 'Send' }).click()
  await page.getByText('Your feedback has been sent.').waitFor()
  // Set only when the notice is there, so the half second falls on the assets of the page that
  // comes next, while the notice still shows.
  await page.route('**/assets/**', async route => {
    await new Promise(resolve => setTimeout(resolve, 500))
    await route.continue()
  })
  await goTo(page, 'holiday_list')
  await page.getByText('Republic Day').waitFor()
  // The list alone would not prove that the user stays there; the address must still end with the
  // new page.
  expect(page.url()).toMatch(/#holiday_list$/)
})

test('a login ends the one in another window of the same browser, and nothing but that one', async () => {
  const first = await built.logIn('E1001')
  const second = await first.context().newPage()
  await second.goto(built.address)
  // Another person than in the first window, which is what ends the first login. The same person
  // would go on in both, as the next test shows.
  await built.signIn(second, 'M1001')
  await first.getByText(/Somebody signed in in another window/).waitFor()
  await first.getByRole('button', { name: 'Ok' }).click()
  await first.getByLabel('Password', { exact: true }).waitFor()
  // The core service knows this list's reader by the cookie alone.
  await second.goto(`${built.address}#interviewModule`)
  await second.getByText('Bhavna Rao').waitFor()
})

test('the same person goes on in all windows of a browser, until they log out of one', async () => {
  const first = await built.open()
  const ended: string[] = []
  // `match` gives null for an address that does not end in Logout, and `?? []` then adds nothing.
  // Listening on the context covers the windows that are opened later too.
  first.context().on('request', request => ended.push(...(request.url().match(/\w+Logout$/) ?? [])))
  await first.getByLabel('Keep me signed in').check()
  // Not awaited here, because the question that Yes answers comes up while the sign-in is still
  // under way.
  const signedIn = built.signIn(first, 'M1001')
  await first.getByRole('button', { name: 'Yes' }).click()
  await signedIn
  await first.goto(`${built.address}#claims`)
  await first.getByRole('button', { name: 'Apply Now: Meals' }).click()
  const amount = first.getByLabel('Bill amount', { exact: true })
  await type(amount, '120')

  // A kept sign-in opens the second window by itself.
  const second = await first.context().newPage()
  await second.goto(built.address)
  await second.getByText(/Good \w+, Sanjay/).waitFor()
  // The core service knows this list's reader by the cookie alone.
  await second.goto(`${built.address}#interviewModule`)
  await second.getByText('Bhavna Rao').waitFor()
  // The bill amount was never sent, so it is still there only if the first window was neither
  // reloaded nor led elsewhere by the second.
  expect(await amount.inputValue()).toBe('120')
  expect(ended).toEqual([])

  await second.getByRole('button', { name: 'Menu' }).last().click()
  await second.getByRole('button', { name: 'Log out' }).click()
  await second
    .getByRole('dialog', { name: /log out/ })
    .getByRole('button', { name: 'Log out' })
    .click()
  await first.getByText(/Your login ended in another window/).waitFor()
})

test.each(['', '#home'])(
  'who stays signed in and opens "%s" sees the brand until the answer is there, and after a no types where the cursor is',
  async address => {
    const first = await built.open()
    await first.getByLabel('Keep me signed in').check()
    const signedIn = built.signIn(first, 'E1001')
    await first.getByRole('button', { name: 'Yes' }).click()
    await signedIn
    // Closing the page leaves its context, and with it the kept sign-in that the next page starts
    // from.
    await first.close()

    const next = await first.context().newPage()
    let answer = () => {}
    // The executor runs at once, so `answer` is already the real `resolve` when it is called
    // below.
    const answered = new Promise<void>(resolve => {
      answer = resolve
    })
    const asked = new Promise<void>(resolve => {
      // The request is held in the middle: `asked` tells that it was made, and the reply waits for
      // `answered`. Thus the opacity can be read at a moment when the app cannot know the outcome
      // yet.
      next.route('**/*checkKMSlogin*', async route => {
        resolve()
        await answered
        await route.fulfill({ json: { Code: 0, Message: 'Sign in again' } })
      })
    })
    await next.goto(built.address + address)
    await asked
    const seen = () => next.locator('main').evaluate(main => getComputedStyle(main).opacity)
    expect(await seen()).toBe('0')
    answer()
    await expect.poll(seen).toBe('1')
    // The keys go to whatever has the focus. No field was clicked, so the text arrives only if the
    // app itself put the cursor into the password.
    await next.keyboard.type('demo')
    expect(await next.getByLabel('Password', { exact: true }).inputValue()).toBe('demo')
  },
)

test("a browser's own Back first closes what is open, then leaves the page", async () => {
  const page = await built.logIn('E1001')
  const menu = page.getByRole('dialog', { name: 'Menu' })
  // The two rounds also lay down the history for the end of the test, where one Back has to lead
  // from Attendance to Home.
  for (const [name, address] of [
    ['Home', /#home$/],
    ['Attendance', /#my_swipes$/],
  ] as const) {
    await page.getByRole('link', { name, exact: true }).first().click()
    await page.waitForURL(address)
    await page.getByRole('button', { name: 'Menu' }).last().click()
    await menu.waitFor()
    // It would wait for the page that doesn't come.
    page.goBack().catch(() => {})
    await menu.waitFor({ state: 'hidden' })
    expect(page.url()).toMatch(address)
  }

  // A page that did not load leaves no step of its own.
  await page.context().setOffline(true)
  await goTo(page, 'interviewModule')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  await page.waitForURL(/#my_swipes/)
  await page.context().setOffline(false)
  await page.goBack()
  await page.waitForURL(/#home/)
})

test("a browser's own Back leaves an untouched claim for the claims, and no further", async () => {
  const page = await built.logIn('E1001')
  await goTo(page, 'claims')
  await page.getByRole('button', { name: 'Apply Now: Conveyance' }).click()
  await page.getByLabel('Day of travel').waitFor()
  // Not awaited, since the app takes up this Back itself and no page load need follow. The `catch`
  // keeps a late rejection from failing the run.
  page.goBack().catch(() => {})
  await page.getByRole('button', { name: 'Apply Now: Conveyance' }).waitFor()
})

test('a page that did not load can be opened again', async () => {
  const page = await built.logIn('E1001')
  const attendance = page.getByRole('navigation', { name: 'Main' }).getByRole('link', { name: 'Attendance' })
  await attendance.waitFor()
  await page.context().setOffline(true)
  await attendance.click()
  await page
    .getByRole('alertdialog', { name: 'This page did not load' })
    .getByRole('button', { name: 'Cancel' })
    .click()
  await page.waitForURL(/#home/)
  await page.context().setOffline(false)
  // The same link as before: a load that failed once must not be remembered as the answer for
  // good.
  await attendance.click()
  await page.getByRole('heading', { name: 'Attendance', level: 1 }).waitFor()
})

// Each row names a chunk that is held back and a person whose first page needs it.
test.each([
  ['firstPage', 'E1001'],
  ['coc.page', 'E1012'],
] as const)('whoever gives up the first page, for want of %s, is signed out', async (missing, person) => {
  const page = await built.open()
  // Set before the sign-in, while the chunk is not loaded yet. The star stands for whatever the
  // build puts behind the dash.
  await page.route(`**/${missing}-*.js`, route => route.abort())
  await built.signIn(page, person)
  await page
    .getByRole('alertdialog', { name: 'This page did not load' })
    .getByRole('button', { name: 'Cancel' })
    .click()
  const password = page.getByLabel('Password', { exact: true })
  await expect.poll(() => password.inputValue()).toBe('')
  // `unroute` finds the handler by its pattern, so this must be the same string as above.
  await page.unroute(`**/${missing}-*.js`)
  await built.signIn(page, 'M1001')
  await page.getByText(/Good \w+, \w+/).waitFor()
})

test('a formatted text is shown only once it can be cleaned, and Retry fetches what that lacks', async () => {
  const page = await built.open()
  await page.route('**/purify*.js', route => route.abort())
  await built.signIn(page, 'E1012')
  const text = page.getByText('We treat each other')
  await page.getByText('This did not load').waitFor()
  // `count()` does not wait, but the notice above has already shown that the load is over. The
  // text must not appear unformatted in its place either.
  expect(await text.count()).toBe(0)
  await page.unroute('**/purify*.js')
  await page.getByRole('button', { name: 'Retry' }).click()
  await text.waitFor()
})

test('without a network the login page and the first punch say just that', async () => {
  const page = await built.open()
  const complaints: string[] = []
  // Only uncaught errors are collected. Failed requests also show up in the console, and without a
  // network those are expected.
  page.on('pageerror', error => complaints.push(error.message))
  const message = page.getByRole('alertdialog').filter({ hasText: 'Check your network connection' })
  const confirmMessage = () => message.getByRole('button', { name: 'Cancel' }).click()

  await page.getByLabel('Company code').fill('DEMO')
  await page.getByLabel('Employee code').fill('E1001')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  // The code that signs in comes while one types.
  await page.waitForFunction(() => performance.getEntries().some(({ name }) => name.includes('/signIn-')))
  await page.context().setOffline(true)
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await confirmMessage()
  await page.context().setOffline(false)
  // Given beforehand, so that the punch has a position and the missing network is what it fails
  // at.
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 18.5204, longitude: 73.8567 })
  await built.signIn(page, 'E1001')
  // The last part of the home page's first screen.
  await page.getByRole('button', { name: 'My ID card' }).waitFor()
  await page.context().setOffline(true)
  await page
    .getByRole('button', { name: /^Punch (in|out)$/ })
    .first()
    .click()
  await confirmMessage()
  expect(complaints).toEqual([])
})

test('a browser that is too old or keeps nothing says so, and another site shows no app in its frame', async () => {
  const old = await built.open('about:blank')
  // An init script runs before the page's own scripts at each load, so it has to be added on the
  // blank page, before the app is opened.
  await old.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'toSorted'))
  await old.goto(built.address)
  await old.getByRole('heading', { name: 'Please update' }).waitFor()

  const strict = await built.open('about:blank')
  await strict.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      // A getter that throws, because a browser that blocks storage already refuses the reading of
      // `window.localStorage`, not just its methods.
      get() {
        throw new DOMException('Access is denied', 'SecurityError')
      },
    }),
  )
  await strict.goto(built.address)
  await strict.getByRole('heading', { name: 'Please let KelvoHR keep its data' }).waitFor()

  // The init script belongs to the page `old` and not to its context, so this page still has
  // `toSorted` and the frame is the only thing out of the ordinary.
  const other = await old.context().newPage()
  await other.setContent(`<iframe src="${built.address}#home"></iframe>`)
  const frame = other.frameLocator('iframe')
  await frame.getByRole('link', { name: 'Open KelvoHR in a window of its own' }).waitFor()
  expect(await frame.getByLabel('Company code').count()).toBe(0)
})
