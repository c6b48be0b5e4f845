import { dayOf, daysBetween } from '#frame/days'
import type { Company } from '#suite/company'
import { type Asking, refuse } from '#suite/suite'

export interface Task {
  id: number
  goalId: number | null
  name: string
  description: string | null
  target: number | null
  progress: number
  /** YYYY-MM-DD */
  start: string | null
  due: string | null
  lastCheckIn: string | null
  files: string[]
}

/** The share of its time that has passed. */
function expectedOf(company: Company, { start, due }: Task) {
  if (!start || !due) return null
  const passed = daysBetween(start, dayOf(company.now())) / Math.max(daysBetween(start, due), 1)
  return Math.round(100 * Math.min(Math.max(passed, 0), 1))
}

const asDate = (day: string | null) => day && `${day}T00:00:00`

export const sentTask = (company: Company, task: Task) => ({
  taskId: task.id,
  taskName: task.name,
  description: task.description,
  target: task.target,
  progress: task.progress,
  expectedProgress: expectedOf(company, task),
  startDate: asDate(task.start),
  dueDate: asDate(task.due),
  lastCheckInDate: asDate(task.lastCheckIn),
  attachments: task.files.length ? task.files : null,
})

export const readTask = ({ body }: Asking) => ({
  name: body.taskName || refuse('A task needs a name.'),
  description: body.description || null,
  target: body.target > 0 ? body.target : refuse('A task needs a target.'),
  start: body.startDate.slice(0, 10),
  due: body.dueDate.slice(0, 10),
  files: body.attachments,
})
