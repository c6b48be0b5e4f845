import { canOpen, navigate } from '#frame/pages'
import { sessionVars } from '#session/vars'
import type { RequestDetails } from './details'
import type { ApprovalRecord } from './record'
import { openSeparation } from './separation'

declare global {
  interface SessionVars {
    /** The badge that the badge's page shows. */
    allocatedBadgeDetails: ApprovalRecord & { showActions: boolean; rnrBadgeModel: ApprovalRecord }
  }
}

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
    fits: ({ approvalStatusString }) =>
      approvalStatusString !== 'Pending' && canOpen('allocatedBadgeDetailsRoute'),
    open(record) {
      sessionVars.allocatedBadgeDetails = { ...record, showActions: false, rnrBadgeModel: record }
      navigate('allocatedBadgeDetailsRoute')
    },
  },
]

export default rows
