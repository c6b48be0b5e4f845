/*
 * Checks the tweets page: its paging, its video button, and what it shows when there are no
 * tweets, when the server refuses and when it fails.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { film } from '#suite/growth/learning/catalogue'
import { tweetsOf } from '#suite/home/tweets'
import { openApp } from '#tests/openApp'

const route = 'twitterNotifications'

test('shows the tweets page by page, all of one moment, and plays a video outside', async () => {
  // Clears the shared fake device, so that opened holds only this test's video.
  fakeDevice.reset()
  const { suite } = await openApp({ as: 'E1001', route })
  await expect.element(page.getByText(/solar power/).first()).toBeVisible()
  await page.getByRole('button', { name: 'Play video' }).first().click()
  expect(fakeDevice.opened).toEqual([film.address])
  await expect
    .poll(
      () => {
        // Scrolling to the last tweet brings the next page. The 23 tweets come as 10, 10 and 3.
        page.getByRole('article').last().element().scrollIntoView()
        return page.getByRole('article').elements().length
      },
      { timeout: 60_000 },
    )
    .toBe(23)
  const asked = suite.asked('tweets')
  expect(asked.map(({ body }) => body.PageIndex)).toEqual([1, 2, 3])
  // One distinct Date among three requests means that all pages were asked for as of the same
  // moment.
  expect(new Set(asked.map(({ body }) => body.Date)).size).toBe(1)
})

test('tells why there are none', async () => {
  // Here splice(0) empties the suite's own array in place before the app asks for it.
  await openApp({ as: 'E1001', route, prepare: suite => tweetsOf(suite.company('DEMO')).splice(0) })
  await expect.element(page.getByText('No tweets yet')).toBeVisible()
  await openApp({
    as: 'E1001',
    route,
    prepare: suite => suite.trouble('tweets', { refuse: 'The feed opens on Monday.' }),
  })
  await expect.element(page.getByText('The feed opens on Monday.')).toBeVisible()
  await openApp({ as: 'E1001', route, prepare: suite => suite.trouble('tweets', { status: 500 }) })
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect.element(page.getByText(/solar power/).first()).toBeVisible()
})
