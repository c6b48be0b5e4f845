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

export const actualLabel = ({ name }: PmsUnit) => t(name === 'Percentage' ? 'Actual (%)' : 'Actual')
