/*
 * Drives the leave request form in a browser against a simulated server and checks what the user
 * reads as well as what was sent. A test opens the app through `open`, which hands back `suite`,
 * the server's side: troubles, held answers and altered replies are set on it before the step that
 * causes the request, and `suite.last` and `suite.asked` tell afterwards what arrived. Requests
 * live in the suite, so a test that opens the app again with the same suite sees them as another
 * employee or at a later time. Dates, balances and day counts hang together with the clock given
 * to `open`.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { hasUnsent } from '#frame/popups'
import { decide, requestsOf } from '#suite/requests'
import { punchesOf } from '#suite/time/punch'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, field, marks, sees, told } from '#tests/taps'

/**
 * A Tuesday. Most dates below are counted from it: 24 March is the Tuesday after, and leaves in
 * April or May lie in later months.
 */
const now = '2026-03-17T06:00Z'
const text = (shown: string) => page.getByText(shown)
/** How many days the leave takes; a balance may be as many. */
const counted = (days: string) => page.getByRole('status').getByText(days)

/**
 * What a test passes is spread last and wins over these defaults. That holds for an explicit
 * `undefined` too, which the New Year test uses to take the fixed time away.
 */
const open = (more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ as: 'E1001', route: 'leaveNavigation', now, ...more })

/**
 * The default remark has a curly apostrophe and a long dash on purpose: later tests expect the
 * field to hold it with a straight apostrophe and a hyphen.
 */
async function fill(type: string, from: string, to: string, remark = 'Sister’s engagement — in Nashik') {
  await field('Leave type').selectOptions(type)
  await field('Remark').fill(remark)
  // The other way round a single day would be counted first.
  await field('To').fill(to)
  // As long as no last day is chosen it follows the first one, so a first day filled in before it
  // would already be a complete leave of one day.
  await field('From').fill(from)
}

/**
 * The button's name holds the days left besides the type, so the type has to match as a part of
 * it.
 */
const balance = (type: string) =>
  page.getByRole('group', { name: 'Leave balance' }).getByRole('button', { name: type, exact: false })

/**
 * A locator looks its element up anew at each use, so one constant serves all tests, and also the
 * moments when the button is gone.
 */
const attach = page.getByRole('button', { name: /^Attach a file/ })
const sent = text('Your leave request has been sent.')

/** Who has read it is led to the calendar, and comes for another leave. */
async function askAgain() {
  // The click waits until the message is there, so the request has been answered before anything
  // else happens.
  await sent.click()
  await button('Ok').click()
  // The old form must be gone before the next is opened; otherwise the following steps could fill
  // fields that are about to disappear.
  await expect.element(field('Remark')).not.toBeInTheDocument()
  navigate('leaveNavigation')
}

// Two taps in the calendar make a range, here 24 to 25 March, and the form takes both ends over.
test('asks for the days chosen in the calendar, which then shows them as pending', async () => {
  const { suite } = await open({ route: 'my_swipes' })
  await page.getByRole('button', { name: /^24 March/ }).click()
  await page.getByRole('button', { name: /^25 March/ }).click()
  await button('Leave').click()
  await field('Leave type').selectOptions('11')
  await expect.element(counted('2 days')).toBeVisible()
  await field('Last day').selectOptions('First Half')
  // Two full days less half of the last one: 2 - 0.5 = 1.5. The same number has to reach the
  // server below.
  await expect.element(counted('1.5 days')).toBeVisible()
  await field('Remark').fill('Sister’s engagement in Nashik')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  expect(suite.last('applyLeave')).toMatchObject({
    FromDayShift: 'Full Day',
    ToDayShift: 'First Half',
    NoOfDays: 1.5,
  })
  await button('Ok').click()
  // The name is that of the day's button in the calendar, so this also proves that the
  // confirmation leads back there and that the new request is already loaded.
  await expect.element(page.getByRole('button', { name: /^24 March, Casual Leave, pending/ })).toBeVisible()
})

// The pending request holds one day of the balance. Once it is rejected that day comes back, hence
// 6 days before and 7 after.
test('the balances count a rejection that came while the home page was open', async () => {
  const { suite } = await open({ route: 'home' })
  await untilCalm(suite)
  navigate('leaveNavigation')
  await expect.element(balance('Casual Leave')).toHaveTextContent('6 days')
  navigate('home')
  // The home page has finished loading before the rejection is made, so what it fetched still
  // counts the request as pending.
  await untilCalm(suite)
  const { id } = requestsOf(suite.company('DEMO')).find(
    ({ employee, module, status }) => employee === 'E1001' && module === 'LMS' && status === 'Pending',
  )!
  decide(suite.company('DEMO'), id, { status: 'Rejected', by: 'M1001' })
  // Only `Date` is replaced, ten seconds ahead. Real timers go on running, which the waiting in
  // the assertions needs.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10_000 })
  // Registered at once, so the real clock returns even when an assertion below fails.
  onTestFinished(() => void vi.useRealTimers())
  navigate('leaveNavigation')
  await expect.element(balance('Casual Leave')).toHaveTextContent('7 days')
})

test('Tab leads from the last day’s date to its half', async () => {
  await open()
  await field('From').fill('2026-03-24')
  // The click lands near the left edge of the field, so typing begins with its first part.
  await field('To').click({ position: { x: 20, y: 30 } })
  // The digits are month, day and year: 26 March 2026. ArrowDown then changes whatever has the
  // focus, so the half is chosen only if the two Tabs have led to its list.
  await userEvent.keyboard('03262026{Tab}{Tab}{ArrowDown}')
  await expect.element(field('Last day')).toHaveValue('First Half')
})

// One form goes through all the obstacles in turn without being filled again. The payload at the
// end shows that neither dates nor attachment were lost on the way.
test('keeps the filled form through a refusal, a lost network, an expired token and a wrong file', async () => {
  const { suite, online } = await open()
  await fill('13', '2026-03-24', '2026-03-26', 'Operation on my knee')
  await button('Submit request').click()
  await expect.element(page.getByText(/needs a medical certificate/)).toBeVisible()
  await button('Ok').click()

  // The name contains `.pdf` but ends in `.exe`; the last ending decides, so the file is refused
  // in the form.
  fakeDevice.file = new File(['MZ'], 'certificate.pdf.exe')
  await attach.click()
  await sees('Invalid file type extension. Please choose a file of up to 5 MB of these types: JPG, PNG, PDF.')
  await button('Ok').click()
  // Expired just before the good upload, so it is this upload that meets the old token and still
  // has to succeed without the user being asked anything.
  suite.expireTokens()
  // The ending in capitals is accepted and is lower case when the file is uploaded. The form then
  // shows the stored name, `1_certificate.pdf`, which the request refers to.
  fakeDevice.file = new File(['%PDF-'], 'certificate.PDF')
  await attach.click()
  await expect.element(text('1_certificate.pdf')).toBeVisible()
  // Once a file is attached there is no button for another.
  await expect.element(attach).not.toBeInTheDocument()

  online(false)
  await button('Submit request').click()
  await expect.element(text('Check your network connection and try again.')).toBeVisible()
  // Cancel gives up this attempt, not the form: the remark is still there once the network is
  // back.
  await button('Cancel').click()
  online(true)
  await expect.element(field('Remark')).toHaveValue('Operation on my knee')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  expect(suite.last('uploadDocumentLeave').FileObject.name).toBe('certificate.pdf')
  // The fields hold dates as year-month-day, while the server is sent day/month/year: 2026-03-24
  // becomes 24/03/2026.
  expect(suite.last('applyLeave')).toMatchObject({
    StartDate: '24/03/2026',
    EndDate: '26/03/2026',
    Attachments: [{ fileName: '1_certificate.pdf' }],
  })
})

// The first count fails, so the form offers Retry, and the second attempt yields the 2 days of 24
// and 25 March.
test('says why dates are refused and counts anew after a failure', async () => {
  const { suite } = await open({ prepare: suite => suite.trouble('leaveDateChangeApi', { status: 500 }) })
  await fill('11', '2026-03-24', '2026-03-25')
  await button('Retry').click()
  await expect.element(page.getByRole('status').getByText('2 days')).toBeVisible()
  // Moving the last day to 17 April stretches the leave over more than three weeks. The reason
  // shows beside the form at once, and again in a dialog on submitting.
  await field('To').fill('2026-04-17')
  await expect.element(page.getByRole('alert')).toHaveTextContent(/Casual Leave/)
  await button('Submit request').click()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(/Casual Leave/)
  await button('Ok').click()
  // The refusal is known from the count, so submitting must stop there and not ask the server to
  // validate.
  expect(suite.asked('validateLeaveApplication')).toHaveLength(0)
  await expect.element(field('From')).toHaveValue('2026-03-24')
})

// Two settings work one after the other: the first count fails, and the one made on submitting
// succeeds with an altered reply of 0 days.
test('what was entered stays when the days are counted only on sending, and are none', async () => {
  await open({
    prepare: suite => {
      suite.trouble('leaveDateChangeApi', { status: 500 })
      // Here `counted` is the server's reply, not the helper of that name above; changing it in
      // place changes what the form receives.
      suite.alter('leaveDateChangeApi', counted => {
        counted.noOfDays = 0
      })
    },
  })
  await fill('11', '2026-03-24', '2026-03-25', 'A long journey')
  await expect.element(button('Retry')).toBeVisible()
  await button('Submit request').click()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(/no leave on these dates/)
  await button('Ok').click()
  // Leaving for another page and coming back through the link must not empty the form, although
  // the last attempt was refused.
  await page.getByRole('link', { name: 'Holidays' }).click()
  await expect.element(text('Gudi Padwa')).toBeVisible()
  await page.getByRole('link', { name: 'Leave', exact: true }).click()
  await expect.element(field('Remark')).toHaveValue('A long journey')
  // Each step back leads to it again.
  backButtonHandler()
  await expect.element(text('Gudi Padwa')).toBeVisible()
  backButtonHandler()
  await expect.element(field('Remark')).toHaveValue('A long journey')
})

// The Holidays page is visited first so that there is another page in the history. After sending,
// the calendar must come next all the same.
test('what was sent stands in the calendar next, whatever else was looked at', async () => {
  await open()
  await page.getByRole('link', { name: 'Holidays' }).click()
  await expect.element(text('Gudi Padwa')).toBeVisible()
  await page.getByRole('link', { name: 'Leave', exact: true }).click()
  await fill('11', '2026-04-13', '2026-04-13')
  await button('Submit request').click()
  await told('Your leave request has been sent.')
  // The clock stands in March, so the calendar has to show the days of the leave that was sent and
  // not those around today. The second round repeats this for May.
  await expect.element(button(/^13 April, Casual Leave, pending/)).toBeVisible()

  await button('Leave').click()
  await fill('11', '2026-05-11', '2026-05-11')
  await button('Submit request').click()
  await told('Your leave request has been sent.')
  await expect.element(button(/^11 May, Casual Leave, pending/)).toBeVisible()
})

// The colleague is chosen last, after type and dates, to show that switching over keeps what was
// entered.
test('asks for a colleague by what was entered before, then leads to the request', async () => {
  const { suite } = await open({ as: 'M1001' })
  await expect.element(button('Leave card')).toBeVisible()
  await fill('12', '2026-03-27', '2026-03-27')
  await page.getByRole('switch', { name: 'For a colleague' }).click()
  // Submitted without a colleague on purpose: the field is marked and gets the focus, and nothing
  // is sent yet.
  await button('Submit request').click()
  await marks('Please choose the colleague.')
  await expect.element(field('Name or code')).toHaveFocus()
  await page.getByLabelText('Name or code').fill('rahul')
  await page.getByRole('option', { name: /Rahul Desai/ }).click()
  await expect.element(field('Leave type')).toHaveValue('12')
  // Leave card and passbook are there for one's own leave, as checked at the start, and go away
  // once the request is for somebody else.
  await expect.element(button(/^(Leave card|Passbook)$/)).not.toBeInTheDocument()
  await button('Submit request').click()
  await told(/^Success\s*Rahul Desai's leave request has been sent. It is waiting for your approval/)
  await expect.element(page.getByRole('article', { name: /^Rahul Desai, .*27 March/ })).toBeVisible()
  // A new form starts with the switch off, so the next leave is not sent for the colleague by
  // mistake. The payload names E1002 although M1001 is signed in.
  navigate('leaveNavigation')
  expect(suite.last('applyLeave')).toMatchObject({ ApplyForEmployeeCode: 'E1002', LeaveSubTypeID: '12' })
  await expect.element(page.getByRole('switch', { name: 'For a colleague' })).not.toBeChecked()
})

test('the days of a colleague stay while their leave type is chosen', async () => {
  await open({ as: 'M1001' })
  await page.getByRole('switch', { name: 'For a colleague' }).click()
  await page.getByLabelText('Name or code').fill('rahul')
  await page.getByRole('option', { name: /Rahul Desai/ }).click()
  // Waits until a type of the colleague's has been set. Only then is a date entered, so the change
  // of type below is the one thing that could clear it.
  await expect.element(field('Leave type')).not.toHaveValue('')
  await field('From').fill('2026-03-27')
  await field('Leave type').selectOptions('12')
  await expect.element(field('From')).toHaveValue('2026-03-27')
})

// The refusal is set for nine requests, so asking again for the rules does not bring them within
// this test, and the leave must go out without them.
test('a leave whose type has no rules waits while its dates are looked up, and is sent', async () => {
  const { suite } = await open({
    prepare: suite => suite.trouble('leaveTypeChangeApi', { refuse: 'No data found', times: 9 }),
  })
  await fill('13', '2026-03-24', '2026-03-24')
  // Chosen by name but sent by code, which is the `H1001` expected in the payload.
  await field('2nd approver').selectOptions('Deepa Menon')
  // Leaves the form while its dates may still be being looked up; on return the count must be
  // there and the approver still chosen.
  await page.getByRole('link', { name: 'Holidays' }).click()
  await expect.element(text('Gudi Padwa')).toBeVisible()
  await page.getByRole('link', { name: 'Leave' }).click()
  // The balance has one day, too.
  await expect.element(counted('1 day')).toBeVisible()
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  expect(suite.last('applyLeave')).toMatchObject({
    LeaveSubTypeID: '13',
    NoOfDays: 1,
    approverLevel2: 'H1001',
  })
})

test.each(['DEMO', 'NEXT'])('%s: an optional holiday is one of the list, on no other day', async company => {
  const { suite } = await open({ company, route: 'my_swipes' })
  // Goes from a tapped day to the form with the optional holiday type, so the day is known before
  // the type is.
  const choose = async (day: number) => {
    await button(new RegExp(`^${day} March`)).click()
    await button('Leave').click()
    await field('Leave type').selectOptions('15')
  }
  await choose(19)
  // 19 March is in the list, so the tapped day chooses its holiday by itself. The option's value
  // is the date as plain digits.
  await expect.element(field('Optional holiday')).toHaveValue('20260319')
  await expect.element(counted('1 day')).toBeVisible()
  await button('Close').click()
  await button('Discard').click()
  // Takes the tapped day back. Otherwise the next tap could make a range of 18 and 19 March
  // instead of a new single day.
  await button('Clear').click()

  await choose(18)
  await field('Remark').fill('The new year, with my parents')
  // 18 March is no holiday of the list, so the date is dropped rather than kept, and the holiday
  // becomes the field that is missing.
  await expect.element(field('From')).toHaveValue('')
  await button('Submit request').click()
  await marks('This field is required.')
  await expect.element(field('Optional holiday')).toHaveFocus()
  await field('Optional holiday').selectOptions('19/03/2026 (Gudi Padwa)')
  await expect.element(field('From')).toHaveValue('2026-03-19')
  // The date follows from the holiday and cannot be edited beside it; going back to the
  // placeholder option empties it again.
  await expect.element(field('From')).toBeDisabled()
  await expect.element(counted('1 day')).toBeVisible()
  await field('Optional holiday').selectOptions('Select Holiday')
  await expect.element(field('From')).toHaveValue('')
  await field('Optional holiday').selectOptions('19/03/2026 (Gudi Padwa)')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  expect(suite.last('applyLeave')).toMatchObject({ StartDate: '19/03/2026', EndDate: '19/03/2026' })
})

test('who decides on a maternity leave reads when the child is due, as does who has asked', async () => {
  const { suite } = await open()
  await field('Leave type').selectOptions('16')
  await field('From').fill('2026-05-04')
  await field('Due date').fill('2026-05-17')
  await field('Remark').fill('Our first child')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  // Opens the app as the approver with the same suite, which holds the request that was just sent.
  await open({ as: 'M1001', route: 'approvals', suite })
  await button(/Maternity Leave/).click()
  await button('Details').click()
  // Used for both readers: it finds the dialog anew after the app has been opened again for the
  // employee.
  const details = page.getByRole('dialog')
  await expect.element(details).toHaveTextContent(/Due date\s*Sun 17 May/)
  await open({ route: 'transaction', suite })
  await button(/^Maternity Leave/).click()
  await expect.element(details).toHaveTextContent(/Due date\s*Sun 17 May/)
})

test('takes a compensatory off against days that were worked', async () => {
  const { suite } = await open()
  await fill('14', '2026-03-24', '2026-03-24')
  const worked = page.getByRole('checkbox')
  await worked.first().click()
  // Two worked days against a leave of one day are too many, so submitting is refused. Unticking
  // the last leaves exactly one, and the first day's identifier is what is sent.
  await worked.last().click()
  await button('Submit request').click()
  await expect
    .element(text('Please tick one day that you worked for each day of this compensatory off.'))
    .toBeVisible()
  await button('Ok').click()
  await worked.last().click()
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  expect(suite.last('applyLeave').CompOffTrackIDs).toEqual(['2026-02-15'])
})

test('second generation: asks to confirm, refuses with a message, and ends a maternity leave by itself', async () => {
  const { suite } = await open({ company: 'NEXT' })
  // From Tuesday 24 March to Thursday 2 April there are ten calendar days; without the weekend of
  // 28 and 29 March, 8 are counted.
  await fill('12', '2026-03-24', '2026-04-02')
  // The server asks back before it counts these dates. Continue answers with a second request,
  // `leaveDateChange2`, that carries the same dates.
  await button('Continue').click()
  await expect.element(counted('8 days')).toBeVisible()
  expect(suite.last('leaveDateChange2')).toMatchObject({
    StartDate: '24/03/2026',
    TransType: 'LeaveTypeChange',
  })

  suite.trouble('dayPartChange', { refuse: 'Half days are not for this leave.' })
  await field('First day').selectOptions('Second Half')
  await expect.element(text('Half days are not for this leave.')).toBeVisible()
  await button('Ok').click()
  // A refused half clears the dates but leaves the remark, here with its apostrophe and dash made
  // plain.
  await expect.element(field('From')).toHaveValue('')
  await expect.element(field('Remark')).toHaveValue("Sister's engagement - in Nashik")

  await field('Leave type').selectOptions('16')
  await expect.element(field('Due date')).toBeVisible()
  await field('From').fill('2026-04-01')
  // The last day is worked out, both ends included: 30 days in April, 31, 30, 31 and 31 in the
  // months after, and 29 in September make 182.
  await expect.element(field('To')).toHaveValue('2026-09-29')
  await expect.element(counted('182 days')).toBeVisible()
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
})

test('shows the leave card with what was taken, and the passbook by year, month and day', async () => {
  const { suite } = await open()
  // The sums carry the rounding noise of binary fractions and have to be shown as 2.99 and 5.01,
  // which together make the 8 credited. The type's name must appear although its description is
  // null here.
  suite.alter('getOasleavecard', ([casual]) => {
    // As a server sends it that adds up parts of days.
    Object.assign(casual, {
      leaveTypeDescription: null,
      taken: 2.9899999999999998,
      balance: 5.010000000000001,
    })
  })
  await field('Leave type').selectOptions('11')
  await button('Leave card').click()
  await page.getByRole('button', { name: 'CL Casual Leave 8 credited, 2.99 taken 5.01 days' }).click()
  await expect.element(page.getByText(/1 day, House warming/)).toBeVisible()
  expect(suite.last('getOasleavecardDetails')).toMatchObject({ leaveSubTypeId: '11', initials: 'CL' })
  await button('Close').click()

  await button('Passbook').click()
  const book = page.getByRole('dialog')
  await expect.element(book.getByText('2026')).toBeVisible()
  await book.getByLabelText('From').fill('2026-02-01')
  // Entering a start date moves the passbook from years to days by itself. Month is then chosen by
  // hand and keeps that start date.
  await expect.element(button('Day')).toHaveAttribute('aria-pressed', 'true')
  await button('Month').click()
  await expect.element(book.getByText('March 2026')).toBeVisible()
  expect(suite.last('leavePassbookdata')).toMatchObject({
    leaveSubTypeID: '11',
    fromDate: '2026-02-01',
    frequency: 'Month',
  })
})

test('passes the dates on that a special leave is judged by, and shows the slabs of a sick leave', async () => {
  const { suite } = await open()
  // The answer to this request gets lost, yet the form must go on; what was sent can still be read
  // from the suite.
  suite.trouble('updateSpecialLeaveDetails', { isLost: true })
  await fill('18', '2026-04-07', '2026-04-07')
  await expect.element(page.getByText('This leave is for the birthday: 17 March.')).toBeVisible()
  // Compared in full: a list with one entry, where the dates that do not apply are sent as
  // 01/01/1900 and the birthday with its year, though the message shows day and month alone.
  expect(suite.last('updateSpecialLeaveDetails')).toEqual([
    {
      RangeForBackdatedLeaveDate: '01/01/1900 00:00:00',
      SpecialAnniversaryDate: '01/01/1900 00:00:00',
      SpecialBirthdayDate: '17/03/1990 00:00:00',
      SpecialWorkAnniversaryDate: '01/01/1900 00:00:00',
    },
  ])

  await field('Leave type').selectOptions('13')
  await button('Deductions').click()
  await expect.element(page.getByRole('row', { name: 'Slab 3 11 30 50' })).toBeVisible()
})

// `test.for` hands a row over as one array. The first entry serves the title, the second decides
// how the held check ends.
test.for<[state: string, trouble: { status?: number }]>([
  ['is still on its way', {}],
  ['has failed', { status: 500 }],
])('a day part does not get dates past their confirmation while their check %s', async ([, trouble]) => {
  // A placeholder until `prepare` runs inside `open` and puts the real release function in its
  // place.
  let answer = () => {}
  const { suite } = await open({
    company: 'NEXT',
    prepare(suite) {
      answer = suite.hold('leaveDateChange', trouble)
    },
  })
  await fill('12', '2026-03-24', '2026-04-02')
  // The check has to be under way before the half is chosen, or the test would not meet the state
  // it is about.
  await expect.poll(() => suite.asked('leaveDateChange')).toHaveLength(1)
  // For the failing case the answer comes now, and the form has settled before the half is chosen.
  // In the other case the check is still open until the call further down.
  if (trouble.status) {
    answer()
    await untilCalm(suite)
  }
  await field('Last day').selectOptions('First Half')
  answer()
  await button('Continue').click()
  // The 8 days of this range less half of the last one.
  await expect.element(counted('7.5 days')).toBeVisible()
  // A separate request for the half would have counted the dates without the confirmation, so the
  // half has to travel with the confirmed dates instead.
  expect(suite.asked('dayPartChange')).toHaveLength(0)
  expect(suite.last('leaveDateChange2')).toMatchObject({ ToDayShift: 'First Half' })
})

test('who submits before the days are counted can still answer what the server asks about them', async () => {
  const { suite } = await open({ company: 'NEXT' })
  const submit = async () => {
    let answer = () => {}
    // The promise runs its function at once, so `answer` can already release the reply when it is
    // called after the tap on submit.
    const until = new Promise<void>(resolve => (answer = resolve))
    suite.trouble('leaveDateChange', { reply: { Code: 2, Message: 'A holiday stands beside it.' }, until })
    await fill('12', '2026-03-24', '2026-03-25')
    await button('Submit request').click()
    answer()
  }
  await submit()
  await sees('A holiday stands beside it.')
  // Going back in place of Continue declines the dates: the first day is emptied and nothing goes
  // out.
  expect(backButtonHandler()).toBe(false)
  await expect.element(field('From')).toHaveValue('')

  await submit()
  // Continue is enough here. The submit that was waiting for the count goes on by itself, with no
  // second tap.
  await button('Continue').click()
  await expect.element(sent).toBeVisible()
})

test('a maternity leave from the calendar has its whole length, however late its rules come', async () => {
  const { suite } = await open({ company: 'NEXT', route: 'my_swipes' })
  // Holds the rules of the leave type back, so the form is open with a tapped day but cannot know
  // the length yet and has to say that it is counting.
  const release = suite.hold('leaveTypeChangeApi')
  await page.getByRole('button', { name: /^24 March/ }).click()
  await page.getByRole('button', { name: /^Apply.Maternity Leave/ }).click()
  await untilCalm(suite)
  await expect.element(page.getByText('Counting…')).toBeVisible()
  release()
  await field('Remark').fill('Our first child')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  // 24 March to 21 September, both included, are 182 days: 8 in March, 153 from April to August
  // and 21 in September.
  expect(suite.last('applyLeave')).toMatchObject({
    StartDate: '24/03/2026',
    EndDate: '21/09/2026',
    NoOfDays: 182,
    LeaveTypeDesc: 'Maternity Leave',
  })
  // One request for the dates means that the single tapped day was not counted first and the whole
  // length afterwards.
  expect(suite.asked('leaveDateChange')).toHaveLength(1)
  expect(suite.asked('attendanceFieldConfig')).toHaveLength(0)
})

test.each(['DEMO', 'NEXT'])(
  'a leave whose answer got lost counts as sent at %s, and one that is lost stays',
  async company => {
    const { suite } = await open({ company })
    await fill('11', '2026-03-24', '2026-03-25')
    // This request fails without being stored, so the form finds that it has not arrived and keeps
    // the dates for another attempt.
    suite.trouble('applyLeave', { status: 504 })
    await button('Submit request').click()
    await told('It has not arrived. Please try again.', 'Cancel')
    await expect.element(field('From')).toHaveValue('2026-03-24')
    // This time the server keeps the request and only its answer is lost. The form has to find
    // that out and report success; two requests in all prove that it did not send a third.
    suite.trouble('applyLeave', { isLost: true })
    await button('Submit request').click()
    await told('Your leave request has been sent.')
    expect(suite.asked('applyLeave')).toHaveLength(2)
  },
)

// In this test `sent` is the expected number of requests and hides the locator of the same name.
test.each([
  { when: 'stands there', sent: 1 },
  { when: 'was cancelled', sent: 2 },
])('a leave whose answer got lost goes out $sent times in all where it $when', async ({ when, sent }) => {
  const { suite } = await open()
  await fill('11', '2026-03-24', '2026-03-25')
  const release = suite.hold('applyLeave', { isLost: true })
  await button('Submit request').click()
  // The request must have left before the history is made to fail, since the history is where the
  // form looks whether it arrived.
  await expect.poll(() => suite.asked('applyLeave').length).toBe(1)
  suite.trouble('getTransactionHistory', { status: 504, times: 99 })
  release()
  await told(/know yet whether it has arrived/, 'Ok')
  // Ends the trouble, so the next submit can look the request up in the history.
  suite.trouble('getTransactionHistory', { times: 0 })
  const company = suite.company('DEMO')
  const isIt = ({ employee, from }: { employee: string; from?: string }) =>
    employee === 'E1001' && from === '2026-03-24'
  const first = requestsOf(company).find(isIt)!
  // A cancelled request no longer stands for the leave, so submitting sends a second one. If it
  // still stands, the form says that it has arrived and the count stays at 1.
  if (when === 'was cancelled') decide(company, first.id, { status: 'Cancelled', by: 'E1001' })
  // Not every server refuses the same days before they are sent.
  else suite.trouble('validateLeaveApplication', { reply: { Code: 1, Message: 'Success' } })
  await button('Submit request').click()
  if (when === 'stands there') await told(/What you sent at .* has arrived/, 'Cancel')
  else await told('Your leave request has been sent.')
  // Either way nothing may be left over that still counts as unsent.
  await expect.poll(hasUnsent).toBe(false)
  expect(suite.asked('applyLeave')).toHaveLength(sent)
})

test('the reason why a leave type has no rules is gone once another type is chosen', async () => {
  const { suite } = await open({
    prepare: suite =>
      suite.trouble('leaveTypeChangeApi', { refuse: 'Casual leave is closed until 1 April.' }),
  })
  await field('Leave type').selectOptions('11')
  const reason = text('Casual leave is closed until 1 April.')
  await expect.element(reason).toBeVisible()
  // The rules of the next type never arrive here, so the old reason has to go with the choice
  // itself and not with the new answer.
  suite.hold('leaveTypeChangeApi')
  await field('Leave type').selectOptions('12')
  await expect.element(reason).not.toBeInTheDocument()
})

test('side lists that fail say so in their place, and the leave goes out', async () => {
  await open({
    prepare(suite) {
      suite.trouble('getOptionalHolidayListMapping', { status: 500 })
      suite.trouble('getParallelLmsExecution', { status: 500 })
      // A reply that reports success but has null in place of a list must be borne as well as the
      // two failed requests.
      suite.trouble('getApproverListForSelection', { reply: { code: 1, data: null } })
    },
  })
  await fill('11', '2026-03-24', '2026-03-25')
  await sees('The optional holidays did not load')
  await sees('The approvers did not load')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
})

test('where there are no leave types, sending says so', async () => {
  await open({
    prepare: suite => suite.trouble('GetEmployeeAttendance', { refuse: 'No data found', times: 9 }),
  })
  // Everything else is filled in, so the missing leave type is the one thing left that can stop
  // the request.
  await field('Remark').fill('A long journey')
  await field('From').fill('2026-03-24')
  await field('To').fill('2026-03-24')
  await button('Submit request').click()
  await told('No leave types to choose from')
})

test('goes by what the server counts: no day is no leave, and a full day holds over a half', async () => {
  const { suite } = await open()
  // Sets the server's next count. It has to be called before the field is changed that makes the
  // form ask.
  const counts = (data: object) => suite.trouble('leaveDateChangeApi', { reply: { code: 1, data } })
  counts({ noOfDays: 0 })
  await fill('11', '2026-03-24', '2026-03-24')
  await button('Submit request').click()
  await expect.element(text('You need no leave on these dates.')).toBeVisible()
  await button('Ok').click()

  // The reply contradicts both itself and the user: it names a first half beside a full day, while
  // the second half was chosen. The full day wins in the form and in what is sent.
  counts({ noOfDays: 1, fromDayPart: 'FULL DAY', fromDayShift: 'First Half', toDayPart: 'FULL DAY' })
  await field('First day').selectOptions('Second Half')
  await expect.element(page.getByRole('status').getByText('1 day')).toBeVisible()
  await expect.element(field('First day')).toHaveValue('Full Day')
  await button('Submit request').click()
  await expect.element(sent).toBeVisible()
  expect(suite.last('applyLeave')).toMatchObject({ FromDayPart: 'Full Day', NoOfDays: 1 })
})

test('each year has a balance of its own, in the form, for the server and on the leave card', async () => {
  const ask = async (from: string, to: string) => {
    await fill('11', from, to)
    await button('Submit request').click()
  }
  const { suite } = await open({ now: '2026-12-28T10:00:00' })
  await field('Leave type').selectOptions('11')
  await sees('6 days left, 1 waiting for approval')
  // Monday to Friday are 5 days. The new year is credited 8, so 3 are left, whatever remains of
  // the 6 in December.
  await fill('11', '2027-01-11', '2027-01-15')
  await sees('3 days left after this')
  await button('Submit request').click()
  await askAgain()
  // Another 5 days against the 3 left in 2027 are refused.
  await ask('2027-01-18', '2027-01-22')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('left in 2027: 3.')

  // The same requests, seen from January: the 5 days still waiting have left 3 in the current
  // year.
  await open({ suite, now: '2027-01-02T10:00:00' })
  await field('Leave type').selectOptions('11')
  await sees('3 days left, 5 waiting for approval')
  // What was taken in December goes off the old year's.
  await fill('11', '2026-12-29', '2026-12-30')
  // Two days in December come off the old year's 6, which leaves 4.
  await sees('4 days left after this')
  await sees('6 days left on 29 Dec, 1 waiting for approval')
  await expect.element(balance('Casual Leave')).toHaveTextContent('6 days on 29 Dec')
  await button('Leave card').click()
  // The card shows the new year, 8 - 5 = 3. The `s` flag lets the dot run across line breaks in
  // the button's text.
  await expect.element(button(/^CL Casual Leave/)).toHaveTextContent(/8 credited, 5 taken.*3 days/s)
  await expect.element(button(/^EL Earned Leave/)).toHaveTextContent(/21 credited, 0 taken.*21 days/s)
})

test('a request that lies half-filled over New Year counts with the balance of the new one', async () => {
  // The clock is set here and not through `open`, as it has to move past midnight while the form
  // stays open.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-31T16:30:00+05:30') })
  const { suite } = await open({ now: undefined })
  await keepSignedIn(suite)
  await expect.element(balance('Earned Leave')).toHaveTextContent('14 days')
  await fill('12', '2027-01-11', '2027-01-12')
  // The dates lie in January, so the new year's 21 days count and not the 14 shown now: 21 - 2 =
  // 19.
  await sees('19 days left after this')
  // Four days in minutes: from 31 December to 4 January.
  await comeBack(suite, 4 * 24 * 60)
  await sees('19 days left after this')
  // Without a first day the balance is that of today, which is now the new year's 21.
  await field('From').fill('')
  await expect.element(balance('Earned Leave')).toHaveTextContent('21 days')
  await expect.element(field('Remark')).toHaveValue("Sister's engagement - in Nashik")
})

test.each(['DEMO', 'NEXT'])(
  '%s: a tap on a balance chooses the type, and one date is a day off',
  async company => {
    const { suite } = await open({ company })
    await balance('Casual Leave').click()
    await expect.element(field('Leave type')).toHaveValue('11')
    await field('From').fill('2026-03-25')
    await expect.element(field('To')).toHaveValue('2026-03-25')
    // Until a last day is chosen, it follows the first one.
    await field('From').fill('2026-03-24')
    await expect.element(field('To')).toHaveValue('2026-03-24')
    // Then neither moves the other: a slip in one would cost days.
    await field('To').fill('2026-03-23')
    // The form reports the wrong order and leaves both dates as they are.
    await sees('The last day is before the first one.')
    await expect.element(field('From')).toHaveValue('2026-03-24')
    await field('From').fill('2026-03-27')
    await expect.element(field('To')).toHaveValue('2026-03-23')
    await field('To').fill('2026-03-27')
    await field('Remark').fill('A day off')
    await button('Submit request').click()
    await expect.element(sent).toBeVisible()
    expect(suite.last('applyLeave')).toMatchObject({
      StartDate: '27/03/2026',
      EndDate: '27/03/2026',
      NoOfDays: 1,
    })
  },
)

test('a compensatory off is taken against a day off that was worked, until a leave uses it', async () => {
  const worked = page.getByRole('checkbox', { name: /^Starts on Fri 1 Jan/ })
  const { suite } = await open({
    now: '2027-01-02T10:00:00',
    // Adds a punch on 1 January 2027 before the app loads, so that this day off counts as worked.
    prepare: suite =>
      punchesOf(suite.company('DEMO')).push({
        ...{ employee: 'E1001', type: 'PUNCHIN', time: Date.parse('2027-01-01T09:00:00') },
        ...{ latitude: 0, longitude: 0, address: '' },
      }),
  })
  await fill('14', '2027-01-12', '2027-01-12')
  await worked.click()
  await button('Submit request').click()
  await askAgain()
  await field('Leave type').selectOptions('14')
  // Waits for the list first; while it is still loading, the used day would be missing for the
  // wrong reason.
  await expect.element(page.getByRole('checkbox').first()).toBeVisible()
  await expect.element(worked).not.toBeInTheDocument()

  const company = suite.company('DEMO')
  // The newest request stands last. Cancelling it sets the worked day free, so it is offered again
  // when the app is next opened.
  decide(company, requestsOf(company).at(-1)!.id, { status: 'Cancelled', by: 'E1001' })
  await open({ suite, now: '2027-01-02T10:05:00' })
  await field('Leave type').selectOptions('14')
  await expect.element(worked).toBeVisible()
})
