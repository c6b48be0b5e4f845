import { type Asked, coreService, microService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { user } from '#session/user'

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

export const checkDateApplicability = (FromDate: string, RequestFor: string, asked?: Asked) =>
  microService.get<Applicability[] | null>(
    'check_date_applicability',
    { FromDate, RequestFor },
    { anyCode: true, ...asked },
  )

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
  microService.get<InOutTimes>('get_outdoor_in_out_time', { StartDate, EndDate }, { loader: false })

/** A day's times as a correction needs them; dates and times stand side by side, with a blank between. */
export interface SwipeDetails {
  scheduleIn?: string | null
  scheduleOut?: string | null
  actualIn?: string | null
  actualOut?: string | null
  /** hh:mm */
  preTime?: string | null
  postTime?: string | null
  /** In minutes. */
  totalWorked?: number | string | null
  shiftName?: string | null
  /** Tells the shifts of a day with several ones apart. */
  shiftID?: string
}

export interface RegularizationOption {
  /** "Regularization-TypeDropdown" for an action, "Regularization-Reason" for a reason. */
  type: string
  title: string
  /** The label of a reason. */
  desC1?: string
}

/** What may be asked for on the day: "Y" or "N". */
export interface RegularizationRights {
  regulariseValid: string
  shiftchangeValid: string
}

/** All that the form for the correction of a day starts with. */
export interface RegularizationData {
  /** YYYY-MM-DD */
  regDate: string
  /** The day's shifts; the first is the one to correct. */
  swipeDetails: SwipeDetails[]
  regularizeReasons: RegularizationOption[]
  shiftDetails: RegularizationRights[]
  /** The entries 3 and 4, counted from 0, ask for a remark with "1". */
  validationDetails?: { val: string }[]
}

interface ParallelRegularization {
  configDetails: RegularizationOption[]
  validationDetails: { val: string }[]
  swipeRegDetailsOne: SwipeDetails[]
  swipeRegDetailsTwo: RegularizationRights[]
}

/** `shiftID` picks one of a day's several shifts. */
export async function getParallelRegularizationExecution(
  regDate: string,
  shiftID = '',
): Promise<RegularizationData> {
  const multiShiftKey = user?.multiShiftKey === '1' ? '1' : '0'
  const { data } = await microService.post<Partial<ParallelRegularization>>(
    'getParallelRegularizationExecution',
    { SelectedDate: regDate, XMLVariable1: '1', ModuleCode: 'TNA', shiftID, tab: '', multiShiftKey },
  )
  return {
    regDate,
    swipeDetails: data.swipeRegDetailsOne ?? [],
    regularizeReasons: data.configDetails ?? [],
    shiftDetails: data.swipeRegDetailsTwo ?? [],
    validationDetails: data.validationDetails ?? [],
  }
}

/** The same from the second generation's server. */
export async function regularizationInfo(regDate: string): Promise<RegularizationData> {
  const { Table1, Table2, Table3 } = await coreService.post<{
    Table1?: RegularizationRights[]
    Table2?: RegularizationOption[]
    Table3?: SwipeDetails[] | SwipeDetails
  }>('regularization_info', { SelectedDate: regDate })
  const swipes = [Table3 ?? []].flat().filter(record => Object.keys(record).length)
  return { regDate, swipeDetails: swipes, regularizeReasons: Table2 ?? [], shiftDetails: Table1 ?? [] }
}

export interface ShiftChangeData {
  /** The first one is the day's. */
  shiftDetails?: SwipeDetails[]
  shiftDropDownValues?: { shiftID: string; shiftName: string }[]
}

export const shiftChangeInfo = (SelectedDate: string) =>
  microService.get<ShiftChangeData>('shiftChangeInfo', { SelectedDate }, { timeout: 30_000 })

export interface WeeklyOffTables {
  Table2: { ShiftId: string; ShiftName: string }[]
  Table3: { ApproverName: string }[]
  /** The days to which the weekly off may move, DD/MM/YYYY. */
  Table4: { FROMDt: string; TODt: string }[]
}

export const getWeeklyOffDetails = (asked?: Asked) =>
  coreService.post<WeeklyOffTables>(
    'get_weeklyoff_details_old',
    { Token: user?.authToken ?? '', TokenValue: getCompanyCode() },
    asked,
  )
