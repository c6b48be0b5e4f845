import { html, nothing, t } from '#frame/view'
import { soon } from '#ui/states'
import {
  getEmployeeTransactions,
  getTransactionDetail,
  type RequestRow,
  type ScholarshipTransaction,
} from './requests.server'
import { rejected } from './statuses'

/** What the approver who rejected the request wrote. A row of the list surely has the request's status. */
export const reasonOf = ({ detail, approvers }: ScholarshipTransaction, status = detail.approvalStatusId) =>
  status === rejected ? (approvers.findLast(({ approvalState }) => approvalState > 0)?.comment ?? '') : ''

export const rejectionNote = (reason = '', label = 'Why it was rejected') =>
  reason
    ? html`<p class="box py-2 mb-0 text-break"><span><small>${t(label)}</small>${reason}</span></p>`
    : nothing

/** The user's requests; why one was rejected stands in its detail alone. */
export async function getOwnRequests(...asked: Parameters<typeof getEmployeeTransactions>) {
  const { data, totalCount } = await getEmployeeTransactions(...asked)
  const withReason = async (row: RequestRow): Promise<RequestRow & { reason?: string }> => {
    if (row.approvalStatusId !== rejected) return row
    const found = await soon(getTransactionDetail(row.transactionId))
    return { ...row, reason: found && reasonOf(found, rejected) }
  }
  return { data: await Promise.all(data.map(withReason)), totalCount }
}
