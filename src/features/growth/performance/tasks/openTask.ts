import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { type Id, id, json, optional, type Read, record, text } from '#server/read'
import type { Container } from '../shared/container'
import { mayChange } from '../shared/guard'
import type { Goal } from '../shared/sheet'

const taskOfGoal = record({ employeeCode: text, goalId: id, goalName: text })

/** The goal that a new task is for, and whose it is. */
export type TaskOfGoal = Read<typeof taskOfGoal>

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
  }
}

/** What the editor's address tells: a task, or the goal of a new one. */
export const readSubject = json(record({ taskId: optional(id), goal: optional(taskOfGoal) }))

const openEditor = (subject: Partial<ReturnType<typeof readSubject>>) =>
  navigate(`pmsCreateTask/${encodeURIComponent(JSON.stringify(subject))}`)

export const openTask = (taskId: Id) => openEditor({ taskId })

export const createTask = () => navigate('pmsCreateTask')

export function addTask({ EmployeeCode }: Container, { Id, GoalName }: Goal) {
  if (mayChange('task')) openEditor({ goal: { employeeCode: EmployeeCode, goalId: Id, goalName: GoalName } })
}

export function askOnTask(question: Question) {
  sessionVars.pmsQuestionOnTask = question
}

export function takeQuestion() {
  const question = sessionVars.pmsQuestionOnTask
  delete sessionVars.pmsQuestionOnTask
  return question
}
