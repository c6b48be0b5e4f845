/*
 * Finds a rejected or withdrawn request for the same child and gathers what can be used again.
 */
import { today } from '#base/days'
import { reasonOf } from '../requests/rejection'
import { getEmployeeTransactions, getTransactionDetail } from '../requests/requests.server'
import { rejected, withdrawn } from '../requests/statuses'
import { currentYear } from '../rules'
import { getCalendarList, type ScholarshipDependant } from '../scholarship.server'
import { getDocuments } from './application.server'
import { draftDetails } from './details'

/** What the user has asked for this child this year, where nothing came of it: only what was wrong is entered anew. */
export async function enteredBefore({ name }: ScholarshipDependant) {
  // Without a current year the calendar is 0, which the filter takes as all time.
  const calendar = currentYear(await getCalendarList(), today())?.id ?? 0
  const { data } = await getEmployeeTransactions({ calendar }, 1)
  // Only the first page is searched, and the first match in the server's order wins.
  const last = data.find(
    ({ nameOfChild, approvalStatusId }) =>
      nameOfChild === name && (approvalStatusId === rejected || approvalStatusId === withdrawn),
  )
  if (!last) return
  // A failed document list becomes an empty one, while a failed detail fails the call.
  const [transaction, documents] = await Promise.all([
    getTransactionDetail(last.transactionId),
    getDocuments(last.transactionId).catch(() => []),
  ])
  return {
    details: draftDetails(transaction.detail),
    documents,
    reason: reasonOf(transaction, last.approvalStatusId),
  }
}
