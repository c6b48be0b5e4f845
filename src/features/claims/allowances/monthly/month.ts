import type { Choice } from '#ui/choices'
import type { Money } from '#ui/money'
import { isVehicle, type Vehicle } from '../../bank/vehicle.server'

export const conveyanceId = '33'

interface Liaison {
  LiaisonOfficer: boolean
  VehicleApplicable: boolean
  PermanentlyOffic: boolean
}

/** What the servers know of the employee in a month. */
export interface MonthFigures {
  vehicle?: Vehicle
  fuelRate?: Money
  liaison?: Liaison
  /** Up to the month's last. */
  days: Choice[]
  leaveCount: number
  sabbaticalCount: number
  homeDays?: number
  foreignDays: number
  note: string
  havePapersRunOut?: boolean
  /** What somebody under suspension is told. */
  suspension?: string
}

/** Only a vehicle that goes by litres has a fuel rate, also where nothing else is told of it. */
export const isByLitres = ({ vehicle, fuelRate }: MonthFigures) =>
  vehicle ? isVehicle(vehicle) && !vehicle.isReimbursementTypeID : !!fuelRate

/** A rate below 1 counts as none. */
export const lacksFuelRate = (figures: MonthFigures) => isByLitres(figures) && !figures.fuelRate?.gte(1)

export const isWhollyOnLeave = (month: { NoOfDays: number }, { leaveCount }: MonthFigures) =>
  leaveCount > 0 && leaveCount === month.NoOfDays

/** The most days that can be claimed at another scale. */
export const dayLimitOf = ({ days, leaveCount }: MonthFigures) => Number(days.at(-1)?.value ?? 0) - leaveCount
