import { type Id, isSameId } from '#server/read'
import { day } from '#server/readDates'
import { evaluatorName } from '../../../shared/people'
import { unitOf } from '../../../shared/units'
import type { ManagerGoal, MatrixGoal } from '../../matrix/matrix.server'
import type { EvaluationMark } from '../ratingScale'

/** Who evaluates, and at which level. */
export interface Evaluator {
  userId: Id
  level: number
}

export const unitOfPart = ({ uom }: ManagerGoal) => unitOf({ id: uom })

export const ownPart = ({ managerGoals }: MatrixGoal, userId: Id) =>
  managerGoals.find(({ manager }) => isSameId(manager.employeeId, userId))

/** At the managers' level each has their own part alone; everybody else has all. */
export function partsOf(goal: MatrixGoal, { userId, level }: Evaluator) {
  const own = ownPart(goal, userId)
  return level === 2 ? goal.managerGoals.filter(part => part === own) : goal.managerGoals
}

/** The evaluator's parts first. */
export const ownPartsFirst = (goal: MatrixGoal, evaluator: Evaluator) => [
  ...new Set([...partsOf(goal, evaluator), ...goal.managerGoals]),
]

/** The saved evaluations, a date as YYYY-MM-DD. */
export const marksOf = (part: ManagerGoal) =>
  part.evaluationData.map(one => ({
    ...one,
    name: evaluatorName(one.evaluatorName, one.levelId),
    actual: unitOfPart(part).field === 'date' ? (day('DD/MM/YYYY')(one.actual) ?? '') : one.actual,
  }))

export const partMark = (part: ManagerGoal, { userId, level }: Evaluator): EvaluationMark | undefined =>
  marksOf(part).find(({ evaluatorId, levelId }) => isSameId(evaluatorId, userId) && levelId === level)
