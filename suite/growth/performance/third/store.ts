import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Asking, kept, refuse } from '#suite/suite'
import { idOf, managerOf } from '../people'
import type { StoredComment } from '../store'
import { type Cycle, closedMessage, cyclesOf, stretchId } from './cycles'
import { closedSheets, runningSheets, type SampleGoal, type SampleSheet, sampleGoals } from './samples'

const stages = ['setting', 'approval', 'self', 'manager', 'done'] as const

/** Whose turn it is. */
export type Stage = (typeof stages)[number]

export interface Comment extends StoredComment {
  id: number
  /** That of the row from which it was written: 1 setting, 2 approval, 3 evaluation. */
  type: number
  level: number
}

interface Measured {
  id: number
  weightage: number
  /** 0 date, 1 number, 2 percentage, 3 text. */
  unit: number
  /** A date is YYYY-MM-DD. */
  target: string | number | null
  /** Oldest first. */
  comments: Comment[]
}

/** One manager's share of a matrix goal. */
export interface Part extends Measured {
  manager: Person
}

export interface Goal extends Measured {
  /** It stood there from the start. */
  isSample?: true
  perspectiveId: number
  name: string
  description: string | null
  measure: string | null
  status: 'created' | 'Pending' | 'Approved' | 'Rejected'
  /** It is pending until all approvers stand here. */
  approvedBy: Person[]
  remarks: string | null
  parts: Part[]
}

export interface Sheet {
  id: number
  owner: Person
  /** Who sets the goals: the owner, or the line manager for them. */
  writer: Person
  /** Level 2: the line manager, and after them a matrix manager. */
  managers: Person[]
  cycle: Cycle
  frequency: number
  stage: Stage
  /** Who has submitted their evaluation. */
  evaluatedBy: Person[]
  /** The levels that have submitted their ratings of the competencies. */
  assessedLevels: number[]
  goals: Goal[]
  /** The overall comments. */
  comments: Comment[]
}

export const hasReached = (sheet: Pick<Sheet, 'stage'>, stage: Stage) =>
  stages.indexOf(sheet.stage) >= stages.indexOf(stage)

export const hasPassed = (sheet: Pick<Sheet, 'stage'>, stage: Stage) =>
  hasReached(sheet, stage) && sheet.stage !== stage

const counterOf = kept(() => ({ last: 9000 }))

export const nextId = (company: Company) => ++counterOf(company).last

export const newGoal = (company: Company, given: Partial<Goal>): Goal => ({
  id: nextId(company),
  perspectiveId: 0,
  name: '',
  description: null,
  measure: null,
  weightage: 0,
  unit: 1,
  target: null,
  status: 'created',
  approvedBy: [],
  remarks: null,
  comments: [],
  parts: [],
  ...given,
})

function sampleSheet(company: Company, cycle: Cycle, sample: SampleSheet): Sheet {
  const owner = personOf(company, sample.owner)
  const manager = managerOf(company, owner)
  const isMatrix = cycle.variant === 'matrix'
  const managers = [...new Set(isMatrix ? [manager, personOf(company, 'H1001')] : [manager])]
  const goalOf = ([perspectiveId, name, weightage, unit, given]: SampleGoal, index: number) => {
    const target = unit === 0 ? `${cycle.last.slice(0, 4)}-${given}` : (given ?? null)
    const sharing = isMatrix ? managers.slice(0, index ? 1 : 2) : []
    return newGoal(company, {
      isSample: true,
      perspectiveId,
      name,
      weightage,
      unit,
      target,
      status: hasPassed(sample, 'approval')
        ? 'Approved'
        : sample.stage === 'approval'
          ? 'Pending'
          : 'created',
      ...(!index && {
        description: 'Better than last year, at the same cost.',
        measure: 'The monthly report',
      }),
      parts: sharing.map(manager => ({
        id: nextId(company),
        manager,
        weightage: weightage / sharing.length,
        unit,
        target,
        comments: [],
      })),
    })
  }
  const writer = sample.isByManager ? manager : owner
  const sentWith = { text: `${owner.firstName}'s goals, as discussed.`, author: writer, type: 1, level: 1 }
  return {
    id: nextId(company),
    owner,
    writer,
    managers,
    cycle,
    frequency: sample.frequency ?? 1,
    stage: sample.stage,
    evaluatedBy: [
      ...(hasPassed(sample, 'self') ? [owner] : []),
      ...(sample.stage === 'done' ? managers : []),
    ],
    assessedLevels: [1, 2].filter(level => hasPassed(sample, level === 1 ? 'self' : 'manager')),
    goals: (sampleGoals[owner.code] ?? []).slice(0, sample.goalCount).map(goalOf),
    comments: hasPassed(sample, 'setting')
      ? [{ id: nextId(company), time: Date.parse(`${cycle.first}T05:00:00Z`), ...sentWith }]
      : [],
  }
}

/** All goal sheets of the third and fourth generation. */
export const sheetsOf = kept((company): Sheet[] =>
  cyclesOf(company).flatMap(cycle =>
    (cycle.isClosed ? closedSheets : runningSheets)
      .filter(({ frequency = 1 }) => frequency <= cycle.frequencies.length)
      .map(sample => sampleSheet(company, cycle, sample)),
  ),
)

type Asker = Pick<Asking, 'company' | 'person'>

/** The first such sheet, for those in its workflow. */
export function findSheet({ company, person }: Asker, isIt: (sheet: Sheet) => boolean, what = 'goal sheet') {
  const sheet = sheetsOf(company).find(isIt) ?? refuse(`There is no such ${what}.`)
  const isInFlow = [sheet.owner, ...sheet.managers].includes(person)
  return isInFlow ? sheet : refuse('You are not in the workflow of this goal sheet.')
}

/** The sheet that a request names by ids. Without a frequency, the first of the template. */
export const sheetOf = (asker: Asker, owner: unknown, template: unknown, frequency?: unknown) =>
  findSheet(
    asker,
    sheet =>
      idOf(sheet.owner) === Number(owner) &&
      sheet.cycle.templateId === Number(template) &&
      (frequency === undefined || sheet.frequency === Number(frequency)),
  )

export const sheetById = (asker: Asker, id: unknown) => findSheet(asker, sheet => sheet.id === Number(id))

export function goalOf(asker: Asker, id: unknown) {
  const isIt = (goal: Goal) => goal.id === Number(id)
  const sheet = findSheet(asker, ({ goals }) => goals.some(isIt), 'goal')
  return { sheet, goal: sheet.goals.find(isIt)! }
}

export function partOf(asker: Asker, id: unknown) {
  const isIt = (part: Part) => part.id === Number(id)
  const holdsIt = ({ parts }: Goal) => parts.some(isIt)
  const sheet = findSheet(asker, ({ goals }) => goals.some(holdsIt), 'matrix goal')
  const goal = sheet.goals.find(holdsIt)!
  return { sheet, goal, part: goal.parts.find(isIt)! }
}

export const levelOf = ({ owner }: Sheet, person: Person) => (person === owner ? 1 : 2)

export const actorCodeOf = ({ owner, managers }: Sheet, person: Person) =>
  person === owner ? 'S' : person === managers[0] ? 'M' : 'MX'

/** What a manager wrote, the owner accepts. Of a matrix goal those approve who have a part in it. */
export const approversOf = (
  { owner, writer, managers }: Sheet,
  { parts }: Pick<Goal, 'parts'> = { parts: [] },
) => (writer !== owner ? [owner] : parts.length ? parts.map(({ manager }) => manager) : managers)

/** As this person sees it: what they have approved no longer waits. */
export const statusFor = ({ status, approvedBy }: Goal, person: Person) =>
  status === 'Pending' && approvedBy.includes(person) ? 'Approved' : status

export const isUndecidedBy = (person: Person, sheet: Sheet, goal: Goal) =>
  approversOf(sheet, goal).includes(person) && statusFor(goal, person) === 'Pending'

/** Whether the sheet waits for the person at this stage. Goals that are still pending do so after another was returned. */
export function isWaitingFor(sheet: Sheet, person: Person, stage: Stage) {
  if (stage === 'approval') return sheet.goals.some(goal => isUndecidedBy(person, sheet, goal))
  const actors = { setting: [sheet.writer], self: [sheet.owner], manager: sheet.managers, done: [] }[stage]
  return sheet.stage === stage && actors.some(one => one === person) && !sheet.evaluatedBy.includes(person)
}

export function mustBeOpen({ cycle }: Sheet) {
  if (cycle.isClosed) refuse(closedMessage)
}

/** Refuses unless the cycle is open and the sheet waits for the asker at one of these stages. */
export function mustBeTurn({ person }: Asker, sheet: Sheet, ...allowed: Stage[]) {
  mustBeOpen(sheet)
  if (!allowed.some(stage => isWaitingFor(sheet, person, stage)))
    refuse('This goal sheet is not waiting for you.')
}

export function tellManagers({ company }: Asker, { owner, managers }: Sheet) {
  for (const one of managers)
    notify(one, `${nameOf(owner)}’s goal sheet waits for you`, 'Open PMS to go on with it.', company.now())
}

/** The sheet moves on once everybody of the level has submitted. Once it is complete, the employee hears of it. */
export function submitEvaluation({ company, person }: Asker, sheet: Sheet) {
  sheet.evaluatedBy.push(person)
  sheet.stage = sheet.managers.every(one => sheet.evaluatedBy.includes(one)) ? 'done' : 'manager'
  if (sheet.stage === 'done')
    notify(sheet.owner, 'Your evaluation is complete', 'Open PMS to read it.', company.now())
  else if (person === sheet.owner) tellManagers({ company, person }, sheet)
}

/** Adds to a goal's, a part's or a sheet's comments; an empty text adds nothing. */
export function addComment(
  { company, person }: Asker,
  { comments }: { comments: Comment[] },
  given: { text: unknown; type: unknown; level: unknown },
) {
  if (!given.text) return
  const [text, type, level] = [String(given.text), Number(given.type), Number(given.level)]
  comments.push({ id: nextId(company), text, type, level, author: person, time: company.now() })
}

/** Stretch goals don't count. */
export const countedGoals = ({ goals }: Sheet) => goals.filter(goal => goal.perspectiveId !== stretchId)
