import { isPast } from '../extension'
import type { StaffCall } from './calls.server'

const awaitingReply = [
  'Initiated',
  'Acknowledged',
  'Extension Requested',
  'Extension Request Approved',
  'Extension Request Rejected',
]

type Standing = Pick<StaffCall, 'status' | 'expiryDate' | 'extensionRequests'>

/** The request for more time that waits for a decision. */
export const waitingExtension = ({ extensionRequests }: Pick<StaffCall, 'extensionRequests'>) =>
  extensionRequests.findLast(({ status }) => !/approved|rejected/i.test(status))

/**
 * What the calling side may do with a call at this moment. The server may have words of its own for where a call stands:
 * then all is offered, and the server refuses what can't be done.
 */
export function callerActions(call: Standing, at: number) {
  const { status, expiryDate } = call
  const isAwaited = awaitingReply.includes(status)
  const isOverdue = isAwaited && isPast(expiryDate, at)
  const isReplied = status === 'Reply Submitted'
  const isOther = !isAwaited && !isReplied && !/drafted|withdr|closed/i.test(status)
  return {
    isOverdue,
    mayDecide: status === 'Extension Requested' || (isOther && !!waitingExtension(call)),
    mayWithdraw: isAwaited || isOther,
    mayClose: isReplied || isOverdue || isOther,
  }
}
