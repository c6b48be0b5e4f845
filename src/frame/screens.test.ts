import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '#tests/openApp'
import { pathsByName } from './screenNames'
import { inTime, loadedScreen } from './screens'

test('two screens of one name are refused, naming both files', () => {
  expect(pathsByName(['a/list.page.ts', 'a/list.second.page.ts', 'b/list.popup.ts']).size).toBe(3)
  expect(() => pathsByName(['a/list.page.ts', 'b/list.page.ts'])).toThrow('a/list.page.ts and b/list.page.ts')
})

test("a feature's first page fetches its other pages ahead", async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  await expect.poll(() => loadedScreen('page', 'deviceMapping'), { timeout: 60_000 }).toBeDefined()
})

test('code that a stalled network holds back is given up after half a minute', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const given = inTime(new Promise(() => {})).catch(({ message }) => message)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await given).toBe('The code took too long')
})
