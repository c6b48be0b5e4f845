/*
 * Walks through the dashboard in a browser against a stubbed server: signing in, choosing a cycle,
 * role and tile, opening sheets and coming back. Several tests go from one sheet or cycle to
 * another and check that the right things stay and the rest is gone. Checks that something is
 * absent follow a wait for something that must be present, since on a page still loading they
 * would pass for nothing.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '#base/settings'
import { launch } from '#features/home/menu/launch'
import { type Address, navigate } from '#frame/pages'
import { startAgain } from '#tests/comeBack'
import { answer, container, goalRow, priya, tap } from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { chooseCycle, openDashboard, openRow, openSheet, tile } from '#tests/sheetWalks'
import { button, sees } from '#tests/taps'

/**
 * A locator looks anew at each use, so this one serves all tests, also after the page was drawn
 * again or the app restarted.
 */
const cycle = page.getByLabelText('Performance cycle')

test('the menu signs in first, and the dashboard bears the name that the company gives it', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT' })
  // The settings object outlives a test, so the old value is put back even if the test fails
  // halfway.
  const before = settings.rovanConfiguration
  onTestFinished(() => void Object.assign(settings, { rovanConfiguration: before }))
  settings.rovanConfiguration = ['next']
  suite.trouble('authenticationForPMS', { status: 500 })
  launch('showPMSV3Dashboard')
  await sees('Error in PMS authentication, please try again')
  // A failed sign-in must not open the dashboard; it opens after Retry has succeeded.
  expect(location.hash).not.toBe('#pmsV3dashboard')
  await answer('Retry')
  await expect.element(page.getByRole('heading', { name: 'E-PMS' })).toBeVisible()
  await expect.element(cycle).toHaveDisplayValue(/Annual appraisal/)
  // What waits stands open from the start.
  await expect.element(page.getByRole('tab', { name: 'Pending', selected: true })).toBeVisible()
})

// No tile is tapped here: the list opens by itself because something waits and nothing was chosen
// yet.
test('whoever looks for a sheet among the approvals finds what waits open', async () => {
  await openApp({ as: 'H1001', company: 'NEXT', route: 'approvals' })
  await (await scrollTo(button('PMS'))).click()
  await expect.element(page.getByRole('tab', { name: 'Pending', selected: true })).toBeVisible()
})

test('the lists follow the cycle; cycle, role and tile stay on return', async () => {
  const { suite } = await openDashboard('E1003', 'Annual appraisal', 'Actions')
  // A count of 0 shows no number at all, so a digit from 1 to 9 after the label proves that
  // something waits.
  await expect.element(tile('Actions')).toHaveTextContent(/Actions\s*[1-9]/)
  await expect.element(container('Competency assessment', 'Anita Joseph', 'Annual appraisal')).toBeVisible()
  await page.getByLabelText('Role').selectOptions('Manager')
  await chooseCycle('Last year')
  await sees('Nothing is waiting for you in this cycle')
  // Nothing waits in the chosen cycle, yet the number stays, because the tile counts the other
  // cycles too.
  await expect.element(tile('Actions')).toHaveTextContent(/Actions\s*[1-9]/)
  // Tapping a cycle in this region switches the dashboard to it, which the next line checks on the
  // select.
  await page.getByRole('region', { name: 'Waiting in other cycles' }).getByText('Annual appraisal').click()
  await expect.element(cycle).toHaveDisplayValue(/Annual appraisal/)
  await expect.element(container('Competency assessment', 'Anita Joseph', 'Annual appraisal')).toBeVisible()
  await chooseCycle('Last year')
  await openRow('Last year', 'Goal setting', 'Anita Joseph', 'Completed')
  await expect.element(goalRow('Sample more batches')).toHaveTextContent('Approved')
  // A completed sheet of a past cycle can be read but not changed, so no button for a change may
  // be offered.
  await expect
    .element(page.getByRole('button', { name: /Revise|Send|Delete|Add to/ }))
    .not.toBeInTheDocument()
  await expect.element(page.getByText(/Stretch Goals|Out of/)).not.toBeInTheDocument()
  history.back()
  // Cycle and role are checked after going back, when the dashboard has been built a second time.
  await expect.element(cycle).toHaveDisplayValue(/Last year/)
  await expect.element(page.getByLabelText('Role')).toHaveDisplayValue(/Manager/)
  await expect.element(page.getByRole('tab', { name: 'Pending', selected: true })).toBeVisible()
  // The dashboard was opened twice by now, but the policies were requested once: the second
  // opening has to use the first answer.
  expect(suite.asked('pmsV3getPolicyDetails')).toHaveLength(1)
})

test('a sheet that was begun comes back with its cycle', async () => {
  const { suite } = await openSheet('E1003', 'Growth review', 'Goal evaluation', 'Anita Joseph')
  const comment = page.getByLabelText('Overall comment')
  await comment.fill('Steady all year')
  // The route is the address without its `#`. The same suite is passed on, so the restarted app
  // talks to the same stubbed server.
  await startAgain({
    as: 'E1003',
    company: 'NEXT',
    route: location.hash.slice(1) as Address,
    suite,
  })
  // The cycle wasn't chosen again after the restart, so it must have been restored along with the
  // draft.
  await expect.element(cycle).toHaveDisplayValue(/Growth review/)
  await tile('Actions').click()
  await openRow('Growth review', 'Goal evaluation', 'Anita Joseph')
  await expect.element(comment).toHaveValue('Steady all year')
})

test('a refused configuration is told, and opens nothing', async () => {
  const { suite } = await openDashboard('E1001', 'Annual appraisal', 'Actions')
  suite.trouble('getConfigData', { refuse: 'The template is being changed.' })
  await openRow('Annual appraisal', 'Goal setting', priya)
  await sees('The template is being changed.')
  // The refusal has to come before any navigation, so the user is still on the dashboard with the
  // message.
  expect(location.hash).toBe('#pmsV3dashboard')
})

// Three sheets are opened in turn: Rahul's matrix sheet with an unsent comment, Anita's completed
// one, then Rahul's in another cycle. Goals, names and the comment of an earlier sheet must not
// reach a later one.
test("nothing of one reportee's sheet shows in the next, or is sent for it", async () => {
  const { suite } = await openSheet('M1001', 'Project matrix', 'Goal approval', 'Rahul Desai')
  await sees("Rahul's goals, as discussed.")
  await sees('Matrix manager')
  await page.getByLabelText('Overall comment').fill('For Rahul only')
  history.back()
  await answer('Discard')
  await chooseCycle('Annual appraisal')
  await openRow('Annual appraisal', 'Goal approval', 'Anita Joseph', 'Completed')
  await sees("Anita's goals, as discussed.")
  await expect.element(goalRow('Sample more batches')).toBeVisible()
  // Runs after Anita's goal is visible, so it judges her loaded sheet and not an empty page.
  await expect.element(page.getByText(/Rahul|Deepa|Shorten changeovers/)).not.toBeInTheDocument()
  await expect.element(button('Approve all')).not.toBeInTheDocument()
  history.back()
  await chooseCycle('Growth review')
  await openRow('Growth review', 'Goal approval', 'Rahul Desai')
  await tap('Approve all')
  await answer('Approve')
  await sees('Goal Approval Done')
  // The ids must be those of the sheet open now, and the discarded 'For Rahul only' must not
  // travel along as a `Comment`.
  expect(suite.last('pmsV3ApproveGoals')).toMatchObject({ APTemplateId: 330, GoalForWhom: 1002 })
  expect(suite.last('pmsV3ApproveGoals')).not.toHaveProperty('Comment')
})

// Both addresses are tried with the app running, first while a sheet is open and then from the
// dashboard.
test("an address that is not the open sheet's leads to the dashboard", async () => {
  await openSheet('E1001', 'Annual appraisal', 'Goal setting', priya)
  await expect.element(goalRow('Raise line yield')).toBeVisible()
  navigate('pmsV3AddEditGoals/330/1/1002/1/1001/1')
  await expect.element(cycle).toBeVisible()
  // The dashboard is already on screen, so seeing it would prove nothing. The hash is polled
  // instead, as it changes back only some time after `navigate`.
  navigate('pmsV3SaveGoals')
  await expect.poll(() => location.hash).toBe('#pmsV3dashboard')
})
