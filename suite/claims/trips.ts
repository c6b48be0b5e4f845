/*
 * Keeps each employee's trips in memory and answers the requests that list, start and end them and
 * tie them to a claim. The handlers share the map from tripsOf and change it in place, so a trip
 * started by one is found by the next. A trip goes from Active to Ended, and a claim must already
 * be in the store before its id can be noted on a trip.
 */
import { addDays, writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { typeOf } from './catalogue'
import { travelModes, travelPurposes } from './masters'
import { balanceOf, claimFor } from './store'

/**
 * Beyond these two fields a trip holds whatever the request that started it sent along.
 */
interface KeptTrip extends Record<string, unknown> {
  TripId: number | string
  TripStatus: 'Active' | 'Ended'
}

/** The trips of each employee, by the employee's code; the latest first. */
export const tripsOf = kept(company => {
  // Counted back from the company's today, so the sample trip is always eight days old.
  const day = addDays(todayOf(company), -8)
  const unclaimed: KeptTrip = {
    TripId: 1,
    TripStatus: 'Ended',
    StartTime: writeDay(day, 'DD/MM/YYYY 10:05:12'),
    EndTime: writeDay(day, 'DD/MM/YYYY 10:47:40'),
    TravelMode: 'Auto',
    StartAddress: 'Plant 2, Shivajinagar, Pune 411005',
    EndAddress: 'Rajiv Gandhi Infotech Park, Hinjawadi, Pune 411057',
    EstimatedDistance: '19.1 km',
    TravelTime: null,
    ClaimId: null,
    ActualCost: null,
  }
  return new Map([['E1001', [unclaimed]]])
})

/**
 * The empty array for an employee without trips is not in the map; adding to it would be lost, so
 * startTrip stores a new array.
 */
const ownTrips = ({ company, person }: Asking) => tripsOf(company).get(person.code) ?? []

/**
 * Only the asker's own trips are searched, so a colleague's id is refused just like an unknown
 * one. Ids are compared as text because they may be numbers or strings.
 */
const tripOf = (asking: Asking) =>
  ownTrips(asking).find(({ TripId }) => String(TripId) === String(asking.body.TripId)) ??
  refuse('This trip does not exist.')

/** The server takes a time year first, and gives it day first. */
function keptTime(time: unknown) {
  // 2031-05-03T10:05:12 becomes 03/05/2031 10:05:12. Without the T there is no clock, and the time
  // is refused.
  const [day, clock] = String(time).split('T')
  return writeDay(day, 'DD/MM/YYYY') && clock
    ? `${writeDay(day, 'DD/MM/YYYY')} ${clock}`
    : refuse('This is no time.')
}

const resultSet = <Row extends object>(rows: Row[]) => ({ DO: { Response: [rows] } })

/**
 * Spread beneath a trip, so that a column it lacks is answered as null, such as EndTime while it
 * is under way.
 */
const untold = {
  TripId: null,
  StartTime: null,
  EndTime: null,
  TravelMode: null,
  StartAddress: null,
  EndAddress: null,
  EstimatedDistance: null,
  TravelTime: null,
  DestinationLatitude: null,
  DestinationLongitude: null,
  ClaimId: null,
  ActualCost: null,
}

export const core: Answers['core'] = {
  getTrips: asking =>
    resultSet(
      ownTrips(asking)
        .filter(trip => trip.TripStatus === asking.body.TripStatus)
        .map(trip => ({ ...untold, ...trip })),
    ),

  startTrip(asking) {
    const { company, person, body } = asking
    // The two token fields are taken out here so that they are neither kept with the trip nor sent
    // back.
    const { Token: _, TokenValue: __, ...plan } = body
    const trips = ownTrips(asking)
    if (trips.some(({ TripStatus }) => TripStatus === 'Active')) refuse('Another trip is still under way.')
    if (!travelModes.some(mode => mode.TravelModeDesc === plan.TravelMode))
      refuse('This travel mode does not exist.')
    // Counts the trips of all employees, not just the asker's: with only the sample trip kept, the
    // next id is 102. This stays unique as long as trips are never removed.
    const TripId = 101 + [...tripsOf(company).values()].flat().length
    // The id and the status come after the plan so that values sent under those names cannot
    // replace them.
    const trip: KeptTrip = { ...plan, TripId, TripStatus: 'Active', StartTime: keptTime(plan.StartTime) }
    tripsOf(company).set(person.code, [trip, ...trips])
    return resultSet([trip])
  },

  endTrip(asking) {
    const trip = tripOf(asking)
    if (trip.TripStatus !== 'Active') refuse('This trip has ended already.')
    // Set before the status, so a time that is refused leaves the trip active.
    trip.EndTime = keptTime(asking.body.EndTime)
    trip.TripStatus = 'Ended'
    return resultSet([{ Message: 'Your trip has ended.' }])
  },

  updateTravelClaimId(asking) {
    const { ClaimId, ActualCost } = asking.body
    // claimFor refuses a claim the asker may not read, and the trip is changed only after that.
    Object.assign(tripOf(asking), { ClaimId: Number(claimFor(asking, ClaimId).id), ActualCost })
  },

  /** The year's amount, and then what is left of it. */
  getTripEligibility({ company, person, body }) {
    const { eligible, left } = balanceOf(company, person.code, typeOf(company, body.ClaimTypeID))
    return { Message: 'SUCCESS', Table1: [eligible, left].map(sum => ({ FinalAmount: sum.toNumber() })) }
  },
}

/**
 * The ids and the amount repeat those of the trip type with id 22 in standardTypes.ts and are not
 * derived from it.
 */
export const files: Answers['files'] = {
  'travelclaims/abtesting.json': () =>
    new Blob(
      [
        JSON.stringify({
          claimTypeID: 22,
          claimSubTypeID: 221,
          eligibility: 5000,
          travelingMode: travelModes,
          travelPurpose: travelPurposes,
          goodToGo: true,
        }),
      ],
      { type: 'application/json' },
    ),
}
