/*
 * Walks through trips in a real browser, from the plan over the run to the claim and the history,
 * against a simulated server. The tests act as a user does, by buttons and fields, and then look
 * at the page or at the requests that the suite received. Troubles set on the suite make a named
 * request fail, get lost or answer oddly. Since much happens after a tap, checks poll or wait; a
 * plain expect comes after something that was awaited.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate, reloadPage } from '#frame/pages'
import { unsentEntries } from '#frame/unsent'
import { tripsOf } from '#suite/claims/trips'
import { requestsOf, waitsFor } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { told } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, marks } from '#tests/taps'

const place = (name: string) => page.getByRole('combobox', { name })
/**
 * Reads the element that follows the label. Gives undefined while the label isn't shown, so a poll
 * keeps trying instead of failing.
 */
const fact = (label: string) => page.getByText(label).query()?.nextElementSibling?.textContent

/**
 * Typing alone chooses no place; the option has to be tapped. The pattern also matches an option
 * whose text holds more than the name.
 */
async function goTo(name: string) {
  await place('Destination').fill(name)
  await page.getByRole('option', { name: new RegExp(name) }).click()
}

/**
 * Puts a trip under way without planning one. Its numeric id, day-first date and lower-case mode
 * differ from what the app itself sends, so the readers are tried as well.
 */
const running = (suite: Suite) =>
  tripsOf(suite.company('DEMO')).set('E1001', [
    {
      TripId: 7,
      TripStatus: 'Active',
      StartTime: '26/12/2026 09:54:51',
      TravelMode: 'bike',
      EndAddress: 'Viman Nagar',
      EstimatedDistance: '12.5 km',
      DestinationLatitude: 11.6234,
      DestinationLongitude: 92.7265,
    },
  ])

// The company, its claim type for trips, and the ClaimID expected when the root id is asked for.
test.each([
  ['DEMO', '71', '71'],
  ['NEXT', '22', '0'],
])('%s: a trip is planned, runs over a reload, ends and is claimed', async (company, type, rootClaim) => {
  const { suite } = await openApp({ as: 'E1001', company })
  await button('Start a trip').click()
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)
  // Tapped too early on purpose: the missing destination is told first, and the missing mode only
  // once there is a route.
  await button('Start trip').click()
  await marks('Please enter destination location')
  await goTo('District Court')
  await expect.poll(() => fact('Distance')).toBe('850 m')
  await button('Start trip').click()
  await marks('Please select traveling mode')
  await button('Car').click()
  // 850 m counts as 0.85 km, so this is 0.85 times the car's rate, rounded to whole rupees.
  await expect.poll(() => fact('Estimate')).toBe('₹10')
  await button('Start trip').click()
  await expect.element(button('Trip under way')).toBeVisible()
  navigate('claims')
  await button('Trip under way: Local Trips').click()

  suite.setTime(suite.now() + 65 * 60_000)
  // Cleared by hand, so that after the reload the trip can come only from the server.
  sessionVars.travelClaim = undefined
  await reloadPage()
  const timer = page.getByRole('timer')
  // 65 minutes are 01:05:00; the pattern leaves room for a minute less.
  await expect.element(timer).toHaveTextContent(/^01:0[45]:/)
  // Takes the text of this moment and waits until it differs, which shows that the clock ticks.
  await expect.element(timer).not.toHaveTextContent(timer.element().textContent)
  await expect.poll(() => fact('Distance left')).toBe('850 m')
  await button('End trip').click()
  await told('Your trip has ended.')
  await expect.element(button('Trip under way')).not.toBeInTheDocument()
  await expect.poll(() => fact('Duration')).toMatch(/^01:0[45]:/)

  const fare = page.getByLabelText('Actual fare')
  await expect.element(page.getByText('₹5,000')).toBeVisible()
  // One rupee above the balance of 5000, the smallest whole fare that is refused.
  await fare.fill('5001')
  await button('Apply').click()
  await marks(/balance eligibility 5000 Rs\./)
  await fare.fill('120.50')
  await button('Apply').click()
  await marks('Please select travel purpose.')
  // A fare that was typed but not sent has to count as unsent; after the claim nothing may be
  // left.
  expect(unsentEntries()).not.toEqual([])
  await page.getByLabelText('Travel purpose').selectOptions('Training')
  await button('Apply').click()
  await told(/ClaimID:/)
  expect(unsentEntries()).toEqual([])
  await expect.element(page.getByRole('region', { name: 'Receipt' })).toHaveTextContent('₹120.50')
  // The balance is worked out anew: 5000 less 120.50.
  await expect.element(page.getByText('₹4,879.50')).toBeVisible()
  expect(suite.last('check_vocher_root_id')).toMatchObject({ RootId: 1, ClaimID: rootClaim })
  expect(suite.last('getTripEligibility').ClaimTypeID).toBe(type)
  const request = requestsOf(suite.company(company)).at(-1)!
  // The claim has also become a request that waits for somebody's approval.
  expect([request.module, request.employee, waitsFor(request)]).toEqual(['CLAIM', 'E1001', 'M1001'])

  await page.getByRole('link', { name: 'Travel History' }).click()
  const card = page.getByRole('article').filter({ hasText: 'District Court' })
  // The capital C matters: "Not claimed" would not match.
  await expect.element(card).toHaveTextContent(/₹120\.50.*Claimed/)
})

test('a tap on the map moves the source until there is a route; a place without one is cleared', async () => {
  // Opens on another page, so that the position can be set before the plan asks for it.
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  fakeDevice.position = { latitude: 18.5245, longitude: 73.8567, accuracy: 12 }
  navigate('travelClaim')
  await expect.element(place('Source')).toHaveDisplayValue(/District Court/)
  await expect.element(page.getByTitle(/District Court/)).toHaveTextContent('S')
  const map = page.getByRole('region', { name: 'Map' })
  // A tap while the map still pans would land on another place.
  await expect.poll(() => map.element().querySelector('.leaflet-pan-anim')).toBeNull()
  await map.click({ position: { x: 250, y: 195 } })
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)

  // No road leads there: the destination is emptied, while the source that was tapped on the map
  // stays.
  await goTo('Port Blair')
  await told('No route found for given location points')
  await expect.element(place('Destination')).toHaveValue('')
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)

  // A failed request is not the same as no route: the destination stays and Retry asks again.
  suite.trouble('directions', { status: 500 })
  await goTo('Viman Nagar')
  await button('Retry').click()
  await expect.poll(() => fact('Distance')).toMatch(/ km$/)
  // With a route on show, a tap must leave the source alone.
  await map.click({ position: { x: 330, y: 20 } })
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)
  // Starting over goes back to the device's position, not to the place tapped before.
  await button('Start over').click()
  await expect.element(place('Source')).toHaveDisplayValue(/District Court/)
  await expect.element(place('Destination')).toHaveValue('')
})

test('a refused end leaves the trip running, one without an answer ends it, and a refused id or claim leaves the fare', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travelClaim', prepare: running })
  await expect.poll(() => suite.asked('distances')).toHaveLength(1)
  // 12.5 km at 5 rupees make 62.5, which rounds up to 63. The label Distance is used only while no
  // distance left is known.
  expect(['Distance', 'Rate', 'Estimate'].map(fact)).toEqual(['12.5 km', '5 Rs./KM', '₹63'])
  // The refusal makes the call throw before onEnd, so the trip must still be under way.
  suite.trouble('endTrip', { refuse: 'Not now.' })
  await button('End trip').click()
  await told('Not now.')
  await expect.element(button('Trip under way')).toBeVisible()
  // The answer is lost though the trip did end, which the list of ended trips reveals. The
  // server's words are missing then, so the view's own text is shown.
  suite.trouble('endTrip', { isLost: true })
  await button('End trip').click()
  await told('The trip has ended.')

  await page.getByLabelText('Actual fare').fill('70')
  await page.getByLabelText('Travel purpose').selectOptions('Training')
  // The root id is needed before the claim is saved, so its refusal must keep claim_save from
  // being sent.
  suite.trouble('check_vocher_root_id', { refuse: 'No root id.' })
  await button('Apply').click()
  await told('No root id.')
  expect(suite.asked('claim_save')).toHaveLength(0)
  // The reply calls itself a success, yet its table, a JSON text, carries an error. That has to
  // count as a refusal.
  suite.trouble('claim_save', {
    reply: { Code: 1, Message: 'Success', Table1: '[{"Error":"The month is closed."}]' },
  })
  await button('Apply').click()
  await told('The month is closed.')
  // Going back with an unsent fare asks first; Keep must leave the typed 70 in place.
  backButtonHandler()
  await button('Keep').click()
  await expect.element(page.getByLabelText('Actual fare')).toHaveValue('70')

  // Discarding gives up the claim, not the trip, which turns up in the history as not claimed.
  navigate('travelHistory')
  await button('Discard').click()
  await expect
    .element(page.getByRole('article').filter({ hasText: 'Viman Nagar' }))
    .toHaveTextContent('Not claimed')
})

test('a first trip can be planned where "no trips" comes as a refusal, and the purposes fail', async () => {
  // Both troubles are set nine times, so that the visits to two pages and any repeats meet them
  // too.
  const prepare = (suite: Suite) => {
    suite.trouble('getTrips', { refuse: 'No records found', times: 9 })
    suite.trouble('claim_travel_purpose', { status: 500, times: 9 })
  }
  await openApp({ as: 'E1001', route: 'travelClaim', prepare })
  await expect.element(button('Start trip')).toBeVisible()
  navigate('travelHistory')
  await expect.element(page.getByText('No trips yet')).toBeVisible()
})

test('a start without a trip is told and keeps the plan, unless the trip is found under way', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travelClaim' })
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)
  await goTo('District Court')
  await expect.poll(() => fact('Distance')).toBe('850 m')
  await button('Car').click()
  // A success without a row: startTrip then looks for an active trip, finds none and fails.
  const withoutTrip = { reply: { Code: 1, Message: 'Success', DO: { Response: [] } } }
  suite.trouble('startTrip', withoutTrip)
  await button('Start trip').click()
  await told(/went wrong/)
  backButtonHandler()
  await button('Keep').click()

  // Now a trip is under way on the server, so the same empty reply leads to that trip instead of a
  // failure.
  running(suite)
  suite.trouble('startTrip', withoutTrip)
  await button('Start trip').click()
  await expect.element(button('End trip')).toBeVisible()
})

test('a start whose answer got lost shows after a look, whatever the time is then', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'travelClaim' })
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)
  await goTo('District Court')
  await expect.poll(() => fact('Distance')).toBe('850 m')
  await button('Car').click()
  suite.trouble('startTrip', { isLost: true })
  // With the list failing too, the app can't find out whether the trip began, and has to tell the
  // user.
  suite.trouble('getTrips', { status: 500, times: 99 })
  await button('Start trip').click()
  await expect.element(button('Ok')).toBeVisible()
  // Zero times lifts the trouble, so the look that follows the tap on Ok succeeds.
  suite.trouble('getTrips', { times: 0 })
  await button('Ok').click()
  await expect.element(button('End trip')).toBeVisible()
  // The start must not be sent a second time, or there could be two trips.
  expect(suite.asked('startTrip')).toHaveLength(1)
})

test('a phone that knows the way to trips asks for what they need only once somebody goes there', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  // A finding of this moment is younger than a week, so offerTrips shows the way without running
  // the set-up.
  writeStored('canClaimTrips_DEMO_e1001', { isOpen: true, at: Date.now() })
  navigate('home')
  await expect.element(button('Start a trip')).toBeVisible()
  // Waits for the traffic to end; otherwise a late request for the modes would slip past the next
  // check.
  await untilCalm(suite)
  expect(suite.asked('claim_travel_mode_master')).toHaveLength(0)
  await button('Start a trip').click()
  await expect.element(button('Start trip')).toBeVisible()
  expect(suite.asked('claim_travel_mode_master')).toHaveLength(1)
})

test('a plan that has come back still follows the map, and starts over where the user is', async () => {
  await openApp({ as: 'E1001', route: 'travelClaim' })
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)
  await button('Car').click()
  // The plan is restored here instead of being made afresh, and the marker on the map has to come
  // back with it.
  await startAgain({ as: 'E1001', route: 'travelClaim' })
  await expect.element(page.getByTitle(/Shivajinagar/)).toHaveTextContent('S')
  const map = page.getByRole('region', { name: 'Map' })
  await expect.poll(() => map.element().querySelector('.leaflet-pan-anim')).toBeNull()
  // There is no destination yet, so a tap must still move the source of the restored plan.
  await map.click({ position: { x: 330, y: 20 } })
  await expect.element(place('Source')).not.toHaveDisplayValue(/Shivajinagar/)

  await goTo('District Court')
  await button('Start over').click()
  // The source returns to where the device is, although the tap had moved it.
  await expect.element(place('Source')).toHaveDisplayValue(/Shivajinagar/)
  await expect.element(place('Destination')).toHaveValue('')
})
