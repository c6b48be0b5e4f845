/*
 * Checks that screens are told apart by their file names, that a feature's pages are fetched
 * before they are opened, and that code which a slow network delivers late still gets used.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { insistOnCode } from './popups'
import { pathsByName } from './screenNames'
import { loadedScreen } from './screens'

test('two screens of one name are refused, naming both files', () => {
  // All of the file name but `.ts` counts, so `list.page`, `list.second.page` and `list.popup` are
  // three screens.
  expect(pathsByName(['a/list.page.ts', 'a/list.second.page.ts', 'b/list.popup.ts']).size).toBe(3)
  expect(() => pathsByName(['a/list.page.ts', 'b/list.page.ts'])).toThrow('a/list.page.ts and b/list.page.ts')
})

test("a feature's first page fetches its other pages ahead", async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  await expect.poll(() => loadedScreen('page', 'deviceMapping'), { timeout: 60_000 }).toBeDefined()
})

test('code that a stalled network holds back is given up after half a minute, and opens once it comes after all', async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  // From here on the half minute passes only as the test advances it, without a real wait.
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let arrive = (_: string) => {}
  const code = new Promise<string>(resolve => {
    arrive = resolve
  })
  const given = insistOnCode(() => code)
  await vi.advanceTimersByTimeAsync(30_000)
  const question = page.getByRole('alertdialog', { name: 'This page did not load' })
  await expect.element(question).toBeVisible()
  arrive('code')
  // Giving up has not settled `given`: the same promise still takes the late code.
  expect(await given).toBe('code')
  await expect.element(question).not.toBeInTheDocument()
})
