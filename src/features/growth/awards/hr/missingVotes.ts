/*
 * Works out which jurors still owe a vote on the nominations that wait for the jury, with one
 * entry for each pair of juror and nomination.
 */
import type { Award, AwardApprover, AwardNominee } from '../awards.server'
import { getAllJuryMembers } from '../nomination/nomination.server'
import { isVote } from '../nomination/rules'
import { type AwardNomination, nominationName, nominationsOf, oneOfEach, waitsForJury } from '../nominations'

/** A juror may sit on several levels. */
export const rowKey = ({ approverEmpCode, levelNo }: AwardApprover) => `${levelNo}/${approverEmpCode}`

/**
 * Only the pending level counts: with level 1 pending, 1/A voted, and 1/B and 2/C not, just 1/B is
 * given. Without a pending level the jurors of all fetched levels count.
 */
async function missingFor({ isPanelWise }: Award, one: AwardNomination) {
  const { nomineeId, pendingLevelNo } = one
  const jurors = await getAllJuryMembers(nomineeId, isPanelWise ? pendingLevelNo : 0)
  return oneOfEach(jurors, rowKey)
    .filter(juror => !isVote(juror) && (!pendingLevelNo || juror.levelNo === pendingLevelNo))
    .map(juror => ({ juror: rowKey(juror), name: nominationName(one) }))
}

/** Who has yet to vote, and on whom. */
export async function missingVotes(award: Award, nominees: AwardNominee[]) {
  const waiting = nominationsOf(award, nominees).filter(waitsForJury)
  return (await Promise.all(waiting.map(one => missingFor(award, one)))).flat()
}
