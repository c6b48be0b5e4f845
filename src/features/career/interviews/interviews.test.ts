/*
 * Plays an interviewer's work in a browser against a simulated server: finding interviews by day
 * or search, holding the call, saving feedback and deciding. The helpers find rows, stars and
 * buttons by their accessible names, so the tests also depend on those. Failures are set on the
 * suite just before the step that should meet them. Several tests leave the form and come back, to
 * tell what was stored from what was merely on the screen.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { barriers } from '#tests/barriers'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { dialog } from '#tests/positionWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, told } from '#tests/taps'
import { callAddress } from './addresses'

const open = () => openApp({ as: 'M1001', route: 'interviewModule' })
/**
 * The blank after the name ends the match at a whole word. The date button is found in the same
 * way, as its text starts with 'Date'.
 */
const row = (name: string) => page.getByRole('main').getByRole('button', { name: new RegExp(`^${name} `) })
const close = () => page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
const star = (question: string, stars: number) =>
  page.getByRole('radiogroup', { name: question }).getByRole('radio', { name: `${stars} out of 5 stars` })
/**
 * Takes the attribute as written, so a relative address is compared without the test server's
 * origin.
 */
const calls = () => [...document.querySelectorAll('#app iframe')].map(frame => frame.getAttribute('src'))

/**
 * The form and its question have buttons of the same name; the question is told apart by the ? in
 * its title. Save disappears once the decision is stored, which is what the last line waits for.
 */
async function decide(action: string) {
  await button(action).click()
  await page.getByRole('dialog', { name: /\?/ }).getByRole('button', { name: action }).click()
  await expect.element(button('Save')).not.toBeInTheDocument()
}

// The first http: becomes https:, while one inside the query stays as it is. A script and an empty
// address give no call, nor does a host address without one for the guest.
test.each([
  ['g', 'http://call.example/1', 'https://call.example/1'],
  ['g', 'https://call.example/1?back=http://a', 'https://call.example/1?back=http://a'],
  ['g', '/call?back=http://a', '/call?back=http://a'],
  ['g', 'javascript:alert(1)', undefined],
  ['g', '', undefined],
  ['', 'https://call.example/1', undefined],
])('guest "%s" and host "%s" call %s', (guestURL, hostURL, address) => {
  expect(callAddress({ guestURL, hostURL })).toBe(address)
})

test('the list follows the calendar', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'interviewModule', now: '2026-12-29T06:00Z' })
  await keepSignedIn(suite, 'M1001')
  await expect.element(row('Bhavna Rao')).toHaveTextContent('9:30 am')
  await untilCalm(suite)
  // Two days in minutes, from 29 to 31 December. No day was picked, so the list has to move along
  // to the new today.
  await comeBack(suite, 2 * 24 * 60)
  await expect.element(row('Nisha Dutta')).toHaveTextContent('10:00 am')
  expect(row('Bhavna Rao').query()).toBeNull()
  await expect.element(row('Date')).toHaveTextContent('Today')
})

test("today's list pages on; the calendar marks days, reads a month once, and picks a day", async () => {
  const { suite } = await open()
  await scrollTo(row('Leela Thomas'))
  await row('Date').click()
  await expect.element(button('28 December, Interviews')).toBeVisible()
  await expect.element(button('27 December')).toBeVisible()
  expect(await barriers()).toEqual([])
  // Goes to November, back to December and on to January.
  for (const step of ['Previous month', 'Next month', 'Next month']) await button(step).click()
  await button('10 January, Interviews').click()
  await expect.element(row('Pranav Salvi')).toBeVisible()
  // 10 January, written month first. A new day starts again from page 1.
  expect(suite.last('getInterviewScheduleList')).toMatchObject({ SelectedDate: '01/10/2027', PageIndex: 1 })
  const months = suite.asked('getAttendeance').map(({ body }) => body.FromDate)
  // December was shown twice but asked for once.
  expect(months).toEqual(['2026-12-01', '2026-11-01', '2027-01-01'])
})

test("the header searches all days, and the form leads back to its interview's day", async () => {
  await open()
  const search = async (text: string) => {
    await button('Search').click()
    await page.getByRole('searchbox').fill(text)
    await userEvent.keyboard('{Enter}')
  }
  await search('nisha')
  // Waits for the search to take effect, so that the next tap lands on its result and not on the
  // day's list.
  await expect.element(row('Aarav Mehta')).not.toBeInTheDocument()
  await row('Nisha Dutta').click()
  await close()
  // The search ended with the form, and the list shows the day of the interview that was opened.
  await expect.element(row('Date')).toHaveTextContent('28 Dec')

  await search('nobody')
  await expect.element(page.getByText('Nobody found')).toBeVisible()
  await button('Close search').click()
  // Closing the search lists all days, so interviews beyond the chosen day can appear.
  await expect.element(row('Mohit Arora')).toHaveTextContent('Rejected')
  await expect.element(row('Aarav Mehta')).toBeVisible()
})

test("one call at a time, with the open interview's address; Back ends it, then closes the form", async () => {
  await open()
  await row('Aarav Mehta').click()
  await button('Start interview').click()
  await expect.poll(calls).toEqual(['/suite/portal/interviewCall/host?room=101'])
  expect(await barriers()).toEqual([])
  // The first Back removes the frame at once and leaves the form open; the second one closes the
  // form.
  backButtonHandler()
  expect(calls()).toEqual([])
  await expect.element(dialog('Aarav Mehta')).toBeVisible()
  backButtonHandler()

  await row('Bhavna Rao').click()
  await button('Start interview').click()
  await expect.poll(calls).toEqual(['/suite/portal/interviewCall/host?room=102'])
  await button('End call').click()
  await button('First round').click()
  // A recording opens through the device's browser, not in a frame here.
  expect(fakeDevice.opened).toEqual([expect.stringContaining('interviewRecording?room=102&part=2')])
  await close()

  await row('Chetan Pawar').click()
  // Once Save is there the form has loaded, so the missing call button is not just late.
  await expect.element(button('Save')).toBeVisible()
  await expect.element(button('Start interview')).not.toBeInTheDocument()
})

test('feedback waits on the day that was chosen, also where its interview was moved meanwhile', async () => {
  const { suite } = await open()
  const remark = page.getByRole('dialog').getByRole('textbox')
  await row('Date').click()
  await button('Next month').click()
  await button('10 January, Interviews').click()
  await row('Pranav Salvi').click()
  await remark.fill('Knows his looms')
  // Moves the interview to 12 January, written day first, after the remark was begun on the 10th.
  suite.alter('getInterviewScheduleList', rows => {
    for (const row of Object.values(rows).flat() as { InterviewDate?: string }[])
      row.InterviewDate = '12/01/2027'
  })
  // The remark was never saved to the server. It is found again because the form's record name
  // holds the interview's id and no date.
  await startAgain({ as: 'M1001', route: 'interviewModule', suite })
  await row('Pranav Salvi').click()
  await expect.element(remark).toHaveValue('Knows his looms')
})

test('saved stars are there on return; a selection needs them all, and ends the form', async () => {
  await open()
  await row('Aarav Mehta').click()
  await star('Communication', 3).click()
  await page.getByLabelText('Remark').fill('Knows the looms')
  await button('Save').click()
  await expect.element(page.getByText('Your feedback has been saved.')).toBeVisible()
  await close()

  // Opened anew, the form gets its stars and remark from the server's answer.
  await row('Aarav Mehta').click()
  await expect.element(star('Communication', 3)).toBeChecked()
  await expect.element(page.getByLabelText('Remark')).toHaveValue('Knows the looms')
  await button('Select').click()
  // Four questions, one of them rated: three messages.
  await expect.poll(() => page.getByText('Please give a rating.').elements()).toHaveLength(3)
  expect(await barriers()).toEqual([])
  for (const question of ['Knowledge of the job', 'Solving problems', 'Fit with the team'])
    await star(question, 4).click()
  await decide('Select')
  // The stars are now an image instead of radio buttons, as a decided interview can't be rated any
  // more.
  await expect.element(page.getByRole('img', { name: '3 out of 5 stars' })).toBeVisible()
  await expect.element(page.getByRole('radio').first()).not.toBeInTheDocument()
  await close()
  await expect.element(row('Aarav Mehta')).toHaveTextContent('Selected')
})

test('stars whose saving got no answer are saved', async () => {
  const { suite } = await open()
  await row('Aarav Mehta').click()
  await star('Communication', 3).click()
  suite.trouble('saveInterviewFeedback', { isLost: true })
  await button('Save').click()
  // One tap makes two requests: the answer to the first was lost, so the app sends it again by
  // itself.
  await expect.poll(() => suite.asked('saveInterviewFeedback')).toHaveLength(2)
  await untilCalm(suite)
  await close()
  await expect.element(dialog('Aarav Mehta')).not.toBeInTheDocument()
})

test('the list shows a rejection and an absence; a refused decision leaves the form open', async () => {
  const { suite } = await open()
  suite.trouble('saveInterviewFeedback', { refuse: 'Not now.' })
  await row('Diya Sen').click()
  await button('Reject').click()
  // Tapped by hand, since decide() waits for Save to disappear and a refusal keeps it there.
  await dialog('Reject this candidate?').getByRole('button', { name: 'Reject' }).click()
  await told('Not now.')
  // The refusal was for one request, so the same decision now goes through.
  await decide('Reject')
  await close()
  await row('Eshan Kohli').click()
  // A decision whose answer is lost is also brought to its end, with the usual message.
  suite.trouble('saveInterviewFeedback', { isLost: true })
  await decide('Did not turn up')
  await expect.element(page.getByText('Your feedback has been saved.')).toBeVisible()
  await close()
  await expect.element(row('Diya Sen')).toHaveTextContent('Rejected')
  await expect.element(row('Eshan Kohli')).toHaveTextContent('Did not turn up')
  // The focus returns to the row that opened the form, even though the list was refreshed in
  // between.
  await expect.element(row('Eshan Kohli')).toHaveFocus()
})

test('a decided interview shows its outcome and offers no call, also where its feedback does not load', async () => {
  const { suite } = await open()
  await row('Diya Sen').click()
  await decide('Reject')
  await close()
  await expect.element(row('Diya Sen')).toHaveTextContent('Rejected')
  // With the feedback failing, the outcome can come just from the list's row. That is enough to
  // show it and to hold back the call.
  suite.trouble('getInterviewFeedback', { status: 500 })
  await row('Diya Sen').click()
  await expect.element(button('Retry')).toBeVisible()
  await expect.element(button('Start interview')).not.toBeInTheDocument()
  await expect.element(dialog('Diya Sen').getByText('Rejected')).toBeVisible()
})
