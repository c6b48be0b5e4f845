/*
 * Asks the micro service for what the leave encashment screens show, and sends it the two things
 * that users can do: apply, and decide on a colleague's request. Answers with fields are read
 * through records, and the exported types are derived from those records, so a changed field
 * changes its type too. An application is tied to the history list, and a decision to the pending
 * approvals, through the options handed over with the post.
 */
import { getEmployeeCode } from '#base/identity'
import { decidesOn } from '#features/approvals/approvals.server'
import { isOneOf } from '#features/approvals/record'
import {
  type Id,
  id,
  isSameId,
  list,
  number,
  outcome,
  type Read,
  record,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { addsTo, microService, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'
import { leaveApprover } from '../leave.server'

export const employeeDetails = () =>
  microService.get(
    'employeeDetails',
    { employeeCode: getEmployeeCode() },
    record({ age: text, serviceLength: text }),
    orNone,
  )

/**
 * Shared by the user's own history and the list to decide on, so both read a date as MM/DD/YYYY
 * and an amount in the same way. A field added here is read in both.
 */
const requestFields = {
  transactionID: text,
  appliedDate: day('MM/DD/YYYY'),
  encashType: text,
  noOfDays: number,
  amount,
  status: text,
}

const encashment = record(requestFields)
/** A request to be paid for leave that was not taken. */
export type Encashment = Read<typeof encashment>

export const getLeaveEncashmentHistory = () =>
  microService.get('getLeaveEncashmentHistory', { employeeCode: getEmployeeCode() }, list(encashment), orNone)

const kind = record({
  encashTypeID: id,
  typeEncash: text,
  /** "Yearly", "Superannuation", "VRS", "Resignation". */
  encashType: text,
  /** What the employee has to know before choosing it. */
  message: text,
})
export type EncashmentKind = Read<typeof kind>

export const getEncashmentTypes = () => microService.get('getEncashmentTypes', undefined, list(kind), orNone)

export const getApproverDetails = (encashTypeID: Id) =>
  microService.get('getApproverDetails', { encashTypeID }, list(leaveApprover), orNone)

export const getLeaveBalanceDetails = (encashTypeID: Id) =>
  microService.get(
    'getLeaveBalanceDetails',
    { encashTypeID },
    list(record({ leaveType: text, balance: number })),
    orNone,
  )

export const getMaxPLToEncash = (encashTypeID: Id) =>
  microService.get('getMaxPLToEncash', { encashTypeID }, record({ maxPLBalance: number }), quiet)

const salaryDetails = record({
  encashmentAmount: amount,
  /** What each component is in the cost to company, and its share in the encashment. */
  salaries: list(record({ salaryDetails: text, ctcAmount: amount, amount })),
})
export type SalaryDetails = Read<typeof salaryDetails>

export const getSalaryDetails = (asked: { encashTypeID: Id; noOfDays: number }) =>
  microService.post('getSalaryDetails', asked, salaryDetails)

export interface EncashmentApplication {
  employeeCode: string
  encashTypeID: Id
  typeEncash: string
  noOfDays: number
  amount: number
  sanctionNo: string
  comment: string
}

/**
 * The kind is the name that a history row shows, such as "VRS", while the application carries the
 * code, such as "V". With the days and the amount it describes the row that a saved application
 * adds to the history; without an answer, that row tells whether the application has arrived.
 */
export const getSubmit = (application: EncashmentApplication, kind: string) =>
  microService.post('getSubmit', application, outcome, {
    anyCode: true,
    ...addsTo(getLeaveEncashmentHistory, {
      encashType: kind,
      noOfDays: application.noOfDays,
      amount: application.amount,
    }),
  })

const toDecide = record({ ...requestFields, employeeName: text, employeePhoto: text, isRemarkMandatory: yes })
/** A colleague's request that waits for the user. */
export type EncashmentToDecide = Read<typeof toDecide>

export const getEncashmentEmpList = () =>
  microService.get('getEncashmentEmpList', undefined, list(toDecide), orNone)

/**
 * "approve" gives '1'; the empty text is falsy and gives '2'. The function picks the pending
 * approval that this decision settles: both the sub-module and the id have to match, since an id
 * alone does not say which kind of request it belongs to.
 */
export const getApproveReject = (decision: {
  transactionID: string
  /** Empty to reject. */
  approveReject: 'approve' | ''
  remark: string
}) =>
  microService.post(
    'getApproveReject',
    decision,
    unread,
    decidesOn(
      ({ subModuleCode, requestId }) =>
        isOneOf(subModuleCode, 'leaveencashment') && isSameId(requestId, decision.transactionID),
      decision.approveReject ? '1' : '2',
    ),
  )
