import { type Day, writeDay } from '#base/days'
import {
  count,
  first,
  type Id,
  id,
  isSameId,
  list,
  map,
  named,
  number,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { addsTo, harmless, microService, orNone } from '#server/servers'
import { policyNameOf } from '../../shared/policies'
import { measured } from '../../shared/sheet'
import { getBreadCrumbAppraisal, sendSheetChange } from '../sheet.server'

/** One without a name goes by that of the appraisal, or else by its id. */
const goalPolicy = map(
  record({
    apTemplateId: id,
    policyName: text,
    frequencies: rowsWith('frequncyCode', record({ frequncyCode: id, frequecyCodeDesc: text })),
    questionnaireEnabled: yes,
    questionnaireTabName: text,
  }),
  one => ({ ...one, policyName: one.policyName || policyNameOf(one.apTemplateId) || `${one.apTemplateId}` }),
)

/** A cycle with the frequencies at which goals are set. */
export type GoalPolicy = Read<typeof goalPolicy>

export const getGoalsCreationFrequency = (apTemplateId: Id) =>
  microService.get('getGoalsCreationFrequency', { apTemplateId }, first(goalPolicy), orNone)

/** The cycles in which the user's reportees have goals. */
export const getTeamGoalsCreationFrequency = () =>
  microService.get('getTeamGoalsCreationFrequency', undefined, rowsWith('apTemplateId', goalPolicy), orNone)

const reportee = record({
  employeeId: id,
  employeeCode: text,
  employeeName: text,
  designation: text,
  goalCount: number,
})
export type Reportee = Read<typeof reportee>

export const getMyReportees = (apTemplateId: Id, frequencyCode: Id) =>
  microService.get('getMyReporteesWithGoals', { apTemplateId, frequencyCode }, list(reportee), orNone)

const task = record({
  taskId: id,
  taskName: text,
  description: text,
  target: number,
  progress: count,
  /** The percentage of the target that should be reached by now. */
  expectedProgress: count,
  startDate: day('YYYY-MM-DD'),
  dueDate: day('YYYY-MM-DD'),
  lastCheckInDate: day('YYYY-MM-DD'),
  attachments: list(text),
})
export type GoalTask = Read<typeof task>

const goalWithTasks = record({
  id,
  employeeId: id,
  employeeName: text,
  goalName: text,
  goalDescription: text,
  perspectiveName: text,
  weightage: count,
  GoalUOM: named('goalUOM', measured.GoalUOM),
  GoalTargets: named('goalTargets', measured.GoalTargets),
  approvalStatus: text,
  tasks: rowsWith('taskId', task),
})
export type GoalWithTasks = Read<typeof goalWithTasks>

/** Whose goals of which cycle and frequency. */
export interface GoalsOf {
  employeeCode: string
  apTemplateId: Id
  frequencyCode: Id
}

/** Also those that haven't been sent yet. */
export const getMyTeamMemberGoals = ({ employeeCode, apTemplateId, frequencyCode }: GoalsOf) =>
  microService.get(
    'getEmployeeGoalsWithTasks',
    { employeeCode, apTemplateId, frequencyCode },
    list(goalWithTasks),
    orNone,
  )

export const getGoalTasks = async (goals: GoalsOf, goalId: Id) =>
  (await getMyTeamMemberGoals(goals)).find(goal => isSameId(goal.id, goalId))?.tasks ?? []

/** Who sets and approves somebody's goals. */
export const getGoalsWorkFlow = (GoalForWhom: Id, APTemplateId: Id, FrequencyCodeId: Id) =>
  getBreadCrumbAppraisal({
    GoalForWhom,
    APTemplateId,
    FrequencyCodeId,
    Type: 1,
  })

export interface TeamTaskValues {
  name: string
  description: string
  target: string
  start: Day
  due: Day
}

const sentDay = (given: Day) => writeDay(given, 'YYYY-MM-DDT00:00:00')

const taskBody = ({ name, description, target, start, due }: TeamTaskValues, attachments: string[]) => ({
  taskName: name.trim(),
  description: description.trim(),
  target: Number(target),
  startDate: sentDay(start),
  dueDate: sentDay(due),
  attachments,
})

const notCreated = 'Error in task creation, please try again.'

/** Which goal gets a task, among whose, and the frequency under which the task is stored. */
export interface TaskPlace {
  goals: GoalsOf
  goalId: Id
  frequencyCode: Id
}

export function addGoalTask(
  { goals, goalId, frequencyCode }: TaskPlace,
  values: TeamTaskValues,
  files: string[],
) {
  const task = taskBody(values, files)
  const { taskName, target } = task
  return sendSheetChange(
    'pmsV3AddGoalTask',
    { goalId, frequencyCode, ...task },
    notCreated,
    addsTo(() => getGoalTasks(goals, goalId), { taskName, target, dueDate: values.due }),
  )
}

const isBlank = (value: unknown) => (Array.isArray(value) ? !value.length : !value)

/** The server may know more of a task than it has told: what is blank, and was, isn't sent. */
export function updateTaskCheckIn(before: GoalTask, values: TeamTaskValues, files: string[]) {
  const told = Object.entries(taskBody(values, files)).filter(
    ([name, value]) => !isBlank(value) || !isBlank(before[name as keyof GoalTask]),
  )
  const body = { taskId: before.taskId, ...Object.fromEntries(told) }
  return sendSheetChange('updateTaskCheckIn', body, notCreated, harmless)
}

export const addCheckIn = (taskId: Id, { progress, date }: { progress: string; date: Day }) =>
  sendSheetChange(
    'pmsV3AddGoalTask',
    { taskId, progress: Number(progress), checkInDate: sentDay(date) },
    notCreated,
  )

export const deleteTaskCheckIn = (taskId: Id, comment: string) =>
  sendSheetChange('deleteTaskCheckIn', { taskId: String(taskId), comment }, undefined, harmless)
