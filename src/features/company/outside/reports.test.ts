import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'

test('opens the pages of the first report, of which none is a step for "back"', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'powerBiReports' })
  const shown = () => new URL(document.querySelector('iframe')!.src).searchParams.get('pageName')
  const tabs = page.getByRole('tablist', { name: 'Pages' }).getByRole('tab')
  await expect.element(tabs.first()).toHaveAttribute('aria-selected', 'true')
  const first = shown()
  const loaded = () =>
    expect
      .poll(() => {
        const { URL, readyState } = document.querySelector('iframe')!.contentDocument!
        return readyState === 'complete' && URL.includes(shown()!)
      })
      .toBe(true)
  await loaded()
  const steps = history.length
  await tabs.last().click()
  await expect.element(tabs.last()).toHaveAttribute('aria-selected', 'true')
  expect(shown()).not.toBe(first)
  await loaded()
  expect(history).toHaveLength(steps)
  expect(suite.asked('getPowerBiReports')).toHaveLength(1)
})
