import { t } from '#base/translate'
import { navigate } from '#frame/pages'
import { type Id, id, json, optional, type Read, record, text, yes } from '#server/read'
import type { Container } from '../shared/container'
import { mayChange } from '../shared/guard'
import type { Goal } from '../shared/sheet'

const taskOfGoal = record({ employeeCode: text, goalId: id, goalName: text })

/** The goal that a new task is for, and whose it is. */
export type TaskOfGoal = Read<typeof taskOfGoal>

/** What the editor's address tells: a task, or the goal of a new one. */
export const readSubject = json(record({ taskId: optional(id), goal: optional(taskOfGoal) }))

const openEditor = (subject: Partial<ReturnType<typeof readSubject>>) =>
  navigate(`pmsCreateTask/${encodeURIComponent(JSON.stringify(subject))}`)

export const openTask = (taskId: Id) => openEditor({ taskId })

export const createTask = () => navigate('pmsCreateTask')

export function addTask({ EmployeeCode }: Container, { Id, GoalName }: Goal) {
  if (mayChange('task')) openEditor({ goal: { employeeCode: EmployeeCode, goalId: Id, goalName: GoalName } })
}

/** What the user wants on a task, as the address of the page of requests for feedback tells it. */
export const readQuestion = json(record({ taskId: id, isSupport: yes }))

export const titleOfQuestion = (isSupport: boolean) => t(isSupport ? 'Raise support' : 'Ask for feedback')

export const questionOnTask = (question: Read<typeof readQuestion>) =>
  `#pmsFeedbackRequest/${encodeURIComponent(JSON.stringify(question))}`
