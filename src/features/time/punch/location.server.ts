import type { PlaceOnMap } from '#device/places'
import { type ApprovalRecord, requestDay } from '#features/approvals/record'
import {
  count,
  inside,
  known,
  list,
  map,
  number,
  optional,
  type Read,
  record,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { addsTo, coreService, microService, orNone } from '#server/servers'

/** Where an employee may punch. */
export interface WorkLocation extends PlaceOnMap {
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
  status: known('Rejected'),
})
export type AssignedLocation = Read<typeof assignedLocation>

const assigned = inside('locationRequest', list(assignedLocation))

export const getAssignedLocations = () =>
  microService.get('getAssignedLocations', undefined, assigned, orNone)

export const raiseLocationRequest = (location: WorkLocation) =>
  microService.post(
    'raiseLocationRequest',
    location,
    unread,
    addsTo(getAssignedLocations, { address: location.address, fromDate: location.fromDate }),
  )

const workLocation = record({
  address: text,
  latitude: number,
  longitude: number,
  /** In metres. */
  radius: number,
  fromDate: requestDay,
  toDate: requestDay,
  punchInRestriction: optional(yes),
  punchOutRestriction: optional(yes),
  remark: text,
})

/** A request for a work location, with those that the employee has. */
const locationChangeDetails = record({
  location: workLocation,
  cancelledComment: text,
  approverComment: text,
  assignedLocations: list(workLocation),
})
export type LocationChangeDetails = Read<typeof locationChangeDetails>

/** Nothing where the server refuses, whatever it says. */
export const getLocationChangeDetails = (RequestId: ApprovalRecord['id']) =>
  coreService.get(
    'getLocationChangeDetails',
    { RequestId },
    map(record({ code: count, data: optional(locationChangeDetails) }), ({ code, data }) =>
      code === 1 ? data : undefined,
    ),
    { quiet: true, anyCode: true },
  )
