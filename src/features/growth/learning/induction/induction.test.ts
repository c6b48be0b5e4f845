/*
 * Walks through the induction in a browser against a simulated server, from the welcome video to
 * the dashboard. The helpers prepare the server's data, open learning and carry out one step each;
 * the tests string them together and then look at the page reached and at the module marks the
 * server received. In the demo course the video is module 11, the document 12, the quiz 13 and the
 * feedback 14.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import { complete } from '#suite/growth/learning/store'
import type { Suite } from '#suite/suite'
import {
  acknowledge,
  choose,
  drag,
  isAt,
  marks,
  nextTo,
  playableFilm,
  playToEnd,
  tap,
  videoOnShow,
  write,
} from '#tests/learningWalks'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'

const withVideo = (suite: Suite) =>
  suite.alter('mandatory_course', ({ url }) => {
    url[0].externalurl = playableFilm
  })

/**
 * Sets modules as complete before the app opens. These don't count among the marks that the tests
 * read later.
 */
const having =
  (...modules: number[]) =>
  (suite: Suite) => {
    const company = suite.company('DEMO')
    for (const cmid of modules) complete(company, personOf(company, 'E1010'), cmid)
  }

/**
 * Starts on an unrelated page and launches learning from there, so the induction opens at its
 * first open step.
 */
async function openLearning(options: Parameters<typeof openApp>[0] = {}) {
  const app = await openApp({ as: 'E1010', route: 'holiday_list', ...options })
  await launch('launchKelvoLearnApp')
  return app
}

/**
 * The last answer is wrong in both uses, so the two others decide the score: both right gives 2 of
 * 3, or 67%, both wrong gives 0%.
 */
async function takeQuiz(gift: string, mayStop: string) {
  await tap('Start the quiz')
  // Accepts 9 minutes as well, as the clock may have ticked before it is read.
  await expect.element(page.getByRole('timer')).toHaveTextContent(/(10|9) : \d/)
  await choose(gift)
  await nextTo(2)
  await choose(mayStop)
  await nextTo(3)
  await write('Nobody')
  await tap('Submit')
}

async function skipVideo() {
  await tap('Skip video')
  await tap(/^Skip$/)
}

async function giveFeedback() {
  await choose('4 out of 5 stars')
  await nextTo(2)
  await write('Nothing')
  await tap(/^Submit$/)
  await sees('Answered')
}

test('the welcome video can only be watched, and leads to the code of conduct', async () => {
  await openLearning({ prepare: withVideo })
  await sees('Welcome to Kelvo Textiles')
  await tap('Play')
  const video = await videoOnShow()
  expect(video.paused).toBe(false)
  video.pause()
  // Dragging towards the end must not get there: the video can't be wound on.
  expect(await drag(video, video.duration)).toBeLessThan(video.duration / 2)
  await playToEnd(video)
  // What reads a PDF is large, and is fetched only now.
  const title = page.getByRole('img', { name: /^Our code of conduct/ })
  await expect.element(title, { timeout: 60_000 }).toBeVisible()
  expect(document.querySelectorAll('[data-page]')).toHaveLength(3)
})

test('a new joiner finds the induction at home, fails once, passes, and from then on opens the dashboard', async () => {
  const { suite } = await openApp({ as: 'E1010', now: '2028-05-05T06:00Z' })
  await tap(/^Your induction/)
  await skipVideo()
  await tap('Go to the quiz')
  await takeQuiz('Accept it', 'False')
  await acknowledge('Your score is 0%, please do the induction programme again')

  await skipVideo()
  await tap('Go to the quiz')
  // Neither skipping the steps nor failing the quiz may leave a mark.
  expect(marks(suite)).toEqual([])
  await takeQuiz('Decline and report it', 'True')
  await acknowledge(/with 67%, please proceed/)
  // It leads to the feedback that is yet to be given.
  await tap('Finish the induction')
  await giveFeedback()
  // Video and document were skipped, yet passing the quiz marks them along with itself. The
  // feedback's module is still missing, as it is marked by the ending and not by the answers.
  expect(marks(suite).sort()).toEqual(['11', '12', '13'])
  await tap('Finish the induction')
  await acknowledge('Feedback completed successfully')
  await sees('My learning plan')
  backButtonHandler()
  await isAt('home')
  await sees('Used often')
  // The finished induction must be gone from home at once, before the app is opened anew.
  expect(page.getByText('Your induction').query()).toBeNull()

  await launch('launchKelvoLearnApp')
  await isAt('LMSDashBoard')
  // The same server data is opened again, and the employee no longer counts as a new joiner.
  await openApp({ as: 'E1010', route: 'holiday_list', suite })
  expect(user!.StatusCode).toBe('exist')
})

test('an ending that fails is no success, and is taken up again without the answers', async () => {
  const { suite } = await openLearning({ prepare: having(11, 12, 13) })
  suite.trouble('submit_feedback', { isLost: true })
  await tap('Your first days')
  await choose('4 out of 5 stars')
  await nextTo(2)
  await write('Nothing')
  await tap(/^Submit$/)
  // Two failures cover the first try and the one after Retry, so the ending is given up at Cancel.
  suite.trouble('update_mandatory_course_status', { status: 500, times: 2 })
  await tap('Finish the induction')
  await tap('Retry')
  await tap('Cancel')
  // Modules are marked after the course's status, so a failed status must leave them untouched.
  expect(marks(suite)).toEqual([])

  await openLearning({ suite })
  await sees('Answered')
  await tap('Finish the induction')
  await acknowledge('Feedback completed successfully')
  expect(suite.asked('submit_feedback')).toHaveLength(2)
  // The other three were complete from the start, so the resumed ending adds just the feedback's
  // module.
  expect(marks(suite)).toEqual(['14'])
})

// With the quiz complete, the open video isn't shown again: its module 11 is marked and the
// feedback opens.
test('a passed quiz is not forgotten with the marks that were lost', async () => {
  const { suite } = await openLearning({ prepare: having(12, 13) })
  await sees('Your first days')
  expect(marks(suite)).toEqual(['11'])
})

// Video and quiz name home as their way out; the document names none, so its page stays.
test.each([
  ['lmsWelcomePage', 'home'],
  ['showDocument', 'showDocument'],
  ['lmsQuiz', 'home'],
] as const)('a failed check on %s leads to %s', async (step, address) => {
  const { suite } = await openLearning()
  await sees('Skip video')
  // The course is loaded by now and kept, so the trouble set below strikes the step's own check
  // and not the launch.
  navigate('holiday_list')
  await sees('Republic Day')
  suite.trouble('check_module_completed', { status: 500 })
  navigate(step)
  await acknowledge('Unable to connect')
  await isAt(address)
})

test('a step whose check says nothing is passed over', async () => {
  const { suite } = await openLearning()
  await sees('Skip video')
  // Two empty replies meet the checks of document and quiz, which are both passed over. The
  // feedback's check is answered normally again, so the walk stops there.
  suite.trouble('check_module_completed', { reply: {}, times: 2 })
  await skipVideo()
  await sees('Your first days')
})

test('a video and a document that do not load can be left behind', async () => {
  await openLearning({
    prepare(suite) {
      suite.trouble('learning/Safety film.webm', { status: 404 })
      suite.trouble('stored/Our code of conduct.pdf', { reply: 'No PDF' })
    },
  })
  await tap('Play')
  await sees('error while loading video')
  await tap('Download')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  expect(fakeDevice.saved.map(({ name }) => name)).toEqual(['Safety film.webm'])
  await skipVideo()
  await acknowledge('while loading COC policy')
  await sees('Start the quiz')
})

// The entry keeps its id, so the video step still opens, but its empty address ends it before the
// check.
test('a video without an address leads home', async () => {
  await openLearning({
    prepare: suite => suite.alter('mandatory_course', course => ({ ...course, url: [{ id: 11 }] })),
  })
  await acknowledge('There is no new joiner course')
  await isAt('home')
})

test('NEXT greets in its own words, and lets the video be wound on', async () => {
  await openLearning({ company: 'NEXT', prepare: withVideo })
  await sees('Welcome on board')
  await tap('Play')
  const video = await videoOnShow()
  video.pause()
  // The same drag that is held back for the demo company reaches second 4 here.
  expect(await drag(video, 4)).toBe(4)
})
