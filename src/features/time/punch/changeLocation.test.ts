/*
 * Takes the page for requesting a work location through a browser, against a simulated server and
 * a fake device. Most tests start from one opener that fixes the clock and opens the request form,
 * then choose a place by typing coordinates, searching or reading the position. Failures are set
 * on the suite before the step that meets them, and what was sent is read back from it.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { session } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { requestsOf } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

/**
 * The fixed clock makes 17 March 2026 today, on which the date check further down relies. The app
 * is handed back for tests that need its suite.
 */
const open = async () => {
  const app = await openApp({ as: 'E1001', route: 'changeLocation', now: '2026-03-17T08:56:00' })
  await button('Request a work location').click()
  return app
}

test('the keyboard goes on to the choice of the place', async () => {
  await open()
  await userEvent.tab()
  await expect.element(page.getByRole('combobox', { name: 'Search an address' })).toHaveFocus()
})

test('takes typed coordinates, once they are numbers', async () => {
  await open()
  // Blanks count as nothing typed, which has another message than text that is no number, as
  // "north" below.
  await page.getByLabelText('Latitude').fill('  ')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('Please enter proper latitude')).toBeVisible()
  await button('Ok').click()
  await page.getByLabelText('Latitude').fill('north')
  // Both fields are checked in one go, so the wrong latitude and the empty longitude are told
  // together.
  await button('Show these coordinates').click()
  await expect.element(page.getByText('Please enter valid latitude')).toBeVisible()
  await expect.element(page.getByText('Please provide longitude')).toBeVisible()
  await page.getByLabelText('Latitude').fill('19.07')
  await page.getByLabelText('Longitude').fill('72.87')
  await button('Show these coordinates').click()
  await expect.element(page.getByText('Bandra Kurla Complex, Mumbai 400051')).toBeVisible()

  // Typed, but not shown before going on.
  await page.getByLabelText('Latitude').fill('12.97')
  // Next has to read the fields itself. If it kept the place shown before, the dialog would still
  // name the address in Mumbai.
  await page.getByLabelText('Longitude').fill('77.59')
  await button('Next').click()
  await expect.element(page.getByRole('dialog').getByText('MG Road, Bengaluru 560001')).toBeVisible()
})

test('asks for a place that was searched, and shows it as pending', async () => {
  const { suite } = await open()
  // Without a chosen place, Next must tell what is missing instead of opening the form.
  await button('Next').click()
  await expect.element(page.getByText('Select location from map or search in text box first.')).toBeVisible()
  await button('Ok').click()

  await page.getByRole('combobox', { name: 'Search an address' }).fill('nashik')
  await page.getByRole('option', { name: /Nashik/ }).click()
  await button('Next').click()
  await page.getByRole('switch', { name: 'Only for a limited time' }).click()
  // Two wrong values go into one attempt: a radius of 0 and a day before the fixed today.
  await page.getByLabelText('Radius in metres').fill('0')
  await page.getByLabelText('From').fill('2019-01-01')
  await button('Send request').click()
  await expect.element(page.getByText('Please choose today or a later day')).toBeVisible()
  await page.getByLabelText('From').fill('2026-03-17')
  // Correcting the date leaves this complaint standing, so 0 counts as no radius at all.
  await expect.element(page.getByText('Please enter the metres')).toBeVisible()
  await page.getByLabelText('To').fill('2026-04-30')
  await page.getByLabelText('Radius in metres').fill('150')
  // The place may be looked at once more.
  await button('Close').click()
  // Nothing is filled in again after this, yet the request below carries the dates and the radius
  // of 150. Closing the form must therefore keep them.
  await button('Next').click()
  // The server takes the request but its answer gets lost, so the entry has to appear without one.
  suite.trouble('raiseLocationRequest', { isLost: true })
  // Submitting the form directly, twice in a row, leaves no time for a button to be disabled in
  // between. Only one request may reach the server.
  const form = button('Send request').element().closest('form')!
  form.requestSubmit()
  form.requestSubmit()

  await page.getByRole('button', { name: /Existing locations/ }).click()
  // Locations in force come first and counting starts at 0, so the new request is second, behind
  // the one that is approved.
  await expect.element(page.getByRole('listitem').nth(1)).toHaveTextContent(/Nashik.*30 Apr 2026.*Pending/)
  expect(suite.asked('raiseLocationRequest')).toHaveLength(1)
  // The newest request is the last one. Its coordinates come from the search result that was
  // picked, as none were typed.
  expect(requestsOf(suite.company('DEMO')).at(-1)).toMatchObject({
    employee: 'E1001',
    module: 'GeoConfig',
    approvers: ['M1001'],
    from: '2026-03-17',
    to: '2026-04-30',
    details: { latitude: 19.9975, longitude: 73.7898, radius: 150 },
  })
})

test('a request that is not sent waits with its place, and leaves nothing to the next one', async () => {
  const { suite } = await open()
  const remark = page.getByLabelText('Remarks')
  // Picks a place and goes on to the form. The option is matched without regard to case, so
  // "nashik" finds "Nashik".
  const choosePlace = async (name: string) => {
    await page.getByRole('combobox', { name: 'Search an address' }).fill(name)
    await page.getByRole('option', { name: new RegExp(name, 'i') }).click()
    await button('Next').click()
  }
  await choosePlace('nashik')
  await remark.fill('Three weeks at the customer')
  // The same suite is passed on, so the server side stays as it was. No place is chosen after
  // this, so both the remark and the place must have been kept by the app.
  await startAgain({ as: 'E1001', route: 'changeLocation', suite })
  await button('Next').click()
  await expect.element(remark).toHaveValue('Three weeks at the customer')
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Nashik')
  await button('Close', page.getByRole('dialog')).click()
  // Leaving the page with an unsent request raises a question. Keep stays here, with the place
  // still chosen.
  navigate('home')
  await button('Keep').click()
  await button('Next').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Nashik')
  await button('Close', page.getByRole('dialog')).click()
  // Only Discard drops the draft. The same place is then chosen again, so a remark left over from
  // before would show.
  await button('Cancel').click()
  await button('Discard').click()
  await button('Request a work location').click()
  await choosePlace('nashik')
  await expect.element(remark).toHaveValue('')
})

test('reads the position up to three times, until it is accurate', async () => {
  await open()
  // An accuracy of 50 is not good enough, so all three readings are used up; the last one is taken
  // nevertheless.
  fakeDevice.position = { latitude: 12.9716, longitude: 77.5946, accuracy: 50 }
  await button('Where I am now').click()
  await expect.element(page.getByText('MG Road, Bengaluru 560001')).toBeVisible()
  expect(fakeDevice.readings).toBe(3)

  session.gKey = 'maps-key'
  // The session is shared, so the key is removed again or later tests would get their addresses
  // the other way.
  onTestFinished(() => {
    session.gKey = undefined
  })
  // An accuracy of 39 is enough at once: one reading more, from 3 to 4.
  fakeDevice.position = { latitude: 12.97, longitude: 77.59, accuracy: 39 }
  await button('Where I am now').click()
  await expect.element(page.getByText('Around 12.97,77.59')).toBeVisible()
  expect(fakeDevice.readings).toBe(4)

  // Readings that time out are repeated too, so the count rises by three, from 4 to 7, before the
  // failure is told.
  fakeDevice.position = 'timeout'
  await button('Where I am now').click()
  await sees('Unable to get your current location')
  expect(fakeDevice.readings).toBe(7)
})

test('locations that did not load are not shown as none', async () => {
  // Set before the app opens, since the page loads the locations at its start. The high count
  // keeps the call failing through repeats until the trouble is lifted below.
  const prepare = (suite: Suite) => suite.trouble('getAssignedLocations', { status: 500, times: 99 })
  const { suite } = await openApp({ as: 'E1001', route: 'changeLocation', prepare })
  await expect.element(page.getByText('Your locations did not load')).toBeVisible()
  await page.getByRole('button', { name: /Existing locations/ }).click()
  const retry = page.getByRole('dialog').getByRole('button', { name: 'Retry' })
  await expect.element(retry).toBeVisible()
  suite.trouble('getAssignedLocations', { times: 0 })
  await retry.click()
  await expect.element(page.getByRole('listitem').first()).toHaveTextContent('Approved')
})
