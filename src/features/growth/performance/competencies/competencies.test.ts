/*
 * Plays a manager's competency assessment of one employee, from the board through rating and
 * submission to the read-only view. The rate helper goes through both popups as a user would, and
 * the suite refuses or loses answers on demand. Much of it concerns ratings that were begun but
 * not sent: they must survive a refusal, reopen with the chosen level and be named before a
 * submission drops them.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { answer, container, fromBoard, tap } from '#tests/goalWalks'
import { button, card, sees, told } from '#tests/taps'

/**
 * Matches a level by the start of its name, followed by a space, since the radio's label goes on
 * after it.
 */
const level = (name: string) => page.getByRole('radio', { name: new RegExp(`^${name} `) })
const box = page.getByLabelText('Your comment')

/**
 * Without a comment the box is submitted with whatever it already holds, which lets a test show
 * that an earlier comment was kept.
 */
async function rate(name: string, rating: string, comment?: string) {
  await card(name).getByRole('button').click()
  await level(rating).click()
  await answer('Continue')
  if (comment) await box.fill(comment)
  await answer('Submit rating')
}

// A lost answer closes the step, while a 504 leaves it open with the begun rating intact.
test.each([
  [{ isLost: true }, false],
  [{ status: 504 }, true],
])(
  'a submission without a clear answer closes the step, or leaves a begun rating: %o',
  async (trouble, isOpen) => {
    const { suite } = await fromBoard('M1001', 'Competency assessment', 'Anita Joseph')
    for (const name of ['Teamwork', 'Communication', 'Ownership']) await rate(name, 'Capable', 'Reliable')
    // Chooses a new level and closes the comment popup, so that Ownership has an unsent rating
    // when the assessment is submitted.
    await button(/^Change rating/, card('Ownership')).click()
    await level('Role model').click()
    await answer('Continue')
    await answer('Close')
    suite.trouble('pmsSubmitAssessment', trouble)
    await tap('Submit')
    await answer('Submit')
    await answer('Discard')
    if (isOpen) await told('It has not arrived. Please try again.', 'Cancel')
    // The expected number of Submit buttons is 1 while the step is open and 0 once the page has
    // been left.
    await expect.poll(() => button('Submit').elements().length).toBe(Number(isOpen))
    if (!isOpen) return
    await button(/^Change rating/, card('Ownership')).click()
    // Discard was answered, but the submission failed, so the begun rating must still be there.
    await expect.element(level('Role model')).toBeChecked()
  },
)

test('competencies are rated, summed up, submitted, and read-only then', async () => {
  const { suite } = await fromBoard('M1001', 'Competency assessment', 'Anita Joseph')
  await tap('Submit')
  await sees('Please rate all competencies before proceed to submission.')
  await answer('Ok')

  suite.trouble('pmsRateCompetency', { refuse: 'Not now.' })
  await rate('Teamwork', 'Role model', 'Helps everybody')
  await sees('Not now.')
  // The refused rating is still unsent, so leaving has to ask.
  navigate('pmsMainGoalsList')
  await answer('Keep')
  // Gives no comment: the box must still offer the one from the refused attempt.
  await rate('Teamwork', 'Role model')
  await expect.element(card('Teamwork')).toHaveTextContent(/Helps everybody\s*Role model/)
  expect(suite.last('pmsRateCompetency')).toMatchObject({
    Rating: '5',
    LevelId: 2,
    Weightage: 30,
    EmployeeId: 1003,
  })
  await rate('Communication', 'Beginner', 'Too quiet')
  await rate('Ownership', 'Capable', 'Reliable')

  await button(/^Change rating/, card('Ownership')).click()
  await expect.element(level('Capable')).toBeChecked()
  await level('Role model').click()
  await answer('Continue')
  await expect.element(box).toHaveValue('Reliable')
  await answer('Close')
  await button(/^Change rating/, card('Ownership')).click()
  // The popup opens with the unsent level, not with the stored Capable.
  await expect.element(level('Role model')).toBeChecked()
  await answer('Close')
  // One that is as it was stored is not unsaved.
  for (const rating of ['Capable', 'Beginner']) {
    // The first pass leaves Capable unsent; the second goes back to Beginner, which is what was
    // stored, and so clears it. The warning further down therefore names Ownership.
    await button(/^Change rating/, card('Communication')).click()
    await level(rating).click()
    await answer('Continue')
    await answer('Close')
  }

  await tap('Show Weightage Score')
  // The 64 in the total row is the figure that the submission sends as OverallWeightage.
  await expect.element(page.getByRole('row', { name: 'Total 76 64' })).toBeVisible()
  await tap('Submit')
  await answer('Submit')
  await sees('What you have entered under “Ownership” has not been saved.')
  await answer('Discard')
  await expect.element(container('Goal evaluation', 'Anita Joseph')).toBeVisible()
  expect(suite.last('pmsSubmitAssessment')).toEqual({
    APTemplateId: 20261,
    FrequencyCodeId: 1,
    EmployeeId: 1003,
    OverallWeightage: 64,
  })

  navigate('newGoalPanel')
  await page.getByRole('tab', { name: 'Completed' }).click()
  await container('Competency assessment', 'Anita Joseph').getByRole('button').click()
  await tap('Show Weightage Score')
  await tap('Show Evaluation')
  await sees('Too quiet')
  // A completed assessment can switch between ratings and scores but offers neither button for
  // changing it.
  expect([...button(/^Change rating/).elements(), ...button('Submit').elements()]).toEqual([])
})
