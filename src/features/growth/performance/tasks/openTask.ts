import { navigate, reloadPage } from '#frame/pages'
import { sessionVars } from '#session/vars'

/** The goal that a new task is for, and whose it is. */
export interface TaskOfGoal {
  employeeCode: string
  goalId: string | number
  goalName: string
}

declare global {
  interface SessionVars {
    /** The task that the editor opens next. */
    tempTaskId: string | number
    /** What the editor's next new task starts with. */
    pmsTaskPreFilledValues: TaskOfGoal
  }
}

function openEditor(taskId?: string | number, goal?: TaskOfGoal) {
  sessionVars.tempTaskId = taskId
  sessionVars.pmsTaskPreFilledValues = goal
  if (sessionVars.currentPage === 'pmsCreateTask') reloadPage()
  else navigate('pmsCreateTask')
}

export const openTask = (taskId: string | number) => openEditor(taskId)

export const createTask = () => openEditor()

export const addTaskToGoal = (goal: TaskOfGoal) => openEditor(undefined, goal)

/** What was left for the editor; it serves one opening. */
export function takeHandOver() {
  const { tempTaskId, pmsTaskPreFilledValues } = sessionVars
  delete sessionVars.tempTaskId
  delete sessionVars.pmsTaskPreFilledValues
  return { taskId: tempTaskId ? String(tempTaskId) : undefined, goal: pmsTaskPreFilledValues }
}
