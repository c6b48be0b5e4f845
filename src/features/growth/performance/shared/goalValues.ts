/*
 * Takes a goal from the server's record into a form's texts, judges what was entered and builds
 * the record to send back. `goalValues` fills the form, `goalFaults` checks it and `goalRecord`
 * writes it, all reading the unit through its id. Values left as they stand on record get special
 * care on the way: they raise no fault, and apart from the name and a fixed weightage they are
 * sent as they came.
 */
import { isDay } from '#base/days'
import { t } from '#base/translate'
import { asIs, named, record } from '#server/read'
import { day } from '#server/readDates'
import type { Fault, Faults } from '#ui/form'
import { isKept } from './onRecord'
import type { Goal } from './sheet'
import { type OfferedUnit, type PmsUnit, unitOf, unitOfGoal, units } from './units'

/** A goal as it stands in its form. */
export function goalValues(goal?: Goal) {
  const unit = goal && unitOfGoal(goal)
  // A stretch target has no field per unit, so a date among them is brought into the form that a
  // date input takes.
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

/**
 * All values are texts, empty where the goal has none. A weightage of 0 becomes '0', but a stretch
 * weightage of 0 becomes empty: as '0' it would count as entered and call for a stretch target.
 */
export type GoalValues = ReturnType<typeof goalValues>

/** What a sheet asks of one goal. */
export interface GoalRules {
  units: OfferedUnit[]
  /** The most that it may weigh. */
  bound: number
  /** Its weightage, where that isn't the user's to choose. */
  fixedWeightage?: number
  isTargetMandatory: boolean
  /** The goal as it stands on record, unless it is new. */
  stored?: Goal
}

/**
 * A unit that isn't among the offered ones, as a stored goal may have, is still looked up by its
 * id alone.
 */
export const chosenUnit = ({ unit }: GoalValues, { units }: GoalRules): PmsUnit | undefined =>
  unit ? unitOf(units.find(({ id }) => String(id) === unit) ?? { id: Number(unit) }) : undefined

/**
 * Gives the fault, or something falsy where the value fits. Empty values and words pass; whether a
 * value may be empty is for the caller to judge.
 */
export const misfit = (value: string, field: PmsUnit['field'] | undefined) =>
  value &&
  (field === 'date'
    ? !isDay(value) && 'Please enter a valid date.'
    : field === 'number' && !Number.isFinite(Number(value)) && 'Please enter a valid number.')

export function weightageFault(
  typed: string,
  { bound, fixedWeightage }: Pick<GoalRules, 'bound' | 'fixedWeightage'>,
) {
  if (fixedWeightage !== undefined) return
  // Negated so that text that is no number fails as well: NaN is not above 0, and an empty text
  // counts as 0.
  if (!(Number(typed) > 0)) return 'Please enter a weightage above 0.'
  // The bound can fall below 0 where a sheet is overfull; at -5, an entered 10 is told that 0% is
  // the most.
  return Number(typed) > bound && `${t('The weightage cannot be more than')} ${Math.max(bound, 0)}%.`
}

/** Values that are judged, and written, together with another. */
const partners: Partial<Record<keyof GoalValues, keyof GoalValues>> = {
  target: 'unit',
  stretchTarget: 'stretchWeightage',
  stretchWeightage: 'stretchTarget',
}

/**
 * Asked by `goalFaults` and `goalRecord` alike, so a value excused from judgement is also the one
 * that goes back unconverted.
 */
const isLeft = (name: keyof GoalValues, values: GoalValues, { stored }: GoalRules) =>
  isKept(values, stored && goalValues(stored), name, partners[name] ?? name)

export function goalFaults(values: GoalValues, rules: GoalRules): Faults<GoalValues> {
  const { name, weightage, target, stretchTarget, stretchWeightage } = values
  const field = chosenUnit(values, rules)?.field
  const faults: Record<keyof GoalValues, Fault> = {
    name: !name.trim() && 'Please enter the goal name.',
    description: undefined,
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
  // Drops the faults of values that the user left alone. A stored weightage above today's bound
  // thus doesn't block a change of the description.
  const isNew = ([name]: [string, Fault]) => !isLeft(name as keyof GoalValues, values, rules)
  return Object.fromEntries(Object.entries(faults).filter(isNew))
}

/**
 * '2026-03-10' becomes '2026-03-10T00:00:00' and '7.50' becomes 7.5. An empty text would become 0
 * as a number, so callers rule that out first.
 */
export const writtenValue = (value: string, field?: PmsUnit['field']) =>
  field === 'date' ? `${value}T00:00:00` : field === 'text' ? value.trim() : Number(value)

/** The first target with what was entered, before those that no form shows. */
function targetsOf({ target }: GoalValues, unit: PmsUnit | undefined, stored: Goal | undefined) {
  // Starts from the targets as they came, so fields that this form doesn't know survive.
  const [first = {}, ...others] = stored?.GoalTargets.map(({ asCame }) => asCame) ?? []
  // Clears the target fields of all units that the first target has. The entered value is spread
  // after these nulls, so after a change of unit no value of the former one is left beside it.
  const former = Object.fromEntries(units.filter(one => one.target in first).map(one => [one.target, null]))
  const own = unit &&
    target.trim() && { ...first, ...former, [unit.target]: writtenValue(target, unit.field) }
  // An emptied target removes the first entry and keeps the others.
  return own ? [own, ...others] : others
}

/** The goal as the server takes it. */
export function goalRecord(values: GoalValues, rules: GoalRules) {
  const { name, description, weightage, stretchTarget, stretchWeightage } = values
  const { stored, fixedWeightage } = rules
  const unit = chosenUnit(values, rules)
  // Reads an untouched field straight from the goal as it came, so it isn't changed by a trip
  // through the form's texts; `enter` runs only for a changed value.
  const kept = (value: keyof GoalValues, field: string, enter: () => unknown) =>
    isLeft(value, values, rules) ? record({ field: named(field, asIs) })(stored?.asCame).field : enter()
  // Without a stretch target both stretch fields are written as null, unless they were left as on
  // record.
  return {
    GoalName: name.trim(),
    GoalDescription: kept('description', 'GoalDescription', () => description.trim()),
    GoalWeightage: fixedWeightage ?? kept('weightage', 'GoalWeightage', () => Number(weightage)),
    GoalUOM: kept('unit', 'GoalUOM', () => Number(values.unit)),
    GoalTargets: kept('target', 'GoalTargets', () => targetsOf(values, unit, stored)),
    StretchTarget: kept('stretchTarget', 'StretchTarget', () =>
      stretchTarget ? writtenValue(stretchTarget, unit?.field === 'date' ? 'date' : 'number') : null,
    ),
    StretchWeightage: kept('stretchWeightage', 'StretchWeightage', () =>
      stretchTarget ? Number(stretchWeightage) : null,
    ),
  }
}

export type GoalRecord = ReturnType<typeof goalRecord>
