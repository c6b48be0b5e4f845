import { day } from '#server/readDates'
import { unitOf } from '../../../shared/units'
import type { EvaluationConfig, LevelSettings } from '../evaluation.server'
import { asksOf, type EvaluationMark, startingFrom } from '../ratingScale'
import type { FourthDetails, FourthGoal } from './fourth.server'

/** A date as its field takes it; anything else as it was saved. */
const entered = ({ goalUOM }: FourthGoal, actual: string) =>
  unitOf({ id: goalUOM }).field === 'date' ? (day('YYYY-MM-DD')(actual) ?? '') : actual

/** What a level has saved; a goal without it is not evaluated there. */
export function levelMark(goal: FourthGoal, level: number): EvaluationMark | undefined {
  const entry = goal.evaluateGoalTarget.find(({ levelNumber }) => levelNumber === level)
  return entry && { actual: entered(goal, entry.actualGoalTargetValue), rating: entry.goalRating }
}

/** The actual to send: one that some level has saved goes back as it came. */
export const actualAsSent = (goal: FourthGoal, actual: string) =>
  goal.evaluateGoalTarget.map(one => one.actualGoalTargetValue).find(one => entered(goal, one) === actual) ??
  actual

/** What the fields start with. Copied values count only once they are saved. */
export function startingMark(
  goal: FourthGoal,
  level: number,
  config: Pick<EvaluationConfig, 'evalConfigTab' | 'settings'>,
) {
  const earlier = goal.evaluateGoalTarget.map(({ levelNumber }) => levelNumber).filter(other => other < level)
  const copies = config.evalConfigTab?.isPreviousCopyRating && config.settings
  return startingFrom(copies ? levelMark(goal, Math.max(...earlier)) : undefined, levelMark(goal, level))
}

export const commentCounter = (
  { evaluateGoalComments }: FourthGoal,
  level: number,
  settings?: LevelSettings,
) => evaluateGoalComments.filter(({ levelId }) => settings?.isCommentVisible || levelId <= level).length

/** The goals that lack something that the level is asked for, or that were changed and not saved. */
export function openGoals(
  { perspectives }: FourthDetails,
  level: number,
  settings?: LevelSettings,
  isUnsaved: (goal: FourthGoal) => boolean = () => false,
) {
  const asks = asksOf(settings)
  return perspectives
    .flatMap(({ goals }): FourthGoal[] => goals)
    .filter(goal => {
      const mark = levelMark(goal, level)
      return isUnsaved(goal) || !mark || (asks.actual && !mark.actual) || (asks.rating && !mark.rating)
    })
}

/** How many characters are left of an overall comment; spaces are free. */
export const calculateCommentWords = (comment: string) => 3000 - comment.replaceAll(' ', '').length
