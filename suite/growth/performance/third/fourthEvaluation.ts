/*
 * Serves the evaluation of a goal sheet from its configuration to the final submission. Reads go
 * through queriedSheet and show only what evaluatorsSeen allows the asker; writes go through
 * sheetInTurn, which also checks the turn and the level. Marks land in the store of `./marks`,
 * from which both the goal details and the scores are read back. Submitting comes last, as it
 * needs a mark for everything the person rates.
 */
import { nameOf } from '#suite/company'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { bands } from '../boardEvaluation'
import { idOf } from '../people'
import { sentComment } from '../views'
import { commentsOfType } from './comments'
import { documentsOf } from './documents'
import {
  bestRating,
  competencyWeightage,
  evaluatorsSeen,
  marksOf,
  mustBeEvaluated,
  queriedSheet,
  saveMark,
  scoresOf,
  sheetInTurn,
} from './marks'
import { hasFinalized } from './questionnaire'
import { addComment, type Goal, goalOf, levelOf, type Sheet, submitEvaluation } from './store'

/**
 * A target of unit 0 is a plain date and gets a midnight time for the reply. The document list is
 * cut to its first entry, or null when there is none.
 */
const sentGoal = ({ person }: Asking, sheet: Sheet, goal: Goal) => ({
  id: goal.id,
  goalName: goal.name,
  goalDescription: goal.description,
  goalWeightage: goal.weightage,
  goalUOM: goal.unit,
  goalTarget: goal.unit === 0 ? `${goal.target}T00:00:00` : goal.target,
  goalDocument: documentsOf(goal).map(({ id, name }) => ({ documentId: id, fileName: name }))[0] ?? null,
  evaluateGoalTarget: evaluatorsSeen(sheet, person).flatMap(one => {
    const mark = marksOf(sheet, one).get(goal.id)
    // An evaluator who hasn't rated this goal yet adds no entry, because flatMap drops the empty
    // array.
    if (!mark) return []
    return {
      levelNumber: levelOf(sheet, one),
      evaluatorName: nameOf(one),
      actualGoalTargetValue: mark.actual,
      goalRating: mark.rating,
    }
  }),
  evaluateGoalComments: commentsOfType(goal, 3).map(({ id, text, level }) => ({
    id,
    comments: text,
    levelId: level,
  })),
})

/** The actual's share of the target; a date is met or missed. */
function ratingFor(sheet: Sheet, { unit, target }: Goal, actual: string) {
  // Unit 3 is text, which has no share to compute. An empty or zero target is refused as well,
  // which also keeps the division below from dividing by zero.
  if (unit === 3 || !target) return refuse('No rating follows from this actual.')
  // Dates are compared as text, which orders them correctly only while both are YYYY-MM-DD. An
  // actual of 2030-03-31 against the same target gives 100, and 2030-04-01 gives 60.
  if (unit === 0) return actual <= String(target) ? 100 : 60
  // An actual of 30 against a target of 40 gives 75. An actual of 60 gives 150, which is cut to
  // bestRating where the scale ends lower, so saveMark won't refuse the result as too high.
  return Math.min(Math.round((100 * Number(actual)) / Number(target)), bestRating(sheet))
}

export const microService: Answers['microService'] = {
  getEvaluationConfig(asking) {
    const isFourth = queriedSheet(asking).cycle.variant === 'fourth'
    return {
      evalConfigTab: {
        IsGoalsProcess: true,
        IsCompetencyEvaluation: true,
        isCompetency: 1,
        isPreviousCopyRating: Number(isFourth),
        isAutoRatingApplicable: Number(isFourth),
      },
      ratingMaster: bands.map(band => ({
        ratingType: 'Percentage',
        ratingNumber: band.StartRating,
        endRating: band.EndRating,
        ratingDescription: band.RatingDescription,
      })),
      scaleMaster: { competencyWeightage },
      appraisalLevelList: [1, 2].map(alLevelNumber => ({
        alLevelNumber,
        isGoalScoreVisible: true,
        isRatingDisabled: false,
        isActualDisabled: null,
        isRatingDisabledForCompetency: false,
        isComment: isFourth,
        isCommentVisible: true,
      })),
    }
  },

  getGoalEvaluationDetails(asking) {
    const sheet = queriedSheet(asking)
    // Decides which comments of type 3 and above are sent below; those of lower types go out
    // whoever wrote them.
    const seen = evaluatorsSeen(sheet, asking.person)
    return {
      perspectives: sheet.cycle.perspectives.map(({ id, name }) => {
        const goals = sheet.goals.filter(({ perspectiveId }) => perspectiveId === id)
        return {
          perspectiveName: name,
          goals: goals.length ? goals.map(goal => sentGoal(asking, sheet, goal)) : null,
        }
      }),
      goalComments: sheet.comments
        .filter(({ type, author }) => type < 3 || seen.includes(author))
        .map(comment => ({
          comment: comment.text,
          createdByName: nameOf(comment.author),
          createdDate: sentComment(comment).CreatedDate,
          frequencyCode: sheet.cycle.frequencies[sheet.frequency - 1],
        })),
    }
  },

  getAutoRatingValue(asking) {
    const { sheet, goal } = goalOf(asking, asking.query.goalId)
    return { rating: ratingFor(sheet, goal, asking.query.actual) }
  },

  saveGoalRatingAndTarget(asking) {
    const { goalId, actualGoalTargetValue: actual, goalRating: rating } = asking.body
    saveMark(sheetInTurn(asking), asking.person, goalId, { actual, rating })
    return good(null, { message: 'Goal evaluation saved.' })
  },

  getScoreAfterRating(asking) {
    const sheet = queriedSheet(asking)
    const scores = evaluatorsSeen(sheet, asking.person).flatMap(one => {
      const { goals, competency, total } = scoresOf(sheet, one)
      // The total is null only while neither goals nor competencies have a rating, so someone who
      // has rated just one of them is still listed.
      if (total === null) return []
      return {
        levelId: levelOf(sheet, one),
        evaluatorId: idOf(one),
        evaluatorName: nameOf(one),
        goalScore: goals,
        competencyScore: competency,
        totalScore: total,
      }
    })
    // evaluatorsSeen starts with the owner, so reversing puts the managers first and the owner
    // last.
    return scores.length ? scores.reverse() : refuse('No record found.')
  },

  submitFinalEvaluation(asking) {
    const { body, person } = asking
    const sheet = sheetInTurn(asking)
    // Each check stands before the first write, so a refused submission leaves neither a comment
    // nor a changed stage.
    mustBeEvaluated(sheet, person)
    if (sheet.cycle.hasQuestionnaire && !hasFinalized(asking, sheet))
      refuse('The questionnaire has not been finalized.')
    // Spaces don't count towards the limit: 3000 letters with 400 spaces between them pass. A
    // missing comment passes too, since undefined > 3000 is false.
    if (body.comment?.replaceAll(' ', '').length > 3000) refuse('The overall comment is too long.')
    addComment(asking, sheet, { text: body.comment, type: 3, level: body.levelId })
    submitEvaluation(asking, sheet)
    return good(null, { message: 'Evaluation submitted.' })
  },
}
