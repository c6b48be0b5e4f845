import { expect, test } from 'vitest'
import { openApp } from '#tests/openApp'
import { pathsByName } from './screenNames'
import { loadedScreen } from './screens'

test('two screens of one name are refused, naming both files', () => {
  expect(pathsByName(['a/list.page.ts', 'a/list.second.page.ts', 'b/list.popup.ts']).size).toBe(3)
  expect(() => pathsByName(['a/list.page.ts', 'b/list.page.ts'])).toThrow('a/list.page.ts and b/list.page.ts')
})

test("a feature's first page fetches its other pages ahead", async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  await expect.poll(() => loadedScreen('page', 'deviceMapping'), { timeout: 15_000 }).toBeDefined()
})
