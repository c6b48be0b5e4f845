/*
 * Chooses, by where a goal was opened from, which requests load, add and delete its comments. A
 * caller asks `flowOf` and offers just the actions it finds in the answer, so what is allowed is
 * decided here and not in the view. `serviceOf` picks the requests, and `flowOf` then takes the
 * writing ones away from a read-only sheet.
 */
import type { Id } from '#server/read'
import { isReadOnly } from '../../shared/container'
import type { SheetRow } from '../openSheet'
import type { ListedComment } from './commentList'
import {
  addCommentInGoal,
  addCommentInGoalEval,
  addGoalCheckInComment,
  addMatrixGoalComment,
  deleteCommentInGoalEval,
  deleteMatrixGoalComment,
  getGoalCheckInComments,
  getGoalsComments,
  getMatrixGoalsComments,
} from './comments.server'

/** The goal whose comments are wanted, and from where. */
export type GoalOfSheet = { goalId: Id; goalName: string } & (
  | { from?: 'CR_GOAL' | 'APR_GOAL' | 'EVAL_GOAL'; sheet: SheetRow }
  | { from: 'MTX_CR_GOAL' | 'MTX_APR_GOAL' | 'MTX_EVAL_GOAL'; sheet: SheetRow; matrixGoalId: Id }
  | { from: 'goalsCheckIn' }
)

/** Where a goal's comments are kept. What can't be done is missing. */
interface Flow {
  load: () => Promise<ListedComment[]>
  add?: (text: string) => Promise<void>
  remove?: (id: Id) => Promise<void>
}

function serviceOf(goal: GoalOfSheet): Flow {
  const { goalId } = goal
  switch (goal.from) {
    case 'goalsCheckIn':
      return { load: () => getGoalCheckInComments(goalId), add: text => addGoalCheckInComment(goalId, text) }
    case 'MTX_CR_GOAL':
    case 'MTX_APR_GOAL':
    case 'MTX_EVAL_GOAL':
      return {
        // The goal itself serves as the matrix part, as it carries both ids. Being another object
        // than `wholeSheet`, it is sent as a single goal's comment.
        load: () => getMatrixGoalsComments(goal.sheet, goal),
        add: text => addMatrixGoalComment(goal.sheet, goal, text),
        remove: deleteMatrixGoalComment,
      }
    // Loads like the default case, but adds through the evaluation's own request and can delete.
    case 'EVAL_GOAL':
      return {
        load: () => getGoalsComments(goal.sheet, goalId),
        add: text => addCommentInGoalEval(goal.sheet, goalId, text),
        remove: deleteCommentInGoalEval,
      }
    // Takes 'CR_GOAL', 'APR_GOAL' and a missing `from`. There is no `remove`, so no delete button
    // appears for these.
    default:
      return {
        load: () => getGoalsComments(goal.sheet, goalId),
        add: text => addCommentInGoal(goal.sheet, goalId, text),
      }
  }
}

/**
 * A check-in has no `sheet`, so the read-only rule doesn't touch it and adding stays possible.
 */
export function flowOf(goal: GoalOfSheet): Flow {
  const flow = serviceOf(goal)
  return 'sheet' in goal && isReadOnly(goal.sheet) ? { load: flow.load } : flow
}
