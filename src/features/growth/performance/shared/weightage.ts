import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import { type Goal, hasStatusOf, isStretch, type Perspective, type PmsSheet } from './sheet'
import { sumOfWeights, twoDecimals } from './twoDecimals'

type Weighed = Omit<Perspective, 'Goals'> & { Goals: Pick<Goal, 'GoalWeightage'>[] }
type WeighedSheet = { Perspectives: Weighed[] }

/** What a perspective's goals weigh together. */
export const weightageOf = ({ Goals }: Pick<Weighed, 'Goals'>) =>
  sumOfWeights(Goals.map(goal => goal.GoalWeightage))

/** What a sheet's goals weigh together; stretch goals don't count. */
export const goalsWeight = ({ Perspectives }: WeighedSheet) =>
  sumOfWeights(Perspectives.filter(one => !isStretch(one)).map(weightageOf))

/** What a new goal of the perspective may still take; below 0 where too much is given. */
export function freeWeightage(sheet: WeighedSheet, perspective: Weighed) {
  const given = weightageOf(perspective)
  return twoDecimals(
    perspective.IsBasicPerspective
      ? perspective.Weightage - given
      : Math.min(100 - goalsWeight(sheet), perspective.MaxWeightage - given),
  )
}

/** The most that a goal may weigh: what is free, and what it has already. */
export const weightageBound = (
  sheet: WeighedSheet,
  perspective: Weighed,
  goal?: Pick<Goal, 'GoalWeightage'>,
) => twoDecimals(freeWeightage(sheet, perspective) + (goal?.GoalWeightage ?? 0))

export const isFull = (sheet: WeighedSheet, perspective: Weighed) =>
  !isStretch(perspective) && freeWeightage(sheet, perspective) <= 0

/** Why the perspective takes no further goal, and which ones do. */
export function fullFault(sheet: WeighedSheet, perspective: Weighed) {
  if (!isFull(sheet, perspective)) return
  const others = sheet.Perspectives.filter(one => !isStretch(one) && !isFull(sheet, one))
  if (!others.length) return t('The sheet has no weightage left. Lower that of another goal first.')
  const names = inOneLine(...others.map(one => `${one.PerspectiveName} (${freeWeightage(sheet, one)}%)`))
  const fault = t('“{name}” has no weightage left. Lower that of another goal first.', {
    name: perspective.PerspectiveName,
  })
  return `${fault}\n${t('Still free: {names}', { names })}`
}

/** Stretch goals share 100 evenly: this is a new one's part. */
export const stretchWeight = ({ Goals }: Pick<Weighed, 'Goals'>) => Math.floor(100 / (Goals.length + 1))

function weightageFault(perspective: Perspective) {
  const { PerspectiveName, IsBasicPerspective, Weightage, MinWeightage, MaxWeightage } = perspective
  const given = weightageOf(perspective)
  const least = twoDecimals(IsBasicPerspective ? Weightage : MinWeightage)
  const most = twoDecimals(IsBasicPerspective ? Weightage : MaxWeightage)
  if (given >= least && given <= most) return
  const wanted = least === most ? `${most}%` : `${least}% – ${most}%`
  return `${PerspectiveName}: ${t('the goals must add up to {wanted}, not {given}%.', { wanted, given })}`
}

function goalFault({ IsGoalTargetsRequired }: Perspective, goal: Goal) {
  const fault =
    (IsGoalTargetsRequired && !goal.GoalTargets.length && 'this goal needs a target.') ||
    (hasStatusOf(goal, 'rejected') && 'this goal was returned. Please update it first.') ||
    (hasStatusOf(goal, '', 'pending') && 'this goal is not ready. Please update it first.')
  return fault && `${goal.GoalName}: ${t(fault)}`
}

export function totalFault(sheet: WeighedSheet) {
  const total = goalsWeight(sheet)
  return total !== 100 && t('The total weightage must be 100%. It is now {total}%.', { total })
}

/** All that keeps a sheet from being sent for approval, besides a task, in the user's words. */
export function sendingFaults(sheet: PmsSheet) {
  const filled = sheet.Perspectives.filter(one => one.Goals.length && !isStretch(one))
  const faults = [
    totalFault(sheet),
    ...filled.map(weightageFault),
    ...filled.flatMap(one => one.Goals.map(goal => goalFault(one, goal))),
  ]
  return faults.filter(fault => !!fault) as string[]
}
