import { type Day, writeDay } from '#frame/days'
import { first, list, type Read, record, text } from '#server/read'
import { microService } from '#server/servers'
import { amount } from '#ui/money'
import { orNone } from '../../core/request'

const vehicle = record({ vehicleType: text, vehicleNumber: text, fuelType: text })
export type Vehicle = Read<typeof vehicle>

/** The vehicle that the user's claims of a type count on; nothing where they count on none. */
export const getVehicleDetail = (claimTypeId: string, month?: Day) =>
  microService.post(
    'getVehicleDetail',
    { claimTypeId: Number(claimTypeId), date: writeDay(month, 'MM/DD/YYYY') || null },
    first(vehicle),
    orNone,
  )

const claimedSubType = record({ claimSubDesc: text, claimAmount: amount, approvedAmount: amount })
export type ClaimedSubType = Read<typeof claimedSubType>

export const getClaimDetails = (claimID: string) =>
  microService.get('getClaimDetails', { claimID }, list(claimedSubType), orNone)
