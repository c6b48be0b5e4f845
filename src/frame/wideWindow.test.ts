/*
 * Measures the opened app in a real browser window, by the boxes of its elements rather than by
 * its styles. Both tests set the size before the app opens, and put 390 by 844 back afterwards so
 * that later tests don't inherit a wide window.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openApp } from '#tests/openApp'

test.each([1200, 720])(
  'a mouse reaches each category in a window of %i px, and no bar covers what the Tab key reaches',
  async width => {
    await page.viewport(width, 600)
    onTestFinished(() => page.viewport(390, 844))
    await openApp({ as: 'M1001', route: 'approvals' })
    const chips = page.getByRole('button', { name: /^(All Actions|Leaves|Shift Roster) \d/ })
    await expect.element(chips.last()).toBeVisible()
    const { right } = chips.last().element().closest('main')!.getBoundingClientRect()
    expect(Math.max(...chips.elements().map(chip => chip.getBoundingClientRect().right))).toBeLessThan(right)

    const covered: string[] = []
    for (let presses = 0; presses < 40; presses++) {
      await userEvent.tab()
      const own = document.activeElement!
      const { left, width, bottom } = own.getBoundingClientRect()
      // Near the lower edge a bar at the bottom would cover it first: left 100, width 80 and
      // bottom 590 give the point (140, 586). Outside the window this is null, which counts as
      // covered too.
      const top = document.elementFromPoint(left + width / 2, bottom - 4)
      if (!own.contains(top)) covered.push(own.outerHTML)
    }
    expect(covered).toEqual([])
  },
)

test('a short page begins below the header of a wide window', async () => {
  await page.viewport(1200, 800)
  onTestFinished(() => page.viewport(390, 844))
  await openApp({ as: 'E1001', route: 'changePassword' })
  const main = page.getByRole('main')
  await expect.element(page.getByRole('link', { name: 'Home' })).toBeVisible()
  expect(main.element().getBoundingClientRect().top).toBeLessThan(100)
})
