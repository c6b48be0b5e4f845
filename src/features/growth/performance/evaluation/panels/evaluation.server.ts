/*
 * Holds the requests of the panels' evaluation and the shapes of their replies. A sheet is read
 * through evaluation, which reshapes the server's reply into what the pages draw; goals, agile
 * ratings and whole submissions are sent back with the same four fields that name the sheet.
 * Scores for the reports go by a separate pair of requests, one that asks whether they are missing
 * and one that adds them.
 */
import {
  count,
  first,
  type Id,
  list,
  map,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { harmless, microService, quiet } from '#server/servers'
import { type Container, endsStep } from '../../shared/container'
import { hasNoOtherCode } from '../../shared/listed'
import { agileFields } from '../../shared/posts'
import { type PmsUser, pms } from '../../shared/request'
import { goalWith, perspectiveOf, withStretchGoals } from '../../shared/sheet'
import { completionsSent } from '../../tasks/completion'

/**
 * The position in lstEvaluationDetails tells who scored, as the entries carry no level. Readers
 * count them or take them by index, so the order must be kept.
 */
const evaluatedGoal = goalWith({
  /** The employee's own evaluation, then the manager's. */
  lstEvaluationDetails: list(record({ Score: count, StretchScore: count })),
})
export type PanelEvaluatedGoal = Read<typeof evaluatedGoal>

/**
 * Unlike the goals' evaluations, each rating names its level, so these are found by LevelId and
 * their order doesn't matter.
 */
const agileRecord = record({
  ...agileFields,
  lstAgileRatings: list(record({ LevelId: count, Rating: count })),
})
export type AgileRecord = Read<typeof agileRecord>

const sent = record({
  Perspectives: list(perspectiveOf(evaluatedGoal, {})),
  StretchGoals: list(evaluatedGoal),
  lstEmployeeStatus: first(record({ AttributeTypeUnitDescription: text })),
  lstAgile: list(agileRecord),
  lstOtherFeedback: list(
    record({
      FeedbackProviderEmployeeCode: text,
      FeedbackProviderEmployeeName: text,
      Reason: text,
      BadgeID: number,
    }),
  ),
  objReviewerComments: list(record({ Comment: text })),
  lstPromotion: rowsWith(
    'IsRecommended',
    record({ LevelId: count, IsRecommended: optional(yes), Description: text }),
  ),
  /** The reviewer's, once it is submitted; 0 is none. */
  FinalScore: map(number, score => score || undefined),
})

/**
 * Perspectives are filtered after the stretch goals were merged in, so emptiness is judged on the
 * merged list. An evaluation without goals therefore has no perspectives, which the goals step
 * takes as its empty case. A missing employee status gives an empty grade.
 */
const evaluation = map(sent, ({ Perspectives, StretchGoals, lstEmployeeStatus, ...rest }) => ({
  ...rest,
  Perspectives: withStretchGoals(Perspectives, StretchGoals).filter(({ Goals }) => Goals.length),
  grade: lstEmployeeStatus?.AttributeTypeUnitDescription ?? '',
}))
export type PanelEvaluation = Read<typeof evaluation>

const sheetOf = ({ GoalForWhom, APTemplateId, FrequencyCodeId, LevelId }: Container) => ({
  GoalForWhom,
  APTemplateId,
  FrequencyCodeId,
  LevelId,
})

export const getEvaluationGoalsData = (container: Container) =>
  pms.get('getEvaluationGoalsData', sheetOf(container), evaluation, {
    quiet: true,
    fallback: 'Unable to fetch goals data. Please try again.',
  })

/** With all that was completed until now. */
export async function evaluationOfNow(container: Container) {
  // Has to be awaited before the read, or the sheet could come back without task progress that is
  // still on its way.
  await completionsSent()
  return getEvaluationGoalsData(container)
}

/** A good reply has a message. The pages tell of any other. */
const outcome = map(first(record({ Code: count, Message: text })), said => {
  // Saved means code 1 together with a message. Code 1 with an empty message counts as not saved,
  // and the message of any other code is dropped, so callers fall back on their own words.
  const message = said?.Code === 1 ? said.Message : ''
  return { isSaved: !!message, message }
})
export type PanelOutcome = Read<typeof outcome>

/**
 * For requests whose reply goes through outcome, which looks at the code itself.
 */
const judgedByPage = { anyCode: true }

export const evaluateGoal = (
  container: Container,
  GoalId: Id,
  Achievement: number,
  StretchAchievement: number,
) =>
  pms.post('pmsEvaluateGoal', { ...sheetOf(container), GoalId, Achievement, StretchAchievement }, outcome, {
    ...judgedByPage,
    ...harmless,
  })

export const giveAgileRating = (
  container: Container,
  { tblCompetencyMasterID }: AgileRecord,
  Rating: number,
) =>
  pms.post('giveAgileRating', { ...sheetOf(container), tblCompetencyMasterID, Rating }, unread, {
    ...harmless,
    isDone: hasNoOtherCode,
  })

/**
 * Serves both directions: with IsSentBack true only a comment goes along, while a submission may
 * add the promotion fields and the final score.
 */
interface Submission {
  IsSentBack: boolean
  Comment?: string
  IsRecommendedForPromotion?: boolean
  PromotionDescription?: string
  FinalScore?: number
}

export const submitGoalsEvaluation = (container: Container, submission: Submission) =>
  pms.post('submitGoalsEvaluation', { ...sheetOf(container), ...submission }, outcome, {
    ...judgedByPage,
    ...endsStep(container),
  })

/**
 * These requests spell their keys with a capital ID, so sheetOf can't stand in here. ManagerID is
 * the EmployeeId of the user that pms passes in, whichever level the container is at.
 */
const levelOf = (container: Container, me: PmsUser) => ({
  GoalForWhom: container.GoalForWhom,
  ManagerID: me.EmployeeId,
  LevelID: container.LevelId,
  APTemplateID: container.APTemplateId,
  FrequencyCodeID: container.FrequencyCodeId,
})

/** Whether the server says that it holds no scores of this level. */
export const isScoreMissing = (container: Container) =>
  pms.get(
    'pmsCheckEmployeeScoreLoggedOrNot',
    me => levelOf(container, me),
    map(first(record({ GoalScore: number })), logged => !!logged && !logged.GoalScore),
    quiet,
  )

/**
 * The names are sent to the server as they stand, so renaming a field here changes the request.
 */
export interface LevelScores {
  GoalScore: number
  StretchScore: number
  AgileScore: number
  Othersfeedbackscore: number
  TotalScore: number
  TotalScore_stretchscore: number
  ReviewerRating: string | null
}

export const pmsAddScoreForFinalReports = (
  container: Container,
  { ReviewerRating, ...scores }: LevelScores,
) =>
  pms.post(
    'pmsAddScoreForFinalReports',
    me => ({ ...levelOf(container, me), ...scores, CreatedBy: container.GoalForWhom, ReviewerRating }),
    unread,
    quiet,
  )

/** Gives the document's address. */
export const getEvaluationPDF = (container: Container) =>
  microService.get('downloadEvaluationPDF', sheetOf(container), text, {
    timeout: 22_000,
    fallback: 'Something went wrong, please try again.',
  })
