import { html, nothing, t } from '#frame/view'
import {
  getEmployeeTransactions,
  getTransactionDetail,
  type RequestRow,
  type ScholarshipTransaction,
} from './requests.server'
import { rejected } from './statuses'

/** What the approver who rejected the request wrote. */
export const reasonOf = ({ detail, approvers }: ScholarshipTransaction) =>
  detail.approvalStatusId === rejected
    ? (approvers.findLast(({ approvalState }) => approvalState > 0)?.comment ?? '')
    : ''

export const rejectionNote = (reason = '', label = 'Why it was rejected') =>
  reason
    ? html`<p class="box py-2 mb-0 text-break"><span><small>${t(label)}</small>${reason}</span></p>`
    : nothing

/** The user's requests. Only its detail knows why one was rejected; a list shows it at once. */
export async function getOwnRequests(...asked: Parameters<typeof getEmployeeTransactions>) {
  const { data, totalCount } = await getEmployeeTransactions(...asked)
  const withReason = async (row: RequestRow): Promise<RequestRow & { reason?: string }> => {
    if (row.approvalStatusId !== rejected) return row
    const reason = await getTransactionDetail(row.transactionId).then(reasonOf, () => '')
    return { ...row, reason }
  }
  return { data: await Promise.all(data.map(withReason)), totalCount }
}
