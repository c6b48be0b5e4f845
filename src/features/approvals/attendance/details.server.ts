import type { WorkLocation } from '#features/time/punch/location.server'
import { type Asked, coreService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'
import { user } from '#session/user'
import { asker, questionAbout } from '../approvals.server'
import type { ApprovalRecord } from '../record'

const quiet: Asked = { quiet: true }

const rowsOf =
  <Row>(key: string) =>
  async (record: ApprovalRecord) =>
    (await coreService.post<{ Table1?: Row[] }>(key, questionAbout(record), quiet)).Table1

/** One date of an application for outdoor duty or work from home; times as hh:mm. */
export interface OutdoorEntry {
  SubID: string
  /** YYYY-MM-DD */
  Date: string
  OutdoorType?: string
  InTime: string
  OutTime: string
  Remarks?: string
}

export const getOutdoordata = rowsOf<OutdoorEntry>('getOutdoordata')

/** What goes in `XMLVariable1` where not all dates are accepted: the `SubID`s of both kinds, each with commas. */
export interface DatesDecision {
  ids: string
  rid: string
}

/** A corrected day; times as hh:mm. */
export interface RegularizedDay {
  /** YYYY-MM-DD */
  Date: string
  Shift?: string
  /** As the readers took them; empty where they took none. */
  ActualIn?: string
  ActualOut?: string
  /** As the employee asks for them. */
  Regin: string
  Regout: string
  Reason?: string
}

export const getRegularizedata = async (record: ApprovalRecord) => {
  const { DO } = await coreService.post<{ DO?: { Response?: RegularizedDay[][] } }>(
    'getRegularizedata',
    questionAbout(record),
    quiet,
  )
  return DO?.Response?.[0]
}

export interface LeaveTransaction {
  NoOfDays: number
  AppliedBy: string
  LeaveType: string
  /** YYYY-MM-DD */
  StartDate: string
  /** "Full Day", "First Half" or "Second Half". */
  StartDayPart: string
  EndDate: string
  EndDayPart: string
  /** How the days are paid, where the employee chose that. */
  PayOption?: string
  FileName?: string
  Reason?: string
  Email?: string
  Mobile?: string
  Address?: string
}

/** A leave of somebody, as another leave's approver sees it. */
export interface OtherLeave {
  EmployeeName: string
  EmployeePhoto?: string
  LeaveType: string
  FromDate: string
  ToDate: string
  Status: string
}

/** A leave application, the colleagues who are away on its days, and the employee's earlier applications. */
export function getLeaveTransaction(record: ApprovalRecord) {
  const { Token, TokenValue } = asker()
  const { employeeCode, leaveSubTypeId, requestId } = record
  return coreService.post<{ Table1?: LeaveTransaction[]; Table2?: OtherLeave[]; Table3?: OtherLeave[] }>(
    'get_leave_transaction',
    {
      Token,
      TokenValue,
      EmployeeCode: employeeCode,
      LeaveSubTypeID: leaveSubTypeId,
      ApplyForEmployeeCode: user?.employee_code || getEmployeeCode(),
      Mode: 'edit',
      TranID: requestId,
      Leavesubtypeid: leaveSubTypeId,
      ApplyForEmpCode: employeeCode,
    },
    quiet,
  )
}

/** The employee's days of the leave type in the year. */
export interface SummaryBalance {
  Total: number
  Applied: number
  Balance: number
}

export const getSummaryBalance = rowsOf<SummaryBalance>('getSummaryBalance')

export interface Shift {
  ShiftId: string
  ShiftName: string
}

/** A day for which another shift is asked; times as hh:mm. */
export interface ShiftChangeRequest {
  /** YYYY-MM-DD */
  DATE: string
  ShiftName: string
  ScheduleIn: string
  ScheduleOut: string
  /** The shift asked for. */
  AppShiftId: string
  AppShiftDesc: string
}

/** The request, and the shifts that the approver may give instead. */
export const getShiftChangeRequest = (record: ApprovalRecord) =>
  coreService.post<{ Table1?: ShiftChangeRequest[]; Table2?: Shift[] }>(
    'getShiftChangeRequest',
    questionAbout(record),
    quiet,
  )

/** A day of the roster that a shift planner proposes. */
export interface RosterDay {
  /** YYYY-MM-DD */
  Date: string
  ShiftName: string
}

export const getRosterDetails = rowsOf<RosterDay>('getRosterDetails')

/** Time worked beyond the shift; times as hh:mm. */
export interface ExtraTimeRequest {
  /** YYYY-MM-DD */
  Date: string
  Shift: string
  ActualIn: string
  ActualOut: string
  /** What the employee asks for. */
  TotalRoundTime: string
  MinTime: string
  MaxTime: string
  /** "0": the approver keeps to the range. */
  ETRoundOffLowerHigher: string
}

export const getExtraTimeDetails = ({ id }: ApprovalRecord) =>
  coreService.post<{ Table1?: ExtraTimeRequest[]; Table2?: Shift[] }>(
    'get_extra_time_details',
    { ID: id, ...asker() },
    quiet,
  )

/** A weekly off that is to move; dates as DD/MM/YYYY, perhaps with a time. */
export interface WeeklyOffRequest {
  Date: string
  /** The day asked for. */
  WoDate: string
  AppShiftid: string
  Remarks?: string
}

export const getWeeklyOffRequest = rowsOf<WeeklyOffRequest>('getWeeklyOffRequest')

/** What goes in `XMLVariable1` where the approver gives another day off; YYYY-MM-DD. */
export interface WeeklyOffDecision {
  date: string
}

/** A request for a work location, with those that the employee has. */
export interface LocationChangeDetails {
  location: WorkLocation
  cancelledComment?: string
  approverComment?: string
  assignedLocations: (WorkLocation & { status: string })[]
}

/** This reply names its code in small letters. */
export const getLocationChangeDetails = (RequestId: ApprovalRecord['id']) =>
  coreService.get<{ code?: number; data?: LocationChangeDetails }>(
    'getLocationChangeDetails',
    { RequestId },
    { quiet: true, anyCode: true },
  )
