import type { Day } from '#base/days'
import { getEmployeeCode, loginFields } from '#base/identity'
import { textMessages } from '#base/texts'
import { requested } from '#features/approvals/approvals.server'
import {
  count,
  type Id,
  id,
  list,
  map,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day, timeOfDay } from '#server/readDates'
import { coreService, microService, orNone, own, quiet } from '#server/servers'
import { shiftName } from '#ui/dayName'
import { shifts } from '../attendance.server'

const { messageSubject } = textMessages

const dayOf = day('MM/DD/YYYY')

const outdoorType = record({ id, value: text })
/** A kind of outdoor duty; "Short Leave" among them asks for other details. */
export type OutdoorType = Read<typeof outdoorType>

export const getOutDoorData = () => microService.get('getOutDoorData', undefined, list(outdoorType), quiet)

/** hh:mm */
export interface Times {
  inTime: string
  outTime: string
}

/** One day of an application; that of a short leave has times of its own. */
export interface AwayDay extends Partial<Times> {
  date: Day
  remark: string
}

export const shortLeaveReasons = {
  late: 'Late coming',
  inBetween: 'In between',
  early: 'Early going',
} as const

export type ShortLeaveReason = keyof typeof shortLeaveReasons

/** Outdoor duty, short leave or work from home; approvers stand in `approverLevel1` and so on. */
export interface AwayApplication extends Times {
  /** The outdoor type's id, or "WFH". */
  type: Id
  days: AwayDay[]
  /** Of a short leave. */
  reason?: ShortLeaveReason
}

const decider = record({ name: text, levelId: text, email: text, mobileNumber: text, employeePhoto: text })
/** Somebody who decides on an application. */
export type Decider = Read<typeof decider>

const firstOf = ({ days }: AwayApplication) => days.map(({ date }) => date).sort()[0]

export const applyAway = (
  key: 'applyOutDoor' | 'multiapply' | 'applyShortLeave',
  application: AwayApplication,
) =>
  microService.post(
    key,
    application,
    list(decider),
    requested('tna', firstOf(application), application.days[0]!.remark),
  )

export interface RegularizationApplication extends Times {
  date: Day
  /** Of a day with several shifts. */
  shiftID?: Id
  action: string
  reason: string
  remark: string
}

/** The request got in only where the answer has a `regularizationResponse`, empty or not. */
export const applyRegularization = (application: RegularizationApplication) =>
  microService.post(
    'applyRegularization',
    application,
    map(
      record({ regularizationResponse: optional(list(record({ message: text }))) }),
      ({ regularizationResponse: rows }) => ({ isSaved: !!rows, message: rows?.[0]?.message }),
    ),
    { fallback: messageSubject.regularizeFail, ...requested('tna', application.date, application.remark) },
  )

export interface ShiftChange {
  date: Day
  shiftID: Id
  remarks: string
}

export const applyShiftChange = (application: ShiftChange) =>
  microService.post(
    'applyShiftChange',
    application,
    unread,
    requested('tna', application.date, application.remarks),
  )

const timeOr = (usual: string) => map(timeOfDay, time => time ?? usual)

const extraTimeRows = rowsWith(
  'Date',
  record({
    Date: day('DD/MM/YYYY'),
    Shift: shiftName,
    ShiftInTime: timeOr('00:00'),
    ShiftOutTime: timeOr('00:00'),
    ActualIn: timeOr('00:00'),
    ActualOut: timeOr('00:00'),
    PreTime: timeOr('00:00'),
    PostTime: timeOr('00:00'),
    /** What may be asked for. */
    TotalRoundTime: timeOr(''),
    MinTime: timeOr('00:00'),
    MaxTime: timeOr('23:59'),
    TrackId: id,
  }),
)
/** Time worked before or after a shift. */
export type ExtraTimeRow = Read<typeof extraTimeRows>[number]

export const getExtraTimeData = () => microService.get('getExtraTimeData', undefined, extraTimeRows, orNone)

export interface ExtraTimeApplication {
  Date: Day
  TrackId: Id
  EditETRoundTime: string
  EmpRemarks: string
}

export const applyExtraTime = (application: ExtraTimeApplication) =>
  microService.post('applyExtraTime', application, unread, {
    fallback: messageSubject.extraTimeFail,
    ...requested('tna', application.Date, application.EmpRemarks),
  })

export const getShiftDetails = () =>
  microService.get('get_shift_details', undefined, shifts, { loader: false, zeroIsNone: true })

export interface WeeklyOffSwap {
  /** The weekly off and the day that takes its place, MM/DD/YYYY. */
  weeklyOffDate: string
  swapDate: string
  shiftId: Id
}

export const applyWeeklyOff = (application: WeeklyOffSwap) =>
  microService.post(
    'applyWeeklyOff',
    application,
    unread,
    requested('tna', dayOf(application.weeklyOffDate), ''),
  )

const dutyResumption = record({
  RequestID: id,
  LeaveSubTypeID: count,
  LeaveType: text,
  FromDate: text,
  ToDate: text,
  Reason: text,
  /** The name of the file sent with it before. */
  FileName: text,
  /** It may still be sent, unless the server says otherwise. */
  IsOpen: map(optional(yes), isOpen => isOpen ?? true),
})
export type DutyResumption = Read<typeof dutyResumption>

export const getDutyResumptionByUserRequest = (requestId?: string) =>
  coreService.post(
    'getDutyResumptionByUserRequest',
    { ...(requestId ? { RequestID: requestId } : { EmpCode: getEmployeeCode() }), ...loginFields() },
    record({ Table1: list(dutyResumption) }),
    orNone,
  )

export const submitDutyResumptionForm = (sent: {
  RequestID: Id
  Remarks: string
  Attachments: { fileName: string; url: string }[]
}) => coreService.post('submitDutyResumptionForm', { ...sent, ...loginFields() }, unread, own)

export const rejectDutyResumption = (RequestID: string) =>
  coreService.post('rejectDutyResumption', { RequestID, ...loginFields() }, unread, own)
