/*
 * Turns matrix perspectives into the sheet shape that the shared goal pages read, and words or
 * draws the parts that managers hold in a goal. The conversion spreads an empty sheet, perspective
 * and goal first, so a field that the matrix doesn't carry keeps its blank default. The approver's
 * text and the list on the page both take a part's wording from partText, so it reads the same in
 * either place.
 */
import { dotted } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { goalInWords, weightText } from '../../shared/goalFacts'
import { measureText } from '../../shared/measures'
import { unitOf } from '../../shared/units'
import { type GoalSheet, goalSheet, type SheetGoal, sheetGoal, sheetPerspective } from '../goals/goalSheet'
import type { SheetConfig } from '../openSheet'
import type { ManagerGoal, MatrixPerspective } from './matrix.server'

/** A matrix sheet in the shape that the goal pages work on. */
export const asGoalSheet = (perspectives: MatrixPerspective[], config?: SheetConfig): GoalSheet => ({
  ...goalSheet({}),
  Perspectives: perspectives.map(
    ({ perspectiveId, perspectiveName, weightage, maxWeightage, matrixGoals }) => ({
      ...sheetPerspective({}),
      Id: perspectiveId,
      PerspectiveName: perspectiveName,
      IsBasicPerspective: !!config?.isBasicPerspective,
      Weightage: weightage,
      MaxWeightage: maxWeightage,
      Goals: matrixGoals.map(goal => ({
        ...sheetGoal({}),
        Id: goal.goalId,
        GoalName: goal.goalName,
        GoalDescription: goal.goalDescription,
        GoalWeightage: goal.weightage,
        ApprovalGoalStatus: goal.approvalStatus,
        Remarks: goal.remarks,
        CommentCount: goal.commentCount,
        managerGoals: goal.managerGoals,
      })),
    }),
  ),
})

/**
 * Without a measure the second piece is falsy, so no bare target label is put after the weightage.
 */
function partText({ uom, target, weightage }: ManagerGoal) {
  const measure = measureText(unitOf({ id: uom }), target)
  return dotted(weightText(weightage), measure && `${t('Target')}: ${measure}`)
}

/**
 * partList passes undefined where its caller gave no button, and the row then ends after the text.
 */
function partRow(part: ManagerGoal, button?: TemplateResult) {
  return html`<li class="box py-2">
    <span class="flex-fill text-break">
      <b>${part.manager.employeeName}</b>
      <small>${partText(part)}</small>
    </span>
    ${button}
  </li>`
}

/** What an approver agrees to. In a matrix it names whose part is which: not every goal is the approver's own. */
export function sheetGoalInWords(goal: SheetGoal) {
  // A goal with no parts, or an empty list of them, is worded like an ordinary goal. Otherwise
  // blank pieces are filtered out so that they leave no empty line: a name, two parts and no
  // description give three lines.
  if (!goal.managerGoals?.length) return goalInWords(goal)
  const parts = goal.managerGoals.map(part => `${part.manager.employeeName}: ${partText(part)}`)
  return [goal.GoalName, ...parts, goal.GoalDescription].filter(Boolean).join('\n')
}

/** Each manager's part of a goal, with a button beside it. */
export const partList = ({ managerGoals = [] }: SheetGoal, button?: (part: ManagerGoal) => TemplateResult) =>
  managerGoals.length
    ? html`<ul class="stack list-unstyled m-0">${managerGoals.map(part => partRow(part, button?.(part)))}</ul>`
    : nothing
