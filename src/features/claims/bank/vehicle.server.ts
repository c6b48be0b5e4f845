import { type Day, writeDay } from '#base/days'
import { both, count, first, number, type Read, record, text, yes } from '#server/read'
import { microService, orNone } from '#server/servers'

export const vehicle = record({
  /** "No Vehicle" where there is none. */
  vehicleType: text,
  vehicleNumber: text,
  cubicCapacity: text,
  fuelType: text,
  fuelTypeId: text,
  reimbursementType: text,
  /** Its conveyance is paid as an amount, and not by litres. */
  isReimbursementTypeID: yes,
})
export type Vehicle = Read<typeof vehicle>

export const noVehicle = vehicle({ vehicleType: 'No Vehicle' })

export const isVehicle = ({ vehicleType }: Vehicle) =>
  vehicleType !== '' && vehicleType !== noVehicle.vehicleType

/** What the older configuration tells of the month in the vehicle's row. */
const ofMonth = record({
  isDocumentExpired: yes,
  noOfWorkingDays: count,
  leaveCount: count,
  sabaticalCount: count,
  wfhCount: number,
  foreignDays: count,
  noteDesc: text,
})

/** The vehicle that the user's claims of a type count on; nothing where they count on none. */
export const getVehicleDetail = (claimTypeId: string, month?: Day) =>
  microService.post(
    'getVehicleDetail',
    { claimTypeId: Number(claimTypeId), date: writeDay(month, 'MM/DD/YYYY') || null },
    first(both(vehicle, ofMonth)),
    orNone,
  )
