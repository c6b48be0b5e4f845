/*
 * Walks through the board's goal evaluation in a browser, as a manager, a reviewer and an employee
 * would. Each test opens one person's evaluation and gets a suite that stands in for the server:
 * it can hold an answer back, spoil it, alter it, and tell what was asked. Where one test signs in
 * again it passes the same suite on, so that what was stored before is still there. The helpers
 * tap through the dialogs that recur.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { untilCalm } from '#tests/calm'
import { comeBack, startAgain } from '#tests/comeBack'
import { answer, container, fromBoard, fromPanels, rateAll, tap } from '#tests/goalWalks'
import { button, sees } from '#tests/taps'

/**
 * Finds a button by the start of its label. A space must follow the name, so the label has to go
 * on after it, as a goal's does with its state. The name goes into the pattern as it is, so signs
 * that mean something in a regular expression would need escaping.
 */
const row = (name: string) => page.getByRole('button', { name: new RegExp(`^${name} `) })
/**
 * The pattern is open at its end because the label goes on with the goal's target, such as 8%.
 */
const actual = page.getByLabelText(/^Actual/)
const rating = page.getByLabelText('Rating')
const ownComment = page.getByLabelText('Your comment')
const evaluation = (as: string, name: string) => fromBoard(as, 'Goal evaluation', name)

/**
 * Fills the dialog's comment box and saves. The search is bound to the dialog, since the
 * evaluation form can have a box with the same label behind it.
 */
async function comment(text: string) {
  const box = page.getByRole('dialog').getByLabelText('Your comment')
  // A click waits until the sheet can be used; typing alone does not.
  await box.click()
  await box.fill(text)
  // Waits until the box holds the text, so that Save is not tapped on an earlier value.
  await expect.element(box).toHaveValue(text)
  await answer('Save')
}

/**
 * A goal's comment is confirmed by a further dialog, hence the closing Ok. The overall comment has
 * none, so the tests call comment directly for it.
 */
async function commentGoal() {
  await tap('Add comment')
  await comment('Well done')
  await answer('Ok')
}

async function save() {
  await tap('Save')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(/Success\s*Data Saved Successfully/)
  await answer('Ok')
}

/**
 * Expects that finalizing is refused, with a message that names the goal and what it lacks.
 */
async function finalizeFinds(gap: string) {
  // A state in the row shows that the goals have loaded; before that, Finalize would have nothing
  // to check.
  await expect.element(row('Raise plant output')).toHaveTextContent(/Pending|Evaluated/)
  await tap('Finalize')
  await sees(`For Goal name:${gap}`)
  await answer('Ok')
}

// One long walk, because each part builds on what the one before has stored: the gaps, the score,
// the document, the comments, finalizing, and at last what the reviewer sees.
test('a manager rates by numbers, with a document, and finalizes', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  await finalizeFinds('Raise plant output actual is mandatory')
  await row('Raise plant output').click()
  // Saved while still empty, so that the form has to name both gaps at once, the actual and the
  // comment.
  await tap('Save')
  await sees('Enter the actual.')
  await sees('Enter comment text.')
  await expect
    .element(page.getByRole('region', { name: 'Evaluation' }))
    .toHaveTextContent(/Rating.*Actual result \(target 8%\).*Anita Joseph: 8%.*Your comment/)
  await tap('Show Feedback')
  await expect
    .element(page.getByRole('table', { name: 'Feedback' }))
    .toHaveTextContent(/Self\s*8%\s*5\s*Manager\s*Pending/)
  await actual.fill('7')
  // Two ratings are chosen in quick succession while the first question for the score is held
  // back. The score for the second, 24, must show, and must still stand after the late answer to
  // the first is let go.
  const release = suite.hold('calculateOverallScore')
  await rating.selectOptions('5 - Outstanding')
  await rating.selectOptions('4 - On target')
  await sees('Goal Score: 24')
  release()
  await untilCalm(suite)
  await sees('Goal Score: 24')
  fakeDevice.file = new File(['%PDF'], 'report.pdf', { type: 'application/pdf' })
  await row('Attach a document').click()
  await sees('report.pdf')
  await ownComment.fill('Well done')
  // An answer of null counts as not saved, although the request itself went through.
  suite.trouble('saveGoalEvaluation', { reply: null })
  await tap('Save')
  await sees('The evaluation could not be saved. Please try again.')
  // The comment goes out after the evaluation. As that was not saved, no comment may have been
  // sent, or the next try would store it twice.
  expect(suite.asked('addCommentGoalEvaluation')).toEqual([])
  await save()
  await expect.element(row('Raise plant output')).toHaveTextContent('Evaluated')

  await row('Raise plant output').click()
  // With a comment stored the form has no box for one any more. Another comment goes through the
  // button and its dialog, as commentGoal does further down.
  await expect.element(ownComment).not.toBeInTheDocument()
  await row('Remove').click()
  await answer('Ok')
  await sees('Document Deleted Successfully')
  await answer('Ok')
  await commentGoal()
  await save()
  // Removing the document must also clear it in the sheet, since the whole sheet is sent back on
  // saving and would otherwise still name the old file.
  expect(suite.last('saveGoalEvaluation').Goals[0].GoalDocument).toBeNull()
  // Between them these goals take a number, a date and a free text as their actual.
  for (const [name, value] of [
    ['Lower customer returns', '38'],
    // Reached before today.
    ['Pass the ISO audit', '2026-11-15'],
    ['Write the inspection handbook', 'In print'],
  ] as const) {
    await row(name).click()
    await actual.fill(value)
    await rating.selectOptions('5 - Outstanding')
    await ownComment.fill('Well done')
    await save()
    await expect.element(row(name)).toHaveTextContent('Evaluated')
  }
  // The first goal's 24 has grown by 70 through the three goals rated 5.
  await sees('Goal Score: 94')
  await tap('Overall comment')
  await comment('A strong year')
  await sees('A strong year')
  // Going back asks first, and with Keep the page stays open and the overall comment on it.
  backButtonHandler()
  await answer('Keep')
  await sees('A strong year')
  // All goals are evaluated by now, but the values are not yet rated, and finalizing must name the
  // first of them.
  await tap('Finalize')
  await sees('Accountability: please rate this value first.')
  await answer('Ok')
  await rateAll(4)
  await tap('Finalize')
  await answer('Finalize')
  await sees('The competency assessment of Anita Joseph still waits for you.')
  // The dialog offers the assessment in place of the list. It replaces the evaluation in the
  // history, so one step back leads to the list, where the finished evaluation is gone.
  await answer('Evaluate competencies')
  await expect.element(button('Show Weightage Score')).toBeVisible()
  history.back()
  await expect.element(container('Goal evaluation', 'Imran Sheikh')).toBeVisible()
  await expect.element(container('Goal evaluation', 'Anita Joseph')).not.toBeInTheDocument()
  expect(suite.last('finalizeApproveGoal').Comment).toBe('A strong year')

  await container('Goal evaluation', 'Imran Sheikh').getByRole('button').last().click()
  await sees('Goal Score: 0')
  // The overall comment on the first employee must not turn up in the next one's evaluation.
  await tap('Overall comment')
  await expect.element(page.getByLabelText('Your comment')).toHaveValue('')

  // The reviewer signs in on the same suite, so the 94 and the comments are those that the manager
  // has just stored. The reviewer's own row in the table still has a dash.
  await fromPanels('H1001', 'Goal evaluation', 'Anita Joseph', suite)
  await expect.element(page.getByRole('main')).toHaveTextContent(/Total goal score\s*94/)
  await fromBoard('H1001', 'Goal evaluation', 'Anita Joseph', suite)
  await row('Raise plant output').click()
  await expect
    .element(page.getByRole('region', { name: 'Comments' }))
    .toHaveTextContent(/Well done\s*- Sanjay Kulkarni.*Reached as planned.\s*- Anita Joseph/)
  await expect
    .element(page.getByRole('table', { name: 'Scores' }))
    .toHaveTextContent(/^Actors\s*All goals\s*Self\s*91\s*Manager\s*94\s*Reviewer\s*–$/)
})

// The draft of an overall comment must outlast a restart of the app, and must not be lost because
// somebody else's comment has joined the sheet.
test('an overall comment that was begun waits also where a colleague has commented meanwhile', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  await tap('Overall comment')
  await page.getByLabelText('Your comment').fill('A strong')
  // Puts a colleague's comment into the sheet that the server sends from now on, before the app
  // starts again.
  suite.alter('evaluateGoalListByEmpId', sheet => {
    sheet.GoalComment = [{ Comments: 'Well led', CreatedById: 1042, CreatedByName: 'Deepa Menon' }]
  })
  await startAgain({ as: 'M1001', route: 'pmsMainGoalsList', suite })
  await container('Goal evaluation', 'Anita Joseph').getByRole('button').last().click()
  await tap('Overall comment')
  await sees('Well led')
  await expect.element(page.getByLabelText('Your comment')).toHaveValue('A strong')
})

// Here the overall comment comes first. The goal is then saved without a comment of its own, which
// the long walk above shows is refused on another sheet.
test('no goal asks for a comment of its own where the overall comment will do', async () => {
  await evaluation('M1001', 'Sanjay Kulkarni')
  await sees(/^Peers' feedback is 10% of the total score, and nobody is invited/)
  await tap('Overall comment')
  await page.getByLabelText('Your comment').fill('A good year')
  await answer('Save')
  await row('Raise plant output').click()
  await actual.fill('9')
  await rating.selectOptions('4 - On target')
  await save()
  await expect.element(row('Raise plant output')).toHaveTextContent('Evaluated')
})

test('a percentage stays within its band, and comes back with it', async () => {
  await evaluation('M1001', 'Imran Sheikh')
  await row('Reduce yarn waste').click()
  const percentage = page.getByLabelText(/^Percentage/)
  // There is no band to check against until a rating is chosen, so the field starts out disabled.
  await expect.element(percentage).toBeDisabled()
  await actual.fill('14')
  await rating.selectOptions('81–100% Meets')
  await userEvent.type(page.getByLabelText('Percentage: Min - 81 Max - 100'), '120')
  await sees('The percentage must be within its band.')
  // 120 lies outside 81–100, so the score falls back to a dash instead of counting a wrong
  // percentage.
  await sees('Goal Score: –')
  await percentage.fill('90')
  // The 90 stays in the field when the band changes to 61–80. It no longer fits, and the message
  // names the band in which it belongs.
  await rating.selectOptions('61–80% Partly meets')
  await sees('The percentage must be within its band. 90% is “Meets”.')
  await rating.selectOptions('81–100% Meets')
  await ownComment.fill('Less than last year')
  await save()
  await sees('Goal Score: 45')
  // Opened again, the goal must show the band as well as the 90 that was stored.
  await row('Reduce yarn waste').click()
  await expect.element(rating).toHaveDisplayValue(/81–100% Meets/)
  await expect.element(percentage).toHaveValue('90')
})

test('a stored rating that the scale lacks is kept, and its actual corrected without a comment', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  suite.alter(
    'evaluateGoalListByEmpId',
    (sheet: { Goals: { EvaluateGoalTargets: Record<string, unknown>[] }[] }) => {
      // Entry 1 is the manager's own. The scale has no 6, so the select cannot show this rating,
      // and saving must still send it back unchanged.
      sheet.Goals[0]!.EvaluateGoalTargets[1]!.GoalTargetNumber = 6
    },
  )
  await row('Raise plant output').click()
  // No comment is filled in: the goal has a stored one in this sheet's first state or none is
  // asked for, and the save must go through either way.
  await actual.fill('9')
  await save()
  expect(suite.last('saveGoalEvaluation').Goals[0].EvaluateGoalTargets[1].GoalTargetNumber).toBe(6)
})

test("a comment that comes as a text counts, and a new one names the goal's own sheet", async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  suite.alter(
    'evaluateGoalListByEmpId',
    ({
      Goals: [goal],
    }: {
      Goals: [{ APGoalContainerId: number; EvaluateGoalTargets: Record<string, unknown>[] }]
    }) => {
      // Any number that differs from the opened container's will do. It shows that the comment's
      // request takes the goal's own GoalContainerId.
      goal.APGoalContainerId = 77
      // A bare text in place of a list of comments. The reader wraps it into a list of one, and
      // the page then signs it with the name of the entry's author.
      goal.EvaluateGoalTargets[1]!.GoalComment = 'Steady work'
    },
  )
  await row('Raise plant output').click()
  await sees('Steady work')
  await sees('- Sanjay Kulkarni')
  // This server writes 0 where nothing was entered, so a 0 could not be told from an empty field
  // and is refused.
  await actual.fill('0')
  await tap('Save')
  await sees('The actual must be above 0.')
  await commentGoal()
  expect(suite.last('addCommentGoalEvaluation')).toMatchObject({
    GoalContainerId: 77,
    CreatedByName: 'Sanjay Kulkarni',
  })
})

test('a comment whose answer got lost shows beside an evaluation that is being written', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  await row('Raise plant output').click()
  await actual.fill('7')
  await tap('Add comment')
  // The server stores the comment but its answer does not arrive. The page has to find that out
  // and show the comment, without touching the 7 that was typed before.
  suite.trouble('addCommentGoalEvaluation', { isLost: true })
  await comment('Well done')
  await answer('Ok')
  await sees('Well done')
  await expect.element(actual).toHaveValue('7')
  await expect.element(ownComment).not.toBeInTheDocument()
})

test('a comment that is saved with the evaluation is stored once, also after a refusal and a lost answer', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  await row('Raise plant output').click()
  await rating.selectOptions('4 - On target')
  await actual.fill('7')
  await ownComment.fill('Well done')
  // A refused comment leaves its text in the box, so that the user can simply save again.
  suite.trouble('addCommentGoalEvaluation', { refuse: 'Not now.' })
  await tap('Save')
  await sees('Not now.')
  await expect.element(ownComment).toHaveValue('Well done')
  // This time the comment is stored and just the answer is lost. The pattern at the end allows one
  // "Well done" before the employee's own comment, so a second copy would fail the test.
  suite.trouble('addCommentGoalEvaluation', { isLost: true })
  await save()
  await row('Raise plant output').click()
  await expect
    .element(page.getByRole('region', { name: 'Comments' }))
    .toHaveTextContent(
      /^Comments\s*Add comment\s*Well done\s*- Sanjay Kulkarni \(Today\)\s*Reached as planned/,
    )
})

// After the final rating nothing may be changed: the fields are disabled, and neither Finalize nor
// Save is offered.
test('a moderated sheet is only read', async () => {
  await evaluation('E1005', 'Lakshmi Iyer')
  await sees(/final rating has been given/)
  expect(button('Finalize').elements()).toEqual([])
  await row('Raise plant output').click()
  await expect.element(actual).toBeDisabled()
  expect(button('Save').elements()).toEqual([])
})

test('a comment that is added while the goal is asked for anew stays there', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  await row('Raise plant output').click()
  await expect.element(actual).toBeVisible()
  await untilCalm(suite)
  // The sheet is asked for again and its answer held, the comment is added meanwhile, and then the
  // answer is let go. It must not wipe the newer comment off the page.
  const release = suite.hold('evaluateGoalListByEmpId')
  await comeBack(suite)
  await commentGoal()
  await sees('Well done')
  release()
  await untilCalm(suite)
  await sees('Well done')
})
