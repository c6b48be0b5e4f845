import type { Place } from '#device/places'
import { microService } from '#server/servers'

/** Where an employee may punch. */
export interface WorkLocation extends Place {
  /** YYYY-MM-DD */
  fromDate: string
  /** Absent where the location has no end. */
  toDate?: string
  /** Whether punches are taken only there. */
  punchInRestriction: boolean
  punchOutRestriction: boolean
  /** In metres. */
  radius: number
  remark: string
}

export interface AssignedLocation extends WorkLocation {
  /** "Approved" or empty for a location in force; anything else names where the request stands. */
  status: string
}

export const getAssignedLocations = () =>
  microService.get<{ locationRequest: AssignedLocation[] }>('getAssignedLocations', undefined, {
    quiet: true,
  })

export const raiseLocationRequest = (location: WorkLocation) =>
  microService.post('raiseLocationRequest', location)
