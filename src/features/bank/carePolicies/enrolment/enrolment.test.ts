/*
 * Walks through enrolments in a real browser page, from a policy's card to its confirmation, and
 * checks both what the user sees and what was sent. `openPolicy` logs in and taps the card; the
 * `suite` it returns can change, hold back or spoil replies, and records the requests. A test has
 * to set up a spoilt reply before the step that asks for it, and those needed on opening go into
 * `prepare`. The tests cover the care, assist and elite policies, drafts, failed lists and late
 * answers.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { textMessages } from '#base/texts'
import { language } from '#base/translate'
import { backButtonHandler } from '#frame/back'
import { untilCalm } from '#tests/calm'
import { expectLarge, search } from '#tests/pensioner'
import {
  expectStep,
  onCard,
  openPolicy,
  policyCard,
  saveStep,
  submitReview,
  tickBox,
} from '#tests/policyWalks'
import { choose, fill, region } from '#tests/profile'
import { button, field, marks, sees, told } from '#tests/taps'

/**
 * A pattern that starts with `^Basic Sum` and ends in a price picks a plan by both, so it also
 * proves the price.
 */
const choice = (name: string | RegExp) => page.getByRole('radio', { name })
const main = page.getByRole('main')
const copyAddress = () => button('Copy my registered address').click()

/**
 * The member's own box is ticked from the start in a new enrolment. Waiting for it makes sure that
 * the list of people has come before anything is typed.
 */
async function nameNominee() {
  await expect.element(tickBox(/Self/)).toBeChecked()
  await fill('Nominee name', 'Sudha Bhatt')
  await fill('Relation', 'Wife')
}

/**
 * Also used with an empty password, which goes out like the others.
 */
async function confirmWith(password: string, message: string) {
  await fill('One-time password', password)
  await button('Confirm').click()
  await told(message)
}

test('enrols in the care policy, from the address to the password', async () => {
  const { suite } = await openPolicy('P1001', 'Health Care', 'Enrol')
  // The cities come with their name under `description` in place of `cityName`, and the search has
  // to find them all the same.
  suite.alter('getCityMaster', cities =>
    cities.map(({ cityName, ...city }: Record<string, string>) => ({ ...city, description: cityName })),
  )
  await expect
    .element(main)
    .toHaveTextContent(/Ramesh Bhatt.*5 Jan 1964.*30214471001.*Shivajinagar, Pune \(00412\)/)
  // The copied PIN code belongs to the copied city, so choosing another city has to empty it.
  await copyAddress()
  await search('City', 'Mum', 'Mumbai')
  await expect.element(field('PIN code')).toHaveValue('')
  const country = page.getByRole('combobox', { name: 'Country' })
  // Copying also has to replace a country that is only half typed: “Ind” becomes “India” again.
  await country.fill('Ind')
  await copyAddress()
  await expect.element(country).toHaveValue('India')
  // Typing isn't choosing: although Mumbai is offered, “Mum” stays a fault until the option is
  // taken.
  await page.getByRole('combobox', { name: 'City' }).fill('Mum')
  await expect.element(page.getByRole('option', { name: 'Mumbai' })).toBeVisible()
  await fill('PIN code', '400001')
  await button('Next').click()
  await expect.element(page.getByText('“Mum” is not in the list.')).toBeVisible()
  await expectLarge()
  await search('City', 'Mum', 'Mumbai')
  await button('Next').dblClick({ delay: 100 })

  await expectStep(2)
  // The second tap wasn't meant for this step.
  expect(main.element().querySelector('.is-invalid')).toBeNull()
  await nameNominee()
  await tickBox(/Sudha/).click()
  // On, filled in, off and on again: the employer has to be empty by then. The fourth tap leaves
  // the switch off, so the request must not carry the field at all.
  const isEmployed = page.getByRole('switch', { name: 'I am currently employed' })
  await isEmployed.click()
  await fill('Your employer', 'Nobody')
  await isEmployed.click()
  await isEmployed.click()
  await expect.element(field('Your employer')).toHaveValue('')
  await isEmployed.click()
  await page.getByRole('switch', { name: 'My spouse is employed' }).click()
  await fill("Spouse's employer", 'Deccan College')
  await fill("Spouse's medical benefits", 'Dental care')
  await expectLarge()
  await saveStep()
  // Two people are ticked, so two ids go out, joined by a comma.
  expect(suite.last('enrollForPolicy')).toMatchObject({ policyId: 12, calenderId: 26, familyIds: '0,81' })
  expect(suite.last('enrollForPolicy')).not.toHaveProperty('nameOfEmployerSelf')

  await expectStep(3)
  // A second tap on the same plan takes the choice back, which leaves nothing to proceed with.
  await choice(/Silver/).click()
  await choice(/Silver/).click()
  await button('Next').click()
  await marks('Please select a plan to proceed')
  // Choosing another plan replaces the first.
  await choice(/Silver/).click()
  await choice(/Gold/).click()
  await expect.element(choice(/Silver/)).not.toBeChecked()
  await expectLarge()
  // With the details held back, the review step opens but has no declaration to tick yet, since
  // that names the account and the amount.
  const release = suite.hold('fullTransactionDetail')
  await saveStep()
  await expectStep(4)
  expect(tickBox(/I hereby confirm/).elements()).toEqual([])
  release()
  const { transactionId } = suite.last('UpdateTransactionPlan')
  // The list has one entry: neither the plan that was given up nor the refused tap on Next reached
  // the service.
  expect(suite.asked('UpdateTransactionPlan').map(({ body }) => body)).toEqual([
    { planIds: '12261', calenderId: 26, policyId: 12, transactionId },
  ])

  await expect
    .element(main)
    .toHaveTextContent(
      /Date of joining1 Apr 2026.*Gold.*SelfRamesh Bhatt\s*WifeSudha Bhatt.*Deccan College.*Dental care.*Mumbai.*400001/,
    )
  await button('Submit').click()
  await marks('Please check the declaration to proceed')
  // The text proves that the account number and the premium of the chosen plan were filled in.
  await tickBox(/account number 30214471001 for amount ₹18,275.50\. I also confirm/).click()
  await expectLarge()
  await submitReview()

  await expect.element(main).toHaveTextContent('XXXXXX1001')
  await expectLarge()
  // An empty password isn't stopped on the page: the request goes out without `otp`, and the
  // message is the answer to it.
  await confirmWith('', 'Please enter the one-time password.')
  expect(suite.last('finalizedTransaction')).toEqual({ transactionId, inputSource: 'mobile' })
  await confirmWith('654321', 'The one-time password is wrong.')
  // What was typed stays for correcting, and a new password can't be asked for yet.
  await expect.element(field('One-time password')).toHaveValue('654321')
  await expect.element(button('Send it again')).not.toBeInTheDocument()
  // Just the clock is moved, by 122 seconds, and timers stay real so that waiting for elements
  // still works. By then the button to send it again has to be there. The clock is also put back
  // if the test fails in between.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 122_000 })
  onTestFinished(() => void vi.useRealTimers())
  await button('Send it again').click()
  vi.useRealTimers()
  await told(/one-time password is on its way.*Enter it to finish/, 'Continue')
  // The reply gets lost after the service has confirmed. `finalizeTransaction` then finds the
  // status `confirmed`, and the user reads a success rather than an error.
  suite.trouble('finalizedTransaction', { isLost: true })
  await confirmWith('123456', 'Your details have been sent.')

  await expect.element(policyCard('Health Care')).toHaveTextContent('Confirmed')
  // Going forward must not lead into the finished enrolment again: the cards stay and are asked
  // for a third time.
  history.forward()
  await expect.poll(() => suite.asked('getApplicablePolicy')).toHaveLength(3)
  await onCard('Health Care', 'View').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Deccan College')
})

test('another year of the assist policy has other plans, in the same transaction', async () => {
  const { suite } = await openPolicy('E1001', 'Health Assist', 'Enrol')
  await copyAddress()
  await button('Next').click()
  await nameNominee()
  await choose('E-pharmacy vendor', 'Doorstep Medicines')
  await choose('Category', 'Serving employee')
  await saveStep()
  // The price in the name tells this year's plan from next year's, which is called the same.
  await choice(/^Basic Sum.*₹16,500.00/).click()
  await saveStep()
  // This policy has two declarations, and one tick isn't enough.
  await tickBox(/I hereby confirm/).click()
  await button('Submit').click()
  await marks('Please check the declaration to proceed')
  await tickBox(/I declare/).click()
  await submitReview()

  // Back from the password leads through the review and the plans to the cover, one step at a
  // time, with the transaction still open.
  for (const step of [4, 3, 2]) {
    backButtonHandler()
    await expectStep(step)
  }
  // The new year has another id than the saved one, so `send` drops the plan and the user has to
  // choose among the new prices.
  await choose('Enrolment year', '2027-2028')
  await saveStep()
  await expect.element(choice(/^Basic Sum.*₹17,000.00/)).not.toBeChecked()
  await choice(/^Basic Sum/).click()
  await saveStep()
  await expect.element(region('Cover')).toHaveTextContent(/2027-2028.*Doorstep Medicines.*Serving employee/)
  // The amount has changed from ₹16,500.00 to ₹17,000.00, so earlier ticks must not count for it.
  await expect.element(tickBox(/I declare/)).not.toBeChecked()
  await tickBox(/302144771001 for amount ₹17,000.00/).click()
  await tickBox(/I declare/).click()
  await submitReview()
  await confirmWith('123456', 'Your enrolment is confirmed.')
  expect(suite.last('UpdateTransactionPlan').calenderId).toBe(27)

  // Enrolling for the later year leaves the earlier one open on the same card.
  await expect
    .element(policyCard('Health Assist'))
    .toHaveTextContent(/Open for 2026-2027\s*Latest enrolment\s*Confirmed\s*2027-2028/)
  await onCard('Health Assist', 'Enrol').click()
  await copyAddress()
  await button('Next').click()
  await nameNominee()
  await choose('E-pharmacy vendor', 'Doorstep Medicines')
  await choose('Category', 'Serving employee')
  await saveStep()
  // This is a new enrolment: it starts from the first open year, 26, and has no transaction id, so
  // the confirmed one isn't changed.
  expect(suite.last('enrollForPolicy').calenderId).toBe(26)
  expect(suite.last('enrollForPolicy')).not.toHaveProperty('transactionId')
  history.back()
  await onCard('Health Assist', 'Enrolments and receipts').click()
  await expect.element(page.getByRole('article').last()).toHaveTextContent(/2027-2028.*Confirmed/)
})

// The missing office is told before the enrolment opens, and the way out is a list of officers to
// turn to.
test('without a zonal office the assist steps never show', async () => {
  const { suite } = await openPolicy('P1003', 'Health Assist', 'Enrol')
  await expect
    .element(page.getByRole('alertdialog'))
    .toHaveTextContent(/ZO details not found, Please contact the HRMS team/)
  await button('Nodal officers').click()
  await sees('Vinod Pawar')
  // The list is narrowed for this member: an office of another state must not be in it.
  await expect.element(page.getByRole('dialog')).not.toHaveTextContent('Kerala')
  await button('Close').click()
  await expect.element(policyCard('Health Assist')).toHaveTextContent('Group cover for pensioners')
  await onCard('Health Assist', 'Enrol').click()
  await button('Close').click()
  await expect.element(policyCard('Health Assist')).toBeVisible()
  // After two attempts the member's details were still not asked for, which proves that the steps
  // were not even loading behind the message.
  expect(suite.asked('getPensionerDetails')).toEqual([])
})

// Each row has the policy, the reply that is held back and the plan that the draft had chosen.
test.each([
  ['Health Care', 'fullTransactionDetail', /Gold/],
  ['Health Assist', 'dependentData', /Critical illness.*₹33,700.00/],
])('a draft of %s comes back where %s is late, and after another login', async (policy, late, plan) => {
  // `prepare` gives this its real value while the page is being opened, before the test goes on to
  // call it.
  let release = () => {}
  const { suite } = await openPolicy('P1002', policy, 'Continue', {
    prepare(suite) {
      release = suite.hold(late)
    },
  })
  // Everything else has settled when the held reply arrives, so it is certain to come last. The
  // draft has to fill the form all the same.
  await untilCalm(suite)
  release()
  await expect.element(field('Address line')).toHaveValue('3 Temple Lane, Punkunnam')
  await expect.element(page.getByRole('combobox', { name: 'City' })).toHaveValue('Thrissur')
  await button('Next').click()
  await expect.element(tickBox(/Sushila/)).toBeChecked()
  await expect.element(field('Your employer')).toHaveValue('Prabhat Music School')
  await fill('Nominee name', 'Leela Gokhale')
  // The nominee's name alone isn't enough, and the tap on Next leads to the missing relation.
  await button('Next').click()
  await marks("Please enter the nominee's relation.")
  await fill('Relation', 'Daughter')
  // The name is changed once more after the refusal, so the save has to take the latest text.
  await fill('Nominee name', 'Leela Madhav Gokhale')
  await saveStep()
  await expect.element(choice(plan)).toBeChecked()

  // The same `suite` goes on with what was saved, but the page starts afresh. What shows now came
  // back from the service and not from memory.
  await openPolicy('P1002', policy, 'Continue', { suite })
  await button('Next').click()
  await expect.element(field('Nominee name')).toHaveValue('Leela Madhav Gokhale')
  await saveStep()
  await expect.element(choice(plan)).toBeChecked()
  await saveStep()
  await expect.element(region('Nominee')).toHaveTextContent(/Leela Madhav Gokhale.*Daughter/)
})

test('a failed list, a refusal or a missing network keeps the step, and says why', async () => {
  const { suite, online } = await openPolicy('P1002', 'Health Assist', 'Continue', {
    // The categories fail on the first request; the Retry below gets them.
    prepare: suite => suite.trouble('getCategory', { status: 500 }),
  })
  await button('Next').click()
  await expectStep(2)
  // The step can be opened without the list but not left, as the draft's category can't be matched
  // yet. Once the list is there, the draft's choice, 2, shows again.
  await button('Next').click()
  await told('A list on this page has not loaded yet.')
  await button('Retry').click()
  await expect.element(field('Category')).toHaveValue('2')

  await fill('Nominee name', 'Leela Gokhale')
  await fill('Relation', 'Daughter')
  // Code 1 without an id isn't a success. The small `message` would say “Saved”, so `send` passes
  // over it and tells the general failure.
  suite.trouble('enrollForPolicy', { reply: { code: 1, data: null, message: 'Saved' } })
  await button('Next').click()
  await told('Some error in fetching data.')
  // Going back with entries that aren't saved asks first, and Keep stays on the step.
  history.back()
  await button('Keep').click()
  // Here the reason comes in the capital `Message`, and the user has to read it as it is.
  suite.trouble('enrollForPolicy', { reply: { code: 0, Message: 'Enrolment has closed.' } })
  await button('Next').click()
  await told('Enrolment has closed.')
  // The third attempt fails for want of a network. The count of two at the end shows that it
  // didn't reach the service.
  online(false)
  await button('Next').click()
  await told('connection')
  await expectStep(2)
  expect(suite.asked('enrollForPolicy')).toHaveLength(2)
})

// Three lists are refused, each with its own reason, and the reasons have to show beside the lists
// they belong to.
test('lists that are refused say why, and nothing goes out without them', async () => {
  const { suite } = await openPolicy('P1002', 'Health Assist', 'Continue', {
    prepare(suite) {
      suite.trouble('checkCalender', { refuse: 'Enrolment opens again on 5 January.' })
      suite.trouble('getEPharmacyVendorList', { refuse: 'The vendors are being renewed.' })
      suite.trouble('policyPlanAsPerCalenderQuery', { refuse: 'The plans are being priced.' })
    },
  })
  await button('Next').click()
  await expect
    .element(main)
    .toHaveTextContent(
      /Enrolment year: .*5 January\.\s*Retry\s*E-pharmacy vendor: The vendors are being renewed/,
    )
  // A refusal must not pass for an empty list, which would claim that there is no year to enrol
  // in.
  await expect.element(main).not.toHaveTextContent('No year is open')
  await button('Next').click()
  await told('A list on this page has not loaded yet.')
  // Two lists offer a Retry, the year's first. After it has loaded, one button is left, so the
  // next line can do without `first()`.
  await button('Retry').first().click()
  await expect.element(main).not.toHaveTextContent('5 January')
  await button('Retry').click()
  await choose('E-pharmacy vendor', 'Neem Leaf Pharmacy')
  // The tap on Next before the lists had come sent no request.
  expect(suite.asked('enrollForPolicy')).toEqual([])
  await saveStep()

  await expect.element(main).toHaveTextContent('The plans are being priced.')
  // The plans were refused once, so the second request brings them without leaving the step.
  await button('Retry').click()
  await expect.element(choice(/Critical illness/)).toBeVisible()
})

test('where there are no vendors and no categories, none is asked for', async () => {
  const { suite } = await openPolicy('P1002', 'Health Assist', 'Continue', {
    prepare: suite => {
      // Code 0 with “No data found” means an empty list here, not a failure: no Retry shows, and
      // the step can be saved without a vendor or a category.
      for (const key of ['getEPharmacyVendorList', 'getCategory'])
        suite.trouble(key, { reply: { code: 0, message: 'No data found' } })
    },
  })
  await button('Next').click()
  await expectStep(2)
  await expect.element(button('Retry')).not.toBeInTheDocument()
  // A plain number as `data` is enough for the transaction's id.
  suite.trouble('enrollForPolicy', {
    reply: { code: 1, data: 7020, message: 'Your details have been saved.' },
  })
  await saveStep()
})

test('the elite policy is one page and one request, and takes nothing over from another enrolment', async () => {
  // A draft of another policy is opened first, so that its address is there to leak: the elite
  // form has to start with an empty PIN code.
  const { suite } = await openPolicy('P1002', 'Health Care', 'Continue')
  await expect.element(field('PIN code')).toHaveValue('680002')
  backButtonHandler()
  // With one list late, the people don't show either, because `whenListed` waits for the lists
  // together.
  const release = suite.hold('getEPharmacyVendorList')
  // For the page, and once more for the question that names the price.
  suite.trouble('policyPlanAsPerCalenderQuery', { refuse: 'The plans are being changed.', times: 2 })
  await onCard('Elite', 'Enrol').click()
  await expect.element(field('PIN code')).toHaveValue('')
  expect(tickBox(/Self/).elements()).toEqual([])
  release()

  // Unticking the last person shows the fault at once, before a tap on Enrol, since the cover form
  // is eager.
  await tickBox(/Self/).click()
  await expect.element(page.getByText('Please tick at least one person.')).toBeVisible()
  await tickBox(/Self/).click()
  await fill('Nominee name', 'Madhav Gokhale')
  // The consent needs both the nominee and the relation, so the name alone must not bring it up.
  await expect.element(main).not.toHaveTextContent('do hereby assign')
  await fill('Relation', 'Son')
  await expect
    .element(main)
    .toHaveTextContent(
      /Ms\. Sushila Gokhale a retired.*Ms\. Madhav Gokhale Relation Son and further.*company\.’/,
    )
  await expect.element(main).toHaveTextContent('if any of them changes.')
  const { policyDeclaration } = textMessages.messageSubject
  // The declaration twice over is longer than the preview, which hides the last sentence until the
  // user asks for more. The text is exchanged as a translation would be, and put back afterwards.
  const longer = `${policyDeclaration} ${policyDeclaration} That is all.`
  language.set({ texts: new Map([[policyDeclaration, longer]]) })
  await expect.element(main).not.toHaveTextContent('That is all.')
  await button('... Show more').click()
  await expect.element(main).toHaveTextContent(/That is all\.\s*\.\.\. Show less/)
  language.set({ texts: undefined })
  await choose('E-pharmacy vendor', 'Neem Leaf Pharmacy')
  // The cover is complete by now, so the address is what holds the enrolment back.
  await button('Enrol').click()
  await expect.element(page.getByText('Please enter the address.')).toBeVisible()
  await expectLarge()
  await copyAddress()
  // This uses up the second refusal: the question needs a price, so its reason is told and nothing
  // is sent.
  await button('Enrol').click()
  await told('The plans are being changed.')
  await button('Retry').click()
  await expect.element(main).toHaveTextContent(/Sum insured\s*₹25,00,000\s*Premium\s*₹41,\d00/)
  await button('Enrol').click()
  const question = page.getByRole('dialog')
  await expect.element(question).toHaveTextContent(/Premium: ₹41,\d00.*Account number: \w+/)
  await button('Enrol', question).click()
  await told('Your enrolment is confirmed.')

  await expect.element(policyCard('Elite')).toHaveTextContent('Confirmed')
  // A match on a list also needs the same length, so one request went out in spite of the earlier
  // taps on Enrol. No password was asked for either.
  expect(suite.asked('enrollForPolicy').map(({ body }) => body)).toMatchObject([
    { policyId: 13, calenderId: 26, vendorId: '1', address: { userinputaddressline: '7 Prabhat Road' } },
  ])
  expect(suite.asked('preFinalizeTransaction')).toEqual([])
})

test('an enrolment that is confirmed after the user went back shows on its card', async () => {
  let isConfirmed = false
  let before: unknown
  const { suite } = await openPolicy('P1002', 'Health Care', 'Continue', {
    prepare: suite =>
      suite.alter('getApplicablePolicy', policies => {
        // The first answer is kept and given again until `isConfirmed` is set, so the card still
        // offers Continue after the user has gone back.
        before ??= policies
        return isConfirmed ? policies : before
      }),
  })
  await button('Next').click()
  await expect.element(tickBox(/Sushila/)).toBeChecked()
  await saveStep()
  await expect.element(choice(/Gold/)).toBeChecked()
  await saveStep()
  await tickBox(/I hereby confirm/).click()
  await submitReview()
  await fill('One-time password', '123456')
  const release = suite.hold('finalizedTransaction')
  await button('Confirm').click()
  // The user leaves while the request is still out, and its answer arrives when the password step
  // is gone.
  history.back()
  await expect.element(onCard('Health Care', 'Continue')).toBeInTheDocument()
  // Set before the reply is let go: the cards are asked for again once it arrives, and must then
  // find the new state.
  isConfirmed = true
  release()
  await told('Your enrolment is confirmed.')
  await expect.element(policyCard('Health Care')).toHaveTextContent('Confirmed')
})

test("the care policy's plan goes without a year where several are open", async () => {
  const { suite } = await openPolicy('P1002', 'Health Care', 'Continue', {
    // Adds a second open year, 27, to those of the draft's policy.
    prepare: suite =>
      suite.alter('checkCalender', years => [...years, { calenderId: 27, calenderDescription: 'Next' }]),
  })
  await button('Next').click()
  await expect.element(tickBox(/Sushila/)).toBeChecked()
  await saveStep()
  await expect.element(choice(/Gold/)).toBeChecked()
  await saveStep()
  // With one more year open the plan goes out with null, whereas the first test, which adds none,
  // sends 26. The assist policy does name its year in the same case.
  expect(suite.last('UpdateTransactionPlan').calenderId).toBeNull()
})
