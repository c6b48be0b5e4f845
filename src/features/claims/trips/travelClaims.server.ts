import { coreService, microService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { settings } from '#session/settings'
import { user } from '#session/user'

const quiet = { quiet: true } as const

export interface ClaimCategory {
  categoryId: number
  categoryDesc: string
  /** 1: claims of last year are still open. */
  previousYearApplicable?: number | string
}

export const CDConsolidateClaimHomePage = () =>
  microService.get<{ category?: ClaimCategory[] }>('CDConsolidateClaimHomePage', undefined, quiet)

export interface ClaimEligibility {
  claimCode: string
  claimTypeID: number
  eligibleAmt: number
}

export const CDGetClaimEligibilityDetails = (categoryId: number) =>
  microService.get<ClaimEligibility[]>(
    'CDGetClaimEligibilityDetails',
    { categoryId, isMobile: true, year: 'CY' },
    quiet,
  )

export const claimSubTypes = (claimTypeId: number) =>
  microService.post<{ claimSubType?: { claimSubTypeId: number; claimSubDesc: string }[] }>(
    'claim_get_sub_type_ms',
    { claimTypeId },
    quiet,
  )

export interface TravelMode {
  TravelModeID: number
  TravelModeDesc: string
  /** Per kilometre. */
  FuelRate: number
}

export const claimTravelModes = (ClaimTypeID: number, ClaimSubTypeID: number, CombinationID: number) =>
  coreService.post<{ Table1?: TravelMode[] }>(
    'claim_travel_mode_master',
    { ClaimTypeID, ClaimSubTypeID, CombinationID },
    quiet,
  )

export interface TravelPurpose {
  TRAVELPURPOSEID: number
  TRAVELPURPOSEDESC: string
}

export const claimTravelPurposes = () =>
  coreService.post<{ Table1?: TravelPurpose[] }>(
    'claim_travel_purpose',
    { Token: user?.authToken ?? '' },
    quiet,
  )

/** A trip as the server keeps it. */
export interface Trip {
  TripId: string
  StartTime: string
  TravelMode: string
  StartAddress?: string
  EndAddress?: string
  EstimatedDistance?: string
  TravelTime?: string
}

export const getTrips = (TripStatus: 'Active') =>
  coreService.post<{ DO?: { Response?: Trip[][] } }>(
    'getTrips',
    { TripStatus, Token: user?.authToken ?? '', TokenValue: getCompanyCode() },
    quiet,
  )

/** The set-up of trip claims that the maker keeps for all companies, in a file of its own. */
export async function travelClaimFile<T>(): Promise<T> {
  const response = await fetch(`${settings.documentHost ?? ''}travelclaims/abtesting.json`)
  if (!response.ok) throw new Error(`The trip claims' file answered ${response.status}`)
  return response.json()
}
