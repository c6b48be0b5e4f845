/*
 * Checks the learning section of the home page with a learning server and without one.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'

beforeEach(longScreen)

const widget = page.getByRole('region', { name: 'Learning' })

test("shows the learner's figures", async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // `nth` counts from 0, so this is the second figure, the one for courses in progress.
  await expect.element(widget.getByRole('definition').nth(1)).toHaveTextContent('1')
  expect(suite.last('dashboard_stats')).toMatchObject({ wsfunction: 'dashboard_stats' })
})

test('gives no sign where there is no learning server', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => suite.trouble('getLmsServerUrls', { refuse: '', times: 9 }),
  })
  await expect.poll(() => suite.asked('getLmsServerUrls').length).toBeGreaterThan(0)
  // Another section has to be visible first, or the missing widget could just be a page not yet
  // drawn.
  await expect.element(page.getByRole('region', { name: 'Announcements' })).toBeVisible()
  await expect.element(widget).not.toBeInTheDocument()
  // The figures are asked for only after the addresses have arrived.
  expect(suite.asked('dashboard_stats')).toHaveLength(0)
})
