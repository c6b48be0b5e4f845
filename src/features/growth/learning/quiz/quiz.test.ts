/*
 * Walks a learner through whole quizzes in the browser, against a played learning server. Each
 * test opens the quizzes page, works its buttons and fields by their accessible names, and then
 * looks at what `suite` was asked. `suite` also plays the troubles: failed sends, refusals, held
 * or lost replies and altered data. Between them the tests cover going back, failing, passing,
 * sending again, running out of time and leaving.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { moveClock } from '#tests/clock'
import { acknowledge, choose, isAt, marks, nextTo, openActivity, tap, write } from '#tests/learningWalks'
import { sees } from '#tests/taps'

/**
 * The buttons bear the same names for each quiz, so the search stays within the group named after
 * the quiz.
 */
const control = (quiz: string, name: string) =>
  page.getByRole('group', { name: quiz }).getByRole('button', { name }).click()

/**
 * Answers the questions from the third on, then submits: the first text goes to question 3, the
 * next to question 4.
 */
async function type(...answers: string[]) {
  for (const [index, answer] of answers.entries()) {
    await nextTo(index + 3)
    await write(answer)
  }
  await tap('Submit')
}

test('a learner goes back, fails, passes, and sees both attempts', async () => {
  const { suite } = await openActivity('Quizzes')
  await control('Safety basics', 'Start')
  // Allows for a second that passes before the look: 5 : 0 turns into 4 : 59.
  await expect.element(page.getByRole('timer')).toHaveTextContent(/[45] : \d/)
  await tap('Next')
  await sees('Please select an option')
  await choose('Finish the job')
  await expect.element(page.getByText('Please select an option')).not.toBeInTheDocument()
  await nextTo(2)
  // Chosen but not sent yet: Back only changes the index, so the answer must still be there
  // further down.
  await choose('True')
  backButtonHandler()
  await expect.element(page.getByRole('radio', { name: 'Finish the job' })).toBeChecked()
  await nextTo(2)
  await expect.element(page.getByRole('radio', { name: 'True' })).toBeChecked()
  await type('   ', 'Nothing', 'No')
  await acknowledge('Your score is 0% please go through the quiz again')
  const sent = suite.asked('attempt_question').map(({ body }) => body.answer_data)
  // Five sends for five questions, though the first was passed twice: its answer was accepted and
  // unchanged. Choices go out as their sequence number, and blanks alone count as an answer.
  expect(sent).toEqual(['0', '0', '   ', 'Nothing', 'No'])
  expect(marks(suite)).toEqual([])

  await control('Safety basics', 'Start')
  await choose('Leave by the nearest exit')
  await nextTo(2)
  await choose('False')
  await nextTo(3)
  await tap('Next')
  await sees('Please answer this question.')
  await write('A helmet')
  // "A helmet" has 8 characters, so 22 left means a limit of 30.
  await sees('Characters left: 22')
  await expect.element(page.getByText('Please answer this question.')).not.toBeInTheDocument()
  await tap('Previous')
  await type('A helmet', 'Clean it up', 'No')
  await acknowledge('You have successfully completed the quiz with 80%')
  // Only the passed attempt leaves a mark; after the failed one the list was still empty.
  expect(marks(suite)).toEqual(['1051'])

  // Adds a record that holds nothing, which must not become a row, and one with only a result,
  // whose tags must show as plain text and whose gaps read "na".
  suite.alter('get_quiz_grades', ({ attempts }) => ({
    attempts: [...attempts, {}, { result: '<b>Void</b>' }],
  }))
  await control('Safety basics', 'Attempts')
  await sees('Passed')
  // The first row holds the headings.
  const rows = page.getByRole('row').elements().slice(1) as HTMLTableRowElement[]
  expect(rows.map(({ cells }) => [...cells].map(cell => cell.textContent))).toEqual([
    ['26/12/2026', 'Failed', '0'],
    ['26/12/2026', 'Passed', '4'],
    ['na', '<b>Void</b>', 'na'],
  ])
})

test('the only answer of a quiz survives three failed sends', async () => {
  const { suite } = await openActivity('Quizzes')
  await control('Quick check', 'Start')
  await expect.element(page.getByRole('timer')).toHaveTextContent(/(10|9) : \d/)
  await choose('False')
  // Three failures are the most that `resend` gets over by itself: the fourth send goes through,
  // hence four requests below.
  suite.trouble('attempt_question', { status: 500, times: 3 })
  await tap('Submit')
  await acknowledge('with 100%')
  expect(suite.asked('attempt_question')).toHaveLength(4)
})

test('a question of no known type and without choices is answered in words, and a lost end counts', async () => {
  const { suite } = await openActivity('Quizzes')
  // Leaves only the id of each question, so there are no options and `isFreeAnswer` asks for a
  // text.
  suite.alter('get_attempt_questions', ({ questions }) => ({
    questions: questions.map(({ questionatmpid }: Record<string, string>) => ({ questionatmpid })),
  }))
  await control('Quick check', 'Start')
  await write('False')
  const answer = suite.hold('finish_attempt', { isLost: true })
  await tap('Submit')
  await expect.poll(() => suite.asked('finish_attempt')).toHaveLength(1)
  // Who gets impatient still learns the result.
  for (let press = 0; press < 3; press++) backButtonHandler()
  answer()
  await acknowledge(/./)
  expect(suite.last('attempt_question').answer_data).toBe('False')
  // The first request was lost on its way back, so it went out a second time.
  expect(suite.asked('finish_attempt')).toHaveLength(2)
})

test('after four failed sends or a refusal the learner may stay or skip', async () => {
  const { suite } = await openActivity('Quizzes')
  await control('Quick check', 'Start')
  await choose('False')
  // One failure more than above: all four sends are used up, and the learner is asked.
  suite.trouble('attempt_question', { status: 500, times: 4 })
  await tap('Submit')
  await sees('do you want to skip this activity ?')
  expect(suite.asked('attempt_question')).toHaveLength(4)
  // The attempt stays on show with its answer, so that Submit works again.
  await tap(/^No$/)
  // A refusal is not sent again, so the question comes back after a single request.
  suite.trouble('finish_attempt', { refuse: 'Locked' })
  await tap('Submit')
  await tap(/^Yes$/)
  await isAt('showLmsCourseActivities')
  expect(suite.asked('get_attempt_result')).toHaveLength(0)
})

test('the time runs on while the phone sleeps, and its end sends nothing', async () => {
  const { suite } = await openActivity('Quizzes')
  await control('One-minute drill', 'Start')
  await choose('Take the lift')
  // Kept so that the end of the test can put it back; otherwise the moved clock would reach the
  // tests that follow.
  const clock = Date
  moveClock(60_000)
  onTestFinished(() => {
    globalThis.Date = clock
  })
  await acknowledge('Quiz time out!!')
  await sees('Safety basics')
  // An answer had been chosen, but the end of the time neither sends it nor finishes the attempt.
  expect([...suite.asked('attempt_question'), ...suite.asked('finish_attempt')]).toEqual([])
})

test('a quiz without questions, a refused start and Previous on the first question leave the topics', async () => {
  const { suite } = await openActivity('Quizzes')
  await control('Refresher', 'Start')
  await acknowledge('Questions are not configured')
  suite.trouble('start_attempt', { refuse: 'No more attempts are allowed.' })
  await control('Quick check', 'Start')
  await acknowledge('No more attempts are allowed.')
  await control('Quick check', 'Start')
  await choose('False')
  await tap('Previous')
  await sees('Your quiz attempt will end.')
  await tap('Keep')
  await expect.element(page.getByRole('radio', { name: 'False' })).toBeChecked()
  // The phone's Back on the first question asks the same as the Previous button.
  backButtonHandler()
  await tap('Discard')
  await sees('Safety basics')
  await control('Quick check', 'Start')
  // Without an answer there is nothing to lose, so the attempt ends unasked.
  await tap('Previous')
  await sees('Safety basics')
  // No attempt runs now, so Back leaves the page itself.
  backButtonHandler()
  await isAt('showLmsCourseActivities')
})
