/*
 * Walks through the four edit popups in a browser page, with a suite that answers as the server. A
 * test opens a set through `edit`, changes fields and saves, then reads the position's card or a
 * tab of its details to see that the change arrived. The suite that comes with the opened app also
 * makes a request fail, alters an answer, shows the last request and gives the company's data, so
 * both what is sent and what follows from it can be checked.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { personOf } from '#suite/company'
import { leaveTypesOf } from '#suite/time/balances'
import { isOff } from '#suite/time/workDays'
import { startAgain } from '#tests/comeBack'
import { act, control, findHolder, openTree, pick, shownPosition } from '#tests/positionWalks'
import { button, sees, told } from '#tests/taps'

/**
 * Finds the holder in the tree and chooses the action whose title is `set`. The app is given back
 * for its suite, which some tests need afterwards.
 */
async function edit(set: string, code = 'E1003') {
  const app = await openTree()
  await findHolder(code)
  await act(set)
  return app
}

/**
 * The first Close answers the alert, the second closes the popup. No question about discarding
 * comes between them, as nothing was changed since the save.
 */
async function saveAndLeave() {
  await button('Save').click()
  await told('successfully saved', 'Close')
  await button('Close').click()
}

async function details(tab: string) {
  await act('Details')
  await page.getByRole('tab', { name: tab }).click()
  return page.getByRole('tabpanel')
}

test('the grades follow the designation, and the card follows the save', async () => {
  await edit('Edit position attributes')
  await expect.element(control('Grade')).toHaveValue('Grade E1')
  await pick('Designation', 'Quality Lead')
  // Quality Lead allows Grade E3 and E4 only, as the list below shows, so Grade E1 must not stay
  // behind.
  await expect.element(control('Grade')).toHaveValue('')
  // "Gr" fits the name of each grade, so the list is narrowed by the designation alone. The
  // pattern is anchored at both ends and would fail on a third grade.
  await control('Grade').fill('Gr')
  await expect.element(page.getByRole('listbox')).toHaveTextContent(/^Grade E3\s*Grade E4$/)
  await page.getByRole('option', { name: 'Grade E4' }).click()
  await button('Save').click()
  await told('successfully saved', 'Close')
  // A change after a save makes Close ask again. Keep leads back to the popup with Grade E3 still
  // chosen, and the second save must replace the Grade E4 of the first.
  await pick('Grade', 'Grade E3')
  await button('Close').click()
  await button('Keep').click()
  await saveAndLeave()
  await expect.element(shownPosition()).toHaveTextContent(/Quality Lead\s*Grade\s*Grade E3/)
})

test("a holder's own value is saved, and a cleared one is forgotten", async () => {
  await edit('Edit employee attributes', 'E1001')
  await expect.element(control('Grade')).toHaveValue('Grade E2')
  await control('Grade').fill('')
  await pick('Branch', 'Dadar')
  await saveAndLeave()
  // The holder's Grade E2 is gone, so the card shows Grade E1. In the details below, Branch has to
  // follow the heading directly, with no grade left among the holder's own values.
  await expect.element(shownPosition()).toHaveTextContent(/Grade E1.*Dadar/)
  await expect
    .element(await details('Attributes'))
    .toHaveTextContent(/Employee attributes\s*Branch\s*Dadar\s*Location/)
})

test("what was entered for a position waits for that, and is not taken for its holder's own", async () => {
  // Starts the app again with the same suite and without a save, so what shows up afterwards can
  // only be what was kept of the entry. Both forms have a Designation field, which is why a mix-up
  // between them would show.
  const again = async (set: string) => {
    await startAgain({ as: 'H1001', route: 'transfer', suite })
    await findHolder('E1001')
    await act(set)
  }
  const { suite } = await edit('Edit position attributes', 'E1001')
  await pick('Designation', 'Quality Lead')
  await again('Edit employee attributes')
  await expect.element(control('Designation')).toHaveValue('')
  await again('Edit position attributes')
  await expect.element(control('Designation')).toHaveValue('Quality Lead')
})

test('every approver shows at their level, and one is added', async () => {
  await edit('Edit approval path')
  // A module with sub-types has one group for each, named like "Claims: Travel"; the others go by
  // the module's name.
  const levels = (module: string) => page.getByRole('group', { name: module })
  await expect
    .element(levels('Leave'))
    .toHaveTextContent(/^Level 1\s*POS102-Sanjay Kulkarni\(M1001\)\s*Level 2\s*-\s*Level 3\s*POS103/)
  await expect.element(levels('Attendance')).toHaveTextContent(/^Level 1\s*POS102/)
  await expect.element(levels('Claims: Medical')).toHaveTextContent(/^Level 1\s*POS103/)
  await levels('Claims: Travel')
    .getByRole('button', { name: /^Level 2/ })
    .click()
  await pick('Approver', 'Neha Joshi')
  await saveAndLeave()
  // Only Travel gains an approver at level 2. Medical still has "-" there, so an entry for one
  // sub-type does not spill over to the other.
  await expect
    .element(await details('Approval path'))
    .toHaveTextContent(
      /Claims: Travel\s*Level 1\s*Sanjay Kulkarni\s*Level 2\s*Neha Joshi.*Claims: Medical\s*Level 1\s*Deepa Menon\s*Level 2\s*-/,
    )
})

test('another leave group keeps the modes and roles, also after a refusal; then those change', async () => {
  const { suite } = await edit('Edit attendance, leave and calendar groups')
  await control('Leave Group').fill('22')
  await page.getByRole('option', { name: 'Workers leave' }).click()
  // The refusal holds for one request: the second save below goes through without anything being
  // reset.
  suite.trouble('updatePositionGroups', { refuse: 'The group is closed.' })
  await button('Save').click()
  await told('The group is closed.', 'Retry')
  await button('Close').click()
  await button('Keep').click()
  await button('Save').click()
  await told('Position dataset successfully saved', 'Close')
  // Only the leave group was changed, to 22. The other ids, the modes and the roles must go along
  // unchanged, for the update carries them all together.
  expect(suite.last('updatePositionGroups')).toMatchObject({
    attendanceGroupID: 11,
    leaveGroupID: 22,
    calendarGroupID: 31,
    attendanceMode: '2|10',
    xmlString: expect.stringMatching(/<roleid>1<.*<roleid>3</),
  })

  // The filter hides Mobile punch but must not untick it: it is still among the saved modes
  // further down.
  await control('Search modes').fill('kio')
  await expect.element(control('Mobile punch')).not.toBeInTheDocument()
  // A click turns a box over: Kiosk and Roster planner are added, while Report viewer is taken
  // away and so is missing from the Roles tab.
  for (const box of ['Kiosk', 'Report viewer', 'Roster planner']) await control(box).click()
  await saveAndLeave()
  const panel = await details('Attributes')
  await expect
    .element(panel)
    .toHaveTextContent(/Workers leave.*Mobile punch, Kiosk, Gate fingerprint.*Earned Leave/)
  await page.getByRole('tab', { name: 'Roles' }).click()
  await expect.element(panel).toHaveTextContent(/^Employee\s*Roster planner$/)
})

test('a group that is typed by half is told as often as it is saved so', async () => {
  await edit('Edit attendance, leave and calendar groups')
  await control('Leave Group').fill('work')
  // The second round saves the same text again, so a message that only appears when the value
  // changes would fail here.
  for (const _ of ['once', 'again']) {
    await button('Save').click()
    await told('“work” is not in the list.')
  }
})

test('the holder’s days off and leave types follow their groups', async () => {
  const { suite } = await edit('Edit attendance, leave and calendar groups', 'E1005')
  const company = suite.company('DEMO')
  const isFree = (day: string) => isOff(company, personOf(company, 'E1005'), day)
  // Both days are Saturdays, the second and the third of the month. The old calendar frees only
  // the second; the five-day week frees both.
  expect(['2027-01-09', '2027-01-16'].map(isFree)).toEqual([true, false])
  await pick('Calendar Group', 'Five-day week')
  await pick('Leave Group', 'Workers leave')
  await saveAndLeave()
  expect(['2027-01-09', '2027-01-16'].map(isFree)).toEqual([true, true])
  const leaves = leaveTypesOf(company, personOf(company, 'E1005')).map(({ leaveType }) => leaveType)
  expect(leaves.slice(0, 3)).toEqual(['Casual Leave', 'Earned Leave', 'Compensatory Off'])
})

test('another leave group leaves the modes alone where the server does not tell them', async () => {
  const { suite } = await edit('Edit attendance, leave and calendar groups')
  suite.alter('getPositionDataset', ({ listPositionAttendance: [current] }) => {
    current.attendanceMode = undefined
  })
  // The popup opened by `edit` has already read its data. Opening it again makes it read the
  // altered answer, which has no modes.
  await button('Close').click()
  await act('Edit attendance, leave and calendar groups')
  await control('Leave Group').fill('22')
  await page.getByRole('option', { name: 'Workers leave' }).click()
  await saveAndLeave()
  await expect
    .element(await details('Attributes'))
    .toHaveTextContent(/Workers leave.*Mobile punch, Gate fingerprint/)
})

test.each([
  ['Edit attendance, leave and calendar groups', 'getPositionRoleAndAccess'],
  ['Edit attendance, leave and calendar groups', 'getPositionDataset'],
  ['Edit position attributes', 'getPositionAttributeDetails'],
  ['Edit employee attributes', 'getPositionCodeEmpLevelAttribute'],
  // These are kept for the login, but not a refusal.
  ['Edit employee attributes', 'getAllAttributesMaster'],
  ['Edit approval path', 'getPositionApprovalPath'],
])('%s: where %s is refused, that is told, and nothing is saved without it', async (set, key) => {
  const { suite } = await openTree()
  await findHolder('E1001')
  // Set before the popup is opened, because its reads start with it.
  suite.trouble(key, { refuse: 'This is being updated.' })
  await act(set)
  await sees('This is being updated.')
  // Save stays disabled until the missing data has come, since saving without it could erase what
  // is stored. Retry reads again, and the refusal does not return.
  await expect.element(button('Save')).toBeDisabled()
  await button('Retry').click()
  await expect.element(button('Save')).toBeEnabled()
})
