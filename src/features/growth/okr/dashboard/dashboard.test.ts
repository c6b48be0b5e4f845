/*
 * Walks through the OKR dashboard and the pages it opens in a browser, then checks the rules for
 * quarters and averages by themselves. The suite returned by openOkrs answers the requests and
 * remembers them, so a test can compare the dates asked for with the quarter on show.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn } from '#tests/comeBack'
import { choose, isAt, isTold, openOkrs, quickAction } from '#tests/okrWalks'
import { button, card, sees, tab } from '#tests/taps'
import { averageOf, currentQuarter, quarters } from '../rules'

test('lists each kind for the chosen quarter, which lasts across tabs and pages', async () => {
  const { suite } = await openOkrs('E1001')
  await expect.element(page.getByRole('region', { name: 'Average score' })).toHaveTextContent('39%')
  expect(suite.last('getMyOKRs')).toEqual({ From: '2026-10-01', To: '2026-12-31' })
  // Five is where the dashboard cuts its list; View more opens the page that shows all of them.
  expect(page.getByRole('article').elements()).toHaveLength(5)
  await button('About the average score').click()
  await isTold('Average score is calculated by averaging progress of all OKRs')
  await button('View more').click()
  await expect.element(card('Try the new scheduling tool')).toHaveTextContent('Dropped')
  await button('Back').click()

  // From here on this quarter has to hold: across the tabs, after a failed request and on the full
  // page, whose request is checked at the end.
  await choose('Period', 'Q1 · Apr – Jun 2026')
  await sees('No OKRs in this period')
  await tab('Organization').click()
  await expect.element(card('Be the most reliable supplier')).toBeVisible()
  expect(card('Prepare the second plant').query()).toBeNull()
  suite.trouble('getMyTeamOKRs', { status: 500 })
  await tab('Team').click()
  await button('Retry').click()
  await expect.element(card('Run the looms without surprises')).toHaveTextContent('Production')
  await quickAction('View more')
  await sees('No OKRs in this period')
  expect(suite.last('getMyOKRs')).toEqual({ From: '2026-04-01', To: '2026-06-30' })
})

test('a new quarter takes the place of the one before, unless the user chose that', async () => {
  // It is 06:00 UTC on the last day of a quarter. Coming back after 24 * 60 minutes makes it 1
  // January 2027, and the period has to move on by itself.
  const { suite } = await openOkrs('E1001', { now: '2026-12-31T06:00Z' })
  await untilCalm(suite)
  await keepSignedIn(suite)
  await comeBack(suite, 24 * 60)
  await expect.element(page.getByLabelText('Period')).toHaveValue('2027-01-01')
  await expect.poll(() => suite.last('getMyOKRs')).toEqual({ From: '2027-01-01', To: '2027-03-31' })
  // The older quarter is now the user's own choice, so another day away must leave it in place.
  await choose('Period', 'Q3 · Oct – Dec 2026')
  await comeBack(suite, 24 * 60)
  await expect.element(page.getByLabelText('Period')).toHaveValue('2026-10-01')
})

test('shows the activities in a tab and on a page, or says that there are none', async () => {
  const { suite } = await openOkrs('E1001')
  await tab('Activities').click()
  await sees('Checked in at 10%')
  // This activity lies beyond the first five, so the tab leaves it out and the full page shows it.
  expect(page.getByText('Log every stop', { exact: false }).query()).toBeNull()
  await button('View more').click()
  await sees('Log every stop')

  // E1003 has no activities, so the quick action tells that and stays on the dashboard instead of
  // opening an empty page.
  await openOkrs('E1003', { suite })
  await quickAction('Activities')
  await isTold('No activities found.')
  await isAt('okrDashboard')
})

test('a page without what it needs leads to the dashboard', async () => {
  await openOkrs('E1001')
  // These pages work on something handed over beforehand. Opened by address alone they have
  // nothing to show, so each must give way to the dashboard.
  for (const address of [
    'okrCard',
    'okrActivities',
    'okrObjectiveDetails',
    'createKraLayout',
    'okrCheckInLayout',
    'okrCommentsLayout',
    'okrTeamMembers',
    'addTeam',
    'addTeamMember',
  ] as const) {
    navigate(address)
    await isAt('okrDashboard')
    // Waits until the dashboard is really drawn before the next address is tried.
    await expect.element(tab('Mine')).toBeVisible()
  }
})

test('the periods are the quarters of three financial years', () => {
  // 29 February 2024 lies in the financial year from April 2023 to March 2024. With the year
  // before and the year after, that makes twelve quarters, from 2022-04-01 to 2025-03-31.
  const all = quarters('2024-02-29')
  expect([all.length, all[0]!.fromDate, all[11]!.toDate]).toEqual([12, '2022-04-01', '2025-03-31'])
  // The year starts in April, so January to March is its fourth quarter. The last day of March
  // still belongs to it, and the day after opens a quarter that ends in June.
  expect(currentQuarter('2024-03-31')).toEqual({
    label: 'Q4 · Jan – Mar\u00a02024',
    fromDate: '2024-01-01',
    toDate: '2024-03-31',
  })
  expect(currentQuarter('2024-04-01').toDate).toBe('2024-06-30')
})

test('the average is a whole number', () => {
  // (0 + 25) / 2 is 12.5, which is rounded up.
  expect(averageOf([{ reviewedScore: 0 }, { reviewedScore: 25 }])).toBe(13)
})
