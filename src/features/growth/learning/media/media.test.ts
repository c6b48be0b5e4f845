/*
 * Walks through a course's documents, videos and packages and checks which of them get marked as
 * done. `marks` gives the activity ids that the fake server was told of, and `fakeDevice` records
 * the windows, cookies and screen lock. The first test follows the marks to the dashboard, the
 * plan, the home page and the manager's view. The other two make sure that winding forward, failed
 * loading, leaving early and being offline complete nothing.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import {
  acknowledge,
  drag,
  marks,
  openActivity,
  playableFilm,
  playToEnd,
  tap,
  videoOnShow,
} from '#tests/learningWalks'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'

const withVideos = (suite: Suite) =>
  suite.alter('get_all_courses_nomination', ({ coursedetails }) => {
    // Only the first course's videos get a film that the test browser can play.
    for (const video of coursedetails[0].videos) video.externalurl = playableFilm
  })

async function turnTo(kind: string) {
  backButtonHandler()
  await page.getByRole('link', { name: new RegExp(`^${kind} `) }).click()
}

async function staysShut(name: string) {
  // The name must be on show first, or the missing button would prove nothing.
  await sees(name)
  expect(page.getByRole('button', { name }).query()).toBeNull()
}

test('a document, a video and two packages count on the dashboard, at home, in the plan and for the manager', async () => {
  const { suite } = await openActivity('Documents', withVideos)
  await staysShut('Incident reports')
  await tap('Tools & machines')
  // The viewer's page holds the document in a frame, so the frame's source is read out and fetched
  // as well.
  const viewer = await (await fetch(fakeDevice.opened[0]!)).text()
  const shown = new DOMParser()
    .parseFromString(viewer, 'text/html')
    .querySelector('iframe')!
    .getAttribute('src')!
  expect(await (await fetch(shown)).text()).toContain('(Tools & machines)')
  await expect.element(page.getByRole('button', { name: 'Done Tools & machines' })).toBeVisible()

  await turnTo('Videos')
  await staysShut('Working at height')
  await tap('Lifting loads')
  await playToEnd(await videoOnShow())
  await expect.poll(() => marks(suite)).toEqual(['1012', '1022'])

  for (const [kind, name, address] of [
    ['Exercises', 'Spot the hazard', 'scorm'],
    ['Interactive content', 'Safety signs', 'interactive'],
  ] as const) {
    await turnTo(kind)
    await tap(name)
    await expect.poll(() => fakeDevice.opened.at(-1)).toContain(`/learning/${address}`)
    expect(fakeDevice.cookies.LearningSession).toBe('session-1001')
    const before = marks(suite).length
    // The test closes the window by hand, as a package counts only on exit.
    fakeDevice.page!.onExit!()
    await expect.poll(() => marks(suite)).toHaveLength(before + 1)
  }
  // One mark each for document, video, exercise and interactive content, in the order they were
  // done.
  expect(marks(suite)).toEqual(['1012', '1022', '1031', '1041'])

  await untilCalm(suite)
  navigate('LMSDashBoard')
  await sees(/^6 \/ \d+$/)
  await tap(/^My learning plan/)
  await expect
    .element(page.getByRole('button', { name: /^Plant safety essentials/ }))
    .toHaveTextContent('4 /')
  await longScreen()
  navigate('home')
  await expect.element(page.getByRole('region', { name: 'Learning' })).toHaveTextContent(/In progress\s*2/)
  // The same `suite` is handed on, so the manager sees what the learner's marks have changed.
  await openApp({ as: 'M1001', route: 'LMSMyTeam', suite })
  await expect.element(page.getByRole('article', { name: 'Priya Nair' })).toHaveTextContent('Activities: 6 /')
})

test('a video cannot be wound forward, however often and however far', async () => {
  const { suite } = await openActivity('Videos', withVideos)
  await tap('Lifting loads')
  const video = await videoOnShow()
  await video.play()
  await expect.poll(() => video.currentTime).toBeGreaterThan(1)
  video.pause()
  const reached = video.currentTime
  expect(fakeDevice.isOrientationLocked).toBe(false)
  // The target repeats because a first refused seek must not move the limit. With 1.0 and 1.25 as
  // the last two positions played, a seek to 5.5 lands on 1.0, and so does the next.
  for (const target of [5.5, 5.5, video.duration])
    expect(await drag(video, target)).toBeLessThanOrEqual(reached)
  // Winding back is free: 0.2 lies before the limit and is kept.
  expect(await drag(video, 0.2)).toBeCloseTo(0.2)

  await tap('Wearing your protective gear')
  const other = await videoOnShow()
  // The player is keyed by video, so a new choice gets a new element and with it a fresh lock.
  expect(other).not.toBe(video)
  backButtonHandler()
  await expect.poll(() => fakeDevice.isOrientationLocked).toBe(true)
  expect(marks(suite)).toEqual([])
})

test('what is missing, fails to load or is opened offline completes nothing', async () => {
  const { suite, online } = await openActivity('Exercises')
  await staysShut('Confined spaces')
  await tap('Chemical handling')
  await sees('No content exists.')
  await tap('Spot the hazard')
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  fakeDevice.page!.onError!()
  // The exit after an error must not count, although the window closes as usual.
  fakeDevice.page!.onExit!()

  // Holding the cookie keeps the package from opening until its page has been left.
  const answer = suite.hold('get_cookie')
  await tap('Spot the hazard')
  const turned = turnTo('Documents')
  await expect.element(page.getByText('Spot the hazard')).not.toBeInTheDocument()
  answer()
  await turned
  await untilCalm(suite)
  await tap(/^Document$/)
  await sees('Document is missing.')
  online(false)
  await tap('Safety handbook')
  await acknowledge('Unable to connect')
  // The two are the package that failed and the handbook opened offline. The package whose page
  // was left never opened.
  expect(fakeDevice.opened).toHaveLength(2)
  expect(marks(suite)).toEqual([])
})
