/*
 * Provides the matrix variant of ApprovalPage, with no behaviour added.
 */
import { ApprovalPage } from '../goals/approvalPage'

export default class PmsV4MatrixAprRejGoalLayout extends ApprovalPage {}
