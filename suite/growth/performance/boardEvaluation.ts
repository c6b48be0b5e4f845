/*
 * Serves the evaluation board, where the employee, the manager and the reviewer rate a goal sheet
 * one after the other as levels 1 to 3. Marks live in the sheet's stored evaluation as
 * percentages, whichever scale the template uses; sentRating turns them into the scale's form on
 * the way out, and posted turns them back on the way in. Saving a rating or comment and finalizing
 * first ask levelInTurn whether the asker may act at the named level. Finalizing fills in the
 * stretch goals, which the board leaves out, and advances the sheet.
 */
import { gradeWeights } from '#features/growth/performance/shared/grades'
import { badgeOf } from '#features/growth/performance/shared/peerBadges'
import { twoDecimals } from '#features/growth/performance/shared/twoDecimals'
import { units } from '#features/growth/performance/shared/units'
import { nameOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import {
  evaluationOf,
  goalScoreOf,
  isStretchGoal,
  levelInTurn,
  levels,
  type Mark,
  markOf,
  mustBeEvaluated,
  seenLevels,
  share,
} from './evaluationStore'
import { sentBadges } from './peers'
import { gradeOf, idOf } from './people'
import {
  actorAt,
  advance,
  goalOf,
  mustBeTurn,
  type StoredGoal,
  type StoredSheet,
  sheetOf,
  stageOfLevel,
} from './store'
import { sentComment, sentGoal } from './views'

export const numericRatings = [
  'Far below target',
  'Below target',
  'Close to target',
  'On target',
  'Outstanding',
].map((text, index) => ({ RatingNumber: index + 1, RatingDescription: `${index + 1} - ${text}` }))

/**
 * The ends are whole percentages and both belong to the band. The order matters, as sentRating
 * takes the first band whose end is not exceeded and sends its position.
 */
export const bands = [
  { StartRating: 0, EndRating: 60, RatingDescription: 'Needs improvement' },
  { StartRating: 61, EndRating: 80, RatingDescription: 'Partly meets' },
  { StartRating: 81, EndRating: 100, RatingDescription: 'Meets' },
  { StartRating: 101, EndRating: 120, RatingDescription: 'Exceeds' },
]

const actors: Record<number, string> = { 1: 'Self', 2: 'Manager', 3: 'Reviewer' }

const isNumeric = ({ template }: StoredSheet) => template.ratings === 'numeric'
/**
 * The assertions rest on each level having a stage and each such stage an actor, so calls must
 * keep to the levels 1, 2 and 3.
 */
const evaluatorAt = (sheet: StoredSheet, level: number) => actorAt(sheet, stageOfLevel[level]!)!

/** The board knows no stretch goals. */
const goalsOf = ({ goals }: StoredSheet) => goals.filter(goal => !isStretchGoal(goal))

/**
 * Fills the fields of the sheet's own scale and leaves the others null; an unrated goal has null
 * in all three. On the numeric scale 80 percent becomes 4, 120 percent is cut from 6 to 5, and 5
 * percent, which rounds to 0, is raised to 1. On the percentage scale 80 keeps its value and gets
 * position 1, as it exceeds 60 but not 80.
 */
function sentRating(sheet: StoredSheet, achievement: number | undefined) {
  const none = { GoalTargetNumber: null, GoalTargetPercentage: null, ManagerweightageAchievement: null }
  if (achievement === undefined) return none
  if (isNumeric(sheet)) return { ...none, GoalTargetNumber: Math.min(5, Math.round(achievement / 20) || 1) }
  const position = bands.findIndex(({ EndRating }) => achievement <= EndRating)
  return { ...none, GoalTargetPercentage: achievement, ManagerweightageAchievement: position }
}

/**
 * The order of the spreads matters: the empty actual values come first, so that the one field
 * belonging to the goal's unit can overwrite its default. An actual of 0 or '' is falsy and leaves
 * the defaults standing. Unit 0 is a date, stored as ten characters and sent with a midnight time.
 */
const sentEntry = (
  sheet: StoredSheet,
  goal: StoredGoal,
  level: number,
  { achievement, actual, comments }: Mark,
) => ({
  LevelNumber: level,
  RespondentId: idOf(evaluatorAt(sheet, level)),
  GoalFrequencyCodeId: sheet.frequency,
  GoalFrequencyCode: null,
  ActualGoalTargetDate: null,
  ActualGoalTargetNumber: 0,
  ActualGoalTargetPercentage: 0,
  ActualGoalTargetText: null,
  ...(actual && { [units[goal.unit]!.actual]: goal.unit === 0 ? `${actual}T00:00:00` : actual }),
  ...sentRating(sheet, achievement),
  GoalComment: comments.length ? comments.map(sentComment) : null,
})

function sentSheet(asking: Asking, sheet: StoredSheet) {
  const { company, person } = asking
  const { documents, overallComments } = evaluationOf(sheet)
  // Decides how much the reader gets. Entries for all three levels are sent, but an unseen one
  // holds an empty mark, so its rating and comments are null. A reader who sees level 1 alone gets
  // just their own overall comments. In the score list, a level with no rated goal shows null, to
  // set it apart from a score of 0.
  const seen = seenLevels(asking, sheet)
  return {
    EmployeeId: idOf(sheet.owner),
    GoalFrequencyCodeId: sheet.frequency,
    Goals: goalsOf(sheet).map(goal => ({
      ...sentGoal(company, sheet, goal, person),
      GoalMOP: goal.perspectiveId === 1 ? 'Monthly production report' : null,
      GoalStatus: goal.status,
      APGoalContainerId: sheet.id,
      GoalDocument: documents[goal.id] ? { FileName: documents[goal.id] } : null,
      EvaluateGoalTargets: levels.map(level =>
        sentEntry(sheet, goal, level, seen.includes(level) ? markOf(sheet, goal, level) : { comments: [] }),
      ),
    })),
    GoalComment: overallComments
      .filter(({ author }) => seen.length > 1 || author === person)
      .map(sentComment),
    NumericRatingsModel: isNumeric(sheet) ? numericRatings : null,
    PercentageRatingsModel: isNumeric(sheet) ? null : bands,
    EvaluatorRatingList: levels.map(LevelId => ({
      EvaluatorId: idOf(evaluatorAt(sheet, LevelId)),
      EvaluatorName: nameOf(evaluatorAt(sheet, LevelId)),
      LevelId,
      ActorModel: { Description: actors[LevelId] },
    })),
    IsGoalScoreVisible: true,
    IsDetailsScoringTableVisible: false,
    DetailScoreViewModel: {
      DetailScoreList: seen.map(level => ({
        ActorName: actors[level],
        GoalScore_Wtg: goalsOf(sheet).some(goal => markOf(sheet, goal, level).achievement !== undefined)
          ? goalScoreOf(sheet, level)
          : null,
        CompetencyScore_Wtg: null,
      })),
    },
  }
}

function namedSheet(asking: Asking) {
  // The sheet is named in the body when there is one, otherwise in the query, so reading and
  // writing handlers can share this.
  const { EmployeeId, APTemplateId, GoalFrequencyCodeId } = asking.body ?? asking.query
  return sheetOf(asking, EmployeeId, APTemplateId, GoalFrequencyCodeId)
}

type Posted = Record<string, string | number | null>

/** A goal and the asker's entry for it, as they stand in the sheet that was sent back. */
function posted({ body }: Asking, sheet: StoredSheet, { id }: StoredGoal) {
  const goal = body.Goals.find(({ Id }: Posted) => Id === id)
  const entry: Posted =
    goal?.EvaluateGoalTargets.find(({ LevelNumber }: Posted) => LevelNumber === body.LevelId) ?? {}
  // A numeric rating counts 20 percent a step, so 4 becomes 80, which sentRating turns back into
  // 4.
  const achievement = isNumeric(sheet)
    ? 20 * Number(entry.GoalTargetNumber)
    : Number(entry.GoalTargetPercentage)
  // A missing goal or entry gives NaN above, which becomes 0 here: calculateOverallScore then adds
  // nothing for it, and saveGoalEvaluation refuses it.
  return { entry, achievement: achievement || 0, document: goal?.GoalDocument?.FileName }
}

const mean = (values: number[]) =>
  values.length ? values.reduce((sum, value) => sum + value, 0) / values.length : 0

/** With the values and the peers' feedback, as on the panels. */
function finalScoreOf({ company }: Asking, sheet: StoredSheet) {
  const { owner, template } = sheet
  const weights = gradeWeights(gradeOf(owner) ?? '')
  // Level 3 is the reviewer, whose marks alone make the goal part of the final score.
  const goals = goalScoreOf(sheet, 3)
  // Where the grade gives goals no weight, the goal score stands by itself and the other parts are
  // not mixed in.
  if (!weights.goals) return goals
  // The manager's ratings, at level 2, run in steps of 20 percent like the numeric scale: 4, 4 and
  // 3 average 3.67 and give about 73.3. Without ratings the mean is 0, not NaN.
  const agile = 20 * mean(Object.values(evaluationOf(sheet).agileRatings[2]!))
  const peers = mean(
    sentBadges(company, template.policy, owner).flatMap(({ BadgeID }) => badgeOf(BadgeID || 0)?.score ?? []),
  )
  return twoDecimals((goals * weights.goals + agile * weights.agile + peers * weights.peers) / 100)
}

export const pms: Answers['pms'] = {
  evaluateGoalListByEmpId: asking => sentSheet(asking, namedSheet(asking)),

  calculateOverallScore(asking) {
    const sheet = namedSheet(asking)
    // Works on the sheet as posted, not on the stored marks, and saves nothing. A goal weighing 30
    // with an achievement of 80 adds 24.
    const scores = goalsOf(sheet).map(goal => share(goal.weightage, posted(asking, sheet, goal).achievement))
    return twoDecimals(scores.reduce((sum, score) => sum + score, 0))
  },

  saveGoalEvaluation(asking) {
    const { sheet, goal } = goalOf(asking, asking.body.GoalId)
    const mark = markOf(sheet, goal, levelInTurn(asking, sheet, asking.body.LevelId))
    const { entry, achievement, document } = posted(asking, sheet, goal)
    // The posted field holds the band's description, whereas sentRating sends the band's position
    // under the same name.
    const band = bands.find(
      ({ RatingDescription }) => RatingDescription === entry.ManagerweightageAchievement,
    )
    const isInBand = band && achievement >= band.StartRating && achievement <= band.EndRating
    // A percentage must lie in the band sent with it: 85 with 'Meets' passes, 75 with 'Meets' is
    // refused. The mark is written further down, so a refusal leaves its values unchanged.
    if (!achievement || !(isNumeric(sheet) || isInBand)) refuse('The rating is not on the scale.')
    const actual = String(entry[units[goal.unit]!.actual] ?? '')
    // Reads the same text in three ways and keeps the one that fits the goal's unit. Cutting a
    // date to ten characters drops the time that sentEntry appends.
    mark.actual = { date: actual.slice(0, 10), number: Number(actual), text: actual }[units[goal.unit]!.field]
    mark.achievement = achievement
    // A goal sent back without a document clears the stored file name.
    evaluationOf(sheet).documents[goal.id] = document
    return true
  },

  addCommentGoalEvaluation(asking) {
    const { body, person, company } = asking
    const { sheet, goal } = goalOf(asking, body.GoalId)
    // markOf creates the mark if there is none, so a comment may come before the rating; the goal
    // still counts as not evaluated, because its achievement stays undefined.
    const { comments } = markOf(sheet, goal, levelInTurn(asking, sheet, body.LevelId))
    comments.push({ text: body.Comment, author: person, time: company.now() })
    return true
  },

  deleteDocumentGoalEval(asking) {
    const { sheet, goal } = goalOf(asking, asking.query.goalId)
    mustBeTurn(asking, sheet, 'self', 'manager', 'reviewer')
    delete evaluationOf(sheet).documents[goal.id]
    return true
  },

  finalizeApproveGoal(asking) {
    const { body, person, company } = asking
    const sheet = namedSheet(asking)
    const level = levelInTurn(asking, sheet, body.LevelId)
    const evaluation = evaluationOf(sheet)
    // Checks just the goals that the board shows, since nobody could rate a stretch goal here.
    mustBeEvaluated(sheet, goalsOf(sheet), level)
    // Stretch goals get 0 unless they already have an achievement. This leaves the goal score
    // alone, because scoresOf counts what they earn as stretch score.
    for (const goal of sheet.goals.filter(isStretchGoal)) markOf(sheet, goal, level).achievement ??= 0
    if (body.Comment)
      evaluation.overallComments.push({ text: body.Comment, author: person, time: company.now() })
    if (level === 3) evaluation.finalScore = finalScoreOf(asking, sheet)
    // Comes last, so that a refusal by the checks above leaves the sheet at its stage.
    advance(asking, sheet)
    return true
  },
}
