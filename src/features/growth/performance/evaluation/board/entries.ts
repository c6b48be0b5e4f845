import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import type { Id } from '#server/read'
import type { Container } from '../../shared/container'
import { actualOf, bandOf, isNumeric, type RatingValues, ratingOf } from '../../shared/ratings'
import { type OfferedUnit, type PmsUnit, unitNamed } from '../../shared/units'
import type { BoardGoal, BoardSheet } from './board.server'

export const boardEntry = (goal: BoardGoal, level: number) =>
  goal.EvaluateGoalTargets.find(({ LevelNumber }) => LevelNumber === level)

/** None where the template doesn't offer the goal's unit. */
export function offeredUnit(goal: Pick<BoardGoal, 'GoalUOM'>, units: OfferedUnit[]) {
  const offered = units.find(({ id }) => id === goal.GoalUOM)
  return offered && unitNamed(offered.name)
}

declare global {
  interface SessionVars {
    /** The ids of the goals on which the user has written an evaluation comment. */
    commentedGoals: Set<Id>
  }
}

/** Where no goal tells of comments of its own, one on the sheet will do. */
export function isCommented(sheet: BoardSheet, goal: BoardGoal, level: number, hasOverall: boolean) {
  if (boardEntry(goal, level)?.GoalComment.length || sessionVars.commentedGoals?.has(goal.Id)) return true
  const isToldByGoal = sheet.Goals.some(one =>
    one.EvaluateGoalTargets.some(entry => entry.GoalComment.length),
  )
  return !isToldByGoal && (sheet.GoalComment.length > 0 || hasOverall)
}

/** What a goal still lacks at this level, in the words that follow its name. */
export function boardGap(
  sheet: BoardSheet,
  goal: BoardGoal,
  units: OfferedUnit[],
  level: number,
  overall?: string,
) {
  const entry = boardEntry(goal, level)
  const unit = offeredUnit(goal, units)
  if (!units.length || (unit && actualOf(entry, unit) === undefined)) return 'actual is mandatory'
  if (!ratingOf(entry, sheet)) return 'rating is mandatory'
  if (!isCommented(sheet, goal, level, !!overall)) return 'at least one comment is mandatory'
}

/** What keeps the level from finalizing, goal by goal. */
export const boardGaps = (sheet: BoardSheet, units: OfferedUnit[], level: number, overall?: string) =>
  sheet.Goals.flatMap(goal => {
    const gap = boardGap(sheet, goal, units, level, overall)
    return gap ? t('For Goal name:{goalName} {gap}', { goalName: goal.GoalName, gap: t(gap) }) : []
  })

/** What the evaluator has entered for one goal. */
interface Entered extends RatingValues {
  goal: BoardGoal
  unit?: PmsUnit
  actual: string
  document?: string
}

function ratingAsSent(sheet: BoardSheet, entered: Entered, frequency: unknown) {
  if (isNumeric(sheet))
    return {
      GoalTargetNumber: Number(entered.rating) || null,
      IsEmptyDate: false,
      IsEmptyNumber: false,
      IsEmptyPercentage: false,
      IsEmptyText: false,
    }
  const band = bandOf(sheet, entered)
  return (
    band && {
      GoalTargetPercentage: entered.rating || null,
      ManagerweightageAchievement: band.RatingDescription,
      GoalFrequencyCode: frequency,
      MinValue: band.StartRating,
      MaxValue: band.EndRating,
      IsEmptyPercentage: false,
      IsGoalTargetPercentage: false,
      IsPercentTextEnable: true,
    }
  )
}

function goalAsSent(sheet: BoardSheet, container: Container, entered: Entered) {
  const { goal, unit, actual, document } = entered
  const own = boardEntry(goal, container.LevelId)
  const isActualKept = unit && String(actualOf(own, unit) ?? '') === actual
  const changes = {
    ...(unit &&
      !isActualKept && {
        [unit.actual]: (actual && unit.field === 'date' ? `${actual}T23:59:59` : actual) || null,
      }),
    ...ratingAsSent(sheet, entered, own?.GoalFrequencyCode || container.FrequencyCodeId),
  }
  return {
    ...goal.asCame,
    GoalDocument: document ? { FileName: document } : null,
    EvaluateGoalTargets: goal.EvaluateGoalTargets.map(one =>
      one === own ? { ...one.asCame, ...changes } : one.asCame,
    ),
  }
}

/** The sheet as the server wants it back, with what was entered. */
export function getRequest(sheet: BoardSheet, container: Container, entered?: Entered) {
  const { APTemplateId, LevelId } = container
  const evaluator = sheet.EvaluatorRatingList.find(one => one.LevelId === LevelId)
  const details = sheet.DetailScoreViewModel
  const DetailScoreList = details.DetailScoreList.map(row => ({
    ...row.asCame,
    addedScore: `${row.GoalScore_Wtg ?? 0} + ${row.CompetencyScore_Wtg ?? 0} = `,
  }))
  return {
    ...sheet.asCame,
    Goals: sheet.Goals.map(goal =>
      goal === entered?.goal ? goalAsSent(sheet, container, entered) : goal.asCame,
    ),
    ...(DetailScoreList.length > 0 && { DetailScoreViewModel: { ...details.asCame, DetailScoreList } }),
    ...(!!APTemplateId && { APTemplateId: String(APTemplateId) }),
    ...(LevelId !== 0 && { LevelId, ...(evaluator && { RespondentId: evaluator.EvaluatorId }) }),
  }
}
