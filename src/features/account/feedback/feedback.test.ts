/*
 * Drives the feedback page in a browser against a suite that plays the server, and checks what the
 * user sees as well as what goes out as saveAppFeedback. The page tests open the app anew as
 * E1001; the suite can refuse, hold back or alter an answer, and it records the requests. Screen
 * checks wait and retry, because sending and leaving go on in the background, while checks of
 * recorded requests read once and so come after them. The attachment rules need no page and call
 * validateFile alone.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pause } from '#base/scope'
import { validateFile } from '#device/chosenFiles'
import { fakeDevice } from '#device/fake'
import { hardware } from '#device/hardware'
import { isSettled, navigate } from '#frame/pages'
import { unsentEntries } from '#frame/unsent'
import { logoutApp } from '#session/logout'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { feedbackFiles } from './AppFeedbackLayout.page'

test('sends a rating and invites a pleased user to rate the app', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'appFeedback' })
  await button('Send').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent(/Rate the experience/)
  await page.getByRole('radio', { name: '5 out of 5 stars' }).click()
  await page.getByLabelText('Describe your experience').fill('Quick and clear.')
  // The invitation to rate is for devices: rateOurApplication returns at once while
  // settings.isDeviceReady is false.
  fakeDevice.become('android')
  // The original is taken before the spy replaces it; a mock that called hardware.information
  // would call itself without end. The 300 ms keep the first sending under way while the second
  // click of the double click arrives, so a single request shows that this click is ignored.
  const tell = hardware.information
  vi.spyOn(hardware, 'information').mockImplementation(() => pause(300).then(tell))
  await button('Send').dblClick()
  await expect.element(page.getByText('Your feedback has been sent.')).toBeVisible()
  expect(suite.asked('saveAppFeedback')).toHaveLength(1)
  expect(suite.last('saveAppFeedback')).toMatchObject({
    flag: 'Feedback',
    userRating: '5',
    emailId: 'priya.nair@demo.example',
  })
  // The prompt waits for those who read slowly.
  await pause(2200)
  await expect.element(page.getByText('Your feedback has been sent.')).toBeVisible()
  await button('Ok').click()
  await expect.element(page.getByRole('heading', { name: 'Settings' })).toBeVisible()
  await expect.element(page.getByText('Rate KelvoHR in the store?')).toBeVisible()
})

test('names what an issue lacks, and keeps what was typed when sending fails', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'appFeedback', now: '2026-03-17T06:05:00Z' })
  const issue = page.getByRole('radio', { name: 'Issue / Suggestion' })
  await page.getByLabelText('Describe your experience').fill('Quick and clear.')
  // Changing the kind with text typed asks first: Keep stays with the text, Discard goes on to the
  // issue form.
  await issue.click()
  await button('Keep').click()
  await expect.element(page.getByLabelText('Describe your experience')).toHaveValue('Quick and clear.')
  await issue.click()
  await button('Discard').click()
  await button('Send').click()
  await expect.element(page.getByRole('alert').first()).toHaveTextContent(/Module name/)
  await page.getByRole('combobox').selectOptions('Payroll')
  await page.getByLabelText(/Describe the issue/).fill('The slip is empty.')
  fakeDevice.file = new File(['x'], 'slip.png')
  await button(/^Add attachments/).click()
  await expect.element(page.getByText('slip.png')).toBeVisible()

  // The refusal counts for one request: the second Send further down gets through with no reset in
  // between.
  suite.trouble('saveAppFeedback', { refuse: '' })
  await button('Send').click()
  await expect.element(page.getByText('Your feedback could not be sent. Please try again.')).toBeVisible()
  await button('Ok').click()
  navigate('settings')
  await button('Keep').click()
  await expect.element(page.getByLabelText(/Describe the issue/)).toHaveValue('The slip is empty.')

  await page.getByRole('radio', { name: 'Feedback' }).click()
  // The page has a Cancel of its own, so the one in the question is the second match; nth counts
  // from 0.
  await button('Cancel').nth(1).click()
  await expect.element(issue).toBeChecked()
  await button('Send').click()
  await expect.element(page.getByText('Your feedback has been sent.')).toBeVisible()
  // An issue goes out with a userRating of '1' though no star was chosen here. The date is that of
  // the clock set on opening, 2026-03-17, written day first.
  expect(suite.last('saveAppFeedback')).toMatchObject({
    flag: 'Issue',
    userRating: '1',
    issueDate: '17/03/2026',
    modulename: 'Payroll',
    attachments: ['slip.png'],
  })
})

test('a page that sends stays until it has its answer, and begins anew', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'appFeedback' })
  await page.getByRole('radio', { name: '3 out of 5 stars' }).click()
  // Keeps the answer back until the returned function is called, so the page is still sending when
  // it is asked to leave.
  const answer = suite.hold('saveAppFeedback')
  await button('Send').click()
  navigate('holiday_list')
  // The attempt to leave must be over before the answer is let go; otherwise it could be decided
  // after the sending and would show nothing.
  await expect.poll(isSettled).toBe(true)
  answer()
  await button('Ok').click()
  await page.getByRole('link', { name: 'App feedback' }).click()
  await expect.element(page.getByRole('radio', { name: '3 out of 5 stars' })).not.toBeChecked()
})

test('who only looked at the kinds leaves unasked, and finds the time of their return', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings', now: '2026-03-17T06:05:00Z' })
  const open = async () => {
    await page.getByRole('link', { name: 'App feedback' }).click()
    // The time comes with the answers.
    await untilCalm(suite)
  }
  await open()
  // Ten minutes pass with the form open. Neither the moved clock nor the chosen kind may count as
  // something typed, so Cancel leaves without a question.
  suite.setTime(Date.parse('2026-03-17T06:15:00Z'))
  await page.getByRole('radio', { name: 'Issue / Suggestion' }).click()
  await button('Cancel').click()
  await expect.element(page.getByRole('heading', { name: 'Settings' })).toBeVisible()
  // 09:30 UTC is 15:00 at an offset of 5:30 hours; the first opening at 06:05 would give 11:35, so
  // a time left over from that visit fails the test.
  suite.setTime(Date.parse('2026-03-17T09:30:00Z'))
  await open()
  await page.getByRole('radio', { name: 'Issue / Suggestion' }).click()
  await expect.element(page.getByLabelText('Issue time')).toHaveValue('15:00')
})

test('keeps a rating that could not be sent, for its own user', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'appFeedback' })
  await page.getByRole('radio', { name: '3 out of 5 stars' }).click()
  suite.trouble('saveAppFeedback', { refuse: '' })
  await button('Send').click()
  await button('Ok').click()
  await expect.element(page.getByRole('radio', { name: '3 out of 5 stars' })).toBeChecked()
  navigate('settings')
  await button('Keep').click()
  await expect.element(page.getByRole('radio', { name: '3 out of 5 stars' })).toBeChecked()
  // Logging out must drop the kept entry. The login field is awaited first because the check of
  // unsentEntries reads once and does not retry.
  logoutApp()
  await expect.element(page.getByLabelText('Company code')).toBeVisible()
  expect(unsentEntries()).toEqual([])
})

test('shows an earlier entry without what it lacks', async () => {
  await openApp({ as: 'E1001', route: 'appFeedback' })
  await button(/^Feedback, 4\/5/).click()
  const details = page.getByRole('dialog', { name: 'Feedback details' })
  await expect.element(details).toHaveTextContent(/Redmi Note 13/)
  // The entry has no phone number, so the label must be gone too.
  await expect.element(details).not.toHaveTextContent(/Mobile Number/)
})

// The limit itself is allowed: 5 * 1024 * 1024 is 5242880 bytes and passes, one byte more does
// not. The first name also shows that capitals in the extension do not matter.
test.each([
  ['a.PDF', 5 * 1024 * 1024, undefined],
  ['a.txt', 5 * 1024 * 1024 + 1, /too large/],
  ['a.exe', 1, /extensions/],
])('checks the file %s of %i bytes', (name, size, fault) => {
  if (fault) expect(validateFile({ name, size }, feedbackFiles)).toMatch(fault)
  else expect(validateFile({ name, size }, feedbackFiles)).toBeUndefined()
})

test('opens the tapped entry, also where two are of one day', async () => {
  await openApp({
    as: 'E1001',
    route: 'appFeedback',
    // Both entries carry the same date, so finding the entry by its date would open 'Quick'
    // instead of the tapped one.
    prepare: suite =>
      suite.alter('getAppFeedbackLogs', () =>
        ['Quick', 'Slow since noon'].map(comment => ({ flag: 'Feedback', issueDate: '16/03/2026', comment })),
      ),
  })
  await button(/Slow since noon/).click()
  await expect.element(page.getByRole('dialog').getByText('Slow since noon')).toBeVisible()
})
