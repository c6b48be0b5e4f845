/*
 * Walks through goal setting and approval in a browser, the way an employee and a manager would,
 * from the board to the sheet and back. The tests act through labels and buttons and mostly check
 * what is on the screen; where that isn't enough they look at the requests the suite has logged.
 * suite.trouble spoils one coming answer of the named call, either by losing it or by giving
 * another reply. Handing the same suite back to fromBoard lets the next user find what the one
 * before has done.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import {
  answer,
  back,
  container,
  fillGoal,
  fromBoard,
  goalRow,
  openGoal,
  priya,
  tap,
  thisYear,
} from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { button, sees, tab } from '#tests/taps'

/**
 * The page names a region after the goal it shows, so a visible region means that this goal is
 * open.
 */
const shown = (name: string) => page.getByRole('region', { name })

/**
 * The first value is the goal's name. Waiting for its region makes sure that the goal has been
 * added before the next step begins.
 */
async function add(...values: Parameters<typeof fillGoal>) {
  await fillGoal(...values)
  await tap('Add')
  await expect.element(shown(values[0])).toBeVisible()
}

test('a sheet is filled, sent, returned, mended and approved', async () => {
  const { suite } = await fromBoard('E1001', 'Goal setting', priya)
  await tap('Add to My Goals')
  await sees('Out of 60%')
  await add('Start the dye line', '24.9', 'Date', '2027-02-01')
  await tab('+ New goal').click()
  await sees('Out of 35.1%')
  await add('Fewer stops', '15.1', 'Number', '4')
  await tab('+ New goal').click()
  // The answer to this adding gets lost, and the goal must be shown all the same.
  suite.trouble('pmsAddGoal', { isLost: true })
  await add('More yield', '20', 'Percentage', '7.5')
  await tab('+ New goal').click()
  await sees('“My Goals” has no weightage left.')
  await tap('Cancel')
  // The sheet stands at 90% here, so sending is refused. The optional goal of 10 fills it up to
  // 100, and the next attempt goes through.
  await tap('Send for approval')
  await sees('It is now 90%.')
  await answer('Ok')
  await tap('Add to Optional Goals')
  await add('Write a guide', '10', 'Text', 'In use')
  await tap('Edit')
  await page.getByLabelText(/^Target/).fill('Read by all')
  // Going back in the middle of an edit has to ask first; the changed target is then dropped.
  backButtonHandler()
  await answer('Discard')
  await tap('Send for approval')
  await answer('Send')
  await expect.element(container('Goal setting', priya, 'Appraisal 2025-2026')).toBeVisible()
  await expect.element(container('Goal setting', priya)).not.toBeInTheDocument()

  // The manager signs in on the same suite and so meets the goals just sent. Submitting is refused
  // while goals are still undecided.
  await fromBoard('M1001', 'Goal approval', priya, suite)
  await tap('Submit')
  await sees('Please perform action on goals first.')
  await answer('Ok')
  await tap('Approve all')
  await answer('Approve')
  await sees('Submit the approved goals?')
  // Declining the offer to submit leaves the approvals open to change, which the next step uses to
  // return one of the approved goals.
  await answer('Cancel')
  await tap('Return: Fewer stops')
  await page.getByLabelText('Remark').fill('Aim for three')
  await answer('Return')
  await expect.element(goalRow('Fewer stops')).toHaveTextContent('Returned')
  // One returned goal is enough to turn the main action from submitting into sending the sheet
  // back.
  await sees('Send the sheet back to finish.')
  await answer('Send back')
  await sees('Goals sent back to the employee.')

  await fromBoard('E1001', 'Goal setting', priya, suite)
  await openGoal('Fewer stops')
  await sees('Aim for three')
  await tap('Edit')
  await page.getByLabelText(/^Target/).fill('3')
  await tap('Update')
  await back()
  await tap('Send for approval')
  await answer('Send')
  await sees('Goals send for approval successfully.')

  await fromBoard('M1001', 'Goal approval', priya, suite)
  // Approving the mended goal alone completes the sheet, so the approvals of the other goals must
  // have outlasted the way back and forth.
  await openGoal('Fewer stops')
  await tap('Approve: Fewer stops')
  await expect.element(shown('Fewer stops')).toHaveTextContent('Approved')
  await back()
  await sees('All goals are approved. Submit them to finish.')
  await tap('Submit')
  await answer('Submit')
  // Another employee's sheet is awaited first. Otherwise the absence checked next could be that of
  // a board still loading.
  await expect.element(container('Goal approval', 'Rahul Desai')).toBeVisible()
  await expect.element(container('Goal approval', priya)).not.toBeInTheDocument()
})

test('Cancel restores every field, and only a plain true deletes', async () => {
  const { suite } = await fromBoard('E1007', 'Goal setting', 'Joseph Dsouza')
  await tap('Send for approval')
  await sees(/this goal needs/)
  await answer('Cancel')
  await openGoal('Label all racks')
  await tap('Edit')
  // The goal had a date as its target. Switching the unit to a number changes the kind of input as
  // well, so Cancel has to bring back both the unit and the date.
  await fillGoal('Other', '5', 'Number', '9')
  await tap('Cancel')
  await answer('Discard')
  await tap('Edit')
  await expect.element(page.getByLabelText('Goal name')).toHaveValue('Label all racks')
  await expect.element(page.getByLabelText(/^Target/)).toHaveValue('2027-03-01')
  await tap('Cancel')
  await back()

  const remove = async () => {
    await goalRow('Label all racks').getByRole('button', { name: 'Delete' }).click()
    await answer('Delete')
  }
  // An object that contains true isn't the plain true the deletion asks for. The goal must
  // therefore stay, and the second attempt finds it and removes it.
  suite.trouble('pmsDeleteGoal', { reply: { Status: true } })
  await remove()
  await sees('Error in goal delete')
  await remove()
  await expect.element(page.getByRole('progressbar')).toHaveTextContent('80%')
  // The user signed in as E1007, but the request carries the code in lower case and the employee's
  // number as a string without the letter.
  expect(suite.last('pmsDeleteGoal')).toMatchObject({ UpdatedByCode: 'e1007', EmployeeId: '1007' })
})

// With the answer lost, the user isn't left with a row that may no longer exist: it has to
// disappear without a second attempt.
test('a goal whose deletion had no clear answer is gone', async () => {
  const { suite } = await fromBoard('E1007', 'Goal setting', 'Joseph Dsouza')
  suite.trouble('pmsDeleteGoal', { isLost: true })
  await goalRow('Label all racks').getByRole('button', { name: 'Delete' }).click()
  await answer('Delete')
  await expect.element(goalRow('Label all racks')).not.toBeInTheDocument()
})

test('what was emptied in a goal stays empty while another one is looked at', async () => {
  await fromBoard('E1007', 'Goal setting', 'Joseph Dsouza')
  await openGoal('Label all racks')
  await tap('Edit')
  // Another unit makes the old target meaningless, so it is emptied. This unsaved state is what
  // has to survive the look at the other tab.
  await page.getByLabelText('Unit of measurement').selectOptions('Text')
  await tab('+ New goal').click()
  await tab('Label all racks').click()
  // Coming back shows the goal instead of its form, hence the second tap on Edit. The form must
  // then hold the kept entries, not the saved goal's target.
  await tap('Edit')
  await expect.element(page.getByLabelText('Unit of measurement')).toHaveDisplayValue(/Text/)
  await expect.element(page.getByLabelText(/^Target/)).toHaveValue('')
})

test('comments stand newest first, and a refused one stays in its box', async () => {
  const { suite } = await fromBoard('E1001', 'Goal setting', priya)
  const box = page.getByLabelText('Your comment')
  await goalRow('Raise plant output')
    .getByRole('button', { name: /^Comments/ })
    .click()
  await sees('We share this goal.')
  // Refused for its characters, so the thread stays as it was.
  await box.fill('a <b>')
  await answer('Save')
  await sees('special characters other than')
  await box.fill('Agreed')
  // A reply of null counts as a failure. Saving again without typing anew works only because the
  // text was left in the box.
  suite.trouble('pmsAddCommentInGoal', { reply: null })
  await answer('Save')
  await sees('Error in add comment')
  await answer('Save')
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/Agreed\s*- Priya Nair \(Today\).*We share/)
  await expect.element(box).toHaveValue('')
  // The employee's level is 0, and the comment is sent with it.
  expect(suite.last('pmsAddCommentInGoal')).toMatchObject({ Comments: 'Agreed', LevelId: 0, Type: 1 })
  await answer('Close')
  await expect.element(button('Comments 2')).toBeVisible()

  // One whose answer got lost is there, too.
  await button('Comments 2').click()
  await box.fill('From May on')
  suite.trouble('pmsAddCommentInGoal', { isLost: true })
  await answer('Save')
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/From May on.*Agreed.*We share/)
  await expect.element(box).toHaveValue('')
})

test('a tap on a card only shows it, and a moderated sheet is not to be changed', async () => {
  const { suite } = await openApp({ as: 'E1005', route: 'pmsMainGoalsList' })
  const sheet = container('Goal setting', 'Lakshmi Iyer', `${thisYear}, second half`).getByRole('button')
  await container('Goal evaluation', 'Lakshmi Iyer').getByRole('button').first().click()
  await sees('Upcoming feature')
  await answer('Ok')
  await sheet.first().click()
  await expect.element(goalRow('Raise plant output')).toBeVisible()
  // elements() looks once and doesn't wait, so the visible row above is needed first; without it
  // the buttons could be missing merely because nothing had been drawn yet.
  for (const name of ['Send for approval', 'Delete', 'Add to My Goals'])
    expect(button(name).elements()).toEqual([])
  await openGoal('Raise plant output')
  await sees('Out of 30%')
  expect(button('Edit').elements()).toEqual([])

  history.back()
  await sees('The final rating has been given')
  expect(button('Create goals').elements()).toEqual([])
  history.back()
  await sheet.last().click()
  await sees('The final rating has been given')
  for (const name of ['Send for approval', 'Delete', 'Add to My Goals'])
    expect(button(name).elements()).toEqual([])
  await goalRow('Raise plant output')
    .getByRole('button', { name: /^Comments/ })
    .click()
  await page.getByLabelText('Your comment').fill('Too late')
  await answer('Save')
  expect(location.hash).toBe('#addEditGoals')
  // The log covers the whole test: no deletion, sending or comment has been requested, not even
  // for the text saved last.
  expect(suite.log.filter(({ key }) => /Delete|Send|AddComment/.test(key))).toEqual([])
})

test('who is refused for a missing task adds it, and is back at the sheet', async () => {
  await fromBoard('E1007', 'Goal setting', 'Joseph Dsouza')
  await openGoal('Count the stock every month')
  await tap('Edit')
  await page.getByLabelText(/^Target/).fill('12')
  await tap('Update')
  await back()
  await tap('Send for approval')
  await sees('Count the stock every month: this goal needs at least one task.')
  await answer('Add Task')
  await page.getByLabelText('Task name').fill('Print the lists')
  await page.getByLabelText('End date').fill('2027-02-01')
  await tap('Create')
  // The second attempt gets past the goal that now has a task and stops at the next one without
  // any, which shows that the new task counted.
  await tap('Send for approval')
  await sees('Label all racks: this goal needs at least one task.')
})

test("a goal's page leads to its tasks", async () => {
  await fromBoard('E1001', 'Goal setting', priya)
  await openGoal('Raise plant output')
  // Matched by its beginning, as the button's label may hold more than the task's name.
  await button(/^Measure loom cycle times/).click()
  await sees('Assignee')
})
