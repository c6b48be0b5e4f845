import { t } from '#base/translate'
import { isSameId } from '#server/read'
import { containerTypes } from '../../../shared/container'
import type { ManagerGoal, MatrixGoal } from '../../matrix/matrix.server'
import { type CompetencyGroup, competenciesOf } from '../competencies/competencies.server'
import type { LevelSettings } from '../evaluation.server'
import { type Evaluator, ownPart, partMark, partsOf } from './parts'

const naming = (message: string, name: string | undefined) =>
  name === undefined ? undefined : `${t(message)} ${name}`

/** A manager answers for their own part, if they have one; of anybody else the server knows. */
export function isEvaluated(goal: MatrixGoal, evaluator: Evaluator, actorCode: string | undefined) {
  if (actorCode !== 'm') return goal.isGoalEvaluated
  const own = ownPart(goal, evaluator.userId)
  return !own || !!partMark(own, evaluator)
}

export const goalGap = (goals: MatrixGoal[], evaluator: Evaluator, actorCode: string | undefined) =>
  naming(
    'Please save your evaluation of this goal first:',
    goals.find(goal => !isEvaluated(goal, evaluator, actorCode))?.goalName,
  )

export function competencyGap(groups: CompetencyGroup[], level: number, settings: LevelSettings | undefined) {
  if (!settings) return
  const all = competenciesOf(groups).map(({ competencyName: name, competencyRating }) => ({
    name,
    entry: competencyRating.find(({ levelId }) => levelId === level),
  }))
  const unrated = settings.isRatingDisabledForCompetency ? undefined : all.find(({ entry }) => !entry)
  const uncommented = all.find(({ entry }) => !entry || (settings.isComment && !entry.comment.trim()))
  return (
    naming('Please rate this competency first:', unrated?.name) ??
    naming('Please comment on this competency first:', uncommented?.name)
  )
}

export const isCommented = ({ comments }: ManagerGoal, evaluator: Evaluator) =>
  comments.some(
    ({ CreatedById, LevelId, Type }) =>
      isSameId(CreatedById, evaluator.userId) &&
      LevelId === evaluator.level &&
      Type === containerTypes.evaluation,
  )

export const commentGap = (goals: MatrixGoal[], evaluator: Evaluator) =>
  naming(
    'Please comment on each of your parts of this goal first:',
    goals.find(goal => !partsOf(goal, evaluator).every(part => isCommented(part, evaluator)))?.goalName,
  )
