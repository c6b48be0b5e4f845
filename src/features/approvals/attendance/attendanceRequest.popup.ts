import { nameOfModule, requestSummary } from '../card'
import type { ApprovalRecord } from '../record'
import { RequestPopup } from '../requestPopup'

declare global {
  interface Popups {
    attendanceRequest: AttendanceRequest
  }
}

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
