/*
 * Holds a matrix goal as the strings that the form edits, judges them, and turns them back into
 * the record that is sent. Every part made from a stored row keeps that row beside its strings. By
 * it, a weightage, or a unit with its target, that was left as it came is told from one that was
 * changed: what was left isn't faulted and goes back as it arrived, and what was changed is
 * checked and converted.
 */
import { t } from '#base/translate'
import { asIs, type Id, isSameId, record } from '#server/read'
import { day } from '#server/readDates'
import type { Fault, Faults } from '#ui/form'
import { misfit, weightageFault, writtenValue } from '../../shared/goalValues'
import { isKept } from '../../shared/onRecord'
import { sumOfWeights, twoDecimals } from '../../shared/twoDecimals'
import { unitOf } from '../../shared/units'
import type { SheetGoal } from '../goals/goalSheet'
import type { ManagerGoal } from './matrix.server'

/** A manager's part as it stands in its row. */
export const partValues = (stored?: ManagerGoal) => ({
  manager: stored?.manager.employeeId ?? ('' as Id),
  weightage: String(stored?.weightage ?? ''),
  unit: String(stored?.uom ?? ''),
  target: (stored?.uom === 0 ? day('YYYY-MM-DD')(stored.target) : stored?.target) ?? '',
  ...(stored && { stored }),
})

export type PartValues = ReturnType<typeof partValues>
/**
 * `stored` is left out because it is no input: these names label the fields and form the second
 * half of the fault keys.
 */
export type PartField = Exclude<keyof PartValues, 'stored'>

/** Whoever gives a part to another manager makes a new one. */
const isLeft = (part: PartValues, ...names: PartField[]) =>
  isKept(part, part.stored && partValues(part.stored), 'manager', ...names)

/**
 * A new goal, or one without parts, starts with one blank part, so there is a manager to fill in
 * from the start.
 */
export const matrixValues = (goal?: SheetGoal) => ({
  name: goal?.GoalName ?? '',
  description: goal?.GoalDescription ?? '',
  weightage: String(goal?.GoalWeightage ?? ''),
  parts: goal?.managerGoals?.length ? goal.managerGoals.map(partValues) : [partValues()],
})

export type MatrixValues = ReturnType<typeof matrixValues>

/**
 * The unit is text here, so '0' counts as chosen and is looked up as 0. The test for blank has to
 * come first, as Number('') is 0 too and would pass for that unit.
 */
export const unitOfValues = ({ unit }: PartValues) => (unit ? unitOf({ id: Number(unit) }) : undefined)

/**
 * Serves both as the fault under the field and as the message that the page pops up.
 */
export const tooLight = 'Manager weightage should be greater than 0.'

/** Only the whole number counts: 0.5 is too light. */
export const isTooLight = (weightage: string) => !(Number(weightage) >= 1)

/**
 * A blank or unreadable weightage counts as 0, since one NaN would spoil the sum: '40', '' and
 * '35' give 75.
 */
const weightOf = (parts: PartValues[]) => sumOfWeights(parts.map(({ weightage }) => Number(weightage) || 0))

/** What the other parts leave of the goal's weightage. */
export const mostFor = ({ weightage, parts }: MatrixValues, part: PartValues) =>
  Math.max(0, twoDecimals((Number(weightage) || 0) - weightOf(parts.filter(other => other !== part))))

/**
 * A falsy entry means no fault. The manager is required even on a stored part, while the other
 * fields are judged only after a change. Unit and target are judged together, and without a unit
 * only the unit is faulted, because the target's check depends on the unit's kind of field.
 */
function partFaults(part: PartValues): Partial<Record<PartField, Fault>> {
  const field = unitOfValues(part)?.field
  return {
    manager: !part.manager && 'Please select a manager.',
    weightage: !isLeft(part, 'weightage') && isTooLight(part.weightage) && tooLight,
    ...(!isLeft(part, 'unit', 'target') && {
      unit: !field && 'Please select a unit of measurement.',
      target: field && (part.target.trim() ? misfit(part.target, field) : 'Please enter the target.'),
    }),
  }
}

/** A part's faults stand under its position and the field's name: `0 target`. */
export function matrixFaults(
  { name, weightage, parts }: MatrixValues,
  bound: number,
  goal?: SheetGoal,
): Faults<MatrixValues> {
  // The page builds the same keys to look its errors up, so both must change together. The
  // position in front keeps a part's weightage apart from the goal's own.
  const ofParts = parts.flatMap((part, index) =>
    Object.entries(partFaults(part)).map(([field, fault]) => [`${index} ${field}`, fault]),
  )
  const given = weightOf(parts)
  // The sum is judged only when each weightage is filled in, or is blank as it was on record. With
  // 60 and a new blank part the blank one's own fault is enough; with 60 and 30 in a goal of 100
  // the message says 100 and 90.
  const isKnown = parts.every(part => part.weightage || !isLeft(part, 'weightage'))
  return {
    name: !name.trim() && goal?.GoalName !== '' && 'Please enter the goal name.',
    weightage: weightageFault(weightage, { bound }),
    ...Object.fromEntries(ofParts),
    parts:
      isKnown &&
      Number(weightage) > 0 &&
      given !== Number(weightage) &&
      t("The managers' weightages must add up to {weightage}%, not {given}%.", {
        weightage: Number(weightage),
        given,
      }),
  }
}

/**
 * Passes the three values through as they are, so an untouched part isn't sent back in the form's
 * reading of it.
 */
const asCame = record({ weightage: asIs, uom: asIs, target: asIs })

/**
 * The id is found by manager and not by position, so removing a part can't hand its id to the next
 * one. A manager who is new to the goal gets undefined.
 */
function partRecord(part: PartValues, before: ManagerGoal[] = []) {
  const { weightage, uom, target } = asCame(part.stored?.asCame)
  return {
    // A manager who stays keeps the part's id, on which the comments hang.
    matrixGoalId: before.find(({ manager }) => isSameId(manager.employeeId, part.manager))?.matrixGoalId,
    managerId: part.manager,
    weightage: isLeft(part, 'weightage') ? weightage : Number(part.weightage),
    ...(isLeft(part, 'unit', 'target')
      ? { uom, target }
      : { uom: Number(part.unit), target: writtenValue(part.target, unitOfValues(part)?.field) }),
  }
}

/** The goal as the server takes it. What is blank, and was, isn't sent: the server may know more than it has told. */
export const matrixRecord = ({ name, description, weightage, parts }: MatrixValues, before?: SheetGoal) => ({
  goalName: name.trim() || undefined,
  goalDescription: description.trim() || (before?.GoalDescription === '' ? undefined : ''),
  weightage: Number(weightage),
  managerGoals: parts.map(part => partRecord(part, before?.managerGoals)),
})
