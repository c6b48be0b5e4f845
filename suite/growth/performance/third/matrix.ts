/*
 * Handles goal sheets in which every goal is divided into parts, each belonging to one manager.
 * `readGoal` merges the sent parts with those on record and checks them against each other;
 * `saveGoal` from `./goals` then applies the rules for turn, status and weightage. Replies show
 * each part with its evaluation as far as evaluationData gives it to the reader. Submitting,
 * approving and sending back are passed on to `./workflow`.
 */
import { nameOf } from '#suite/company'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { idOf, personById } from '../people'
import { targetNames, weightOf } from '../views'
import { commentsOfType, sentMatrixComment } from './comments'
import { saveGoal } from './goals'
import { evaluationData, isGoalEvaluated } from './matrixEvaluation'
import { type Goal, goalOf, nextId, type Part, type Sheet, sheetOf, statusFor } from './store'
import { approve, sendBack, sendForApproval } from './workflow'

/**
 * Unit 0 is a date and gets a midnight time, while other targets are sent as text. A null target
 * stays null instead of becoming the word null.
 */
const sentPart = (goal: Goal, part: Part) => ({
  goalId: goal.id,
  matrixGoalId: part.id,
  manager: { employeeId: idOf(part.manager), employeeName: nameOf(part.manager) },
  weightage: part.weightage,
  uom: part.unit,
  target: part.target === null ? null : `${part.target}${part.unit === 0 ? 'T00:00:00' : ''}`,
  comments: part.comments.length ? part.comments.map(sentMatrixComment) : null,
})

const sentGoal = ({ person }: Asking, sheet: Sheet, goal: Goal) => ({
  goalId: goal.id,
  goalName: goal.name,
  goalDescription: goal.description,
  weightage: goal.weightage,
  approvalStatus: goal.status === 'created' ? null : statusFor(goal, person),
  remarks: goal.remarks,
  commentCount: commentsOfType(goal, 1).length,
  isGoalEvaluated: isGoalEvaluated(sheet, goal, person),
  managerGoals: goal.parts.map(part => ({
    ...sentPart(goal, part),
    evaluationData: evaluationData(sheet, part, person),
  })),
})

/**
 * Every request that names its sheet by owner, template and frequency comes through here, so
 * sheets of other variants are refused before goals are read or written.
 */
function matrixSheet(asking: Asking, ...named: [owner: unknown, template: unknown, frequency?: unknown]) {
  const sheet = sheetOf(asking, ...named)
  return sheet.cycle.variant === 'matrix' ? sheet : refuse('This is no matrix goal sheet.')
}

const namedSheet = (asking: Asking) =>
  matrixSheet(asking, asking.body.goalForWhom, asking.body.apTemplateId, asking.body.frequencyCodeId)

interface SentPart {
  /** Of a part that is on record: it stays, with its comments and with what isn't sent. */
  matrixGoalId?: number
  managerId: number
  weightage?: number
  uom?: number
  target?: string | number | null
}

/**
 * The sent list replaces the parts as a whole: one on record that isn't sent again is gone after
 * saving.
 */
function readGoal({ company, body }: Asking, sheet: Sheet, stored?: Goal) {
  const parts = body.managerGoals.map((sent: SentPart): Part => {
    const manager = personById(company, sent.managerId)
    if (!sheet.managers.includes(manager)) refuse(`${nameOf(manager)} is no manager of this sheet.`)
    // Without a stored goal or a matching id this is undefined, and the part counts as new.
    const before = stored?.parts.find(({ id }) => id === sent.matrixGoalId)
    // The -1 stands for no unit at all. It has no target name, so the next line refuses it.
    const uom = sent.uom ?? before?.unit ?? -1
    if (!targetNames[uom]) refuse('There is no such unit.')
    // An omitted target falls back to the one on record.
    const { target = before?.target ?? null } = sent
    // A known part keeps its id because marks are stored under it; a new id would cut the part off
    // from its ratings.
    return {
      id: before?.id ?? nextId(company),
      comments: before?.comments ?? [],
      manager,
      weightage: sent.weightage ?? before?.weightage ?? 0,
      unit: uom,
      target: uom === 0 ? String(target).slice(0, 10) : target,
    }
  }) as Part[]
  // The set holds each manager once, so three parts for two managers give 2 < 3 and are refused.
  if (new Set(parts.map(({ manager }) => manager)).size < parts.length) refuse('A manager has one part only.')
  // The sum must match exactly: parts of 15 and 10 need a goal of 25.
  if (weightOf(parts) !== body.weightage) refuse('The parts must add up to the weightage of the goal.')
  // An omitted name or description keeps the stored one, but an empty one does not: an empty name
  // is refused and an empty description becomes null. The goal's own unit and target copy the
  // first part's, so the order of the parts matters.
  return {
    name: (body.goalName ?? stored?.name) || refuse('A goal needs a name.'),
    description: (body.goalDescription ?? stored?.description) || null,
    weightage: body.weightage,
    unit: parts[0]!.unit,
    target: parts[0]!.target,
    parts,
  }
}

export const microService: Answers['microService'] = {
  getMatrixGoals(asking) {
    const { GoalForWhom, AptemplateId, FrequencyCodeId } = asking.query
    const sheet = matrixSheet(asking, GoalForWhom, AptemplateId, FrequencyCodeId)
    return sheet.cycle.perspectives.map(({ id, name, share }) => {
      // A perspective without goals is still listed, with null in place of an empty list.
      const own = sheet.goals.filter(({ perspectiveId }) => perspectiveId === id)
      return {
        perspectiveId: id,
        perspectiveName: name,
        weightage: null,
        maxWeightage: share,
        matrixGoals: own.length ? own.map(goal => sentGoal(asking, sheet, goal)) : null,
      }
    })
  },

  createMatrixGoal(asking) {
    const sheet = namedSheet(asking)
    // The perspective is set on creation only; editing leaves it alone.
    saveGoal(asking, sheet, { ...readGoal(asking, sheet), perspectiveId: asking.body.perspectiveId })
    return good(null, { message: 'Goal created successfully.' })
  },

  editMatrixGoal(asking) {
    const { sheet, goal } = goalOf(asking, asking.body.goalId)
    saveGoal(asking, sheet, readGoal(asking, sheet, goal), goal)
    return good(null, { message: 'Goal updated successfully.' })
  },

  submitGoalCreation: asking => sendForApproval(asking, namedSheet(asking)),

  submitApprovalPhase(asking) {
    const { action, goalId, comment } = asking.body
    // The sheet is looked up inside each branch, so an unknown action is refused before any
    // lookup.
    if (action === 'approve') approve(asking, namedSheet(asking), goalId)
    else if (action === 'sendBack') sendBack(asking, namedSheet(asking), goalId, comment)
    else refuse('There is no such action.')
  },
}
