/*
 * Drives the travel feature in a browser against a simulated company suite, from the form through
 * approval to the history. A test opens the app, fills in the form with the helpers below, and
 * checks what the page shows or which body the suite received. The suite carries the state:
 * handing it to a second openApp lets a manager see what the employee has sent. Its trouble method
 * makes a coming call fail or answer differently, and alter changes the data served, so both are
 * set before the step that makes the call.
 */
import { expect, test } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import { readDataSet } from '#suite/claims/dataSet'
import { decide, requestsOf, waitsFor } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { pressInCard, scrollTo } from '#tests/scrollTo'
import { button, field, marks, sees } from '#tests/taps'

/**
 * The page and a single card both fit this, so the helpers can be narrowed to one card where
 * labels repeat.
 */
type Scope = Pick<Locator, 'getByRole' | 'getByLabelText'>

/**
 * A card is a section with an aria-label, which gives it the role of a region under that name.
 */
const part = (name: string) => page.getByRole('region', { name })

/** A notice goes by itself, so it is looked for while one does what brings it. */
const noticed = (text: string | RegExp, act: Promise<unknown>) => {
  const region = page.elementLocator(document.getElementById('toastRegion')!)
  return Promise.all([expect.element(region.getByText(text, { exact: false })).toBeVisible(), act])
}

/**
 * The taps are made one by one in the given order, since what a box does may depend on the one
 * before it.
 */
const tap = async (within: Scope, ...names: string[]) => {
  for (const name of names) await field(name, within).click()
}

/** Types, chooses from a list, or picks "typed > suggestion". */
async function fill(within: Scope, values: Record<string, string>) {
  // Entries are made in the order they are written, so a field that fills or clears another has to
  // stand before it.
  for (const [name, value] of Object.entries(values)) {
    const control = field(name, within).first()
    // The previous entry may still be unlocking this field.
    await expect.element(control).toBeEnabled()
    // “pun > Pune, India” types “pun” and picks the option with “Pune, India”. Without “ > ” there
    // is no suggestion, and the text is simply left as typed.
    const [typed, suggestion] = value.split(' > ')
    if (control.element() instanceof HTMLSelectElement) await control.selectOptions(value)
    else await control.fill(typed!)
    // The options are looked for in the whole page, not in the card alone.
    if (suggestion) await page.getByRole('option', { name: suggestion, exact: false }).click()
  }
}

async function next(step: string) {
  await button('Next').click()
  // Waiting for the heading makes sure the step has really changed before the next entry is made.
  // The pattern takes any one-digit number of steps, as in “of 4 Traveller”.
  await expect.element(page.getByRole('heading', { name: new RegExp(`of \\d ${step}`) })).toBeVisible()
}

async function start(kinds: string[], more: Parameters<typeof openApp>[0] = {}) {
  // What the caller gives comes last, so it can replace the employee or the route.
  const app = await openApp({ as: 'E1001', route: 'travel', ...more })
  await page.getByRole('link', { name: /^New request/ }).click()
  await tap(page, ...kinds)
  return app
}

/**
 * Fills the first step of a plain one-way trip and stays on it, so that a test can add to it or
 * spoil it before going on.
 */
async function byRoad(day: string, more?: Parameters<typeof openApp>[0]) {
  const app = await start(['Domestic', 'One way', 'Road'], more)
  await fill(page, {
    Source: 'pun > Pune, India',
    Destination: 'nas > Nashik',
    'Start date': day,
    Purpose: 'Audit',
  })
  return app
}

/**
 * Starts from the first step and needs each step to be valid. It doesn't suit an employee whose
 * form has no cabs, such as E1006.
 */
async function toSummary() {
  for (const step of ['Traveller', 'Cabs', 'Summary']) await next(step)
}

/**
 * The journeys are sent as XML text inside the body, so they are read back into rows before they
 * are compared.
 */
const legsOf = ({ xmlTextItenary }: { xmlTextItenary: string }) =>
  readDataSet(xmlTextItenary, { root: 'NewDataSet', name: 'Itinerary' })
const saved = (suite: Suite) => suite.last('saveCreateTravelRequestData')
/**
 * A complete cab. Tests spread it and override single entries, such as the car type.
 */
const ride = {
  'Car Type': 'Sedan',
  'Pick-up location': 'Viman > Viman Nagar',
  'Drop location': 'Mill gate 2',
  'Pick-up date': '2027-01-11',
  'Drop date': '2027-01-11',
  'Paid By': 'Company',
}

test('a round trip with tickets, hotel, advance, cabs and a document reaches the manager, who approves', async () => {
  // Ticket is tapped before the journey has been filled in, which must be answered with a message
  // and leave the box empty.
  const { suite } = await start(['Domestic', 'Round trip', 'Air', 'Ticket'])
  await sees('Please enter ticket details first.')
  await expect.element(field('Ticket')).not.toBeChecked()
  await fill(page, {
    Source: 'pune',
    Destination: 'sur > Surat (STV)',
    'Start date': '2027-01-11',
    'End date': '2027-01-13',
  })
  // “pune” was typed without picking a suggestion, yet the field takes the full name of the one
  // place that fits.
  await expect.element(field('Source')).toHaveValue('Pune (PNQ)')
  await tap(page, 'Ticket', 'Stay')
  // Stay was tapped before a stay type was chosen. Choosing one then ticks the box without a
  // second tap.
  await sees('Select stay type.')
  await fill(page, { 'Stay type': 'Hotel or guest house' })
  await expect.element(field('Stay')).toBeChecked()
  await fill(page, { Purpose: 'Trial <run>' })
  await fill(part('Ticket voucher'), { Amount: '4200', 'Paid By': 'Company' })
  // The marks in the text must survive the redraws that the entries in the voucher cause. The
  // purpose is replaced further down, before the step is left.
  await expect.element(field('Purpose')).toHaveValue('Trial <run>')
  // Who pays is carried over from the first ticket to the return ticket, where nothing has been
  // chosen yet.
  await expect.element(field('Paid By', part('Return ticket voucher'))).toHaveDisplayValue(/Company/)
  await fill(part('Return ticket voucher'), { Amount: '3900' })
  const stay = part('Stay voucher')
  await fill(stay, { 'Hotel / Guest House': 'The Residency', 'Room type': 'Deluxe' })
  // Another hotel drops the room type chosen for the one before, so “Deluxe” is gone and Next
  // stops at the empty field.
  await fill(stay, { 'Hotel / Guest House': 'Company guest house' })
  // Nobody has filled this in: it follows the end date of the trip.
  await expect.element(field('Check Out(Date)', stay)).toHaveValue('2027-01-13')
  // 2000.10 and 0.2 make 2000.30, which the summary has to show with both decimals.
  await fill(stay, { Amount: '2000.10', Tax: '0.2' })
  await fill(page, { Purpose: 'Trial run' })
  await button('Next').click()
  await expect.element(field('Room type')).toHaveAccessibleDescription('Please fill this in.')
  await fill(stay, { 'Room type': 'Single' })

  await next('Traveller')
  await expect.element(page.getByRole('main')).toHaveTextContent(/First name\s*Priya/)
  // Three decimals are one too many, even though the last two are zeros.
  await fill(page, { 'Advance amount': '2.500' })
  await button('Next').click()
  await expect
    .element(field('Advance amount'))
    .toHaveAccessibleDescription(/at most 15 digits and 2 decimals/)
  await fill(page, { 'Advance amount': '12000' })
  // 12,000 is 2,000 above what is left, so the figure turns negative. It informs without blocking:
  // the next step still opens.
  await expect.element(field('Left of the limit')).toHaveValue('-2000')
  await next('Cabs')
  await button('Add a cab').click()
  // 1.1 times 3 is slightly more than 3.3 in floating point, so this also checks that the amount
  // is rounded to 3.3 before it is sent.
  await fill(part('Travel details'), { ...ride, Rate: '1.1', Kms: '3' })
  // The own car is sent as booked by “Self”, although the ride says “Company”; 12.5 times 4 gives
  // its 50.
  await fill(part('Cab Details 2 (Optional)'), { ...ride, 'Car Type': 'Own car', Rate: '12.5', Kms: '4' })
  await next('Summary')
  await expect.element(part('Stay Details 1')).toHaveTextContent(/Company guest house.*Single.*₹2,000\.30/)
  await expect.element(part('Ticket Details 2')).toHaveTextContent('₹3,900')
  await expect.element(part('Cab Details 1')).toHaveTextContent(/Viman Nagar.*₹3\.30/)

  // The array's length drops its fraction, which gives 2,202,009 bytes, a little over the
  // 2,097,152 of 2 MB. The file is refused before the smaller one is accepted.
  fakeDevice.file = new File([new Uint8Array(2.1 * 1_048_576)], 'large.pdf')
  await page.getByRole('button', { name: /^Attach a document/ }).click()
  await sees('Please choose a file of up to 2 MB.')
  await button('Ok').click()
  fakeDevice.file = new File(['Invitation'], 'letter.pdf')
  await page.getByRole('button', { name: /^Attach a document/ }).click()
  await sees('Document uploaded')
  await button('Send request').click()
  await sees(/has been sent for approval/)
  await expect.poll(() => location.hash).toBe('#travel')
  expect(saved(suite)).toMatchObject({
    StayValues: ['2', '0', '1', '1'],
    DocumentName: expect.stringMatching(/^\d+_letter\.pdf$/),
    travellerInfo: { First_Name: 'Priya', WBS_Code: 'Production' },
  })
  // A round trip is a single row that carries the return ticket's amount as well. From the 11th to
  // the 13th makes two nights.
  expect(legsOf(saved(suite))).toMatchObject([
    {
      TravelModeID: '1',
      DepartureDate: '11-01-2027',
      ReturnTicketAmount: '3900',
      StayNights: '2',
      AddCarChecked: '1',
    },
  ])
  expect(readDataSet(saved(suite).xmlTextCar, { root: 'NewDataSet', name: 'Car' })).toMatchObject([
    { CarType: '1', BookedBy: 'Company', Amount: '3.3' },
    { CarType: '1', BookedBy: 'Self', Amount: '50' },
  ])

  // The same suite is passed on, so the manager finds the request that was just sent.
  await openApp({ as: 'M1001', suite, route: 'approvals' })
  const card = page.getByRole('article').filter({ hasText: 'Trip to Surat (STV)' })
  await scrollTo(card)
  await card.getByRole('button', { name: /^Priya/ }).click()
  await card.getByRole('button', { name: 'Details' }).click()
  const details = page.getByRole('dialog', { name: 'Travel Details' })
  // The total is 4,200 + 3,900 + 2,000.30 + 3.30 + 50 = 10,153.60; the advance isn't part of it.
  // The s flag lets the dots match across line breaks.
  await expect
    .element(details)
    .toHaveTextContent(
      /Surat \(STV\), ₹10,153\.60, advance ₹12,000.*₹4,200.*Surat \(STV\) to Pune \(PNQ\).*₹3,900.*2 nights, Company guest house, Single, ₹2,000\.30.*Sedan, 3 km, ₹3\.30; Own car, 4 km, ₹50.*₹12,000/s,
    )
  await button('Approve', details).click()
  await expect.poll(() => requestsOf(suite.company('DEMO')).at(-1)!.status).toBe('Approved')

  await openApp({ as: 'E1001', suite, route: 'transaction' })
  await expect.element(button(/^Trip to Surat \(STV\), .*advance ₹12,000.*Approved/)).toBeVisible()
})

test('each leg abroad has its own suggestions, and going back and forth loses neither legs nor traveller', async () => {
  const { suite } = await start(['International', 'Multi-city'])
  // The first journey is still empty, so a second one is refused.
  await button('Add a journey').click()
  await sees('Fill the current ticket details.')
  // The last journey starts on the 10th, before the one above it ends, on purpose: the form has to
  // notice this further down.
  const journeys = [
    ['Air', 'mum > Mumbai (BOM)', 'lon > London Heathrow', '2027-01-11'],
    ['Rail', 'lon > London Euston', 'man > Manchester Piccadilly', '2027-01-12'],
    ['Road', 'man > Manchester, United', "john > St John's", '2027-01-10'],
  ] as const
  for (const [index, [mode, Source, Destination, day]] of journeys.entries()) {
    // The first journey is there from the start, so just the later ones have to be added.
    if (index) await button('Add a journey').click()
    await tap(part(`Journey ${index + 1}`), mode)
    await fill(part(`Journey ${index + 1}`), { Source, Destination, 'Start date': day })
    await fill(part(`Journey ${index + 1}`), { Until: '2027-01-12' })
  }
  await fill(part('Journey 3'), { 'Stay type': 'Own arrangement' })
  await tap(part('Journey 3'), 'Stay')
  await fill(part('Stay voucher 3'), {
    Address: '4 Mill Lane',
    'Staying with': 'Family',
    'Check In(Date)': '2027-01-12',
    'Check Out(Date)': '2027-01-14',
  })
  await fill(page, { Purpose: 'Fair' })
  // Switching to one way would lose journeys, so the form asks first. “No” must leave all three in
  // place, as the steps below go on using the third.
  await tap(page, 'One way')
  await button('No').click()
  // Another mode would clear what belongs to the old one, so this is asked too, and “No” keeps
  // Road.
  await tap(part('Journey 3'), 'Rail')
  await button('No').click()
  await expect.element(field('Road', part('Journey 3'))).toBeChecked()
  await button('Next').click()
  // Journey 3 starts on the 10th while journey 2 lasts until the 12th. Starting on the 12th itself
  // is accepted.
  await sees('This date is before the trip above.')
  await fill(part('Journey 3'), { 'Start date': '2027-01-12' })
  await next('Traveller')

  // One answer comes back without details. Choosing the same employee again must ask again rather
  // than settle for the empty answer.
  suite.trouble('getTravellerDetails', { reply: { employeeDetails: [] } })
  await fill(page, { 'Traveller Type': 'Another employee', Employee: 'rah > Rahul Desai' })
  await sees('Unable to fetch data, please try again.')
  await fill(page, { Employee: 'rah > Rahul Desai' })
  await expect.element(page.getByRole('main')).toHaveTextContent(/First name\s*Rahul/)
  await button('Next').click()
  await expect.element(field('Forex Currency Type')).toHaveAccessibleDescription('Please fill this in.')
  await fill(page, { 'Forex Currency Type': 'GBP' })
  // This amount names no currency, so the note says which one it is taken for, even with GBP
  // chosen for the forex.
  await expect.element(part('Advance')).toHaveTextContent('In ₹')
  // The device's back button leads to the previous step and not out of the form, and the third
  // journey is still filled in.
  backButtonHandler()
  await expect.element(field('Destination', part('Journey 3'))).toHaveValue("St John's, Canada")
  await toSummary()
  await expect.element(part('Traveller Details')).toHaveTextContent(/Rahul.*GBP/)
  await expect.element(part('Traveller Details')).not.toHaveTextContent('Cost centre')
  // An advance left empty is shown as none and doesn't stop the request.
  await expect.element(part('Advance Details')).toHaveTextContent(/Advance\s*None/)
  await button('Send request').click()
  await sees(/has been sent for approval/)
  // No cab was filled in, so its XML is an empty text rather than a document without rows.
  expect(saved(suite)).toMatchObject({ travellerType: '1', TravellerCode: 'E1002', xmlTextCar: '' })
  expect(legsOf(saved(suite))).toMatchObject([
    { TravelModeID: '1', AddCarChecked: '0' },
    { TravelModeID: '2', Source: 'London Euston' },
    {
      Destination: "St John's, Canada",
      selectedStayType: '2',
      StayAddress: '4 Mill Lane',
      txtHost: 'Family',
    },
  ])
})

test('a journey goes on where the last one ended, and each lasts until the next', async () => {
  const { suite } = await start(['Domestic', 'Multi-city', 'Road'])
  // A mapped array has no fixed length for the compiler; the cast gives the three names definite
  // types.
  const [first, second, third] = ['Journey 1', 'Journey 2', 'Journey 3'].map(part) as [
    Locator,
    Locator,
    Locator,
  ]
  const shows = (name: string, value: string, leg: Locator) =>
    expect.element(field(name, leg)).toHaveValue(value)
  await fill(first, { Source: 'Mill gate 2', Destination: 'Viman', 'Start date': '2027-01-11' })
  // With no stay chosen, the journey ends on the day it starts.
  await shows('Until', '2027-01-11', first)
  // A stay lasts longer than the way there.
  await fill(first, { 'Stay type': 'Own arrangement' })
  await sees('To say where, tick “Stay” below.')
  // The date that was filled in by itself is taken away again, so the user has to give the real
  // one.
  await shows('Until', '', first)
  await button('Add a journey').click()
  await tap(second, 'Road')
  // The end of the first journey is given after the second was added, and still becomes the second
  // one's start.
  await fill(first, { Until: '2027-01-13' })
  await shows('Source', 'Viman', second)
  await shows('Start date', '2027-01-13', second)
  await fill(second, { Destination: 'Chakan' })
  await button('Add a journey').click()
  await tap(third, 'Road')
  await fill(third, { Destination: 'Mill gate 2', 'Start date': '2027-01-15' })
  // It works backwards too: the start of the third journey sets the end of the second, which had
  // none.
  await shows('Until', '2027-01-15', second)
  await fill(page, { Purpose: 'Audit' })
  await toSummary()
  await button('Send request').click()
  await sees(/has been sent for approval/)
  // The days join up: 11 to 13, 13 to 15, and the last journey, without a stay, begins and ends on
  // the 15th.
  expect(legsOf(saved(suite))).toMatchObject([
    { Source: 'Mill gate 2', DepartureDate: '11-01-2027', ReturndateDate: '13-01-2027' },
    { Source: 'Viman', DepartureDate: '13-01-2027', ReturndateDate: '15-01-2027' },
    { Source: 'Chakan', DepartureDate: '15-01-2027', ReturndateDate: '15-01-2027' },
  ])
})

test('a journey by rail starts at the station of the town to which the bus has gone, where the service tells it', async () => {
  const { suite } = await start(['Domestic', 'Multi-city', 'Bus'], { as: 'E1006' })
  await fill(page, { 'Boarding point': 'Swargate', 'Going to': 'Nashik', 'Leaving on': '2027-01-11' })
  await button('Add a journey').click()
  const second = part('Journey 2')
  // The look-up of the station fails once. The journey must then start with an empty field instead
  // of showing an error.
  suite.trouble('getAutoCompleteSpecificData', { status: 500 })
  await tap(second, 'Rail')
  // Without this wait the check could pass before the failed answer has even arrived.
  await untilCalm(suite)
  await expect.element(field('Boarding point', second)).toHaveValue('')
  // Changing to Bus and back asks again, and this time the service answers with the station,
  // “Nashik Road”.
  await tap(second, 'Bus', 'Rail')
  await expect.element(field('Boarding point', second)).toHaveValue('Nashik Road')
})

test('somebody from outside needs their particulars; a refused or wordless save keeps the form', async () => {
  const { suite } = await byRoad('2027-01-11')
  await next('Traveller')
  // The e-mail is incomplete when the next field takes the focus, which brings the message long
  // before Next is tapped.
  await fill(page, {
    'Traveller Type': 'Not an employee',
    'E-mail': 'anna@',
    'First name': 'Anna',
    'Last name': 'Roth',
  })
  await sees('Email syntax is not correct.')
  await fill(page, { 'Mobile number': '9822012345' })
  await button('Next').click()
  await expect.element(field('E-mail')).toHaveAccessibleDescription('Email syntax is not correct.')
  // Going back to “Self” would drop the guest's particulars, so the form asks. “Keep” leaves the
  // guest in place, as the sent description for Anna Roth shows.
  await fill(page, { 'E-mail': 'anna@example.com', 'Traveller Type': 'Self' })
  await button('Keep').click()
  await next('Cabs')
  await next('Summary')
  // The first reply is a refusal with a reason, the second has no words at all. Neither may count
  // as saved, and the form must be ready to send again after both.
  for (const [Message, told] of [
    [['0', 'The desk is closed.'], 'The desk is closed.'],
    [[], /Something went wrong/],
  ] as const) {
    suite.trouble('saveCreateTravelRequestData', { reply: { Message } })
    await button('Send request').click()
    await sees(told)
    await button('Ok').click()
  }
  await button('Send request').click()
  await sees(/has been sent for approval/)
  expect(requestsOf(suite.company('DEMO')).at(-1)!.details.description).toBe(
    'Trip to Nashik, India for Anna Roth',
  )
  await page.getByRole('link', { name: /^New request/ }).click()
  // After a successful save the form starts afresh, unlike after a refusal.
  await expect.element(field('Domestic')).not.toBeChecked()
})

test('a guest is named and given an advance also where the service has no fields for either', async () => {
  const { suite } = await byRoad('2027-01-11', {
    prepare: suite =>
      suite.alter('getTravelFormData', ({ personalData }) => {
        // Both groups are gone from the form's data, so the form has to bring its own fields for a
        // name and an advance.
        delete personalData.travellerDetails
        delete personalData.advanceDetails
      }),
  })
  await toSummary()
  await expect.element(part('Traveller Details')).toHaveTextContent('Priya Nair')
  await button('Previous').click()
  await button('Previous').click()
  // Just the last name is given, to show that the first name is required of a guest even without
  // configured fields.
  await fill(page, { 'Traveller Type': 'Not an employee', 'Last name': 'Roth', 'Advance amount': '500' })
  await button('Next').click()
  await expect.element(field('First name')).toHaveAccessibleDescription('Please fill this in.')
  await fill(page, { 'First name': 'Anna' })
  await next('Cabs')
  await next('Summary')
  await button('Send request').click()
  await sees(/has been sent for approval/)
  expect(saved(suite).travellerInfo).toMatchObject({ First_Name: 'Anna', Last_Name: 'Roth' })
})

test('places belong to their mode and their kind of trip, and a cab needs its type', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travel' })
  await page.getByRole('link', { name: /^New request/ }).click()
  // No mode has been chosen yet. Leaving the field by tapping Road brings the message about the
  // characters.
  await field('Source').fill('Pune <1>')
  await noticed('These characters cannot be used here: < >', tap(page, 'Road'))
  // Without a kind of trip it isn't known which places to look for, so the entry is refused and
  // the field stays empty.
  await noticed('Select Domestic or International travel.', field('Source').fill('Nas'))
  await expect.element(field('Source')).toHaveValue('')

  await tap(page, 'Domestic', 'One way', 'Air')
  await fill(page, { Source: 'pun > Pune (PNQ)' })
  // A place found for a domestic trip doesn't hold for an international one, and is cleared.
  await tap(page, 'International')
  await expect.element(field('Source')).toHaveValue('')
  await tap(page, 'Domestic')
  // For a search, a refusal means no more than that nothing was found, so it shows as an empty
  // list and not as an error.
  suite.trouble('getAutoCompleteSpecificData', { refuse: 'No record found.' })
  await fill(page, { Source: 'Atlantis' })
  await sees('No matches found')
  // The full name typed by hand counts as the place itself, so no fault is marked.
  await fill(page, { Source: 'Pune (PNQ)', Destination: 'Surat' })
  await expect.element(field('Source')).toHaveAttribute('aria-invalid', 'false')
  // “Pune (PNQ)” belongs to Air, so changing to Rail empties the field.
  await tap(page, 'Rail')
  await expect.element(field('Source')).toHaveValue('')

  await tap(page, 'Road')
  await fill(page, {
    Source: 'pun > Pune, India',
    Destination: 'nas > Nashik',
    'Start date': '2027-01-11',
    Purpose: 'Audit',
    'Stay type': 'Hotel or guest house',
  })
  await tap(page, 'Stay')
  // The question about the hotel's rooms fails. Cancelling must also undo the choice of hotel, or
  // it would stand there without its room types.
  suite.trouble('getAccomodationsAvailable', { status: 500 })
  await fill(page, { 'Hotel / Guest House': 'The Residency' })
  await button('Cancel').click()
  await expect.element(field('Hotel / Guest House')).toHaveValue('')
  await fill(page, { 'Hotel / Guest House': 'The Residency', 'Room type': 'Deluxe' })
  // Unticking takes the voucher away after a question, and the stay type with it, so ticking again
  // asks for the type first.
  await tap(page, 'Stay')
  await button('Yes').click()
  await noticed('Select stay type.', tap(page, 'Stay'))
  // With no start date, choosing a stay type must not tick Stay by itself, as it did in the round
  // trip above.
  await fill(page, { 'Start date': '', 'Stay type': 'Own arrangement' })
  await expect.element(field('Stay')).not.toBeChecked()
  await fill(page, { 'Start date': '2027-01-11' })

  await next('Traveller')
  await next('Cabs')
  // “Select” is the list's empty entry: the rest of the cab is filled in, but its type is missing.
  await fill(page, { ...ride, 'Car Type': 'Select' })
  await button('Next').click()
  await sees(/^Choose a car type/)
  await fill(page, { 'Car Type': 'Sedan' })
  await next('Summary')
  await expect.element(page.getByRole('main')).toHaveTextContent(/Cab Details.*Sedan/s)
})

test('a hotel without its stay, and a single journey between cities, go no further', async () => {
  await byRoad('2027-01-11')
  await fill(page, { 'Stay type': 'Hotel or guest house' })
  await button('Next').click()
  // The journey was complete before, so the stay type alone holds the step up until Stay is
  // ticked.
  await expect.element(field('Stay type')).toHaveAccessibleDescription(/tick “Stay”/)
  await tap(page, 'Stay')
  await expect.element(part('Stay voucher')).toHaveTextContent('For all nights')
  await tap(page, 'Stay')
  await button('Yes').click()
  // Removing the voucher also clears the type, so the same fault can't come back at once.
  await expect.element(field('Stay type')).toHaveValue('')
  await tap(page, 'Multi-city')
  // One complete journey isn't enough for a multi-city trip; the form asks for the second.
  await fill(page, { Until: '2027-01-12' })
  await button('Next').click()
  await marks(/add the second journey/)
  // With a single journey nothing is lost by the change, so no question comes up and the step
  // opens.
  await tap(page, 'One way')
  await next('Traveller')
})

test('a sponsor’s ticket and stay are neither checked nor sent, but a cab in the second section is', async () => {
  const { suite } = await byRoad('2027-01-11')
  await fill(page, { 'Stay type': 'Hotel or guest house' })
  // The taps are started but not awaited here, so that all three notices can be watched for while
  // they happen.
  const taps = tap(page, 'Ticket', 'Stay', 'Sponsored trip')
  const warnings = [/Ticket and stay vouchers/, /Ticket voucher won't/, /Stay voucher won't/]
  // Each watcher awaits the same run of taps; the boxes are tapped once, not three times.
  await Promise.all(warnings.map(warning => noticed(warning, taps)))
  await expect.element(part('Stay voucher')).toHaveTextContent("won't be considered")
  await button('Next').click()
  await sees('Please choose the sponsor.')
  await fill(page, { Sponsor: 'spin > Spinwell Machines' })
  await next('Traveller')
  await next('Cabs')
  await button('Add a cab').click()
  // The first cab says “None” and the second holds a real ride. The gap must not keep the second
  // from being sent.
  await fill(part('Travel details'), { 'Car Type': 'None' })
  await fill(part('Cab Details 2 (Optional)'), ride)
  await next('Summary')
  await expect
    .element(page.getByRole('main'))
    .toHaveTextContent('Ticket and stay vouchers will not be considered')
  await button('Send request').click()
  await sees(/has been sent for approval/)
  // The sponsor's stay was ticked but never filled in: it blocks nothing, and its list goes out
  // empty.
  expect(saved(suite)).toMatchObject({ SponsorTrip: 1, sponsorName: 'Spinwell Machines', StayValues: [] })
  expect(legsOf(saved(suite))).toMatchObject([
    { addTicketChecked: '0', AddHotelChecked: '0', AddCarChecked: '1' },
  ])

  await openApp({ as: 'M1001', suite, route: 'approvals' })
  await pressInCard('Priya Nair, Trip to Nashik', 'Details')
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Sponsor\s*Spinwell Machines/)
})

test('the form is drawn from the employee’s configuration, and a change of trip takes the vouchers away', async () => {
  const { suite } = await start(['Domestic', 'One way', 'Bus'], { as: 'E1006' })
  // This employee's configuration offers neither of the two, so their controls aren't drawn at
  // all.
  for (const name of ['Air', 'Sponsored trip']) await expect.element(field(name)).not.toBeInTheDocument()
  // A one-way trip has no way back, so the field is there but locked.
  await expect.element(field('Back on')).toBeDisabled()
  await fill(page, { 'Boarding point': 'Swargate', 'Going to': 'Satara', 'Leaving on': '2027-01-11' })
  // The ticket was ticked for a one-way trip; with another kind of trip its voucher no longer fits
  // and is dropped.
  await tap(page, 'Ticket', 'Round trip')
  await expect.element(field('Ticket')).not.toBeChecked()
  await next('Traveller')
  await expect.element(field('Advance amount')).toBeVisible()
  await expect.element(field('Left of the limit')).not.toBeInTheDocument()
  // The cabs are missing from this configuration, so the summary follows the traveller directly.
  await next('Summary')
  await button('Send request').click()
  await sees(/has been sent for approval/)
  expect(legsOf(saved(suite))).toMatchObject([{ TravelMode: 'Bus', TravelModeID: '7' }])
})

test('NEXT: an overlap is refused and keeps the entries; then one request is submitted, saved and mailed', async () => {
  // This company submits first and saves afterwards, and the chosen day runs into an earlier
  // request.
  const { suite } = await byRoad('2027-03-12', { company: 'NEXT' })
  await toSummary()
  await button('Send request').click()
  await sees(/These days overlap the travel request/)
  // The refusal came from submitting, so nothing may have been saved.
  expect(suite.asked('saveSubmittedTravelRequest')).toEqual([])
  await page.getByRole('link', { name: /^New request/ }).click()
  // The new form still holds the refused entries, so changing the date is enough.
  await expect.element(field('Purpose')).toHaveValue('Audit')
  await fill(page, { 'Start date': '2027-01-11' })
  await toSummary()
  // Saving and mailing each fail once. The save can be retried; the mail's failure ends in a
  // warning, because the request exists by then.
  suite.trouble('saveSubmittedTravelRequest', { status: 500 })
  suite.trouble('sendMailforSendforApproval', { status: 500 })
  await button('Send request').click()
  await button('Retry').click()
  await sees('The request is saved, but the e-mail to the approver could not be sent.')
  await expect.element(page.getByRole('link', { name: /^New request/ })).toBeVisible()
  // One for the refused attempt and one for the accepted. The retry repeats the save alone, since
  // a second submission would make another request.
  expect(suite.asked('submitTravelRequest')).toHaveLength(2)
  const toNashik = requestsOf(suite.company('NEXT')).filter(
    ({ details }) => details.description === 'Trip to Nashik, India',
  )
  // A single entry proves that the retry left no duplicate, and that it waits for the manager.
  expect(toNashik.map(waitsFor)).toEqual(['M1001'])
  // The mail failed, but its body was received, and it names the saved request by a number.
  expect(suite.last('sendMailforSendforApproval').TravelID).toBe(Number(toNashik[0]!.id))
})

test('a double tap on the last “Next” shows the summary, with its approvers, and sends nothing', async () => {
  const { suite } = await byRoad('2027-01-11')
  await toSummary()
  await button('Previous').click()
  await expect.element(field('Car Type')).toBeVisible()
  // The second click comes when the summary may already be showing, where a tap in the same spot
  // must not send the request.
  await button('Next').dblClick({ delay: 100 })
  await button(/^Approver details/).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Sanjay Kulkarni')
  // No call to save shows that the second click had no effect.
  expect(suite.asked('saveCreateTravelRequestData')).toEqual([])
})

test('form data that is refused, or lacks a part, leads back to the travel page', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travel' })
  // A refusal shows the service's own reason, and the user ends up on the travel page, not on an
  // empty form.
  suite.trouble('getTravelFormData', { refuse: 'Travel is closed until 5 January.' })
  navigate('createTravelRequest')
  await sees('Travel is closed until 5 January.')
  await sees('Follow, download or close your requests')
  suite.alter('getTravelFormData', data => {
    // Data that lacks the cars can't be drawn. It is treated as a failed reply, with a general
    // message.
    data.itineraryData.carDetails = null
  })
  navigate('createTravelRequest')
  await sees(/The server could not complete this/)
  await expect.poll(() => location.hash).toBe('#travel')
})

test('who is told to look whether a trip is cancelled sees the list, and the remark waits', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travel' })
  await page.getByRole('link', { name: /^Travel History/ }).click()
  const question = page.getByRole('dialog')
  const cancel = button(/^Cancel request/, page.getByRole('article', { name: 'Pune to Indore' }))
  await cancel.click()
  await question.getByRole('textbox').fill('The fair is off')
  // After a timeout it isn't known whether the cancellation arrived, and the history that could
  // tell is unavailable too. The high number keeps it so for each repeated look.
  suite.trouble('cancelTravelRequest', { status: 504 })
  suite.trouble('getTravelHistory', { reply: null, times: 99 })
  await button('Cancel request', question).click()
  await sees(/know yet whether it has arrived/)
  // Zero times lifts the trouble, so that the list can be read again after Ok.
  suite.trouble('getTravelHistory', { times: 0 })
  await button('Ok').click()
  await expect.element(question).not.toBeInTheDocument()
  await cancel.click()
  // The trip wasn't cancelled, so it is still listed, and the remark needn't be typed again.
  await expect.element(question.getByRole('textbox')).toHaveValue('The fair is off')
})

// The two companies close a trip differently: DEMO names it by a text and adds SponsorTrip, NEXT
// by a number alone.
test.each([
  ['DEMO', { TravelID: expect.any(String), SponsorTrip: 0 }],
  ['NEXT', { TravelID: expect.any(Number) }],
])('%s: the history shows approvers, rejects, downloads and closes', async (company, closing) => {
  const { suite } = await openApp({ as: 'E1001', company, route: 'travel' })
  await page.getByRole('link', { name: /^Travel History/ }).click()
  const trip = (to: string) => page.getByRole('article', { name: `Pune to ${to}` })
  await expect.element(trip('Kolkata')).toHaveTextContent('The visit can wait until April.')
  await trip('Kolkata').getByText('Itinerary').click()
  await expect.element(trip('Kolkata')).toHaveTextContent(/Pune to Kolkata.*Kolkata to Pune/s)
  // The itinerary is asked for when it is opened, and for that trip alone.
  expect(suite.asked('getItineraryDataForTravelDesk')).toHaveLength(1)
  await button(/^Approver details/, trip('Indore')).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Sanjay Kulkarni.*Pending/s)
  await button('Close').click()

  const remark = page.getByRole('dialog').getByRole('textbox')
  suite.trouble('cancelTravelRequest', { refuse: 'The tickets are booked.' })
  const toIndore = requestsOf(suite.company(company)).find(
    ({ details }) => details.description === 'Trip to Indore',
  )!
  await button(/^Cancel request/, trip('Indore')).click()
  // The manager approves behind the page's back while the question is open. After the refusal the
  // list must show the new status.
  decide(suite.company(company), toIndore.id, { status: 'Approved', by: 'M1001' })
  await remark.fill('The fair is off')
  await button('Cancel request', page.getByRole('dialog')).click()
  await sees('The tickets are booked.')
  await button('Ok').click()
  await expect.element(remark).toHaveValue('The fair is off')
  await expect.element(trip('Indore')).toHaveTextContent('Approved')
  suite.trouble('cancelTravelRequest', { status: 504 })
  // The look into the history fails as well, so the page can't say whether the trip was cancelled.
  suite.trouble('getTravelHistory', { reply: null })
  await button('Cancel request', page.getByRole('dialog')).click()
  await sees(/know yet whether it has arrived/)
  // The cancellation is carried out but its answer gets lost. The history then settles it: the
  // trip disappears without an error.
  suite.trouble('cancelTravelRequest', { isLost: true })
  await button('Retry').click()
  await expect.element(trip('Indore')).not.toBeInTheDocument()
  expect(toIndore.status).toBe('Cancelled')

  // This trip has no document, which is told in a message instead of opening something empty.
  await button(/^Download/, trip('Chennai')).click()
  await sees('File not available.')
  await button(/^Download/, trip('Ahmedabad')).click()
  await button(/^View/, trip('Ahmedabad')).click()
  await expect.poll(() => fakeDevice.opened.length).toBe(1)

  await button(/^Close trip/, trip('Ahmedabad')).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Pune to Ahmedabad')
  await page.getByRole('dialog').getByRole('textbox').fill('All settled')
  // Closing survives a lost answer in the same way as cancelling.
  suite.trouble('closeTRF', { isLost: true })
  await button('Close trip', page.getByRole('dialog')).click()
  await expect.element(trip('Ahmedabad')).not.toBeInTheDocument()
  const { TravelID, SponsorTrip, Remark } = suite.last('closeTRF')
  // For NEXT SponsorTrip is undefined here, which toEqual treats like a missing key, so the one
  // comparison serves both companies.
  expect({ TravelID, SponsorTrip, Remark }).toEqual({ ...closing, Remark: 'All settled' })

  await button('Search').click()
  await page.getByRole('searchbox').fill('machinery')
  ;(document.activeElement as HTMLInputElement).form?.requestSubmit()
  await expect.element(trip('Kolkata')).not.toBeInTheDocument()
  // The search looks beyond the places in the trip's name: “machinery” finds the trip to Chennai
  // and drops the one to Kolkata.
  await expect.element(trip('Chennai')).toBeVisible()
})
