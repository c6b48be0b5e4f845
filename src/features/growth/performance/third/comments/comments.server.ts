/*
 * Reads, adds and deletes the comments on goals, matrix goals, check-ins and whole matrix sheets.
 * The lists are read through one record that accepts the field names of either server, so the
 * views get one shape. Adding to a goal goes to one server during evaluation and to another before
 * it, yet both kinds are read back with `getGoalsComments`. Each add hands `addsTo` the getter of
 * the list it adds to, with the comment expected there, so both must be given the same sheet and
 * goal.
 */
import { count, type Id, id, list, named, type Read, record, text, unread } from '#server/read'
import { momentOrDay } from '#server/readDates'
import { type Asked, addsTo, harmless, microService, orNone, quiet } from '#server/servers'
import { goalCommentBody, ownComment } from '../../shared/comments.server'
import type { Container } from '../../shared/container'
import { pms } from '../../shared/request'
import type { SheetRow } from '../openSheet'

/** As either server writes it. */
export const sheetComment = record({
  /** Goes back as a number, however it came. */
  Id: named(['commentId', 'Id'], count),
  Comments: named(['Comments', 'Comment'], text),
  CreatedById: named(['CreatedById', 'commentBy'], id),
  CreatedByName: named(['CreatedByName', 'commentByName'], text),
  CreatedDate: momentOrDay('YYYY-MM-DD'),
  LevelId: count,
  Type: count,
})
/**
 * Derived from the record, so a field added there appears here by itself.
 */
export type SheetComment = Read<typeof sheetComment>

const comments = list(sheetComment)
const notAdded = 'Error in add comment'
/**
 * Shared by both deletes, which differ in address and in the name of the id they send.
 */
const deleting = { fallback: 'Error in delete comment', ...harmless }

/** Those of the evaluation for an evaluation's row, else those of goal setting and approval. Oldest first. */
export const getGoalsComments = ({ Type, FrequencyCodeId }: SheetRow, GoalId: Id) =>
  pms.get('pmsV3getGoalsComments', { GoalId, Type, FrequencyCodeId }, comments, quiet)

/**
 * For goal setting and approval; an evaluation's comment goes through `addCommentInGoalEval`.
 */
export const addCommentInGoal = (sheet: SheetRow, goalId: Id, text: string) =>
  pms.post('pmsV3AddComment', goalCommentBody(sheet, goalId, text), unread, {
    fallback: notAdded,
    failure: notAdded,
    ...addsTo(() => getGoalsComments(sheet, goalId), ownComment(text)),
  })

export const addCommentInGoalEval = (sheet: SheetRow, goalId: Id, comments: string) =>
  microService.post(
    'addCommentInGoalEval',
    {
      id: 0,
      goalId,
      comments,
      levelId: sheet.LevelId,
      type: sheet.Type,
      frequencyCodeId: sheet.FrequencyCodeId,
    },
    unread,
    { fallback: notAdded, ...addsTo(() => getGoalsComments(sheet, goalId), ownComment(comments)) },
  )

export const deleteCommentInGoalEval = (id: Id) =>
  microService.post('deleteCommentInGoalEval', { id }, unread, deleting)

/** One manager's part of a goal; both ids are 0 for the whole sheet. */
interface MatrixPart {
  goalId: Id
  matrixGoalId: Id
}

/**
 * Recognised by identity, not by its zeros: the functions below test `part === wholeSheet`. Pass
 * this very object; a copy such as `{ goalId: 0, matrixGoalId: 0 }` would be sent with
 * `isOverAllComment: false`.
 */
export const wholeSheet: MatrixPart = { goalId: 0, matrixGoalId: 0 }

/**
 * The three values that name a matrix sheet in requests. Reading and adding both spread them, so
 * the two address the same sheet.
 */
export const matrixSheetIds = (sheet: Container) => ({
  apTemplateId: sheet.APTemplateId,
  goalForWhom: sheet.GoalForWhom,
  frequencyCodeId: sheet.FrequencyCodeId,
})

/**
 * The goal is told by `matrixGoalId` alone; `goalId` matters only when adding.
 */
export const getMatrixGoalsComments = (sheet: SheetRow, part: MatrixPart) =>
  microService.get(
    'getMatrixGoalsComments',
    { ...matrixSheetIds(sheet), matrixGoalId: part.matrixGoalId, isOverAllComment: part === wholeSheet },
    comments,
    orNone,
  )

/**
 * The order of the spreads counts: `asked` comes after `fallback` and can replace it, while what
 * `addsTo` gives comes last and wins over `asked`.
 */
export const addMatrixGoalComment = (sheet: SheetRow, part: MatrixPart, comment: string, asked?: Asked) =>
  microService.post(
    'addMatrixGoalComment',
    {
      ...matrixSheetIds(sheet),
      matrixGoalId: part.matrixGoalId,
      comment,
      goalId: part.goalId,
      type: sheet.Type,
      levelId: sheet.LevelId,
      source: 'mob',
      isOverAllComment: part === wholeSheet,
    },
    unread,
    {
      fallback: notAdded,
      ...asked,
      ...addsTo(() => getMatrixGoalsComments(sheet, part), ownComment(comment)),
    },
  )

export const deleteMatrixGoalComment = (commentId: Id) =>
  microService.post('deleteMatrixGoalComment', { commentId }, unread, deleting)

/**
 * Check-in comments hang on the goal alone, so no sheet is needed to read or add them.
 */
export const getGoalCheckInComments = (goalId: Id) =>
  microService.get('getGoalCheckInComments', { goalId }, comments, orNone)

export const addGoalCheckInComment = (goalId: Id, comment: string) =>
  microService.post('addGoalCheckInComment', { goalId, comment }, unread, {
    fallback: notAdded,
    ...addsTo(() => getGoalCheckInComments(goalId), ownComment(comment)),
  })
