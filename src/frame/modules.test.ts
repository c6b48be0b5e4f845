/*
 * Waits for three feature loaders, then checks that a page of each counts as built and its loaded
 * screen can be read without waiting.
 */
import { expect, test } from 'vitest'
import { modules } from './modules'
import { isBuilt, loadedScreen } from './screens'

test("a feature's pages are here when its loader has settled", async () => {
  await Promise.all([modules.HolidayListModule(), modules.powerBi(), modules.hrPolicy()])
  for (const page of ['holidayList', 'powerBiReports', 'hrHandbook'])
    expect([page, isBuilt('page', page), !!loadedScreen('page', page)]).toEqual([page, true, true])
})
