import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { alert } from '#frame/popups'
import { announcementsOf } from '#suite/home/announcements'
import { openApp } from '#tests/openApp'

const announcements = page.getByRole('region', { name: 'Announcements' })

test('shows the newest, all on request, and opens one with its documents', async () => {
  await openApp({ as: 'E1001' })
  await expect.element(announcements.getByText('Free health check on Saturday')).toBeVisible()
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
  fakeDevice.reset()
  await openApp({
    as: 'E1001',
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).unshift({
        notificationDetail: 'Watch the town hall',
        notificationDesc: '<iframe src="//video.example/1"></iframe>',
      }),
  })
  fakeDevice.become('iOS')
  await announcements.getByText('Watch the town hall').click()
  await expect.poll(() => fakeDevice.opened).toEqual(['https://video.example/1'])
})

test('reads a date with slashes day first', async () => {
  await openApp({
    as: 'E1001',
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).splice(0, 99, {
        NotificationDetail: 'Audit',
        StartDate: '05/03/2024',
      }),
  })
  await expect.element(announcements.getByRole('button', { name: /^Audit/ })).toHaveTextContent('5 Mar 2024')
})

test('gives no sign where there is nothing to announce', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => announcementsOf(suite.company('DEMO')).splice(0),
  })
  await expect.poll(() => suite.asked('getCompanyAnnouncements')).toHaveLength(1)
  await expect.element(announcements).not.toBeInTheDocument()
})

test("a text that uses the app's own class names locks nothing", async () => {
  await openApp({
    as: 'E1001',
    prepare: suite =>
      announcementsOf(suite.company('DEMO')).unshift({
        notificationDetail: 'Pasted',
        notificationDesc: '<div class="layer">From a PDF</div>',
      }),
  })
  await announcements.getByText('Pasted').click()
  await expect.element(page.getByText('From a PDF')).toBeInTheDocument()
  alert({ title: 'Meanwhile' })
  await page.getByRole('alertdialog').getByRole('button').click({ timeout: 60_000 })
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
