import { today } from '#base/days'
import type { Id } from '#server/read'
import { quiet } from '#server/servers'
import { askForTransaction, getEmployeeTransactions } from '../requests/requests.server'
import { currentYear } from '../rules'
import { getCalendarList, type ScholarshipDependant } from '../scholarship.server'
import { draftDetails, type ScholarshipDetails } from './details'

const rejectedOrWithdrawn = [3, 4]

/** What the user has asked for this child this year, where nothing came of it: only what was wrong is entered anew. */
export async function enteredBefore({ name }: ScholarshipDependant): Promise<Partial<ScholarshipDetails>> {
  try {
    const calendar: Id = currentYear(await getCalendarList(), today())?.id ?? 0
    const { data } = await getEmployeeTransactions({ calendar }, 1)
    const last = data.find(
      ({ nameOfChild, approvalStatusId = 0 }) =>
        nameOfChild === name && rejectedOrWithdrawn.includes(approvalStatusId),
    )
    const { data: stored } = last ? await askForTransaction(last.transactionId, quiet) : {}
    return stored ? draftDetails(stored.detail) : {}
  } catch {
    return {}
  }
}
