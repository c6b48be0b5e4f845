import type { EvaluationConfig, LevelSettings } from '../evaluation.server'
import { asksOf, type Mark, startingFrom } from '../ratingScale'
import type { Details, Goal } from './fourth.server'

/** What a level has saved; a goal without it is not evaluated there. */
export function markOf({ evaluateGoalTarget }: Goal, level: number): Mark | undefined {
  const entry = evaluateGoalTarget.find(({ levelNumber }) => levelNumber === level)
  return entry && { actual: entry.actualGoalTargetValue, rating: entry.goalRating }
}

/** What the fields start with. Copied values count only once they are saved. */
export function startingMark(
  goal: Goal,
  level: number,
  config: Pick<EvaluationConfig, 'evalConfigTab' | 'settings'>,
) {
  const earlier = goal.evaluateGoalTarget.map(({ levelNumber }) => levelNumber).filter(other => other < level)
  const copies = config.evalConfigTab?.isPreviousCopyRating && config.settings
  return startingFrom(copies ? markOf(goal, Math.max(...earlier)) : undefined, markOf(goal, level))
}

export const commentCounter = ({ evaluateGoalComments }: Goal, level: number, settings?: LevelSettings) =>
  evaluateGoalComments.filter(({ levelId }) => settings?.isCommentVisible || levelId <= level).length

/** The first goal that lacks something that the level is asked for, or that was changed and not saved. */
export function firstOpenGoal({ perspectives }: Details, level: number, settings?: LevelSettings) {
  const asks = asksOf(settings)
  return perspectives
    .flatMap(({ goals }): Goal[] => goals)
    .find(goal => {
      const mark = markOf(goal, level)
      return goal.unsaved || !mark || (asks.actual && !mark.actual) || (asks.rating && !mark.rating)
    })
}

/** How many characters are left of an overall comment; spaces are free. */
export const calculateCommentWords = (comment: string) => 3000 - comment.replaceAll(' ', '').length
