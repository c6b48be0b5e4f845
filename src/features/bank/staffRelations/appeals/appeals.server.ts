/*
 * Reads appeals from the staff service and sends changes to it. Each record describes an answer
 * once, for reading it and for its type. A change also says how to tell that it has arrived when
 * its answer is lost: it names a list and the fields of the entry that should appear there, or is
 * marked harmless where no such entry is to be looked for.
 */
import type { Day } from '#base/days'
import { onceALogin } from '#base/once'
import {
  type Id,
  id,
  idOrZero,
  inside,
  known,
  list,
  map,
  named,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { serverDay } from '#server/readDates'
import { needed } from '#server/reason'
import { addsTo, harmless } from '#server/servers'
import { type SentFile, storedFile } from '../caseFile'
import { person, shownRecord } from '../shownRecord'
import { master, read, savePrint, sendStaffChange, serverMoment, staffPageSize } from '../staffService'
import { type CaseQuestion, searched } from '../subItem'
import { appealStatuses } from './appealRules'

export const getTabConfigForAppealReview = onceALogin(() =>
  read(
    'getTabConfigForAppealReview',
    undefined,
    record({ lho: yes, da: yes, cc: yes, closed: yes, admin: yes }),
  ),
)

/**
 * The service's own spelling of a field stays inside the call to named; the rest of the code sees
 * caseId.
 */
const appealRow = record({
  requestId: id,
  status: known(...Object.values(appealStatuses)),
  submittingappealreview: text,
  caseId: named('casE_ID', text),
  ...person,
  createdDate: serverMoment,
  /** The circle that an LHO has sent it to. */
  divertedTo: text,
})

export type AppealRow = Read<typeof appealRow>

export type AppealListKey =
  'getAppealReviewRequestList' | 'getViewAppealReviewRequestList' | 'getAppealAndReview'

/**
 * Without a chosen office the field is undefined rather than an empty string.
 */
export const getAppeals = (key: AppealListKey, { page, text, choice }: CaseQuestion) =>
  read(
    key,
    { PageNumber: page, PageSize: staffPageSize, Search: searched(text), Office: choice || undefined },
    inside('appealAndReview', list(appealRow)),
  )

const appellant = shownRecord({
  ...person,
  personalEmail: text,
  dateOfLastProm: serverDay,
})

export type Appellant = Read<typeof appellant>

/**
 * Turns the rows into plain case numbers.
 */
const caseIds = map(rowsWith('caseid', record({ caseid: text })), rows => rows.map(({ caseid }) => caseid))

/** Of the user, whoever's request is open. */
export const getEmployeeDetails = () =>
  read('getEmployeeDetailsForAppealReview', undefined, record({ empList: appellant, caseIdList: caseIds }))

/**
 * Whatever isn't 'Appeal' gets the review list.
 */
export const getAppealOrReviewCaseIds = (kind: string) =>
  read(kind === 'Appeal' ? 'getAppealCaseIdList' : 'getReviewCaseIdList', undefined, caseIds)

/**
 * The keys are the service's own field names, so their odd capitals must stay.
 */
const caseDetails = shownRecord({
  chargesheeT_DT: serverDay,
  dT_RP_CSO_SIL: serverDay,
  createD_ON: serverDay,
  dT_PENALITY: serverDay,
  dT_RECEIPT: serverDay,
})

export type CaseDetails = Read<typeof caseDetails>

export const getCaseDetailsById = (caseid: string) => read('getCaseDetails', { caseid }, caseDetails)

/** A list to choose from, whose entries have only a name. */
const namesIn = <Name extends string>(name: Name) =>
  rowsWith('value', record({ value: named(name, text), label: named(name, text) }))

export const getRuleRegulationList = () =>
  read('getRuleRegulation67Api', undefined, namesIn('ruleRegulation67'), needed)

export const getCircleForAppealReview = master(
  'getAppealReviewCircleApi',
  { Type: 'Diverting Circle' },
  namesIn('circleName'),
)

/**
 * A missing day becomes an empty string, which the date fields and the check for blank rows take
 * as unfilled.
 */
const dayOrEmpty = map(serverDay, day => day ?? '')

const tenure = record({
  tenureId: idOrZero,
  scale: text,
  branch: text,
  fromDate: dayOrEmpty,
  toDate: dayOrEmpty,
})

export type Tenure = Read<typeof tenure>

/**
 * The days that the appellant edits are read as empty when missing, because they go straight into
 * the form. Those of the decision are only shown here and may stay undefined or null.
 */
const appeal = record({
  kind: named('submittingappealreview', text),
  caseId: named('casE_ID', text),
  isDiverting: yes,
  empList: appellant,
  tenures: list(tenure),
  isSuspended: text,
  suspensionDate: dayOrEmpty,
  revocationDate: dayOrEmpty,
  grounds: text,
  attachment: storedFile,
  rejectRemark: text,
  officeSteps: list(record({ office: text, status: text, circle: text, remark: text, date: serverMoment })),
  appellateAuthority: text,
  appealPenaltyRule: text,
  appellantDate: serverDay,
  reviewAuthority: text,
  reviewPenaltyRule: text,
  receiptReviewDate: serverDay,
  reviewAppellantDate: serverDay,
  receiptAppellantDate: serverDay,
})

export type Appeal = Read<typeof appeal>

export const getAppealReviewDetails = (RequestId: Id) => read('getAppealReviewDetails', { RequestId }, appeal)

/**
 * Uses the names the service expects, which differ from those of the appeal as read.
 */
export interface WrittenAppeal extends SentFile {
  submittingappealreview: string
  casE_ID: string
  tenures: Tenure[]
  isSuspended: string
  suspensionDate: Day
  revocationDate: Day
  grounds: string
}

/** A new one stands among the user's own; a saved one is known by the last tenure that it didn't have before. */
function savedAppeal(requestId: Id | undefined, written: WrittenAppeal) {
  const { tenures, casE_ID: caseId, submittingappealreview } = written
  // A tenure with the id 0 is new. With one stored tenure in Pune and a new one in Satara, this
  // finds Satara.
  const added = tenures.findLast(({ tenureId }) => !tenureId)
  // Looks at the first page of the user's own requests, with no search.
  const own = () => getAppeals('getAppealReviewRequestList', { page: 1, text: '', choice: '' })
  if (!requestId) return addsTo(own, { caseId, submittingappealreview })
  // No tenure is new, so there is no added entry by which to recognise the saving.
  if (!added) return harmless
  const { branch, fromDate, toDate } = added
  return addsTo(async () => (await getAppealReviewDetails(requestId)).tenures, { branch, fromDate, toDate })
}

/**
 * A new request is sent with the id 0. The written fields are spread last.
 */
export const saveAppealReview = (requestId: Id | undefined, written: WrittenAppeal, isDraft: boolean) =>
  sendStaffChange(
    'saveAppealReviewRequest',
    { requestId: requestId || 0, isDraft, ...written },
    { done: 'data', ...savedAppeal(requestId, written) },
  )

export const deleteTenureById = (id: Id) =>
  sendStaffChange(
    'deleteTenureAppellantApi',
    { id },
    { doneText: 'Data deleted successfully', refusedText: 'Error while deleting data', ...harmless },
  )

/**
 * The remark of a rejection stands in a field of its own, so it is added as one more step. One
 * search then serves both forwarding and rejecting.
 */
async function stepsOf(requestNo: Id) {
  const { officeSteps, rejectRemark: remark } = await getAppealReviewDetails(requestNo)
  return [...officeSteps, { status: appealStatuses.rejected, remark }]
}

export function forwardAppealReviewRequest(requestNo: Id, step: Record<string, string>) {
  // The remark to look for is the rejection's if there is one, else the ordinary one, else empty.
  // Forwarding with the remark 'Seen' looks for 'Seen'; a rejection looks for its rejectRemark.
  const { status, remark = '', rejectRemark = remark } = step
  return sendStaffChange(
    'forwardAppealReviewRequest',
    { requestNo, ...step },
    { refused: ['data.message'], ...addsTo(() => stepsOf(requestNo), { status, remark: rejectRemark }) },
  )
}

/**
 * A rejection is a forwarding whose status is the rejected one.
 */
export const rejectRequest = (requestNo: Id, rejectRemark: string) =>
  forwardAppealReviewRequest(requestNo, { rejectRemark, status: appealStatuses.rejected })

/**
 * The request 12 is saved under the name appeal_review_12.
 */
export const downloadReport = (requestId: Id) =>
  savePrint('downloadAppealReviewReport', requestId, `appeal_review_${requestId}`)
