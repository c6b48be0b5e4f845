/*
 * Reads what one claim was made up of, a row for each sub-type with its claimed and approved
 * amounts.
 */
import { type Id, list, type Read, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'

const claimedSubType = record({ claimSubDesc: text, claimAmount: amount, approvedAmount: amount })
export type ClaimedSubType = Read<typeof claimedSubType>

export const getClaimDetails = (claimID: Id) =>
  microService.get('getClaimDetails', { claimID }, list(claimedSubType), orNone)
