/*
 * Reads a nomination's details, comments, jurors and votes, and posts what jurors and HR decide.
 * Each reply passes through a record that names the fields and their kinds, and the exported types
 * are derived from those records, so a changed field changes both. Votes, HR decisions and plain
 * comments share the `AwardDecision` shape and differ by `statusId`.
 */
import { getEmployeeCode } from '#base/identity'
import { count, type Id, list, named, number, type Read, record, rowsWith, text } from '#server/read'
import { momentOrDay } from '#server/readDates'
import { addsTo, harmless, microService } from '#server/servers'
import { approverFields, approverName, nominees, postToAwards, quietly, readList } from '../awards.server'

/** What an entry on a nomination says. */
export const entryKinds = { comment: 0, approve: 1, reject: 2 }

const comment = record({
  approverEmpCode: text,
  approverName,
  levelNo: count,
  statusId: count,
  comment: text,
  createdDate: momentOrDay('YYYY-MM-DD'),
})
export type AwardComment = Read<typeof comment>

/**
 * The comments come under one of two names and are read into the single field `comments`.
 */
const details = record({
  nominees,
  reason: text,
  supportingDataURl: list(text),
  comments: named(['commentsOnNominee', 'commentsOnTeamNominee'], list(comment)),
})
export type AwardDetails = Read<typeof details>

export const getNomineeDetailWithComments = (NomineeId: Id) =>
  microService.get('rnrGetNomineeDetailsApi', { NomineeId }, details, quietly)

const statuses = rowsWith('statusId', record({ statusId: number, statusDescription: text }))

export const getRnrStatusList = () => microService.get('rnrGetStatusListApi', undefined, statuses, quietly)

const votes = record({ levelNo: count, yesVoteCount: count, noVoteCount: count, notVotedCount: count })
export type Votes = Read<typeof votes>

/**
 * Asks with level 0 and gets a list with a row for each level; `votesToDraw` then picks one level
 * or adds them up.
 */
export const getJuryMembersVotes = (NomineeId: Id) =>
  readList('rnrGetJuryPanelEvaluationGraphApi', { NomineeId, LevelNo: 0 }, list(votes))

/**
 * The request and the pager in the jurors' view both use it, so they agree on how long a full page
 * is.
 */
export const rnrJurypageSize = 10

const juryMembers = rowsWith('approverEmpCode', record({ ...approverFields, statusId: count }))
export type JuryMember = Read<typeof juryMembers>[number]

export const getJuryMembers = (NomineeId: Id, LevelNo: number, PageIndex: number) =>
  readList(
    'rnrGetJuryPanelMemberApi',
    { NomineeId, LevelNo, PageIndex, PageSize: rnrJurypageSize },
    juryMembers,
  )

export interface AwardDecision {
  badgeId: Id
  nomineeId: Id
  comment: string
  /**
   * One of `entryKinds`: 0 posts a mere comment, 1 approves, 2 rejects.
   */
  statusId: number
}

/**
 * Loads the whole details for the comments alone. `approveRejectNominee` hands it to `addsTo` for
 * plain comments only; votes take the `harmless` path.
 */
const comments = async (NomineeId: Id) => (await getNomineeDetailWithComments(NomineeId)).comments

/** A juror's vote or comment. */
export const approveRejectNominee = (decision: AwardDecision) =>
  postToAwards(
    'rnrApproveRejectNomineesApi',
    decision,
    decision.statusId === entryKinds.comment
      ? addsTo(() => comments(decision.nomineeId), {
          comment: decision.comment,
          approverEmpCode: getEmployeeCode(),
          statusId: entryKinds.comment,
        })
      : harmless,
  )

/** HR's word, which counts in the jury's place. */
export const decideAsHR = (decision: AwardDecision, quiet = false) =>
  postToAwards('rnrHRDecisionApi', decision, { quiet, ...harmless })
