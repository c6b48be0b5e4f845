import { first, type Id, map, type Read, record, text } from '#server/read'
import { microService } from '#server/servers'
import { claimStatus } from '../../core/status'

const header = record({
  ClaimID: text,
  ClaimTypeID: text,
  ClaimType: text,
  Status: claimStatus,
  EmployeeCode: text,
  EmployeeName: text,
  /** Begins the name of the claim's PDF. */
  PrintFileName: text,
})
export type ClaimHeader = Read<typeof header>

/** Whose claim it is, and of which type. The row counts whatever the reply's code. */
export const getDetails = (claimRequestId: Id) =>
  microService.get(
    'GetStandPageTransactionDataForApprover_V2',
    { claimID: Number(claimRequestId) },
    map(record({ table1: first(header) }), ({ table1 }) => table1),
    { quiet: true, anyCode: true },
  )

/** The claim as a PDF to print, in Base64. */
export const getClaimPrint = (claimID: Id) =>
  microService.get(
    'getClaimPrint',
    { claimID },
    map(record({ base64: text }), ({ base64 }) => base64),
    { zeroIsNone: true },
  )
