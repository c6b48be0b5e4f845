import { attendanceChanged } from '#features/time/attendance/store'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { t } from '#frame/translate'
import { track } from '#session/analytics'
import { cancelTransaction } from './approvals.server'
import type { ApprovalRecord } from './record'

const cancellations = new EventTarget()

/** Tells of every request that the user took back. */
export const onCancellation = (action: (record: ApprovalRecord) => void, signal: AbortSignal) =>
  cancellations.addEventListener('cancelled', event => action((event as CustomEvent).detail), { signal })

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
  const { Message } = await cancelTransaction(record, answer.remark)
  toastrMessage({ type: 'success', message: t(Message || 'The request has been cancelled.') })
  cancellations.dispatchEvent(new CustomEvent('cancelled', { detail: record }))
  attendanceChanged()
}
