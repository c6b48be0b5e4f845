/*
 * Turns stored goal sheets into the shapes that replies carry: the steps waiting for a person,
 * single goals, perspectives with their goals, and comments. Everything here reads the store and
 * changes nothing in it, so a status shown to a reader may differ from the stored one.
 * `containersOf` walks the table of steps for each sheet of the company, while `sentPerspectives`
 * leaves the form of a goal to the function it is given. `weightOf` is also what the workflow
 * checks its 100% totals with.
 */
import { type Company, nameOf, type Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { idOf } from './people'
import {
  actorAt,
  hasPassed,
  hasReached,
  type Stage,
  type StoredComment,
  type StoredGoal,
  type StoredSheet,
  sheetsOf,
} from './store'
import { goalTasks } from './taskStore'

/**
 * One row for each step that can appear in a person's list. A stage may have two rows, as `self`
 * and `manager` do with types 3 and 4, and then its actor gets two entries for the same sheet.
 */
const steps: [stage: Stage, type: number, level: number, actor: string][] = [
  ['setting', 1, 0, 'S'],
  ['approval', 2, 2, 'M'],
  ['self', 3, 1, 'S'],
  ['self', 4, 1, 'S'],
  ['manager', 3, 2, 'M'],
  ['manager', 4, 2, 'M'],
  ['reviewer', 3, 3, 'R'],
]

export const cycleOf = ({ template, frequency }: StoredSheet) =>
  `${template.policy.name}${frequency === 2 ? ', second half' : ''}`

/** The employee sees what the manager gave only once the reviewer has done. */
export const maySeeManagerScore = (sheet: StoredSheet, person: Person) =>
  person !== sheet.owner || sheet.stage === 'done'

/** Every step that is the person's, waiting or done. */
export function containersOf(company: Company, person: Person) {
  // A step appears once its stage is reached and the person is its actor. Status 3 means done and
  // 2 waiting. Type 4 is done when its level is in `assessedLevels`, whatever the stage; the
  // others are done when the stage has passed. So at `self`, the type 4 entry can already be 3
  // while the type 3 entry is still 2.
  const all = sheetsOf(company).flatMap(sheet =>
    steps
      .filter(([stage]) => hasReached(sheet, stage) && actorAt(sheet, stage) === person)
      .map(([stage, Type, LevelId, ActorCode]) => ({
        Id: sheet.id,
        Type,
        Status: (Type === 4 ? sheet.assessedLevels.includes(LevelId) : hasPassed(sheet, stage)) ? 3 : 2,
        LevelId,
        APTemplateId: sheet.template.id,
        FrequencyCodeId: sheet.frequency,
        AssessmentYearId: sheet.template.policy.id,
        CycleDescription: cycleOf(sheet),
        EmployeeCode: sheet.owner.code,
        GoalForWhom: idOf(sheet.owner),
        GoalForWhomName: nameOf(sheet.owner),
        ActorCode,
        ModerationRating: sheet.moderationRating,
        RespondentId: idOf(person),
        GoalContainerId: sheet.id,
        allowedToSeeManagerScore: maySeeManagerScore(sheet, person),
      })),
  )
  // Borrows the first entry for its sheet and person fields and overrides the rest. Someone
  // without entries gets no questionnaire, since slicing an empty list leaves it empty.
  const questionnaire = all.slice(0, 1).map(one => ({ ...one, Type: 9, Status: 2, ActorCode: null }))
  return [...all, ...(person.code === 'E1001' ? questionnaire : [])]
}

/**
 * Adds midnight to a day without a zone, so 2024-05-01 becomes 2024-05-01T00:00:00.
 */
const asDate = (day: unknown) => `${day}T00:00:00`

/** By unit. */
export const targetNames = ['GoalTargetDate', 'GoalTargetNumber', 'GoalTargetPercentage', 'GoalTargetText']

/**
 * The unit is an index into `targetNames`, so the order of that list matters. Unit 1 with target
 * 80 gives `GoalTargetNumber` 80 and null under the other three names. The test is for null alone,
 * so a target of 0 is still sent.
 */
export function sentTargets({ unit, target }: Pick<StoredGoal, 'unit' | 'target'>) {
  if (target === null) return null
  const written = unit === 0 ? asDate(target) : target
  return [inPart(Object.fromEntries(targetNames.map((name, own) => [name, own === unit ? written : null])))]
}

/** What every reply says of a goal. */
export function sentGoal(company: Company, sheet: StoredSheet, goal: StoredGoal, reader: Person) {
  const { unit, stretchTarget } = goal
  // While approval is under way, the owner sees a goal that is still `created` as Pending. Other
  // readers get the stored status, and the stored goal stays `created`.
  const isAwaited = sheet.stage === 'approval' && reader === sheet.owner && goal.status === 'created'
  return {
    Id: goal.id,
    GoalName: goal.name,
    GoalDescription: goal.description,
    GoalWeightage: goal.weightage,
    GoalUOM: unit,
    GoalTargets: sentTargets(goal),
    StretchTarget: unit === 0 && stretchTarget ? asDate(stretchTarget) : stretchTarget,
    StretchWeightage: goal.stretchWeightage,
    ApprovalGoalStatus: isAwaited ? 'Pending' : goal.status,
    Remarks: goal.remarks,
    CommentCount: goal.comments.length,
    APTemplateId: sheet.template.id,
    FrequencyCodeId: sheet.frequency,
    TaskList: goalTasks(company, goal.id),
  }
}

/**
 * Rounds to hundredths to remove floating-point residue: 0.1 + 0.2 adds up to 0.30000000000000004
 * and comes out as 0.3. Callers compare the result with 100 exactly and depend on this. An empty
 * list weighs 0.
 */
export const weightOf = (goals: { weightage: number }[]) =>
  Math.round(100 * goals.reduce((sum, { weightage }) => sum + weightage, 0)) / 100

/** Left out, as each perspective tells its own. */
export const rulesForAll = {
  IsBasicPerspective: undefined,
  IsTargetMandatory: undefined,
  IsTaskMandatory: undefined,
}

/** The template's perspectives, each with its goals as `send` writes them; the stretch goals are in none. */
export const sentPerspectives = <G>({ template, goals }: StoredSheet, send: (goal: StoredGoal) => G) =>
  template.perspectives.map(({ id, name, share, least, most }) => {
    // Goals are matched by perspective id, so a goal without one falls into no perspective and
    // adds nothing to any total.
    const own = goals.filter(goal => goal.perspectiveId === id)
    // A template with fixed shares sends one weight and null for the range; any other sends the
    // range and null for the weight. A perspective without goals sends null instead of an empty
    // list.
    return {
      Id: id,
      PerspectiveName: name,
      IsBasicPerspective: template.hasFixedShares,
      IsGoalTargetsRequired: !template.hasFixedShares,
      IsTaskMandatory: !template.hasFixedShares,
      Weightage: template.hasFixedShares ? share : null,
      MinWeightage: template.hasFixedShares ? null : least,
      MaxWeightage: template.hasFixedShares ? null : most,
      TotalPerspectiveWeightage: weightOf(own),
      Goals: own.length ? own.map(send) : null,
    }
  })

/** The server writes the company's own time of day, without a zone. */
export const sentComment = ({ text, author, time }: StoredComment) => ({
  Comments: text,
  CreatedById: idOf(author),
  CreatedByName: nameOf(author),
  CreatedDate: new Date(time).toLocaleString('sv-SE', { timeZone: 'Asia/Kolkata' }).replace(' ', 'T'),
})
