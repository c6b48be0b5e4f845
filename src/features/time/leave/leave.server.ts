import type { LeaveType } from '#features/time/attendance/attendance.server'
import { getDateTime } from '#frame/dates'
import { type Asked, coreService, microService } from '#server/servers'
import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { onceALogin } from '#session/once'
import { getAttributeBasedOnConfiguration } from '#session/ruleSets'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'

/** A leave type's own rules. */
export interface LeaveTypeDetails {
  /** The days that may be chosen, YYYY-MM-DD. */
  minDate?: string
  maxDate?: string
  /** Taken against days that were worked. */
  isCompensatoryOff?: boolean
  /** The leave always lasts `maxDays`. */
  isMaternityLeave?: boolean
  maxDays?: number
  /** The form asks for the due date. */
  dueDate?: boolean
  /** The pay that is deducted: "from days,to days,percent". */
  sickLeaveText?: string[]
  /** The id of the leave type that has to be used up first; "0" for none. */
  exhaustedLeaveTypeDesc?: string
  /** The employee's own dates that decide when this leave may be taken, for the core web service. */
  specialLeaveDetails?: string | SpecialLeaveDates[]
}

/** DD/MM/YYYY hh:mm:ss */
export interface SpecialLeaveDates {
  RangeForBackdatedLeaveDate?: string
  SpecialAnniversaryDate?: string
  SpecialBirthdayDate?: string
  SpecialWorkAnniversaryDate?: string
}

export interface OptionalHoliday {
  holidayId: string
  /** DD/MM/YYYY */
  holidayDate: string
  holidayDsecription: string
}

/** The second generation's names for the same. */
export interface OldOptionalHoliday {
  HolidayId: string
  HolidayDate: string
  HolidayDsecription: string
}

/** A day that was worked, and what it may be exchanged for. */
export interface CompOffDate {
  trackid: string
  compOffDates: string
  compOffLimitDate: string
  /** How many days of leave it gives. */
  conversionCount: number
  ruleName: string
  scU_Status: string
}

export interface LeaveApprover {
  level: number
  approverCode: string
  approverName: string
}

export interface Colleague {
  code: string
  name: string
  designation?: string
}

export type DayPart = 'Full Day' | 'First Half' | 'Second Half'

declare global {
  interface SessionVars {
    /** The company takes leave by whole days only. */
    aus: boolean
  }
}

/** What the form holds of a leave; dates as YYYY-MM-DD. */
export interface ChosenLeave {
  type: string
  /** The leave type's name. */
  description?: string
  fromDate: string
  toDate: string
  fromPart: DayPart
  toPart: DayPart
  colleague?: Colleague
}

const list: Asked = { quiet: true }
const judged: Asked = { quiet: true, anyCode: true }

export const leaveTypeChangeApi = (leaveSubTypeID: number, employeeCode: string) =>
  microService.post<LeaveTypeDetails | null>('leaveTypeChangeApi', { leaveSubTypeID, employeeCode }, list)

/** The rules by which the user's optional holidays go; 0 where there are none. */
const optionalHolidayRules = onceALogin(() =>
  getAttributeBasedOnConfiguration({ ModuleCode: 'LMS', SubModuleCode: 'OPTIONALHOLIDAY' }),
)

export async function getOptionalHolidayListMapping(leaveSubTypeID: number): Promise<OptionalHoliday[]> {
  const combinationID = await optionalHolidayRules().catch(() => 0)
  const { data } = await microService.get<(OptionalHoliday | OldOptionalHoliday)[] | null>(
    'getOptionalHolidayListMapping',
    { leaveSubTypeID, combinationID },
    list,
  )
  return (data ?? []).map(holiday =>
    'HolidayId' in holiday
      ? {
          holidayId: holiday.HolidayId,
          holidayDate: holiday.HolidayDate,
          holidayDsecription: holiday.HolidayDsecription,
        }
      : holiday,
  )
}

export const getAgainstCompOff = (leaveSubTypeID: number, employeeCode: string) =>
  microService.post<CompOffDate[]>(
    'getAgainstCompOff',
    { employeeCode, leaveSubTypeID, mode: 'Apply', tranID: '0' },
    list,
  )

/** Who decides on a leave type, level by level. */
export const getParallelLmsExecution = (leaveSubTypeID: string, employeeCode: string) =>
  microService.post<LeaveApprover[]>(
    'getParallelLmsExecution',
    {
      moduleCode: 'LMS',
      empCode: employeeCode,
      employeeCode,
      leaveSubTypeID: Number(leaveSubTypeID),
      parameter1: leaveSubTypeID,
      parameter2: '0',
    },
    list,
  )

const unknownDate = '01/01/1900 00:00:00'

const fillDates = (dates: SpecialLeaveDates = {}): Required<SpecialLeaveDates> => ({
  RangeForBackdatedLeaveDate: dates.RangeForBackdatedLeaveDate || unknownDate,
  SpecialAnniversaryDate: dates.SpecialAnniversaryDate || unknownDate,
  SpecialBirthdayDate: dates.SpecialBirthdayDate || unknownDate,
  SpecialWorkAnniversaryDate: dates.SpecialWorkAnniversaryDate || unknownDate,
})

/** Hands the employee's special dates to the core web service, which judges the leave's dates by them. */
export function updateSpecialLeaveDetails(given: string | SpecialLeaveDates[]) {
  const [first, ...rest]: SpecialLeaveDates[] = typeof given === 'string' ? JSON.parse(given) : given
  return coreService.post('updateSpecialLeaveDetails', [fillDates(first), ...rest], list)
}

/** "EmpCount" answers with the number of colleagues for whom the user may apply, as the first entry's code. */
export const GetLMSProxyEmployeeList = (TransType: 'EmpCount' | 'EmpList', SearchText = '') =>
  microService.post<Colleague[]>(
    'GetLMSProxyEmployeeList',
    { employeeCode: getEmployeeCode(), SearchText, TransType },
    list,
  )

export const getEmployeeLeaveList = (employeecode: string) =>
  microService.post<LeaveType[]>('getEmployeeLeaveList', { employeecode, TransID: 0 }, list)

export interface UploadedLeaveDocument {
  fileName: string
}

export function uploadDocumentLeave(file: File) {
  const form = new FormData()
  form.append('FileObject', file, file.name)
  return microService.post<UploadedLeaveDocument>('uploadDocumentLeave', form)
}

/** The day parts as the servers take them: one for the whole leave, one for each end. */
function partsOf({ fromDate, toDate, fromPart, toPart }: ChosenLeave) {
  if (sessionVars.aus) return { part: 'Full Day', from: 'Full Day', to: 'Full Day' }
  const last = fromDate === toDate ? fromPart : toPart
  const isWhole = fromPart === 'Full Day' && last === 'Full Day'
  return { part: isWhole ? 'Full Day' : 'Half Day', from: fromPart, to: last }
}

/** What the server counts, and the dates and day parts that it corrected. */
export interface LeaveInformation {
  noOfDays?: number
  fromDate?: string
  toDate?: string
  fromDayShift?: DayPart
  toDayShift?: DayPart
}

export function leaveDateChangeApi(leave: ChosenLeave, signal: AbortSignal) {
  const { part, from, to } = partsOf(leave)
  return microService.post<LeaveInformation | null>(
    'leaveDateChangeApi',
    {
      leaveSubTypeID: Number(leave.type),
      employeeCode: leave.colleague?.code ?? getEmployeeCode(),
      fromDate: leave.fromDate,
      toDate: leave.toDate,
      fromDayPart: part,
      fromDayShift: from,
      toDayPart: part,
      toDayShift: to,
    },
    { ...judged, signal },
  )
}

/** DD/MM/YYYY */
export const dayFirst = (date: string) => getDateTime(date, { date: true }).date

/** A leave as the core web service takes it. */
export function leaveBody(leave: ChosenLeave) {
  const { part, from, to } = partsOf(leave)
  const first = dayFirst(leave.fromDate)
  const last = dayFirst(leave.toDate)
  return {
    Token: user?.authToken ?? '',
    TokenValue: getCompanyCode(),
    LeaveSubTypeID: leave.type,
    TransType: 'LeaveTypeChange',
    ApplyForEmployeeCode: leave.colleague?.code ?? '',
    Mode: 'Apply',
    TranID: '0',
    StartDate: first,
    EndDate: last,
    FromDate: first,
    ToDate: last,
    FromDayPart: part,
    FromDayShift: from,
    ToDayPart: part,
    ToDayShift: to,
    DueDate: '',
    PayOptionSelection: 'Full Pay',
    LeaveTypeDesc: leave.description ?? '',
  }
}

export type LeaveBody = ReturnType<typeof leaveBody>

interface Computation {
  NoOfDays?: number
}

/** Either table holds the computation; the first may be a text. */
export interface ComputationTables {
  Table1?: string | Computation
  Table2?: Computation
}

/** The first check of the dates; code 2 asks the user to confirm its message. */
export const leaveDateChange = (leave: ChosenLeave, signal: AbortSignal) =>
  coreService.post<ComputationTables>('leaveDateChange', leaveBody(leave), { ...judged, signal })

/** The check of dates that the user has confirmed. */
export const leaveDateChange2 = (leave: ChosenLeave, signal: AbortSignal) =>
  coreService.post<ComputationTables>('leaveDateChange2', leaveBody(leave), { ...judged, signal })

export const dayPartChange = (leave: ChosenLeave, signal: AbortSignal) =>
  coreService.post<ComputationTables>('dayPartChange', leaveBody(leave), { ...judged, signal })

/** All that an application holds beside the dates. */
export interface LeaveApplication extends LeaveBody {
  NoOfDays: number
  Reason: string
  Attachments: UploadedLeaveDocument[]
  /** The `trackid` of each day that a compensatory off is taken against. */
  CompOffTrackIDs: string[]
  approverLevel1?: string
  approverLevel2?: string
  approverLevel3?: string
}

/** Good only with the message "Success". */
export const validateLeaveApplication = (application: LeaveApplication) =>
  coreService.post('validateLeaveApplication', application, { anyCode: true })

/** Good only with the message "Ok". */
export const applyLeave = (application: LeaveApplication) =>
  coreService.post('applyLeave', application, { anyCode: true })
