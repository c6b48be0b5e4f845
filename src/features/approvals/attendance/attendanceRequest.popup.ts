import { requestSummary } from '../card'
import type { ApprovalRecord } from '../record'
import { RequestPopup } from '../requestPopup'

declare global {
  interface Popups {
    attendanceRequest: AttendanceRequest
  }
}

/** A request about attendance of a kind that has no dialog of its own: what the list knows, and its approvers. */
export default class AttendanceRequest extends RequestPopup<ApprovalRecord> {
  protected readonly heading = 'Attendance'

  protected async read(record: ApprovalRecord) {
    return record
  }

  protected body = requestSummary
}
