import type { Day } from '#base/days'
import { refuse } from '#suite/suite'

export interface Team {
  id: number
  name: string
  owner: string
  members: string[]
}

export interface Remark {
  by: string
  level: number
  /** 0 a comment, 1 yes, 2 no */
  statusId: number
  text: string
  time: number
  /** HR's word is no vote of the jury. */
  isOfHR?: boolean
}

export interface Nomination {
  id: number
  nominator: string
  members: string[]
  team?: Team
  reason: string | null
  attached: string[]
  /** The level that it waits at, or that it ended at. */
  level: number
  /** "Approved" has passed the last level. */
  state: 'Pending' | 'Approved' | 'Rejected' | 'Finalized'
  /** Why the jury can't settle it. */
  stall?: 'tie' | 'hold' | 'noVote'
  remarks: Remark[]
}

export interface Cycle {
  id: number
  start: Day | null
  end: Day
  isPublished: boolean
  nominations: Nomination[]
}

export interface Award {
  id: number
  name: string | null
  description: string | null
  frequencyId: number
  isForTeams: boolean
  isPanelWise: boolean
  isModerated: boolean
  /** The jury of each level. */
  juries: string[][]
  /** The latest first. */
  cycles: Cycle[]
}

/** One nomination of an award. */
export interface Case {
  award: Award
  nomination: Nomination
}

export const [comment, yes, no] = [0, 1, 2]

/** Every other juror says yes as soon as a nomination comes, so that each journey can be finished. */
const votingByHand = ['E1001', 'E1002', 'E1012', 'M1001', 'H1001']

export const isOpen = ({ cycles }: Award) => !cycles[0]!.isPublished

const juryAt = ({ juries }: Award, level: number) => juries[level - 1] ?? []

export const votesOf = ({ remarks }: Nomination) =>
  remarks.filter(({ statusId, isOfHR }) => statusId !== comment && !isOfHR)

export const voteOf = (nomination: Nomination, code: string, level: number) =>
  votesOf(nomination).find(vote => vote.by === code && vote.level === level)

export const waitsFor = ({ award, nomination }: Case, code: string) =>
  nomination.state === 'Pending' &&
  !nomination.stall &&
  juryAt(award, nomination.level).includes(code) &&
  !voteOf(nomination, code, nomination.level)

export function tally({ award, nomination }: Case, level: number) {
  const votes = votesOf(nomination).filter(vote => vote.level === level)
  const yesVoteCount = votes.filter(({ statusId }) => statusId === yes).length
  return {
    levelNo: level,
    yesVoteCount,
    noVoteCount: votes.length - yesVoteCount,
    notVotedCount: juryAt(award, level).length - votes.length,
  }
}

/** Once all have voted, the majority decides. */
function countVotes(one: Case, time: number) {
  const { yesVoteCount, noVoteCount, notVotedCount } = tally(one, one.nomination.level)
  if (notVotedCount) return
  if (yesVoteCount === noVoteCount) one.nomination.stall = 'tie'
  else settle(one, yesVoteCount > noVoteCount, time)
}

/** Puts a nomination before the jury of its level. */
export function convene(one: Case, time: number) {
  const { level, remarks } = one.nomination
  for (const by of juryAt(one.award, level))
    if (!votingByHand.includes(by)) remarks.push({ by, level, statusId: yes, text: '', time })
  countVotes(one, time)
}

/** Passes a nomination on, or rejects it. */
export function settle(one: Case, isPassed: boolean, time: number) {
  const { award, nomination } = one
  nomination.stall = undefined
  if (!isPassed) nomination.state = 'Rejected'
  else if (nomination.level === award.juries.length) nomination.state = 'Approved'
  else {
    nomination.level++
    convene(one, time)
  }
}

export function vote(one: Case, remark: Omit<Remark, 'level'>) {
  const { level, remarks } = one.nomination
  if (voteOf(one.nomination, remark.by, level)) refuse('You have already voted on this nomination.')
  if (!waitsFor(one, remark.by)) refuse('This nomination does not wait for your vote.')
  if (remark.statusId === no && !remark.text.trim()) refuse('A rejection needs a comment.')
  remarks.push({ ...remark, level })
  countVotes(one, remark.time)
}
