/*
 * Walks the tree of positions in a browser against a simulated server: down and up the levels,
 * through the search for holders, and into the tabs of the details. The helpers openTree,
 * findHolder and act bring the app to a position and its actions. Besides the screen, several
 * tests read the suite's log of requests, so a needless request or one for the wrong person fails
 * too. Where the log is emptied midway, the checks after it cover the later steps alone.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { act, dialog, findHolder, openTree, shownPosition } from '#tests/positionWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, card, tab } from '#tests/taps'

/**
 * `first` settles on one panel where the page holds several.
 */
const panel = () => page.getByRole('tabpanel').first()

test('walks seven levels down and back up', async () => {
  const { suite } = await openTree({ route: 'home' })
  await button('Menu').last().click()
  await page.getByRole('dialog').getByText('Transfer').click()
  await expect.element(shownPosition()).toHaveTextContent('Deepa Menon')
  await card('POS102').click()
  await expect.element(card('POS101')).toHaveTextContent(/Priya Nair.*Grade\s*Grade E2.*1\.19M/)
  for (const code of ['POS104', 'POS201', 'POS202']) await card(code).click()
  await expect.element(card('POS203')).toHaveTextContent(/Vacant.*540\.00K/)
  // A vacancy keeps its amount but has no grade, so even the label must be absent.
  await expect.element(card('POS203')).not.toHaveTextContent('Grade')
  for (const code of ['POS203', 'POS204']) await card(code).click()
  await expect.element(page.getByRole('heading', { name: 'Level 7' })).toBeVisible()

  // The way back ends at POS103, the top. Each step waits for its position to show before the next
  // one starts.
  for (const code of ['POS203', 'POS202', 'POS201', 'POS104', 'POS102', 'POS103']) {
    backButtonHandler()
    await expect.element(shownPosition()).toHaveTextContent(code)
  }
  // Each entry is the code and the level that were asked for, in order. The six steps down and six
  // up, with the opening, make eight requests, so at least five steps cause none of their own.
  expect(
    suite.asked('getPositionCodeData').map(({ query }) => `${query.EmployeeCode} ${query.Level}`),
  ).toEqual(['0 3', 'POS104 9', '0 9', '0 9', '0 6', '0 6', '0 6', '0 3'])
  // At the top there is no way up within the tree, so one more step back leaves it.
  await expect.element(button('One level up')).not.toBeInTheDocument()
  backButtonHandler()
  await expect.element(shownPosition()).not.toBeInTheDocument()
})

test('pages through the holders, and searches from three characters', async () => {
  const { suite } = await openTree()
  await button('Search employees').click()
  await scrollTo(button(/Neha Joshi/))
  // Two characters are too few for a search, so the log below must hold no request for 'an'.
  await page.getByLabelText('Name or code').fill('an')
  await page.getByLabelText('Name or code').fill('anit')
  await expect.element(button(/Neha Joshi/)).not.toBeInTheDocument()
  await button(/Anita Joseph/).click()
  await expect.element(shownPosition()).toHaveTextContent('Anita Joseph')
  // Joins the search text and the page: '1' and '2' are pages without a search, and 'anit1' is the
  // first page of the search. A new search thus starts counting pages again.
  const asked = suite
    .asked('getPositionCodeEmployeeSearch')
    .map(({ query }) => query.SearchText + query.PageIndex!)
  expect(asked).toEqual(['1', '2', 'anit1'])
  // The position was reached by search and not by walking down, yet the way up still leads to the
  // one above it.
  await button('One level up').click()
  await expect.element(shownPosition()).toHaveTextContent('Sanjay Kulkarni')
})

test('a slow answer: what is below waits for it, and a second tap on the way up does not leap to the top', async () => {
  const { suite } = await openTree()
  await card('POS102').click()
  // The answer is held back until the returned function is called, which leaves time to see the
  // loading state.
  const answer = suite.hold('getPositionCodeData')
  await card('POS104').click()
  await expect.element(page.getByRole('status', { name: 'Loading' })).toBeVisible()
  answer()
  await expect.element(card('POS201')).toBeVisible()
  const answerAgain = suite.hold('getPositionCodeData')
  // Both taps fall while the answer is held. One step up from POS104 is Sanjay Kulkarni's
  // position; a second would end at Deepa Menon, at the top.
  await button('One level up').dblClick()
  answerAgain()
  await expect.element(shownPosition()).toHaveTextContent('Sanjay Kulkarni')
})

test('the tree is for administrators only', async () => {
  await openTree({ as: 'M1001' })
  await expect.element(page.getByText('Only administrators may work with positions.')).toBeVisible()
})

test("shows a holder's details, a tab that failed after Retry, and then a vacancy with nothing of hers", async () => {
  const { suite } = await openTree()
  await findHolder('E1001')
  // Set before the details open, so that the tab's request meets the refusal. It strikes once:
  // Retry then gets the roles.
  suite.trouble('getPositionRoleAndAccess', { refuse: 'The roles are being changed.' })
  await act('Details')
  await expect.element(panel()).toHaveTextContent(/Occupied.*Sanjay Kulkarni.*priya\.nair@.*3 Jun 2019/)
  await tab('Roles').click()
  await expect.element(panel()).toHaveTextContent('The roles are being changed.')
  await button('Retry').click()
  await expect.element(panel()).toHaveTextContent(/^Employee\s*Report viewer$/)
  await tab('Approval path').click()
  // Level 2 has no approver and shows a dash, so Level 3 keeps its number instead of moving up.
  await expect
    .element(panel())
    .toHaveTextContent(/^Leave\s*Level 1\s*Sanjay Kulkarni\s*Level 2\s*-\s*Level 3\s*Deepa Menon/)
  // The levels are grouped under their kind, so the heading must not come back for each level.
  expect(panel().getByRole('heading', { name: 'Leave' }).elements()).toHaveLength(1)
  await tab('Attributes').click()
  await expect
    .element(panel())
    .toHaveTextContent(/Grade E1.*Grade E2.*Staff leave.*Sick Leave.*Sunday.*0\.5 km.*Fort office/)
  expect(suite.last('getPositionCodeGroupDeatils')).toMatchObject({ CountryId: '47', PositionCode: 'POS101' })
  await tab('History').click()
  await expect.element(panel()).toHaveTextContent('Sunil Bhide')
  await button('Close').click()

  await button('One level up').click()
  await card('POS206').click()
  // Emptied so that the last check sees the requests for the vacancy alone, and not those for the
  // holder before it.
  suite.log.length = 0
  await button('Actions').click()
  await expect.element(button('Edit attendance, leave and calendar groups')).toBeVisible()
  expect(button(/^(Transfer|Edit employee attributes)$/).elements()).toEqual([])
  await button('Details').click()
  await expect.element(panel()).toHaveTextContent(/POS206.*Vacant/)
  // The earlier holder's name or mail address must not linger in the popup.
  await expect.element(dialog('Position details')).not.toHaveTextContent(/priya/i)
  await tab('Attributes').click()
  await expect.element(panel()).toHaveTextContent('Quality Lead')
  await tab('Growth').click()
  await expect.element(panel()).toHaveTextContent('This position is vacant')
  // Looks at the names of the parameters, whatever their case, so a request that sends a blank
  // employee code fails as well.
  expect(suite.log.filter(({ query }) => /employeecode/i.test(Object.keys(query).join()))).toEqual([])
})

test('a position without history, roles or own attributes opens too', async () => {
  const { suite } = await openTree()
  // This refusal stands for an empty answer: the tabs show their own texts for it, whereas the
  // refusal in the test before was shown as an error.
  for (const key of ['getPositionCodeRoleholderHistory', 'getPositionRoleAndAccess'])
    suite.trouble(key, { refuse: 'No data found' })
  await findHolder('E1010')
  await act('Details')
  for (const [name, text] of [
    ['Roles', 'This position has no roles'],
    ['History', 'Nobody has held this position before'],
    ['Attributes', /Employee attributes\s*None/],
  ] as const) {
    await tab(name).click()
    await expect.element(panel()).toHaveTextContent(text)
  }
})

test("growth is the holder's, by cycle and frequency, and never that of whoever asks", async () => {
  const { suite } = await openTree()
  await findHolder('E1001')
  await act('Details')
  // Leaves out the requests of the search and of opening the details, so the check below covers
  // the growth tabs.
  suite.log.length = 0
  await tab('Growth').click()
  await expect.element(panel().getByRole('figure')).toHaveTextContent(/Annual salary.*Rating/)
  await expect.element(panel()).toHaveTextContent('Raise plant output')
  // The goal shown before must give way, which proves that the chosen frequency reaches the list.
  await page.getByLabelText('Frequency').selectOptions('Second half')
  await expect.element(panel()).toHaveTextContent('No goals')
  await tab('Recognition').click()
  await expect.element(panel()).toHaveTextContent(/Priya Nair.*Received/)
  await tab('Development').click()
  await expect.element(panel()).toHaveTextContent(/Teamwork.*Courses/)
  // Picks the requests about a person by how their keys begin. The set must hold E1001 and nothing
  // else, so the administrator's own code would fail the check, and so would no request at all.
  const personal = suite.log.filter(({ key }) => /^get(Employee|OverAll|Annual|TalentLearning)/.test(key))
  expect(new Set(personal.map(({ query }) => query.employeeCode))).toEqual(new Set(['E1001']))
})
