/*
 * Opens talent cards in the browser as different people and checks what they see and which
 * requests go out. The cases cover the user's own card, a reportee's, a company that hides
 * ratings, one that shows position codes, and sources that fail or come late. Much rests on the
 * queries recorded by `suite`: they show that one's own card names nobody and that a reportee's
 * names just her. Tables for `maySearch` and `designationLine` end the file.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { sessionVars } from '#base/vars'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import { complete } from '#suite/growth/learning/store'
import { awardedOf } from '#suite/growth/rewards/badges'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, sees, tab } from '#tests/taps'
import { designationLine, maySearch } from './rules'

const profile = page.getByRole('region', { name: 'Profile' })
const years = page.getByRole('region', { name: 'Over the years' })
const search = page.getByRole('link', { name: 'Search employees' })
const choose = (label: string, option: string) => page.getByLabelText(label).selectOptions(option)

/**
 * `more` is spread last, so a test can open another route first and reach the card through the
 * menu.
 */
const openCard = (as: string, more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ as, route: 'talentProfile', ...more })

/**
 * The name has to be followed by a space, so the button must begin with the full name and go on
 * with more text. The list is scrolled until that button is there.
 */
async function openCardOf(name: string) {
  await search.click()
  await (await scrollTo(page.getByRole('button', { name: new RegExp(`^${name} `) }))).click()
}

test('the own card has its figures, and tabs that follow cycle and frequency', async () => {
  const { suite } = await openCard('E1001')
  await expect.element(profile).toHaveTextContent(/Priya Nair.*Designation\s*Process Engineer/)
  await expect.element(years.getByRole('img', { name: '4 out of 5 stars' })).toBeVisible()
  await expect.element(years).toHaveTextContent(/Annual salary.*Rating.*2022-2023.*2026-2027/)
  await sees('1 Apr 2022 · Became Process Engineer')
  await expect.element(button(/^Learning \d+ in progress/)).toBeVisible()
  // This user may not search, so the link is missing altogether.
  expect(search.query()).toBeNull()
  // An empty query is how the user's own card asks; see `whose`.
  expect(suite.last('getOverAllRatingHistory')).toEqual({})

  await sees('Raise plant output')
  // The goals follow both choices: the second half has none, and the next cycle has no frequency
  // to choose from.
  await choose('Frequency', 'Second half')
  await sees('No goals')
  await choose('Performance cycle', 'Appraisal 2027-2028')
  await sees('This cycle has no frequency yet')
  // The chosen cycle is also put into the session variables, with its template's id.
  expect(sessionVars).toMatchObject({ pmsSelectedPolicy: '2027', pmsSelectedPolicyAPTemplateID: '20271' })

  await tab('Development').click()
  await sees('Teamwork')
  // Development asks for the cycles of evaluation, not those of goals, and again without a code.
  // The suite records query values as text.
  expect(suite.last('getEmployeeAssessmentYear')).toEqual({ IsEvaluation: 'true' })
  expect(suite.last('getEmployeeCompetency')).toEqual({ AssessmentYearId: '2026', FrequencyId: '1' })
  await choose('Frequency', 'Second half')
  await sees('Sorry, no data found for the selected user.')
  // A reply with this code must show as a failure with Retry, unlike the empty result just before,
  // which gets its own message.
  suite.trouble('getEmployeeCompetency', { reply: { code: 2 } })
  await choose('Frequency', 'Whole year')
  await sees('Oops something went wrong, please try again')
  await button('Retry').click()
  await sees('Teamwork')

  await tab('Recognition').click()
  // Waiting for this request shows that the Recognition tab has taken over; only then does the
  // absence of "Teamwork" mean something.
  await expect.poll(() => suite.asked('rnrGetMyBadgesWithReaction')).not.toHaveLength(0)
  expect(page.getByText('Teamwork', { exact: false }).query()).toBeNull()
  await button(/^Recognition \d+ badges? received/).click()
  await expect.poll(() => location.hash).toBe('#lbProfilePage')
})

test("a goal leads to its tasks, which are the performance pages' own", async () => {
  const { suite } = await openCard('E1001')
  await page.getByRole('button', { name: /^Raise plant output/ }).click()
  const task = page.getByRole('article', { name: 'Measure loom cycle times' })
  await expect.element(task).toHaveTextContent('40 of 100')
  await expect.element(page.getByRole('region', { name: 'Workflow' })).toHaveTextContent('Sanjay Kulkarni')
  // The task is deleted here so that the task list opened afterwards can be checked for it:
  // another task is seen first, which proves the list has loaded, and then the deleted one must be
  // missing.
  await task.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await sees('No tasks yet')
  navigate('pmsTaskList')
  await sees('Calibrate the sensors: spinning')
  expect(page.getByText('Measure loom cycle times').query()).toBeNull()
  // Every request of the walk must have found an answer in the suite.
  expect(suite.unanswered).toEqual([])
})

test('one source of the chart is drawn without the other', async () => {
  // The salaries fail while the ratings come, so the chart must stand with what it has. Retry then
  // adds the salary line.
  await openCard('E1001', { prepare: suite => suite.trouble('getAnnualSalaryData', { status: 500 }) })
  await sees('The salary did not load')
  await expect.element(years.getByRole('figure')).not.toHaveTextContent('Annual salary')
  await years.getByRole('button', { name: 'Retry' }).click()
  await expect.element(years.getByRole('figure')).toHaveTextContent('Annual salary')
})

test('the tabs keep their place when the chart comes, and courses that fail say so', async () => {
  // They are seen once the summaries above them have come.
  const development = page.getByRole('tab', { name: 'Development', includeHidden: true })
  const top = () => development.element().getBoundingClientRect().top
  // A placeholder until `prepare` puts in the function that lets the held salary reply go.
  let answer = () => {}
  await openCard('E1001', {
    prepare(suite) {
      suite.trouble('getTalentLearningDetails', { status: 500 })
      // Holding the reply gives time to measure the tabs before the chart exists.
      answer = suite.hold('getAnnualSalaryData')
    },
  })
  await expect.element(development).toBeVisible()
  // The position is taken before the chart is drawn and compared after it; a shift of less than 30
  // pixels is allowed.
  const before = top()
  answer()
  await expect.element(years.getByRole('figure')).toBeInTheDocument()
  await sees('The courses did not load')
  expect(Math.abs(top() - before)).toBeLessThan(30)
})

test('a hidden rating stays hidden on the own card, also when it is picked from the list', async () => {
  const { suite } = await openCard('H1001', { company: 'NEXT' })
  await expect.element(page.getByRole('heading', { name: 'My Career' })).toBeVisible()
  await expect.element(years).toHaveTextContent('Annual salary')
  // Deepa Menon is the user herself. Opened from the list, her card must hide the rating just as
  // it did when opened directly.
  await openCardOf('Deepa Menon')
  await expect.element(years).toHaveTextContent('Annual salary')
  await expect.element(years).not.toHaveTextContent('Rating')
  // Has to stand before the next card is opened. The rating isn't merely hidden: until here it was
  // not even requested, whereas the next person's card does show stars.
  expect(suite.asked('getOverAllRatingHistory')).toEqual([])
  await openCardOf('Neha Joshi')
  await expect.element(years.getByRole('img', { name: /out of 5 stars/ })).toBeVisible()
})

test("the bank shows the position's code, and flags take their parts away", async () => {
  const { suite } = await openCard('E1011', { company: 'AMBRA' })
  await expect.element(profile).toHaveTextContent(/Position Code\s*POS113/)
  await expect.element(button(/^Learning \d/)).toBeVisible()
  await sees('Nothing to show here')
  // With the flags of this company a single tab remains, and no performance cycles are requested.
  expect(page.getByRole('tab').elements()).toEqual([tab('Development').element()])
  expect(page.getByText('Recognition', { exact: false }).query()).toBeNull()
  expect(suite.asked('getEmployeeAssessmentYear')).toEqual([])
})

test("all on a reportee's card is hers, a refusal leaves it whole, and the menu leads to one's own", async () => {
  const { suite } = await openCard('M1001')
  const company = suite.company('DEMO')
  const priya = personOf(company, 'E1001')
  complete(company, priya, 1011)
  await search.click()
  await sees('Rahul Desai')
  await button('Search').click()
  await userEvent.keyboard('priya{Enter}')
  await expect.element(page.getByText('Rahul Desai', { exact: false })).not.toBeInTheDocument()
  // Marks the place in the log, so that only the requests made by opening her card are looked at
  // below.
  const before = suite.log.length
  await page.getByRole('button', { name: /^Priya Nair/ }).click()

  await expect.element(profile).toHaveTextContent('Priya Nair')
  // Counted from the suite's own data, so the test doesn't depend on a fixed number of badges.
  const badges = awardedOf(company).filter(({ receiver }) => receiver === priya).length
  await sees(new RegExp(`^${badges} badges? received`))
  await sees('Raise plant output')
  expect(suite.last('rnrGetMyDashboard')).toEqual({ employeeCode: 'E1001' })
  // Beside her recognition stands the way to the user's own wallet.
  await tab('Recognition').click()
  await expect.element(tab(`Received ${badges}`)).toBeVisible()
  await tab('Development').click()
  await sees('Plant safety essentials')
  await sees('Teamwork')
  // Collects the code from each request about a person. One sent without a code would add
  // `undefined` to the set and fail the comparison, so this catches the user's own figures
  // slipping into her card.
  const named = suite.log
    .slice(before)
    .filter(({ key }) => /^get(Employee|OverAll|Annual|TalentLearning)/.test(key))
    .map(({ query }) => query.employeeCode)
  expect(new Set(named)).toEqual(new Set(['E1001']))

  // A refused profile must leave the open card as it was, since `loadTalentCard` replaces it only
  // once a profile has come. Going back therefore still shows Priya Nair.
  suite.trouble('getTalentProfileData', { refuse: 'Not now.' })
  await openCardOf('Rahul Desai')
  await page.getByRole('alertdialog').getByRole('button').click()
  await button('Back').click()
  await expect.element(profile).toHaveTextContent('Priya Nair')
  // The menu entry must not reopen the last card seen but load the user's own.
  await launch('showTalentProfile')
  await expect.element(profile).toHaveTextContent('Sanjay Kulkarni')
})

test('the strip of home tabs shows for any value of its flags, and leads home', async () => {
  await openCard('E1001', { route: 'holiday_list' })
  const strip = page.getByRole('group', { name: 'Home screens' })
  // The mere presence of the flag brings the strip, even with the value "N"; with no flag at all,
  // further down, it is gone.
  sessionVars.pageNavigationObject = { talent: 'N' }
  await launch('showTalentProfile')
  await strip.getByRole('button', { name: 'Home' }).click()
  await expect.poll(() => location.hash).toBe('#home')
  sessionVars.pageNavigationObject = {}
  await launch('showTalentProfile')
  await sees('Nothing to show here')
  await expect.element(strip).not.toBeInTheDocument()
})

// The second case fails twice over: the role is written in another case, and 0 reportees count as
// none.
test.each([
  [{ RoleDescription: 'HR, Setup Role' }, true],
  [{ RoleDescription: 'setup role', edDirectReportees: 0 }, false],
  [{ edDirectReportees: 2 }, true],
])('%o may search: %s', (user, expected) => expect(maySearch(user)).toBe(expected))

// The attribute's name is found in any case, while another attribute's value must not be taken for
// the designation.
test.each([
  ['DESIGNATION', 'Planner'],
  ['Grade', ''],
])('the attribute %s gives the designation "%s"', (attributeType, value) => {
  const attributetypeUnitdescription = [{ attributeType, attributeTypeUnitDescription: 'Planner' }]
  expect(designationLine({ positionCode: '', attributetypeUnitdescription }).value).toBe(value)
})
