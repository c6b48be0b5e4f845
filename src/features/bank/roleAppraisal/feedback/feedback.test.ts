/*
 * Walks through the feedback screens in a browser, against a server whose requests can be looked
 * up and whose replies can be made to fail. The first test gives feedback as the RepA and then
 * reads it as the employee in the same suite, so its steps depend on their order. The second looks
 * at the cycles of another year.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { answer, lastYear, onCard, openAppraisal, sheet, tap } from '#tests/appraisalWalks'
import { barriers } from '#tests/barriers'
import { choose, fill } from '#tests/profile'
import { button, card, sees, told } from '#tests/taps'

const route = 'cdsCommonLayout/feedback'
const role = 'Priya Nair, Relationship Manager'
const secondCycle = () => choose('Feedback cycle', '01 Oct 2026 - 31 Mar 2027')
/**
 * The answer fields all have the same label, so they are told apart by their place, counted from
 * 0.
 */
const box = (index: number) => sheet('Feedback').getByRole('textbox', { name: 'Feedback' }).nth(index)

test('a RepA gives feedback for a cycle, which the employee reads and downloads', async () => {
  const suite = await openAppraisal('M1001', route, 'Team feedback')
  await expect.element(card(role)).toHaveTextContent('Pending from 87 days')
  await onCard(role, 'Submit Feedback')
  // The day lies in the financial year but after the cycle that is open, so it is no fault in
  // itself and the popup asks for the cycle instead.
  await fill('Discussion date', '2026-12-24')
  await sees('This day is outside the feedback cycle. Please choose below which one the feedback is for.')
  await button('Submit').click()
  await sees('Please choose the feedback cycle.')
  await tap(sheet('Feedback'), 'Close')
  await button('Discard').click()
  await button('Pending').click()
  // The request follows the click with some delay, hence the poll. The pending ones are asked for
  // with "1".
  await expect
    .poll(() => suite.last('getMyTeamFeedbackList'))
    .toEqual({
      AssessmentYearId: '2026',
      PageSize: '10',
      PageIndex: '1',
      FeedBackId: '20261',
      IsSubmitted: '1',
    })
  await onCard(role, 'Submit Feedback')
  // Digits alone are refused, because the rule for feedback does not set needsNoLetter as the one
  // for closure remarks does.
  await box(0).fill('120')
  await expect.element(box(0)).toBeInvalid()
  await box(0).fill('Deposits beat the target')
  await box(1).fill('Negotiation')
  // The talk was about the other half of the year: what has been written stays.
  await page.getByRole('radio', { name: '01 Oct 2026 - 31 Mar 2027' }).click()
  // Choosing the cycle fetches its questions, while the two answers typed before must stay in
  // their fields.
  await expect.poll(() => suite.last('getRoleFeedbackQuestions')).toMatchObject({ FeedBackId: '20262' })
  await expect.element(page.getByRole('radio', { name: '01 Oct 2026 - 31 Mar 2027' })).toBeChecked()
  // One day before the financial year begins. Together with the empty third answer and the missing
  // time it brings up three faults at once.
  await fill('Discussion date', '2026-03-31')
  await button('Submit').click()
  await expect
    .element(sheet('Feedback'))
    .toHaveTextContent(/Please enter feedback.*current financial year.*select the discussion time/)
  // Looked at while the faults are showing, so that these are covered too.
  expect(await barriers()).toEqual([])
  await box(2).fill('A mentor')
  await fill('Discussion date', '2026-12-24')
  await fill('Discussion time', '16:15')
  await button('Submit').click()
  await expect.element(page.getByText('Data submitted successfully')).toBeVisible()
  // The feedback was given for the second cycle, so the list has moved there. The status is still
  // "Pending", which is why the submitted card is gone until the chip changes.
  await expect.element(page.getByLabelText('Feedback cycle')).toHaveValue('20262')
  await expect.element(card(role)).not.toBeInTheDocument()
  await button('Submitted').click()
  await expect.element(card(role)).toHaveTextContent('View Feedback')

  // Passing the suite on keeps what the RepA submitted. The first cycle has no feedback, as it all
  // went to the second.
  await openAppraisal('E1001', route, undefined, suite)
  await onCard(role, 'View Feedback')
  await expect.element(page.getByText('No feedback has been given')).toBeVisible()
  await tap(sheet('Feedback'), 'Close')
  await secondCycle()
  await expect.element(card(role)).toHaveTextContent('Submitted')
  await onCard(role, 'View Feedback')
  await expect
    .element(sheet('Feedback'))
    .toHaveTextContent(
      /Feedback cycle\s*01 Oct 2026 - 31 Mar 2027.*Deposits beat the target.*24 Dec 2026.*4:15 pm/,
    )
  // The trouble holds for one reply: the first download fails and the second goes through.
  suite.trouble('downloadFeedback', { reply: { code: 1, data: null } })
  await button('Download').click()
  await told('Error while downloading feedback')
  await button('Download').click()
  await answer('File downloaded successfully', 'Open')
  // The s flag lets the dots match line breaks, which the file has between its header and the
  // answer.
  expect(await fakeDevice.saved[0]!.file.text()).toMatch(/^%PDF.*Deposits beat the target/s)
})

test("another year has its own cycles, and last year's feedback is only read", async () => {
  await openAppraisal('M1001', route, 'Team feedback')
  await secondCycle()
  await lastYear()
  await choose('Feedback cycle', '01 Oct 2025 - 31 Mar 2026')
  // The record is pending and belongs to the team, yet it offers no submitting.
  await expect.element(card('Rahul Desai, Credit Officer')).toHaveTextContent(/Pending.*View Feedback/)
})
