/*
 * Walks learners and a trainer through classroom sessions in a browser, against a suite that
 * answers for the server. openWorkshop brings a learner to the workshop's sessions or its feedback
 * and returns the suite. Handing that suite to a later opening lets another person, or the same
 * one coming back, meet what was done before. Failures are arranged on the suite just before the
 * step that should meet them, so the order of the lines matters.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { startAgain } from '#tests/comeBack'
import { answer } from '#tests/goalWalks'
import { acknowledge, choose, isAt, nextTo, tap } from '#tests/learningWalks'
import { openApp } from '#tests/openApp'
import { card, sees, tab } from '#tests/taps'
import { openTrainer, startFireDrill } from '#tests/trainingWalks'
import { fetchUserFeedBack } from '../trainer/journal/journal.server'
import { fetchTrainerDashboardData } from '../trainer/trainer.server'

/**
 * `kind` is the start of a link's name followed by a space, such as 'Feedback' or 'Face to face'.
 * Without a suite the walk begins afresh; `open` is replaced where the app has to come back rather
 * than open anew.
 */
async function openWorkshop(kind: string, suite?: Suite, as = 'E1001', open: typeof startAgain = openApp) {
  const app = await open({ as, route: 'LMSCategories', suite })
  await tap(/^Safety/)
  await tap(/^Fire safety workshop/)
  await page.getByRole('link', { name: new RegExp(`^${kind} `) }).click()
  return app.suite
}

/**
 * Leaves the dialog open, so that a test can read it or cancel it; signUpFor goes on to confirm.
 */
const askFor = (session: string) => card(session).getByRole('button', { name: 'Sign up' }).click()

async function signUpFor(session: string) {
  await askFor(session)
  await answer('Sign up')
}

test('a learner signs up, hears of the start and rates her session; the trainer hears of that', async () => {
  const suite = await openWorkshop('Feedback')
  await sees('No sessions to rate')
  backButtonHandler()
  await page.getByRole('link', { name: /^Face to face/ }).click()
  await expect.element(card('Fire drill: day shift')).toHaveTextContent('In progress')
  await expect.element(card('Fire drill: stores')).not.toHaveTextContent('In progress')
  await askFor('Fire drill: stores')
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Fire drill: stores\s*\w{3} \d+ \w+ \d{4}/)
  await answer('Cancel')
  // Cancelling must send nothing, so this has to be checked before the confirmed sign-up below.
  expect(suite.asked('facetoface_signup')).toEqual([])
  await signUpFor('Fire drill: day shift')
  await expect
    .element(card('Fire drill: day shift'))
    .toHaveTextContent(/Signed up.*Yard & gate 4.*Seats left\s*8/s)
  navigate('showLmsLearningPlan')
  await tab('Not started').click()
  await sees(/^Signed up: \w+/)

  await openTrainer({ suite })
  await startFireDrill()
  await tap(/^Mark attendance/)
  await card('Priya Nair').getByRole('button', { name: 'Present' }).click()
  await sees('1 of 4 marked')

  // Back to the learner on the same suite: the notice she looks for was sent when the trainer
  // started the drill.
  await openApp({ as: 'E1001', route: 'lmsNotificationLayout', suite })
  await tab(/^Unread( \d+)?$/).click()
  await sees('Your training has started: Fire drill: day shift')
  await openWorkshop('Feedback', suite)
  await tap(/^Fire drill: day shift/)
  await choose('5 out of 5 stars')
  await nextTo(2)
  await choose('3 out of 5 stars')
  await tap('Submit')
  await acknowledge('Feedback completed successfully')
  await isAt('LMSIltCoursesFeedback')

  await openTrainer({ suite, route: 'lmsNotificationLayout' })
  await tab(/^Unread( \d+)?$/).click()
  await sees(/Feedback updated for Fire safety workshop by Ms\s+Priya/)
  const [training] = await fetchTrainerDashboardData('present')
  // The 5 and 3 stars chosen above come back as the averages of the two questions, in the order
  // they were asked.
  expect((await fetchUserFeedBack(training!)).map(({ average }) => average)).toEqual([5, 3])
})

test('the latest session is rated first, and answers that wait stand on no other', async () => {
  const suite = await openWorkshop('Feedback', undefined, 'E1002')
  await expect.element(page.getByRole('main')).toHaveTextContent(/day shift.*dye house/)
  await tap(/^Fire drill: day shift/)
  await choose('5 out of 5 stars')
  // Five stars are chosen but not submitted at this point. The app starts again on the same suite,
  // so the answer must outlast the restart.
  await openWorkshop('Feedback', suite, 'E1002', startAgain)
  await tap(/^Fire drill: dye house/)
  await sees('Fire drill: dye house')
  const star = page.getByRole('radio', { name: '5 out of 5 stars' })
  // The waiting answer belongs to the day shift and must not show up in the form of the dye house.
  await expect.element(star).not.toBeChecked()
  history.back()
  await tap(/^Fire drill: day shift/)
  await expect.element(star).toBeChecked()
})

test('a full session takes nobody, a refusal is told, and the list stays where no new one comes', async () => {
  const suite = await openWorkshop('Face to face')
  await expect.element(card('Fire drill: night shift')).toHaveTextContent('Full')
  expect(card('Fire drill: night shift').getByRole('button').query()).toBeNull()
  suite.trouble('facetoface_signup', { refuse: 'This session is full.' })
  await signUpFor('Fire drill: stores')
  await acknowledge('This session is full.')
  // The sign-up below succeeds, but the list fetched after it is empty. The sessions already on
  // show must stay, with the new sign-up marked.
  suite.trouble('get_course_facetoface_session', { reply: { status: true, facetoface: [] } })
  await signUpFor('Fire drill: stores')
  await sees('Sessions unavailable.')
  await expect.element(card('Fire drill: stores')).toHaveTextContent('Signed up')
})

test('a sign-up whose answer was lost counts, also where the sessions do not tell who signed up', async () => {
  const suite = await openWorkshop('Face to face')
  // Altered once the page has its first list, so only later replies lack is_signedup. The page
  // then has to remember the sign-up by itself.
  suite.alter('get_course_facetoface_session', ({ status, facetoface }) => ({
    status,
    facetoface: facetoface.map(({ id, name }: Record<string, string>) => ({ id, name })),
  }))
  suite.trouble('facetoface_signup', { isLost: true })
  await signUpFor('Fire drill: stores')
  await sees(/^You are signed up\./)
  // One request came from opening the page and one follows the sign-up; polling waits for the
  // second before the cards are judged.
  await expect.poll(() => suite.asked('get_course_facetoface_session')).toHaveLength(2)
  await expect.element(card('Fire drill: stores')).toHaveTextContent('Signed up')
  // The other session must still be on offer, as only the one signed up for may be marked.
  await expect.element(card('Fire drill: day shift')).toHaveTextContent('Sign up')
})
