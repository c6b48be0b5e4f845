import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { unschedule } from '#device/notifications'
import { count, list, record, text } from '#server/read'

/** What this phone has scheduled, and for whom. It outlives the login. */
const reminders = record({ remindersFor: text, ids: list(count) })

const stored = () => readStored('taskReminders', reminders)

const owner = () => `${getCompanyCode()}_${getEmployeeCode()}`.toLowerCase()

export const areRemindersOwn = () => stored()?.remindersFor === owner()

export const scheduledIds = () => stored()?.ids ?? []

export const keepScheduledIds = (ids: number[]) =>
  writeStored('taskReminders', { remindersFor: owner(), ids })

export function clearReminders() {
  // A proxy's phone reminds its owner.
  if (sessionVars.isProxyLogin) return
  unschedule()
  writeStored('taskReminders', undefined)
}

/** Reminders go on after their owner's log-out, until somebody else logs in. */
export function clearOthersReminders() {
  if (scheduledIds().length && !areRemindersOwn()) clearReminders()
}
