import { type Id, isSameId } from '#server/read'
import { offeredUnit } from '../../../evaluation/board/entries'
import type { Container } from '../../../shared/container'
import { actualOf, isNumeric, type Ratings, type RatingValues, ratingOf } from '../../../shared/ratings'
import type { OfferedUnit, PmsUnit } from '../../../shared/units'
import type { EvaluatedSheet, ThirdEntry, ThirdEvaluatedGoal } from './third.server'

/** An entry that doesn't name its level has it by its place. */
export const targetEntry = ({ EvaluateGoalTargets }: ThirdEvaluatedGoal, level: number) =>
  EvaluateGoalTargets.find(({ LevelNumber }, index) => (LevelNumber || index + 1) === level)

/** The position of an entry's band, also where the entry holds its description. */
export function bandPosition(
  { band, ManagerweightageAchievement }: ThirdEntry,
  { PercentageRatingsModel }: Ratings,
) {
  const named = PercentageRatingsModel.findIndex(({ RatingDescription }) => RatingDescription === band)
  return named < 0 ? ManagerweightageAchievement : named
}

/** What a goal still lacks at this level, in the words that follow its name. */
export function ratingGap(data: Ratings, goal: ThirdEvaluatedGoal, units: OfferedUnit[], level: number) {
  const entry = targetEntry(goal, level)
  const unit = offeredUnit(goal, units)
  if (unit && actualOf(entry, unit) === undefined) return 'actual is mandatory'
  if (ratingOf(entry, data) === undefined) return 'rating is mandatory'
}

type Named = Pick<Container, 'GoalForWhom' | 'APTemplateId' | 'Id' | 'LevelId'>

const head = (sheet: Named, data: EvaluatedSheet, RespondentId: Id) => ({
  EmployeeId: sheet.GoalForWhom,
  RespondentId,
  APTemplateId: sheet.APTemplateId,
  GoalContainerId: sheet.Id,
  CalenderDetails: data.CalenderDetails,
})

const evaluatorOf = (sheet: Named, data: EvaluatedSheet, respondentId: Id) =>
  data.EvaluatorRatingList.findLast(
    one => one.LevelId === sheet.LevelId && isSameId(one.EvaluatorId, respondentId),
  )

/** What the evaluator has entered for one goal. */
interface Entered extends RatingValues {
  goalId: Id
  unit?: PmsUnit
  actual: string
}

/** An actual that stands in the entry already goes back as it came. */
const enteredFields = (data: Ratings, entry: ThirdEntry, { unit, actual, rating, band }: Entered) => ({
  ...(unit &&
    String(actualOf(entry, unit)) !== actual && {
      [unit.actual]: { date: `${actual}T23:59:59`, number: Number(actual), text: actual }[unit.field],
    }),
  ...(isNumeric(data)
    ? { GoalTargetNumber: Number(rating) }
    : { GoalTargetPercentage: Number(rating), ManagerweightageAchievement: Number(band) }),
})

/** The whole sheet as a draft, with what was entered; the level's bands go by their positions. */
export function methodToCreateSaveReq(
  sheet: Named,
  data: EvaluatedSheet,
  respondentId: Id,
  entered: Entered,
) {
  const asSent = (goal: ThirdEvaluatedGoal, entry: ThirdEntry) => {
    if (entry !== targetEntry(goal, sheet.LevelId)) return entry.asCame
    const position = bandPosition(entry, data)
    return {
      ...entry.asCame,
      ...(position !== undefined && { ManagerweightageAchievement: position }),
      ...(isSameId(goal.Id, entered.goalId) && enteredFields(data, entry, entered)),
    }
  }
  const evaluator = evaluatorOf(sheet, data, respondentId)
  return {
    ...head(sheet, data, respondentId),
    EvaluatePerspectiveDomainModel: [data.Perspectives.length],
    Goals: data.Goals.map(goal => ({
      EvaluateGoalTargets: goal.EvaluateGoalTargets.map(entry => asSent(goal, entry)),
    })),
    LevelId: sheet.LevelId,
    ...(evaluator && { OverallWeightage: (Number(evaluator.AverageRating) || 0).toFixed(2) }),
  }
}

/** The server wants the number of perspectives at the head of their list, unless the first one's goals stand there. */
export function createRequestForFinalService(
  sheet: Named,
  data: EvaluatedSheet,
  respondentId: Id,
  comment: string,
) {
  const targetsOf = (listed: ThirdEvaluatedGoal) => {
    const goal = data.Goals.find(({ Id }) => isSameId(Id, listed.Id)) ?? listed
    return { EvaluateGoalTargets: goal.EvaluateGoalTargets.map(({ asCame }) => asCame) }
  }
  const perspectives: unknown[] = [data.Perspectives.length]
  data.Perspectives.forEach(({ Weightage, Goals }, position) => {
    if (Weightage > 0 && Goals.length) perspectives[position] = { Goals: Goals.map(targetsOf) }
  })
  const evaluator = evaluatorOf(sheet, data, respondentId)
  return {
    ...head(sheet, data, respondentId),
    EvaluatePerspectiveDomainModel: perspectives,
    LevelId: sheet.LevelId,
    ...(comment && { Comment: comment }),
    ...(evaluator && { OverallWeightage: Number(evaluator.AverageRating) ? evaluator.AverageRating : '1' }),
  }
}
