import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { settings } from '#base/settings'
import { readStored, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { count, record, yes } from '#server/read'
import { needed } from '#server/reason'
import { attributeCombination } from '#session/employee'
import { kindOf } from '../core/kinds'
import { CDConsolidateClaimHomePage, CDGetClaimEligibilityDetails, claimSubTypes } from '../core/types.server'
import {
  claimTravelModes,
  claimTravelPurposes,
  type TripClaims,
  travelClaimFile,
} from './travelClaims.server'
import { getTrips, type Trip } from './trip.server'

declare global {
  interface SessionVars {
    travelPOCJSON: TripClaims
    /** The trip under way. */
    travelClaim: Trip
  }
  interface Settings {
    /** Where the maker keeps files for all companies. */
    documentHost: string
  }
}

/** Finds the claim type of trips, what may be claimed, the travel modes and the purposes. */
async function transportationTravelClaim(): Promise<TripClaims | undefined> {
  const { category } = await CDConsolidateClaimHomePage()
  const other = category.find(({ categoryDesc }) => /^non ctc claims?$/i.test(categoryDesc))
  if (!other) return
  const types = await CDGetClaimEligibilityDetails(other.categoryId, 'CY', needed)
  const type = types.find(type => kindOf(type) === 'trip')
  if (!type?.eligibleAmt?.gt(0)) return
  const claimTypeID = Number(type.claimTypeID)
  const subType = Number((await claimSubTypes(claimTypeID, 'CY', needed))[0]?.claimSubTypeId ?? 0)
  const rules = await attributeCombination('CLAIM', 'TRAVEL', claimTypeID, subType)
  const [modes, purposes] = await Promise.all([
    claimTravelModes(claimTypeID, subType, rules),
    // The fare's form asks for them again where they are missing.
    claimTravelPurposes().catch(() => ({ Table1: [] })),
  ])
  if (!modes.Table1.length) return
  return {
    claimTypeID: type.claimTypeID,
    claimSubTypeID: String(subType),
    eligibility: type.eligibleAmt,
    travelingMode: modes.Table1,
    travelPurpose: purposes.Table1,
    goodToGo: true,
  }
}

/** Whether trips can be claimed, and when that was found out. */
const finding = record({ isOpen: yes, at: count })

const findingKey = () => `canClaimTrips_${getCompanyCode()}_${getEmployeeCode()}`

const setUp = onceALogin(async () => {
  const found = await (settings.isSelvaneCustomer ? travelClaimFile() : transportationTravelClaim())
  const isOpen = !!found?.travelingMode.length
  writeStored(findingKey(), { isOpen, at: Date.now() })
  if (!isOpen) return
  sessionVars.travelPOCJSON = found
  header.set({ tripId: '' })
})

/** Shows in the header whether a trip is under way. */
export function setRunningTrip(trip: Trip | undefined) {
  sessionVars.travelClaim = trip
  header.set({ tripId: String(trip?.TripId ?? '') })
}

async function getActiveTrips() {
  const [trip] = await getTrips('Active')
  setRunningTrip(trip)
}

const mayClaim = () => sessionVars.pageNavigationObject?.Claim === 'Y'

/** Makes trip claims ready for those who may claim, and finds the trip under way. */
export async function prepareTripClaims() {
  if (!mayClaim()) return
  await setUp()
  if (sessionVars.travelPOCJSON) await getActiveTrips()
}

const week = 7 * 86_400_000

/** Shows the way to trips, and the one under way. What a claim needs is asked for only once somebody goes there. */
export async function offerTrips() {
  // The user may have put the claims away since.
  if (!mayClaim()) return header.set({ tripId: undefined })
  const { isOpen, at } = readStored(findingKey(), finding) ?? { at: 0 }
  if (Date.now() - at > week) return prepareTripClaims()
  if (!isOpen) return
  if (header.value.tripId === undefined) header.set({ tripId: '' })
  await getActiveTrips()
}
