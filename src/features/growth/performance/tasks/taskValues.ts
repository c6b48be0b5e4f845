import { isDay, today } from '#base/days'
import type { Entry } from '#ui/searchList'
import { isKept } from '../shared/onRecord'
import type { TaskOfGoal } from './openTask'
import { reminderValidations } from './reminderRules'
import type { Task, TaskValues } from './tasks.server'

const entry = (value: string | number | undefined, label = ''): Entry | undefined =>
  value ? { value, label } : undefined

/** Whoever has the task; a task names them by a number, and not by the code. */
const assigneeOf = (task?: Task): Entry | undefined => task && { value: '', label: task.AssigneeName }

/** How the camera takes a picture for a task. */
export const taskPhoto = { quality: 100, width: 680, height: 840 }

/** What the form holds at its start: the task's values, or a new task's. */
export const startValues = (task?: Task, goal?: TaskOfGoal): TaskValues => ({
  name: task?.TaskName ?? '',
  description: task?.Description ?? '',
  assignee: goal ? entry(goal.employeeCode) : assigneeOf(task),
  goal: goal ? entry(goal.goalId, goal.goalName) : entry(task?.GoalId, task?.GoalName),
  start: task ? (task.TaskStartDate ?? '') : today(),
  due: task?.DueDate ?? '',
  hasReminder: !!task?.reminder.frequency,
  frequency: '',
  date: '',
  time: '',
  day: '',
  ...task?.reminder,
})

/** The names of a reminder's values. */
const reminderNames = ['hasReminder', 'frequency', 'date', 'time', 'day'] as const

/** What is wrong with what the user has entered, or changed of a stored task. */
export function taskFaults(values: TaskValues, stored?: TaskValues) {
  const isNew = (...names: (keyof TaskValues)[]) => !isKept(values, stored, ...names)
  return {
    name: !values.name.trim() && 'Enter task name.',
    assignee: isNew('assignee') && !values.assignee && 'Select assignee.',
    start: isNew('start') && !isDay(values.start) && 'Select start date.',
    due:
      isNew('start', 'due') &&
      (isDay(values.due)
        ? values.due < values.start && 'The end date cannot be before the start date.'
        : 'Select end date.'),
    ...(values.hasReminder && isNew(...reminderNames) && reminderValidations(values)),
  }
}
