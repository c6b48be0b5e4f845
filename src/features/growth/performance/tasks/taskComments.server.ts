import { t } from '#frame/translate'
import { first, map, moment, named, type Read, record, rowsWith, text, unread } from '#server/read'
import { getEmployeeCode } from '#session/identity'
import { hasStatus, pms } from '../shared/request'
import { fileNames, orTold } from './tasks.server'

const comment = record({
  CommentId: text,
  Comments: text,
  CommentedByCode: text,
  CommentedByName: text,
  CreatedDate: moment('YYYY-MM-DD'),
  fileNames: named('AttachmentList', fileNames),
})
export type TaskComment = Read<typeof comment>

export const getTaskComments = (taskId: string) =>
  pms.get(
    'getTaskComments',
    { taskId },
    map(record({ TaskCommentsList: rowsWith('CommentId', comment) }), reply => reply.TaskCommentsList),
    { quiet: true, anyCode: true },
  )

export const addCommentInTask = (taskId: string, Comments: string) =>
  pms.post(
    'addCommentInTask',
    { Comments, TaskId: Number(taskId), AttachmentId: null, CommentedByCode: getEmployeeCode() },
    orTold(
      map(record({ TaskCommentsList: first(comment) }), reply => reply.TaskCommentsList),
      (message, code) => `${t('Add comment fail, error message-')} ${message} ${t('error code-')} ${code}`,
    ),
    { anyCode: true, loader: false },
  )

export const updateTaskComment = (
  taskId: string,
  { CommentId, Comments }: TaskComment,
  RemovedFiles: string[],
) =>
  pms.post(
    'updateTaskComment',
    { TaskId: Number(taskId), CommentId: Number(CommentId), Comments, RemovedFiles },
    unread,
  )

export const deleteComment = (TaskId: string, CommentId: string) =>
  pms.get('deleteComment', { TaskId, CommentId }, unread, { isDone: hasStatus, loader: false })
