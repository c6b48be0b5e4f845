import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import { yearOf } from '#suite/pay/investments/years'
import { comeBack, keepSignedIn, startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'

const panel = page.getByRole('tabpanel')
const popup = page.getByRole('dialog')
/**
 * Present only while a comparison is on the page, so its absence can be tested too.
 */
const compared = page.getByRole('region', { name: 'Tax under both regimes' })
const press = (name: string | RegExp) => page.getByRole('button', { name }).click()
const open = (name: string) => page.getByRole('tab', { name }).click()

// DEMO is answered by the micro-services and NEXT by the core web service, as the keys in the next
// test show. The same expectations for both prove that the two kinds of reply end in the same
// tabs.
test.each(['DEMO', 'NEXT'])('%s: the four tabs follow the year', async company => {
  await openApp({ as: 'E1004', company, route: 'tax' })
  // 11,47,200 less the exemptions of 50,000 is 10,97,200.
  await expect.element(panel).toHaveTextContent(/Gross salary\s*₹11,47,200.*Taxable income\s*₹10,97,200/)
  await press('Show as graph')
  await expect.element(page.getByRole('img', { name: 'Tax, ₹1,47,326' })).toBeVisible()
  await press('Show as table')
  // Of the tax of 1,47,326, what was deducted so far is 98,216, which leaves 49,110.
  await expect.element(panel).toHaveTextContent(/Still to pay\s*₹49,110/)

  await open('Salary')
  // The latest month is open at first, so there is none to go on to.
  await expect.element(page.getByRole('button', { name: 'Next month' })).toBeDisabled()
  await press('Previous month')
  await expect.element(panel).toHaveTextContent(/October 2026.*BONUS\s*₹24,000/)
  await press('Terminology')
  await expect.element(popup).toHaveTextContent(/BASIC\s*Basic pay.*BONUS\s*Festival bonus/)
  await press('Ok')
  await page.getByLabelText('Financial Year').selectOptions('2025-2026')
  // October 2026, chosen above, is not a month of 2025-2026, so the view falls back to the last
  // month of that year.
  await expect.element(panel).toHaveTextContent(/March 2026.*BASIC\s*₹46,000/)

  await open('Exemption')
  await expect.element(panel).toHaveTextContent(/Standard deduction\s*₹50,000/)
  await open('Tax')
  // The year chosen on the Salary tab holds for the tabs that are opened after it.
  await expect.element(panel).toHaveTextContent(/Taxable income\s*₹10,49,400.*Surcharge\s*–/)
})

// The last two columns are an empty reply and an odd one. Empty means code 1 without a row. Odd
// means a code that is neither 0 nor 1: DEMO sends 2, NEXT sends none.
test.each([
  ['DEMO', 'salary_summary_new', { code: 1, data: {} }, { code: 2 }],
  ['NEXT', 'salary_summary_old', { Code: 1, Table1: '[]' }, {}],
])('%s: tells a refused, an empty and a failed summary apart', async (company, key, empty, odd) => {
  const { suite } = await openApp({
    as: 'E1001',
    company,
    route: 'tax',
    prepare: suite => suite.trouble(key, { refuse: 'Not computed yet' }),
  })
  // A refusal is told in a dialog over the page, with the server's own reason.
  await expect
    .element(page.getByRole('alertdialog'))
    .toHaveTextContent(/Unable to get the data\s*Not computed yet/)
  await press('Ok')
  suite.trouble(key, { reply: odd })
  // Summary is already the open tab; pressing it again loads it anew, which fetches the odd reply.
  await open('Summary')
  await expect.element(panel).toHaveTextContent('This did not load')
  suite.trouble(key, { reply: empty })
  await press('Retry')
  // Code 1 without a row is a good answer, so the tab says that the year is empty and no longer
  // offers a failure.
  await expect.element(panel).toHaveTextContent('Nothing for this year')
})

test('a newcomer has neither a computation nor a history', async () => {
  await openApp({ as: 'E1010', route: 'tax' })
  await expect.element(page.getByText('No tax computation yet')).toBeVisible()
  await page.getByRole('link', { name: 'Compare the tax regimes Simulator and earlier choices' }).click()
  // Without entries the History row tells a message instead of opening an empty table.
  await press(/^History/)
  await expect.element(page.getByText('Tax simulator history data not available.')).toBeVisible()
})

test('compares the regimes, and submits one after the self-declaration', async () => {
  const { suite } = await openApp({ as: 'E1005', route: 'taxSimulator' })
  const submit = page.getByRole('button', { name: 'Submit regime' })
  await expect
    .element(page.getByRole('region', { name: 'Employee' }))
    .toHaveTextContent(/Lakshmi Iyer.*Grade\s*No Data/)
  await page.getByLabelText(/^Other income/).fill('150000')
  await press('Calculate tax')
  // 1,94,126 under the old regime less 23,088 under the new one is the 1,71,038 saved.
  await expect
    .element(compared)
    .toHaveTextContent(/new regime saves you\s*₹1,71,038.*Total tax\s*₹1,94,126\s*₹23,088/)
  await page.getByLabelText(/^Other income/).fill('5')
  // The comparison is shown only while the data set equals the one it was calculated from, so one
  // changed figure takes it away.
  await expect.element(compared).not.toBeInTheDocument()

  await page.getByRole('radio', { name: 'New regime' }).click()
  await press(/^Self-declaration/)
  // Closing the popup gives no `true`, so the declaration does not count as accepted and the
  // button stays disabled.
  await popup.getByRole('button', { name: 'Close' }).click()
  await expect.element(submit).toBeDisabled()
  await press(/^Self-declaration/)
  await popup.getByRole('button', { name: 'Accept' }).click()
  await submit.click()
  await expect
    .element(page.getByRole('radio', { name: /^New regime Your present regime, submitted on 26.Dec.2026$/ }))
    .toBeChecked()
  // Submitting resets the form with the regime alone. The acceptance is gone, and another
  // submission needs the self-declaration again.
  await expect.element(submit).toBeDisabled()
  expect(suite.asked('submitTaxRegime')).toHaveLength(1)

  navigate('tax')
  await expect.element(panel).toHaveTextContent('New regime')
  await page.getByRole('link', { name: 'Compare the tax regimes Simulator and earlier choices' }).click()
  await press(/^History/)
  // The new submission stands above the earlier one of 1 April.
  await expect.element(popup).toHaveTextContent(/New regime\s*Today\s*Old regime\s*1 Apr/)
})

test("a previous employer's pay is taxed with the present one's, as its proof says", async () => {
  const { suite } = await openApp({
    as: 'E1004',
    route: 'tax',
    prepare(suite) {
      const company = suite.company('DEMO')
      const year = yearOf(company, personOf(company, 'E1004'))
      // The first of the three amounts is the pay that the summary shows below as other income,
      // 3,60,000.
      const proof = {
        ProofEntryId: 1,
        InvestmentTypeId: 41,
        PreviousEmployerAmounts: '360000,2500,12000',
        File_Path: 'investment-receipt.pdf',
      }
      year.batches.push({
        BatchNo: 'B-1',
        History: [{ Status: 'Submitted', Date: '20/12/2026', Remark: null }],
        Entries: [proof],
      })
    },
  })
  await expect.element(panel).toHaveTextContent(/Other income\s*₹3,60,000/)
  // The same `suite` is handed on, so the second app finds the batch that was added for the first.
  await openApp({ suite, as: 'E1004', route: 'investmentDashboard' })
  await expect
    .element(page.getByRole('button', { name: /^Previous employer/ }))
    .toHaveTextContent('Proofs sent ₹3,60,000')
})

test('what a house property earns is taxed, and is no loss in the simulator', async () => {
  await openApp({
    as: 'E1004',
    route: 'tax',
    prepare(suite) {
      const company = suite.company('DEMO')
      // 11,47,200 and 1,53,000 less 50,000 make the taxable income of 12,50,200 expected below.
      yearOf(company, personOf(company, 'E1004')).amounts[73] = 153_000
    },
  })
  await expect
    .element(panel)
    .toHaveTextContent(
      /Gross salary\s*₹11,47,200\s*Other income\s*₹1,53,000\s*Exemptions\s*₹50,000\s*Taxable income\s*₹12,50,200/,
    )
  await open('Tax')
  await expect.element(panel).toHaveTextContent(/Income from house property\s*₹1,53,000/)
  navigate('taxSimulator')
  await expect.element(page.getByLabelText(/^Other income/)).toHaveValue('153000')
  // The simulator has one field for other income and one for a loss. A gain belongs in the first
  // and must not turn up in the second.
  await expect.element(page.getByLabelText('Loss from house property')).toHaveValue('')
})

test('figures that were entered for one year are not sent for the next', async () => {
  // Only `Date` is faked, so timers still run and the page can load. The clock starts on the last
  // afternoon of the financial year.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-03-31T16:30:00+05:30') })
  const { suite } = await openApp({ as: 'E1005', route: 'taxSimulator' })
  await keepSignedIn(suite, 'E1005')
  const income = page.getByLabelText(/^Other income/)
  await expect.element(income).toBeVisible()
  // Read before typing, to have the server's figure to compare with afterwards.
  const known = (income.element() as HTMLInputElement).value
  await income.fill('100000')
  await page.getByRole('radio', { name: 'New regime' }).click()
  // 16 * 60 minutes after 16:30 is 08:30 on 1 April. The next update of the page sees another
  // financial year, drops what was typed and chosen, and loads the simulation anew.
  await comeBack(suite, 16 * 60)
  await expect.element(income).toHaveValue(known)
  await expect.element(page.getByRole('radio', { name: 'New regime' })).not.toBeChecked()
})

test('nor do they come back on 1 April, where the phone has ended the app meanwhile', async () => {
  const opened = { as: 'E1005', route: 'taxSimulator' } as const
  await openApp({ ...opened, now: '2027-03-31T16:30:00+05:30' })
  const income = page.getByLabelText(/^Other income/)
  await income.fill('100123')
  // Ten minutes later it is still the same year, so the figure must come back. Without this step
  // the last expectation would also pass if nothing were ever kept.
  await startAgain({ ...opened, now: '2027-03-31T16:40:00+05:30' })
  await expect.element(income).toHaveValue('100123')
  // The name under which the page's entries are kept holds the financial year, so on 1 April the
  // old ones are not found.
  await startAgain({ ...opened, now: '2027-04-01T09:00:00+05:30' })
  await expect.element(income).toBeVisible()
  await expect.element(income).not.toHaveValue('100123')
})

test('each field goes into the data set, a shown one only from the second page, which keeps what was typed', async () => {
  // Two fields share the id OtherIncome, so typing into one must leave the other alone. The null
  // becomes an empty text and the number 7 the text '7'.
  const fields = [
    { controlId: 'Grade', label: 'Grade pay', value: 'A&B <1>', isEditable: false },
    { controlId: 'OtherIncome', label: 'Interest', value: null, isEditable: true },
    { controlId: 'OtherIncome', label: 'Dividends', value: 7, isEditable: true },
  ]
  const { suite } = await openApp({
    as: 'E1005',
    route: 'taxSimulator',
    prepare: suite => suite.alter('getTaxSimulator', data => ({ ...data, fields })),
  })
  const dataSet = (grade: string, interest: string) =>
    `<NewDataSet><TaxSimulator><Grade>${grade}</Grade><OtherIncome>${interest}</OtherIncome><OtherIncome>7</OtherIncome></TaxSimulator></NewDataSet>`
  await press('Calculate tax')
  await expect.element(compared).toBeVisible()
  // Grade is only shown, so this page sends it empty. The other page, below, sends its value with
  // the XML characters escaped.
  expect(suite.last('calculatTax').XmlVariable).toBe(dataSet('', ''))

  // Without figures the result's page leads to the simulator.
  navigate('openCalculateTaxPage')
  await expect
    .element(page.getByRole('button', { name: 'History The regimes that you have submitted' }))
    .toBeVisible()
  await page.getByLabelText('Interest').fill('900')
  await page.getByRole('radio', { name: 'New regime' }).click()
  await press('Calculate tax')
  await expect.element(compared).toBeVisible()
  expect(suite.last('calculatTax').XmlVariable).toBe(dataSet('A&amp;B &lt;1&gt;', '900'))
  await press('Choose a regime')
  // The result has a page of its own here, so the figures and the regime have to outlast the way
  // there and back.
  await expect.element(page.getByLabelText('Interest')).toHaveValue('900')
  await expect.element(page.getByRole('radio', { name: 'New regime' })).toBeChecked()
})
