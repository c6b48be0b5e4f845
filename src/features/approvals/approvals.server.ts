import { type Asked, coreService, microService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { onceALogin } from '#session/once'
import { user } from '#session/user'
import type { ApprovalRecord, RawRecord } from './record'

/** Which requests a list shows. */
export interface Filter {
  /** A module's filter key, in small letters but for "GeoConfig"; "allnote" for all. */
  selectedModule: string
  /** "10" all, "0" pending, "1" approved, "2" rejected. */
  selectedStatus: string
  selectedYear: number
  searchUserText: string
}

/** The filter as the servers take it. */
export const listQuestion = (filter: Filter) => ({
  ApprovalStatus: filter.selectedStatus,
  moduleCode: filter.selectedModule,
  FromDate: `${filter.selectedYear}-01-01`,
  ToDate: `${filter.selectedYear}-12-31`,
  XMLVariable1: filter.searchUserText,
})

/** One page; `PageIndex` counts from 1. */
export interface ListQuestion extends ReturnType<typeof listQuestion> {
  PageIndex: number
  PageSize: number
}

export const asker = () => ({ Token: user?.authToken ?? '', TokenValue: getCompanyCode() })

const list: Asked = { quiet: true }

export const getApprovalList = (question: ListQuestion) =>
  coreService.post<{ Table1?: RawRecord[] }>('getApprovalList', { ...question, ...asker() }, list)

/** How many requests there are, by the module's filter key. */
export const countForFilterMs = (filter: Filter) =>
  microService.get<Record<string, number>>('countForFilterMs', listQuestion(filter), list)

interface Switch {
  value?: string | number
}

/** Each list's first value counts; "1" is on. */
export interface RemarkFlags {
  leaveApproverRemarks?: Switch[]
  leaveApproverRemarksMandatory?: Switch[]
  tnaApproverRemarks?: Switch[]
}

const isOn = (switches?: Switch[]) => String(switches?.[0]?.value) === '1'

/** What the company wants of whoever approves: a question with a remark, for leave perhaps a required one. */
export const mandatoryDetails = onceALogin(async () => {
  const { data } = await microService.get<RemarkFlags | null>('getApprovalRemarkFlag', undefined, list)
  return {
    LeaveApproverPopup: isOn(data?.leaveApproverRemarks),
    LeaveApproverRemarks: isOn(data?.leaveApproverRemarksMandatory),
    TNAApproverRemarks: isOn(data?.tnaApproverRemarks),
  }
})

/** "1" approves, "2" rejects. */
export type Choice = '1' | '2'

/** One decision, for the requests of every module. */
export interface CommonApprovalRequest {
  ApprovalStatus: Choice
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
  ShiftId: string
  /** The extra time that the approver grants, hh:mm. */
  RoundTime?: string
}

export const sendApproval = (request: CommonApprovalRequest, asked?: Asked) =>
  coreService.post('approvals', request, asked)

/** Somebody who decides on a request, in their turn. */
export interface Approver {
  Salutation?: string
  FirstName?: string
  MiddleName?: string
  LastName?: string
  EmployeePhoto?: string
  Email?: string
  MobileNo?: string
  LandlineNumber?: string
  /** "Pending" until they have decided. */
  Status?: string
}

/** Which request something is asked about. */
export const questionAbout = (record: ApprovalRecord) => ({
  ModuleCode: record.moduleCode,
  SubModuleCode: record.subModuleCode,
  EmployeeCode: record.employeeCode,
  RequestID: record.requestId,
  ID: record.id,
  ...asker(),
})

export const getApproverdata = (record: ApprovalRecord) =>
  coreService.post<{ Table1?: Approver[] }>('getApproverdata', questionAbout(record), list)

/** Takes back one of the user's own requests. */
export const cancelTransaction = (record: ApprovalRecord, Remark: string) =>
  coreService.post('cancelTransaction', { ...questionAbout(record), Remark })
