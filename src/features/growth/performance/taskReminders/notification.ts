import { unschedule } from '#device/notifications'
import { navigate } from '#frame/pages'
import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { after } from '#session/scope'
import { readStored, writeStored } from '#session/store'
import type { OpenNotification } from '#session/tappedNotification'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'

declare global {
  interface SessionVars {
    /** The task that the task editor opens. */
    tempTaskId: string | number
    /** The page that opens after the next login. */
    pageTonavigate: 'pmsTaskList' | ''
  }
}

interface Reminder {
  pageToNavigate?: string
  taskId?: string | number
}

const readReminder = (data: unknown): Reminder => {
  try {
    return (typeof data === 'string' ? JSON.parse(data) : data) ?? {}
  } catch {
    return {}
  }
}

/** Opens the task that a tapped reminder is about, for the user who set the reminder. */
const open: OpenNotification = ({ data }) => {
  const { pageToNavigate, taskId } = readReminder(data)
  if (pageToNavigate !== 'taskUpdate') return false
  sessionVars.tempTaskId = taskId
  sessionVars.pageTonavigate = user ? '' : 'pmsTaskList'
  if (!user) return true
  const owner = `${getCompanyCode()}_${getEmployeeCode()}`.toLowerCase()
  const isOwn = readStored<{ remindersFor?: string }>('taskReminders')?.remindersFor === owner
  if (isOwn && sessionVars.pageNavigationObject?.PMS === 'Y') after(500, () => navigate('pmsCreateTask'))
  else {
    unschedule()
    writeStored('taskReminders', undefined)
  }
  return true
}

export default open
