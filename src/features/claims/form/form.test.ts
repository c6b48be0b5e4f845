/*
 * Walks through the claim forms in a browser against a simulated company, from the card of a claim
 * type to the rows that were sent, and on to the approver where that matters. `start` opens a
 * form, the imported helpers fill it and press its buttons, and `suite` answers the requests; a
 * test can have it refuse, alter, hold or lose a reply. Expectations cover what the user reads as
 * well as what the servers got. The steps of a test build on each other, so their order counts,
 * and many amounts follow from rates such as ₹12 per km for a car.
 */
import { describe, expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { settings } from '#base/settings'
import { fakeDevice } from '#device/fake'
import { login } from '#features/account/login/login.server'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { hasUnsent } from '#frame/popups'
import { encryptPassword } from '#server/crypto'
import { completeLogin } from '#session/login'
import { logoutApp, sessionEnded } from '#session/logout'
import { claimsOf, fileClaim } from '#suite/claims/store'
import { personOf } from '#suite/company'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { confirmed, openClaim } from '#tests/claimApprovalWalks'
import { add, apply, attach, fill, openFromHistory, sentRows } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, card, field, marks, sees } from '#tests/taps'

/**
 * Opens the app as E1001 on the claims page and presses the type's button. `more` is spread last,
 * so a test can replace the user or the route, or add a company and a `prepare` step. Car Fuel is
 * the one type here that needs another tab first.
 */
async function start(type: string, more: Parameters<typeof openApp>[0] = {}) {
  const app = await openApp({ as: 'E1001', route: 'claims', ...more })
  if (type === 'Car Fuel') await page.getByRole('tab', { name: 'CTC Claims' }).click()
  await button(`Apply Now: ${type}`).click()
  return app
}

/**
 * Waits for the message before it presses the answer, so the button can't be looked for while the
 * popup is still to come.
 */
async function told(message: string | RegExp, answer = 'Ok') {
  await sees(message)
  await button(answer).click()
}

/**
 * Changes the user within one running app. The old session has to be over before the new login
 * starts, and `navigate` comes last because the page needs the new session.
 */
async function logIn(Empcode: string, route: 'claims' | 'approvals') {
  logoutApp()
  await sessionEnded
  const { password: Password, syncValue: SyncValue } = encryptPassword('demo')
  // Has to be stored before the login is completed. The code goes in small letters: E1001 gives
  // the key `doNotShowe1001`.
  localStorage.setItem(`doNotShow${Empcode.toLowerCase()}`, 'true')
  await completeLogin(
    await login({ Empcode, TokenValue: 'DEMO', Password, SyncValue, Source: 'mobile' }),
    'password',
    {},
  )
  navigate(route)
}

/**
 * The fields of a trip by their labels, for `fill` and `add`. `day` needs two digits, since it
 * goes into an ISO date: '01' gives 2026-12-01. The distance is text, as a user would type it.
 */
const drive = (day: string, km: string, mode = 'Car') => ({
  'Day of travel': `2026-12-${day}`,
  'Travel mode': mode,
  'Distance in km': km,
  'Travel purpose': 'Training',
})

// Follows one claim through its whole life. Cars are paid ₹12 per km, so vouchers of 10, 20 and 30
// km come to ₹120, ₹240 and ₹360. The third is corrected to 40 km, or ₹480, and the second is
// deleted, which leaves 120 + 480 = ₹600 for the draft, the application and the decision.
test('keeps a draft of several vouchers over a new login, applies it, and the balance follows the decision', async () => {
  const { suite } = await start('Conveyance')
  await sees('Sanjay Kulkarni')
  // Holds an apostrophe, angle brackets, an ampersand and quotes, which must reach the server
  // exactly as typed.
  const remarks = `St John's <gate> & "yard"`
  await add(
    { ...drive('01', '10'), 'Travel class': 'Hired car', 'Departure time': '09:15', Remarks: remarks },
    'a.final.pdf',
  )
  await button('Add Voucher').click()
  await expect.element(field('Category')).toBeDisabled()
  await add({ ...drive('02', '20'), 'Departure time': '11:00' }, 'b.pdf')
  await button('Add Voucher').click()
  await add({ ...drive('03', '30'), 'Departure time': '18:45' }, 'c.pdf')
  expect(suite.last('').file.name).toBe('DEMO_e1001_M_.pdf')

  await button('Edit Voucher 3').click()
  await fill({ 'Distance in km': '40' })
  await button('Update').click()
  await button('Delete Voucher 2').click()
  await told('Are you sure you wish to delete this voucher', 'Delete')
  await sees('Total Claim Amt ₹600')
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  await expect.element(card('Conveyance')).toHaveTextContent('Balance ₹23,460')
  // `RtId` is taken out because these rows serve again below as the pattern for the application,
  // and the comparison is not to depend on it. Dates go out with the month first, so 2026-12-03
  // becomes 12/03/2026, and a remark that was left empty goes as NA.
  const drafted = sentRows(suite).map(({ RtId: _, ...row }) => row)
  expect(drafted).toMatchObject([
    { ClaimDate: '12/01/2026', DepartureTime: '09:15', ClaimAmount: '120.00', Remarks: remarks },
    { ClaimDate: '12/03/2026', DepartureTime: '18:45', ClaimAmount: '480.00', Remarks: 'NA' },
  ])

  // After a new login the draft has to come from what the server stored, and not from anything
  // that the form still held.
  await logIn('E1001', 'claims')
  await openFromHistory(/^Conveyance.*₹600/)
  await button('Edit Voucher 1').click()
  await expect.element(field('Travel class')).toHaveDisplayValue(/Hired car/)
  await expect.element(field('Claim amount')).toBeDisabled()
  await page.getByRole('button', { name: /^View .*pdf/ }).click()
  await expect.poll(() => fakeDevice.saved[0]?.file.text()).toBe('a.final.pdf')
  await told('File downloaded successfully', 'Close')
  // Nothing was changed in this voucher. Saving it anyway shows that a stored voucher goes through
  // the form and back without losing its travel class, time or attachment.
  await button('Update').click()
  await button('Apply now').click()
  await marks('Please select disclaimer before applying the claim')
  await apply()
  await told(/has been sent for approval/)
  expect(sentRows(suite)).toMatchObject(drafted)
  // The application goes under the id that the draft got, so the draft becomes the claim and no
  // second one is filed beside it.
  expect(suite.last('claim_save')).toMatchObject({
    ClaimID: 5001,
    IsSubmit: '1',
    TotalAppliedAmount: '600.00',
  })

  await logIn('E1001', 'claims')
  // The draft had left the balance at ₹23,460. Only the application takes its ₹600 off, which
  // gives ₹22,860, and the rejection below gives them back.
  await expect.element(card('Conveyance')).toHaveTextContent('Balance ₹22,860')
  await logIn('M1001', 'approvals')
  await page.getByRole('button', { name: /^Priya Nair E1001 Conveyance claim, ₹600/ }).click()
  await button('Details').click()
  await card('Voucher 2').getByRole('textbox', { name: 'Remark' }).fill('Use the plant bus')
  await confirmed('Reject')
  await expect.element(card('Voucher 2')).not.toBeInTheDocument()
  await logIn('E1001', 'claims')
  await expect.element(card('Conveyance')).toHaveTextContent('Balance ₹23,460')
  await openFromHistory(/^Conveyance.*₹600/)
  // The claimant reads the approver's remark at the voucher, and a rejected claim offers no way to
  // edit it.
  await sees('Use the plant bus')
  await expect.element(card('Voucher 1')).toHaveTextContent(/Travel mode\s*Car.*Hired car.*9:15\sam/)
  await expect.element(button('Edit Voucher 1')).not.toBeInTheDocument()
})

describe('the day’s limit', () => {
  // Two trips on one day come to 600 + 480 = ₹1,080. Deleting one has the excesses of that day
  // worked out anew, which needs the sub-types. Their reply is held until the deletion is
  // confirmed, so the application meets work that is still under way, and must send the ₹480
  // voucher alone.
  test('a voucher that is deleted from a draft doesn’t go along, however late the limit comes', async () => {
    const { suite } = await start('Conveyance')
    await add(drive('01', '50'))
    await button('Add Voucher').click()
    await add(drive('01', '40'))
    await button('Save as draft').click()
    await told(/has been saved as a draft/)
    await openFromHistory(/^Conveyance.*₹1,080/)
    await expect.element(button('Delete Voucher 1')).toBeVisible()
    const release = suite.hold('claim_get_sub_type_ms')
    await button('Delete Voucher 1').click()
    await button('Delete').click()
    release()
    await apply()
    await told(/has been sent for approval/)
    expect(sentRows(suite).map(row => row.ClaimAmount)).toEqual(['480.00'])
  })

  // The day's limit is ₹1,000, and vouchers use it up in their order. A car for 50 km takes ₹600,
  // and a bike for 140 km at ₹5 would take ₹700, so the second voucher is 600 + 700 - 1,000 = ₹300
  // above it.
  test('gives an excess that follows every change, and a violation for the approver', async () => {
    const { suite } = await start('Conveyance')
    await add(drive('01', '50'))
    await button('Add Voucher').click()
    await fill(drive('01', '140', 'Bike'))
    await expect.element(field('Excess amount')).toHaveValue('300.00')
    await add({})
    await button('Edit Voucher 2').click()
    // An opened voucher must not count against itself. With its own stored ₹700 among the others,
    // the excess would show as ₹1,000 instead of ₹300.
    await expect.element(field('Excess amount')).toHaveValue('300.00')
    await fill({ 'Distance in km': '150' })
    await button('Back').last().click()
    // The 150 km are discarded, so the second voucher stands at ₹700 for the steps that follow.
    await button('Discard').click()
    await button('Edit Voucher 1').click()
    await fill({ 'Distance in km': '75' })
    await button('Update').click()
    // A change in one voucher moves the excess of a later one: 75 km by car are ₹900, and 900 +
    // 700 - 1,000 makes ₹600, though the second voucher itself was not touched.
    await expect.element(card('Voucher 2')).toHaveTextContent(/Excess amount\s*₹600/)
    await button('Add Voucher').click()
    await add(drive('01', '40', 'Auto'))
    await button('Delete Voucher 1').click()
    await button('Delete').click()
    await sees('Total Claim Amt ₹1,300')
    await apply()
    await told(/has been sent for approval/)
    // With the first voucher gone the bike trip moves up and fits into the limit with its ₹700.
    // The auto trip of ₹600 comes after it, and 700 + 600 - 1,000 leaves an excess of ₹300.
    expect(sentRows(suite).map(row => row.ExcessAmount)).toEqual(['0.00', '300.00'])
    const combinations = suite.asked('attributeCombination').filter(({ query }) => query.ActionCode === '1')
    // Three vouchers were entered and changed several times, yet the number of each kind of rules
    // is asked for once, as the answers are remembered with the claim.
    expect(combinations.map(({ query }) => query.SubModuleCode)).toEqual(['Approver', 'ELIGIBILITY'])
    await logIn('M1001', 'approvals')
    const request = page.getByRole('article').filter({ hasText: 'Conveyance claim, ₹1,300' })
    await expect.element(request).toHaveTextContent('Violation')
    await openClaim('Priya Nair, Conveyance claim, ₹1,300', { company: 'DEMO', suite })
    await sees("₹300 of what was claimed is above the day's limit.")
  })

  test('counts what was claimed on that very day, and refuses more where no violation is allowed', async () => {
    const { suite } = await start('Meals', {
      prepare(suite) {
        // With this request failing each time, the form has to go on with 0 as the number of the
        // rules. That is the `CombinationID` expected further down.
        suite.trouble('attributeCombination', { status: 500, times: 99 })
        // Two earlier claims, one amount as text and one as a number. Only the ₹200 of 5 December
        // may count against a bill of that day, which leaves ₹300. The ₹450 have the same day of
        // the month but belong to November.
        suite.alter('claim_get_daily_eligibility', reply => {
          reply.Table2 = [
            { ClaimDate: '5 Dec 2026', ClaimAmount: '200', ClaimSubTypeID: 202 },
            { ClaimDate: '5 Nov 2026', ClaimAmount: 450, ClaimSubTypeID: 201 },
          ]
        })
      },
    })
    await expect.element(page.getByRole('heading', { name: 'Meals: new voucher' })).toHaveFocus()
    // Pressed on an empty form, so that the date and the bill amount are marked at once.
    await button('Add').click()
    await marks('Please choose claim date.')
    await marks('Please provide valid bill amount.')
    await fill({
      'Bill date': '2026-12-05',
      'Bill amount': '400',
      'Claim amount': '400',
      'Payment mode': 'UPI',
    })
    await marks('Attachment is mandatory.')
    await attach('lunch.pdf')
    await button('Add').click()
    await told('Claim amount cannot be greater than the balance of ₹300 for 5 Dec 2026.')
    // Back asks first, since something was entered. Keep stays in the form, and the `add` below
    // has to give only another date because the rest is still there.
    await button('Back').last().click()
    await button('Keep').click()
    expect(suite.last('claim_get_daily_eligibility')).toMatchObject({
      ClaimDate: '2026-12-5',
      CombinationID: 0,
      TravelClassID: null,
    })
    // Neither of the two earlier claims is of 6 December, so the same ₹400 that were refused for
    // the day before now pass.
    await add({ 'Bill date': '2026-12-06' })
    await expect.element(page.getByRole('heading', { name: 'Added Vouchers (1)' })).toHaveFocus()
    await apply()
    await told(/has been sent for approval/)
    expect(suite.last('claim_save').PaymentTypeID).toBe('3')
  })
})

// The server files the claim, but its reply never reaches the app. The form must find out by
// itself that the claim has arrived: it tells the user so, sends nothing twice, and keeps nothing
// as unsent.
test('a claim whose answer got lost stands once, and nothing of it in the next form', async () => {
  const { suite } = await start('Conveyance')
  await add(drive('01', '10'))
  suite.trouble('claim_save', { isLost: true })
  await apply()
  await told('Your claim has been sent.')
  expect(suite.asked('claim_save')).toHaveLength(1)
  await untilCalm(suite)
  expect(hasUnsent()).toBe(false)
})

// Both rows start alike: the save arrives, its reply is lost, and the history that could tell so
// fails as well. `tries` is the number of saves expected in the end: 1 where the user sends the
// same claim again, 2 where the voucher was changed in between.
test.each([
  ['is known again, though each try has an id of its own', 1],
  ['is not taken for a corrected one of the same sum', 2],
])('a claim that nobody could find at first %s', async (_, tries) => {
  const { suite } = await start('Conveyance')
  await add(drive('01', '10'))
  const release = suite.hold('claim_save', { isLost: true })
  await apply()
  // The history is made to fail only once the save is on its way, and before its reply is let go.
  // Otherwise the form could find the claim at once, and the doubt that this test needs would not
  // come up.
  await expect.poll(() => suite.asked('claim_save').length).toBe(1)
  suite.trouble('transition_history', { status: 500, times: 99 })
  release()
  await told(/know yet whether it has arrived/, 'Ok')
  suite.trouble('transition_history', { times: 0 })
  // The new day leaves the distance at 10 km and the sum at ₹120. So the sum alone can't tell the
  // corrected claim from the first one.
  if (tries > 1) {
    await button('Edit Voucher 1').click()
    await fill({ 'Day of travel': '2026-12-02' })
    await button('Update').click()
  }
  await button('Apply now').click()
  // Both are told that the earlier one has arrived. Cancel leaves it at the one save, while Send
  // files the corrected claim as a second one.
  await told(/What you sent at .* has arrived/, tries > 1 ? 'Send' : 'Cancel')
  if (tries > 1) await told(/has been sent/)
  await untilCalm(suite)
  expect(hasUnsent()).toBe(false)
  expect(suite.asked('claim_save')).toHaveLength(tries)
})

test('a returned claim whose answer got lost is found also behind a page of newer ones', async () => {
  const prepare = (suite: Suite) => {
    const company = suite.company('DEMO')
    const voucher = { ClaimSubTypeID: '201', ClaimAmount: '10.00' }
    // Files nine submitted meals of ₹10, from 1 to 9 December, to stand before the returned claim
    // of ₹350 in the history. The loop ends at 9 because the date is put together with a fixed 0
    // before the day.
    for (let day = 1; day < 10; day++)
      fileClaim(company, personOf(company, 'E1001'), {
        typeId: 2,
        isSubmit: true,
        vouchers: [{ ...voucher, ClaimDate: `2026-12-0${day}` }],
      })
  }
  const { suite } = await openApp({ as: 'E1001', route: 'claims', prepare })
  await openFromHistory(/^Meals.*₹350/)
  suite.trouble('claim_save', { isLost: true })
  await apply()
  await told('Your claim has been sent.')
})

test('a draft whose answer got lost is saved once, and again in its place', async () => {
  const { suite } = await start('Conveyance')
  // Ids above 5000 are those given out during the test, so claims that the company had from the
  // start don't count. Ids are turned into numbers, because a comparison of texts would go by
  // their digits.
  const filed = () => claimsOf(suite.company('DEMO')).filter(({ id }) => Number(id) > 5000)
  await add(drive('01', '10'))
  suite.trouble('claim_save', { isLost: true })
  await button('Save as draft').click()
  // A new draft can be found among the stored claims though its reply is lost, so the user is told
  // that it was saved.
  await told('Your draft has been saved.')
  expect(filed()).toHaveLength(1)

  await openFromHistory(/^Conveyance.*₹120/)
  suite.trouble('claim_save', { isLost: true })
  await button('Save as draft').click()
  // For a draft that was stored before, the form can't tell whether the change has arrived. Saving
  // again is harmless, as it goes under the same id: one claim is left, not two.
  await told(/know yet whether it has arrived/)
  await button('Save as draft').click()
  await told(/has been saved as a draft/)
  expect(filed()).toHaveLength(1)
})

test('a claim that may have arrived waits while the user looks at the list', async () => {
  const { suite } = await start('Conveyance')
  await add(drive('01', '10'))
  suite.trouble('transition_history', { refuse: 'Closed today.', times: 99 })
  suite.trouble('claim_save', { isLost: true })
  await apply()
  // Waits for the message but leaves the popup open. The history has to answer again before Ok is
  // pressed, so that the list can find out about the claim.
  await sees(/know yet whether it has arrived/)
  suite.trouble('transition_history', { times: 0 })
  await button('Ok').click()
  backButtonHandler()
  await expect.element(card('Conveyance')).toHaveTextContent('In process')
  // The card doesn't open an empty form here: the claim that may have arrived is still in hand,
  // with its voucher of 10 km, or ₹120.
  await button('Apply Now: Conveyance').click()
  await expect.element(card('Voucher 1')).toHaveTextContent('₹120')
})

// With Auto the amounts are worked out from the distance, and their fields are closed to the user.
// A complaint that the bill is zero would ask for something that can't be typed, so the distance
// is asked for instead.
test('a mode that pays by distance asks for the distance, not for amounts that nobody can type', async () => {
  await start('Conveyance')
  await fill({ 'Travel mode': 'Auto' })
  const distance = page.getByLabelText(/^Distance in km/)
  await expect.element(distance).toBeRequired()
  await button('Add').click()
  await expect.element(page.getByText('Please enter the distance.')).toBeVisible()
  await expect.element(page.getByText(/cannot be zero/)).not.toBeInTheDocument()
})

// For 50 km a car is paid 50 × 12 = ₹600, so the typed ₹700 are too much and are replaced, with a
// warning. The typed amount is kept aside all the while, and Bus, where the user enters the bill,
// brings the ₹700 back.
test('warns of a typed bill above rate × distance, and gives it back with a mode that takes it', async () => {
  await start('Conveyance')
  await fill({ 'Distance in km': '50', 'Bill amount': '700', 'Travel mode': 'Car' })
  await told('Claim amount cannot be greater than summation of per unit rate defined.')
  await expect.element(field('Bill amount')).toHaveValue('600.00')
  await fill({ 'Travel mode': 'Bike' })
  await expect.element(field('Claim amount')).toHaveValue('250.00')
  // The bike's 50 × 5 = ₹250 are below the typed bill too, but the warning was given for the car
  // and doesn't come again.
  await expect.element(button('Ok')).not.toBeInTheDocument()
  await fill({ 'Travel mode': 'Bus' })
  await expect.element(field('Bill amount')).toBeEnabled()
  await expect.element(field('Bill amount')).toHaveValue('700.00')
  // Nothing that was entered is left, so nobody is asked.
  await fill({ 'Distance in km': '', 'Bill amount': '', 'Travel mode': 'Select' })
  await button('Back').last().click()
  await expect.element(card('Conveyance')).toBeVisible()
})

// Here the fare comes from an added voucher and not from typing in the open form. Car replaces it
// with 10 × 12 = ₹120, and going back to Taxi must bring the ₹90 again.
test('a fare that was added before comes back after a slip at the travel mode, too', async () => {
  await start('Conveyance')
  await add({ ...drive('01', '10', 'Taxi'), 'Bill amount': '90', 'Claim amount': '90' })
  await button('Edit Voucher 1').click()
  await fill({ 'Travel mode': 'Car' })
  await expect.element(field('Claim amount')).toHaveValue('120.00')
  await fill({ 'Travel mode': 'Taxi' })
  await expect.element(field('Claim amount')).toHaveValue('90.00')
})

/**
 * Is laid over a copy of the row for `FromPlace`, so the new field takes over whatever else that
 * row says. It has no display name, yet the form still has to call it State of vendor.
 */
const stateOfVendor = { FieldIDName: 'StateOfVendor', DisplayName: null, DisplayOrder: 99 }

// The two numbers say how each company gets its lists: DEMO with one combined request and none for
// the cities, NEXT the other way round. What the user sees is the same for both.
test.each([
  ['DEMO', 0, 1],
  ['NEXT', 1, 0],
])(
  '%s: a hotel bill for several nights has the limit of each, and may be split',
  async (company, cityLists, combined) => {
    const { suite } = await start('Hotel', {
      company,
      prepare(suite) {
        suite.alter('claim_other_fieldConfig', ({ Table1 }) => {
          Table1.push({
            ...Table1.find((row: { FieldIDName: string }) => row.FieldIDName === 'FromPlace')!,
            ...stateOfVendor,
          })
        })
        // Three lists are refused the first time, and each must be told in its own place with its
        // own Retry, while the rest of the form stays usable.
        suite.trouble('claim_get_sub_type_ms', { refuse: 'The sub-types are being revised.' })
        suite.trouble('claimStateList', { refuse: 'The states are being revised.' })
        suite.trouble('claimApproverList', { refuse: 'The approvers are being revised.' })
        suite.alter('attributeCombination', () => ({ attributeBaseId: 4 }))
      },
    })
    await sees('The sub-types are being revised.')
    await button('Retry').click()
    await sees('The approvers are being revised.')
    await fill({
      'Bill date': '2026-12-05',
      'Bill number': 'H1',
      'Town of the hotel': 'Mumbai',
      'SGST amount': '360',
      'CGST amount': '360',
    })
    // Without the nights the balance is that of the bill date, ₹9,000. From 3 to 5 December there
    // are two nights, so it becomes 2 × 9,000 = ₹18,000.
    await sees(/Balance for 5\sDec.*₹9,000/s)
    await fill({ 'Bill amount (before GST)': '18000', 'Check-in': '2026-12-03', 'Check-out': '2026-12-05' })
    await sees(/Balance for 3\sDec.*5\sDec.*₹18,000/s)
    await button('Add').click()
    // The state is mandatory, but its list has not come. The user is told of both, so it is plain
    // why nothing can be chosen.
    await told('State of vendor is mandatory.')
    await sees('The states are being revised.')
    // Two Retry buttons are on the page now, for the states and for the approvers. Once the first
    // has worked only one is left, so the second click needs no `first()`.
    await button('Retry').first().click()
    await button('Retry').click()
    await sees('Deepa Menon')
    await fill({ 'State of vendor': 'Gujarat' })
    await button('Add').click()
    // The taxes count as well: 18,000 + 360 + 360 = ₹18,720 is above the ₹18,000 of two nights.
    // With a bill of ₹12,000 the claim is 12,720 and passes.
    await told('Claim amount cannot be greater than the balance of ₹18,000 for 3 Dec – 5 Dec 2026.')
    await add({ 'Bill amount (before GST)': '12000' })
    await sees('Total Claim Amt ₹12,720')
    expect(suite.last('claim_get_daily_eligibility')).toMatchObject({ CityID: '2', CombinationID: 17 })
    expect(suite.asked('claim__city_master')).toHaveLength(cityLists)
    expect(suite.asked('fillAllDropDowns')).toHaveLength(combined)

    await button('Add Voucher').click()
    // The same bill number again, for the night after and another town. Within one claim this must
    // not be refused as a bill that was claimed before.
    await add({
      'Bill date': '2026-12-06',
      'Bill number': 'H1',
      'Check-in': '2026-12-05',
      'Check-out': '2026-12-06',
      'Town of the hotel': 'Pune',
      'State of vendor': 'Gujarat',
      'Bill amount (before GST)': '4000',
    })
    await apply()
    await told(/has been sent for approval/)
  },
)

// The claim is distance × rate plus the extras: 230 × 12 + 160 = ₹2,920. Corrected to 320 km it is
// 320 × 12 + 160 = ₹4,000, and the card has to name each part.
test.each(['DEMO', 'NEXT'])(
  '%s: one’s own vehicle is paid by its distance, also once that is corrected, and its card names the extras',
  async company => {
    await start('Outstation Tours', { company })
    // The sub category is filled in by itself first, because the vehicle and the distance are
    // fields that come with it.
    await fill({ 'Sub Category': 'Own vehicle, over 150 km a day', 'Day of travel': '2026-12-05' })
    await fill({ Vehicle: 'Car', 'Distance in km': '230', 'Tolls and parking': '160' })
    await expect.element(field('Rate per km')).toBeDisabled()
    await expect.element(field('Claim amount')).toHaveValue('2920.00')
    await add({ 'Distance in km': '320', 'Travel purpose': 'Training' })
    await expect
      .element(card('Voucher 1'))
      .toHaveTextContent(
        /Distance in km\s*320.*Rate per km\s*₹12.*Tolls and parking\s*₹160.*Claim amount\s*₹4,000.*Travel purpose\s*Training/,
      )
  },
)

test.each(['DEMO', 'NEXT'])('%s: a tour’s bill is claimed without its drinks', async company => {
  await start('Outstation Tours', { company })
  // Accommodation alone, at ₹3,600, is more than the whole bill of ₹1,400, so one of the two must
  // be a slip. The form asks, and Cancel leads back to the bill amount.
  await fill({ 'Bill date': '2026-12-05', 'Bill amount': '1400', Accommodation: '3600' })
  await button('Add').click()
  const question = page.getByRole('dialog', { name: 'Is the bill for ₹1,400?' })
  await expect.element(question).toHaveTextContent('The other amounts alone come to ₹3,600.')
  await button('Cancel', question).click()
  await expect.element(field('Bill amount')).toHaveFocus()
  // Who enters the bill's own amount hasn't thought of the drinks yet.
  await fill({
    'Bill amount': '5900',
    'Claim amount': '5900',
    Accommodation: '3600',
    'Alcoholic drinks': '300',
  })
  // The claim was typed as the full bill of ₹5,900, so the drinks still come off: 5,900 - 300 =
  // ₹5,600.
  await expect.element(field('Claim amount')).toHaveValue('5600.00')
  await sees('₹5,900 less ₹300 is ₹5,600')
  await fill({ 'Claim amount': '5000', 'Alcoholic drinks': '350' })
  // ₹5,000 is an amount of the user's own, so it stands when the drinks change. The form only says
  // what the sum would be: 5,900 - 350 = ₹5,550.
  await expect.element(field('Claim amount')).toHaveValue('5000.00')
  await sees('₹5,900 less ₹350 would be ₹5,550')
})

// The claim follows the bill, less what is subtracted: 800 - 100 = ₹700. A typed ₹50 ends that,
// and a new bill of ₹500 leaves it alone. Emptying the field lets the claim follow again, and 900
// - 100 gives ₹800.
test('a claim is for its bill until the user enters another amount', async () => {
  await start('Mobile')
  const claimed = (amount: string) => expect.element(field('Claim amount')).toHaveValue(amount)
  await fill({ 'Bill amount': '800', 'Amount subtracted': '100' })
  await claimed('700.00')
  await fill({ 'Claim amount': '50', 'Bill amount': '500' })
  await claimed('50.00')
  await fill({ 'Claim amount': '', 'Bill amount': '900' })
  await claimed('800.00')
})

// The year on show runs to 31 March 2026. February is ten months after April, and counted from
// April 2025 that is 1 February 2026.
test('the bill month moves the date within the year shown', async () => {
  await openApp({ as: 'E1001', route: 'claims' })
  await button('Last Year').click()
  await expect.element(card('Mobile')).toHaveTextContent('Balance ₹9,600')
  await button('Apply Now: Mobile').click()
  await expect.element(field('Bill issued to')).toHaveValue('Priya  Nair')
  await expect.element(field('Telephone number')).toBeDisabled()
  await fill({ 'Bill amount': '800', 'Amount subtracted': '100' })
  await sees('₹800 less ₹100 is ₹700')
  await fill({ 'Bill month': 'February' })
  await expect.element(field('Bill date')).toHaveValue('2026-02-01')
  // The date is already in the month that is chosen, so it stays as typed and doesn't jump to the
  // first. It lies after the year shown, which only Add complains about.
  await fill({ 'Bill date': '2026-05-20', 'Bill month': 'May' })
  await expect.element(field('Bill date')).toHaveValue('2026-05-20')
  await fill({ 'Bill amount': '99.6', 'Claim amount': '99.6' })
  await button('Add').click()
  await marks('The latest date is 31 Mar 2026.')
  await expect.element(field('Bill amount')).toHaveValue('99.60')
})

// In the current year April is 1 April 2026, but March would be March 2027. No date can be filled
// in for that, so the field is emptied, and a text names where a bill of last March belongs.
test('a bill month that has yet to come leaves the date to the user, and says where such a bill belongs', async () => {
  await start('Mobile')
  const belongs = page.getByText(
    'Bills before 1 Apr 2026 can only be claimed under “Last Year”, above the claim types.',
  )
  await fill({ 'Bill month': 'April' })
  await expect.element(field('Bill date')).toHaveValue('2026-04-01')
  await expect.element(belongs).not.toBeInTheDocument()
  await fill({ 'Bill month': 'March' })
  await expect.element(belongs).toBeVisible()
  await expect.element(field('Bill date')).toHaveValue('')
  await fill({ 'Bill date': '2026-04-01' })
  await button('Add').click()
  // A date typed by hand doesn't help while the month still says March: the month itself is
  // marked.
  await marks('This month has yet to come.')
})

// The reply says that the category has no previous year. The text may then name the rule, but not
// a “Last Year” button that the user wouldn't find.
test('names no way to last year where the company has closed it', async () => {
  const category = [{ categoryId: 2, previousYearApplicable: '0' }]
  const prepare = (suite: Suite) => suite.alter('CDConsolidateClaimHomePage', () => ({ category }))
  await start('Mobile', { prepare })
  await fill({ 'Bill month': 'March' })
  await sees("Bills before 1 Apr 2026 belong to last year's claims.")
})

// Each amount is rounded by itself before the subtraction: 799.5 becomes 800, 200.4 becomes 200,
// and the claim is ₹600. The type comes with a code and no description, so the form has to know it
// by the code alone.
test('NEXT: a mobile bill is rounded to rupees and loses the amount subtracted, also under a bare code', async () => {
  const { suite } = await start('Mobile', {
    company: 'NEXT',
    prepare: suite =>
      suite.alter('CDGetClaimEligibilityDetails', types => {
        const type = types.find((one: { claimDesc: string }) => one.claimDesc === 'Mobile')
        if (type) Object.assign(type, { claimCode: 'Mobile', claimDesc: null })
      }),
  })
  await fill({ 'Bill month': 'December', 'Bill date': '2026-12-05', 'Amount subtracted': '200.4' })
  await expect.element(page.getByText(/ less /)).not.toBeInTheDocument()
  await attach('phone.pdf')
  await add({ 'Bill amount': '799.5' })
  await expect
    .element(page.getByRole('article', { name: 'Voucher 1' }))
    .toHaveTextContent(/Amount subtracted\s*₹200/)
  await apply()
  await told(/has been sent for approval/)
  expect(sentRows(suite)).toMatchObject([
    { ClaimMonth: '12', BillAmount: '800.00', OtherAmount: '200.00', ClaimAmount: '600.00' },
  ])
  expect(suite.last('CDViewPunchDetailsForDate').DateForInOut).toBe('2026-12-5')
  expect(suite.asked('')[0]!.query).toMatchObject({
    ModuleName: 'ClaimManagementSystem/tempfiles',
    TokenValue: 'NEXT',
  })
})

// Diya has no balance, so the choice is taken back after the message. For the sons, the bill and
// the claim start out with the child's balance: ₹12,000 for Aditya and ₹9,500.50 for Rohan.
test('claims for each child once, with its record and balance', async () => {
  const { suite } = await start('Child Education')
  await fill({ 'Bill date': '2026-12-05', 'Relation type': 'Daughter', Child: 'Diya Nair' })
  await told(/^Eligibility does not exist for Diya Nair Or you have availed max eligibility/)
  await expect.element(field('Child')).toHaveValue('')
  await fill({ 'Relation type': 'Son', Child: 'Aditya Nair' })
  await expect.element(field('Date of birth')).toHaveValue('2015-04-05')
  await fill({ 'Claim amount': '7000' })
  // The user has typed only the claim. The bill of ₹12,000 is still the amount that the form put
  // in, so it asks whether the bill really says so.
  await button('Add').click()
  await button('Yes', page.getByRole('dialog', { name: 'Is the bill for ₹12,000?' })).click()

  await button('Add Voucher').click()
  await fill({ 'Bill date': '2026-12-05', 'Relation type': 'Son', Child: 'Rohan Nair' })
  await expect.element(field('Claim amount')).toHaveValue('9500.50')
  // Aditya is taken by the first voucher and is not offered to the second. The first itself must
  // still show him when it is opened again, since a voucher isn't one of its own others.
  await expect.element(page.getByRole('option', { name: /Aditya Nair/ })).not.toBeInTheDocument()
  await button('Add').click()
  await button('Yes').click()

  await button('Edit Voucher 1').click()
  await expect.element(field('Child')).toHaveDisplayValue(/Aditya Nair/)
  await expect.element(field('Grade')).toHaveDisplayValue(/Class 6/)
  await button('Update').click()
  await apply()
  await told(/has been sent for approval/)
  expect(sentRows(suite)).toMatchObject([
    { FamilyID: '9101', ChildNumber: '1', DateOfBirth: '04/05/2015', ClaimAmount: '7000.00' },
    { FamilyID: '9102', ChildNumber: '2', PrimarySecondary: '1' },
  ])
})

// Rohan is chosen before there is a date, and gets ₹9,500.50. With a date the balance is asked for
// anew, and its ₹4,000 replace the amount that the form had put in. Once the user has typed
// ₹3,000, a further date asks again but leaves the claim alone.
test('a child’s balance is that of the claim date, also where the date comes last', async () => {
  const { suite } = await start('Child Education')
  await fill({ 'Relation type': 'Son', Child: 'Rohan Nair' })
  await expect.element(field('Claim amount')).toHaveValue('9500.50')
  suite.trouble('claim_get_edu_bal_amount', { reply: { Code: 1, Table1: '[{"BalanceAmount":4000}]' } })
  await fill({ 'Bill date': '2026-12-05' })
  await expect.element(field('Claim amount')).toHaveValue('4000.00')
  expect(suite.last('claim_get_edu_bal_amount').ClaimDate).toBe('12/05/2026')
  await fill({ 'Claim amount': '3000', 'Bill date': '2026-12-06' })
  await expect.poll(() => suite.last('claim_get_edu_bal_amount').ClaimDate).toBe('12/06/2026')
  await untilCalm(suite)
  await expect.element(field('Bill amount')).toHaveValue('4000.00')
  await expect.element(field('Claim amount')).toHaveValue('3000.00')

  // The reply is held while the user types into another field. When it comes, it must not take the
  // focus or the keys that were typed meanwhile.
  const release = suite.hold('claim_get_edu_bal_amount')
  await fill({ 'Bill date': '2026-12-08' })
  await field('Bill number').click()
  await userEvent.keyboard('S/12')
  release()
  await untilCalm(suite)
  await expect.element(field('Bill number')).toHaveValue('S/12')
  await field('Bill date').click({ position: { x: 20, y: 30 } })
  // The date is typed key by key with the month first, as 7 December 2026. The claim of ₹3,000 has
  // to outlast this too.
  await userEvent.keyboard('12072026')
  await button('Add').click()
  await expect.element(card('Voucher 1')).toHaveTextContent(/7\sDec.*₹3,000/s)
})

// The balance of ₹9,500.50 comes only after a claim of ₹100 and a bill of ₹120 were typed, one
// before the child was chosen and one while the reply was held. Neither may be overwritten, while
// the child's record still has to be filled in.
test('a child stays chosen while its balance is asked for, and the amounts typed before and meanwhile stand', async () => {
  const { suite } = await start('Child Education')
  await fill({ 'Bill date': '2026-12-05', 'Claim amount': '100', 'Relation type': 'Son' })
  // The option has to be there before the key R can choose it in the list.
  await expect.element(page.getByRole('option', { name: /Rohan Nair/ })).toBeInTheDocument()
  const release = suite.hold('claim_get_edu_bal_amount')
  ;(field('Child').element() as HTMLElement).focus()
  await userEvent.keyboard('R')
  await expect.poll(() => suite.held).toBe(1)
  await expect.element(field('Child')).toHaveDisplayValue(/Rohan Nair/)
  ;(field('Bill amount').element() as HTMLElement).focus()
  await userEvent.keyboard('120')
  release()
  await untilCalm(suite)
  // The field still has the focus, so its text stands as typed, without decimals. The claim was
  // left long ago and shows them.
  await expect.element(field('Bill amount')).toHaveValue('120')
  await expect.element(field('Claim amount')).toHaveValue('100.00')
  await expect.element(field('Date of birth')).not.toHaveValue('')
})

// Whichever comes first, a typed bill of ₹950 is below Aditya's ₹12,000, so the claim is the bill
// and not the balance. A claim of ₹900 that the user types then stands, though both the bill and
// the child change.
test.each(['before', 'after'])(
  'a bill that is typed %s the child is claimed, and no more than that',
  async order => {
    await start('Child Education')
    await fill({ 'Relation type': 'Son' })
    if (order === 'before') await fill({ 'Bill amount': '950' })
    await fill({ Child: 'Aditya Nair' })
    await expect.element(field('Date of birth')).not.toHaveValue('')
    if (order === 'after') {
      await field('Bill amount').click()
      // Selects the whole text first, as the form has already put the balance in there.
      await userEvent.keyboard('{Control>}a{/Control}950')
    }
    await expect.element(field('Claim amount')).toHaveValue('950.00')
    await field('Claim amount').click()
    await userEvent.keyboard('{Control>}a{/Control}900')
    await fill({ 'Bill amount': '980', Child: 'Rohan Nair' })
    await expect.element(field('Date of birth')).not.toHaveValue('')
    await expect.element(field('Claim amount')).toHaveValue('900.00')
  },
)

// After the restart the form must still know that ₹12,000 came from the balance and not from the
// user. Only then may Rohan's ₹9,500.50 replace it. A bill of ₹20,000 stays as typed, but no more
// than Aditya's ₹12,000 of it is claimed.
test('another child brings its own balance, also after the phone has ended the app', async () => {
  await start('Child Education')
  await fill({ 'Relation type': 'Son', Child: 'Aditya Nair' })
  await expect.element(field('Claim amount')).toHaveValue('12000.00')
  await startAgain({ as: 'E1001', route: 'claims' })
  await expect.element(field('Claim amount')).toHaveValue('12000.00')
  await fill({ Child: 'Rohan Nair' })
  await expect.element(field('Claim amount')).toHaveValue('9500.50')
  await fill({ 'Bill amount': '20000', Child: 'Aditya Nair' })
  await expect.element(field('Claim amount')).toHaveValue('12000.00')
  await expect.element(field('Bill amount')).toHaveValue('20000.00')
})

test("the form names a child's balance, also of an added voucher, and takes no claim beyond it", async () => {
  const { suite } = await start('Child Education')
  await fill({ 'Bill date': '2026-12-05', 'Relation type': 'Son', Child: 'Aditya Nair' })
  await sees('The balance for Aditya Nair is ₹12,000.')
  await sees(/enter what the bill says/)
  await fill({ 'Bill amount': '14500', 'Claim amount': '14000' })
  // The hint goes once the user has entered a bill of their own.
  await expect.element(page.getByText(/enter what the bill says/)).not.toBeInTheDocument()
  await button('Add').click()
  await marks('The balance for Aditya Nair is ₹12,000.')
  await add({ 'Claim amount': '11000' })
  await button('Edit Voucher 1').click()
  await sees('The balance for Aditya Nair is ₹12,000.')
  // Fifty paise above the balance are refused, and the full ₹12,000 below pass: the balance itself
  // may be claimed.
  await fill({ 'Claim amount': '12000.50' })
  await button('Update').click()
  await marks('The balance for Aditya Nair is ₹12,000.')
  await fill({ 'Claim amount': '12000' })
  await button('Update').click()
  await apply()
  await told(/has been sent for approval/)
  // The voucher keeps the balance so that the form can name it when it is opened again. It is no
  // part of what the server gets.
  expect(sentRows(suite)[0]).not.toHaveProperty('eduEligibility')
})

// The claim is the smaller of the bill and the balance: of ₹14,000 only ₹12,000 are claimed,
// already while the form is being filled in.
test("NEXT: of a bill above a child's balance no more than that is claimed, and the form says so", async () => {
  await start('Child Education', { company: 'NEXT' })
  await fill({ 'Relation type': 'Son', Child: 'Aditya Nair', 'Bill amount': '14000' })
  await expect.element(field('Claim amount')).toHaveValue('12000.00')
  await sees('The balance for Aditya Nair is ₹12,000.')
})

// Meets one failure after another on the way to a filed claim: a bill that was claimed before, no
// id, no fuel conversion, a server error and no network. After each of them the same form has to
// be ready for the next try.
test('every save that doesn’t go through says so and loses nothing; the next one files the claim once', async () => {
  const { suite, online } = await start('Car Fuel')
  const fuel = {
    'Sub Category': 'Diesel',
    'Bill date': '2026-12-05',
    'Bill amount': '900',
    'Claim amount': '900',
  }
  await add({ ...fuel, 'Bill number': 'FS-9920' })
  await apply()
  await told('The bill FS-9920 has been claimed before.')
  await button('Edit Voucher 1').click()
  await fill({ 'Bill number': 'FS-9921' })
  await button('Update').click()

  suite.trouble('get_request_claim_id', { refuse: 'No id today.' })
  await apply()
  await told('No id today.')
  suite.trouble('claim_fuel_conversion', { reply: { Code: 1, Message: 'Success', Table1: '[]' } })
  await button('Apply now').click()
  await told('Unable to fuel conversion, please try again.')
  suite.trouble('claim_save', { status: 500 })
  await button('Apply now').click()
  await button('Cancel').click()
  online(false)
  await button('Apply now').click()
  await told(/network/, 'Cancel')
  online(true)
  await button('Back').last().click()
  await button('Keep').click()
  expect(suite.asked('claim_save')).toHaveLength(2)

  // Clicks the element itself twice in a row, with no waiting in between as a locator would have.
  // Just one more save may go out, so the count rises from 2 to 3.
  const applyNow = button('Apply now').element() as HTMLElement
  applyNow.click()
  applyNow.click()
  await told(/has been sent for approval/)
  expect(suite.asked('claim_save')).toHaveLength(3)
  expect(suite.last('claim_save')).toMatchObject({
    ClaimTypeID: '11',
    ClaimSubTypeID: '1102',
    IsFuelConversion: 0,
  })
  expect(suite.last('check_vocher_root_id')).toMatchObject({ RootId: 1, ClaimID: '11' })
})

test('a returned claim finds its payment mode by name, and goes again under its own id, also where nobody can file its type any more', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'NEXT',
    route: 'claims',
    // Takes Meals out of the types that the user can file. The returned claim of that type still
    // has to open with its fields and lists.
    prepare: suite =>
      suite.alter('CDGetClaimEligibilityDetails', types =>
        types.filter(({ claimDesc }: { claimDesc: string }) => claimDesc !== 'Meals'),
      ),
  })
  await openFromHistory(/^Meals.*₹350/)
  await sees('The bill cannot be read.')
  await button('Edit Voucher 1').click()
  await sees('Meals: change a voucher')
  await expect.element(field('Payment mode')).toHaveDisplayValue(/Card/)
  await button('Remove Lunch-bill.pdf').click()
  // The upload gets an answer that isn't the usual one. The user is told, no attachment is taken
  // over, and the next try with the same file name has to work.
  suite.trouble('', { reply: 'failed' })
  fakeDevice.file = new File(['x'], 'new.pdf')
  await page.getByRole('button', { name: /^Attach the bill/ }).click()
  await told('Error uploading image')
  await attach('new.pdf')
  await sees('For another bill, add another voucher.')
  await button('Update').click()
  await apply()
  await told('Your claim 407 has been sent for approval.')
  expect(sentRows(suite)).toMatchObject([{ PaymentId: '2', ClaimDate: '12/08/2026' }])
})

// Here no voucher is opened, so the form for a voucher never gets to look up the payment mode.
// Sending must find the id 2 for it all the same.
test('a stored voucher that is sent again untouched carries its payment mode’s id, not its name', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  await openFromHistory(/^Meals.*₹350/)
  await apply()
  await told('Your claim 407 has been sent for approval.')
  expect(sentRows(suite)).toMatchObject([{ PaymentId: '2' }])
  expect(suite.last('claim_save').PaymentTypeID).toBe('2')
})

// Goes to another sub category and back, and then does the same with an added voucher. Shared
// fields must keep their values even where the choices are fetched anew, and the changed voucher
// must replace the old one: a single card with ₹200 is left.
test('another sub category keeps what stood in the fields that it shares, choices, bills and stored vouchers too', async () => {
  await start('Meals')
  await fill({ 'Bill number': 'M-7', 'Bill date': '2026-12-05', 'Payment mode': 'Card' })
  await attach('lunch.pdf')
  await fill({ 'Sub Category': 'Late shift meal' })
  await fill({ 'Sub Category': 'Working meal' })
  await expect.element(field('Payment mode')).toHaveDisplayValue(/Card/)
  await add({ 'Bill amount': '250', 'Claim amount': '200' })
  await button('Edit Voucher 1').click()
  await fill({ 'Sub Category': 'Late shift meal' })
  await expect.element(field('Bill number')).toHaveValue('M-7')
  await expect.element(field('Claim amount')).toHaveValue('200.00')
  await expect.element(page.getByRole('button', { name: /^View .*pdf/ })).toBeVisible()
  await sees(/Balance for 5\sDec.*₹500/s)
  await button('Update').click()
  await expect.element(card('Voucher 1')).toHaveTextContent('M-7')
  await expect.element(card('Voucher 2')).not.toBeInTheDocument()
  await sees('Total Claim Amt ₹200')
})

// Typing at the end of 5000.00 gives 5000.004500, which has too many decimals. Rounding it would
// claim something that the user never meant, so the text stays. The same goes for 1.500, which may
// mean fifteen hundred or one and a half.
test('what is no clear amount stays as it was typed, and is named', async () => {
  await start('Conveyance')
  await fill({ 'Day of travel': '2026-12-05', 'Bill amount': '5000', 'Claim amount': '5000' })
  await field('Bill amount').click()
  await expect.element(field('Claim amount')).toHaveValue('5000.00')
  await field('Claim amount').click()
  await userEvent.keyboard('{End}4500')
  await button('Add').click()
  await expect.element(field('Claim amount')).toHaveValue('5000.004500')
  await fill({ 'Bill amount': '1.500', 'Bill number': 'B1' })
  await expect.element(field('Bill amount')).toHaveValue('1.500')
  await expect.element(field('Bill amount')).toHaveAccessibleDescription(/at most 9 digits and 2 decimals/)
})

// With a comma the text could mean 45 litres and a fraction or over forty-five thousand, so the
// form asks. With a point there is one reading, and three decimals are fine for litres.
test('litres as a pump prints them are no thousands of litres', async () => {
  await start('Car Fuel')
  // The bill number is filled in after the litres so that their field is left, which is when its
  // text is looked at.
  await fill({ Litres: '45,123', 'Bill number': 'B1' })
  await button('Add').click()
  await expect.element(field('Litres')).toHaveValue('45,123')
  await expect.element(field('Litres')).toHaveAccessibleDescription(/^“45,123” can be read in two ways/)
  await fill({ Litres: '45.123', 'Bill number': 'B2' })
  await expect.element(field('Litres')).toHaveAccessibleDescription('')
})

test('who chooses another category and types on loses no key', async () => {
  const { suite } = await start('Conveyance')
  // The form of Conveyance has to be complete before the replies are held, or the holds would
  // catch its requests instead of those for Meals.
  await untilCalm(suite)
  const releases = ['claim_get_sub_type_ms', 'claim_other_fieldConfig'].map(key => suite.hold(key))
  await fill({ Category: 'Meals' })
  ;(field('Category').element() as HTMLElement).focus()
  const date = field('Day of travel').element()
  // The keys go on while the fields of Meals are still to come: `l` is meant for the late shift
  // meal, and 12 is the month of the date.
  await userEvent.keyboard('{Tab}l{Tab}12')
  expect(document.activeElement).toBe(date)
  for (const release of releases) {
    release()
    await untilCalm(suite)
  }
  await expect.element(field('Travel mode')).not.toBeInTheDocument()
  await expect.element(field('Sub Category')).toHaveValue('202')
  await userEvent.keyboard('052026{Tab}{Tab}M-17')
  expect(document.activeElement).toBe(field('Bill number').element())
  // It must be the very same element, though its label has changed from Day of travel to Bill
  // date. A new one would have lost the focus and the month, and 052026 could not have completed
  // 12/05/2026.
  expect(field('Bill date').element()).toBe(date)
  await expect.element(field('Bill date')).toHaveValue('2026-12-05')
  await expect.element(field('Bill number')).toHaveValue('M-17')
})

test('a company that pays in dinars claims down to the thousandth', async () => {
  // The currency is shared by all tests in this run, so it is put back even where this one fails.
  // With three decimals 12.345 is a clear amount, and neither the check nor the sending may cut it
  // to two.
  settings.currency = { sign: 'KD', decimals: 3 }
  onTestFinished(() => {
    settings.currency = undefined
  })
  const { suite } = await start('Meals')
  const amounts = { 'Bill amount': 'KD 12.345', 'Claim amount': '12.345' }
  await add({ 'Bill date': '2026-12-05', ...amounts, 'Payment mode': 'UPI' }, 'a.pdf')
  await sees('Total Claim Amt KD 12.345')
  await apply()
  await told(/has been sent for approval/)
  expect(sentRows(suite)).toMatchObject([{ BillAmount: '12.345', ClaimAmount: '12.345' }])
})

// A blocked type shows its reason and no amounts, and opens no form. In travel expenses, the
// fields for the first sub category are held back until the second has been chosen; the late reply
// must not replace the fields of Tickets.
test('a blocked type says why; travel expenses have the fields of the sub-type chosen last, and no daily limit', async () => {
  const { suite } = await start('Relocation')
  await told('Packing & transport can be claimed only after a transfer order.')
  await expect.element(card('Relocation')).toHaveTextContent(/only after a transfer order/)
  await expect.element(card('Relocation')).not.toHaveTextContent('₹')
  await button('Apply Now: Travel Expenses').click()
  await expect.element(field('From place')).toBeVisible()
  expect(suite.last('claim_other_fieldConfig')).toMatchObject({ GetAllFieldConfig: '1', ClaimSubTypeID: '' })
  const release = suite.hold('claim_other_fieldConfig')
  await fill({ 'Sub Category': 'Hotel, meals and other expenses' })
  await fill({ 'Sub Category': 'Tickets' })
  await untilCalm(suite)
  release()
  await untilCalm(suite)
  await add({
    'Bill date': '2026-12-05',
    'Bill amount': '90',
    'Claim amount': '90',
    Project: 'Loom renewal',
  })
  expect(suite.asked('claim_get_daily_eligibility')).toHaveLength(0)
})

// The bill of ₹5,900 is entered under one category and taken along to the other. There the drinks
// come off, and 5,900 - 300 = ₹5,600 is filed under the type chosen last.
test('who has opened travel expenses turns to another category there, and keeps what is entered', async () => {
  const { suite } = await start('Travel Expenses')
  await fill({ 'Bill date': '2026-12-05', 'Bill amount': '5900', Category: 'Outstation Tours' })
  await add({ 'Alcoholic drinks': '300' })
  await sees('Total Claim Amt ₹5,600')
  await apply()
  await told(/has been sent for approval/)
  expect(claimsOf(suite.company('DEMO')).at(-1)).toMatchObject({
    typeId: 17,
    vouchers: [{ ClaimDate: '2026-12-05', BillAmount: '5900.00', ClaimAmount: '5600.00' }],
  })
})

test('what was declared for a claim goes with it where the user discards it, also while something else waits', async () => {
  // The same meal is entered before and after the discard, so the new claim looks just like the
  // old one. A tick that was remembered by what the claim says would wrongly come back.
  const meal = { 'Bill date': '2026-12-20', 'Bill amount': '460', 'Claim amount': '460' }
  const declaration = page.getByRole('checkbox')
  await start('Meals')
  await add(meal, 'a.pdf')
  await declaration.click()
  // The feedback leaves a second unsent entry behind, which is why the Discard button below is
  // looked for within the item for the claims.
  await startAgain({ as: 'E1001', route: 'appFeedback' })
  await field('Describe your experience').fill('Too slow')
  await startAgain({ as: 'E1001', route: 'claims' })
  await expect.element(declaration).toBeChecked()

  await startAgain({ as: 'E1001', route: 'home' })
  const left = page.getByRole('listitem').filter({ hasText: 'Claims' })
  await button('Discard', left).click()
  await button('Discard', page.getByRole('dialog')).click()
  navigate('claims')
  await button('Apply Now: Meals').click()
  await add(meal, 'b.pdf')
  await expect.element(declaration).not.toBeChecked()
})
