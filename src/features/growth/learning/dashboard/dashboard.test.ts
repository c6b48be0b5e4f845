/*
 * Tests the learning dashboard, the notifications and the team page in a browser. The suite steers
 * the replies: `hold` keeps one back until it is released, `trouble` makes one fail and `alter`
 * rewrites its content. Where the first request of the opened page is concerned, this happens in
 * `prepare`, since the page asks as soon as it opens.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { isAt, tap } from '#tests/learningWalks'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'

/**
 * Looks at once and does not wait, so the figures must have arrived before it is called. The space
 * after the name in the pattern matches because a button's name goes on with its description, as
 * in "My Team Your team's progress".
 */
const entries = () =>
  ['My Team', 'Trainings', 'Historical data'].filter(name =>
    page.getByRole('button', { name: new RegExp(`^${name} `) }).query(),
  )

test.each([
  ['E1001', []],
  ['M1001', ['My Team']],
  ['E1005', ['Trainings', 'Historical data']],
])('%s is also offered %j', async (as, offered) => {
  await openApp({ as, route: 'LMSDashBoard' })
  // These figures come in the same answer as the trainer and team flags; without this wait the
  // list would be empty for everyone.
  await sees('2 / 18')
  expect(entries()).toEqual(offered)
})

test('late figures leave the entries in their place', async () => {
  await page.viewport(320, 640)
  // The viewport outlives the test, so it is set back for those that follow.
  onTestFinished(() => page.viewport(390, 844))
  let release = () => {}
  const { suite } = await openApp({
    as: 'E1001',
    route: 'LMSDashBoard',
    prepare: suite => {
      release = suite.hold('dashboard_stats')
    },
  })
  const top = () =>
    page
      .getByRole('button', { name: 'My learning plan Your courses and sessions' })
      .element()
      .getBoundingClientRect().top
  await sees('My learning plan')
  // Measured while the reply is still held, thus with the placeholders on show.
  const before = top()
  release()
  await untilCalm(suite)
  await sees('2 / 18')
  expect(top()).toBe(before)
})

test('after a failure a trainer keeps her entries, and retries or goes home', async () => {
  const { suite } = await openApp({ as: 'E1005', route: 'LMSDashBoard' })
  // The good answer has to arrive before the trouble starts, as it puts the trainer flag into the
  // shared state.
  await sees('As a trainer')
  await tap(/^Courses/)
  await sees('Quality')
  // Two refusals are needed: one for the visit and one for the retry, so that the dialog returns
  // and can be cancelled.
  suite.trouble('dashboard_stats', { refuse: 'Busy', times: 2 })
  navigate('LMSDashBoard')
  await sees('Unable to fetch dashboard stats, please try again.')
  await sees('As a trainer')
  const before = suite.asked('dashboard_stats').length
  await page.getByRole('alertdialog').getByRole('button', { name: 'Retry' }).click()
  await tap('Cancel')
  await isAt('home')
  // Proves that Retry sent another request and did not merely close the dialog.
  expect(suite.asked('dashboard_stats').length).toBeGreaterThan(before)
})

test('opening an unread notification moves it to the read ones', async () => {
  await openApp({ as: 'E1001', route: 'LMSDashBoard' })
  await tap(/Notifications.*unread/)
  await sees('Welcome to learning')
  await page.getByRole('tab', { name: /^Unread/ }).click()
  await tap(/^New course in your plan/)
  await sees('You have been enrolled in Plant safety essentials.')
  await tap('Close')
  await expect.element(page.getByText('New course in your plan', { exact: false })).not.toBeInTheDocument()
  await page.getByRole('tab', { name: 'Read' }).click()
  await sees('New course in your plan')
})

test('a notification that is a heading alone is read without a sheet', async () => {
  await openApp({
    as: 'E1001',
    route: 'lmsNotificationLayout',
    prepare: suite =>
      suite.alter('get_notifications', ({ messages }) => ({
        messages: messages.map((message: object) => ({ ...message, fullmessagehtml: null })),
      })),
  })
  await page.getByRole('tab', { name: /^Unread/ }).click()
  await tap(/^New course in your plan/)
  await sees('The notification is under “Read” now.')
  await page.getByRole('tab', { name: 'Read' }).click()
  await sees('New course in your plan')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // Once read, a heading alone has nothing to open and is no longer a button.
  await expect.element(page.getByRole('button', { name: /^New course in your plan/ })).not.toBeInTheDocument()
})

test("a team's members show without its totals, and one without fields has the defaults", async () => {
  await openApp({
    as: 'M1001',
    route: 'LMSMyTeam',
    prepare(suite) {
      suite.trouble('get_team_totals', { status: 500 })
      // The empty member makes each field fall back to its default.
      suite.alter('get_team_progress', ({ members }) => ({ members: [...members, {}] }))
    },
  })
  // This is "0 / 0" followed by "1%": the text of the two neighbouring elements joins without a
  // space.
  await expect.element(page.getByRole('article', { name: '-' })).toHaveTextContent('Activities: 0 / 01%')
  await tap('Retry')
  await sees('Whole team')
})
