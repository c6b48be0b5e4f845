import { twoDecimals } from '#features/growth/performance/shared/twoDecimals'
import { type Asking, kept, refuse } from '#suite/suite'
import {
  actorAt,
  hasPassed,
  mustBeTurn,
  type StoredComment,
  type StoredGoal,
  type StoredSheet,
  stageOfLevel,
} from './store'
import { maySeeManagerScore } from './views'

/** What one level has given one goal, on whichever road. */
export interface Mark {
  /** In percent; a numeric rating is a fifth of 100 for each step. */
  achievement?: number
  stretchAchievement?: number
  actual?: string | number
  comments: StoredComment[]
}

interface StoredEvaluation {
  /** By level, and there by the goal's or the competency's id. */
  marks: Record<number, Record<number, Mark>>
  agileRatings: Record<number, Record<number, number>>
  /** By the goal's id. */
  documents: Record<number, string | undefined>
  /** By level. */
  promotions: Record<number, { IsRecommended: boolean; Description: string | null }>
  uploads: Record<number, Record<string, unknown>>
  overallComments: StoredComment[]
  /** What the reviewer said as they sent it back or on. */
  reviewerComments: string[]
  finalScore?: number
}

export const levels = [1, 2, 3]

export const seenLevels = ({ person }: Asking, sheet: StoredSheet) =>
  maySeeManagerScore(sheet, person) ? levels : [1]

function sampleMarks(sheet: StoredSheet, level: number) {
  const comment = {
    text: level === 1 ? 'Reached as planned.' : 'Good work.',
    author: actorAt(sheet, stageOfLevel[level]!)!,
    time: Date.parse(sheet.template.policy.first) + 240 * 86_400_000,
  }
  const marks = sheet.goals.map(({ id, target }, index): [number, Mark] => [
    id,
    { achievement: (index + level) % 2 ? 100 : 80, actual: target ?? 1, comments: [comment] },
  ])
  return Object.fromEntries(marks)
}

export const evaluationOf = kept((sheet: StoredSheet): StoredEvaluation => {
  const byLevel = <T>(sample: (level: number) => Record<number, T>) =>
    Object.fromEntries(
      levels.map(level => [level, hasPassed(sheet, stageOfLevel[level]!) ? sample(level) : {}]),
    )
  return {
    marks: byLevel(level => sampleMarks(sheet, level)),
    agileRatings: byLevel((level): Record<number, number> => (level < 3 ? { 1: 4, 2: 6 - level, 3: 3 } : {})),
    documents: {},
    promotions: {},
    uploads: {},
    overallComments: [],
    reviewerComments: [],
    finalScore: sheet.stage === 'done' ? 88 : undefined,
  }
})

export function markOf(sheet: StoredSheet, goal: StoredGoal, level: number) {
  const marks = evaluationOf(sheet).marks[level]!
  marks[goal.id] ??= { comments: [] }
  return marks[goal.id]!
}

export const isStretchGoal = ({ perspectiveId }: StoredGoal) => perspectiveId === 0

export const share = (weightage: number | null, percent = 0) =>
  twoDecimals(((weightage ?? 0) * percent) / 100)

/** All that a stretch goal earns is stretch score. */
export const scoresOf = (goal: StoredGoal, { achievement, stretchAchievement }: Mark) =>
  isStretchGoal(goal)
    ? { Score: 0, StretchScore: share(goal.weightage, achievement) }
    : {
        Score: share(goal.weightage, achievement),
        StretchScore: share(goal.stretchWeightage, stretchAchievement),
      }

export const goalScoreOf = (sheet: StoredSheet, level: number) =>
  twoDecimals(sheet.goals.reduce((sum, goal) => sum + scoresOf(goal, markOf(sheet, goal, level)).Score, 0))

/** Gives the level that a request names, where it is the asker's turn there. */
export function levelInTurn(asking: Asking, sheet: StoredSheet, level: unknown) {
  mustBeTurn(asking, sheet, stageOfLevel[Number(level)]!)
  return Number(level)
}

export function mustBeEvaluated(sheet: StoredSheet, goals: StoredGoal[], level: number) {
  const open = goals.find(goal => markOf(sheet, goal, level).achievement === undefined)
  if (open) refuse(`${open.name} has not been evaluated.`)
}
