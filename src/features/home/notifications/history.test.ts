/*
 * Runs the app as several employees and checks their notifications: paging and searching the
 * history, the number on the bell, remarks shown as plain text, and the notices that decisions
 * bring. Each test opens the app with a suite whose data it can prepare or change. Where a
 * decision is needed, the test looks up the request in the company's data and calls decide.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { decide, requestsOf } from '#suite/requests'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { notificationsPageSize } from './history.server'

const route = 'notificationsHistoryList'
/**
 * Finds notifications by words in their texts, so nth counts only those that contain one of them.
 */
const rows = page.getByRole('button', { name: /Bus 4|payslip|Safety|regularize|Canteen/i })
/**
 * Case matters here: the dialog's button Payslips, with its capital, does not match.
 */
const paySlip = page.getByRole('button', { name: /payslip/ }).first()

test('pages through the past, finds a word, and shows all again', async () => {
  const { suite } = await openApp({ as: 'E1005', route })
  // Since nth counts from 0, a page size of 10 makes this the eleventh row, which needs the second
  // page.
  await scrollTo(rows.nth(notificationsPageSize))
  const search = page.getByLabelText('Search notifications')
  await search.fill('canteen')
  // Unlike submit, requestSubmit fires the submit event that the page's code can listen to.
  await search.element().closest('form')!.requestSubmit()
  // Waiting for the payslip to go keeps the old list from being taken for the result.
  await expect.element(paySlip).not.toBeInTheDocument()
  await expect.element(rows.first()).toHaveTextContent('Canteen')
  // The search starts again at page 1, although page 2 had been read before.
  expect(suite.last('getNotificationHistory')).toMatchObject({ pageIndex: '1', searchText: 'canteen' })
  await page.getByRole('button', { name: 'Clear' }).click()
  await scrollTo(paySlip)
})

test('the bell counts what is new, until one is opened or all are marked as read', async () => {
  await openApp({ as: 'E1005', now: '2026-12-01T15:00:00' })
  const bell = page.getByRole('banner').getByRole('button', { name: /^Notifications/ })
  await expect.element(bell).toHaveAccessibleName('Notifications, 2')
  await bell.click()
  await rows.first().click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Open Payslips to read or save it.')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  // Opening marks just the one notification: the first row loses its badge and the second keeps
  // it, so the bell goes from 2 to 1.
  await expect.element(rows.first()).not.toHaveTextContent('New')
  await expect.element(rows.nth(1)).toHaveTextContent('New')
  navigate('home')
  await expect.element(bell).toHaveAccessibleName('Notifications, 1')
  await bell.click()
  await page.getByRole('button', { name: 'Mark all as read' }).click()
  await expect.element(page.getByText('New')).not.toBeInTheDocument()
  // It leads where it sends the user.
  await rows.first().click()
  await page.getByRole('dialog').getByRole('button', { name: 'Payslips' }).click()
  await expect.element(page.getByRole('heading', { name: 'Payslips' })).toBeVisible()
  // The text has to equal the whole name, so this also proves that no number is left.
  await expect.element(bell).toHaveAccessibleName('Notifications')
})

test('a remark is shown as it was typed, and its words lead nowhere', async () => {
  // Holds what could be mistaken for markup, a lone less-than sign, and the name of a menu entry.
  const message =
    'Leave it to Deepa <deepa@demo.example>, if x<y then no. Go by your Travel History. <img src="https://evil.example/who.png">'
  await openApp({
    as: 'E1005',
    route,
    prepare: suite =>
      suite.alter('getNotificationHistory', () => [
        { id: 1, title: 'Rejected: R&amp;D trip', message, createdDate: suite.now(), isRead: true },
      ]),
  })
  await page.getByRole('button', { name: /^Rejected: R&D trip/ }).click()
  await expect.element(page.getByRole('dialog').getByRole('paragraph')).toHaveTextContent(message)
  // The locator must match a single button, so a second one made from the words Travel History
  // would fail here.
  await expect.element(page.getByRole('dialog').getByRole('button')).toHaveAccessibleName('Close')
})

test('a decision is new and of its own moment, and whoever agreed hears that it was cancelled', async () => {
  const { suite } = await openApp({ as: 'E1001', route, now: '2026-12-28T09:00:00' })
  // With the old ones read, a New further down can only come from the decision.
  await page.getByRole('button', { name: 'Mark all as read' }).click()
  await expect.element(page.getByText('New')).not.toBeInTheDocument()

  const company = suite.company('DEMO')
  // Takes the last pending leave request of this employee.
  const { id } = requestsOf(company).findLast(
    ({ employee, module, status }) => employee === 'E1001' && module === 'LMS' && status === 'Pending',
  )!
  // The decision falls two minutes before the app is opened again, so 8:50 in the row is its own
  // time and not that of looking.
  suite.setTime(Date.parse('2026-12-29T08:50:00'))
  decide(company, id, { status: 'Approved', by: 'M1001' })
  await openApp({ as: 'E1001', route, suite, now: '2026-12-29T08:52:00' })
  const approved = page.getByRole('button', { name: /^Approved: Casual Leave/ })
  await expect.element(approved.first()).toHaveTextContent(/New/)
  // The \s also accepts a no-break space before am.
  await expect.element(approved.first()).toHaveTextContent(/Today, 8:50\sam/)

  decide(company, id, { status: 'Cancelled', by: 'E1001' })
  // The same suite is passed on, so the manager who approved sees what the employee has cancelled.
  await openApp({ as: 'M1001', route, suite, now: '2026-12-29T09:00:00' })
  await page.getByRole('button', { name: /^Cancelled by Priya Nair: Casual Leave/ }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('No reason was given.')
})

test('the notice of an approved claim names its days, and leads to what was granted', async () => {
  await openApp({
    as: 'E1009',
    company: 'AMBRA',
    route,
    // The claim is approved before the app opens, so its notice is there from the first request.
    prepare(suite) {
      const company = suite.company('AMBRA')
      const { id } = requestsOf(company).find(({ details }) => details.requestId === '934')!
      decide(company, id, { status: 'Approved', by: 'M1001' })
    },
  })
  // The pattern wants two day numbers and a month, as in 3 and 4 Dec.
  await page.getByRole('button', { name: /^Approved: Out of Pocket .* \d+ and \d+ \w+/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Transaction History' }).click()
  await (await scrollTo(page.getByRole('button', { name: /^Out of Pocket .*Approved/ }))).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Claimed days')
})
