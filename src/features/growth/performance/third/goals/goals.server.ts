/*
 * Sends the requests about the goals of a sheet: loading, adding, updating, deleting, and the
 * steps by which goals are sent, approved or returned. The ids come from the row that was opened,
 * and the signed-in person's id is added where it is needed. `getPerspectiveListDetails` serves
 * the other requests too: adding a goal and deciding on one hand over a function that reads the
 * sheet again through it, to see what stands there.
 */
import { type Id, id, inside, isSameId, list, text, unread } from '#server/read'
import { addsTo, harmless, quiet } from '#server/servers'
import { decidesGoal, endsStep } from '../../shared/container'
import type { GoalRecord } from '../../shared/goalValues'
import { authenticateUserForPMS, pms } from '../../shared/request'
import { goalsOf } from '../../shared/sheet'
import type { SheetRow } from '../openSheet'
import { noGoalData } from '../sheet.server'
import { goalSheet, sheetGoal, sheetPerspective } from './goalSheet'

const notCreated = 'Error in goal creation'
const notUpdated = 'Error in goal update'
const notDeleted = 'Error in goal delete'

const failing = (failure: string) => ({ fallback: failure, failure })

export const getPerspectiveListDetails = (sheet: SheetRow) =>
  pms.get(
    'pmsV3getGoalListPerPerspective',
    me => ({
      EmployeeId: sheet.GoalForWhom,
      APTemplateId: sheet.APTemplateId,
      GoalFrequencyCodeId: sheet.FrequencyCodeId,
      RespondentId: sheet.RespondentId || me.EmployeeId,
      LevelId: sheet.LevelId,
      GoalContainerId: sheet.GoalContainerId,
    }),
    goalSheet,
    { quiet: true, fallback: noGoalData },
  )

export const pmsV3GetManagerGoals = ({ GoalForWhom, APTemplateId, FrequencyCodeId }: SheetRow) =>
  pms.get(
    'pmsV3GetManagerGoals',
    { EmployeeId: GoalForWhom, APTemplateId, FrequencyCodeId },
    list(sheetPerspective),
    quiet,
  )

/** A goal as it is stored now. */
export const pmsV3editGoalDetail = (GoalId: Id) =>
  pms.get('pmsV3editGoalDetail', { GoalId }, sheetGoal, { fallback: notUpdated })

type Written = GoalRecord & { GoalMOP?: string }

/** Gives the new goal's id. */
export const pmsV3AddGoal = (sheet: SheetRow, PerspectiveId: Id, goal: Written) =>
  pms.post(
    'pmsV3AddGoal',
    {
      ApTemplateId: sheet.APTemplateId,
      GoalContainerId: sheet.GoalContainerId,
      goalForWhom: sheet.GoalForWhom,
      FrequencyCodeId: sheet.FrequencyCodeId,
      PerspectiveId,
      ...goal,
    },
    inside('Id', id),
    {
      fallback: notCreated,
      ...addsTo(
        async () => goalsOf(await getPerspectiveListDetails(sheet)),
        { GoalName: goal.GoalName },
        ({ Id }) => Id,
      ),
    },
  )

export const pmsV3UpdateGoal = (Id: Id, goal: Written) =>
  pms.post('pmsV3UpdateGoal', { Id, ...goal }, unread, { ...harmless, fallback: notUpdated })

/**
 * The two ids in the query differ in meaning: `UpdatedById` is who deletes, `EmployeeId` whose
 * goal it is. The first has to be fetched before the request can be made.
 */
export async function pmsV3DeleteGoal({ GoalForWhom }: SheetRow, GoalId: Id) {
  const { EmployeeId } = await authenticateUserForPMS()
  await pms.post('pmsV3DeleteGoal', undefined, unread, {
    query: { UpdatedById: EmployeeId, EmployeeId: GoalForWhom, GoalId },
    // Just a plain `true` counts as deleted. A reply of `false` ends in the error text although
    // the request itself went through.
    isDone: reply => reply === true,
    ...harmless,
    ...failing(notDeleted),
  })
}

const told = inside('Message', text)

/** A step of the whole sheet with the overall comment, or of one goal. Gives the server's message. */
const step =
  (key: string, failure: string) =>
  (sheet: SheetRow, { goalId, comment }: { goalId?: Id; comment?: string }) => {
    const { APTemplateId, FrequencyCodeId, GoalForWhom, GoalContainerId, LevelId, Type } = sheet
    // Reads the whole sheet again to find the goal's present status. It gives undefined if the
    // goal is no longer there, and it is only handed on here, not called.
    const statusOf = async () =>
      goalsOf(await getPerspectiveListDetails(sheet)).find(({ Id }) => isSameId(Id, goalId))
        ?.ApprovalGoalStatus
    const named = { APTemplateId, FrequencyCodeId, GoalForWhom, GoalContainerId, LevelId, Type }
    // With a goal id a single goal is decided, and the key tells whether that is a return, so the
    // name 'pmsV3RejectGoals' must match the one in use below. Without an id the step is taken for
    // the sheet as a whole.
    return pms.post(key, { ...named, GoalId: goalId, Comment: comment }, told, {
      ...failing(failure),
      ...(goalId ? decidesGoal(key === 'pmsV3RejectGoals', statusOf) : endsStep(sheet)),
    })
  }

export const pmsV3SendForApprovalGoal = step('pmsV3SendForApprovalGoal', notCreated)
export const pmsV3ApproveGoals = step('pmsV3ApproveGoals', notUpdated)
export const pmsV3RejectGoals = step('pmsV3RejectGoals', notUpdated)
