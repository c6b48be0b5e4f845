import { microService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'

/** A leave type as it stands on a day. */
export interface LeaveCardEntry {
  leaveSubTypeId: string
  leaveTypeId: string
  leaveTypeDescription: string
  /** YYYY-MM-DD */
  date: string
  entitled: number
  taken: number
  balance: number
}

export const getOasleavecard = (asOnDate: string, employeeCode = getEmployeeCode()) =>
  microService.post<LeaveCardEntry[]>('getOasleavecard', { employeeCode, asOnDate }, { quiet: true })

export interface TakenLeave {
  /** YYYY-MM-DD */
  fromDate: string
  toDate: string
  noOfDays: number
  remark: string
  status: string
}

/** What was taken of one leave type; `initials` are those of its name. */
export const getOasleavecardDetails = (
  type: Pick<LeaveCardEntry, 'leaveSubTypeId' | 'leaveTypeId'> & { initials: string },
  employeeCode = getEmployeeCode(),
) => microService.post<TakenLeave[]>('getOasleavecardDetails', { employeeCode, ...type }, { quiet: true })

export type Frequency = 'Year' | 'Month' | 'Day'

/** What came to a leave type and went from it in a year, a month or on a day. */
export interface PassbookEntry {
  /** The first day of that time, YYYY-MM-DD. */
  date: string
  leaveType: string
  credited: number
  taken: number
  balance: number
}

export interface PassbookQuestion {
  /** Empty for all of them. */
  leaveSubTypeID: string
  /** YYYY-MM-DD */
  fromDate: string
  toDate: string
  frequency: Frequency
}

export const leavePassbookdata = (asked: PassbookQuestion) =>
  microService.post<PassbookEntry[]>(
    'leavePassbookdata',
    { employeeCode: getEmployeeCode(), ...asked },
    { quiet: true },
  )
