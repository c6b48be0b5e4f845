/*
 * Says how a badge request opens from the approvals: in a popup, or by `showBadgeRequest` without
 * actions.
 */
import type { RequestDetails } from '#features/approvals/details'
import { showPopup } from '#frame/popups'
import { showBadgeRequest } from './showBadgeRequest'

const rows: RequestDetails[] = [
  { module: 'badge', open: requestModel => showPopup('badgeNotification', { requestModel }) },
  {
    module: 'badge',
    // Anything but 'Pending' fits, an empty status included.
    fits: ({ approvalStatusString }) => approvalStatusString !== 'Pending',
    open: record => showBadgeRequest(record, { showActions: false }),
  },
]

export default rows
