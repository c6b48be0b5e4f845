import { nameOfModule, requestSummary } from '#features/approvals/card'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup } from '#features/approvals/requestPopup'

/** A request of a kind that has no dialog of its own: what the list knows, and its approvers. */
export default class AttendanceRequest extends RequestPopup<ApprovalRecord> {
  protected get heading() {
    return nameOfModule(this.record.moduleCode)
  }

  protected async read(record: ApprovalRecord) {
    return record
  }

  protected body = requestSummary
}
