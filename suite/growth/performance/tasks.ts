/*
 * Answers the requests about goal tasks: listing, reading, adding, changing and commenting. A
 * request for one task goes through taskOf, which finds it and checks who asks; for a write,
 * `written` turns the body into stored fields and mustBeUnlocked holds off goals that are
 * moderated or closed. Changes are made to the live objects of taskStore.ts, and sentTask and its
 * relatives shape what is sent. The checks count on `refuse` ending the request, as the lines
 * after it take the values as valid.
 */
import { frequencyOf, occurrences } from '#features/growth/performance/tasks/reminderRules'
import { dayInWords, todayOf } from '#suite/calendar'
import { type Company, isSameCode, nameOf, personOf } from '#suite/company'
import { samples } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { idOf } from './people'
import { addTask, goalsIn, type StoredTask, type StoredTaskComment, tasksOf } from './taskStore'
import { sentComment } from './views'

const asDate = (day: string | null | undefined) => (day ? `${day}T00:00:00` : null)
const dayIn = (date: unknown) => (date ? String(date).slice(0, 10) : null)
const asFiles = (names: string[]) => (names.length ? names.map(FileName => ({ FileName })) : null)

const goalOfTask = (company: Company, { goalId }: Pick<StoredTask, 'goalId'>) =>
  goalsIn(company).find(({ id }) => id === goalId)

/**
 * sentComment serves here for its date format alone, and a null `created` stays null. Completion
 * is stored as given and rounded on the way out: 66.5 is sent as 67.
 */
function sentTask(task: StoredTask) {
  const { assignee, creator, reminder, created } = task
  return {
    TaskId: task.id,
    TaskName: task.name,
    TaskStartDate: asDate(task.start),
    DueDate: asDate(task.due),
    CreatedDate: created && sentComment({ text: '', author: creator, time: created }).CreatedDate,
    AssignedToEmpId: idOf(assignee),
    AssigneeName: nameOf(assignee),
    CreatedByEmpId: idOf(creator),
    CreatedByName: nameOf(creator),
    GoalId: task.goalId,
    PercentageCompletion: Math.round(task.completion),
    TaskFrequency: frequencyOf(String(reminder?.frequency))?.name ?? '-',
    IsLinkedToGoal: !!task.goalId,
    IsAttachment: task.files.length > 0,
    NumberOfComments: task.comments.length,
  }
}

/** With what only the task's own page and its reminders need. */
const sentDetails = (company: Company, task: StoredTask) => ({
  ...sentTask(task),
  Description: task.description,
  GoalName: goalOfTask(company, task)?.name ?? null,
  ReminderDate: asDate(task.reminder?.date),
  ReminderTime: task.reminder && `${task.reminder.time}:00`,
  ReminderDay: task.reminder?.day ?? null,
})

function sentTaskComment(comment: StoredTaskComment) {
  const { Comments, CreatedDate } = sentComment(comment)
  return {
    CommentId: comment.id,
    Comments,
    CommentedByCode: comment.author.code,
    CommentedByName: nameOf(comment.author),
    CreatedDate,
    AttachmentList: asFiles(comment.files),
  }
}

/** A task is for its assignee, its creator, and those who evaluate its goal. */
function taskOf({ company, person }: Asking, id: unknown) {
  const task = tasksOf(company).find(one => one.id === Number(id)) ?? refuse('There is no such task.', 404)
  const evaluators = goalOfTask(company, task)?.evaluators ?? []
  // Compares people by identity. A task without a goal has no evaluators, which leaves its
  // assignee and creator.
  const mayKnow = [task.assignee, task.creator, ...evaluators].includes(person)
  return mayKnow ? task : refuse('This task is not yours.', 403)
}

/**
 * Asks for the goal id alone, so that it can test a goal that isn't stored yet. A task without a
 * goal is never locked.
 */
function mustBeUnlocked(asking: Asking, task: Pick<StoredTask, 'goalId'>) {
  const goal = goalOfTask(asking.company, task)
  if (goal?.isModerated) refuse('This goal sheet has been moderated.')
  if (goal?.when === 'last') refuse('Evaluation is closed for this policy.')
}

function ownComment(asking: Asking, { TaskId, CommentId }: Record<string, unknown>) {
  const task = taskOf(asking, TaskId)
  const comment = task.comments.find(({ id }) => id === Number(CommentId))
  // A comment that doesn't exist gets the same answer as someone else's, since undefined is no
  // person.
  return comment?.author === asking.person ? { task, comment } : refuse('This comment is not yours.', 403)
}

const reminderIn = ({ body }: Asking) =>
  body.ReminderFrequency && {
    frequency: Number(body.ReminderFrequency),
    date: dayIn(body.ReminderDate),
    time: body.ReminderTime,
    day: body.ReminderDay,
  }

/** What a request leaves out stays as it was. */
function written(asking: Asking, stored?: StoredTask) {
  const { company, body } = asking
  // A new task takes every field. For a stored one a key that is present counts even if empty: a
  // null DueDate clears the date, a missing one keeps it.
  const has = (name: string) => !stored || name in body
  const files = (stored?.files ?? []).filter(name => !body.RemovedFiles?.includes(name))
  // Spreading false adds no key, so Object.assign in `update` leaves such fields alone.
  const task = {
    ...(has('TaskName') && { name: String(body.TaskName || refuse('A task needs a name.')) }),
    ...(has('Description') && { description: body.Description || null }),
    ...(has('TaskStartDate') && { start: dayIn(body.TaskStartDate) }),
    ...(has('DueDate') && { due: dayIn(body.DueDate) }),
    ...(has('ReminderFrequency') && { reminder: reminderIn(asking) }),
    assignee: has('AssigneeCode') ? personOf(company, body.AssigneeCode) : stored!.assignee,
    goalId: has('GoalId') ? (body.GoalId ?? null) : stored!.goalId,
    files: [...files, ...(body.AddedFiles ?? [])],
  }
  // Tested against the assignee as changed by this request: handing over a task that keeps its
  // goal is refused, since the goal belongs to the former assignee. An unknown goal has no owner
  // and fails too.
  if (task.goalId && goalOfTask(company, task)?.owner !== task.assignee)
    refuse("This is not the assignee's goal.")
  // For a stored task `update` has tested the old goal; this tests the new one, so a task can't be
  // moved into a locked goal.
  mustBeUnlocked(asking, task)
  return task
}

/** A reminder comes on its days, as a phone would show it. */
function remind(company: Company, { assignee, name, start, due, reminder }: StoredTask) {
  const { frequency = '', date, time = '', day } = reminder ?? {}
  const times = occurrences(
    { frequency: String(frequency), date: date ?? '', time, day: day ?? '' },
    { now: company.now(), start: start ?? undefined, due: due ?? undefined, most: 20 },
  )
  for (const at of times) notify(assignee, `Reminder: ${name}`, 'Open Goals to go on with it.', at)
}

const update = (asking: Asking) => {
  const { body, company, key } = asking
  // Each company has just one of the two names that lead here. The one with this code must come by
  // updateTaskForPelk, the others by updateTask; a mismatch makes the two sides differ.
  if ((key === 'updateTaskForPelk') !== (company.code === 'AMBRA'))
    refuse('This company updates its tasks elsewhere.')
  const task = taskOf(asking, body.TaskId)
  mustBeUnlocked(asking, task)
  const { PercentageCompletion = task.completion } = body
  // Written as a negation so that NaN and text that isn't a number fail as well, since each
  // comparison with them is false. 100 isn't the limit: 110 is valid.
  if (!(PercentageCompletion >= 0 && PercentageCompletion <= 120))
    refuse('The completion lies between 0 and 120.')
  // Worked out before the assignment below overwrites the old percentage. Creators get no news of
  // their own changes.
  const isNews = PercentageCompletion !== task.completion && asking.person !== task.creator
  // `written` runs to its end before anything is assigned, so a refusal leaves the task as it was.
  // The title below then has the new name.
  Object.assign(task, written(asking, task), { completion: PercentageCompletion })
  if (isNews) {
    const title = `${nameOf(asking.person)} is at ${PercentageCompletion} %: ${task.name}`
    notify(task.creator, title, 'Read more in Goals.', company.now())
  }
  return { Status: true, TaskDetails: sentTask(task) }
}

function hasStatus({ completion, due }: StoredTask, status: string, today: string) {
  const own = completion >= 100 ? 'Completed' : completion ? 'In progress' : 'Not started'
  // Overdue comes on top of the task's own status: one at 40 percent that was due yesterday is
  // found under both In progress and Overdue. One due today isn't overdue yet.
  return ['All', own].includes(status) || (status === 'Overdue' && completion < 100 && !!due && due < today)
}

export const files = samples('Loom layout.pdf', 'Cycle times.pdf')

export const pms: Answers['pms'] = {
  getTaskList({ company, person, query }) {
    // Pages count from 1: page 2 of size 10 takes entries 10 to 19 of the filtered list, counted
    // from 0.
    const [page, size] = [Number(query.PageNo), Number(query.PageSize)]
    const found = tasksOf(company).filter(
      task =>
        [task.assignee, task.creator].includes(person) &&
        hasStatus(task, query.Status, todayOf(company)) &&
        task.name.toLowerCase().includes(query.SearchText.toLowerCase()),
    )
    return {
      Status: true,
      TaskList: found.slice((page - 1) * size, page * size).map(task => inPart(sentTask(task))),
    }
  },

  getTaskListReminders: ({ company, person }) => ({
    Status: true,
    TaskList: tasksOf(company)
      .filter(({ assignee, reminder, completion }) => assignee === person && reminder && completion < 100)
      .map(task => sentDetails(company, task)),
  }),

  getTaskDetails: asking => ({
    Status: true,
    TaskDetails: sentDetails(asking.company, taskOf(asking, asking.query.taskId)),
  }),

  getEmployeeGoalList({ company, person, query }) {
    const GoalsList = goalsIn(company)
      .filter(({ owner, when }) => isSameCode(owner.code, query.EmployeeCode) && when === 'this')
      .filter(({ owner, evaluators }) => [owner, ...evaluators].includes(person))
      .map(({ id, name, policyName }) => ({ GoalId: id, GoalName: name, PolicyName: policyName }))
    return GoalsList.length ? { Status: true, GoalsList } : { Status: false, GoalsList: null }
  },

  addTask(asking) {
    const { company, person } = asking
    // `addTask` here is the function from taskStore.ts, not this method: a method's name isn't in
    // scope in its own body.
    const task = addTask(company, person, written(asking))
    const { assignee, due } = task
    if (assignee !== person) {
      const words = [due && `It is due on ${dayInWords(due)}.`, 'Read what it is about in Goals.']
      notify(
        assignee,
        `${nameOf(person)} gave you a task: ${task.name}`,
        words.filter(Boolean).join(' '),
        company.now(),
      )
    }
    remind(company, task)
    return { Status: true, TaskDetails: sentTask(task) }
  },

  updateTask: update,
  updateTaskForPelk: update,

  getTaskAttachments(asking) {
    const AttachmentList = asFiles(taskOf(asking, asking.query.taskId).files)
    return { Status: !!AttachmentList, AttachmentList }
  },

  getTaskComments: asking => ({
    Status: true,
    TaskCommentsList: taskOf(asking, asking.query.taskId).comments.map(sentTaskComment),
  }),

  addCommentInTask(asking) {
    const { body, person, company } = asking
    const { comments } = taskOf(asking, body.TaskId)
    // The 0 gives the first comment the id 1. Ids are unique among the task's present comments
    // only: with 1 and 2 stored, deleting 2 makes the next one 2 again.
    const id = Math.max(0, ...comments.map(comment => comment.id)) + 1
    const comment = { id, text: body.Comments, author: person, time: company.now(), files: [] }
    comments.push(comment)
    return { Status: true, TaskCommentsList: sentTaskComment(comment) }
  },

  updateTaskComment(asking) {
    const { comment } = ownComment(asking, asking.body)
    comment.text = asking.body.Comments
    comment.files = comment.files.filter(name => !asking.body.RemovedFiles.includes(name))
    return { Status: true }
  },

  deleteComment(asking) {
    const { task, comment } = ownComment(asking, asking.query)
    // Puts a new array in place, so the list has to be read from the task each time.
    task.comments = task.comments.filter(other => other !== comment)
    return { Status: true }
  },
}
