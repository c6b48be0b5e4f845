/*
 * Reads, adds and deletes the comments of an objective through the micro service. The readers
 * declared here also yield the types that the card and the page work with, so a field added to a
 * record reaches both.
 */
import { getEmployeeCode } from '#base/identity'
import { formWith } from '#server/formWith'
import { count, type Id, id, type Read, record, rowsWith, text, unread } from '#server/read'
import { momentOrDay } from '#server/readDates'
import { addsTo, harmless, microService } from '#server/servers'
import { okrOrNone } from '../okr.server'

/**
 * Sent as PageSize and also given to the page's list as its size, so that both count pages alike.
 */
export const commentPageSize = 10

/** The server counts them, and may send the number as a text. */
const attachments = rowsWith('fileUrl', record({ attachmentId: count, fileName: text, fileUrl: text }))
export type OkrAttachment = Read<typeof attachments>[number]

const comments = rowsWith(
  'commentId',
  record({
    commentId: id,
    comment: text,
    employeeCode: text,
    employeeName: text,
    employeePhoto: text,
    createdOn: momentOrDay('YYYY-MM-DD'),
    attachments,
  }),
)
export type OkrComment = Read<typeof comments>[number]

/** Newest first; pages count from 1. */
export const getOKRComment = (OkrId: Id, PageIndex: number) =>
  microService.get('getOkrComments', { OkrId, PageIndex, PageSize: commentPageSize }, comments, okrOrNone)

export const addOkrComment = (okrId: Id, comment: string, files: File[]) =>
  microService.post(
    'addOkrComment',
    formWith({ okrId, comment, files }),
    unread,
    addsTo(() => getOKRComment(okrId, 1), { comment, employeeCode: getEmployeeCode() }),
  )

export type Deleted = { commentId: Id } | { attachmentId: number }

/**
 * The key that is present picks the endpoint: { attachmentId: 7 } has no commentId and goes to
 * deleteOkrAttachment. An object holding both keys would count as a comment, so pass just one.
 */
export const deleteCommentOrAttachment = (deleted: Deleted, tellRefusal: () => unknown) =>
  microService.post('commentId' in deleted ? 'deleteOkrComment' : 'deleteOkrAttachment', deleted, unread, {
    loader: false,
    tellRefusal,
    ...harmless,
  })
