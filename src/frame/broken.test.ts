/*
 * Breaks the drawing of pages, popups and parts in the running app, and checks that a failed state
 * takes their place with a way out. The tests swap a screen's render for one that throws, and
 * collect the errors that reach the window in a list. The last ones deal with errors outside
 * drawing: one that nobody catches opens a dialog, unless it stands for an operation that was
 * aborted.
 */
import { html, render } from 'lit'
import { repeat } from 'lit/directives/repeat.js'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { aborted, RequestError } from '#server/errors'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { longList } from '#ui/longList'
import { currentPage, navigate } from './pages'
import { showThirdPopup } from './popups'
import { loadScreen } from './screens'
import { view } from './slot'
import { makeView, View } from './view'

const failed = page.getByRole('alert').filter({ hasText: 'This did not load' })

/**
 * Returning never lets it stand in for a render method, a row template or a field's value alike.
 */
function fail(): never {
  throw new Error('Spoilt')
}

/** The messages of the errors that reach the window; while this listens, they fail no test. */
function reported() {
  const messages: string[] = []
  const note = (event: ErrorEvent | PromiseRejectionEvent) => {
    event.preventDefault()
    // An error event carries what was thrown in "error", a rejection in "reason".
    messages.push(('reason' in event ? event.reason : event.error).message)
  }
  for (const type of ['error', 'unhandledrejection'] as const) {
    window.addEventListener(type, note)
    onTestFinished(() => window.removeEventListener(type, note))
  }
  // The list is live: a test takes it first, and errors that come later are still added to it.
  return messages
}

/**
 * Patches the prototype, so every element of the class draws this way until the mock is restored.
 */
const spoil = async (kind: 'page' | 'popup' | 'view', name: string, draw: () => unknown = fail) =>
  vi.spyOn((await loadScreen(kind, name)).prototype, 'render').mockImplementation(draw)

// Puts the real render methods back, also after a test that failed midway.
afterEach(() => vi.restoreAllMocks())

// Only the first case throws within render itself. In the second, render returns normally and
// repeat calls fail when lit puts the template into the page. In the third, rows 0 to 69 are fine
// and row 70 is the first to throw.
test.for([
  ['at once', fail],
  ['in a row of a list', () => html`<ul>${repeat([1], fail)}</ul>`],
  [
    'in a row far down a list',
    () => longList(Array(99).fill('Row'), (_, row) => (row < 70 ? html`<p>Row</p>` : fail())),
  ],
] as const)('a page whose drawing throws %s says so, and Retry makes it anew', async ([, draw]) => {
  await openApp({ as: 'E1001', route: 'settings' })
  const errors = reported()
  const spoilt = await spoil('page', 'holidayList', draw)
  navigate('holiday_list')
  await expect.element(failed).toBeVisible()
  expect(errors).toEqual(['Spoilt'])
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
  // The real render must be back before Retry, or the new page would break as well.
  spoilt.mockRestore()
  await button('Retry').click()
  await expect.element(page.getByText('Republic Day')).toBeVisible()
})

test('a broken page without a header can be left', async () => {
  reported()
  // Spoilt before the app opens, because the broken page is the first one shown.
  await spoil('page', 'faceAttendanceScanning')
  await openApp({ route: 'faceAttendanceScanning' })
  await button('Go back').click()
  await expect.element(page.getByLabelText('Company code')).toBeVisible()
})

test('a broken part fails alone', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  reported()
  const spoilt = await spoil('view', 'bottomMenu')
  // The part goes into a new element at the end of the page, so the page's own content stands
  // beside it and can be checked afterwards.
  render(view('bottomMenu'), currentPage()!.appendChild(document.createElement('div')))
  await expect.element(failed).toBeVisible()
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  spoilt.mockRestore()
  await button('Retry').click()
  await expect.element(failed).not.toBeInTheDocument()
})

test('a broken popup can be closed, also one that must be answered', async () => {
  await openApp()
  reported()
  await spoil('popup', 'upgradeApp')
  for (const close of [() => button('Close').click(), () => userEvent.keyboard('{Escape}')]) {
    // The promise is kept, and awaited only after closing: if the popup's promise did not settle,
    // the test would time out here.
    const shown = showThirdPopup('upgradeApp', { Title: '', Message: '', forceUpgrade: 3 })
    await expect.element(failed).toBeVisible()
    await close()
    await shown
  }
})

test('a view that can not even be made is broken too', async () => {
  const errors = reported()
  class Spoilt extends View {
    /**
     * A field is set while the constructor runs, so the element itself can't come into being and
     * makeView has to give something in its place.
     */
    field = fail()
  }
  customElements.define('hr-spoilt', Spoilt)
  const made = document.body.appendChild(makeView(Spoilt, {}, () => 'Broken'))
  await made.updateComplete
  made.remove()
  expect([made.textContent, errors]).toEqual(['Broken', ['Spoilt']])
})

test.for([
  ['an error', () => setTimeout(fail), 'Something went wrong'],
  ['a rejection', async () => fail(), 'Something went wrong'],
  ['a refusal', () => Promise.reject(new RequestError('No balance', 200)), 'No balance'],
] as const)('%s that nobody catches is told', async ([, operation, told]) => {
  await openApp()
  const errors = reported()
  // Not awaited: handling the rejection here would keep it from reaching the window.
  operation()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(told)
  expect(errors).toHaveLength(1)
  await button('Ok').click()
})

test('an operation that was given up is not told', async () => {
  await openApp()
  const errors = reported()
  Promise.reject(aborted())
  // Waits until the error has reached the window; looking for a dialog any earlier would prove
  // nothing.
  await expect.poll(() => errors).toHaveLength(1)
  expect(page.getByRole('alertdialog').query()).toBeNull()
})
