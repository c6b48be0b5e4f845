/*
 * Describes the replies about scholarship requests and makes the calls that list, read, change and
 * download them. The types used elsewhere are derived from the reply descriptions, so a field
 * changed there changes for the callers too. Lists come in pages, and the changing calls give back
 * the server's message. Withdrawing and deciding also carry a way to read the request again and
 * the values to look for in it.
 */
import { getEmployeeCode } from '#base/identity'
import { dataIn, recordId } from '#features/bank/schemeReplies'
import { serverFile } from '#features/bank/serverFile'
import {
  count,
  first,
  type Id,
  id,
  list,
  messageOf,
  named,
  number,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  whole,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { type Asked, addsTo, harmless, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'
import { scholarshipService } from '../scholarship.server'

/**
 * Shared by the list's rows and the detail, so code that takes these fields can work with either.
 */
const summary = {
  requestType: number,
  approvalStatusId: number,
  approvalStageId: number,
  paymentStatus: number,
  employeeName: text,
  nameOfChild: text,
  courseDescription: text,
  calendarDescription: text,
  createdOn: day('YYYY-MM-DD'),
  totalAmt: amount,
}

const rows = rowsWith('transactionId', record({ transactionId: recordId, ...summary }))
export type RequestRow = Read<typeof rows>[number]

/**
 * The list view is given the same object, so the size sent to the server and the size it pages by
 * stay equal.
 */
export const scholarshipPaging = { size: 10, first: 1 }

interface Filter {
  /** None for all statuses; 0 is the drafts'. */
  approvalStatus?: number
  /** 0 for all time. */
  calendar: Id
}

async function getPage(key: string, PageIndex: number, filters: object) {
  const query = { PageIndex, PageSize: scholarshipPaging.size, ...filters }
  // The rows sit one level deeper in the reply, under a second `data`, while the total stands
  // beside the outer one.
  const { data, totalCount } = await scholarshipService.get(key, query, reply(record({ data: rows })), orNone)
  return { data: data.data, totalCount }
}

/**
 * Without a status, ApprovalStatusFilter is undefined and is left out of the query; 0 is a real
 * value and must not be dropped. The spelling of CalenderFilter belongs to the request.
 */
export const getEmployeeTransactions = ({ calendar, approvalStatus }: Filter, page: number) =>
  getPage('employeeTransaction', page, { CalenderFilter: calendar, ApprovalStatusFilter: approvalStatus })

/**
 * The calendar of the filter isn't sent, so an approver's list isn't narrowed by year.
 */
export const getApproverTransactions = ({ approvalStatus }: Filter, page: number) =>
  getPage('approverTransactionData', page, { ApprovalStatusFilter: approvalStatus })

/**
 * An approver's name and level are each described with two possible keys, in opposite order for
 * the paired fields, so that one key can serve both.
 */
const transaction = record({
  detail: record({
    ...summary,
    relationshipId: text,
    accountNumber: text,
    branchCode: text,
    instituteName: text,
    courseId: count,
    courseDuration: count,
    previousYearCourseId: count,
    previousYearCourseDescription: text,
    previousYearGrade: count,
    previousYearGradeCode: text,
    previousYearPercentage: count,
    payElements: list(record({ tranTypeId: count, tranTypeDescription: text, amount })),
  }),
  documents: list(record({ documentId: id, documentDescription: text, blobFileName: text })),
  approvers: list(
    record({
      name: named(['name', 'employeeName'], text),
      employeeName: named(['employeeName', 'name'], text),
      sequenceNo: named(['sequenceNo', 'levelId'], count),
      levelId: named(['levelId', 'sequenceNo'], id),
      employeeCode: text,
      employeePhoto: text,
      positionDescription: text,
      comment: text,
      /** Above 0 once the approver has acted. */
      approvalState: count,
      isCurrent: yes,
    }),
  ),
})
export type ScholarshipTransaction = Read<typeof transaction>
export type ScholarshipApprover = ScholarshipTransaction['approvers'][number]

/** The reply itself, for a caller that tells of missing data in its own way. */
export const askForTransaction = (TransactionId: Id, asked?: Asked) =>
  scholarshipService.get('getAllTransactionDetail', { TransactionId }, reply(first(transaction)), {
    ...asked,
    anyCode: true,
  })

/**
 * Gives the transaction itself rather than the reply around it, and asks quietly.
 */
export const getTransactionDetail = (id: Id) => dataIn(askForTransaction(id, quiet))

const message = whole(messageOf)

export const deleteTransaction = (transactionId: Id) =>
  scholarshipService.post('deleteTransaction', { transactionId }, message, harmless)

/**
 * The request's detail and the status to find in it let a withdrawal whose reply was lost still be
 * recognised as done.
 */
export const withdrawTransaction = (transactionId: Id) =>
  scholarshipService.post(
    'scholarship/withdrawRequest',
    { transactionId },
    message,
    addsTo(async () => (await getTransactionDetail(transactionId)).detail, { approvalStatusId: 4 }),
  )

/**
 * Sent as it stands, for approval and rejection alike. After a lost reply the decision is known by
 * an approver's entry with the user's own code and this comment.
 */
export const approveTransaction = (decision: {
  transactionId: Id
  isApproved: boolean
  comment: string
  levelId: Id
}) =>
  scholarshipService.post(
    'approveTransaction',
    decision,
    message,
    addsTo(async () => (await getTransactionDetail(decision.transactionId)).approvers, {
      employeeCode: getEmployeeCode(),
      comment: decision.comment,
    }),
  )

export const getApplicationForm = (TransactionId: Id) =>
  scholarshipService.get('getScholarshipForm', { TransactionId }, serverFile)

export const getDocumentFile = (TransactionId: Id, DocumentId: Id) =>
  scholarshipService.get('getScholarshipDocument', { TransactionId, DocumentId }, serverFile)
