import { getEmployeeCode, loginFields } from '#base/identity'
import { user } from '#base/user'
import {
  count,
  first,
  id,
  list,
  map,
  number,
  optional,
  type Read,
  type Reader,
  record,
  text,
  timeOfDay,
  yes,
} from '#server/read'
import { coreService, quiet } from '#server/servers'
import { firstTable, questionAbout } from '../approvals.server'
import { type ApprovalRecord, date } from '../record'

const askAbout =
  <T>(key: string, reader: Reader<T>) =>
  (request: ApprovalRecord) =>
    coreService.post(key, questionAbout(request), reader, quiet)

/** One date of an application for outdoor duty or work from home. */
const outdoorEntry = record({
  SubID: text,
  Date: date,
  OutdoorType: text,
  InTime: timeOfDay,
  OutTime: timeOfDay,
  Remarks: text,
})
export type OutdoorEntry = Read<typeof outdoorEntry>

export const getOutdoordata = askAbout('getOutdoordata', firstTable(list(outdoorEntry)))

/** What goes in `XMLVariable1` where not all dates are accepted: the `SubID`s of both kinds, each with commas. */
export interface DatesDecision {
  ids: string
  rid: string
}

/** A corrected day. */
const regularizedDay = record({
  Date: date,
  Shift: text,
  /** As the card readers took them. */
  ActualIn: timeOfDay,
  ActualOut: timeOfDay,
  /** As the employee asks for them. */
  Regin: timeOfDay,
  Regout: timeOfDay,
  Reason: text,
})
export type RegularizedDay = Read<typeof regularizedDay>

export const getRegularizedata = askAbout(
  'getRegularizedata',
  map(record({ DO: record({ Response: first(first(regularizedDay)) }) }), ({ DO }) => DO.Response),
)

const leaveTransaction = record({
  NoOfDays: number,
  AppliedBy: text,
  LeaveType: text,
  StartDate: date,
  /** "Full Day", "First Half" or "Second Half". */
  StartDayPart: text,
  EndDate: date,
  EndDayPart: text,
  /** How the days are paid, where the employee chose that. */
  PayOption: text,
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
  FromDate: date,
  ToDate: date,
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
export type SummaryBalance = Read<typeof summaryBalance>

export const getSummaryBalance = askAbout('getSummaryBalance', firstTable(first(summaryBalance)))

const shift = record({ ShiftId: id, ShiftName: text })
export type Shift = Read<typeof shift>

/** A day for which another shift is asked. */
const shiftChangeRequest = record({
  DATE: date,
  ShiftName: text,
  ScheduleIn: timeOfDay,
  ScheduleOut: timeOfDay,
  /** The name of the shift asked for. */
  AppShiftDesc: text,
  Remarks: text,
})
export type ShiftChangeRequest = Read<typeof shiftChangeRequest>

/** The request, and the shifts that the approver may give instead. */
export const getShiftChangeRequest = askAbout(
  'getShiftChangeRequest',
  record({ Table1: first(shiftChangeRequest), Table2: list(shift) }),
)

/** A day of the roster that a shift planner proposes. */
const rosterDay = record({ Date: date, ShiftName: text })
export type RosterDay = Read<typeof rosterDay>

export const getRosterDetails = askAbout('getRosterDetails', firstTable(list(rosterDay)))

/** Time worked beyond the shift. */
const extraTimeRequest = record({
  Date: date,
  Shift: text,
  ActualIn: timeOfDay,
  ActualOut: timeOfDay,
  /** What the employee asks for, and why. */
  TotalRoundTime: timeOfDay,
  EmpRemarks: text,
  MinTime: map(timeOfDay, time => time ?? '00:00'),
  MaxTime: map(timeOfDay, time => time ?? '23:59'),
  /** "0": the approver keeps to the range. */
  ETRoundOffLowerHigher: text,
})
export type ExtraTimeRequest = Read<typeof extraTimeRequest>

const extraTimeTables = record({ Table1: list(extraTimeRequest), Table2: list(shift) })

export const getExtraTimeDetails = ({ id }: ApprovalRecord) =>
  coreService.post('get_extra_time_details', { ID: id, ...loginFields() }, extraTimeTables, quiet)

/** A weekly off that is to move to `WoDate`. */
const weeklyOffRequest = record({ Date: date, WoDate: date, AppShiftid: id, Remarks: text })
export type WeeklyOffRequest = Read<typeof weeklyOffRequest>

export const getWeeklyOffRequest = askAbout('getWeeklyOffRequest', firstTable(first(weeklyOffRequest)))

/** What goes in `XMLVariable1` where the approver gives another day off; YYYY-MM-DD. */
export interface WeeklyOffDecision {
  date: string
}

const workLocation = record({
  address: text,
  latitude: number,
  longitude: number,
  /** In metres. */
  radius: number,
  fromDate: date,
  toDate: date,
  punchInRestriction: optional(yes),
  punchOutRestriction: optional(yes),
  remark: text,
})

/** A request for a work location, with those that the employee has. */
const locationChangeDetails = record({
  location: workLocation,
  cancelledComment: text,
  approverComment: text,
  assignedLocations: list(workLocation),
})
export type LocationChangeDetails = Read<typeof locationChangeDetails>

/** Nothing where the server refuses, whatever it says. */
export const getLocationChangeDetails = (RequestId: ApprovalRecord['id']) =>
  coreService.get(
    'getLocationChangeDetails',
    { RequestId },
    map(record({ code: count, data: optional(locationChangeDetails) }), ({ code, data }) =>
      code === 1 ? data : undefined,
    ),
    { quiet: true, anyCode: true },
  )
