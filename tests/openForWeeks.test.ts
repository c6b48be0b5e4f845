import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import { addRequest, decide } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { untilCalm } from './calm'
import { comeBack, keepSignedIn } from './comeBack'
import { openApp } from './openApp'
import { button, field, sees } from './taps'

const moment = (time: string) => Date.parse(`${time}+05:30`)

/** The app stays open as it is, until this moment of the company's clock. */
const sleepUntil = (suite: Suite, time: string) => comeBack(suite, (moment(time) - Date.now()) / 60_000)

test('midnight, a month’s end and New Year pass while pages stay open', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: moment('2026-12-30T23:59:55') })
  onTestFinished(() => void vi.useRealTimers())
  const { suite } = await openApp({ as: 'E1001' })
  await keepSignedIn(suite)
  const company = suite.company('DEMO')
  const leave = (from: string) =>
    addRequest(company, {
      employee: 'E1001',
      module: 'LMS',
      subModule: 'LMS',
      applied: suite.now(),
      from,
      to: from,
      details: { name: 'Casual Leave' },
    })

  // Midnight passes before her eyes.
  await sees('Wednesday, 30 December')
  await sees('Good Evening')
  vi.setSystemTime(moment('2026-12-31T00:00:01'))
  await sees('Thursday, 31 December')
  await sees('Good Morning')

  // The calendar lies open over New Year, while her manager decides.
  const asked = leave('2027-01-20')
  navigate('my_swipes')
  await sees('December 2026')
  await untilCalm(suite)
  // The company's own day may begin some hours later, while the screen stays lit.
  leave('2026-12-31')
  vi.setSystemTime(moment('2026-12-31T01:05:00'))
  await expect.element(button(/^31 December, Casual Leave/)).toBeVisible()
  decide(company, asked.id, { status: 'Approved', by: 'M1001' })
  await sleepUntil(suite, '2027-01-01T08:55:00')
  await sees('January 2027')
  await expect.element(button('1 January, Holiday, New Year')).toHaveAttribute('aria-current', 'date')
  await expect.element(button('20 January, Casual Leave')).toBeVisible()

  // A month's end takes nothing of what is typed.
  navigate('appFeedback')
  const text = field('Describe your experience')
  await text.fill('The calendar is quick')
  await sleepUntil(suite, '2027-01-30T18:00:00')
  await expect.element(text).toHaveValue('The calendar is quick')
  await text.fill('')
  navigate('pay_slips')
  await sees('Net pay, December')
  await sleepUntil(suite, '2027-02-01T09:00:00')
  await sees('Net pay, January')

  // The manager's day, list and counts agree when he comes back, and when he taps the tab of the open page.
  await openApp({ as: 'M1001', route: 'team_attendance', suite })
  await keepSignedIn(suite, 'M1001')
  await sees('1 February 2027')
  await sleepUntil(suite, '2027-02-02T09:00:00')
  await sees('2 February 2027')
  navigate('home')
  const all = page.getByRole('link', { name: /^All \d+$/ })
  await expect.element(all).toBeVisible()
  const count = Number(all.element().textContent!.match(/\d+/))
  leave('2027-02-08')
  await page.getByRole('link', { name: /^Home/ }).click()
  await sees('Casual Leave, 8 February')
  await expect.element(all).toHaveTextContent(`All ${count + 1}`)
  leave('2027-02-09')
  navigate('approvals')
  await expect.element(button(`All Actions ${count + 2}`)).toBeVisible()
  leave('2027-02-10')
  await sleepUntil(suite, '2027-02-02T09:10:00')
  await expect.element(button(`All Actions ${count + 3}`)).toBeVisible()
  await expect.poll(() => header.value.pendingActions).toBe(count + 3)
})
