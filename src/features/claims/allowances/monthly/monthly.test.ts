import { describe, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { addRequest } from '#suite/requests'
import type { Suite } from '#suite/suite'
import {
  acceptDisclaimers,
  box,
  download,
  onClaim,
  openType,
  part,
  savedAs,
  sentClaim,
  startAllowance,
  upload,
} from '#tests/allowanceWalks'
import { untilCalm } from '#tests/calm'
import { fill, told } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, field, sees } from '#tests/taps'

const threeInOne = '3-in-1 Allowance'
const fiveInOne = '5-in-1 Allowance'
const monthList = 'Claim for the month of'

const choose = (month: string) => fill({ [monthList]: `${month} 2026` })
const total = (text: string) =>
  expect
    .element(page.getByRole('status', { name: 'Total Amount Payable' }))
    .toHaveTextContent(new RegExp(`${text}$`))
const row = (name: string) => page.getByRole('group', { name })
const inDialog = (name: string) => page.getByRole('dialog').getByRole('button', { name })
const events = (suite: Suite) => JSON.stringify(suite.asked('webAnalytics'))

async function tick(...names: string[]) {
  for (const name of names) await box(name).click()
}

async function declare() {
  await expect.element(inDialog('Ok')).toBeDisabled()
  await box(/^I declare/).click()
  await inDialog('Ok').click()
}

/** November has a day of fever already. */
const november = { LMS: ['2026-11-17', '2026-11-17'], WFH: ['2026-11-18', '2026-11-20'] }

async function start(type: string, month: string, { as = 'E1001', away = november as object } = {}) {
  const prepare = (suite: Suite) => {
    for (const [kind, [from, to]] of Object.entries(away)) {
      const request = {
        employee: as,
        module: kind === 'LMS' ? kind : 'TNA',
        subModule: kind,
        from,
        to,
        applied: 0,
        details: {},
      }
      addRequest(suite.company('AMBRA'), { ...request, status: 'Approved' })
    }
  }
  const app = await startAllowance(type, { as, prepare })
  await choose(month)
  return app
}

test('a 3-in-1 claim at a higher scale reaches the manager, and can be read', async () => {
  const { suite } = await start(threeInOne, 'November')
  await expect.element(part('Vehicle Details')).toHaveTextContent('MH12 QR 7315')
  await expect.element(part('This month')).toHaveTextContent(/Leave:\s*2.*₹95.41/s)
  await tick('Newspaper and magazine', 'Entertainment', 'Conveyance', 'Mobile expense')
  await total('₹4,826')

  await tick('Claiming at higher scale', 'Working as')
  await told(/please ensure that Claiming at higher scale is unchecked/)
  await expect.element(box('Working as')).not.toBeChecked()
  await sees('The mobile expense cannot be claimed at a higher scale.')
  await expect.element(button('Apply')).toBeDisabled()
  await acceptDisclaimers()
  await button('Apply').click()
  await sees('Please select a post.')
  await fill({ Post: 'Scale II', 'No. Of Days': '10' })
  await fill({ 'No. Of Days': '29' })
  await told(/exceeding no. of days in month/)
  await expect.element(field('No. Of Days')).toHaveValue('10')
  await expect.element(field('Litres')).toBeDisabled()
  await total('₹5,131')
  await fill({ 'Newspaper and magazine amount': '350.99' })
  await button('Apply').click()
  await sees('The most that can be claimed is ₹350.')
  await fill({ 'Newspaper and magazine amount': '250.50' })
  await total('₹5,031.50')

  await button('Apply').click()
  await inDialog('Ok').click()
  await inDialog('Close').click()
  expect(suite.asked('get_claim_request_id')).toEqual([])
  await button('Apply').click()
  await sees(/your immediate controller/)
  await inDialog('Ok').click()
  await declare()
  await savedAs(/has been submitted/)
  const sent = (ClaimSubTypeID: string, amount: string) => ({
    ClaimSubTypeID,
    ClaimDate: '11/01/2026',
    BillNo: '',
    BillAmount: amount,
    ClaimAmount: amount,
  })
  expect(sentClaim(suite, 'save_apply_3in1_claim').rows).toEqual([
    sent('31', '250.50'),
    sent('32', '583'),
    sent('33', '4198'),
  ])

  await openType(threeInOne)
  await expect.element(field(monthList)).toHaveTextContent('October 2026')
  await expect.element(field(monthList)).not.toHaveTextContent('November')
  await button('View Reimbursement').click()
  await expect
    .element(page.getByRole('button', { name: /3-in-1 Allowance November 2026/ }))
    .toHaveTextContent('₹5,031.50')
  await inDialog('Close').click()
  await expect.poll(() => suite.asked('claim_get_sub_type_ms_v2').length).toBe(3)

  backButtonHandler()
  await onClaim('3-in-1 Allowance 5001', 'Details')
  await expect.element(page.getByRole('heading', { name: 'View Expense' })).toBeVisible()
  await expect
    .element(page.getByRole('main'))
    .toHaveTextContent(/November 2026.*Scale II.*44 litres.*₹5,031.50/s)
  await expect.element(box(/^I will repay/)).toBeChecked()
  await expect.element(box(/^I will repay/)).toBeDisabled()
  await expect.element(button('Apply')).not.toBeInTheDocument()

  await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals', suite })
  await sees('3-in-1 Allowance claim, Nov 2026, ₹5,031.50')
})

test('a claim whose answer got lost counts as sent', async () => {
  const { suite } = await start(threeInOne, 'November')
  await tick('Entertainment')
  await acceptDisclaimers()
  suite.trouble('save_apply_3in1_claim', { isLost: true })
  await button('Apply').click()
  await declare()
  await told('Your claim has been saved.')
  expect(suite.asked('save_apply_3in1_claim')).toHaveLength(1)
})

test('"Working as" raises the whole month, and only the latest answer counts', async () => {
  const { suite } = await start(threeInOne, 'November')
  await tick('Entertainment', 'Working as')
  const release = suite.hold('get3in1Eligibility_v2')
  await fill({ 'Post held': 'Scale II' })
  await fill({ 'Post held': 'Scale III' })
  await total('₹1,000')
  release()
  await untilCalm(suite)
  await total('₹1,000')
  await tick('Working as')
  await total('₹500')
})

test('changed litres are counted whole and say so, and an amount above the eligibility keeps the form', async () => {
  const { suite } = await start(threeInOne, 'November', { as: 'E1007' })
  await acceptDisclaimers()
  await button('Apply').click()
  await sees('Please select at least one sub-type.')
  await tick('Conveyance')
  await fill({ 'Rate per litre': '120' })
  await button('Apply').click()
  await declare()
  await told('Conveyance is above your eligibility for the month.')
  await fill({ Litres: '12.5', 'Rate per litre': '95.41' })
  await sees('Counts as 13')
  await total('₹1,240')
  await button('Apply').click()
  await declare()
  await savedAs(/has been submitted/)
  expect(sentClaim(suite, 'save_apply_3in1_claim').rows).toMatchObject([
    { ClaimSubTypeID: '33', ClaimAmount: '1240' },
  ])
  expect(suite.last('getLiaisonPercentage')).toEqual({ date: '2026-11-01', claimTypeID: 151 })
  expect(suite.last('getFuelRate')).toMatchObject({ claimTypeId: '151', date: '11/01/2026' })
  expect(suite.asked('getVehicleDetail_v2')).toEqual([])
})

describe.each([threeInOne, fiveInOne])('%s', type => {
  test.each(['E1001', 'E1007'])('without a fuel rate %s cannot apply for conveyance', async as => {
    await start(type, 'September', { as })
    if (type === threeInOne) await told(/fuel rate is not set up/)
    await tick('Entertainment', 'Conveyance')
    if (type === fiveInOne) await told(/fuel rate is not set up/)
    await acceptDisclaimers()
    await expect.poll(() => page.getByRole('checkbox', { checked: true }).all().length).toBe(5)
    await expect.element(button('Apply')).toBeDisabled()
    await tick('Conveyance')
    await expect.element(button('Apply')).toBeEnabled()
  })

  test.each([
    ['E1009', 'new', /Leave:\s*2(?!.*Liaison)/s],
    ['E1011', 'old', /Liaison Officer\s*Yes/],
  ])('%s (%s) has no vehicle, and claims conveyance as an amount', async (as, _, month) => {
    await start(type, 'November', { as })
    await expect.element(part('Vehicle Details')).toHaveTextContent('No Vehicle')
    await expect.element(part('This month')).toHaveTextContent(month)
    await tick('Conveyance')
    await expect.element(field('Conveyance amount')).toHaveValue('1000')
    await expect.element(box('Mobile expense')).not.toBeInTheDocument()
  })

  test('who goes on by keyboard while the month comes gets to its first field, and not out of the form', async () => {
    const { suite } = await startAllowance(type)
    const answer = suite.hold('getVehicleDetail_v2')
    await expect.element(field(monthList)).toBeVisible()
    field(monthList).element().focus()
    await userEvent.keyboard('{ArrowDown}{Tab}{Tab} {Tab} ')
    answer()
    await expect.element(page.getByRole('main').getByRole('checkbox').first()).toHaveFocus()
    await expect.element(field(monthList)).not.toHaveValue('')
  })

  test('a vehicle of which only the fuel rate is known goes by litres', async () => {
    const { suite } = await startAllowance(type)
    suite.alter('getVehicleDetail_v2', ({ vehicleDetail, ...others }) => others)
    await choose('August')
    await tick('Conveyance')
    await total('₹4,293')
    await expect.element(part('Vehicle Details')).not.toBeInTheDocument()
  })

  test('a month of leave closes conveyance, and the next month starts afresh', async () => {
    await start(type, 'October', { away: { LMS: ['2026-10-01', '2026-10-31'] } })
    await expect.element(box('Conveyance')).toBeDisabled()
    if (type === threeInOne) await expect.element(box('Claiming at higher scale')).toBeDisabled()
    await tick('Entertainment')
    await fill({ 'Entertainment amount': '120' })
    await acceptDisclaimers()
    await choose('August')
    await inDialog('Cancel').click()
    await expect.element(field(monthList)).toHaveValue('2026-10-01')
    await total('₹120')
    await choose('August')
    await inDialog('Change').click()
    await tick('Conveyance', 'Entertainment')
    await total('₹4,793')
    await expect.element(box(/^I will repay/)).not.toBeChecked()
  })

  test('a suspension is told, and a liaison officer is shown as one', async () => {
    await start(type, 'August', { as: 'E1003' })
    await told(/under suspension/)
    await expect.element(box('Newspaper and magazine')).toBeVisible()
    await expect.element(box('Conveyance')).not.toBeInTheDocument()
    await start(type, 'August', { as: 'E1008' })
    await expect.element(part('This month')).toHaveTextContent('Liaison Officer')
  })

  test('papers that have run out leave three ways', async () => {
    const { suite } = await start(type, 'October', { as: 'E1007' })
    await sees("Your vehicle's papers had run out in October 2026")
    await button('Choose another month').click()
    await expect.element(field(monthList)).toHaveValue('')
    await choose('October')
    await sees('Without a vehicle, at most ₹1,200 is paid for conveyance instead of ₹4,293.')
    backButtonHandler()
    await expect.element(field(monthList)).toHaveValue('')
    expect(suite.asked('getClaimMonths').length).toBe(2)
    suite.trouble(type === threeInOne ? 'get3in1Eligibility' : 'get5in1Eligibility', {
      status: 500,
      times: 2,
    })
    await choose('October')
    await sees(/less is paid for conveyance/)
    await button('Continue without a vehicle').click()
    await expect.element(part('Vehicle Details')).toHaveTextContent('No Vehicle')
    await expect.element(row('Conveyance')).toHaveTextContent('Up to ₹1,200')
    await choose('August')
    await expect.element(row('Conveyance')).toHaveTextContent('Up to 45 litres')
  })
})

test('a step that is given up is named, and the form stays to try again', async () => {
  const { suite } = await startAllowance(threeInOne)
  suite.trouble('get3in1Eligibility_v2', { status: 500, times: 2 })
  await choose('November')
  const failure = page.getByRole('alertdialog')
  await failure.getByRole('button', { name: 'Retry' }).click()
  await failure.getByRole('button', { name: 'Cancel' }).click()
  await sees('getEligibility api got failed !')
  suite.trouble('get3in1Eligibility_v2', { refuse: 'The entitlements are being revised.' })
  await button('Retry').click()
  await told('The entitlements are being revised.')
  await expect.element(page.getByRole('main')).toHaveTextContent('The entitlements are being revised.')
  await button('Retry').click()
  await tick('Entertainment')
  await acceptDisclaimers()
  suite.trouble('save_apply_3in1_claim', { status: 500 })
  await button('Apply').click()
  await declare()
  await failure.getByRole('button', { name: 'Cancel' }).click()
  await sees('applyClaim api got failed !')
  await total('₹500')
})

test.each([threeInOne, fiveInOne])('%s: back asks first once something is ticked', async type => {
  await start(type, 'November')
  await tick('Entertainment')
  await button('Back').last().click()
  await inDialog('Keep').click()
  await expect.element(box('Entertainment')).toBeChecked()
  await button('Back').last().click()
  await inDialog('Discard').click()
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
})

test('a 5-in-1 claim takes one document, and a refusal is no success', async () => {
  const { suite } = await start(fiveInOne, 'November')
  await expect.element(part('This month')).toHaveTextContent(/Home\(Days\) :\s*3/)
  await tick('Newspaper and magazine')
  await upload('Attach a file', 'first.pdf')
  await button(/^Remove /).click()
  await upload('Attach a file', 'second.pdf')
  const { name, file } = await download(/^View second/)
  expect(await file.text()).toBe('second.pdf')
  await expect.element(part('Leave Travel')).not.toBeInTheDocument()
  await acceptDisclaimers()
  await expect
    .poll(() => suite.last('get5in1Eligibility'))
    .toMatchObject({
      date: '11/01/2026',
      leaveCount: 2,
      wfhCount: 3,
      isFirstDisclaimerChecked: true,
      totalPayable: '300',
    })

  suite.trouble('save_apply_5in1_claim', { reply: { code: 0, message: 'The books are closed.', data: {} } })
  await button('Apply').click()
  await told('The books are closed.')
  expect(events(suite)).not.toContain('type_5in1_Claims')
  await button('Back').last().click()
  await inDialog('Keep').click()
  await button('Apply').click()
  await savedAs(/has been submitted/)
  expect(sentClaim(suite, 'save_apply_5in1_claim').FilePath).toBe(name)
  await expect.poll(() => events(suite)).toContain('type_5in1_Claims')

  await openType(fiveInOne)
  await page.getByText('Previously Claimed').click()
  await page.getByRole('button', { name: /November 2026 · Claim Id 5001/ }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Newspaper and magazine\s*₹300/)
})

test('officiating days and leave travel go with a 5-in-1 claim', async () => {
  const { suite } = await start(fiveInOne, 'November', { as: 'E1008' })
  await tick('Newspaper and magazine', 'Permanently Officiating')
  await fill({ 'Letter No.': 'HR/17', 'No. Of Days': '10' })
  await page.getByRole('combobox', { name: 'Whom you stood in for' }).fill('Sanjay')
  await page.getByRole('option', { name: /Sanjay Kulkarni/ }).click()
  await total('₹350')
  expect(suite.last('get5in1Eligibility')).toMatchObject({ selectedDays: 10, totalDays: 12, noOfDays: 10 })

  await box(/^1 Apr 2025/).click()
  await expect.element(field('Cost of the journey (exempt amount)')).toHaveValue('57500')
  await box(/^1 Apr 2024/).click()
  await expect.element(box(/^1 Apr 2025/)).not.toBeChecked()
  await expect.element(box(/^1 Apr 2023/)).toBeChecked()
  await sees('and ₹15,000 leave travel')
  await acceptDisclaimers()
  await button('Remove Meera Pillai').click()
  await button('Apply').click()
  await sees('Please enter the journey.')
  await sees('Please add at least one person.')
  await box('Claim as taxable').click()
  await expect.element(field('Journey (from, to)')).not.toBeRequired()
  await box('Claim as taxable').click()
  await fill({ 'Journey (from, to)': 'Pune', 'Who else travelled?': 'Meera Pillai' })
  await fill({ 'Cost of the journey (exempt amount)': '99000' })
  await button('Apply').click()
  await told('The ticked years hold only ₹15,000.')
  expect(suite.asked('save_apply_5in1_claim')).toHaveLength(0)
  await button('Remove Meera Pillai').click()
  await expect.element(field('Cost of the journey (exempt amount)')).toHaveValue('15000')
  await userEvent.tab()
  await sees('LTA exemption is not applicable for journey out of India.')
  await fill({ 'Cost of the journey (exempt amount)': '4..000', 'Journey (from, to)': 'Pune' })
  await expect.element(field('Cost of the journey (exempt amount)')).toHaveValue('4..000')
  await fill({ 'Cost of the journey (exempt amount)': '₹4,000', 'Who else travelled?': 'Meera Pillai' })
  await fill({ 'Who else travelled?': 'Ravi Pillai' })
  await button('Remove Meera Pillai').click()
  await button('Apply').click()
  await savedAs(/has been submitted/)
  expect(sentClaim(suite, 'save_apply_5in1_claim').LeaveTravel).toMatchObject({
    EligibilityIDs: ['1'],
    ExemptAmount: '4000',
    TaxableAmount: '11000',
    Persons: [{ name: 'Ravi Pillai' }],
  })
  await onClaim('5-in-1 Allowance 5001', 'Details')
  await expect
    .element(page.getByRole('main'))
    .toHaveTextContent(/HR\/17.*M1001 Stood in for Sanjay Kulkarni.*₹350.*₹11,000.*Ravi Pillai/s)
})

test('more years than the journey needs are claimed only after a question', async () => {
  const { suite } = await startAllowance(fiveInOne, { as: 'E1008' })
  await choose('November')
  await tick('Newspaper and magazine', '1 Apr 2024 – 31 Mar 2025')
  await fill({
    'Cost of the journey (exempt amount)': '10000',
    'Journey (from, to)': 'Pune to Goa',
    'Who else travelled?': 'Ravi Pillai',
  })
  await acceptDisclaimers()
  await button('Apply').click()
  const question = page.getByRole('dialog', { name: /^Claim ₹/ })
  await expect.element(question).toHaveTextContent('Fewer years, with ₹15,000, would cover the journey.')
  suite.trouble('save_apply_5in1_claim', { isLost: true })
  await button('Claim', question).click()
  await told('Your claim has been saved.')
  expect(suite.asked('save_apply_5in1_claim')).toHaveLength(1)
  expect(sentClaim(suite, 'save_apply_5in1_claim').LeaveTravel).toMatchObject({
    EligibilityIDs: ['1', '2'],
    Persons: [{ name: 'Meera Pillai' }, { name: 'Ravi Pillai' }],
  })
  await openType(fiveInOne)
  await page.getByText('Previously Claimed').click()
  await page.getByRole('button', { name: /Claim Id 5001 ₹35,300/ }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Leave Travel\s*₹35,000.*Total\s*₹35,300/s)
})

test('who travelled alone claims leave travel though the list of the family holds only the others', async () => {
  const prepare = (suite: Suite) => suite.alter('getMedicalFamilyDetails', family => family.slice(1))
  const { suite } = await startAllowance(fiveInOne, { as: 'E1008', prepare })
  await choose('November')
  await tick('Newspaper and magazine', '1 Apr 2023 – 31 Mar 2024')
  await fill({ 'Journey (from, to)': 'Pune to Goa' })
  await acceptDisclaimers()
  await button('Apply').click()
  // The sum of the years was left as it was filled in.
  const question = page.getByRole('dialog', { name: /^Did the journey cost/ })
  await button('Cancel', question).click()
  await expect.element(field('Cost of the journey (exempt amount)')).toHaveFocus()
  await button('Apply').click()
  await button('Yes', question).click()
  await savedAs(/has been submitted/)
  expect(sentClaim(suite, 'save_apply_5in1_claim').LeaveTravel.Persons).toEqual([])
})

test('leave travel that was entered before the phone ended the app waits for its blocks', async () => {
  await start(fiveInOne, 'November', { as: 'E1008' })
  await tick('Newspaper and magazine', '1 Apr 2023 – 31 Mar 2024')
  const prepare = (suite: Suite) => suite.trouble('get5in1LtaEligibility', { status: 500 })
  await startAgain({ as: 'E1008', company: 'AMBRA', route: 'claims', prepare })
  await openType(fiveInOne)
  await acceptDisclaimers()
  await button('Apply').click()
  await told('The blocks of leave travel did not load')
  await button('Retry').click()
  await sees('and ₹15,000 leave travel')
})

test('somebody whom the master bars gets no 5-in-1 month', async () => {
  const { suite } = await start(fiveInOne, 'November', { as: 'E1005' })
  await told('The 5-in-1 allowance is not paid in your cadre.')
  await expect.element(field(monthList)).toHaveValue('')
  expect(suite.asked('getVehicleDetail_v2')).toEqual([])
})

test('an address that names no claim leads to the summary', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'threeInOneClaim/{oops' })
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
  expect(suite.asked('getClaimMonths')).toEqual([])
})
