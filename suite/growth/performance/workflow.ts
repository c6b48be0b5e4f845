/*
 * Answers the requests that set, approve, return and revise goals on the stored sheets. Deciding
 * on goals and moving the sheet are separate steps: `decide` changes goal statuses and leaves the
 * stage alone, and a later request submits the sheet or sends it back. Each handler checks the
 * turn and the contents before it changes anything. Revising in a third-type cycle is passed on to
 * that cycle's own workflow.
 */
import { type Answers, type Asking, refuse } from '#suite/suite'
import { namedSheet } from './goals'
import { idOf } from './people'
import { isThird } from './policies'
import {
  advance,
  goalOf,
  moveTo,
  mustBeChangeable,
  mustBeTurn,
  type Stage,
  type StoredGoal,
  type StoredSheet,
  sheetsOf,
} from './store'
import { goalTasks } from './taskStore'
import { revise } from './third/workflow'
import { weightOf } from './views'

const done = { Status: true }

/**
 * Finds the sheet that the request names and refuses unless it is the asker's turn at the given
 * stage, so handlers can change what they get back.
 */
function sheetAt(asking: Asking, stage: Stage) {
  const sheet = namedSheet(asking)
  mustBeTurn(asking, sheet, stage)
  return sheet
}

/** Stretch goals don't count. */
const counted = ({ goals }: StoredSheet) => goals.filter(({ perspectiveId }) => perspectiveId)

function mustBeWhole(sheet: StoredSheet) {
  if (weightOf(counted(sheet)) !== 100) refuse('The goals must weigh 100% together.')
}

/**
 * Works in separate passes: find all goals, check all turns, then change. One goal that can't be
 * decided therefore stops the whole request before any status has changed.
 */
function decide(asking: Asking, ids: unknown[], status: StoredGoal['status']) {
  const found = ids.map(id => goalOf(asking, id))
  for (const { sheet } of found) mustBeTurn(asking, sheet, 'approval')
  // A remark of nothing but spaces counts as missing; an accepted one is stored untrimmed.
  if (status === 'Rejected' && !asking.body.Comment?.trim()) refuse('A returned goal needs a remark.')
  for (const { goal } of found) {
    goal.status = status
    if (status === 'Rejected') goal.remarks = asking.body.Comment
  }
  // The text is for several goals only: three ids give "3 goals approved.", a single id gives
  // null.
  return {
    ...done,
    ApproveRejectResponse: ids.length > 1 ? `${ids.length} goals ${status.toLowerCase()}.` : null,
  }
}

export const pms: Answers['pms'] = {
  pmsSendForApproval(asking) {
    const sheet = sheetAt(asking, 'setting')
    const lacksSomething = ({ id, target }: StoredGoal) =>
      target === null || !goalTasks(asking.company, id).length
    mustBeWhole(sheet)
    // Templates with fixed shares skip this check, and stretch goals are never held to it.
    if (!sheet.template.hasFixedShares && counted(sheet).some(lacksSomething))
      refuse('Every goal needs a target and a task.')
    // Goals that came back go out as new ones, while those already approved keep their status.
    for (const goal of sheet.goals) if (goal.status === 'Rejected') goal.status = 'created'
    advance(asking, sheet)
    return done
  },

  pmsApproveGoal: asking => decide(asking, [asking.body.GoalId], 'Approved'),
  pmsRejectGoal: asking => decide(asking, [asking.body.GoalId], 'Rejected'),
  approveGoals: asking => decide(asking, asking.body.GoalIds, 'Approved'),

  pmsSendBackAllGoals(asking) {
    const sheet = sheetAt(asking, 'approval')
    // Has to come before the move, since `decide` requires the approval stage. Without a remark it
    // refuses, and the sheet stays where it is.
    decide(
      asking,
      sheet.goals.map(({ id }) => id),
      'Rejected',
    )
    moveTo('setting', asking, sheet)
    return done
  },

  pmsResetWorkFlow(asking) {
    // Unlike sending back all goals, this asks for no remark and doesn't mark the goals as
    // rejected.
    moveTo('setting', asking, sheetAt(asking, 'approval'))
    return done
  },

  pmsSubmitFlow(asking) {
    const sheet = sheetAt(asking, 'approval')
    mustBeWhole(sheet)
    // Looks at all goals, so a stretch goal must be approved too, although it is left out of the
    // weight above.
    if (sheet.goals.some(({ status }) => status !== 'Approved')) refuse('Not every goal is approved.')
    advance(asking, sheet)
    return done
  },

  pmsReviseGoals(asking) {
    if (isThird(asking)) return revise(asking)
    const { person, query } = asking
    // The asker must own the sheet, and the person and template in the query must match it. The
    // query holds text, hence the conversion to numbers.
    const isNamed = ({ owner, template }: StoredSheet) =>
      owner === person &&
      idOf(owner) === Number(query.GoalForWhom) &&
      template.id === Number(query.AptemplateId)
    const sheet =
      sheetsOf(asking.company).find(one => isNamed(one) && ['approval', 'self'].includes(one.stage)) ??
      refuse('There is no goal sheet of yours that can be revised.')
    // Comes before the two changes below, so that a refusal leaves the sheet alone. Afterwards
    // even approved goals are `created` again and need a new approval.
    mustBeChangeable(asking, sheet, 'Goal setting')
    sheet.stage = 'setting'
    for (const goal of sheet.goals) goal.status = 'created'
    return { Message: 'SUCCESS' }
  },
}
