/*
 * Builds a company's list of goal tasks from sample data and hands it out as live objects. tasksOf
 * joins the samples of the first generation with those of the later one; addTask puts new tasks in
 * front of that same list, and tasks.ts changes entries in place, so both count on `kept` giving
 * one list per company. Tasks point to goals by `goalId` alone, and goalsIn brings the sheets of
 * both generations to one shape, so a goal can be looked up without knowing where it came from.
 */
import { addDays, dayOf } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { kept } from '#suite/suite'
import { idOf } from './people'
import { type StoredComment, sheetsOf } from './store'
import { cyclesOf } from './third/cycles'
import { sheetsOf as laterSheetsOf } from './third/store'

export interface StoredTaskComment extends StoredComment {
  id: number
  files: string[]
}

export interface StoredTask {
  id: number
  name: string
  description: string | null
  assignee: Person
  creator: Person
  /**
   * Null without a goal. Otherwise the goal must be one of the assignee's own, which `written` in
   * tasks.ts checks.
   */
  goalId: number | null
  /** YYYY-MM-DD */
  start: string | null
  /**
   * Compared as text with today's date, which works because year, month and day come in that order
   * with fixed widths.
   */
  due: string | null
  /** In ms. */
  created: number | null
  /** In percent of the target. */
  completion: number
  /** What check-ins count towards. */
  target: number | null
  lastCheckIn: string | null
  reminder: { frequency: number; date: string | null; time: string; day: string | null } | null
  files: string[]
  comments: StoredTaskComment[]
}

const dayLength = 86_400_000

/** The goals of either generation, with what their tasks need to know of them. */
export const goalsIn = (company: Company) => [
  ...sheetsOf(company).flatMap(
    ({ goals, owner, manager, reviewer, template: { policy }, moderationRating }) =>
      goals.map(({ id, name }) => ({
        id,
        name,
        owner,
        evaluators: [manager, reviewer],
        policyName: policy.name,
        when: policy.when,
        isModerated: !!moderationRating,
      })),
  ),
  ...laterSheetsOf(company).flatMap(({ goals, owner, managers, cycle }) =>
    goals.map(({ id, name }) => ({
      id,
      name,
      owner,
      evaluators: managers,
      policyName: cycle.name,
      when: cycle.isClosed ? 'last' : 'this',
      isModerated: false,
    })),
  ),
]

/**
 * The creator is the assignee until a caller says otherwise. Callers spread this first and their
 * own fields after it, so the order decides which value wins.
 */
const blankTask = (id: number, assignee: Person): StoredTask => ({
  id,
  name: '',
  description: null,
  assignee,
  creator: assignee,
  goalId: null,
  start: null,
  due: null,
  created: null,
  completion: 0,
  target: 100,
  lastCheckIn: null,
  reminder: null,
  files: [],
  comments: [],
})

/** Assignee, name, completion, and the goal that it serves. */
const samples: [string, string, number, string?][] = [
  ['E1001', 'Measure loom cycle times', 40, 'Raise plant output'],
  ['E1002', 'Film one changeover', 60, 'Cut shift changeover time'],
  ['E1003', 'Sort returns by cause', 90, 'Lower customer returns'],
  ['E1003', 'Visit the three largest buyers', 60, 'Lower customer returns'],
  ['E1005', 'Plan the drills', 100, 'Hold monthly safety drills'],
  ['E1006', 'Log the output of each shift', 80, 'Raise plant output'],
  ['E1006', 'Weigh the waste daily', 110, 'Reduce yarn waste'],
  ['E1006', 'Work a week at the dyeing line', 50, 'Learn the dyeing line'],
  ['E1007', 'Keep spares in stock', 20, 'Raise plant output'],
  ['M1001', 'Sign off the foundations', 100, 'Commission the new weaving line'],
  ['M1001', 'Run the trial batch', 30, 'Commission the new weaving line'],
  ...['Calibrate the sensors', 'Review the scrap report', 'Update the work instructions'].flatMap(
    (job, index) =>
      ['spinning', 'warping', 'sizing', 'weaving', 'dyeing', 'finishing', 'packing'].map(
        (section, at): [string, string, number] => [
          'E1001',
          `${job}: ${section}`,
          [0, 25, 100, 70][(index + at) % 4]!,
        ],
      ),
  ),
]

function sampleTask(
  company: Company,
  [code, name, completion, goalName]: (typeof samples)[number],
  index: number,
) {
  const assignee = personOf(company, code)
  // Only a sheet of the current cycle counts. Without one, or without a goal of that name, the
  // task stays unlinked with a null `goalId`.
  const sheet = sheetsOf(company).find(one => one.owner === assignee && one.template.policy.when === 'this')
  // Each sample is a day older than the one before it: the first was created 3 days ago, the
  // eleventh 13. That keeps the samples newest first.
  const created = company.now() - (3 + index) * dayLength
  return {
    ...blankTask(7001 + index, assignee),
    name,
    goalId: sheet?.goals.find(goal => goal.name === goalName)?.id ?? null,
    start: dayOf(created),
    due: addDays(dayOf(created), 28),
    created,
    completion,
  }
}

/** Reviewed in each cycle, the newest first: the task list shows all cycles together. */
const figures = ['weekly', 'monthly', 'project', 'yearly']

/** Where tasks are mandatory every sample goal has one; elsewhere a sheet's first goal has. */
function laterSamples(company: Company) {
  const today = todayOf(company)
  // Goes to the first task of each sheet alone. It is 30 days into a span of 100, and 40 percent
  // of a target of 20 means 8 done so far.
  const begun = {
    description: 'With the shift leads, at the first meeting.',
    target: 20,
    completion: 40,
    start: addDays(today, -30),
    due: addDays(today, 70),
    lastCheckIn: addDays(today, -5),
    files: ['Cycle times.pdf'],
  }
  // Ids come from the second map, after flattening, because the index of the inner one restarts at
  // 0 for each sheet and would repeat ids. A `slice` up to undefined keeps every goal. `more` is
  // spread last, so its null target replaces the 100 of blankTask.
  return laterSheetsOf(company)
    .flatMap(({ cycle, owner, goals }) =>
      goals
        .filter(({ isSample }) => isSample)
        .slice(0, cycle.mandatory === 'task' ? undefined : 1)
        .map(({ id, name }, index) => ({
          owner,
          goalId: id,
          name: index
            ? `Agree on the steps: ${name}`
            : `Review the ${figures[cyclesOf(company).indexOf(cycle)]} figures`,
          more: index ? { target: null } : begun,
        })),
    )
    .map(({ owner, goalId, name, more }, index) => ({
      ...blankTask(7101 + index, owner),
      goalId,
      name,
      ...more,
    }))
}

/** Newest first. */
export const tasksOf = kept((company): StoredTask[] => {
  // Eleven samples written out and 3 times 7 generated ones make 32, with ids 7001 to 7032, short
  // of the 7101 at which laterSamples starts.
  const tasks = samples.map((sample, index) => sampleTask(company, sample, index))
  const first = tasks[0]!
  const manager = personOf(company, 'M1001')
  const hoursAgo = (hours: number) => company.now() - hours * 3_600_000
  Object.assign(first, {
    description: 'Time ten cycles on each loom, in all three shifts.',
    creator: manager,
    reminder: { frequency: 4, date: addDays(todayOf(company), 5), time: '10:30', day: null },
    files: ['Loom layout.pdf'],
    comments: [
      { id: 1, text: 'Start with the older looms.', author: manager, time: hoursAgo(50), files: [] },
      {
        id: 2,
        text: 'First readings attached.',
        author: first.assignee,
        time: hoursAgo(26),
        files: ['Cycle times.pdf'],
      },
    ],
  } satisfies Partial<StoredTask>)
  // The last sample ends up without dates, so code that reads `start`, `due` or `created` meets
  // null even in the samples.
  Object.assign(tasks.at(-1)!, { start: null, due: null, created: null })
  return [...tasks, ...laterSamples(company)]
})

export function addTask(company: Company, creator: Person, given: Partial<StoredTask>) {
  const tasks = tasksOf(company)
  // One above the highest id in the list, so 7033 if there are no later samples. The spread needs
  // a list that isn't empty, since the maximum of nothing is -Infinity; the samples see to that.
  const id = Math.max(...tasks.map(task => task.id)) + 1
  // `given` wins over the defaults, even with a key set to undefined. Its checks must be done
  // before, as nothing is tested here.
  const task: StoredTask = { ...blankTask(id, creator), created: company.now(), ...given }
  tasks.unshift(task)
  return task
}

export const tasksOfGoal = (company: Company, id: number) =>
  tasksOf(company).filter(({ goalId }) => goalId === id)

/** A goal's tasks, under the names by which the goal lists them. */
export const goalTasks = (company: Company, goalId: number) =>
  tasksOfGoal(company, goalId).map(({ id, name, completion, assignee, creator, start, due }) => ({
    GoalTaskId: id,
    GoalId: goalId,
    TaskName: name,
    PercentageCompletion: Math.round(completion),
    AssignedTo: idOf(assignee),
    AssignToName: nameOf(assignee),
    CreatedById: idOf(creator),
    CreatedByName: nameOf(creator),
    StartDate: start && `${start}T00:00:00`,
    EndDate: due && `${due}T00:00:00`,
  }))
