import { ApprovalPage } from './approvalPage'

export default class PmsV3AprRejGoalLayout extends ApprovalPage {}
