import { now } from '#base/clock'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { session, sessionVars } from '#base/vars'
import { schedule, unschedule } from '#device/notifications'
import { occurrences } from './reminderRules'
import { keepScheduledIds, scheduledIds } from './storedReminders'
import { getTaskReminders, type Task } from './tasks.server'

/** Android keeps 500 alarms for an app; later ones are scheduled on a later visit. */
const mostInAll = 400
const mostForTask = 60
const firstId = 700_000

const remindersOf = (tasks: Task[]) =>
  tasks
    .flatMap(({ TaskId, TaskName, TaskStartDate: start, DueDate: due, reminder }) =>
      occurrences(reminder, { now: now(), start, due, most: mostForTask }).map(at => ({
        title: t('Task reminder'),
        text: TaskName,
        at,
        data: { pageToNavigate: 'taskUpdate', taskId: TaskId },
      })),
    )
    .sort((one, other) => one.at - other.at)
    .slice(0, mostInAll)
    .map((reminder, index) => ({ ...reminder, id: firstId + index }))

async function replaceReminders() {
  const reminders = remindersOf(await getTaskReminders())
  const former = scheduledIds()
  keepScheduledIds(reminders.map(({ id }) => id))
  await unschedule(former)
  for (const reminder of reminders) await schedule(reminder)
}

let latest = Promise.resolve()

/** Brings the phone's reminders in line with its owner's tasks. Where they don't come, the former ones stay. */
export function getTaskListReminders() {
  if (settings.isDeviceReady && session.device.android && !sessionVars.isProxyLogin)
    latest = latest.then(replaceReminders).catch(() => {})
}
