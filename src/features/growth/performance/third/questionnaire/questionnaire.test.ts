/*
 * Checks who may answer a questionnaire and which period an evaluation waits for, first by calling
 * the functions on tables of cases, then by walking through the running app. The walks get a
 * `suite` that can alter, refuse or hold a reply and tell which request went out last under a key.
 * Steps within a walk build on one another: what is typed, saved or finalized early is what later
 * lines look for, so their order matters.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { alerted, atDashboard, type } from '#tests/evaluationWalks'
import { answer, tap } from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { chooseCycle, openDashboard } from '#tests/sheetWalks'
import { button, card, sees, tab } from '#tests/taps'
import { evaluationPeriod, mayAnswer } from './answering'
import { period as readPeriod } from './questionnaire.server'

/**
 * Locators look their element up at the moment of use, so these two can be made before any app is
 * open and stay good when the period or the tab changes.
 */
const firstAnswer = page.getByLabelText('Your answer').first()
const period = page.getByLabelText('Select Growth talk Frequency')

// The tab and the way the user came must agree: an employee answers on their own tab, a manager on
// the manager's tab when coming from the team. The first two rows have them agree and the third
// and fourth do not. The last two show that a finalized or disabled questionnaire stays closed
// even when they agree.
test.each([
  [true, false, false, false, true],
  [true, false, true, true, true],
  [true, false, true, false, false],
  [true, false, false, true, false],
  [true, true, false, false, false],
  [false, false, true, true, false],
])(
  'enabled %s, finalized %s, on the manager’s tab %s, from the team %s: may answer %s',
  (submitFeedbackEnabled, isFinalized, isManagerView, isTeamGoalView, may) =>
    expect(mayAnswer({ submitFeedbackEnabled, isFinalized }, isManagerView, isTeamGoalView)).toBe(may),
)

/**
 * Periods go through the reader that the server replies use, so the cases have the shape that
 * `evaluationPeriod` gets in the app.
 */
const dated = (id: number, from: string, to: string) => readPeriod({ id, startDate: from, endDate: to })
const firstHalf = dated(1, '2026-04-01', '2026-09-30')
const secondHalf = dated(2, '2026-10-01', '2027-03-31')
const phase = (id: number, evaluationFrequencyCode: string) => readPeriod({ id, evaluationFrequencyCode })

// The first two rows hold for a day from 2026-10-01 to 2027-03-31: period 2 is then running, while
// period 3 has not begun and so period 1 is the latest that has. In the third row the phase wins
// although a dated period is running. In the fourth the frequency 2 picks the phase with code '2',
// not the one that comes first.
test.each([
  ['the half-year that runs', [firstHalf, secondHalf], 2],
  ['the last that has begun', [firstHalf, dated(3, '2027-04-01', '2027-09-30')], 1],
  ["the evaluation's own phase", [secondHalf, phase(4, 'Annual')], 4],
  ["the phase of the sheet's frequency", [phase(5, '1'), phase(6, '2')], 6],
])('an evaluation waits for %s', (_, periods, id) => {
  expect(evaluationPeriod(periods, 2)?.id).toBe(id)
})

test('answers are kept by period, and can only be read once they are final', async () => {
  const { suite } = await openDashboard('E1001', 'Growth review', 'Goals')
  await tap('Growth talk')
  await expect.element(page.getByRole('heading', { name: 'Growth talk', level: 1 })).toBeVisible()
  await expect.element(period).toHaveDisplayValue(/1\sApr\s2026-1\sJan\s2027/)
  await tap('Finalize')
  await sees('Please answer this question.')
  // The fault belongs to the period it was found in, so the same question under another period
  // must carry no description.
  await period.selectOptions('Annual Evaluation Phase')
  await expect.element(firstAnswer).toHaveAccessibleDescription('')
  await period.selectOptions('1 Apr 2026-1 Jan 2027')
  await type(firstAnswer, 'The new line')
  await tap('Save')
  await sees('Answers saved.')
  await period.selectOptions('Annual Evaluation Phase')
  await expect.element(firstAnswer).toHaveValue('')
  await period.selectOptions('1 Apr 2026-1 Jan 2027')
  await expect.element(firstAnswer).toHaveValue('The new line')
  // Emptied but not saved. Finding '' again after the detour, and not the saved 'The new line',
  // shows that a draft outlives a change of period and that an emptied answer counts as a draft.
  await firstAnswer.fill('')
  await period.selectOptions('Annual Evaluation Phase')
  await period.selectOptions('1 Apr 2026-1 Jan 2027')
  await sees('How was your workload?')
  await expect.element(firstAnswer).toHaveValue('')
  await firstAnswer.fill('The new line')
  const right = page.getByRole('radio', { name: 'Right' })
  await right.click()
  // The radio leaves the document with its tab, so its being checked on return shows that the
  // choice is kept outside the input.
  await tab("Manager's feedback").click()
  await expect.element(right).not.toBeInTheDocument()
  await tab('My feedback').click()
  await expect.element(right).toBeChecked()
  await tap('Finalize')
  await answer('Finalize')
  // Ending on "Right" proves that the chosen option is shown as text, with no other option after
  // it.
  await expect.element(card('2. How was your workload?')).toHaveTextContent(/workload\?\s*Right$/)
  await expect.element(button('Save')).not.toBeInTheDocument()
  await tab("Manager's feedback").click()
  await expect.element(card('1. Where has the employee grown?')).toHaveTextContent('Not answered')

  // Each actor gets the same new id, so the check does not depend on which of them the manager's
  // tab picks. The change of period then makes the app ask again, and the respondent must come
  // from the altered workflow.
  suite.alter('getBreadCrumbAppraisal', actors => {
    for (const actor of actors) actor.employeeId = 2002
  })
  await period.selectOptions('Annual Evaluation Phase')
  await expect.poll(() => suite.last('getQuestionerFeedBack').RespondentId).toBe('2002')
})

test('a manager answers about a reportee, and afterwards about himself', async () => {
  const { suite } = await openDashboard('M1001', 'Growth review', 'Goals')
  // Without ids the two questions can't be told apart by id. The request further down must still
  // hold 'In planning' for the first and '' for the second.
  suite.alter('getQuestionerFeedBack', ({ feedback }) => {
    for (const question of feedback) delete question.questionId
  })
  await tab("My team's goals").click()
  await page.getByRole('button', { name: /^Priya Nair/ }).click()
  await tap('Growth talk')
  await type(firstAnswer, 'In planning')
  await tap('Save')
  await sees('Answers saved.')
  // The reportee 1001 is the one written about and the manager 2001 the one who writes, at level
  // 2.
  expect(suite.last('submitSaveQuestioner')).toMatchObject({
    employeeId: 1001,
    levelId: 2,
    respondentId: 2001,
    feedback: [{ answer: 'In planning' }, { answer: '' }],
  })
  await tab("Employee's feedback").click()
  await expect.element(card('1. What are you proudest of?')).toHaveTextContent('Not answered')
  // Two steps back pass the questionnaire and the reportee's page in one go.
  history.go(-2)
  await atDashboard()

  await tab('My goals').click()
  await tap('Growth talk')
  await type(firstAnswer, 'My team')
  await tap('Save')
  // Polled, because the request from the first half of the test remains the last one until the new
  // one goes out. Employee and respondent are now both 2001, so nothing of the reportee was
  // carried over from the earlier opening.
  await expect
    .poll(() => suite.last('submitSaveQuestioner'))
    .toMatchObject({ employeeId: 2001, levelId: 1, respondentId: 2001 })
})

test('a questionnaire that comes after the user has left does not open', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'changePassword' })
  // Starting from another page gives `history.back()` a place to go while the reply is held.
  navigate('pmsV3dashboard')
  await chooseCycle('Growth review')
  await tap('Goals')
  await expect.element(button('Growth talk')).toBeVisible()
  const release = suite.hold('getQuestionerConfiguration')
  await tap('Growth talk')
  // The request must be out before the user leaves; otherwise the test would not cover a late
  // reply.
  await expect.poll(() => suite.asked('getQuestionerConfiguration')).toHaveLength(1)
  history.back()
  await expect.poll(() => location.hash).toBe('#changePassword')
  release()
  // A late reply would navigate after its release, so the address is checked once the app has
  // settled.
  await untilCalm(suite)
  expect(location.hash).toBe('#changePassword')
})

test('a refused configuration offers Retry, and the manager’s tab shows only where it is allowed', async () => {
  const { suite } = await openDashboard('E1001', 'Growth review', 'Goals')
  suite.trouble('getQuestionerConfiguration', { refuse: '' })
  suite.alter('getQuestionerConfiguration', ({ config }) => {
    config.canViewHigherLevelFeedBack = false
  })
  suite.alter('getQuestionerFeedBack', () => ({ feedback: null }))
  await tap('Growth talk')
  await alerted('Oops something went wrong, please try again', 'Retry')
  // Waiting for this text first makes the next check meaningful: the tab is missing from an opened
  // questionnaire, not from a page that is still loading.
  await sees('Sorry, no data found for the selected user.')
  await expect.element(tab("Manager's feedback")).not.toBeInTheDocument()
})
