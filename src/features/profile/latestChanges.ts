import { addDays, today } from '#base/days'
import { lookAgain } from '#base/lookAgain'
import { pause } from '#base/scope'
import { getTransactionHistory, listQuestion } from '#features/approvals/approvals.server'
import { type ApprovalRecord, type InboxStatus, isOneOf, requestText } from '#features/approvals/record'
import { showPopup } from '#frame/popups'
import { html, nothing, type TemplateResult } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { coming, type Fetched } from '#ui/states'

/** A decision may take its time, and the list goes by the day of the request. */
const ofTheYear = () =>
  getTransactionHistory({
    ...listQuestion({ selectedModule: 'ed', selectedStatus: '10', searchUserText: '' }),
    FromDate: addDays(today(), -365),
    PageIndex: 1,
    PageSize: 20,
  })

/** The user's latest changes, the newest first. The section below doesn't wait long for them. */
export const latestChanges = async () => (await Promise.race([ofTheYear(), pause(3000)])) ?? []

/** Its requests go by another name. */
const certificates = { section: 'nocforpassportapply', subModule: 'passportcertificatedetails' }

const open = (requestModel: ApprovalRecord) => async () => {
  await showPopup('employeeDossierPopup', { requestModel, requestFrom: 'transactionHistory' })
  // It may have been taken back there, which frees the record.
  lookAgain.tell(true)
}

/** What a change leads to, as long as the record doesn't hold it. */
const undone: Partial<Record<InboxStatus, [sign: TemplateResult, title: string]>> = {
  Pending: [icon('hourglass-split'), 'See or cancel the change'],
  Rejected: [icon('x-circle'), 'Your last change was rejected'],
}

/** Leads to what each change of a section that waits would do, and to why the latest was rejected. */
export function openChanges({ value, isLoading }: Fetched<ApprovalRecord[]>, section: string) {
  if (!value) return isLoading ? coming : nothing
  const code = section.toLowerCase()
  const wanted = code === certificates.section ? certificates.subModule : code
  const rows = value
    .filter(({ subModuleCode }) => isOneOf(subModuleCode, wanted))
    .filter(({ approvalStatusString }, index) => !index || approvalStatusString === 'Pending')
    .flatMap(change => {
      const row = undone[change.approvalStatusString ?? 'Approved']
      return row ? [actionRow(...row, requestText(change), open(change))] : []
    })
  return rows.length ? html`<div class="list-group">${rows}</div>` : nothing
}

/** The certificates that were approved, each with its letter. */
export function approvedCertificates({ value = [] }: Fetched<ApprovalRecord[]>) {
  const approved = value.filter(
    ({ subModuleCode, approvalStatusString }) =>
      isOneOf(subModuleCode, certificates.subModule) && approvalStatusString === 'Approved',
  )
  if (!approved.length) return nothing
  return html`<div class="list-group">
    ${approved.map(record =>
      actionRow(
        html`<i class="bi bi-file-earmark-pdf"></i>`,
        requestText(record),
        'Download the letter',
        open(record),
      ),
    )}
  </div>`
}
