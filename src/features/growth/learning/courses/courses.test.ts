/*
 * Walks the running app through the course catalogue, nominations and the learning plan, and
 * through pages opened without what they need. Each test opens the app as one employee on one
 * route, taps entries by their visible names, and checks the screen, the address or the requests
 * that the suite recorded. Replies are changed in `prepare`, before the app opens, or held and
 * failed later. A `hold` or `trouble` has to be in place before the tap that sends its request.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { popupsClose } from '#frame/popups'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { acknowledge, isAt, tap } from '#tests/learningWalks'
import { openApp } from '#tests/openApp'
import { sees, tab } from '#tests/taps'

/**
 * The suite records the plan's requests under this path, while the nomination is looked up by its
 * function name.
 */
const planScript = 'restapi/api_function.php'

test('a learner nominates herself, finds the course in her plan, and comes back to the plan', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'LMSCategories' })
  await tap(/^Leadership/)
  await sees('For those who lead')
  await tap(/^Leading a shift/)
  await tap('Nominate me')
  // The first button only opens the sheet; nothing may be sent before the learner confirms.
  expect(suite.asked('self_nomination')).toHaveLength(0)
  await tap(/^Nominate$/)
  await sees('0 / 1')

  navigate('showLmsLearningPlan')
  await sees('Ms Priya')
  await sees('Reading control charts')
  await tab('Not started').click()
  await tap(/^Leading a shift/)
  await expect.element(page.getByRole('main').getByRole('link')).toHaveTextContent('Documents 1')
  // Without a token in the settings, the plan is asked with the user's own.
  expect(suite.last(planScript)).toEqual({ wstoken: user!.lmsUserToken, wsfunction: 'dashboardcourses' })
  backButtonHandler()
  await isAt('showLmsLearningPlan')
  // The tab chosen before the course was opened must still be chosen after going back.
  await expect.element(tab('Not started')).toHaveAttribute('aria-selected', 'true')
})

test('a learner can nominate herself also where no course says who is enrolled', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'LMSCategories',
    prepare: suite =>
      suite.alter('get_all_courses_nomination', ({ coursedetails }) => {
        // The field is removed rather than set to false, so the list has to cope with its absence
        // in every course.
        for (const course of coursedetails) delete course.is_enrolled
      }),
  })
  await tap(/^Leadership/)
  await tap(/^Leading a shift/)
  await tap('Nominate me')
  // The reply gets lost, yet the nomination must count: the list shows progress and the course
  // opens.
  suite.trouble('self_nomination', { isLost: true })
  await tap(/^Nominate$/)
  await sees('0 / 1')
  await tap(/^Leading a shift/)
  await isAt('showLmsCourseActivities')
})

test('a nomination shows in the list also where its sheet was closed before the answer', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'LMSCategories' })
  await tap(/^Leadership/)
  await tap(/^Leading a shift/)
  await tap('Nominate me')
  // Holding the answer leaves time to close the sheet while the request is still under way.
  const release = suite.hold('self_nomination')
  await tap(/^Nominate$/)
  popupsClose()
  release()
  await sees('0 / 1')
})

test("the plan is asked with the deployment's token where there is one", async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'LMSCategories' })
  settings.lmsLearningPlanToken = 'of-the-deployment'
  // The settings are shared by the whole module graph, so the token has to go again or later tests
  // would send it.
  onTestFinished(() => {
    settings.lmsLearningPlanToken = undefined
  })
  navigate('showLmsLearningPlan')
  // The suite refuses this token, but it has recorded the request, which is all the next check
  // needs.
  await sees('Invalid token')
  expect(suite.last(planScript).wstoken).toBe('of-the-deployment')
})

test('who has begun no course is told where the others are', async () => {
  await openApp({ as: 'E1010', route: 'showLmsLearningPlan' })
  await sees('You find your courses under “Not started”.')
})

test('who has no plan is told so and led to the dashboard', async () => {
  await openApp({
    as: 'E1012',
    route: 'showLmsLearningPlan',
    prepare: suite => declarationsOf(suite.company('DEMO')).set('E1012', { Answer: 'no', FamilyMembers: [] }),
  })
  await acknowledge('No activity exists')
  await isAt('LMSDashBoard')
})

test('an empty course says so, and a course page without its course gives way to the dashboard', async () => {
  await openApp({ as: 'E1001', route: 'LMSVideoActivityLayout' })
  await isAt('LMSDashBoard')
  await tap(/^Courses/)
  await tap(/^Safety/)
  await tap(/^Machine guarding & lockout/)
  await sees('This course has no activities yet')
  navigate('LMSCategories')
  await tap(/^Languages & writing/)
  await expect.element(page.getByRole('heading', { name: 'Languages & writing' })).toBeVisible()
})
