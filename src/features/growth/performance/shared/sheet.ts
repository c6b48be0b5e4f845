import {
  count,
  day,
  type Fields,
  list,
  named,
  number,
  type Read,
  type Reader,
  record,
  text,
  yes,
} from '#server/read'

const target = record({
  GoalTargetDate: day('YYYY-MM-DD'),
  GoalTargetNumber: number,
  GoalTargetPercentage: number,
  GoalTargetText: text,
})

const task = record({
  GoalTaskId: named(['GoalTaskId', 'TaskId'], count),
  TaskName: text,
  /** Up to 120. */
  PercentageCompletion: count,
})

/** What every reply says of a goal. A request that gets more adds its own: `record({ ...goalFields, … })`. */
export const goalFields = {
  Id: count,
  GoalName: text,
  GoalDescription: text,
  GoalWeightage: count,
  GoalUOM: number,
  GoalTargets: list(target),
  /** A date for a goal that is measured by one, else a number. */
  StretchTarget: text,
  StretchWeightage: number,
  ApprovalGoalStatus: text,
  /** Why the manager returned it. */
  Remarks: text,
  CommentCount: count,
  FrequencyCodeId: count,
  TaskList: named(['TaskList', 'GoalTaskDomainModelList'], list(task)),
}

export const goal = record(goalFields)
export type Goal = Read<typeof goal>

/** A perspective whose goals are read by this reader, with whatever more a reply says of it. */
export const perspectiveOf = <G, More extends Fields>(goal: Reader<G>, more: More) =>
  record({
    Id: count,
    PerspectiveName: text,
    IsBasicPerspective: yes,
    /** Its share where shares are fixed; otherwise it lies between the next two. */
    Weightage: count,
    MinWeightage: count,
    MaxWeightage: count,
    Goals: list(goal),
    ...more,
  })

export const perspective = perspectiveOf(goal, {})
export type Perspective = Read<typeof perspective>

export const sheetFields = {
  /** The perspectives have fixed shares. */
  IsBasicPerspective: yes,
  IsTargetMandatory: yes,
  IsTaskMandatory: yes,
  Perspectives: list(perspective),
}

const sheet = record(sheetFields)
export type Sheet = Read<typeof sheet>

export const isStretch = ({ PerspectiveName }: Pick<Perspective, 'PerspectiveName'>) =>
  PerspectiveName.toLowerCase() === 'stretch goals'

/** The perspectives with the one for stretch goals, which the server doesn't send as such. */
export const withStretchGoals = <G>(
  perspectives: (Omit<Perspective, 'Goals'> & { Goals: G[] })[],
  Goals: G[],
) =>
  perspectives.some(isStretch)
    ? perspectives
    : [...perspectives, { ...perspective({ PerspectiveName: 'Stretch Goals', MaxWeightage: 100 }), Goals }]

export const goalsOf = <G>({ Perspectives }: { Perspectives: { Goals: G[] }[] }) =>
  Perspectives.flatMap(({ Goals }) => Goals)

export const hasStatusOf = (
  { ApprovalGoalStatus }: Pick<Goal, 'ApprovalGoalStatus'>,
  ...statuses: string[]
) => statuses.includes(ApprovalGoalStatus.toLowerCase())

/** Nobody has acted on it yet. */
export const isUntouched = (one: Goal) => hasStatusOf(one, '', '0', 'created')
