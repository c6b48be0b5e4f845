/*
 * Walks claims through the form, from the first field to the rows that are sent or saved, for two
 * companies, NEXT and DEMO, whose requests and rules differ. startCtc and startNctc open a form,
 * the claimWalks helpers fill, add and apply vouchers, and sentRows shows what reached the suite.
 * suite.hold keeps replies back until its result is called, which lets a test place a late reply
 * after the user's input, while alter and trouble change or spoil replies. What must affect the
 * first load goes through prepare.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { session } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import { attendanceOn } from '#suite/time/attendance'
import { untilCalm } from '#tests/calm'
import { add, apply, fill, openFromHistory, sentRows, told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { picture } from '#tests/pictures'
import { button, card, field, marks, sees, tab } from '#tests/taps'

const sent = /has been sent for approval/

type Opening = Parameters<typeof openApp>[0]

/** NEXT has the form under "Claim Reimbursement", DEMO under "New Claims". */
async function startCtc(company: string, type: string, more: Opening = {}) {
  const app = await openApp({
    as: 'E1001',
    company,
    route: company === 'NEXT' ? 'claims' : 'newClaims',
    ...more,
  })
  await tab('CTC Claims').click()
  await button(new RegExp(`^${type} Balance`)).click()
  return app
}

async function startNctc(company: string, type: string, more: Opening = {}) {
  const app = await openApp({ as: 'E1001', company, route: 'newClaims', ...more })
  await button(`Apply Now: ${type}`).click()
  return app
}

test('NEXT: the fuel rate follows from the claim amount in another sub category too', async () => {
  await startCtc('NEXT', 'Car Fuel')
  await fill({ 'Bill amount': '600', Litres: '8', 'Claim amount': '400', 'Sub Category': 'Diesel' })
  await expect.element(field('Claim amount')).toHaveValue('400')
  // The rate is the claim amount over the litres, 400 / 8 = 50.00, and not the bill's 600 / 8 =
  // 75.00; the switch to Diesel leaves the 400 as typed.
  await expect.element(field('Fuel rate')).toHaveValue('50.00')
})

test('NEXT: car fuel goes through its conversion to the manager, and history and balance follow', async () => {
  const { suite } = await startCtc('NEXT', 'Car Fuel')
  await sees('Approval Hierarchy')
  await fill({ 'Car type': 'Self' })
  await told('It will be taxable.')
  await expect.element(field('Car number')).toHaveDisplayValue(/Personal Car/)
  await expect.element(field('Car number')).toBeDisabled()
  await fill({ 'Bill date': '2026-12-05', Litres: '8.0', 'Bill amount': '600' })
  // No claim amount was typed, so it follows the bill: 600 / 8 = 75.00.
  await expect.element(field('Fuel rate')).toHaveValue('75.00')
  await add({}, 'a.pdf')

  await button('Add Voucher').click()
  await expect.element(field('Car type').getByRole('option', { name: 'Self' })).toBeInTheDocument()
  // Keeps the lists for Diesel back, so that they arrive after Self has already chosen the
  // personal car.
  const tellLists = suite.hold('fillAllDropDowns')
  await fill({ 'Sub Category': 'Diesel' })
  // Self has to be chosen while the second request is pending, so the test waits until it has gone
  // out.
  await expect.poll(() => suite.asked('fillAllDropDowns')).toHaveLength(2)
  await fill({ 'Car type': 'Self' })
  await told('It will be taxable.')
  tellLists()
  await fill({ 'Car type': 'Bank Car' })
  await expect.element(page.getByRole('option', { name: /Personal Car/ })).not.toBeInTheDocument()
  await add({ 'Car number': 'MH12 KT 4388', 'Bill date': '2026-11-03', 'Bill amount': '412.5' }, 'b.pdf')
  await button('Edit Voucher 1').click()
  await expect.element(field('Car number')).toBeDisabled()
  // With 8 litres, 640 makes the rate 80.00, which the sent row below must show in place of 75.00.
  await fill({ 'Bill amount': '640' })
  await button('Update').click()
  await apply()
  await told(sent)
  await expect.element(tab('Non CTC Claims')).toHaveAttribute('aria-selected', 'true')
  // Dates go out with the month first, and the bill of 412.5 is claimed as 413.00; 640 + 413 makes
  // the ₹1,053 that the manager sees.
  expect(sentRows(suite)).toMatchObject([
    {
      ClaimSubTypeID: '1101',
      CarNo: 'Personal Car',
      AppliedUnits: '8',
      FuelRate: '80.00',
      ClaimDate: '12/05/2026',
    },
    { ClaimSubTypeID: '1102', CarNo: 'MH12 KT 4388', ClaimAmount: '413.00', ClaimDate: '11/03/2026' },
  ])
  // The claim itself bears the sub-type of its first voucher, though the second has 1102.
  expect(suite.last('claim_save')).toMatchObject({ ClaimSubTypeID: '1101', IsFuelConversion: 1 })
  expect(suite.last('claimApproverList').Year).toBe('CY')
  // The keys are compared as a whole: NEXT sends neither sub-type nor year here, while DEMO sends
  // both.
  expect(Object.keys(suite.last('claim_get_enable_dateBy_claimtype'))).toEqual([
    'ClaimTypeID',
    'Token',
    'TokenValue',
  ])
  expect(suite.asked('')[0]!.query).toMatchObject({ TokenValue: 'NEXT' })
  expect(suite.asked('CDConsolidateClaimHomePage_OLD')).toHaveLength(1)

  // The same suite goes on to the manager's app and back, so the claim and its approval carry
  // over.
  await openApp({ suite, as: 'M1001', company: 'NEXT', route: 'approvals' })
  await button(/^Priya Nair E1001 Car Fuel claim, ₹1,053/).click()
  await page
    .getByRole('article')
    .filter({ hasText: 'Car Fuel claim, ₹1,053' })
    .getByRole('button', { name: 'Approve' })
    .click()
  await button('Approve', page.getByRole('dialog', { name: 'Claim Details' })).click()
  await button('Approve', page.getByRole('dialog', { name: /sure/ })).click()
  // The approval must have reached the suite before the employee's app opens, or the history could
  // still show the claim without it.
  await expect.poll(() => suite.asked('approvals')).toHaveLength(1)
  await openApp({ suite, as: 'E1001', company: 'NEXT', route: 'claims' })
  await tab('CTC Claims').click()
  await expect.element(button(/^Car Fuel/)).toHaveTextContent('₹43,797')
  await button('View Transaction History').click()
  await expect.element(button(/^Car Fuel, ₹1,053/)).toHaveTextContent('Approved')
})

/** A company may leave the clock's times to be changed. */
const openTimes: Opening = {
  prepare: suite =>
    suite.alter('claim_other_fieldConfig', ({ Table1 }) => {
      // The rows are changed in place, and the reply is kept, as nothing is returned.
      for (const row of Table1) row.EditFlag = true
    }),
}

test('NEXT: each late duty has its own month, punch times and limit', async () => {
  const { suite } = await startCtc('NEXT', 'Late Duty Ride Home', openTimes)
  const company = suite.company('NEXT')
  // Cuts hours and minutes out of the suite's own timestamps, such as 09:05 from
  // 2026-05-07T09:05:00, under the names of the sent row, so that the result can be spread there.
  const punches = (date: string) => {
    const { inTime, outTime } = attendanceOn(company, personOf(company, 'E1001'), date).record
    return { ArrivalTime: inTime!.slice(11, 16), DepartureTime: outTime!.slice(11, 16) }
  }
  // The month is free until a day is given; from then on it follows the day and is locked.
  await expect.element(field('Bill month')).toBeEnabled()
  await fill({ 'Day of travel': '2026-05-07' })
  await expect.element(field('Bill month')).toHaveDisplayValue(/May/)
  await expect.element(field('Bill month')).toBeDisabled()
  await expect.element(field('Arrival at work')).toHaveValue(punches('2026-05-07').ArrivalTime)
  await sees(/Balance for 7\sMay.*₹400/s)
  expect(suite.last('claim_get_daily_eligibility')).toMatchObject({ CityID: '0', TravelClassID: null })
  // Takes 300 of the day's 400, so the next voucher for 7 May has 100 left, although nothing has
  // been saved yet.
  await add({ 'Bill amount': '300' })

  await button('Add Voucher').click()
  await fill({ 'Day of travel': '2026-05-07', 'Bill amount': '650' })
  // The field warns before Add is tapped, and Add then refuses; the voucher stays open, so another
  // day can be given.
  await expect.element(field('Claim amount')).toHaveAccessibleDescription(/greater than the balance of ₹100/)
  await button('Add').click()
  await told('Claim amount cannot be greater than the balance of ₹100 for 7 May 2026.')
  // A day off has no punches, and keeps none of another day's.
  await expect.element(field('Arrival at work')).toHaveValue(punches('2026-05-07').ArrivalTime)
  await fill({ 'Day of travel': '2026-12-06' })
  await expect.element(field('Arrival at work')).toHaveValue('')
  // What is entered before the day's punches come isn't theirs any more.
  const release = suite.hold('getPunchDetailsForDate')
  await fill({ 'Day of travel': '2026-11-03', 'Arrival at work': '07:15' })
  release()
  await expect.element(field('Departure from work')).toHaveValue(punches('2026-11-03').DepartureTime)
  // The departure was filled in from the punches and can still be overtyped; 23:10 is what gets
  // sent.
  await add({ 'From place': 'Mumbai', 'Departure from work': '23:10' })
  await apply()
  await told(sent)
  expect(sentRows(suite)).toMatchObject([
    { ClaimMonth: '5', ...punches('2026-05-07') },
    { ClaimMonth: '11', ArrivalTime: '07:15', DepartureTime: '23:10' },
  ])
})

test('NEXT: a day off and a failed look at the punches leave the times to be typed', async () => {
  const { suite } = await startCtc('NEXT', 'Late Duty Ride Home', openTimes)
  // The arrival is typed before the day, so the empty reply for 6 December and the refused one for
  // 7 December could both wipe it; 08:15 must outlast them.
  await fill({ 'Arrival at work': '08:15', 'Day of travel': '2026-12-06' })
  await expect.poll(() => suite.asked('getPunchDetailsForDate')).toHaveLength(1)
  await sees(/Balance for 6\sDec/)
  suite.trouble('getPunchDetailsForDate', { refuse: 'Attendance is being closed.' })
  await fill({ 'Day of travel': '2026-12-07' })
  await expect.poll(() => suite.asked('getPunchDetailsForDate')).toHaveLength(2)
  await add({ 'Departure from work': '22:00', 'Bill amount': '100' })
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  expect(sentRows(suite)).toMatchObject([{ ArrivalTime: '08:15', DepartureTime: '22:00' }])
})

test('DEMO: the bill month follows a late duty’s date, and no punch time is filled in', async () => {
  await startCtc('DEMO', 'Late Duty Ride Home')
  await fill({ 'Day of travel': '2026-05-07' })
  await expect.element(field('Bill month')).toHaveDisplayValue(/May/)
  await expect.element(field('Arrival at work')).toHaveValue('')
  await expect.element(field('Arrival at work')).toBeEnabled()
})

test('DEMO: equipment needs its 30 days, and a draft comes back with its sub-type and every choice', async () => {
  const { suite } = await startCtc('DEMO', 'Equipment')
  await expect.element(page.getByRole('option', { name: 'Tablet' })).toBeInTheDocument()
  await fill({ 'Sub Category': 'Replacement' })
  const invoiced = 'Invoice date (when you bought it)'
  const configured = 'Configuration date (when it was set up)'
  const choices = { 'Payment source': 'Company card', 'Asset type': 'Tablet', 'State of vendor': 'Gujarat' }
  // From 1 to 30 October is 29 days, one short, so the configuration date is cleared.
  await fill({ ...choices, [invoiced]: '2026-10-01', [configured]: '2026-10-30' })
  await told('Invoice Date Cannot be Greater than Config Date !')
  await expect.element(field(configured)).toHaveValue('')
  // 31 October makes 30 days and is taken; moving the invoice to 2 October then brings it back to
  // 29, which Add refuses.
  await fill({ [configured]: '2026-10-31', [invoiced]: '2026-10-02' })
  await fill({ 'Payment date': '2026-12-05', 'Bill amount': '18000' })
  await button('Add').click()
  await marks('Invoice Date Cannot be Greater than Config Date !')
  await add({ [invoiced]: '2026-10-01' }, 'tablet.pdf')
  expect(suite.last('fillAllDropDowns')).toMatchObject({ FillAssetType: '1', FillPaymentSourceMaster: '1' })
  // Both lists came with the combined request, so neither is asked for by itself.
  expect([...suite.asked('claim_get_asset_type'), ...suite.asked('claim_payment_source_master')]).toEqual([])
  expect(suite.last('claim_get_enable_dateBy_claimtype')).toMatchObject({
    ClaimSubTypeID: '1402',
    Year: 'CY',
  })
  // The day goes out without a leading zero, 2026-12-5 for the payment date of 2026-12-05.
  expect(suite.last('CDViewPunchDetailsForDate').DateForInOut).toBe('2026-12-5')
  expect(suite.asked('')[0]!.query).not.toHaveProperty('AuthToken')
  await button('Save as draft').click()
  await told(/has been saved as a draft/)

  await openFromHistory(/^Equipment, ₹18,000/)
  await sees('Approval Hierarchy')
  await button('Edit Voucher 1').click()
  // The draft holds ids, such as 2 for Tablet, so each has to find its option in the lists again.
  for (const [name, choice] of Object.entries({ 'Sub Category': 'Replacement', ...choices }))
    await expect.element(field(name)).toHaveDisplayValue(new RegExp(choice))
  await button('Update').click()
  await apply()
  await told(sent)
  expect(sentRows(suite)).toMatchObject([
    { ClaimSubTypeID: '1402', AssetType: '2', ConfigDate: '10/31/2026', BillIssuePersonName: 'Priya  Nair' },
  ])
})

test('NEXT: slow replies let no half voucher in, and leave the declaration where it is', async () => {
  let tellFields = () => {}
  const { suite } = await startCtc('NEXT', 'Books', {
    prepare(suite) {
      tellFields = suite.hold('claim_other_fieldConfig')
    },
  })
  await expect.element(field('Sub Category')).toBeVisible()
  await expect.element(button('Add')).toBeDisabled()
  tellFields()
  await fill({ 'Bill date': '2026-12-05', 'Bill amount': '450' })
  const tellCombination = suite.hold('attributeCombination')
  const tellApprovers = suite.hold('claimApproverList')
  await button('Add').click()
  // The combination is still held, so Add is under way: the loader shows until the reply lets the
  // voucher in.
  await expect.poll(() => document.getElementById('loaderRegion')!.hidden).toBe(false)
  expect(suite.asked('claim_get_daily_eligibility')).toHaveLength(1)
  tellCombination()
  await expect.element(card('Voucher 1')).toBeVisible()

  const approvers = page.getByText('Approval Hierarchy')
  const declaration = page.getByRole('checkbox').element()
  await expect.element(approvers).not.toBeInTheDocument()
  // Measured while the approvers are missing, to show that their arrival doesn't push the checkbox
  // away.
  const { top } = declaration.getBoundingClientRect()
  tellApprovers()
  await expect.element(approvers).toBeInTheDocument()
  expect(declaration.getBoundingClientRect().top).toBe(top)
})

test.each([
  ['DEMO', '0'],
  ['NEXT', ''],
])('%s: a CTC claim sends a blank amount added as "%s"', async (company, OtherAmount) => {
  const { suite } = await startCtc(company, 'Car Maintenance')
  await add({ 'Bill date': '2026-12-05', 'Bill amount': '900' })
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  expect(sentRows(suite)).toMatchObject([{ OtherAmount }])
})

test.each(['DEMO', 'NEXT'])('%s: the non-CTC summary leads to each type’s own place', async company => {
  const { suite } = await startNctc(company, 'Relocation')
  await told('Packing & transport can be claimed only after a transfer order.')
  await expect
    .element(card('Conveyance'))
    .toHaveTextContent(/^Conveyance\s*Balance ₹23,460.*Eligibility\s*₹24,000\s*Claimed\s*₹540$/s)
  // getClaimSummery takes the older request for NEXT and the newer one for DEMO, by its setting.
  expect(suite.asked('CDConsolidateClaimHomePage_OLD')).toHaveLength(company === 'NEXT' ? 1 : 0)
  await page.getByRole('main').getByRole('button', { name: 'Back' }).click()
  await expect.element(button('Draft')).toBeVisible()
  await button('Back').click()
  await button('Apply Now: LTA').click()
  // The hash is decoded first, as the type's details travel in it as encoded JSON.
  await expect
    .poll(() => decodeURIComponent(location.hash))
    .toMatch(/^#ltaClaims.*"claimtypeid":"6","claimcode":"LTA"/)
})

test('a claim has one sub category, which can be changed as long as there is one voucher', async () => {
  const { suite } = await startNctc('NEXT', 'Travel Expenses')
  await add({ 'Bill date': '2026-12-05', 'Bill amount': '3600' })
  await button('Edit Voucher 1').click()
  // A lone voucher may still change the claim's sub category; the next one takes over 802 and
  // finds the field locked.
  await fill({ 'Sub Category': 'Hotel, meals and other expenses' })
  await button('Update').click()
  await button('Add Voucher').click()
  await expect.element(field('Sub Category')).toHaveValue('802')
  await expect.element(field('Sub Category')).toBeDisabled()
  await sees('A claim has one sub category. Claim the rest separately.')
  await add({ 'Bill date': '2026-12-06', 'Bill amount': '900' })
  await apply()
  await told(sent)
  expect(sentRows(suite)).toMatchObject([
    { ClaimSubTypeID: '802', ClaimAmount: '3600.00' },
    { ClaimSubTypeID: '802', ClaimAmount: '900.00' },
  ])
})

test('conveyance pays by distance or as typed, keeps its sub-type, and takes pictures only', async () => {
  const { suite } = await startNctc('DEMO', 'Conveyance')
  await fill({
    'Day of travel': '2026-12-01',
    'Travel mode': 'Car',
    'Distance in km': '40.1',
    'Travel purpose': 'Training',
  })
  // 40.1 km gives 481.20, which is 12 for each km.
  await expect.element(field('Claim amount')).toHaveValue('481.20')
  expect(suite.last('claim_get_fuel_rate')).toMatchObject({ CombinationID: 32 })
  // The fake device hands this picture over, so it has to be there before the tap.
  fakeDevice.photo = picture('bill.jpg')
  await button(/^Attach the bill/).click()
  await expect.element(button(/^Remove .*jpg/)).toBeVisible()
  expect(fakeDevice.photoChoice).toMatchObject({ from: 'album', width: 720 })
  await add({})
  await button('Add Voucher').click()
  await expect.element(field('Category')).toBeDisabled()
  await expect.element(field('Sub Category')).toBeDisabled()
  await add({
    'Day of travel': '2026-12-01',
    'Travel mode': 'Bus',
    'Distance in km': '300',
    'Bill amount': '600',
    'Travel purpose': 'Training',
  })
  // Both vouchers are for 1 December: 481.20 + 600 = 1,081.20, which is 81.20 over a limit of
  // 1,000 for the day.
  await expect.element(card('Voucher 2')).toHaveTextContent(/Excess amount\s*₹81.20/)

  await page.getByText('Terms and Conditions').click()
  await expect.element(page.getByText(/^I hereby declare/)).not.toBeVisible()
  // The declaration was folded away unticked; the refusal has to unfold it again, or the user
  // wouldn't see what is missing.
  await button('Apply now').click()
  await marks('Please select disclaimer before applying the claim')
  await sees(/^I hereby declare/)
  // A draft needs no declaration, and its total is 481.20 + 600.00, with the excess left in.
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  expect(suite.last('claim_save')).toMatchObject({ IsSubmit: '0', TotalAppliedAmount: '1081.20' })
})

test('NEXT: on Android the cities are searched; agent charges count in the claimed total and the balance', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'newClaims' })
  // Set before the form opens, where it decides that cities are typed and searched.
  session.device.android = true
  const release = suite.hold('claim__city_master')
  await button('Apply Now: Tickets').click()
  await field('From place').fill('chennai')
  await field('To place').fill('ura')
  // Both names are typed before the cities arrive. The full name chennai then counts without being
  // picked, in small letters too, and ura finds Surat from its middle.
  release()
  await page.getByRole('option', { name: 'Surat' }).click()
  await fill({ 'Agent charges': '150', 'Bill date': '2026-12-05', 'Bill amount': '500' })
  await sees(/Claimed total\s+₹650/)
  await add({ 'Payment source': 'Own money' })
  await expect.element(card('Voucher 1')).toHaveTextContent(/Claimed total\s+₹650/)
  await apply()
  await told(sent)
  // The voucher keeps 500.00 and 150.00 apart; the claim's total puts them together as 650.00.
  expect(sentRows(suite)).toMatchObject([
    { FromPlace: '5', ToPlace: '3', ClaimAmount: '500.00', AgentCharges: '150.00' },
  ])
  expect(suite.last('claim_save').TotalAppliedAmount).toBe('650.00')
  expect(suite.asked('fillAllDropDowns')).toEqual([])
  await expect.element(card('Tickets')).toHaveTextContent(/Balance\s*₹44,350/)
})

test('NEXT: a draft with agent charges is sent with them, whichever list it is opened from', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'newClaims' })
  await button('Apply Now: Tickets').click()
  await add({
    'From place': 'Pune',
    'To place': 'Surat',
    'Agent charges': '150',
    'Bill date': '2026-12-05',
    'Bill amount': '500',
    'Payment source': 'Own money',
  })
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  navigate('claims')
  await openFromHistory(/^Tickets, ₹650/)
  await sees('Total Claim Amt ₹650')
  await apply()
  await told(sent)
  expect(suite.last('claim_save').TotalAppliedAmount).toBe('650.00')
})

test('cities count with any code, and a list without rows says that it did not load', async () => {
  // This Table1 is itself JSON text and comes under code 2: its rows make the reply count in spite
  // of the code, while the second list brings code 2 without rows.
  const Table1 = JSON.stringify([{ TRAVELCITYID: 7, TRAVELCITYDESC: 'Nashik' }])
  const { suite } = await startNctc('DEMO', 'Tickets', {
    prepare: suite => {
      suite.trouble('claim__city_master', { reply: { Code: 2, Table1 } })
      suite.trouble('claim_travel_purpose', { reply: { Code: 2, Message: 'Busy' } })
    },
  })
  await fill({ 'From place': 'Nashik' })
  await sees('Some lists did not load')
  await button('Retry').click()
  await fill({ 'Travel purpose': 'Training' })
  // Retry repeats the list that failed, and leaves the cities alone.
  expect(suite.asked('claim__city_master')).toHaveLength(1)
})

test('a tour and one’s own vehicle work their amounts out', async () => {
  await startNctc('DEMO', 'Outstation Tours')
  await fill({ 'Alcoholic drinks': '20', Accommodation: '200', 'Other costs': '50', 'Bill amount': '500' })
  // 500 for the bill plus 200 and 50, less 20 for the drinks, gives 730.
  await sees(/Claimed total\s+₹730/)
  await fill({ 'Sub Category': 'Own vehicle, over 150 km a day' })
  await fill({ 'Tolls and parking': '25', 'Distance in km': '15', Vehicle: 'Car' })
  // 15 km at 12 is 180, and the 25 for tolls makes 205; the field is locked because its amount is
  // worked out.
  await expect.element(field('Claim amount')).toHaveValue('205.00')
  await expect.element(field('Claim amount')).toBeDisabled()
  await add({ 'Day of travel': '2026-12-05', 'Travel purpose': 'Training' })
  await sees('Total Claim Amt ₹205')
})

test('DEMO: a mobile claim is the bill less the amount subtracted, and no payment type is sent', async () => {
  const { suite } = await startNctc('DEMO', 'Mobile')
  await add({
    'Amount subtracted': '200',
    'Bill amount': '799.5',
    'Bill month': 'May',
    'Bill date': '2026-05-04',
  })
  // 799.5 less 200 is 599.5, shown rounded as 600.
  await sees('Total Claim Amt ₹600')
  await button('Back').last().click()
  await button('Discard').click()
  await button('Apply Now: Travel Expenses').click()
  await add({ 'Bill date': '2026-12-05', 'Bill amount': '90', 'Payment mode': 'UPI' })
  await apply()
  await told(sent)
  // A payment mode was chosen above, so the missing field is no mere blank.
  expect(suite.last('claim_save')).not.toHaveProperty('PaymentTypeID')
  expect(suite.last('claim_get_daily_eligibility').ClaimTypeID).toBe('8')
})

test.each([
  ['DEMO', false],
  ['NEXT', true],
])(
  '%s: the day’s limit counts for a CTC travel expense: %s; its type is then hidden',
  async (company, counts) => {
    const { suite } = await startCtc(company, 'Books', {
      prepare: suite =>
        suite.alter('CDGetClaimEligibilityDetails', types => {
          // Makes each type a travel expense by its code alone, in place; the form is still opened
          // from the CTC tab.
          for (const type of types) type.subModuleCode = 'TRF'
        }),
    })
    await add({ 'Bill date': '2026-12-05', 'Bill amount': '90' })
    expect(suite.last('claim_other_fieldConfig').GetAllFieldConfig).toBe('1')
    expect(suite.asked('claim_get_daily_eligibility').length > 0).toBe(counts)
    await button('Add Voucher').click()
    // Unlike in a non-CTC claim, a second voucher may have a sub category of its own.
    await expect.element(field('Sub Category')).toBeEnabled()
    await expect.element(field('Category')).not.toBeInTheDocument()
  },
)

// One reply succeeds by its code but has no table, the other is a refusal; both must lead to the
// separate requests.
test.each([{ reply: { Code: 1, Table1: null } }, { refuse: 'This request is not known.' }])(
  'a list that doesn’t come with the others is asked for by itself: %o',
  async trouble => {
    await startCtc('DEMO', 'Equipment', {
      // Nine times, so that asking again for the combined lists wouldn't help either.
      prepare: suite => suite.trouble('fillAllDropDowns', { ...trouble, times: 9 }),
    })
    // Tablet and Company card can be chosen only if their own lists have come.
    await fill({ 'Sub Category': 'Replacement' })
    await fill({ 'Asset type': 'Tablet', 'Payment source': 'Company card' })
  },
)

test('NEXT: a draft’s relation is chosen once its list is there', async () => {
  const { suite } = await startNctc('NEXT', 'Dependant Care')
  await add({ 'Relation type': 'Daughter', 'Bill date': '2026-12-05', 'Bill amount': '2400' })
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  await openFromHistory(/^Dependant Care/)
  const release = suite.hold('fillAllDropDowns')
  await button('Edit Voucher 1').click()
  // All else has settled before the list is let in, so the relation must be set from the late
  // reply, and not be lost for want of an option.
  await untilCalm(suite)
  release()
  await expect.element(field('Relation type')).toHaveDisplayValue(/Daughter/)
})

test('NEXT: a save that fails says so and keeps the vouchers; the next one files the claim once', async () => {
  const { suite, online } = await startCtc('NEXT', 'Books')
  // The form opened for Books becomes one for Car Fuel, which brings the litres in.
  await fill({ Category: 'Car Fuel' })
  await expect.element(field('Litres')).toBeVisible()
  await add({
    'Bill date': '2026-12-05',
    'Bill number': 'FS-9920',
    'Bill amount': '900',
    Litres: '501',
  })
  // 501 litres fail in the conversion, before the claim is saved; 9 litres get through it.
  await apply()
  await told('Unable to fuel conversion, please try again.')
  await button('Edit Voucher 1').click()
  await fill({ Litres: '9' })
  await button('Update').click()
  await apply()
  await told('The bill FS-9920 has been claimed before.')
  await button('Edit Voucher 1').click()
  await fill({ 'Bill number': 'FS-9921' })
  await button('Update').click()
  // The id is asked for before the save, so this failure stops the claim from being sent.
  suite.trouble('get_request_claim_id', { refuse: 'No id today.' })
  await apply()
  await told('No id today.')
  online(false)
  await button('Apply now').click()
  await sees(/network/)
  await button('Cancel').click()
  online(true)
  await button('Apply now').click()
  await told(sent)
  // Of five tries, two got as far as saving: the one refused for its bill number, and the last.
  // The conversion, the missing id and the lost network stopped the others earlier.
  expect(suite.asked('claim_save')).toHaveLength(2)
  expect(suite.last('claim_save')).toMatchObject({ ClaimTypeID: '11', TotalAppliedAmount: '900.00' })
})
