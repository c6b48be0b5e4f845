/*
 * Sends the requests of a goal sheet through `pms` and turns the replies into what the pages use.
 * A call gives a key, a payload, a reader for the reply and options that set its error text and,
 * for many, the test for being done. Calls about the whole sheet take their ids from the container
 * by way of `ofSheet`; those about single goals send goal ids instead. Later spreads and keys in
 * an options object win over earlier ones, so their order matters.
 */
import { getEmployeeCode } from '#base/identity'
import { type Id, id, inside, list, map, record, text, unread } from '#server/read'
import { addsTo, harmless } from '#server/servers'
import { type Container, endsStep } from '../shared/container'
import type { GoalRecord } from '../shared/goalValues'
import { pmsGetGoalsDetails } from '../shared/pms.server'
import { hasStatus, pms } from '../shared/request'
import { goalsOf, perspective } from '../shared/sheet'

const notCreated = 'Error in goal creation'
const notUpdated = 'Error in goal update'

/** A write that must be answered with `Status`. */
const writing = (fallback: string) => ({ fallback, failure: notCreated, isDone: hasStatus })

/**
 * Two names change their case on the way out: `APTemplateId` becomes `ApTemplateId`, and
 * `GoalForWhom` becomes `goalForWhom`. The other two keep theirs.
 */
const ofSheet = ({ APTemplateId, GoalContainerId, GoalForWhom, FrequencyCodeId }: Container) => ({
  ApTemplateId: APTemplateId,
  GoalContainerId,
  goalForWhom: GoalForWhom,
  FrequencyCodeId,
})

/**
 * Unwraps a reply such as `{ GoalDetails: { Id: 7 } }` to 7, so that callers get the bare id.
 */
const savedId = map(record({ GoalDetails: record({ Id: id }) }), ({ GoalDetails }) => GoalDetails.Id)

/** Perspective 0 is that of the stretch goals. Gives the new goal's id. */
export const pmsAddGoal = (container: Container, PerspectiveId: Id, goal: GoalRecord) =>
  pms.post('pmsAddGoal', { ...ofSheet(container), PerspectiveId, ...goal }, savedId, {
    ...writing(notCreated),
    ...addsTo(
      async () => goalsOf(await pmsGetGoalsDetails(container)),
      { GoalName: goal.GoalName },
      ({ Id }) => Id,
    ),
  })

/**
 * The goal's fields are spread after `Id`, so a field of that name in `goal` would replace the
 * argument.
 */
export const pmsUpdateGoal = (Id: Id, goal: GoalRecord) =>
  pms.post('pmsUpdateGoal', { Id, ...goal }, unread, {
    ...writing(notUpdated),
    ...harmless,
    withoutCode: true,
  })

/**
 * Two people are named here: `UpdatedByCode` is whoever deletes, `EmployeeId` the owner of the
 * sheet. They differ when somebody else deletes the goal.
 */
export const pmsDeleteGoal = ({ GoalForWhom }: Container, GoalId: Id) =>
  pms.get('pmsDeleteGoal', { UpdatedByCode: getEmployeeCode(), EmployeeId: GoalForWhom, GoalId }, unread, {
    ...writing('Error in goal delete'),
    // Replaces the `hasStatus` that `writing` brought in, as the reply to a deletion is the bare
    // value `true`. Being a strict test, it turns down 1 or an object.
    isDone: reply => reply === true,
    ...harmless,
  })

/**
 * The server's own words on a decision. They can be empty, so `SaveGoals` keeps a text of its own
 * for that case.
 */
const answer = inside('ApproveRejectResponse', text)

/**
 * Fixes the key and leaves a function for one decision, so approving and returning send the same
 * four fields.
 */
const deciding =
  (key: string) =>
  ({ LevelId, GoalForWhom }: Container, GoalId: Id, Comment: string) =>
    pms.post(key, { GoalId, LevelId, GoalForWhom, Comment }, answer, {
      ...harmless,
      ...writing(notUpdated),
      withoutCode: true,
    })

export const pmsApproveGoal = deciding('pmsApproveGoal')
export const pmsRejectGoal = deciding('pmsRejectGoal')

/**
 * One request for the whole list of ids, without a comment, where `pmsApproveGoal` takes one goal
 * and a comment.
 */
export const approveGoals = ({ LevelId, GoalForWhom }: Container, GoalIds: Id[]) =>
  pms.post('approveGoals', { GoalIds, LevelId, GoalForWhom }, answer, { fallback: notUpdated, ...harmless })

export const pmsSendForApproval = (container: Container) =>
  pms.post('pmsSendForApproval', ofSheet(container), unread, {
    fallback: notCreated,
    failure: notCreated,
    ...endsStep(container),
  })

/**
 * Shared by the calls that submit, reset or send back the whole sheet, so they have the same test
 * and fallback text.
 */
const ofFlow = writing('Error in goal flow submission')

export const pmsSubmitFlow = (container: Container) =>
  pms.post('pmsSubmitFlow', ofSheet(container), unread, { ...ofFlow, ...endsStep(container) })

/** Hands the sheet back to the employee, with the decisions made. */
export const pmsResetWorkFlow = (container: Container) =>
  pms.post('pmsResetWorkFlow', ofSheet(container), unread, { ...ofFlow, ...endsStep(container) })

/** Returns every goal, and hands the sheet back. */
export const pmsSendBackAllGoals = (container: Container, Comment: string) =>
  pms.post('pmsSendBackAllGoals', { ...ofSheet(container), Comment }, unread, {
    ...ofFlow,
    ...endsStep(container),
  })

const file = record({ FileName: text, FilePath: text })

export const pmsDownloadGoalSheet = (container: Container) =>
  pms.get('pmsDownloadGoalSheet', ofSheet(container), file, {
    fallback: 'No file found.',
    // Runs the reader on the raw reply: one with an empty `FilePath` is not done, even if it has a
    // `FileName`.
    isDone: reply => !!file(reply).FilePath,
  })

/** Without goals the reply says why. */
const perspectives = record({ PerspectiveList: list(perspective), ErrorMessage: text })
/**
 * Shared by the two calls that list goals. Their pages show `ErrorMessage` themselves where the
 * list would be.
 */
const asList = { quiet: true, anyCode: true }

export const pmsGetMyGoals = () => pms.get('pmsGetMyGoals', undefined, perspectives, asList)

export const pmsGetManagerGoals = (container: Container) =>
  pms.get('pmsGetManagerGoals', ofSheet(container), perspectives, asList)
