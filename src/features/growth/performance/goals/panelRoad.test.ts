/*
 * Walks through the goal pages as employees and approvers do, and checks both what the screen
 * shows and what the server was asked. Handing `suite` from one sign-in to the next keeps the
 * server's data, so an approver finds what the employee sent. The steps of a test build on each
 * other and can't be reordered freely. Some tests change the server's replies through `alter`,
 * `trouble` or `hold` to reach cases that a plain walk would miss.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { clearToasts } from '#frame/toast'
import { untilCalm } from '#tests/calm'
import {
  answer,
  back,
  container,
  fillGoal,
  fromPanels,
  goalRow,
  openGoal,
  priya,
  tap,
  thisYear,
} from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

/**
 * The first value is the goal's name, by which the new row is found. Waiting for that row keeps
 * the next step from starting on a sheet that still lacks the goal.
 */
async function addGoal(perspective: string, ...values: Parameters<typeof fillGoal>) {
  await tap(`Add to ${perspective}`)
  await fillGoal(...values)
  await tap('Add')
  await expect.element(goalRow(values[0])).toBeVisible()
}

/**
 * Waits for the success message, so that a following sign-in doesn't overtake the request.
 */
async function send() {
  await tap('Send for approval')
  await answer('Send')
  await sees('Goals send for approval successfully.')
}

// The sheet starts with goals worth 30%. Three new ones of 20% make 90%, which is too little to
// send, and a last one of 10% completes it.
test('a sheet is filled, sent, returned, mended, approved and revised', async () => {
  const { suite } = await fromPanels('E1001', 'Goal setting', priya)
  await addGoal('My Goals', 'Start the dye line', '20', 'Date', '2027-02-01')
  await addGoal('My Goals', 'Fewer stops', '20', 'Number', '4')
  await addGoal('My Goals', 'More yield', '20', 'Percentage', '7.5')
  // The date was typed as 2027-02-01 and is shown in words.
  await expect.element(goalRow('Start the dye line')).toHaveTextContent('1 Feb 2027')
  await tap('Send for approval')
  await sees('The total weightage must be 100%. It is now 90%.')
  await answer('Ok')
  await tap('Add to My Goals')
  // 10% is still free on the sheet, but not here: weightage is limited for each perspective, and
  // only Optional Goals has room.
  await sees(/“My Goals” has no weightage left.*Still free: Optional Goals \(10%\)/)
  await page.getByLabelText('Perspective').selectOptions('Optional Goals')
  // 11 is one more than the 10 that are free. The refusal keeps the form filled, so only the
  // weightage has to be typed again.
  await fillGoal('Write a guide', '11', 'Text', 'In use')
  await tap('Add')
  await sees('The weightage cannot be more than 10%.')
  await page.getByLabelText('Weightage (%)').fill('10')
  await tap('Add')
  await send()
  // Once sent, the sheet is no longer pending for the employee and has to be opened from the
  // Completed tab.
  await sees('Your data will be in either pending or completed section.')
  await page.getByRole('tab', { name: 'Completed' }).click()
  await container('Goal setting', priya).getByRole('button').click()
  await expect.element(goalRow('Fewer stops')).toHaveTextContent('Pending')

  await fromPanels('M1001', 'Goal approval', priya, suite)
  // Nothing is decided yet, so submitting must be refused.
  await tap('Submit')
  await sees('Please perform action on goals before submit workflow')
  await tap('Approve all')
  await answer('Approve')
  // With all goals approved, the page asks at once whether to submit. Cancelling leaves the sheet
  // open, and a single goal can still be returned after that.
  await answer('Cancel')
  await expect.element(button('Send all back')).not.toBeInTheDocument()
  await button('Return: Fewer stops').click()
  await page.getByLabelText('Remark').fill('Aim for three')
  await answer('Return')
  // The last decision again brings up the question, this time to send back, because one goal is
  // returned.
  await answer('Send back')
  await sees('Goals sent back to the employee.')

  await fromPanels('E1001', 'Goal setting', priya, suite)
  await expect.element(goalRow('Fewer stops')).toHaveTextContent(/Returned.*Aim for three/)
  await tap('Send for approval')
  // A returned goal blocks sending until it has been changed. Lowering the target from 4 to 3 is
  // enough.
  await sees('Fewer stops: this goal was returned.')
  await answer('Ok')
  await openGoal('Fewer stops')
  await tap('Edit')
  await page.getByLabelText(/^Target/).fill('3')
  await tap('Update')
  await send()

  await fromPanels('M1001', 'Goal approval', priya, suite)
  // The pattern allows only white space between target and remark, so the row must show no status
  // there: the goal is undecided again, yet keeps the earlier remark. After the approval,
  // `Approved` stands in that place.
  await expect.element(goalRow('Fewer stops')).toHaveTextContent(/Target: 3\s*Remark.*Aim for three/)
  await button('Approve: Fewer stops').click()
  await answer('Approve')
  await expect.element(goalRow('Fewer stops')).toHaveTextContent(/Target: 3\s*Approved/)
  await answer('Submit')
  await expect.element(page.getByRole('heading', { name: 'Goal sheets' })).toBeVisible()
  // Checks the exact field names too, with the mixed case that `ofSheet` produces.
  expect(suite.last('pmsSubmitFlow')).toEqual({
    ApTemplateId: 20261,
    GoalContainerId: 101,
    goalForWhom: 1001,
    FrequencyCodeId: 1,
  })

  // Approval has opened the evaluation of the same sheet. Revising the goals must take that away
  // and make the goal setting pending again.
  await openApp({ as: 'E1001', suite, route: 'newGoalPanel' })
  await expect.element(container('Goal evaluation', priya)).toBeVisible()
  await page.getByRole('tab', { name: 'Completed' }).click()
  await container('Goal setting', priya).getByRole('button').click()
  await tap('Revise goals')
  await answer('Revise')
  await expect.element(page.getByRole('tab', { name: 'Pending', selected: true })).toBeVisible()
  await expect.element(container('Goal setting', priya)).toBeVisible()
  await expect.element(container('Goal evaluation', priya)).not.toBeInTheDocument()
})

test("a stretch target, a stretch goal, the manager's goals and the download", async () => {
  const { suite } = await fromPanels('E1001', 'Goal setting', priya)
  await openGoal('Raise plant output')
  await tap('Edit')
  await expect.element(page.getByLabelText('Goal name')).toBeDisabled()
  await page.getByLabelText('Stretch Weightage').fill('5')
  // Changing the unit there and back must leave no trace of the other unit: the update checked
  // below holds exactly one target, the 8%.
  await page.getByLabelText('Unit of measurement').selectOptions('Number')
  await page.getByLabelText('Unit of measurement').selectOptions('Percentage')
  await page.getByLabelText('Target (%)').fill('8')
  await tap('Update')
  // A stretch weightage of 5 without a stretch target is refused.
  await sees('Please enter the stretch target.')
  await page.getByLabelText('Stretch Target').fill('12')
  await tap('Update')
  await openGoal('Raise plant output')
  await sees('12%')
  await tap('Delete stretch target')
  await answer('Delete')
  await expect.element(page.getByText('Stretch Target')).not.toBeInTheDocument()
  // Deleting the stretch target is an update of the goal: both stretch fields go out as null, and
  // the ordinary target stays.
  expect(suite.last('pmsUpdateGoal')).toMatchObject({
    GoalTargets: [{ GoalTargetPercentage: 8 }],
    StretchTarget: null,
    StretchWeightage: null,
  })
  await back()

  // A stretch goal doesn't count towards the total, so the bar shows 30% with it on the sheet. The
  // form for a second one then proposes 50.
  await addGoal('Stretch Goals', 'Win the award', '', 'Text', 'Won')
  await expect.element(page.getByRole('progressbar')).toHaveTextContent('30%')
  await tap('Add to Stretch Goals')
  await expect.element(page.getByLabelText('Weightage (%)')).toHaveValue('50')
  await tap('Cancel')
  await answer('Discard')

  await tap("Manager's goals")
  await sees('Commission the new weaving line')
  await answer('Close')
  await tap('Download')
  await answer('Open')
  // The file opens some time after the tap, hence the polling. Its text must contain the goal
  // added above, which shows that the download reflects the current sheet.
  await expect.poll(() => fakeDevice.opened).toEqual(['file:///GoalSheet_E1001.pdf'])
  expect(await fakeDevice.saved[0]!.file.text()).toContain('Win the award')
})

// One goal is returned before the bulk approval, which must then pass it over.
test('"Approve all" leaves out what was returned, and says so', async () => {
  const { suite } = await fromPanels('M1001', 'Goal approval', 'Rahul Desai')
  await button('Return: Run a 5S drive').click()
  await page.getByLabelText('Remark').fill('Say where')
  await answer('Return')
  await expect.element(goalRow('Run a 5S drive')).toHaveTextContent(/Returned.*Say where/)
  await tap('Approve all')
  // The question lists the goals about to be approved with weightage and target, and after them
  // the names of those that stay returned.
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Approve the other goals\?.*\d+% · Target: .*stay returned:\s*Run a 5S drive/)
  await answer('Approve')
  // No goal is left undecided, so the button goes. The returned one makes the closing question
  // offer to send back, not to submit.
  await expect.element(button('Approve all')).not.toBeInTheDocument()
  await answer('Send back')
  await sees('Goals sent back to the employee.')
  await fromPanels('E1002', 'Goal setting', 'Rahul Desai', suite)
  await expect.element(goalRow('Run a 5S drive')).toHaveTextContent(/Returned.*Say where/)
})

test('goals that the server calls pending are yet to be decided', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'newGoalPanel' })
  // Rewrites the status in the reply, so that goals normally called `created` arrive as `Pending`.
  // It has to be in place before the sheet is opened, which is why this test starts at the list
  // and not with `fromPanels`.
  suite.alter('pmsGetGoalsDetails', ({ GoalDetails }) => {
    for (const goal of GoalDetails.Perspectives.flatMap(({ Goals }: { Goals: unknown[] }) => Goals))
      if (goal.ApprovalGoalStatus === 'created') goal.ApprovalGoalStatus = 'Pending'
  })
  await container('Goal approval', 'Rahul Desai').getByRole('button').click()
  await button('Approve: Run a 5S drive').click()
  await answer('Approve')
  await expect.element(goalRow('Run a 5S drive')).toHaveTextContent('Approved')
  // One approval is not enough: the hint stays while other goals are undecided.
  await sees('Approve or return each goal, then submit.')
  await tap('Approve all')
  await answer('Approve')
  await answer('Submit')
  await sees('Goals flow submitted successfully.')
})

// The refusal hits the first request only, so the second try goes through. The remark must survive
// in between, as it isn't typed again.
test('a refused sending is told, and the sheet stays with its remark', async () => {
  const { suite } = await fromPanels('M1001', 'Goal approval', 'Rahul Desai')
  suite.trouble('pmsSendBackAllGoals', { refuse: 'The sheet is in use.' })
  await tap('Send all back')
  await page.getByLabelText('Remark').fill('Think bigger')
  await answer('Send back')
  await sees('The sheet is in use. Error code 400')
  await expect.element(page.getByLabelText('Remark')).toHaveValue('Think bigger')
  await answer('Send back')
  await sees('Goals sent back to the employee.')
  await fromPanels('E1002', 'Goal setting', 'Rahul Desai', suite)
  await expect.element(goalRow('Run a 5S drive')).toHaveTextContent(/Returned.*Think bigger/)
})

// One appraisal period is over and the other has not begun, which covers both ends of the time
// allowed for setting goals.
test.each([
  ['Appraisal 2025-2026', 'Goals setting date closed.'],
  ['Appraisal 2027-2028', 'Goals setting not started yet.'],
])('%s refuses with "%s"', async (policy, message) => {
  const { suite } = await openApp({ as: 'E1001', route: 'newPMSDashboard' })
  await page.getByLabelText('Appraisal policy').selectOptions(policy)
  await button(/^Pending goal sheets/).click()
  await container('Goal setting', priya, policy).getByRole('button').click()
  await tap('Add goal')
  await sees(message)
  await tap('Send for approval')
  await openGoal('Raise plant output')
  await tap('Edit')
  await expect.element(button('Update')).not.toBeInTheDocument()
  // The sending must be stopped on the page itself, before a request goes out.
  expect(suite.asked('pmsSendForApproval')).toHaveLength(0)
})

// The same two ends for the approver, reached by way of the classic dashboard.
test.each([
  ['Appraisal 2025-2026', 'Goals approval process date closed.'],
  ['Appraisal 2027-2028', 'Goals approval process not started yet.'],
])('under %s an approver is told "%s"', async (policy, message) => {
  await openApp({ as: 'M1001', route: 'newPMSDashboard' })
  await page.getByLabelText('Appraisal policy').selectOptions(policy)
  await tap('Classic dashboard')
  await tap('Goal sheets')
  await page.getByRole('button', { name: /^Approve goals/ }).click()
  for (const name of ['Approve all', 'Send all back', 'Submit']) {
    await tap(name)
    await sees(message)
    // All three buttons give the same message. Without clearing, the toast of the first would
    // satisfy the check for the next.
    clearToasts()
  }
})

// The held reply keeps the first request open while the second Enter arrives. The count of
// requests proves that it was ignored; the row alone would not.
test('a slow reply and a second Enter add one goal', async () => {
  const { suite } = await fromPanels('E1001', 'Goal setting', priya)
  await tap('Add to My Goals')
  await fillGoal('Fewer stops', '20', 'Number', '4')
  const release = suite.hold('pmsAddGoal')
  await userEvent.keyboard('{Enter}{Enter}')
  release()
  await expect.element(goalRow('Fewer stops')).toBeVisible()
  expect(suite.asked('pmsAddGoal')).toHaveLength(1)
})

test('a moderated sheet offers no change', async () => {
  const { suite } = await openApp({ as: 'E1005', route: 'newPMSDashboard' })
  await untilCalm(suite)
  // Nothing is left to do there, so none is counted.
  await page.getByRole('button', { name: 'Pending goal sheets', exact: true }).click()
  // Looks at the page as it is at that moment, without waiting. It therefore has to follow a check
  // that waits for the page, or it would pass on one not yet drawn.
  const lacks = (...names: string[]) => expect(names.flatMap(name => button(name).elements())).toEqual([])
  await container('Goal setting', 'Lakshmi Iyer', `${thisYear}, second half`).getByRole('button').click()
  await sees('The final rating has been given')
  lacks('Add goal', 'Send for approval')
  await openGoal('Raise plant output')
  await sees('Weightage')
  lacks('Edit')
  // This button is still there, but a tap only gives the reason why nothing can be added.
  await tap('Add task')
  await sees('The final rating has been given')
  // Two steps back: from the goal to the sheet, and from there to the list with its tabs.
  history.go(-2)
  await page.getByRole('tab', { name: 'Completed' }).click()
  await container('Goal setting', 'Lakshmi Iyer').getByRole('button').click()
  await expect.element(goalRow('Raise plant output')).toBeVisible()
  lacks('Revise goals')
})

test("a goal shows its tasks' progress, also one that was just moved, and starts a new task", async () => {
  await fromPanels('E1001', 'Goal setting', priya)
  // A locator searches anew each time it is used, so this one still works after leaving the page
  // and coming back.
  const task = page.getByRole('button', { name: /^Measure loom cycle times/ })
  await openGoal('Raise plant output')
  await expect.element(task).toHaveTextContent('40%')
  await task.click()
  await page.getByRole('slider').fill('90')
  // Goes back with no save button in between. The goal must show the new 90% and not the 40% it
  // had before.
  history.back()
  await expect.element(task).toHaveTextContent('90%')
  await tap('Add task')
  // The new task starts without a name but already belongs to the goal it was started from.
  await expect.element(page.getByLabelText('Task name')).toHaveValue('')
  await sees('Raise plant output')
})
