import { ApprovalPage } from './approvalPage'

declare global {
  interface Pages {
    pmsV3AprRejGoalLayout: PmsV3AprRejGoalLayout
  }
}

export default class PmsV3AprRejGoalLayout extends ApprovalPage {}
