/*
 * Builds the button that shows how many comments a part has and opens them in a popup.
 */
import { showPopup } from '#frame/popups'
import { commentsButton } from '../../comments/commentList'
import type { ManagerGoal, MatrixGoal } from '../../matrix/matrix.server'
import type { OpenSheet } from '../../openSheet'
import { type Evaluator, partsOf } from './parts'

/** Opens the comments of a goal's part; another manager's can only be read. */
export function partComments(
  { sheet, evaluator, onChanged }: { sheet: OpenSheet; evaluator: Evaluator; onChanged: () => unknown },
  goal: MatrixGoal,
  part: ManagerGoal,
) {
  // The parts of a goal share its name, so the manager's name is added to tell them apart.
  const goalName = `${goal.goalName}, ${part.manager.employeeName}`
  const showCommentDetailsPopup = async () => {
    // A part that isn't the evaluator's goes with a copy of the sheet marked as view only. The
    // part is looked up by identity, so it must be an object out of this very goal, not a copy.
    const changed = await showPopup('pmsV3Comment', {
      from: 'MTX_EVAL_GOAL',
      sheet: partsOf(goal, evaluator).includes(part) ? sheet : { ...sheet, isView: true },
      goalId: goal.goalId,
      matrixGoalId: part.matrixGoalId,
      goalName,
    })
    if (changed) onChanged()
  }
  return commentsButton(goalName, part.comments.length, showCommentDetailsPopup)
}
