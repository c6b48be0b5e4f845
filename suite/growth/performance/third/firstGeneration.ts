import { nameOf, type Person, personInCare } from '#suite/company'
import { type Asking, good, kept, refuse } from '#suite/suite'
import { idOf, personById } from '../people'
import { policyOfTemplate } from '../policies'
import { goalOf, hasPassed, hasReached, mustBeChangeable, type StoredGoal, sheetsOf } from '../store'
import { type StoredTask, tasksOf } from '../taskStore'
import { readTask, sentTask } from './taskForm'

/** Its tasks know only a percentage. */
const extrasOf = kept((_: StoredTask) => ({ target: 100, lastCheckIn: null as string | null }))

const checkInsOf = kept((_: StoredGoal) => ({
  comments: [] as { id: number; text: string; author: Person; time: number; type: number; level: number }[],
}))

function sheetOf({ company, query }: Asking, owner: Person, frequency: unknown) {
  const policy = policyOfTemplate(company, query.apTemplateId)
  return sheetsOf(company).find(
    one => one.owner === owner && one.template.policy === policy && one.frequency === Number(frequency),
  )
}

function changeable(asking: Asking, goalId: unknown) {
  const found = goalOf(asking, goalId)
  mustBeChangeable(asking, found.sheet, 'Evaluation')
  return found
}

function taskOf(asking: Asking) {
  const task =
    tasksOf(asking.company).find(({ id }) => id === Number(asking.body.taskId)) ??
    refuse('There is no such task.')
  changeable(asking, task.goalId)
  return task
}

function sentTasks({ company }: Asking, goal: StoredGoal) {
  return tasksOf(company)
    .filter(({ goalId }) => goalId === goal.id)
    .map(task => {
      const extras = extrasOf(task)
      const progress = Math.round(task.completion * extras.target) / 100
      return sentTask(company, { ...task, ...extras, progress })
    })
}

/** The talent card shows goals by the later requests, also where a company keeps them in the first generation. */
export const firstGeneration = {
  goals(asking: Asking) {
    const { company, person, query } = asking
    const owner = personInCare(company, person, query.employeeCode)
    const sheet = sheetOf(asking, owner, query.frequencyCode)
    return (sheet?.goals ?? []).map(goal => ({
      id: goal.id,
      employeeId: idOf(owner),
      employeeName: nameOf(owner),
      goalName: goal.name,
      goalDescription: goal.description,
      perspectiveName: sheet?.template.perspectives.find(({ id }) => id === goal.perspectiveId)?.name,
      weightage: goal.weightage,
      approvalStatus: goal.status === 'created' ? null : goal.status,
      tasks: sentTasks(asking, goal),
    }))
  },

  actors(asking: Asking) {
    const { company, person, query } = asking
    const owner = personInCare(company, person, personById(company, query.employeeId).code)
    const sheet = sheetOf(asking, owner, query.frequencyId) ?? refuse('There is no such goal sheet.')
    return (['setting', 'approval'] as const).map((stage, index) => {
      const actor = index ? sheet.manager : owner
      return {
        levelId: index + 1,
        actorId: index + 1,
        actorCode: index ? 'M' : 'S',
        employeeId: idOf(actor),
        employeeName: nameOf(actor),
        status: hasPassed(sheet, stage) ? 'Completed' : hasReached(sheet, stage) ? 'Pending' : null,
      }
    })
  },

  /** With a task's id it is a check-in. */
  addTask(asking: Asking) {
    const { company, person, body } = asking
    if (body.taskId) {
      const task = taskOf(asking)
      task.completion = Math.round((100 * body.progress) / extrasOf(task).target)
      extrasOf(task).lastCheckIn = body.checkInDate.slice(0, 10)
      return good(null, { message: 'Check-in saved.' })
    }
    const { sheet, goal } = changeable(asking, body.goalId)
    const { target, ...written } = readTask(asking)
    const tasks = tasksOf(company)
    tasks.unshift({
      ...written,
      id: Math.max(...tasks.map(({ id }) => id)) + 1,
      goalId: goal.id,
      assignee: sheet.owner,
      creator: person,
      created: company.now(),
      completion: 0,
      reminder: null,
      comments: [],
    })
    extrasOf(tasks[0]).target = target
    return good(null, { message: 'Task added.' })
  },

  updateTask(asking: Asking) {
    const { target, ...written } = readTask(asking)
    extrasOf(Object.assign(taskOf(asking), written)).target = target
    return good(null, { message: 'Task updated.' })
  },

  deleteTask(asking: Asking) {
    const tasks = tasksOf(asking.company)
    tasks.splice(tasks.indexOf(taskOf(asking)), 1)
    return good(null, { message: 'Task deleted.' })
  },

  comments: (asking: Asking) => checkInsOf(goalOf(asking, asking.query.goalId).goal).comments,

  addComment(asking: Asking) {
    const { company, person, body } = asking
    const { comments } = checkInsOf(changeable(asking, body.goalId).goal)
    const id = comments.length + 1
    comments.push({ id, text: body.comment, author: person, time: company.now(), type: 0, level: 0 })
  },
}
