/*
 * Walks through the evaluation of matrix sheets in the browser, first as the employee and then as
 * two managers in turn. The helpers open a sheet, fill one part by its position on the goal's
 * page, and save. The suite that open returns lets a test upset a coming request and read what was
 * sent. Order matters: marks and comments of the goals come before the competencies, and these
 * before the final submit.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import { alerted, atDashboard, inside, rateCompetency, submit, type } from '#tests/evaluationWalks'
import { answer, tap } from '#tests/goalWalks'
import { openSheet } from '#tests/sheetWalks'
import { sees, tab } from '#tests/taps'

const cycle = 'Project matrix'
const parts = page.getByRole('article')
/**
 * The name is matched by its start alone, since the link also holds further text, such as
 * "Evaluated".
 */
const goalLink = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })
/**
 * Handing in the suite of an earlier walk carries on with what was saved there.
 */
const open = (as: string, owner: string, suite?: Suite) =>
  openSheet(as, cycle, 'Goal evaluation', owner, suite)

/**
 * Positions count from 0 in the order of the page, where the evaluator's own parts come first.
 */
async function enter(position: number, actual: string, rating: string) {
  await type(inside(parts.nth(position), /^Actual/), actual)
  await inside(parts.nth(position), 'Your rating, 0 to 120%').fill(rating)
}

const remark = (position: number) => type(inside(parts.nth(position), 'Your comment'), 'As agreed')

/**
 * A successful save leads back to the sheet, so the mark on the goal's link proves both.
 */
async function save(goal: string) {
  await tap('Save')
  await expect.element(goalLink(goal)).toHaveTextContent('Evaluated')
}

/**
 * Ends on the goals tab again, as it began.
 */
async function rateCompetencies() {
  await tab('Competency evaluation').click()
  for (const name of ['Teamwork', 'Communication', 'Ownership']) await rateCompetency(name, 'Capable')
  await tab('Goals').click()
}

// The employee's level has each part of a goal open, so the goal with two parts needs two marks
// and two comments.
test('the employee evaluates and comments every part before she can submit', async () => {
  const { suite } = await open('E1003', 'Anita Joseph')
  await expect.element(tab('Development needs')).toBeVisible()
  await expect.element(tab(/Progress paths|Potential/)).not.toBeInTheDocument()
  await type(page.getByLabelText('Overall comment'), 'Two masters')
  await tap('Submit')
  // Open goals and open competencies are told in one alert.
  await alerted(/evaluate and save: Sample more batches.*Please rate: Teamwork, Communication, Ownership/s)

  await goalLink('Sample more batches').click()
  // 130 lies above the scale's end of 120, so it is refused and must not be shown as a rating.
  await enter(0, '42', '130')
  await tap('Save')
  await sees('Please enter a number from 0 to 120.')
  expect(page.getByText(/^130/).query()).toBeNull()
  await enter(0, '42', '80.5')
  await sees('80.5 - Partly meets')
  await tap('Save')
  await sees('Enter the actual.')
  // Zeros are values: with both entered for the second part, only the comments are still lacking.
  await enter(1, '0', '0')
  await tap('Save')
  await sees('Enter comment text.')
  // The refusal meets the marks, which go out after the comments. The next save must therefore
  // send the marks alone, and the two comments counted below are those of the first try.
  suite.trouble('evaluateMatrixGoal', { refuse: 'Not now.' })
  await remark(0)
  await remark(1)
  await tap('Save')
  await alerted('Not now.')
  await save('Sample more batches')
  // The comments had arrived already.
  expect(suite.asked('addMatrixGoalComment')).toHaveLength(2)
  await goalLink('Pass the food safety audit').click()
  await enter(0, '2026-12-25', '100')
  await remark(0)
  await save('Pass the food safety audit')
  // The date was entered as 2026-12-25 and goes out with the day first, while the rating goes as a
  // number.
  expect(suite.last('evaluateMatrixGoal').managerGoals).toMatchObject([{ actual: '25/12/2026', rating: 100 }])
  for (const goal of ['Keep buyers satisfied', 'Write the inspection handbook']) {
    await goalLink(goal).click()
    await enter(0, '90', '100')
    await remark(0)
    await save(goal)
  }

  // With the goals done, the alert names only the competencies and their tab comes to the front.
  await tap('Submit')
  await alerted('Please rate: Teamwork, Communication, Ownership')
  await expect.element(tab('Competency evaluation')).toHaveAttribute('aria-selected', 'true')
  await rateCompetencies()
  await type(page.getByLabelText('Overall comment'), 'Two masters, one plan')
  suite.trouble('finalSubmit', { refuse: 'The phase opens tomorrow.' })
  await submit()
  await alerted('The phase opens tomorrow.')
  // A visit to a goal and back must not lose the overall comment that the refused submit left in
  // its field.
  await goalLink('Sample more batches').click()
  await expect.element(parts.first()).toBeVisible()
  history.back()
  await expect.element(page.getByLabelText('Overall comment')).toHaveValue('Two masters, one plan')
  // The comment goes first and fails, so it is tried again from the alert. Only then does the
  // final submit go out, and though it is marked as lost, the walk still ends at the dashboard.
  // That makes two final submits in all: the refused one and this one.
  suite.trouble('finalSubmit', { isLost: true })
  suite.trouble('addMatrixGoalComment', { status: 500 })
  await submit()
  await alerted('Error in add comment', 'Retry')
  await atDashboard()
  expect(suite.asked('finalSubmit')).toHaveLength(2)
  expect(suite.last('addMatrixGoalComment')).toMatchObject({
    comment: 'Two masters, one plan',
    isOverAllComment: true,
    type: 3,
  })
})

// The goal shared by both managers shows the rule for parts: one's own can be filled in, the
// other's can only be read.
test('each manager rates and comments their own part alone, and the sheet ends when both have', async () => {
  const { suite } = await open('H1001', 'Vikram Shetty')
  await tap('Submit')
  await alerted('Keep the ovens running')
  await goalLink('Keep the ovens running').click()
  await enter(0, '96', '70')
  await expect.element(inside(parts.nth(0), 'Your comment')).toBeVisible()
  // The other manager's part shows the mark the employee has saved, but offers no field.
  await expect.element(parts.nth(1)).toHaveTextContent(/Vikram Shetty\s*97%\s*105 - Exceeds/)
  await expect.element(parts.nth(1).getByRole('textbox')).not.toBeInTheDocument()
  await parts
    .nth(1)
    .getByRole('button', { name: /^Comments/ })
    .click()
  await sees('No Comments to display')
  await expect.element(inside(page.getByRole('dialog'), /Your comment/)).not.toBeInTheDocument()
  await answer('Close')
  await remark(0)
  await save('Keep the ovens running')
  await rateCompetencies()
  await submit()
  await atDashboard()

  // A failed request for the potential data must not take the tab away, and once opened it still
  // shows its content.
  suite.trouble('getPotentialData', { status: 500 })
  // The same suite keeps the first manager's evaluation, so this submit is the second of the two
  // that complete the sheet.
  await open('M1001', 'Vikram Shetty', suite)
  await tab('Potential').click()
  await sees('Learning agility')
  await tab('Goals').click()
  for (const goal of ['Keep the ovens running', 'Close repair calls', 'Mentor an apprentice']) {
    await goalLink(goal).click()
    await enter(0, '95', '90')
    await remark(0)
    await save(goal)
  }
  await rateCompetencies()
  await submit()
  await atDashboard()

  // The second manager gave 90 on each goal and weighs 75%, the first gave 70 and weighs 25%. Each
  // row shows the manager's own score, not a share of a total.
  await openSheet('E1004', cycle, 'Goal evaluation', 'Vikram Shetty', suite, 'Completed')
  await tab('Scoring').click()
  await expect
    .element(page.getByRole('table', { name: 'Scores by manager' }))
    .toHaveTextContent(/75%\s*90.*25%\s*70/)
})
