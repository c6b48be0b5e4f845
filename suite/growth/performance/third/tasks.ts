/*
 * Answers requests about goal cycles, the goals of employees and the tasks under them. Some
 * requests first ask isThird and hand those of the other generation to firstGeneration. Changes to
 * a task pass through changeable, which for the third generation requires that the asker is in the
 * sheet's workflow and that the cycle is open. The tasks themselves sit in a list per company and
 * point to their goal by id.
 */
import { nameOf, personInCare, reportsOf } from '#suite/company'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { idOf } from '../people'
import { isThird } from '../policies'
import { addTask, tasksOf } from '../taskStore'
import { sentTargets } from '../views'
import { type Cycle, cycleOf, cyclesOf } from './cycles'
import { firstGeneration } from './firstGeneration'
import { goalOf, mustBeOpen, sheetsOf, statusFor } from './store'
import { progressOf, readTask, sentTask, sentTasks, setProgress } from './taskForm'

/** The goal of either generation, unless its tasks can't change any more. */
function changeable(asking: Asking, goalId: unknown) {
  // Both branches must give a goal and its sheet with an owner, since adding a task reads them
  // from either.
  if (!isThird(asking)) return firstGeneration.changeable(asking, goalId)
  const found = goalOf(asking, goalId)
  mustBeOpen(found.sheet)
  return found
}

function taskOf(asking: Asking) {
  const task =
    tasksOf(asking.company).find(({ id }) => id === Number(asking.body.taskId)) ??
    refuse('There is no such task.')
  // Called for its refusals alone: the task's own goal decides whether the asker may change it,
  // not an id from the request.
  changeable(asking, task.goalId)
  return task
}

/**
 * The frequency codes count from 1, as sheets do, so a client can send one back and sheetsNamed
 * will find its sheets.
 */
const sentPolicy = ({ templateId, name, frequencies, hasQuestionnaire }: Cycle) => ({
  apTemplateId: templateId,
  policyName: name,
  frequencies: frequencies.map((frequecyCodeDesc, index) => ({ frequncyCode: index + 1, frequecyCodeDesc })),
  questionnaireEnabled: hasQuestionnaire,
  questionnaireTabName: hasQuestionnaire ? 'Growth talk' : null,
})

/**
 * Both ids must match. A request without a frequency code compares with NaN and finds nothing.
 */
const sheetsNamed = ({ company, query }: Asking) =>
  sheetsOf(company).filter(
    ({ cycle, frequency }) =>
      cycle.templateId === Number(query.apTemplateId) && frequency === Number(query.frequencyCode),
  )

export const microService: Answers['microService'] = {
  getGoalsCreationFrequency: ({ company, query }) =>
    cyclesOf(company).length ? sentPolicy(cycleOf(company, query.apTemplateId)) : null,

  // Somebody without reports gets an empty list, even while cycles exist.
  getTeamGoalsCreationFrequency: ({ company, person }) =>
    reportsOf(company, person).length ? cyclesOf(company).map(sentPolicy) : [],

  getMyReporteesWithGoals: asking =>
    sheetsNamed(asking)
      .filter(({ owner }) => owner.manager === asking.person.code)
      .map(({ owner, goals }) => ({
        employeeId: idOf(owner),
        employeeCode: owner.code,
        employeeName: nameOf(owner),
        designation: owner.designation,
        goalCount: goals.length,
      })),

  getEmployeeGoalsWithTasks(asking) {
    if (!isThird(asking)) return firstGeneration.goals(asking)
    const { company, person, query } = asking
    const owner = personInCare(company, person, query.employeeCode)
    const sheet = sheetsNamed(asking).find(one => one.owner === owner)
    // An owner without such a sheet gives an empty list, not a refusal. A goal not yet sent for
    // approval has a null status, and one that the asker has approved shows as approved to them
    // even while others still decide.
    return (sheet?.goals ?? []).map(goal => ({
      id: goal.id,
      employeeId: idOf(owner),
      employeeName: nameOf(owner),
      goalName: goal.name,
      goalDescription: goal.description,
      perspectiveName: sheet?.cycle.perspectives.find(({ id }) => id === goal.perspectiveId)?.name,
      weightage: goal.weightage,
      goalUOM: goal.unit,
      goalTargets: sentTargets(goal),
      approvalStatus: goal.status === 'created' ? null : statusFor(goal, person),
      tasks: sentTasks(company, goal.id),
    }))
  },

  /** With a task's id it is a check-in. */
  pmsV3AddGoalTask(asking) {
    const { company, person, body } = asking
    // A check-in touches only the progress and its date; name, target and dates change through
    // updateTaskCheckIn.
    if (body.taskId) {
      const task = taskOf(asking)
      setProgress(task, body.progress)
      task.lastCheckIn = body.checkInDate.slice(0, 10)
      return good(null, { message: 'Check-in saved.' })
    }
    const { sheet, goal } = changeable(asking, body.goalId)
    // The task goes to the sheet's owner, whoever adds it.
    addTask(company, person, { ...readTask(body), goalId: goal.id, assignee: sheet.owner })
    return good(null, { message: 'Task added.' })
  },

  /** What isn't sent stays. */
  updateTaskCheckIn(asking) {
    const task = taskOf(asking)
    // Read before the target changes, because the stored completion is a percentage. With a target
    // of 10 and a completion of 50 the progress is 5; a new target of 20 must then give 25, not
    // stay at 50.
    const progress = progressOf(task)
    // The task in its sent form supplies the fields that the request leaves out, under the names
    // that readTask expects. The body is spread last so that its values win.
    const changed = readTask({ ...sentTask(asking.company, task), ...asking.body })
    // Object.assign changes the stored task itself and returns it, so setProgress already divides
    // by the new target.
    setProgress(Object.assign(task, changed), progress)
    return good(null, { message: 'Task updated.' })
  },

  deleteTaskCheckIn(asking) {
    const tasks = tasksOf(asking.company)
    // The inner taskOf runs before splice, so a task that is missing or can't be changed is
    // refused with the list untouched.
    tasks.splice(tasks.indexOf(taskOf(asking)), 1)
    return good(null, { message: 'Task deleted.' })
  },
}
