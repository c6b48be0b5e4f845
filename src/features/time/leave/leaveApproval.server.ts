import { getEmployeeCode, loginFields } from '#base/identity'
import { user } from '#base/user'
import { coreDetails, firstTable } from '#features/approvals/approvals.server'
import { type ApprovalRecord, requestDay } from '#features/approvals/record'
import { first, list, number, type Read, record, text } from '#server/read'
import { coreService, quiet } from '#server/servers'

const leaveTransaction = record({
  NoOfDays: number,
  AppliedBy: text,
  LeaveType: text,
  StartDate: requestDay,
  /** "Full Day", "First Half" or "Second Half". */
  StartDayPart: text,
  EndDate: requestDay,
  EndDayPart: text,
  /** How the days are paid, where the employee chose that. */
  PayOption: text,
  /** Of a child. */
  DueDate: requestDay,
  /** The days that were worked for a compensatory off. */
  CompOffDates: text,
  FileName: text,
  Reason: text,
  Email: text,
  Mobile: text,
  Address: text,
})
export type LeaveTransaction = Read<typeof leaveTransaction>

/** A leave of somebody, as another leave's approver sees it. */
const otherLeave = record({
  EmployeeName: text,
  EmployeePhoto: text,
  LeaveType: text,
  FromDate: requestDay,
  ToDate: requestDay,
  Status: text,
})
export type OtherLeave = Read<typeof otherLeave>

const leaveTables = record({
  Table1: first(leaveTransaction),
  Table2: list(otherLeave),
  Table3: list(otherLeave),
})

/** A leave application, the colleagues who are away on its days, and the employee's earlier applications. */
export const getLeaveTransaction = ({ employeeCode, leaveSubTypeId, requestId }: ApprovalRecord) =>
  coreService.post(
    'get_leave_transaction',
    {
      ...loginFields(),
      EmployeeCode: employeeCode,
      LeaveSubTypeID: leaveSubTypeId,
      ApplyForEmployeeCode: user?.employee_code || getEmployeeCode(),
      Mode: 'edit',
      TranID: requestId,
      Leavesubtypeid: leaveSubTypeId,
      ApplyForEmpCode: employeeCode,
    },
    leaveTables,
    quiet,
  )

/** The employee's days of the leave type in the year. */
const summaryBalance = record({ Total: number, Applied: number, Balance: number })

export const getSummaryBalance = coreDetails('getSummaryBalance', firstTable(first(summaryBalance)))
