/*
 * Tries the approver's dialogs for attendance requests in a browser, against the suite's simulated
 * server. Tests open a request by its label, work the fields as a person would, and check what is
 * shown, what was posted or what the suite has stored. Replies set through suite.trouble must be
 * in place before the dialog reads them, which is what prepare is for.
 */
import { expect, test } from 'vitest'
import { type Locator, page, userEvent } from 'vitest/browser'
import { remarkFlagsOf } from '#suite/approvals/approvals'
import { requestsOf } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { openRequest } from '#tests/openRequest'
import { sees } from '#tests/taps'

/** For the card and for the details. */
const answering = (key: string, tables: object) => (suite: Suite) =>
  suite.trouble(key, { reply: { Code: 1, ...tables }, times: 2 })

/**
 * Returns a function, so that a row of the table can describe its edit before there is a dialog to
 * work on.
 */
const choose = (label: string, value: string) => (dialog: Locator) =>
  dialog.getByLabelText(label).selectOptions(value)
const fill = (label: string, value: string) => (dialog: Locator) => dialog.getByLabelText(label).fill(value)
/** Key by key, from the field's first part on. */
const type = (label: string, keys: string) => async (dialog: Locator) => {
  // The click near the left edge lands on the month, so that the keys 03272026 are taken as 03, 27
  // and 2026 and give 2026-03-27.
  await dialog.getByLabelText(label).click({ position: { x: 20, y: 35 } })
  await userEvent.keyboard(keys)
}

// In each row, sent is matched against the posted body and kept against the stored request. A row
// with asks expects a second dialog with that question; one without it, such as the correction,
// has to go through on the first press.
test.each([
  {
    request: 'Anita Joseph, Regularization, 13 March',
    title: 'Regularization',
    edit: fill('Out time', '19:00'),
    sent: { MgrIn: '08:55', MgrOut: '19:00' },
    kept: { inTime: '08:55', outTime: '19:00' },
  },
  {
    request: 'Imran Sheikh, Shift change, 20 March',
    title: 'Shift Change',
    edit: choose('Shift to approve', '4'),
    asks: 'Are you sure you want to approve the request?',
    sent: { ShiftId: 4 },
    kept: { shift: '4' },
  },
  {
    request: 'Farhan Qureshi, Extra time, 13 March',
    title: 'Extra Time',
    // Plain digits count as minutes here: 45 is posted as 00:45 and stored as the number 45.
    edit: (dialog: Locator) => dialog.getByLabelText('Time to grant').fill('45'),
    asks: 'Are you sure you want to approve the request?',
    sent: { RoundTime: '00:45' },
    kept: { minutes: 45 },
  },
  {
    request: 'Arjun Rao, Weekly-off swap, 22 February',
    title: 'Weekly Off',
    edit: type('New weekly off', '03272026'),
    sent: { XMLVariable1: '{"date":"2026-03-27"}', ShiftId: '' },
    kept: { newOff: '2026-03-27' },
  },
  {
    request: 'Lakshmi Iyer, Duty resumption, 13 to 19 February',
    title: 'Duty Resumption',
    asks: 'Are you sure you want to confirm the request?',
    sent: { XMLVariable1: '' },
    kept: {},
  },
])('$title: what the approver changes is what counts', async ({ request, title, edit, asks, sent, kept }) => {
  const { suite, dialog } = await openRequest(request, title)
  await expect.element(dialog.getByText('Mr Sanjay Kulkarni')).toBeVisible()
  await edit?.(dialog)
  await dialog.getByRole('button', { name: 'Approve' }).click()
  // The question has an Approve button of its own, so the click is limited to the dialog that
  // bears the question as its name.
  if (asks) await page.getByRole('dialog', { name: asks }).getByRole('button', { name: 'Approve' }).click()
  // The checks below read once and do not retry, so the dialog has to be gone before they run.
  await expect.element(dialog).not.toBeInTheDocument()
  const body = suite.last('approvals')
  expect(body).toMatchObject({ ApprovalStatus: '1', ...sent })
  const decided = requestsOf(suite.company('DEMO')).find(({ id }) => id === body.ID)
  expect(decided).toMatchObject({ status: 'Approved', details: kept })
})

test('an end on the next day is told before a correction is approved', async () => {
  const { dialog } = await openRequest('Anita Joseph, Regularization, 13 March', 'Regularization')
  // The times asked for are 08:55 to 18:10, which makes 09:15.
  await expect.element(dialog.getByText('09:15 Hrs')).toBeVisible()
  // The out time stays at 18:10, so the end falls on the next day: 3 hours up to midnight and
  // 18:10 after it make 21:10.
  await dialog.getByLabelText('In time').fill('21:00')
  await expect.element(dialog.getByText('21:10 Hrs, until the next day')).toBeVisible()
})

test('the hours of a short leave are those away, in the words of its form', async () => {
  // A row of this type is expected under the labels "Away from" and "Away until" instead of the
  // usual "In time" and "Out time".
  const row = { SubID: 1, Date: '23/03/2026', OutdoorType: 'Short Leave', Reason: 'Late coming' }
  const { dialog } = await openRequest('Arjun Rao, Outdoor duty', 'Outdoor duty', {
    prepare: answering('getOutdoordata', { Table1: [{ ...row, InTime: '09:00:00', OutTime: '11:00:00' }] }),
  })
  await expect.element(dialog.getByLabelText('Away from')).toHaveValue('09:00')
  await expect.element(dialog.getByLabelText('Away until')).toHaveValue('11:00')
})

test('extra time keeps to its range, and offers each shift once', async () => {
  const { dialog } = await openRequest('Farhan Qureshi, Extra time, 13 March', 'Extra Time')
  const shifts = [...dialog.getByLabelText('Shift').element().querySelectorAll('option')]
  // Comparing the whole sorted list fails on a repeated shift and on an extra empty entry alike,
  // whatever order the options come in.
  expect(shifts.map(({ label }) => label).sort()).toEqual([
    ...['First shift', 'General shift', 'Night shift', 'Second shift'],
  ])
  const time = dialog.getByLabelText('Time to grant')
  // 02:00 is the upper end of the range, and the end itself is still allowed.
  await time.fill('02:00')
  await expect.element(time).toHaveValue('02:00')
  await time.fill('201')
  await expect.element(time).toHaveValue('2:01')
  // The range is checked when the field is left, not at each key: 2:01 is past 02:00, so the field
  // returns to 01:30, the time asked for.
  await userEvent.tab()
  await expect.element(time).toHaveValue('01:30')
  await sees('Selected time should be in the range of 00:15 to 02:00 hrs.')
})

test('a weekly off moves within its limits, whatever the phone lets one pick', async () => {
  const { suite, dialog } = await openRequest('Arjun Rao, Weekly-off swap, 22 February', 'Weekly Off')
  // Filling sets the value outright, as a picker that ignores the limits would, so the dialog has
  // to check the date itself.
  await dialog.getByLabelText('New weekly off').fill('2027-03-27')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog.getByText(/^Please select a date from/)).toBeVisible()
  expect(suite.asked('approvals')).toHaveLength(0)
})

// MgrIn and MgrOut carry a time only if it was changed or the accepted days share it. With 08:30
// entered for all three days, the out times 11:00, 23:00 and 15:00 still differ, so MgrOut stays
// blank; with 24 March alone accepted, its own 23:00 goes along with the new 19:00.
test.each([
  { refused: [], shown: '6:00 am to 11:00 pm, 17:00 hours', MgrIn: '', MgrOut: '' },
  {
    refused: ['23 Mar', '25 Mar'],
    inTime: '19:00',
    shown: '7:00 pm to 11:00 pm, 04:00 hours',
    MgrIn: '19:00',
    MgrOut: '23:00',
  },
  { refused: [], inTime: '08:30', shown: '8:30 am to 11:00 pm, 14:30 hours', MgrIn: '08:30', MgrOut: '' },
])('each day shows the times that it gets: $shown', async ({ refused, inTime, shown, MgrIn, MgrOut }) => {
  const Table1 = [
    { SubID: 1, Date: '23/03/2026', InTime: '09:00:00', OutTime: '11:00:00', Remarks: null },
    { SubID: 2, Date: '24/03/2026', InTime: '06:00:00', OutTime: '23:00:00', Remarks: null },
    { SubID: 3, Date: '25/03/2026', InTime: '14:00:00', OutTime: '15:00:00', Remarks: null },
  ]
  const { suite, dialog } = await openRequest('Arjun Rao, Outdoor duty', 'Outdoor duty', {
    prepare(suite) {
      answering('getOutdoordata', { Table1 })(suite)
      remarkFlagsOf(suite.company('DEMO')).tnaApproverRemarks = [{ value: refused.length ? '1' : '0' }]
    },
  })
  // The three dots stand for the weekday. The text after them may go on to the times, so the same
  // helper finds a day and checks what its label tells.
  const day = (name: string) => dialog.getByRole('checkbox', { name: new RegExp(`^... ${name}`) })
  await expect.element(day('23 Mar 9:00 am to 11:00 am, 02:00 hours')).toBeChecked()
  // The days start at 09:00, 06:00 and 14:00, so there is no common time to show.
  await expect.element(dialog.getByLabelText('In time')).toHaveValue('')
  await expect.element(dialog.getByText('Landline: n/a')).toBeVisible()
  // The time comes first: the ticks that follow it count all the same.
  if (inTime) await dialog.getByLabelText('In time').fill(inTime)
  // The days start out ticked, so a click refuses one.
  for (const name of refused) await day(name).click()
  await expect.element(day(`24 Mar ${shown}`)).toBeChecked()
  suite.trouble('approvals', { reply: { Code: 1 } })
  await dialog.getByRole('button', { name: 'Approve' }).click()
  if (refused.length) {
    const question = page.getByRole('dialog').last()
    await expect.element(question).toHaveTextContent('Not accepted: Mon 23 Mar, Wed 25 Mar')
    await question.getByRole('button', { name: 'Approve' }).click()
  }
  await expect.element(dialog).not.toBeInTheDocument()
  // SubID 2 is 24 March, the accepted day; 1 and 3 are the refused ones. With nothing refused the
  // field is empty.
  const XMLVariable1 = refused.length ? '{"ids":"2","rid":"1,3"}' : ''
  expect(suite.last('approvals')).toMatchObject({ MgrIn, MgrOut, XMLVariable1 })
})

test('a weekly off is decided on while its shifts and limits fail, and has no limits without them', async () => {
  const { suite, dialog } = await openRequest('Arjun Rao, Weekly-off swap, 22 February', 'Weekly Off', {
    prepare: suite => suite.trouble('get_weeklyoff_details_old', { status: 500 }),
  })
  await expect.element(dialog.getByRole('alert')).toHaveTextContent('did not load')
  // The failed load must not block a decision.
  await expect.element(dialog.getByRole('button', { name: 'Reject' })).toBeEnabled()
  answering('get_weeklyoff_details_old', { Table2: '[{"ShiftId":1,"ShiftName":"General"}]' })(suite)
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect.element(dialog.getByLabelText('Shift')).toHaveValue('1')
  // The test before this one has the same date refused; this reply brings shifts but no limits, so
  // it passes.
  await dialog.getByLabelText('New weekly off').fill('2027-03-27')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approvals')).toMatchObject({
    SubModuleCode: 'WoChange',
    XMLVariable1: '{"date":"2027-03-27"}',
  })
})

test('extra time without a range or punches takes any time', async () => {
  const { dialog } = await openRequest('Farhan Qureshi, Extra time, 13 March', 'Extra Time', {
    prepare: answering('get_extra_time_details', {
      Table1: [
        { ActualIn: '00:00:00', ActualOut: '00:00:00', TotalRoundTime: '01:30', ETRoundOffLowerHigher: 0 },
      ],
    }),
  })
  // The 0 binds the time to the range, but without MinTime and MaxTime the range runs from 00:00
  // to 23:59, so 05:00 stands.
  await dialog.getByLabelText('Time to grant').fill('05:00')
  await expect.element(dialog.getByLabelText('Time to grant')).toHaveValue('05:00')
  // Punches of 00:00:00 count as none, and the line for them is left out.
  await expect.element(dialog).not.toHaveTextContent('Punched')
})

test("a return to duty asks for its document with the leave's type", async () => {
  const { suite, dialog } = await openRequest(
    'Lakshmi Iyer, Duty resumption, 13 to 19 February',
    'Duty Resumption',
    {
      prepare: answering('getDutyResumptionByUserRequest', {
        Table1: [{ LeaveSubTypeID: 12, FileName: 'Ticket.pdf' }],
      }),
    },
  )
  await dialog.getByRole('button', { name: 'Ticket.pdf, Download' }).click()
  // The click does not wait for the request it sets off, hence the polling.
  await expect.poll(() => suite.last('downloadAttachment')).toMatchObject({ LeaveSubTypeID: 12 })
})
