import { attendanceChanged } from '#features/time/attendance/store'
import { Happening } from '#frame/happening'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { t } from '#frame/translate'
import { track } from '#session/analytics'
import { cancelTransaction } from './approvals.server'
import type { ApprovalRecord } from './record'

/** The user has taken a request back. */
export const cancelled = new Happening<[ApprovalRecord]>()

export const canCancel = ({ approvalStatusString: status }: ApprovalRecord) =>
  status === 'Pending' || status === 'Approved'

/** Takes back one of the user's own requests, after a question. */
export async function cancelRequest(record: ApprovalRecord) {
  track('cancelTransaction', 'CancelAppliedTransaction', 'Mobile')
  const answer = await confirm({
    title: t('Are you sure you want to cancel transaction?'),
    message: record.requestDescription,
    remark: true,
    remarkLabel: t('Remarks for cancel'),
    btnText: t('Cancel it'),
    cancelText: t('Keep it'),
    isDanger: true,
  })
  if (!answer) return
  const message = await cancelTransaction(record, answer.remark)
  toastrMessage({ type: 'success', message: t(message || 'The request has been cancelled.') })
  cancelled.tell(record)
  attendanceChanged()
}
