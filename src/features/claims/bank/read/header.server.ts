import { first, type Id, inside, type Read, record, text } from '#server/read'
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
    inside('table1', first(header)),
    { quiet: true, anyCode: true },
  )

/** The claim as a PDF to print, in Base64. */
export const getClaimPrint = (claimID: Id) =>
  microService.get('getClaimPrint', { claimID }, inside('base64', text), { zeroIsNone: true })
