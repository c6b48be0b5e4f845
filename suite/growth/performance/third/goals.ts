/*
 * Reads, adds, changes and deletes the goals of a sheet and writes them in the reply's field
 * names. A request body passes through `readGoal` into `saveGoal`, which checks turn, status and
 * weightage before it touches the sheet, then evens out the stretch goals. The matrix requests use
 * `saveGoal` too, with values they have read themselves, so its rules hold for both kinds of
 * sheet. Replies are built from the stored goal after the change.
 */
import type { Company, Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { goalTasks } from '../taskStore'
import { rulesForAll, sentComment, sentTargets, targetNames, weightOf } from '../views'
import { commentsOfType } from './comments'
import { stretchId } from './cycles'
import {
  countedGoals,
  type Goal,
  goalOf,
  hasPassed,
  isWaitingFor,
  mustBeTurn,
  newGoal,
  type Sheet,
  sheetOf,
  sheetsOf,
  statusFor,
} from './store'

/**
 * The status depends on the reader through statusFor, so the same goal can read differently for
 * two people. A goal that is merely created has none to show.
 */
export const sentGoal = (company: Company, goal: Goal, reader: Person) => ({
  Id: goal.id,
  GoalName: goal.name,
  GoalDescription: goal.description,
  GoalMOP: goal.measure,
  GoalWeightage: goal.weightage,
  GoalUOM: goal.unit,
  GoalTargets: sentTargets(goal),
  StretchTarget: null,
  StretchWeightage: null,
  FrequencyCodeId: null,
  ApprovalGoalStatus: goal.status === 'created' ? null : statusFor(goal, reader),
  Remarks: goal.remarks,
  CommentCount: commentsOfType(goal, 1).length,
  TaskList: goalTasks(company, goal.id),
})

const goalsIn = ({ goals }: Sheet, perspectiveId: number) =>
  goals.filter(goal => goal.perspectiveId === perspectiveId)

/** The cycle's perspectives, each with its goals as `send` writes them. */
export const sentPerspectives = <G>(sheet: Sheet, send: (goal: Goal) => G) =>
  sheet.cycle.perspectives.map(({ id, name, share, goalCount, goalWeightage }) => ({
    Id: id,
    PerspectiveName: name,
    IsBasicPerspective: sheet.cycle.hasFixedShares,
    IsGoalTargetsRequired: sheet.cycle.mandatory === 'target',
    IsTaskMandatory: sheet.cycle.mandatory === 'task',
    Weightage: sheet.cycle.hasFixedShares ? share : null,
    MinWeightage: null,
    MaxWeightage: sheet.cycle.hasFixedShares ? null : share,
    MinGoal: goalCount[0],
    MaxGoal: goalCount[1],
    MinGoalWeightage: goalWeightage[0],
    MaxGoalWeightage: goalWeightage[1],
    Goals: goalsIn(sheet, id).length ? goalsIn(sheet, id).map(send) : null,
  }))

export const ownLabels = {
  GoalName: 'Objective',
  GoalNameRequired: true,
  GoalDescription: 'What success looks like',
  GoalWeightage: 'Weight',
  MeasureofPerformance: 'How it is measured',
  UnitofMeasurement: null,
}

const sentSheet = ({ company, person }: Asking, sheet: Sheet) => ({
  Isgoalrestriction: !!sheet.cycle.goalCount,
  GoalSettingFieldConfig: inPart(sheet.cycle.goalCount ? ownLabels : { MeasureofPerformanceRequired: false }),
  GoalComment1: commentsOfType(sheet, 1).map(comment => {
    const { Comments, CreatedByName, CreatedDate } = sentComment(comment)
    return inPart({ Comment: Comments, CreatedByName, CreatedDate: `${CreatedDate}.417` })
  }),
  ...rulesForAll,
  Perspectives: sentPerspectives(sheet, goal => sentGoal(company, goal, person)),
})

function readGoal({ body }: Asking) {
  // The unit picks the field in which the target is sent, so it has to be known before the target
  // can be read. Only the first entry of GoalTargets counts.
  const unit: number = body.GoalUOM
  const targetName = targetNames[unit] ?? refuse('There is no such unit.')
  const target = body.GoalTargets?.[0]?.[targetName] ?? null
  // A date loses its time here: 2030-03-31T00:00:00 is stored as 2030-03-31. The measure becomes a
  // key only if GoalMOP was sent; otherwise the spread in `saveGoal` would overwrite the stored
  // measure on an update.
  return {
    name: body.GoalName || refuse('A goal needs a name.'),
    description: body.GoalDescription || null,
    weightage: body.GoalWeightage,
    unit,
    target: unit === 0 && target ? target.slice(0, 10) : target,
    ...('GoalMOP' in body && { measure: body.GoalMOP || null }),
  } satisfies Partial<Goal>
}

function mustFit(sheet: Sheet, goal: Goal) {
  const { share } =
    sheet.cycle.perspectives.find(({ id }) => id === goal.perspectiveId) ??
    refuse('There is no such perspective.')
  // Stretch goals skip the weight checks because spreadStretch sets their weightage afterwards.
  // Their perspective must still be in the cycle.
  if (goal.perspectiveId === stretchId) return
  // Leaves out the stored version of the goal by its id, so a change isn't counted twice. With a
  // share of 40 and other goals of 25, raising this one from 10 to 15 fits exactly, and 16 is
  // refused.
  const weightWith = (goals: Goal[]) => weightOf([...goals.filter(({ id }) => id !== goal.id), goal])
  // The negated comparison also catches a missing weightage or NaN, which `<= 0` would let
  // through.
  if (
    !(goal.weightage > 0) ||
    weightWith(goalsIn(sheet, goal.perspectiveId)) > share ||
    weightWith(countedGoals(sheet)) > 100
  )
    refuse('The weightage does not fit into the sheet.')
}

/** Stretch goals share 100 evenly. */
function spreadStretch(sheet: Sheet) {
  // Rounded down, so the sum never exceeds 100: three goals get 33 each, 99 together. Without
  // stretch goals the loop does nothing.
  const goals = goalsIn(sheet, stretchId)
  for (const goal of goals) goal.weightage = Math.floor(100 / goals.length)
}

/** Adds a goal, or changes the one given. What an approver writes waits for their decision. */
export function saveGoal(asking: Asking, sheet: Sheet, values: Partial<Goal>, stored?: Goal) {
  mustBeTurn(asking, sheet, 'setting', 'approval')
  if (stored?.status === 'Approved') refuse('An approved goal cannot be changed.')
  // Whoever's turn it is in the setting stage writes a goal as created. Anyone else who got past
  // mustBeTurn is approving, and theirs becomes Pending.
  const status = isWaitingFor(sheet, asking.person, 'setting') ? 'created' : 'Pending'
  // Later spreads win: stored values, then the sent ones, then the new status. Emptying approvedBy
  // drops earlier approvals, as they were given for the old content.
  const goal = newGoal(asking.company, { ...stored, ...values, status, approvedBy: [] })
  // Runs on the merged copy, so a refusal leaves the stored goal as it was.
  mustFit(sheet, goal)
  // Copies into the existing object instead of replacing it, so the sheet and everyone else
  // holding this goal see the change.
  if (stored) Object.assign(stored, goal)
  else sheet.goals.push(goal)
  spreadStretch(sheet)
  return stored ?? goal
}

export function goalDetails(asking: Asking) {
  // The owner defaults to EmployeeId when GoalForWhom isn't sent.
  const { EmployeeId, GoalForWhom = EmployeeId, APTemplateId, GoalFrequencyCodeId } = asking.query
  return sentSheet(asking, sheetOf(asking, GoalForWhom, APTemplateId, GoalFrequencyCodeId))
}

export function addGoal(asking: Asking) {
  const { goalForWhom, ApTemplateId, FrequencyCodeId, PerspectiveId } = asking.body
  const sheet = sheetOf(asking, goalForWhom, ApTemplateId, FrequencyCodeId)
  // Only adding sets the perspective. An update doesn't read it, so a goal stays where it was
  // created.
  const goal = saveGoal(asking, sheet, { ...readGoal(asking), perspectiveId: PerspectiveId })
  return sentGoal(asking.company, goal, asking.person)
}

export function updateGoal(asking: Asking) {
  const { sheet, goal } = goalOf(asking, asking.body.Id)
  return sentGoal(asking.company, saveGoal(asking, sheet, readGoal(asking), goal), asking.person)
}

export const pms: Answers['pms'] = {
  pmsV3getGoalListPerPerspective: goalDetails,

  pmsV3editGoalDetail: asking => ({
    ...sentGoal(asking.company, goalOf(asking, asking.query.GoalId).goal, asking.person),
    Id: 0,
  }),

  pmsV3AddGoal: addGoal,
  pmsV3UpdateGoal: updateGoal,

  pmsV3DeleteGoal(asking) {
    const { sheet, goal } = goalOf(asking, asking.query.GoalId)
    mustBeTurn(asking, sheet, 'setting')
    sheet.goals = sheet.goals.filter(one => one !== goal)
    // The remaining stretch goals take over the freed weight: after one of three goes, the other
    // two rise from 33 to 50.
    spreadStretch(sheet)
    return true
  },

  pmsV3GetManagerGoals(asking) {
    const { company, person, query } = asking
    const { managers, cycle } = sheetOf(asking, query.EmployeeId, query.APTemplateId, query.FrequencyCodeId)
    // Only the first manager's sheet in the same cycle is shown, and only once its approval has
    // passed; until then the list is empty.
    const theirs = sheetsOf(company).find(
      sheet => sheet.owner === managers[0] && sheet.cycle === cycle && hasPassed(sheet, 'approval'),
    )
    return theirs ? sentPerspectives(theirs, goal => sentGoal(company, goal, person)) : []
  },
}
