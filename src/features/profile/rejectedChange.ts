import { addDays, today } from '#base/days'
import { getTransactionHistory, listQuestion } from '#features/approvals/approvals.server'
import { type ApprovalRecord, isOneOf, requestText } from '#features/approvals/record'
import { showPopup } from '#frame/popups'
import { html, nothing } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'

/** The user's changes of the last two months, the newest first. */
export const latestChanges = () =>
  getTransactionHistory({
    ...listQuestion({ selectedModule: 'ed', selectedStatus: '10', searchUserText: '' }),
    FromDate: addDays(today(), -60),
    PageIndex: 1,
    PageSize: 20,
  })

/** Leads to the reason where the latest change of a section was rejected. */
export function rejectedChange(changes: ApprovalRecord[] = [], section: string) {
  const latest = changes.find(({ subModuleCode }) => isOneOf(subModuleCode, section.toLowerCase()))
  if (latest?.approvalStatusString !== 'Rejected') return nothing
  const open = () =>
    showPopup('employeeDossierPopup', { requestModel: latest, requestFrom: 'transactionHistory' })
  return html`<div class="list-group">
    ${actionRow(icon('x-circle'), 'Your last change was rejected', requestText(latest), open)}
  </div>`
}
