import { ApprovalPage } from '../goals/approvalPage'

declare global {
  interface Pages {
    pmsV4MatrixAprRejGoalLayout: PmsV4MatrixAprRejGoalLayout
  }
}

export default class PmsV4MatrixAprRejGoalLayout extends ApprovalPage {}
