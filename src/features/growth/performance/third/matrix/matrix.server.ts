/*
 * Reads matrix sheets from the micro-services and sends the changes to them. The record readers
 * also yield the exported types, so what is read and what the code expects change together.
 * Besides its body, every change passes options on how it bears on the sheet. For adding and for
 * deciding on a single goal, these carry a function that fetches the goals again, by which the
 * actual state can be looked up.
 */
import {
  count,
  type Id,
  id,
  isSameId,
  keeping,
  list,
  number,
  type Read,
  record,
  reply,
  text,
  unread,
  yes,
} from '#server/read'
import { addsTo, harmless, microService } from '#server/servers'
import { decidesGoal, endsStep } from '../../shared/container'
import { matrixSheetIds, sheetComment } from '../comments/comments.server'
import type { SheetRow } from '../openSheet'
import { noGoalData, offeredUnits, sendSheetChange } from '../sheet.server'

const managerGoal = keeping(
  record({
    matrixGoalId: id,
    manager: record({ employeeId: id, employeeName: text }),
    weightage: number,
    uom: number,
    target: text,
    comments: list(sheetComment),
    evaluationData: list(
      record({ evaluatorId: id, evaluatorName: text, levelId: count, actual: text, rating: text }),
    ),
  }),
)

/** One manager's part of a goal. */
export type ManagerGoal = Read<typeof managerGoal>

const matrixGoal = record({
  goalId: id,
  goalName: text,
  goalDescription: text,
  weightage: count,
  approvalStatus: text,
  remarks: text,
  commentCount: number,
  /** By the user. */
  isGoalEvaluated: yes,
  managerGoals: list(managerGoal),
})
export type MatrixGoal = Read<typeof matrixGoal>

const matrixPerspective = record({
  perspectiveId: id,
  perspectiveName: text,
  weightage: count,
  maxWeightage: count,
  matrixGoals: list(matrixGoal),
})
export type MatrixPerspective = Read<typeof matrixPerspective>

export const getMatrixGoals = ({ APTemplateId, FrequencyCodeId, GoalForWhom }: SheetRow) =>
  microService.get(
    'getMatrixGoals',
    { AptemplateId: APTemplateId, FrequencyCodeId, GoalForWhom },
    list(matrixPerspective),
    { quiet: true, fallback: noGoalData },
  )

/**
 * Asks the server on every call and keeps nothing, so that a call after a change shows what has
 * become of it.
 */
const matrixGoalsOf = async (sheet: SheetRow) =>
  (await getMatrixGoals(sheet)).flatMap(({ matrixGoals }) => matrixGoals)

export const getMatrixLaunchUnitOfMeasurementConfig = (AptemplateId: Id) =>
  microService.get('getMatrixLaunchUnitOfMeasurementConfig', { AptemplateId }, offeredUnits, {
    quiet: true,
    anyCode: true,
  })

/**
 * The new goal has no id yet, so its name is what it can be recognised by among the sheet's goals.
 */
export const createMatrixGoal = (sheet: SheetRow, perspectiveId: Id, goal: { goalName?: string }) =>
  sendSheetChange('createMatrixGoal', { ...matrixSheetIds(sheet), perspectiveId, ...goal }, undefined, {
    ...addsTo(() => matrixGoalsOf(sheet), { goalName: goal.goalName }),
  })

/**
 * `goal` may hold just a part of the fields: a key that it lacks isn't sent.
 */
export const editMatrixGoal = (sheet: SheetRow, goalId: Id, goal: object) =>
  sendSheetChange('editMatrixGoal', { ...matrixSheetIds(sheet), goalId, ...goal }, undefined, {
    ...harmless,
  })

export const submitGoalCreation = (sheet: SheetRow) =>
  sendSheetChange(
    'submitGoalCreation',
    { apTemplateId: sheet.APTemplateId, source: 'mobile', goalForWhom: sheet.GoalForWhom },
    undefined,
    endsStep(sheet),
  )

/** Without `goalId` it is about all goals. Gives the server's message. */
export async function submitApprovalPhase(
  sheet: SheetRow,
  decision: { action: 'approve' | 'sendBack'; goalId?: Id; comment?: string },
) {
  // Passed on without being called, and only where a goal is named. It gives undefined if the goal
  // is no longer on the sheet.
  const statusOf = async () =>
    (await matrixGoalsOf(sheet)).find(({ goalId }) => isSameId(goalId, decision.goalId))?.approvalStatus
  // `decision` brings the action along with the goal's id and the comment, where they are given.
  const body = { ...matrixSheetIds(sheet), levelId: sheet.LevelId, type: sheet.Type, ...decision }
  // A decision on one goal can be checked by that goal's status. Without an id the whole sheet is
  // decided, which ends the step instead.
  const { message } = await microService.post('submitApprovalPhase', body, reply(unread), {
    fallback: 'Seems there is some problem in final submit. Please try again.',
    ...(decision.goalId ? decidesGoal(decision.action === 'sendBack', statusOf) : endsStep(sheet)),
  })
  return message
}
