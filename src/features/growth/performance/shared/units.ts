import type { Goal } from './sheet'

/** How a goal is measured, by its `GoalUOM`: the kind of field, and the names of its target and its actual. */
export const units = [
  { id: 0, name: 'Date', field: 'date', target: 'GoalTargetDate', actual: 'ActualGoalTargetDate' },
  { id: 1, name: 'Number', field: 'number', target: 'GoalTargetNumber', actual: 'ActualGoalTargetNumber' },
  {
    id: 2,
    name: 'Percentage',
    field: 'number',
    target: 'GoalTargetPercentage',
    actual: 'ActualGoalTargetPercentage',
  },
  { id: 3, name: 'Text', field: 'text', target: 'GoalTargetText', actual: 'ActualGoalTargetText' },
] as const

export type PmsUnit = (typeof units)[number]

/** A unit as a template offers it. */
export interface OfferedUnit {
  id: number
  name: string
}

/** For setting a target. Any other unit, and a unit 0 that isn't called "Date", takes a number. */
export function unitOf({ id, name = 'Date' }: { id?: number; name?: string }): PmsUnit {
  const isOther = id === 0 && name.toLowerCase() !== 'date'
  return units.find(unit => unit.id === id && !isOther) ?? units[1]
}

/** For evaluating, which goes by the name alone: any other name is a percentage. */
export const unitNamed = (name: string): PmsUnit =>
  units.find(unit => unit.name.toLowerCase() === name.toLowerCase()) ?? units[2]

export type Measured = Pick<Goal, 'GoalUOM' | 'GoalTargets'>

/** A stored goal's unit, where the template's names aren't at hand. */
export function unitOfGoal({ GoalUOM, GoalTargets: [target] }: Measured): PmsUnit {
  const isNumber = GoalUOM === 0 && !target?.GoalTargetDate && !!target?.GoalTargetNumber
  return isNumber ? units[1] : unitOf({ id: GoalUOM })
}
