import type { AwardView } from '../awardInHand'
import { type AwardComment, entryKinds, type Votes } from './nomination.server'

/** Who looks at a nomination of which kind of award. */
export interface Viewer {
  view: AwardView
  isMyTeam: boolean
  isPanelWise: boolean
  levelNo: number
  /** Which of the approver's lists led to it. */
  statusId: number
}

type Entry = Pick<AwardComment, 'approverEmpCode' | 'statusId' | 'levelNo'>

export const isVoteAt = (levelNo: number, entry: Entry) =>
  entry.statusId !== entryKinds.comment && entry.levelNo === levelNo

/** `code` is in lower case. */
export const hasVoted = (entries: Entry[], code: string, levelNo: number) =>
  entries.some(entry => entry.approverEmpCode.toLowerCase() === code && isVoteAt(levelNo, entry))

/** The lists in which a juror who has voted may still comment. */
const commentsAfterVote = {
  person: { plain: [1, 2, 3], panelWise: [2] },
  team: { plain: [] as number[], panelWise: [1, 2] },
}

/** What a nomination's page offers. */
export function partsFor({ view, isMyTeam, isPanelWise, statusId }: Viewer, isVoted: boolean) {
  if (view !== 'approve') return { votes: view === 'hr', commentBox: view === 'hr' }
  const lists = commentsAfterVote[isMyTeam ? 'team' : 'person'][isPanelWise ? 'panelWise' : 'plain']
  return {
    votes: isVoted || !isPanelWise,
    commentBox: !isVoted || lists.includes(statusId),
  }
}

/** Yes, no and not voted: a panel's own level, else the sums of all levels. Nothing where there is nothing to draw. */
export function votesToDraw(levels: Votes[], { view, isPanelWise, levelNo }: Viewer) {
  const isOfPanel = view === 'approve' && isPanelWise
  const counted = isOfPanel ? levels.filter(level => level.levelNo === levelNo).slice(0, 1) : levels
  const sums = (['yesVoteCount', 'noVoteCount', 'notVotedCount'] as const).map(name =>
    counted.reduce((sum, level) => sum + level[name], 0),
  )
  return (isOfPanel ? counted.length : sums.some(Boolean)) ? sums : undefined
}
