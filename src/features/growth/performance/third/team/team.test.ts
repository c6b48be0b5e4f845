/*
 * Walks through the goals pages in a browser against a simulated server, from the employee's side
 * and from the manager's. Each test opens the dashboard or a sheet as a given employee, acts
 * through visible labels and then checks the page or the last request sent. Where two people take
 * part, the same suite is passed on to the second opening, so that what the first one did still
 * counts. Replies can be refused, held or altered before the step that needs it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createSuite } from '#suite/start'
import { answer, container, tap } from '#tests/goalWalks'
import { openDashboard, openSheet } from '#tests/sheetWalks'
import { button, card, sees } from '#tests/taps'

/**
 * The name must start the button's text and be followed by a space, because a row goes on with
 * further details after it.
 */
const open = (name: string) => page.getByRole('button', { name: new RegExp(`^${name} `) }).click()
/**
 * Searched within the task's card, since other tasks have buttons with the same label.
 */
const inTask = (name: string, label: string) =>
  card(name)
    .getByRole('button', { name: new RegExp(`${label}$`) })
    .click()
const popup = page.getByRole('dialog', { name: 'Task Check-In' })

test('a task is added, checked in on, updated and deleted with a remark', async () => {
  const { suite } = await openDashboard('E1001', 'Annual appraisal', 'Goals')
  await open('Raise line yield')
  await tap('Add Task')
  await page.getByLabelText('Task name').fill('Weigh the waste')
  await page.getByLabelText('Target').fill('60')
  await page.getByLabelText('Start date').fill('2026-12-16')
  // One day before the start, to run into the form's check of the dates; 5 January then passes it.
  await page.getByLabelText('Due date').fill('2026-12-15')
  await answer('Add')
  await sees('The due date cannot be before the start date.')
  await page.getByLabelText('Due date').fill('2027-01-05')
  // The refusal holds for one request. The page shows the fixed text, not the server's "No.", and
  // the second "Add" succeeds without refilling, so the form must keep its values after a failure.
  suite.trouble('pmsV3AddGoalTask', { refuse: 'No.' })
  await answer('Add')
  await sees('Error in task creation, please try again.')
  await answer('Add')

  await inTask('Weigh the waste', 'Check in')
  await page.getByLabelText('Progress so far').fill('30')
  // 30 of 60 is 50%, just what is expected, and still at risk: on track needs more than that. The
  // popup shows this before anything is submitted.
  await expect.element(popup).toHaveTextContent(/At Risk\s*50% Completed · 50% Expected/)
  await page.getByLabelText('Progress so far').fill('20')
  // 20 of 60 is 33.333…%, shown with two decimals.
  await expect.element(popup).toHaveTextContent(/\b33.33% Completed/)
  await page.getByLabelText('Progress so far').fill('45')
  await expect.element(popup).toHaveTextContent(/On Track\s*75% Completed/)
  await answer('Check in')
  await expect.element(card('Weigh the waste')).toHaveTextContent(/45 of 60.*On Track/)

  await inTask('Weigh the waste', 'Edit')
  await page.getByLabelText('Target').fill('180')
  await answer('Update')
  // 45 of 180 is 25%, so the higher target alone turns the task from on track to at risk.
  await expect.element(card('Weigh the waste')).toHaveTextContent(/45 of 180.*At Risk/)
  const update = suite.last('updateTaskCheckIn')
  // The description and attachments were blank before and after, so `updateTaskCheckIn` leaves
  // them out; the target, filled in as text, is sent as a number.
  expect([update.target, 'description' in update, 'attachments' in update]).toEqual([180, false, false])

  // Both tasks have to go, as the text for an empty goal is expected afterwards.
  for (const name of ['Weigh the waste', 'Review the weekly figures']) {
    await inTask(name, 'Delete')
    await page.getByLabelText('Remark').fill('Not needed')
    await answer('Delete')
    await expect.element(card(name)).not.toBeInTheDocument()
  }
  await sees('No tasks yet')
  // The id goes out as a string here, because `deleteTaskCheckIn` converts it; an update sends it
  // as it was read.
  expect(suite.last('deleteTaskCheckIn')).toEqual({ taskId: expect.any(String), comment: 'Not needed' })
})

test('her own goals lead to their sheet while that waits for her', async () => {
  const suite = createSuite()
  // Keeps the replies back until `answerAll` is called, so that the page can be examined while it
  // waits.
  const answerAll = suite.hold('pmsV3getListOfGoalsByAssmId', { times: 20 })
  await openDashboard('E1001', 'Project matrix', 'Goals', suite)
  // The way to it stands above the goals: they wait, or they would move away.
  const frequency = page.getByLabelText('Frequency')
  await expect.element(frequency).toBeInTheDocument()
  // Already in the document but hidden: the goals' part is built and shows only once the held
  // replies arrive.
  await expect.element(frequency).not.toBeVisible()
  answerAll()
  await expect.element(frequency).toBeVisible()
  await page.getByRole('button', { name: /^Add or change goals/ }).click()
  await expect.element(button('Send for approval')).toBeVisible()
  // The counterpart: for this employee the goals show, but no button leads to a sheet. Waiting for
  // a goal first keeps the absence from being true merely because the page is still empty.
  await openDashboard('E1003', 'Project matrix', 'Goals', suite)
  await sees('Sample more batches')
  await expect.element(page.getByRole('button', { name: /^Add or change/ })).not.toBeInTheDocument()
})

test('a goal that waits for the employee tells its target, and leads to the sheet to answer', async () => {
  await openDashboard('E1006', 'Annual appraisal', 'Goals')
  await open('Reduce packing waste')
  await sees('15%')
  await page.getByRole('button', { name: /^These goals are waiting for you/ }).click()
  await expect.element(container('Goal setting', 'Imran Sheikh', 'Annual appraisal')).toBeVisible()
})

test('goals that came back to the manager lead there from the goals of the team', async () => {
  const { suite } = await openSheet('E1006', 'Annual appraisal', 'Goal setting', 'Imran Sheikh')
  await tap('Send back')
  await page.getByLabelText('Remark').fill('10% is enough')
  await answer('Send back')
  await sees('Nothing is waiting for you')
  // Opened with the same suite, so that the manager meets the goals just sent back.
  await openDashboard('M1001', 'Annual appraisal', 'Goals', suite)
  await page.getByRole('tab', { name: "My team's goals" }).click()
  await open('Imran Sheikh')
  const waiting = page.getByRole('button', { name: /^These goals are waiting for you/ })
  await expect.element(waiting).toBeVisible()
  await open('Reduce packing waste')
  await sees('15%')
  await waiting.click()
  await expect.element(container('Goal setting', 'Imran Sheikh', 'Annual appraisal')).toBeVisible()
})

test('a task is changed where the reply tells little of it', async () => {
  const suite = createSuite()
  // Cuts each task down to three fields, so its name, description, dates and attachments are
  // unknown to the form.
  suite.alter('getEmployeeGoalsWithTasks', goals => {
    for (const goal of goals)
      goal.tasks = goal.tasks?.map(({ taskId, target, expectedProgress }: Record<string, unknown>) => ({
        taskId,
        target,
        expectedProgress,
      }))
  })
  await openDashboard('E1001', 'Annual appraisal', 'Goals', suite)
  await open('Raise line yield')
  await button('Edit').click()
  await page.getByLabelText('Target').fill('180')
  await answer('Update')
  await expect.element(popup).not.toBeInTheDocument()
  // An exact comparison: a field that was blank and stayed so must not be sent, or it could
  // overwrite what the server holds.
  expect(suite.last('updateTaskCheckIn')).toEqual({ taskId: expect.any(Number), target: 180 })
})

test('a cancelled update brings back what was removed; the goal has comments of its check-ins', async () => {
  await openDashboard('E1001', 'Growth review', 'Goals')
  await open('Raise line yield')
  await inTask('Review the monthly figures', 'Edit')
  await tap('Remove Cycle times.pdf')
  await answer('Cancel')
  // "Keep" turns down the discarding, so the form stays open and the removed file stays gone; only
  // "Discard" below brings it back.
  await answer('Keep')
  await expect.element(button('View Cycle times.pdf')).not.toBeInTheDocument()
  await answer('Cancel')
  await answer('Discard')
  await expect.element(button('View Cycle times.pdf')).toBeVisible()
  await expect.element(page.getByLabelText('Task name')).not.toBeInTheDocument()
  await answer('Close')

  await tap('Comments')
  await page.getByLabelText('Your comment').fill('Going well')
  await answer('Save')
  await expect.element(page.getByRole('listitem').getByText('Going well')).toBeVisible()
})

test("a manager opens a reportee's goals by policy and frequency", async () => {
  const { suite } = await openDashboard('M1001', 'Annual appraisal', 'Goals')
  // Without names in the reply, the policies must still be selectable by name further down, which
  // tests the fallback in `goalPolicy`.
  suite.alter('getTeamGoalsCreationFrequency', policies => {
    for (const one of policies) delete one.policyName
  })
  await sees('Commission the new line')
  const ofTeam = page.getByRole('tab', { name: "My team's goals" })
  await ofTeam.click()
  await open('Priya Nair')
  await expect.element(page.getByRole('heading', { name: 'Team Goals' })).toBeVisible()
  // Going back must restore the tab of the team, not just the dashboard.
  history.back()
  await expect.element(ofTeam).toHaveAttribute('aria-selected', 'true')
  await sees('Priya Nair')
  // Absent under this policy; the same button is expected at the end, under "Growth review".
  await expect.element(button('Growth talk')).not.toBeInTheDocument()
  await page.getByLabelText('Policy').selectOptions('Growth review')
  await page.getByLabelText('Frequency').selectOptions('Second half')
  // The earlier list has to leave first, which shows that the reportees follow the new policy and
  // frequency.
  await expect.element(page.getByText('Priya Nair', { exact: false })).not.toBeInTheDocument()
  await open('Rahul Desai')
  await expect.element(page.getByRole('heading', { name: 'Team Goals' })).toBeVisible()
  await sees('Shorten changeovers')
  await expect.element(page.getByText('Ship orders on time', { exact: false })).not.toBeInTheDocument()
  // The goals page has a frequency choice of its own: this goal was absent under "Second half" and
  // appears under "Whole year".
  await page.getByLabelText('Frequency').selectOptions('Whole year')
  await open('Ship orders on time')
  await expect.element(card('Agree on the steps: Ship orders on time')).toBeVisible()
  await expect.element(button('Growth talk')).toBeVisible()
})
