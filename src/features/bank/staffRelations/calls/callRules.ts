import { isPast } from '../extension'

const awaitingReply = [
  'Initiated',
  'Acknowledged',
  'Extension Requested',
  'Extension Request Approved',
  'Extension Request Rejected',
]

/** What the calling side may do with a call at this moment. */
export function callerActions({ status, expiryDate }: { status: string; expiryDate?: number }, at: number) {
  const isOverdue = awaitingReply.includes(status) && isPast(expiryDate, at)
  return {
    isOverdue,
    mayDecide: status === 'Extension Requested',
    mayWithdraw: awaitingReply.includes(status),
    mayClose: status === 'Reply Submitted' || isOverdue,
  }
}
