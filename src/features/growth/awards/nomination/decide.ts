import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { t } from '#frame/translate'
import { type Nomination, nominationName } from '../nominations'
import type { Action } from '../rows'
import { approveRejectNominee, type Decision, decideAsHR, decisions } from './nomination.server'

export const tellDone = (message: string, duration = 2500) => toastAlert(t(message || 'Success'), duration)

/** Asks for a comment on a decision; a rejection needs one. Gives nothing where the user declines. */
export async function askForDecision(title: string, message: string, isApproval: boolean) {
  const answer = await confirm({
    title,
    message,
    btnText: t(isApproval ? 'Approve' : 'Reject'),
    isDanger: !isApproval,
    remark: isApproval || 'required',
    remarkLabel: t('Comment'),
    remarkLimit: 500,
  })
  return (
    answer && { comment: answer.remark.trim(), statusId: isApproval ? decisions.approve : decisions.reject }
  )
}

/** The two buttons of a decision, rejection first. */
const decisionActions =
  (send: (decision: Decision) => Promise<string>, [no, yes]: [string, string]) =>
  (one: Nomination, onDecided: () => unknown): [reject: Action, approve: Action] => {
    const decide = (isApproval: boolean) => async () => {
      const question = isApproval
        ? 'Are you sure you want to approve this nominee?'
        : 'Are you sure you want to reject this nominee?'
      const decision = await askForDecision(t(question), nominationName(one), isApproval)
      if (!decision) return
      tellDone(await send({ badgeId: one.badgeId, nomineeId: one.nomineeId, ...decision }))
      onDecided()
    }
    return [
      { label: t(no), run: decide(false), isDanger: true },
      { label: t(yes), run: decide(true) },
    ]
  }

export const voteActions = decisionActions(approveRejectNominee, ['Reject', 'Approve'])

export const hrActions = decisionActions(decideAsHR, ['No', 'Yes'])
