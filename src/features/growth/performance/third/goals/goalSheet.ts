/*
 * Describes the reply that holds a goal sheet, and answers how its fields are labelled and whether
 * they show. `goalSheet` joins two readings of the same reply: the sheet's rules and its
 * perspectives with their goals. The types are derived from the readers, then widened so that a
 * goal can carry its managers' parts, which the reply does not bring.
 */
import { both, count, list, map, optional, type Read, record, text, yes } from '#server/read'
import { goalWith, perspectiveOf, perspectivesIn } from '../../shared/sheet'
import { sheetComment } from '../comments/comments.server'
import type { ManagerGoal } from '../matrix/matrix.server'

export const sheetGoal = goalWith({ GoalMOP: text })

/** A goal of a matrix sheet has its managers' parts. */
export type SheetGoal = Read<typeof sheetGoal> & { managerGoals?: ManagerGoal[] }

/** 0 and -1 are no limit. */
const limits = {
  MinGoal: count,
  MaxGoal: count,
  MinGoalWeightage: optional(count),
  MaxGoalWeightage: optional(count),
}

export const sheetPerspective = perspectiveOf(sheetGoal, limits)
/**
 * `Goals` is taken out and put back with the wider goal type; otherwise `managerGoals` could not
 * be set on a goal within a perspective.
 */
export type SheetPerspective = Omit<Read<typeof sheetPerspective>, 'Goals'> & { Goals: SheetGoal[] }

/** Despite their names, the flags only say whether a field shows. */
const fieldConfig = record({
  GoalName: text,
  GoalNameRequired: optional(yes),
  GoalDescription: text,
  GoalDescriptionRequired: optional(yes),
  GoalWeightage: text,
  GoalWeightageRequired: optional(yes),
  MeasureofPerformance: text,
  MeasureofPerformanceRequired: optional(yes),
  UnitofMeasurement: text,
  UnitofMeasurementRequired: optional(yes),
})

const sheetRules = record({
  /** The perspectives' limits count. */
  Isgoalrestriction: yes,
  GoalSettingFieldConfig: fieldConfig,
  GoalComment1: list(sheetComment),
})
export type GoalSheet = Read<typeof sheetRules> & { Perspectives: SheetPerspective[] }

export const goalSheet = both(
  sheetRules,
  map(
    perspectivesIn(sheetPerspective),
    (Perspectives): Pick<GoalSheet, 'Perspectives'> => ({ Perspectives }),
  ),
)

const usualLabels = {
  GoalName: 'Goal name',
  GoalDescription: 'Description',
  GoalWeightage: 'Weightage',
  MeasureofPerformance: 'Measure of performance',
  UnitofMeasurement: 'Unit of measurement',
}

export type GoalField = keyof typeof usualLabels

/**
 * `||` lets an empty label fall back to the usual one, as a missing one does.
 */
export const goalLabel = ({ GoalSettingFieldConfig }: GoalSheet, name: GoalField) =>
  GoalSettingFieldConfig[name] || usualLabels[name]

/**
 * Only an explicit false hides a field. If `GoalWeightageRequired` is missing, the weightage
 * shows.
 */
export const isGoalFieldShown = ({ GoalSettingFieldConfig }: GoalSheet, name: GoalField) =>
  GoalSettingFieldConfig[`${name}Required`] !== false
