/*
 * Answers the requests about goal sheets: it sends goals by perspective, adds, changes and deletes
 * them, takes comments and prints a sheet as a PDF. For a third-generation company, details,
 * additions and updates go to that generation's module; the other handlers work on the stored
 * sheets. A change first finds its sheet or goal, then checks that it is the asker's turn, then
 * that a new or changed weightage fits, and only then writes to the stored objects that later
 * requests read.
 */
import { nameOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { isThird, policyOf } from './policies'
import {
  goalOf,
  hasPassed,
  mustBeChangeable,
  mustBeTurn,
  newGoal,
  type StoredGoal,
  type StoredSheet,
  sheetOf,
  sheetsOf,
} from './store'
import { addGoal, goalDetails, updateGoal } from './third/goals'
import { cycleOf, rulesForAll, sentComment, sentGoal, sentPerspectives, targetNames, weightOf } from './views'

/** The sheet that a write or a download names. */
export function namedSheet(asking: Asking) {
  // A request without a body, such as a download, names its sheet in the query.
  const { goalForWhom, ApTemplateId, FrequencyCodeId } = asking.body ?? asking.query
  return sheetOf(asking, goalForWhom, ApTemplateId, FrequencyCodeId)
}

const sending =
  ({ company, person }: Asking, sheet: StoredSheet) =>
  (goal: StoredGoal) =>
    sentGoal(company, sheet, goal, person)

const goalsIn = ({ goals }: StoredSheet, perspectiveId: number) =>
  goals.filter(goal => goal.perspectiveId === perspectiveId)

/**
 * Leaves out the id, the perspective and the comments, so an update keeps those of the stored
 * goal. The status returns to created whatever it was before.
 */
function readGoal({ body }: Asking) {
  const unit: number = body.GoalUOM
  // For a date, '2025-03-31T00:00:00' is kept as '2025-03-31'. With the other units a 0 stays 0,
  // and a missing value becomes null.
  const measure = (value?: string | number | null) =>
    unit === 0 && value ? String(value).slice(0, 10) : (value ?? null)
  if (!body.GoalName) refuse('A goal needs a name.')
  const targetName = targetNames[unit] ?? refuse('There is no such unit.')
  return {
    name: body.GoalName,
    description: body.GoalDescription || null,
    weightage: body.GoalWeightage,
    unit,
    target: measure(body.GoalTargets?.[0]?.[targetName]),
    stretchTarget: measure(body.StretchTarget),
    stretchWeightage: body.StretchWeightage,
    status: 'created',
  } satisfies Partial<StoredGoal>
}

function mustFit({ template, goals }: StoredSheet, goal: StoredGoal) {
  // A stretch goal has perspective 0 and no limit to fit into, since spreadStretch sets its
  // weightage afterwards.
  if (!goal.perspectiveId) return
  const { share, most } =
    template.perspectives.find(({ id }) => id === goal.perspectiveId) ??
    refuse('There is no such perspective.')
  // An update passes a changed copy with the stored goal's id. The stored one is left out here, or
  // its old weightage would count as well.
  const others = goals.filter(
    ({ id, perspectiveId }) => id !== goal.id && perspectiveId === goal.perspectiveId,
  )
  // With a fixed share of 60 and another goal at 35, a weightage of 25 fits and 26 does not; with
  // ranges, the same perspective allows up to 70. The negated comparison also refuses an undefined
  // weightage, which a plain <= 0 would let through.
  if (!(goal.weightage > 0) || weightOf([...others, goal]) > (template.hasFixedShares ? share : most))
    refuse('The weightage does not fit into the perspective.')
}

/** Stretch goals share 100 evenly. */
function spreadStretch(sheet: StoredSheet) {
  // Rounded down, so three goals get 33 each, 99 in all.
  const goals = goalsIn(sheet, 0)
  for (const goal of goals) goal.weightage = Math.floor(100 / goals.length)
}

function saved(asking: Asking, sheet: StoredSheet, goal: StoredGoal) {
  // Comes first, because the goal and the total sent back must show the new weightages.
  spreadStretch(sheet)
  const TotalPerspectiveWeightage = weightOf(goalsIn(sheet, goal.perspectiveId))
  return { Status: true, GoalDetails: { ...sending(asking, sheet)(goal), TotalPerspectiveWeightage } }
}

const perspectivesOf = (asking: Asking, sheet: StoredSheet) => ({
  Status: true,
  ErrorMessage: null,
  PerspectiveList: sentPerspectives(sheet, sending(asking, sheet)),
})

/** The sheet of the running year, where the asker has one. */
export const currentSheet = ({ company, person }: Asking) =>
  sheetsOf(company).find(
    ({ owner, template }) => owner === person && template.policy === policyOf(company, 'this'),
  )

export const pms: Answers['pms'] = {
  // The third generation's approvers use this editor too.
  pmsGetGoalsDetails(asking) {
    if (isThird(asking)) return { Status: true, GoalDetails: inPart(goalDetails(asking)) }
    const { GoalForWhom, APTemplateId, GoalFrequencyCodeId } = asking.query
    const sheet = sheetOf(asking, GoalForWhom, APTemplateId, GoalFrequencyCodeId)
    const GoalDetails = {
      ...rulesForAll,
      Perspectives: sentPerspectives(sheet, sending(asking, sheet)),
      StretchGoals: goalsIn(sheet, 0).map(sending(asking, sheet)),
    }
    return { Status: true, GoalDetails }
  },

  pmsGetMyGoals: asking =>
    perspectivesOf(asking, currentSheet(asking) ?? refuse('You have no goals this year.')),

  pmsGetManagerGoals(asking) {
    const { manager, template } = namedSheet(asking)
    // Searches the stored sheets directly, because sheetOf would refuse an asker who is not in the
    // workflow of the manager's own sheet.
    const theirs = sheetsOf(asking.company).find(
      sheet =>
        sheet.owner === manager && sheet.template.policy === template.policy && hasPassed(sheet, 'approval'),
    )
    return perspectivesOf(asking, theirs ?? refuse('The manager has no approved goals for this policy.'))
  },

  pmsAddGoal(asking) {
    if (isThird(asking)) return { Status: true, GoalDetails: addGoal(asking) }
    const sheet = namedSheet(asking)
    // The owner may write while the goals are being set, and the manager while they wait for
    // approval.
    mustBeTurn(asking, sheet, 'setting', 'approval')
    const goal = newGoal(asking.company, { ...readGoal(asking), perspectiveId: asking.body.PerspectiveId })
    mustFit(sheet, goal)
    sheet.goals.push(goal)
    return saved(asking, sheet, goal)
  },

  pmsUpdateGoal(asking) {
    if (isThird(asking)) return { Status: true, GoalDetails: updateGoal(asking) }
    const { sheet, goal } = goalOf(asking, asking.body.Id)
    mustBeTurn(asking, sheet, 'setting', 'approval')
    // A copy, so that a refusal by mustFit leaves the stored goal as it was. Object.assign then
    // writes into the object that the sheet already holds.
    const changed = { ...goal, ...readGoal(asking) }
    mustFit(sheet, changed)
    return saved(asking, sheet, Object.assign(goal, changed))
  },

  pmsDeleteGoal(asking) {
    const { sheet, goal } = goalOf(asking, asking.query.GoalId)
    mustBeTurn(asking, sheet, 'setting', 'approval')
    sheet.goals = sheet.goals.filter(one => one !== goal)
    spreadStretch(sheet)
    return true
  },

  pmsGoalsComments(asking) {
    const { comments } = goalOf(asking, asking.query.GoalId).goal
    return { Status: !!comments.length, CommentList: comments.length ? comments.map(sentComment) : null }
  },

  pmsAddCommentInGoal(asking) {
    const { sheet, goal } = goalOf(asking, asking.body.GoalId)
    // Everyone in the workflow may comment at any stage, so this checks moderation and the
    // policy's dates but not the turn.
    mustBeChangeable(asking, sheet, 'Commenting')
    const comment = { text: asking.body.Comments, author: asking.person, time: asking.company.now() }
    goal.comments.push(comment)
    return { Status: true, CommentList: sentComment(comment) }
  },

  pmsDownloadGoalSheet(asking) {
    const sheet = namedSheet(asking)
    const lines = sheet.goals.map(
      ({ name, weightage, target }) => `${name}: ${weightage}%, target ${target ?? '-'}`,
    )
    const FileName = `GoalSheet_${sheet.owner.code}.pdf`
    const file = new File([pdf(`Goals of ${nameOf(sheet.owner)}`, [cycleOf(sheet), ...lines])], FileName)
    return { Status: true, FileName, FilePath: addressOf(keepFile(asking.suite, file)) }
  },
}
