import type { Trip } from '#features/claims/trips/travelClaims.server'
import type { Sent } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'
import { travelModes, travelPurposes } from './masters'

/** The trips of each employee, by the employee's code. */
export const tripsOf = kept(() => new Map<string, (Sent<Trip> & { TripStatus: 'Active' | 'Ended' })[]>())

export const core: Answers['core'] = {
  getTrips: ({ company, person, body }) => ({
    DO: {
      Response: [
        (tripsOf(company).get(person.code) ?? []).filter(trip => trip.TripStatus === body.TripStatus),
      ],
    },
  }),
}

export const files: Answers['files'] = {
  'travelclaims/abtesting.json': () =>
    new Blob(
      [
        JSON.stringify({
          claimTypeID: 71,
          eligibility: 5000,
          travelingMode: travelModes,
          travelPurpose: travelPurposes,
          goodToGo: true,
        }),
      ],
      { type: 'application/json' },
    ),
}
