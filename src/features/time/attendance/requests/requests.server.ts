import { coreService, microService } from '#server/servers'
import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { user } from '#session/user'

/** A kind of outdoor duty; "Short Leave" among them asks for other details. */
export interface OutdoorType {
  id: string
  value: string
}

export const getOutDoorData = () =>
  microService.get<OutdoorType[]>('getOutDoorData', undefined, { quiet: true })

/** One day of an application. */
export interface AwayDay {
  /** YYYY-MM-DD */
  date: string
  remark: string
}

export const shortLeaveReasons = {
  late: 'Late coming',
  inBetween: 'In between',
  early: 'Early going',
} as const

export type ShortLeaveReason = keyof typeof shortLeaveReasons

/** Outdoor duty, short leave or work from home; approvers stand in `approverLevel1` and so on. */
export interface AwayApplication {
  /** The outdoor type's id, or "WFH". */
  type: string
  /** hh:mm */
  inTime: string
  outTime: string
  days: AwayDay[]
  /** Of a short leave. */
  reason?: ShortLeaveReason
}

/** Somebody who decides on an application. */
export interface Decider {
  name?: string | null
  levelId: number
  email?: string | null
  mobileNumber?: string | null
  employeePhoto?: string | null
}

export const applyAway = (
  key: 'applyOutDoor' | 'multiapply' | 'applyShortLeave',
  application: AwayApplication,
) => microService.post<Decider[] | null>(key, application)

export interface RegularizationApplication {
  /** YYYY-MM-DD */
  date: string
  /** Of a day with several shifts. */
  shiftID?: string
  action: string
  reason: string
  inTime: string
  outTime: string
  remark: string
}

export const applyRegularization = (application: RegularizationApplication) =>
  microService.post<{ regularizationResponse?: { message?: string }[] } | null>(
    'applyRegularization',
    application,
    { anyCode: true },
  )

export interface ShiftChange {
  date: string
  shiftID: string
  remarks: string
}

export const applyShiftChange = (application: ShiftChange) =>
  microService.post<null>('applyShiftChange', application)

/** Time worked before or after a shift; times as hh:mm. */
export interface ExtraTimeRow {
  /** YYYY-MM-DD */
  Date: string
  Shift: string
  ShiftInTime: string
  ShiftOutTime: string
  ActualIn: string
  ActualOut: string
  PreTime: string
  PostTime: string
  /** What may be asked for. */
  TotalRoundTime: string
  MinTime: string
  MaxTime: string
  TrackId: string
}

export const getExtraTimeData = () =>
  microService.get<ExtraTimeRow[]>('getExtraTimeData', undefined, { quiet: true })

export interface ExtraTimeApplication {
  Date: string
  TrackId: string
  EditETRoundTime: string
  EmpRemarks: string
}

export const applyExtraTime = (application: ExtraTimeApplication) =>
  microService.post<null>('applyExtraTime', application, { anyCode: true })

export const getShiftDetails = () =>
  microService.get<{ ShiftID: string; ShiftName: string }[] | null>('get_shift_details', undefined, {
    loader: false,
    anyCode: true,
  })

export interface WeeklyOffSwap {
  /** The weekly off and the day that takes its place, MM/DD/YYYY. */
  weeklyOffDate: string
  swapDate: string
  shiftId: string
}

export const applyWeeklyOff = (application: WeeklyOffSwap) =>
  microService.post<null>('applyWeeklyOff', application)

const asker = () => ({ Token: user?.authToken ?? '', TokenValue: getCompanyCode() })

export interface DutyResumption {
  RequestID: string
  leaveSubTypeID: number
  LeaveType: string
  /** DD/MM/YYYY */
  FromDate: string
  ToDate: string
  Reason?: string
  /** The name of the file sent with it before. */
  FileName?: string
  /** 1 where it may still be sent. */
  IsOpen: number
}

export const getDutyResumptionByUserRequest = (requestId?: string) =>
  coreService.post<{ Table1: DutyResumption[] }>(
    'getDutyResumptionByUserRequest',
    { ...(requestId ? { RequestID: requestId } : { EmpCode: getEmployeeCode() }), ...asker() },
    { quiet: true },
  )

export const submitDutyResumptionForm = (sent: {
  RequestID: string
  Remarks: string
  Attachments: { fileName: string; url: string }[]
}) => coreService.post('submitDutyResumptionForm', { ...sent, ...asker() })

export const rejectDutyResumption = (RequestID: string) =>
  coreService.post('rejectDutyResumption', { RequestID, ...asker() })
