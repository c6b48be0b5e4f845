import { isDay, today } from '#frame/days'
import type { Entry } from '#ui/searchList'
import type { TaskOfGoal } from './openTask'
import { reminderValidations } from './reminderRules'
import type { Task, TaskValues } from './tasks.server'

const entry = (value: string | number | undefined, label = ''): Entry | undefined =>
  value ? { value, label } : undefined

/** What the form holds at its start: the task's values, or a new task's. */
export const startValues = (task?: Task, goal?: TaskOfGoal): TaskValues => ({
  name: task?.TaskName ?? '',
  description: task?.Description ?? '',
  assignee: goal ? entry(goal.employeeCode) : entry(task?.AssigneeCode, task?.AssigneeName),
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

export const faultsOf = (values: TaskValues) => ({
  name: !values.name.trim() && 'Enter task name.',
  assignee: !values.assignee && 'Select assignee.',
  start: !isDay(values.start) && 'Select start date.',
  due: isDay(values.due)
    ? values.due < values.start && 'End date cannot be before start date.'
    : 'Select end date.',
  ...(values.hasReminder && reminderValidations(values)),
})
