/*
 * Opens the app against a simulated server and checks what a login prepares for trip claims. The
 * header's tripId is the main witness: undefined means that trips aren't offered, while a finished
 * set-up gives it a value even with no trip under way. Troubles and trips are put in place before
 * the app opens, since the set-up begins with the login.
 */
import { expect, test } from 'vitest'
import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import { tripsOf } from '#suite/claims/trips'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { amount } from '#ui/money'

test.each(['DEMO', 'NEXT'])(
  '%s: readies trip claims after the login and finds the trip under way',
  async company => {
    const trip = {
      TripId: 'T7',
      TripStatus: 'Active',
      StartTime: '2026-03-17 09:00:00',
      TravelMode: 'Car',
    } as const
    await openApp({
      as: 'E1001',
      company,
      // Must be there before the app asks for active trips for the first time.
      prepare: suite => tripsOf(suite.company(company)).set('E1001', [trip]),
    })
    await expect.poll(() => header.value.tripId).toBe('T7')
    // The claim type differs by company, while the balance and the modes are expected to be the
    // same.
    expect(sessionVars.travelPOCJSON).toMatchObject({
      claimTypeID: company === 'DEMO' ? '71' : '22',
      eligibility: amount(5000),
      goodToGo: true,
    })
    expect(sessionVars.travelPOCJSON!.travelingMode[1]).toMatchObject({
      TravelModeDesc: 'Bike',
      FuelRate: amount(5),
    })
  },
)

test('offers no trips to those who may claim none', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => suite.trouble('CDGetClaimEligibilityDetails', { refuse: '' }),
  })
  // The request is awaited first, because tripId is also undefined before the set-up has run.
  await expect.poll(() => suite.asked('CDGetClaimEligibilityDetails')).toHaveLength(1)
  expect(header.value.tripId).toBeUndefined()
  expect(suite.asked('getTrips')).toHaveLength(0)
})

test('trips that were refused are offered once the server has them', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite =>
      suite.trouble('CDGetClaimEligibilityDetails', { refuse: 'The claim types are being revised.' }),
  })
  await expect.poll(() => suite.asked('CDGetClaimEligibilityDetails')).toHaveLength(1)
  // Without this wait the next check could pass before the refusal has been handled.
  await untilCalm(suite)
  expect(header.value.tripId).toBeUndefined()
  // Leaving home and coming back makes the app try again, so a refused set-up must not count as
  // done.
  navigate('changeTheme')
  await untilCalm(suite)
  navigate('home')
  await expect.poll(() => header.value.tripId).toBe('')
})

test('takes 0 for the rules where the server has none, and goes on', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    // Nine refusals, so that a repeated request doesn't find the rules after all.
    prepare: suite => suite.trouble('attributeCombination', { refuse: 'No data found', times: 9 }),
  })
  await expect.poll(() => header.value.tripId).toBe('')
  // The 0 has to reach the request for the travel modes as well as the session.
  expect(suite.last('claim_travel_mode_master')).toMatchObject({ CombinationID: 0 })
  expect(sessionVars.combinationId).toBe(0)
})
