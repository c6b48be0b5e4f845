/*
 * Reads tasks, their files and an employee's goals from the PMS service, and sends new and changed
 * tasks to it. Readers built from record and map turn replies into Task objects, with the reminder
 * gathered in a part of its own that the form can spread into its values. On the way out bodyOf
 * turns a draft into the fields of a request; a new task sends them whole, a changed one only what
 * differs from its stored values.
 */
import { type Day, writeDay } from '#base/days'
import { getEmployeeCode } from '#base/identity'
import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import { aborted, somethingWrong } from '#server/errors'
import {
  count,
  first,
  type Id,
  id,
  idOrZero,
  inside,
  map,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day, moment, timeOfDay } from '#server/readDates'
import { addsTo, harmless, quiet } from '#server/servers'
import type { Entry } from '#ui/searchList'
import { isPelk, pms } from '../shared/request'
import { frequencyCode, frequencyOf, type TaskReminder } from './reminderRules'

/**
 * A frequency given as a dash is read as empty, so that truth tests such as the one for the row's
 * alarm mark see none.
 */
const fields = record({
  TaskId: id,
  TaskName: text,
  Description: text,
  TaskStartDate: day('YYYY-MM-DD'),
  DueDate: day('YYYY-MM-DD'),
  CreatedDate: moment('YYYY-MM-DD'),
  AssignedToEmpId: id,
  AssigneeName: text,
  CreatedByName: text,
  GoalId: idOrZero,
  GoalName: text,
  PercentageCompletion: count,
  TaskFrequency: map(text, name => (name === '-' ? '' : name)),
  ReminderDate: day('YYYY-MM-DD'),
  ReminderTime: timeOfDay,
  ReminderDay: text,
  IsLinkedToGoal: yes,
  IsAttachment: yes,
  NumberOfComments: count,
})

/**
 * TaskFrequency stays as the name to show, while reminder.frequency holds the code that the form
 * works with. A missing date or time becomes an empty string.
 */
const task = map(
  fields,
  ({ ReminderDate: date = '', ReminderTime: time = '', ReminderDay: day, ...rest }) => ({
    ...rest,
    reminder: { frequency: frequencyCode(rest.TaskFrequency), date, time, day },
  }),
)
export type Task = Read<typeof task>

const tasks = inside('TaskList', rowsWith('TaskId', task))
const details = inside('TaskDetails', first(task))

export const taskStatuses = ['All', 'Not started', 'In progress', 'Completed', 'Overdue'] as const
export type TaskStatus = (typeof taskStatuses)[number]

export const tasksPageSize = 10

export const getTaskList = (Status: TaskStatus, SearchText: string, PageNo: number) =>
  pms.get(
    'getTaskList',
    { EmployeeCode: getEmployeeCode(), Status, SearchText, PageNo, PageSize: tasksPageSize },
    tasks,
    quiet,
  )

/** The user's unfinished tasks that have a reminder. */
export const getTaskReminders = () =>
  pms.get('getTaskListReminders', { EmployeeCode: getEmployeeCode() }, tasks, quiet)

export const getTaskDetails = (taskId: Id) => pms.get('getTaskDetails', { taskId }, details, quiet)

export const fileNames = map(rowsWith('FileName', record({ FileName: text })), all =>
  all.map(one => one.FileName),
)

export const getTaskAttachments = (taskId: Id) =>
  pms.get('getTaskAttachments', { taskId }, inside('AttachmentList', fileNames), {
    quiet: true,
    anyCode: true,
  })

/**
 * The label adds the policy, as in Raise plant output [Policy -Appraisal 2026-2027 ]; name stays
 * bare for the form opened from a goal, which shows the goal as fixed text.
 */
const goalChoices = map(
  record({ GoalsList: rowsWith('GoalId', record({ GoalId: id, GoalName: text, PolicyName: text })) }),
  ({ GoalsList }) =>
    GoalsList.map(({ GoalId, GoalName, PolicyName }) => ({
      value: GoalId,
      name: GoalName,
      label: PolicyName ? `${GoalName} [Policy -${PolicyName} ]` : GoalName,
    })),
)

export const getEmployeeGoalList = (EmployeeCode: string) =>
  pms.get('getEmployeeGoalList', { EmployeeCode }, goalChoices, { quiet: true, anyCode: true })

const verdict = record({ Status: yes, ErrorMessage: text, ErrorCode: text })

/** For `anyCode`: tells a refusal in the request's own words, and ends the operation. */
export const orTold =
  <T>(reader: Reader<T>, words: (message: string, code: string) => string): Reader<T> =>
  reply => {
    // A reply with Status true but with an ErrorMessage is a refusal too. Throwing keeps the
    // caller from going on as if the task were saved.
    const { Status, ErrorMessage, ErrorCode } = verdict(reply)
    if (Status && !ErrorMessage) return reader(reply)
    toastAlert(ErrorMessage || ErrorCode ? words(ErrorMessage, ErrorCode) : t(somethingWrong), 3000)
    throw aborted()
  }

export interface TaskValues extends TaskReminder {
  name: string
  description: string
  assignee: Entry | undefined
  goal: Entry | undefined
  start: Day
  due: Day
  hasReminder: boolean
}

/** With the names of the files that were added and removed. */
type Draft = TaskValues & { added: string[]; removed: string[] }

const sentDay = (given: Day) => writeDay(given, 'YYYY-MM-DDT00:00:00')

function bodyOf(draft: Draft) {
  // With the switch off or an unknown frequency this is undefined, and all four reminder fields go
  // out as null. Otherwise a date or a day goes along only where the frequency needs it, so a
  // leftover from an earlier choice is dropped.
  const frequency = draft.hasReminder ? frequencyOf(draft.frequency) : undefined
  return {
    TaskName: draft.name.trim(),
    Description: draft.description.trim(),
    AssigneeCode: draft.assignee?.value,
    GoalId: draft.goal?.value ?? null,
    TaskStartDate: sentDay(draft.start),
    DueDate: sentDay(draft.due),
    ReminderFrequency: frequency ? draft.frequency : null,
    ReminderDate: frequency?.needs === 'date' ? sentDay(draft.date) : null,
    ReminderDay: frequency?.needs === 'day' ? draft.day : null,
    ReminderTime: frequency ? draft.time : null,
    AddedFiles: draft.added,
    RemovedFiles: draft.removed,
  }
}

export const addTask = (draft: Draft) =>
  pms.post('addTask', bodyOf(draft), unread, {
    fallback: 'Error in task creation, please try again.',
    ...addsTo(() => getTaskList('All', '', 1), { TaskName: draft.name, DueDate: draft.due }),
  })

const updateKey = () => (isPelk() ? 'updateTaskForPelk' : 'updateTask')

/** The fields that differ; a reminder's go together. */
function changesOf(draft: Draft, stored: TaskValues) {
  // The stored values pass through the same bodyOf, so trimming and date format cannot make a
  // difference. With empty file lists here, AddedFiles and RemovedFiles count as changed only when
  // they hold a name.
  const before = new Map<string, unknown>(Object.entries(bodyOf({ ...stored, added: [], removed: [] })))
  // Compared as JSON, arrays are equal when their contents are; a plain comparison would find two
  // empty lists different.
  const isChanged = ([name, value]: [string, unknown]) =>
    JSON.stringify(value) !== JSON.stringify(before.get(name))
  const body = Object.entries(bodyOf(draft))
  const isReminder = ([name]: [string, unknown]) => name.startsWith('Reminder')
  // If only the time changes from 09:30 to 10:00, the frequency, date and day are sent with it; if
  // no reminder field changes, none is sent.
  const hasNewReminder = body.some(one => isReminder(one) && isChanged(one))
  return Object.fromEntries(body.filter(one => (isReminder(one) ? hasNewReminder : isChanged(one))))
}

/** Sends what the user has changed: the server may know more of the task than it has told. */
export const updateExistingTask = (TaskId: Id, draft: Draft, stored: TaskValues) =>
  pms.post(
    updateKey(),
    me => ({ TaskId, GoalForwhom: me.EmployeeId, ...changesOf(draft, stored) }),
    orTold(unread, (message, code) =>
      t('Error in task update, error code- {code} error message {message}', { code, message }),
    ),
    { anyCode: true, ...harmless },
  )

/**
 * Sends the completion alone, with no stored values to compare. The assignee's number stands in
 * where the user's own is missing, and null where both are.
 */
export const updateTask = ({ TaskId, AssignedToEmpId }: Task, PercentageCompletion: number) =>
  pms.post(
    updateKey(),
    me => ({
      TaskId,
      PercentageCompletion,
      GoalForwhom: me.EmployeeId || AssignedToEmpId || null,
    }),
    orTold(unread, (message, code) =>
      t('Task update fail. Error message: {message} and Error code: {code}', { message, code }),
    ),
    { ...harmless, anyCode: true, loader: false, failure: 'Error in task update.' },
  )
