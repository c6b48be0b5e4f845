/*
 * Drives the whole app in a browser, mostly by changing the address, and checks which page, popup
 * and header result. A navigation goes on after its call has returned, so the tests wait for the
 * title or for `sessionVars.currentPage` before the next step; going on sooner would outdate the
 * page still on its way.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { setUser } from '#base/user'
import { sessionVars } from '#base/vars'
import { logoutApp } from '#session/logout'
import { openApp } from '#tests/openApp'
import { backButtonHandler } from './back'
import { header } from './header'
import { currentPage, loadPage, navigate, returnTo } from './pages'
import { showPopup } from './popups'
import { pages, routes } from './routes'

const title = () => page.getByRole('banner').getByRole('heading')

test('a new page replaces the one before and closes its popup', async () => {
  await openApp({ as: 'E1001' })
  // Not awaited here: the promise settles only when the popup closes, which the new page has to
  // bring about.
  const left = showPopup('confirm', { title: 'Left open' })
  navigate('holiday_list')
  await expect.element(title()).toHaveTextContent('Holiday List')
  expect(await left).toBeUndefined()
  expect(sessionVars).toMatchObject({ currentPage: 'holidayList', lastVisitedPage: 'home' })
  expect(document.body.id).toBe('holidayList_Body')
  await expect.element(title()).toHaveFocus()

  // The same page loaded again is a new view, and the signal of the old one ends whatever still
  // hangs on it.
  const first = currentPage()
  await loadPage('holidayList')
  expect(currentPage()).not.toBe(first)
  expect((first as { signal: AbortSignal }).signal.aborted).toBe(true)
})

test('"back" closes what is open, then goes to the page before, and stays on the first page', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.element(title()).toHaveTextContent('Holiday List')
  const question = showPopup('confirm', { title: 'Open' })
  backButtonHandler()
  expect(await question).toBeUndefined()
  // The first "back" was used up by the popup, so the page is unchanged.
  expect(sessionVars.currentPage).toBe('holidayList')

  backButtonHandler()
  await expect.element(title()).toHaveTextContent('KelvoHR')
  // There is no page before.
  expect(backButtonHandler()).toBe(true)
})

test('one step back leaves a page that took the place of a form opened from it', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  navigate('changeTheme')
  await expect.poll(() => sessionVars.currentPage).toBe('changeTheme')
  // The list now stands where the form stood, right after the list that the form was opened from.
  // One "back" has to pass both and reach home.
  navigate('holiday_list', { replace: true })
  await expect.poll(() => sessionVars.currentPage).toBe('holidayList')
  backButtonHandler()
  await expect.poll(() => sessionVars.currentPage).toBe('home')
})

test('a form gives way to its list, whatever was looked at meanwhile', async () => {
  await openApp({ as: 'E1001' })
  const goes = async (name: string, go: () => unknown) => {
    go()
    await expect.element(title()).toHaveTextContent(name)
  }
  await goes('Theme', () => navigate('changeTheme'))
  await goes('Holiday List', () => navigate('holiday_list'))
  await goes('Theme', backButtonHandler)
  // The step before the form is home, not the list, so `returnTo` puts the list in the form's
  // place. The next "back" therefore reaches home and not the form.
  await goes('Holiday List', () => returnTo('holiday_list'))
  await goes('KelvoHR', backButtonHandler)
})

test('each page has an address of its own', () => {
  // Follows each row's address through the routes back to a page. If two rows shared an address,
  // one of them would get the other's name here.
  const shown = Object.values(pages).map(([address]) => routes[address].page)
  expect(shown).toEqual(Object.keys(pages))
})

test('nobody opens a page for staff without a login', async () => {
  const { suite } = await openApp({ route: 'holiday_list' })
  await expect.element(page.getByLabelText('Company code')).toBeVisible()
  // The page's data must not even have been asked for.
  expect(suite.asked('get_leave_years')).toEqual([])
})

test('a login that ends before its first page has come leaves nothing on the login page', async () => {
  await openApp()
  const password = page.getByLabelText('Password')
  await password.fill('demo')
  // Nothing is awaited from here to the logout, so the login ends while home is still on its way.
  setUser({ authToken: 'new' })
  navigate('home')
  logoutApp()
  // The field held "demo", so an empty one shows that the login page didn't simply stay as it was.
  await expect.element(password).toHaveValue('')
  expect(sessionVars.currentPage).toBe('userLogin')
})

test('the header follows the table, and keeps what a page leaves alone', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.element(title()).toHaveTextContent('Holiday List')
  // Only the keys named here are compared; `selected` is the third entry of the page's row.
  expect(header.value).toMatchObject({
    back: true,
    bottomMenu: true,
    approvals: true,
    search: false,
    selected: 'holiday',
  })
})

test('a page without a row of its own has a header, also right after the login page', async () => {
  await openApp({ as: 'E1001' })
  // Puts the header in the hidden state from which a page without a row must bring back both it
  // and the bottom bar.
  header.set({ isShown: false, bottomMenu: false })
  navigate('employmentHistory')
  await expect.element(title()).toHaveTextContent('Employment history')
  await expect.element(page.getByRole('navigation', { name: 'Main' })).toBeVisible()
})
