import { isDay } from '#frame/days'
import { t } from '#frame/translate'
import { day } from '#server/read'
import type { Faults } from '#ui/form'
import type { Goal } from './sheet'
import { type OfferedUnit, type Unit, unitOf, unitOfGoal } from './units'

/** A goal as it stands in its form. */
export function goalValues(goal?: Goal) {
  const unit = goal && unitOfGoal(goal)
  const stretchTarget = unit?.field === 'date' ? day('YYYY-MM-DD')(goal?.StretchTarget) : goal?.StretchTarget
  return {
    name: goal?.GoalName ?? '',
    description: goal?.GoalDescription ?? '',
    weightage: String(goal?.GoalWeightage ?? ''),
    unit: String(goal?.GoalUOM ?? ''),
    target: String((unit && goal.GoalTargets[0]?.[unit.target]) ?? ''),
    stretchTarget: stretchTarget ?? '',
    stretchWeightage: String(goal?.StretchWeightage || ''),
  }
}

export type GoalValues = ReturnType<typeof goalValues>

/** What a sheet asks of one goal. */
export interface GoalRules {
  units: OfferedUnit[]
  /** The most that it may weigh. */
  bound: number
  /** Its weightage, where that isn't the user's to choose. */
  fixedWeightage?: number
  isTargetMandatory: boolean
}

export const chosenUnit = ({ unit }: GoalValues, { units }: GoalRules): Unit | undefined =>
  unit ? unitOf(units.find(({ id }) => String(id) === unit) ?? { id: Number(unit) }) : undefined

export const misfit = (value: string, field: Unit['field'] | undefined) =>
  value &&
  (field === 'date'
    ? !isDay(value) && 'Please enter a valid date.'
    : field === 'number' && !Number.isFinite(Number(value)) && 'Please enter a valid number.')

export function weightageFault(
  typed: string,
  { bound, fixedWeightage }: Pick<GoalRules, 'bound' | 'fixedWeightage'>,
) {
  if (fixedWeightage !== undefined) return
  if (!(Number(typed) > 0)) return 'Please enter a weightage above 0.'
  return Number(typed) > bound && `${t('The weightage cannot be more than')} ${Math.max(bound, 0)}%.`
}

export function goalFaults(values: GoalValues, rules: GoalRules): Faults<GoalValues> {
  const { name, weightage, target, stretchTarget, stretchWeightage } = values
  const field = chosenUnit(values, rules)?.field
  return {
    name: !name.trim() && 'Please enter the goal name.',
    weightage: weightageFault(weightage, rules),
    unit: !field && 'Please select a unit of measurement.',
    target:
      field &&
      (target.trim() ? misfit(target, field) : rules.isTargetMandatory && 'Please enter the target.'),
    stretchTarget: stretchTarget
      ? misfit(stretchTarget, field === 'date' ? 'date' : 'number')
      : stretchWeightage && 'Please enter the stretch target.',
    stretchWeightage:
      stretchTarget && !(Number(stretchWeightage) > 0) && 'Please enter the stretch weightage.',
  }
}

export const written = (value: string, field?: Unit['field']) =>
  field === 'date' ? `${value}T00:00:00` : field === 'text' ? value.trim() : Number(value)

/** The goal as the server takes it. */
export function goalRecord(values: GoalValues, rules: GoalRules) {
  const { name, description, weightage, target, stretchTarget, stretchWeightage } = values
  const unit = chosenUnit(values, rules)
  return {
    GoalName: name.trim(),
    GoalDescription: description.trim(),
    GoalWeightage: rules.fixedWeightage ?? Number(weightage),
    GoalUOM: Number(values.unit),
    GoalTargets: unit && target.trim() ? [{ [unit.target]: written(target, unit.field) }] : [],
    StretchTarget: stretchTarget ? written(stretchTarget, unit?.field === 'date' ? 'date' : 'number') : null,
    StretchWeightage: stretchTarget ? Number(stretchWeightage) : null,
  }
}

export type GoalRecord = ReturnType<typeof goalRecord>
