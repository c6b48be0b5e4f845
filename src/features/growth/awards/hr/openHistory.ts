import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { type Id, isSameId } from '#server/read'
import { reasonIn } from '#server/reason'
import type { Award } from '../awards.server'
import { awardRoles } from '../roles'
import { type ApprovalStatus, askForAwardHistory, getAwardHistoryByBageId, type History } from './hr.server'

export type HistoryTab = 'nomination' | 'approval' | 'finalized'

declare global {
  interface SessionVars {
    /** Only on the way to its page. */
    rnrAwardHistory: History & { badgeId: Id }
    rnrCurrentHistoryTab: HistoryTab
    rnrHistoryApprovalStatus: ApprovalStatus
  }
}

/** Goes to the history of the award in hand, where it has one. HR can finalize and publish an open one, whichever way they came. */
export async function openHistory({ badgeId }: Award, signal: AbortSignal) {
  const { data, message } = await askForAwardHistory(badgeId, signal)
  sessionVars.rnrAwardHistory = data && { ...data, badgeId }
  if (data) {
    if (!data.isPublished && (await awardRoles()).isHR)
      sessionVars.rnrNomination = { ...sessionVars.rnrNomination!, view: 'hr' }
    sessionVars.rnrCurrentHistoryTab = 'nomination'
    navigate('rnrAwardHistoryRoute')
  } else if (reasonIn(message)) await tell(message, textMessages.messageTitle.noDataFetch)
}

/** The history that was just fetched, once; after that the server's. */
export async function historyOf({ badgeId }: Award): Promise<History> {
  const fetched = sessionVars.rnrAwardHistory
  delete sessionVars.rnrAwardHistory
  return fetched && isSameId(fetched.badgeId, badgeId) ? fetched : getAwardHistoryByBageId(badgeId)
}
