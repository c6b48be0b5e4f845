import { textMessages } from '#base/texts'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import {
  type Edits,
  keptRemark,
  reasonFor,
  recount,
  sendDecision,
  sendDecisionBy,
} from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { confirm, tell, tellError } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { t } from '#frame/view'
import { aborted, somethingWrong } from '#server/errors'
import { type AllowanceDecision, callApproveApi, type DecisionKey } from './decisions.server'

const { messages, messageTitle } = textMessages

const words: Record<ApprovalChoice, { question: string; verb: string; done: string }> = {
  1: { question: messages.approveRequest, verb: 'Approve', done: 'Successfully approved' },
  2: { question: messages.rejectRequest, verb: 'Reject', done: 'Rejected' },
  '-1': { question: 'Are you sure you want to return the request?', verb: 'Return', done: 'Returned' },
}

/** Says why nothing is decided. */
export async function refuse(message: string, title: string = messageTitle.errorTitle) {
  await tell(message, title)
  return false
}

const tellDone = ({ name }: ApprovalRecord, choice: ApprovalChoice) =>
  toastrMessage({ type: 'success', title: name, message: t(words[choice].done) })

/** The claimant is to correct it. */
const mayReturnUnexplained = () =>
  confirm({
    title: t('Return it without a reason?'),
    message: t('Nobody would be told what to correct.'),
    btnText: t('Return'),
    cancelText: t('Add reason'),
  })

/**
 * Decides on a claim's lines by the inbox's own request, after a question. False where the user declines. A refusal takes
 * the lines' remarks along as one on the whole claim: the claimant's list shows no other.
 */
export async function processRequest(
  record: ApprovalRecord,
  choice: ApprovalChoice,
  edits: Edits,
  lineRemarks: string[],
) {
  const { question, verb } = words[choice]
  const given = new Set(lineRemarks.map(remark => remark.trim()).filter(Boolean))
  const answer = await confirm({
    title: t(question),
    btnText: t(verb),
    isDanger: choice === '2',
    remark: choice !== '1',
    remarkLabel: reasonFor(record),
    remarkText: keptRemark(choice, [record]) || [...given].join(', '),
    about: `${record.moduleCode} ${record.id}`,
  })
  if (!answer) return false
  if (choice === '-1' && !answer.remark.trim() && !(await mayReturnUnexplained()))
    return processRequest(record, choice, edits, lineRemarks)
  await sendDecision(record, choice, answer.remark, edits)
  recount()
  tellDone(record, choice)
  return true
}

/** Decides by a service of the claim's own kind. Goes on only once that has agreed. */
export async function decideAt(
  key: DecisionKey,
  record: ApprovalRecord,
  choice: ApprovalChoice,
  decision: object,
) {
  const send = async () => {
    const outcome = await callApproveApi(key, record, choice, decision)
    if (outcome.isSaved) return outcome.message
    await tellError(outcome.message || somethingWrong)
    throw aborted()
  }
  const message = await sendDecisionBy(send, record, choice)
  recount()
  if (message) tellError(message)
  else tellDone(record, choice)
  return true
}

export const decideAllowance = (
  record: ApprovalRecord,
  choice: ApprovalChoice,
  decision: AllowanceDecision,
) => decideAt('ClaimApproval_V2', record, choice, decision)
