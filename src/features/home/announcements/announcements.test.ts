/*
 * Checks the announcements on the home page in the running app, against a simulated server. Most
 * tests change the company's list in the prepare step, before the app opens, and then look at what
 * the region or its popup shows. They cover opening documents and embedded pages, pasted
 * formatting, dates, an empty list and class names that clash with the app's.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { alert } from '#frame/popups'
import { setDarkMode } from '#session/theme'
import { announcementsOf } from '#suite/home/announcements'
import { barriers } from '#tests/barriers'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'

beforeEach(longScreen)

/**
 * A locator searches anew at each use, so one constant serves every test although each opens the
 * app afresh.
 */
const announcements = page.getByRole('region', { name: 'Announcements' })

test('shows the newest, all on request, and opens one with its documents', async () => {
  await openApp({ as: 'E1001' })
  await expect.element(announcements.getByText('Free health check on Saturday')).toBeVisible()
  // This count is taken at once, without waiting. It means something only because the line before
  // has waited for the list to appear.
  expect(announcements.getByText('Canteen: new menu', { exact: false }).elements()).toHaveLength(0)
  await announcements.getByRole('button', { name: 'See all' }).click()
  await expect.element(announcements.getByText('Canteen: new menu from Monday')).toBeVisible()

  await announcements.getByText('Send your tax proofs', { exact: false }).click()
  const popup = page.getByRole('dialog', { name: 'Company Announcement' })
  await expect.element(popup.getByText('rent receipts for the whole year')).toBeVisible()
  await popup.getByRole('button', { name: 'Circular #12 - Form 12BB.pdf View' }).click()
  await expect.element(page.getByRole('dialog', { name: 'Circular #12 - Form 12BB.pdf' })).toBeVisible()
})

test('an iPhone opens the page that an announcement shows', async () => {
  // The last line compares the whole list of opened addresses, so the fake device has to start
  // afresh.
  fakeDevice.reset()
  await openApp({
    as: 'E1001',
    // Put at the front, the announcement is within reach without "See all".
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).unshift({
        notificationDetail: 'Watch the town hall',
        notificationDesc: '<iframe src="//video.example/1"></iframe>',
      }),
  })
  // Set after the app has opened, so the platform must still count at the time of the click.
  fakeDevice.become('iOS')
  await announcements.getByText('Watch the town hall').click()
  // The frame's address has no scheme, and the app is expected to open it with https. Polling
  // allows for an opening that comes a moment after the click.
  await expect.poll(() => fakeDevice.opened).toEqual(['https://video.example/1'])
})

/** As word processors and mail programs write it. */
const pasted = `
  <p class="MsoNormal"><span style="font-size:11.0pt;color:black">The clinic checks blood pressure.</span></p>
  <p><span style="background:white">Nobody needs an appointment.</span></p>
  <p style="color:white">Bring <span style="color:red">your card</span>,
    <span style="background:yellow;mso-highlight:yellow">the blue one</span>.</p>
  <table border="1" width="605" style="width:453.6pt">
    <tr bgcolor="#1F3864" style="color:white"><td width="302">Harbour</td><td width="302">Fare</td></tr>
    <tr><td>Nauvo</td><td>12,345</td></tr>
  </table>
  <table width="640"><tr><td style="font-size:1px"><font color="ffff00" size="7">Huge</font></td></tr></table>
  <div style="width:900px;white-space:nowrap">A line that its sender saw on one wide screen, from its beginning to its end.</div>`

// The sample mixes fixed text colours, backgrounds, tiny and huge fonts, and widths of up to
// 900px, any of which could make it unreadable or too wide.
test('a pasted text can be read in light and in dark, and fits the screen', async () => {
  await openApp({
    as: 'E1001',
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).unshift({
        notificationDetail: 'Ferry',
        notificationDesc: pasted,
      }),
  })
  await announcements.getByText('Ferry').click()
  // Waits for a cell of the table, so that the checks below run on the drawn text.
  await expect.element(page.getByText('12,345')).toBeVisible()
  // Both modes are tried on the same open popup, dark first, so the test ends in light.
  for (const isDark of [true, false]) {
    setDarkMode(isDark)
    expect(await barriers()).toEqual([])
  }
  const box = document.querySelector('.rich-text')!
  // A scrollWidth above the clientWidth would mean that content sticks out sideways. The tables
  // are measured as well, since one could overflow within itself while the box around it still
  // fits.
  for (const part of [box, ...box.querySelectorAll('table')]) expect(part.scrollWidth).toBe(part.clientWidth)
})

test('reads a date with slashes day first', async () => {
  await openApp({
    as: 'E1001',
    // Replaces up to 99 entries with this one. Its keys begin with a capital, unlike those in the
    // other tests, so the row has to be read in that spelling too.
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).splice(0, 99, {
        NotificationDetail: 'Audit',
        StartDate: '05/03/2024',
      }),
  })
  // Month first, the same text would give 3 May.
  await expect.element(announcements.getByRole('button', { name: /^Audit/ })).toHaveTextContent('5 Mar 2024')
})

test('gives no sign where there is nothing to announce', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    // Removes every entry, so the server answers with an empty list.
    prepare: suite => announcementsOf(suite.company('DEMO')).splice(0),
  })
  // Waits for the request first. Without this, the region would be absent simply because nothing
  // had been asked yet, and the next line would prove nothing.
  await expect.poll(() => suite.asked('getCompanyAnnouncements')).toHaveLength(1)
  await expect.element(announcements).not.toBeInTheDocument()
})

test("a text that uses the app's own class names locks nothing", async () => {
  await openApp({
    as: 'E1001',
    // The class name "layer" in the text is one that the app uses itself, so a search by class
    // could take this element for one of its own.
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).unshift({
        notificationDetail: 'Pasted',
        notificationDesc: '<div class="layer">From a PDF</div>',
      }),
  })
  await announcements.getByText('Pasted').click()
  await expect.element(page.getByText('From a PDF')).toBeInTheDocument()
  // Raised while the announcement is still open, so that two popups lie on top of each other.
  alert({ title: 'Meanwhile' })
  // The click goes through only if the alert can be operated above the announcement.
  await page.getByRole('alertdialog').getByRole('button').click({ timeout: 60_000 })
  // With the alert gone, the announcement beneath must be usable again and close as usual.
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
