import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { list, map, number, type Read, record, text, yes } from '#server/read'
import { coreService, orNone } from '#server/servers'
import { amount } from '#ui/money'

const travelMode = record({
  TravelModeID: number,
  TravelModeDesc: text,
  /** Per kilometre. */
  FuelRate: amount,
})
export type TravelMode = Read<typeof travelMode>

export const claimTravelModes = (ClaimTypeID: number, ClaimSubTypeID: number, CombinationID: number) =>
  coreService.post(
    'claim_travel_mode_master',
    { ClaimTypeID, ClaimSubTypeID, CombinationID },
    record({ Table1: list(travelMode) }),
    orNone,
  )

const travelPurpose = record({ TRAVELPURPOSEID: number, TRAVELPURPOSEDESC: text })

export const claimTravelPurposes = () =>
  coreService.post(
    'claim_travel_purpose',
    { Token: user?.authToken ?? '' },
    record({ Table1: list(travelPurpose) }),
    orNone,
  )

/** What the trip claims need to know before the first trip. */
const tripClaims = record({
  claimTypeID: text,
  claimSubTypeID: map(text, id => id || '0'),
  /** What the employee may claim. */
  eligibility: amount,
  travelingMode: list(travelMode),
  travelPurpose: list(travelPurpose),
  goodToGo: yes,
})
export type TripClaims = Read<typeof tripClaims>

/** The set-up of trip claims that the maker keeps for all companies, in a file of its own. */
export async function travelClaimFile() {
  if (!settings.documentHost) return
  const response = await fetch(`${settings.documentHost}travelclaims/abtesting.json`, {
    signal: sessionSignal(),
  })
  if (!response.ok) throw new Error(`The trip claims' file answered ${response.status}`)
  return tripClaims(await response.json())
}
