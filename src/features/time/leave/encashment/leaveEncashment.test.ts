/*
 * Drives the page in a browser against a simulated server, the suite, which can refuse, delay or
 * lose answers and whose data a test can change behind the page. The first two tests follow an
 * application from calculation to history, the next three an approver's decisions, and the last
 * one checks the ordinals. Steps build on the ones before them, so their order within a test
 * matters.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { leaveTypes } from '#features/time/attendance/store'
import { navigate } from '#frame/pages'
import { addRequest, decide, requestsOf } from '#suite/requests'
import { requests } from '#suite/time/encashment'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { pressInCard } from '#tests/scrollTo'
import { button, field, sees, told } from '#tests/taps'
import { ordinalDate } from './ordinalDate'

const declaration = page.getByRole('checkbox')

test('pays out leave for the days that were calculated and declared', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'leaveEncashment' })
  await expect.element(page.getByText('Yearly, 6 days')).toBeVisible()
  const before = (await leaveTypes()).find(({ leaveType }) => leaveType === 'Earned Leave')!.baLance!
  await button('Apply Leave Encashment').click()
  await field('Kind of encashment').selectOptions('VRS')
  // The kind's message has to be closed before the fields for that kind appear.
  await button('Ok').click()
  await field('Sanction number').fill('HR/12')
  // Days are whole: 5.5 is not calculated, and the focus goes back to the field.
  await field('Number of days').fill('5.5')
  await button('Calculate').click()
  await sees('Please enter a whole number')
  await expect.element(field('Number of days')).toHaveFocus()
  await field('Number of days').fill('7')
  await button('Calculate').click()
  await declaration.click()
  await expect.element(button('Submit')).toBeEnabled()

  // Editing the days throws away the amount for 7, and the submit button with it.
  await field('Number of days').fill('5')
  await expect.element(button('Submit')).not.toBeInTheDocument()
  // A refused calculation must not bring an earlier amount back.
  suite.trouble('getSalaryDetails', { refuse: 'The salary is being revised.' })
  await button('Calculate').click()
  await expect.element(page.getByText('The salary is being revised.')).toBeVisible()
  await button('Ok').click()
  await expect.element(button('Submit')).not.toBeInTheDocument()

  await button('Calculate').click()
  // The declaration given for 7 days does not count for 5, so the button starts disabled.
  await expect.element(button('Submit')).toBeDisabled()
  await declaration.click()
  suite.trouble('getSubmit', { refuse: 'The payroll is being closed.' })
  await button('Submit').click()
  await told('The payroll is being closed.')
  // Leaves the page after the refusal and returns: the fields are kept but the amount is not, so
  // it is calculated and declared again.
  location.hash = 'holiday_list'
  await sees('Gudi Padwa')
  location.hash = 'leaveEncashment'
  await button('Apply Leave Encashment').click()
  await expect.element(field('Sanction number')).toHaveValue('HR/12')
  await button('Calculate').click()
  await declaration.click()
  suite.expireTokens()
  await button('Submit').click()
  await button('Ok').click()
  await expect.element(page.getByText('VRS, 5 days')).toBeVisible()
  // The request carries the kind's code, while the history above shows its name.
  expect(suite.last('getSubmit')).toMatchObject({ noOfDays: 5, sanctionNo: 'HR/12', typeEncash: 'V' })
  expect(await leaveTypes()).toContainEqual(
    expect.objectContaining({ leaveType: 'Earned Leave', baLance: before - 5 }),
  )
})

// Each row says whether the application reached the server, how many others come in meanwhile, and
// which message and button the user gets.
test.each([
  ['has arrived', true, 0, 'Your request has been sent.', 'Ok'],
  ['has not arrived', false, 0, 'It has not arrived. Please try again.', 'Cancel'],
  ['may be another one', false, 1, /know yet whether it has arrived/, 'Ok'],
])(
  'without an answer the history tells that an application %s',
  async (_, isThere, others, message, answer) => {
    const { suite } = await openApp({
      as: 'E1001',
      route: 'leaveEncashment',
      // Without transaction ids, a row of the history can be recognised only by what else it
      // holds, such as its kind, days and amount.
      prepare: suite =>
        suite.alter('getLeaveEncashmentHistory', rows =>
          rows.map((row: object) => ({ ...row, transactionID: undefined })),
        ),
    })
    await sees('Yearly, 6 days')
    await button('Apply Leave Encashment').click()
    await field('Kind of encashment').selectOptions('VRS')
    await button('Ok').click()
    await field('Sanction number').fill('HR/12')
    await field('Number of days').fill('5')
    await button('Calculate').click()
    await declaration.click()
    // Holds the answer back, so that the data can change before it. With isLost the application is
    // saved but its answer never reaches the page; with 504 it is not saved.
    const release = suite.hold('getSubmit', isThere ? { isLost: true } : { status: 504 })
    await button('Submit').click()
    await expect.poll(() => suite.held).toBe(1)
    const company = suite.company('DEMO')
    // Another new row with the same 5 days leaves it open whether the user's own application has
    // arrived.
    if (others) addRequest(company, { ...requests(company)[0]!, days: 5 })
    release()
    await told(message, answer)
    await untilCalm(suite)
    await expect.poll(() => page.getByText('VRS, 5 days').elements()).toHaveLength(Number(isThere))
    location.hash = 'holiday_list'
    await sees('Gudi Padwa')
    location.hash = 'leaveEncashment'
    await button('Apply Leave Encashment').click()
    await expect.element(field('Kind of encashment')).toBeVisible()
    // The days field needs a chosen kind. A form that was sent has been emptied and shows none;
    // one that was not sent comes back with its kind.
    await expect.poll(() => field('Number of days').elements().length).toBe(Number(!isThere))
  },
)

test('an approver rejects with a remark, which a refusal does not lose', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'leaveEncashment/decide' })
  await button('Reject').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await expect.element(dialog.getByText('Please enter a remark')).toBeVisible()
  await dialog.getByLabelText('Remark').fill('Only once a year')
  suite.trouble('getApproveReject', { refuse: 'The payroll is being closed.' })
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await told('The payroll is being closed.')
  suite.trouble('getApproveReject', { status: 504 })
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await sees('It has not arrived. Please try again.')
  // This time the decision gets through and only its answer is lost, so the list no longer holds
  // the request.
  suite.trouble('getApproveReject', { isLost: true })
  await button('Retry').click()
  await expect.element(page.getByText('Nothing to decide')).toBeVisible()
  expect(suite.last('getApproveReject')).toMatchObject({ approveReject: '', remark: 'Only once a year' })
})

test('the request that an approver comes from stands on top', async () => {
  const { suite } = await openApp({ as: 'M1001' })
  const company = suite.company('DEMO')
  // Copies the latest encashment request for another employee, applied one later. Each of the two
  // is then opened from the approvals in turn, and the opened one has to come first, so a fixed
  // order of the list could not pass.
  const { id, applied, ...other } = requestsOf(company).findLast(
    ({ subModule }) => subModule === 'LeaveEncashment',
  )!
  addRequest(company, { ...other, applied: applied + 1, employee: 'E1001' })
  navigate('approvals')
  for (const name of ['Priya Nair', 'Vikram Shetty']) {
    await pressInCard(`${name}, Leave encashment`, 'Approve')
    await expect.element(page.getByRole('article').first()).toHaveTextContent(name)
    await expect.element(page.getByRole('article').nth(1)).toHaveTextContent('₹12,800')
    history.back()
  }
})

test('what a colleague has decided leaves the list once that is told', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'leaveEncashment/decide' })
  await expect.element(button('Approve')).toBeVisible()
  const company = suite.company('DEMO')
  const { id } = requestsOf(company).findLast(({ subModule }) => subModule === 'LeaveEncashment')!
  // Decided while the page still shows the card, so the approval below is refused.
  decide(company, id, { status: 'Rejected', by: 'M1001' })
  await button('Approve').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  await told('This request has been decided already.')
  await expect.element(page.getByText('Nothing to decide')).toBeVisible()
})

// 11 keeps "th" although it ends in 1, unlike 21.
test.each([
  ['2024-03-21', '21st Mar 2024'],
  ['2023-12-02', '2nd Dec 2023'],
  ['2024-01-11', '11th Jan 2024'],
  ['2024-04-23', '23rd Apr 2024'],
])('%s reads %s', (text, read) => {
  expect(ordinalDate(text)).toBe(read)
})
