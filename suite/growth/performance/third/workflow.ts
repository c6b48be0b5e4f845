/*
 * Moves a goal sheet from `setting` through `approval` to `self`, and back to `setting` when goals
 * are returned or revised. The request handlers in `pms` find the sheet from the body, hand it to
 * `sendForApproval`, `approve` or `sendBack`, and reply with a shared success object. Those three
 * run their checks before they change the sheet, so a refused request leaves it as it was. They
 * change the sheet object in place, whereas `revise` puts a copy in its place in the company's
 * list.
 */
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { idOf } from '../people'
import { tasksOfGoal } from '../taskStore'
import { weightOf } from '../views'
import {
  addComment,
  approversOf,
  countedGoals,
  findSheet,
  type Goal,
  goalOf,
  isUndecidedBy,
  levelOf,
  mustBeOpen,
  mustBeTurn,
  type Sheet,
  sheetOf,
  sheetsOf,
  tellManagers,
} from './store'

/**
 * The total comes rounded to hundredths, so an exact comparison works: 33.33 + 33.33 + 33.34
 * passes, while three times 33.33 gives 99.99 and is refused.
 */
function mustBeWhole(sheet: Sheet) {
  if (weightOf(countedGoals(sheet)) !== 100) refuse('The goals must weigh 100% together.')
}

export function sendForApproval(asking: Asking, sheet: Sheet) {
  const { cycle, goals } = sheet
  // A cycle without `goalCount` asks for at least one goal and sets no upper bound. Both ends are
  // allowed values.
  const [least, most] = cycle.goalCount ?? [1, Number.POSITIVE_INFINITY]
  mustBeTurn(asking, sheet, 'setting')
  mustBeWhole(sheet)
  if (goals.length < least || goals.length > most) refuse('The sheet has too few or too many goals.')
  if (cycle.mandatory === 'target' && goals.some(({ target }) => target === null))
    refuse('Every goal needs a target.')
  if (cycle.mandatory === 'task' && goals.some(goal => !tasksOfGoal(asking.company, goal.id).length))
    refuse('Every goal needs a task.')
  // Read before the loop, which overwrites the statuses it depends on. With one goal approved and
  // two rejected, only the two become Pending and the approved one keeps its approvals. If all
  // three are approved, all three start again, as otherwise nothing would be left to decide.
  const isAllApproved = goals.every(({ status }) => status === 'Approved')
  for (const goal of goals)
    if (isAllApproved || goal.status !== 'Approved')
      Object.assign(goal, { status: 'Pending', approvedBy: [] })
  sheet.stage = 'approval'
  tellManagers(asking, sheet)
}

/** The goal that a request names, else all of the sheet that the asker hasn't approved. */
function decided(asking: Asking, sheet: Sheet, goalId: unknown) {
  mustBeTurn(asking, sheet, 'approval')
  // Without a goal id the result may be an empty list, which is not refused here; a named goal
  // that isn't open is.
  if (!goalId) return sheet.goals.filter(goal => isUndecidedBy(asking.person, sheet, goal))
  const found = goalOf(asking, goalId)
  // The id is looked up apart from the sheet, so the goal has to prove that it belongs to this
  // very sheet object as well as being undecided by the asker.
  const isOpen = found.sheet === sheet && isUndecidedBy(asking.person, sheet, found.goal)
  return isOpen ? [found.goal] : refuse('This goal is not waiting for you.')
}

export function approve(asking: Asking, sheet: Sheet, goalId: unknown) {
  const goals = decided(asking, sheet, goalId)
  // Stands before the first approval is recorded, so that a refusal leaves `approvedBy` untouched.
  if (sheet.stage === 'approval') mustBeWhole(sheet)
  for (const goal of goals) {
    goal.approvedBy.push(asking.person)
    // A goal turns Approved once the last of its approvers has agreed. With two approvers, the
    // first call leaves the status alone and the second changes it. The order in which they agree
    // doesn't matter.
    if (approversOf(sheet, goal).every(one => goal.approvedBy.includes(one))) goal.status = 'Approved'
  }
  // The sheet moves on when all its goals are approved, including those approved in earlier calls,
  // not just the ones decided now.
  if (sheet.stage === 'approval' && sheet.goals.every(({ status }) => status === 'Approved'))
    sheet.stage = 'self'
}

const lastWordOn = ({ person }: Asking, { comments }: Goal) =>
  comments.findLast(({ author }) => author === person)?.text

/** One returned goal is enough to hand the sheet back. */
export function sendBack(asking: Asking, sheet: Sheet, goalId: unknown, comment: string | null) {
  // `decided` demands the approval turn, so it has to run before the stage is set back below. A
  // named goal takes the asker's latest comment on that goal as its remark; without an id, each
  // returned goal gets the comment of the request. An empty text becomes null.
  for (const goal of decided(asking, sheet, goalId))
    Object.assign(goal, {
      status: 'Rejected',
      approvedBy: [],
      remarks: (goalId ? lastWordOn(asking, goal) : comment) || null,
    })
  addComment(asking, sheet, { text: comment, type: 2, level: levelOf(sheet, asking.person) })
  sheet.stage = 'setting'
  notify(sheet.owner, 'Your goals have come back', 'Open PMS to change them.', asking.company.now())
}

/** The sheet starts anew: what was rated so far stays with the old records. */
export function revise(asking: Asking) {
  const { company, person, query } = asking
  // Only the sheet's writer can revise, and only after `setting` and before having evaluated it.
  const sheet = findSheet(
    asking,
    ({ owner, writer, cycle, stage, evaluatedBy }) =>
      idOf(owner) === Number(query.GoalForWhom) &&
      cycle.templateId === Number(query.AptemplateId) &&
      writer === person &&
      stage !== 'setting' &&
      !evaluatedBy.includes(person),
    'goal sheet that you can revise',
  )
  mustBeOpen(sheet)
  const sheets = sheetsOf(company)
  // The new object takes the same index, so the list keeps its length and order. Goals and their
  // parts are copied too, because later changes to a part would otherwise show in the old sheet as
  // well. All approvals are dropped, so the goals have to be approved again.
  sheets[sheets.indexOf(sheet)] = {
    ...sheet,
    stage: 'setting',
    evaluatedBy: [],
    assessedLevels: [],
    goals: sheet.goals.map(goal => ({
      ...goal,
      status: 'created',
      approvedBy: [],
      parts: goal.parts.map(part => ({ ...part })),
    })),
  }
  return { Message: 'SUCCESS' }
}

/**
 * A sheet is known by three values together: the person, the template and the frequency.
 */
const namedSheet = (asking: Asking) =>
  sheetOf(asking, asking.body.GoalForWhom, asking.body.APTemplateId, asking.body.FrequencyCodeId)

const done = { Status: true }

export const pms: Answers['pms'] = {
  pmsV3SendForApprovalGoal(asking) {
    const sheet = namedSheet(asking)
    sendForApproval(asking, sheet)
    // Added after the sheet has been sent, so a refused request leaves no comment behind.
    addComment(asking, sheet, { text: asking.body.Comment, type: 1, level: asking.body.LevelId })
    return done
  },

  pmsV3ApproveGoals(asking) {
    const sheet = namedSheet(asking)
    approve(asking, sheet, asking.body.GoalId)
    addComment(asking, sheet, { text: asking.body.Comment, type: 2, level: asking.body.LevelId })
    return done
  },

  pmsV3RejectGoals(asking) {
    // `sendBack` records the comment itself, so unlike the two handlers above this one doesn't add
    // it.
    sendBack(asking, namedSheet(asking), asking.body.GoalId, asking.body.Comment)
    return done
  },
}
