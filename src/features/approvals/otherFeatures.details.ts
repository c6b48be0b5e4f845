/*
 * Pairs modules with the screens that open their requests; separation requests go into one flow,
 * each kind at its own screen.
 */
import { openSeparation } from '#features/career/separation/flow'
import { showBadgeRequest } from '#features/growth/rewards/giving/showBadgeRequest'
import type { RequestDetails } from './details'

/** Requests that are decided on in screens of other features. */
const rows: RequestDetails[] = [
  {
    module: 'esep',
    open: card => openSeparation({ kind: 'review', card }, 'eResignationForm'),
  },
  {
    module: 'er',
    open: card => openSeparation({ kind: 'review', card }, 'eSepRevokeApproval'),
  },
  {
    module: 'badge',
    // A pending badge request doesn't fit this row; one without a status does.
    fits: ({ approvalStatusString }) => approvalStatusString !== 'Pending',
    open: record => showBadgeRequest(record, { showActions: false }),
  },
]

export default rows
