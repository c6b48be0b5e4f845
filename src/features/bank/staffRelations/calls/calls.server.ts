/*
 * Reads calls for explanation from the staff service and sends the changes to them. A call may
 * arrive in two shapes, as items or as two lists; both are brought into one `StaffCall`, and
 * `listsOf` turns a written call back into the shape that `isTwoLists` names. The changes to an
 * existing call also hand over a way to read its details again, with the value that should be
 * found there afterwards.
 */
import {
  type Id,
  id,
  idOrZero,
  inside,
  known,
  list,
  map,
  number,
  type Read,
  record,
  text,
} from '#server/read'
import { addsTo } from '#server/servers'
import type { AskedExtension } from '../answering'
import { type SentFile, storedFile } from '../caseFile'
import { extensionRequests, rowsKnownBy } from '../extension'
import { person } from '../shownRecord'
import { read, savePrint, sendStaffChange, serverMoment, staffPageSize, telling } from '../staffService'
import { type CaseQuestion, searched } from '../subItem'
import { callForExpFilterOptions, getSelectedSundriesFilters } from './statusFilter'

/** An employee, with the call where there is one. */
const callRow = record({
  ...person,
  branch: text,
  emailId: text,
  mobileNo: text,
  requestNo: id,
  status: known(...callForExpFilterOptions),
  initiatorName: text,
  createdDate: serverMoment,
  expiryDate: serverMoment,
})

export type CallRow = Read<typeof callRow>

/** What names a call for its employee. */
export type CallKey = Pick<CallRow, 'requestNo' | 'status'>

export const getEmpList = ({ choice, page, text }: CaseQuestion) =>
  read(
    'getEmployeeDetailsApi',
    { Type: choice, PageSize: staffPageSize, PageNumber: page, PFIndexNo: text },
    inside('employeeDetails', list(callRow)),
  )

/**
 * Each key is itself the name that `getCalls` passes to `read`, so its spelling has to stay
 * exactly as it is.
 */
export type CallListKey = 'getSubmitedReaplyLlist' | 'getControllerRequestList' | 'getViewForInitiatorDetails'

/**
 * The chosen statuses travel as one text joined by commas; with none chosen, the empty text
 * becomes undefined.
 */
export const getCalls = (key: CallListKey, { page, text }: CaseQuestion) =>
  read(
    key,
    {
      PageNumber: page,
      PageSize: staffPageSize,
      SearchFilter: searched(text),
      Status: getSelectedSundriesFilters().join(',') || undefined,
    },
    inside('response', list(callRow)),
  )

const caseItem = record({ subId: idOrZero, caseId: idOrZero, matter: text, integrity: text, reply: text })

const callFields = record({
  status: known(...callForExpFilterOptions),
  initiatorName: text,
  createdDate: serverMoment,
  expiryDate: serverMoment,
  numberOfDays: number,
  subjectAndCaseExp: list(caseItem),
  subjectMatter: list(record({ subId: idOrZero, matter: text })),
  caseIntegrity: list(record({ caseId: idOrZero, integrity: text, reply: text })),
  reopenRequests: list(
    record({ finalDecision: text, initTimeline: number, reopenRequestDate: serverMoment }),
  ),
  attachment: storedFile,
  replyAttachment: storedFile,
  actionStatus: text,
  actionAttachment: storedFile,
})

function storedCall(reply: unknown) {
  const call = callFields(reply)
  // Only where none of the three named lists has a row is the raw reply searched for rows known by
  // `integrity`. One filled list is enough to trust the names.
  const isNamed = [call.subjectAndCaseExp, call.subjectMatter, call.caseIntegrity].some(
    ({ length }) => length,
  )
  // The extension requests are taken from the raw reply, because `callFields` does not describe
  // them and its result lacks them.
  return {
    ...call,
    subjectAndCaseExp: isNamed ? call.subjectAndCaseExp : rowsKnownBy('integrity', caseItem)(reply),
    extensionRequests: extensionRequests(reply),
  }
}

/** A call is stored as items, the first of which holds the subject, or as two lists. */
const call = map(storedCall, ({ subjectAndCaseExp: items, subjectMatter, caseIntegrity, ...rest }) => {
  // Items take precedence: a call counts as two lists only if it has no items and at least one of
  // the lists is filled. A call with no rows at all therefore counts as items, with both lists
  // empty.
  const isTwoLists = !items.length && subjectMatter.length + caseIntegrity.length > 0
  // Of the items, only the first gives a subject, while all of them, the first included, give
  // irregularities: three items make one subject and three irregularities.
  const subjects = isTwoLists ? subjectMatter : items.slice(0, 1)
  const irregularities = isTwoLists ? caseIntegrity : items
  return {
    ...rest,
    isTwoLists,
    subjects: subjects.map(({ subId, matter }) => ({ id: subId, text: matter })),
    irregularities: irregularities.map(({ caseId, integrity, reply }) => ({
      id: caseId,
      text: integrity,
      reply,
    })),
  }
})

export type StaffCall = Read<typeof call>

/**
 * The changes below use this directly, so they compare the status as the details tell it, without
 * the fallback to the list's status.
 */
const detailsOf = (RequestNo: Id) => read('getCallForExplanationDetails', { RequestNo }, call)

/** The list's status serves where the details have none. */
export async function getCallForExplanationDetails({ requestNo, status }: CallKey): Promise<StaffCall> {
  const details = await detailsOf(requestNo)
  return { ...details, status: details.status || status }
}

/** A subject or an irregularity; its id is 0 until it is stored. */
export interface CallPoint {
  id: Id
  text: string
}

export interface WrittenCall extends SentFile {
  isTwoLists: boolean
  subjects: CallPoint[]
  irregularities: CallPoint[]
  numberOfDays: number
  /**
   * In ISO form, or an empty string for a draft without days.
   */
  expiryDate: string
}

function listsOf({ isTwoLists, subjects, irregularities }: WrittenCall) {
  // `id` is the position in the list, counted from 0; the stored id travels as `subId`, and as
  // `caseId` for irregularities.
  const subjectMatter = subjects.map(({ id, text }, at) => ({ id: at, subId: id, matter: text }))
  const caseIntegrity = irregularities.map(({ id, text }, at) => ({ id: at, caseId: id, integrity: text }))
  if (isTwoLists) return { subjectMatter, caseIntegrity }
  // Subjects and irregularities are paired by position, and the irregularities set the number of
  // items. Past the last subject, `at` gives undefined, which spreads to nothing, so the defaults
  // remain: one subject and three irregularities make three items, the second and third with
  // `subId` 0 and an empty matter.
  return {
    subjectAndCaseExp: caseIntegrity.map((item, at) => ({
      subId: 0,
      matter: '',
      ...subjectMatter.at(at),
      ...item,
    })),
  }
}

export function submitOrSaveRequestForCallExplanation(row: CallRow, written: WrittenCall, isDraft: boolean) {
  const { numberOfDays, expiryDate, filename, filepath } = written
  // An employee without a call has no request number, so 0 is sent for a new one. Draft and final
  // call differ only in `isDraft`.
  return sendStaffChange(
    'submitOrSaveRequestForCallExplanation',
    {
      requestNo: row.requestNo || 0,
      employeeCode: row.employeeCode,
      isDraft,
      ...listsOf(written),
      numberOfDays,
      expiryDate,
      filename,
      filepath,
    },
    { done: 'data', refused: ['data', 'message'] },
  )
}

/**
 * Pairs a fresh reading of the call's status with the status that the change should have left
 * there.
 */
const becomes = (requestNo: Id, status: string) =>
  addsTo(() => telling(detailsOf(requestNo), details => details.status), { status })

/**
 * The status that is sent is also the one looked for afterwards, so the two can't drift apart.
 */
export function approveRejectExtensionRequest(requestNo: Id, extensionId: Id, isApproved: boolean) {
  const status = isApproved ? 'Extension Request Approved' : 'Extension Request Rejected'
  return sendStaffChange(
    'approveRejectExtensionRequest',
    { requestNo: requestNo || 0, extensionId, status },
    becomes(requestNo, status),
  )
}

/**
 * Withdrawing and the action status send the request number as text, but a missing one as the
 * number 0; the other changes send the id itself.
 */
const asText = (requestNo: Id) => (requestNo ? String(requestNo) : 0)

export const withdrawRequest = (requestNo: Id) =>
  sendStaffChange(
    'withdrawRequest',
    { requestNo: asText(requestNo) },
    { doneText: 'Withdrawal request submitted', ...becomes(requestNo, 'Withdrawn') },
  )

/**
 * Looks for the action status in the details instead of the call's own status, since that is the
 * field this change sets.
 */
export const updateActionStatus = (requestNo: Id, actionStatus: string, file: SentFile) =>
  sendStaffChange(
    'updateActionStatus',
    { requestNo: asText(requestNo), actionStatus, ...file },
    addsTo(() => detailsOf(requestNo), { actionStatus }),
  )

export const updateAcknowledgeRequest = (requestNo: Id) =>
  sendStaffChange(
    'updateAcknowledgeRequest',
    { requestNo: requestNo || 0 },
    { doneText: 'Request acknowledged Successfully', ...becomes(requestNo, 'Acknowledged') },
  )

/**
 * The new request is looked for among the stored extension requests by its reason.
 */
export const submitCallExtensionRequest = (requestNo: Id, extension: AskedExtension) =>
  sendStaffChange(
    'submitCallExtensionRequest',
    { requestNo, ...extension },
    addsTo(async () => (await detailsOf(requestNo)).extensionRequests, {
      extentionReason: extension.extentionReason,
    }),
  )

/**
 * The text of the first reply stands for them all when the stored irregularities are read again.
 * Each reply carries the id of its irregularity as `caseId`.
 */
export const submitCallReply = (requestNo: Id, replies: CallPoint[], file: SentFile) =>
  sendStaffChange(
    'submitCallReply',
    { requestNo, replies: replies.map(({ id, text }) => ({ caseId: id, reply: text })), ...file },
    addsTo(async () => (await detailsOf(requestNo)).irregularities, { reply: replies[0]?.text }),
  )

export const downloadCallForExpPrint = (requestNo: Id) => savePrint('downloadCallForExpPrint', requestNo)
