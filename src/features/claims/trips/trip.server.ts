/*
 * Reads trips from the core service, starts and ends them, and ties them to claims. Replies about
 * trips share one nesting, DO.Response, which resultSet unwraps before the rows are read. getTrips
 * also serves as the check behind starting and ending: when an answer doesn't arrive, the list
 * shows whether the server did the work. Start and end times come from the same clock that
 * measures a running trip.
 */
import { now } from '#base/clock'
import { dateToISOLikeButLocal } from '#base/dates'
import { getCompanyCode, loginFields } from '#base/identity'
import type { PlaceOnMap } from '#device/places'
import type { Road } from '#device/roads'
import {
  coreReply,
  first,
  type Id,
  id,
  isSameId,
  list,
  map,
  number,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  unread,
} from '#server/read'
import { coreService, harmless, orNone, quiet, seenBy } from '#server/servers'
import { amount, zero } from '#ui/money'
import { endWithFailure } from '../core/save.server'

/** The first of a reply's result sets. */
const resultSet = <T, Wanted>(rows: Reader<T, Wanted>) =>
  map(record({ DO: record({ Response: first(rows) }) }), ({ DO }) => DO.Response)

/** A trip as the server keeps it. */
const trip = record({
  TripId: id,
  StartTime: text,
  EndTime: text,
  TravelMode: text,
  StartAddress: text,
  EndAddress: text,
  EstimatedDistance: text,
  TravelTime: text,
  DestinationLatitude: number,
  DestinationLongitude: number,
  ClaimId: text,
  ActualCost: amount,
})
export type Trip = Read<typeof trip>

/**
 * A reply without a first result set becomes an empty list, so callers can take its length or
 * first row without a check.
 */
const trips = map(resultSet(rowsWith('TripId', trip)), rows => rows ?? [])

/**
 * Having no trips can come as a refusal, which orNone lets pass as an empty list.
 */
export const getTrips = (TripStatus: 'Active' | 'Ended') =>
  coreService.post('getTrips', { TripStatus, ...loginFields() }, trips, orNone)

/**
 * Uses now() instead of the bare device time, because runningFor subtracts the start from now()
 * too.
 */
export const presentTime = () => dateToISOLikeButLocal(new Date(now()))

/** Gives the trip that is under way then, also where the reply doesn't tell it. */
export async function startTrip(
  source: PlaceOnMap,
  destination: PlaceOnMap,
  route: Road,
  TravelMode: string,
) {
  // A new trip's id isn't known until the reply, so after a lost answer any active trip is taken
  // as proof of the start.
  const started = await coreService.post(
    'startTrip',
    {
      StartAddress: source.address,
      SourceLatitude: source.latitude,
      SourceLongitude: source.longitude,
      EndAddress: destination.address,
      DestinationLatitude: destination.latitude,
      DestinationLongitude: destination.longitude,
      EstimatedDistance: route.distance,
      TravelTime: route.duration,
      TravelMode,
      StartTime: presentTime(),
      ...loginFields(),
    },
    trips,
    seenBy(async () => (await getTrips('Active')).length > 0),
  )
  // The second request is made only if the reply held no trip; if that finds none either, the
  // start counts as failed.
  return started.at(0) ?? (await getTrips('Active')).at(0) ?? endWithFailure()
}

/** Gives the server's words. */
export const endTriprequestCall = ({ TripId }: Trip, EndTime: string) =>
  coreService.post(
    'endTrip',
    { TripId, EndTime, ...loginFields() },
    map(resultSet(first(record({ Message: text }))), row => row?.Message),
    seenBy(async () => (await getTrips('Ended')).some(ended => isSameId(ended.TripId, TripId))),
  )

const eligibility = map(
  coreReply({ Table1: list(record({ FinalAmount: amount })) }),
  ({ Message, Table1 }) => {
    // Undefined means unknown and passes fareFault, whereas the zero below stops any fare above 0.
    if (Message !== 'SUCCESS') return undefined
    // With one row that row counts, with two the second: rows of 5000 and 4000 give 4000. No rows,
    // or more than two, give zero.
    return Table1.length === 1 || Table1.length === 2 ? Table1.at(-1)!.FinalAmount : zero
  },
)

/** What is left to claim for trips. */
export const getTripClaimEgibility = (ClaimTypeID: string) =>
  coreService.post(
    'getTripEligibility',
    { ClaimTypeID, SubscriptionName: getCompanyCode(), Token: loginFields().Token },
    eligibility,
    quiet,
  )

/**
 * The travel history tells claimed trips from others by the ClaimId.
 */
export const updateTravelClaimId = (TripId: Id, ClaimId: string, ActualCost: string) =>
  coreService.post(
    'updateTravelClaimId',
    { TripId, ClaimId, ActualCost, Token: loginFields().Token },
    unread,
    { ...quiet, ...harmless },
  )
