/*
 * Tests giving a feedback in a browser, from its questions to the completion mark, and those that
 * cannot be opened. The first test is one long walk whose steps build on each other: early answers
 * turn up in the final request, and each failure is set just before the Submit it is meant for.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { acknowledge, choose, isAt, marks, nextTo, openActivity, tap, write } from '#tests/learningWalks'
import { sees } from '#tests/taps'

test('a feedback keeps its answers, leaves out a hidden comment, and is given once', async () => {
  const { suite } = await openActivity('Feedback')
  await tap('Course feedback')
  await tap('Next')
  // Next without an answer stays on the question and complains.
  await sees('Please answer this question.')
  await choose('A little')
  await nextTo(2)
  await choose('5 out of 5 stars')
  await page.getByLabelText('Comment').fill('Splendid')
  // The first step leads back to question one, the second to the list. Opening the feedback again
  // resumes at question two, the last one answered.
  await tap('Previous')
  await tap('Previous')
  await tap('Course feedback')
  await expect.element(page.getByLabelText('Comment')).toHaveValue('Splendid')
  await tap('Previous')
  await expect.element(page.getByRole('radio', { name: 'A little' })).toBeChecked()
  await nextTo(2)
  // Three stars take the comment box away, so the "Splendid" typed before must be missing from the
  // request checked below.
  await choose('3 out of 5 stars')
  await expect.element(page.getByLabelText('Comment')).not.toBeInTheDocument()
  await nextTo(3)
  await write('More practice')

  const answer = suite.hold('submit_feedback', { refuse: 'Try again later.' })
  await tap('Submit')
  // Waits until the request is out, so that the presses on back fall while it is unanswered.
  await expect.poll(() => suite.asked('submit_feedback')).toHaveLength(1)
  // Who gets impatient leaves no answers behind that are refused in the end.
  for (let press = 0; press < 5; press++) backButtonHandler()
  answer()
  await acknowledge('Try again later.')
  await sees('Question 3 of')
  suite.trouble('submit_feedback', { reply: { status: false, message: 'This feedback has ended.' } })
  await tap('Submit')
  await acknowledge('This feedback has ended.')
  // Neither refusal may have marked the module as completed.
  expect(marks(suite)).toEqual([])
  suite.trouble('set_module_completed', { status: 500 })
  // A reply that was lost is no dead end.
  suite.trouble('submit_feedback', { isLost: true })
  await tap('Submit')
  await acknowledge('Feedback completed successfully')
  await isAt('showLmsCourseActivities')
  expect(JSON.parse(suite.last('submit_feedback').responses)).toEqual([
    { id: '3', value: 'A little' },
    { id: '7', value: '3' },
    { id: '12', value: 'More practice' },
  ])
  // The mark was sent, though the server answered it with an error.
  expect(marks(suite)).toEqual(['1061'])
  // No trainer is notified for this course.
  expect(suite.asked('send_push_notification')).toEqual([])

  await page.getByRole('link', { name: /^Feedback/ }).click()
  await tap('Course feedback')
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/already given.*What could be better/)
  // The mark that was lost is sent again.
  await expect.poll(() => marks(suite)).toEqual(['1061', '1061'])
})

test('a feedback outside its window says when it is open, and a restricted one stays shut', async () => {
  await openActivity('Feedback')
  await tap('Three months on')
  await acknowledge(/From: 26 Mar 2027.*Until: 9 Apr 2027/)
  await sees('Feedback of supervisors')
  // The restricted one is listed, but not as a button.
  expect(page.getByRole('button', { name: /Feedback of supervisors/ }).query()).toBeNull()
})
