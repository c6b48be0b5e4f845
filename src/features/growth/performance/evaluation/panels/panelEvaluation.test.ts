/*
 * Walks goal evaluations through the app in a browser as employee, manager and reviewer, and
 * compares what the screen says with the requests that a simulated server, the suite, has
 * recorded. A suite holds the state of its company, so a test that changes person hands the same
 * suite on; without it the next person would not find the scores given before. Replies are
 * altered, refused, lost or held by calls on the suite, which have to come before the step that
 * sends the request. Small helpers do the taps that recur, and each waits for its outcome on the
 * screen before the next step begins.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { clearToasts } from '#frame/toast'
import { idOf } from '#suite/growth/performance/people'
import { newGoal, sheetsOf } from '#suite/growth/performance/store'
import { createSuite } from '#suite/start'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { comeBack, startAgain } from '#tests/comeBack'
import {
  answer,
  back,
  container,
  fromBoard,
  fromPanels,
  openGoal,
  rate,
  rateAll,
  tap,
} from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { button, card, sees, told } from '#tests/taps'

/**
 * A card can hold several buttons, such as the one for comments; the first one opens the goal
 * itself.
 */
const open = (name: string) => card(name).getByRole('button').first().click()
const evaluation = (as: string, name: string, suite?: Suite) => fromPanels(as, 'Goal evaluation', name, suite)
/**
 * The bodies come in the order of sending, so a test can check both how many uploads there were
 * and which level sent which.
 */
const uploads = (suite: Suite) => suite.asked('pmsAddScoreForFinalReports').map(({ body }) => body)

/** E1001's sheet is approved: the org goal (30), one with a stretch target (70, and 10), and a stretch goal. */
function withApprovedSheet() {
  // The weightages 30 and 70 make up the 100 of the regular goals. The stretch target (10) and
  // Patent (100) count as stretch score on top, which is how a total can pass 100.
  const suite = createSuite()
  const company = suite.company('DEMO')
  const sheet = sheetsOf(company).find(({ owner }) => owner.code === 'E1001')!
  const fewerStops = {
    perspectiveId: 2,
    weightage: 70,
    stretchTarget: 2,
    stretchWeightage: 10,
    remarks: 'Aim higher',
  }
  sheet.goals.push(
    newGoal(company, { name: 'Fewer stops', ...fewerStops }),
    newGoal(company, { name: 'Patent', weightage: 100 }),
  )
  // The stage is set last, on a sheet that already has its goals, and lets the employee begin with
  // the self evaluation.
  sheet.stage = 'self'
  return suite
}

/**
 * Leaves a field as it stands when its argument is left out. The figures are strings, so '0' is
 * truthy and does get typed, which the Patent goal relies on. Waiting for “Evaluated” on the card
 * ensures that the app is back on the sheet before the next goal is opened.
 */
async function evaluate(name: string, achievement?: string, stretch?: string) {
  await open(name)
  if (achievement) await page.getByLabelText('% of the target reached').fill(achievement)
  if (stretch) await page.getByLabelText('% of the stretch target').fill(stretch)
  await tap('Evaluate')
  await answer('Ok')
  await expect.element(card(name)).toHaveTextContent('Evaluated')
}

/**
 * Fits the manager and the reviewer, whose evaluation has three steps: goals, values, scores. It
 * has to start at the first one.
 */
async function toLastStep() {
  await tap('Next')
  await tap('Next')
}

/**
 * Expects a submission that goes through: the question, the success notice and then the list of
 * panels. A test of a refusal has to tap “Submit” itself.
 */
async function submit() {
  await tap('Submit')
  await answer('Submit')
  await sees('Evaluation submitted successfully')
  await answer('Ok')
  await expect.poll(() => location.hash).toBe('#newGoalPanel')
}

test('employee, manager and reviewer evaluate a sheet to its final rating', async () => {
  const suite = withApprovedSheet()
  await evaluation('E1001', 'Priya Nair', suite)
  await tap('Next')
  await sees(/^Peers' feedback is 10% of the total score, and nobody is invited/)
  await tap('Invite colleagues')
  await page.getByRole('combobox', { name: 'Colleague' }).fill('Rahul')
  await page.getByRole('option', { name: /^Rahul Desai/ }).click()
  await page.getByLabelText('Reason').selectOptions('We work together every day')
  await tap('Send invite')
  await sees('Invitation sent.')
  backButtonHandler()
  await tap('Next')
  await sees(/^Your own score is without peers' feedback/)
  // The invited colleague answers in the same suite, so the badge is there when the manager's
  // scores are worked out. The employee's own upload still has 0 for peers.
  await openApp({ as: 'E1002', suite, route: 'pmsOthersFeedback' })
  await page.getByRole('tab', { name: /^Received invites/ }).click()
  await tap('Gold')
  await tap('Give feedback')
  await sees('No invitations')

  await evaluation('E1001', 'Priya Nair', suite)
  await open('Raise plant output')
  // The first figure comes from the tasks: 40 % of a weightage of 30 is 40 * 30 / 100 = 12.
  await sees(/^This is the progress of the goal's tasks, until you change it. .*: 40 earns 12 of 30/)
  await tap('Evaluate')
  // The `$` makes sure that only the button follows the message. Once nothing is left to evaluate,
  // the notice also says that the evaluation has not been sent yet, as the manager sees further
  // down.
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(/Goal evaluated successfully\s*Ok$/)
  await answer('Ok')
  await open('Fewer stops')
  // A figure typed as if 2.5 were the number of stops is read as a percentage: 2.5 * 70 / 100 =
  // 1.75. The hint shows it before anything is saved, and leaving the goal then asks whether to
  // discard the entry.
  await page.getByLabelText('% of the target reached').fill('2.5')
  await sees('100 is the whole target: 2.5 earns 1.75 of 70.')
  await back()
  await answer('Discard')
  await evaluate('Fewer stops', '100', '50')
  await tap('Next')
  await rate('Accountability', 5)
  await rate('Teamwork', 4)
  await tap('Submit')
  // Patent has no evaluation and Innovation has no stars at this point, yet only the goal is
  // named: goals are checked before values. The next step opens a card right away, so the refusal
  // has led back to the goals.
  await sees('Patent: please evaluate this goal first.')
  await answer('Ok')
  await evaluate('Patent', '0')
  await tap('Next')
  await tap('Submit')
  await sees('Innovation: please rate this value first.')
  await answer('Ok')
  await rate('Innovation', 3)
  await submit()

  await evaluation('M1001', 'Priya Nair', suite)
  await evaluate('Raise plant output', '100')
  // No figure is given for the stretch target, so the manager's stretch score of 10 comes from
  // Patent alone: 10 % of 100.
  await evaluate('Fewer stops', '90')
  await evaluate('Patent', '10')
  await tap('Next')
  await rateAll(3)
  await tap('Next')
  await sees('Gold')
  await page.getByLabelText('Yes').click()
  await page.getByLabelText('Why').fill('Ready for more')
  await submit()

  await evaluation('H1001', 'Priya Nair', suite)
  await toLastStep()
  await sees('Ready for more')
  // What is wrong shows at the first step.
  await tap('Previous')
  // “Send back” is tapped at the first step, hence the way back through both steps.
  await tap('Previous')
  await tap('Send back')
  await page.getByLabelText('Remark').fill('Look at the stops again')
  await answer('Send back')
  await sees('Evaluation sent back to manager successfully')

  await evaluation('M1001', 'Priya Nair', suite)
  await sees('1. Look at the stops again')
  await open('Fewer stops')
  // The field is filled from the stored score: 63 of 70 is 90 %. Sending the sheet back has kept
  // what the manager gave.
  await expect.element(page.getByLabelText('% of the target reached')).toHaveValue('90')
  await page.getByLabelText('% of the target reached').fill('100')
  await tap('Evaluate')
  await sees(/Your evaluation has not been sent yet/)
  await answer('Ok')
  await toLastStep()
  await expect.element(page.getByLabelText('Why')).toHaveValue('Ready for more')
  await submit()

  await evaluation('H1001', 'Priya Nair', suite)
  await toLastStep()
  await sees('Manager: recommended for promotion')
  // A locator looks its element up anew at each use, so this one stays good through the notices
  // and redraws below.
  const finalScore = page.getByLabelText('Final score')
  // Proposed from the manager's total with stretch: (110 * 80 + 60 * 10 + 75 * 10) / 100 = 101.5.
  await expect.element(finalScore).toHaveValue('101.5')
  await finalScore.fill('-5')
  await tap('Submit')
  await sees('Please check your score, any score cannot be in negative number !!')
  await answer('Ok')
  await finalScore.fill('95..5')
  await tap('Submit')
  await sees(/^Please enter a number/)
  await answer('Ok')
  // A figure above the most that can be given is cut to 120 in the field itself, and the rating
  // follows: above 100 is A++.
  await finalScore.fill('130')
  await expect.element(page.getByRole('status').filter({ hasText: 'Final rating' })).toHaveTextContent('A++')
  await expect.element(finalScore).toHaveValue('120')
  await tap('Download evaluation')
  await answer('Open')
  // The file is opened some time after the tap, so the count is polled; only then is the saved
  // file there to be read.
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  expect(await fakeDevice.saved[0]!.file.text()).toContain('Goal score: self 82, manager 100')
  // Too high again, and this time submitted: the last upload below has 120, not 500. The
  // reviewer's own answer on promotion is still open, which stops the first attempt.
  await finalScore.fill('500')
  await tap('Submit')
  await sees('Please answer this question.')
  await page.getByLabelText('Yes').click()
  await tap('Submit')
  await page.getByLabelText('Remark for the manager').fill('Well led')
  await answer('Submit')
  await sees('Evaluation submitted successfully')
  await answer('Ok')

  // Grade f1: the goals count 80 %, agile and peers 10 % each.
  const names = [
    'LevelID',
    'GoalScore',
    'StretchScore',
    'AgileScore',
    'Othersfeedbackscore',
    'TotalScore',
    'TotalScore_stretchscore',
    'ReviewerRating',
  ]
  // One row for each submission: employee, manager, manager again after the sheet was sent back,
  // reviewer. Sending back uploads nothing. First row: goals 12 + 70 = 82, stars 5, 4 and 3 give
  // 20 * 4 = 80, so the total is (82 * 80 + 80 * 10) / 100 = 73.6, and with the stretch score of 5
  // it is 77.6. In the last row the final score replaces the stretch score and both totals, while
  // goals, agile and peers stay the manager's.
  expect(uploads(suite).map(body => names.map(name => body[name]))).toEqual([
    [1, 82, 5, 80, 0, 73.6, 77.6, null],
    [2, 93, 10, 60, 75, 87.9, 95.9, 'A'],
    [2, 100, 10, 60, 75, 93.5, 101.5, 'A+'],
    [3, 100, 120, 60, 75, 120, 120, 'A++'],
  ])

  await openApp({ as: 'M1001', suite, route: 'newGoalPanel' })
  await page.getByRole('tab', { name: 'Completed' }).click()
  await container('Goal evaluation', 'Priya Nair').getByRole('button').last().click()
  // The reviewer's remarks are numbered on from the one that came with sending back, so this is
  // the second.
  await sees('2. Well led')

  await openApp({ as: 'E1001', suite, route: 'notificationsHistoryList' })
  await sees('Your evaluation is complete')
  navigate('newGoalPanel')
  await page.getByRole('tab', { name: 'Completed' }).click()
  await container('Goal evaluation', 'Priya Nair').getByRole('button').last().click()
  // With the evaluation complete, the employee reads the manager's total of 30 + 70 = 100.
  await expect.element(page.getByRole('main')).toHaveTextContent(/Total goal score\s*100\s*Manager/)
  await tap('Next')
  await expect
    .element(page.getByRole('region', { name: 'Scores' }))
    .toHaveTextContent(
      /Reviewer\s*Final score\s*120.*Manager\s*Goals \(80%\)\s*100\s*Agile \(10%\)\s*60\s*Self.*Total score\s*73.6/,
    )
})

test("a submitted level is read-only, and makes up a lost upload once, under its sheet's template", async () => {
  const { suite } = await openApp({ as: 'E1006', route: 'newGoalPanel' })
  await page.getByRole('tab', { name: 'Completed' }).click()
  // Opening the sheet is enough to send the missing upload; nothing is submitted here.
  await container('Goal evaluation', 'Imran Sheikh').getByRole('button').click()
  await expect
    .poll(() => uploads(suite))
    .toMatchObject([{ LevelID: 1, APTemplateID: 20262, GoalScore: 90, TotalScore: 89 }])
  await open('Reduce yarn waste')
  await sees('Weigh the waste daily')
  expect(button('Evaluate').elements()).toEqual([])
  backButtonHandler()
  // Coming back from the goal makes the app ask again whether the score is logged. Waiting for
  // this second question keeps the count of uploads below from being read too early.
  await expect.poll(() => suite.asked('pmsCheckEmployeeScoreLoggedOrNot')).toHaveLength(2)
  await tap('Next')
  await sees('Total score')
  expect([button('Submit').elements(), uploads(suite).length]).toEqual([[], 1])
})

test('the employee reads what the manager gave only where the sheet allows it', async () => {
  const { suite } = await openApp({ as: 'E1001', suite: withApprovedSheet() })
  // Has to be set before the panel is opened, as it changes the reply that the sheet is built
  // from. The entries go by level: the first is the employee's 27, the second the manager's 12,
  // which must not appear.
  suite.alter('getEvaluationGoalsData', evaluation => {
    evaluation.Perspectives[0].Goals[0].lstEvaluationDetails = [
      { Score: 27, StretchScore: 0 },
      { Score: 12, StretchScore: 0 },
    ]
    evaluation.lstPromotion = [{ LevelId: 2, IsRecommended: false }]
  })
  navigate('newGoalPanel')
  await container('Goal evaluation', 'Priya Nair').getByRole('button').click()
  await expect.element(card('Raise plant output')).toHaveTextContent(/Self score\s*27/)
  await expect.element(page.getByText('Manager score', { exact: false })).not.toBeInTheDocument()
  await open('Raise plant output')
  // 27 of 30 is 90 %. The manager's 12 would show as 40.
  await expect.element(page.getByLabelText('% of the target reached')).toHaveValue('90')
  await expect.element(page.getByText('Manager score', { exact: false })).not.toBeInTheDocument()
})

test('once the evaluation is complete, the employee reads what each level has commented', async () => {
  await openApp({ as: 'E1004', route: 'newPMSDashboard' })
  await page.getByLabelText('Appraisal policy').selectOptions('Appraisal 2025-2026')
  await button(/^Completed goal sheets/).click()
  await container('Goal evaluation', 'Vikram Shetty', 'Appraisal 2025-2026').getByRole('button').click()
  await button(/^Comments/, card('Raise plant output')).click()
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/- Deepa Menon.*- Sanjay Kulkarni.*- Vikram Shetty/)
})

test('a comment that waits since the phone has ended the app is named before the evaluation goes out', async () => {
  const { suite } = await evaluation('H1001', 'Vikram Shetty')
  await open('Raise plant output')
  await page.getByLabelText('Your comment').fill('Well done')
  // The comment was typed but never stored on the server, so it has to outlast the restart on the
  // device. The suite is handed on to keep the same sheet.
  await startAgain({ as: 'H1001', suite, route: 'newGoalPanel' })
  await container('Goal evaluation', 'Vikram Shetty').getByRole('button').click()
  await toLastStep()
  // Answers the question on promotion, so that the waiting comment is what holds up the
  // submission.
  await page.getByLabelText('No').click()
  await tap('Submit')
  await sees(/What you have entered under “.*” has not been saved/)
})

test('what was entered waits while a goal or one of its tasks is looked at', async () => {
  const { suite } = await evaluation('H1001', 'Vikram Shetty')
  await toLastStep()
  // A decimal comma is accepted; the field reads 95.5 once the step is shown again.
  await page.getByLabelText('Final score').fill('95,5')
  await page.getByLabelText('Yes').click()
  await page.getByLabelText('Why').fill('Ready for more')
  await tap('Previous')
  await tap('Previous')
  await open('Raise plant output')
  await page.getByLabelText('Your comment').fill('Well done')
  await back()
  // Discards the comment on the goal only. What was entered at the last step has to survive this.
  await answer('Discard')
  await toLastStep()
  await expect.element(page.getByLabelText('Final score')).toHaveValue('95.5')
  await tap('Send back')
  await page.getByLabelText('Remark').fill('Please look again')
  await answer('Send back')
  await sees('What you have entered under “Scores” has not been saved.')
  // “Keep” stops the sending back, so no request may have gone out by now.
  await answer('Keep')
  expect(suite.asked('submitGoalsEvaluation')).toEqual([])
  // The question with the remark is still there.
  await answer('Cancel')
  await answer('Discard')
  // The failure meets the first submission only; the `submit()` further down goes through with the
  // entries that were kept.
  suite.trouble('submitGoalsEvaluation', { reply: [{ Code: 2, Message: '' }] })
  await tap('Submit')
  await answer('Submit')
  await sees('Error in submission goal evaluation, please try again')
  await answer('Ok')
  await answer('Keep')
  await expect.element(page.getByLabelText('Why')).toHaveValue('Ready for more')
  await submit()
  expect(suite.last('submitGoalsEvaluation')).toMatchObject({
    FinalScore: 95.5,
    PromotionDescription: 'Ready for more',
  })

  await evaluation('E1001', 'Priya Nair', withApprovedSheet())
  await open('Raise plant output')
  await page.getByLabelText('% of the target reached').fill('60')
  await page.getByLabelText('Your comment').fill('The second line helped')
  // Opens one of the goal's tasks on top of the half-filled evaluation; going back must bring both
  // entries with it.
  await page.getByText('Measure loom cycle times').click()
  await expect.element(button('Edit task')).toBeVisible()
  backButtonHandler()
  await expect.element(page.getByLabelText('Your comment')).toHaveValue('The second line helped')
  await expect.element(page.getByLabelText('% of the target reached')).toHaveValue('60')
})

test('what the board asks for holds up nothing on the panels', async () => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  const goals = [
    'Raise plant output',
    'Lower customer returns',
    'Pass the ISO audit',
    'Write the inspection handbook',
  ]
  // All goals are evaluated on the panels first, so whatever holds up the submission later could
  // only stem from the visit to the board.
  for (const goal of goals) await evaluate(goal, '90')
  await fromBoard('M1001', 'Goal evaluation', 'Anita Joseph', suite)
  await page.getByRole('button', { name: /^Raise plant output/ }).click()
  await page.getByLabelText(/^Actual/).fill('7')
  backButtonHandler()
  // Drops the figure typed on the board. If it still counted as unsaved, the submission below
  // would name it.
  await answer('Discard')
  await expect.element(button('Finalize')).toBeVisible()
  navigate('newGoalPanel')
  await container('Goal evaluation', 'Anita Joseph').getByRole('button').click()
  await toLastStep()
  await tap('Submit')
  // The refusal names a value and not a goal: the goals count as evaluated, and nothing from the
  // board is in the way. It also leads to the step with the stars, where rating goes on.
  await sees('Accountability: please rate this value first.')
  await answer('Ok')
  await rateAll(4)
  await tap('Next')
  await page.getByLabelText('No').click()
  await submit()
})

test("comments stand above the manager's remark, and are counted; a refusal keeps the text", async () => {
  const { suite } = await evaluation('E1001', 'Priya Nair', withApprovedSheet())
  const add = async (text: string) => {
    await page.getByLabelText('Your comment').fill(text)
    await tap('Add comment')
  }
  // Even when the earlier comments fail to load, new ones can be added and the manager's remark is
  // shown.
  suite.trouble('getComments', { status: 500 })
  await card('Fewer stops').getByRole('button', { name: 'Comments' }).click()
  await sees('The comments did not load')
  suite.trouble('pmsV3AddComment', { refuse: 'Not now' })
  await add('First')
  await sees('Could not save the comment, please try again.')
  await answer('Ok')
  // Sent again without typing: the text has to be in the box still after the refusal.
  await tap('Add comment')
  await answer('Ok')
  await add('Second')
  await answer('Ok')
  const texts = () =>
    page
      .getByRole('listitem')
      .elements()
      .map(item => item.querySelector('p')?.textContent)
  // Newest first, then the manager's remark. The remark is no comment, so the card counts 2 and
  // not 3.
  await expect.poll(texts).toEqual(['Second', 'First', 'Aim higher'])
  await answer('Close')
  await expect.element(card('Fewer stops')).toHaveTextContent('Comments 2')

  await open('Patent')
  await page.getByLabelText('% of the target reached').fill('20')
  await page.getByLabelText('Your comment').fill('Filed')
  // The comment is stored although the evaluation itself fails. It shows up in the thread, while
  // the figure stays unsaved and leaving asks about it.
  suite.trouble('pmsEvaluateGoal', { reply: [{ Code: 1, Message: '' }] })
  await tap('Evaluate')
  await sees('Error in saving goal details')
  await sees(/- Priya Nair \(Today, \d+:\d\d\sam\)/)
  expect(suite.last('addStretchComment').GoalCommentDomainModel).toMatchObject({
    Comments: 'Filed',
    LevelId: 1,
    Type: 3,
  })
  await answer('Ok')
  await back()
  await answer('Keep')
  await expect.element(page.getByLabelText('% of the target reached')).toHaveValue('20')
})

// With a lost answer the comment has been stored, and reading the comments again finds it, so one
// request is enough. With status 504 it has not been stored, and “Retry” sends it a second time.
test.each([
  [{ isLost: true }, 1],
  [{ status: 504 }, 2],
])('a comment without a clear answer is stored once, whoever wrote the same: %o', async (trouble, times) => {
  const { suite } = await evaluation('M1001', 'Anita Joseph')
  // Two comments with the very same text are there already, one by somebody else and an older one
  // by this manager. Neither may be taken for the comment just sent, or the second case would end
  // without a retry.
  suite.alter('getComments', comments => [
    { Comments: 'Well done', CreatedById: 99, CreatedByName: 'Meera Iyer', CreatedDate: null },
    {
      Comments: 'Well done',
      CreatedById: idOf(suite.company('DEMO').people.find(({ code }) => code === 'M1001')!),
      CreatedByName: 'Before',
      CreatedDate: '2026-01-05T10:00:00',
    },
    ...comments,
  ])
  await open('Raise plant output')
  await page.getByLabelText('% of the target reached').fill('90')
  await page.getByLabelText('Your comment').fill('Well done')
  suite.trouble('pmsV3AddComment', trouble)
  await tap('Evaluate')
  if (times > 1) await told('It has not arrived. Please try again.', 'Retry')
  await answer('Ok')
  await expect.element(card('Raise plant output')).toHaveTextContent('Evaluated')
  expect(suite.asked('pmsV3AddComment')).toHaveLength(times)
})

test('a moderated sheet is only read, and its tasks stay as they are', async () => {
  const { suite } = await evaluation('E1005', 'Lakshmi Iyer')
  await sees(/final rating has been given/)
  const goal = page.getByRole('article', { name: 'Hold monthly safety drills' })
  await expect.element(goal).not.toHaveTextContent('Pending')
  await open('Hold monthly safety drills')
  await expect.element(page.getByText('Plan the drills')).toBeVisible()
  expect([page.getByRole('textbox').elements(), button('Evaluate').elements()]).toEqual([[], []])
  await page.getByText('Plan the drills').click()
  // The slider takes no change: it stays at 100, and no request to update the task goes out.
  await page.getByRole('slider').fill('20')
  await expect.element(page.getByRole('slider')).toHaveValue('100')
  expect(suite.asked('updateTask')).toEqual([])
  backButtonHandler()
  await expect.element(page.getByRole('heading', { name: 'Hold monthly safety drills' })).toBeVisible()
  backButtonHandler()
  await tap('Next')
  await sees('Accountability')
  expect([page.getByRole('radio').elements(), button('Submit').elements()]).toEqual([[], []])
})

test("a goal's details are only read, and lead back to the sheet", async () => {
  await evaluation('M1001', 'Anita Joseph')
  await card('Lower customer returns').getByRole('button', { name: 'Details' }).click()
  await expect.element(page.getByRole('heading', { name: 'Lower customer returns' })).toBeVisible()
  expect([location.hash, page.getByRole('textbox').elements()]).toEqual(['#saveGoals', []])
  backButtonHandler()
  await sees('Total goal score')
})

test('a goal that is still being set opens with its fields to edit', async () => {
  await fromPanels('E1001', 'Goal setting', 'Priya Nair')
  await openGoal('Raise plant output')
  await expect.element(button('Edit')).toBeVisible()
  // The page being left and the one being opened both have an “Edit” button. Waiting until the old
  // element is out of the document makes sure that the tap meets the new one.
  const left = button('Edit').element()
  navigate('evaluateGoalsDetails')
  await expect.poll(() => left.isConnected).toBe(false)
  await tap('Edit')
  await expect.element(page.getByLabelText('Weightage (%)')).toBeEnabled()
})

test.each([
  ['Appraisal 2025-2026', 'Evaluation date closed.'],
  ['Appraisal 2027-2028', 'Evaluation not started yet.'],
])('under %s neither road takes an evaluation', async (policy, message) => {
  const { suite } = await openApp({ as: 'M1001', route: 'newPMSDashboard' })
  await page.getByLabelText('Appraisal policy').selectOptions(policy)
  navigate('pmsMainGoalsList')
  await container('Goal evaluation', 'Anita Joseph').getByRole('button').last().click()
  await tap('Finalize')
  await sees(message)
  // Both roads give the same message. A toast left from the board would satisfy the check for the
  // panels.
  clearToasts()
  navigate('evaluateGoals')
  await open('Lower customer returns')
  await tap('Evaluate')
  await sees(message)
  expect(suite.asked('pmsEvaluateGoal')).toEqual([])
})

test('a submission whose answer got lost leads back to the list', async () => {
  const suite = createSuite()
  // What nobody has answered is no answer.
  suite.alter('getEvaluationGoalsData', sheet => {
    // Entries for manager and reviewer exist but hold null, and the final score is 0. Neither may
    // be shown as a “No” or as a score that was given.
    sheet.lstPromotion = [2, 3].map(LevelId => ({ LevelId, IsRecommended: null, Description: null }))
    sheet.FinalScore = 0
  })
  await evaluation('H1001', 'Vikram Shetty', suite)
  await toLastStep()
  await expect.element(page.getByLabelText('No')).not.toBeChecked()
  await expect.element(page.getByLabelText('Final score')).not.toHaveValue('0')
  expect(page.getByText(/recommended for promotion/).query()).toBeNull()
  await page.getByLabelText('No').click()
  suite.trouble('submitGoalsEvaluation', { isLost: true })
  await tap('Submit')
  await answer('Submit')
  // The submission did reach the server, so the app must not stay on the sheet; in the list it is
  // no longer open.
  await expect.element(container('Goal evaluation', 'Vikram Shetty')).not.toBeInTheDocument()
})

test('stars that are given while the sheet is asked for anew stay there', async () => {
  const { suite } = await evaluation('E1001', 'Priya Nair', withApprovedSheet())
  await tap('Next')
  // Requests still under way have to end first, so that the hold catches the one sent on coming
  // back.
  await untilCalm(suite)
  const release = suite.hold('getEvaluationGoalsData')
  await comeBack(suite)
  await rate('Accountability', 5)
  // The reply released here was asked for before the stars were given and knows nothing of them;
  // it must not wipe them out.
  release()
  await untilCalm(suite)
  await expect.element(page.getByRole('radio', { name: '5 out of 5 stars' }).first()).toBeChecked()
})
