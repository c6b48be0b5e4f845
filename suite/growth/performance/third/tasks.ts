import { addDays, dayOf } from '#frame/days'
import { type Company, nameOf, personInCare, reportsOf } from '#suite/company'
import { type Answers, type Asking, good, kept, refuse } from '#suite/suite'
import { idOf } from '../people'
import { isThird } from '../policies'
import { type Cycle, cycleOf, cyclesOf } from './cycles'
import { firstGeneration } from './firstGeneration'
import { type Goal, goalOf, mustBeOpen, nextId, sheetsOf, statusFor } from './store'
import { readTask, sentTask, type Task } from './taskForm'

/** Where tasks are mandatory every sample goal has one; elsewhere a sheet's first goal has. */
const allTasksOf = kept((company): Task[] => {
  const today = dayOf(company.now())
  return sheetsOf(company).flatMap(({ cycle, goals }) =>
    goals
      .filter(({ isSample }) => isSample)
      .slice(0, cycle.mandatory === 'task' ? undefined : 1)
      .map(({ id }, index) => ({
        id: nextId(company),
        goalId: id,
        name: index ? 'Agree on the steps' : 'Review the weekly figures',
        description: index ? null : 'With the shift leads, every Monday.',
        target: index ? null : 20,
        progress: index ? 0 : 8,
        start: index ? null : addDays(today, -30),
        due: index ? null : addDays(today, 70),
        lastCheckIn: index ? null : addDays(today, -5),
        files: index ? [] : ['Cycle times.pdf'],
      })),
  )
})

export const tasksOf = (company: Company, { id }: Goal) =>
  allTasksOf(company).filter(({ goalId }) => goalId === id)

function changeable(asking: Asking, goalId: unknown) {
  const { sheet, goal } = goalOf(asking, goalId)
  mustBeOpen(sheet)
  return goal
}

function taskOf(asking: Asking) {
  const task =
    allTasksOf(asking.company).find(({ id }) => id === Number(asking.body.taskId)) ??
    refuse('There is no such task.')
  changeable(asking, task.goalId)
  return task
}

const sentPolicy = ({ templateId, name, frequencies, hasQuestionnaire }: Cycle) => ({
  apTemplateId: templateId,
  policyName: name,
  frequencies: frequencies.map((frequecyCodeDesc, index) => ({ frequncyCode: index + 1, frequecyCodeDesc })),
  questionnaireEnabled: hasQuestionnaire,
  questionnaireTabName: hasQuestionnaire ? 'Growth talk' : null,
})

const sheetsNamed = ({ company, query }: Asking) =>
  sheetsOf(company).filter(
    ({ cycle, frequency }) =>
      cycle.templateId === Number(query.apTemplateId) && frequency === Number(query.frequencyCode),
  )

export const microService: Answers['microService'] = {
  getGoalsCreationFrequency: ({ company, query }) =>
    cyclesOf(company).length ? sentPolicy(cycleOf(company, query.apTemplateId)) : null,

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
    return (sheet?.goals ?? []).map(goal => ({
      id: goal.id,
      employeeId: idOf(owner),
      employeeName: nameOf(owner),
      goalName: goal.name,
      goalDescription: goal.description,
      perspectiveName: sheet?.cycle.perspectives.find(({ id }) => id === goal.perspectiveId)?.name,
      weightage: goal.weightage,
      approvalStatus: goal.status === 'created' ? null : statusFor(goal, person),
      tasks: tasksOf(company, goal).length
        ? tasksOf(company, goal).map(task => sentTask(company, task))
        : null,
    }))
  },

  /** With a task's id it is a check-in. */
  pmsV3AddGoalTask(asking) {
    if (!isThird(asking)) return firstGeneration.addTask(asking)
    const { company, body } = asking
    if (body.taskId) {
      Object.assign(taskOf(asking), { progress: body.progress, lastCheckIn: body.checkInDate.slice(0, 10) })
      return good(null, { message: 'Check-in saved.' })
    }
    const goalId = changeable(asking, body.goalId).id
    allTasksOf(company).push({
      id: nextId(company),
      goalId,
      progress: 0,
      lastCheckIn: null,
      ...readTask(asking),
    })
    return good(null, { message: 'Task added.' })
  },

  updateTaskCheckIn(asking) {
    if (!isThird(asking)) return firstGeneration.updateTask(asking)
    Object.assign(taskOf(asking), readTask(asking))
    return good(null, { message: 'Task updated.' })
  },

  deleteTaskCheckIn(asking) {
    if (!isThird(asking)) return firstGeneration.deleteTask(asking)
    const tasks = allTasksOf(asking.company)
    tasks.splice(tasks.indexOf(taskOf(asking)), 1)
    return good(null, { message: 'Task deleted.' })
  },
}
