import {
  count,
  type Fields,
  id,
  keeping,
  list,
  map,
  named,
  number,
  type Read,
  type Reader,
  record,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'

const target = keeping(
  record({
    GoalTargetDate: day('YYYY-MM-DD'),
    GoalTargetNumber: number,
    GoalTargetPercentage: number,
    GoalTargetText: text,
  }),
)

const task = record({
  GoalTaskId: named(['GoalTaskId', 'TaskId'], id),
  TaskName: text,
  /** Up to 120. */
  PercentageCompletion: count,
})

/** What a goal is measured by, and how much of it is wanted. */
export const measured = { GoalUOM: number, GoalTargets: list(target) }

/** What every reply says of a goal. */
const goalFields = {
  ...measured,
  Id: id,
  GoalName: text,
  GoalDescription: text,
  GoalWeightage: count,
  /** A date for a goal that is measured by one, else a number. */
  StretchTarget: text,
  StretchWeightage: number,
  ApprovalGoalStatus: text,
  /** Why the manager returned it. */
  Remarks: text,
  CommentCount: number,
  FrequencyCodeId: id,
  TaskList: named(['TaskList', 'GoalTaskDomainModelList'], list(task)),
}

/** A goal with whatever more a reply says of it. */
export const goalWith = <More extends Fields>(more: More) => keeping(record({ ...goalFields, ...more }))

export const goal = goalWith({})
export type Goal = Read<typeof goal>

/** A perspective whose goals are read by this reader, with whatever more a reply says of it. */
export const perspectiveOf = <G, More extends Fields>(goal: Reader<G>, more: More) =>
  record({
    Id: id,
    PerspectiveName: text,
    /** Its share is fixed. */
    IsBasicPerspective: yes,
    IsGoalTargetsRequired: yes,
    IsTaskMandatory: yes,
    /** The fixed share; any other lies between the next two. */
    Weightage: count,
    MinWeightage: count,
    MaxWeightage: count,
    Goals: list(goal),
    ...more,
  })

export const perspective = perspectiveOf(goal, {})
export type Perspective = Read<typeof perspective>

/** A sheet's perspectives. Some servers tell the rules for goals once, for all of them. */
export const perspectivesIn = <P extends Perspective, Wanted>(perspective: Reader<P, Wanted>) =>
  map(
    record({
      IsBasicPerspective: yes,
      IsTargetMandatory: yes,
      IsTaskMandatory: yes,
      Perspectives: list(perspective),
    }),
    ({ Perspectives, ...ofAll }): P[] =>
      Perspectives.map(one => ({
        ...one,
        IsBasicPerspective: one.IsBasicPerspective || ofAll.IsBasicPerspective,
        IsGoalTargetsRequired: one.IsGoalTargetsRequired || ofAll.IsTargetMandatory,
        IsTaskMandatory: one.IsTaskMandatory || ofAll.IsTaskMandatory,
      })),
  )

export interface PmsSheet {
  Perspectives: Perspective[]
}

export const isStretch = ({ PerspectiveName }: Pick<Perspective, 'PerspectiveName'>) =>
  PerspectiveName.toLowerCase() === 'stretch goals'

/** The perspectives with the one for stretch goals, which the server doesn't send as such. */
export const withStretchGoals = <G>(
  perspectives: (Omit<Perspective, 'Goals'> & { Goals: G[] })[],
  Goals: G[],
) =>
  perspectives.some(isStretch)
    ? perspectives
    : [
        ...perspectives,
        { ...perspective({ Id: 0, PerspectiveName: 'Stretch Goals', MaxWeightage: 100 }), Goals },
      ]

export const goalsOf = <G>({ Perspectives }: { Perspectives: { Goals: G[] }[] }) =>
  Perspectives.flatMap(({ Goals }) => Goals)

export const hasStatusOf = (
  { ApprovalGoalStatus }: Pick<Goal, 'ApprovalGoalStatus'>,
  ...statuses: string[]
) => statuses.includes(ApprovalGoalStatus.toLowerCase())

/** It is yet to be approved or returned. */
export const isUndecided = (goal: Pick<Goal, 'ApprovalGoalStatus'>) =>
  !hasStatusOf(goal, 'approved', 'rejected')
