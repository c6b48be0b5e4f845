import { expect, test } from 'vitest'
import { modules } from './modules'
import { loadedScreen } from './screens'

test("a feature's pages are here when its loader has settled", async () => {
  expect(loadedScreen('page', 'holidayList')).toBeUndefined()
  await modules.HolidayListModule()
  expect(loadedScreen('page', 'holidayList')).toBeDefined()
})
