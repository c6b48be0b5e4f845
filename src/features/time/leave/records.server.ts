import type { Day } from '#base/days'
import { getEmployeeCode } from '#base/identity'
import { id, list, number, type Read, record, rowsWith, shownText, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'

const date = day('YYYY-MM-DD')

const leaveCardEntry = record({
  leaveSubTypeId: id,
  leaveTypeId: id,
  leaveTypeDescription: shownText,
  entitled: number,
  taken: number,
  balance: number,
})
/** A leave type as it stands on a day. */
export type LeaveCardEntry = Read<typeof leaveCardEntry>

export const getOasleavecard = (asOnDate: Day, employeeCode = getEmployeeCode()) =>
  microService.post('getOasleavecard', { employeeCode, asOnDate }, list(leaveCardEntry), orNone)

const takenLeaves = rowsWith(
  'fromDate',
  record({ fromDate: date, toDate: date, noOfDays: number, remark: text, status: text }),
)

/** What was taken of one leave type by the card's day; `initials` are those of the type's name. */
export const getOasleavecardDetails = (
  asked: Pick<LeaveCardEntry, 'leaveSubTypeId' | 'leaveTypeId'> & { initials: string; asOnDate: Day },
  employeeCode = getEmployeeCode(),
) => microService.post('getOasleavecardDetails', { employeeCode, ...asked }, takenLeaves, orNone)

export type Frequency = 'Year' | 'Month' | 'Day'

const passbook = rowsWith(
  'date',
  record({ date, leaveType: shownText, credited: number, taken: number, balance: number }),
)
/** What came to a leave type and went from it in the year, the month or the day that begins with `date`. */
export type PassbookEntry = Read<typeof passbook>[number]

export interface PassbookQuestion {
  /** Empty for all of them. */
  leaveSubTypeID: string
  fromDate: Day
  toDate: Day
  frequency: Frequency
}

export const leavePassbookdata = (asked: PassbookQuestion) =>
  microService.post('leavePassbookdata', { employeeCode: getEmployeeCode(), ...asked }, passbook, orNone)
