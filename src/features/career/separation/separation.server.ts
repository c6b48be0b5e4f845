import { leaveType } from '#features/time/attendance/attendance.server'
import {
  asIs,
  dictionary,
  id,
  list,
  named,
  number,
  oneOf,
  optional,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { momentOrDay, serverDay } from '#server/readDates'
import { microService, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'

const known = record({
  /** 0 while there is none; missing where the reply doesn't say. */
  id: number,
  status: oneOf('Pending', 'Accepted', 'Rejected', 'Revoke pending', 'Revoked', 'Cancelled'),
  separationType: id,
  dateOfResignation: serverDay,
  lastWorkingDay: named(['lastWorkingDay', 'actualLastWorkingDay'], serverDay),
  noticePeriod: number,
  noticeDaysToBeServed: number,
  noticeDaysToBeRecovered: number,
})

/** A separation or its revoke. The company's configuration names its other values: `values` has all, by small names. */
export const separationRecord = (value: unknown) => ({
  ...known(value),
  values: Object.fromEntries(
    Object.entries(dictionary(asIs)(value)).map(([name, one]) => [name.toLowerCase(), one]),
  ),
})
export type SeparationStoredRecord = Read<typeof separationRecord>

const basicDetail = record({
  employeeCode: text,
  employeeName: text,
  employeePhoto: text,
  designation: text,
  department: text,
  location: text,
  reportingManager: text,
  dateOfJoining: serverDay,
})

const transactionLog = record({
  action: text,
  actionBy: text,
  actionByCode: text,
  actionDate: momentOrDay('YYYY-MM-DD'),
  remarks: text,
  letterUploaded: text,
  letterUploadedUrl: text,
  waiveOfAttachmentUpload: text,
  waiveOfAttachmentUploadUrl: text,
})
export type TransactionLog = Read<typeof transactionLog>

const approver = record({
  approverCode: text,
  approverPhoto: text,
  approverName: text,
  designation: text,
  /** None before the approver's turn has come. */
  status: oneOf('Pending', 'Approved', 'Rejected'),
})

const separationType = record({ id, name: text, isNotAllowFutureLwd: yes, isAllowLwd: yes })
export type SeparationType = Read<typeof separationType>

const loan = record({
  loanDesc: named('Loan Description', text),
  loanApplied: named('Loan Applied', amount),
  loanPaid: named('Loan Paid', amount),
  /** A date with a time, or a text that is ready to be shown. */
  loanStartDate: named('Loan StartDate', text),
  noOfEmi: named('No Of EMI', number),
  emiAmt: named('EMI Amount', amount),
})
export type Loan = Read<typeof loan>

const messages: Reader<string[]> = value => list(text)(value).filter(Boolean)

const details = record({
  fieldData: separationRecord,
  revoke: separationRecord,
  basicDetail,
  attributes: list(record({ attributeType: text, attributeTypeUnit: text })),
  leaveDetails: named('leaves', list(leaveType)),
  transactionLogs: list(transactionLog),
  workFlow: list(approver),
  separationTypes: rowsWith('id', separationType),
  loanDetails: list(loan),
  /** The end of the full notice, and the day that the employee asked for. */
  validateSelfData: record({ lastWorkingDay: serverDay, actualLastWorkingDay: serverDay }),
  /** Any message here closes the pages. */
  errorList: messages,
})
export type SeparationDetails = Read<typeof details>

export const getESeparationAllDetails = (asked: { employeeCode: string; id: number; isRevoke: boolean }) =>
  microService.get('getESeparationAllDetails', asked, details, quiet)

const checklistLine = record({
  category: text,
  approverName: text,
  description: text,
  isCleared: optional(yes),
  remarks: text,
})
export type ChecklistLine = Read<typeof checklistLine>

export const getESeparationChecklist = (employeeCode: string) =>
  microService.get('getESeparationChecklist', { employeeCode }, list(checklistLine), orNone)

const employee = record({
  empCode: text,
  employeeName: text,
  employeePhoto: text,
  designation: text,
  /** Of the separation, where one runs. */
  status: oneOf('Pending', 'Accepted', 'Revoke pending'),
})
export type SeparatedEmployee = Read<typeof employee>

export interface SeparationQuestion {
  /** Everybody, those without a separation, or those with one. */
  tab: 'all' | 'initiate' | 'view'
  /** The whole company in place of one's team. */
  isHr: boolean
  searchText: string
}

export const separationsPageSize = 10

export const getESeparationEmployees = (question: SeparationQuestion, pageIndex: number) =>
  microService.get(
    'getESeparationEmployees',
    { ...question, pageIndex, pageSize: separationsPageSize },
    rowsWith('empCode', employee),
    orNone,
  )
