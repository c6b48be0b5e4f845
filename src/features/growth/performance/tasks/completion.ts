import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { alert } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { isAborted } from '#server/errors'
import { getTaskListReminders } from './reminders'
import { type Task, updateTask } from './tasks.server'

let latest: Promise<unknown> = Promise.resolve()

/** A slider's value is sent as its page is left: a page that shows tasks waits for this before it asks. */
export const completionsSent = () => latest

/** Sends a task's completion, after those before it. False where it wasn't taken, which the user has been told. */
export function updateTaskValue(task: Task, value: number) {
  const send = async () => {
    if (!user) return false
    try {
      await updateTask(task, value)
    } catch (error) {
      if (isAborted(error)) return false
      throw error
    }
    task.PercentageCompletion = value
    // A finished task reminds nobody, and one that is opened again does.
    if (task.reminder.frequency) getTaskListReminders()
    return true
  }
  const sent = latest.then(send)
  latest = sent.catch(() => {})
  return sent
}

export const updatedText = ({ TaskId, PercentageCompletion }: Task) =>
  t('Task ID{taskId} updated with {percentageCompletion}%', {
    taskId: TaskId,
    percentageCompletion: PercentageCompletion,
  })

export function tellRowUpdate(task: Task) {
  if (settings.isDeviceReady) toastAlert(updatedText(task))
  else alert({ title: t('Task Updated'), message: updatedText(task) })
}
