import { t } from '#base/translate'
import { day } from '#server/readDates'
import { dayText } from '#ui/dayName'
import { type Measured, type PmsUnit, unitOfGoal } from './units'

/** A target or an actual, to be read. */
export function measureText(unit: PmsUnit, value: string | number | undefined) {
  if (value === undefined || value === '') return ''
  if (unit.field === 'date') return dayText(day('YYYY-MM-DD')(value)) || String(value)
  return unit.name === 'Percentage' ? `${value}%` : String(value)
}

export const targetText = (goal: Measured, unit = unitOfGoal(goal)) =>
  measureText(unit, goal.GoalTargets[0]?.[unit.target])

/** With the target beside it nobody takes it for the rating. */
export function actualLabel({ field, name }: PmsUnit, target: string) {
  if (target && field !== 'text') return t('Actual result (target {target})', { target })
  return t(name === 'Percentage' ? 'Actual result (%)' : 'Actual result')
}
