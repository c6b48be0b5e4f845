import type { Stay, StayDates } from '../houseTypes'

/** What a stay was searched for with. A holiday home has no purpose and no reason. */
export interface StaySearch extends Stay, StayDates {
  houseTypeId: number
  stateId: number
  /** A place may be divided no further. */
  cityId?: number
  locationId?: number
  locationName: string
  purposeId?: number
  reasonId?: number
  reasonName: string
}

declare global {
  interface SessionVars {
    /** The search whose houses are listed. */
    welfare: StaySearch
  }
}
