/*
 * Drives the award pages in a browser and checks both what a user sees and what the server was
 * asked. Each test opens the app at one route, then taps, types and waits for the page to follow.
 * Some first make the frequency call fail or refuse, and some read the recorded requests from the
 * suite afterwards.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, sees, tab } from '#tests/taps'

const title = page.getByRole('heading', { level: 1 })

test('all awards lead by frequency and search to an award, a cycle and its own nominees', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'rnrAllAward' })
  await button('Monthly').click()
  await scrollTo(button(/^Volunteer of the month/))
  // A monthly award has been found by now; on a list still loading, this absence would prove
  // nothing.
  await expect.element(button(/of the year/)).not.toBeInTheDocument()
  // The second tap lifts the frequency, without which the search could not find a yearly award
  // next.
  await button('Monthly').click()
  await page.getByLabelText('Search awards').fill('k')
  await expect.element(button(/^Kaizen of the year/)).toBeVisible()
  // Neither the lifted frequency nor the unused dates may reach the server with a value. A single
  // letter is enough to search here.
  expect(suite.last('rnrGetAllAwardsApi')).toEqual({ FilterText: 'k', PageIndex: '1', PageSize: '10' })

  await button(/^Kaizen of the month/).click()
  await expect.element(title).toHaveTextContent('Kaizen of the month')
  await tab('Cycles').click()
  await (await scrollTo(button(/^December 2025/))).click()
  await expect.element(title).toHaveTextContent('December 2025')
  // Matches a nominee's row by the code in brackets; its tap leads back to the award, as the title
  // shows.
  await button(/\(E10\d\d\)/).click()
  await expect.element(title).toHaveTextContent('Kaizen of the month')
})

test('an award without a name and a cycle without a date have titles of their own', async () => {
  await openApp({ as: 'E1001', route: 'rnrAllAward' })
  await button('Yearly').click()
  await (await scrollTo(button(/^Award Yearly/))).click()
  // The details page sets a title only from an award's name, so its own title stays here.
  await expect.element(title).toHaveTextContent('Award Details')
  await tab('Cycles').click()
  await button(/^Award nominees/).click()
  // Without a start date, cycleName gives this text to both the row and the next page's title.
  await expect.element(title).toHaveTextContent('Award nominees')
})

test('the wall narrows by dates, refuses reversed ones, and stands without its frequencies', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'rnrAwardWinners',
    // Only the frequencies fail, and the winners must still load.
    prepare: suite => suite.trouble('rnrGetFrequencyMasterApi', { status: 500 }),
  })
  await sees('The frequencies did not load')
  await button('Dates').click()
  // A start without an end is in order, so it narrows the list at once.
  await page.getByLabelText('From').fill('2026-12-01')
  await sees('No winners found')
  await page.getByLabelText('To').fill('2026-11-01')
  await sees('The start date cannot be after the end date.')
  // The reversed pair stays out of the query, and the last request still has the start date alone.
  expect(suite.last('rnrGetAllWinnersApi').ToDate).toBeUndefined()
  // Closing the filter also clears its dates, which brings the winners back.
  await button('Dates').click()
  await sees('Mentor of the month')
})

test('a company without frequencies sees no fault, and is asked again the next time', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'rnrAllAward',
    // This refusal has to count as an empty list, not as a failed load.
    prepare: suite => suite.trouble('rnrGetFrequencyMasterApi', { refuse: 'No record found' }),
  })
  await expect.element(button(/^Excellence award/)).toBeVisible()
  await expect.element(button('Monthly')).not.toBeInTheDocument()
  expect(document.querySelector('main')!.textContent).not.toContain('did not load')
  navigate('rnrAwardWinners')
  await expect.element(button('Monthly')).toBeVisible()
  // Two requests, because the empty first answer was not taken as an answer to keep.
  expect(suite.asked('rnrGetFrequencyMasterApi')).toHaveLength(2)
})

test('there are no medallions yet', async () => {
  await openApp({ as: 'E1001', route: 'medallion' })
  await sees('There are no medallions yet')
})
