import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { type Id, id, json, record, text } from '#server/read'
import type { OpenNotification } from '#session/tappedNotification'
import { openTask } from './openTask'
import { areRemindersOwn, clearReminders } from './storedReminders'

declare global {
  interface SessionVars {
    /** The page that opens after the next login. */
    pageTonavigate: 'pmsTaskList'
    /** The task of the reminder that was tapped. */
    tempTaskId: Id
  }
}

const reminder = json(record({ pageToNavigate: text, taskId: id }))

/** Opens the task of the reminder that was tapped, for the user who set it. */
export function openTappedTask() {
  delete sessionVars.pageTonavigate
  // The lock of a sheet that happens to be open says nothing of this task.
  delete sessionVars.pmsCurrentGoalAttributes
  const taskId = sessionVars.tempTaskId
  delete sessionVars.tempTaskId
  if (!areRemindersOwn() || sessionVars.pageNavigationObject?.PMS !== 'Y') clearReminders()
  else if (taskId) openTask(taskId)
}

const open: OpenNotification = ({ data }) => {
  const { pageToNavigate, taskId } = reminder(data)
  if (pageToNavigate !== 'taskUpdate') return false
  sessionVars.tempTaskId = taskId
  if (user) openTappedTask()
  else sessionVars.pageTonavigate = 'pmsTaskList'
  return true
}

export default open
