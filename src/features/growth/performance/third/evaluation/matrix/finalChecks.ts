/*
 * Finds what still keeps a matrix sheet from being submitted and puts it into words. isEvaluated
 * judges one goal's marks for the given evaluator, while competencyGap and commentGap gather the
 * names of what is lacking and hand them to stillOpen. They work on loaded data alone and ask the
 * server for nothing.
 */
import { isSameId } from '#server/read'
import { containerTypes } from '../../../shared/container'
import { inLines, stillOpen } from '../../../shared/stillOpen'
import type { ManagerGoal, MatrixGoal } from '../../matrix/matrix.server'
import { type CompetencyGroup, competenciesOf } from '../competencies/competencies.server'
import type { LevelSettings } from '../evaluation.server'
import { type Evaluator, ownPart, partMark, partsOf } from './parts'

/** A manager answers for their own part, if they have one; of anybody else the server knows. */
export function isEvaluated(goal: MatrixGoal, evaluator: Evaluator, actorCode: string | undefined) {
  if (actorCode !== 'm') return goal.isGoalEvaluated
  const own = ownPart(goal, evaluator.userId)
  // Without a part in the goal the manager has nothing to enter, so the goal must not hold them
  // up.
  return !own || !!partMark(own, evaluator)
}

/**
 * Looks at the given level's entries only. Without settings nothing is asked for, and the result
 * is undefined.
 */
export function competencyGap(groups: CompetencyGroup[], level: number, settings: LevelSettings | undefined) {
  if (!settings) return
  const all = competenciesOf(groups).map(({ competencyName: name, competencyRating }) => ({
    name,
    entry: competencyRating.find(({ levelId }) => levelId === level),
  }))
  // A competency lands in at most one list: without an entry it is unrated where ratings are asked
  // for and uncommented where they are disabled. With an entry, a comment of spaces counts as
  // none.
  const asksRating = !settings.isRatingDisabledForCompetency
  const unrated = all.filter(({ entry }) => asksRating && !entry)
  // Who rates a competency is asked for the comment, too.
  const uncommented = all.filter(({ entry }) =>
    entry ? settings.isComment && !entry.comment.trim() : !asksRating,
  )
  const names = (open: typeof all) => open.map(({ name }) => name)
  return inLines(
    stillOpen('Please rate:', names(unrated)),
    stillOpen('Please comment on:', names(uncommented)),
  )
}

/**
 * User, level and type must match together: a comment the same manager wrote at approval doesn't
 * count.
 */
export const isCommented = ({ comments }: ManagerGoal, evaluator: Evaluator) =>
  comments.some(
    ({ CreatedById, LevelId, Type }) =>
      isSameId(CreatedById, evaluator.userId) &&
      LevelId === evaluator.level &&
      Type === containerTypes.evaluation,
  )

/**
 * A goal in which the evaluator has no part passes, as there is no part to lack a comment.
 */
export const commentGap = (goals: MatrixGoal[], evaluator: Evaluator) =>
  stillOpen(
    'Please comment on each of your parts of:',
    goals
      .filter(goal => !partsOf(goal, evaluator).every(part => isCommented(part, evaluator)))
      .map(({ goalName }) => goalName),
  )
