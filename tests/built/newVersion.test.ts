/*
 * Lets windows outlive the version that they were loaded from, and checks what the user is asked
 * and where they end up. `replaceVersion` puts `answerAnew` between the windows and the server, so
 * it has to come after the old pages are loaded; from then on, a file that a window still asks for
 * at its old address is gone. `updated` and `answer` deal with the question that follows.
 */
import type { Page, Route } from 'playwright'
import { expect, test } from 'vitest'
import { goTo, serveBuilt, type } from './built'

const built = serveBuilt()

/** The same app, all of whose files have other addresses. */
async function answerAnew(route: Route) {
  const url = new URL(route.request().url())
  if (url.pathname.startsWith('/assets/')) return route.fulfill({ status: 404 })
  if (url.pathname !== '/' && !url.pathname.startsWith('/later/')) return route.continue()
  // The file is fetched from where it really is: /later/a.js is read from /assets/a.js. Text has
  // its `assets/` changed to `later/`, so what it loads in turn is asked for at the new addresses
  // too. For other files `undefined` leaves the fetched body in place.
  url.pathname = url.pathname.replace('/later/', '/assets/')
  const response = await route.fetch({ url: url.href })
  const isText = /html|javascript/.test(response.headers()['content-type'] ?? '')
  const body = isText ? (await response.text()).replaceAll('assets/', 'later/') : undefined
  return route.fulfill({ response, body })
}

/** A window that closes meanwhile needs no answer. */
const answerOpen = (route: Route) => answerAnew(route).catch(() => {})

/** Puts a new version in the place of the one that these windows run. */
const replaceVersion = (...pages: Page[]) =>
  Promise.all(pages.map(page => page.context().route(`${built.address}**`, answerOpen)))

const updated = (page: Page) => page.getByRole('alertdialog', { name: 'The app has been updated' })

const answer = (page: Page, name: 'Reload' | 'Cancel') => updated(page).getByRole('button', { name }).click()

test('a window whose version is gone goes on with the new one, at the page that was asked for', async () => {
  const page = await built.open()
  await page.getByLabel('Keep me signed in').check()
  // Not awaited yet: signing in ends only after the question is answered with Yes, so waiting here
  // would block the test.
  const signedIn = built.signIn(page, 'E1001')
  await page.getByRole('button', { name: 'Yes' }).click()
  await signedIn
  await page.getByText(/Good \w+, Priya/).waitFor()
  await replaceVersion(page)

  await goTo(page, 'holiday_list')
  await answer(page, 'Cancel')
  await page.waitForURL(/#home/)
  await goTo(page, 'holiday_list')
  await answer(page, 'Reload')
  await page.getByText('Republic Day').waitFor()
  // The new version fetches its pages as ever.
  await goTo(page, 'claims')
  await page.getByRole('button', { name: 'Apply Now: Meals' }).waitFor()
})

test('who has to sign in again finds the page that they asked for, and nobody else does', async () => {
  const pages = await Promise.all([built.logIn('E1001'), built.logIn('E1001')])
  for (const page of pages) await page.getByText(/Good \w+, Priya/).waitFor()
  await replaceVersion(...pages)
  const signInAgain = async (page: Page, employee: string) => {
    await goTo(page, 'holiday_list')
    await answer(page, 'Reload')
    await page.getByLabel('Password', { exact: true }).waitFor()
    await built.signIn(page, employee)
    return new URL(page.url()).hash
  }
  // Both windows ask for the same page before they sign in again. The employee who returns gets
  // it, and another one in the same window lands at home.
  const [own, others] = pages as [Page, Page]
  expect(await signInAgain(own, 'E1001')).toBe('#holiday_list')
  expect(await signInAgain(others, 'M1001')).toBe('#home')
})

test('a part and a popup whose version is gone lead to the new one, which takes no text away without a question', async () => {
  const page = await built.logIn('E1001')
  // Both pages are opened while their files still exist, so that what fails later is the salary
  // tab and the popup, not the pages around them.
  await goTo(page, 'tax')
  const salary = page.getByRole('tab', { name: 'Salary', exact: true })
  await salary.waitFor()
  await goTo(page, 'appFeedback')
  const text = page.getByLabel('Describe your experience')
  await text.waitFor()
  await replaceVersion(page)

  await goTo(page, 'tax')
  await salary.click()
  await page.getByText('This did not load').waitFor()
  await page.getByRole('button', { name: 'Retry' }).click()
  await answer(page, 'Cancel')

  await goTo(page, 'appFeedback')
  await type(text, 'Quick and clear')
  await page.getByRole('button', { name: /^Feedback, / }).click()
  await answer(page, 'Reload')
  await page.getByRole('button', { name: 'Keep' }).click()
  expect(await text.inputValue()).toBe('Quick and clear')
})

test("a hotel's sign-in page is no new version", async () => {
  const page = await built.logIn('E1001')
  await page.getByText(/Good \w+, Priya/).waitFor()
  // This page has a module script under /assets/, as the app's own could have, and must still not
  // be taken for a new version.
  const body = '<title>Welcome</title><script type="module" src="/assets/index-x.js"></script>'
  await page.context().route(`${built.address}**`, route => route.fulfill({ contentType: 'text/html', body }))
  await goTo(page, 'holiday_list')
  await page.getByRole('alertdialog', { name: 'This page did not load' }).waitFor()
})
