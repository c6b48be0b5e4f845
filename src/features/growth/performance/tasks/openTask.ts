import { sessionVars } from '#base/vars'
import { navigate, reloadPage } from '#frame/pages'
import type { Id } from '#server/read'

/** The goal that a new task is for, and whose it is. */
export interface TaskOfGoal {
  employeeCode: string
  goalId: Id
  goalName: string
}

/** What the user wants on a task. */
interface Question {
  title: 'Raise support' | 'Ask for feedback'
  taskId: Id
  taskName: string
}

declare global {
  interface SessionVars {
    /** What the page of requests for feedback opens with next. */
    pmsQuestionOnTask: Question
    /** The task that the editor opens next. */
    tempTaskId: Id
    /** What the editor's next new task starts with. */
    pmsTaskPreFilledValues: TaskOfGoal
  }
}

function openEditor(taskId?: Id, goal?: TaskOfGoal) {
  sessionVars.tempTaskId = taskId
  sessionVars.pmsTaskPreFilledValues = goal
  if (sessionVars.currentPage === 'pmsCreateTask') reloadPage()
  else navigate('pmsCreateTask')
}

export const openTask = (taskId: Id) => openEditor(taskId)

export const createTask = () => openEditor()

export const addTaskToGoal = (goal: TaskOfGoal) => openEditor(undefined, goal)

/** What was left for the editor; it serves one opening. */
export function takeHandOver() {
  const { tempTaskId, pmsTaskPreFilledValues } = sessionVars
  delete sessionVars.tempTaskId
  delete sessionVars.pmsTaskPreFilledValues
  return { taskId: tempTaskId || undefined, goal: pmsTaskPreFilledValues }
}

export function askOnTask(question: Question) {
  sessionVars.pmsQuestionOnTask = question
}

export function takeQuestion() {
  const question = sessionVars.pmsQuestionOnTask
  delete sessionVars.pmsQuestionOnTask
  return question
}
