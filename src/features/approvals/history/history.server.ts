import { getEmployeeCode, loginFields } from '#base/identity'
import { getExtraTimeDetails } from '#features/time/attendance/requests/approval/approval.server'
import { first, inside, list, number, type Read, record, text, yes } from '#server/read'
import { timeOfDay } from '#server/readDates'
import { coreService, microService, quiet } from '#server/servers'
import { type ApprovalRecord, isOneOf, requestDay } from '../record'

/** A day of a request about attendance, or a whole leave. */
const transactionEntry = record({
  Date: requestDay,
  ToDate: requestDay,
  LeaveType: text,
  /** "Full Day" or a half. */
  DayPart: text,
  NoOfDays: number,
  /** Of a child. */
  DueDate: requestDay,
  /** The days that were worked for a compensatory off. */
  CompOffDates: text,
  /** What an outdoor duty is for. */
  OutdoorType: text,
  InTime: timeOfDay,
  OutTime: timeOfDay,
  ShiftId: number,
  /** The day to which a weekly off moves. */
  SwapDate: requestDay,
  /** Extra time. */
  RoundTime: timeOfDay,
  ReasonID: text,
  Remarks: text,
  ApproverRemarks: text,
  /** The attached document. */
  FileName: text,
})
export type TransactionEntry = Read<typeof transactionEntry>

const transactionTables = record({
  Table1: list(transactionEntry),
  Table2: list(record({ ReasonID: text, ReasonDescription: text })),
})
type TransactionTables = Read<typeof transactionTables>

/** Whose leave it is: the user's own. */
export const ownLeave = ({ leaveSubTypeId, requestId }: ApprovalRecord) => ({
  EmployeeCode: getEmployeeCode(),
  ApplyForEmpCode: getEmployeeCode(),
  ApplyForEmployeeCode: getEmployeeCode(),
  LeaveSubTypeID: leaveSubTypeId,
  TranID: requestId,
})

const getLeaveTransactionDetails = (request: ApprovalRecord) =>
  coreService.post(
    'leave_transaction_details',
    { ...ownLeave(request), ...loginFields() },
    transactionTables,
    quiet,
  )

const getRegularizeData = ({ subModuleCode, moduleCode, requestId }: ApprovalRecord) =>
  coreService.post(
    'getAppliedRegularisationData',
    {
      EmployeeCode: getEmployeeCode(),
      SubModuleCode: subModuleCode,
      Module: moduleCode,
      SelectedDate: '',
      XMLVariable1: '1',
      ID: Number.parseInt(String(requestId), 10) || 0,
      ...loginFields(),
    },
    transactionTables,
    quiet,
  )

async function getOverTimeDetails(request: ApprovalRecord): Promise<TransactionTables> {
  const { Table1 } = await getExtraTimeDetails(request)
  return {
    Table1: Table1.map(({ Date, ActualIn, ActualOut, TotalRoundTime, EmpRemarks }) =>
      transactionEntry({
        Date,
        InTime: ActualIn,
        OutTime: ActualOut,
        RoundTime: TotalRoundTime,
        Remarks: EmpRemarks,
      }),
    ),
    Table2: [],
  }
}

/** The days of a request about attendance, or the leave. */
export function getTransaction(request: ApprovalRecord): Promise<TransactionTables> {
  if (isOneOf(request.moduleCode, 'lms')) return getLeaveTransactionDetails(request)
  return isOneOf(request.subModuleCode, 'extratime', 'compoff')
    ? getOverTimeDetails(request)
    : getRegularizeData(request)
}

const claim = record({
  ClaimTypeID: number,
  /** What the claimant was to agree to, and did. */
  ObjDisclaimerList: list(record({ id: text, isCheck: yes })),
})

export const getClaimDetails = ({ requestId }: ApprovalRecord) =>
  microService.get(
    'GetStandPageTransactionDataForApprover_V2',
    { claimID: Number.parseInt(String(requestId), 10) },
    inside('table1', first(claim)),
    { quiet: true, anyCode: true },
  )
