import { dotted } from '#base/lines'
import { t } from '#base/translate'
import { type Id, isSameId } from '#server/read'
import { goalsOf, hasStatusOf, isUndecided } from '../../shared/sheet'
import type { SheetConfig } from '../openSheet'
import type { GoalSheet, SheetGoal, SheetPerspective } from './goalSheet'

function countText(goals: GoalSheet, { goalSheetMinGoal, goalSheetMaxGoal }: SheetConfig) {
  const label = goals.GoalSettingFieldConfig.GoalName || 'Goals'
  return t('Total Number of {label} should be in between {least} and {most}', {
    label,
    least: goalSheetMinGoal,
    most: goalSheetMaxGoal,
  })
}

/** How many goals there are to be; '' where any number will do. */
function numberText(least: number, most: number) {
  if (least > 0 && least === most) return t(least === 1 ? '1 goal' : '{count} goals', { count: least })
  if (least > 0 && most > 0) return t('{least} to {most} goals', { least, most })
  if (least > 0) return t(least === 1 ? 'at least 1 goal' : 'at least {count} goals', { count: least })
  return most > 0 ? t(most === 1 ? 'at most 1 goal' : 'at most {count} goals', { count: most }) : ''
}

/** What the sheet wants before it can be sent, to be read from the start. */
export const sheetRule = (config: SheetConfig | undefined) =>
  dotted(
    config?.isTotalGoalSheetRestrictionRequired &&
      numberText(config.goalSheetMinGoal, config.goalSheetMaxGoal),
    t('100% together'),
  )

/** The same for one of its perspectives. */
export const perspectiveRule = (
  { Isgoalrestriction }: Pick<GoalSheet, 'Isgoalrestriction'>,
  { MinGoal, MaxGoal }: SheetPerspective,
) => (Isgoalrestriction ? numberText(MinGoal, MaxGoal) : '')

/** Why the sheet takes no further goal. */
export function addingFault(goals: GoalSheet, config: SheetConfig | undefined) {
  if (config?.isTotalGoalSheetRestrictionRequired && goalsOf(goals).length >= config.goalSheetMaxGoal)
    return countText(goals, config)
}

function checkMinMaxGoals(goals: GoalSheet, config: SheetConfig | undefined) {
  const { length } = goalsOf(goals)
  if (!config?.isTotalGoalSheetRestrictionRequired) return
  if (length < config.goalSheetMinGoal || length > config.goalSheetMaxGoal) return countText(goals, config)
}

function perspectiveFault({ PerspectiveName, Goals, MinGoal, MaxGoal }: SheetPerspective) {
  if (Goals.length < MinGoal)
    return `${PerspectiveName}: ${t('the number of goals must be at least {least}.', { least: MinGoal })}`
  if (MaxGoal > 0 && Goals.length > MaxGoal)
    return `${PerspectiveName}: ${t('the number of goals must be at most {most}.', { most: MaxGoal })}`
}

/** All, besides its total and its tasks, that keeps a sheet from being sent for approval, in the user's words. */
export function goalSheetFaults(goals: GoalSheet, config: SheetConfig | undefined) {
  const aimed = goals.Perspectives.filter(one => one.IsGoalTargetsRequired)
  const aimless = goalsOf({ Perspectives: aimed }).filter(one => !one.GoalTargets.length)
  const faults = [
    checkMinMaxGoals(goals, config),
    ...(goals.Isgoalrestriction ? goals.Perspectives.map(perspectiveFault) : []),
    ...aimless.map(({ GoalName }) => `${GoalName}: ${t('this goal needs a target.')}`),
  ]
  return faults.filter(fault => !!fault) as string[]
}

/** What one goal of the perspective must weigh, where the sheet says so. */
export function allowedWeightage(
  { Isgoalrestriction }: GoalSheet,
  { MinGoalWeightage: least = -1, MaxGoalWeightage: most = -1 }: SheetPerspective,
) {
  if (!Isgoalrestriction || least === -1 || most <= 0) return
  const text = t('Min allowed weightage {least}% and max allowed weightage {most}%', { least, most })
  return { least, most, text }
}

/**
 * The goals that the user decides one by one. While one waits in which they have a part, those of other managers alone
 * don't count.
 */
export function waitingFor(userId: Id | undefined, goals: SheetGoal[]) {
  const undecided = goals.filter(isUndecided)
  const own = undecided.filter(
    ({ managerGoals }) =>
      !managerGoals?.length || managerGoals.some(({ manager }) => isSameId(manager.employeeId, userId)),
  )
  return own.length ? own : undecided
}

/** What an approver can do with all goals at once. */
export const decisionsFor = (goals: SheetGoal[]) => ({
  canApproveAll: goals.some(isUndecided) && !goals.some(goal => hasStatusOf(goal, 'rejected')),
  canReturnAll: !goals.some(goal => hasStatusOf(goal, 'approved')),
})
