/*
 * Tests what the screens say when the company has no data for them yet. `prepare` empties or
 * refuses a reply before the app starts, so the page meets that state from its first request, and
 * the test looks for the words that explain it. One test instead compares whom a menu entry is
 * offered to.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { entryOf, isOffered } from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { showPopup } from '#frame/popups'
import { openApp } from './openApp'
import { sees } from './taps'

// The last two rows open the same popup and differ in the list that is emptied, so each list has
// to bring its own message.
test.each([
  ['getOutDoorData', 'outdoor types', () => showPopup('applyOutDoor', {})],
  ['getEncashmentTypes', 'kinds of encashment', () => launch('showLeaveEncashment')],
  ['socialWall/getCategoryList', 'categories', () => showPopup('socialWallCreatePopup')],
  ['elvora/getcatesubcate', 'categories', () => showPopup('elvoraCreatetick', { usertype: 'hrDesk' })],
  ['elvora/getpriorityMaster', 'priorities', () => showPopup('elvoraCreatetick', { usertype: 'hrDesk' })],
])('where %s has nothing to choose from, the form says whom to ask', async (key, what, open) => {
  await openApp({ as: 'E1010', route: 'holiday_list', prepare: suite => suite.alter(key, () => []) })
  open()
  // This entry leads to a page first; its form is one press further.
  if (key === 'getEncashmentTypes') {
    await sees('No leave paid out yet')
    await page.getByRole('button', { name: 'Apply Leave Encashment' }).click()
  }
  await sees(`No ${what} to choose from`)
})

test('whoever has no talent card reads so on the page', async () => {
  await openApp({
    as: 'E1010',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getTalentProfileData', { refuse: 'No data found', times: 99 }),
  })
  await launch('showTalentProfile')
  expect(location.hash).toBe('#talentProfile')
  await expect.element(page.getByRole('main').getByRole('heading', { name: 'No data found' })).toBeVisible()
})

test('the interview panel is offered to those whom its page lets in', async () => {
  for (const [as, isOnPanel] of [
    ['H1001', false],
    ['E1002', true],
  ] as const) {
    // Opening again logs the former person out and starts with a new demo company, so the second
    // case inherits nothing from the first.
    await openApp({ as, company: 'AMBRA' })
    await expect.poll(() => isOffered(entryOf('showInterviewPanel'))).toBe(isOnPanel)
  }
})

test('a kiosk that knows nobody yet is no failure', async () => {
  await openApp({
    as: 'H1001',
    route: 'biometricDashboard',
    prepare: suite => suite.trouble('biometricEmployeeList', { refuse: 'No data found', times: 9 }),
  })
  await sees('No employees yet')
})
