import { showBadgeRequest } from '#features/growth/rewards/giving/showBadgeRequest'
import { canOpen } from '#frame/pages'
import type { RequestDetails } from './details'
import { openSeparation } from './separation'

/** Requests that are decided on in screens of other features. */
const rows: RequestDetails[] = [
  {
    module: 'esep',
    fits: () => canOpen('eResignationForm'),
    open: record => openSeparation(record, 'eResignationForm'),
  },
  {
    module: 'er',
    fits: () => canOpen('eSepRevokeApproval'),
    open: record => openSeparation(record, 'eSepRevokeApproval'),
  },
  {
    module: 'badge',
    fits: ({ approvalStatusString }) => approvalStatusString !== 'Pending',
    open: record => showBadgeRequest(record, { showActions: false }),
  },
]

export default rows
