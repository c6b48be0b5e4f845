/*
 * Walks through setting and approving goals in a real browser page, against a suite that plays the
 * server. An employee fills a sheet and sends it, a manager approves or returns it, and one suite
 * carried from `openSheet` to `openSheet` lets each see what the other did. Other tests cover the
 * limits on weightage and count, unsaved drafts, comments, tasks, closed cycles, and answers that
 * get lost. Several figures rest on the goals that a sheet has from the start, so the counts and
 * sums below shift if those do.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { createSuite } from '#suite/start'
import { startAgain } from '#tests/comeBack'
import { answer, back, container, fillGoal, goalRow, openGoal, priya, tap } from '#tests/goalWalks'
import { chooseCycle, openDashboard, openRow, openSheet, tile } from '#tests/sheetWalks'
import { button, sees, told } from '#tests/taps'

const annual = 'Annual appraisal'
const rahul = 'Rahul Desai'
const weight = page.getByLabelText('Weight (%)')
const overall = page.getByLabelText('Overall comment')
/**
 * Tells apart the buttons that carry the same action in different rows, such as "Approve: Ship
 * orders on time".
 */
const inRow = (goal: string, action: string) => button(`${action}: ${goal}`)

async function fillObjective(name: string, weightage: string, unit: string, target: string) {
  await page.getByLabelText('Objective').fill(name)
  await weight.fill(weightage)
  // The unit goes before the target, as choosing another unit empties the target.
  await page.getByLabelText('Unit of measurement').selectOptions(unit)
  await page.getByLabelText(/^Target/).fill(target)
}

/**
 * Takes the values in the order of `fillObjective`, the name first. After "Add" the goal's own
 * page is still open, so the way back to the sheet is part of it.
 */
async function addGoal(perspective: string, ...values: Parameters<typeof fillObjective>) {
  await tap(`Add to ${perspective}`)
  await fillObjective(...values)
  await tap('Add')
  await back()
  await expect.element(goalRow(values[0])).toBeVisible()
}

async function deleteGoal(name: string) {
  await tap(`Delete ${name}`)
  await answer('Delete')
}

/**
 * The message has to be answered as well, or it would stand in the way of the next step.
 */
async function isStopped(action: string, fault: string, way = 'Ok') {
  await tap(action)
  await sees(fault)
  await answer(way)
}

async function send() {
  await tap('Send for approval')
  await answer('Send')
  await sees('Goals send for approval successfully.')
}

test('a sheet is filled, sent, returned, sent again, approved and revised', async () => {
  const { suite } = await openSheet('E1001', annual, 'Goal setting', priya)
  await sees('3 to 6 goals · 100% together')
  await sees('0% of 30% · at least 1 goal')
  // The checks come one after the other. First the number of goals is told, then a perspective
  // that has too few, and last the total weightage.
  await isStopped('Send for approval', 'Total Number of Objective should be in between 3 and 6')
  await addGoal('Customer', 'Open the help line', '14.9', 'Date', '2027-02-01')
  await addGoal('Customer', 'Fewer complaints', '10', 'Number', '4')
  // With two goals added the sheet has the three it needs in all, so the next fault comes up: none
  // of them stands under "Learning".
  await isStopped('Send for approval', 'Learning: the number of goals must be at least 1.')
  await addGoal('Learning', 'Write a guide', '10', 'Text', 'In use')
  // The goal there from the start weighs 50%, and 50 + 14.9 + 10 + 10 = 84.9. The next goal brings
  // the missing 15.1, which also tries that fractions add up to exactly 100.
  await isStopped('Send for approval', 'The total weightage must be 100%. It is now 84.9%.')
  await addGoal('Learning', 'Pass the course', '15.1', 'Percentage', '80')
  await expect.element(goalRow('Open the help line')).toHaveTextContent('1 Feb 2027')
  await openGoal('Write a guide')
  await tap('Edit')
  await page.getByLabelText(/^Target/).fill('Read by all')
  // Going back from a changed form asks first, and "Keep" must leave the new target in the field.
  backButtonHandler()
  await answer('Keep')
  await expect.element(page.getByLabelText(/^Target/)).toHaveValue('Read by all')
  await tap('Update')
  await back()
  await overall.fill('Ready for you')
  await send()
  expect(location.hash).toBe('#pmsV3GoalList')
  await sees('Nothing is waiting for you')

  await openSheet('M1001', annual, 'Goal approval', priya, suite)
  await sees('Ready for you')
  const comment = page.getByRole('listitem').filter({ hasText: 'Ready for you' })
  // The picture beside the comment can come later than its text, hence the polling.
  await expect.poll(() => comment.element().querySelector('img')).not.toBeNull()
  await inRow('Fewer complaints', 'Return').click()
  await page.getByLabelText('Remark').fill('Aim for three')
  await answer('Return')
  await expect.element(goalRow('Fewer complaints')).toHaveTextContent('Returned')
  // With one goal returned, the sheet can no longer be approved as a whole.
  await expect.element(button('Approve all')).not.toBeInTheDocument()
  // The remark of a return is stored as a comment on the goal, at the level of the approver.
  expect(suite.last('pmsV3AddComment').GoalCommentDomainModel).toMatchObject({
    Comments: 'Aim for three',
    Type: 2,
    LevelId: 2,
    CreatedByName: 'Sanjay Kulkarni',
  })

  await openSheet('E1001', annual, 'Goal setting', priya, suite)
  await expect.element(goalRow('Fewer complaints')).toHaveTextContent(/Returned.*Aim for three/)
  await openGoal('Fewer complaints')
  await tap('Edit')
  await page.getByLabelText(/^Target/).fill('3')
  await tap('Update')
  await back()
  // No measure was ever entered for this goal, so the key is left out and not sent empty.
  expect(suite.last('pmsV3UpdateGoal')).not.toHaveProperty('GoalMOP')
  // The answer to the sending gets lost, but the sheet still has to count as sent.
  suite.trouble('pmsV3SendForApprovalGoal', { isLost: true })
  await tap('Send for approval')
  await answer('Send')
  await sees('Nothing is waiting for you')
  // The overall comment was typed for the first sending only, so the second goes without one.
  expect(suite.last('pmsV3SendForApprovalGoal')).not.toHaveProperty('Comment')

  await openSheet('M1001', annual, 'Goal approval', priya, suite)
  // After the update the goal waits for a decision again, while the earlier remark stays readable.
  await expect.element(goalRow('Fewer complaints')).toHaveTextContent(/Target: 3\s*Pending.*Aim for three/)
  await tap('Approve all')
  await answer('Approve')
  // Another employee's row is awaited first. It shows that the list has loaded, so the absence
  // checked next means something.
  await expect.element(container('Goal approval', rahul, annual)).toBeVisible()
  await expect.element(container('Goal approval', priya, annual)).not.toBeInTheDocument()

  await openSheet('E1001', annual, 'Goal setting', priya, suite, 'Completed')
  await openGoal('Write a guide')
  await expect.element(page.getByRole('region', { name: 'Write a guide' })).toHaveTextContent('Approved')
  await expect.element(button('Edit')).not.toBeInTheDocument()
  await back()
  await tap('Revise goals')
  await answer('Revise')
  // Revising turns the course back: the setting of goals is open again, and the evaluation that
  // followed the approval is gone.
  await expect.element(container('Goal setting', priya, annual)).toBeVisible()
  await expect.element(container('Goal evaluation', priya, annual)).not.toBeInTheDocument()
})

test('the editor keeps to the free weightage, the limits and the count', async () => {
  const { suite } = await openSheet('E1001', annual, 'Goal setting', priya)
  await tap('Add to Business')
  // 11% is more than the free 10%, and the target is empty. Both faults have to be told at once.
  await fillObjective('Save energy', '11', 'Number', '')
  await tap('Add')
  await sees('The weightage cannot be more than 10%.')
  await sees('Please enter the target.')
  // 9% fits into what is free but is less than the 10% that a goal must weigh here, so this one is
  // refused for the lower limit.
  await fillObjective('Save energy', '9', 'Number', '4')
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('Min allowed weightage 10% and max allowed weightage 50%')
  await page.getByLabelText('How it is measured').fill('By the meter')
  await weight.fill('10')
  // The request is held back while Enter is pressed twice. The second press falls into the wait
  // and must not add the goal again.
  const release = suite.hold('pmsV3AddGoal')
  await userEvent.keyboard('{Enter}{Enter}')
  release()
  await expect
    .element(page.getByRole('region', { name: 'Save energy' }))
    .toHaveTextContent(/10%\s*Out of 10%.*By the meter/)
  expect(suite.asked('pmsV3AddGoal')).toHaveLength(1)
  await back()

  await tap('Add to Business')
  // The 10% that was free is now used up, and the form says so before anything is typed.
  await sees('“Business” has no weightage left.')
  await tap('Cancel')
  // With the goal there from the start and "Save energy", these four make six, the highest count
  // allowed. A seventh is stopped from the sheet and in the editor alike.
  for (const name of ['First', 'Second', 'Third', 'Fourth'])
    await addGoal('Learning', name, '5', 'Number', '1')
  await isStopped('Add to Customer', 'Total Number of Objective should be in between 3 and 6')
  await openGoal('Fourth')
  await page.getByRole('tab', { name: '+ New goal' }).click()
  await sees('Total Number of Objective should be in between 3 and 6')
  // A new goal can still be typed although it cannot be added. The text has to outlast a look at
  // another goal.
  await page.getByLabelText('Objective').fill('Fifth')
  await page.getByRole('tab', { name: 'Fourth' }).click()
  await expect.element(page.getByRole('region', { name: 'Fourth' })).toBeVisible()
  await page.getByRole('tab', { name: '+ New goal' }).click()
  await expect.element(page.getByLabelText('Objective')).toHaveValue('Fifth')
  await isStopped('Add', 'Total Number of Objective should be in between 3 and 6')
  await page.getByRole('tab', { name: 'Fourth' }).click()
  await tap('Edit')
  // Another unit makes the old target void. The unsaved change is kept while the strip shows the
  // new goal, so after "Edit" the target is still empty.
  await page.getByLabelText('Unit of measurement').selectOptions('Text')
  await page.getByRole('tab', { name: '+ New goal' }).click()
  await page.getByRole('tab', { name: 'Fourth' }).click()
  await tap('Edit')
  await expect.element(page.getByLabelText(/^Target/)).toHaveValue('')
  await tap('Cancel')
  await answer('Discard')
  // The edit and the new goal are two drafts, so each has to be discarded by itself.
  await page.getByRole('tab', { name: '+ New goal' }).click()
  await tap('Cancel')
  await answer('Discard')
  // A reply of false is a deletion that did not happen: the error is told, and the goal stays for
  // a second try.
  suite.trouble('pmsV3DeleteGoal', { reply: false })
  await deleteGoal('Fourth')
  await sees('Error in goal delete')
  await deleteGoal('Fourth')
  await expect.element(goalRow('Fourth')).not.toBeInTheDocument()
  // The second request is the one that worked. Both ids are the same as the employee deletes a
  // goal of her own; they are text because they come from the query.
  expect(suite.asked('pmsV3DeleteGoal')[1]!.query).toMatchObject({ UpdatedById: '1001', EmployeeId: '1001' })

  await page.getByRole('link', { name: "Manager's goals" }).click()
  await sees('Commission the new line')
})

test('a goal without its mandatory task stops the sending, until it has one, be its answer lost', async () => {
  const { suite } = await openSheet('E1001', 'Growth review', 'Goal setting', priya)
  await tap('Add to Customer')
  // This cycle labels the field "Goal name", where the other sheet says "Objective", and it does
  // not show the measure at all.
  await expect.element(page.getByLabelText('Goal name')).toBeVisible()
  await expect.element(page.getByLabelText(/Measure of performance/)).not.toBeInTheDocument()
  await fillGoal('Call buyers', '30', 'Number', '')
  await tap('Add')
  await back()
  await tap('Send for approval')
  // The missing task is told before the weightage, so once the task is there the next stop is the
  // total.
  await sees('Call buyers: this goal needs at least one task.')
  await answer('Add Task')
  await page.getByLabelText('Task name').fill('Make a list')
  await page.getByLabelText('Target').fill('1')
  await page.getByLabelText('Due date').fill('2027-01-10')
  // The answer to adding the task is lost. It still has to be told as saved, and the count further
  // down shows that it was sent once.
  suite.trouble('pmsV3AddGoalTask', { isLost: true })
  await answer('Add')
  await sees('Task saved.')
  await tap('Send for approval')
  await sees('The total weightage must be 100%.')
  await expect.element(page.getByText(/at least one task/)).not.toBeInTheDocument()
  expect(suite.asked('pmsV3AddGoalTask')).toHaveLength(1)
})

// Returning a goal takes two requests, the remark and the return. Each is tried with a lost answer
// and with a status of 504, as a careless second try could store the remark twice.
test.each([
  ['pmsV3AddComment', { isLost: true }],
  ['pmsV3AddComment', { status: 504 }],
  ['pmsV3RejectGoals', { isLost: true }],
  ['pmsV3RejectGoals', { status: 504 }],
])('a returned goal has its remark once, where %s had no clear answer before: %o', async (key, trouble) => {
  const { suite } = await openSheet('M1001', annual, 'Goal approval', rahul)
  const returnTo = (goal: string) => inRow(goal, 'Return').click()
  const remark = page.getByLabelText('Remark')
  suite.trouble(key, trouble)
  await returnTo('Ship orders on time')
  await remark.fill('Aim higher')
  await answer('Return')
  // After a 504 the user has to tap "Retry"; after a lost answer the walk goes on without that.
  if ('status' in trouble) await told('It has not arrived. Please try again.', 'Retry')
  await expect.element(goalRow('Ship orders on time')).toHaveTextContent('Returned')
  // The count of 1 is the point of the test: the remark is there, and there once.
  await expect.element(button('Comments: Ship orders on time, 1')).toBeVisible()
})

test("a goal's comments: checked, kept when refused, counted on the sheet", async () => {
  const { suite } = await openSheet('E1001', annual, 'Goal setting', priya)
  const box = page.getByLabelText('Your comment')
  await tap('Comments: Raise line yield, 0')
  await sees('No Comments to display')
  // Three ways to fail come in turn: nothing entered, characters that are not allowed, and a
  // refusal by the server. The box is emptied only after the save that works.
  await answer('Save')
  await sees('Enter comment text.')
  await box.fill('<b>')
  await answer('Save')
  await sees(/special characters other than.*Please take out: < >/)
  suite.trouble('pmsV3AddComment', { refuse: 'Not now.' })
  await box.fill(' Is this enough? ')
  await answer('Save')
  await sees('Not now. Error code 400')
  // Saved again without typing, so the text must have stayed after the refusal.
  await answer('Save')
  await sees(/Today, 11:\d\d\sam/)
  await expect.element(box).toHaveValue('')
  // The spaces at both ends are sent as they were typed.
  expect(suite.last('pmsV3AddComment').GoalCommentDomainModel.Comments).toBe(' Is this enough? ')
  await answer('Close')
  await expect.element(button('Comments: Raise line yield, 1')).toBeVisible()

  // Takes the counts out of the reply. The button must then stand without a number instead of
  // claiming 0. `Goals` can be missing in a perspective, hence the empty list.
  suite.alter('pmsV3getGoalListPerPerspective', ({ Perspectives }) => {
    for (const { Goals } of Perspectives) for (const goal of Goals ?? []) delete goal.CommentCount
  })
  // The sheet is left and opened again, since the altered reply takes effect with the next
  // loading.
  history.back()
  await openRow(annual, 'Goal setting', priya)
  await expect.element(button('Comments: Raise line yield')).toHaveTextContent(/^\s*$/)
})

test("a goal's page leads to its tasks", async () => {
  await openSheet('E1001', annual, 'Goal setting', priya)
  await goalRow('Raise line yield').getByRole('button').first().click()
  await button(/^Review the weekly figures/).click()
  await sees('Assignee')
})

test('a closed phase stops sending and deciding, and leaves the cards usable', async () => {
  const suite = createSuite()
  // Some servers go on to call its steps pending.
  suite.alter('pmsV3getListOfGoalsByAssmId', rows => {
    for (const row of rows) row.Status = 2
  })
  await openSheet('E1001', 'Last year', 'Goal setting', priya, suite, 'Completed')
  await sees('This cycle is closed.')
  await expect.element(button('Send for approval')).toBeDisabled()
  await expect.element(overall).toBeDisabled()
  // Deleting stays enabled on the card although the sheet can no longer be sent.
  await expect.element(button('Delete Raise line yield')).toBeEnabled()

  await openSheet('M1001', 'Last year', 'Goal approval', rahul, suite, 'Completed')
  await expect.element(button('Approve all')).toBeDisabled()
  await expect.element(inRow('Shorten changeovers', 'Approve')).not.toBeInTheDocument()
  // The button to add can still be tapped, and the answer is that the time for setting goals is
  // over.
  await tap('Add to Business')
  await sees('Goals setting date closed.')
})

test('the approver reads, adds and edits goals, and decides them one by one', async () => {
  await openSheet('M1001', annual, 'Goal approval', rahul)
  await openGoal('Ship orders on time')
  await expect
    .element(page.getByRole('region', { name: 'Ship orders on time' }))
    .toHaveTextContent(/Weight\s*30%/)
  // An approver sees the plain weight: no bound, no "Edit" and no tab for a new goal on this page.
  // Editing starts from the row on the sheet instead.
  await expect.element(page.getByText(/Out of|Edit|New goal/)).not.toBeInTheDocument()
  await back()
  await inRow('Ship orders on time', 'Edit').click()
  await page.getByLabelText(/^Target/).fill('98')
  await tap('Update')
  await expect.element(goalRow('Ship orders on time')).toHaveTextContent('98%')
  await inRow('Ship orders on time', 'Edit').click()
  await page.getByLabelText(/^Target/).fill('99')
  backButtonHandler()
  await answer('Discard')
  await tap('Add to Business')
  // "Business" cannot take more as the whole sheet is full, but a goal under "Stretch Goals" can
  // be added with its weight left empty.
  await sees('The sheet has no weightage left.')
  await tap('Cancel')
  await answer('Discard')
  await tap('Add to Stretch Goals')
  await fillGoal('Win the award', '', 'Text', 'Won')
  await tap('Add')

  await overall.fill('Well planned')
  for (const goal of [
    'Win the award',
    'Shorten changeovers',
    'Ship orders on time',
    'Train two line leads',
  ]) {
    // The goals are approved singly, and with the last of them the sheet is done: it moves to the
    // completed rows without a further tap.
    await inRow(goal, 'Approve').click()
    await answer('Approve')
    // Checked after the first approval, from which on the sheet can no longer be returned as a
    // whole.
    if (goal === 'Win the award') await expect.element(button('Return all')).not.toBeInTheDocument()
  }
  await page.getByRole('tab', { name: 'Completed' }).click()
  await expect.element(container('Goal approval', rahul, annual)).toBeVisible()
  await openRow(annual, 'Goal approval', rahul)
  // The overall comment had no button of its own here; it has to arrive with the approvals.
  await sees('Well planned')
})

test('who goes back from a new goal, or from a changed measure alone, is asked', async () => {
  await openSheet('E1001', annual, 'Goal setting', priya)
  await tap('Add to Stretch Goals')
  await page.getByLabelText('Objective').fill('Win the award')
  backButtonHandler()
  await answer('Keep')
  // The name is emptied again so that the measure is the one thing entered. That alone must be
  // enough to be asked.
  await page.getByLabelText('Objective').fill('')
  await page.getByLabelText('How it is measured').fill('By the jury')
  backButtonHandler()
  await answer('Discard')
  await tap('Add to Stretch Goals')
  // The form is opened afresh to see that "Discard" really dropped the draft.
  await expect.element(page.getByLabelText('How it is measured')).toHaveValue('')
})

test('who sends the goals is told of one that was half written as the phone ended the app', async () => {
  const { suite } = await openSheet('E1001', annual, 'Goal setting', priya)
  // These two bring the sheet to three goals and 50 + 30 + 20 = 100%, so that neither the count
  // nor the weightage holds up the sending, and the unsaved goal is what it stops at.
  await addGoal('Customer', 'Answer within a day', '30', 'Text', 'Always')
  await addGoal('Learning', 'Learn the dyeing line', '20', 'Text', 'Signed off')
  await tap('Add to Stretch Goals')
  await page.getByLabelText('Objective').fill('Win the award')
  // The app starts again with the same suite, and the goal was never added. What was typed must
  // therefore have been kept on the device.
  await startAgain({ as: 'E1001', company: 'NEXT', suite, route: 'pmsV3dashboard' })
  await chooseCycle(annual)
  await tile('Actions').click()
  await openRow(annual, 'Goal setting', priya)
  await tap('Send for approval')
  await sees(/What you have entered under “.*” has not been saved/)
})

test('who decides on the goals is told of a comment on one of them that was half written as the phone ended the app', async () => {
  const { suite } = await openSheet('M1001', annual, 'Goal approval', rahul)
  await button(/^Comments.*Train two line leads/).click()
  // Typed but not saved: the app ends with the comment still in the box.
  await page.getByLabelText(/^Your comment/).fill('Which ones?')
  await startAgain({ as: 'M1001', company: 'NEXT', suite, route: 'pmsV3dashboard' })
  await chooseCycle(annual)
  await tile('Actions').click()
  await openRow(annual, 'Goal approval', rahul)
  await tap('Approve all')
  // The message names the goal, so that the approver can find the comment that is waiting.
  await sees(/What you have entered under “.*Train two line leads.*” has not been saved/)
})

test('who leaves a goal and the comment on its sheet at once is told of both', async () => {
  await openSheet('M1001', annual, 'Goal approval', rahul)
  await overall.fill('Well planned')
  await tap('Add to Stretch Goals')
  await page.getByLabelText('Goal name').fill('Win the award')
  // Leaves both pages in one tap, with the goal and the overall comment still unsaved. One message
  // must name them both, the goal first.
  await button(/^Pending Actions/).click()
  await sees(/cancel the goal creation.*What you have entered under “.*” has not been saved/)
})

test('an overall comment goes with the last decision, also where that returns a goal', async () => {
  const { suite } = await openSheet('M1001', annual, 'Goal approval', rahul)
  await overall.fill('Well planned')
  for (const goal of ['Shorten changeovers', 'Train two line leads']) {
    await inRow(goal, 'Approve').click()
    // While another goal still waits, the hint about the last one must not be shown.
    expect(page.getByText(/^This is the last goal/).query()).toBeNull()
    await answer('Approve')
    await expect.element(goalRow(goal)).toHaveTextContent('Approved')
  }
  // The other two are approved, so this decision ends the step. The hint warns of that before the
  // return is confirmed.
  await inRow('Ship orders on time', 'Return').click()
  await sees(/This is the last goal that waits for you: the whole sheet is sent with it/)
  await page.getByLabelText('Remark').fill('Aim higher')
  await answer('Return')
  // A row from the list of open work shows that the sheet was left after the last decision.
  await expect.element(container('Goal evaluation', 'Vikram Shetty', annual)).toBeVisible()
  await openSheet('E1002', annual, 'Goal setting', rahul, suite)
  // The employee finds the overall comment on the sheet and the remark at the returned goal: each
  // went to its own place.
  await sees('Well planned')
  await expect.element(goalRow('Ship orders on time')).toHaveTextContent(/Returned.*Aim higher/)
})

test("a task that the approver adds in the editor stands under the owner's goal", async () => {
  const { suite } = await openSheet('M1001', annual, 'Goal approval', rahul)
  await inRow('Ship orders on time', 'Edit').click()
  await tap('Add task')
  await page.getByLabelText('Task name').fill('Book the trucks')
  await page.getByLabelText('Start date').fill('2026-12-28')
  await page.getByLabelText('End date').fill('2027-01-10')
  await tap('Create')
  await page.getByRole('button', { name: /^Book the trucks/ }).click()
  await expect.element(button('Edit task')).toBeVisible()

  // The owner signs in on the same suite, as the task was added by the approver but belongs to her
  // or his goal.
  await openDashboard('E1002', annual, 'Goals', suite)
  await page.getByRole('button', { name: /^Ship orders on time/ }).click()
  await expect.element(page.getByRole('article', { name: 'Book the trucks' })).toHaveTextContent('0 of 100')
})

test('a sheet that the manager wrote goes back to him, and is then accepted', async () => {
  const imran = 'Imran Sheikh'
  const { suite } = await openSheet('E1006', annual, 'Goal setting', imran)
  // The employee is the one who decides here, yet gets neither "Return all" nor "Edit": the sheet
  // can be accepted or sent back as it is.
  await expect.element(button('Return all')).not.toBeInTheDocument()
  await expect.element(inRow('Label every pallet', 'Edit')).not.toBeInTheDocument()
  await tap('Send back')
  await page.getByLabelText('Remark').fill('Too much for one year')
  await answer('Send back')
  await sees('Nothing is waiting for you')
  // The manager finds the sheet under goal setting, not approval, since he is its writer.
  await openSheet('M1001', annual, 'Goal setting', imran, suite)
  await expect.element(goalRow('Label every pallet')).toHaveTextContent(/Returned.*Too much for one year/)
  // Sent again without a change, which a returned goal does not prevent.
  await send()
  await openSheet('E1006', annual, 'Goal setting', imran, suite)
  await tap('Approve all')
  await answer('Approve')
  // The evaluation row appears only once the employee has accepted, and it holds the goal that the
  // manager wrote.
  await openRow(annual, 'Goal evaluation', imran)
  await expect.element(page.getByRole('heading', { name: 'Evaluation' })).toBeVisible()
  await sees('Label every pallet')
})
