import { t } from '#base/translate'
import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { giveUp, unsentAt } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { insist } from '#server/insist'
import { type Id, isSameId } from '#server/read'
import { askRemark } from '#ui/askRemark'
import { statusIds } from '../awardInHand'
import { getApprovalAwardList } from '../awards.server'
import { type AwardNomination, nominationName } from '../nominations'
import { awardRoles } from '../roles'
import type { AwardAction } from '../rows'
import {
  type AwardDecision,
  approveRejectNominee,
  decideAsHR,
  entryKinds,
  getNomineeDetailWithComments,
} from './nomination.server'

export const toastDone = (message: string, duration = 2500) => toastAlert(t(message || 'Success'), duration)

/** Asks for a comment on a decision; a rejection needs one. */
const questionFor = (title: string, message: string, isApproval: boolean) => ({
  title,
  message,
  btnText: t(isApproval ? 'Approve' : 'Reject'),
  isDanger: !isApproval,
  remark: isApproval || ('required' as const),
  remarkLabel: t('Comment'),
  remarkLimit: 500,
})

const decisionOf = (isApproval: boolean, remark: string) => ({
  comment: remark.trim(),
  statusId: isApproval ? entryKinds.approve : entryKinds.reject,
})

export type ChosenDecision = ReturnType<typeof decisionOf>

/** Gives nothing where the user declines. `typed` is a comment that was refused before. */
export async function askForDecision(title: string, message: string, isApproval: boolean, typed?: string) {
  const answer = await confirm({ ...questionFor(title, message, isApproval), typed })
  return answer && decisionOf(isApproval, answer.remark)
}

/** The nomination as it waits for the user's vote. */
export async function awaitedVote(nomineeId: Id) {
  if (!(await awardRoles()).isApprover) return undefined
  const { approverNomineeDto } = await getApprovalAwardList(statusIds.pending)
  return approverNomineeDto.find(one => isSameId(one.nomineeId, nomineeId))
}

/** Where a comment that is written on a nomination waits, until it goes out by itself or with a decision. */
export const commentName = ({ nomineeId }: Pick<AwardNomination, 'nomineeId'>) =>
  `comment on nomination ${nomineeId}`

/** Who is nominated, and why: the lists have only the names. */
export async function nominationInWords(one: AwardNomination) {
  const details = await insist(
    () => getNomineeDetailWithComments(one.nomineeId),
    'The nomination did not load.',
  )
  return [nominationName(one), details.reason].filter(Boolean).join('\n')
}

/**
 * The two buttons of a decision, rejection first. Its question begins with the comment that waits, and tells the
 * justification unless that `isShown` already.
 */
const decisionActions =
  (send: (decision: AwardDecision) => Promise<string>, [no, yes]: [string, string]) =>
  (
    host: AnyView,
    one: AwardNomination,
    onDecided: () => unknown,
    { isShown = false } = {},
  ): [reject: AwardAction, approve: AwardAction] => {
    const decide = (isApproval: boolean) => async () => {
      const title = isApproval
        ? 'Are you sure you want to approve this nominee?'
        : 'Are you sure you want to reject this nominee?'
      const { badgeId, nomineeId } = one
      const waiting = commentName(one)
      const about = isShown ? nominationName(one) : await nominationInWords(one)
      const question = {
        ...questionFor(t(title), about, isApproval),
        remarkText: (unsentAt(waiting) as { comment: string } | undefined)?.comment,
      }
      const decideBy = async (remark: string) =>
        toastDone(await send({ badgeId, nomineeId, ...decisionOf(isApproval, remark) }))
      if (!(await askRemark(host, question, decideBy))) return
      giveUp(waiting)
      onDecided()
    }
    return [
      { label: t(no), run: decide(false), isDanger: true },
      { label: t(yes), run: decide(true) },
    ]
  }

export const voteActions = decisionActions(approveRejectNominee, ['Reject', 'Approve'])

export const hrActions = decisionActions(decideAsHR, ['No', 'Yes'])
