/*
 * Runs the evaluation of a goal sheet, where level 1 is the employee, 2 the manager and 3 the
 * reviewer. Marks, competency ratings and remarks are written level by level into the evaluation
 * kept for the sheet. submitGoalsEvaluation then closes a level: it moves the sheet on to the next
 * person, or back from the reviewer to the manager. A score for the final reports can be logged
 * only after that. The evaluation view and the PDF show the levels below 3 that seenLevels gives
 * for the asker.
 */
import { nameOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { sentAgile, success } from './agile'
import {
  evaluationOf,
  goalScoreOf,
  isStretchGoal,
  levelInTurn,
  markOf,
  mustBeEvaluated,
  scoresOf,
  seenLevels,
} from './evaluationStore'
import { sentBadges } from './peers'
import { gradeOf } from './people'
import { isThird } from './policies'
import {
  actorAt,
  advance,
  goalOf,
  hasPassed,
  moveTo,
  mustBeChangeable,
  type StoredGoal,
  type StoredSheet,
  sheetOf,
  stageOfLevel,
} from './store'
import { addGoalComment } from './third/comments'
import { cycleOf, sentComment, sentGoal, sentPerspectives } from './views'

function namedSheet(asking: Asking) {
  // Requests spell the template and frequency ids in two ways, and either is taken.
  const { GoalForWhom, APTemplateId, APTemplateID, FrequencyCodeId, FrequencyCodeID } =
    asking.body ?? asking.query
  return sheetOf(asking, GoalForWhom, APTemplateId ?? APTemplateID, FrequencyCodeId ?? FrequencyCodeID)
}

/** The reviewer gives one final score in place of marks. */
const scoredLevels = (asking: Asking, sheet: StoredSheet) =>
  seenLevels(asking, sheet).filter(level => level < 3)

function sentEvaluation(asking: Asking, sheet: StoredSheet) {
  const { company, person } = asking
  const { owner, template } = sheet
  const { agileRatings, reviewerComments, promotions, finalScore } = evaluationOf(sheet)
  const seen = scoredLevels(asking, sheet)
  // The employee gets null in place of the colleagues' feedback, the reviewer's remarks and the
  // promotions.
  const isOwn = person === owner
  // A level appears under a goal only once it has an achievement. The test is against undefined,
  // so a score of 0 is still sent.
  const send = (goal: StoredGoal) => ({
    ...sentGoal(company, sheet, goal, person),
    CommentCount: commentsOn(asking, sheet, goal).length,
    lstEvaluationDetails: seen
      .map(level => markOf(sheet, goal, level))
      .filter(({ achievement }) => achievement !== undefined)
      .map(mark => scoresOf(goal, mark)),
  })
  return {
    Perspectives: sentPerspectives(sheet, send),
    StretchGoals: sheet.goals.filter(isStretchGoal).map(send),
    lstEmployeeStatus: [{ AttributeTypeUnitDescription: gradeOf(owner) }],
    lstAgile: sentAgile(company, template.policy, owner).map(record => ({
      ...record,
      lstAgileRatings: seen
        .map(LevelId => ({ LevelId, Rating: agileRatings[LevelId]![record.tblCompetencyMasterID] }))
        .filter(({ Rating }) => Rating),
    })),
    lstOtherFeedback: isOwn ? null : sentBadges(company, template.policy, owner),
    objReviewerComments: isOwn ? null : reviewerComments.map(Comment => ({ Comment })),
    lstPromotion: isOwn
      ? null
      : Object.entries(promotions).map(([LevelId, choice]) => ({ LevelId, ...choice })),
    FinalScore: finalScore ?? null,
  }
}

/**
 * Both ends count as valid. Text such as '85' is refused, and so are null and NaN, which keeps the
 * stored scores numeric.
 */
function percent(value: unknown) {
  return typeof value === 'number' && value >= 0 && value <= 120
    ? value
    : refuse('A score lies between 0 and 120.')
}

/** Stretch goals have requests of their own. */
function commented(asking: Asking, id: unknown) {
  const found = goalOf(asking, id)
  // Ordinary and stretch requests share their handlers, and the request's key tells them apart. A
  // stretch goal asked for through getComments is refused, and so is an ordinary one through
  // getStretchComments.
  return isStretchGoal(found.goal) === /stretch/i.test(asking.key) ? found : refuse('There is no such goal.')
}

/** Also those that were written on the other road. */
function commentsOn(asking: Asking, sheet: StoredSheet, goal: StoredGoal) {
  // Comments on a mark are shown only for levels that the asker sees. They are merged into a new
  // list, so the goal's own stored comments stay as they are.
  const ofMarks = seenLevels(asking, sheet).flatMap(level => markOf(sheet, goal, level).comments)
  return [...goal.comments, ...ofMarks].toSorted((one, other) => one.time - other.time)
}

function comments(asking: Asking) {
  const { sheet, goal } = commented(asking, asking.query.GoalId)
  return commentsOn(asking, sheet, goal).map(sentComment)
}

const addComment = (asking: Asking) => {
  const { GoalId, Comments } = asking.body.GoalCommentDomainModel
  const { sheet, goal } = commented(asking, GoalId)
  mustBeChangeable(asking, sheet, 'Evaluation')
  goal.comments.push({ text: Comments, author: asking.person, time: asking.company.now() })
  return { Status: true }
}

export const pms: Answers['pms'] = {
  getEvaluationGoalsData: asking => sentEvaluation(asking, namedSheet(asking)),

  pmsEvaluateGoal(asking) {
    const { GoalId, LevelId, Achievement, StretchAchievement } = asking.body
    const { sheet, goal } = goalOf(asking, GoalId)
    const mark = markOf(sheet, goal, levelInTurn(asking, sheet, LevelId))
    // Both scores are checked before Object.assign runs, so a refusal of the second does not leave
    // the first one stored.
    Object.assign(mark, {
      achievement: percent(Achievement),
      stretchAchievement: percent(StretchAchievement),
    })
    return success({}, 'Goal evaluated successfully')
  },

  giveAgileRating(asking) {
    const { LevelId, tblCompetencyMasterID, Rating } = asking.body
    const sheet = namedSheet(asking)
    evaluationOf(sheet).agileRatings[levelInTurn(asking, sheet, LevelId)]![tblCompetencyMasterID] = Rating
    return success()
  },

  submitGoalsEvaluation(asking) {
    const { body, person, company } = asking
    const sheet = namedSheet(asking)
    const level = levelInTurn(asking, sheet, body.LevelId)
    const evaluation = evaluationOf(sheet)
    if (body.IsSentBack) {
      if (level !== 3 || !body.Comment) refuse('Only the reviewer sends back, with a remark.')
      evaluation.reviewerComments.push(body.Comment)
      // The manager's logged score goes too, so pmsCheckEmployeeScoreLoggedOrNot answers null for
      // level 2 until the manager has submitted and logged it again.
      delete evaluation.uploads[2]
      moveTo('manager', asking, sheet)
      return success()
    }
    // The reviewer needs a final score and no marks, while the other levels are checked goal by
    // goal. Both checks come before anything is stored.
    if (level === 3) evaluation.finalScore = percent(body.FinalScore)
    else mustBeEvaluated(sheet, sheet.goals, level)
    // The employee's level records no promotion. A level that submits again after being sent back
    // replaces its earlier choice.
    if (level > 1)
      evaluation.promotions[level] = {
        IsRecommended: body.IsRecommendedForPromotion,
        Description: body.PromotionDescription || null,
      }
    if (body.Comment)
      evaluation.overallComments.push({ text: body.Comment, author: person, time: company.now() })
    // The reviewer's remark is stored twice, because sentEvaluation reads this list and not
    // overallComments.
    if (level === 3 && body.Comment) evaluation.reviewerComments.push(body.Comment)
    // Stays last: it changes the stage and notifies the next person, so everything must be checked
    // and stored by then.
    advance(asking, sheet)
    return success()
  },

  pmsCheckEmployeeScoreLoggedOrNot: asking => [
    { GoalScore: evaluationOf(namedSheet(asking)).uploads[Number(asking.query.LevelID)]?.GoalScore ?? null },
  ],

  pmsAddScoreForFinalReports(asking) {
    const sheet = namedSheet(asking)
    const stage = stageOfLevel[asking.body.LevelID]!
    // The manager, for example, can log level 2 once the sheet is at reviewer or done, but not
    // after it was sent back. An unknown level has no stage and so no actor, and is refused as
    // well.
    if (actorAt(sheet, stage) !== asking.person || !hasPassed(sheet, stage))
      refuse('You have not submitted this level.')
    evaluationOf(sheet).uploads[asking.body.LevelID] = asking.body
    return success()
  },

  getComments: comments,
  getStretchComments: comments,
  pmsV3AddComment: asking => (isThird(asking) ? addGoalComment : addComment)(asking),
  addStretchComment: addComment,
}

export const microService: Answers['microService'] = {
  downloadEvaluationPDF(asking) {
    const sheet = namedSheet(asking)
    const seen = scoredLevels(asking, sheet)
    // Gives text such as 'self 90, manager 85'. Level 3 is filtered out of the seen levels, so any
    // level but 1 is the manager's.
    const scores = (of: (level: number) => number) =>
      seen.map(level => `${level === 1 ? 'self' : 'manager'} ${of(level)}`).join(', ')
    const file = pdf(`Evaluation of ${nameOf(sheet.owner)}`, [
      cycleOf(sheet),
      ...sheet.goals.map(
        goal => `${goal.name}: ${scores(level => scoresOf(goal, markOf(sheet, goal, level)).Score)}`,
      ),
      `Goal score: ${scores(level => goalScoreOf(sheet, level))}`,
    ])
    return addressOf(keepFile(asking.suite, new File([file], 'evaluation.pdf', { type: file.type })))
  },
}
