/*
 * Reads a goal evaluation for the board and sends back what the user does with it. The readers
 * build up from one entry over a goal to the whole sheet. The score and the saving send that whole
 * sheet, while finalizing sends the IDs of the container and a comment.
 */
import {
  asIs,
  first,
  type Id,
  keeping,
  list,
  map,
  number,
  type Read,
  record,
  text,
  unread,
  yes,
} from '#server/read'
import { harmless, quiet } from '#server/servers'
import { comment } from '../../shared/comments'
import { type Container, endsStep } from '../../shared/container'
import { evaluators } from '../../shared/evaluatorsFeedback'
import { levelEntryFields, ratingFields } from '../../shared/ratings'
import { pms } from '../../shared/request'
import { goalWith } from '../../shared/sheet'

/** A list of comments, or the text of one. */
const comments = (sent: unknown) =>
  list(comment)(sent && typeof sent === 'string' ? [{ Comments: sent }] : sent)

/** This server writes 0 where nothing was entered. */
const amount = map(number, found => found || undefined)

/**
 * The numbers that levelEntryFields reads through amount turn 0 into undefined and leave 7 as 7,
 * so "nothing entered" has one form for the page.
 */
const entry = keeping(
  record({
    ...levelEntryFields(amount),
    GoalFrequencyCode: asIs,
    /** None where the sheet has all comments together. */
    GoalComment: comments,
  }),
)

const goal = goalWith({
  GoalMOP: text,
  GoalStatus: asIs,
  APGoalContainerId: asIs,
  APTemplateId: asIs,
  GoalDocument: first(record({ FileName: text })),
  EvaluateGoalTargets: list(entry),
})
export type BoardGoal = Read<typeof goal>

/**
 * Read with plain number, not with amount: in a score a 0 is a result and must not turn into
 * "nothing".
 */
const scoreRow = keeping(record({ ActorName: text, GoalScore_Wtg: number, CompetencyScore_Wtg: number }))

export const scoreFields = {
  IsGoalScoreVisible: yes,
  IsDetailsScoringTableVisible: yes,
  DetailScoreViewModel: keeping(record({ DetailScoreList: list(scoreRow) })),
}

/** It goes back whole with each question for the score. */
export const boardSheet = keeping(
  record({
    ...ratingFields,
    Goals: list(goal),
    GoalComment: comments,
    EvaluatorRatingList: evaluators,
    ...scoreFields,
  }),
)
export type BoardSheet = Read<typeof boardSheet>

/**
 * These five IDs together name one evaluation, and finalizeApproveGoal sends the same five. A
 * change to one of the two calls belongs in the other as well.
 */
export const evaluateGoalListByEmpId = (container: Container) =>
  pms.get(
    'evaluateGoalListByEmpId',
    {
      EmployeeId: container.GoalForWhom,
      APTemplateId: container.APTemplateId,
      GoalContainerId: container.GoalContainerId,
      LevelId: container.LevelId,
      GoalFrequencyCodeId: container.FrequencyCodeId,
    },
    boardSheet,
    { quiet: true, fallback: 'Unable to fetch goals data. Please try again.' },
  )

/**
 * The score is worked out by the server and read as text. Saving is a separate call.
 */
export const calculateOverallScore = (sheet: Record<string, unknown>) =>
  pms.post('calculateOverallScore', sheet, text, quiet)

const notSaved = 'The evaluation could not be saved. Please try again.'

/**
 * GoalId comes after the spread, so it wins over a field of that name in the sheet. It tells the
 * server which goal of the sheet is meant.
 */
export const saveGoalEvaluation = (sheet: Record<string, unknown>, GoalId: Id) =>
  pms.post('saveGoalEvaluation', { ...sheet, GoalId }, unread, { ...harmless, fallback: notSaved })

/**
 * The ID travels in the query, and the request has no body.
 */
export const deleteDocumentGoalEval = (goalId: Id) =>
  pms.post('deleteDocumentGoalEval', undefined, unread, {
    query: { goalId },
    fallback: 'The document could not be deleted. Please try again.',
    ...harmless,
  })

/**
 * An empty comment goes out as null and not as ''. Unlike the two writes above, this one is not
 * marked harmless: it takes its options from endsStep, as it ends the container's step.
 */
export const finalizeApproveGoal = (container: Container, Comment: string) =>
  pms.post(
    'finalizeApproveGoal',
    {
      EmployeeId: container.GoalForWhom,
      APTemplateId: container.APTemplateId,
      GoalContainerId: container.GoalContainerId,
      LevelId: container.LevelId,
      GoalFrequencyCodeId: container.FrequencyCodeId,
      Comment: Comment || null,
    },
    unread,
    { fallback: notSaved, ...endsStep(container) },
  )
