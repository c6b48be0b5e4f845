/*
 * Shows the state of a request as a badge, and nothing for a record without one.
 */
import { nothing } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import type { ApprovalRecord, InboxStatus } from './record'

/**
 * The type demands an entry for each state, so a new one can't be forgotten here.
 */
const states: Record<InboxStatus, [tone: Tone, text: string]> = {
  Pending: ['warning', 'Pending'],
  Approved: ['success', 'Approved'],
  Rejected: ['danger', 'Rejected'],
  Returned: ['warning', 'Returned'],
  Canceled: ['secondary', 'Cancelled'],
}

/** Where a request stands. */
export const requestBadge = ({ approvalStatusString: status }: ApprovalRecord) =>
  status ? badge(...states[status]) : nothing
