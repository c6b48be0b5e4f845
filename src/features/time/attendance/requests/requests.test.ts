/*
 * Plays the attendance requests through in a browser, from the calendar or a page to what the
 * simulated company has stored. Each test that opens the app gets a `suite`, taps and fills by
 * label, and then compares what is visible with what was asked or stored. `suite.trouble` and
 * `suite.hold` make answers fail, get lost or wait, so they have to be set before the step that
 * sends the call. Where the app is opened twice in a test, the same suite is handed on, as it
 * holds the requests made so far. The table for `totalDuration` needs no page at all.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import { popupsClose } from '#frame/popups'
import { personOf } from '#suite/company'
import { decide, requestsOf } from '#suite/requests'
import { attendanceOn } from '#suite/time/attendance'
import { untilCalm } from '#tests/calm'
import { comeBack, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, marks, sees, told } from '#tests/taps'
import { totalDuration } from './regularizationForm'
import { getExtraTimeData } from './requests.server'

/**
 * 17 March 2026 is a Tuesday: 16 March is over and can be corrected, 22 March is the coming
 * Sunday, and 23 March is the working day after it.
 */
const march = { as: 'E1001', route: 'my_swipes', now: '2026-03-17T06:00Z' } as const
/**
 * A day's button goes on after the date, as in "25 March, Outdoor duty, pending", hence the
 * patterns that only fix its beginning.
 */
const day = (name: string | RegExp) => page.getByRole('button', { name }).first()

/** Chooses days in the calendar and opens a request's form. */
async function start(request: string, ...days: (string | RegExp)[]) {
  // Several names choose several days for one request; without any, the request is opened for no
  // day in particular.
  for (const name of days) await day(name).click()
  await button(request).click()
  // A locator is looked up anew at each use, so the result stands for whichever dialog is open
  // then, even after the app has been opened again.
  return page.getByRole('dialog')
}

/**
 * The newest request comes last. Without one this is undefined, which fails the comparisons below.
 */
const latest = (suite: Awaited<ReturnType<typeof openApp>>['suite'], company = 'DEMO') =>
  requestsOf(suite.company(company)).at(-1)

/**
 * Waits for the dialog with the given title and closes it. Extra time is answered under "Alert"
 * instead of "Success".
 */
async function sent(title = 'Success') {
  await button('Submit request').click()
  await expect.element(page.getByRole('alertdialog', { name: title })).toBeVisible()
  await button('Ok').click()
}

test('asks for outdoor duty on several days, each with its remark, once every day is open', async () => {
  const { suite } = await openApp(march)
  const form = await start('Outdoor', /^23 March/, /^25 March/, /^26 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Visit to a customer')
  await form.getByLabelText('Remark for 23 Mar 2026').fill('Supplier audit')
  await button('Submit request').click()
  // Only 23 March has a remark so far, so each of the other two days must be marked.
  for (const date of ['25 Mar 2026', '26 Mar 2026'])
    await expect
      .element(form.getByLabelText(`Remark for ${date}`))
      .toHaveAccessibleDescription('Enter valid remark value')

  // With 26 March gone, 25 March is the only day still without a remark, and it takes over the one
  // of 23 March.
  await button('Remove 26 Mar 2026').click()
  await button('Use one remark for all dates').click()
  await button('Use for all').click()
  await expect.element(form.getByLabelText('Remark for 25 Mar 2026')).toHaveValue('Supplier audit')
  await sent()
  // Earlier steps may have asked about days too, so only the last two questions count: one for
  // each day that is left, none for the removed one.
  expect(
    suite
      .asked('check_date_applicability')
      .slice(-2)
      .map(({ query }) => query.FromDate),
  ).toEqual(['2026-03-23', '2026-03-25'])
  expect(latest(suite)).toMatchObject({
    subModule: 'Outdoor',
    details: { dates: ['2026-03-23', '2026-03-25'] },
  })
  await expect.element(day(/^25 March, Outdoor duty, pending/)).toBeVisible()
})

test.for(['DEMO', 'AMBRA'])('a short leave in %s keeps to its longest time', async company => {
  const { suite } = await openApp({ ...march, company })
  const form = await start('Outdoor', /^23 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Short Leave')
  await expect
    .element(page.getByText('Short leave can be applied for maximum of 2 hrs and 0 mins'))
    .toBeVisible()
  await form.getByLabelText(/^Remark/).fill('Bank')
  await form.getByLabelText('Reason').selectOptions('Late coming')
  // The reason has set the start to 09:00, so 12:30 makes three and a half hours, beyond the limit
  // of two. With 10:30 it is one and a half.
  await form.getByLabelText('Away until').fill('12:30')
  await button('Submit request').click()
  await expect.element(page.getByText('Time should not exceed from actual shift hours.')).toBeVisible()
  await button('Ok').click()
  await form.getByLabelText('Away until').fill('10:30')
  await sent()
  // The call carries the short key of the reason, while the stored request has the words that
  // belong to it.
  expect(suite.last('applyShortLeave')).toMatchObject({ reason: 'late', inTime: '09:00', outTime: '10:30' })
  expect(latest(suite, company)).toMatchObject({ details: { reason: 'Late coming' } })
})

test('the times of a short leave follow its reason until somebody enters some, and its approver reads both', async () => {
  const { suite } = await openApp(march)
  const form = await start('Outdoor', /^23 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Short Leave')
  await form.getByLabelText(/^Remark/).fill('School play')
  await button('Submit request').click()
  await marks('Please select a reason.')
  const [reason, from, to] = ['Reason', 'Away from', 'Away until'].map(label => form.getByLabelText(label))
  // The shift runs from 09:00 to 18:00 and a short leave lasts two hours at most: coming late
  // takes the first two, going early the last two, and for a leave in between nothing can be
  // derived.
  for (const [chosen, start, end] of [
    ['Late coming', '09:00', '11:00'],
    ['In between', '', ''],
    ['Early going', '16:00', '18:00'],
  ]) {
    await reason!.selectOptions(chosen!)
    await expect.element(from!).toHaveValue(start)
    await expect.element(to!).toHaveValue(end)
  }
  // Only the start is changed; the end of 18:00, which came with the reason, must stay.
  await from!.fill('16:30')
  await sent()
  expect(suite.last('applyShortLeave')).toMatchObject({ reason: 'early', inTime: '16:30', outTime: '18:00' })

  // The same suite is opened as the approver, who finds the request just sent.
  await openApp({ ...march, as: 'M1001', route: 'approvals', suite })
  await button(/Short leave, 23 March/).click()
  await button('Details').click()
  // Now `form` finds the approver's dialog with the details, as the one it was made for is gone.
  await expect.element(form).toHaveTextContent(/Reason\s*Early going/)
  await expect.element(form).toHaveTextContent('4:30 pm to 6:00 pm')
})

test('each date has its own short leave, and a date left out stays out', async () => {
  const { suite } = await openApp(march)
  const form = await start('Outdoor', /^23 March/, /^25 March/, /^26 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Short Leave')
  // The removed day lies inside the range that the next line extends to 27 March. It must not
  // return with the extension.
  await button('Remove 25 Mar 2026').click()
  await form.getByLabelText('To').fill('2026-03-27')
  // The reason gives every day 09:00 to 11:00. After that the times of 27 March are changed within
  // its own group, which must leave the other days as they are.
  await form.getByLabelText('Reason').selectOptions('Late coming')
  const last = form.getByRole('group', { name: '27 Mar 2026' })
  await last.getByLabelText('Away from').fill('16:00')
  await last.getByLabelText('Away until').fill('18:00')
  await form.getByLabelText('Remark for 23 Mar 2026').fill('Bank')
  await button('Use one remark for all dates').click()
  await button('Use for all').click()
  await sent()
  expect(suite.last('applyShortLeave').days).toMatchObject([
    { date: '2026-03-23', inTime: '09:00', outTime: '11:00' },
    { date: '2026-03-26', inTime: '09:00', outTime: '11:00' },
    { date: '2026-03-27', inTime: '16:00', outTime: '18:00' },
  ])
})

test('what was entered for a day goes along as its date is corrected', async () => {
  const { suite } = await openApp(march)
  const form = await start('Outdoor', /^23 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Short Leave')
  await form.getByLabelText('Reason').selectOptions('Early going')
  // Going early gave 16:00 to 18:00; this start leaves 17:00 to 18:00, a pair that no reason fills
  // in by itself, so it shows below whether the entry was kept.
  await form.getByLabelText('Away from').fill('17:00')
  await form.getByLabelText(/^Remark/).fill('Bank')
  // The last day is moved first, which makes a range of two days; moving the first day then leaves
  // 24 March alone, with the remark typed for the 23rd.
  await form.getByLabelText('To').fill('2026-03-24')
  await form.getByLabelText('From').fill('2026-03-24')
  await expect.element(form.getByLabelText('Remark for 24 Mar 2026')).toHaveValue('Bank')
  // This is later than the last day, 24 March, which therefore moves along, so a single day is
  // sent.
  await form.getByLabelText('From').fill('2026-03-25')
  await sent()
  expect(suite.last('applyShortLeave').days).toMatchObject([
    { date: '2026-03-25', inTime: '17:00', outTime: '18:00', remark: 'Bank' },
  ])
})

test('without the shift’s times the user gives them', async () => {
  const { suite } = await openApp(march)
  // The failure is set for nine calls, so that asking again doesn't bring the times after all.
  suite.trouble('get_outdoor_in_out_time', { status: 500, times: 9 })
  const form = await start('Work from home', /^23 March/, /^24 March/)
  await expect.element(form.getByText('The times of your shift did not load', { exact: false })).toBeVisible()
  await form.getByLabelText('In time').fill('10:00')
  await form.getByLabelText('Out time').fill('19:00')
  for (const date of [23, 24]) await form.getByLabelText(`Remark for ${date} Mar 2026`).fill('Plumber')
  await button('Submit request').click()
  await expect.element(form.getByText('Approver-1')).toBeVisible()
  // Work from home has no outdoor type; "WFH" stands in its place, together with the times typed
  // by hand.
  expect(suite.last('multiapply')).toMatchObject({ type: 'WFH', inTime: '10:00', outTime: '19:00' })
})

test('one application for a stretch of days has one remark where single days are not taken', async () => {
  const { suite } = await openApp({ ...march, company: 'AMBRA', route: 'home' })
  await button('Apply Outdoor').click()
  const form = page.getByRole('dialog')
  // No day was chosen in the calendar, so there was nothing to check on opening.
  expect(suite.asked('check_date_applicability')).toHaveLength(0)
  await form.getByLabelText('Outdoor type').selectOptions('Training outside')
  await form.getByLabelText('Remark').fill('Seminar <Pune>')
  await form.getByLabelText('From').fill('2026-03-23')
  // 23 March to 10 April are 19 days, nine in March and ten in April, where 10 are allowed.
  await form.getByLabelText('To').fill('2026-04-10')
  await expect.element(page.getByText('Maximum No. of Total outdoor day required is 10.')).toBeVisible()
  await button('Ok').click()
  await expect.element(form.getByText('Days: --')).toBeVisible()
  // The refused range was emptied, as the "--" shows, so both ends have to be entered again.
  await form.getByLabelText('From').fill('2026-03-23')
  await form.getByLabelText('To').fill('2026-03-24')
  await expect.element(form.getByText('2 days')).toBeVisible()
  await button('Submit request').click()
  await marks('These characters cannot be used here: < >')
  await form.getByLabelText('Remark').fill('Seminar in Pune')
  await sent()
  // The single remark is repeated for each day of the stretch, since an application carries its
  // remarks by day.
  expect(suite.last('applyOutDoor')).toMatchObject({
    type: 'OST',
    days: [
      { date: '2026-03-23', remark: 'Seminar in Pune' },
      { date: '2026-03-24', remark: 'Seminar in Pune' },
    ],
  })
})

test('work from home keeps to the shift on several days, and names who decides', async () => {
  const { suite } = await openApp(march)
  const form = await start('Work from home', /^23 March/, /^24 March/)
  // On two days the times are locked to the shift; once a single day is left they can be changed.
  await expect.element(form.getByLabelText('In time')).toBeDisabled()
  await button('Remove 24 Mar 2026').click()
  await expect.element(form.getByLabelText('In time')).toBeEnabled()
  await form.getByLabelText(/^Remark/).fill('Plumber at home')
  // Refuses the check of the day once. The first attempt must stop there, and the second goes
  // through with the form still filled.
  suite.trouble('check_date_applicability', { refuse: 'No rules' })
  await button('Submit request').click()
  await told('No rules')
  await button('Submit request').click()
  await expect.element(form.getByText('Approver-1')).toBeVisible()
  await expect.element(form.getByText('sanjay.kulkarni@demo.example')).toBeVisible()
  // One call after two attempts: the refused check kept the first application from being sent.
  expect(suite.asked('multiapply')).toHaveLength(1)
  await button('Ok').click()
  await expect.element(day(/^23 March, Work from home, pending/)).toBeVisible()
})

test.for([
  ['Regularize', /^16 March/, { subModule: 'Regularization', details: { outTime: '18:30' } }],
  ['Shift change', /^24 March/, { subModule: 'ShiftChange', details: { shift: '2' } }],
  ['Swap weekly off', /^22 March/, { subModule: 'WOFFSwap', details: { newOff: '2026-03-24' } }],
] as const)('%s goes from the calendar to "pending"', async ([request, chosen, expected]) => {
  const { suite } = await openApp(march)
  const form = await start(request, chosen)
  // Serves all three forms by passing over the fields that a form lacks. Plain labels must match
  // exactly, while the pattern for the remark also finds one that has the date in its label.
  const fill = async (label: string | RegExp, value: string) => {
    const found = form.getByLabelText(label, { exact: typeof label === 'string' })
    // `query` looks once and doesn't wait, so a field that comes later would be passed over
    // without a word.
    if (!found.query()) return
    if (found.element().tagName === 'SELECT') await found.selectOptions(value)
    else await found.fill(value)
  }
  // Makes sure that the form is there before the first `fill`, which would otherwise skip
  // everything.
  await expect.element(button('Submit request')).toBeVisible()
  await fill('Action', 'Regularization')
  await fill('Reason', 'Forgot to punch')
  await fill('Out time', '18:30')
  await fill('New shift', '2')
  await fill('Swap with', '2026-03-24')
  // The shift is that of the day that becomes free.
  if (request === 'Swap weekly off')
    await expect.element(form.getByLabelText('Shift', { exact: true })).toHaveValue('1')
  await fill(/^Remark/, 'As agreed')
  if (request === 'Shift change') {
    // Closing a filled form asks first; "Keep" returns to it, and the steps below go on in the
    // same form.
    await button('Close').click()
    await button('Keep').click()
    // What can't be sent is said before the question whether one is sure.
    await fill(/^Remark/, 'With Imran (E1006)')
    await button('Submit request').click()
    await marks('Special characters other than ,!=&%*_+$?;/-. are not allowed.')
    // The brackets were what the message objected to; the comma is among the characters it lists
    // as allowed.
    await fill(/^Remark/, 'With Imran, E1006')
    await button('Submit request').click()
    await button('Apply').click()
    await button('Ok').click()
    // Until then the day keeps its shift.
    await button(/^24 March, Shift change, pending/).click()
    await expect
      .element(page.getByRole('main'))
      .toHaveTextContent('General shift, 9:00 am to 6:00 pm · Shift change, pending')
  } else await sent()
  // One comparison for all three requests: each must wait for the same approver, and the table
  // adds the kind and the details that differ.
  expect(latest(suite)).toMatchObject({ status: 'Pending', approvers: ['M1001'], ...expected })
})

test('a last day that is cleared, or typed before the first one, leaves that alone', async () => {
  await openApp(march)
  const form = await start('Work from home', /^23 March/, /^24 March/)
  const [from, to] = [form.getByLabelText('From'), form.getByLabelText('To')]
  // Without a last day there is no number of days to show, but the first day must not be lost with
  // it.
  await to.fill('')
  await expect.element(form.getByText('Days: --')).toBeVisible()
  await expect.element(from).toHaveValue('2026-03-23')
  await to.fill('2026-03-25')
  await expect.element(form.getByText('3 days')).toBeVisible()
  // An earlier last day is only marked. It doesn't pull the first day back, so 24 March afterwards
  // makes two days again.
  await to.fill('2026-03-19')
  await marks('The last day is before the first one.')
  await to.fill('2026-03-24')
  await expect.element(form.getByText('2 days')).toBeVisible()
  await expect.element(from).toHaveValue('2026-03-23')
  // In this direction the other end does follow: a first day after the last one, 24 March, takes
  // that along to the 26th.
  await from.fill('2026-03-26')
  await expect.element(to).toHaveValue('2026-03-26')
  await from.fill('2026-03-22')
  await expect.element(form.getByText('22 Mar 2026: Weekly off')).toBeVisible()
})

test.for([
  ['From', 'To'],
  ['To', 'From'],
])('where only "%s" was chosen, "%s" goes with it', async ([chosen, other]) => {
  await openApp({ ...march, company: 'AMBRA', route: 'home' })
  await button('Apply Outdoor').click()
  const form = page.getByRole('dialog')
  // The dates go back as well as forward, so the other field must follow each time and not just
  // when the range would be the wrong way round.
  for (const date of ['2026-03-25', '2026-03-23', '2026-03-26']) {
    await form.getByLabelText(chosen!).fill(date)
    await expect.element(form.getByLabelText(other!)).toHaveValue(date)
  }
  // Entered by hand, the other end no longer follows: 24 to 26 March in one case and 26 to 28
  // March in the other are both three days.
  await form.getByLabelText(other!).fill('2026-03-26')
  await form.getByLabelText(chosen!).fill(chosen === 'From' ? '2026-03-24' : '2026-03-28')
  await expect.element(form.getByText('3 days')).toBeVisible()
})

test('work from home is told of also where its form was closed meanwhile', async () => {
  const { suite } = await openApp(march)
  const form = await start('Work from home', /^23 March/)
  await form.getByLabelText(/^Remark/).fill('Plumber at home')
  const answer = suite.hold('multiapply')
  await button('Submit request').click()
  // The form may be closed only once the application is on its way; closed earlier, it might never
  // have been sent.
  await expect.poll(() => suite.asked('multiapply')).toHaveLength(1)
  popupsClose()
  answer()
  await expect.element(page.getByText('Your request has been sent for approval.')).toBeVisible()
})

test('the form for another shift goes with its page', async () => {
  await openApp(march)
  const form = await start('Shift change', /^24 March/)
  await expect.element(form).toBeVisible()
  navigate('holiday_list')
  // The next line looks for dialogs just once, without waiting, so the new page has to be there
  // first.
  await expect.element(page.getByText('Gudi Padwa')).toBeVisible()
  expect(page.getByRole('dialog').elements()).toEqual([])
})

test('extra time is offered where it was worked, within its limits', async () => {
  const { suite } = await openApp(march)
  // Puts a copy of the first row behind it, with the same date but another id and shift, so that
  // the date alone no longer tells which row is meant.
  suite.alter('getExtraTimeData', ([row, ...rows]) => [
    row,
    { ...row, TrackId: 'ET-2', Shift: 'Second shift' },
    ...rows,
  ])
  const form = await start('Extra time', /^16 March/)
  // Takes the added second row, read as the app reads it, so its date has the form that the
  // option's value needs.
  const [, row] = await getExtraTimeData()
  await form.getByLabelText('Date').selectOptions(`${row!.Date} ET-2`)
  await expect.element(form).toHaveTextContent(/Second shift/)
  // Three entries in turn: one beyond the limit, none at all, and 00:15, the lower limit itself,
  // which is still accepted and stored as 15 minutes.
  await form.getByLabelText('Extra time').fill('23:00')
  await form.getByLabelText('Remark').fill('Month end')
  await button('Submit request').click()
  await marks(/^Extra time can be applied between 00:15/)
  await form.getByLabelText('Extra time').fill('')
  await button('Submit request').click()
  await marks('Please enter the extra time.')
  await form.getByLabelText('Extra time').fill('00:15')
  await sent('Alert')
  expect(suite.last('applyExtraTime').TrackId).toBe('ET-2')
  expect(latest(suite)).toMatchObject({ subModule: 'ExtraTime', details: { minutes: 15 } })
})

test('a refusal and a lost network keep the filled form', async () => {
  const { suite, online } = await openApp(march)
  const form = await start('Outdoor', /^23 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Visit to a customer')
  await form.getByLabelText(/^Remark/).fill('Supplier audit')
  // Without a network the attempt ends in a question. Cancelling it must leave the form open for
  // the next try.
  online(false)
  await button('Submit request').click()
  await button('Cancel').click()
  online(true)
  // Refuses one call only, so the last `sent` succeeds with the same entries and nothing typed
  // again.
  suite.trouble('multiapply', { refuse: 'The window is closed.' })
  await button('Submit request').click()
  await expect.element(page.getByText('The window is closed.')).toBeVisible()
  await button('Ok').click()
  await expect.element(form.getByLabelText(/^Remark/)).toHaveValue('Supplier audit')
  await sent()
})

test('corrects one shift of a day with several', async () => {
  const { suite } = await openApp({ ...march, as: 'E1007', route: 'reguralizationNav' })
  const company = suite.company('DEMO')
  // Lists the start and end of each shift as hh:mm, the characters 11 to 15 of a timestamp:
  // "2026-03-16T14:00" gives "14:00". A missing punch stays undefined and keeps its place in the
  // list.
  const times = () =>
    [...attendanceOn(company, personOf(company, 'E1007'), '2026-03-16').parts.values()].flatMap(
      ({ inTime, outTime }) => [inTime?.slice(11, 16), outTime?.slice(11, 16)],
    )
  // Two shifts give four times. The fourth, the end of the second shift, is the one being
  // corrected, so only the first three are kept for the comparison at the end.
  const [came, left, back] = times()
  await page.getByLabelText('Day to correct').fill('2026-03-16')
  const shift = page.getByLabelText('Shift to correct')
  // Whoever doesn't see that there are two must not lose the punches of the other one.
  await expect.element(shift).toHaveValue('')
  await page.getByLabelText('Reason').selectOptions('Forgot to punch')
  await page.getByLabelText('Remark').fill('The reader was off')
  // Typed before a shift is chosen. It must outlast both changes of shift below, since a typed
  // time goes before the punches.
  await page.getByLabelText('Out time').fill('23:30')
  await button('Submit request').click()
  await marks('Please select a shift.')
  expect(suite.last('applyRegularization')).toBeUndefined()
  // The shift's data is refused, so the choice isn't taken over and the list has to fall back to
  // the empty entry.
  suite.trouble('getParallelRegularizationExecution', { refuse: 'Please try later.' })
  await shift.selectOptions('Morning shift')
  await button('Ok').click()
  await expect.element(shift).toHaveValue('')
  await shift.selectOptions('Morning shift')
  // Nobody typed an in time, so it follows the shift: the first punch for the morning, the third
  // of the list for the afternoon.
  await expect.element(page.getByLabelText('In time')).toHaveValue(came)
  await shift.selectOptions('Afternoon shift')
  await expect.element(page.getByLabelText('In time')).toHaveValue(back)
  suite.trouble('applyRegularization', { refuse: '' })
  await button('Submit request').click()
  await expect
    .element(page.getByText('Your regularization request could not be sent. Please try again.'))
    .toBeVisible()
  await button('Ok').click()
  // An answer that looks like a success but has no `regularizationResponse` means that the request
  // was not saved, so the failure must be told.
  suite.trouble('applyRegularization', { reply: { code: 1, data: {} } })
  await button('Submit request').click()
  await told('Your regularization request could not be sent. Please try again.')
  // The form still holds what wasn't sent, so leaving asks first, and "Keep" stays on the page.
  navigate('holiday_list')
  await button('Keep').click()
  // The request arrives but its answer is lost; the user must still be told of success and find
  // the day pending.
  suite.trouble('applyRegularization', { isLost: true })
  await sent()
  await expect.element(button(/^16 March, Regulari[sz]ation, pending/)).toBeVisible()
  expect(suite.last('applyRegularization')).toMatchObject({
    shiftID: 'A',
    inTime: back,
    outTime: '23:30',
    reason: 'FORGOT',
    remark: 'The reader was off',
  })
  // Approval writes the correction into the day. The morning's two times and the afternoon's start
  // must come out unchanged, with 23:30 as the only new one.
  decide(company, latest(suite)!.id, { status: 'Approved', by: 'M1001' })
  expect(times()).toEqual([came, left, back, '23:30'])
})

test('what is entered before the day is known is a time that stands, or a reason that is asked for; the day itself sends nothing', async () => {
  const { suite } = await openApp({ ...march, company: 'NEXT', as: 'E1002', route: 'reguralizationNav' })
  await button('Submit request').click()
  await marks('Please choose a date to regularize.')
  // Holds back the day's data, so that what follows is typed while the form doesn't know the day
  // yet.
  const release = suite.hold('regularization_info')
  // A click near the left edge puts the cursor into the first part of the date field, so the
  // digits typed next are read as month, day and year.
  await page.getByLabelText('Day to correct').click({ position: { x: 20, y: 30 } })
  await userEvent.keyboard('03162026{Enter}')
  ;(page.getByLabelText('Reason').element() as HTMLElement).focus()
  await userEvent.keyboard('V')
  ;(page.getByLabelText('In time').element() as HTMLElement).focus()
  await userEvent.keyboard('0730AM')
  release()
  // The out time is filled from the day's data, so this shows that the data has come before the
  // typed in time is looked at.
  await expect.element(page.getByLabelText('Out time')).not.toHaveValue('')
  await expect.element(page.getByLabelText('In time')).toHaveValue('07:30')
  await untilCalm(suite)
  await button('Submit request').click()
  // The key pressed in the list of reasons had nothing to choose from at that time, so the reason
  // is still missing, whereas the typed 07:30 was kept.
  await marks('Please select a reason.')
  expect(suite.last('applyRegularization')).toBeUndefined()
})

test('reports the return to duty with a file', async () => {
  const { suite } = await openApp(march)
  // The row has neither a RequestID nor an IsOpen. Without the latter it counts as open, so the
  // form can be filled and sent.
  suite.trouble('getDutyResumptionByUserRequest', { reply: { Code: 1, Table1: [{ LeaveSubTypeID: 12 }] } })
  await start('Return to duty')
  await button('Submit').click()
  const reason = page.getByLabelText('Reason for Early / Late Resumption')
  await marks('Please Enter Reason for Early / Late Resumption')
  await reason.fill('Train was late')
  fakeDevice.file = new File(['%PDF'], 'ticket.pdf')
  suite.trouble('', { refuse: 'failed' })
  await page.getByRole('button', { name: /^Attach a file/ }).click()
  await expect.element(page.getByText('Error uploading image')).toBeVisible()
  await button('Ok').click()
  // The same tap again: the refusal held for one upload, and the reason typed before it is still
  // there for the request checked below.
  await page.getByRole('button', { name: /^Attach a file/ }).click()
  await expect.element(button('View ticket.pdf')).toBeVisible()
  await button('Submit').click()
  await expect.element(page.getByText('Duty resumption form applied successfully')).toBeVisible()
  expect(latest(suite)).toMatchObject({
    subModule: 'DutyResumption',
    remark: 'Train was late',
    approvers: ['M1001'],
  })
  await button('Ok').click()
  await expect.element(day(/^16 March/)).toBeVisible()
})

test('a form for the return to duty that waits keeps what is typed as the user comes back, and can be rejected', async () => {
  const { suite } = await openApp({ ...march, as: 'E1004', route: 'approvals' })
  await button(/Duty resumption/).click()
  const reason = page.getByLabelText('Reason for Early / Late Resumption')
  await expect.element(reason).toBeVisible()
  // The first call was made on opening. The second, on coming back, is held until the reason has
  // been typed, so that its answer arrives after the typing and could overwrite it.
  const answer = suite.hold('getDutyResumptionByUserRequest')
  const isBack = comeBack(suite)
  await expect.poll(() => suite.asked('getDutyResumptionByUserRequest')).toHaveLength(2)
  await reason.fill('Train was late')
  answer()
  await isBack
  await untilCalm(suite)
  await expect.element(reason).toHaveValue('Train was late')
  // The rejection reaches the server without its answer coming back, and the page must go on as if
  // it had.
  suite.trouble('rejectDutyResumption', { isLost: true })
  await button('Reject').click()
  // The page and the question both have a button "Reject", so the second is looked for within the
  // dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Reject' }).click()
  await expect.element(page.getByText('Rejected')).toBeVisible()
  await expect.element(page.getByRole('heading', { name: 'Pending Actions' })).toBeVisible()
  // Found by kind and employee, as this request was there from the start and need not be the
  // company's newest.
  const form = requestsOf(suite.company('DEMO')).find(
    ({ subModule, employee }) => subModule === 'DutyResumption' && employee === 'E1004',
  )
  expect(form?.status).toBe('Rejected')
})

test('who reports a return to duty from the home page has nothing waiting after it', async () => {
  await openApp({ ...march, as: 'E1004', route: 'home' })
  await page.getByRole('link', { name: /Duty resumption/ }).click()
  await page.getByLabelText('Reason for Early / Late Resumption').fill('Train was late')
  await button('Submit').click()
  await button('Ok').click()
  await sees('No data found')
  await expect.poll(() => header.value.pendingActions).toBe(0)
  // Looks once without waiting, so it comes last, after the empty list and the count of zero have
  // shown that the page has settled.
  expect(page.getByText('This request is no longer waiting for you.').elements()).toEqual([])
})

test.for([
  ['22:00', '06:00', 'General shift', '8:0'],
  ['09:00', '09:00', 'General shift', '24:0'],
  ['09:00', '17:30', 'Weekly Off', '8:30'],
])('from %s to %s on %s is %s', ([inTime, outTime, shiftName, duration]) => {
  // An out time not later than the in time belongs to the next day: 22:00 to 06:00 is eight hours,
  // and 09:00 to 09:00 a full 24. On a weekly off with a schedule it must also lie after the post
  // time, here the default 00:00, so 17:30 ends the same day. Minutes aren't padded, hence "8:0".
  expect(totalDuration(inTime!, outTime!, { shiftName, scheduleOut: '18:00' })).toBe(duration)
})

test('after a lost answer one goes on as after a good one', async () => {
  const { suite } = await openApp(march)
  const form = await start('Outdoor', /^23 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Visit to a customer')
  await form.getByLabelText('Remark for 23 Mar 2026').fill('Supplier audit')
  suite.trouble('multiapply', { isLost: true })
  await button('Submit request').click()
  await expect.element(day(/^23 March, Outdoor duty, pending/)).toBeVisible()
  await expect.element(form).not.toBeInTheDocument()
  // The lost answer must not lead to a second application: the one that arrived is enough.
  expect(suite.asked('multiapply')).toHaveLength(1)
})

test('outdoor duty that has waited goes out with its type, which comes last', async () => {
  const { suite } = await openApp(march)
  const form = await start('Outdoor', /^23 March/)
  await form.getByLabelText('Outdoor type').selectOptions('Visit to a customer')
  await form.getByLabelText('Remark for 23 Mar 2026').fill('Supplier audit')
  // Starts the app anew on the same suite; the entries of the unsent form have to survive this.
  await startAgain({ ...march, suite })
  // Keeps the list of outdoor types back, so the form is submitted before it can know the chosen
  // one. Sending has to wait for the list.
  const tellTypes = suite.hold('getOutDoorData')
  await button('Outdoor').click()
  await expect.element(form.getByLabelText('Remark for 23 Mar 2026')).toHaveValue('Supplier audit')
  await button('Submit request').click()
  tellTypes()
  await expect.element(page.getByRole('alertdialog', { name: 'Success' })).toBeVisible()
  // The id that belongs to "Visit to a customer", chosen before the restart.
  expect(suite.last('multiapply')).toMatchObject({ type: 'ODT' })
})
