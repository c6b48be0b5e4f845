import { coreService, microService } from '../../server/servers'

/** One day of a month; times stand as YYYY-MM-DDThh:mm:ss. */
export interface AttendanceRecord {
  calDate: string
  /** "P" present, "A" absent, "HD" half a day, "WO" weekly off, "H" holiday; empty for a day that is not over. */
  result: string
  shiftName?: string
  /** hh:mm */
  shiftIn?: string
  shiftOut?: string
  inTime?: string | null
  outTime?: string | null
  workedMinutes?: number
  extraMinutes?: number
  holidayName?: string
}

/** One punch of a day. */
export interface RawSwipe {
  date: string
  type: 'In' | 'Out'
  place?: string
}

/** A request as it stands on one of its days. */
export interface Application {
  date: string
  /** Its name: "Casual Leave", "Outdoor duty". */
  applicationType: string
  /** "LMS" for leave, "TNA" for all else. */
  module: string
  /** 2 applied, 4 approved, 5 rejected; the day details name them all. */
  status: number
  dayPart?: string
  remark?: string
  transactionID?: string
}

export interface LeaveType {
  /** The leave sub-type's id. */
  applyFor: string
  leaveType: string
  /** "Apply" where the employee may apply for it now. */
  applyable: string
  /** Decimal texts: what is left, what waits for a decision, and what is to be cancelled. */
  baLance: string
  appliedBalance: string
  cancellationRaised?: string
}

export interface MonthReply {
  attendance: AttendanceRecord[]
  employeeSwipeString?: RawSwipe[]
  application?: Application[]
  /** The kinds of request that the company allows. */
  canApplyFor?: string[]
  allTypeLeavs?: LeaveType[]
}

/** The month of a date, with what the employee may ask for. */
export const getEmployeeAttendance = (sent: {
  AttendanceDate: string
  Dashboard: string
  MobileAppVersion: string
  AppVersion: string
}) => microService.post<MonthReply>('GetEmployeeAttendance', sent, { quiet: true, timeout: 60_000 })

type Row = Record<string, unknown>

/** A month as the second generation's server gives it: capitalised names, dates with the day first. */
export interface OldMonthTables {
  Table1: Row[]
  Table2?: Row[]
  Table3?: Row[]
  Table4?: { ApplyFor: string }[]
  Table5?: OldLeaveType[]
}

export interface OldLeaveType {
  ApplyFor: string
  /** The figure that its button shows. */
  Option1: string
  /** Its name. */
  Option2: string
  Applyable: string
}

export const getMonthAttendance = (FromDate: string) =>
  coreService.post<OldMonthTables>('getMonthAttendance', { FromDate }, { quiet: true })

/** "SwipeStatus", "BalanceBifurcate" or "Shift"; shown where `isView` is 1. */
export interface FieldConfiguration {
  fieldDescription: string
  isView: number | string
}

export const attendanceFieldConfig = () =>
  microService.get<FieldConfiguration[]>('attendanceFieldConfig', undefined, { quiet: true })

/** Outdoor duty, work from home, regularization, extra time, weekly-off swap, shift change. */
export type RequestKind = 'OD' | 'WFH' | 'REG' | 'ET' | 'WO' | 'SC'

export interface Applicability {
  /** 1 where a request of the kind may be made for the date. */
  flag: number
  /** DD-MM-YYYY: the days for which the kind is open. */
  fromDate?: string
  toDate?: string
}

export const checkDateApplicability = (FromDate: string, RequestFor: string) =>
  microService.get<Applicability[]>('check_date_applicability', { FromDate, RequestFor })

export interface InOutTimes {
  /** hh:mm */
  inTime: string
  outTime: string
  /** The most days that one application may cover. */
  maxODApplication: number
  /** The longest short leave, in minutes. */
  slTimeConfig: { value: number }
  /** The short leave's own times; with `editSLInTimeOutTime` 1 its in time can't be changed. */
  slInOutTimeDate: { editSLInTimeOutTime: number; inTime: string; outTime: string }
}

export const getOutdoorInOutTime = (StartDate: string, EndDate: string) =>
  microService.get<InOutTimes>('get_outdoor_in_out_time', { StartDate, EndDate })
