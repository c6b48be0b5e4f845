import { daysBetween, today, unbroken } from '#base/days'
import { isOwnCode } from '#base/identity'
import { joinNames } from '#base/lines'
import { id, keeping, map, named, oneOf, type Read, record, text, yes } from '#server/read'
import { day } from '#server/readDates'

/** A day as the servers of the approvals write it. */
export const requestDay = day('DD/MM/YYYY')

const recordFields = record({
  /** The entry in the list: unique, and what a selection goes by. */
  id,
  /** The request itself; those of two modules may have the same. */
  requestId: id,
  /** Who asked. The first generation of servers sends the name in parts. */
  employeeCode: text,
  name: named(['name', 'empName'], text),
  firstName: text,
  middleName: text,
  lastName: text,
  employeePhoto: text,
  /** "TNA", "LMS", "GeoConfig", "CLAIM"… */
  moduleCode: text,
  subModuleCode: text,
  claimCode: text,
  approvalStatusString: named(
    ['approvalStatusString', 'ApprovalStatus'],
    oneOf('Pending', 'Approved', 'Rejected', 'Returned', 'Canceled'),
  ),
  requestDescription: text,
  leaveSubTypeId: id,
  /** A claim that breaks a rule. */
  isViolation: yes,
  fromDate: requestDay,
  toDate: requestDay,
  /** What the employee wrote. */
  remarks: text,
  /** The user can't take it back: somebody else asked for it, or it has been carried out. */
  isLocked: yes,
})

/** An entry of the lists of requests. What only its own feature knows of stands in `asCame`. */
export const readRecord = keeping(
  map(recordFields, ({ name, firstName, middleName, lastName, ...row }) => ({
    ...row,
    name: name || joinNames(firstName, middleName, lastName),
  })),
)

export type ApprovalRecord = Read<typeof readRecord>
export type InboxStatus = NonNullable<ApprovalRecord['approvalStatusString']>

/** What is asked for, with its year where "6 May" would be taken for another one. */
export function requestText({ requestDescription: text, fromDate = '', toDate = fromDate }: ApprovalRecord) {
  const year = [...new Set([fromDate, toDate].map(day => day.slice(0, 4)))].join('-')
  const isFar = Math.abs(daysBetween(fromDate, today())) > 180
  return unbroken(isFar && !text.includes(year) ? `${text} (${year})` : text)
}

/** The name of whom one of the user's own requests is about, where that is somebody else. */
export const otherConcerned = ({ employeeCode, name }: ApprovalRecord) =>
  employeeCode && !isOwnCode(employeeCode) ? name || employeeCode : ''

/** Whether a code is one of those given, which are in small letters. */
export const isOneOf = (code: string, ...codes: string[]) => codes.includes(code.toLowerCase())
