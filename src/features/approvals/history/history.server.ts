import { asker, type ListQuestion } from '#features/approvals/approvals.server'
import { getExtraTimeDetails } from '#features/approvals/attendance/details.server'
import { type ApprovalRecord, isOneOf, type RawRecord } from '#features/approvals/record'
import { type Asked, coreService, microService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'

const quiet: Asked = { quiet: true }

/** A page of what the user has asked for. */
export const getTransactionHistory = (question: ListQuestion) =>
  microService.post<RawRecord[]>('getTransactionHistory', question, quiet)

/** A day of a request about attendance, or a whole leave. What a request doesn't have is absent. */
export interface TransactionEntry {
  /** DD/MM/YYYY */
  Date: string
  ToDate?: string
  LeaveType?: string
  /** "Full Day" or a half. */
  DayPart?: string
  NoOfDays?: number
  /** hh:mm, perhaps after a date. */
  InTime?: string
  OutTime?: string
  ShiftId?: string | number
  /** The day to which a weekly off moves. */
  SwapDate?: string
  /** Extra time, hh:mm. */
  RoundTime?: string
  ReasonID?: string | number
  Remarks?: string
  ApproverRemarks?: string
  /** The attached document. */
  FileName?: string
}

export interface Reason {
  ReasonID: string | number
  ReasonDescription: string
}

interface TransactionTables {
  Table1?: TransactionEntry[]
  Table2?: Reason[]
}

/** Whose leave it is: the user's own. */
export const ownLeave = ({ leaveSubTypeId, requestId }: ApprovalRecord) => ({
  EmployeeCode: getEmployeeCode(),
  ApplyForEmpCode: getEmployeeCode(),
  ApplyForEmployeeCode: getEmployeeCode(),
  LeaveSubTypeID: leaveSubTypeId,
  TranID: requestId,
})

const getLeaveTransactionDetails = (record: ApprovalRecord) =>
  coreService.post<TransactionTables>('leave_transaction_details', { ...ownLeave(record), ...asker() }, quiet)

const getRegularizeData = ({ subModuleCode, moduleCode, requestId }: ApprovalRecord) =>
  coreService.post<TransactionTables>(
    'getAppliedRegularisationData',
    {
      EmployeeCode: getEmployeeCode(),
      SubModuleCode: subModuleCode,
      Module: moduleCode,
      SelectedDate: '',
      XMLVariable1: '1',
      ID: Number.parseInt(String(requestId), 10) || 0,
      ...asker(),
    },
    quiet,
  )

async function getOverTimeDetails(record: ApprovalRecord): Promise<TransactionTables> {
  const { Table1 = [] } = await getExtraTimeDetails(record)
  return {
    Table1: Table1.map(({ Date, ActualIn, ActualOut, TotalRoundTime }) => ({
      Date,
      InTime: ActualIn,
      OutTime: ActualOut,
      RoundTime: TotalRoundTime,
    })),
  }
}

/** The days of a request about attendance, or the leave. */
export function getTransaction(record: ApprovalRecord): Promise<TransactionTables> {
  if (isOneOf(record.moduleCode, 'lms')) return getLeaveTransactionDetails(record)
  return isOneOf(record.subModuleCode, 'extratime', 'compoff')
    ? getOverTimeDetails(record)
    : getRegularizeData(record)
}

interface ClaimRow {
  ClaimTypeID: string | number
  /** What the claimant was to agree to, and did. */
  ObjDisclaimerList?: { id: string | number; isCheck: boolean }[]
}

export const getClaimDetails = ({ requestId }: ApprovalRecord) =>
  microService.get<{ table1?: ClaimRow[] } | null>(
    'GetStandPageTransactionDataForApprover_V2',
    { claimID: Number.parseInt(String(requestId), 10) },
    { quiet: true, anyCode: true },
  )

interface Disclaimer {
  id: string | number
  required: boolean
  disclaimernote: string
}

export const claimSubMaster = (claimTypeId: number) =>
  microService.post<{ claimSubType?: { disclaimerList?: Disclaimer[] }[] } | null>(
    'claim_get_sub_type_ms',
    { claimTypeId, year: 'CY', isApprover: false },
    quiet,
  )
