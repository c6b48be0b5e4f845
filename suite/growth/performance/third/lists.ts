/*
 * Lists a person's work on goal sheets and shows who stands where in a sheet's workflow. Both rest
 * on `stepsOf`, which derives a person's steps from the sheet's current stage, so nothing about
 * steps is stored. `rowsOf` turns the steps into list rows, and `actorsOf` picks one step for each
 * participant. The remaining requests report a cycle's settings and its units.
 */
import { nameOf, type Person } from '#suite/company'
import { inPart } from '#suite/sent'
import type { Answers, Asking } from '#suite/suite'
import { idOf } from '../people'
import { isThird } from '../policies'
import { closedMessage, cycleOf } from './cycles'
import { firstGeneration } from './firstGeneration'
import { questionnaireActors } from './questionnaire'
import {
  actorCodeOf,
  approversOf,
  hasReached,
  isWaitingFor,
  levelOf,
  type Sheet,
  sheetOf,
  sheetsOf,
} from './store'

/**
 * Type 1 is setting goals, 2 approving them and 3 evaluating. Type 4 occurs only in cycles of the
 * variant third.
 */
type Step = [type: number, isWaiting: boolean]

/** The person's steps of a sheet, as far as it has come. */
function stepsOf(sheet: Sheet, person: Person) {
  const steps: Step[] = []
  if (person === sheet.writer) steps.push([1, isWaitingFor(sheet, person, 'setting')])
  const isDeciding = isWaitingFor(sheet, person, 'approval')
  // An approver gets this step when the decision is theirs or the sheet has come to approval, so
  // it remains listed after they decide. An owner who approves sees it as type 1, not 2.
  if (approversOf(sheet).includes(person) && (isDeciding || hasReached(sheet, 'approval')))
    steps.push([person === sheet.owner ? 1 : 2, isDeciding])
  // Anyone but the owner is treated as a manager here, so callers pass only the sheet's owner or
  // managers.
  const stage = person === sheet.owner ? 'self' : 'manager'
  // Before the person's evaluation stage there is nothing beyond setting and approval to list.
  if (!hasReached(sheet, stage)) return steps
  steps.push([3, isWaitingFor(sheet, person, stage)])
  // This step waits until the person's level is among the assessed ones, independently of the
  // evaluation step above.
  if (sheet.cycle.variant === 'third') steps.push([4, !sheet.assessedLevels.includes(levelOf(sheet, person))])
  return steps
}

/**
 * Status 2 is open work and 3 everything else. A closed cycle turns each row to 3, even where the
 * person never acted. The owner may see the manager's score only once the sheet is done.
 */
const rowsOf = (sheet: Sheet, person: Person) =>
  stepsOf(sheet, person).map(([Type, isWaiting]) => ({
    Id: sheet.id,
    Type,
    Status: isWaiting && !sheet.cycle.isClosed ? 2 : 3,
    LevelId: levelOf(sheet, person),
    APTemplateId: sheet.cycle.templateId,
    FrequencyCodeId: sheet.frequency,
    AssessmentYearId: sheet.cycle.id,
    CycleDescription: `${sheet.cycle.name}${sheet.frequency === 2 ? ', second half' : ''}`,
    EmployeeCode: sheet.owner.code,
    GoalForWhom: idOf(sheet.owner),
    GoalForWhomName: nameOf(sheet.owner),
    ActorCode: actorCodeOf(sheet, person),
    ModerationRating: undefined,
    RespondentId: idOf(person),
    GoalContainerId: sheet.id,
    IsWrittenByManager: Type === 1 && person !== sheet.writer ? true : null,
    allowedToSeeManagerScore: person !== sheet.owner || sheet.stage === 'done',
  }))

/** Everybody in the workflow of the goals' setting, or of their evaluation. */
function actorsOf(sheet: Sheet, type: unknown) {
  const isEvaluation = Number(type) >= 3
  return [sheet.owner, ...sheet.managers].map(person => {
    // Takes the first matching step, so the type 4 step never decides an actor's status. Someone
    // without such a step gets null, meaning the sheet hasn't reached them.
    const own = stepsOf(sheet, person).find(([one]) => (isEvaluation ? one === 3 : one < 3))
    const code = actorCodeOf(sheet, person)
    return {
      levelId: levelOf(sheet, person),
      actorId: ['S', 'M', 'MX'].indexOf(code) + 1,
      actorCode: code,
      employeeId: idOf(person),
      employeeCode: person.code,
      employeePhoto: person.photo || null,
      employeeName: nameOf(person),
      status: own ? (own[1] ? 'Pending' : isEvaluation ? 'Submitted' : 'Completed') : null,
    }
  })
}

/**
 * Turns levelId into LevelId and so on, so that one `actorsOf` serves both spellings of the reply.
 */
const capitalized = (record: object) =>
  inPart(
    Object.fromEntries(
      Object.entries(record).map(([name, value]) => [name[0]!.toUpperCase() + name.slice(1), value]),
    ),
  )

/**
 * The id is the position in the list and equals the unit number stored with a goal, where 0 is a
 * date and 3 text, so the order must stay.
 */
const units = (asking: Asking, template: unknown) =>
  cycleOf(asking.company, template) &&
  ['Date', 'Number', 'Percentage', 'Text'].map((name, id) => ({ id, name }))

export const pms: Answers['pms'] = {
  // The status filter comes last because a status belongs to a row, not a sheet: one sheet can
  // give a finished setting row and an open evaluation row.
  pmsV3getListOfGoalsByAssmId: ({ company, person, query }) =>
    sheetsOf(company)
      .filter(({ cycle }) => cycle.id === Number(query.AssessmentYearId))
      .filter(({ owner, managers }) => [owner, ...managers].includes(person))
      .flatMap(sheet => rowsOf(sheet, person))
      .filter(({ Status }) => Status === Number(query.Status)),

  pmsV3StandardStatusFlow(asking) {
    const { EmployeeId, APTemplateId, FrequencyCodeId, Type } = asking.query
    return actorsOf(sheetOf(asking, EmployeeId, APTemplateId, FrequencyCodeId), Type).map(capitalized)
  },

  pmsV3GetLaunchProcessPhaseWise({ company, query }) {
    const { isClosed } = cycleOf(company, query.AptemplateId)
    return { IsProcess: !isClosed, Message: isClosed ? closedMessage : null }
  },

  pmsV3GetUnitOfMeasureConfig: asking => units(asking, asking.query.Aptemplatid),
}

export const microService: Answers['microService'] = {
  getConfigData({ company, query }) {
    const { variant, goalCount, hasFixedShares } = cycleOf(company, query.AptemplateId)
    // An evaluation request for the variant third gets an empty list instead of settings.
    if (variant === 'third' && Number(query.Type) >= 3) return []
    return [
      {
        isMultiManagerRequired: Number(variant === 'matrix'),
        isBasicPerspective: hasFixedShares,
        isTotalGoalSheetRestrictionRequired: goalCount ? '1' : '0',
        goalSheetMinGoal: goalCount?.[0] ?? null,
        goalSheetMaxGoal: goalCount?.[1] ?? null,
      },
    ]
  },

  getBreadCrumbAppraisal(asking) {
    const { employeeId, apTemplateId, frequencyId, type, isFeedBack } = asking.query
    // Must come before sheetOf, which looks in the third generation's store. The query holds text,
    // hence the comparison with 'true' below.
    if (!isThird(asking)) return inPart(firstGeneration.actors(asking))
    if (isFeedBack === 'true') return inPart(questionnaireActors(asking))
    return actorsOf(sheetOf(asking, employeeId, apTemplateId, frequencyId), type)
  },

  getMatrixLaunchUnitOfMeasurementConfig: asking => units(asking, asking.query.AptemplateId),
}
