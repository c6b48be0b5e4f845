import { dateToISOLikeButLocal } from '#base/dates'
import type { Day } from '#base/days'
import { loginFields } from '#base/identity'
import { user } from '#base/user'
import { noAddress } from '#features/time/punch/punch.server'
import {
  count,
  first,
  type Id,
  id,
  inside,
  list,
  map,
  named,
  number,
  oneOf,
  optional,
  type Read,
  type Reader,
  record,
  rowsWith,
  shownText,
  text,
  yes,
} from '#server/read'
import { day, moment, timeOfDay } from '#server/readDates'
import { type Asked, coreService, microService, orNone, quiet } from '#server/servers'
import { shiftName, toldDay } from '#ui/dayName'

// The first generation's dates begin with the year, the second one's with the day: one reader takes both.
const date = day('DD/MM/YYYY')

/** YYYY-MM-DDThh:mm:ss */
const dateAndTime = map(moment('DD/MM/YYYY'), at => (at ? dateToISOLikeButLocal(new Date(at)) : undefined))

const attendance = rowsWith(
  'calDate',
  record({
    calDate: date,
    /** Present, absent, half a day, weekly off, holiday; none for a day that is not over. */
    result: named(['result', 'Result'], oneOf('P', 'A', 'HD', 'WO', 'H')),
    shiftName,
    shiftIn: timeOfDay,
    shiftOut: timeOfDay,
    inTime: dateAndTime,
    outTime: dateAndTime,
    workedMinutes: count,
    extraMinutes: count,
    holidayName: text,
  }),
)
export type AttendanceRecord = Read<typeof attendance>[number]

const place = map(text, address => (Object.values(noAddress).includes(address) ? '' : address))

const swipes = rowsWith('date', record({ date: dateAndTime, type: oneOf('In', 'Out'), place }))
/** One punch of a day. */
export type RawSwipe = Read<typeof swipes>[number]

const applications = rowsWith(
  'date',
  record({
    date,
    /** Its name: "Casual Leave", "Outdoor duty". */
    applicationType: text,
    /** "LMS" for leave, "TNA" for all else. */
    module: text,
    /** `getLeaveStatus` names the codes. */
    status: count,
    dayPart: text,
    remark: text,
  }),
)
/** A request as it stands on one of its days. */
export type AttendanceApplication = Read<typeof applications>[number]

export const leaveType = record({
  /** The leave sub-type's id. */
  applyFor: text,
  leaveType: named(['leaveType', 'Option2'], shownText),
  sentName: named(['leaveType', 'Option2'], text),
  /** "Apply" where the employee may apply for it now. */
  applyable: text,
  /** In days: what is left, what waits for a decision, and what is to be cancelled. */
  baLance: named(['baLance', 'Option1'], number),
  appliedBalance: number,
  cancellationRaised: count,
})
export type LeaveType = Read<typeof leaveType>

const month = record({
  attendance,
  swipes: named('employeeSwipeString', swipes),
  applications: named('application', applications),
  /** The kinds of request that the company allows. */
  canApplyFor: list(text),
  allTypeLeavs: list(leaveType),
})
export type MonthData = Read<typeof month>

/** The month of a date, with what the employee may ask for. */
export const getEmployeeAttendance = (sent: {
  AttendanceDate: Day
  /** Somebody in the user's care, in place of the user. */
  EmployeeCode?: string
  Dashboard: string
  MobileAppVersion: string
  AppVersion: string
}) => microService.post('GetEmployeeAttendance', sent, month, { quiet: true, timeout: 60_000 })

const monthInTables = record({
  attendance: named('Table1', attendance),
  swipes: named('Table2', swipes),
  applications: named('Table3', applications),
  canApplyFor: named('Table4', list(inside('ApplyFor', text))),
  allTypeLeavs: named('Table5', list(leaveType)),
}) satisfies Reader<MonthData>

/** The same from the second generation's server. */
export const getMonthAttendance = (FromDate: Day) =>
  coreService.post('getMonthAttendance', { FromDate }, monthInTables, quiet)

/** The servers' clock, most often without its zone. */
export const getServerTime = () =>
  microService.get('getServerTime', undefined, inside('currentDateTime', text), quiet)

/** Which of "SwipeStatus", "BalanceBifurcate" and "Shift" the company shows; nothing where the server doesn't say. */
export const attendanceFieldConfig = () =>
  microService.get(
    'attendanceFieldConfig',
    undefined,
    optional(list(record({ fieldDescription: text, isView: yes }))),
    quiet,
  )

/** Outdoor duty, work from home, regularization, extra time, weekly-off swap, shift change. */
export type RequestKind = 'OD' | 'WFH' | 'REG' | 'ET' | 'WO' | 'SC'

const applicability = record({
  /** Whether a request of the kind may be made for the date. */
  flag: yes,
  /** The days for which the kind is open: to read, and as limits for a date field. */
  fromDate: map(text, toldDay),
  toDate: map(text, toldDay),
  min: named('fromDate', date),
  max: named('toDate', date),
})

export const checkDateApplicability = (FromDate: string, RequestFor: string, asked?: Asked) =>
  microService.get('check_date_applicability', { FromDate, RequestFor }, first(applicability), asked)

const inOutTimes = record({
  inTime: timeOfDay,
  outTime: timeOfDay,
  /** The most days that one application may cover. */
  maxODApplication: number,
  /** The longest short leave, in minutes. */
  slTimeConfig: record({ value: number }),
  /** The short leave's own times; with `editSLInTimeOutTime` its in time can't be changed. */
  slInOutTimeDate: record({ editSLInTimeOutTime: yes, inTime: timeOfDay, outTime: timeOfDay }),
})
export type InOutTimes = Read<typeof inOutTimes>

export const getOutdoorInOutTime = (StartDate: Day, EndDate: Day) =>
  microService.get('get_outdoor_in_out_time', { StartDate, EndDate }, inOutTimes, orNone)

const swipeDetails = record({
  scheduleIn: timeOfDay,
  scheduleOut: timeOfDay,
  actualIn: timeOfDay,
  actualOut: timeOfDay,
  preTime: timeOfDay,
  postTime: timeOfDay,
  /** In minutes. */
  totalWorked: count,
  shiftName: map(shiftName, name => name.trim()),
  /** Tells the shifts of a day with several ones apart. */
  shiftID: optional(id),
})
/** A day's times as a correction needs them. */
export type SwipeDetails = Read<typeof swipeDetails>

/** Midnight stands for a time that is missing, too. */
export const punched = (time?: string) => (time === '00:00' ? undefined : time)

/** One record may stand in the list's place, and an empty one for no shift. */
const shiftsOfDay: Reader<SwipeDetails[]> = value =>
  list(swipeDetails)([value].flat().filter(row => row && Object.keys(row).length))

const regularizationOption = record({
  /** "Regularization-TypeDropdown" for an action, "Regularization-Reason" for a reason. */
  type: text,
  title: text,
  /** The label of a reason. */
  desC1: text,
})

// The first name is the micro-service's, the second one the core web service's.
const regularization = record({
  /** The day's shifts. */
  swipeDetails: named(['swipeRegDetailsOne', 'Table3'], shiftsOfDay),
  regularizeReasons: named(['configDetails', 'Table2'], list(regularizationOption)),
  /** What may be asked for on the day. */
  shiftDetails: named(
    ['swipeRegDetailsTwo', 'Table1'],
    first(record({ regulariseValid: yes, shiftchangeValid: yes })),
  ),
  /** The fourth and the fifth validation each ask for a remark; empty ones keep their place. */
  needsRemark: named(
    'validationDetails',
    value => Array.isArray(value) && list(record({ val: yes }))(value.slice(3, 5)).some(({ val }) => val),
  ),
})
/** All that the form for the correction of a day starts with. */
export type RegularizationData = Read<typeof regularization> & { regDate: Day }

/** `shiftID` picks one of a day's several shifts. */
export function getParallelRegularizationExecution(regDate: Day, shiftID: Id = '') {
  const multiShiftKey = user?.multiShiftKey === '1' ? '1' : '0'
  const sent = {
    SelectedDate: regDate,
    XMLVariable1: '1',
    ModuleCode: 'TNA',
    shiftID,
    tab: '',
    multiShiftKey,
  }
  return microService.post(
    'getParallelRegularizationExecution',
    sent,
    map(regularization, data => ({ ...data, regDate })),
  )
}

/** The same from the second generation's server. */
export const regularizationInfo = (regDate: Day) =>
  coreService.post(
    'regularization_info',
    { SelectedDate: regDate },
    map(regularization, data => ({ ...data, regDate })),
  )

const shiftChange = record({
  shiftDetails: first(swipeDetails),
  shiftDropDownValues: list(record({ shiftID: id, shiftName })),
})
export type ShiftChangeData = Read<typeof shiftChange>

export const shiftChangeInfo = (SelectedDate: Day) =>
  microService.get('shiftChangeInfo', { SelectedDate }, shiftChange, { timeout: 30_000 })

export const shifts = list(record({ ShiftId: id, ShiftName: shiftName }))
export type Shift = Read<typeof shifts>[number]

const weeklyOffTables = record({
  Table2: shifts,
  /** The days to which the weekly off may move. */
  Table4: first(record({ FROMDt: date, TODt: date })),
})
export type WeeklyOffTables = Read<typeof weeklyOffTables>

export const getWeeklyOffDetails = (asked?: Asked) =>
  coreService.post('get_weeklyoff_details_old', loginFields(), weeklyOffTables, asked)
