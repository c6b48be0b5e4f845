/*
 * Follows the performance dashboard in a browser, from signing in at the performance server to
 * each page that can be reached from it. The first tests break the sign-in in several ways and
 * check what is repeated, told and logged. The later ones deal with which entries are offered, how
 * the chosen policy governs the panels, and where Back leads. Besides what is visible, they count
 * requests in the suite, so that needless repetitions show up.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { entryOf, isOffered } from '#features/home/menu/entries'
import { backButtonHandler } from '#frame/back'
import { answer, back, container, goalRow, tap } from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

const policy = page.getByLabelText('Appraisal policy')
const title = (name: string) => expect.element(page.getByRole('heading', { name, level: 1 })).toBeVisible()
/**
 * Matches the start of the name, as an entry's button also carries its detail text and count.
 */
const tapEntry = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) }).click()

// Each company signs in with its own request and its own body.
test.each([
  ['DEMO', 'authenticationForPMS', { SubscriptionName: 'DEMO' }],
  ['AMBRA', 'pmsGetAuthenticationDetail', { userTokenId: expect.any(String) }],
])('%s signs in once at %s, and again after a 401', async (company, key, body) => {
  const { suite } = await openApp({ as: 'E1001', company, route: 'newPMSDashboard' })
  await sees('Grade F1')
  await sees('Agree on your goals')
  await expect.element(policy).toHaveValue('2026')
  // The whole dashboard must make do with one sign-in, though several of its parts ask the
  // performance server.
  expect(suite.asked(key).map(asked => asked.body)).toMatchObject([body])

  // Opens on another page first, so that the trouble is in place before the dashboard asks for the
  // sign-in.
  const next = await openApp({ as: 'E1001', company, route: 'changePassword' })
  // The sign-in itself is refused once. The page must still fill, and the 401 must appear in the
  // log.
  next.suite.trouble(key, { status: 401 })
  location.hash = 'newPMSDashboard'
  await sees('Grade F1')
  await expect
    .poll(
      () => next.suite.asked('loggerAnalytics').find(({ body }) => body.Event === 'PELK-PMS')?.body.apiCode,
    )
    .toBe(401)
})

test('a failed sign-in is told and logged without the token, and one Retry mends the page', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'newPMSDashboard',
    // Set before the app opens, because the dashboard signs in as soon as it is shown.
    prepare: suite => suite.trouble('authenticationForPMS', { status: 500 }),
  })
  await sees('Error in PMS authentication, please try again')
  const logged = () => suite.asked('loggerAnalytics').find(({ body }) => body.Event === 'PELK-PMS')?.body
  await expect.poll(logged).toMatchObject({ apiCode: 500 })
  // The log entry describes the failure but must not carry the token that was sent.
  expect(logged().EventLabel).not.toContain(suite.last('authenticationForPMS').UserTokenId)
  // Several parts of the page can each offer a Retry; pressing the first has to bring the others
  // back too.
  await button('Retry').first().click()
  await sees('Agree on your goals')
  await expect.element(policy).toHaveValue('2026')

  // Two refusals in a row: the request is repeated after the first 401, and the second is told to
  // the user.
  suite.trouble('pmsDashBoard', { status: 401, times: 2 })
  await tap('Classic dashboard')
  await tap('Goal sheets')
  await sees('Authorization has been denied for this request.')
})

test('a renewed login signs in at the performance server anew, and one that has ended is told', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'newPMSDashboard' })
  await sees('Agree on your goals')
  // The new token stands for the same login, so the suite accepts both, and the changed token
  // alone must cause the new sign-in.
  suite.logins.set('renewed', suite.logins.get(user!.authToken!)!)
  user!.authToken = 'renewed'
  await tap('Classic dashboard')
  await tap('Goal sheets')
  await sees('Other step')
  // One sign-in for opening the dashboard and one for the renewed token.
  expect(suite.asked('authenticationForPMS')).toHaveLength(2)
  // Nothing was sent with the former sign-in.
  expect(suite.asked('pmsDashBoard')).toHaveLength(1)

  // No login is valid any more, so the user must be told that the session has ended.
  suite.logins.clear()
  backButtonHandler()
  await tap('Goal sheets')
  await sees('Your session has ended. Please sign in again.')
})

test('whom the performance server does not know is told why, and can ask again', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'newPMSDashboard',
    // Repeated often enough to outlast every part of the page that tries to sign in. The reply is
    // well formed and gives its refusal by code and message.
    prepare: suite =>
      suite.trouble('authenticationForPMS', {
        reply: { code: 0, message: 'Reviews begin after six months.' },
        times: 9,
      }),
  })
  await sees('Reviews begin after six months.')
  // Lifts the trouble, so that the Retry below can succeed.
  suite.trouble('authenticationForPMS', { times: 0 })
  await button('Retry').click()
  await expect.element(page.getByText('Reviews begin after six months.')).not.toBeInTheDocument()
})

test('only the company of the first generation is offered "Goals"', async () => {
  await openApp({ as: 'E1001', company: 'NEXT' })
  expect(isOffered(entryOf('showPMSDashboard'))).toBeFalsy()
  await openApp({ as: 'E1001' })
  // The double negation is there because the second result is falsy but need not be the boolean
  // false.
  expect([isOffered(entryOf('showPMSDashboard')), !!isOffered(entryOf('showPMSV3Dashboard'))]).toEqual([
    true,
    false,
  ])
})

// Goes into the panels under one policy and then under all years, and checks that Back restores
// each earlier view.
test('the panels follow the chosen policy, which the dashboard still shows on return', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'newPMSDashboard' })
  await button(/^Pending goal sheets/).click()
  await expect.element(container('Goal evaluation', 'Anita Joseph')).toBeVisible()
  // Under a single policy the assessments are not in the list but behind a button of their own.
  await expect.element(container('Competency assessment', 'Anita Joseph')).not.toBeInTheDocument()
  await tap('Competency assessments')
  await expect.element(container('Competency assessment', 'Anita Joseph')).toBeVisible()
  backButtonHandler()
  await expect.element(button('Competency assessments')).toBeVisible()
  // The second Back leaves the panel itself; the first led from the assessments to the pending
  // sheets.
  backButtonHandler()
  await policy.selectOptions('All years')
  await button(/^Completed goal sheets/).click()
  await expect.element(container('Goal setting', 'Sanjay Kulkarni')).toHaveTextContent('Revisable')
  await expect
    .element(container('Goal setting', 'Sanjay Kulkarni', 'Appraisal 2025-2026'))
    .not.toHaveTextContent('Revisable')
  // Under all years the assessments stand among the other pending containers, so the button for
  // them is gone.
  await page.getByRole('tab', { name: 'Pending' }).click()
  await expect.element(container('Competency assessment', 'Anita Joseph')).toBeVisible()
  expect(button('Competency assessments').query()).toBeNull()
  backButtonHandler()
  // The value 1 is that of "All years". The choice outlasts the way through the panels, and the
  // policies were fetched a single time for it.
  await expect.element(policy).toHaveValue('1')
  expect(suite.asked('getPolicyDetails')).toHaveLength(1)
})

// The first employee's grade is too low and the second's is enough, so one gets a message and the
// other the page.
test("peers' feedback goes by the grade, in any case", async () => {
  await openApp({ as: 'E1006', route: 'newPMSDashboard' })
  await tapEntry("Peers' feedback")
  await sees('Applicable for G4 and above.')
  await openApp({ as: 'E1002', route: 'newPMSDashboard' })
  await tapEntry("Peers' feedback")
  await expect.poll(() => location.hash).toBe('#pmsOthersFeedback')
})

test('every older page is reached by taps, and Back leads to the page before', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'newPMSDashboard' })
  await tapEntry('Important note')
  await answer('Got it')
  await tap('Classic dashboard')
  // Surveys leads nowhere for this user, and an entry without a lead is shown disabled.
  await expect.element(button('Surveys')).toBeDisabled()
  // Goes to a page and back, checking the heading each time, so that a wrong return shows at the
  // entry that caused it.
  const visit = async (entry: string, heading: string, back: string) => {
    await tapEntry(entry)
    await title(heading)
    backButtonHandler()
    await title(back)
  }
  for (const name of ['Goal sheets', 'Badges', 'Competencies', 'Star dashboard'])
    await visit(name, name, 'PMS')
  await visit('Completed goals', 'PMS Actions', 'PMS')
  await visit('Feedback', 'Request feedback', 'PMS')
  await visit('Tasks', textMessages.messages.taskList, 'PMS')
  // Numbers arrive as strings, as they travel in the query. The single request also shows that the
  // other visits did not ask for the containers again.
  expect(suite.asked('pmsDashBoard').map(({ query }) => query)).toEqual([
    { GoalCreaterCode: 'E1001', PageNo: '1', PageSize: '50', Status: '2' },
  ])

  await tap('Goals overview')
  await visit('All goals', 'Goal sheets', 'My goals')
  await visit('Add goals', 'Goal sheets', 'My goals')
  await tapEntry('Goal details')
  await page.getByRole('tab', { name: 'My competencies' }).click()
  await page.getByRole('article', { name: 'Teamwork' }).getByRole('button').click()
  await sees('Others learn it from them')
  await answer('Close')
  await page.getByRole('tab', { name: 'My goals' }).click()
  await goalRow('Raise plant output').getByRole('button').click()
  await sees('Emp Code: 2001')
  await sees('Out of 30%')
  // Changing between the tabs and opening a goal must not fetch the goals again.
  expect(suite.asked('pmsGetMyGoals')).toHaveLength(1)
  await back()
  await title('My performance')
})
