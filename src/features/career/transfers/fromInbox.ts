import { decided, outdated } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { record } from '#server/read'
import { openTransaction } from './transactions/openTransaction'
import {
  approved,
  rejected,
  type TransferOrderStep,
  transactionFields,
} from './transactions/transactions.server'

const statuses: Record<string, number> = { Approved: approved, Rejected: rejected }

/** Opens the transaction of an inbox's card, which leaves the inbox once it is decided. */
export const fromInbox = (step: TransferOrderStep) => async (card: ApprovalRecord) => {
  const { approvalStatusString: shown = '' } = card
  const listed = record(transactionFields)(card.asCame)
  const status = await openTransaction(step, {
    ...listed,
    requestid: card.requestId,
    recordid: card.id,
    statusID: listed.statusID || (statuses[shown] ?? 0),
    statusType: listed.statusType || shown,
  })
  if (!status) return
  decided.tell(card, status === approved ? '1' : '2')
  // The order's other cards may name new days.
  outdated.tell()
}
