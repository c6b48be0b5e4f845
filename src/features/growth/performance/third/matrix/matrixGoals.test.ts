/*
 * Walks through matrix goals in a browser, from setting through approval to evaluation, against a
 * suite that plays the servers. The tests act by labels and buttons as a user would, then check
 * what the page shows and what the servers were asked. Handing `suite` on to the next `openSheet`
 * keeps the data, so that one person meets what another has decided. Single replies are made to
 * fail or changed through `suite.trouble` and `suite.alter`.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createSuite } from '#suite/start'
import { answer, container, goalRow, openGoal, priya, tap } from '#tests/goalWalks'
import { openRow, openSheet } from '#tests/sheetWalks'
import { button, sees } from '#tests/taps'

const matrix = 'Project matrix'
const [sanjay, deepa, rahul] = ['Sanjay Kulkarni', 'Deepa Menon', 'Rahul Desai']
const overall = page.getByLabelText('Overall comment')
/**
 * A row's buttons bear the goal's name, as in 'Approve: Train two line leads', which tells them
 * apart from those of other rows.
 */
const inRow = (goal: string, action: string) => button(`${action}: ${goal}`)
/**
 * Positions count from 1. The labels inside repeat in every part, so fields are looked up within
 * their group.
 */
const part = (position: number) => page.getByRole('group', { name: `Manager ${position}` })
const managerOf = (position: number) => part(position).getByLabelText('Manager')

/**
 * The unit is chosen before the target, because it settles how the target is read: '2027-03-01' as
 * a date, 'Team hired' as text.
 */
async function fillPart(position: number, manager: string, weightage: string, unit: string, target: string) {
  await managerOf(position).selectOptions(manager)
  await part(position).getByLabelText('Weightage (%)').fill(weightage)
  await part(position).getByLabelText('Unit of measurement').selectOptions(unit)
  await part(position).getByLabelText('Target').fill(target)
}

/**
 * `weightage` may be '', which leaves the field empty for a test that fills it later.
 */
async function startGoal(perspective: string, name: string, weightage: string) {
  await tap(`Add to ${perspective}`)
  await page.getByLabelText('Goal name').fill(name)
  await page.getByLabelText('Goal weightage (%)').fill(weightage)
}

/**
 * Answers the question too. A test that looks at the question itself has to tap 'Approve all'
 * directly.
 */
async function approveAll() {
  await tap('Approve all')
  await answer('Approve')
}

test('a goal is split between two managers, and both approve the sheet', async () => {
  const { suite } = await openSheet('E1001', matrix, 'Goal setting', priya)
  // 41 is one more than the 40% allowed, and the parts of 20 and 10 below make 30, so a single tap
  // on 'Add' brings out both faults.
  await startGoal('Customer', 'Launch the snack', '41')
  await fillPart(1, sanjay, '20', 'Date', '2027-03-01')
  await tap('Add manager')
  // An added part starts with the target of the first one.
  await expect.element(part(2).getByLabelText('Target')).toHaveValue('2027-03-01')
  // Choosing the same manager twice is refused at once, and the choice is emptied again.
  await managerOf(2).selectOptions(sanjay)
  await sees('Please select different manager')
  await answer('Ok')
  await expect.element(managerOf(2)).toHaveValue('')
  await part(2).getByLabelText('Weightage (%)').fill('0.5')
  // The weightage is checked when the field is left, hence the tab.
  await userEvent.tab()
  await sees('Manager weightage should be greater than 0.')
  await answer('Ok')
  await fillPart(2, deepa, '10', 'Text', 'Team hired')
  await tap('Add')
  await sees('The weightage cannot be more than 40%.')
  await sees("The managers' weightages must add up to 41%, not 30%.")
  // 30 is what the parts add up to and lies below 40, so from here on the form is in order and the
  // next failure comes from the server.
  await page.getByLabelText('Goal weightage (%)').fill('30')
  suite.trouble('createMatrixGoal', { refuse: 'Try later.' })
  await tap('Add')
  await sees('Try later.')
  // It can't be seen what is there before, nor shown what is there then.
  suite.trouble('getMatrixGoals', { status: 500, times: 99 })
  // The refusal has left the form filled, so a second tap sends the same goal. It must be reported
  // as created even though the list can't be loaded, for which the page then offers a retry.
  await tap('Add')
  await sees('Goal created successfully.')
  await expect.element(button('Retry')).toBeVisible()
  suite.trouble('getMatrixGoals', { times: 0 })
  await tap('Retry')
  await expect
    .element(goalRow('Launch the snack'))
    .toHaveTextContent(/Sanjay Kulkarni\s*20% · Target: 1 Mar 2027.*Deepa Menon\s*10% · Target: Team hired/)

  await startGoal('Learning', 'Learn costing', '')
  await managerOf(1).selectOptions(deepa)
  // With a single manager, the part takes over the goal's weightage once the field is left.
  await page.getByLabelText('Goal weightage (%)').fill('10')
  await userEvent.tab()
  await expect.element(part(1).getByLabelText('Weightage (%)')).toHaveValue('10')
  await fillPart(1, deepa, '10', 'Number', '80')
  // The target of 80 isn't filled in again: it must outlast the change from a number to a
  // percentage.
  await part(1).getByLabelText('Unit of measurement').selectOptions('Percentage')
  await tap('Add')
  await openGoal('Learn costing')
  await tap('Edit')
  // The goal and its only part go from 10 to 20 together, as they must agree. This brings the
  // sheet to the 100% that the approver sees below.
  await page.getByLabelText('Goal weightage (%)').fill('20')
  await part(1).getByLabelText('Weightage (%)').fill('20')
  await tap('Update')
  await overall.fill('Ready for both')
  // The comment fails after the sheet has been sent, so the retry must repeat the comment alone.
  // That `submitGoalCreation` was asked just once proves it.
  suite.trouble('addMatrixGoalComment', { status: 500 })
  await tap('Send for approval')
  await answer('Send')
  await sees('Error in add comment')
  await answer('Retry')
  await sees('Nothing is waiting for you')
  expect(suite.asked('submitGoalCreation').map(({ body }) => body)).toEqual([
    { apTemplateId: 320, source: 'mobile', goalForWhom: 1001 },
  ])
  expect(suite.last('addMatrixGoalComment')).toMatchObject({
    goalId: 0,
    source: 'mob',
    isOverAllComment: true,
  })

  await openSheet('M1001', matrix, 'Goal approval', priya, suite)
  await sees('Ready for both')
  await sees(/Total weightage\s*100%/)
  await approveAll()
  await sees('Goal Approval Done')
  // These are the failed attempt and its retry. The approval adds no third request, since no
  // comment was written for it.
  expect(suite.asked('addMatrixGoalComment')).toHaveLength(2)
  await openSheet('H1001', matrix, 'Goal approval', priya, suite)
  // The only part of this goal is Deepa Menon's, so the first manager's approval leaves it
  // pending.
  await expect.element(goalRow('Learn costing')).toHaveTextContent('Pending')
  await approveAll()
  await sees('Goal Approval Done')
  await openSheet('E1001', matrix, 'Goal setting', priya, suite, 'Completed')
  await expect.element(goalRow('Learn costing')).toHaveTextContent('Approved')
  history.back()
  await openRow(matrix, 'Goal evaluation', priya)
  await page.getByRole('button', { name: /^Launch the snack/ }).click()
  // The targets of both parts have reached the evaluation: the text as it was written, the date in
  // its readable form.
  await sees('Team hired')
  await sees('1 Mar 2027')
})

test('an approval whose answer got lost takes its comment along', async () => {
  const { suite } = await openSheet('M1001', matrix, 'Goal approval', rahul)
  await overall.fill('Fine by me')
  // The comment goes out after the approval, so a lost answer must not hold it back. Nor may the
  // approval be sent twice, which the count at the end checks.
  suite.trouble('submitApprovalPhase', { isLost: true })
  await approveAll()
  // Polled because the request goes out some time after the answer, and no text on the page is
  // awaited that would show it.
  await expect.poll(() => suite.last('addMatrixGoalComment')).toMatchObject({ comment: 'Fine by me' })
  expect(suite.asked('submitApprovalPhase')).toHaveLength(1)
})

test('after one manager has approved, the other returns the goal in which she has a part', async () => {
  const { suite } = await openSheet('M1001', matrix, 'Goal approval', rahul)
  // A reply with code 0 and no message brings up the fallback text. The comment must not be sent
  // after such a failure, yet it must still be there for the second attempt.
  suite.trouble('submitApprovalPhase', { reply: { code: 0 } })
  await overall.fill('Fine by me')
  await approveAll()
  await sees('Seems there is some problem in final submit. Please try again.')
  await answer('Ok')
  expect(suite.asked('addMatrixGoalComment')).toEqual([])
  await approveAll()
  await sees('Goal Approval Done')

  await openSheet('H1001', matrix, 'Goal approval', rahul, suite)
  await sees('Fine by me')
  // The second manager can read the first one's comment but can't delete it.
  await expect.element(button('Delete comment')).not.toBeInTheDocument()
  await expect.element(goalRow('Train two line leads')).toHaveTextContent('Approved')
  await inRow('Shorten changeovers', 'Return').click()
  await page.getByLabelText('Remark').fill('Add the project')
  await answer('Return')
  await sees('Goals are send back to employee successfully.')
  // Returning one goal ends the step for this manager, so the sheet is no longer offered for
  // approval.
  await expect.element(container('Goal approval', rahul, matrix)).not.toBeInTheDocument()

  await openSheet('E1002', matrix, 'Goal setting', rahul, suite)
  await expect.element(goalRow('Shorten changeovers')).toHaveTextContent(/Returned.*Add the project/)
  // The employee's own comment goes, while the manager's stays.
  await tap('Delete comment')
  await answer('Delete')
  await expect.element(page.getByText("Rahul's goals, as discussed.")).not.toBeInTheDocument()
  await sees('Fine by me')
})

test('a manager decides on the goals in which she has a part; her last approval holds for all that wait', async () => {
  const { suite } = await openSheet('H1001', matrix, 'Goal approval', rahul)
  await expect.element(goalRow('Train two line leads')).toHaveTextContent('Pending')
  // 'Train two line leads' is pending too, but she has no part in it. It doesn't count for her
  // while a goal in which she has one is waiting.
  await expect.element(button(/^Approve: /)).toHaveLength(1)
  await tap('Approve all')
  // Approving all also covers goals that are other managers' alone, so the question names them
  // with their parts.
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Train two line leads\s*Sanjay Kulkarni: 20%/)
  await answer('Cancel')
  await inRow('Shorten changeovers', 'Approve').click()
  await sees(/This is the last goal that waits for you/)
  await answer('Approve')
  await sees('Goal Approval Done')
  // A row's button was tapped, yet the request names no goal: her last decision is sent for the
  // whole sheet.
  expect(suite.last('submitApprovalPhase').goalId).toBeUndefined()

  await openSheet('M1001', matrix, 'Goal approval', rahul, suite)
  await inRow('Train two line leads', 'Approve').click()
  await answer('Approve')
  // Three goals were waiting, so one approval leaves two. 'Shorten changeovers' is still among
  // them, as the other manager's approval doesn't count for this one.
  await sees('Goal Approved. 2 goals still wait for you.')
  await expect.element(inRow('Shorten changeovers', 'Approve')).toBeVisible()
})

test('all goals are sent back with the overall comment', async () => {
  const { suite } = await openSheet('H1001', matrix, 'Goal approval', rahul)
  await overall.fill('Add the project')
  await tap('Return all')
  await answer('Send back')
  await sees('Goals are send back to employee successfully.')
  // The comment is in the request that returns the goals, so it must not be sent a second time by
  // itself.
  expect(suite.last('submitApprovalPhase')).toMatchObject({ action: 'sendBack', comment: 'Add the project' })
  expect(suite.asked('addMatrixGoalComment')).toEqual([])
})

test('a goal opens also where the perspectives come without ids and names', async () => {
  const suite = createSuite()
  suite.alter('getMatrixGoals', perspectives => {
    // Removed from every perspective, so the goal has to be found without them.
    for (const one of perspectives) {
      delete one.perspectiveId
      delete one.perspectiveName
    }
  })
  await openSheet('M1001', matrix, 'Goal approval', rahul, suite)
  await openGoal('Ship orders on time')
  await expect.element(page.getByRole('region', { name: 'Ship orders on time' })).toBeVisible()
})

test('a name is changed alone where the description and the units are not told', async () => {
  const suite = createSuite()
  suite.alter('getMatrixGoals', perspectives => {
    // Leaves the parts without a unit and the goals without a description, as if the server hadn't
    // told them.
    for (const { matrixGoals } of perspectives)
      for (const goal of matrixGoals ?? []) {
        delete goal.goalDescription
        for (const part of goal.managerGoals) delete part.uom
      }
  })
  await openSheet('E1001', matrix, 'Goal setting', priya, suite)
  await openGoal('Raise line yield')
  await tap('Edit')
  await page.getByLabelText('Goal name').fill('Raise the yield')
  await part(2).getByLabelText('Unit of measurement').selectOptions('Percentage')
  // Choosing a unit where none was known keeps the target that is already there.
  await expect.element(part(2).getByLabelText('Target')).toHaveValue('96')
  await tap('Update')
  await sees('Goal updated successfully.')
  // The first part goes back as it came: without `uom`, and with its target as the text '96'. The
  // second, whose unit was chosen, sends the target as a number.
  const untouched = { matrixGoalId: expect.any(Number), managerId: 2001, weightage: 25, target: '96' }
  const sent = suite.last('editMatrixGoal')
  // A description that was never told must not be sent, or an empty one could replace what the
  // server has.
  expect(sent).not.toHaveProperty('goalDescription')
  expect(sent.managerGoals).toEqual([untouched, expect.objectContaining({ uom: 2, target: 96 })])
})

test("a part's comments are added, deleted and counted apart", async () => {
  const { suite } = await openSheet('E1001', matrix, 'Goal setting', priya)
  // The pattern fixes just the beginning of the name, with goal and manager, and leaves open what
  // follows.
  const commentsOf = (manager: string) =>
    page.getByRole('button', { name: new RegExp(`^Comments: Raise line yield, ${manager}`) })
  await commentsOf(deepa).click()
  for (const text of ['First', 'Second']) {
    await page.getByLabelText('Your comment').fill(text)
    await answer('Save')
    await expect.element(page.getByRole('listitem').getByText(text)).toBeVisible()
  }
  // The newest comment stands first, so this deletes 'Second' and leaves a count of 1.
  await button('Delete comment').first().click()
  await answer('Delete')
  await expect.element(page.getByText('Second')).not.toBeInTheDocument()
  await answer('Close')
  await expect.element(commentsOf(deepa)).toHaveTextContent('1')
  await expect.element(commentsOf(sanjay)).toHaveTextContent('0')
  expect(suite.last('addMatrixGoalComment')).toMatchObject({ isOverAllComment: false, type: 1, levelId: 1 })

  await openGoal('Raise line yield')
  await tap('Edit')
  // Deepa Menon ends up as the only manager, in the first position. Her comment must still be
  // counted there, as it belongs to her part and not to a position.
  await part(2).getByRole('button', { name: 'Remove' }).click()
  await managerOf(1).selectOptions(deepa)
  // 25 is the weightage of the part that remains, with which the goal's must agree.
  await page.getByLabelText('Goal weightage (%)').fill('25')
  await tap('Update')
  await expect.element(goalRow('Raise line yield')).not.toHaveTextContent(sanjay)
  await expect.element(commentsOf(deepa)).toHaveTextContent('1')
})
