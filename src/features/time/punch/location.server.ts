import type { Place } from '#device/places'
import { count, day, list, map, number, type Read, record, text, unread } from '#server/read'
import { microService, orNone } from '#server/servers'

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

const assignedLocation = record({
  latitude: count,
  longitude: count,
  address: text,
  fromDate: day('YYYY-MM-DD'),
  toDate: day('YYYY-MM-DD'),
  radius: number,
  /** "Approved" or empty for a location in force; anything else names where the request stands. */
  status: text,
})
export type AssignedLocation = Read<typeof assignedLocation>

const assigned = map(record({ locationRequest: list(assignedLocation) }), data => data.locationRequest)

export const getAssignedLocations = () =>
  microService.get('getAssignedLocations', undefined, assigned, orNone)

export const raiseLocationRequest = (location: WorkLocation) =>
  microService.post('raiseLocationRequest', location, unread)
