import type { Day } from '#base/days'
import { loginFields } from '#base/identity'
import { onceALogin } from '#base/once'
import {
  count,
  dictionary,
  findInPages,
  first,
  type Id,
  inside,
  isSameId,
  list,
  map,
  newsOf,
  type Read,
  type Reader,
  record,
  text,
  yes,
} from '#server/read'
import { needed } from '#server/reason'
import { type Asked, addsTo, coreService, microService, quiet, seenBy } from '#server/servers'
import { thisYear } from './filters'
import { type ApprovalRecord, type InboxStatus, readRecord } from './record'

/** Which requests a list shows. */
export interface InboxFilter {
  /** A module's filter key, in small letters but for "GeoConfig"; "allnote" for all. */
  selectedModule: string
  /** "10" all, "0" pending, "1" approved, "2" rejected. */
  selectedStatus: string
  /** Absent for all: what waits doesn't go by years. */
  selectedYear?: number
  searchUserText: string
}

const firstYear = 2000

/** The filter as the servers take it. What is for next year has been asked for already. */
export const listQuestion = (filter: InboxFilter) => ({
  ApprovalStatus: filter.selectedStatus,
  moduleCode: filter.selectedModule,
  FromDate: `${filter.selectedYear ?? firstYear}-01-01`,
  ToDate: `${filter.selectedYear ?? thisYear() + 1}-12-31`,
  XMLVariable1: filter.searchUserText,
})

/** One page; `PageIndex` counts from 1. */
export interface ApprovalListQuestion extends ReturnType<typeof listQuestion> {
  PageIndex: number
  PageSize: number
}

/** The first table of a reply of the core web service. */
export const firstTable = <T, Wanted>(table: Reader<T, Wanted>) => inside('Table1', table)

export const getApprovalList = (question: ApprovalListQuestion) =>
  coreService.post('getApprovalList', { ...question, ...loginFields() }, firstTable(list(readRecord)), quiet)

/** A page of what the user has asked for. */
export const getTransactionHistory = (question: ApprovalListQuestion) =>
  microService.post('getTransactionHistory', question, list(readRecord), quiet)

/** What the user has asked for of late. */
export function ownRequests(selectedModule: 'lms' | 'tna' | 'badge' | 'allnote') {
  const all = listQuestion({ selectedModule, selectedStatus: '10', searchUserText: '' })
  return getTransactionHistory({ ...all, PageIndex: 1, PageSize: 50 })
}

/** Where a request about attendance, or a leave, stands once it has arrived. */
export const requested = (module: 'lms' | 'tna', from: Day | undefined, remark: string) =>
  addsTo(
    async () => {
      const requests = await ownRequests(module)
      // After that the user may ask for the same once more.
      return requests.filter(({ approvalStatusString: status }) => !/cancel|reject/i.test(status ?? ''))
    },
    ({ fromDate, remarks }) => fromDate === from && (!remarks || remarks.trim() === remark.trim()),
  )

/** How many requests there are, by the module's filter key. */
export const countForFilterMs = (filter: InboxFilter) =>
  microService.get('countForFilterMs', listQuestion(filter), dictionary(count), quiet)

const isOn = map(first(record({ value: text })), row => row?.value === '1')

const remarkFlags = map(
  record({ leaveApproverRemarks: isOn, leaveApproverRemarksMandatory: isOn, tnaApproverRemarks: isOn }),
  flags => ({
    LeaveApproverPopup: flags.leaveApproverRemarks,
    LeaveApproverRemarks: flags.leaveApproverRemarksMandatory,
    TNAApproverRemarks: flags.tnaApproverRemarks,
  }),
)

/** What the company wants of whoever approves: a question with a remark, for leave perhaps a required one. */
export const mandatoryDetails = onceALogin(() =>
  microService.get('getApprovalRemarkFlag', undefined, remarkFlags, quiet),
)

/** "1" approves, "2" rejects, "-1" returns the request to whoever asked. */
export type ApprovalChoice = '1' | '2' | '-1'

/** What becomes of a request. */
export const statusAfter: Record<ApprovalChoice, InboxStatus> = {
  1: 'Approved',
  2: 'Rejected',
  '-1': 'Returned',
}

/** How one line of a loan is paid back. */
export interface Instalments {
  ClaimDetailID: string
  /** MM/DD/YYYY */
  DeductionStartDate: string
  NoOfEMI: number
  /** "March-2025" */
  DeductionEndMonth: string
}

/** One decision, for the requests of every module. */
export interface CommonApprovalRequest {
  ApprovalStatus: ApprovalChoice
  ModuleCode: string
  /** Who asked. */
  EmployeeCode: string
  SubModuleCode: string
  ID: ApprovalRecord['id']
  /** Times that the approver changed, hh:mm. */
  MgrIn: string
  MgrOut: string
  Remark: string
  RequestID: ApprovalRecord['id']
  XMLVariable1: string
  /** The shift that the approver chose instead. */
  ShiftId: Id
  /** The extra time that the approver grants, hh:mm. */
  RoundTime?: string
  /** The stored name of a file that the approver adds to a claim. */
  FilePath?: string
  Instalments?: Instalments[]
}

/** Somebody who decides on a request, in their turn. */
const approver = record({
  Salutation: text,
  FirstName: text,
  MiddleName: text,
  LastName: text,
  EmployeePhoto: text,
  Email: text,
  MobileNo: text,
  LandlineNumber: text,
  /** "Pending" until they have decided. */
  Status: text,
})
export type Approver = Read<typeof approver>

/** Which request something is asked about. */
const questionAbout = (request: ApprovalRecord) => ({
  ModuleCode: request.moduleCode,
  SubModuleCode: request.subModuleCode,
  EmployeeCode: request.employeeCode,
  RequestID: request.requestId,
  ID: request.id,
  ...loginFields(),
})

/** Reads what the dialog of a request shows, from the core web service. */
export const coreDetails =
  <Key extends string, T, Wanted>(key: Key, reader: Reader<T, Wanted>) =>
  (request: ApprovalRecord) =>
    coreService.post(key, questionAbout(request), reader, needed)

/** The same from the micro services. */
export const microDetails =
  <Key extends string, T, Wanted>(key: Key, reader: Reader<T, Wanted>) =>
  ({ id, requestId }: ApprovalRecord) =>
    microService.get(key, { id, requestId }, reader, needed)

export const getApproverdata = coreDetails('getApproverdata', firstTable(list(approver)))

/** Whether a request that waits for the user has come back to them with its next step. */
async function isBack(record: ApprovalRecord) {
  const approvers = await getApproverdata(record)
  const people = approvers.map(({ Status, ...person }) => JSON.stringify(person))
  const inTurn = approvers.findIndex(({ Status }) => Status === 'Pending')
  return people.indexOf(people[inTurn]!) < inTurn
}

const withStatus = (selectedStatus: string, PageSize: number) => (PageIndex: number) => {
  const question = listQuestion({ selectedModule: 'allnote', selectedStatus, searchUserText: '' })
  return getApprovalList({ ...question, PageIndex, PageSize })
}

/** Where the user's decision on a request stands, by what tells its record. */
export const decidesOn = (isIt: (record: ApprovalRecord) => boolean, choice: ApprovalChoice) =>
  seenBy(async () => {
    const waiting = await findInPages(withStatus('0', 20), 20, isIt)
    if (waiting && !(await isBack(waiting))) return false
    // Others may have decided otherwise.
    const decided = (await withStatus('10', 100)(1)).find(isIt)
    return decided?.approvalStatusString === statusAfter[choice] || undefined
  })

export const decides = (record: ApprovalRecord, choice: ApprovalChoice) =>
  decidesOn(({ id }) => isSameId(id, record.id), choice)

export const sendApproval = (record: ApprovalRecord, request: CommonApprovalRequest, asked?: Asked) =>
  coreService.post('approvals', request, newsOf, {
    ...asked,
    ...decides(record, request.ApprovalStatus),
  })

/** What the type of a leave asks of whoever cancels it. */
export const getLeaveSubTypeRules = ({ requestId, leaveSubTypeId }: ApprovalRecord) =>
  coreService.post(
    'getLeaveSubTypeRules',
    {
      ...loginFields(),
      TransType: 'GetLeaveTransactionsRecords',
      TranID: String(requestId),
      Program: 'GetLeaveSubTypeRules',
      LeaveSubTypeID: leaveSubTypeId,
    },
    firstTable(first(record({ IsCancelRemarkMandatory: yes }))),
    { zeroIsNone: true },
  )

/** Takes back one of the user's own requests. */
export const cancelTransaction = (request: ApprovalRecord, Remark: string) =>
  coreService.post(
    'cancelTransaction',
    { ...questionAbout(request), Remark },
    newsOf,
    seenBy(async () => {
      const now = (await ownRequests('allnote')).find(({ id }) => isSameId(id, request.id))
      if (now?.approvalStatusString === 'Canceled') return true
      // Taking back what was approved may wait for approval itself.
      return now?.approvalStatusString === 'Pending' && request.approvalStatusString === 'Pending'
        ? false
        : undefined
    }),
  )
