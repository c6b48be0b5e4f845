/*
 * Turns stored tasks into what clients get, and what clients send into task fields. A task stores
 * its completion as a percentage, while clients see and send progress in units of the target;
 * progressOf and setProgress convert between the two.
 */
import { daysBetween } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { atMidnight } from '#suite/sent'
import { type Asking, refuse } from '#suite/suite'
import { type StoredTask, tasksOfGoal } from '../taskStore'

/** The share of its time that has passed. */
function expectedOf(company: Company, { start, due }: StoredTask) {
  if (!start || !due) return null
  // From 1 to 11 April, the 5th gives 4 / 10 and so 40. The divisor is at least 1 because a task
  // may start and fall due on the same day; the next line keeps the share within 0 and 100.
  const passed = daysBetween(start, todayOf(company)) / Math.max(daysBetween(start, due), 1)
  return Math.round(100 * Math.min(Math.max(passed, 0), 1))
}

/**
 * A completion of 25 on a target of 8 gives 2, rounded to two decimals. Without a target it is 0.
 */
export const progressOf = ({ completion, target }: StoredTask) => Math.round(completion * (target ?? 0)) / 100

export function setProgress(task: StoredTask, progress: number) {
  // Without a target there is nothing to divide by, so the completion falls back to 0.
  task.completion = task.target ? (100 * progress) / task.target : 0
}

export const sentTask = (company: Company, task: StoredTask) => ({
  taskId: task.id,
  taskName: task.name,
  description: task.description,
  target: task.target,
  progress: progressOf(task),
  expectedProgress: expectedOf(company, task),
  startDate: atMidnight(task.start),
  dueDate: atMidnight(task.due),
  lastCheckInDate: atMidnight(task.lastCheckIn),
  attachments: task.files.length ? task.files : null,
})

/** Oldest first; null for none. */
export function sentTasks(company: Company, goalId: number) {
  const tasks = tasksOfGoal(company, goalId).toSorted((one, other) => one.id - other.id)
  return tasks.length ? tasks.map(task => sentTask(company, task)) : null
}

/** One of the first generation may have no target and no dates. */
export const readTask = (body: Asking['body']) => ({
  name: body.taskName || refuse('A task needs a name.'),
  description: body.description || null,
  target: body.target === null || body.target > 0 ? body.target : refuse('A task needs a target.'),
  start: body.startDate?.slice(0, 10) ?? null,
  due: body.dueDate?.slice(0, 10) ?? null,
  files: body.attachments ?? [],
})
