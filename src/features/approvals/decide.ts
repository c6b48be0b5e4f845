import { loading } from '../../frame/loader'
import { confirm } from '../../frame/popups'
import { textMessages } from '../../frame/texts'
import { toastrMessage } from '../../frame/toast'
import { t } from '../../frame/translate'
import type { Asked } from '../../server/servers'
import { updateNotificationCount } from '../../session/pendingActions'
import { type Choice, type CommonApprovalRequest, mandatoryDetails, sendApproval } from './approvals.server'
import { type ApprovalRecord, isOneOf } from './record'

/** Fields of the sent decision that differ from the plain one: what the approver changed. */
export type Edits = Partial<CommonApprovalRequest>

const decisions = new EventTarget()

/** Tells of every request that was decided, wherever that happened. */
export const onDecision = (action: (record: ApprovalRecord) => void, signal: AbortSignal) =>
  decisions.addEventListener('decided', event => action((event as CustomEvent).detail), { signal })

/** Sends one decision; the lists then let go of the request. */
export async function sendDecision(
  record: ApprovalRecord,
  choice: Choice,
  remark = '',
  edits: Edits = {},
  asked?: Asked,
) {
  const { Message } = await sendApproval(
    {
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
    },
    asked,
  )
  decisions.dispatchEvent(new CustomEvent('decided', { detail: record }))
  return Message
}

const outcomes = { 1: 'The request has been approved.', 2: 'The request has been rejected.' }

/**
 * Decides on a request and tells the user. Goes on only once the server has agreed; where it refuses, the user has
 * read why.
 */
export async function decide(record: ApprovalRecord, choice: Choice, remark?: string, edits?: Edits) {
  const message = await sendDecision(record, choice, remark, edits)
  toastrMessage({ type: 'success', message: t(message || outcomes[choice]) })
  updateNotificationCount().catch(() => {})
}

interface Question {
  title?: string
  /** Whether the question has a box for a remark; on unless told otherwise. */
  remark?: boolean | 'required'
  /** What the remark starts with. */
  remarkText?: string
  edits?: Edits
}

/** Decides after a question; true once that is done, false where the user declined. */
async function askAndDecide(record: ApprovalRecord, choice: Choice, question: Question) {
  const { remark = true, edits, ...asked } = question
  const isRejection = choice === '2'
  const answer = await confirm({
    ...asked,
    remark,
    btnText: t(isRejection ? 'Reject' : 'Approve'),
    isDanger: isRejection,
  })
  if (answer) await decide(record, choice, answer.remark, edits)
  return !!answer
}

const { approveRequest, rejectRequest } = textMessages.messages

export const askAndApprove = (record: ApprovalRecord, question?: Question) =>
  askAndDecide(record, '1', { title: t(approveRequest), ...question })

export const askAndReject = (record: ApprovalRecord, question?: Question) =>
  askAndDecide(record, '2', { title: t(rejectRequest), ...question })

// Where the switches can't be read, no remark that the company wants may be skipped.
const allOn = { LeaveApproverPopup: true, LeaveApproverRemarks: true, TNAApproverRemarks: true }

/** What the company wants to be asked before an approval; undefined where it goes at once. */
export async function wantedRemark({ moduleCode }: Pick<ApprovalRecord, 'moduleCode'>) {
  if (!isOneOf(moduleCode, 'lms', 'tna')) return
  const flags = await mandatoryDetails()
    .catch(() => allOn)
    .finally(loading())
  if (isOneOf(moduleCode, 'tna')) return flags.TNAApproverRemarks || undefined
  if (flags.LeaveApproverPopup) return flags.LeaveApproverRemarks ? 'required' : true
}

/** Approves as the company wants it: at once, or after a question with a remark. */
export async function approve(record: ApprovalRecord, question: Question = {}) {
  const remark = await wantedRemark(record)
  if (remark)
    return askAndApprove(record, {
      title: t('Are you sure you want to accept the request?'),
      remark,
      ...question,
    })
  await decide(record, '1', '', question.edits)
  return true
}
