import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Asking, kept, refuse } from '#suite/suite'
import { idOf, managerOf } from './people'
import { generationOf, mustBeOpen, policyOf, type Template, templatesOf } from './policies'
import { type SampleGoal, sampleSheets, shopFloor } from './samples'

const stages = ['setting', 'approval', 'self', 'manager', 'reviewer', 'done'] as const

/** Whose turn it is. */
export type Stage = (typeof stages)[number]

/** The stages of the evaluation, by `LevelId`. */
export const stageOfLevel: Record<number, Stage> = { 1: 'self', 2: 'manager', 3: 'reviewer' }

export interface StoredComment {
  text: string
  author: Person
  /** In ms. */
  time: number
}

export interface StoredGoal {
  id: number
  /** 0 for a stretch goal. */
  perspectiveId: number
  name: string
  description: string | null
  weightage: number
  /** 0 date, 1 number, 2 percentage, 3 text. */
  unit: number
  /** A date is YYYY-MM-DD. */
  target: string | number | null
  stretchTarget: string | number | null
  stretchWeightage: number | null
  status: 'created' | 'Approved' | 'Rejected'
  remarks: string | null
  /** Oldest first. */
  comments: StoredComment[]
}

export interface StoredSheet {
  /** Also the id of each of its containers. */
  id: number
  owner: Person
  manager: Person
  reviewer: Person
  template: Template
  /** 1 the whole year, 2 its second half. */
  frequency: number
  stage: Stage
  moderationRating: string
  goals: StoredGoal[]
  /** The levels that have submitted their ratings of the competencies. */
  assessedLevels: number[]
}

export const hasReached = (sheet: Pick<StoredSheet, 'stage'>, stage: Stage) =>
  stages.indexOf(sheet.stage) >= stages.indexOf(stage)

export const hasPassed = (sheet: Pick<StoredSheet, 'stage'>, stage: Stage) =>
  hasReached(sheet, stage) && sheet.stage !== stage

const counterOf = kept(() => ({ last: 500 }))

/** A new goal, with an id of its own. */
export const newGoal = (company: Company, given: Partial<StoredGoal>): StoredGoal => ({
  id: ++counterOf(company).last,
  perspectiveId: 0,
  name: '',
  description: null,
  weightage: 0,
  unit: 1,
  target: null,
  stretchTarget: null,
  stretchWeightage: null,
  status: 'created',
  remarks: null,
  comments: [],
  ...given,
})

function sampleSheet(company: Company, sample: (typeof sampleSheets)[number], index: number): StoredSheet {
  const { when, stage, frequency = 1, moderationRating = '' } = sample
  const owner = personOf(company, sample.owner)
  const manager = managerOf(company, owner)
  const policy = policyOf(company, when)
  const goalOf = ([perspectiveId, name, weightage, unit, target]: SampleGoal) =>
    newGoal(company, {
      perspectiveId,
      name,
      weightage,
      unit,
      target: unit === 0 ? `${policy.last.slice(0, 4)}-${target}` : (target ?? null),
      status: hasPassed(sample, 'approval') ? 'Approved' : 'created',
      ...(perspectiveId === 1 && {
        description: 'More metres a shift than last year, at the same quality.',
        comments: [{ text: 'We share this goal.', author: manager, time: Date.parse(policy.first) }],
      }),
    })
  return {
    id: 101 + index,
    owner,
    manager,
    reviewer: managerOf(company, manager),
    template: templatesOf(policy)[shopFloor.includes(owner.code) ? 1 : 0],
    frequency,
    stage,
    moderationRating,
    goals: sample.goals.map(goalOf),
    assessedLevels: [1, 2].filter(level => hasPassed(sample, stageOfLevel[level]!)),
  }
}

/** All goal sheets of a company. Whatever either road shows is a view of these. */
export const sheetsOf = kept((company): StoredSheet[] =>
  generationOf(company) === 'first'
    ? sampleSheets.map((sample, index) => sampleSheet(company, sample, index))
    : [],
)

type Asker = Pick<Asking, 'company' | 'person'>

function seenBy({ person }: Asker, sheet: StoredSheet | undefined, missing: string) {
  if (!sheet) return refuse(missing)
  const isInFlow = [sheet.owner, sheet.manager, sheet.reviewer].includes(person)
  return isInFlow ? sheet : refuse('You are not in the workflow of this goal sheet.')
}

/** The sheet that a request names by ids, for those in its workflow. Without a frequency, the first of the template. */
export const sheetOf = (asker: Asker, owner: unknown, template: unknown, frequency?: unknown) =>
  seenBy(
    asker,
    sheetsOf(asker.company).find(
      sheet =>
        idOf(sheet.owner) === Number(owner) &&
        sheet.template.id === Number(template) &&
        (frequency === undefined || sheet.frequency === Number(frequency)),
    ),
    'There is no such goal sheet.',
  )

/** The goal of this id with its sheet, for those in the sheet's workflow. */
export function goalOf(asker: Asker, id: unknown) {
  const isIt = (goal: StoredGoal) => goal.id === Number(id)
  const found = sheetsOf(asker.company).find(({ goals }) => goals.some(isIt))
  const sheet = seenBy(asker, found, 'There is no such goal.')
  return { sheet, goal: sheet.goals.find(isIt)! }
}

/** Who acts at a stage. */
export const actorAt = ({ owner, manager, reviewer }: StoredSheet, stage: Stage) =>
  ({ setting: owner, approval: manager, self: owner, manager, reviewer, done: undefined })[stage]

/** Refuses a change of a moderated sheet, and one outside its policy's time. */
export function mustBeChangeable({ company }: Asker, sheet: StoredSheet, step: string) {
  if (sheet.moderationRating) refuse('This goal sheet has been moderated.')
  mustBeOpen(company, sheet.template.policy, step)
}

/** The same, and refuses unless the sheet is at one of these stages and it is the asker's turn. */
export function mustBeTurn(asker: Asker, sheet: StoredSheet, ...allowed: Stage[]) {
  const step = { setting: 'Goal setting', approval: 'Goal approval' }[sheet.stage as string] ?? 'Evaluation'
  mustBeChangeable(asker, sheet, step)
  if (!allowed.includes(sheet.stage) || actorAt(sheet, sheet.stage) !== asker.person)
    refuse('This goal sheet is not waiting for you.')
}

/** Whoever it waits for now hears of it, and in the end the employee. */
export function moveTo(stage: Stage, { company }: Asker, sheet: StoredSheet) {
  const { owner } = sheet
  sheet.stage = stage
  const next = actorAt(sheet, stage)
  if (!next)
    notify(
      owner,
      'Your evaluation is complete',
      'Read it under Goals › Completed goal sheets.',
      company.now(),
    )
  else {
    const title =
      next === owner ? 'Your goal sheet waits for you' : `${nameOf(owner)}’s goal sheet waits for you`
    notify(next, title, 'Open Goals to go on with it.', company.now())
  }
}

/** Hands the sheet to whoever comes next. */
export const advance = (asker: Asker, sheet: StoredSheet) =>
  moveTo(stages[stages.indexOf(sheet.stage) + 1]!, asker, sheet)
