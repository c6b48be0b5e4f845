/*
 * Drives heads-ups through the whole app in a browser, against a suite that plays the server and
 * can refuse, delay or lose answers. The tests cover sending with its checks and failures, the
 * question whether a notice with a lost answer has arrived, a colleague list that is refused at
 * first, and the list of what came and went. Each opens the app as a certain employee, and those
 * that depend on the day also set the clock. What was really sent is read from the suite's record
 * of requests.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { untilCalm } from '#tests/calm'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { button, marks, sees, told } from '#tests/taps'

beforeEach(longScreen)

test('tells chosen colleagues, each once, and counts it', async () => {
  // The clock is set because the texts awaited depend on the day, such as "1 today".
  const { suite } = await openApp({ as: 'E1001', now: '2026-03-17T06:00Z' })
  const widget = page.getByRole('region', { name: 'Heads-up' })
  await expect.element(widget).toHaveTextContent(/1 today\s*Working at another plant · .*Anita Joseph/)
  await widget.getByRole('button', { name: 'Tell colleagues' }).click()

  const popup = page.getByRole('dialog', { name: 'Tell colleagues' })
  // Nobody has tapped a reason yet: the popup offers the last one by itself.
  await expect.element(popup.getByLabelText('Running late')).toBeChecked()
  await popup.getByLabelText('Leaving early').click()
  await popup.getByRole('button', { name: 'Send' }).click()
  await marks('Please choose a colleague.')
  // The second and third search find the same man, once by part of his name and once by his code.
  // So the third choice is the duplicate that has to be turned down.
  const people = { E1003: 'Anita Joseph E1003', desai: 'Rahul Desai E1002', E1002: 'Rahul Desai E1002' }
  for (const [text, name] of Object.entries(people)) {
    await popup.getByRole('combobox').fill(text)
    await popup.getByRole('option', { name }).click()
  }
  await expect.element(page.getByText('Duplicate employees not allowed.')).toBeVisible()
  await popup.getByRole('button', { name: 'Remove Rahul Desai' }).click()

  suite.trouble('applyHeadsUp', { refuse: '' })
  await popup.getByRole('button', { name: 'Send' }).click()
  // This message comes from the branch of apply that doesn't close the popup, so the next steps
  // still find it open.
  await expect.element(page.getByText('Unable to give headsUp, please try again.')).toBeVisible()
  await popup.getByRole('button', { name: 'Close' }).click()
  // Closing with something chosen asks first, and Keep leads back to the form.
  await page.getByRole('button', { name: 'Keep' }).click()
  suite.trouble('applyHeadsUp', { status: 504 })
  await popup.getByRole('button', { name: 'Send' }).click()
  await told('It has not arrived. Please try again.', 'Cancel')
  await untilCalm(suite)
  // Neither the refusal nor the failed request may cost the user the choices made.
  await expect.element(popup.getByLabelText('Leaving early')).toBeChecked()
  await popup.getByRole('button', { name: 'Send' }).click()
  // The widget counted 1 at the start. It loads again because the popup closes with true after a
  // successful send.
  await expect.element(widget.getByText('2 today')).toBeVisible()
  // Rahul Desai was removed before the first try, so the one code left is Anita Joseph's.
  expect(suite.last('applyHeadsUp')).toMatchObject({ reasonCode: 'EARLY', employeeCodes: ['E1003'] })
})

// The number sent counts each request, the one with the lost answer included. Sending again on
// purpose makes 2, and so does a fresh form; Cancel leaves it at 1.
test.each([
  { who: 'sends the same as it stands, and means another one,', answer: 'Send', sent: 2 },
  { who: 'sends the same as it stands, and means no other,', answer: 'Cancel', sent: 1 },
  { who: 'has thrown it away, and chosen the same anew,', answer: undefined, sent: 2 },
])('after a lost answer who $who has $sent sent', async ({ answer, sent }) => {
  const { suite } = await openApp({ as: 'E1001' })
  const popup = page.getByRole('dialog', { name: 'Tell colleagues' })
  const choose = async () => {
    await popup.getByRole('combobox').fill('desai')
    await popup.getByRole('option', { name: 'Rahul Desai E1002' }).click()
  }
  await button('Tell colleagues').click()
  await choose()
  const release = suite.hold('applyHeadsUp', { isLost: true })
  await button('Send', popup).click()
  // The request has to be out before the next line makes the list of sent notices fail, or the
  // order of events wouldn't be certain.
  await expect.poll(() => suite.asked('applyHeadsUp').length).toBe(1)
  // With this list failing too, the app can't look up whether the notice is there, and has to say
  // that it doesn't know yet.
  suite.trouble('getMySentReceivedHeadsup', { status: 504, times: 99 })
  release()
  await told(/know yet whether it has arrived/, 'Ok')
  await expect.element(popup).not.toBeInTheDocument()
  // From here on the list answers again, so the app can find the notice and say at what time it
  // was sent.
  suite.trouble('getMySentReceivedHeadsup', { times: 0 })
  await button('Tell colleagues').click()
  // The popup has closed, yet what was chosen is still there when it opens again.
  await expect.element(button('Remove Rahul Desai')).toBeVisible()
  // Without an answer in the table the user starts over: the old draft is discarded and the same
  // colleague chosen anew, and no question is awaited on sending.
  if (!answer) {
    await button('Start again', popup).click()
    await button('Discard').click()
    await choose()
  }
  await button('Send', popup).click()
  if (answer) await told(/What you sent at \d+:\d\d\s[ap]m has arrived/, answer)
  const success = page.getByText('Notification send to selected people successfully.')
  if (sent > 1) await expect.element(success).toBeVisible()
  else {
    // Nothing waits any more.
    await button('Close', popup).click()
    await expect.element(popup).not.toBeInTheDocument()
    // Looking for something absent proves little while requests are still under way, so the suite
    // has to be calm first.
    await untilCalm(suite)
    await expect.element(page.getByRole('list', { name: 'Not sent yet' })).not.toBeInTheDocument()
    await expect.element(success).not.toBeInTheDocument()
  }
  expect(suite.asked('applyHeadsUp')).toHaveLength(sent)
})

test('a refused list of colleagues says why, and comes with the next try', async () => {
  await openApp({
    as: 'E1001',
    prepare: suite => suite.trouble('getMyTeam', { refuse: 'The team list is being rebuilt.' }),
  })
  await page.getByRole('button', { name: 'Tell colleagues' }).click()
  const search = page.getByRole('dialog').getByRole('combobox')
  await search.fill('desai')
  await sees('The team list is being rebuilt.')
  // The search text isn't typed again: Retry alone must bring the list and the match for it.
  await button('Retry').click()
  await expect.element(page.getByRole('option', { name: 'Rahul Desai E1002' })).toBeVisible()
})

test('shows what came and what went out', async () => {
  await openApp({ as: 'E1002', now: '2026-03-17T06:00Z' })
  await page.getByRole('button', { name: /Received and sent$/ }).click()
  const list = page.getByRole('dialog', { name: 'Heads-up' })
  // The list opens on what was received, and this employee has nothing there; the notice from
  // yesterday stands under Sent.
  await expect.element(list.getByText('No heads-up yet')).toBeVisible()
  await list.getByRole('button', { name: 'Sent' }).click()
  await expect.element(list.getByText(/Priya Nair, Yesterday/)).toBeVisible()
})
