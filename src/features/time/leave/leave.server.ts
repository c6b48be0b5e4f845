import { type Day, writeDay } from '#base/days'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { requested } from '#features/approvals/approvals.server'
import { leaveType } from '#features/time/attendance/attendance.server'
import { formWith } from '#server/formWith'
import {
  asIs,
  coreReply,
  count,
  type Id,
  id,
  inside,
  json,
  keeping,
  list,
  map,
  named,
  number,
  oneOf,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { type Asked, coreService, harmless, microService, orNone } from '#server/servers'
import { getAttributeBasedOnConfiguration } from '#session/ruleSets'

declare global {
  interface SessionVars {
    /** The company takes leave by whole days only. */
    aus: boolean
  }
}

const judged: Asked = { quiet: true, anyCode: true }

const date = day('DD/MM/YYYY')

/** DD/MM/YYYY hh:mm:ss; the core web service wants each of them, known or not. */
const specialDate = map(text, known => known || '01/01/1900 00:00:00')

const specialLeaveDates = record({
  RangeForBackdatedLeaveDate: specialDate,
  SpecialAnniversaryDate: specialDate,
  SpecialBirthdayDate: specialDate,
  SpecialWorkAnniversaryDate: specialDate,
})
export type SpecialLeaveDates = Read<typeof specialLeaveDates>

const leaveTypeDetails = record({
  /** The days that may be chosen. */
  minDate: date,
  maxDate: date,
  /** Taken against days that were worked. */
  isCompensatoryOff: yes,
  /** The leave always lasts `maxDays`. */
  isMaternityLeave: yes,
  maxDays: count,
  /** The form asks for the due date. */
  dueDate: yes,
  /** The pay that is deducted: "from days,to days,percent". */
  sickLeaveText: list(text),
  /** The id of the leave type that has to be used up first; "0" for none. */
  exhaustedLeaveTypeDesc: text,
  /** The employee's own dates that decide when this leave may be taken, for the core web service. */
  specialLeaveDetails: optional(json(list(asIs))),
})
/** A leave type's own rules; many have none. */
export type LeaveTypeDetails = Read<typeof leaveTypeDetails>

/** A leave type, and who takes it. */
export interface TypeAndTaker {
  type: string
  employeeCode: string
}

export const leaveTypeChangeApi = ({ type, employeeCode }: TypeAndTaker) =>
  microService.post(
    'leaveTypeChangeApi',
    { leaveSubTypeID: Number(type), employeeCode },
    leaveTypeDetails,
    orNone,
  )

/** Hands the employee's special dates to the core web service, which judges the leave's dates by them. */
export function updateSpecialLeaveDetails([first, ...rest]: unknown[]) {
  const { asCame, ...dates } = keeping(specialLeaveDates)(first)
  return coreService.post('updateSpecialLeaveDetails', [{ ...asCame, ...dates }, ...rest], unread, {
    loader: false,
    timeout: 60_000,
    ...harmless,
  })
}

/** The rules by which the user's optional holidays go; 0 where there are none. */
const optionalHolidayRules = onceALogin(() =>
  getAttributeBasedOnConfiguration({ ModuleCode: 'LMS', SubModuleCode: 'OPTIONALHOLIDAY' }),
)

const optionalHolidays = rowsWith(
  'holidayDate',
  record({ holidayId: text, holidayDate: date, holidayDsecription: text }),
)
export type OptionalHoliday = Read<typeof optionalHolidays>[number]

export const getOptionalHolidayListMapping = (leaveSubTypeID: number, combinationID: number) =>
  microService.get(
    'getOptionalHolidayListMapping',
    { leaveSubTypeID, combinationID },
    optionalHolidays,
    orNone,
  )

export const optionalHolidaysOf = async ({ type }: TypeAndTaker) =>
  getOptionalHolidayListMapping(Number(type), await optionalHolidayRules().catch(() => 0))

const compOffDate = record({
  trackid: id,
  compOffDates: text,
  compOffLimitDate: text,
  /** How many days of leave it gives. */
  conversionCount: text,
})
/** A day that was worked, and what it may be exchanged for. */
export type CompOffDate = Read<typeof compOffDate>

export const getAgainstCompOff = ({ type, employeeCode }: TypeAndTaker) =>
  microService.post(
    'getAgainstCompOff',
    { employeeCode, leaveSubTypeID: Number(type), mode: 'Apply', tranID: '0' },
    inside('table1Data', list(compOffDate)),
    orNone,
  )

export const leaveApprover = record({
  name: named('approverName', text),
  code: named('approverCode', text),
  photo: named('approverPhoto', text),
})

/** Who decides on a leave type, level by level. */
export const getParallelLmsExecution = ({ type, employeeCode }: TypeAndTaker) =>
  microService.post(
    'getParallelLmsExecution',
    {
      moduleCode: 'LMS',
      empCode: employeeCode,
      employeeCode,
      leaveSubTypeID: Number(type),
      parameter1: type,
      parameter2: '0',
    },
    list(leaveApprover),
    orNone,
  )

const colleague = record({ code: text, name: text, designation: text })
export type Colleague = Read<typeof colleague>

/** "EmpCount" answers with the number of colleagues for whom the user may apply, as the first entry's code. */
export const GetLMSProxyEmployeeList = (TransType: 'EmpCount' | 'EmpList', SearchText = '') =>
  microService.post(
    'GetLMSProxyEmployeeList',
    { employeeCode: getEmployeeCode(), SearchText, TransType },
    list(colleague),
    orNone,
  )

export const getEmployeeLeaveList = (employeecode: string) =>
  microService.post('getEmployeeLeaveList', { employeecode, TransID: 0 }, list(leaveType), orNone)

/** The upload's answer, which goes with the application as it came. */
export interface UploadedLeaveDocument {
  fileName: string
}

const uploaded = map(
  keeping(record({ fileName: text })),
  ({ asCame, fileName }): UploadedLeaveDocument => ({ ...asCame, fileName }),
)

/** The server knows "jpg", "png" and "pdf", as they stand here. */
const plainName = (name: string) =>
  name.replace(/\.\w+$/, ending => ending.toLowerCase().replace('jpeg', 'jpg'))

export const uploadDocumentLeave = (file: File) =>
  microService.post(
    'uploadDocumentLeave',
    formWith({ FileObject: new File([file], plainName(file.name), { type: file.type }) }),
    uploaded,
    { timeout: 60_000, ...harmless },
  )

const dayPart = oneOf('Full Day', 'First Half', 'Second Half')
export type DayPart = NonNullable<Read<typeof dayPart>>

/** From when until when a leave lasts. */
export interface Stretch {
  fromDate: Day
  toDate: Day
  fromPart: DayPart
  toPart: DayPart
}

export interface ChosenLeave extends Stretch {
  type: string
  /** The leave type's name. */
  description: string
  /** The code of the colleague who takes it, if not the user. */
  colleague?: string
}

/** The day parts as the servers take them: one for the whole leave, one for each end. */
function partsOf({ fromPart, toPart }: Stretch) {
  if (sessionVars.aus) return { part: 'Full Day', from: 'Full Day', to: 'Full Day' }
  const isWhole = fromPart === 'Full Day' && toPart === 'Full Day'
  return { part: isWhole ? 'Full Day' : 'Half Day', from: fromPart, to: toPart }
}

/** What the server counts, and the dates and day parts that it corrected. */
const leaveInformation = map(
  record({
    noOfDays: count,
    fromDate: date,
    toDate: date,
    fromDayPart: oneOf('Full Day'),
    fromDayShift: dayPart,
    toDayPart: oneOf('Full Day'),
    toDayShift: dayPart,
  }),
  ({ fromDayPart, fromDayShift, toDayPart, toDayShift, ...rest }) => ({
    ...rest,
    // A full day holds whichever half is named beside it.
    fromPart: fromDayPart ?? fromDayShift,
    toPart: toDayPart ?? toDayShift,
  }),
)

export function leaveDateChangeApi(leave: ChosenLeave, signal: AbortSignal) {
  const { part, from, to } = partsOf(leave)
  return microService.post(
    'leaveDateChangeApi',
    {
      leaveSubTypeID: Number(leave.type),
      employeeCode: leave.colleague ?? getEmployeeCode(),
      fromDate: leave.fromDate,
      toDate: leave.toDate,
      fromDayPart: part,
      fromDayShift: from,
      toDayPart: part,
      toDayShift: to,
    },
    reply(leaveInformation),
    { ...judged, signal },
  )
}

/** A leave as the core web service takes it. */
export function leaveBody(leave: ChosenLeave) {
  const { part, from, to } = partsOf(leave)
  const first = writeDay(leave.fromDate, 'DD/MM/YYYY')
  const last = writeDay(leave.toDate, 'DD/MM/YYYY')
  return {
    Token: user?.authToken ?? '',
    TokenValue: getCompanyCode(),
    LeaveSubTypeID: leave.type,
    TransType: 'LeaveTypeChange',
    ApplyForEmployeeCode: leave.colleague ?? '',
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
    LeaveTypeDesc: leave.description,
  }
}

export type LeaveBody = ReturnType<typeof leaveBody>

const daysIn = inside('NoOfDays', number)

/** The days stand in the second table beside a text in the first one, or in the first one itself. */
const computation = map(
  coreReply({ inFirst: named('Table1', daysIn), inSecond: named('Table2', daysIn) }),
  ({ Code, Message, inFirst, inSecond }) => ({ Code, Message, noOfDays: inSecond ?? inFirst ?? 0 }),
)

const compute =
  <Key extends string>(key: Key) =>
  (leave: ChosenLeave, signal: AbortSignal) =>
    coreService.post(key, leaveBody(leave), computation, { ...judged, signal })

/** The first check of the dates; code 2 asks the user to confirm its message. */
export const leaveDateChange = compute('leaveDateChange')

/** The check of dates that the user has confirmed. */
export const leaveDateChange2 = compute('leaveDateChange2')

export const dayPartChange = compute('dayPartChange')

/** All that an application holds beside the dates. */
export interface LeaveApplication extends LeaveBody {
  NoOfDays: number
  Reason: string
  Attachments: UploadedLeaveDocument[]
  /** The `trackid` of each day that a compensatory off is taken against. */
  CompOffTrackIDs: Id[]
  approverLevel1?: string
  approverLevel2?: string
  approverLevel3?: string
}

/** Good only with the message "Success". */
export const validateLeaveApplication = (application: LeaveApplication) =>
  coreService.post('validateLeaveApplication', application, coreReply({}), { anyCode: true })

export const applyLeave = (application: LeaveApplication) =>
  coreService.post(
    'applyLeave',
    application,
    map(coreReply({}), ({ Code, Message }) => ({
      isSaved: Code === 1 && Message === 'Ok',
      message: Message,
    })),
    {
      anyCode: true,
      // One for a colleague is in none of the user's own lists; a second one for the same days is refused.
      ...(application.ApplyForEmployeeCode
        ? harmless
        : requested('lms', date(application.FromDate), application.Reason)),
    },
  )

/** Some companies want to hear of the leave type before its form opens. */
export const aurLeaveTypeChange = (type: string) =>
  coreService.post(
    'aur_leave_type_change_hrs',
    {
      EmployeeCode: getEmployeeCode(),
      Token: user?.authToken ?? '',
      TokenValue: getCompanyCode(),
      LeaveSubTypeID: type,
      TransType: 'LeaveTypeChange',
      ApplyForEmployeeCode: '',
      Mode: 'Apply',
      TranID: '0',
    },
    unread,
    judged,
  )
