import type { Day } from '#base/days'
import {
  count,
  type Id,
  id,
  list,
  messageOf,
  named,
  number,
  optional,
  type Read,
  type RecordOf,
  record,
  rowsWith,
  text,
  whole,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'

/** Where a transaction stands, and what an action makes of it. */
export const approved = 1
export const rejected = 2
export type TransferOrderStatus = typeof approved | typeof rejected

/** What a list's row or an inbox's card knows of its transaction. */
export const transactionFields = {
  requestid: id,
  recordid: id,
  transID: id,
  statusID: count,
  statusType: named('status', text),
  /** Only a plain no locks an order: the server refuses a change by itself. */
  isAllowToChange: named('isallowedtochnage', optional(yes)),
}
export type TransferOrderTransaction = RecordOf<typeof transactionFields>

/** What somebody does with a transaction, and the request for its details. */
const detailKeys = {
  MyTransferOrder: 'getMyTransferOrderDetails',
  TransferOrderAdmin: 'getTransferOrderAdminViewDetails',
  Recommendation: 'getRecommendedAndRelieveingEmpDetails',
  Reporting: 'getEmpReportingAndPosAssignmentDetails',
  IntraOrgTransfer: 'getIntraOrgEmpDetails',
  IntraOrgInitiated: 'getIntraOrgEmpDetails',
} as const
export type TransferOrderStep = keyof typeof detailKeys

const date = day('MM/DD/YYYY')

const employee = record({
  name: text,
  employeeCode: text,
  employeephoto: text,
  positionCode: text,
  positionDescription: text,
  /** The id of the department's unit. */
  department: id,
  departmentDesc: text,
  toPositionCode: text,
  toPositionDescription: text,
  toBranch: text,
  actionTypeID: id,
  transType: text,
  officeOrderDate: date,
  effectiveDate: date,
  relievingDate: date,
  directedReportingDate: date,
  isJoiningTime: yes,
  /** Both count days from today. */
  noOfDaysForMaxDirReportingDate: number,
  minEffectiveDate: number,
  /** Why the transaction is locked. */
  alertMsg: text,
  isEmpRelieve: yes,
  approverStatus: count,
})
export type TransferOrderEmployee = Read<typeof employee>

const approver = record({
  approverLevel: text,
  approverName: text,
  positionDescription: text,
  email: text,
  employeephoto: text,
})
export type TransferOrderApprover = Read<typeof approver>

const details = record({
  transferPosEmpDetails: list(employee),
  approverDetails: rowsWith('approverName', approver),
  attachments: rowsWith('fileName', record({ fileName: text, blobPath: text })),
  letters: rowsWith('letterId', record({ letterId: id, letterName: text })),
})
export type TransferOrderDetails = Read<typeof details>

const idsOf = ({ requestid, recordid }: TransferOrderTransaction) => ({
  RequestID: requestid,
  RecordID: recordid,
})

export const getTransactionDetails = (
  step: TransferOrderStep,
  transaction: TransferOrderTransaction,
  signal?: AbortSignal,
) => microService.get(detailKeys[step], idsOf(transaction), details, { signal })

const department = record({
  value: named('attributeTypeUnitID', id),
  label: named('attributeTypeUnitDescription', text),
})

/** Those to which the employee can report. */
export const getReportingDepartments = (transaction: TransferOrderTransaction) =>
  microService.get('getReportingDepartments', idsOf(transaction), rowsWith('value', department), orNone)

export interface TransferOrderSubmission {
  Step: TransferOrderStep
  Status: TransferOrderStatus
  RelievingDate: Day
  DirectedReportingDate: Day
  IsJoiningTime: boolean
  Remark: string
  EmployeeCodes: string[]
  LetterId?: Id
  LetterName?: string
  DepartmentId?: Id
  AssignPositionId?: Id
  AssignPositionType?: string
  ToPositionCode?: string
}

/** Gives the server's message. */
export const submitRecommendedAndRelieveingEmpRequest = (
  transaction: TransferOrderTransaction,
  submission: TransferOrderSubmission,
) =>
  microService.post(
    'submitRecommendedAndRelieveingEmpRequest',
    { ...idsOf(transaction), TransID: transaction.transID, ...submission },
    whole(messageOf),
  )
