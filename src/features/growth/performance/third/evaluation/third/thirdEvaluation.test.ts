/*
 * Walks through the evaluation of goals and competencies in a real browser page, against a suite
 * that plays the server. A test opens a sheet as one person, enters values, and checks both what
 * the page shows and what the suite was asked. Where a second person has to see the first one's
 * work, the same suite is handed to the next `openSheet`, as the entries live there.
 * `suite.trouble` and `suite.alter` bend replies and must be set before the step that asks for
 * them.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import {
  alerted,
  atDashboard,
  inside,
  rateCompetency,
  submit,
  type,
  writeComment,
} from '#tests/evaluationWalks'
import { answer, tap } from '#tests/goalWalks'
import { openDashboard, openRow, openSheet } from '#tests/sheetWalks'
import { button, card, sees, tab } from '#tests/taps'

const cycle = 'Annual appraisal'
/**
 * The name goes into the pattern unescaped, so it must hold no character with a meaning in regular
 * expressions. The space after it demands that the button's label goes on behind the name.
 */
const goal = (name: string) => page.getByRole('button', { name: new RegExp(`^${name} `) })
const actual = page.getByLabelText(/^Actual/)
const rating = page.getByLabelText('Rating')
const evaluators = page.getByRole('table', { name: 'Feedback' })

/**
 * Leaves the goal's page open, so the caller has to go back before it opens another goal from the
 * list. The rating is 4 each time, and `score` is the total over the goals rated so far: a weight
 * of 30% gives 4 × 0.3 = 1.2.
 */
async function evaluate(name: string, typed: string, score: string) {
  await goal(name).click()
  await expect.element(actual).toBeVisible()
  await type(actual, typed)
  await rating.selectOptions('4 - On target')
  await tap('Save')
  await sees(`Goal Score: ${score}`)
}

test('the employee evaluates each goal and submits; her manager sees her values beside his own', async () => {
  const { suite } = await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  await expect.element(tab('Objectives')).toHaveAttribute('aria-selected', 'true')
  // Nothing is entered yet, so the submit stops at a goal without an actual and names it.
  await tap('Submit')
  await alerted('For Goal name:Sample more batches actual is mandatory')

  await evaluate('Sample more batches', '44', '1.2')
  // One tap on Save asks two services, and both get the same body.
  expect(suite.last('pmsV3AddEvalGoalOverallWeightage')).toEqual(suite.last('pmsV3SaveAsDraft'))
  fakeDevice.file = new File(['%PDF'], 'samples.pdf', { type: 'application/pdf' })
  await goal('Attach a document').click()
  await expect.element(button('View samples.pdf')).toBeVisible()
  // The goal's page was still open from `evaluate`; the list with the weights and the mark
  // "Evaluated" is behind it.
  backButtonHandler()
  await expect.element(goal('Sample more batches')).toHaveTextContent(/Weight 30%\s*Evaluated/)
  await tap('Overall comment')
  await writeComment('A full year')
  await expect
    .element(page.getByRole('listitem').filter({ hasText: 'A full year' }))
    .toHaveTextContent(/^\s*(AJ\s)?.*Sent with your evaluation/)
  // The scores add up from the 1.2 of the goal before: 2, 3.2 and 4 are reached in steps of 0.8,
  // 1.2 and 0.8. Another order of the goals would need other totals here.
  for (const [name, typed, score] of [
    ['Pass the food safety audit', '2026-12-01', '2'],
    ['Keep buyers satisfied', '92', '3.2'],
    ['Write the inspection handbook', 'In use', '4'],
  ] as const) {
    await evaluate(name, typed, score)
    backButtonHandler()
  }
  await expect.element(goal('Write the inspection handbook')).toHaveTextContent('Evaluated')
  // A reply of null holds up the submit with a message. The next tap on Submit gets past this
  // check.
  suite.trouble('pmsV3GetHygieneFactorValidation', { reply: null })
  await tap('Submit')
  await alerted('Error in getting hygiene factor data')
  // The answer to the submit gets lost, yet the walk has to end at the dashboard, and the manager
  // has to find the values further down.
  suite.trouble('pmsV3SubmitFinalEvaluation', { isLost: true })
  await tap('Submit')
  // Unrated competencies and missing development needs are only told: the submit can still be
  // confirmed.
  await sees('Competencies that you have not rated: Teamwork, Communication, Ownership')
  await sees('No development need is recorded.')
  await answer('Submit')
  await atDashboard()
  const body = suite.last('pmsV3SubmitFinalEvaluation')
  expect(body).toMatchObject({ Comment: 'A full year', OverallWeightage: 4, LevelId: 1 })
  // What was typed as the text '44' is sent as a number.
  expect(body.EvaluatePerspectiveDomainModel[0].Goals[0].EvaluateGoalTargets[0]).toMatchObject({
    ActualGoalTargetNumber: 44,
    GoalTargetNumber: 4,
  })

  // The same suite goes along, so the manager opens the sheet as the employee has just left it.
  await openSheet('M1001', cycle, 'Goal evaluation', 'Anita Joseph', suite)
  await sees('A full year')
  // An actual of 0 is a value and not a gap. It has to show in the table beside the employee's 44,
  // and still stand in the field when the goal is opened again.
  await evaluate('Sample more batches', '0', '1.2')
  await expect.element(evaluators).toHaveTextContent(/Self\s*44\s*4\s*Manager\s*0\s*4/)
  // No competency was rated, so that column shows a dash and the total equals the part from the
  // goals, 3.2.
  await expect
    .element(page.getByRole('table', { name: 'Overall score' }))
    .toHaveTextContent(/From goals.*Self\s*3.2\s*–\s*3.2/)
  backButtonHandler()
  await expect.element(goal('Sample more batches')).toHaveTextContent('Evaluated')
  await goal('Sample more batches').click()
  await expect.element(actual).toHaveValue('0')
  await page.getByRole('button', { name: /^View .*pdf/ }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('File downloaded successfully')
  await answer('Close')
})

test('a refused save or deletion is told, and what was entered stays', async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  await goal('Close repair calls').click()
  await tap('Save')
  await sees('Enter the actual.')
  await actual.fill('190')
  // Going back with an unsaved actual asks first, and "Keep" has to leave the 190 in its field.
  backButtonHandler()
  await answer('Keep')
  await expect.element(actual).toHaveValue('190')
  await rating.selectOptions('3 - Close to target')
  // An empty reply counts as a failure and is told with the general text. The refusal after it
  // brings a message of its own, which is shown instead.
  suite.trouble('pmsV3SaveAsDraft', { reply: null })
  await tap('Save')
  await sees('The evaluation could not be saved.')
  suite.trouble('pmsV3SaveAsDraft', { reply: [{ Code: 0, Message: 'The evaluation has ended.' }] })
  await tap('Save')
  await sees('The evaluation has ended.')
  // The draft is saved first, and the overall weightage follows only when that has worked. Two
  // failed drafts must therefore leave the second service unasked.
  expect(suite.asked('pmsV3AddEvalGoalOverallWeightage')).toEqual([])
  await expect.element(actual).toHaveValue('190')

  fakeDevice.file = new File(['%PDF'], 'calls.pdf', { type: 'application/pdf' })
  await goal('Attach a document').click()
  // The first removal is refused and the document stays, so it can be removed by a second tap.
  suite.trouble('pmsV3DeleteDoc', { refuse: 'It is locked.' })
  await tap('Remove calls.pdf')
  await answer('Ok')
  await sees('It is locked.')
  await tap('Remove calls.pdf')
  await answer('Ok')
  await alerted('Document Deleted Successfully')
  await expect.element(goal('Attach a document')).toBeVisible()
})

test('who evaluates at two levels is named by what they are at each', async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  // Both levels get the same evaluator id, 7, in the list of evaluators and in the entries. If the
  // rows were named by that id, they could not be told apart; the pattern wants "Self" and then
  // "Manager".
  suite.alter('pmsV3GetEvaluateGoalList', ({ EvaluatorRatingList, Goals }) => {
    for (const evaluator of EvaluatorRatingList) evaluator.EvaluatorId = 7
    for (const { EvaluateGoalTargets } of Goals)
      for (const entry of EvaluateGoalTargets) entry.RespondentId = 7
  })
  await goal('Close repair calls').click()
  await expect.element(evaluators).toHaveTextContent(/Self.*Manager/)
})

test('a completed sheet is read with its bands, and nothing of the sheet before stays', async () => {
  await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  await tap('Overall comment')
  await writeComment('Only for Vikram')
  await tab('Scoring').click()
  await sees('Far below target')
  await sees('Your rewards')
  // The last figure of a row is the sum of the two before it: 2.96 + 0.76 = 3.72. The manager has
  // rated nothing yet and gets dashes, not zeros.
  await expect
    .element(page.getByRole('table', { name: 'Overall score' }))
    .toHaveTextContent(/Self\s*2.96\s*0.76\s*3.72\s*Manager\s*–\s*–\s*–/)
  await sees(/^Each part counts with its share of the total/)
  await sees('All goals, by your ratings')
  backButtonHandler()
  // Discards the comment written above. It must not turn up on the sheet that is opened next.
  await answer('Discard')
  await page.getByLabelText('Performance cycle').selectOptions('Last year')
  await openRow('Last year', 'Goal evaluation', 'Lakshmi Iyer', 'Completed')
  await expect.element(page.getByRole('table', { name: 'Overall score' })).toBeVisible()
  await expect
    .element(page.getByRole('region', { name: 'Goal score' }))
    .toHaveTextContent(/Self\s*99\s*Manager\s*91/)
  await tab('Objectives').click()
  await expect.element(goal('Hold safety drills')).toHaveTextContent('Weightage 50%')
  // Each of these belongs to the sheet before or to one that can still be changed, so none may be
  // left on a completed sheet.
  for (const gone of [
    page.getByText('Only for Vikram', { exact: false }),
    button('Submit'),
    tab('Development needs'),
  ])
    await expect.element(gone).not.toBeInTheDocument()
  await goal('Hold safety drills').click()
  // The rating is shown by the words of its band, and the field is disabled as the sheet is only
  // read.
  await expect.element(rating).toHaveDisplayValue(/Meets/)
  await expect.element(rating).toBeDisabled()
})

test('without the goals, the first tab that is on is the only one chosen', async () => {
  const { suite } = await openDashboard('E1003', cycle, 'Actions')
  // The switches must be altered before the row is opened, as the sheet asks for them then.
  suite.alter('pmsV3GetEvalConfigTab', switches => ({ ...switches, IsGoalsProcess: false }))
  await openRow(cycle, 'Goal evaluation', 'Anita Joseph')
  // The locator has to match a single element, so a second tab marked as selected would fail here
  // too.
  await expect.element(page.getByRole('tab', { selected: true })).toHaveTextContent('Competencies')
  await rateCompetency('Teamwork', 'Advanced')
  await expect.element(page.getByText('Sample more batches', { exact: false })).not.toBeInTheDocument()
  await expect.element(tab('Objectives')).not.toBeInTheDocument()
})

test('without competencies, the scores are of the goals alone, and nobody is told to rate more', async () => {
  const { suite } = await openDashboard('E1003', cycle, 'Actions')
  suite.alter('pmsV3GetEvalConfigTab', switches => ({ ...switches, IsCompetencyEvaluation: false }))
  await openRow(cycle, 'Goal evaluation', 'Anita Joseph')
  const scores = page.getByRole('table', { name: 'Scores' })
  await tab('Scoring').click()
  // The pattern is anchored at the start and lets nothing stand between "All goals" and "Self", so
  // a column for competencies would break it.
  await expect.element(scores).toHaveTextContent(/^\s*Actors\s*All goals\s*Self/)
  await tab('Objectives').click()
  await goal('Sample more batches').click()
  await expect.element(scores).toBeVisible()
})

test("without the tabs' switches every tab shows, and the goals are still checked", async () => {
  const { suite } = await openDashboard('E1003', cycle, 'Actions')
  // When the switches cannot be loaded, the tabs are shown rather than hidden, and the page says
  // that a part is missing. The check of the goals before a submit does not depend on them.
  suite.trouble('pmsV3GetEvalConfigTab', { status: 500 })
  await openRow(cycle, 'Goal evaluation', 'Anita Joseph')
  await sees('A part of this page did not load')
  await expect.element(tab('Competencies')).toBeVisible()
  await tap('Submit')
  await alerted('Sample more batches actual is mandatory')
})

test('the competency row opens the rating page, and once submitted the read-only one', async () => {
  await openSheet('E1003', cycle, 'Competency assessment', 'Anita Joseph')
  await card('Teamwork').getByRole('button').click()
  await tap('Read more')
  await sees('teach it to new colleagues')
  await tap('Read less')
  await answer('Close')
  // All three are rated before the submit, which then goes through to the dashboard.
  for (const name of ['Teamwork', 'Communication', 'Ownership'])
    await rateCompetency(name, 'Advanced', 'Mostly')
  await submit()
  await atDashboard()
  await openRow(cycle, 'Competency assessment', 'Anita Joseph', 'Completed')
  await tap('Show Weightage Score')
  await expect.element(page.getByRole('table')).toHaveTextContent(/Total\s*80/)
  await tap('Show Evaluation')
  await expect.element(card('Teamwork')).toHaveTextContent(/Mostly\s*Advanced/)
  // On the completed sheet the card still shows the rating, but has no button left to change it.
  await expect.element(card('Teamwork').getByRole('button')).not.toBeInTheDocument()
})

test('a page of another variant, or one without its goal, leads to the dashboard', async () => {
  await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  await expect.element(inside(page.getByRole('main'), 'Evaluation')).toBeVisible()
  // The open sheet belongs to another variant than this route, so the page must not show it.
  navigate('pmsV4GoalEvaluationLayout')
  await atDashboard()
  navigate('pmsV3GoalEvalFeedback')
  // The address changes some time after `navigate`, hence the polling.
  await expect.poll(() => location.hash).toBe('#pmsV3dashboard')
})
