import { onceALogin } from '#base/once'
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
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

/** It stands in the request's detail alone, and doesn't change any more. */
const getReason = onceALogin(async (id: Id) => reasonOf(await getTransactionDetail(id), rejected))

/** The user's requests, with why they were rejected. */
export async function getOwnRequests(...asked: Parameters<typeof getEmployeeTransactions>) {
  const { data, totalCount } = await getEmployeeTransactions(...asked)
  const withReason = async (row: RequestRow): Promise<RequestRow & { reason?: string }> =>
    row.approvalStatusId === rejected ? { ...row, reason: await soon(getReason(row.transactionId)) } : row
  return { data: await Promise.all(data.map(withReason)), totalCount }
}
