/*
 * Reads the goals and comments of a sheet and sends what is entered for them: ratings, documents
 * and the final submit. The exported types are derived from the `record` readers, so a field added
 * to a reader shows up in its type as well. Rating and submit go through `postAndTell`, which
 * tells the outcome, while the document calls post directly.
 */
import {
  count,
  first,
  type Id,
  id,
  inside,
  list,
  map,
  number,
  type Read,
  record,
  text,
  unread,
} from '#server/read'
import { moment } from '#server/readDates'
import { harmless, microService } from '#server/servers'
import { type Container, endsStep } from '../../../shared/container'
import { noGoalData } from '../../sheet.server'
import { postAndTell, sheetBody, sheetQuery } from '../evaluation.server'
import { notDeleted } from '../goalDocument'
import type { EvaluationMark } from '../ratingScale'

const document = record({ documentId: id, fileName: text })

const goal = record({
  id,
  goalName: text,
  goalDescription: text,
  goalWeightage: count,
  goalUOM: number,
  goalTarget: text,
  goalDocument: first(document),
  evaluateGoalTarget: list(
    record({ levelNumber: count, evaluatorName: text, actualGoalTargetValue: text, goalRating: text }),
  ),
  evaluateGoalComments: list(record({ levelId: count })),
})
/**
 * `commentCount` is not part of the reader, so a goal fresh from a reply comes without it.
 */
export type FourthGoal = Read<typeof goal> & {
  /** Known once the user has added or deleted a comment. */
  commentCount?: number
}

const sheetComment = record({
  comment: text,
  createdByName: text,
  createdDate: moment('YYYY-MM-DD'),
  frequencyCode: text,
})
export type FourthComment = Read<typeof sheetComment>

export const details = record({
  perspectives: list(record({ perspectiveName: text, goals: list(goal) })),
  goalComments: list(sheetComment),
})
export type FourthDetails = Read<typeof details>

export const getGoalEvaluationDetails = (sheet: Container) =>
  microService.get('getGoalEvaluationDetails', { ...sheetQuery(sheet), LevelId: sheet.LevelId }, details, {
    quiet: true,
    fallback: noGoalData,
  })

/**
 * The caller owns `signal` and can abort the request once the actual it was made for is outdated.
 */
export const getAutoRatingValue = (actual: string, goalId: Id, unitCode: number, signal: AbortSignal) =>
  microService.get('getAutoRatingValue', { actual, goalId, unitCode }, inside('rating', text), {
    quiet: true,
    signal,
  })

/**
 * Empty strings go out as null, but the string '0' is truthy and survives: an actual of '0' is
 * sent as '0', a rating of '0' as the number 0.
 */
export const saveEvaluationRating = (sheet: Container, goalId: Id, { actual, rating }: EvaluationMark) =>
  postAndTell(
    'saveGoalRatingAndTarget',
    {
      ...sheetBody(sheet),
      goalId,
      actualGoalTargetValue: actual || null,
      goalRating: rating ? Number(rating) : null,
    },
    harmless,
  )

/**
 * Resolves to the new document's id alone, which is what `callServiceDeleteDocument` takes.
 */
export const addGoalDocument = (goalId: Id, fileName: string) =>
  microService.post(
    'addGoalDocument',
    { goalId, fileName },
    map(document, ({ documentId }) => documentId),
  )

export const callServiceDeleteDocument = (documentId: Id) =>
  microService.post('deleteGoalDocument', { documentId: String(documentId) }, unread, {
    fallback: notDeleted,
    ...harmless,
  })

/**
 * `trim` serves only the test: a comment of nothing but blanks becomes null, any other is sent as
 * typed, outer blanks included.
 */
export const submitFinalEvaluation = (sheet: Container, comment: string) =>
  postAndTell(
    'submitFinalEvaluation',
    { ...sheetBody(sheet), type: sheet.Type, comment: comment.trim() ? comment : null },
    endsStep(sheet),
  )
