/*
 * Drives the slip pages, the pay runs and the provident fund form in a browser, against a
 * simulated server suite and a fake device. Tests open the app at a route, sometimes alter or
 * break a reply, and act through visible labels and roles. They then check the shown text, the
 * requests that the suite recorded and the files that the device saved or opened. A reply set with
 * trouble serves one request, which is why a second try can succeed.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { hardware } from '#device/hardware'
import { signInByPassword } from '#features/account/login/ways'
import { navigate } from '#frame/pages'
import { readCompanyConfiguration } from '#session/company'
import { openApp } from '#tests/openApp'
import { told } from '#tests/taps'

const lines = page.getByRole('table', { name: 'Pay heads' })
const monthly = page.getByRole('region', { name: 'Monthly payslip' })
const cumulative = page.getByRole('region', { name: 'Cumulative payslip' })
/**
 * Passing a region as within is needed where two cards carry a button of the same name, such as
 * View or Delete.
 */
const press = (name: string, within: Pick<typeof page, 'getByRole'> = page) =>
  within.getByRole('button', { name }).click()
const choose = (label: string, choice: string) => page.getByLabelText(label).selectOptions(choice)

test("shows last month's lines, and saves and opens a slip with the same figures", async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'pay_slips' })
  await expect.element(page.getByText('Net pay, November')).toBeVisible()
  await expect
    .element(lines)
    .toHaveTextContent(
      /Earnings\s*₹93,600.*Basic pay\s*₹48,000.*Voluntary provident fund\s*₹2,400.*Net pay\s*₹72,/,
    )
  // The net pay is taken from the page and not written out here, so the check below proves that
  // screen and document agree. The document writes Rs where the page has ₹.
  const netPay = lines.element().querySelector('tfoot td')!.textContent!.replace('₹', 'Rs ')

  await press('November')
  await told('Payslip downloaded for 2026-2027-11', 'Open')
  // Comparing the JSON text fixes the order of the keys as well as their values.
  expect(JSON.stringify(suite.last('downloadPayslip'))).toBe(
    '{"FinYear":"2026-2027","TokenValue":"DEMO","FinMonth":"11","SubscriptionName":"DEMO","CombinationID":"0"}',
  )
  await expect.poll(() => fakeDevice.opened).toEqual(['file:///payslip-2026-2027-11-e1001-DEMO.pdf'])
  // The s flag lets the dot cross line breaks between the PDF header and the net pay.
  expect(await fakeDevice.saved[0]!.file.text()).toMatch(new RegExp(`^%PDF.*Net pay: ${netPay}`, 's'))

  const months = page.getByLabelText('Month')
  // The running year goes from its last finished month, November, back to April; the closed year
  // below starts with March.
  await expect.element(months).toHaveTextContent(/^\s*November\s*October.*April\s*$/)
  await choose('Financial Year', '2025-2026')
  await expect.element(months).toHaveTextContent(/^\s*March\s*February.*April\s*$/)
  await expect.element(lines).toHaveTextContent(/Basic pay\s*₹46,000/)
  // March is not over in 2026-2027, so going back to that year must fall to November and not keep
  // a month without a slip.
  await choose('Month', 'March')
  await choose('Financial Year', '2026-2027')
  await expect.element(page.getByText('Net pay, November')).toBeVisible()
})

// On 12 January 2027 no month of 2027 is over, so that year is passed over and 2026 is selected.
// Its months run from December down to January, unlike those of a year named by two numbers.
test('a year that is named by one number has its own months', async () => {
  const years = ['2027', '2026', '2025'].map(finYear => ({ finYear }))
  await openApp({
    as: 'E1001',
    route: 'pay_slips',
    now: '2027-01-12T10:00',
    prepare: suite => suite.alter('finNewMonth', () => years),
  })
  const months = page.getByLabelText('Month')
  await expect.element(months).toHaveTextContent(/^\s*December\s*November.*January\s*$/)
  await expect.element(page.getByLabelText('Financial Year')).toHaveValue('2026')
})

// With everything known, deductions are 8,360 + 12,277 = 20,637 and net pay is 93,600 − 20,637 =
// 72,963. Without the amount of the income tax, both sums turn into a dash while the earnings
// stay. Without its kind, the tax moves to Other, deductions show only 8,360, and net pay is
// unknown because nothing says whether to add or subtract. With no kinds at all, the lines stand
// without sums.
test.each([
  ['an amount', 'Amount', 'Income tax', /Earnings\s*₹93,600.*Deductions\s*–.*Income tax\s*–.*Net pay\s*–/],
  ['a kind', 'PayHeadType', 'Income tax', /Deductions\s*₹8,360.*Other\s*Income tax\s*₹12,277\s*Net pay\s*–/],
  ['any kind', 'PayHeadType', '', /^\s*Basic pay\s*₹48,000.*Income tax\s*₹12,277\s*$/],
])('without %s the sums that need it stay unknown', async (_, field, head, shown) => {
  await openApp({
    as: 'E1001',
    route: 'pay_slips',
    prepare: suite =>
      suite.alter('payslip_details', ({ Table1 }) => {
        for (const line of Table1) if (line.PAYHEADDESC.includes(head)) line[field] = null
      }),
  })
  await expect.element(lines).toHaveTextContent(shown)
})

// The two lines add up to 2,410.125 + 964.050 = 3,374.175. No deduction is left, so net pay equals
// the earnings.
test('a company that pays in dinars reads the thousandths that its server sends', async () => {
  settings.currency = { sign: 'KD', decimals: 3 }
  // The settings object is shared, so a currency left on it would reach the tests that follow.
  onTestFinished(() => void Reflect.deleteProperty(settings, 'currency'))
  await openApp({
    as: 'E1001',
    route: 'pay_slips',
    prepare: suite =>
      suite.alter('payslip_details', ({ Table1 }) => {
        const [pay, allowance] = Table1
        // The splice replaces the rows within the same array, so the reply is altered without
        // returning a new one.
        Table1.splice(0, Table1.length, { ...pay, Amount: '2410.125' }, { ...allowance, Amount: '964.050' })
      }),
  })
  await expect
    .element(lines)
    .toHaveTextContent(/KD\s3,374.175.*KD\s2,410.125.*KD\s964.050\s*Net pay\s*KD\s3,374.175/)
})

// January reaches back over the end of a calendar year and April over the end of a financial year.
// In April the new year has no finished month, so the page has to open on the year before.
test.each([
  ['2027-01-10', 'December'],
  ['2027-04-10', 'March'],
])('starts with the month before %s', async (day, month) => {
  await openApp({ as: 'E1001', route: 'pay_slips', now: `${day}T11:00:00+05:30` })
  await expect.element(page.getByText(`Net pay, ${month}`)).toBeVisible()
})

// On 10 February the last finished month is January, and the list ends at December, the month of
// joining. That month's basic pay covers only the days after joining.
test('who joined within the year has slips from that month on, the first one for a part of it', async () => {
  await openApp({ as: 'E1010', route: 'pay_slips', now: '2027-02-10T11:00:00+05:30' })
  await expect.element(page.getByLabelText('Month')).toHaveTextContent(/^\s*January\s*December\s*$/)
  await choose('Month', 'December')
  await expect.element(lines).toHaveTextContent(/Basic pay\s*₹7,452/)
})

// The bank's page keeps its download buttons but must not even ask for the lines. E1010, whose
// first slip is December's in the test above, has none yet at the suite's usual date, when
// November is the last finished month.
test('the bank shows no lines, and a newcomer has no slips', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'pay_slips' })
  await expect.element(page.getByRole('button', { name: 'April' })).toBeVisible()
  expect(suite.asked('payslip_details')).toEqual([])
  await openApp({ as: 'E1010', route: 'pay_slips' })
  await expect.element(page.getByText('No payslips yet')).toBeVisible()
})

test('says why a slip was not saved; an old iPhone only shows it', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'pay_slips' })
  fakeDevice.become('android')
  Object.assign(fakeDevice, { version: '12', maySaveFiles: false })
  // Storage access is settled before the server is asked, so the refusal leaves no downloadPayslip
  // request behind.
  await press('April')
  await told('Please provide external storage access to download file.', 'Ok')
  expect(suite.asked('downloadPayslip')).toEqual([])

  fakeDevice.maySaveFiles = true
  // Here the server does give an address, but fetching the file behind it fails. The next case
  // gets the file and fails at writing it, with a message of its own.
  suite.trouble('downloadPayslip', { reply: { Code: '1', Table1: '/suite/files/stored/gone.pdf' } })
  await press('April')
  await told('File download error')
  vi.spyOn(hardware, 'saveFile').mockRejectedValueOnce(new Error('Full'))
  await press('April')
  await told('Got File system Error, Please try again.')

  // On this device the slip is opened at its server address. The saved list is still empty at the
  // end, so none of the failed tries left a file either.
  fakeDevice.become('iOS')
  await press('April')
  await expect.poll(() => fakeDevice.opened).toEqual([expect.stringContaining('/suite/files/stored/')])
  expect(fakeDevice.saved).toEqual([])
})

// Follows two documents through their whole life: the monthly one belongs to a year and a month,
// the cumulative one to a year alone.
test('second generation: each document is saved, viewed and deleted by its year and month', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'pay_slips' })
  const download = (card: typeof monthly) => card.getByRole('button', { name: 'Download' })
  await expect
    .element(page.getByRole('region', { name: 'Employee' }))
    .toHaveTextContent(/Ms Priya Nair\s*E1001 · Joined on 3 Jun 2019/)
  await download(monthly).click()
  await told('Payslip downloaded for 2026-2027-11', 'Open')
  // Only the first cumulative request is refused; the same button then works on the second press.
  suite.trouble('get_cumulative_payslip', { refuse: 'No data found' })
  await download(cumulative).click()
  await told('Cumulative payslip not process for year 2026-2027')
  await download(cumulative).click()
  await told('cumulative-payslip-2026-2027-e1001-NEXT.pdf', 'Open')
  expect(suite.last('get_cumulative_payslip')).toMatchObject({
    EmployeeCode: 'null',
    TransType: 'CUMULATIVE',
  })
  // April to November are eight months, and 8 × 48,000 makes 3,84,000 in Indian grouping.
  expect(await fakeDevice.saved[1]!.file.text()).toContain('Basic pay: Rs 3,84,000')

  // October has no saved slip, so its card offers Download and no View. The cumulative card
  // ignores the month and stays saved until the year changes.
  await choose('Month', 'October')
  await expect.element(download(monthly)).toBeEnabled()
  await expect.element(monthly.getByRole('button', { name: /View/ })).not.toBeInTheDocument()
  await expect.element(download(cumulative)).toBeDisabled()
  await choose('Financial Year', '2025-2026')
  await expect.element(download(cumulative)).toBeEnabled()

  // Leaving the page and coming back shows that saved documents are found again, and that the page
  // starts once more at November.
  navigate('vpf')
  await expect.element(page.getByText('Present contribution')).toBeVisible()
  navigate('pay_slips')
  await press('View', monthly)
  // The two Open presses above already filled the first two places, so the slice leaves what View
  // opened.
  expect(fakeDevice.opened.slice(2)).toEqual(['file:///payslip-2026-2027-11-e1001-NEXT.pdf'])
  await press('Delete', monthly)
  await told('Payslip deleted')
  await expect.element(download(monthly)).toBeEnabled()
  // Deleting the monthly slip must leave the cumulative file alone.
  expect(fakeDevice.saved.map(({ name }) => name)).toEqual(['cumulative-payslip-2026-2027-e1001-NEXT.pdf'])

  await openApp({ as: 'E1001', company: 'NEXT', route: 'pay_slips' })
  await expect.element(download(cumulative)).toBeEnabled()
})

test('a proxy gets pay runs where the accounting service pays; the chosen run stays when the list comes again', async () => {
  // The app opens without a user here, because signing in as a proxy has to go through the login
  // itself.
  const { suite } = await openApp()
  await readCompanyConfiguration('NEXT')
  await signInByPassword({ company: 'NEXT', employee: 'M1001', password: 'demo', proxyFor: 'E1004' })
  await expect.poll(() => sessionVars.currentPage).toBe('home')
  // The failing check must not hide the runs that are already known; they show beside the failed
  // line.
  suite.trouble('aus_check_payroll_integration', { status: 500 })
  navigate('pay_slips')
  await expect.element(page.getByText('Net pay, November 2026')).toBeVisible()
  await choose('Pay-Runs', 'October 2026')
  await expect.element(lines).toHaveTextContent('Festival bonus')
  await press('Retry')
  // Retry repeats the check, and its success loads the runs a second time.
  await expect.poll(() => suite.asked('aus_get_payruns_xero')).toHaveLength(2)
  await expect.element(page.getByText('Net pay, October 2026')).toBeVisible()
  // One request is for the run shown first and one for the chosen run. The reloaded list keeps the
  // same choice, so the lines are not asked for again.
  expect(suite.asked('aus_get_payslip_details_xero').map(({ body }) => body.PayRunId)).toEqual([
    '2026-11-01',
    '2026-10-01',
  ])
  // Pay runs take the place of financial years and downloads, so neither may appear.
  expect(suite.asked('payslip_getfinyear')).toEqual([])
  await expect.element(page.getByRole('button', { name: 'Download' })).not.toBeInTheDocument()
})

test('proposes a contribution to the provident fund, never above 88 %', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'vpf' })
  const proposed = page.getByLabelText('Proposed contribution (%)')
  await expect.element(page.getByText('5 %')).toBeVisible()
  // Typing key by key goes through the field's own typing rules. If they dropped the dot, 8.5
  // would become 85, which is allowed; 89 is a whole number but above the limit. Neither may reach
  // the server.
  for (const wrong of ['8.5', '89']) {
    await proposed.fill('')
    await userEvent.type(proposed, wrong)
    await press('Update')
    await expect.element(page.getByText('Please enter a whole number from 0 to 88.')).toBeVisible()
  }
  expect(suite.asked('get_vpf_request_id')).toEqual([])

  await proposed.fill('12')
  // A reply without an id stops the request before update_vpf. The typed 12 stays in the field, so
  // Update can be pressed again at once.
  suite.trouble('get_vpf_request_id', { reply: { Code: 1, Table1: '[]' } })
  await press('Update')
  await told('Something went wrong')
  // The answer to the update is lost, yet the details read afterwards show 12 %, so it counts as
  // done. It must have been sent exactly once.
  suite.trouble('update_vpf', { isLost: true })
  await press('Update')
  await expect.element(page.getByRole('region', { name: 'Your request' })).toHaveTextContent('Proposed: 12 %')
  expect(suite.last('get_vpf_request_id')).toMatchObject({ TransCode: '', VPFRequestID: 0, IsDelete: 1 })
  expect(suite.asked('update_vpf')).toHaveLength(1)
})
