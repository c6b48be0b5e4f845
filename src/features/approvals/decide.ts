import { Happening } from '#base/happening'
import { whenNetworkIsBack } from '#base/networkBack'
import { Shared } from '#base/shared'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { refused } from '#server/errors'
import type { Asked } from '#server/servers'
import { updateNotificationCount } from '#session/pendingActions'
import {
  type ApprovalChoice,
  type CommonApprovalRequest,
  mandatoryDetails,
  sendApproval,
} from './approvals.server'
import { type ApprovalRecord, isOneOf } from './record'

/** Fields of the sent decision that differ from the plain one: what the approver changed. */
export type Edits = Partial<CommonApprovalRequest>

/** A request has been decided, wherever that happened. */
export const decided = new Happening<[ApprovalRecord, ApprovalChoice]>()

/** The requests have to be counted anew. */
export const countsChanged = new Happening()

/** A colleague has decided on a request, or may have: the lists that show it are outdated. */
export const outdated = new Happening()

/** The entries whose decision has been sent and not yet answered. */
export const underWay = new Shared({ ids: [] as ApprovalRecord['id'][] })

export const isBeingDecided = ({ id }: ApprovalRecord) => underWay.value.ids.includes(id)

let hasFailed = false

/** Of several decisions at once, the last answer tells. */
function tellFailures() {
  if (!hasFailed || underWay.value.ids.length) return
  hasFailed = false
  if (navigator.onLine) outdated.tell()
  else whenNetworkIsBack(() => outdated.tell())
}

/** Nothing else is sent for the request meanwhile: its dialog may be gone, and its card in reach again. */
async function alone<T>(record: ApprovalRecord, send: () => Promise<T>) {
  if (isBeingDecided(record)) throw refused('Your decision is being sent.')
  underWay.set({ ids: [...underWay.value.ids, record.id] })
  try {
    return await send()
  } catch (error) {
    hasFailed = true
    throw error
  } finally {
    underWay.set({ ids: underWay.value.ids.filter(id => id !== record.id) })
    tellFailures()
  }
}

/** To be called once after one or more decisions: everything that counts requests does so anew. */
export function recount() {
  countsChanged.tell()
  updateNotificationCount().catch(() => {})
}

declare global {
  interface SessionVars {
    /** What was written with decisions that didn't go through: the next question begins with it. */
    decisionRemarks: Record<string, string | undefined>
  }
}

const remarkName = (choice: ApprovalChoice, { id }: ApprovalRecord) => `${choice} ${id}`

/** What was written with the last decision on these, where it was the same and didn't go through. */
export function keptRemark(choice: ApprovalChoice, records: ApprovalRecord[]) {
  const [remark, ...others] = new Set(
    records.map(record => sessionVars.decisionRemarks?.[remarkName(choice, record)]),
  )
  return others.length ? undefined : remark
}

/** Sends one decision; the lists then let go of the request. */
export async function sendDecision(
  record: ApprovalRecord,
  choice: ApprovalChoice,
  remark = '',
  edits: Edits = {},
  asked?: Asked,
) {
  const request: CommonApprovalRequest = {
    ApprovalStatus: choice,
    ModuleCode: record.moduleCode,
    EmployeeCode: record.employeeCode,
    SubModuleCode: record.subModuleCode,
    ID: record.id,
    MgrIn: '',
    MgrOut: '',
    Remark: remark,
    RequestID: record.requestId,
    XMLVariable1: '',
    ShiftId: '',
    RoundTime: '',
    ...edits,
  }
  sessionVars.decisionRemarks ??= {}
  const remarks = sessionVars.decisionRemarks
  remarks[remarkName(choice, record)] = remark
  const message = await sendDecisionBy(() => sendApproval(record, request, asked), record, choice)
  delete remarks[remarkName(choice, record)]
  return message
}

/** The same by a request of the feature's own, which gives the server's message. */
export async function sendDecisionBy(
  send: () => Promise<string>,
  record: ApprovalRecord,
  choice: ApprovalChoice,
) {
  const message = await alone(record, send)
  decided.tell(record, choice)
  return message
}

const outcomes: Record<ApprovalChoice, string> = {
  1: 'The request has been approved.',
  2: 'The request has been rejected.',
  '-1': 'The request has been returned.',
}

/** Says whose request it was: the next one may be open by now. One for a new employee tells whom it is about. */
function tellOutcome(message: string, record: ApprovalRecord, choice: ApprovalChoice) {
  const title = (isOneOf(record.moduleCode, 'ec') && record.requestDescription) || record.name
  toastrMessage({ type: 'success', title, message: t(message || outcomes[choice]) })
  recount()
}

/**
 * Decides on a request and tells the user. Goes on only once the server has agreed; where it refuses, the user has
 * read why.
 */
export async function decide(
  record: ApprovalRecord,
  choice: ApprovalChoice,
  remark?: string,
  edits?: Edits,
  asked?: Asked,
) {
  tellOutcome(await sendDecision(record, choice, remark, edits, asked), record, choice)
}

/** The same by a request of the feature's own, which gives the server's message. */
export async function decideBy(send: () => Promise<string>, record: ApprovalRecord, choice: ApprovalChoice) {
  tellOutcome(await sendDecisionBy(send, record, choice), record, choice)
}

interface Question {
  title?: string
  message?: string
  /** Whether the question has a box for a remark; on unless told otherwise. Who is refused reads why. */
  remark?: boolean | 'required'
  remarkLabel?: string
  /** What the remark starts with. */
  remarkText?: string
  edits?: Edits
  asked?: Asked
}

/** Who asked reads it beside the decision. */
export const reasonFor = (...records: ApprovalRecord[]) =>
  records.length > 1
    ? t('Reason, for everybody who asked')
    : t('Reason, for {name}', { name: records[0]!.name || records[0]!.employeeCode })

/** Decides after a question; true once that is done, false where the user declined. */
async function askAndDecide(record: ApprovalRecord, choice: ApprovalChoice, question: Question) {
  const isRejection = choice === '2'
  const { remark = isRejection ? 'required' : true, edits, asked, ...texts } = question
  const answer = await confirm({
    remarkText: keptRemark(choice, [record]),
    remarkLabel: isRejection ? reasonFor(record) : undefined,
    ...texts,
    remark,
    about: `${record.moduleCode} ${record.id}`,
    btnText: t(isRejection ? 'Reject' : 'Approve'),
    isDanger: isRejection,
  })
  if (!answer) return false
  await decide(record, choice, answer.remark, edits, asked)
  return true
}

const { approveRequest, rejectRequest } = textMessages.messages

export const askAndApprove = (record: ApprovalRecord, question?: Question) =>
  askAndDecide(record, '1', { title: t(approveRequest), ...question })

export const askAndReject = (record: ApprovalRecord, question?: Question) =>
  askAndDecide(record, '2', { title: t(rejectRequest), ...question })

// Where the switches can't be read, no remark that the company wants may be skipped.
const allOn = { LeaveApproverPopup: true, LeaveApproverRemarks: true, TNAApproverRemarks: true }

/** Whether the company wants a remark with the approval of these; undefined where not even a question. */
export async function wantedRemark(records: ApprovalRecord[]): Promise<Question['remark']> {
  const isAbout = (module: string) => records.some(({ moduleCode }) => isOneOf(moduleCode, module))
  if (!isAbout('lms') && !isAbout('tna')) return
  const flags = await mandatoryDetails()
    .catch(() => allOn)
    .finally(loading())
  if (isAbout('lms') && flags.LeaveApproverPopup && flags.LeaveApproverRemarks) return 'required'
  return (
    (isAbout('lms') && flags.LeaveApproverPopup) || (isAbout('tna') && flags.TNAApproverRemarks) || undefined
  )
}

/** Approves as the company wants it: at once, or after a question with a remark. */
export async function approve(record: ApprovalRecord, question: Question = {}) {
  const remark = await wantedRemark([record])
  if (remark)
    return askAndApprove(record, {
      title: t('Are you sure you want to accept the request?'),
      remark,
      ...question,
    })
  await decide(record, '1', '', question.edits, question.asked)
  return true
}
