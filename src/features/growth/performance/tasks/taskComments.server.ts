/*
 * Reads, adds, changes and deletes the comments on a task. Listed and newly added comments are
 * read by the same record, so that an added one can join a loaded list as it is.
 */
import { getEmployeeCode } from '#base/identity'
import { t } from '#base/translate'
import { first, type Id, id, inside, named, type Read, record, rowsWith, text, unread } from '#server/read'
import { momentOrDay } from '#server/readDates'
import { addsTo, harmless } from '#server/servers'
import { hasStatus, pms } from '../shared/request'
import { fileNames, orTold } from './tasks.server'

const comment = record({
  CommentId: id,
  Comments: text,
  CommentedByCode: text,
  CommentedByName: named(['CommentedByName', 'CommentedByCode'], text),
  CreatedDate: momentOrDay('YYYY-MM-DD'),
  fileNames: named('AttachmentList', fileNames),
})
export type TaskComment = Read<typeof comment>

export const getTaskComments = (taskId: Id) =>
  pms.get('getTaskComments', { taskId }, inside('TaskCommentsList', rowsWith('CommentId', comment)), {
    quiet: true,
    anyCode: true,
  })

/**
 * The new comment is read as the first of the `TaskCommentsList` in the answer. Its author is the
 * employee who is logged in at the time of the call.
 */
export const addCommentInTask = (taskId: Id, Comments: string) =>
  pms.post(
    'addCommentInTask',
    { Comments, TaskId: taskId, AttachmentId: null, CommentedByCode: getEmployeeCode() },
    orTold(inside('TaskCommentsList', first(comment)), (message, code) =>
      t('Add comment fail, error message- {message} error code- {code}', { message, code }),
    ),
    {
      anyCode: true,
      loader: false,
      ...addsTo(
        () => getTaskComments(taskId),
        { Comments, CommentedByCode: getEmployeeCode() },
        one => one,
      ),
    },
  )

/**
 * Of the changed copy only the id and the text are sent, and files go as the names of those
 * removed. No comment is read back, so the caller must mend its own list.
 */
export const updateTaskComment = (taskId: Id, { CommentId, Comments }: TaskComment, RemovedFiles: string[]) =>
  pms.post('updateTaskComment', { TaskId: taskId, CommentId, Comments, RemovedFiles }, unread, harmless)

/**
 * Here too the caller takes the comment out of its list.
 */
export const deleteComment = (TaskId: Id, CommentId: Id) =>
  pms.get('deleteComment', { TaskId, CommentId }, unread, { isDone: hasStatus, loader: false, ...harmless })
