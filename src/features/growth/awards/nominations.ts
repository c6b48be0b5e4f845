import { joinNames } from '#base/lines'
import { isSameId } from '#server/read'
import type { Award, AwardApprover, AwardMember, AwardNominee } from './awards.server'

/** A nominated person, or a team with the fields of its first member. */
export type AwardNomination = AwardNominee & { teamMembers?: AwardNominee[] }

export const memberName = ({ firstName, lastName }: AwardMember) => joinNames(firstName, lastName)

/** The first of each kind, in their order. */
export const oneOfEach = <T>(rows: T[], kindOf: (row: T) => unknown) =>
  rows.filter((row, index) => rows.findIndex(other => kindOf(other) === kindOf(row)) === index)

/** The teams by their ids; whoever is in none is left out. */
export const groupTeamAndTeamMemberById = <T extends Pick<AwardMember, 'nominationTeamId'>>(rows: T[]) =>
  oneOfEach(rows, row => row.nominationTeamId)
    .filter(row => row.nominationTeamId)
    .sort((one, other) => Number(one.nominationTeamId) - Number(other.nominationTeamId))
    .map(row => ({
      ...row,
      teamMembers: rows.filter(other => isSameId(other.nominationTeamId, row.nominationTeamId)),
    }))

/** An award's nominations among these records. */
export function nominationsOf({ badgeId, isMyTeam }: Award, rows: AwardNominee[]): AwardNomination[] {
  const own = rows.filter(row => isSameId(row.badgeId, badgeId))
  return isMyTeam ? groupTeamAndTeamMemberById(own) : own
}

export const nominationName = (one: AwardNomination) => (one.teamMembers ? one.teamName : memberName(one))

/** "Approved" has passed the last level. */
export const isIn = (
  { statusCode }: Pick<AwardNominee, 'statusCode'>,
  state: 'Approved' | 'Rejected' | 'Finalized',
) => statusCode.toLowerCase() === state.toLowerCase()

const isDecided = (one: AwardNominee) =>
  isIn(one, 'Approved') || isIn(one, 'Rejected') || isIn(one, 'Finalized')

const isStalled = ({ isNoVote, isTie, isHold }: AwardNominee) => isNoVote || isTie || isHold

/** The jury can't settle it: HR says yes or no. */
export const waitsForHR = (one: AwardNominee) => isStalled(one) && !isDecided(one)

export const waitsForJury = (one: AwardNominee) => !isStalled(one) && !isDecided(one)

/** Something is finalised, and so is all that isn't rejected. */
export function checkPublishPossible(rows: Pick<AwardNominee, 'statusCode'>[]) {
  const standing = rows.filter(row => !isIn(row, 'Rejected'))
  return standing.length > 0 && standing.every(row => isIn(row, 'Finalized'))
}

/** A nominator sees one approver of each jury panel. */
export const breadcrumbsOf = <T extends Pick<AwardApprover, 'juryPanelId'>>(
  approvers: T[],
  view: string,
  isPanelWise: boolean,
) => (view === 'nominate' && isPanelWise ? oneOfEach(approvers, one => one.juryPanelId) : approvers)
