/*
 * Checks the bars around the page in the running app: which buttons they show, and what a tap on
 * them does. The tests set the shared header state by hand, or put controls and quick actions on
 * the page on show, then look at the bar as a user finds it, by role and name. Moving to another
 * page shows what must not stay behind from the one before.
 */
import { html } from 'lit'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { header } from './header'
import { currentPage, type HeaderControls, navigate, type QuickAction } from './pages'

const bar = page.getByRole('banner')

test("hands its controls to the page on show, and clears them with the page's end", async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.element(bar).toHaveTextContent('Holiday List')
  const controls = {
    search: vi.fn(),
    cancelSearch: vi.fn(),
    openFilter: vi.fn(),
    addNewFromHeader: vi.fn(),
    changeView: vi.fn(),
    selectAllItems: vi.fn(),
    unSelectAll: vi.fn(),
  } satisfies Partial<HeaderControls>
  // The bar's buttons call methods of the page on show, so the mocks go onto that very element.
  // The next page is another element and has none of them.
  Object.assign(currentPage()!, controls)

  header.set({ search: true, add: true, toggle: true, toggleIcon: 'list' })
  await bar.getByRole('button', { name: 'Search' }).click()
  await userEvent.keyboard('{Enter}')
  // Enter in an empty box searches for nothing. Text is handed over as typed, with the spaces
  // around rao.
  expect(controls.search).not.toHaveBeenCalled()
  await bar.getByRole('searchbox').fill(' rao ')
  await userEvent.keyboard('{Enter}')
  expect(controls.search).toHaveBeenCalledExactlyOnceWith(' rao ')
  await bar.getByRole('button', { name: 'Close search' }).click()
  expect(controls.cancelSearch).toHaveBeenCalledOnce()

  await bar.getByRole('button', { name: 'Filter' }).click()
  expect(controls.openFilter).toHaveBeenCalledOnce()

  await bar.getByRole('button', { name: 'Add' }).click()
  expect(controls.addNewFromHeader).toHaveBeenCalledOnce()
  await bar.getByRole('button', { name: 'Show as a list' }).click()
  // The mocked changeView does nothing, so the button's new name comes from the bar itself and not
  // from the page.
  await bar.getByRole('button', { name: 'Show as a grid' }).click()
  expect(controls.changeView).toHaveBeenCalledTimes(2)

  header.set({ selectedCount: 7 })
  await expect.element(bar).toHaveTextContent('7 selected')
  await bar.getByRole('button', { name: 'Select all' }).click()
  expect(controls.selectAllItems).toHaveBeenCalledOnce()
  // Seven rows still count as chosen here; the title of the next page must take the place of that
  // count.
  navigate('home')
  await expect.element(bar).toHaveTextContent('KelvoHR')
})

test('each button has its place: news under the bell, a trip where trips belong, decisions for those who decide', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  const trip = bar.getByRole('button', { name: /trip/i })
  // An empty id means that no trip runs. This page doesn't offer to start one, so there is no trip
  // button. With T7 it shows here too, and on the travel page the empty id brings the offer to
  // start.
  header.set({ tripId: '', pendingActions: 0 })
  await expect.element(bar.getByRole('button', { name: 'Pending Actions' })).toBeVisible()
  await expect.element(trip).not.toBeInTheDocument()
  header.set({ tripId: 'T7' })
  await expect.element(trip).toHaveAccessibleName('Trip under way')
  header.set({ tripId: '' })
  navigate('travelHistory')
  await expect.element(trip).toHaveAccessibleName('Start a trip')
  expect(document.title).toBe('Travel History, KelvoHR')
  await bar.getByRole('button', { name: /^Notifications/ }).click()
  await expect.element(bar.getByRole('heading')).toHaveTextContent('Notifications')

  await openApp({ as: 'P1001', company: 'AMBRA', route: 'holiday_list' })
  await expect.element(bar.getByRole('button', { name: /^Notifications/ })).toBeVisible()
  await expect.element(bar.getByRole('button', { name: 'Pending Actions' })).not.toBeInTheDocument()
  // For this user the button appears only with something to decide, and its name then tells the
  // number. The user before had it with a count of 0.
  header.set({ pendingActions: 2 })
  await expect.element(bar.getByRole('button', { name: 'Pending Actions, 2' })).toBeVisible()
})

test('an open search box keeps to the line of the buttons, and gives way to the title of a page without a search', async () => {
  await openApp({ as: 'M1001', route: 'approvals' })
  await bar.getByRole('button', { name: 'Search' }).click()
  const topOf = (name: string) => bar.getByRole('button', { name }).element().getBoundingClientRect().top
  // Equal top edges show that the open box hasn't pushed the buttons onto a second line.
  expect(topOf('Close search')).toBe(topOf('Menu'))
  navigate('holiday_list')
  await expect.element(bar.getByRole('heading')).toHaveTextContent('Holiday List')
  await expect.element(bar.getByRole('searchbox')).not.toBeInTheDocument()
})

test('the search opens where the page stands, and shows what it finds from the top', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travelHistoryLayout' })
  // A page that is still filling could be too short to scroll to 200, or move afterwards.
  await untilCalm(suite)
  window.scrollTo(0, 200)
  // A click of the test's own would scroll first.
  ;(bar.getByRole('button', { name: 'Search' }).element() as HTMLElement).click()
  await expect.element(bar.getByRole('searchbox')).toHaveFocus()
  expect(scrollY).toBe(200)
  await userEvent.keyboard('Pune{Enter}')
  // The results replace what stood there, so the page goes back from 200 to its top. Opening the
  // box alone left it where it was.
  await expect.poll(() => scrollY).toBe(0)
  // With a keyboard of one's own the next search follows at once.
  await userEvent.keyboard('Goa')
  // The focus has stayed in the box, and the new word replaces Pune instead of following it.
  await expect.element(bar.getByRole('searchbox')).toHaveValue('Goa')
})

test('the title opens the menu, which marks the feature of the page', async () => {
  await openApp({ as: 'E1001', route: 'leaveNavigation' })
  // The page on show is the one for leave: the mark in the menu follows this key, not the route.
  header.set({ selected: 'holiday' })
  await bar.getByRole('heading').click()
  const menu = page.getByRole('dialog', { name: 'Menu' })
  await expect
    .element(menu.getByRole('link', { name: 'Holiday List' }))
    .toHaveAttribute('aria-current', 'page')
})

test('the footer offers the quick actions of a page, once it has some', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  const plus = page.getByRole('button', { name: 'Quick Actions' })
  const actions: QuickAction[] = []
  // The page hands out this same array each time. While it is empty the footer stays away,
  // although its flag is set.
  Object.assign(currentPage()!, { quickActions: () => actions })
  header.set({ footer: true })
  // Once the page's content is there, a missing button means that there are no actions, not that
  // the page is still coming.
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  await expect.element(plus).not.toBeInTheDocument()

  const run = vi.fn()
  actions.push({ label: 'Add Team', icon: html`<i class="bi bi-people"></i>`, run })
  // Adding to the array tells nobody. The page's update makes the footer ask again and find Add
  // Team.
  currentPage()!.requestUpdate()
  await plus.click()
  await page.getByRole('dialog', { name: 'Quick Actions' }).getByRole('button', { name: 'Add Team' }).click()
  await expect.poll(() => run.mock.calls).toHaveLength(1)
  await expect.element(plus).toHaveFocus()

  navigate('settings')
  await expect.element(plus).not.toBeInTheDocument()
})

test("a page whose own buttons take the bottom bar's place has the menu in its header, and its way back", async () => {
  await openApp({ as: 'E1001' })
  // Goes there from the home page instead of opening it directly, so that Back has a page to
  // return to.
  navigate('leaveNavigation')
  await expect.element(bar.getByRole('heading')).toHaveTextContent('Apply Leaves')
  await expect.element(bar.getByRole('button', { name: 'Menu' })).toBeVisible()
  await bar.getByRole('button', { name: 'Back' }).click()
  await expect.element(bar.getByRole('heading')).toHaveTextContent('KelvoHR')
  await expect.element(bar.getByRole('button', { name: 'Menu' })).not.toBeInTheDocument()
})

test('a company without notifications shows none, whatever page comes after the login', async () => {
  await openApp({ as: 'E1001', company: 'NEXT' })
  // Set by hand, as a page might do it: the company's lack of notifications must outweigh the
  // flag, on the next page too.
  header.set({ notifications: true })
  navigate('appFeedback')
  await expect.element(bar).toHaveTextContent('App feedback')
  await expect.element(bar.getByRole('button', { name: /^Notifications/ })).not.toBeInTheDocument()
})
