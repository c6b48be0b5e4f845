/*
 * Gives the goal pages one set of operations, whichever server keeps the sheet. `sheetVariant`
 * picks one of two builders by the kind of sheet, and the builder binds every operation to that
 * sheet. They differ most in how the overall comment travels: with `sendWith` it goes inside the
 * request itself, while with `sendAfter` the request goes first and the comment follows on its
 * own.
 */
import type { Address } from '#frame/pages'
import type { Id } from '#server/read'
import { leaveFor } from '../../shared/container'
import type { OfferedUnit } from '../../shared/units'
import type { OverallComments } from '../comments/overallComments'
import {
  getMatrixGoals,
  getMatrixLaunchUnitOfMeasurementConfig,
  submitApprovalPhase,
  submitGoalCreation,
} from '../matrix/matrix.server'
import { asGoalSheet } from '../matrix/matrixSheet'
import { isMatrix, type OpenSheet } from '../openSheet'
import {
  type Actor,
  callServiceStandardStatusWorkFlow,
  getBreadCrumbAppraisal,
  getLaunchProcessPhaseWiseService,
  type Launch,
  pmsV3GetUnitOfMeasureConfig,
} from '../sheet.server'
import type { GoalSheet } from './goalSheet'
import {
  getPerspectiveListDetails,
  pmsV3ApproveGoals,
  pmsV3RejectGoals,
  pmsV3SendForApprovalGoal,
} from './goals.server'

/**
 * Without `overall` the decision goes out alone, and a comment that the user has begun isn't sent.
 */
type Decide = (goalId: Id, overall?: OverallComments) => Promise<unknown>

/** How goals are set and approved: at the performance server, or in a matrix at the micro-services. */
interface Variant {
  editor: Address
  load: () => Promise<GoalSheet>
  units: () => Promise<OfferedUnit[]>
  actors: () => Promise<Actor[]>
  launch: () => Promise<Launch>
  send: (overall: OverallComments) => Promise<unknown>
  /** Leaves the sheet once it is sent. */
  leave: () => void
  /** The sheet's last decision gets the overall comment, and takes it along. */
  approveGoal: Decide
  returnGoal: Decide
  /** These two give the server's message, where it has one. */
  approveAll: (overall: OverallComments) => Promise<string>
  returnAll: (overall: OverallComments) => Promise<string>
}

/**
 * Serves approving and returning alike, since both server calls take the same arguments. The
 * comment, if there is one, goes in the same request as the goal's id.
 */
const thirdDecision =
  (sheet: OpenSheet, step: typeof pmsV3ApproveGoals): Decide =>
  (goalId, overall) =>
    overall ? overall.sendWith(comment => step(sheet, { goalId, comment })) : step(sheet, { goalId })

const third = (sheet: OpenSheet): Variant => ({
  editor: 'pmsV3SaveGoals',
  load: () => getPerspectiveListDetails(sheet),
  units: () => pmsV3GetUnitOfMeasureConfig(sheet.APTemplateId),
  actors: () => callServiceStandardStatusWorkFlow(sheet, 1),
  launch: () => getLaunchProcessPhaseWiseService(sheet),
  send: overall => overall.sendWith(comment => pmsV3SendForApprovalGoal(sheet, { comment })),
  leave: () => leaveFor('pmsV3GoalList'),
  approveGoal: thirdDecision(sheet, pmsV3ApproveGoals),
  returnGoal: thirdDecision(sheet, pmsV3RejectGoals),
  approveAll: overall => overall.sendWith(comment => pmsV3ApproveGoals(sheet, { comment })),
  returnAll: overall => overall.sendWith(comment => pmsV3RejectGoals(sheet, { comment })),
})

/**
 * The decision is wrapped in a function so that `sendAfter` can start it itself and send the
 * comment once it is through. Calling it earlier would break that order.
 */
const matrixDecision =
  (sheet: OpenSheet, action: 'approve' | 'sendBack'): Decide =>
  (goalId, overall) => {
    const decide = () => submitApprovalPhase(sheet, { action, goalId })
    return overall ? overall.sendAfter(decide) : decide()
  }

const matrix = (sheet: OpenSheet): Variant => ({
  editor: 'pmsV4MatrixSaveGoals',
  // The matrix's perspectives are turned into the goal sheet that the other server gives, so the
  // pages work with a single type.
  load: async () => asGoalSheet(await getMatrixGoals(sheet), sheet.config),
  units: () => getMatrixLaunchUnitOfMeasurementConfig(sheet.APTemplateId),
  actors: () => getBreadCrumbAppraisal(sheet),
  // No server is asked: a matrix counts as open at any time and has no message to show.
  launch: async () => ({ IsProcess: true, Message: '' }),
  send: overall => overall.sendAfter(() => submitGoalCreation(sheet)),
  leave: () => history.back(),
  approveGoal: matrixDecision(sheet, 'approve'),
  returnGoal: matrixDecision(sheet, 'sendBack'),
  // Leaving out `goalId` makes the decision hold for all goals.
  approveAll: overall => overall.sendAfter(() => submitApprovalPhase(sheet, { action: 'approve' })),
  // Unlike an approval, this takes the comment in its own body, so no separate comment request
  // follows.
  returnAll: overall =>
    overall.sendWith(comment => submitApprovalPhase(sheet, { action: 'sendBack', comment })),
})

export const sheetVariant = (sheet: OpenSheet) => (isMatrix(sheet) ? matrix : third)(sheet)
