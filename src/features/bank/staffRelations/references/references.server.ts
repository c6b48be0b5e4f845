/*
 * Describes the server's records of references and sends the requests about them. Lists and
 * details go through `read`, which turns a "No Record found" into an undefined passed to the
 * reader; the readers marked `optional` let that through as a result. Changes go through
 * `sendStaffChange`, and the two that act on an existing reference also pass a way to read its
 * details again, so that a change can be looked for there.
 */
import type { Day } from '#base/days'
import { sessionVars } from '#base/vars'
import {
  type Id,
  id,
  inside,
  list,
  named,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
} from '#server/read'
import { serverDay } from '#server/readDates'
import { addsTo } from '#server/servers'
import { person } from '../shownRecord'
import { read, sendStaffChange, serverMoment, staffPageSize, telling } from '../staffService'
import type { CaseQuestion } from '../subItem'

const masterData = record({
  reportAppList: list(record({ appReportID: number })),
  purposeMasterList: rowsWith(
    'value',
    record({ value: named('purposeID', id), label: named('purposeName', text) }),
  ),
})

declare global {
  interface SessionVars {
    referenceMasterData: Read<typeof masterData>
  }
}

/** Kept for the login once there is a record. */
export async function getReferenceMasterData() {
  // Undefined isn't kept by `??=`, so after "No Record found" the next call asks again, and so it
  // does after a failure. Calls made before the first answer arrives each send their own request.
  sessionVars.referenceMasterData ??= await read('getReferenceMasterData', undefined, optional(masterData))
  return sessionVars.referenceMasterData
}

const referenceRow = record({
  requestNo: id,
  ...person,
  purposeName: text,
  referenceDate: serverDay,
  createdDate: serverMoment,
  status: text,
})

export type ReferenceRow = Read<typeof referenceRow>

/**
 * The two lists hold the same rows but arrive under different keys, `response` and `responseData`;
 * hence two readers.
 */
const rows = inside('response', list(referenceRow))
const pendingRows = inside('responseData', list(referenceRow))

/**
 * `PageSize` has to stay the size that the list's paging counts with, and both take it from
 * `staffPageSize`. The question's `choice` isn't sent.
 */
const queryOf = ({ page, text }: CaseQuestion) => ({
  PageSize: staffPageSize,
  PageNumber: page,
  SearchFilter: text,
})

export const getHREmpReferenceList = (question: CaseQuestion) =>
  read('getHREmpReferenceList', queryOf(question), rows)

export const getEmpReferencePendingResponse = (question: CaseQuestion) =>
  read('getEmpReferencePendingResponse', queryOf(question), pendingRows)

/**
 * `response` keeps '' apart from undefined: '' says that nobody has answered, undefined that the
 * server left it open. The popup's `turn` and `submitReply` both rely on this difference.
 */
const reference = record({
  description: text,
  initiatorName: text,
  /** Missing where the server doesn't say whether there is one. */
  response: (value: unknown) => (value === undefined ? undefined : text(value)),
  responseDate: serverMoment,
  finalAction: text,
  actionDate: serverDay,
  remark: text,
})

export type Reference = Read<typeof reference>

export const getEmpReferenceDetails = (RequestNo: Id) =>
  read('getEmpReferenceDetails', { RequestNo }, reference)

const employee = record(person)

export type ReferredEmployee = Read<typeof employee>

/**
 * A number that the server has no record for gives undefined instead of an error, so callers must
 * handle that.
 */
export const getEmpDetailsForRefAndRep = (PFIndexNo: string) =>
  read('getEmpDetailsForRefAndRep', { PFIndexNo }, optional(employee))

interface NewReference {
  employeeCode: string
  referenceDate: Day
  purposeID: Id
  otherPurpose: string
  description: string
}

export const submitHRRequest = (request: NewReference) => sendStaffChange('submitHRReferenceRequest', request)

/**
 * Details without a `response` can't show whether the reply was stored, so `telling` aborts on
 * them. An empty response passes, as it does tell something.
 */
export const submitReply = (requestNo: Id, response: string) =>
  sendStaffChange(
    'submitReferenceResponse',
    { requestNo, response },
    addsTo(() => telling(getEmpReferenceDetails(requestNo), details => details.response !== undefined), {
      response,
    }),
  )

/**
 * Only `data.message` is told on a refusal. Where that is empty the user reads "Error while
 * submitting data", even if the reply has a `message` of its own.
 */
export const submitFinalAction = (
  requestNo: Id,
  { remark, ...action }: { finalAction: string; actionDate: Day; remark: string },
) =>
  sendStaffChange(
    'submitReferenceFinalAction',
    { requestNo, ...action, remark },
    { refused: ['data.message'], ...addsTo(() => getEmpReferenceDetails(requestNo), { remark }) },
  )
