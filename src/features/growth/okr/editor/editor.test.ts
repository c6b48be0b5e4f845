/*
 * Walks through the objective editor in a browser, and checks both what the screen shows and which
 * requests went out. Each walk opens the app as one employee through openOkrs and gets a suite,
 * with which it holds back, alters or troubles single calls and reads what was asked. The last
 * test needs no page: it runs dateBounds over a table of cases.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { answer } from '#tests/awardWalks'
import { startAgain } from '#tests/comeBack'
import { choose, fillOkr, isAt, isOn, isTold, openOkrs, quickAction, walkDown } from '#tests/okrWalks'
import { button, card, field, sees, tab } from '#tests/taps'
import { okrs } from '../okr.server'
import { dateBounds, type Editing } from './rules'

const save = () => button('Save').click()
/**
 * Level 1 keeps this to the page's own title, since the form also prints the parent's title as a
 * heading of level 2.
 */
const title = (name: string) => expect.element(page.getByRole('heading', { name, level: 1 })).toBeVisible()

test('a key result that was begun is not taken for a change of its objective once the phone has ended the app', async () => {
  const { suite } = await openOkrs('E1001')
  await walkDown('Cut unplanned downtime')
  await quickAction('Add key result')
  await field('Title').fill('Spare belts')
  // Restarts the app as the same employee and returns to the same objective, so that whatever is
  // still in a form has outlived the restart.
  const again = async () => {
    await startAgain({ as: 'E1001', route: 'okrDashboard', suite })
    await walkDown('Cut unplanned downtime')
  }
  await again()
  // Edit opens the same form for the same objective, yet must show the stored title and not the
  // draft of the key result.
  await button('Edit').click()
  await expect.element(field('Title')).toHaveValue('Cut unplanned downtime')
  await again()
  // The draft must still be there after a second restart, and after the edit form was opened in
  // between.
  await quickAction('Add key result')
  await expect.element(field('Title')).toHaveValue('Spare belts')
})

test("an organization's objective that has waited goes out whole, though its lists come last", async () => {
  const { suite } = await openOkrs('M1001')
  await quickAction('Create objective')
  await choose('OKR type', 'Organization')
  await choose('Organization', 'Kelvo Textiles')
  await fillOkr('Save energy', '2026-11-02', '2026-12-20')
  await startAgain({ as: 'M1001', route: 'okrDashboard', suite })
  // Both lists are held before the form opens, so the restored type and organization are at first
  // only text with no list behind them.
  const tellLists = ['getOkrTypeByRole', 'getOkrOrgList'].map(key => suite.hold(key))
  await quickAction('Create objective')
  await expect.element(field('Title')).toHaveValue('Save energy')
  await save()
  // The lists are let go only after Save was pressed, so the save has to wait for them. The single
  // request must then carry 8 and 1 as numbers.
  for (const tell of tellLists) tell()
  await expect.poll(() => suite.asked('createOkr')).toHaveLength(1)
  expect(suite.last('createOkr')).toMatchObject({ okrType: 8, organizationId: 1 })
})

test('an employee builds a tree, edits, aligns and deletes, and "back" never meets a saved form', async () => {
  // Starts on another page so that there is something behind the dashboard. The last "Back" of
  // this test must land there, and not on a form that was passed on the way.
  const { suite } = await openOkrs('E1001', { route: 'holiday_list' })
  location.hash = 'okrDashboard'
  await walkDown('Cut unplanned downtime')
  await button('Back').click()
  await isAt('okrDashboard')

  await quickAction('Create objective')
  await title('Create objective')
  await save()
  for (const fault of ['a type', 'a title']) await sees(`${fault}.`)
  // The first values run from the start of the period to the end of the second month after it:
  // 2026-10-01 gives 2026-12-31.
  await expect.element(field('Start date')).toHaveValue('2026-10-01')
  await expect.element(field('End date')).toHaveValue('2026-12-31')
  await choose('OKR type', 'Individual')
  await expect.element(field('OKR type')).not.toHaveTextContent('Team')
  await sees('Priya Nair (e1001)')
  await sees('None')
  // Start and end on one day are refused for new dates, as the end must be later than the start.
  await fillOkr('Save energy', '2026-11-01', '2026-11-01')
  await save()
  await sees('The end date must be after the start date.')
  // The new start lies after the end of 2026-11-01, so the end is emptied and has to be filled
  // again.
  await field('Start date').fill('2026-11-02')
  await expect.element(field('End date')).toHaveValue('')
  await field('End date').fill('2026-12-20')
  // Although the call is troubled, the walk must find the new objective and go on as after a plain
  // save.
  suite.trouble('createOkr', { isLost: true })
  await save()
  await walkDown('Save energy')
  expect(suite.last('createOkr')).toMatchObject({ parentId: 0, actualStartTime: '2026-11-02T00:00:00' })

  await quickAction('Add key result')
  await expect.element(field('Start date')).toHaveValue('2026-11-02')
  await expect.element(field('End date')).toHaveValue('2026-12-20')
  await choose('OKR type', 'Individual')
  // Each date lies one day outside the parent's, which run from 2 Nov to 20 Dec, so both faults
  // must show at once.
  await fillOkr('Seal the leaks', '2026-11-01', '2026-12-21')
  await save()
  await sees('The earliest date is 2 Nov.')
  await sees('The latest date is 20 Dec.')
  await fillOkr('Seal the leaks', '2026-11-05', '2026-12-10')
  suite.trouble('createOkr', { isLost: true })
  await save()
  await isOn('Save energy')

  await card('Seal the leaks').getByRole('button', { name: 'Add sub key result' }).click()
  await title('Add key result')
  // The limit comes from the direct parent, "Seal the leaks", and not from "Save energy", which
  // ends ten days later.
  await expect.element(field('End date')).toHaveAttribute('max', '2026-12-10')
  await choose('OKR type', 'Individual')
  await fillOkr('Find the leaks', '2026-11-05', '2026-11-20')
  await save()
  await isOn('Save energy')

  await walkDown('Seal the leaks', 'Find the leaks')
  await button('Edit').click()
  await title('Edit objective')
  await expect.element(field('Title')).toHaveValue('Find the leaks')
  await field('Title').fill('Map the leaks')
  await save()
  await isOn('Map the leaks')
  await button('Delete').click()
  await answer('Delete')
  // The page of a deleted key result gives way to that of its parent, which now has nothing
  // beneath it.
  await isOn('Seal the leaks')
  await sees('No key results')
  await button('Back').click()
  await isOn('Save energy')

  await button('Alignment').click()
  await isTold('This objective stands under no other.')
  await button('Edit').click()
  await button('Change alignment').click()
  await page.getByRole('radio', { name: /^Run the looms without surprises/ }).click()
  // Under “None” those of others come first.
  await expect.element(page.getByRole('radio').nth(1)).not.toHaveAccessibleName(/Priya Nair/)
  await expect.element(page.getByRole('radio').last()).toHaveAccessibleName(/Priya Nair/)
  // "Save energy" is the one being edited and "Seal the leaks" lies beneath it, so aligning to
  // either would close a loop.
  expect(page.getByRole('radio', { name: /Save energy|Seal the leaks/ }).elements()).toEqual([])
  await answer('Save')
  await save()
  await button('Alignment').click()
  // The nearest objective comes first and the one above it second, each with its score.
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Run the looms.*\d%.*Be the most reliable.*\d%/)
  await answer('Close')

  await button('Delete').click()
  await answer('Delete')
  await expect.element(card('Cut unplanned downtime')).toBeVisible()
  expect(card('Save energy').query()).toBeNull()
  await button('Back').click()
  await isAt('holiday_list')
})

test('who stays after "Cancel" still leaves the form once it is saved', async () => {
  const { suite } = await openOkrs('E1001')
  await quickAction('Create objective')
  await choose('OKR type', 'Individual')
  await fillOkr('Save water', '2026-11-02', '2026-12-20')
  // Stays twice, as a refused Cancel must leave the form fit to save and to leave afterwards. Only
  // one objective may be created in the end.
  for (const choice of ['Keep', 'Keep']) {
    await button('Cancel').click()
    await answer(choice)
  }
  await save()
  await isAt('okrDashboard')
  expect(suite.asked('createOkr')).toHaveLength(1)
})

test('an edit keeps the owner and the team, and locks a type that the role is not offered', async () => {
  const { suite } = await openOkrs('E1002')
  // Leaves only type 10 on offer while the stored objective is of type 9, so the field must show
  // Team and be disabled.
  suite.alter('getOkrTypeByRole', (types: { id: number }[]) => types.filter(({ id }) => id === 10))
  await tab('Team').click()
  await walkDown('Run the looms without surprises')
  await button('Edit').click()
  await expect.element(field('OKR type')).toHaveDisplayValue(/Team/)
  await expect.element(field('OKR type')).toBeDisabled()
  await expect.element(page.getByRole('combobox', { name: 'Team' })).toHaveValue('Production')
  // Only the start changes, so it goes out with midnight as its time, while the end keeps its
  // stored 23:59:59.
  await field('Start date').fill('2026-04-02')
  await save()
  await isOn('Run the looms without surprises')
  const sent = suite.last('updateOkr')
  expect(sent).toMatchObject({
    okrType: 9,
    actualStartTime: '2026-04-02T00:00:00',
    actualEndTime: '2027-03-31T23:59:59',
  })
  // The record names neither of them by a code, so they are left as they are.
  expect([sent.ownerCode, sent.teamId]).toEqual([undefined, undefined])
})

test('an objective of one day keeps its times when only its title changes', async () => {
  // Both times fall on one day, which would be a fault for newly chosen dates. Stored ones must
  // pass as long as they are untouched.
  const times = { actualStartTime: '2026-12-15T09:00:00', actualEndTime: '2026-12-15T18:00:00' }
  const { suite } = await openOkrs('E1001', {
    prepare: suite => suite.alter('getOkrById', okr => void Object.assign(okr, times)),
  })
  await walkDown('Halve the paperwork of a shift')
  await button('Edit').click()
  await field('Title').fill('Halve the paperwork')
  await field('End date').fill('2026-12-14')
  await save()
  await sees('The earliest date is 15 Dec.')
  // Choosing the stored day again counts as no change: it passes the check and goes out with
  // 18:00, not midnight.
  await field('End date').fill('2026-12-15')
  await save()
  await isOn('Halve the paperwork')
  expect(suite.last('updateOkr')).toMatchObject(times)
})

test("an organization's objective has its own rows, and drops an alignment chosen for another type", async () => {
  const { suite } = await openOkrs('H1001')
  await quickAction('Create objective')
  await choose('OKR type', 'Individual')
  await button('Change alignment').click()
  await page.getByRole('radio', { name: /^Be the most reliable supplier/ }).click()
  await answer('Save')
  await sees('Be the most reliable supplier')
  // The alignment was chosen under Individual, so changing the type brings back the first one,
  // which for a new objective is none.
  await choose('OKR type', 'Team')
  await sees('None')
  await choose('OKR type', 'Organization')
  await fillOkr('Open a school', '2026-10-01', '2027-09-30')
  await save()
  await sees('Please choose an organization.')
  await choose('Organization', 'Kelvo Textiles')
  await field('Private').click()
  await save()
  await walkDown('Open a school')
  await sees('Private')
  // An organization's objective has no alignment row, so the earlier choice must not slip into the
  // request.
  expect(suite.last('createOkr')).toMatchObject({ parentId: 0 })

  await button('Edit').click()
  // The stored record doesn't name its organization, so the empty choice reads "As before", and
  // saving must work without choosing one.
  await expect.element(field('Organization')).toHaveDisplayValue('As before')
  await field('Title').fill('Open two schools')
  await save()
  await isOn('Open two schools')
})

/**
 * The raw times are cut to days by okrs. The third has none, to show what happens when a parent
 * has no dates.
 */
const [top, aligned, undated] = okrs([
  { id: 1, actualStartTime: '2024-04-01T00:00:00Z', actualEndTime: '2024-06-30T23:59:59Z' },
  { id: 2, parentId: 1, actualStartTime: '2024-05-01T00:00:00', actualEndTime: '2024-05-31T00:00:00' },
  { id: 3, parentId: 1 },
])

// The day is passed in, so the results don't hang on the date of the run. It is used only for the
// undated parent, as its earliest start. Of the two edits, the one without a parent has an open
// end, and the other is held to its own last day.
test.each<[Editing, string, string | undefined]>([
  [{ mode: 'objective', fromDate: '2024-01-01' }, '2024-01-01', undefined],
  [{ mode: 'keyResult', parent: top! }, '2024-04-01', '2024-06-30'],
  [{ mode: 'subKeyResult', parent: undated! }, '2024-02-02', undefined],
  [{ mode: 'edit', okr: top! }, '2024-04-01', undefined],
  [{ mode: 'edit', okr: aligned! }, '2024-05-01', '2024-05-31'],
])('the bounds of the dates, case %#', (editing, min, max) => {
  expect(dateBounds(editing, '2024-02-02')).toEqual({ min, max })
})
